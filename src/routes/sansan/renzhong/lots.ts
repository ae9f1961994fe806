import { globalEvents } from '@/common/events'
import { goBack } from '@/common/navigation'
import type { OrderState } from '@/kits/payment/payment'
import type { Leaving, PaymentSettings, Question } from '@/kits/payment/paymentRoad'

/** A quantity of one kind of goods that is sold and mailed as a whole. Prices are per unit. */
export interface StorageLot {
  id: Id
  goods_image: string
  goods_name: string
  goods_num: Amount
  sell_price: Amount
  min_sell_price: Amount
  max_sell_price: Amount
  /** 1: it may be offered for sale. */
  can_sell: Code
}

/** The quote for a lot, or for goods that will become one. */
export interface LotQuote {
  goods_image: string
  goods_name: string
  goods_num: Amount
  price: Amount
  /** The points for the goods, and for the whole order. */
  points: Amount
  point: Amount
}

/** The checkout data for a lot. */
export const quotedLot = ({ goods_image, goods_name, goods_num, price, points, point }: LotQuote) => ({
  sku_list: [{ spec_img: goods_image, title: goods_name, price, points, number: goods_num }],
  count_number: goods_num, total_price: price, total_points: point,
})

/** The order with which a lot is shipped. */
export interface LotOrder {
  order_id: Id
  /** 0 unpaid, 1 awaiting shipment, 2 shipped, 3 received, 4 closed. */
  status: Code
  name: string
  mobile: string
  address: string
  goods_image: string
  goods_name: string
  goods_num: Amount
  order_type: string
  order_price: Amount
  order_no: string
  pay_type: string
  express_info: string
  created_at: string
  /** The seller on the trading floor. */
  seller_name?: string
}

type Purchase = Pick<LotOrder, 'goods_image' | 'goods_name' | 'goods_num' | 'order_price'> & { id: Id; seller_name: string }
export type { Purchase }

const purchases = {
  endpoint: 'getSanIn_tradeOnSell', method: 'get', fields: { page: 1, pageSize: 10, type: 2 },
} satisfies Partial<Question<unknown>>
const purchase = <Answer>(order_id: Id | undefined, answer: (order: LotOrder) => Answer): Question<Answer> =>
  ({ endpoint: 'getSanIn_tradeOrderDetail', method: 'get', fields: { order_id }, answer })

const lotOrderStates: Record<number, OrderState> = { 0: 'payable', 1: 'paid', 2: 'paid', 3: 'paid', 4: 'closed' }
export const lotOrderStateOf = ({ status }: LotOrder): OrderState => lotOrderStates[Number(status)] ?? 'unknown'

/** The purchase list lacks the order numbers that payment uses, so each purchase's details are requested in turn. */
function findPurchase([first, ...rest]: Purchase[], number: unknown): Question<OrderState> | undefined {
  const isIt = ({ order_no }: LotOrder) => String(order_no) === String(number)
  return first && {
    ...purchase(first.id, order => (isIt(order) ? lotOrderStateOf(order) : 'unknown')),
    next: (order: LotOrder) => (isIt(order) ? undefined : findPurchase(rest, number)),
  }
}

/** Removes the lot from the list it was opened from, and returns there. */
export function leaveWithout(lot: string): Leaving {
  globalEvents.emit('lotGone', lot)
  return { after: 1000, to: goBack }
}

/** The payment for lots on the trading floor. */
export const tradePayment = {
  endpoint: 'postSanIn_tradePay',
  kind: 'rztrade',
  page: '/sansan/renzhong/floor?tab=1',
  stateOf: ({ order_no }) => ({
    ...purchases, answer: () => 'unknown', next: ({ orders }: { orders: Purchase[] }) => findPurchase(orders, order_no),
  }),
} satisfies Partial<PaymentSettings>

/** The payment for points goods. No endpoint reads their orders. */
export const pointPayment = {
  endpoint: 'postSanIn_pointPay',
  kind: 'rzpoint',
  page: '/sansan/renzhong/warehouse',
  points: ({ point }) => point,
} satisfies Partial<PaymentSettings>

/** Mailing a lot home. It is free, but requires the trading password. */
export const lotMailing = {
  endpoint: 'postSanIn_receiveGoods',
  request: order => order,
  kind: 'rztrade',
  service: 'lotMailing',
  page: '/sansan/renzhong/warehouse?tab=3',
  payType: 4,
  showsMessage: true,
  closesSilently: ['keypad'],
  texts: { paid: '邮寄已提交' },
} satisfies Partial<PaymentSettings>
