/*
 * Builds the 440 by 340 SVG illustrations as strings. Each entry in the exported table is a
 * function made by scene, so nothing is drawn until it is called, and each call starts with a
 * fresh Pen. The helpers return markup that is joined with +, and later pieces cover earlier ones,
 * which is why backdrops and shadows come first and marks and coins last. Coins, confetti, the
 * gift box and the parcel are exported for other pictures too.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, Pen, pick, rect, shadow, stroke, text } from './paint'

/**
 * Used for giftBox's ribbon and bow, and imported by the red envelope map, so a new shade shows in
 * both.
 */
export const gold = '#f5b53d'

/**
 * The artwork has a radius of 40, and scaling by size / 40 makes size the radius of the face: 26
 * gives a scale of 0.65. The darker disc at 3, 5 is painted first and shows as a rim at the lower
 * right; it sits inside the group, so it turns along with the coin.
 */
export const coin = (pen: Pen, x: number, y: number, size: number, turn = 0) => group(`translate(${x} ${y}) rotate(${turn}) scale(${size / 40})`,
  disc(3, 5, 40, '#c97e1e'), disc(0, 0, 40, pen.slant('#fff0b0', '#ffc94d', '#f2a02c')), disc(0, 0, 30, 'none', 'stroke="#e0912a" stroke-width="3"'), stroke('M-12-16L0-1l12-15M0-1v20M-12 1h24M-12 9h24', '#c97a1c', 5))

const colours = ['#ff7a5c', '#ffc44d', '#5fc49a', '#6da8f7', '#b18bfa']
/** Confetti in a ring around a point. */
export const confetti = (x: number, y: number, rx: number, ry: number) => [...Array(14).keys()].map(at => {
  // 0.449 is about 2π / 14, so the 14 pieces go round once. The remainder adds 0, 0.1 or 0.2
  // radians to make the spacing uneven without random numbers, so a redrawn picture keeps its
  // layout.
  const angle = at * 0.449 + (at % 3) * 0.1
  // at * 7 % 5 gives 0, 2, 4, 1, 3 in turn, so reach runs from 0.84 to 1.08. Pieces can therefore
  // lie up to 8% outside rx and ry; leave that margin at the picture's edge.
  const reach = 0.84 + (at * 7 % 5) * 0.06
  // Each third piece is a 9 by 9 dot, the others 12 by 6 strips. The rotation repeats the rounded
  // position so that a piece turns about its own corner and not about the picture's origin. With
  // confetti(220, 170, 180, 140), piece 1 has angle 0.549 and reach 0.96 and lands at 367, 240.
  return rect(Math.round(x + Math.cos(angle) * rx * reach), Math.round(y + Math.sin(angle) * ry * reach), at % 3 ? 12 : 9, at % 3 ? 6 : 9, at % 3 ? 2 : 5, pick(colours, at), `transform="rotate(${at * 47} ${Math.round(x + Math.cos(angle) * rx * reach)} ${Math.round(y + Math.sin(angle) * ry * reach)})"`)
}).join('')

/**
 * Its position is fixed for a 440 by 340 scene, and it has to be drawn first or it would tint
 * whatever lies beneath it.
 */
const cloud = (colour: string) => path('M60 250C0 200 40 120 110 130 120 50 230 20 290 80c70-20 130 30 116 90 50 50 10 110-50 106H110q-30 0-50-26z', colour, 'opacity=".6"')
/**
 * mark is path data in scene coordinates, not relative to the disc, so it has to be drawn around
 * 220, 176. It is stroked last to stay above the highlight.
 */
const medal = (pen: Pen, colour: string, mark: string) => shadow(pen, 220, 296, 120) + disc(220, 176, 96, lighter(colour, 0.6), 'opacity=".7"') + disc(220, 176, 76, pen.slant(lighter(colour, 0.35), colour, darker(colour, 0.1))) + oval(194, 140, 34, 20, '#ffffff', 'opacity=".22" transform="rotate(-34 194 140)"') + stroke(mark, '#ffffff', 17)

const scene = (draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  // draw(pen) is an argument, so it finishes before picture runs, and whatever the drawing has set
  // up on pen is there by then.
  return pen.picture(440, 340, draw(pen))
}
/**
 * The star's tips are 10 units from its centre, so size is the distance from centre to tip: 18
 * gives a scale of 1.8.
 */
const spark = (x: number, y: number, size: number, colour: string) => path('M0-10q2 8 10 10-8 2-10 10-2-8-10-10 8-2 10-10z', colour, `transform="translate(${x} ${y}) scale(${size / 10})"`)

/**
 * Drawn around the origin, so callers place it with a group. The lid spans y -34 to 8 and overlaps
 * the body, which starts at 0, so no gap shows between them. The ribbon runs from -34 for 144
 * units and ends at 110, level with the body's bottom.
 */
export const giftBox = (pen: Pen, colour: string) => shadow(pen, 0, 112, 140) + path('M-92 0h184v96q0 14-14 14H-78q-14 0-14-14z', pen.tube(colour)) + rect(-106, -34, 212, 42, 10, pen.tube(lighter(colour, 0.14))) +
  rect(-18, -34, 36, 144, 0, pen.across('#fff0b0', gold)) + path('M0-36c-30-60-96-60-84-20 8 22 50 22 84 20 34 2 76 2 84-20 12-40-54-40-84 20z', 'none', `stroke="${gold}" stroke-width="15" stroke-linejoin="round"`)

/**
 * The three faces meet at the origin, the front corner of the top. The tape crosses the top and
 * folds 34 units down the right face, so it has to follow the faces. It has no shadow of its own;
 * the caller draws one first.
 */
export const parcel = (pen: Pen) => path('M-100-44L0-86l100 42L0 0z', '#f0c48c') + path('M-100-44L0 0v112l-100-46z', pen.across('#d9a063', '#e3ae73')) + path('M100-44L0 0v112l100-46z', pen.across('#c98d50', '#b87b40')) + path('M-60-61L40-18v34l20-9v-33L-38-70z', '#fff0d6', 'opacity=".8"')

/**
 * The coloured header is rounded on all four corners. The white strip from y 96 to 114 then covers
 * its lower 18 units, so the header ends in a straight line at 96.
 */
const sheet = (pen: Pen, colour: string) => shadow(pen, 220, 300, 130) + rect(130, 60, 180, 230, 18, pen.down('#ffffff', lighter(colour, 0.85)), `stroke="${lighter(colour, 0.6)}" stroke-width="3"`) + rect(130, 60, 180, 54, 18, pen.slant(lighter(colour, 0.3), colour)) + rect(130, 96, 180, 18, 0, '#ffffff')

/** Illustrations for results and empty states, on a transparent background. */
export const states: Record<string, () => string> = {
  empty: scene(pen => cloud('#e9eef7') + shadow(pen, 220, 300, 150) + path('M120 170h200v96q0 20-20 20H140q-20 0-20-20z', pen.slant('#dfe7f5', '#b7c5de')) + path('M120 170l-34 44h80l28-44zM320 170l34 44h-80l-28-44z', pen.down('#f4f7fc', '#cfdaec')) + path('M150 170h140l-26-30H176z', '#94a6c6') +
    stroke('M196 232q24 20 48 0', '#7f92b5', 6) + disc(190, 214, 5, '#7f92b5') + disc(250, 214, 5, '#7f92b5') + spark(322, 90, 18, '#ffcf7a') + spark(116, 110, 12, '#a9c3f2') + stroke('M220 116c-40-30 10-60 26-34 14 26-32 26-30-6', '#b3c3de', 4, 'stroke-dasharray="3 9"')),
  forbidden: scene(pen => cloud('#fdeae4') + shadow(pen, 220, 300, 120) + path('M220 62l96 34v66c0 66-44 104-96 126-52-22-96-60-96-126V96z', pen.slant('#ffb08f', '#f2684f')) + path('M220 84l76 27v52c0 50-32 82-76 102z', '#ffffff', 'opacity=".16"') + disc(220, 170, 44, 'none', 'stroke="#fff" stroke-width="13"') + stroke('M190 200l60-60', '#ffffff', 13) + spark(340, 110, 15, '#ffcf7a')),
  success: scene(pen => cloud('#e3f6ec') + confetti(220, 170, 180, 140) + medal(pen, '#2fbf7f', 'M184 178l26 26 48-52')),
  failure: scene(pen => cloud('#fdeae4') + medal(pen, '#f4694f', 'M192 148l56 56M248 148l-56 56') + spark(346, 96, 15, '#ffc46b') + spark(88, 130, 11, '#ffab9b')),
  receipt: scene(pen => cloud('#fff1dc') + confetti(220, 160, 190, 140) + shadow(pen, 220, 296, 130) + group('translate(220 176)', parcel(pen)) + disc(310, 240, 38, '#ffffff') + disc(310, 240, 32, pen.slant('#6fd6a4', '#2fb277')) + stroke('M296 241l10 10 19-21', '#ffffff', 8) + coin(pen, 110, 220, 26, -14)),
  recharge: scene(pen => cloud('#fff1dc') + confetti(220, 160, 190, 140) + shadow(pen, 220, 296, 150) + path('M128 120l160-44q20-4 26 14l12 46z', pen.slant('#ffd28a', '#f2a34a')) + rect(116, 120, 214, 164, 26, pen.slant('#ff9a6c', '#f0604a')) + rect(262, 176, 82, 54, 27, pen.down('#fff0d2', '#ffd08a')) + disc(290, 203, 10, '#e36a45') + coin(pen, 176, 84, 32, -12) + coin(pen, 240, 62, 27, 14) + coin(pen, 100, 260, 28, -20)),
  review: scene(pen => cloud('#fff1dc') + confetti(220, 160, 190, 140) + shadow(pen, 220, 296, 130) + path('M118 76h204q26 0 26 26v110q0 26-26 26H220l-50 46v-46h-52q-26 0-26-26V102q0-26 26-26z', pen.slant('#ffc06e', '#ff7a4f')) + [150, 220, 290].map((x, at) => path('M0-10l3 6.600 7 .8-5.200 4.800 1.400 7L0 5.600l-6.200 3.600 1.400-7L-10-2.600l7-.8z', '#ffffff', `transform="translate(${x} ${at === 1 ? 156 : 162}) scale(${at === 1 ? 3.6 : 2.7})"`)).join('')),
  resting: scene(pen => cloud('#e9eef7') + sheet(pen, '#7d9be8') + [164, 276].map(x => rect(x - 5, 46, 10, 32, 5, '#56688f')).join('') + [0, 1, 2].flatMap(row => [0, 1, 2, 3].map(at => rect(150 + at * 37, 134 + row * 42, 26, 26, 7, row === 1 && at === 2 ? '#ffc977' : '#dfe7f7'))).join('') + disc(308, 244, 50, '#ffffff') + disc(308, 244, 43, pen.slant('#ffd28a', '#f79a4c')) + stroke('M308 218v27l17 11', '#ffffff', 8)),
  reward: scene(pen => [...Array(12).keys()].map(at => path('M220 170l-16-190h32z', '#ffd98a', `opacity=".26" transform="rotate(${at * 30} 220 170)"`)).join('') + confetti(220, 160, 190, 140) + group('translate(220 186)', giftBox(pen, '#f2564b')) + coin(pen, 108, 244, 34, -14) + coin(pen, 336, 250, 30, 16) + coin(pen, 128, 90, 22, 20) + coin(pen, 318, 84, 24, -20)),
  received: scene(pen => confetti(220, 160, 190, 140) + shadow(pen, 220, 300, 120) + rect(142, 50, 156, 236, 22, pen.slant('#ff7a5f', '#e33b3f')) + path('M142 72q0-22 22-22h112q22 0 22 22v62q-78 54-156 0z', pen.down('#ff9a78', '#f2594e')) + coin(pen, 220, 160, 40) + text('恭喜', 220, 250, 34, '#ffe3a8', `${centred} ${bold}`) + coin(pen, 112, 250, 26, -20) + coin(pen, 330, 246, 28, 20)),
  tooEarly: scene(pen => cloud('#fff1dc') + shadow(pen, 220, 298, 110) + stroke('M160 270l-20 26M280 270l20 26', '#d9764a', 15) + disc(150, 84, 28, pen.ball('#ff9a5c')) + disc(290, 84, 28, pen.ball('#ff9a5c')) + disc(220, 180, 108, pen.slant('#ffb877', '#f0704a')) + disc(220, 180, 84, '#fffaf2') + stroke('M220 180v-50M220 180l34 20', '#5a4150', 9) + disc(220, 180, 9, '#f0704a') + stroke('M190 226q30-16 60 0', '#5a4150', 6)),
  exchange: scene(pen => cloud('#fff1dc') + shadow(pen, 220, 292, 160) + [0, 1, 2, 3].map(at => oval(132, 270 - at * 21, 56, 18, '#cc8320') + oval(132, 264 - at * 21, 56, 18, pen.slant('#fff0b0', '#ffc94d', '#f2a02c'))).join('') + coin(pen, 132, 140, 38, -10) +
    group('translate(312 214) rotate(8)', path('M-84-52H84v32a20 20 0 0 0 0 40v32H-84V20a20 20 0 0 0 0-40z', pen.slant('#ff9a6c', '#ef4f46')), stroke('M-36-40v80', '#ffffff', 4, 'stroke-dasharray="8 8"'), text('券', 26, 18, 52, '#ffffff', `${bold} ${centred}`)) + stroke('M180 104c30-40 90-40 112 6l-2-24M292 110l-24-6', '#f59a3d', 9)),
}
