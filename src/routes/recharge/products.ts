import type { FaceValue } from '@/kits/topUp/FaceValues.vue'

/** What the operator says on a page that sells them. */
export interface RechargePageInfo {
  img?: string
  html?: string
  /** Short news, in the recharge centre. */
  msgs?: string[]
  /** Phones: users top up no number but their own. */
  limit_phone_recharge?: Amount
  /** Electricity: so many times a month, and so much; 0 is no limit. */
  limit_elec_num?: Amount
  limit_elec_amount?: Amount
}

/** An amount that can be bought. Coins have neither a `source` nor a lower price by themselves. */
export interface RechargeProduct {
  id: Id
  par_value: string
  sale_price: string
  saving_money?: string
  /** So many points take so much off. */
  point_price: Amount
  coupon_price: Amount
  voucher_price?: string
  ys_tag: string
  /** Who delivers it: that settles whether points can pay a part. */
  source?: Amount | null
  cate_name?: string
  isp_name?: string
}

/** 1 is fast and 2 slow; 4 is for who brings their number along. */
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
