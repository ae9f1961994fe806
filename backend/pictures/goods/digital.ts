/*
 * Produces pictures of electronic devices as SVG markup strings, building casings, screens and
 * controls from back to front. Paired or repeated parts come from helpers or short index loops,
 * with mirroring done by a negative horizontal scale. Screen contents are not clipped, so their
 * paths have to trace the screen's own edges and corners. Each call is independent, and the
 * exported object gathers the drawings under their names.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, rect, shadow, stroke, text, type Pen } from '../paint'
import type { Drawing } from './shelf'

/**
 * Drawn for one side around its own origin, with the tip pointing right; the caller mirrors it to
 * get the other side.
 */
const earbud = (pen: Pen, shell: string) =>
  rect(-17, -10, 34, 130, 17, pen.tube(shell)) + disc(8, -22, 46, pen.ball(shell)) +
  oval(34, -30, 18, 27, pen.ball('#4a5062'), 'transform="rotate(-18 34 -30)"') + rect(-5, 8, 10, 30, 5, '#2f3545')

const earbuds: Drawing = (pen, { main: shell }) => {
  // Both buds come before the front of the case. At scale 1.1 their stems reach y = 320 + 120 *
  // 1.1 = 452, while the case starts at 384, so the lower part is hidden and they look seated. The
  // scale of -1.1 on x alone flips the left bud, and the offsets 322 and 478 are symmetrical about
  // 400.
  return shadow(pen, 400, 656, 270) +
    rect(218, 196, 364, 200, 92, pen.down(lighter(shell, 0.6), darker(shell, 0.08))) +
    rect(240, 216, 320, 176, 78, pen.down(darker(shell, 0.3), darker(shell, 0.12))) +
    group('translate(322 320) scale(-1.1 1.1)', earbud(pen, shell)) + group('translate(478 320) scale(1.1)', earbud(pen, shell)) +
    path('M210 410q0-26 26-26h328q26 0 26 26v102q0 142-142 142h-96q-142 0-142-142z', pen.tube(shell)) +
    path('M210 410q0-26 26-26h328q26 0 26 26v8H210z', '#ffffff', 'opacity=".75"') +
    path('M240 440q-4 120 60 166', 'none', 'stroke="#fff" stroke-width="14" stroke-linecap="round" opacity=".75"') +
    disc(400, 470, 9, pen.ball('#4fd08b')) + text('AERO', 400, 560, 26, darker(shell, 0.35), `${centred} letter-spacing="8"`)
}

const headphones: Drawing = (pen, { main, accent }) => {
  // Pass only -1 or 1: side sets both the position (x = 220 or 580) and the horizontal scale, so
  // any other size would also stretch the cup. With -1 the outer details flip to face left.
  const cup = (side: number) => group(`translate(${400 + side * 180} 470) scale(${side} 1)`,
    rect(-62, -120, 76, 240, 38, pen.tube('#373c4c')), rect(-14, -128, 92, 256, 46, pen.tube(main)),
    oval(44, 0, 26, 88, pen.down(lighter(main, 0.45), main)), oval(46, 0, 15, 62, pen.down(accent, darker(accent, 0.15))))
  // Cups go last to cover the ends of the headband at (210, 420) and (590, 420). The band itself
  // is a dark 46 wide stroke under a 34 wide one shifted 8 up, which leaves more of the dark edge
  // showing below.
  return shadow(pen, 400, 640, 290) +
    stroke('M210 420C190 110 610 110 590 420', darker(main, 0.25), 46) + stroke('M210 412C190 104 610 104 590 412', main, 34) +
    stroke('M222 330C250 140 480 130 548 250', lighter(main, 0.6), 8, 'opacity=".8"') +
    stroke('M262 262C300 176 500 176 538 262', darker(main, 0.45), 22) +
    rect(196, 330, 28, 90, 14, pen.tube('#d5d9e2')) + rect(576, 330, 28, 90, 14, pen.tube('#d5d9e2')) + cup(-1) + cup(1)
}

/**
 * The phone seen from behind is painted first and partly covered by the one facing forward.
 * Wallpaper shapes end in the screen's own corner radius of 33 and its bottom edge, 155 + 480 =
 * 635; change the screen rectangle and they would spill out or fall short.
 */
const phone: Drawing = (pen, { main, accent }) => shadow(pen, 420, 656, 250) +
  group('rotate(9 500 420)', rect(400, 150, 236, 490, 44, pen.face(main)), rect(404, 154, 228, 482, 40, 'none', 'stroke="#fff" stroke-opacity=".5" stroke-width="3"'),
    rect(518, 172, 98, 150, 34, pen.face(lighter(main, 0.25))), ...[212, 282].map(y => disc(567, y, 30, '#dfe3ea') + disc(567, y, 26, pen.ball('#2c3143')) + disc(560, y - 8, 7, '#9fb4ff')),
    disc(600, 247, 6, '#fff6d8')) +
  group('rotate(-5 320 420)', rect(186, 140, 250, 510, 46, pen.tube('#9ba2b2')), rect(193, 147, 236, 496, 40, '#12141d'),
    rect(201, 155, 220, 480, 33, pen.slant(lighter(main, 0.5), main, accent)),
    path('M201 470c70-70 140 20 220-70v202q0 33-33 33H234q-33 0-33-33z', pen.down(lighter(accent, 0.35), accent), 'opacity=".85"'),
    path('M201 550c80-50 120 40 220-30v82q0 33-33 33H234q-33 0-33-33z', darker(main, 0.25), 'opacity=".55"'),
    rect(276, 168, 70, 20, 10, '#12141d'), text('9:41', 311, 268, 62, '#ffffff', `${centred} font-weight="300"`),
    path('M201 188q0-33 33-33h92L201 440z', '#ffffff', 'opacity=".16"'))

/**
 * Both hill outlines must cross the screen exactly, since nothing clips them. Their horizontal
 * steps add up to its width of 532: 130 + 100 + 70 + 232 for the back range and 190 + 130 + 80 +
 * 132 for the front. Each then ends at 588, the bottom of the screen, with its corner radius of
 * 16.
 */
const tablet: Drawing = (pen, { main, accent }) => shadow(pen, 400, 640, 330) +
  group('rotate(-4 400 400)', rect(110, 186, 580, 426, 36, pen.down('#d9dde6', '#9299a9')), rect(116, 190, 568, 416, 32, '#151823'),
    rect(134, 208, 532, 380, 16, pen.slant(lighter(main, 0.65), lighter(main, 0.15), main)),
    disc(510, 320, 62, pen.down(lighter(accent, 0.6), accent)),
    path('M134 470l130-130 100 96 70-60 232 150v46q0 16-16 16H150q-16 0-16-16z', darker(main, 0.18)),
    path('M134 540l190-100 130 90 80-40 132 50v32q0 16-16 16H150q-16 0-16-16z', darker(main, 0.42)),
    path('M134 224q0-16 16-16h250L134 500z', '#ffffff', 'opacity=".14"')) +
  group('rotate(-24 600 560)', rect(420, 614, 330, 20, 10, pen.down('#ffffff', '#c6ccd8')), path('M420 614l-34 10 34 10z', '#8d94a4'))

/**
 * Each progress arc starts at the top of its grey track, at 394 - 106 = 288 and 394 - 82 = 312,
 * and runs clockwise. The outer one covers about 240 degrees and needs the large arc flag set to
 * 1; the inner covers about 139 and uses 0. An arc moved across 180 degrees needs its flag
 * switched, or SVG draws the other way of joining the points.
 */
const watch: Drawing = (pen, { main, accent }) => shadow(pen, 400, 690, 190) +
  path('M308 300l22-190q4-30 34-30h72q30 0 34 30l22 190zM308 480l22 170q4 34 34 34h72q30 0 34-34l22-170z', pen.tube(main)) +
  [120, 150, 180].map(y => oval(400, y, 9, 6, darker(main, 0.4))).join('') +
  rect(556, 350, 22, 60, 10, pen.down('#eceef3', '#8e95a5')) + rect(238, 232, 324, 324, 92, pen.slant('#ffffff', '#b5bbc8', '#7c8394')) +
  rect(254, 248, 292, 292, 78, '#0e1018') +
  disc(400, 394, 106, 'none', `stroke="#2a2e3d" stroke-width="17"`) +
  stroke('M400 288a106 106 0 1 1-92 158', accent, 17) + disc(400, 394, 82, 'none', 'stroke="#2a2e3d" stroke-width="15"') +
  stroke('M400 312a82 82 0 0 1 54 144', lighter(main, 0.25), 15) + text('10:09', 400, 412, 52, '#ffffff', `${centred} ${bold}`) +
  path('M254 326q0-78 78-78h120L254 450z', '#ffffff', 'opacity=".12"')

/**
 * The sine makes the grille lines start along the curved upper edge of the front panel. The first
 * starts near y = 330, the middle one (at = 6) near 352 and the last near 332, while the panel
 * edge dips to about 352 at its centre.
 */
const speaker: Drawing = (pen, { main, accent }) => shadow(pen, 400, 656, 240) +
  path('M236 250v340c0 78 328 78 328 0V250z', pen.tube(main)) +
  path('M236 300v246c0 78 328 78 328 0V300c0 70-328 70-328 0z', pen.tube(darker(main, 0.2))) +
  [...Array(13).keys()].map(at => stroke(`M${258 + at * 23.6} ${326 + 26 * Math.sin((at + 0.6) * 0.23)}v246`, lighter(main, 0.2), 3, 'opacity=".35" stroke-dasharray="3 9"')).join('') +
  oval(400, 250, 164, 52, pen.slant(lighter(main, 0.6), main)) + oval(400, 250, 132, 38, '#242838') +
  oval(400, 250, 132, 38, 'none', `stroke="${accent}" stroke-width="7"`) + stroke('M382 250h36M400 238v24', '#ffffff', 6) +
  stroke('M574 470c54 26 70 92 20 150', darker(accent, 0.1), 13) + disc(400, 480, 24, pen.ball(accent))

const keyboard: Drawing = (pen, { main, accent }) => {
  // The darker base sits 6 lower and 3 wider on each side than the cap, giving the key its depth.
  // A key fills 58 units of height from y, which equals the row spacing used below, so taller keys
  // would run into the next row.
  const key = (x: number, y: number, width: number, colour: string) =>
    rect(x, y + 6, width, 52, 10, darker(colour, 0.24)) + rect(x + 3, y, width - 6, 46, 9, colour)
  // The order of the tests matters: the first key would also satisfy the multiple of 7 rule, but
  // takes the accent, and the last column takes main before that rule is reached. Elsewhere a key
  // is tinted when at + row is 0 modulo 7, as with at = 6 in row 1, which makes a diagonal.
  const rows = [0, 1, 2, 3].flatMap(row => [...Array(10).keys()].map(at =>
    key(124 + at * 56, 330 + row * 58, 52, at === 0 && row === 0 ? accent : at === 9 ? main : (at + row) % 7 ? '#fbfbfd' : lighter(main, 0.62))))
  // The bottom row sits at 330 + 4 * 58 = 562, and its widths with gaps of 4 end at 626 + 54 =
  // 680, level with the rows above. The keys must follow the three plates or they would be
  // covered.
  return shadow(pen, 400, 640, 390, 44) + group('rotate(-7 400 460)',
    rect(92, 306, 620, 336, 36, darker(main, 0.32)), rect(92, 294, 620, 330, 36, pen.down(lighter(main, 0.5), lighter(main, 0.18))), rect(110, 314, 584, 296, 20, darker(main, 0.5)),
    ...rows, key(124, 562, 80, main), key(208, 562, 330, '#fbfbfd'), key(542, 562, 80, lighter(main, 0.62)), key(626, 562, 54, accent)) +
    group('translate(560 160)', rect(0, 0, 96, 120, 48, pen.tube('#f5f6f9')), rect(43, 18, 10, 30, 5, main))
}

/**
 * The lens is a stack of discs from radius 172 down to 56, largest first, because a larger disc
 * painted later would hide the smaller ones. The coloured band has square corners, which works
 * because y 340 to 538 lies within the straight part of the body's sides, between its rounded
 * corners.
 */
const camera: Drawing = (pen, { main, accent }) => shadow(pen, 400, 640, 310) +
  path('M300 250l30-62q6-12 20-12h110q14 0 20 12l30 62z', pen.tube('#3a4052')) + rect(170, 226, 76, 40, 12, pen.tube('#c8ced9')) + rect(560, 232, 60, 30, 10, pen.tube(accent)) +
  rect(124, 248, 552, 380, 52, pen.down('#e9ebf0', '#b4bac7')) + path('M124 340h552v198H124z', pen.tube(main)) +
  disc(400, 440, 172, pen.slant('#ffffff', '#8d94a5')) + disc(400, 440, 158, pen.slant('#50576a', '#1a1d29')) + disc(400, 440, 122, '#0d0f18') +
  disc(400, 440, 104, pen.glow('#7086e8', '#2c3778', '#11142b')) + disc(400, 440, 56, pen.glow('#0a0c18', '#1b2252')) +
  oval(362, 392, 34, 22, '#ffffff', 'opacity=".75" transform="rotate(-36 362 392)"') + disc(446, 492, 11, '#c7a6ff', 'opacity=".8"') +
  rect(582, 276, 62, 40, 10, pen.slant('#ffffff', '#cfd8ea')) + disc(170, 300, 9, pen.ball('#ff5a4e')) + text('LUMO', 230, 314, 28, '#4b5264', `${bold} letter-spacing="4"`)

export const digital = { earbuds, headphones, phone, tablet, watch, speaker, keyboard, camera }
