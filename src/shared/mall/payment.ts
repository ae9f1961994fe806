import { decimal } from '@/common/utils'
import type { LedgerRecord } from '@/kits/payment/ledgers'
import type { NewOrder, PaymentSettings, Question } from '@/kits/payment/paymentRoad'
import { orderPayment, type MallOrder } from './orders'

/** Looks up the newest orders of all types. Goods that were ordered together appear as one order per merchant. */
const newestOrders = <Answer>(order_status: number, answer: (orders: MallOrder[]) => Answer): Question<Answer> => ({
  endpoint: 'postOr_orderListNew',
  fields: { page: 1, pageSize: 20, order_status, order_type: '' },
  answer: ({ list }: { list: MallOrder[] }) => answer(list),
})

const unpaid = 1
const cancelled = 6

/** Groups unpaid orders as the checkouts pay them: one payment for the orders that were placed together. */
const unpaidOrders = (orders: MallOrder[]) => [...new Set(orders.map(({ trade_id }) => trade_id))].map((number): LedgerRecord => {
  const together = orders.filter(({ trade_id }) => trade_id === number)
  const [first] = together as [MallOrder]
  const [due] = orderPayment(first)
  const amount = decimal.money(together.reduce((sum, { goods }) => decimal.add(sum, goods.pay_price), 0))
  return { number, due: { ...due, amount, ...soldForPoints(first) && { total_points: first.pay_points } } }
})
const soldForPoints = ({ order_type }: MallOrder) => [6, 11].includes(Number(order_type))

/** The payment settings for mall orders right after the checkout. */
export const mallPayment = {
  endpoint: 'postSh_handlePay',
  kind: 'shop',
  page: '/pages/order/list',
  newest: () => newestOrders(unpaid, unpaidOrders),
  isPaid: ({ order_no }) => newestOrders(0, orders => {
    const own = orders.filter(order => [order.trade_id, order.order_no].includes(String(order_no)))
    // If the order isn't on the first page, it is unknown whether it was paid.
    return own.length ? own.some(order => ![unpaid, cancelled].includes(Number(order.order_status))) : undefined
  }),
} satisfies Partial<PaymentSettings>

/** Reads the order to pay from the response to placing a mall order. */
export const placedMallOrder: NewOrder['order'] = (
  { trade_id, total_amount, green_pass }: { trade_id: Id; total_amount: string; green_pass?: Amount },
) => ({ order_no: String(trade_id ?? ''), amount: total_amount, ...Number(green_pass) > 0 && { green_pass } })
