/*
 * Serves raffle groups from two sources: activities of local shops and raffles of the mall. Both
 * keep their entries as ordinary orders, recognised by a `raffle` or a `bought.activity` on the
 * order. The handlers gather entries of one or both kinds, filter them by draw result, payment or
 * status, then page and format them. Mall entries are seeded into the shared sales orders, so
 * `entered` has to run before those orders are read.
 */
import { ownBooks, type Books } from '../../books'
import { greenPasses } from '../../greenPasses'
import { teamOrders } from '../../kits/orders'
import { closeOverdue } from '../../orderLife'
import { priceLines } from '../../pricing'
import { mallRaffles, type Raffle } from '../../raffles'
import type { Order } from '../../seed/sales'
import { testUser } from '../../seed/users'
import { refuse, type MemberCall, type Service } from '../../server/call'
import { orderRow, ownOrders } from '../../services/orders'
import { ship } from '../../shipping'
import { day, hour, seconds, timeText } from '../../times'
import { yuan } from '../../money'
import { localBooks } from '../o2o'
import { caughtUp, orderRow as localRow, type LocalOrder } from '../o2o/orders'

/**
 * Fields left out get their defaults in `entryOf`: one piece, the test user, status 2 and no draw
 * result. In `check_award`, 1 is a win and 2 a loss.
 */
type Seed = Partial<Pick<Order, 'order_status' | 'check_award'>> & { raffle: number; number?: number; user?: string }

/** Seeded raffle entries, newest first. `raffle` is an index into the mall's raffles. */
const seeds: Seed[] = [
  { raffle: 0, order_status: 1 },
  { raffle: 2, number: 2 },
  { raffle: 7, check_award: 1 },
  { raffle: 7, check_award: 2 },
  { raffle: 8, check_award: 1, order_status: 3 },
  { raffle: 8, check_award: 1, order_status: 5, number: 3 },
  { raffle: 8, check_award: 2, order_status: 6 },
  { raffle: 8, check_award: 2, order_status: 6, user: '100003' },
  { raffle: 8, check_award: 1, order_status: 5, user: '100004' },
]

/** Adds the seeded raffle entries to the mall's orders, lazily: they aren't needed until a raffle endpoint is called. */
const entered = ownBooks(books => {
  // Rounded down to the hour, so entries seeded within the same hour get the same times and order
  // numbers.
  const now = Math.floor(Date.now() / hour) * hour
  const { orders } = books.sales
  // The first seed is placed at `now` itself, since `at && …` yields 0 for it. The others lie four
  // days apart plus an hour: seed 2 is 8 days and 1 hour old.
  orders.push(...seeds.map((seed, at) => entryOf(books, seed, now - (at && at * 4 * day + hour))))
  // The seeds are pushed newest first, so the whole list is sorted again to run oldest first.
  // `mallEntries` reverses it for display.
  orders.sort((a, b) => a.created_at - b.created_at)
  return true
})

/**
 * Builds the order as unpaid and then takes it through payment, shipping and receipt as far as the
 * seeded status needs. The raffle index and the user number must exist, because neither lookup is
 * checked.
 */
function entryOf(books: Books, seed: Seed, created_at: number): Order {
  const { raffle: at, number = 1, user = testUser.no, order_status = 2, check_award = 0 } = seed
  const raffle = mallRaffles(books)[at]!
  const { goods } = raffle
  const buyer = books.users.find(({ no }) => no === user)!
  // Prices a single line with the goods' first SKU at the raffle's price instead of the SKU's own.
  const [price] = priceLines(books, buyer, [{ goods, sku: goods.sku_list[0]!, number, price: raffle.price }])
  // The address is copied, so changing the order's fields doesn't alter the address book. Both
  // numbers derive from the creation time, which differs for each seed.
  const order: Order = {
    ...price!, deduce_price: 0, deduce_points: 0, order_no: `S${created_at}7`, trade_id: `T${created_at}7`, user, order_type: 16, order_status: 1,
    raffle, check_award, pay_price: price!.goods_price + price!.express_price, remarks: '', form: [], manage_type: 0,
    address: { ...books.addresses[0]! }, created_at,
  }
  // An unpaid entry must not get a payment time, because `drawn` takes that as proof of payment.
  if (order_status === 1) return order
  // Paid two minutes after the order was placed.
  Object.assign(order, { pay_type: 3, pay_time: created_at + hour / 30 })
  // Received orders were shipped too, so status 5 passes through here as well as 3.
  if ([3, 5].includes(order_status)) ship(order, created_at + 2 * day)
  if (order_status === 5) order.received_at = created_at + 4 * day
  if (order_status === 6) order.close_reason = '未中奖，货款与通行证已退回'
  // The final status is assigned last, after `ship` has had the order.
  return Object.assign(order, { order_status })
}

/** The user's entries in the mall's raffles, newest first. `localEntries` has those of local shops. */
function mallEntries(call: MemberCall): Order[] {
  // Must come before `ownOrders`, or the seeded entries would be absent from the first answer.
  entered(call.books)
  return ownOrders(call).filter(({ raffle }) => raffle).toReversed()
}
/**
 * `filter` makes a new array, so the sort leaves the books' own order of local orders alone.
 */
const localEntries = ({ books, user }: MemberCall): LocalOrder[] =>
  caughtUp(books).filter(each => each.bought?.activity && each.user === user.no).sort((a, b) => b.created_at - a.created_at)

/**
 * A raffle that ends exactly now is already closed.
 */
const isOpen = ({ ends_at }: Raffle) => ends_at > Date.now()
type Raffled = Raffle & { goods: { id: number; main_img: string; title: string } }
/**
 * `module_type` tells the client the source: 1 for a local shop's activity, 2 for a mall raffle.
 */
const activityRow = ({ id, name, goods, ends_at }: Raffled, module_type: 1 | 2) => ({
  id, goods_id: goods.id, module_type, main_img: goods.main_img, activity_name: name, title: goods.title, end_time: seconds(ends_at),
})

/** A row of the draw results table. */
const entryRow = ({ created_at }: { created_at: number }, { id, name, ends_at }: Raffle, check_award = 0) =>
  ({ id: seconds(created_at) % 1_000_000, activity_id: id, activity_name: name, end_time: timeText(ends_at).slice(0, 10), check_award })

/** Filters entries by draw result and payment. Both filters are optional. */
function drawn<Row extends { check_award?: number; pay_time?: number }>(
  { params }: MemberCall, rows: Row[], awardOf = (row: Row) => row.check_award,
): Row[] {
  // Entries still waiting for the draw have 0 here, so they appear only when this filter is left
  // out.
  const award = params.choice('check_award', [1, 2], { or: undefined })
  const paidOnly = params.choice('pay_status', [1], { or: undefined })
  return rows.filter(row => (!award || awardOf(row) === award) && (!paidOnly || row.pay_time))
}

/** Raffle groups: a draw decides who gets the goods. */
export const lottery: Service = {
  member: {
    getSanGro_activityList({ books, params }) {
      const rows = [
        ...localBooks(books).activities.filter(isOpen).map(each => activityRow(each, 1)),
        ...mallRaffles(books).filter(isOpen).map(each => activityRow(each, 2)),
      ]
      // Sorted after joining the two sources and before paging, so the raffles that end soonest
      // come first across both.
      return { list: params.pageOf(rows.sort((a, b) => a.end_time - b.end_time), 10, 'page_size') }
    },

    // Checks whether the member may join, and returns nothing if so. It only compares the passes
    // held and takes none.
    getSanGro_activityCheckStatus(call) {
      const id = call.params.id('activity_id')
      const raffles: Raffle[] = [...localBooks(call.books).activities, ...mallRaffles(call.books)]
      // An ended raffle and an unknown id get the same refusal.
      const raffle = raffles.find(each => each.id === id && isOpen(each)) ?? refuse('活动已结束')
      if (greenPasses.held(call) < raffle.green_pass) refuse('您的通行证不足，暂不能参团')
    },

    getSanGro_activityOrderList(call) {
      const { params } = call
      const status = params.choice('order_status', [0, 1, 2, 3, 4, 5], { or: 0 })
      // Local orders keep the draw result inside `bought`, so `drawn` is told where to find it.
      const rows = drawn(call, localEntries(call), ({ bought }) => bought!.check_award)
        .filter(({ order_status }) => !status || order_status === status)
      // `entryRow` is spread after `localRow`, so its values win wherever both have a field.
      return {
        list: params.pageOf(rows, 10, 'page_size').map(order => ({
          ...localRow(order), ...entryRow(order, order.bought!.activity!, order.bought!.check_award),
          pay_status: Number(Boolean(order.pay_time)),
        })),
      }
    },

    getSanGro_activityTeamOrderList(call) {
      const { books, params } = call
      // Seeding comes first and closing overdue orders second, so the list below is built from
      // entries that are complete and up to date.
      entered(books)
      closeOverdue(books)
      const entries = [...caughtUp(books).filter(({ bought }) => bought?.activity), ...books.sales.orders.filter(({ raffle }) => raffle)]
      return params.pageOf(teamOrders(call, entries), 10, 'page_size').map(({ order, ...row }) => ({
        nickname: row.nickname, trade_id: order.order_no, pay_price: yuan(order.pay_price), credittype: row.credittype,
        settlement_price: row.settlement_price, second_types: row.second_type_name, settlement_time: row.settlement_time,
      }))
    },

    getSanGro_activityShopOrderList(call) {
      const { books, params } = call
      const status = params.choice('order_status', [0, 1, 2, 3, 5, 6])
      // Status 3 also takes in orders with status 4; the other statuses match exactly, and 0 turns
      // the filter off.
      const rows = drawn(call, mallEntries(call)).filter(({ order_status }) =>
        !status || order_status === status || status === 3 && order_status === 4)
      return { list: params.pageOf(rows).map(order => orderRow(books, order)) }
    },

    // Lists the same entries as the order list above, but as draw results, with the raffle's name
    // and end date in place of the goods.
    getSanGro_activityShopOrderLog: call => ({
      list: call.params.pageOf(drawn(call, mallEntries(call)), 30, 'page_size')
        .map(order => entryRow(order, order.raffle!, order.check_award)),
    }),
  },
}
