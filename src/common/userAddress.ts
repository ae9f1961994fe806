interface RegionName { name: string }

/** An address as the user's address book lists it. */
export interface UserAddress {
  id: number | string
  name: string
  mobile: string
  province: RegionName
  city: RegionName
  area: RegionName
  /** Its name may be empty. */
  street: RegionName
  address: string
  is_default: number
  tag: string
}

/** From the province down to the street, "" where there is none. */
export const regionNames = ({ province, city, area, street }: UserAddress) => [province, city, area, street].map(level => level?.name ?? '')

/** The whole of it in one line. What was picked on a map begins with the street that the region ends with. */
export function addressText(address: UserAddress): string {
  const [street = '', ...wider] = regionNames(address).reverse()
  return wider.reverse().join('') + (address.address.startsWith(street) ? '' : street) + address.address
}
