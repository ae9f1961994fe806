import { placeAt, regionPath } from '../regions'

/** Generates the `at`-th place near a position, so that there are results nearby wherever the user is. */
export function around({ lng, lat }: { lng: number; lat: number }, at: number) {
  const away = 350 + at * 640 + at % 3 * 90
  const degrees = (share: number) => Math.round(away * share / 1.11) / 100_000
  const { addressComponent: { adcode, city, district } } = placeAt(lng, lat)
  const streets = regionPath(adcode)!.at(-1)!.children!
  return {
    /** In metres. */
    away,
    /** Without the house number. */
    street: `${city}${district}${streets[(at * 5) % streets.length]!.name}`,
    longitude: lng + degrees(Math.sin(at * 2.4)),
    latitude: lat + degrees(Math.cos(at * 2.4)),
  }
}
