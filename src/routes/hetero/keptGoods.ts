import { formerPrice, mallGoods, type GoodsContent } from '@/kits/goods/cardContent'

/** Goods in the user's favourites or browsing history. */
export interface KeptGoods {
  /** 1 mall, 2 points mall, 6 tourism. */
  goods_type: Code
  main_img?: string
  title?: string
  min_points?: Amount
  min_line_price?: Amount
}

/** Converts to a goods card. The former price is shown only for goods that cost no points. */
export function keptGoods(id: Id, row: KeptGoods, price?: Amount): GoodsContent {
  const { main_img, title, goods_type, min_points, min_line_price } = row
  return {
    ...mallGoods({ id, goods_type, main_img, title, min_price: price }, { price: true }),
    points: min_points,
    was: Number(min_points) > 0 ? undefined : formerPrice(min_line_price, '￥'),
  }
}

export const cardLayout = { columns: 1, gap: 0, picture: 200, beside: true }
