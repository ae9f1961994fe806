import { findRow } from '@/kits/lists/findRow'
import type { OrderState } from '@/kits/payment/payment'
import type { PaymentSettings } from '@/kits/payment/paymentRoad'

export interface CardProduct {
  id: Id
  /** See `isElectronic`. Pages that are opened with a type keep that one. */
  type?: Code
  thumb_front: string
  card_name: string
  sale_price: Amount
  /** Granted to the user who activates the card. */
  point: Amount
  send_user_level_name?: string
  /** 0 means 1. */
  min_buy_num: Amount
  remark: string
  /** 2: on sale. */
  status: Code
  /** 1: the user can buy it. Otherwise `errors` has the reason. */
  can_buy: Code
  errors?: string
}

/** The reason why the card can't be bought, or undefined if it can. */
export function obstacle({ status, can_buy, errors }: CardProduct): string | undefined {
  if (Number(status) !== 2) return '商品异常或下架'
  return Number(can_buy) === 1 ? undefined : errors || '暂不可购买'
}

/** Maximum number of cards per order. */
export const most = 2000
export const leastOf = ({ min_buy_num }: CardProduct) => Number(min_buy_num) || 1

export interface CardOrder {
  order_no: string
  order_status: Code
  pay_price: Amount
  orderGoods: { goods_id: Id; card_name: string; thumb_front: string; goods_num: Amount; sale_price: Amount }[]
}

const orderList = (type: Code, order_status: Code) => (
  { endpoint: 'getEc_list', method: 'get', fields: { type, order_status }, rows: ({ data }: { data: CardOrder[] }) => data } as const
)

/** Finds an order in the list of all orders for cards of its type. */
export const findCardOrder = <Answer>(type: Code, order_no: unknown, answer: (order?: CardOrder) => Answer) =>
  findRow(orderList(type, ''), order => String(order.order_no) === String(order_no), answer)

const states: Record<number, OrderState> = { 1: 'payable', 2: 'paid', 3: 'paid', 5: 'paid' }
export const stateOf = (order?: CardOrder): OrderState => states[Number(order?.order_status)] ?? 'unknown'

export const cardPayment = (type: Code) => ({
  endpoint: 'postEc_pay',
  kind: 'ecard',
  page: `/ecard/buy/order?type=${type}`,
  stateOf: ({ order_no }) => findCardOrder(type, order_no, stateOf),
} satisfies Partial<PaymentSettings>)
