import type { PaymentSettings, PayOrder, Question } from '@/kits/payment/paymentRoad'

/** What an order's page tells of it, as far as its payment goes. */
interface CourierOrder {
  order_sn: string
  pay_status: Amount
  price: Amount
  channel_name: string
  package_name: string
  package_weight: Amount
  /** Points that the paid order has earned. */
  award_point?: Amount
}

export const askCourierOrder = <Answer>(order_sn: Amount | undefined, answer: (order: CourierOrder) => Answer): Question<Answer> =>
  ({ endpoint: 'postEx_detail', fields: { order_sn }, answer })

export const courierPayment = {
  endpoint: 'postEx_pay',
  kind: 'express',
  isPaid: ({ order_sn }) => askCourierOrder(order_sn, ({ pay_status }) => Number(pay_status) === 1),
} satisfies Partial<PaymentSettings>

type Ends = Record<'sender' | 'sender_city' | 'receiver' | 'receiver_city', string>

/** Finds an order whose reply was lost: the newest unpaid one from here to there, if it is for the same parcel. */
export function findCourierOrder(
  ends: Ends, { price, ...parcel }: Pick<CourierOrder, 'price' | 'channel_name' | 'package_name' | 'package_weight'>,
): Question<PayOrder | undefined> {
  const textOf = ({ sender, sender_city, receiver, receiver_city }: Ends) => [sender, sender_city, receiver, receiver_city].join()
  const isLike = (order: CourierOrder) => Number(order.price) === Number(price)
    && Object.entries(parcel).every(([name, value]) => String(order[name as keyof CourierOrder]) === String(value))
  return {
    endpoint: 'postEx_list',
    fields: { page: 1, page_size: 10, order_status: 0 },
    answer: () => undefined,
    next({ data }: { data: (Ends & { order_sn: string })[] }) {
      const found = data.find(order => textOf(order) === textOf(ends))
      return found && askCourierOrder(found.order_sn, order =>
        (isLike(order) ? { order_sn: order.order_sn, pay_price: order.price } : undefined))
    },
  }
}
