import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import { hour } from '../../times'
import { seedGiftOrders, seedGifts, seedLevelOrders, seedLevels, type GiftSku } from './seed'

/** Member levels, the gift bags that grant them, and who has bought which. */
export const memberBooks = ownBooks(() => {
  const levels = seedLevels()
  const gifts = seedGifts(levels)
  return {
    levels,
    /** Which of the two upgrade schemes the operator runs. */
    newScheme: true,
    /** Until when somebody has their level; who isn't here has it for good. */
    terms: new Map<string, number>(),
    levelOrders: seedLevelOrders(levels),
    gifts,
    quotes: new Map<string, { user: string; sku: GiftSku; ordered?: boolean }>(),
    giftOrders: seedGiftOrders(gifts, seedAddresses()[0]!),
    /** How long a paid gift bag takes to be shipped. */
    pace: 12 * hour,
  }
})
