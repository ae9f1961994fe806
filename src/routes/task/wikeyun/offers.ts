import type { EndpointKey } from '@/api'
import { known } from '@/common/utils'
import { AppOpenWxOthers } from '@/common/weChat'
import { elemeProgram } from '@/config'
import type { Dish } from '@/designer/blocks/deals/DishRow.vue'
import { commission } from '@/kits/orders/earnings'
import eleme from '@/static/task/elm.svg'
import meituan from '@/static/task/mt.svg'

/** The mini program page on which an offer is ordered. 饿了么 has only one mini program. */
export interface MealLink {
  wxAppOrgid?: string
  wxPath?: string
  wx_path?: string
}

interface Channel {
  name: string
  logo: string
  apply: EndpointKey
  cancel: EndpointKey
}

/** Indexed by an offer's `platform`. Orders number the channels from 1. */
export const channels: readonly Channel[] = [
  { name: '美团', logo: meituan, apply: 'postDi_mtApply', cancel: 'postDi_mtCancel' },
  { name: '饿了么', logo: eleme, apply: 'postDi_eleApply', cancel: 'postDi_eleCancel' },
  { name: '美团', logo: meituan, apply: 'postDi_mtOffcialApply', cancel: 'postDi_mtOffcialCancel' },
]

/** Opens the mini program at the shop's page, or else at its home page. */
export const openMeal = (link: MealLink, atShop = true) =>
  AppOpenWxOthers({ id: link.wxAppOrgid ?? elemeProgram, path: atShop ? link.wxPath ?? link.wx_path ?? '' : '' })

interface Activity {
  commission: Amount
  commission_price: Amount
  commission_point: Amount
}

interface MeituanActivity extends Activity {
  poiEventId: Id
  /** 1: a review is required. */
  planActivityType: Code
  inventory: Amount
  totalInventory: Amount
}

interface ElemeActivity extends Activity {
  activity_id: Id
  /** The minimum order value. */
  reward_threshold_cent: Amount
  daily_stock: Amount
  daily_remain_stock: Amount
  start_time: string
  end_time: string
}

interface Stored { platform: Code }

interface MeituanOffer extends Stored {
  picture: string
  category: string
  name: string
  poiRankLabel?: string
  averagePrice?: Amount
  deliveryDistance: string
  deliveryTimeTip: string
  skuList?: Dish[]
  planActivityInfoList?: MeituanActivity[]
  meituanPvId: string
  actionUrl: MealLink
}

interface ElemeOffer extends Stored {
  shop_id: Id
  shop_picture: string
  category_1_name: string
  shop_name: string
  indistinct_monthly_sales: string
  /** In metres. */
  delivery_distance: Amount
  delivery_time: Timestamp
  link: MealLink
  activities?: { review_bwc_activity?: ElemeActivity[] }
}

/** The offer that the free meals list stores under "bwcInfo". */
export type StoredOffer = MeituanOffer | ElemeOffer

export interface MealActivity {
  id: Id
  /** The hours, e.g. "10:00-14:00", and the sign-up deadline. */
  hours?: string
  end?: string
  reward: string
  /** Whether a review is required; undefined if the platform doesn't say. */
  review?: boolean
  /** The places. NaN if the platform doesn't say. */
  total: number
  left: number
  /** The fields of the sign-up request, apart from the user's details. */
  form: object
}

export interface MealOffer {
  channel: Channel
  picture: string
  category: string
  name: string
  ranking?: string
  about: string
  delivery: string[]
  dishes: Dish[]
  activities: MealActivity[]
  link: MealLink
  /** Whether the sign-up needs the user's phone number and location. */
  asksWho: boolean
}

const rewardOf = ({ commission_price, commission_point }: Activity, lead: string) => {
  const reward = commission(commission_price, commission_point)
  return reward && lead + reward
}

const formatKm = (metres: Amount) => (Number(metres) > 1000 ? `${(Number(metres) / 1000).toFixed(1)}km` : known`${metres}m`)

const readMeituan = (offer: MeituanOffer): Omit<MealOffer, 'channel'> => ({
  picture: offer.picture,
  category: offer.category,
  name: offer.name,
  ranking: offer.poiRankLabel,
  about: offer.averagePrice ? `人均￥${offer.averagePrice}` : '',
  delivery: [known`约${offer.deliveryDistance}`, known`配送${offer.deliveryTimeTip}`].filter(Boolean),
  dishes: offer.skuList ?? [],
  link: offer.actionUrl,
  asksWho: true,
  activities: (offer.planActivityInfoList ?? []).map(activity => ({
    id: activity.poiEventId, reward: rewardOf(activity, '最高返'), review: Number(activity.planActivityType) === 1,
    total: Number(activity.totalInventory ?? NaN), left: Number(activity.inventory ?? NaN),
    form: {
      poiEventId: activity.poiEventId, meituanPvId: offer.meituanPvId, shop_picture: offer.picture, shop_name: offer.name,
      link: offer.actionUrl, plan_order_type: activity.planActivityType, commission: activity.commission,
    },
  })),
})

const readEleme = (offer: ElemeOffer): Omit<MealOffer, 'channel'> => ({
  picture: offer.shop_picture,
  category: offer.category_1_name,
  name: offer.shop_name,
  about: known`月销:${offer.indistinct_monthly_sales}`,
  delivery: [known`约${formatKm(offer.delivery_distance)}`, known`配送${offer.delivery_time}分钟`].filter(Boolean),
  dishes: [],
  link: offer.link,
  asksWho: false,
  activities: (offer.activities?.review_bwc_activity ?? []).map(activity => ({
    id: activity.activity_id, hours: known`${activity.start_time}-${activity.end_time}`, end: activity.end_time,
    reward: rewardOf(activity, known`满${activity.reward_threshold_cent}返`),
    total: Number(activity.daily_stock ?? NaN), left: Number(activity.daily_remain_stock ?? NaN),
    form: {
      shop_id: offer.shop_id, activity_id: activity.activity_id, commission: activity.commission, shop_picture: offer.shop_picture,
      shop_name: offer.shop_name, link: offer.link,
    },
  })),
})

/** Normalises an offer, as the two platforms use different field names. */
export function readOffer(stored: StoredOffer): MealOffer | undefined {
  const channel = channels[Number(stored.platform)]
  return channel && { channel, ...Number(stored.platform) === 1 ? readEleme(stored as ElemeOffer) : readMeituan(stored as MeituanOffer) }
}
