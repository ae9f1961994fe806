import type { UserAddress } from '@/kits/checkout/checkoutAddress'

/** What the list hands to the form: the form's own record knows regions only by their codes. */
export interface AddressInfo extends RegionNames {
  id: UserAddress['id']
}

export interface RegionNames {
  provinceName: string
  cityName: string
  areaName: string
  streetName: string
}

/** An address as the backend takes it. */
export interface AddressForm {
  /** Empty for a new one. */
  address_id: UserAddress['id']
  name: string
  mobile: string
  /** The leading 2, 4 and 6 digits of the district's code. */
  province: string
  city: string
  area: string
  /** The town's code, or nothing. */
  street: string
  address: string
  is_default: number
}

export function regionCodes(district: string | number) {
  const code = String(district)
  return { province: code.slice(0, 2), city: code.slice(0, 4), area: code.slice(0, 6) }
}

/** A consignee as the backend reads one out of a pasted text, as far as it names one. */
export interface PastedAddress {
  name?: string
  mobile?: string[]
  address?: string
  xzq?: { province: string; city: string; district: string; code: string | number }
}
