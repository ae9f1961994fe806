/*
 * Builds SVG fragments for five pieces of sports gear, layering shapes from the ground shadow
 * upwards. Most shades are derived from the tint's main colour with lighter and darker, so one
 * tint recolours a whole product. Parts that occur twice are generated from one set of
 * coordinates, by mapping over positions or by a mirrored group.
 */
import { bold, darker, disc, group, lighter, oval, path, rect, shadow, stroke, text } from '../paint'
import type { Drawing } from './shelf'

/**
 * The rolled end is four rings of alternating shade, each 0.6 as wide as it is tall to match the
 * oval beneath. The handle's ends, x 368 and 548, sit at the middle of the two 34-wide straps
 * starting at 350 and 530.
 */
const yogaMat: Drawing = (pen, { main, accent }) => shadow(pen, 400, 656, 330) +
  path('M300 560h330l80 84q-14 14-40 14H226z', pen.across(main, lighter(main, 0.3))) + rect(150, 420, 500, 210, 105, pen.down(lighter(main, 0.5), main, darker(main, 0.3))) +
  oval(214, 525, 64, 104, darker(main, 0.1)) + [82, 62, 42, 22].map((r, at) => oval(214, 525, r * 0.6, r, 'none', `stroke="${at % 2 ? lighter(main, 0.2) : lighter(main, 0.5)}" stroke-width="9"`)).join('') +
  [350, 530].map(x => path(`M${x} 420h34q22 105 0 210h-34q22-105 0-210z`, pen.down(lighter(accent, 0.4), accent, darker(accent, 0.25)))).join('') +
  stroke('M368 420C380 250 530 250 548 420', accent, 18) + stroke('M300 446h320', '#ffffff', 8, 'opacity=".4"')

const dumbbell: Drawing = (pen, { main }) => {
  // Drawn around the origin. The plates are described for the right side only, and scale(-1 1)
  // mirrors them to the left, so an edit to one end changes both.
  const weight = (x: number, y: number, scale: number) => group(`translate(${x} ${y}) scale(${scale})`,
    rect(-120, -22, 240, 44, 16, pen.down('#ffffff', '#aab2c1', '#757d8d')), ...[-90, -66, -42, -18, 6, 30, 54, 78].map(at => stroke(`M${at}-18l12 36`, '#7f8797', 3)),
    ...[-1, 1].map(side => group(`scale(${side} 1)`, rect(110, -96, 68, 192, 26, pen.down(lighter(main, 0.45), main, darker(main, 0.35))), rect(168, -74, 52, 148, 22, pen.down(lighter(main, 0.3), darker(main, 0.1), darker(main, 0.45))), rect(124, -80, 10, 150, 5, '#ffffff', 'opacity=".4"'))))
  // The tilted dumbbell comes first; the front one, 1.12 times as large, overlaps it.
  return shadow(pen, 400, 656, 330) + group('rotate(-16 430 380)', weight(430, 380, 1)) + weight(386, 556, 1.12)
}

/**
 * The tint only chooses between two oranges, by exact match on main. The seams end on the outline
 * of the disc, for example 430 - 222 = 208 at the top and 400 - 222 = 178 on the left, so a new
 * centre or radius needs new seam coordinates.
 */
const ball: Drawing = (pen, { main }) => {
  const skin = main === '#5d70d9' || main === '#434b5e' ? '#f0813a' : '#ef8a45'
  return shadow(pen, 400, 656, 210) + disc(400, 430, 222, pen.ball(skin)) +
    stroke('M400 208c-20 140-20 300 0 444M178 430c140-40 300-40 444 0M262 256c90 90 90 260 0 350M538 256c-90 90-90 260 0 350', '#5a2b1b', 9) +
    oval(320, 300, 62, 36, '#ffffff', 'opacity=".3" transform="rotate(-34 320 300)"')
}

/**
 * The lettering is placed at 0, 0 and moved by its transform, so it turns around its own start and
 * reads upwards from y 626.
 */
const sportBottle: Drawing = (pen, { main, accent }) => shadow(pen, 400, 656, 170) +
  stroke('M366 176c-10-84 98-84 88 0', darker(accent, 0.1), 18) + rect(352, 160, 96, 60, 14, pen.tube('#343a4a')) + path('M310 220h180l10 66H300z', pen.tube(accent)) +
  path('M300 286h200v116q-22 30 0 60v140q0 50-50 50H350q-50 0-50-50V462q22-30 0-60z', pen.tube(main)) + text('FLOW', 0, 0, 60, '#ffffff', `${bold} letter-spacing="8" transform="translate(424 626) rotate(-90)"`) +
  stroke('M326 310v70M326 490v100', '#ffffff', 11, 'opacity=".6"') + rect(300, 620, 200, 6, 3, '#ffffff', 'opacity=".4"')

/**
 * Straps and handle precede the body, which covers their inner parts. The upper panel repeats the
 * body's top curve so that the edges coincide, and the dashed seam follows the panel's lower edge
 * 10 units below it.
 */
const backpack: Drawing = (pen, { main, accent }) => shadow(pen, 400, 690, 230) +
  stroke('M348 176C350 100 450 100 452 176', darker(main, 0.35), 20) + stroke('M246 330c-60 60-62 230-20 300M554 330c60 60 62 230 20 300', darker(main, 0.4), 26) +
  path('M400 160c110 0 168 76 168 190v270q0 60-60 60H292q-60 0-60-60V350c0-114 58-190 168-190z', pen.face(main)) +
  path('M400 160c110 0 168 76 168 190v16c-100 40-236 40-336 0v-16c0-114 58-190 168-190z', pen.down(lighter(main, 0.24), main)) +
  stroke('M234 376c100 40 232 40 332 0', '#ffffff', 4, 'opacity=".55" stroke-dasharray="12 9"') +
  rect(268, 452, 264, 190, 34, pen.down(lighter(main, 0.16), darker(main, 0.12))) + stroke('M292 492h216', darker(main, 0.4), 8) + rect(488, 484, 14, 40, 7, accent) +
  rect(318, 330, 22, 116, 8, darker(main, 0.42)) + rect(460, 330, 22, 116, 8, darker(main, 0.42)) + rect(310, 402, 38, 26, 7, accent) + rect(452, 402, 38, 26, 7, accent) +
  path('M356 290l44-66 44 66z', '#ffffff', 'opacity=".85"') + stroke('M252 560v60M548 560v60', darker(main, 0.3), 10)

export const sport = { yogaMat, dumbbell, ball, sportBottle, backpack }
