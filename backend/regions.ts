import { readFileSync } from 'node:fs'
import { gunzipSync } from 'node:zlib'

export interface Region {
  code: string
  name: string
  children?: Region[]
}

/** The region tree as it is served: provinces, cities, areas and streets, gzipped. */
export const packedRegions = readFileSync(new URL('./data/regions.json.gz', import.meta.url))

let tree: Region[] | undefined
export const regions = (): Region[] => (tree ??= JSON.parse(gunzipSync(packedRegions).toString()) as Region[])

/** The regions from the province down to the one with this code; undefined when there is none. */
export function regionPath(code: string, within = regions()): Region[] | undefined {
  const region = within.find(each => code.startsWith(each.code))
  if (!region) return undefined
  if (region.code === code) return [region]
  const rest = regionPath(code, region.children ?? [])
  return rest && [region, ...rest]
}

/** Places that the stand-in knows; a position lies at the nearest one. */
const places = [
  { lng: 120.13, lat: 30.276, street: '330106', township: '翠苑街道', spot: '文三路 188 号' },
  { lng: 121.473, lat: 31.23, street: '310101', township: '南京东路街道', spot: '人民大道 200 号' },
  { lng: 116.407, lat: 39.904, street: '110101', township: '东华门街道', spot: '东长安街 1 号' },
  { lng: 113.264, lat: 23.129, street: '440104', township: '北京街道', spot: '中山五路 219 号' },
  { lng: 114.057, lat: 22.543, street: '440304', township: '莲花街道', spot: '福中三路 1 号' },
  { lng: 104.066, lat: 30.572, street: '510107', township: '石羊场街道', spot: '天府大道 999 号' },
  { lng: 102.712, lat: 25.04, street: '530102', township: '华山街道', spot: '五华山路 7 号' },
]

export function placeAt(lng: number, lat: number) {
  const distance = (place: (typeof places)[number]) => Math.hypot(place.lng - lng, place.lat - lat)
  const place = places.reduce((best, each) => (distance(each) < distance(best) ? each : best))
  const [province, city, district] = regionPath(place.street)!.map(region => region.name) as [string, string, string]
  const township = place.township
  return {
    formatted_address: `${province}${city === '市辖区' ? '' : city}${district}${township}${place.spot}`,
    addressComponent: { province, city: city === '市辖区' ? province : city, district, township, adcode: place.street, towncode: '' },
  }
}
