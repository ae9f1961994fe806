import { homeLink, serviceLink } from '@/kits/goods/GoodsActions.vue'
import type { GoodsFacts } from '@/kits/goods/GoodsFacts.vue'
import type { GoodsView } from '@/kits/goods/GoodsPage.vue'
import type { GoodsReview } from '@/kits/goods/GoodsReviews.vue'

/** What the pages of all activities know of their goods. */
export interface ActivityGoods extends GoodsFacts {
  title: string
  banner_img?: string[]
  main_img?: string
  video_url?: string
  video_img_url?: string
  video_head_img?: string
  evaluate?: { evaluate_list?: GoodsReview[] }
  detail?: string
  merchant_mobile?: string
  /** The merchant. */
  spid: number | string
}

/** What a goods page shows of them; each activity adds its price and its figures. */
export const activityView = (goods: ActivityGoods, own: Pick<GoodsView, 'cost' | 'figures'>): GoodsView => ({
  title: goods.title,
  pictures: goods.banner_img,
  video: goods.video_url,
  poster: goods.video_img_url || goods.video_head_img,
  links: [homeLink, serviceLink(goods.merchant_mobile)],
  ...own,
})

/** Activities sell one at a time. */
export const onlyOne = () => ({ least: 1, most: 1 })
