import { post, type EndpointKey } from '@/api'
import type { GoodsContent } from '@/kits/goods/cardContent'
import { usePagedList } from '@/kits/lists/pagedList'

/** Where goods for points, money or both come from, and how they are bought. */
export interface PointGoods {
  detail: EndpointKey
  skus: EndpointKey
  checkout: string
  buy: string
  /** Their orders name who travels, and how many pieces there are is settled before the checkout. */
  travels?: boolean
  /** Nobody can keep them among their favourites. */
  passing?: boolean
}

/** A part of the mall that sells such goods, on pages of its own. */
export interface Section extends PointGoods {
  /** Where those lie. */
  route: string
  /** What the mall calls its orders. */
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
  /** Pays what costs nothing but points. */
  payPoints: EndpointKey
  /** The home page greets with the user's points; the operator can close it, and has something to say to buttons without a job. */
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

/** Goods as the lists of a section tell them. */
export interface SectionRow {
  id: Id
  main_img?: string
  title?: string
  min_points?: Amount
  /** Empty where points alone buy them. */
  min_price?: string
}

/** What a section sells, narrowed to what `wanted` names at that moment. */
export const useSectionList = (section: Section, wanted: () => object) => usePagedList({
  request: (page, quiet) => post<{ list: SectionRow[] }>(section.list, { page, pageSize: 10, ...wanted() }, quiet),
  rows: ({ data }) => data.list,
  id: ({ id }) => id,
})

export const goodsPage = ({ route }: Section, id: Id) => `${route}/goods/goods?goodsId=${id}`

export const cardOf = (section: Section) => ({ id, main_img, title, min_points, min_price }: SectionRow): GoodsContent => (
  { picture: main_img, title, tags: [], price: min_price ?? '', points: min_points, address: goodsPage(section, id) }
)
