/** All map coordinates are GCJ-02, like the phone's position and the backend's places. */
export interface MapPoint {
  latitude: number | string
  longitude: number | string
}

export interface MapMarker extends MapPoint {
  id?: number | string
  /** The label for screen readers. */
  name?: string
  /** Defaults to a pin. */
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
  /** Draws arrowheads that show the direction. */
  arrows?: boolean
}
