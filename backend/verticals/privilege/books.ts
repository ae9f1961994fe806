import { ownBooks } from '../../books'
import { seedOrders, seedShelves } from './seed'

/** The life privilege cards on sale, and their orders. */
export const privilegeBooks = ownBooks(() => {
  const shelves = seedShelves()
  return {
    shelves,
    orders: seedOrders(shelves),
    /** The delay from payment to delivery. */
    pace: 20_000,
    /** Phone verifications in progress, by the id of their first SMS. The second SMS arrives after a few polls. */
    proofs: new Map<string, { mobile: string; checks: number }>(),
  }
})
