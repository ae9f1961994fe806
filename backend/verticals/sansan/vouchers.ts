import { ownBooks } from '../../books'
import { accountBook, seedAccount } from '../../kits/accountBook'
import { move, points, yuan } from '../../money'
import { logoPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { Done, type MemberCall, type Service } from '../../server/call'
import { day, hour, timeText } from '../../times'
import { people } from './people'

/** Voucher sources, by their filter code. */
const sources = {
  1: '自购', 2: '商家', 3: '分享消费者', 4: '分享商家', 5: '合伙人', 6: '合伙人内分享', 7: '省代理', 8: '分享省', 9: '市代理', 10: '分享市',
  11: '区代理', 12: '分享区', 15: '后台充值',
}
const codes = Object.keys(sources).map(Number) as (keyof typeof sources)[]

export const voucherBooks = ownBooks(books => ({
  /** The voucher's daily price up to today, in cents. */
  prices: [1_08, 1_09, 1_12, 1_11, 1_15, 1_18, 1_17, 1_21, 1_22, 1_25],
  gold: seedAccount(testUser.no, Array.from({ length: 44 }, (_, n) =>
    n % 11 === 10 ? [15 as const, -20_00, 44 - n] as const : [codes[n * 5 % 12]!, 8_00 + n * 130 % 4000, 44 - n] as const)),
  held: seedAccount(testUser.no, Array.from({ length: 27 }, (_, n) =>
    n % 6 === 5 ? ['sale', -(10 + n) * 100, 54 - n * 2] as const : ['release', 12_00 + n * 90 % 3000, 54 - n * 2] as const)),
  /** The test user's referrals: agents and merchants. */
  referred: people(books).slice(0, 28),
}))

const gold = accountBook('增值金', books => voucherBooks(books).gold)
const held = accountBook('券', books => voucherBooks(books).held)

const dateOf = (at: number) => timeText(at).slice(0, 10)
const date = { or: '', pattern: /^\d{4}-\d\d-\d\d$/ }

/** Filters rows by the request's date range. */
function inRange<Row extends { at: number }>({ params }: MemberCall, rows: Row[]): Row[] {
  const [start, end] = [params.text('start_time', date), params.text('end_time', date)]
  return rows.filter(({ at }) => (!start || dateOf(at) >= start) && (!end || dateOf(at) <= end))
}

/** The test user's referrals of one kind: 1 agents, 2 merchants. */
function referrals({ books, params, user }: MemberCall) {
  const type = params.choice('type', [1, 2])
  const rows = user.no === testUser.no ? voucherBooks(books).referred.filter((_, n) => n % 5 < 2 === (type === 2)) : []
  return { type, rows }
}

const shops = ['青禾便利店', '南门小馆', '一盏茶铺', '云朵洗衣', '老陈修车', '四季果园', '拾光书屋', '半山民宿']
const places = ['浙江省', '杭州市', '西湖区', '苏州市', '姑苏区']

/** The voucher scheme: vouchers with a daily price. */
export const vouchers: Service = {
  member: {
    postSanIn_incrementInfo(call) {
      const { prices } = voucherBooks(call.books)
      const { avatar, nickname, credit2 } = call.user
      return {
        credit6: points(gold.held(call)), credit7: points(held.held(call)), shares_price: yuan(prices.at(-1)!), balance: yuan(credit2),
        avatar, nickname, user_roles: [4, 1],
        statistics: prices.toReversed().map((price, n) => ({ date: dateOf(Date.now() - n * day), shares_price: yuan(price) })),
      }
    },

    postSanIn_sellIncrementGold(call) {
      const { books, params, user } = call
      const count = params.amount('count', { min: 1 })
      held.move(call, 'sale', -count)
      move(books, user, 'credit2', Math.round(count * voucherBooks(books).prices.at(-1)! / 100), { type: 2, name: '增值券转出' })
      return new Done('转出成功')
    },

    getSanIn_incrementGoldList(call) {
      const { params } = call
      if (params.choice('show_type', [1, 2]) === 1) {
        const type = params.choice('change_type', codes, { or: undefined })
        const rows = inRange(call, gold.records(call)).filter(each => !type || each.type === type)
        return {
          list: params.pageOf(rows, 10, 'page_size').map(each => ({
            change_type_name: sources[each.type], remarks: '', created_at: timeText(each.at), gold: points(each.amount),
            after_gold: points(each.after),
          })),
        }
      }
      const way = params.choice('select_type', [1, 2], { or: undefined })
      const rows = inRange(call, held.records(call)).filter(({ amount }) => !way || amount > 0 === (way === 1))
      return {
        list: params.pageOf(rows, 10, 'page_size').map(({ type, at, amount, after }) => ({
          change_type_name: type === 'sale' ? '转出到余额' : '', remarks: '增值金释放', created_at: timeText(at), shares_num: points(amount),
          after_shares_num: points(after),
        })),
      }
    },

    getSanIn_incrementRecommendGoldList(call) {
      const { type, rows } = referrals(call)
      const income = rows.map((customer, n) => ({
        shop_logo: logoPicture(shops[n % 8]!), shop_name: shops[n % 8]!, agency_name: type === 1 ? `${places[n % 5]!}代理` : '',
        shop_label: n % 3 ? '本地商家' : '', order_avatar: customer.avatar, order_nickname: customer.nickname, order_mobile: customer.mobile,
        gold: 3_20 + n * 170 % 1900, order_no: n % 6 === 4 ? '' : `S2026${String(70_412 + n * 977)}`,
        order_time: timeText(Date.now() - n * 9 * hour),
      }))
      return {
        recommend_total: points(income.reduce((sum, each) => sum + each.gold, 0)),
        list: call.params.pageOf(income, 10, 'page_size').map(each => ({ ...each, gold: points(each.gold) })),
      }
    },

    getSanIn_incrementRecommendList(call) {
      const { type, rows } = referrals(call)
      return {
        list: call.params.pageOf(rows, 10, 'page_size').map(({ avatar, nickname, created_at }, n) => ({
          ...type === 1
            ? { avatar: n % 7 === 3 ? '' : avatar, nickname, label: `${places[n % 5]!}代理` }
            : { avatar: logoPicture(shops[n % 8]!), nickname: shops[n % 8]!, label: '本地商家' },
          created_at,
        })),
      }
    },
  },
}
