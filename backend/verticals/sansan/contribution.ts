/*
 * Keeps the contribution entries and works out what they pay. Entries come from the seed, from
 * paid orders through contribute, and from points converted by the member; all are appended to one
 * list, oldest first, which own filters and reverses. Dividends are never stored: bonusesOf
 * derives them from an entry's amount and age at each call, so the term and the rate apply to past
 * entries too.
 */
import { ownBooks, type Books } from '../../books'
import { move, points, yuan } from '../../money'
import { goodsOfType } from './goods'
import { testUser } from '../../seed/users'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { day, hour, timeText } from '../../times'

/** Amounts in hundredths. */
export interface Contribution {
  id: number
  user: string
  /** 1 from the operator, 2 for points, 3 for a shop's orders. */
  change_type: 1 | 2 | 3
  /**
   * Set only for entries of type 3, as point is for type 2 and remark for type 1. The orders are
   * empty except for type 3.
   */
  module?: 'o2o' | 'mall'
  contribution: number
  /** The points spent on it. */
  point?: number
  remark?: string
  orders: { order_no: string; title: string; main_img: string; pay_price: number; contribution: number; created_at: number }[]
  created_at: number
}

/** A contribution pays 0.1 % a day for thirty days. */
const term = 30

/**
 * The minimum is in whole points, unlike the amounts in entries. The two proportions mean that 10
 * points buy 1 contribution.
 */
export const contributionBooks = ownBooks(books => ({
  config: { convert_min_point: 100, convert_point_proportion: 10, convert_contribution_proportion: 1 },
  entries: seedContributions(books),
}))

const remarks = ['开业活动奖励', '老会员回馈', '季度达标奖励']

function seedContributions(books: Books): Contribution[] {
  const goods = goodsOfType(books, 7)
  // Rounding to the hour gives books built within the same hour equal times and order numbers.
  const now = Math.floor(Date.now() / hour) * hour
  // Makes 2 to 13 orders, three hours apart going back, each contributing 30 % of its price. The
  // goods list must not be empty, and each item needs a first SKU.
  const ordersOf = (index: number, created_at: number) => Array.from({ length: 2 + index * 5 % 12 }, (_, n) => {
    const item = goods[(index * 3 + n) % goods.length]!
    const pay_price = item.sku_list[0]!.price
    return {
      order_no: `S${created_at - n * 3 * hour}${index}`, title: item.title, main_img: item.main_img, pay_price,
      contribution: Math.round(pay_price * 0.3), created_at: created_at - n * 3 * hour,
    }
  })
  return Array.from({ length: 26 }, (_, index): Contribution => {
    // Entries lie 2.3 days apart and the last is an hour old, so when seeded the first twelve are
    // past their thirty days and the other fourteen still pay.
    const created_at = now - (25 - index) * 2.3 * day - hour
    const common = { id: index + 1, user: testUser.no, orders: [], created_at }
    // The order of the tests matters: index 13 meets both conditions and becomes a points entry,
    // leaving 4 and 22 to the operator. Index 5 spends 700 points for 70, the same ten to one as
    // the config.
    if (index % 4 === 1) {
      const point = (2 + index % 7) * 100_00
      return { ...common, change_type: 2, point, contribution: point / 10 }
    }
    if (index % 9 === 4) return { ...common, change_type: 1, contribution: 50_00 + index * 100, remark: remarks[index % 3]! }
    const orders = ordersOf(index, created_at)
    return {
      ...common, change_type: 3, module: index % 2 ? 'o2o' : 'mall', orders,
      contribution: orders.reduce((sum, each) => sum + each.contribution, 0),
    }
  })
}

/** Credits a member with the contribution from their paid orders. */
export function contribute(books: Books, { user }: { user: string }, orders: Contribution['orders']) {
  const { entries } = contributionBooks(books)
  // Ids count the entries, so removing one would let a later id repeat. Appending keeps the list
  // in time order, on which own relies for newest first.
  entries.push({
    id: entries.length + 1, user, change_type: 3, module: 'mall', orders, created_at: Date.now(),
    contribution: orders.reduce((sum, each) => sum + each.contribution, 0),
  })
}

const own = ({ books, user }: MemberCall) => contributionBooks(books).entries.filter(each => each.user === user.no).toReversed()
/**
 * Looks only among the caller's entries; an id belonging to someone else is refused as not found.
 */
const ownEntry = (call: MemberCall, field: string) => {
  const id = call.params.id(field)
  return own(call).find(each => each.id === id) ?? refuse('记录不存在')
}

const isOver = ({ created_at }: Contribution) => Date.now() > created_at + term * day
/** The daily dividends so far, newest first. */
const bonusesOf = ({ contribution, created_at }: Contribution) => {
  // Only full days count, up to the term. An entry 2.5 days old has two dividends, dated two days
  // and one day after its creation.
  const days = Math.min(term, Math.floor((Date.now() - created_at) / day))
  // Dividing hundredths by 1000 gives the daily 0.1 % in cents: a contribution of 200.00 is stored
  // as 20000 and pays 20 cents. Small entries still pay one cent.
  const price = Math.max(1, Math.round(contribution / 1000))
  return Array.from({ length: days }, (_, n) => ({ price, created_at: created_at + (days - n) * day }))
}
const sum = (rows: Contribution[]) => points(rows.reduce((total, each) => total + each.contribution, 0))

/** The contribution scheme: members' contributions pay dividends. */
export const contribution: Service = {
  member: {
    getSanCo_coList(call) {
      const status = call.params.choice('status', [1, 2], { or: 0 })
      const rows = own(call)
      // The three sums cover all of the member's entries whatever the filter; status 0 lets every
      // row into the list.
      return {
        contribution_wait: sum(rows.filter(each => !isOver(each))),
        contribution_over: sum(rows.filter(isOver)),
        contribution_total: sum(rows),
        list: call.params.pageOf(rows.filter(each => !status || isOver(each) === (status === 2)), 20, 'page_size').map(each => {
          // Runs after paging, so dividends are worked out only for the rows on the page.
          const bonuses = bonusesOf(each)
          return {
            id: each.id, change_type: each.change_type, module: each.module ?? '', status: isOver(each) ? 2 : 1,
            point: points(each.point ?? 0), contribution: points(each.contribution), order_num: each.orders.length, remark: each.remark ?? '',
            bonus_total: yuan(bonuses.reduce((total, { price }) => total + price, 0)), bonus_num: bonuses.length,
            created_at: timeText(each.created_at),
          }
        }),
      }
    },

    getSanCo_coOrderList: call => ({
      list: call.params.pageOf(ownEntry(call, 'id').orders).map(each => ({
        order_no: each.order_no, title: each.title, main_img: each.main_img, pay_price: yuan(each.pay_price),
        contribution: points(each.contribution), created_at: timeText(each.created_at),
      })),
    }),

    getSanCo_coBonusList: call => ({
      list: call.params.pageOf(bonusesOf(ownEntry(call, 'contribution_id')), 20, 'page_size')
        .map(({ price, created_at }) => ({ price: yuan(price), created_at: timeText(created_at) })),
    }),

    getSanCo_coGetConfig: ({ books }) => contributionBooks(books).config,

    postSanCo_coConvertPoint({ books, params, user }) {
      const { config, entries } = contributionBooks(books)
      const point = params.amount('point', { min: 1 })
      // The config holds whole points and the request is in hundredths, so the limit is 100 * 100
      // = 10000.
      if (point < config.convert_min_point * 100) refuse('不得小于最低转入数量')
      // The points are taken before the entry is added, so a move that throws leaves no
      // contribution behind.
      move(books, user, 'credit1', -point, { type: 4, name: '转入贡献值' })
      // Fractions below a hundredth are dropped: 123.45 points, held as 12345, become 1234, or
      // 12.34.
      entries.push({
        id: entries.length + 1, user: user.no, change_type: 2, point, orders: [], created_at: Date.now(),
        contribution: Math.floor(point * config.convert_contribution_proportion / config.convert_point_proportion),
      })
      return new Done('转入成功')
    },
  },
}
