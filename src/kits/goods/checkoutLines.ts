import { storage } from '@/phone/storage'
import type { PageQuery } from '@/stack/address'

/** An order line, as a goods page or the cart passes it to a checkout. */
export interface CheckoutLine {
  goods_id: number | string
  goods_sku_id: number | string
  price: string
  weight: number | string
  /** Only set by goods pages. */
  line_price?: string
  level_buy_price?: string
  /** The merchant's id. */
  spid: number | string
  number: number
  /** The id of the cart line; empty for a direct purchase. */
  cart_id: number | string
  /** The raffle that the purchase belongs to, and the passes it costs. */
  aid?: string
  green_pass?: Amount
}

const key = 'orderArr'

const listed = <Line>(given: unknown) => (Array.isArray(given) ? given as Line[] : [])

export const checkoutLines = {
  /** Stores the lines for the next checkout that opens. */
  leave: <Line extends object = CheckoutLine>(lines: readonly Line[]): void => storage.set(key, JSON.stringify(lines)),

  /** Returns an empty array if nothing is stored or it can't be parsed. */
  read<Line extends object = CheckoutLine>(): Line[] {
    try {
      return listed(JSON.parse(storage.get<string>(key) ?? ''))
    } catch {
      return []
    }
  },

  /** Some goods pages pass the lines in the checkout's query instead, as an array or a single object. */
  from<Line extends object = CheckoutLine>(query: PageQuery, name: 'goodArr' | 'orderArr'): Line[] {
    const given = query.json<object>(name)
    return given && !Array.isArray(given) ? [given as Line] : listed(given)
  },

  /** Called once the order is placed, and when the checkout closes. */
  remove: (): void => storage.remove(key),
}
