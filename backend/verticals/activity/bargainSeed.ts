import type { Books } from '../../books'
import type { Sku } from '../../seed/goods'
import type { Order } from '../../seed/sales'
import { testUser } from '../../seed/users'
import { day, hour } from '../../times'
import { priceOf, seedOffers, type Offer } from './offers'

export interface BargainGoods extends Offer {
  /** How many users bought at the floor price. */
  cut_count: number
  /** 1: can be bought before the floor price is reached. */
  not_min_price_buy: 0 | 1
}

/** One user's bargain, whose price their friends cut. */
export interface Bargain {
  id: number
  cut_order_no: string
  user: string
  offer: BargainGoods
  sku: Sku
  /** Who cut the price, and by how many cents. */
  cuts: { user: string; cut_price: number; at: number }[]
  started_at: number
  deleted?: boolean
  /** The order placed for it. */
  order?: Order
}

/** The number of cuts from the mall price down to the floor price. */
const cutsToFloor = 4
const timeToCut = day

export const floorOf = ({ offer, sku }: Pick<Bargain, 'offer' | 'sku'>) => priceOf(offer, sku)
export const cutSoFar = ({ cuts }: Bargain) => cuts.reduce((total, { cut_price }) => total + cut_price, 0)
export const priceNow = (bargain: Bargain) => bargain.sku.price - cutSoFar(bargain)
export const limitOf = ({ started_at, offer }: Bargain) => Math.min(started_at + timeToCut, offer.ends_at)

/** 1 running, 2 floor price reached, 3 failed because the activity ended. */
export function statusOf(bargain: Bargain): 1 | 2 | 3 {
  if (priceNow(bargain) === floorOf(bargain)) return 2
  return Date.now() < bargain.offer.ends_at ? 1 : 3
}

/** Early cuts are the largest; the last one reaches the floor price. */
export function cut(bargain: Bargain, user: string, at = Date.now()): void {
  const left = priceNow(bargain) - floorOf(bargain)
  const cut_price = bargain.cuts.length + 1 < cutsToFloor ? Math.round(left * 0.45) : left
  bargain.cuts.push({ user, cut_price, at })
}

export function seedBargainGoods(books: Books): BargainGoods[] {
  const shares = { 2: 60, 9: 40, 5: 70, 11: 50, 21: 60, 24: 45, 30: 55, 37: 50, 43: 65, 45: 50, 49: 60, 52: 70, 16: 50 }
  return seedOffers(books, 310_001, shares).map((offer, n) => (
    { ...offer, cut_count: 1268 - n * 83, not_min_price_buy: n % 4 === 3 ? 0 : 1 }
  ))
}

/** The test user's bargains, one per status, and a friend's bargain to help with. */
export function seedBargains(goods: readonly BargainGoods[]): Bargain[] {
  const over = { ...goods[7]!, ends_at: Date.now() - 20 * hour }
  const started: [user: string, offer: BargainGoods, hours: number, helpers: string[]][] = [
    [testUser.no, over, 60, ['100003']],
    [testUser.no, goods[3]!, 20, [testUser.no, '100003', '100004', '100001']],
    [testUser.no, goods[1]!, 5, ['100003', '100004']],
    ['100003', goods[4]!, 2, ['100003']],
  ]
  return started.map(([user, offer, hours, helpers], n) => {
    const started_at = Date.now() - hours * hour
    const bargain: Bargain = { id: n + 1, cut_order_no: `C${started_at}${n + 1}`, user, offer, sku: offer.goods.sku_list[0]!, cuts: [], started_at }
    helpers.forEach((helper, at) => cut(bargain, helper, started_at + at * hour / 2))
    return bargain
  })
}
