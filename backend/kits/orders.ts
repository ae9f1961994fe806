import type { Books, User } from '../books'
import { yuan } from '../money'
import { refuse, type MemberCall } from '../server/call'
import { timeText } from '../times'

/** The user's order that a request names. `field` is what the books call its number, and the request, unless `as` is given. */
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

/** What direct and indirect invitations earn, in hundredths of what was paid. */
const rates = [8, 3]

/**
 * The paid orders of a user's team, the newest first, each with its buyer and with what it earns the user: what "团队订单"
 * lists everywhere. Some are settled in points as well, in a second row. Order numbers and prices have other names in each vertical,
 * which takes them from `order`.
 */
export function teamOrders<Order extends TeamOrder>({ books, user }: { books: Books; user: User }, orders: readonly Order[]) {
  const invitedBy = (inviters: readonly string[]) => books.users.filter(({ inviter }) => inviter && inviters.includes(inviter))
  const direct = invitedBy([user.no])
  const team = [direct, invitedBy(direct.map(({ no }) => no))]
  const inMoney = orders.filter(({ pay_time }) => pay_time).toSorted((a, b) => b.created_at - a.created_at).flatMap(order =>
    team.flatMap((members, distance) => members.filter(({ no }) => no === order.user).map(({ avatar, nickname, mobile }) => ({
      order, avatar, nickname, mobile: `${mobile.slice(0, 3)}****${mobile.slice(-4)}`,
      /** 1 waits for the buyer to receive the order, 2 is settled. */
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
