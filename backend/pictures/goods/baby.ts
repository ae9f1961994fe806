/*
 * Draws nursery goods as SVG markup strings, layering shapes from back to front over a ground
 * shadow. Parts that repeat come from small helpers that take a position, while the colour scheme
 * tints chosen parts and the remaining colours are fixed. Nothing is kept between calls, so a
 * picture depends on its pen and scheme alone.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, rect, shadow, stroke, text, type Pen } from '../paint'
import type { Drawing } from './shelf'

/**
 * The scale is printed after the milk so that it stays readable. Labels count down as y grows: 240
 * - at * 60 gives 240 at y = 400, then 180, 120 and 60 at y = 550. The milk surface at y = 430
 * therefore reads a little above 200.
 */
const babyBottle: Drawing = (pen, { main, accent }) => shadow(pen, 400, 656, 190) +
  path('M372 236c0-20-14-40-8-66 8-40 64-40 72 0 6 26-8 46-8 66z', pen.tube('#f6d3ae')) + path('M314 240q86-30 172 0l14 70H300z', pen.tube(main)) +
  rect(298, 312, 204, 340, 66, pen.across('#dfe8f1', '#ffffff', '#f3f7fb', '#cfdbe8')) + path('M304 430h192v160q0 56-56 56h-80q-56 0-56-56z', pen.across('#f3e6d4', '#fffdf8', '#f0e0ca')) +
  [400, 450, 500, 550].map((y, at) => stroke(`M462 ${y}h26`, main, 5) + text(`${240 - at * 60}`, 452, y + 7, 19, main, 'text-anchor="end"')).join('') +
  stroke('M546 380c70 10 70 170 0 190M254 380c-70 10-70 170 0 190', accent, 26) + rect(270, 356, 260, 34, 17, pen.tube(accent)) +
  disc(366, 510, 24, lighter(main, 0.4)) + disc(348, 488, 10, lighter(main, 0.4)) + disc(384, 488, 10, lighter(main, 0.4)) + disc(358, 508, 3, '#3a3340') + disc(374, 508, 3, '#3a3340') + stroke('M322 350v230', '#ffffff', 11, 'opacity=".8"')

/**
 * Only the bow follows the scheme; the fur and face keep fixed colours.
 */
const bear: Drawing = (pen, { main, accent }) => {
  const fur = '#c98f5e'
  // Arms precede the body and the body precedes the head, so each joint is hidden by the next
  // shape. Left and right parts mirror about x = 400 (306 and 494), except the eye glints, which
  // both sit 4 to the right of their pupil as if lit from one side.
  return shadow(pen, 400, 660, 240) + disc(306, 206, 50, pen.ball(fur)) + disc(494, 206, 50, pen.ball(fur)) + disc(306, 208, 26, '#f3d5b3') + disc(494, 208, 26, '#f3d5b3') +
    oval(270, 470, 46, 92, pen.ball(fur), 'transform="rotate(34 270 470)"') + oval(530, 470, 46, 92, pen.ball(fur), 'transform="rotate(-34 530 470)"') +
    oval(400, 520, 138, 142, pen.ball(fur)) + oval(400, 540, 88, 98, '#f3d5b3') + oval(292, 612, 66, 56, pen.ball(fur)) + oval(508, 612, 66, 56, pen.ball(fur)) + oval(286, 618, 36, 32, '#f3d5b3') + oval(514, 618, 36, 32, '#f3d5b3') +
    oval(400, 290, 142, 124, pen.ball(fur)) + oval(400, 334, 62, 48, '#fbe6cd') + oval(400, 314, 20, 14, '#4a3230') + stroke('M400 326v16M378 344q22 20 44 0', '#4a3230', 6) +
    disc(344, 280, 13, '#3a2826') + disc(456, 280, 13, '#3a2826') + disc(348, 275, 4, '#fff') + disc(460, 275, 4, '#fff') + oval(312, 322, 22, 13, '#ff9a86', 'opacity=".5"') + oval(488, 322, 22, 13, '#ff9a86', 'opacity=".5"') +
    path('M400 424c-50-44-96-30-96 4s50 40 96 6c46 34 96 28 96-6s-46-48-96-4z', pen.down(lighter(main, 0.2), main)) + disc(400, 429, 18, accent)
}

/**
 * The origin is the top left corner of the 158 wide front face, not of the whole cube: the paler
 * top and darker side reach 44 further right and 34 further up. A cube at (206, 492) thus extends
 * to x = 408 and y = 458.
 */
const cube = (pen: Pen, x: number, y: number, colour: string, mark: string) => group(`translate(${x} ${y})`,
  path('M0 0l44-34h158l-44 34z', lighter(colour, 0.45)), path('M158 0l44-34v154l-44 38z', darker(colour, 0.25)), rect(0, 0, 158, 158, 10, pen.face(colour)), rect(16, 16, 126, 126, 10, '#ffffff', 'opacity=".28"'),
  text(mark, 79, 116, 100, '#ffffff', `${centred} ${bold}`))

/**
 * The upper cube must follow the lower two, because its base at y = 482 overlaps their top faces,
 * which run from 458 to 492. Block A is a fixed blue, so a main colour of exactly '#489bdb',
 * nearly the same shade, is swapped for pink on B. The match is on the string, so the same colour
 * written in capitals would not be swapped.
 */
const blocks: Drawing = (pen, { main, accent }) => shadow(pen, 410, 654, 330) +
  cube(pen, 206, 492, '#4a9bdb', 'A') + cube(pen, 420, 492, main === '#489bdb' ? '#e4869e' : main, 'B') + cube(pen, 306, 324, accent, 'C') +
  path('M310 290l88-130 92 130z', pen.face('#e8604f')) + disc(170, 606, 46, pen.ball('#6cb778')) + path('M126 596q44-26 88 0', 'none', 'stroke="#fff" stroke-width="9" opacity=".7"')

const stroller: Drawing = (pen, { main, accent }) => {
  // Spokes reach 30 from the hub in all eight directions; the diagonals use 21 because 30 times
  // the cosine of 45 degrees is about 21. The height is fixed at 612, so only x can vary.
  const wheel = (x: number) => disc(x, 612, 52, '#343a4a') + disc(x, 612, 37, '#f2f4f8') + stroke(`M${x - 30} 612h60M${x} 582v60M${x - 21} 591l42 42M${x + 21} 591l-42 42`, '#b7bfcd', 5) + disc(x, 612, 12, accent)
  // The frame tubes start at (276, 612) and (524, 612), the same x values passed to wheel, so move
  // both together. Wheels come last to cover the tube ends.
  return shadow(pen, 400, 666, 270) + stroke('M276 612L500 420M524 612L290 440M500 420L610 236h54', '#a4acbc', 18) + stroke('M620 234h56', '#343a4a', 28) +
    path('M204 372h372c0 92-70 136-186 136s-186-44-186-136z', pen.face(main)) + path('M204 372C196 250 290 160 400 160v212z', pen.face(lighter(main, 0.22))) + stroke('M400 166L252 214M400 166L212 290M400 372V166', darker(main, 0.25), 6, 'opacity=".5"') +
    rect(196, 356, 392, 32, 16, pen.down(lighter(accent, 0.3), accent)) + path('M420 360c20-60 110-60 120 0z', '#fff5ea') + stroke('M250 450q140 50 280 0', '#ffffff', 6, 'opacity=".5"') + wheel(276) + wheel(524)
}

export const baby = { babyBottle, bear, blocks, stroller }
