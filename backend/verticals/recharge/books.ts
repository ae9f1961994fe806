import { ownBooks } from '../../books'
import { seedCoins, seedProducts, seedRecharges, type Source } from './seed'

/** What can be topped up at either service, and who has done so. */
export const rechargeBooks = ownBooks(() => {
  const products = seedProducts()
  const coins = seedCoins()
  return {
    products,
    coins,
    /** Where points pay a part. */
    deducted: new Set<Source>(['fast', 'slow', 'bills', 'coins']),
    /** Nobody tops up any other number than their own. */
    ownNumberOnly: false,
    orders: seedRecharges(products, 'CZ', [4, 4, 7, 9, 4, 4, 5, 4, 4, 4, -1, 3, 4, 2, 1]),
    coinOrders: seedRecharges(coins, 'KB', [4, 4, 7, 4, 2, 1]),
    /** How long a top-up takes once it is paid. */
    pace: 60_000,
  }
})
