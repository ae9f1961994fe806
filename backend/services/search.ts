/*
 * Supplies the search page with hot words, the caller's recent words and recommendations. The
 * recommendations come from a table of functions, one per type code, so a vertical's data is read
 * only when its type is asked for. Most entries map their goods to the same four fields; shops
 * have their own.
 */
import { yuan } from '../money'
import type { Goods } from '../seed/goods'
import { hotWords } from '../seed/searches'
import { forgetWords, recentWords } from '../searching'
import { Done, type GuestCall, type Service } from '../server/call'
import { shopsAround } from '../verticals/o2o/shops'
import { supplyBooks } from '../verticals/supply/books'
import { taokeBooks } from '../verticals/taoke'
import { minOf } from './shop'

const goodsRow = (each: Goods) =>
  ({ id: each.id, goods_image: each.main_img, goods_name: each.title, price: yuan(minOf(each, 'price')) })
/**
 * Marketplaces count from 1, so offersOf(1) reads index 0.
 */
const offersOf = (marketplace: number) => ({ books }: GuestCall) => taokeBooks(books).marketplaces[marketplace - 1]!.map(each =>
  ({ id: each.goodsid, goods_image: each.pictures[0], goods_name: each.title, price: yuan(each.price) }))

/** Recommendations, by the vertical's code. */
const recommended: Record<number, (call: GuestCall) => object[]> = {
  // Ranks only the first quarter of the goods by sales: 10 goods give 2, as slice drops the
  // fraction. It also copies, so sorting doesn't reorder the mall.
  1: ({ books: { mall: { goods } } }) =>
    goods.slice(0, goods.length / 4).sort((a, b) => b.virtual_sale_num - a.virtual_sale_num).map(goodsRow),
  2: call => shopsAround(call).map(({ shop, address }) =>
    ({ id: shop.id, logo: shop.logo, merchant_name: shop.name, shop_address_info: address })),
  3: offersOf(1),
  4: offersOf(2),
  5: offersOf(3),
  6: offersOf(4),
  8: ({ books }) => supplyBooks(books).goods.map(each =>
    ({ id: each.id, goods_image: each.main_img, goods_name: each.goods_name, price: yuan(each.cost_price) })),
}

export const search: Service = {
  guest: {
    getSea_hotClick: () => hotWords.map(([hot_name, click_rate]) => ({ hot_name, click_rate })),

    // A code without an entry, such as 7, gives an empty list. Otherwise at most eight rows are
    // sent.
    getSea_getGoods: call => recommended[call.params.id('type')]?.(call).slice(0, 8) ?? [],

    getSea_newgetRecord: call => recentWords(call).map(keyword => ({ keyword })),

    getSea_newdelRecord(call) {
      forgetWords(call)
      return new Done('已清空搜索记录')
    },
  },
}
