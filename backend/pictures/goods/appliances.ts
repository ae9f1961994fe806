/*
 * Builds household appliance pictures as strings of SVG markup, each from a pen that supplies the
 * shaded fills and a scheme of two colours. A drawing is one long concatenation that starts with
 * the ground shadow, and since SVG paints in document order, whatever comes later covers what came
 * before. The functions share no state and are collected by name in the exported object. Moving a
 * piece within a chain changes what hides what, even when its coordinates stay the same.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, rect, shadow, stroke, text } from '../paint'
import type { Drawing } from './shelf'

/**
 * Outlines mirror about x = 400, so the shell's 216 and 584 add up to 800; widen both sides
 * together. In the row of dots the index picks the fill: index 0 is falsy and takes the accent,
 * the other three stay grey.
 */
const airFryer: Drawing = (pen, { main: shell, accent }) => {
  return shadow(pen, 400, 656, 260) + path('M216 300c0-180 368-180 368 0l14 290q2 62-60 62H262q-62 0-60-62z', pen.tube(shell)) + path('M290 196q110-34 220 0l14 96H276z', '#1f2330') +
    text('180°', 400, 262, 46, '#ffffff', `${centred} ${bold}`) + [340, 380, 420, 460].map((x, at) => disc(x, 280, 5, at ? '#7b8295' : accent)).join('') +
    path('M210 366h380l8 220q0 30-30 30H232q-30 0-30-30z', pen.tube(darker(shell, 0.08))) + stroke('M210 366h380', darker(shell, 0.35), 5) + rect(364, 420, 72, 180, 34, pen.tube('#343a4a')) + rect(386, 440, 28, 50, 14, pen.down('#ffffff', '#aeb5c3')) +
    stroke('M246 400l-8 170', '#ffffff', 13, 'opacity=".55"')
}

/**
 * SVG applies a transform list from right to left, so the upright wand is turned 24 degrees about
 * (420, 400) first and shifted by (40, 10) afterwards. That brings its lower end to about x = 364,
 * over the middle of the floor head, which spans 146 to 444 before its own shift of 70 and so
 * centres on 365. Change one transform and the other must follow.
 */
const vacuum: Drawing = (pen, { main, accent }) => shadow(pen, 400, 660, 300) + group('translate(40 10) rotate(24 420 400)',
  rect(404, 300, 26, 330, 12, pen.tube('#c4cbd7')), rect(376, 130, 86, 190, 38, pen.tube(main)), rect(352, 250, 132, 110, 40, pen.tube('#dfe4ec')), rect(366, 264, 104, 82, 30, pen.tube(lighter(main, 0.4)), 'opacity=".7"'),
  path('M462 160c70 0 80 110 10 130v-26c34-18 28-78-10-78z', pen.tube('#343a4a')), disc(419, 132, 40, pen.ball('#343a4a')), disc(419, 132, 22, accent)) +
  group('translate(70 0)', path('M170 600h250q24 0 24 24v30H146v-30q0-24 24-24z', pen.tube(main)), rect(146, 640, 298, 18, 8, '#343a4a'), ...[180, 250, 320, 390].map(x => disc(x, 622, 6, '#fff7d8')))

/**
 * The tilted handle comes first so that the barrel, reaching down to y = 396, hides its top end.
 */
const hairDryer: Drawing = (pen, { main, accent }) => shadow(pen, 400, 656, 210) +
  group('rotate(10 400 470)', rect(362, 350, 86, 290, 38, pen.tube(main)), rect(392, 420, 26, 66, 13, '#ffffff', 'opacity=".9"'), disc(405, 442, 9, accent), stroke('M405 640v30', '#343a4a', 18)) +
  rect(230, 220, 330, 176, 80, pen.down(lighter(main, 0.6), main, darker(main, 0.3))) + rect(530, 236, 92, 144, 18, pen.down('#ffffff', '#aeb5c3', '#6d7484')) + oval(622, 308, 20, 72, '#2a2e3c') +
  oval(256, 308, 26, 76, pen.down(accent, darker(accent, 0.25))) + oval(252, 308, 13, 50, '#2a2e3c') + stroke('M310 250h180', '#ffffff', 13, 'opacity=".6"') + stroke('M660 270q24 12 48 0M664 308q28 12 60 0M660 346q24 12 48 0', '#ffffff', 9, 'opacity=".9"')

const riceCooker: Drawing = (pen, { main, accent }) => shadow(pen, 400, 656, 280) + stroke('M300 250c0-80 200-80 200 0', '#8b93a4', 16) +
  path('M180 340c0-130 440-130 440 0v220q0 92-92 92H272q-92 0-92-92z', pen.tube(lighter(main, 0.62))) + path('M180 350c0-140 440-140 440 0-80 34-360 34-440 0z', pen.tube(lighter(main, 0.25))) + rect(350, 226, 100, 22, 11, '#343a4a') +
  rect(286, 420, 228, 150, 34, '#1f2330') + text('35:00', 400, 490, 52, '#ffffff', `${centred} ${bold}`) + disc(340, 534, 15, accent) + disc(400, 534, 15, '#555d70') + disc(460, 534, 15, '#555d70') + stroke('M210 400v150', '#ffffff', 15, 'opacity=".7"') +
  stroke('M560 220c-20-30 20-44 0-80M590 240c-20-30 20-44 0-80', '#ffffff', 10, 'opacity=".8"')

/**
 * Three blades at 120 degree steps and 18 wires at 20 degree steps each fill a full turn around
 * (400, 324). A wire runs from radius 40 to 196: the hub of radius 44 covers the inner end, and
 * the outer end meets the 15 wide ring, whose inner edge lies at 204 - 7.5. The rings have no
 * fill, which keeps the blades visible through them.
 */
const fan: Drawing = (pen, { main, accent }) => shadow(pen, 400, 660, 190) + oval(400, 640, 124, 26, pen.tube(lighter(main, 0.4))) + rect(382, 480, 36, 156, 12, pen.tube(lighter(main, 0.55))) +
  disc(400, 324, 204, '#ffffff', 'opacity=".55"') + [0, 120, 240].map(turn => path('M400 324c-34-70 10-176 90-166 40 40 0 140-90 166z', pen.slant(lighter(main, 0.45), main), `transform="rotate(${turn} 400 324)" opacity=".92"`)).join('') +
  [...Array(18).keys()].map(at => stroke('M400 284V128', '#ffffff', 4, `opacity=".8" transform="rotate(${at * 20} 400 324)"`)).join('') + disc(400, 324, 204, 'none', `stroke="${lighter(main, 0.35)}" stroke-width="15"`) + disc(400, 324, 130, 'none', 'stroke="#fff" stroke-width="4"') +
  disc(400, 324, 44, pen.ball(lighter(main, 0.5))) + disc(400, 324, 16, accent) + disc(400, 640, 9, accent)

export const appliances = { airFryer, vacuum, hairDryer, riceCooker, fan }
