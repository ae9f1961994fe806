interface RegionName { name: string }

/** An entry of the user's address book. */
export interface UserAddress {
  id: number | string
  name: string
  mobile: string
  /** Levels that the address lacks are null, or have an empty name: some cities have no districts. */
  province: RegionName | null
  city: RegionName | null
  area: RegionName | null
  street: RegionName | null
  address: string
  is_default: number
  tag: string
}

/** Region names from the province down to the street, with "" for a missing level. */
export const regionNames = ({ province, city, area, street }: UserAddress) => [province, city, area, street].map(level => level?.name ?? '')

/** The region and the rest of the address. An address picked on a map already starts with the street, which is then not repeated. */
export function addressParts(address: UserAddress): [region: string, rest: string] {
  const [street = '', ...wider] = regionNames(address).reverse()
  const rest = String(address.address ?? '')
  return [wider.reverse().join('') + (rest.startsWith(street) ? '' : street), rest]
}

/** The full address in one line. */
export const addressText = (address: UserAddress): string => addressParts(address).join('')
