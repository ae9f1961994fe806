import { hasPlugin, withPlugin } from './native'
import { permissions } from './permissions'
import { simulated } from './simulated'
import simulator from './simulator/location'
import { readSystem } from './system'
import { webPosition } from './webPosition'

/** In GCJ-02, the coordinate system of the maps and the backend. */
export interface Position {
  latitude: number
  longitude: number
}

export interface Place extends Position {
  name: string
  address: string
}

export interface Location {
  /** Whether the phone's location service is on. */
  isOn(): Promise<boolean>
  /** Null if the phone can't determine its position. */
  locate(): Promise<Position | null>
  /**
   * Opens the operator's own place picker. Null when that was cancelled or failed, "unavailable" when there is none or it lacks
   * its permission. Pages call `pickPlace`, which then opens the client's picker.
   */
  pick(): Promise<Place | null | 'unavailable'>
  /** Opens the place in the phone's map app, for directions. */
  openMap(place: Position & { name?: string }): Promise<boolean>
}

/** The interface of an operator's own place picker plugin. */
interface PlacePickerPlugin {
  pick(): Promise<Place>
}

/**
 * On Android the plugin tries Google's services first, which most phones in China lack or can't reach. So the system's location service is
 * tried first, through the web view. Network positioning takes seconds and works indoors; GPS takes longer.
 */
async function measure(): Promise<Position | undefined> {
  const options = { enableHighAccuracy: true, timeout: 15_000, maximumAge: 10_000 }
  if (readSystem().osName === 'android') {
    const rough = await webPosition({ ...options, enableHighAccuracy: false, timeout: 4000 })
    if (typeof rough === 'object' && rough.accuracy <= 1000) return rough
    const exact = await webPosition({ ...options, timeout: 11_000 })
    const found = [exact, rough].find(answer => typeof answer === 'object')
    // Don't try the plugin after a timeout: the user has waited long enough.
    if (found || exact === 'timeout') return found
  }
  const { Geolocation } = await import('@capacitor/geolocation')
  return Geolocation.getCurrentPosition(options).then(({ coords }) => coords, () => undefined)
}

export const location: Location = __PHONE__
  ? {
      async isOn() {
        const { Geolocation } = await import('@capacitor/geolocation')
        return Geolocation.checkPermissions().then(() => true, () => false)
      },
      async locate() {
        const position = await measure()
        return position ? (await import('./gcj02')).toGcj02(position) : null
      },
      async pick() {
        if (!await hasPlugin('PlacePicker')) return 'unavailable'
        if (await permissions.request('android.permission.ACCESS_FINE_LOCATION') !== 1) return 'unavailable'
        return withPlugin<PlacePickerPlugin, Place>('PlacePicker', plugin => plugin.pick())
      },
      async openMap({ latitude, longitude, name = '' }) {
        const { AppLauncher } = await import('@capacitor/app-launcher')
        const point = `${latitude},${longitude}`
        const label = encodeURIComponent(name)
        const url = readSystem().osName === 'ios'
          ? `maps://?ll=${point}&q=${label || point}`
          : `geo:${point}?q=${point}${label && `(${label})`}`
        return AppLauncher.openUrl({ url }).then(answer => answer.completed, () => false)
      },
    }
  : simulated<Location>('location', simulator)
