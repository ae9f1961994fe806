import type { PaymentSettings, Question } from '@/kits/payment/paymentRoad'
import { owesSurcharge } from './courierOrders'

/** The fields of the order details that payment needs. */
interface CourierOrder {
  order_sn: string
  order_status: Code
  pay_status: Code
  price: Amount
  channel_name: string
  package_name: string
  package_weight: Amount
  /** Points earned by the paid order. */
  award_point?: Amount
}

export const askCourierOrder = <Answer>(order_sn: Id | undefined, answer: (order: CourierOrder) => Answer): Question<Answer> =>
  ({ endpoint: 'postEx_detail', fields: { order_sn }, answer })

/** Cancelled or refunded. */
const isOver = ({ order_status }: Pick<CourierOrder, 'order_status'>) => [2, 4].includes(Number(order_status))

export const courierPayment = {
  endpoint: 'postEx_pay',
  kind: 'express',
  page: '/express/order/index',
  stateOf: ({ order_sn }) => askCourierOrder(order_sn, now => {
    if (Number(now.pay_status) === 1) return 'paid'
    return Number(now.order_status) === 0 ? 'payable' : isOver(now) ? 'closed' : 'unknown'
  }),
} satisfies Partial<PaymentSettings>

/** Payment of the surcharge that the carrier demands after weighing the parcel. */
export const surchargePayment = {
  ...courierPayment,
  service: 'expressSurcharge',
  // A parcel travels on or is delivered once its surcharge is paid; a refund ends it as well.
  stateOf: ({ order_sn }) => askCourierOrder(order_sn, now => {
    if (owesSurcharge(now)) return 'payable'
    return [1, 3].includes(Number(now.order_status)) ? 'paid' : isOver(now) ? 'closed' : 'unknown'
  }),
} satisfies Partial<PaymentSettings>
