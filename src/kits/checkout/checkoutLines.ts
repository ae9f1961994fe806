import { storage } from '@/phone/storage'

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
}

const key = 'orderArr'

export const checkoutLines = {
  /** The lines wait for the checkout that opens next. */
  leave: <Line extends object = CheckoutLine>(lines: readonly Line[]): void => storage.set(key, JSON.stringify(lines)),

  /** None when nothing waits, or nothing that can be read. */
  read<Line extends object = CheckoutLine>(): Line[] {
    try {
      const lines = JSON.parse(storage.get<string>(key) ?? '') as unknown
      return Array.isArray(lines) ? lines as Line[] : []
    } catch {
      return []
    }
  },

  /** Once they are ordered. */
  remove: (): void => storage.remove(key),

  /** When their checkout closes, unless that is for a login which leads back to it. */
  drop(checkout: { path: string }): void {
    if (storage.get('loginRedirect') !== checkout.path) storage.remove(key)
  },
}
