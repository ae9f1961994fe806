/*
 * Assembles food and drink pictures as SVG markup, combining containers with loose items made by
 * small helpers. Helpers draw around their own origin, and a group or a list of positions then
 * places the copies. Filled containers depend on paint order: contents come first and the front
 * wall afterwards, so the wall hides their lower parts. Food keeps mostly fixed natural colours,
 * while the scheme tints packaging and vessels.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, rect, shadow, stroke, text, type Pen } from '../paint'
import type { Drawing } from './shelf'

/**
 * Only the skin colour varies; stalk and leaf are fixed. Centred on the origin, so callers can
 * place and scale it with a group.
 */
const apple = (pen: Pen, colour: string) =>
  path('M0-56C50-92 104-52 92 14 84 66 40 96 0 82-40 96-84 66-92 14-104-52-50-92 0-56z', pen.ball(colour)) + stroke('M0-56q2-30 18-44', '#7a5136', 8) + path('M10-80c20-40 60-40 70-32-10 30-40 44-70 32z', '#6db45a')

/**
 * Centred on the origin like the apple. The pores sit at fixed offsets, so every copy looks the
 * same.
 */
const orange = (pen: Pen) => disc(0, 0, 84, pen.ball('#ff9f33')) + disc(10, -60, 7, '#7a8f3a') + [[-30, 20], [20, 34], [40, -6], [-8, 54]].map(([x, y]) => disc(x!, y!, 3, '#d97612', 'opacity=".5"')).join('')

/**
 * The handle goes behind the fruit and the basket in front of it, which hides the lower halves.
 * The weave lines shrink by 13 at each end per row to follow the sloping sides: row 0 runs from
 * 166 to 634 at y = 512, row 2 from 192 to 608 at y = 600. The rim is painted last of the basket
 * parts, covering its top edge.
 */
const fruit: Drawing = (pen, { main }) => shadow(pen, 400, 656, 320) +
  path('M180 470C170 170 630 170 620 470', 'none', 'stroke="#b27a45" stroke-width="22"') +
  group('translate(280 396)', apple(pen, '#e8483f')) + group('translate(500 380) scale(1.08)', orange(pen)) + group('translate(392 330) scale(1.1)', apple(pen, '#9cc750')) +
  [[560, 450], [594, 430], [612, 462], [578, 478], [236, 470], [200, 452]].map(([x, y]) => disc(x!, y!, 25, pen.ball('#7b4fa6'))).join('') + group('translate(400 456) scale(.92)', apple(pen, '#f06a4f')) +
  path('M150 470h500l-44 158q-8 26-34 26H228q-26 0-34-26z', pen.tube('#d7a468')) +
  [0, 1, 2].map(row => stroke(`M${166 + row * 13} ${512 + row * 44}H${634 - row * 13}`, '#a9713c', 9, 'stroke-dasharray="26 18"')).join('') + rect(138, 454, 524, 34, 17, pen.tube('#c68b4e')) +
  disc(400, 570, 46, main) + text('鲜', 400, 588, 50, '#ffffff', `${centred} ${bold}`)

/**
 * Side, ridges, then top: the top ellipse covers the upper ends of the ridges, more of them near
 * the middle where it reaches y = 44, so they appear to start at its edge. The origin is the
 * centre of that top face, not of the whole cake.
 */
const mooncake = (pen: Pen) => path('M-110 0v36c0 62 220 62 220 0V0z', pen.tube('#c9853c')) + [-88, -58, -24, 10, 44, 76].map(x => stroke(`M${x} 24v36`, '#a5642a', 6, 'opacity=".55"')).join('') +
  oval(0, 0, 110, 44, pen.ball('#eab263')) + oval(0, 0, 88, 33, 'none', 'stroke="#b97833" stroke-width="6"') + path('M0-24c20 0 30 14 60 16-14 14-30 30-60 32-30-2-46-18-60-32 30-2 40-16 60-16z', 'none', 'stroke="#b97833" stroke-width="6"') + disc(0, 0, 9, '#b97833')

const mooncakes: Drawing = (pen, { main }) => {
  // Two main colours get a fixed red box instead of a darker shade of themselves. The comparison
  // is on the exact string, so a change to either colour where the scheme is defined must be
  // repeated here.
  const box = main === '#c8996a' || main === '#7ca578' ? '#b8373a' : darker(main, 0.1)
  // The characters on the lid reuse the box colour, so they look cut out of the pale disc. The
  // third cake is painted last, lower and larger (1.08 against .98), so it overlaps the other two
  // and appears nearest.
  return shadow(pen, 400, 656, 330) + group('translate(400 290)', rect(-216, -160, 432, 330, 26, pen.face(box)), rect(-196, -140, 392, 290, 16, 'none', 'stroke="#efcf91" stroke-width="5"'),
    disc(0, 0, 104, pen.slant('#fff2cf', '#efcf91')), text('中秋', 0, 26, 74, box, `${centred} ${bold}`), stroke('M-180 96q30-30 60 0 30-30 60 0M60 96q30-30 60 0 30-30 60 0', '#efcf91', 5)) +
    path('M140 520h520l-20 110q-4 24-30 24H190q-26 0-30-24z', pen.tube(darker(box, 0.15))) + group('translate(264 520) scale(.98)', mooncake(pen)) + group('translate(536 520) scale(.98)', mooncake(pen)) + group('translate(400 556) scale(1.08)', mooncake(pen))
}

/**
 * The characters are separate texts 78 apart, because the label reads downwards. In the cup, the
 * tea ellipse has radius 98 inside a rim of 112, leaving a pale edge. Each loose leaf turns about
 * its own centre, since x and y are repeated in its rotate; without them it would swing around the
 * canvas origin.
 */
const tea: Drawing = (pen, { main }) => shadow(pen, 400, 656, 320) +
  path('M230 240v350c0 70 240 70 240 0V240z', pen.tube(darker(main, 0.12))) + path('M222 184v60c0 46 256 46 256 0v-60z', pen.tube('#d9b57c')) + oval(350, 184, 128, 30, pen.slant('#fff0d0', '#d9b57c')) +
  rect(286, 320, 128, 220, 6, '#fbf5e6') + text('春', 350, 404, 66, '#3f4a3c', `${centred} ${bold}`) + text('茶', 350, 482, 66, '#3f4a3c', `${centred} ${bold}`) + rect(330, 504, 40, 20, 3, '#c4473c') +
  path('M470 540c4 130 220 130 224 0z', pen.tube('#ffffff')) + oval(582, 540, 112, 28, '#eef0ec') + oval(582, 542, 98, 21, pen.slant('#d9b04a', '#a6782a')) + path('M560 540c10-16 40-16 50-4-12 12-36 14-50 4z', '#6f9a4a') +
  stroke('M560 490c-24-34 24-50 0-90M610 490c-24-34 24-50 0-90', '#ffffff', 11, 'opacity=".75"') + [[180, 630, 20], [214, 646, -20], [150, 648, 60]].map(([x, y, turn]) => oval(x!, y!, 22, 7, '#64814a', `transform="rotate(${turn} ${x} ${y})"`)).join('')

/**
 * The group rotates first and translates second, so the bean spins in place and x, y remain its
 * centre whatever the turn.
 */
const bean = (pen: Pen, x: number, y: number, turn: number) => group(`translate(${x} ${y}) rotate(${turn})`, oval(0, 0, 34, 23, pen.ball('#7a4a2d')), stroke('M-30 2c20-12 40 10 60-2', '#41220f', 5))

/**
 * The emblem repeats the bean's ellipse and crease in flat label colours, so a change to the
 * bean's shape has to be made here too. Loose beans come last to lie in front of the bag.
 */
const coffee: Drawing = (pen, { main, accent }) => shadow(pen, 400, 656, 290) +
  path('M248 190l24-36h256l24 36 18 424q0 40-40 40H270q-40 0-40-40z', pen.tube(darker(main, 0.2))) + path('M248 190h304l2 40H246z', darker(main, 0.4)) + rect(262, 146, 276, 26, 8, pen.tube('#d9b57c')) +
  rect(282, 290, 236, 250, 14, '#fdf6ea') + disc(400, 372, 50, accent) + group('translate(400 372) rotate(-40)', oval(0, 0, 34, 23, '#5b3520'), stroke('M-30 2c20-12 40 10 60-2', '#fdf6ea', 5)) +
  text('MORRO', 400, 468, 36, '#4a3428', `${centred} ${bold} letter-spacing="5"`) + text('中度烘焙 · 咖啡豆', 400, 506, 21, '#8d7564', centred) + stroke('M262 250l-14 340', '#ffffff', 12, 'opacity=".25"') +
  [[200, 636, 20], [252, 652, -30], [560, 640, -20], [616, 650, 30], [586, 610, 70], [158, 654, 80]].map(([x, y, turn]) => bean(pen, x!, y!, turn!)).join('')

const nuts: Drawing = (pen, { main }) => {
  const almond = (x: number, y: number, turn: number) => group(`translate(${x} ${y}) rotate(${turn})`, path('M0-40c34 20 34 64 0 76-34-12-34-56 0-76z', pen.ball('#bb7540')), stroke('M0-28v50M-10-12v30M10-12v30', '#8d5127', 3))
  // Made of two strokes, a dark one 31 wide and a pale one 17 wide on top, so the thick curved
  // line itself forms the nut.
  const cashew = (x: number, y: number, turn: number) => group(`translate(${x} ${y}) rotate(${turn})`, stroke('M-30 12c0-46 60-46 60 0', '#d6a65e', 31), stroke('M-28 6c4-40 52-40 56 0', '#f6dcae', 17))
  // The front wall of the bowl follows the heap and covers whatever hangs below its edge, which
  // sags from y = 468 at the sides to about 550 in the middle. The last almond and cashew are
  // added after the bowl so that they lie in front of it.
  return shadow(pen, 400, 656, 320) + oval(400, 470, 270, 84, '#a77444') +
    [[230, 450, 30], [330, 410, -40], [460, 416, 60], [560, 450, 10], [400, 380, 80], [290, 500, 100], [500, 500, -70]].map(([x, y, t]) => almond(x!, y!, t!)).join('') + [[280, 430, 10], [390, 440, -30], [510, 440, 40], [420, 510, 190], [350, 490, 20], [580, 484, 70]].map(([x, y, t]) => cashew(x!, y!, t!)).join('') +
    path('M126 468c20 250 528 250 548 0-30 110-518 110-548 0z', pen.tube(lighter(main, 0.2))) + stroke('M180 560c90 70 350 70 440 0', '#ffffff', 8, 'opacity=".6"') + almond(650, 640, 70) + cashew(150, 640, 10)
}

/**
 * Main colours just the capsule on the neck. The surface ellipse, centred on 549 with radius 97,
 * spans 452 to 646, exactly the width at which the wine shape starts at y = 400; alter both
 * together or the liquid shows a step at its edge.
 */
const wine: Drawing = (pen, { main }) => shadow(pen, 400, 656, 260) +
  path('M268 130h64v130c0 50 50 60 50 130v230q0 34-34 34h-96q-34 0-34-34V390c0-70 50-80 50-130z', pen.tube('#3c2436')) + rect(262, 112, 76, 110, 8, pen.tube(darker(main, 0.1))) +
  rect(218, 410, 164, 160, 3, '#fbf4e4') + text('VALE', 300, 476, 38, '#43303c', `${centred} letter-spacing="4"`) + text('干红葡萄酒', 300, 512, 20, '#8b7480', centred) + rect(270, 532, 60, 5, 2, '#c9a25c') + stroke('M234 390v220', '#ffffff', 8, 'opacity=".4"') +
  path('M454 330h190c20 140-30 190-95 190s-115-50-95-190z', '#ffffff', 'opacity=".6"') + path('M452 400h194c-6 80-44 108-97 108s-91-28-97-108z', pen.slant('#c8324f', '#7b1533')) + oval(549, 400, 97, 16, '#d8516a') +
  rect(542, 518, 14, 116, 6, pen.tube('#e6ebf2')) + oval(549, 640, 76, 14, pen.slant('#ffffff', '#cbd3df')) + stroke('M470 344c-6 60 2 110 24 136', '#ffffff', 9, 'opacity=".8"')

/**
 * The scheme reaches only the lid, through the accent; the honey keeps its own amber bands
 * whatever the colours passed. The bee is drawn around its own origin, so its group alone sets
 * place and tilt.
 */
const honey: Drawing = (pen, { accent }) => shadow(pen, 400, 656, 230) +
  path('M236 320q0-50 50-50h228q50 0 50 50v284q0 50-50 50H286q-50 0-50-50z', pen.across('#d98412', '#ffc94d', '#ffe08a', '#f5a623', '#c87010')) + path('M250 330q0-40 40-44h220q40 4 40 44z', '#fff6dc', 'opacity=".75"') +
  rect(252, 190, 296, 88, 20, pen.tube(lighter(accent, 0.1))) + stroke('M290 206v56M330 206v56M370 206v56M410 206v56M450 206v56M490 206v56', '#ffffff', 5, 'opacity=".4"') +
  path('M400 388l104 60v108l-104 60-104-60V448z', '#fffaf0') + text('蜂蜜', 400, 522, 58, '#a8640f', `${centred} ${bold}`) + text('百花原蜜', 400, 562, 20, '#c08a3d', centred) + stroke('M258 350v230', '#ffffff', 12, 'opacity=".7"') +
  group('translate(600 300) rotate(-14)', oval(16, -26, 26, 16, '#ffffff', 'opacity=".85"'), oval(0, 0, 36, 24, '#ffc233'), stroke('M-8-20v40M10-20v40', '#43303c', 9), disc(-26, -3, 4, '#43303c'))

/**
 * Shorthand properties make each constant's name its key, so renaming a drawing also renames the
 * key that callers look up.
 */
export const food = { fruit, mooncakes, tea, coffee, nuts, wine, honey }
