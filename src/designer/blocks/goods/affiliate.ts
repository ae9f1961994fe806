import { joined, type Call, type CallOptions, type EndpointKey } from '@/api'
import { build } from '@/config'
import { affiliateGoods, marketplaceOf, type AffiliateRow, type Marketplace } from '@/kits/goods/cardContent'
import { listOf } from '../../settings'
import { affiliateLines, type GoodsElement } from './settings'

/** The goods list endpoint of each marketplace. */
export const marketplaceLists: Record<Marketplace, EndpointKey> = {
  1: 'postTk_tbList', 2: 'postTk_jdList', 3: 'postTk_pddList', 4: 'postTk_wphList',
}

/** How to load an element's marketplace goods: from its category, or from a source of the affiliate service. */
export function elementGoods(element: GoodsElement, place: 'group' | 'list') {
  const { key, sort, category: categories } = element.goods
  const [category] = listOf(categories)
  const marketplace = marketplaceOf(element.type)
  const byCategory = Number(key) === 2
  const endpoint = byCategory ? marketplace && marketplaceLists[marketplace] : Number(key) === 3 ? 'postTk_goodsList' : undefined
  const { level, category_id = '', key: source } = category?.params ?? {}
  const fields = byCategory
    ? { coupon: 1, level, cid: category_id, keyword: '', sort }
    : { device_value: build.deviceId, device_type: 'IMEI', sort: '', category: category_id, key: source }

  const { coupon_style, brokerage_style } = element.style
  const tagged = place === 'list' || Number(coupon_style) === 1 || Number(brokerage_style) === 1
  const lines = affiliateLines(element, byCategory && tagged)
  return {
    pageSize: place === 'group' ? 30 : byCategory ? 10 : 20,
    /** Undefined if the element has no goods configured. */
    request: category && endpoint && ((page: number, pageSize: number, options?: CallOptions): Call<{ list: AffiliateRow[] }> =>
      joined('post', endpoint, { ...category.params && fields, page, pageSize }, options)),
    read: (row: AffiliateRow) => affiliateGoods(row, marketplace, lines),
  }
}
