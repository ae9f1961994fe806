import type { PaymentSettings, Question } from '@/kits/payment/paymentRoad'
import { owesSurcharge, type CourierOrderRow } from './courierOrders'

/** The fields of the order details that payment needs. */
interface CourierOrder {
  order_sn: string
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
  newest: () => ({
    endpoint: 'postEx_list',
    fields: { page: 1, page_size: 10, order_status: 0 },
    answer: ({ data }: { data: { order_sn: string }[] }) => data.map(({ order_sn }) => ({ number: order_sn, due: { order_sn } })),
  }),
  due: ({ order_sn }) => askCourierOrder(order_sn, ({ price }) => ({ order_sn, pay_price: price })),
  isPaid: ({ order_sn }) => askCourierOrder(order_sn, ({ pay_status }) => Number(pay_status) === 1),
} satisfies Partial<PaymentSettings>

/** Payment of the surcharge that the carrier demands after weighing the parcel. */
export const surchargePayment = {
  ...courierPayment,
  ledger: 'expressSurcharge',
  isPaid: ({ order_sn }) => ({ endpoint: 'postEx_detail', fields: { order_sn }, answer: (now: CourierOrderRow) => !owesSurcharge(now) }),
} satisfies Partial<PaymentSettings>
