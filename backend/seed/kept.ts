import { day } from '../times'
import { testUser } from './users'

/** Goods among a user's favourites, with their price in cents at that time where it may have come down since. */
export interface Favourite {
  user: string
  goods: number
  at: number
  price?: number
  pinned?: boolean
}

/** When a user last looked at goods. */
export interface Visit {
  user: string
  goods: number
  at: number
}

/** Once, so that all books begin the same. */
const started = Date.now()
const user = testUser.no

/** From the mall, the points mall and the tourism section, the newest first. */
const favourites = [4, 60_102, 17, 20_006, 23, 31, 8, 20_011, 42, 60_205, 12, 27, 36, 19]

export const seedFavourites = (): Favourite[] => favourites.map((goods, index) => (
  { user, goods, at: started - index * 4 * day, price: index % 4 ? undefined : 1_000_000, pinned: goods === 23 }
))

/** How many goods on which day before today. */
const visits: [daysAgo: number, count: number][] = [[0, 3], [1, 5], [4, 9], [12, 4], [35, 6], [64, 5]]

export function seedVisits(): Visit[] {
  let goods = 0
  return visits.flatMap(([daysAgo, count]) => Array.from({ length: count }, (): Visit => {
    goods++
    return { user, goods: goods % 7 ? goods : 20_000 + goods, at: started - daysAgo * day - goods }
  }))
}
