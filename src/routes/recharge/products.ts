import type { FaceValue } from '@/kits/topUp/FaceValues.vue'

/** The operator's content and limits for a top-up page. */
export interface RechargePageInfo {
  img?: string
  html?: string
  /** The recharge centre's short announcements. */
  msgs?: string[]
  /** Phones: users can top up only their own number. */
  limit_phone_recharge?: Amount
  /** Electricity: the monthly limits on count and amount; 0 means unlimited. */
  limit_elec_num?: Amount
  limit_elec_amount?: Amount
}

/** An amount on sale. Coins have no discount of their own. */
export interface RechargeProduct {
  id: Id
  par_value: string
  sale_price: string
  saving_money?: string
  /** `point_price` points take `coupon_price` off the price. */
  point_price: Amount
  coupon_price: Amount
  voucher_price?: string
  ys_tag: string
  /** The supplier, which determines whether points can be used. */
  source?: Amount | null
  cate_name?: string
  isp_name?: string
}

/** `fast_flag`: 1 fast, 2 slow, 4 for ported numbers. */
export interface RechargeChannel {
  fast_flag: Code
  products: RechargeProduct[]
}

/** Amounts under one heading. */
export interface AmountBlock {
  title: string
  note?: string
  products: RechargeProduct[]
}

export function faceOf({ ys_tag, par_value, sale_price, saving_money, coupon_price }: RechargeProduct, unit = '元'): FaceValue {
  const note = (verb: string, money: Amount | undefined, icon: string) =>
    (Number(money) > 0 ? [{ text: `${verb}${Number(money)}元`, offer: true, icon }] : [])
  return {
    tag: ys_tag || '推荐',
    hot: Boolean(ys_tag) && ys_tag !== '推荐',
    name: `${Number(par_value)}${unit}`,
    price: Number(sale_price),
    notes: [...note('立省', saving_money, 'kx1discount1'), ...note('抵扣', coupon_price, 'good-job')],
  }
}
