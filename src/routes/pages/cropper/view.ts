/** How a picture lies under the frame: its centre's distance from the frame's, and screen px per picture px. */
export interface View {
  x: number
  y: number
  scale: number
}

export interface Point {
  x: number
  y: number
}

/** The picture's size and the frame's side. */
export interface Crop {
  width: number
  height: number
  frame: number
}

/** How much larger than fitting a picture may grow. */
export const closest = 5

const limit = (value: number, low: number, high: number) => Math.min(Math.max(value, low), high)

/** The whole picture, as far as the frame leaves no gap. */
export const fit = ({ width, height, frame }: Crop): View => ({ x: 0, y: 0, scale: frame / Math.min(width, height) })

/** Moves the picture with a point of it, and lets it grow around that point. */
export function drag({ x, y, scale }: View, from: Point, to: Point, growth: number, crop: Crop): View {
  const least = fit(crop).scale
  const next = limit(scale * growth, least, least * closest)
  const grown = next / scale
  return { x: to.x + (x - from.x) * grown, y: to.y + (y - from.y) * grown, scale: next }
}

/** Closes the gaps in the frame; with `give`, a pull beyond the edge still moves the picture by that part of it. */
export function settle({ x, y, scale }: View, { width, height, frame }: Crop, give = 0): View {
  const place = (at: number, side: number) => {
    const room = Math.max(0, side * scale - frame) / 2
    const nearest = limit(at, -room, room)
    return nearest + (at - nearest) * give
  }
  return { x: place(x, width), y: place(y, height), scale }
}
