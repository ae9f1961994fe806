/** Everything on a map is measured in GCJ-02, as the phone's position and the backend's places are. */
export interface MapPoint {
  latitude: number | string
  longitude: number | string
}

export interface MapMarker extends MapPoint {
  id?: number | string
  /** Read to those who don't see it. */
  name?: string
  /** Without one it is a pin. */
  picture?: string
  /** In px, like all sizes here. */
  width?: number
  height?: number
}

export interface MapCircle extends MapPoint {
  /** In metres. */
  radius: number
  color?: string
  fillColor?: string
  strokeWidth?: number
}

export interface MapLine {
  points: readonly MapPoint[]
  color?: string
  width?: number
  /** Shows which way it goes. */
  arrows?: boolean
}
