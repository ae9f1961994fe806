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

/** Known places. A position is geocoded to the nearest one. */
const places = [
  { lng: 120.13, lat: 30.276, area: '330106', township: '翠苑街道', spot: '文三路 188 号' },
  { lng: 121.473, lat: 31.23, area: '310101', township: '南京东路街道', spot: '人民大道 200 号' },
  { lng: 116.407, lat: 39.904, area: '110101', township: '东华门街道', spot: '东长安街 1 号' },
  { lng: 113.264, lat: 23.129, area: '440104', township: '北京街道', spot: '中山五路 219 号' },
  { lng: 114.057, lat: 22.543, area: '440304', township: '莲花街道', spot: '福中三路 1 号' },
  { lng: 104.066, lat: 30.572, area: '510107', township: '石羊街道', spot: '天府大道 999 号' },
  { lng: 102.712, lat: 25.04, area: '530102', township: '华山街道', spot: '五华山路 7 号' },
]

export function placeAt(lng: number, lat: number) {
  const distance = (place: (typeof places)[number]) => Math.hypot(place.lng - lng, place.lat - lat)
  const place = places.reduce((best, each) => (distance(each) < distance(best) ? each : best))
  const path = regionPath(place.area)!
  const [province, named, district] = path.map(region => region.name) as [string, string, string]
  // Municipalities have no city of their own.
  const city = named === '市辖区' ? '' : named
  const { township, area: adcode } = place
  const towncode = path[2]!.children!.find(street => street.name === township)!.code
  // The house number depends on the distance, so that moving the pin changes the address.
  const spot = place.spot.replace(/\d+/, number => String(Number(number) + 2 * (Math.round(distance(place) * 2000) % 400)))
  return {
    formatted_address: `${province}${city}${district}${township}${spot}`,
    addressComponent: { province, city, district, township, adcode, towncode },
  }
}

const shortName = (name: string) => name.replace(/(?<=..)(省|市|区|县|(维吾尔|壮族|回族)?自治区)$/, '')

/** Parses a consignee from pasted text, with name, phone number and address in any order. */
export function readPastedAddress(text: string) {
  const mobile = text.match(/(?<!\d)1[3-9]\d{9}(?!\d)/g) ?? []
  const rest = text.replace(/(收货人|收件人|姓名|手机号?码?|联系电话|所在地区|详细地址)\s*[:：]|1[3-9]\d{9}|[\s,，;；]+/g, ' ').trim().replace(/ +/g, ' ')
  const province = regions().find(({ name }) => rest.includes(shortName(name)))
  if (!province) return undefined

  const start = rest.indexOf(shortName(province.name))
  let left = rest.slice(start)
  const skip = ({ name }: Region) => {
    const said = [name, shortName(name)].find(each => left.startsWith(each))
    if (said) left = left.slice(said.length).trimStart()
    return Boolean(said)
  }
  skip(province)
  const cities = province.children!
  const named = cities.find(skip)
  const areas = (named ? [named] : cities).flatMap(city => city.children!.map(area => ({ city, area })))
  const found = areas.find(({ area }) => skip(area))
  if (!found) return undefined

  const words = left.split(' ')
  const name = rest.slice(0, start).trim() || (words.length > 1 ? words.pop()! : '')
  return {
    name, mobile, address: words.join(''),
    xzq: { province: province.name, city: found.city.name, district: found.area.name, code: found.area.code },
  }
}
