import { ref, shallowRef } from 'vue'
import { choosePlace, describePosition, findPosition, shortTexts, type LngLat } from '@/kits/place/position'

/** Where offers are looked for: around the user, or around a place that they choose. */
export function usePlace(onChosen: () => void) {
  const position = shallowRef<LngLat>()
  const addressName = ref('')

  /** Nothing if the phone doesn't say; the user has been told why. */
  async function find(): Promise<LngLat | undefined> {
    if (position.value) return position.value
    const found = await findPosition({ texts: shortTexts() })
    if (position.value || !found) return position.value
    position.value = found
    void describe(found)
    return found
  }

  async function describe(place: LngLat) {
    const area = (await describePosition(place))?.addressComponent
    if (area && place === position.value) addressName.value = area.city + area.district + area.township
  }

  async function choose() {
    const place = await choosePlace('')
    if (!place) return
    position.value = { lng: place.longitude, lat: place.latitude }
    addressName.value = place.name
    onChosen()
  }

  return { position, addressName, find, choose }
}
