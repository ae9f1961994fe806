import { ownBooks } from '../../books'
import { minute } from '../../times'
import { seedCinemas, seedFilms } from './seed'
import { seedOrders } from './seedOrders'

/** What runs where, and who has bought tickets. */
export const movieBooks = ownBooks(() => {
  const [films, cinemas] = [seedFilms(), seedCinemas()]
  return {
    films,
    cinemas,
    orders: seedOrders(films, cinemas),
    /** Seats that were bought elsewhere meanwhile: "showing seat". */
    sold: new Set<string>(),
    /** Where somebody last looked for a cinema. */
    around: { lng: 120.15, lat: 30.27 },
    /** How long issuing takes. */
    pace: 2 * minute,
  }
})
