import { jumpTo } from '@/common/navigation'
import { pointsName } from '@/common/settings'
import { formatNumber, known } from '@/common/utils'
import { formerPrice, salesOf } from '@/kits/goods/cardContent'
import { favouriteLink } from '@/kits/goods/favourite'
import { serviceLink, type GoodsLink } from '@/kits/goods/GoodsActions.vue'
import type { GoodsFacts } from '@/kits/goods/GoodsFacts.vue'
import type { LoadedGoods } from '@/kits/goods/goodsPage'
import type { GoodsView } from '@/kits/goods/GoodsPage.vue'
import type { GoodsCost } from '@/kits/goods/GoodsPrice.vue'
import type { GoodsReview } from '@/kits/goods/GoodsReviews.vue'

type Flag = number | string
export interface GoodsTag {
  /** "left": over the pictures, "top": before the title. */
  tag_position: string
  tag_img?: string
  tag_name?: string
}

/** A mall product, as its detail page receives it. */
export interface MallGoods extends GoodsFacts {
  /** 1: on sale. */
  status: Flag
  goods_type: Flag
  title: string
  secend_title?: string
  tag?: GoodsTag[] | null
  banner_img?: string[]
  main_img?: string
  video_url?: string
  video_img_url?: string
  video_head_img?: string
  min_price: string
  min_line_price: string
  /** The additional cost in passes, in a raffle. */
  green_pass?: Amount
  /** 1: members pay `level_buy_price`. */
  open_level_buy?: Flag
  level_buy_price?: string
  /** 1: up to `min_deduce_price` can be paid with points. */
  is_open_deduce?: Flag
  min_deduce_price?: Amount
  /** 1: purchase limits apply per user and per order. */
  is_by_limit?: Flag
  total_by_count?: Amount
  once_min_by_count?: Amount
  once_max_by_count?: Amount
  goods_tags?: string[]
  virtual_sale_num?: Amount
  sale_num?: Amount
  stock_num?: Amount
  coupons?: { coupons_list?: { txt: string }[] }
  /** Extra fields that can only be filled in at the checkout. */
  param_form?: unknown[]
  evaluate?: { evaluate_list?: GoodsReview[] }
  detail?: string
  service_display?: Flag
  merchant_mobile?: string
  store_display?: Flag
  /** The merchant's id. */
  spid: number | string
  is_collect?: Flag
  /** 1: a plant to adopt. */
  is_renzhong_goods?: Flag
}

/** Reward scheme goods and balance-only goods. They have no shop, favourites or cart. */
const schemeTypes = [7, 9, 12, 13]
const isSchemeGoods = ({ goods_type }: MallGoods) => schemeTypes.includes(Number(goods_type))

/** Whether the goods can be added to the favourites and the cart. */
export const canKeep = (goods: MallGoods) => !isSchemeGoods(goods) && Number(goods.is_renzhong_goods) !== 1

function costOf(goods: MallGoods): GoodsCost {
  const was = formerPrice(goods.min_line_price)
  if (Number(goods.open_level_buy) === 1) {
    return { sign: '会员价￥', price: goods.level_buy_price, after: known`起 正常价:￥${goods.min_price}`, was }
  }
  return { price: goods.min_price, after: Number(goods.is_multi_spec) === 1 ? '起' : '', was }
}

function linksOf(goods: MallGoods, loaded: LoadedGoods<MallGoods>): GoodsLink[] {
  const { service_display, merchant_mobile, store_display, spid } = goods
  return [
    ...Number(service_display) === 1 ? [serviceLink(merchant_mobile)] : [],
    ...Number(store_display) === 1 && !isSchemeGoods(goods)
      ? [{ icon: 'kx1shop', label: '店铺', open: () => jumpTo(`/merchant/shop/index?spid=${spid}`) }]
      : [],
    ...canKeep(goods) ? [favouriteLink(loaded)] : [],
  ]
}

/** Maps mall goods to the view model of the goods page. */
export function viewOf(goods: MallGoods, loaded: LoadedGoods<MallGoods>): GoodsView {
  const sales = salesOf(goods)
  return {
    title: goods.title,
    subtitle: goods.secend_title,
    pictures: goods.banner_img,
    video: goods.video_url,
    poster: goods.video_img_url || goods.video_head_img,
    notes: [
      ...Number(goods.is_by_limit) === 1 && Number(goods.total_by_count) > 0 ? [`总共可购买${goods.total_by_count}件`] : [],
      ...Number(goods.is_open_deduce) === 1 ? [known`${pointsName()}可抵扣${goods.min_deduce_price}元`] : [],
    ],
    promises: goods.goods_tags,
    cost: Number(goods.status) === 1 ? costOf(goods) : undefined,
    figures: [sales === undefined ? '' : `销量:${formatNumber(sales)}件`, known`库存:${goods.stock_num}件`],
    links: linksOf(goods, loaded),
  }
}
