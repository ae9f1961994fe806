import { ownBooks } from '../../books'
import { seedCoins, seedProducts, seedRecharges, type Source } from './seed'

/** The products and orders of the two top-up services. */
export const rechargeBooks = ownBooks(() => {
  const products = seedProducts()
  const coins = seedCoins()
  return {
    products,
    coins,
    /** The sources that allow a points deduction. */
    deducted: new Set<Source>(['fast', 'slow', 'bills', 'coins']),
    /** Whether users may top up only their own number. */
    ownNumberOnly: false,
    orders: seedRecharges(products, 'CZ', [4, 4, 7, 9, 4, 4, 5, 4, 4, 4, -1, 3, 4, 2, 1]),
    coinOrders: seedRecharges(coins, 'KB', [4, 4, 7, 4, 2, 1]),
    /** How long a top-up takes once it is paid. */
    pace: 60_000,
  }
})
