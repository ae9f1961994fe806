import type { Payment } from '../payments'
import type { MerchantPrice } from '../pricing'
import type { Entry, Raffle } from '../raffles'
import type { MemberCall } from '../server/call'
import type { Address } from './addresses'
import { seedAfterSales } from './afterSales'
import type { OwnCoupon } from './coupons'
import type { Goods, Sku } from './goods'

export interface Line {
  goods: Goods
  sku: Sku
  number: number
  /** What one costs in an activity, in cents. */
  price?: number
  /** The line of the cart that it comes from. */
  cart_id?: number
}

/** What a user has put aside to order. */
export interface CartLine extends Line {
  id: number
  user: string
  is_select: 0 | 1
}

/** What some goods cost for one user. It orders them once. */
export interface Quote {
  id: string
  user: string
  lines: Line[]
  merchants: MerchantPrice[]
  coupon?: OwnCoupon
  /** What sets the order of an activity apart. */
  order?: Partial<Order> & { order_type: number }
  /** What only the request that orders tells. */
  rest?: (call: MemberCall) => Partial<Order>
  ordered: boolean
}

/** What redeems something that isn't shipped. */
export interface VirtualCard {
  id: number
  card_num: string
  card_secret: string
  card_type: string
  /** How often its user has copied it. */
  click_num: number
}

/** People who buy together; it forms once there are `num` of them. */
export interface BuyingGroup {
  group_id: number
  num: number
  users: { no: string; nickname: string; avatar: string; is_leader: 0 | 1 }[]
  /** Until when it can form; else its members get their money back. */
  ends_at: number
}

/** The goods of one merchant. What was ordered together has one `trade_id` and is paid together. */
export interface Order extends MerchantPrice, Entry {
  order_no: string
  trade_id: string
  user: string
  /** 1 mall, 2 mall with points for money, 3 group, 4 seckill, 6 points mall, 8 bargain, 9 presale, 11 tourism, 12 to 16 schemes. */
  order_type: number
  /** 1 to pay, 2 to ship, 3 and 4 to receive, 5 completed, 6 cancelled. */
  order_status: 1 | 2 | 3 | 4 | 5 | 6
  /** What is left to pay, in cents. */
  pay_price: number
  remarks: string
  /** Free again once everything ordered with it is cancelled. */
  coupon?: OwnCoupon
  /** What the goods' order parameters were answered with. */
  form: { param_name: string; param_value: string }[]
  /** How adopted plants are looked after: 0 they are none, 1 for a fixed term, 2 until further notice. */
  manage_type: 0 | 1 | 2
  address: Address
  created_at: number
  pay_time?: number
  pay_type?: number
  close_reason?: string
  /** When the merchant has handed it over, and to whom. */
  shipped_at?: number
  express?: { no: string; company: string }
  received_at?: number
  /** Nothing is shipped: the buyer gets these. They are there from the start, but shown only once the merchant has delivered. */
  virtual_cards?: VirtualCard[]
  group?: BuyingGroup
  raffle?: Raffle
  /** Days until a presale ships, from the payment on. */
  delivery_days?: number
  travellers?: { id: number; name: string; sex: string; card_no: string; mobile: string }[]
  /** The user has taken it off the list. */
  deleted?: boolean
}

export const seedSales = (orders: Order[], payments: readonly Payment[]) => ({
  afterSales: seedAfterSales(orders),
  cart: [] as CartLine[],
  lastCartId: 0,
  quotes: [] as Quote[],
  orders,
  /** What was paid or is to be paid for the mall's orders. */
  get payments() {
    return payments.filter(({ kind }) => kind.startsWith('shop'))
  },
  /** What merchants take for delivery, and the provinces that they don't deliver to; the others deliver anywhere for nothing. */
  delivery: { 3: { price: 0, notTo: ['54', '65'] } } as { [spid: number]: { price: number; notTo: string[] } | undefined },
})
