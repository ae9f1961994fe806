import { ownBooks } from '../../books'
import { seedBindings, seedCards, seedDevices, seedOrders, seedVideos, type CardOrder } from './seed'

export const creationBooks = ownBooks(() => ({
  bindings: seedBindings(),
  orders: seedOrders(),
  cards: seedCards(),
  cardOrders: [] as CardOrder[],
  /** Membership expiry, by user. */
  members: new Map<string, number>(),
  devices: seedDevices(),
  videos: seedVideos(),
}))
