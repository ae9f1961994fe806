import { post, type CallOptions } from '@/api'
import { known } from '@/common/utils'
import type { MallGoods } from '@/shared/mall/mallGoods'

/** Goods of the group-buy zone: packages (`goods_type` 14) and consignment goods (15). */
export interface ZoneGoods extends MallGoods {
  main_img: string
  /** The value of the passes that a package grants. */
  green_pass_price?: Amount
  /** The commission without passes, and the passes needed to raise it to the full price. */
  account_price?: string
  green_pass?: Amount
}

export const askGoods = (good_id: string, options: CallOptions) => post<{ detail: ZoneGoods }>('postSh_shopDetail', { good_id }, options)

/** The exact number of sales, which the mall's own pages abbreviate, and the stock. */
export const figuresOf = ({ virtual_sale_num, sale_num, stock_num }: MallGoods) => [
  `销量:${(Number(virtual_sale_num) || 0) + (Number(sale_num) || 0)}件`, known`库存:${stock_num}件`,
].filter(Boolean)

/** The checkout data for a single item. */
export const singlePiece = ({ main_img, min_price: price }: ZoneGoods, { title, subtitle }: { title: string; subtitle?: string }) => (
  { sku_list: [{ spec_img: main_img, title, sku_name: subtitle, price, number: 1 }], count_number: 1, total_price: price }
)
