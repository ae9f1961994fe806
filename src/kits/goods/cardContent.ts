import { pointsName } from '@/common/settings'
import { formatNumber, known } from '@/common/utils'

/** The content of a goods card, for a row of any service. */
export interface GoodsContent {
  picture?: string
  title?: string
  subtitle?: string
  /** A marketplace's logo, shown before the title. */
  logo?: string
  tags: { text: string; coupon?: boolean }[]
  price?: Amount
  /** The price in points, in addition to money or instead of it. */
  points?: Amount
  /** Shows points before money, and money unless it is empty. */
  pointsFirst?: boolean
  /** The former price and the sales, including their labels. */
  was?: string
  sold?: string
  shop?: { name: string; picture?: string }
  /** The route that a tap opens; some goods have no page. */
  address?: string
}

/** Which lines a card shows. `was` and `sold` are the labels of the former price and the sales; omit one to hide its line. */
export interface GoodsLines {
  price: boolean
  was?: string
  sold?: string
}

const allLines: GoodsLines = { price: true, was: '原价:', sold: '销量:' }

const pointsTag = (amount: Amount | undefined) => (Number(amount) > 0 ? [{ text: `${pointsName()}抵现￥${amount}` }] : [])
/** The text of the former price; undefined for goods without one, for which the backend also sends 0. */
export const formerPrice = (price: Amount | null | undefined, label = '原价:￥') => (Number(price ?? 0) === 0 ? undefined : `${label}${price}`)
const formerLine = ({ was }: GoodsLines, price?: Amount | null) => (was === undefined ? undefined : formerPrice(price, `${was}¥`))
const salesFigure = ({ sold }: GoodsLines, sales?: Amount | null) => (
  sold === undefined || !known`${sales}` ? undefined : `${sold}${formatNumber(sales!)}`
)

/** All sales of mall goods; undefined if the backend has sent none. */
export const salesOf = ({ sale_num, virtual_sale_num }: { sale_num?: Amount | null; virtual_sale_num?: Amount | null }) => (
  known`${sale_num ?? virtual_sale_num}` ? (Number(sale_num) || 0) + (Number(virtual_sale_num) || 0) : undefined
)

/** Goods of the mall (`goods_type` 1), the points mall (2) and the tourism section (6). */
export interface MallRow {
  id: Id
  goods_type: Code
  main_img?: string
  title?: string
  min_deduce_price?: Amount
  min_price?: Amount
  min_points?: Amount
  min_line_price?: Amount
  sale_num?: Amount
  virtual_sale_num?: Amount
}

const mallPages: Record<string, string> = {
  1: '/pages/goods/goodsDetail',
  2: '/integral/goods/goods',
  6: '/tourism/goods/goods',
}

/** `kind` is the goods type set in the operator's block; 1 is sold for money. Defaults to each row's own type. */
export function mallGoods(row: MallRow, lines = allLines, kind?: number): GoodsContent {
  const page = mallPages[row.goods_type]
  return {
    picture: row.main_img,
    title: row.title,
    tags: (kind ?? 1) === 1 ? pointsTag(row.min_deduce_price) : [],
    price: lines.price ? row.min_price ?? '' : undefined,
    points: lines.price && (kind ?? Number(row.goods_type)) !== 1 ? row.min_points : undefined,
    was: formerLine(lines, row.min_line_price),
    sold: salesFigure(lines, salesOf(row)),
    address: page && `${page}?goodsId=${row.id}`,
  }
}

/** Goods of the supply-chain shop, which sends no sales figures. */
export interface SupplyRow {
  id: Id
  main_img?: string
  goods_name?: string
  /** The part of the price that can be paid with points. */
  point_price?: Amount
  cost_price?: Amount
  market_price?: Amount
}

export const supplyGoods = (row: SupplyRow, lines = allLines): GoodsContent => ({
  picture: row.main_img,
  title: row.goods_name,
  tags: pointsTag(row.point_price),
  price: lines.price ? row.cost_price ?? '' : undefined,
  was: formerLine(lines, row.market_price),
  address: `/supply/goods/goodsDetail?goodsId=${row.id}`,
})

/** 1 Taobao, 2 JD, 3 Pinduoduo, 4 Vipshop. */
export type Marketplace = 1 | 2 | 3 | 4
export const marketplaceOf = (code: unknown) => ([1, 2, 3, 4] as const).find(each => each === Number(code))

/** Goods of an external marketplace, with the user's cashback for buying them. */
export interface AffiliateRow {
  goodsid: Id
  img?: string
  logo?: string
  title?: string
  coupon_price?: Amount
  /** Vipshop has a discount instead of coupons. */
  discount?: Amount
  estimated_earnings?: Amount
  price?: Amount
  origin_price?: Amount
  volume?: Amount
  shop?: { title?: string }
}

export interface AffiliateLines extends GoodsLines {
  coupons: boolean
  earnings: boolean
  /** Shows the shop's name, with this picture before it. */
  shop?: { picture?: string }
}

const allAffiliateLines: AffiliateLines = { price: true, was: '', sold: '销量:', coupons: true, earnings: true, shop: {} }

export function affiliateGoods(row: AffiliateRow, marketplace: Marketplace | undefined, lines = allAffiliateLines): GoodsContent {
  const vipshop = marketplace === 4
  const coupon = vipshop ? known`${row.discount}折` : Number(row.coupon_price) > 0 && `${row.coupon_price}元券`
  return {
    picture: row.img,
    title: row.title,
    logo: row.logo,
    tags: [
      ...lines.coupons && coupon ? [{ text: coupon, coupon: true }] : [],
      ...lines.earnings && Number(row.estimated_earnings) > 0 ? [{ text: `自购返${row.estimated_earnings}` }] : [],
    ],
    price: lines.price ? row.price ?? '' : undefined,
    was: formerLine(lines, row.origin_price),
    sold: vipshop ? undefined : salesFigure(lines, row.volume),
    shop: lines.shop && { name: row.shop?.title ?? '', ...lines.shop },
    address: marketplace && `/taoke/goods/index?goodsId=${row.goodsid}&type=${marketplace}`,
  }
}
