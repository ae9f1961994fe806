import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import { hour } from '../../times'
import { seedGoods, seedOrders } from './seed'

/** The supply-chain shop's goods and orders. */
export const supplyBooks = ownBooks(({ mall }) => {
  const goods = seedGoods(mall)
  return {
    categories: mall.categories.map(each => ({ ...each })),
    /** The number of category levels that the operator shows: 1 to 3. */
    depth: 3,
    goods,
    orders: seedOrders(goods, seedAddresses()[0]!),
    /** The supplier's delay from payment to shipping. */
    pace: 12 * hour,
  }
})
