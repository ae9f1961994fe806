import type { Books } from '../../books'
import type { Goods, Sku } from '../../seed/goods'
import { day } from '../../times'

/** Mall goods that an activity sells at a discount, from the mall's stock. */
export interface Offer {
  /** The id within the activity. */
  id: number
  goods: Goods
  /** The activity price, in percent of the mall price. */
  share: number
  starts_at: number
  ends_at: number
}

/** `shares` maps mall goods ids to their `share`. `id` is the first offer's id. */
export function seedOffers({ mall }: Books, id: number, shares: Record<number, number>): Offer[] {
  const now = Date.now()
  return Object.entries(shares).map(([number, share], n) => {
    const goods = mall.goods.find(each => each.id === Number(number))!
    return { id: id + n, goods, share, starts_at: now - 2 * day, ends_at: now + (n + 2) * day }
  })
}

/** In cents, rounded to ten cents. */
export const priceOf = ({ share }: Offer, sku: Sku) => Math.round(sku.price * share / 1000) * 10

export const lowestPrice = (offer: Offer) => Math.min(...offer.goods.sku_list.map(sku => priceOf(offer, sku)))
