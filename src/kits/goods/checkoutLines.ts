import { storage } from '@/phone/storage'
import type { PageQuery } from '@/stack/address'

/** What is about to be ordered, as the goods page or the cart hands it to a checkout. */
export interface CheckoutLine {
  goods_id: number | string
  goods_sku_id: number | string
  price: string
  weight: number | string
  /** Known to goods pages only. */
  line_price?: string
  level_buy_price?: string
  /** The merchant. */
  spid: number | string
  number: number
  /** The line of the cart; empty for what is bought at once. */
  cart_id: number | string
  /** The raffle that it is bought in, and the passes that it takes. */
  aid?: string
  green_pass?: Amount
}

const key = 'orderArr'

const listed = <Line>(given: unknown) => (Array.isArray(given) ? given as Line[] : [])

export const checkoutLines = {
  /** The lines wait for the checkout that opens next. */
  leave: <Line extends object = CheckoutLine>(lines: readonly Line[]): void => storage.set(key, JSON.stringify(lines)),

  /** None when nothing waits, or nothing that can be read. */
  read<Line extends object = CheckoutLine>(): Line[] {
    try {
      return listed(JSON.parse(storage.get<string>(key) ?? ''))
    } catch {
      return []
    }
  },

  /** Some goods pages write them into the checkout's address instead: a list, or a single one as it is. */
  from<Line extends object = CheckoutLine>(query: PageQuery, name: 'goodArr' | 'orderArr'): Line[] {
    const given = query.json<object>(name)
    return given && !Array.isArray(given) ? [given as Line] : listed(given)
  },

  /** Once they are ordered. */
  remove: (): void => storage.remove(key),

  /** When their checkout closes, unless that is for a login which leads back to it. */
  drop(checkout: { path: string }): void {
    if (storage.get('loginRedirect') !== checkout.path) storage.remove(key)
  },
}
