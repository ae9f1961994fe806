import { ownBooks } from '../../books'
import { testUser } from '../../seed/users'
import type { LocalOrder } from './orders'
import { seedActivities, seedFollows, seedShops } from './seed'

/** Shops around the user, what they sell there, and who has bought what. */
export const localBooks = ownBooks(() => {
  const shops = seedShops()
  return {
    shops,
    activities: seedActivities(shops),
    /** Green passes by user, in hundredths. */
    passes: new Map([[testUser.no, 36_00]]),
    /** Who follows which shop, the latest first. */
    follows: seedFollows(shops),
    /** Where somebody has last looked for shops: a shop's own page doesn't say. */
    around: { lng: 120.13, lat: 30.276 },
    orders: [] as LocalOrder[],
    vouchers: [{ verify_url: 'o2o/voucher/260101000001', used: false }],
  }
})
