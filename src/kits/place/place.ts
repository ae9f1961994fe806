import { shallowReactive } from 'vue'
import { onReconnect } from '@/common/reconnect'
import type { LocationTexts } from './locate'
import { choosePlace, describePosition, findPosition, shortTexts, storePosition, type LngLat, type Regeocode } from './position'

export interface PlaceOptions {
  /** Called after the user chooses another place or locates again. */
  onChange: () => void
  /** The toasts for when the position can't be obtained. */
  texts?: LocationTexts
  /** The toast for when the user leaves the picker without a place; none by default. */
  cancelled?: string
  /** Formats a position's name; city, district and street by default. */
  nameOf?: (found: Regeocode) => string
}

const nearby = ({ addressComponent: { city, district, township } }: Regeocode) => city + district + township

/** The place that a page searches around: the user's position or a place they choose. `<PlaceBar :place>` renders it. */
export function usePlace({ onChange, texts = shortTexts(), cancelled = '', nameOf = nearby }: PlaceOptions) {
  async function locate(fresh: boolean) {
    const before = place.position
    place.missing = false
    const found = await findPosition({ texts, fresh, keep: false })
    place.missing = !found && !place.position
    // A place chosen in the meantime takes precedence.
    if (!found || place.position !== before) return
    place.position = found
    storePosition(found)
    void describe(found)
  }

  /** Looks up the place's name. If that fails, it is retried when the network is back. */
  async function describe(position: LngLat) {
    const area = await describePosition(position)
    if (area && place.position === position) place.name = nameOf(area)
  }
  onReconnect(() => place.position && !place.name && void describe(place.position))

  const place = shallowReactive({
    position: undefined as LngLat | undefined,
    name: '',
    /** The position couldn't be obtained. */
    missing: false,

    /** Resolves with the position once one is known. Undefined if locating fails; a toast has then shown the reason. */
    async find(): Promise<LngLat | undefined> {
      if (!place.position) await locate(false)
      return place.position
    },
    async locateAgain() {
      const before = place.position
      await locate(true)
      if (place.position !== before) onChange()
    },
    async choose() {
      const chosen = await choosePlace(cancelled)
      if (!chosen) return
      place.position = { lng: chosen.longitude, lat: chosen.latitude }
      place.name = chosen.name
      place.missing = false
      onChange()
    },
  })
  return place
}

export type UsersPlace = ReturnType<typeof usePlace>
