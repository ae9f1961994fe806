import { shallowRef } from 'vue'
import { joined, settled, type EndpointKey } from '@/api'
import { showToast } from '@/common/feedback'
import { useEventually } from '@/common/loaded'
import { bindSSXAddress } from '@/common/session'
import { location, type Place } from '@/phone/location'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { topPage } from '@/stack/stack'
import { locate, type LocationTexts } from './locate'

export interface LngLat {
  lng: string | number
  lat: string | number
}

/** The user's last located position, or the place they have chosen since. */
export function storedPosition(): LngLat | undefined {
  const [lng, lat] = [storage.get<LngLat['lng']>('lng'), storage.get<LngLat['lat']>('lat')]
  return lng && lat ? { lng, lat } : undefined
}

export function storePosition({ lng, lat }: LngLat): void {
  storage.set('lng', lng)
  storage.set('lat', lat)
}

/** The short messages that many pages use; some pass their own for failed locating. */
export const shortTexts = (failed = '定位失败'): LocationTexts =>
  ({ refused: '请打开定位权限', forbidden: '定位权限权限已被拒绝', failed })

interface FindOptions {
  texts?: LocationTexts
  /** Locates again even if a position is stored. */
  fresh?: boolean
  /** If false, the position isn't stored. */
  keep?: boolean
}

/** The stored position, else the phone's. If there is none, a toast shows the reason. */
export async function findPosition({ texts, fresh, keep = true }: FindOptions = {}): Promise<LngLat | undefined> {
  const known = fresh ? undefined : storedPosition()
  if (known) return known
  const { data, msg } = await locate(texts)
  if (!data) return void showToast(msg)
  const position = { lng: data.longitude, lat: data.latitude }
  if (keep) storePosition(position)
  return position
}

/** The pages on which a picker is open, or about to open. */
const picking = new Set<Page | undefined>()

/**
 * Lets the user pick a place on a map: with the operator's picker if the app package has one, else with the client's own, which opens at
 * `from` or at the user's position. `failed` is the toast if they pick none.
 */
export async function pickPlace(failed: string, from?: LngLat): Promise<Place | undefined> {
  const page = topPage()
  if (picking.has(page)) return // A double tap.
  picking.add(page)
  try {
    let place = await location.pick()
    if (place === 'unavailable') place = await (await import('./picker/open')).openPicker(page!, from)
    if (!place && failed && !page?.closed) showToast(failed)
    return place ?? undefined
  } catch {
    showToast('网络状态不好~') // In a browser the picker's files may fail to load.
  } finally {
    picking.delete(page)
  }
}

/** Like `pickPlace`, but starts at the stored position and stores the picked one. */
export async function choosePlace(failed = '取消选择或定位失败'): Promise<Place | undefined> {
  const place = await pickPlace(failed, storedPosition())
  if (place) storePosition({ lng: place.longitude, lat: place.latitude })
  return place
}

/** The result of reverse geocoding a position. */
export interface Regeocode {
  formatted_address: string
  addressComponent: Record<'province' | 'city' | 'district' | 'township' | 'adcode' | 'towncode', string>
}

/** The names of a place's city and district. Municipalities have no city of their own, and some cities have no districts. */
export function townOf({ addressComponent: { province, city, district } }: Pick<Regeocode, 'addressComponent'>) {
  const town = city || province
  return { city: town, district: district || town }
}

export type RegeoResult = { status?: number | string; info?: string; regeocode?: Regeocode } | null

/** Extracts the place from a geocoder response; undefined if the geocoder failed. */
export function readRegeocode(data: RegeoResult): Regeocode | undefined {
  if (Number(data?.status) !== 1 || data?.info !== 'OK' || !data.regeocode) return
  const { formatted_address, addressComponent } = data.regeocode
  // The service sends an empty part as an empty array.
  const parts = Object.entries(addressComponent ?? {}).map(([name, part]) => [name, String(part ?? '')])
  return { formatted_address: String(formatted_address ?? ''), addressComponent: Object.fromEntries(parts) }
}

interface DescribeOptions {
  key?: Extract<EndpointKey, 'getAd_RegionByLocation' | 'getAd_RegionByLocationList'>
  /** Also assigns the region to a user who has none yet. */
  bind?: boolean
  /** The toast for a refused or failed request; '' for none. */
  refused?: string
  onRefused?: () => void
}

/** Reverse-geocodes a position. On failure it shows a toast and resolves to undefined. */
export async function describePosition(position: LngLat, {
  key = 'getAd_RegionByLocation', bind = true, refused = '地址解析失败', onRefused,
}: DescribeOptions = {}): Promise<Regeocode | undefined> {
  if (bind) bindSSXAddress(position)
  const { reply, how } = await settled(joined<RegeoResult>(
    'get', key, { location: `${position.lng},${position.lat}` }, { warning: false }))
  if (reply?.code !== 200) {
    if (!reply && how !== 'failed') return // The user is being redirected to the login.
    onRefused?.()
    return void showToast(refused)
  }
  return readRegeocode(reply.data) ?? void showToast(refused && '地址逆解析失败')
}

/** The place at a position. If that can't be read, it is tried again, without a toast, when the network is back or the page shows again. */
export function usePlaceAt(options: DescribeOptions = {}) {
  const place = shallowRef<Regeocode>()
  let wanted: LngLat | undefined
  let told = false
  const load = useEventually(async () => {
    if (!wanted) return 'come'
    const found = await describePosition(wanted, told ? { ...options, refused: '' } : options)
    told = true
    if (found) place.value = found
    return found ? 'come' : 'refused'
  })
  return {
    place,
    describe(position: LngLat) {
      wanted = position
      told = false
      return load()
    },
  }
}
