import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import { hour } from '../../times'
import { seedGiftOrders, seedGifts, seedLevelOrders, seedLevels, type GiftSku } from './seed'

/** Member levels, the gift bags that grant them, and their orders. */
export const memberBooks = ownBooks(() => {
  const levels = seedLevels()
  const gifts = seedGifts(levels)
  return {
    levels,
    /** Which of the two upgrade schemes the operator runs. */
    newScheme: true,
    /** Level expiry by user. A user who isn't listed has their level permanently. */
    terms: new Map<string, number>(),
    levelOrders: seedLevelOrders(levels),
    gifts,
    quotes: new Map<string, { user: string; sku: GiftSku; ordered?: boolean }>(),
    giftOrders: seedGiftOrders(gifts, seedAddresses()[0]!),
    /** The delay from payment to shipping of a gift bag. */
    pace: 12 * hour,
  }
})
