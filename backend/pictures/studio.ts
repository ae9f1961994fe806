/*
 * Paints the setting behind a product: wall, optional light and floor, in one of four styles. The
 * caller draws the product on top.
 */
import { darker, disc, lighter, oval, path, rect, shadow, type Pen } from './paint'
import type { Tint } from './tints'

/** The 800 × 800 backdrop of product pictures; a product's base is at about y 650. */
export function studio(pen: Pen, { wall, accent }: Tint, style: number): string {
  const back = rect(0, 0, 800, 800, 0, pen.down(lighter(wall, 0.55), wall, darker(wall, 0.05)))
  const light = disc(330, 300, 430, pen.glow('#ffffffd0', '#ffffff60', '#ffffff00'))
  const floor = rect(0, 590, 800, 210, 0, pen.down(darker(wall, 0.08), lighter(wall, 0.35)))
  // Style 6 gives 2, the arch. Negative or fractional styles match no case and end in the podium
  // style.
  switch (style % 4) {
    case 0:
      return back + light + floor
    case 1:
      return back + disc(400, 350, 290, pen.down(lighter(accent, 0.5), lighter(accent, 0.78))) + light + floor
    case 2:
      return back + path('M150 590V330a250 250 0 0 1 500 0v260z', pen.down(darker(wall, 0.1), lighter(wall, 0.15))) +
        path('M176 590V334a224 224 0 0 1 448 0v256z', pen.down(lighter(wall, 0.7), lighter(wall, 0.3))) + floor
    default:
      return back + path('M0 90L300 0h190L0 290zM0 360L610 0h190v20L0 500z', '#ffffff', 'opacity=".38"') + light + floor + podium(pen, wall)
  }
}

/**
 * The top is centred on y 652, so a product based at about 650 stands on it. Side and top both
 * span x 90 to 710.
 */
const podium = (pen: Pen, wall: string) =>
  shadow(pen, 400, 752, 400, 34) + path('M90 652v70c0 66 620 66 620 0v-70z', pen.tube(darker(wall, 0.05))) + oval(400, 652, 310, 50, pen.down(wall, lighter(wall, 0.6)))
