import type { Books, User } from '../books'
import { yuan } from '../money'
import { refuse, type MemberCall } from '../server/call'
import { timeText } from '../times'

/** Finds the user's order by the number in the request. `field` is the order's number field, `as` the request's, if it differs. */
export function ownOrder<Field extends string, Order extends Record<Field, string> & { user: string }>(
  { params, user }: MemberCall, orders: readonly Order[], field: Field, as: string = field,
): Order {
  const number = params.text(as)
  return orders.find(each => each[field] === number && each.user === user.no) ?? refuse('订单不存在')
}

export const newNumber = (prefix: string, { length }: readonly unknown[]) => `${prefix}${Date.now()}${length + 1}`

interface TeamOrder {
  user: string
  /** In cents. */
  pay_price: number
  created_at: number
  pay_time?: number
  received_at?: number
}

/** Commission for direct and indirect invitees, in percent of the amount paid. */
const rates = [8, 3]

/**
 * The rows of every "团队订单" list: the team's paid orders, newest first, each with its buyer and the user's commission. Some orders also
 * settle in points, in a second row. Each vertical has its own field names for order number and price, and fills them from `order`.
 */
export function teamOrders<Order extends TeamOrder>({ books, user }: { books: Books; user: User }, orders: readonly Order[]) {
  const invitedBy = (inviters: readonly string[]) => books.users.filter(({ inviter }) => inviter && inviters.includes(inviter))
  const direct = invitedBy([user.no])
  const team = [direct, invitedBy(direct.map(({ no }) => no))]
  const inMoney = orders.filter(({ pay_time }) => pay_time).toSorted((a, b) => b.created_at - a.created_at).flatMap(order =>
    team.flatMap((members, distance) => members.filter(({ no }) => no === order.user).map(({ avatar, nickname, mobile }) => ({
      order, avatar, nickname, mobile: `${mobile.slice(0, 3)}****${mobile.slice(-4)}`,
      /** 1 pending until the buyer confirms receipt, 2 settled. */
      status: order.received_at ? 2 : 1,
      credittype: 'credit3',
      settlement_price: yuan(Math.round(order.pay_price * rates[distance]! / 100)),
      second_type_name: ['直推佣金', '间推佣金'][distance]!,
      settlement_time: timeText(order.received_at),
    }))))
  return inMoney.flatMap((row, index) => (row.status === 2 && index % 5 === 4
    ? [row, { ...row, credittype: 'credit1', settlement_price: String(Math.ceil(row.order.pay_price / 100)) }]
    : [row]))
}
