import gcoord from 'gcoord'
import type { Position } from './location'

/** Satellites and browsers measure in WGS-84; on the maps used here that is some 500 m off. */
export function toGcj02({ longitude, latitude }: Position): Position {
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02) as [number, number]
  return { latitude: lat, longitude: lng }
}
