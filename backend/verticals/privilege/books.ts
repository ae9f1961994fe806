import { ownBooks } from '../../books'
import { seedOrders, seedShelves } from './seed'

/** The life privilege cards on sale, and who has bought which. */
export const privilegeBooks = ownBooks(() => {
  const shelves = seedShelves()
  return {
    shelves,
    orders: seedOrders(shelves),
    /** How long a paid order takes to be delivered. */
    pace: 20_000,
    /** Phone numbers that are being verified, by the number of their first message; the second one comes after some checks. */
    proofs: new Map<string, { mobile: string; checks: number }>(),
  }
})
