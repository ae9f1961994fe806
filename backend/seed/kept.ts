import { day } from '../times'
import { testUser } from './users'

/** A favourite. `price` is the price in cents when it was added, for showing a price drop. */
export interface Favourite {
  user: string
  goods: number
  at: number
  price?: number
  pinned?: boolean
}

/** A user's last view of a product. */
export interface Visit {
  user: string
  goods: number
  at: number
}

/** Read once, so that all instances get the same data. */
const started = Date.now()
const user = testUser.no

/** Goods ids from the mall, the points mall and the tourism section, newest first. */
const favourites = [4, 60_102, 17, 20_006, 23, 31, 8, 20_011, 42, 60_205, 12, 27, 36, 19]

export const seedFavourites = (): Favourite[] => favourites.map((goods, index) => (
  { user, goods, at: started - index * 4 * day, price: index % 4 ? undefined : 1_000_000, pinned: goods === 23 }
))

/** The number of goods viewed per day. */
const visits: [daysAgo: number, count: number][] = [[0, 3], [1, 5], [4, 9], [12, 4], [35, 6], [64, 5]]

export function seedVisits(): Visit[] {
  let goods = 0
  return visits.flatMap(([daysAgo, count]) => Array.from({ length: count }, (): Visit => {
    goods++
    return { user, goods: goods % 7 ? goods : 20_000 + goods, at: started - daysAgo * day - goods }
  }))
}
