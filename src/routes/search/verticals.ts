import { withQuery } from '@/common/navigation'
import type { Marketplace } from '@/kits/goods/cardContent'

/** A searchable vertical. */
interface Vertical {
  /** The `type` with which recommendations are requested. */
  recommends: Id
  /** The URL of the results page, given the search term and the raw input. */
  results: (word: string, typed: string) => string
  /** The URL of a result's page. Without it, a tap does nothing. */
  page?: (id: Id) => string
}

const listed = (type: Id) => (keyword: string) => withQuery('/search/goodslist/index', { type, params: { keyword } })

const mall: Vertical = { recommends: 1, results: listed(5), page: id => withQuery('/pages/goods/goodsDetail', { goodsId: id }) }
const localShops: Vertical = { recommends: 2, results: listed(6), page: id => withQuery('/o2o/shop/index', { id }) }
const marketplace = (type: Marketplace): Vertical => ({
  recommends: type + 2, results: listed(type), page: id => withQuery('/taoke/goods/index', { goodsId: id, type }),
})

/** Keyed by the operator's search style code, or by the list type. */
const verticals: Record<Id, Vertical> = {
  99: mall,
  5: mall,
  98: localShops,
  6: localShops,
  1: marketplace(1),
  2: marketplace(2),
  3: marketplace(3),
  4: marketplace(4),
  22: {
    recommends: 7,
    results: (_, keyword) => withQuery('/taoke/kwai/kwai', { keyword }),
    page: id => withQuery('/taoke/kwai/details', { id }),
  },
  97: {
    recommends: 8,
    results: title_name => withQuery('/supply/ifylist/goodslist', { params: { title_name } }),
    page: id => withQuery('/supply/goods/goodsDetail', { goodsId: id }),
  },
}

export const verticalOf = (type: Id): Vertical => verticals[type] ?? { recommends: type, results: listed(type) }
