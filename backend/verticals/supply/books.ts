import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import { hour } from '../../times'
import { seedGoods, seedOrders } from './seed'

/** What the supply-chain shop sells, and who has ordered what. */
export const supplyBooks = ownBooks(({ mall }) => {
  const goods = seedGoods(mall)
  return {
    categories: mall.categories.map(each => ({ ...each })),
    /** How many levels of them the operator shows: 1 to 3. */
    depth: 3,
    goods,
    orders: seedOrders(goods, seedAddresses()[0]!),
    /** How long the source takes to ship what is paid. */
    pace: 12 * hour,
  }
})
