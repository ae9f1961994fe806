import { findRow } from '@/kits/lists/findRow'
import type { NewOrder, PaymentSettings } from '@/kits/payment/paymentRoad'
import { isPaidStatus, type MallOrder } from './orders'

/** The payment settings for mall orders right after the checkout. Orders that were placed together are paid under their trade number. */
export const mallPayment = {
  endpoint: 'postSh_handlePay',
  kind: 'shop',
  page: '/pages/order/list',
  isPaid: ({ order_no }) => findRow(
    { endpoint: 'postOr_orderListNew', sizeAs: 'pageSize', fields: { order_status: 0, order_type: '' }, rows: ({ list }: { list: MallOrder[] }) => list },
    order => [order.trade_id, order.order_no].includes(String(order_no)),
    order => (order ? isPaidStatus(order) : null),
  ),
} satisfies Partial<PaymentSettings>

/** Reads the order to pay from the response to placing a mall order. */
export const placedMallOrder: NewOrder['order'] = (
  { trade_id, total_amount, green_pass }: { trade_id: Id; total_amount: string; green_pass?: Amount },
) => ({ order_no: String(trade_id ?? ''), amount: total_amount, ...Number(green_pass) > 0 && { green_pass } })
