/*
 * Draws a charging station as one SVG scene, painted from back to front: sky, buildings, ground,
 * roof with the station's name, posts, then the car. A number taken from the name sets the
 * skyline, the car's place and its paint.
 */
import { bold, centred, disc, group, numberOf, path, Pen, pick, rect, stroke, text } from './paint'
import { bolt, post } from './stations'

const paints = ['#3d7bf0', '#f2f4f8', '#e8524a', '#4d566f'] as const

/**
 * Drawn around its own origin so that the caller can place and scale it. The wheels come last to
 * cover the lower edge of the body.
 */
const car = (pen: Pen, colour: string) => path('M-150 40v-44q0-20 22-24l40-6 44-46q10-10 26-10h78q16 0 26 12l36 46q30 4 30 30v42z', pen.face(colour)) +
  path('M-66-36l34-36q4-4 12-4h32v40zM24-76h32q8 0 13 6l26 34H24z', '#dff1fb') +
  [-88, 92].map(x => disc(x, 42, 32, '#2b2f3d') + disc(x, 42, 14, '#cfd4de')).join('')

/** A row of chargers under a roof, with one car. The subject is centred because pages crop the picture. */
export function drawChargers(name: string): string {
  const pen = new Pen()
  const seed = numberOf(name)
  // Building tops vary between y 150 and 229: a seed of 10 gives 160, 197, 154, 191 and 228. At
  // 240 high they all reach below y 370, where the ground painted afterwards hides their feet.
  return pen.picture(800, 500, [
    rect(0, 0, 800, 500, 0, pen.down('#bfe3f7', '#f1f9f4')),
    ...[20, 150, 330, 520, 670].map((x, at) => rect(x, 150 + (seed + at * 37) % 80, 110, 240, 6, '#cfe0ea', 'opacity=".7"')),
    rect(0, 370, 800, 130, 0, pen.down('#aab2bf', '#8d96a5')),
    stroke('M110 384L50 490M310 384l-20 106M500 384l20 106M690 384l60 106', '#ffffff', 4, 'opacity=".7"'),
    rect(76, 130, 14, 250, 3, '#e6ebf1'), rect(710, 130, 14, 250, 3, '#e6ebf1'),
    rect(50, 92, 700, 58, 12, pen.across('#128a6e', '#2fb58e')), text(name, 400, 132, 30, '#ffffff', `${bold} ${centred}`),
    ...[200, 400, 600].map(x => group(`translate(${x} 296) scale(.6)`, post(pen, ['#128a6e', '#2fb58e'], bolt))),
    group(`translate(${pick([290, 500], seed)} 388) scale(.86)`, car(pen, pick(paints, seed))),
  ].join(''))
}
