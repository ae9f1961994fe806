/*
 * Builds six household goods as strings of SVG markup, taking shaded fills from the pen and
 * colours from the tint. SVG paints in document order, so the order of concatenation is the depth
 * order: the ground shadow comes first, and parts that hide a joint follow the parts they cover.
 * Lists added to a string are joined with '' because a bare array would put commas into the
 * markup.
 */
import { darker, disc, group, lighter, oval, path, rect, shadow, stroke, type Pen } from '../paint'
import type { Drawing } from './shelf'

/**
 * The light cone precedes the foot, pole and bulb so that it glows behind them; its colours end in
 * an alpha byte, from b0 (about 69%) to 00 (clear). The shade reaches y 398 at its centre and the
 * bulb y 414, so a 16-unit sliver of bulb shows beneath.
 */
const lamp: Drawing = (pen, { main, accent }) => shadow(pen, 400, 654, 190) +
  path('M250 380L150 654h500L550 380z', pen.down('#fff3c4b0', '#fff3c400')) +
  oval(400, 640, 112, 24, pen.tube(accent)) + rect(390, 350, 20, 288, 8, pen.tube('#c9a15c')) + disc(400, 384, 30, '#fff7d6') +
  path('M316 150h168q14 0 18 12l66 206q0 30-168 30t-168-30l66-206q4-12 18-12z', pen.tube(main)) +
  path('M232 366c0 40 336 40 336 0l-4-12c-20 32-308 32-328 0z', '#fff4cf', 'opacity=".85"') + oval(400, 152, 84, 10, darker(main, 0.25)) +
  stroke('M474 398v70', '#c9a15c', 4) + disc(474, 476, 9, pen.ball('#e2bd78'))

const kettle: Drawing = (pen, { main, accent }) => shadow(pen, 400, 652, 250) +
  stroke('M540 290c130-20 130 230 10 260', '#353a49', 36) + stroke('M548 286c104-8 104 200 16 244', '#6b7285', 6) +
  path('M262 316c-70 0-100-40-130-56l-12 18c40 40 74 130 156 170z', pen.tube(lighter(main, 0.1))) +
  path('M290 250h220l54 350q2 40-40 40H276q-42 0-40-40z', pen.tube(main)) + path('M290 250c0-60 220-60 220 0z', pen.tube(lighter(main, 0.2))) +
  oval(400, 250, 110, 16, darker(main, 0.3)) + disc(400, 190, 20, pen.ball(accent)) + rect(222, 618, 356, 32, 16, pen.tube('#353a49')) +
  stroke('M316 300l-30 260', '#ffffff', 14, 'opacity=".5"') + disc(400, 560, 11, '#ffffff', 'opacity=".85"')

/**
 * Depth comes from nested ovals. The dark inner wall and the coffee share their lowest point, 304
 * + 38 = 314 + 28 = 342, while at the top the wall starts at 266 and the coffee at 286, leaving 20
 * units of wall in view.
 */
const mug: Drawing = (pen, { main, accent }) => shadow(pen, 410, 654, 230) +
  stroke('M552 376c112-24 112 180-8 172', darker(main, 0.1), 40) + stroke('M556 368c96-14 94 150 4 160', lighter(main, 0.45), 8) +
  path('M226 300v250c0 130 348 130 348 0V300z', pen.tube(main)) + oval(400, 300, 174, 48, pen.tube(lighter(main, 0.5))) + oval(400, 304, 156, 38, darker(main, 0.4)) +
  oval(400, 314, 146, 28, pen.slant('#b9794b', '#6f4127')) + path('M340 318c20-24 50-14 60 2 10-16 42-26 60-2-16 16-44 20-60 20s-44-4-60-20z', '#f6dfc2') +
  path('M400 530c-70-44-50-96-20-96 12 0 20 14 20 14s8-14 20-14c30 0 50 52-20 96z', lighter(accent, 0.35)) +
  ['M350 230c-30-40 30-60 0-104', 'M420 220c-30-44 30-66 0-112'].map(d => stroke(d, '#ffffff', 14, 'opacity=".7"')).join('')

const pillow: Drawing = (pen, { main, accent }) => {
  // Centred on the origin, so each caller's rotate turns the cushion about its own middle before
  // translate places it.
  const cushion = (colour: string) => path('M-200-150C-100-120 100-120 200-150c30-8 44 10 36 36-26 80-26 148 0 228 8 26-6 44-36 36C100 120-100 120-200 150c-30 8-44-10-36-36 26-80 26-148 0-228-8-26 6-44 36-36z', pen.face(colour))
  // The quilting lines bow towards the centre: for x 120 the control point is 103.2, which puts
  // the curve's middle at 111.6, and x 0 stays straight.
  return shadow(pen, 400, 656, 330) + group('translate(470 380) rotate(14)', cushion(accent)) +
    group('translate(370 480) rotate(-5)', cushion(lighter(main, 0.15)),
      ...[-120, -60, 0, 60, 120].map(x => stroke(`M${x}-122Q${x * 0.86} 0 ${x} 122`, '#ffffff', 7, 'opacity=".55"')),
      stroke('M-196-110c30 14 60 24 92 26M196 110c-30-14-60-24-92-26', darker(main, 0.3), 5, 'opacity=".3"'))
}

/**
 * The leaf's base is the origin and its tip is at y -240, so turn fans it around the base and size
 * keeps the base in place.
 */
const leaf = (pen: Pen, x: number, y: number, turn: number, size: number) =>
  group(`translate(${x} ${y}) rotate(${turn}) scale(${size})`, path('M0 0C-66-56-62-166 0-240 62-166 66-56 0 0z', pen.across('#5fae73', '#3f8f5a', '#2c7048')), stroke('M0 0v-214M0-60l-28-34M0-60l28-34M0-116l-26-32M0-116l26-32', '#a4dba6', 4, 'opacity=".6"'))

/**
 * The pot is painted after the leaves because its rim, y 426 to 474, hides the bases at 440 to
 * 460. The middle leaf, scaled by 1.35, reaches up to 450 - 324 = 126.
 */
const plant: Drawing = (pen, { main }) => shadow(pen, 400, 656, 190) +
  [[400, 440, -62, 0.95], [400, 440, 62, 0.95], [392, 440, -34, 1.2], [408, 440, 34, 1.2], [400, 450, 0, 1.35], [400, 460, -84, 0.66], [400, 460, 84, 0.66]].map(([x, y, turn, size]) => leaf(pen, x!, y!, turn!, size!)).join('') +
  path('M268 440h264l-34 190q-6 24-34 24H336q-28 0-34-24z', pen.tube(lighter(main, 0.35))) + rect(254, 426, 292, 48, 18, pen.tube(lighter(main, 0.5))) + stroke('M300 540h200M306 570h188', '#ffffff', 7, 'opacity=".55"')

const chair: Drawing = (pen, { main }) => shadow(pen, 400, 672, 250) +
  stroke('M300 520l-50 146M500 520l50 146M344 520l-14 116M456 520l14 116', '#a06c41', 20) + stroke('M296 520l-50 146M496 520l50 146', '#d09c6a', 6) +
  path('M232 300c-10-190 346-190 336 0l-14 180H246z', pen.face(main)) + path('M270 310c0-134 260-134 260 0l-10 150H280z', pen.down(lighter(main, 0.3), main)) +
  path('M192 396c0-44 56-48 62-4l14 78h264l14-78c6-44 62-40 62 4l-16 116q-6 42-46 42H254q-40 0-46-42z', pen.face(darker(main, 0.06))) +
  rect(250, 448, 300, 66, 32, pen.down(lighter(main, 0.5), lighter(main, 0.08))) + [330, 400, 470].map(x => disc(x, 320, 6, darker(main, 0.3))).join('')

/**
 * These keys become the kinds used in picture addresses; after a rename, addresses with the old
 * key get the placeholder.
 */
export const home = { lamp, kettle, mug, pillow, plant, chair }
