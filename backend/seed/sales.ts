import type { MerchantPrice } from '../pricing'
import type { Address } from './addresses'
import type { OwnCoupon } from './coupons'
import type { Goods, Sku } from './goods'

export interface Line {
  goods: Goods
  sku: Sku
  number: number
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
  ordered: boolean
}

/** The goods of one merchant. What was ordered together has one `trade_id` and is paid together. */
export interface Order extends MerchantPrice {
  order_no: string
  trade_id: string
  user: string
  /** 1 to pay, 2 to ship, 3 and 4 to receive, 5 completed, 6 cancelled. */
  order_status: 1 | 2 | 3 | 4 | 5 | 6
  /** What is left to pay, in cents. */
  pay_price: number
  remarks: string
  /** What the goods' order parameters were answered with. */
  form: { param_name: string; param_value: string }[]
  /** How adopted plants are looked after: 0 they are none, 1 for a fixed term, 2 until further notice. */
  manage_type: 0 | 1 | 2
  address: Address
  created_at: number
  pay_time?: number
  pay_type?: number
}

/** A payment waits from the request until its money is there. */
export interface Payment {
  id: string
  trade_id: string
  pay_type: number
  /** In cents. */
  amount: number
  paid: boolean
}

/** Nothing is sold yet. */
export const seedSales = () => ({
  cart: [] as CartLine[],
  lastCartId: 0,
  quotes: [] as Quote[],
  orders: [] as Order[],
  payments: [] as Payment[],
  /** What merchants take for delivery, and the provinces that they don't deliver to; the others deliver anywhere for nothing. */
  delivery: { 3: { price: 0, notTo: ['54', '65'] } } as { [spid: number]: { price: number; notTo: string[] } | undefined },
})
