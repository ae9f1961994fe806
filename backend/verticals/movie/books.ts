import { ownBooks } from '../../books'
import { minute } from '../../times'
import { seedCinemas, seedFilms } from './seed'
import { seedOrders } from './seedOrders'

/** Films, cinemas and ticket orders. */
export const movieBooks = ownBooks(() => {
  const [films, cinemas] = [seedFilms(), seedCinemas()]
  return {
    films,
    cinemas,
    orders: seedOrders(films, cinemas),
    /** Seats that were sold elsewhere in the meantime, as "showing seat". */
    sold: new Set<string>(),
    /** The position of the last cinema search. */
    around: { lng: 120.15, lat: 30.27 },
    /** The time that issuing a ticket takes. */
    pace: 2 * minute,
  }
})
