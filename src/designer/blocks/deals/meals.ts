import type { Dish } from './DishRow.vue'

interface Reward { commission_price?: Amount; commission_point?: Amount }

/** A Meituan shop that gives cashback for a reviewed meal. */
export interface MeituanMeal {
  picture?: string
  name?: string
  averagePrice?: Amount
  deliveryTimeTip?: string
  skuList?: Dish[]
  planActivityInfoList?: Reward[]
  total_last_inventory?: Amount
  percent?: Amount
}

/** An Eleme shop that gives cashback for a reviewed meal. */
export interface ElemeMeal {
  shop_picture?: string
  shop_name: string
  indistinct_monthly_sales?: Amount
  delivery_time?: Timestamp
  activities?: { review_bwc_activity?: MealActivity[] }
}

export interface MealActivity extends Reward {
  start_time: string
  end_time: string
  /** The minimum order value. */
  reward_threshold_cent?: Amount
  daily_remain_stock?: Amount
  daily_stock?: Amount
}

/** The cashback as text: money, points or both. A line may end after the plus sign, because of the zero-width space. */
export function rewardOf({ commission_price, commission_point }: Reward = {}, sign = '', points = '') {
  return [Number(commission_price) > 0 && `${sign}${commission_price}`, Number(commission_point) > 0 && `${commission_point}${points}`]
    .filter(Boolean).join('+\u200b')
}
