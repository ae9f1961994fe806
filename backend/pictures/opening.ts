/*
 * Maps picture names to drawings for the shop application: two are taken straight from the states,
 * three are 480 × 300 sketches of a photo or a document. The sketches share a pale ground, a card
 * and a camera badge, and differ only in what is passed to drawn.
 */
import { disc, oval, path, Pen, rect, stroke } from './paint'
import { states } from './states'

const drawn = (draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  // The badge follows the sketch because SVG paints in source order; it covers the middle, around
  // 240, 150.
  return pen.picture(480, 300, rect(0, 0, 480, 300, 0, '#f4f1ee') + draw(pen) + disc(240, 150, 40, '#ffffff', 'opacity=".94"') +
    path('M218 138h9l5-8h16l5 8h9q5 0 5 5v24q0 5-5 5h-44q-5 0-5-5v-24q0-5 5-5z', '#ed6a0c') + disc(240, 155, 9, '#ffffff'))
}
/**
 * Leaves equal margins: 50 left and right, 40 above and below.
 */
const card = (pen: Pen) => rect(50, 40, 380, 220, 18, pen.slant('#ffffff', '#fdebdc'), 'stroke="#f3cfb2" stroke-width="3"')
const line = (x: number, y: number, width: number) => rect(x, y, width, 12, 6, '#ecd3c0')

/** Pictures of the shop application pages: application statuses, and placeholders for the forms' upload slots. */
export const opening: Record<string, () => string> = {
  shz: states.resting!,
  shwtg: states.failure!,
  img_one_bg: drawn(pen => card(pen) + disc(124, 104, 24, '#f7cfa9') + path('M70 240l100-92 66 56 58-44 116 80q0 4-4 4H76q-6 0-6-4z', '#f3d9c5')),
  img_two_bg: drawn(pen => card(pen) + [76, 108, 140].map((y, at) => line(80, y, [90, 60, 120][at]!)).join('') + line(80, 218, 250) +
    disc(352, 104, 30, '#eec4a3') + path('M298 196q0-54 54-54t54 54z', '#eec4a3')),
  img_three_bg: drawn(pen => card(pen) + oval(116, 106, 40, 40, '#f2b48c') + stroke('M116 84l7 14 15 2-11 11 3 15-14-7-14 7 3-15-11-11 15-2z', '#ffffff', 5) +
    line(184, 86, 200) + line(184, 116, 150) + line(130, 200, 250) + line(130, 226, 180)),
}
