/*
 * Sets up the free meal offers and the sign-ups for them, which refer to the offers by activity
 * number. The sign-ups extend seeded outside orders with details of the offer they belong to.
 */
import { ownBooks } from '../../books'
import { minute } from '../../times'
import { seedOutsideOrders } from '../task/outsideOrders'
import { seedFreeMeals } from './seed'
import type { SignUp } from './signUps'

export const freeMealBooks = ownBooks(() => {
  const meals = seedFreeMeals()
  const orders = seedOutsideOrders({
    prefix: 'BWC', states: [-1, 0, 1, 1, 2, 1, -1, 0], unpaid: [-1, 2], settled: [1], prices: [28_50, 35_00, 22_80, 41_60, 30_00, 26_90, 33_30],
  })
  // Must not exceed the number of seeded shops, 32, or the lookups below could find nothing.
  const seeded = 30
  return {
    ...meals,
    /** Newest first. The newest has no order yet. */
    signUps: orders.map((order, at): SignUp => {
      const module_type = at % 3 === 2 ? 2 : 1
      const [meal, shop] = [meals.meituan[(at * 5) % seeded]!, meals.eleme[(at * 5) % seeded]!]
      // Some meals have no activity: sign-up 3 picks meal 15, which has none, and falls back to
      // 12. Commissions are in yuan, hence the factor of 100 for the rebate.
      const reward = (module_type === 1 ? meal.planActivityInfoList[0] : shop.activities.review_bwc_activity[0])?.commission ?? 12
      // The first sign-up is 10 minutes old, within the half hour after which open ones are
      // cancelled.
      return {
        ...order, ...!at && { created_at: Date.now() - 10 * minute }, rebate_price: reward * 100, module_type,
        review: at % 4 !== 1, task_status: at ? 2 : 1,
        activity: module_type === 1 ? 9000 + (at * 5) % seeded : shop.activities.review_bwc_activity[0]!.activity_id,
        ...module_type === 1 ? { shop_picture: meal.picture, shop_name: meal.name, link: meal.actionUrl }
          : { shop_picture: shop.shop_picture, shop_name: shop.shop_name, link: shop.link },
      }
    }),
  }
})
