import type { Books } from '../../books'
import type { Goods } from '../../seed/goods'
import { hour } from '../../times'

/** A sale that lasts a few hours. Its goods are copies with their own price and stock. */
export interface FlashSale {
  starts_at: number
  ends_at: number
  goods: Goods[]
}

/** A sale starts every two hours and lasts four. */
export function seedFlashSales({ mall }: Books): FlashSale[] {
  const now = Math.floor(Date.now() / (2 * hour)) * 2 * hour
  return Array.from({ length: 6 }, (_, n) => {
    const starts_at = now + (n - 1) * 2 * hour
    const goods = mall.goods.slice(n * 8, n * 8 + (n ? 8 : 13)).map((item, at): Goods => {
      const id = 330_000 + n * 100 + at
      const price = (cents: number) => Math.round(cents * (5 + at % 3) / 100) * 10
      return {
        ...item, id, sale_num: n < 2 ? 12 + at * 17 % 80 : 0, virtual_sale_num: 0, min_deduce_price: 0, open_level_buy: 0, param_form: [],
        sku_list: item.sku_list.map((sku, index) => ({
          ...sku, id: id * 100 + index + 1, line_price: sku.price, price: price(sku.price), stock: at % 7 === 4 && n < 2 ? 0 : 20 + at * 3,
        })),
      }
    })
    return { starts_at, ends_at: starts_at + 4 * hour, goods }
  })
}
