import { known } from '@/common/utils'

/** When a presale ships. */
export interface Delivery {
  /** 1: `delivery_days` is a period after payment. Otherwise it is a date. */
  delivery_type: number | string
  delivery_days: string
}

export const shipsWhen = ({ delivery_type, delivery_days }: Delivery) => known`${Number(delivery_type) === 1 ? '付款' : '在'}${delivery_days}后发货`

/** Passed from the goods page to the checkout. */
export interface PresaleLine {
  advance_sale_goods_id: number | string
  goods_sku_id: number | string
  number: number
}
