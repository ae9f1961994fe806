/*
 * Serves a shop's goods to customers: lists, details, and suggestions of similar goods nearby. All
 * of them share one row shape whose prices go out through yuan(), and a single lookup resolves the
 * requested goods with their shop and an optional activity.
 */
import { points, yuan } from '../../money'
import { blame, refuse, type Call, type Service } from '../../server/call'
import { localBooks } from './books'
import type { LocalGoods, LocalShop } from './seed'
import { findShop, metres, shopsAround } from './shops'

export const goods: Service = {
  guest: {
    postOt_MerchantGoods: call => ({ list: call.params.pageOf(findShop(call, 'smid').goods, 10, 'page_size').map(goodsRow) }),

    postOt_GoodsDetail(call) {
      const { shop, goods, activity } = findGoods(call)
      const { banner_img, main_img, content, appointment } = goods
      // Spread order matters: with an activity, its price comes last and replaces the ordinary
      // price set by goodsRow.
      return {
        ...goodsRow(goods), smid: shop.id, main_img, banner_img: banner_img.join(), is_main_img_to_banner: 1, content, appointment,
        ...termsOf(shop, goods),
        ...activity && { price: yuan(activity.price), green_pass: points(activity.green_pass) },
      }
    },

    /** Goods of shops in the same trade, nearest first. After a counter payment, the request includes its order number. */
    postOt_GoodsCate(call) {
      const { params } = call
      const { shop, goods } = findGoods(call)
      params.text('order_no', { or: '' })
      // Each shop offers its first four goods at most, and the cut is made before the viewed goods
      // are dropped, so their own shop may offer only three.
      const rows = shopsAround(call).filter(each => each.shop.category_id === shop.category_id).sort((a, b) => a.away - b.away)
        .flatMap(({ shop, away }) => shop.goods.slice(0, 4).map(each => ({ each, away }))).filter(({ each }) => each !== goods)
      return { list: params.pageOf(rows, 10, 'page_size').map(({ each, away }) => ({ ...goodsRow(each), distance: metres(away) })) }
    },
  },
}

/** The goods named by the request, and the activity that they are bought in, if any. */
export function findGoods({ books, params }: Call) {
  const { shops, activities } = localBooks(books)
  const id = params.id('goods_id')
  const shop = shops.find(({ goods }) => goods.some(each => each.id === id)) ?? refuse('商品不存在或已下架')
  // Can't be missing, as the shop was picked by this same test.
  const goods = shop.goods.find(each => each.id === id)!
  const aid = params.id('activity_id', { or: undefined })
  // Without an activity_id there is no activity, but one that is unknown or past its ends_at is
  // refused rather than sold at the ordinary price.
  const activity = aid ? activities.find(each => each.id === aid && each.ends_at > Date.now()) ?? refuse('活动已结束') : undefined
  if (activity && activity.goods !== goods) blame(`activity ${aid} doesn't sell ${id}`)
  return { shop, goods, activity }
}

export const termsOf = ({ cycle, open_time }: LocalShop, { valid_days }: LocalGoods) => ({
  valid_value: `购买后 ${valid_days} 天内有效`, valid_times: `${cycle} ${open_time}`,
  rule: '每张券限用一次，不兑现、不找零；到店请出示券码，过期未用可申请退款。',
})

const goodsRow = ({ id, main_img, title, secend_title, price, line_price, total_sale_count }: LocalGoods) =>
  ({ id, main_img, title, secend_title, price: yuan(price), line_price: yuan(line_price), total_sale_count })
