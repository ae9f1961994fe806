import { ownBooks } from '../../books'
import { seedDraw } from './drawSeed'
import { seedHomes } from './homeSeed'
import { seedTravellers } from './travellerSeed'

/** The points mall and the tourism section; what they sell stands among the books' offers, and what was bought among the mall's orders. */
export const pointsBooks = ownBooks(books => ({
  homes: seedHomes(books),
  /** Recent searches by the user's `no`, the newest first. */
  searches: {
    points: new Map([['100002', ['保温杯', '面膜', '蓝牙']]]),
    travel: new Map([['100002', ['大理', '亲子']]]),
  },
  travellers: seedTravellers(),
  draw: seedDraw(),
}))
