import { decimal } from '@/common/utils'
import type { QuotedGoods } from '@/kits/checkout/quote'
import type { NewOrder, PaymentSettings, PayOrder, Question } from '@/kits/payment/paymentRoad'
import { orderPayment, type MallOrder } from './orders'

/** The newest orders, of one type or of all; what was ordered together stands there as one order for each merchant. */
const newestOrders = <Answer>(
  order_status: number, answer: (orders: MallOrder[]) => Answer, order_type: number | '' = '',
): Question<Answer> => ({
  endpoint: 'postOr_orderListNew',
  fields: { page: 1, pageSize: 20, order_status, order_type },
  answer: ({ list }: { list: MallOrder[] }) => answer(list),
})

const unpaid = 1
const cancelled = 6

/** How orders of the mall are paid straight after the checkout. */
export const mallPayment = {
  endpoint: 'postSh_handlePay',
  kind: 'shop',
  isPaid: ({ order_no }) => newestOrders(0, orders => orders.some(order =>
    [order.trade_id, order.order_no].includes(String(order_no)) && ![unpaid, cancelled].includes(Number(order.order_status)))),
} satisfies Partial<PaymentSettings>

interface Wanted {
  lines: readonly { goods_sku_id: number | string; number: number | string }[]
  /** Nothing for what isn't sent anywhere. */
  address?: { mobile: string; address: string } | null
  /** What the quote has asked for. */
  amount: number | string
  /** Only among these, and where goods, price and address don't make an order the one that was sent: whether it is. */
  type?: number
  isSent?: (order: MallOrder) => boolean
}

const linesText = (lines: Wanted['lines']) => lines.map(line => `${line.goods_sku_id}×${line.number}`).sort().join()

/** Finds an order whose reply was lost: unpaid, with the same goods for the same money to the same address. */
export function findMallOrder({ lines, address, amount, type, isSent = () => true }: Wanted): Question<PayOrder | undefined> {
  return newestOrders(unpaid, orders => {
    for (const order_no of new Set(orders.map(order => order.trade_id))) {
      const together = orders.filter(order => order.trade_id === order_no)
      const total = together.reduce((sum, order) => decimal.add(sum, order.goods.pay_price), 0)
      const sameGoods = linesText(together.flatMap(order => order.goods.goods_list)) === linesText(lines)
      const sameAddress = !address || together.every(order => order.mobile === address.mobile && order.address === address.address)
      if (sameGoods && sameAddress && total === Number(amount) && together.every(isSent)) return { order_no, amount: decimal.money(total) }
    }
  }, type)
}

/**
 * Finds an order of an activity whose reply was lost, by what its checkout has shown: its services number their options in their
 * own way.
 */
export function findActivityOrder(
  order_type: number, [wanted]: readonly QuotedGoods[], address: NonNullable<Wanted['address']>, amount: number | string,
): Question<PayOrder | undefined> {
  return newestOrders(unpaid, orders => {
    const found = orders.find(({ mobile, address: where, goods: { pay_price, goods_list: [line] } }) =>
      mobile === address.mobile && where === address.address && Number(pay_price) === Number(amount)
      && line?.title === wanted?.title && line?.spec_param.every(({ spec_value }) => wanted?.sku_name.includes(spec_value)))
    return found && orderPayment(found, order_type)[0]
  }, order_type)
}

/** The reply to an order of the mall. */
export const placedMallOrder: NewOrder['order'] = ({ trade_id, total_amount }: { trade_id: string; total_amount: string }) =>
  ({ order_no: trade_id, amount: total_amount })
