/** A coupon that users may claim. Amounts in cents. */
export interface Coupon {
  id: number
  /** The merchant whose goods it applies to; 0 for all. */
  spid: number
  /** 1 amount off above a minimum spend, 2 percentage discount, 3 amount off with no minimum. */
  type: 1 | 2 | 3
  coupon_color: number
  coupon_name: string
  /** Minimum spend. */
  consume: number
  reduce: number
  /** The share of the price left to pay, in tenths: 9.5 means 95 %. */
  discount: number
  /** 1: valid for `days` days after it was claimed, else from `start_time` to `end_time`. */
  expiry_type: 1 | 2
  days: number
  start_time: string
  end_time: string
  des_content: string
}

/** A coupon that a user has claimed, valid for one order. */
export interface OwnCoupon {
  u_id: number
  coupons_no: string
  user: string
  coupon: Coupon
  claimed_at: number
  used: boolean
}

const forDays = (days: number) => ({ expiry_type: 1 as const, days, start_time: '', end_time: '' })
const allYear = { expiry_type: 2 as const, days: 0, start_time: '2026.01.01', end_time: '2099.12.31' }

export function seedCoupons() {
  const offered: Coupon[] = [
    { id: 1, spid: 0, type: 1, coupon_color: 1, coupon_name: '全场通用券', consume: 199_00, reduce: 20_00, discount: 0, ...forDays(7), des_content: '全场商品可用，每单限用一张，不与其他优惠券同享。' },
    { id: 2, spid: 1, type: 2, coupon_color: 2, coupon_name: '数码会员折扣券', consume: 300_00, reduce: 0, discount: 9.5, ...allYear, des_content: '仅限松果数码旗舰店的商品使用。' },
    { id: 3, spid: 2, type: 3, coupon_color: 3, coupon_name: '生活馆见面礼', consume: 30_00, reduce: 5_00, discount: 0, ...forDays(3), des_content: '仅限半日闲生活馆的商品使用。' },
    { id: 4, spid: 4, type: 1, coupon_color: 1, coupon_name: '换季焕新券', consume: 99_00, reduce: 10_00, discount: 0, ...allYear, des_content: '仅限棉里棉外的商品使用。' },
  ]
  return { offered, claimed: [] as OwnCoupon[] }
}
