import { pictures } from '@/common/images'
import { pointsName } from '@/common/settings'

/** The commissions on an external marketplace's goods, in yuan and in the operator's points. */
export interface CommissionSet {
  /** The buyer's own commission, and the platform's subsidy on top. */
  zg_commission_money?: Amount
  zg_commission_point?: Amount
  bt_commission_money?: Amount
  bt_commission_point?: Amount
  /** The commission for sharing. */
  share_commission_money?: Amount
  share_commission_point?: Amount
  /** The total rebate for buying. */
  estimated_earnings?: Amount
  estimated_earnings_point?: Amount
  /** At the highest member level. */
  max_zg_commission_money?: Amount
  max_zg_commission_point?: Amount
}

/** An external marketplace's goods, as the affiliate service returns them for this user. */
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
  /** Empty until the user has authorised Taobao. */
  relation_id?: Id
  /** 1: the coupon costs points, at `cps_point_rate`. */
  cps_point_status?: Code
  cps_point_rate?: Amount
}

export const tbkImages = pictures('20260101', 'shared', [
  'ks_logo', 'ks_icon', 'suning', 'free_banner',
  'transfer_bannerone', 'transfer_bannertwo', 'transfer_bannerthree', 'transfer_bannerfour',
])

/** Formats earnings like "3.20元+5积分", leaving out parts that are zero. */
export const earned = (money?: Amount, points?: Amount): string =>
  [[money, '元'], [points, pointsName()]].filter(([amount]) => Number(amount) > 0).map(pair => pair.join('')).join('+')
