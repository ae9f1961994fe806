import { isContested } from './afterSales'
import type { Books, User } from './books'
import { enterGroup, groupState } from './buyingGroups'
import { move } from './money'
import { payBack } from './payments'
import { isRefunded, passesOf, type Raffle } from './raffles'
import type { Order } from './seed/sales'
import { day } from './times'

/** The payment deadline. */
export const payLimit = ({ created_at }: Order) => created_at + day
/** The deadline for after-sales requests, counted from receipt. */
export const protectLimit = ({ received_at }: Order) => (received_at ? received_at + 7 * day : 0)

/** Points-only orders are charged their points at payment; other orders are charged theirs when they are placed. */
export const costsPointsOnly = ({ order_type, pay_price }: Pick<Order, 'order_type' | 'pay_price'>) => [6, 11].includes(order_type) && !pay_price

/** Applies timeouts and the results of raffles and groups. Call it before reading orders. */
export function closeOverdue(books: Books): void {
  for (const order of books.sales.orders) {
    if (order.order_status === 1 && Date.now() > payLimit(order)) close(books, order, '超时未支付，订单自动关闭')
    if (order.raffle) followRaffle(books, order, order.raffle)
    if (order.group) followGroup(books, order, groupState(order.group))
  }
}

/** Closes unpaid orders of a full or expired group, and refunds paid orders of an expired one. */
function followGroup(books: Books, order: Order, state: 0 | 1 | 2): void {
  const { order_status, order_no: number, pay_price: money, pay_type } = order
  if (order_status === 1 && state) close(books, order, state === 1 ? '该团已满员，请重新开团' : '该团已结束，请重新开团')
  if (order_status !== 2 || state !== 2 || isContested(books, order)) return
  payBack(books, order, { name: '拼团失败退款', number, money, pay_type: pay_type! })
  close(books, order, '拼团失败，已退款')
}

/** Refunds and closes an order that lost its raffle. */
function followRaffle(books: Books, order: Order, raffle: Raffle): void {
  const { order_status, order_no: number, pay_price: money, pay_type } = order
  if (order_status !== 2 || !isRefunded(order, raffle, number) || isContested(books, order)) return
  payBack(books, order, { name: '团购未中奖退款', number, money, passes: passesOf(order), pay_type: pay_type! })
  close(books, order, '未中奖，货款与通行证已退回')
}

export function paid(user: User, order: Order, pay_type: number): void {
  Object.assign(order, { order_status: 2, pay_time: Date.now(), pay_type })
  if (order.group) enterGroup(order.group, user)
}

/** Confirms receipt and returns the points earned: one per ten yuan. */
export function receive(books: Books, order: Order): number {
  Object.assign(order, { order_status: 5, received_at: Date.now() })
  const points = Math.floor(order.pay_price / 1000)
  if (points) move(books, buyer(books, order), 'credit1', points * 100, { type: 7, name: '购物奖励', remarks: order.order_no })
  return points
}

/** Closes an order and restores its stock, points and coupon. */
export function close(books: Books, order: Order, close_reason: string): void {
  Object.assign(order, { order_status: 6, close_reason })
  for (const { sku, number } of order.lines) sku.stock += number
  const points = costsPointsOnly(order) ? 0 : order.total_points + order.deduce_points
  if (points) move(books, buyer(books, order), 'credit1', points * 100, { type: 5, name: '订单取消退回', remarks: order.order_no })
  const together = books.sales.orders.filter(each => each.trade_id === order.trade_id)
  if (order.coupon && together.every(each => each.order_status === 6)) order.coupon.used = false
}

const buyer = ({ users }: Books, order: Order) => users.find(({ no }) => no === order.user)!
