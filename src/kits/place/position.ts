import { joined, settled, type EndpointKey } from '@/api'
import { showToast } from '@/common/feedback'
import { bindSSXAddress } from '@/common/session'
import { location, type Place } from '@/phone/location'
import { storage } from '@/phone/storage'
import { locate, type LocationTexts } from './locate'

export interface LngLat {
  lng: string | number
  lat: string | number
}

/** Where the user was last found, or the place they have chosen since. */
export function storedPosition(): LngLat | undefined {
  const [lng, lat] = [storage.get<LngLat['lng']>('lng'), storage.get<LngLat['lat']>('lat')]
  return lng && lat ? { lng, lat } : undefined
}

export function storePosition({ lng, lat }: LngLat): void {
  storage.set('lng', lng)
  storage.set('lat', lat)
}

/** The short texts of many pages; some of them put locating that failed in words of their own. */
export const shortTexts = (failed = '定位失败'): LocationTexts =>
  ({ refused: '请打开定位权限', forbidden: '定位权限权限已被拒绝', failed })

interface FindOptions {
  texts?: LocationTexts
  /** Asks the phone although a position is known. */
  fresh?: boolean
  /** Off: the position serves this page alone. */
  keep?: boolean
}

/** The known position, else the phone's. Without one the user has been told why. */
export async function findPosition({ texts, fresh, keep = true }: FindOptions = {}): Promise<LngLat | undefined> {
  const known = fresh ? undefined : storedPosition()
  if (known) return known
  const { data, msg } = await locate(texts)
  if (!data) return void showToast(msg)
  const position = { lng: data.longitude, lat: data.latitude }
  if (keep) storePosition(position)
  return position
}

/** The user picks a place on a map. `failed` is what they read if they don't. */
export async function pickPlace(failed: string): Promise<Place | undefined> {
  const place = await location.pick()
  if (!place && failed) showToast(failed)
  return place ?? undefined
}

/** As above, and the place becomes the known position. */
export async function choosePlace(failed = '取消选择或定位失败'): Promise<Place | undefined> {
  const place = await pickPlace(failed)
  if (place) storePosition({ lng: place.longitude, lat: place.latitude })
  return place
}

/** What lies at a position. */
export interface Regeocode {
  formatted_address: string
  addressComponent: Record<'province' | 'city' | 'district' | 'township' | 'adcode' | 'towncode', string>
}

interface DescribeOptions {
  key?: Extract<EndpointKey, 'getAd_RegionByLocation' | 'getAd_RegionByLocationList'>
  /** Binds the region to a user who has none yet. */
  bind?: boolean
  /** What the user reads when the service refuses. */
  refused?: string
  onRefused?: () => void
}

/** Names a position. Nothing comes back where nobody could; the user has been told. */
export async function describePosition(position: LngLat, {
  key = 'getAd_RegionByLocation', bind = true, refused = '地址解析失败', onRefused,
}: DescribeOptions = {}): Promise<Regeocode | undefined> {
  if (bind) bindSSXAddress(position)
  const { reply, how } = await settled(joined<{ status?: number | string; info?: string; regeocode?: Regeocode } | null>(
    'get', key, { location: `${position.lng},${position.lat}` }, { warning: false }))
  if (reply?.code !== 200) {
    if (!reply && how !== 'failed') return // The client sends its user to log in.
    onRefused?.()
    return void showToast(refused)
  }
  const { data } = reply
  if (Number(data?.status) !== 1 || data?.info !== 'OK' || !data.regeocode) return void showToast('地址逆解析失败')
  const { formatted_address, addressComponent } = data.regeocode
  // The service writes an empty part as an empty list.
  const parts = Object.entries(addressComponent).map(([name, part]) => [name, String(part ?? '')])
  return { formatted_address: String(formatted_address ?? ''), addressComponent: Object.fromEntries(parts) }
}
