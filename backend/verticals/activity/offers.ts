import type { Books } from '../../books'
import type { Goods, Sku } from '../../seed/goods'
import { day } from '../../times'

/** Goods of the mall that an activity sells for less, out of the mall's stock. */
export interface Offer {
  /** The activity's own number for them. */
  id: number
  goods: Goods
  /** What is left of their price, in hundredths. */
  share: number
  starts_at: number
  ends_at: number
}

/** The mall's goods by their numbers, each with what is left of its price. `id` is where the activity begins to count. */
export function seedOffers({ mall }: Books, id: number, shares: Record<number, number>): Offer[] {
  const now = Date.now()
  return Object.entries(shares).map(([number, share], n) => {
    const goods = mall.goods.find(each => each.id === Number(number))!
    return { id: id + n, goods, share, starts_at: now - 2 * day, ends_at: now + (n + 2) * day }
  })
}

/** In cents, without odd ones. */
export const priceOf = ({ share }: Offer, sku: Sku) => Math.round(sku.price * share / 1000) * 10

export const lowestPrice = (offer: Offer) => Math.min(...offer.goods.sku_list.map(sku => priceOf(offer, sku)))
