import type { NewOrder, PaymentSettings } from '@/kits/payment/paymentRoad'
import { findOrder, stateOfOrder } from './orders'

/** The payment settings for mall orders right after the checkout. Orders that were placed together are paid under their trade number. */
export const mallPayment = {
  endpoint: 'postSh_handlePay',
  kind: 'shop',
  page: '/pages/order/list',
  // The unpaid ones first: a payment is paid only if all its orders are.
  stateOf: order => findOrder(order, stateOfOrder, 1, findOrder(order, stateOfOrder)),
} satisfies Partial<PaymentSettings>

/** Reads the order to pay from the response to placing a mall order. */
export const placedMallOrder: NewOrder['order'] = (
  { trade_id, total_amount, green_pass }: { trade_id: Id; total_amount: string; green_pass?: Amount },
) => ({ order_no: String(trade_id ?? ''), amount: total_amount, ...Number(green_pass) > 0 && { green_pass } })
