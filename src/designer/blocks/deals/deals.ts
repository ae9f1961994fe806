import { decimal } from '@/common/utils'

/** A group-buy deal of an outside service. */
export interface Deal {
  /** These three name it to the service. */
  goods_id: string | number
  platform: string | number
  biz_line: string | number
  head_url?: string
  brand_name?: string
  name?: string
  saleVolume?: string
  origin_price: string | number
  sell_price: string | number
  /** 1: its price has to be bought with points. */
  point_switch?: string | number
}

export const nameOf = ({ goods_id, platform, biz_line }: Deal) => ({ goods_id, platform, biz_line })
export const savingOf = ({ origin_price, sell_price }: Deal) => decimal.money(decimal.subtract(origin_price, sell_price))
