import { decimal, known } from '@/common/utils'

/** A product that is sold in several face values. */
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
  /** The id used in SMS code requests. */
  specification_id: Id
  specification_name: string
  real_price: Amount
  official_price: Amount
  /** `point_price` points take `coupon_price` off the price. Empty if points can't be used. */
  point_price?: Amount
  coupon_price?: Amount
  /** 4 a card code, 5 and 6 an account top-up. */
  product_type: Code
  /** "code1" or "code2": the number of SMS codes needed to verify the account. */
  codetype?: string
  remark?: string
}

export const toppedUp = (type: Code) => [5, 6].includes(Number(type))

/** The price after points as a share of the official price, e.g. "9.5折"; "" if there is no discount. */
export function discount({ real_price, official_price, coupon_price }: PrivilegeSpec): string {
  if (Number(real_price) >= Number(official_price)) return ''
  const left = decimal.subtract(real_price, coupon_price || 0)
  return known`${Math.floor(decimal.divide(decimal.multiply(left, 100), official_price)) / 10}折`
}
