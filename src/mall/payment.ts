import { decimal } from '@/common/utils'
import type { NewOrder, PaymentSettings, PayOrder, Question } from '@/kits/payment/paymentRoad'

/** What the payment of a mall order reads of its row in the order list. */
interface ListedOrder {
  trade_id: string
  order_status: number
  mobile: string
  address: string
  goods: { pay_price: string; goods_list: { goods_sku_id: number | string; number: number | string }[] }
}

/** The newest orders; what was ordered together stands there as one order for each merchant. */
const newestOrders = <Answer>(order_status: number, answer: (orders: ListedOrder[]) => Answer): Question<Answer> => ({
  endpoint: 'postOr_orderListNew',
  fields: { page: 1, pageSize: 20, order_status, order_type: '' },
  answer: ({ list }: { list: ListedOrder[] }) => answer(list),
})

const unpaid = 1
const cancelled = 6

/** How orders of the mall are paid straight after the checkout. */
export const mallPayment = {
  endpoint: 'postSh_handlePay',
  kind: 'shop',
  isPaid: ({ order_no }) => newestOrders(0, orders =>
    orders.some(order => order.trade_id === order_no && ![unpaid, cancelled].includes(order.order_status))),
} satisfies Partial<PaymentSettings>

interface Wanted {
  lines: readonly { goods_sku_id: number | string; number: number | string }[]
  address: { mobile: string; address: string }
  /** What the quote has asked for. */
  amount: string
}

const linesText = (lines: Wanted['lines']) => lines.map(line => `${line.goods_sku_id}×${line.number}`).sort().join()

/** Finds an order whose reply was lost: unpaid, with the same goods for the same money to the same address. */
export function findMallOrder({ lines, address, amount }: Wanted): Question<PayOrder | undefined> {
  return newestOrders(unpaid, orders => {
    for (const order_no of new Set(orders.map(order => order.trade_id))) {
      const together = orders.filter(order => order.trade_id === order_no)
      const total = together.reduce((sum, order) => decimal.add(sum, order.goods.pay_price), 0)
      const sameGoods = linesText(together.flatMap(order => order.goods.goods_list)) === linesText(lines)
      const sameAddress = together.every(order => order.mobile === address.mobile && order.address === address.address)
      if (sameGoods && sameAddress && total === Number(amount)) return { order_no, amount: decimal.money(total) }
    }
  })
}

/** The reply to an order of the mall. */
export const placedMallOrder: NewOrder['order'] = ({ trade_id, total_amount }: { trade_id: string; total_amount: string }) =>
  ({ order_no: trade_id, amount: total_amount })
