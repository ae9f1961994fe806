import { post, type EndpointKey } from '@/api'
import type { GoodsContent } from '@/kits/goods/cardContent'
import { usePagedList } from '@/kits/lists/pagedList'

/** The endpoints and purchase settings of goods that cost points, money or both. */
export interface PointGoods {
  detail: EndpointKey
  skus: EndpointKey
  checkout: string
  buy: string
  /** Tours: orders list their travellers, and the quantity can't be changed at the checkout. */
  travels?: boolean
  /** The goods can't be added to the favourites. */
  passing?: boolean
}

/** A section of the mall that sells such goods on its own pages. */
export interface Section extends PointGoods {
  /** The route prefix of its pages. */
  route: string
  /** The mall's order type for its orders. */
  orderType: 6 | 11
  head: EndpointKey
  body: EndpointKey
  categories: EndpointKey
  list: EndpointKey
  searches: EndpointKey
  forget: EndpointKey
  quote: EndpointKey
  place: EndpointKey
  pay: EndpointKey
  /** The payment endpoint for points-only orders. */
  payPoints: EndpointKey
  /** Points mall features: the home page shows the user's points, the operator can close it, and unused buttons show a toast. */
  greets?: boolean
}

export const pointsMall: Section = {
  route: '/integral',
  orderType: 6,
  head: 'postIn_indexHead',
  body: 'postIn_indexBody',
  categories: 'postIn_pointCategory',
  list: 'postIn_pointGoodsList',
  searches: 'postIn_getRecord',
  forget: 'postIn_delRecord',
  detail: 'postIn_shopDetail',
  skus: 'getIn_goodsSku',
  checkout: '/integral/order/confirmOrder',
  quote: 'postIn_pointsPay',
  place: 'postIn_placeOrder',
  pay: 'postIn_handlePay',
  payPoints: 'postIn_apiHandlePay',
  buy: '立即购买',
  greets: true,
}

export const tourism: Section = {
  route: '/tourism',
  orderType: 11,
  head: 'postTo_indexHead',
  body: 'postTo_indexBody',
  categories: 'postTo_travelCategory',
  list: 'postTo_travelGoodsList',
  searches: 'postTo_getRecord',
  forget: 'postTo_delRecord',
  detail: 'postTo_shopDetail',
  skus: 'getTo_goodsSku',
  checkout: '/tourism/order/confirmOrder',
  quote: 'postTo_pointsPay',
  place: 'postTo_placeOrder',
  pay: 'postTo_handlePay',
  payPoints: 'postTo_apiHandlePay',
  buy: '立即预约',
  travels: true,
}

/** A row of a section's goods list. */
export interface SectionRow {
  id: Id
  main_img?: string
  title?: string
  min_points?: Amount
  /** Empty for points-only goods. */
  min_price?: string
}

/** A section's paged goods list. `wanted` returns the filter fields for each request. */
export const useSectionList = (section: Section, wanted: () => object) => usePagedList({
  request: (page, quiet) => post<{ list: SectionRow[] }>(section.list, { page, pageSize: 10, ...wanted() }, quiet),
  rows: ({ data }) => data.list,
  id: ({ id }) => id,
})

export const goodsPage = ({ route }: Section, id: Id) => `${route}/goods/goods?goodsId=${id}`

export const cardOf = (section: Section) => ({ id, main_img, title, min_points, min_price }: SectionRow): GoodsContent => (
  { picture: main_img, title, tags: [], price: min_price ?? '', points: min_points, pointsFirst: true, address: goodsPage(section, id) }
)
