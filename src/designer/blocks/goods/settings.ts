import type { CSSProperties } from 'vue'
import { px } from '@/common/units'
import type { AffiliateLines, GoodsLines } from '@/kits/goods/cardContent'
import type { CardLayout } from '@/kits/goods/GoodsCard.vue'
import {
  frameStyle, paddingStyle, parseElement, sizeOf, spaceOf, type FrameStyle, type Numeral, type PaddingStyle,
} from '../../settings'

/** A text line on the cards: `key` 1 shows it, with `text` as its prefix. */
interface Line { key?: Numeral; color?: string; text?: string }

type GoodsStyle = FrameStyle & PaddingStyle & {
  /** The gap between cards. */
  padding: Numeral
  border_radius: Numeral
  image_radius: Numeral
  goods_color: string
  title_color: string
  sell_price_color: Line
  line_price_color: Line
  goods_sales: Line
  /** Only for marketplace goods: coupons, the user's commission, and the shop with its logo. */
  coupon_style: Numeral
  brokerage_style: Numeral
  shop_name: Line & { image?: { url?: string } }
}

interface GoodsSettings {
  global_element: { list_type: Numeral; show_type: Numeral; goods_type: Numeral }
  content_style: GoodsStyle
  /** The source of marketplace goods: `key` 2 a category, 3 a source of the affiliate service. */
  goods: { use_goods: { key?: Numeral; sort?: Numeral; category?: { params?: GoodsCategory }[] } }
}

export interface GoodsCategory {
  level?: Numeral
  category_id?: Numeral
  key?: string
}

const shows = (line?: Line) => Number(line?.key) === 1
const textOf = (line?: Line) => (shows(line) ? line?.text ?? '' : undefined)

/** Reads the settings that all goods blocks share. */
export function readGoods(data: string) {
  const { global_element = {}, content_style: style, goods } = parseElement<GoodsSettings>(data || '{}')
  const lines: GoodsLines = {
    price: shows(style.sell_price_color), was: textOf(style.line_price_color), sold: textOf(style.goods_sales),
  }
  const { list_type = 1, show_type = 1, goods_type } = global_element
  return {
    list: Number(list_type), show: Number(show_type), type: Number(goods_type) || undefined, style, lines, goods: goods?.use_goods ?? {},
  }
}

export type GoodsElement = ReturnType<typeof readGoods>

export const affiliateLines = ({ lines, style }: GoodsElement, earnings: boolean): AffiliateLines => ({
  ...lines,
  coupons: Number(style.coupon_style) === 1,
  earnings,
  shop: shows(style.shop_name) ? { picture: style.shop_name?.image?.url } : undefined,
})

const gapOf = (style: Partial<GoodsStyle>) => spaceOf(style.padding, 8)

/** The block's frame, and the colours and corners of its cards. */
export const goodsStyle = (style: Partial<GoodsStyle>): CSSProperties => ({
  ...frameStyle(style),
  ...paddingStyle(style),
  '--goods-gap': px(gapOf(style)),
  '--goods-radius': px(spaceOf(style.border_radius, 12)),
  '--goods-picture-radius': px(sizeOf(style.image_radius, 10)),
  '--goods-ground': style.goods_color,
  '--goods-title': style.title_color,
  '--goods-price': style.sell_price_color?.color,
  '--goods-was': style.line_price_color?.color,
  '--goods-sold': style.goods_sales?.color,
  '--goods-shop': style.shop_name?.color,
})

/** The card layout for an element's `list_type`: in a grid, a horizontally scrolling row or a paged list. */
export function cardLayout({ list, show, style }: GoodsElement, place: 'group' | 'list', affiliate = false): CardLayout {
  const padding = gapOf(style)
  const across = place === 'group' && show === 2
  const pairs = { columns: 2, gap: list === 1 ? padding : 0, picture: 350 }
  if (affiliate) {
    if (list === 3) return { columns: 1, gap: padding, picture: 270, beside: true, width: across ? 700 : undefined }
    return across ? { columns: 1, gap: padding, picture: 300, width: 300 } : pairs
  }
  if (across) return { columns: 1, gap: padding, picture: list === 2 ? 220 : 300, width: { 2: 220, 4: 500 }[list] ?? 300 }
  if (list === 3) return { columns: 1, gap: 0, picture: 230, beside: true }
  if (place === 'list') return pairs
  if (list === 2) return { columns: 3, gap: padding * 0.75, picture: 220 }
  return list === 4 ? { columns: 1, gap: 0, picture: 300 } : { ...pairs, gap: padding }
}
