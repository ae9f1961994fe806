import gcoord from 'gcoord'
import type { Position } from './location'

/** GPS and browsers report WGS-84, which is about 500 m off on the GCJ-02 maps used here. */
export function toGcj02({ longitude, latitude }: Position): Position {
  const [lng, lat] = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02) as [number, number]
  return { latitude: lat, longitude: lng }
}
