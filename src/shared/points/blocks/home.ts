import type { GoodsContent } from '@/kits/goods/cardContent'
import { cardOf, type Section } from '../sections'

/** Goods in a block of a home page. */
export interface HomeGoods {
  goods_id: Id
  goods_img: string
  goods_title: string
  /** The price in points, and in money. The latter is empty for points-only goods. */
  goods_score: Amount
  goods_price: string
  /** Only in the picture mosaic: the background picture and the title's colour. */
  cover?: string
  title_color?: string
}

export interface GoodsGroup {
  type: 'goods_group'
  has_icon: Code
  icon_url: string
  group_name: string
  /** "sideslip": a scrolling row, "list": two columns. */
  typeset: string
  group_data: HomeGoods[]
}

export interface RubikPosition {
  type: 'rubik_position'
  /** 3: no icon. */
  rubik_icon_type: Code
  rubik_icon_url: string
  rubik_icon_default: string
  rubik_name: string
  rubik_data: HomeGoods[]
}

export interface ExchangeRanking {
  type: 'exchange_ranking'
  /** 3: no icon. */
  rank_icon_type: Code
  rank_icon_url: string
  rank_icon_default: string
  rank_name: string
  rank_data: HomeGoods[]
}

interface Carousel {
  type: 'carousel_map'
  carousel_data: { cover: string; goods_id: Id }[]
}

/** The blocks of a section's home page. The backend may also send types that this client doesn't know. */
export type HomeBlock = GoodsGroup | RubikPosition | ExchangeRanking | Carousel | { type: 'exchange_broadcast' }

/** Blocks without goods or slides are left out. */
export function hasEntries(block: HomeBlock): boolean {
  switch (block.type) {
    case 'goods_group': return block.group_data?.length > 0
    case 'rubik_position': return block.rubik_data?.length > 0
    case 'exchange_ranking': return block.rank_data?.length > 0
    case 'carousel_map': return block.carousel_data?.length > 0
    default: return true
  }
}

export const isCarousel = (block: HomeBlock): block is Carousel => block.type === 'carousel_map'

export const homeCard = (section: Section, { goods_id, goods_img, goods_title, goods_score, goods_price }: HomeGoods): GoodsContent =>
  cardOf(section)({ id: goods_id, main_img: goods_img, title: goods_title, min_points: goods_score, min_price: goods_price })
