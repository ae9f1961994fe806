import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import { testUser } from '../../seed/users'
import { day, hour } from '../../times'
import {
  seedOrders, seedProducts, seedReservations, type Batch, type Card, type CardOrder, type Reservation, type Transfer,
} from './seed'

const month = 30 * day

/** Prepaid card products, their orders and the individual cards. */
export const cardBooks = ownBooks(() => {
  const products = seedProducts()
  const own = {
    products,
    orders: [] as CardOrder[],
    batches: [] as Batch[],
    cards: [] as Card[],
    transfers: [] as Transfer[],
    reservations: [] as Reservation[],
    /** The `no` of each user who may buy and trade cards. */
    traders: new Set([testUser.no]),
    /** The delay from payment to shipping of physical cards. */
    pace: 12 * hour,
  }
  for (const order of seedOrders(products, seedAddresses()[0]!)) {
    own.orders.push(order)
    if (order.pay_time) issue(own, order)
  }

  const [first, second] = own.batches.filter(({ user, product }) => user === testUser.no && product.type === 1)
  const activated = own.cards.filter(({ batch }) => batch === first).slice(0, 3)
  activated.forEach((card, index) => Object.assign(card, { active_at: first!.created_at + (index + 2) * hour, holder: ['100003', testUser.no, '100004'][index] }))
  own.reservations = seedReservations(activated[0]!)
  const expired = issue(own, { ...own.orders.at(-1)!, product: products[3]!, goods_num: 3, pay_time: Date.now() - 14 * month })
  expired.end_time = Date.now() - month
  give(own, second!, 2, '100003')
  return own
})

interface Own { batches: Batch[]; cards: Card[]; transfers: Transfer[] }

function open({ batches }: Own, batch: Omit<Batch, 'id'>): Batch {
  const opened = { ...batch, id: 3001 + batches.length }
  batches.push(opened)
  return opened
}

/** Issues the cards of a paid order. */
export function issue(own: Own, { user, product, goods_num, pay_time }: CardOrder): Batch {
  const created_at = pay_time!
  const batch = open(own, {
    order_id: 60_001 + own.batches.length, user, product, size: goods_num, created_at,
    ...product.months && { end_time: created_at + product.months * month },
  })
  for (let n = 0; n < goods_num; n++) {
    const number = own.cards.length + 1
    own.cards.push({
      card_no: `62${String(1_000_000_000 + number * 7_919).slice(1)}${10 + number % 90}`,
      card_password: (number * 48_271 % 2_147_483_647 + 2_176_782_336).toString(36).toUpperCase(),
      batch,
    })
  }
  return batch
}

export const isExpired = ({ batch, active_at }: Card) => !active_at && (batch.end_time ?? Infinity) < Date.now()

/** The cards of a batch that can still be activated or transferred. */
export const freeCards = ({ cards }: Own, batch: Batch) => cards.filter(card => card.batch === batch && !card.active_at && !isExpired(card))

/** Transfers `size` free cards of a batch to another user. */
export function give(own: Own, from: Batch, size: number, user: string): Transfer {
  const cards = freeCards(own, from).slice(0, size)
  const to = open(own, { ...from, user, giver: from.user, size, created_at: Date.now() })
  cards.forEach(card => (card.batch = to))
  const transfer = { id: 7001 + own.transfers.length, from, to, cards }
  own.transfers.push(transfer)
  return transfer
}
