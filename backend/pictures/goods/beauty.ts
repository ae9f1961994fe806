/*
 * Composes cosmetics pictures as SVG markup, stacking translucent and opaque layers to suggest
 * glass, liquid and packaging. Product colours come from the scheme, while metal parts take their
 * tone from one shared gold constant. Labels are ordinary text placed over the finished container,
 * so they must stay late in each chain.
 */
import { bold, centred, darker, group, lighter, oval, path, rect, shadow, stroke, text } from '../paint'
import type { Drawing } from './shelf'

/**
 * Changing this recolours the metal in several drawings at once, including the tints derived from
 * it through lighter and darker.
 */
const gold = '#d9ad6c'

/**
 * Glass, liquid and the thin white bar are partly transparent, so their order affects the blended
 * colour as well as what is hidden. The label covers the bar from y = 424 down. The drop is drawn
 * around its own origin, so the translate alone positions it.
 */
const serum: Drawing = (pen, { main }) => shadow(pen, 400, 654, 170) +
  path('M362 190c0-86 76-86 76 0v50h-76z', pen.tube('#3a3f4e')) + rect(340, 232, 120, 66, 10, pen.tube(gold)) +
  path('M300 340q4-40 50-42h100q46 2 50 42v270q0 42-42 42H342q-42 0-42-42z', pen.tube(main), 'opacity=".92"') +
  path('M318 400h164v206q0 28-28 28H346q-28 0-28-28z', pen.across(darker(main, 0.25), lighter(main, 0.1), darker(main, 0.3)), 'opacity=".45"') +
  rect(395, 298, 10, 270, 5, '#ffffff', 'opacity=".55"') + rect(328, 424, 144, 150, 8, '#fffdf8', 'opacity=".95"') +
  text('ÉLAN', 400, 482, 34, '#3b3540', `${centred} ${bold} letter-spacing="5"`) + text('焕亮精华液', 400, 520, 20, '#756d78', centred) + rect(376, 538, 48, 3, 1, gold) +
  stroke('M316 350v250', '#ffffff', 10, 'opacity=".65"') +
  group('translate(560 560)', path('M0-60C30-14 46 8 46 34a46 46 0 0 1-92 0C-46 8-30-14 0-60z', pen.ball(lighter(main, 0.45)), 'opacity=".85"'), oval(-16, 26, 9, 17, '#ffffff', 'opacity=".85"'))

/**
 * The local name red is just the scheme's main colour and can hold any shade.
 */
const lipstick: Drawing = (pen, { main: red }) => {
  // Each section overlaps the one above to avoid a gap: the stick ends at y = 330 under a collar
  // starting at 316, and the collar ends at 446 under a case starting at 430. The second tube is
  // drawn upright, then turned 82 degrees to lie almost flat.
  return shadow(pen, 420, 654, 240) +
    path('M306 330V210q0-40 50-66l26-14q12-4 12 12v188z', pen.tube(red)) + path('M318 208q4-34 74-70-20 70-74 84z', lighter(red, 0.35), 'opacity=".75"') +
    rect(296, 316, 108, 130, 8, pen.tube(gold)) + rect(282, 430, 136, 222, 12, pen.tube('#2f3140')) + rect(282, 430, 136, 14, 6, pen.tube(gold)) + text('V', 350, 560, 46, gold, `${centred} ${bold}`) +
    group('rotate(82 560 590)', rect(500, 440, 130, 240, 14, pen.tube('#2f3140')), rect(500, 648, 130, 16, 6, pen.tube(gold)))
}

/**
 * The inner outline is inset 20 from the bottle on every side (250 against 230, 300 against 280)
 * and needs the fill 'none', or it would paint over the liquid beneath it.
 */
const perfume: Drawing = (pen, { main, accent }) => shadow(pen, 400, 654, 230) +
  rect(346, 140, 108, 112, 14, pen.tube(gold)) + rect(368, 250, 64, 34, 4, pen.tube(lighter(gold, 0.3))) +
  rect(230, 280, 340, 372, 44, pen.slant('#ffffff', lighter(main, 0.55), lighter(main, 0.35))) +
  path('M254 380q74-24 146 0t146 0v214q0 34-34 34H288q-34 0-34-34z', pen.slant(lighter(accent, 0.4), lighter(main, 0.25), main), 'opacity=".85"') +
  rect(396, 284, 8, 300, 4, '#ffffff', 'opacity=".6"') + rect(250, 300, 300, 332, 30, 'none', 'stroke="#fff" stroke-opacity=".8" stroke-width="5"') +
  rect(312, 424, 176, 110, 6, '#fffdf9') + text('NOCTE', 400, 482, 34, '#3b3540', `${centred} letter-spacing="5"`) + text('eau de parfum', 400, 512, 17, '#8b8089', centred) +
  path('M262 320q0-20 20-20h36L262 560z', '#ffffff', 'opacity=".5"')

/**
 * The rim ellipse has radius 204 around x = 400, matching the jar's sides at 196 and 604. The
 * leaning lid is two ellipses, the upper one smaller and moved 16 left, which leaves a crescent of
 * the lower one showing on the right as its thickness.
 */
const cream: Drawing = (pen, { main }) => shadow(pen, 400, 654, 270) +
  path('M196 430v160c0 84 408 84 408 0V430z', pen.tube(lighter(main, 0.42))) + oval(400, 430, 204, 54, pen.tube('#ffffff')) + oval(400, 428, 182, 44, pen.slant('#ffffff', '#f1e7e2')) +
  path('M270 424c30-50 80-20 110-50 24-26 8-52 40-60 4 40 60 40 70 74 60 4 50 40 20 52-60 20-210 20-240-16z', pen.slant('#ffffff', '#fff6f1', '#e9d8d0')) + stroke('M330 420c50 10 110 0 130-30', '#e2cfc6', 7, 'opacity=".7"') +
  rect(300, 520, 200, 76, 6, '#ffffff', 'opacity=".85"') + text('LUMI', 400, 558, 34, '#4a4049', `${centred} ${bold} letter-spacing="7"`) + text('水润修护面霜', 400, 584, 18, '#857983', centred) +
  group('translate(590 480) rotate(18)', oval(0, 0, 74, 158, pen.tube(darker(gold, 0.08))), oval(-16, 0, 68, 152, pen.slant('#fff1d4', gold, darker(gold, 0.16))))

/**
 * The accent sachet leans one way behind, the main one leans the other way in front. Eye and mouth
 * openings are not cut out but painted in lighter(main, 0.3), the tint given to the front sachet,
 * so change those values together.
 */
const mask: Drawing = (pen, { main, accent }) => shadow(pen, 400, 654, 270) +
  group('rotate(11 470 400)', rect(330, 176, 300, 440, 14, pen.face(lighter(accent, 0.2))), rect(330, 176, 300, 34, 10, darker(accent, 0.1), 'opacity=".5"')) +
  group('rotate(-5 330 420)', rect(192, 180, 320, 460, 14, pen.face(lighter(main, 0.3))), rect(192, 180, 320, 32, 10, '#ffffff', 'opacity=".45"'),
    path('M352 300c110 0 116 250 0 272-116-22-110-272 0-272z', '#ffffff', 'opacity=".95"'), oval(316, 400, 22, 11, lighter(main, 0.3)), oval(388, 400, 22, 11, lighter(main, 0.3)), oval(352, 500, 28, 10, lighter(main, 0.3)), stroke('M352 420l-9 36h18', '#d9d4da', 5),
    text('补水面膜', 352, 266, 40, '#ffffff', `${centred} ${bold}`), text('5 片装 · 25ml', 352, 612, 22, '#ffffff', centred), path('M192 194q0-14 14-14h96L192 470z', '#ffffff', 'opacity=".2"'))

export const beauty = { serum, lipstick, perfume, cream, mask }
