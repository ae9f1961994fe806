import type { PaymentSettings, Question } from '@/kits/payment/paymentRoad'
import { owesSurcharge, type CourierOrderRow } from './courierOrders'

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

export const courierPayment = {
  endpoint: 'postEx_pay',
  kind: 'express',
  page: '/express/order/index',
  isPaid: ({ order_sn }) => askCourierOrder(order_sn, ({ pay_status, order_status }) => (
    Number(pay_status) === 1 ? true : Number(order_status) === 0 ? false : null
  )),
} satisfies Partial<PaymentSettings>

/** Payment of the surcharge that the carrier demands after weighing the parcel. */
export const surchargePayment = {
  ...courierPayment,
  service: 'expressSurcharge',
  // A parcel travels on or is delivered once its surcharge is paid; a refund ends it as well.
  isPaid: ({ order_sn }) => ({
    endpoint: 'postEx_detail', fields: { order_sn },
    answer: (now: CourierOrderRow) => (owesSurcharge(now) ? false : [1, 3].includes(Number(now.order_status)) || null),
  }),
} satisfies Partial<PaymentSettings>
