import { decimal } from '@/common/utils'

/** A product that is sold by face values. */
export interface PrivilegeProduct {
  id: Id
  product_name: string
  product_image?: string
  icon_url: string
  specs: PrivilegeSpecGroup[]
}

export interface PrivilegeSpecGroup {
  name?: string
  spec: PrivilegeSpec[]
}

export interface PrivilegeSpec {
  id: Id
  /** What messages with codes know it by. */
  specification_id: Id
  specification_name: string
  real_price: Amount
  official_price: Amount
  /** So many points take so much off; empty where they can't. */
  point_price?: Amount
  coupon_price?: Amount
  /** 4 a card code, 5 and 6 a top-up of an account. */
  product_type: Code
  /** "code1" and "code2" say how many codes prove the account. */
  codetype?: string
  remark?: string
}

export const toppedUp = (type: Code) => [5, 6].includes(Number(type))

/** "9.5折": what of the official price is left once points have paid their part; nothing where there is no discount. */
export function discount({ real_price, official_price, coupon_price }: PrivilegeSpec): string {
  if (Number(real_price) >= Number(official_price)) return ''
  const left = decimal.subtract(real_price, coupon_price || 0)
  return `${Math.floor(decimal.divide(decimal.multiply(left, 100), official_price)) / 10}折`
}
