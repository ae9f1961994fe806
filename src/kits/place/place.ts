import { shallowReactive } from 'vue'
import { onReconnect } from '@/common/reconnect'
import type { LocationTexts } from './locate'
import { choosePlace, describePosition, findPosition, shortTexts, storePosition, type LngLat, type Regeocode } from './position'

export interface PlaceOptions {
  /** After the user has chosen another place or had themselves located anew. */
  onChange: () => void
  /** What they read when the phone doesn't say where it is. */
  texts?: LocationTexts
  /** What they read when they come back from the choice without a place; nothing by default. */
  cancelled?: string
  /** What a position is called: city, district and street by default. */
  nameOf?: (found: Regeocode) => string
}

const nearby = ({ addressComponent: { city, district, township } }: Regeocode) => city + district + township

/** Where a page looks for what it shows: around the user, or around a place that they choose. `<PlaceBar :place>` tells. */
export function usePlace({ onChange, texts = shortTexts(), cancelled = '', nameOf = nearby }: PlaceOptions) {
  async function locate(fresh: boolean) {
    const before = place.position
    place.missing = false
    const found = await findPosition({ texts, fresh, keep: false })
    place.missing = !found && !place.position
    // Whoever has chosen a place meanwhile wants that one.
    if (!found || place.position !== before) return
    place.position = found
    storePosition(found)
    void describe(found)
  }

  /** A place whose name didn't come gets it when the network is back. */
  async function describe(position: LngLat) {
    const area = await describePosition(position)
    if (area && place.position === position) place.name = nameOf(area)
  }
  onReconnect(() => place.position && !place.name && void describe(place.position))

  const place = shallowReactive({
    position: undefined as LngLat | undefined,
    name: '',
    /** The phone didn't say. */
    missing: false,

    /** The position, as soon as one is known. Nothing if the phone doesn't say; the user has been told why. */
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
