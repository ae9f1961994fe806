import { joined, type Call, type CallOptions } from '@/api'
import type { SortItem } from '@/kits/catalogue/sorting'
import {
  affiliateGoods, mallGoods, supplyGoods, type AffiliateRow, type GoodsContent, type MallRow, type SupplyRow,
} from '@/kits/goods/cardContent'
import type { CategorySource } from '../../categories'
import { marketplaceLists } from './affiliate'

/** Odd codes sort descending, even ones ascending: 1 and 2 by sales, 3 and 4 by price, 5 and 6 by the mall's order, 7 and 8 by score. */
export interface GoodsFilter {
  sort: number
  /** 1: only goods with a coupon. */
  coupon: 0 | 1
}

/** The goods to list: those of a category, or those that match a keyword. */
export interface WantedGoods {
  source: CategorySource
  cid?: string | number
  /** Distinguishes points goods (2) from tours (3). */
  goodsType?: number
  keyword?: string
}

/** The sort options of a source. Only the mall supports both directions for the overall order. */
export const sortItems = (source: number): SortItem<number>[] => [
  ...source === 7 || source === 8 ? [] : [source === 5 ? ['综合', 5, 6] as const : ['综合', 0] as const],
  [source === 4 ? '折扣' : '销量', 1, 2],
  ['价格', 3, 4],
  ...source === 5 ? [['评分', 7, 8] as const] : [],
]

/** Maps a sort code to its criterion: 0 overall, 1 sales, 2 price, 3 score. */
const sortItem = (sort: number) => [0, 1, 1, 2, 2, 0, 0, 3, 3][sort] ?? 0

const mallFields = ['sort', 'sale_num', 'price', 'score']

export type AnyRow = MallRow | SupplyRow | AffiliateRow

export const pageSizeOf = (source: CategorySource) => (source === 8 ? 10 : 20)

/** Requests a page of goods from the source's vertical. Undefined if the source has no goods. */
export function askForGoods(
  { source, cid = '', goodsType, sort, coupon, keyword = '' }: WantedGoods & GoodsFilter, page: number, options?: CallOptions,
): Call<{ list?: AnyRow[]; goods?: AnyRow[] }> | undefined {
  const paging = { page, pageSize: pageSizeOf(source) }
  const type = sort % 2 ? 'desc' : 'asc'
  switch (source) {
    case 1: case 2: case 3: return joined('post', marketplaceLists[source], { keyword, cid, sort, coupon, ...paging }, options)
    case 4: return joined('post', marketplaceLists[4], { keyword, cid, sort, ...paging }, options)
    case 5: return joined('post', 'postSh_goodsList', {
      goods_type: 1, categoryId: cid, keyWord: keyword, coupon_id: '', type, field: mallFields[sortItem(sort)], ...paging,
    }, options)
    case 7: return joined('post', goodsType === 2 ? 'postIn_pointGoodsList' : 'postTo_travelGoodsList', {
      goods_type: goodsType, sort, categoryId: cid, field: sortItem(sort) === 1 ? 'sale_num' : 'point', type, ...paging,
    }, options)
    case 8: return joined('post', 'postSu_goodsList', { cat_id: cid, ...paging }, options)
  }
}

/** Returns the function that converts a source's rows to card content. */
export function readerOf(source: CategorySource): (row: AnyRow) => GoodsContent {
  if (source === 8) return row => supplyGoods(row as SupplyRow)
  if (source >= 1 && source <= 4) return row => affiliateGoods(row as AffiliateRow, source as 1 | 2 | 3 | 4)
  return row => mallGoods(row as MallRow)
}
