import { decimal, known } from '@/common/utils'

/** A group-buy deal from a third-party service. */
export interface Deal {
  /** These three fields identify the deal to the service. */
  goods_id: string | number
  platform: string | number
  biz_line: string | number
  head_url?: string
  brand_name?: string
  name?: string
  saleVolume?: string
  origin_price: string | number
  sell_price: string | number
  /** 1: the deal price has to be unlocked with points. */
  point_switch?: string | number
}

export const nameOf = ({ goods_id, platform, biz_line }: Deal) => ({ goods_id, platform, biz_line })
/** What a deal saves, with its words. "" if one of the prices is missing. */
export const savingOf = ({ origin_price, sell_price }: Deal, words: string) =>
  known`${origin_price}${sell_price}` && `${words}￥${decimal.money(decimal.subtract(origin_price, sell_price))}`
