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
  /** The unit price in an activity, in cents. */
  price?: number
  /** The cart line that it came from. */
  cart_id?: number
}

export interface CartLine extends Line {
  id: number
  user: string
  is_select: 0 | 1
}

/** A checkout quote for one user. It can be ordered only once. */
export interface Quote {
  id: string
  user: string
  lines: Line[]
  merchants: MerchantPrice[]
  coupon?: OwnCoupon
  /** Extra order fields for an activity's order. */
  order?: Partial<Order> & { order_type: number }
  /** Reads the order fields that only the submit request carries. */
  rest?: (call: MemberCall) => Partial<Order>
  ordered: boolean
}

/** The redemption code of virtual goods. */
export interface VirtualCard {
  id: number
  card_num: string
  card_secret: string
  card_type: string
  /** How many times the user has copied it. */
  click_num: number
}

/** A group purchase. The group is formed once it has `num` members. */
export interface BuyingGroup {
  group_id: number
  num: number
  users: { no: string; nickname: string; avatar: string; is_leader: 0 | 1 }[]
  /** The deadline for forming; after it, the members are refunded. */
  ends_at: number
}

/** An order holds one merchant's goods. Orders placed together share a `trade_id` and are paid together. */
export interface Order extends MerchantPrice, Entry {
  order_no: string
  trade_id: string
  user: string
  /** 1 mall, 2 mall with a points deduction, 3 group, 4 seckill, 6 points mall, 8 bargain, 9 presale, 11 tourism, 12 to 16 schemes. */
  order_type: number
  /** 1 to pay, 2 to ship, 3 and 4 to receive, 5 completed, 6 cancelled. */
  order_status: 1 | 2 | 3 | 4 | 5 | 6
  /** The amount to pay after discounts, in cents. */
  pay_price: number
  remarks: string
  /** Released once all orders placed with it are cancelled. */
  coupon?: OwnCoupon
  /** The buyer's values for the goods' order parameters. */
  form: { param_name: string; param_value: string }[]
  /** Care plan for adopted plants: 0 not applicable, 1 fixed term, 2 open-ended. */
  manage_type: 0 | 1 | 2
  address: Address
  created_at: number
  pay_time?: number
  pay_type?: number
  close_reason?: string
  /** The shipping time, and the carrier with its tracking number. */
  shipped_at?: number
  express?: { no: string; company: string }
  received_at?: number
  /** The codes of virtual goods. They exist from the start, but are shown only once the merchant has delivered. */
  virtual_cards?: VirtualCard[]
  group?: BuyingGroup
  raffle?: Raffle
  /** Days from payment until a presale ships. */
  delivery_days?: number
  travellers?: { id: number; name: string; sex: string; card_no: string; mobile: string }[]
  /** The user deleted it from their list. */
  deleted?: boolean
}

export const seedSales = (orders: Order[], payments: readonly Payment[]) => ({
  afterSales: seedAfterSales(orders),
  cart: [] as CartLine[],
  lastCartId: 0,
  quotes: [] as Quote[],
  orders,
  /** The payments of mall orders, completed or pending. */
  get payments() {
    return payments.filter(({ kind }) => kind.startsWith('shop'))
  },
  /** Freight and excluded provinces, by merchant. Merchants not listed deliver anywhere for free. */
  delivery: { 3: { price: 0, notTo: ['54', '65'] } } as { [spid: number]: { price: number; notTo: string[] } | undefined },
})
