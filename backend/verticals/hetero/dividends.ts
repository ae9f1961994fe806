import { ownBooks } from '../../books'
import { yuan } from '../../money'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { seconds } from '../../times'
import { moment, seedDividends, seedShareholders, type Dividend } from './seed'

export const dividendBooks = ownBooks(() => ({ shareholders: seedShareholders(), dividends: seedDividends() }))

const partOf = ({ money, ratio }: Dividend) => Math.round(money * Number(ratio) / 100)

const shareholderOf = ({ books, user }: MemberCall) =>
  dividendBooks(books).shareholders.find(each => each.user === user.no) ?? refuse('您还不是股东')
const dividendsOf = ({ books, user }: MemberCall) => dividendBooks(books).dividends.filter(each => each.user === user.no)

/** Shareholders' dividends from the operator's earnings. */
export const dividends: Service = {
  member: {
    getHe_info(call) {
      const { level_name, level_icon } = shareholderOf(call)
      const { avatar, nickname, mobile } = call.user
      return {
        avatar, nickname, level_icon, level_name, mobile: `${mobile.slice(0, 3)}****${mobile.slice(-4)}`,
        dividend: yuan(dividendsOf(call).reduce((sum, each) => sum + partOf(each), 0)),
      }
    },

    getHe_dividendRecord(call) {
      shareholderOf(call)
      let rows = dividendsOf(call)
      const date = call.params.text('time', { or: '' })
      if (date) {
        const [, year, month, day] = /^(\d{4})-(\d\d?)-(\d\d?)$/.exec(date) ?? blame('time is no date')
        const noon = moment(Number(year), Number(month), Number(day), 12)
        rows = rows.filter(({ start_time, end_time }) => start_time <= noon && noon <= end_time)
      }
      return {
        list: call.params.pageOf(rows).map(each => ({
          id: each.id, money: yuan(each.money), people_num: each.people_num, dividend: yuan(partOf(each)), ratio: each.ratio,
          start_time: each.start_time / 1000, end_time: seconds(each.end_time),
        })),
      }
    },
  },
}
