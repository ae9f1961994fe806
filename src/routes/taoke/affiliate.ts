import { pictures } from '@/common/images'
import { pointsName } from '@/common/settings'

/** What goods of an outside shop earn: money in yuan, and the operator's points. */
export interface CommissionSet {
  /** Their buyer's own share, and what the platform adds to it. */
  zg_commission_money?: Amount
  zg_commission_point?: Amount
  bt_commission_money?: Amount
  bt_commission_point?: Amount
  /** For whoever passes them on. */
  share_commission_money?: Amount
  share_commission_point?: Amount
  /** All that buying them returns. */
  estimated_earnings?: Amount
  estimated_earnings_point?: Amount
  /** At the best member level. */
  max_zg_commission_money?: Amount
  max_zg_commission_point?: Amount
}

/** Goods of an outside shop, as the affiliate service describes them to the user. */
export interface AffiliateGoods extends CommissionSet {
  title: string
  description?: string
  small_images?: string[]
  detail_images?: string[]
  price: Amount
  origin_price: Amount
  coupon_price?: Amount
  coupon_start_at?: Timestamp
  coupon_end_at?: Timestamp
  discount?: Amount
  volume?: Amount
  shop?: { logo?: string; title?: string }
  shopinfo?: { name: string; value: Amount }[]
  /** 1: a higher member level would earn more. */
  user_upgrade_status?: Code
  /** Empty until the user has given leave at Taobao. */
  relation_id?: Id
  /** 1: the coupon has to be bought with points, at this rate. */
  cps_point_status?: Code
  cps_point_rate?: Amount
}

export const tbkImages = pictures('20260101', 'shared', [
  'ks_logo', 'ks_icon', 'suning', 'free_banner',
  'transfer_bannerone', 'transfer_bannertwo', 'transfer_bannerthree', 'transfer_bannerfour',
])

/** "3.20元+5积分", of which only what there is; else nothing. */
export const earned = (money?: Amount, points?: Amount): string =>
  [[money, '元'], [points, pointsName()]].filter(([amount]) => Number(amount) > 0).map(pair => pair.join('')).join('+')
