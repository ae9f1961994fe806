/** The picture's position: its centre's offset from the frame's centre, and screen px per picture px. */
export interface View {
  x: number
  y: number
  scale: number
}

export interface Point {
  x: number
  y: number
}

/** The picture's size and the frame's side length. */
export interface Crop {
  width: number
  height: number
  frame: number
}

/** The maximum zoom, relative to `fit`. */
export const closest = 5

const limit = (value: number, low: number, high: number) => Math.min(Math.max(value, low), high)

/** The smallest centred view that still fills the frame. */
export const fit = ({ width, height, frame }: Crop): View => ({ x: 0, y: 0, scale: frame / Math.min(width, height) })

/** Moves a point of the picture from `from` to `to`, and zooms by `growth` around it. */
export function drag({ x, y, scale }: View, from: Point, to: Point, growth: number, crop: Crop): View {
  const least = fit(crop).scale
  const next = limit(scale * growth, least, least * closest)
  const grown = next / scale
  return { x: to.x + (x - from.x) * grown, y: to.y + (y - from.y) * grown, scale: next }
}

/** Clamps the picture so that it fills the frame. `give` is the fraction of a drag beyond the edge that still moves it. */
export function settle({ x, y, scale }: View, { width, height, frame }: Crop, give = 0): View {
  const place = (at: number, side: number) => {
    const room = Math.max(0, side * scale - frame) / 2
    const nearest = limit(at, -room, room)
    return nearest + (at - nearest) * give
  }
  return { x: place(x, width), y: place(y, height), scale }
}
