import type { GoodsFacts } from '@/kits/goods/GoodsFacts.vue'
import type { GoodsReview } from '@/kits/goods/GoodsReviews.vue'

type Flag = number | string
type Amount = number | string

export interface GoodsTag {
  /** "left": over the pictures, "top": before the title. */
  tag_position: string
  tag_img?: string
  tag_name?: string
}

/** A goods item of the mall, as its own page knows it. */
export interface MallGoods extends GoodsFacts {
  /** 1: on sale. */
  status: Flag
  goods_type: Flag
  title: string
  secend_title?: string
  tag?: GoodsTag[]
  banner_img?: string[]
  main_img?: string
  video_url?: string
  video_img_url?: string
  video_head_img?: string
  min_price: string
  min_line_price: string
  /** 1: members pay `level_buy_price`. */
  open_level_buy?: Flag
  level_buy_price?: string
  /** 1: points may pay up to `min_deduce_price`. */
  is_open_deduce?: Flag
  min_deduce_price?: Amount
  /** 1: there are limits for one user and for one purchase. */
  is_by_limit?: Flag
  total_by_count?: Amount
  once_min_by_count?: Amount
  once_max_by_count?: Amount
  goods_tags?: string[]
  virtual_sale_num?: Amount
  sale_num?: Amount
  stock_num?: Amount
  coupons?: { coupons_list?: { txt: string }[] }
  /** What only a checkout can ask for. */
  param_form?: unknown[]
  evaluate?: { evaluate_list?: GoodsReview[] }
  detail?: string
  service_display?: Flag
  merchant_mobile?: string
  store_display?: Flag
  /** The merchant. */
  spid: number | string
  is_collect?: Flag
  /** 1: a plant to adopt. */
  is_renzhong_goods?: Flag
}

/** Goods of reward schemes, and those paid from the balance only: no shop, no favourites, no cart. */
const schemeTypes = [7, 9, 12, 13]
export const isSchemeGoods = ({ goods_type }: MallGoods) => schemeTypes.includes(Number(goods_type))

export const isOnSale = ({ status }: MallGoods) => Number(status) === 1
