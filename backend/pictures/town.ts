/*
 * Draws the town page: a tall background, the shops standing on it, round badges and small signs.
 * Each table entry is a function that returns a finished SVG string and creates its own Pen. Shops
 * and badges differ only in name, icon and colour, and derive their other shades from that one
 * colour. Icons come from glyphOf, whose second element turns a colour into markup; where none is
 * found, the place stays empty.
 */
import { bold, centred, darker, disc, group, lighter, oval, path, Pen, rect, stroke, text } from './paint'
import { glyphOf } from './glyphs'

/**
 * x and y mark the foot of the trunk, not the middle of the tree, so trees can be placed by where
 * they stand. The crown rises to 70 above that point, times size: 0.6 gives a tree 42 high.
 */
const tree = (pen: Pen, x: number, y: number, size: number) => group(`translate(${x} ${y}) scale(${size})`, oval(4, 2, 30, 9, '#2d6b46', 'opacity=".25"'), rect(-4, -22, 8, 24, 3, '#a0714a'), disc(0, -42, 28, pen.ball('#67bf74')), disc(-16, -28, 17, pen.ball('#7bcb80')))

function panorama(): string {
  const pen = new Pen()
  // Three curves in one string: two cross from x -40 to 800 and one runs down to y 1260. Their
  // outer ends lie beyond the 750 by 1234 picture so that the round or flat ends of the stroke
  // don't show.
  const road = 'M-40 560C160 470 260 560 400 500S640 420 800 470M-40 960C180 860 300 960 470 850S700 760 800 800M300 520C380 640 330 760 400 900S360 1140 420 1260'
  // x is near the left edge of the cloud, not its centre, so the shape spreads to the right of it.
  const cloud = (x: number, y: number, size: number) => path('M0 0c-20-40 30-56 44-30 14-34 70-24 64 14 30 0 24 34 0 34H14Q-10 18 0 0z', '#ffffff', `opacity=".85" transform="translate(${x} ${y}) scale(${size})"`)
  // Painted from far to near: sky, sun, clouds, hills, houses, roads, water, square, trees,
  // flowers. A house's top and height change together, so each ends at y 304: the third starts at
  // 174 and is 130 high. The road is stroked at 66, 56 and 4, widest first, which leaves an edge
  // of 5 on both sides. Each tree needs three numbers and each flower two, since the ! only
  // silences the compiler.
  return pen.picture(750, 1234, rect(0, 0, 750, 1234, 0, pen.down('#7fc4fb', '#bfe6ff', '#d6f2e0', '#b5e3a6', '#9bd78f', '#8ccf86')) +
    disc(640, 90, 44, '#fff4c4') + disc(640, 90, 80, pen.glow('#fff4c4a0', '#fff4c400')) + cloud(60, 110, 1) + cloud(400, 70, 0.7) + cloud(560, 180, 0.9) +
    path('M0 290C120 180 220 230 320 270S560 170 750 260v140H0z', '#a9dcb2') + path('M0 330C160 250 300 320 440 310s220-50 310-10v934H0z', pen.down('#a8de9a', '#93d488', '#84ca84')) +
    [40, 96, 360, 420, 640, 690].map((x, at) => rect(x, 214 - at % 3 * 20, 36, 90 + at % 3 * 20, 4, '#cbe7f5', 'opacity=".7"')).join('') +
    stroke(road, '#78b878', 66, 'opacity=".5"') + stroke(road, '#f6efe0', 56) + stroke(road, '#ffffff', 4, 'stroke-dasharray="20 18"') +
    path('M750 900c-110 10-170 60-150 120s-70 80-60 214h210z', pen.slant('#9adcf5', '#5fb6e8')) + stroke('M640 960q30-12 60 0M620 1040q30-12 60 0M650 1130q30-12 60 0', '#ffffff', 5, 'opacity=".7"') +
    oval(190, 1120, 200, 70, '#f6efe0') + oval(190, 1120, 170, 56, 'none', 'stroke="#e6d8ba" stroke-width="5"') +
    [[40, 470, 0.9], [700, 560, 1], [250, 690, 0.8], [40, 640, 0.8], [470, 1010, 0.9], [330, 1060, 0.8], [36, 1040, 1], [560, 900, 0.8], [520, 1180, 1], [26, 1210, 0.9], [700, 860, 0.9], [250, 440, 0.6], [480, 480, 0.6]].map(([x, y, size]) => tree(pen, x!, y!, size!)).join('') +
    [[120, 600], [300, 620], [600, 880], [90, 950], [450, 1110], [340, 1190]].map(([x, y], at) => disc(x!, y!, 5, at % 2 ? '#ffd36b' : '#ff9fae') + disc(x! + 14, y! + 6, 4, '#ffffff')).join(''))
}

/** A shop with its name above the door and its trade's icon on the roof. */
const shop = (name: string, trade: string, colour: string, tall = false) => () => {
  const pen = new Pen()
  // Walls stand on y 182, and roof, name board and icon are measured from their top, so this one
  // number moves them all. The row of windows at y 118 to 130 fits only the tall shop, whose board
  // ends at 106; the low one's board ends at 132. The tall icon starts about 8 below the picture's
  // top, so 104 can grow by no more than that.
  const height = tall ? 104 : 78
  const wall = lighter(colour, 0.72)
  // The side wall goes first and the board and icon last. Six awning strips of 21 start at x 33
  // and end at 159, so the awning sticks out 5 on either side of the wall, which spans 38 to 154.
  return pen.picture(220, 200, oval(112, 184, 88, 13, '#20513a', 'opacity=".25"') +
    path(`M152 ${182 - height}l30-14v${height}l-30 14z`, darker(wall, 0.22)) + rect(38, 182 - height, 116, height, 4, pen.down('#ffffff', wall)) + path(`M38 ${182 - height}l26-20h118l-30 20z`, lighter(colour, 0.2)) +
    (tall ? [52, 90, 128].map(x => rect(x - 2, 118, 18, 12, 3, '#8fcdf2')).join('') : '') +
    rect(48, 148, 30, 26, 4, pen.slant('#d4f0ff', '#84c5ee')) + rect(114, 148, 30, 26, 4, pen.slant('#d4f0ff', '#84c5ee')) + rect(84, 144, 24, 38, 4, darker(colour, 0.1)) + disc(103, 164, 2, '#fff') +
    [0, 1, 2, 3, 4, 5].map(at => path(`M${33 + at * 21} 132h21v8a10.500 9 0 0 1-21 0z`, at % 2 ? '#ffffff' : colour)).join('') +
    rect(28, 182 - height - 4, 136, 32, 9, pen.down(lighter(colour, 0.12), darker(colour, 0.1)), 'stroke="#fff" stroke-width="2.500"') + text(name, 96, 182 - height + 20, 24, '#ffffff', `${bold} ${centred}`) +
    group(`translate(${66} ${182 - height - 72}) scale(.56)`, disc(60, 60, 56, '#ffffff'), disc(60, 60, 49, pen.slant(lighter(colour, 0.25), colour)), group('translate(12 12) scale(.8)', glyphOf(trade)?.[1](colour) ?? '')))
}

const badge = (name: string, trade: string, colour: string) => () => {
  const pen = new Pen()
  // The ribbon has to follow the disc, whose lower part it covers. Two characters at size 29 take
  // about 58 of its 116 units; nothing shrinks a longer name.
  return pen.picture(160, 160, disc(80, 70, 66, '#ffffff') + disc(80, 70, 58, pen.slant(lighter(colour, 0.4), colour)) + group('translate(26 10) scale(.9)', glyphOf(trade)?.[1](colour) ?? '') +
    rect(22, 108, 116, 46, 23, pen.down(lighter(colour, 0.1), darker(colour, 0.12)), 'stroke="#fff" stroke-width="4"') + text(name, 80, 141, 29, '#ffffff', `${bold} ${centred}`))
}

const sign = (width: number, height: number, draw: (pen: Pen) => string) => () => {
  const pen = new Pen()
  return pen.picture(width, height, draw(pen))
}

/**
 * The 96 by 96 icons shift their glyph by -12, so the picture shows 12 to 108 of the glyph's own
 * coordinates. qlb also recolours the glyph by replacing the exact text #ffffff, so a white
 * written in another form would stay white.
 */
export const town: Record<string, () => string> = {
  qbg: panorama,
  qczzz: shop('充值中心', 'phoneTopUp', '#4a8df0'), qllzz: shop('邻里中心', 'team', '#f2779a'), qsxd: shop('生鲜超市', 'fresh', '#3fb376'), qsqcy: shop('社区餐饮', 'food', '#f58a3c'),
  qcwfw: shop('宠物服务', 'pet', '#e6a23a'), qjzfw: shop('家政服务', 'cleaning', '#36a9c4'), qkdyz: shop('快递驿站', 'courier', '#5a77e6'), qsqfw: shop('社区商场', 'mall', '#ef5a50', true),
  qylzz: shop('养老中心', 'favourites', '#3aa796', true), qxxsh: shop('休闲生活', 'movie', '#8b6cf0', true), qfwzz: shop('服务中心', 'service', '#4a8df0', true),
  qdh: badge('兑换', 'exchange', '#8b6cf0'), qzq: badge('赚钱', 'commission', '#f2913c'), qrz: badge('入驻', 'shop', '#ef5a50'),
  qxx2: sign(96, 96, () => group('translate(-12 -12)', glyphOf('message')?.[1]('#3d8be0') ?? '')), qss: sign(96, 96, () => group('translate(-12 -12)', glyphOf('search')?.[1]('#3d8be0') ?? '')),
  qlb: sign(96, 96, () => group('translate(-12 -12)', (glyphOf('notice')?.[1]('#f2913c') ?? '').replaceAll('#ffffff', '#f2813c'))),
  qxx: sign(240, 190, pen => path('M34 10h172q24 0 24 24v96q0 24-24 24H96l-34 30 4-30H34q-24 0-24-24V34q0-24 24-24z', pen.down('#ffffff', '#eef7ff'), 'stroke="#5aa7ee" stroke-width="5"')),
  qwz: sign(440, 200, pen => oval(220, 190, 150, 9, '#20513a', 'opacity=".25"') + rect(96, 90, 20, 100, 6, pen.tube('#a8714a')) + rect(324, 90, 20, 100, 6, pen.tube('#a8714a')) + rect(10, 20, 420, 96, 24, pen.down('#e8b57c', '#c98d50'), 'stroke="#fff3dc" stroke-width="6"') + stroke('M40 46h120M260 92h130', '#b2783f', 4, 'opacity=".45"')),
  qrw: sign(200, 280, pen => oval(100, 268, 62, 10, '#20513a', 'opacity=".3"') + stroke('M80 214v46M120 214v46', '#39507a', 21) + stroke('M70 264h12M122 264h12', '#ffffff', 16) + path('M56 150q44-24 88 0l8 74H48z', pen.tube('#ff7a5c')) + stroke('M56 160L24 120M144 160l24 34', '#ff8f70', 20) + disc(20, 112, 12, '#ffdcc2') + disc(170, 198, 12, '#ffdcc2') +
    disc(100, 92, 56, pen.down('#ffe6d3', '#ffd3b3')) + path('M42 92C30 10 170 10 158 92 146 60 120 56 100 58S54 60 42 92z', pen.down('#6a4a8f', '#4a3170')) + path('M44 62c10-56 102-56 112 0 20 0 30 8 34 16-40-12-104-18-146-16z', pen.down('#ffb04d', '#ff7a3c')) +
    oval(80, 98, 6, 8, '#3a2f48') + oval(120, 98, 6, 8, '#3a2f48') + stroke('M86 120q14 13 28 0', '#c9574f', 5) + disc(66, 114, 9, '#ff9a86', 'opacity=".5"') + disc(134, 114, 9, '#ff9a86', 'opacity=".5"') + rect(76, 172, 48, 34, 8, '#ffffff') + stroke('M88 189l8 8 15-16', '#ff7a5c', 6)),
}
