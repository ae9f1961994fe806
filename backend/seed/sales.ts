import type { Address } from './addresses'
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
  ordered: boolean
}

/** The goods of one merchant. What was ordered together has one `trade_id` and is paid together. */
export interface Order {
  order_no: string
  trade_id: string
  user: string
  spid: number
  /** 1 to pay, 2 to ship, 3 and 4 to receive, 5 completed, 6 cancelled. */
  order_status: 1 | 2 | 3 | 4 | 5 | 6
  lines: Line[]
  /** In cents. */
  pay_price: number
  remarks: string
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
})
