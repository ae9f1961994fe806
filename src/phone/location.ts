import { withPlugin } from './native'
import { permissions } from './permissions'
import { simulated } from './simulated'
import { readSystem } from './system'

/** GCJ-02, the measure that maps and the backend use. */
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
  /** Null when the phone can't tell where it is. */
  locate(): Promise<Position | null>
  /** Lets the person pick a place on a map. Null when that was cancelled or failed. */
  pick(): Promise<Place | null>
  /** Opens the phone's map there, for finding the way. */
  openMap(place: Position & { name?: string }): Promise<boolean>
}

/** What a package with a map of its own answers to. */
interface PlacePickerPlugin {
  pick(): Promise<Place>
}

export const location: Location = __PHONE__
  ? {
      async isOn() {
        const { Geolocation } = await import('@capacitor/geolocation')
        return Geolocation.checkPermissions().then(() => true, () => false)
      },
      async locate() {
        const { Geolocation } = await import('@capacitor/geolocation')
        try {
          const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: 15_000, maximumAge: 10_000 })
          return (await import('./gcj02')).toGcj02(coords)
        } catch {
          return null
        }
      },
      async pick() {
        if (await permissions.request('android.permission.ACCESS_FINE_LOCATION') !== 1) return null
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
  : simulated<Location>('location', () => import('./simulator/location'))
