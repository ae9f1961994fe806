/*
 * Builds SVG fragments for dishes, services and plastic cards. The dishes share small helpers for
 * the shadow beneath them, steam and herbs, while the cards share a blank and a chip drawn around
 * the origin, which each card tilts as one group. Pieces are concatenated from back to front, so
 * moving one changes what it covers. One card is made by a function that takes its wording and
 * returns a drawing, which lets the same artwork serve both the fixed product and the text in a
 * picture address.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, rect, shadow, stroke, text, type Pen } from '../paint'
import type { Drawing } from './shelf'

/**
 * Three wisps 60 apart, the middle one 30 taller: steam(400, 300) starts them at x 340, 400 and
 * 460, and the middle one ends at y 170.
 */
const steam = (x: number, y: number) => [x - 60, x, x + 60].map((at, n) => stroke(`M${at} ${y}c-30-40 30-60 0-${100 + n % 2 * 30}`, '#ffffff', 13, 'opacity=".75"')).join('')
/**
 * The leaf grows from its own origin, so x and y are the point it turns around, not its centre.
 */
const herb = (x: number, y: number, turn: number) => path('M0 0c20-24 50-20 60 0-16 18-44 20-60 0z', '#5fa84f', `transform="translate(${x} ${y}) rotate(${turn})"`)
/**
 * Paints just a shadow, no tabletop. Callers put it first so that the dish lies over it.
 */
const table = (pen: Pen) => shadow(pen, 400, 650, 370, 50)

/**
 * The two soups are slices of the same 262 by 94 ellipse. Their shared edge runs between (438,
 * 342) and (418, 527), and both paths bend it through the control point (362, 432), so no gap
 * opens. Change one path's edge and the other must follow. The tint is not used, so the pot looks
 * the same in any colour.
 */
const hotpot: Drawing = pen => table(pen) + steam(400, 300) + path('M120 430c0 290 560 290 560 0z', pen.tube('#c9a063')) + rect(70, 420, 90, 36, 18, pen.tube('#a87a3d')) + rect(640, 420, 90, 36, 18, pen.tube('#a87a3d')) +
  oval(400, 430, 290, 112, pen.slant('#ffe9be', '#c9a063')) + oval(400, 434, 262, 94, '#8a5a2c') + path('M138 434a262 94 0 0 1 300-92q-76 90-20 185a262 94 0 0 1-280-93z', pen.slant('#f2553b', '#b8231b')) + path('M438 342a262 94 0 0 1-20 185q-56-95 20-185z', pen.slant('#fff3d8', '#ecd3a0')) +
  [[220, 410], [290, 470], [330, 390], [250, 450]].map(([x, y], at) => stroke(`M${x} ${y}q18-14 40-4`, at % 2 ? '#7c120f' : '#ffb03a', 11)).join('') + disc(340, 440, 26, pen.ball('#f3c9a6')) + disc(192, 440, 22, pen.ball('#f3c9a6')) +
  [[490, 400], [560, 430], [510, 470]].map(([x, y]) => oval(x!, y!, 32, 15, '#b98a5c') + oval(x!, y! - 6, 28, 12, '#e2bd92')).join('') + herb(570, 470, 20) + herb(456, 450, -30) + herb(280, 420, 10) + stroke('M470 380L690 170M496 392L716 196', '#8f4f2e', 14)

/**
 * The straw comes first so that the cup hides its lower end, while the dome, at 60% opacity, lets
 * it show through. Its rotation pivot (443, 180) is the centre of the straw's own rectangle, so it
 * tilts in place.
 */
const milkTea: Drawing = (pen, { main }) => shadow(pen, 400, 656, 190) + rect(428, 80, 30, 200, 8, pen.tube(main), 'transform="rotate(9 443 180)"') +
  path('M268 250h264l-34 370q-4 32-36 32H338q-32 0-36-32z', pen.across('#e2b98e', '#fbe6cb', '#e9c39a', '#cf9a6a')) + path('M268 250h264l-8 90c-40 30-80-20-124 10s-90-10-124-10z', '#fffaf1') + path('M288 470c60 20 160-10 224 0l-14 150q-4 32-36 32H338q-32 0-36-32z', '#b97a48', 'opacity=".3"') +
  [[330, 620], [370, 630], [412, 624], [454, 626], [348, 584], [392, 590], [436, 586], [474, 592], [330, 548], [414, 552]].map(([x, y]) => disc(x!, y!, 19, pen.ball('#4a2a20'))).join('') +
  path('M252 226c0-90 296-90 296 0z', '#ffffff', 'opacity=".6"') + rect(246, 222, 308, 34, 17, pen.tube('#ffffff')) + disc(396, 440, 62, '#ffffff') + disc(376, 432, 6, '#4a3230') + disc(416, 432, 6, '#4a3230') + stroke('M382 452q14 14 28 0', '#4a3230', 6) + disc(360, 448, 8, '#ffab9b') + disc(432, 448, 8, '#ffab9b') + stroke('M298 290l26 270', '#ffffff', 12, 'opacity=".55"')

/**
 * One main colour is swapped for a red bowl by exact string comparison, so the same colour spelt
 * differently would not match. The chopsticks precede the bowl, whose rim and soup hide their
 * lower ends. Each noodle starts 22 further right and 9 higher than the last and spans 10 less:
 * number 0 runs from (230, 450) to (410, 438), number 5 from (340, 405) to (470, 433).
 */
const noodles: Drawing = (pen, { main }) => table(pen) + steam(380, 320) + stroke('M520 380L690 150M548 392L728 176', '#a8663a', 14) + path('M130 440c20 190 140 214 190 214h160c50 0 170-24 190-214z', pen.tube(main === '#434b5e' ? '#b8373a' : main)) + oval(400, 440, 270, 96, '#ffffff') + oval(400, 444, 246, 80, pen.slant('#f0a04a', '#c96a24')) +
  [0, 1, 2, 3, 4, 5].map(at => stroke(`M${230 + at * 22} ${450 - at * 9}c70-50 130 40 ${180 - at * 10} ${at * 8 - 12}`, at % 2 ? '#ffe6a6' : '#f7cf7c', 11)).join('') +
  oval(500, 418, 60, 38, '#fffdf7') + oval(500, 420, 27, 20, pen.ball('#ffab2e')) + [[290, 470], [352, 486]].map(([x, y]) => oval(x!, y!, 54, 25, '#a85336') + oval(x!, y! - 4, 46, 19, '#d98c66')).join('') + herb(420, 490, -10) + herb(240, 420, 20) + herb(400, 390, 10) + stroke('M190 530c60 70 360 70 420 0', '#ffffff', 9, 'opacity=".5"')

const barbecue: Drawing = pen => {
  // The rotation pivots on (400, 0) before the shift by y, so each skewer turns around its own
  // point at (400, y). The remainder of at by 3 picks the colours, giving brown, green, orange,
  // brown, green.
  const skewer = (y: number) => group(`translate(0 ${y}) rotate(-12 400 0)`, stroke('M130 0h560', '#c99a62', 10), ...[220, 300, 380, 460, 540].map((x, at) => rect(x - 34, -34, 70, 68, 20, pen.down(...(at % 3 === 1 ? ['#8fd06c', '#4d9a3f'] : at % 3 === 2 ? ['#ffbe55', '#d9822b'] : ['#d98052', '#8a3d22'])) + '' ) + stroke(`M${x - 16}-20v38M${x + 6}-20v38`, '#5a2416', 6, 'opacity=".5"')))
  // Skewers are painted from the top of the picture down, so a nearer one overlaps the one behind
  // it, and the steam lies over them all.
  return table(pen) + path('M110 500h580l-50 120q-10 30-44 30H204q-34 0-44-30z', pen.tube('#4a5062')) + oval(400, 500, 290, 60, '#2a2e3c') + [[250, 500], [330, 520], [420, 505], [510, 518], [580, 498]].map(([x, y]) => oval(x!, y!, 40, 18, pen.glow('#ffd76a', '#ff6a2b', '#a32a12'))).join('') + stroke('M120 500h560M140 476h520M140 524h520', '#aab2c1', 7) +
    skewer(300) + skewer(390) + skewer(478) + steam(430, 200)
}

/**
 * Odd strawberries sit 22 lower, and their leaves use the same offset to stay attached: a berry
 * based at y 388 has its top at 326, one based at 410 has it at 348. Each flame ends at y 204, 6
 * above its candle.
 */
const cake: Drawing = (pen, { main, accent }) => table(pen) + oval(400, 624, 290, 44, pen.tube('#ffffff')) +
  path('M200 440v150c0 54 400 54 400 0V440z', pen.tube('#f3cf9d')) + stroke('M200 520c0 54 400 54 400 0', '#ffffff', 20) + path('M200 420c0-60 400-60 400 0v50c-10 50-44 40-50 0-10 60-60 60-66 14-10 50-60 50-70 0-10 50-64 50-70-4-10 46-56 40-62 0-10 40-62 40-82-20z', pen.tube(lighter(main, 0.5))) + oval(400, 412, 200, 52, lighter(main, 0.72)) +
  [260, 330, 400, 470, 540].map((x, at) => path(`M${x} ${388 + at % 2 * 22}c-44-30-30-60 0-62 30 2 44 32 0 62z`, pen.ball('#e8404f')) + herb(x - 10, 326 + at % 2 * 22, -10)).join('') +
  [350, 450].map(x => rect(x - 8, 210, 16, 110, 6, pen.tube(accent)) + path(`M${x} 150c24 30 16 54 0 54s-24-24 0-54z`, pen.down('#ffe68a', '#ff9a3a'))).join('')

/**
 * The 14 teeth are 32 apart, from y 166 to 598, inside the comb's back of 130 to 650, and share
 * its group so that they tilt with it. The scissors' screw comes last to cover the point where
 * blades and handles meet.
 */
const haircut: Drawing = (pen, { main, accent }) => shadow(pen, 400, 670, 260) + group('rotate(-24 330 400)', rect(262, 130, 120, 520, 26, pen.face(main)), ...[...Array(14).keys()].map(at => rect(330, 166 + at * 32, 66, 16, 4, lighter(main, 0.78)))) +
  group('translate(500 380) rotate(26)', path('M-14-250c30 40 30 210 14 300l-30-8z', pen.across('#ffffff', '#9da6b6')), path('M14-250c-30 40-30 210-14 300l30-8z', pen.across('#cfd6e1', '#7f8898'), 'transform="rotate(-24 0 20)"'), disc(-46, 130, 52, 'none', `stroke="${accent}" stroke-width="25"`), disc(64, 122, 52, 'none', `stroke="${accent}" stroke-width="25"`), stroke('M-8 40l-22 44M8 40l30 40', accent, 24), disc(0, 26, 11, '#5b6273'))

/**
 * The stones are stacked from the bottom up, each smaller than the one before. Their rows mix
 * numbers with a colour string, hence the casts. The petals all turn around their common base
 * (400, 446), and the yellow disc painted afterwards hides where they meet.
 */
const massage: Drawing = (pen, { main }) => shadow(pen, 400, 656, 320) + [[400, 610, 190, 46, '#6f7787'], [396, 540, 150, 40, '#8e96a5'], [404, 478, 112, 34, '#aeb5c1']].map(([x, y, rx, ry, colour]) => oval(x as number, y as number, rx as number, ry as number, pen.ball(colour as string))).join('') +
  [-60, -30, 0, 30, 60].map(turn => path('M400 446c-50-50-40-120 0-160 40 40 50 110 0 160z', pen.down(lighter('#f08fb0', 0.5), '#e8759c'), `transform="rotate(${turn} 400 446)" opacity=".94"`)).join('') + disc(400, 436, 15, '#ffd46b') +
  path('M560 560h130v60q0 34-34 34h-62q-34 0-34-34z', pen.tube(lighter(main, 0.4))) + oval(625, 560, 65, 16, '#fff7e6') + path('M625 488c22 34 16 60 0 60s-22-26 0-60z', pen.down('#ffe68a', '#ff9a3a')) + rect(116, 560, 160, 94, 44, pen.tube('#ffffff')) + stroke('M150 580c50-14 90 10 90 40s-60 30-62 4', '#d5dbe5', 7)

/**
 * The bucket is painted after the popcorn to hide the lower pieces. The ticket's notches are arcs
 * of radius 26 with sweep 0, which bend inwards; the side adds up as 44 + 52 + 44 = 140, the
 * ticket's height.
 */
const cinema: Drawing = (pen, { accent }) => shadow(pen, 400, 656, 300) + [[250, 300], [300, 250], [360, 276], [420, 240], [330, 320], [400, 306], [456, 290], [216, 340], [270, 350], [480, 344], [440, 350], [380, 350]].map(([x, y]) => disc(x!, y!, 43, pen.ball('#ffe3a0')) + disc(x! + 14, y! + 8, 13, '#f6c460', 'opacity=".5"')).join('') +
  path('M176 360h348l-40 290H216z', '#ffffff') + [0, 2, 4].map(at => path(`M${176 + at * 58} 360h58l${at < 2 ? 14 : at > 2 ? -28 : -8} 290h-45z`, '#e8483f')).join('') + disc(350, 500, 62, '#fff4d9') + text('影', 350, 526, 70, '#e8483f', `${centred} ${bold}`) + path('M176 360h60l14 290h-34z', '#1c1930', 'opacity=".1"') +
  group('translate(590 470) rotate(16)', path('M-110-70h220v44a26 26 0 0 0 0 52v44h-220V26a26 26 0 0 0 0-52z', pen.face(accent)), stroke('M-56-52V52', '#ffffff', 5, 'stroke-dasharray="10 10"'), path('M20-34l10 22 24 3-18 16 5 24-21-12-21 12 5-24-18-16 24-3z', '#ffffff')) +
  group('translate(560 600) rotate(-10)', rect(-90, -36, 180, 86, 12, '#343a4a'), ...[-70, -20, 30].map(x => path(`M${x}-36h26l-20 26h-26z`, '#ffffff')))

/**
 * A blank card centred on the origin, 480 by 300, so whatever is printed on it must stay within
 * ±240 and ±150. The outline is inset by 2, which keeps its 3-wide stroke inside the edge.
 */
const plastic = (pen: Pen, colour: string) => rect(-240, -150, 480, 300, 32, pen.slant(lighter(colour, 0.25), colour, darker(colour, 0.3))) + disc(190, -120, 190, '#ffffff', 'opacity=".1"') + disc(230, 60, 180, '#ffffff', 'opacity=".08"') + rect(-238, -148, 476, 296, 30, 'none', 'stroke="#fff" stroke-opacity=".35" stroke-width="3"')
const chip = (pen: Pen) => rect(-196, -46, 78, 60, 12, pen.slant('#fff0c4', '#d6a755')) + stroke('M-196-16h26M-144-16h26M-170-46v60M-144-46v60', '#a97a32', 3)

/**
 * Returns a drawing with the wording bound in. Nothing here fits text to the card; drawPicture
 * cuts both strings to five characters first. The signal bars share a baseline because y falls as
 * height grows: 90 + 22 = 112 for the first, 24 + 88 = 112 for the last.
 */
export const simCard = (plan: string, data: string): Drawing => (pen, { main, accent }) => shadow(pen, 400, 640, 300) + group('translate(430 330) rotate(12)', plastic(pen, accent)) +
  group('translate(386 440) rotate(-8)', plastic(pen, main), chip(pen), text(plan, -196, -84, 46, '#ffffff', bold), text('5G', 210, -84, 56, '#ffffff', `${bold} text-anchor="end"`), text(data, -196, 110, 78, '#ffffff', bold), ...[0, 1, 2, 3].map(at => rect(110 + at * 26, 90 - at * 22, 17, 22 + at * 22, 5, '#ffffff')))

/**
 * The lighter card goes first to peep out behind the front one. The two discs are 40 apart with
 * radius 34, so they overlap, and the second, at 60% opacity, lets the first show through.
 */
const creditCard: Drawing = (pen, { main, accent }) => shadow(pen, 400, 640, 300) + group('translate(430 330) rotate(14)', plastic(pen, lighter(main, 0.35))) +
  group('translate(386 440) rotate(-8)', plastic(pen, darker(main, 0.25)), chip(pen), text('VELA BANK', -196, -86, 36, '#ffffff', `${bold} letter-spacing="3"`), text('6228 **** **** 2026', -196, 66, 36, '#ffffff', 'letter-spacing="1"'), text('VALID 12/30', -196, 114, 22, '#ffffff', 'opacity=".8"'), disc(150, 100, 34, accent), disc(190, 100, 34, '#ffffff', 'opacity=".6"'))

/**
 * The ribbons cross at (-108, -8), the middle of the upright band (-130 to -86) and of the level
 * one (-30 to 14). The bow's loops start there and the knot covers it, so move all of them
 * together.
 */
const giftCard: Drawing = (pen, { main, accent }) => shadow(pen, 400, 640, 300) + group('translate(400 420) rotate(-7)', plastic(pen, main), rect(-130, -150, 44, 300, 0, pen.across(lighter(accent, 0.4), accent)), rect(-240, -30, 480, 44, 0, pen.down(lighter(accent, 0.4), accent)),
  path('M-108-8c-90-110-150-10-10 6-20 30-40 60-60 70M-108-8c90-110 150-10 10 6 20 30 40 60 60 70', 'none', `stroke="${lighter(accent, 0.3)}" stroke-width="24" stroke-linejoin="round"`), disc(-108, -8, 22, accent), text('礼品卡', 210, -74, 54, '#ffffff', `${bold} text-anchor="end"`), text('GIFT', 210, 108, 74, '#ffffff', `${bold} text-anchor="end"`))

export const local = { hotpot, milkTea, noodles, barbecue, cake, haircut, massage, cinema }
/**
 * simCard runs once here, at load, with default wording. For a custom card drawPicture keeps the
 * kind phoneCard for the tint and background but passes its own simCard drawing.
 */
export const cards = { phoneCard: simCard('手机卡', '大流量'), creditCard, giftCard }
