import { ownBooks } from '../../books'
import { seedDraw } from './drawSeed'
import { seedHomes } from './homeSeed'
import { seedTravellers } from './travellerSeed'

/** The points mall and the tourism section. Their goods are in `books.offers`, and their orders are mall orders. */
export const pointsBooks = ownBooks(books => ({
  homes: seedHomes(books),
  /** Recent searches by the user's `no`, newest first. */
  searches: {
    points: new Map([['100002', ['保温杯', '面膜', '蓝牙']]]),
    travel: new Map([['100002', ['大理', '亲子']]]),
  },
  travellers: seedTravellers(),
  draw: seedDraw(),
}))
