import { ownBooks } from '../../books'
import { seedCardOrders, seedPhoneCards } from './seed'

/** The phone cards on offer, and the applications for them. */
export const phoneCardBooks = ownBooks(() => {
  const cards = seedPhoneCards()
  return { cards, orders: seedCardOrders(cards) }
})
