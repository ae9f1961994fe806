import { ownBooks } from '../../books'
import { seedCardOrders, seedPhoneCards } from './seed'

/** The phone cards on offer, and who has applied for which. */
export const phoneCardBooks = ownBooks(() => {
  const cards = seedPhoneCards()
  return { cards, orders: seedCardOrders(cards) }
})
