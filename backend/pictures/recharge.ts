/*
 * Builds the recharge centre's pictures from a few white symbols on coloured squares. The tables
 * pair each provider with a colour, a symbol and a caption, badge turns such a row into a drawing
 * function, and named files these under a suffix. Only the card banner and the order notice are
 * composed separately.
 */
import { drawBanner } from './banner'
import { bold, centred, darker, disc, lighter, path, Pen, rect, text } from './paint'

/**
 * The symbols are outlines for a 120 × 120 square; badge scales them down.
 */
const bolt = 'M66 18L32 68h24l-8 36 40-52H62z'
const flame = 'M60 16c6 22 32 32 32 58a32 32 0 0 1-64 0c0-16 10-24 14-38 8 4 12 10 12 18 8-8 10-22 6-38z'
/**
 * The second and third outlines, screen and button, become holes through the even-odd rule set in
 * badge.
 */
const phone = 'M40 14h40q8 0 8 8v76q0 8-8 8H40q-8 0-8-8V22q0-8 8-8zM41 26v58h38V26zM55 91v6h10v-6z'
const note = 'M56 22h12q2 18 20 20v13q-11 0-20-6v29a24 24 0 1 1-24-24h4v13a11 11 0 1 0 8 11z'
/**
 * Each reel's arc ends 0.1 short of its start, because SVG omits an arc whose ends coincide.
 */
const camera = 'M26 44h46q8 0 8 8v10l18-12v42l-18-12v10q0 8-8 8H26q-8 0-8-8V52q0-8 8-8zM34 22a9 9 0 1 1-.1 0zM62 22a9 9 0 1 1-.1 0z'

/** A symbol on a coloured background, with a caption if several providers share the symbol. */
const badge = (colour: string, sign: string, words = '') => () => {
  const pen = new Pen()
  const size = words ? 0.66 : 0.86
  // With a caption the symbol shrinks to 0.66 and moves right by 20.4 but not down, leaving the
  // bottom free for the words; without one, 8.4 both ways centres it.
  return pen.picture(120, 120, rect(0, 0, 120, 120, 28, pen.slant(lighter(colour, 0.28), colour)) + disc(100, 14, 46, '#ffffff', 'opacity=".13"') +
    path(sign, '#ffffff', `fill-rule="evenodd" transform="translate(${60 - 60 * size} ${words ? 0 : 60 - 60 * size}) scale(${size})"`) +
    text(words, 60, 104, 26, '#ffffff', `${bold} ${centred}`))
}

/** Top-up providers. */
const companies: Record<string, [colour: string, sign: string, words: string]> = {
  yidong: ['#1a87d6', phone, '移动'], dianxin: ['#1f5fc4', phone, '电信'], liantong: ['#e2452f', phone, '联通'],
  hr: ['#e08a1c', flame, '华润'], bj: ['#d8433a', flame, '北京'], zr: ['#2e79d0', flame, '中燃'], kl: ['#c64f2b', flame, '昆仑'], xa: ['#1c9a6c', flame, '新奥'],
  dy: ['#26242c', note, ''], ks: ['#f2641f', camera, ''],
}
/**
 * Kept apart from the companies because the grids go by other names among the order pictures:
 * guojia_img, but gjdw_order.
 */
const grids: typeof companies = { guojia: ['#0c8a74', bolt, '国网'], nanfang: ['#1d62b8', bolt, '南网'] }

const named = (entries: typeof companies, ending: string) =>
  Object.fromEntries(Object.entries(entries).map(([name, sign]) => [`${name}_${ending}`, badge(...sign)]))

/** Pictures of the recharge centre's pages and orders. */
export const recharge: Record<string, () => string> = {
  ...named({ ...companies, ...grids }, 'img'),
  ...named({ ...companies, gjdw: grids.guojia!, nfdw: grids.nanfang! }, 'order'),
  hfcz_img: badge('#f27a1f', phone), nfdw_img: badge('#1d62b8', bolt), gjdw_img: badge('#0c8a74', bolt), rqcz_img: badge('#e2553a', flame),
  phone_card_banner: () => drawBanner({ title: '免费领手机卡', subtitle: '四网可选，包邮到家', tone: 'purple', kind: 'phoneCard', height: 280 }),
  // An order sheet with a clip and three lines, the last one shorter, and an exclamation mark at
  // its lower right corner.
  order_notice() {
    const pen = new Pen()
    return pen.picture(560, 200, rect(0, 0, 560, 200, 0, pen.slant('#ff8a3c', '#ffb866')) + disc(470, 40, 150, pen.glow('#ffffff70', '#ffffff00')) +
      rect(226, 38, 108, 136, 14, darker('#f2590d', 0.1), 'opacity=".25"') + rect(222, 32, 108, 136, 14, '#ffffff') + rect(252, 22, 48, 22, 8, '#f2590d') +
      [70, 94, 118].map((y, at) => rect(240, y, [72, 72, 44][at]!, 9, 4, '#ffd5b5')).join('') + disc(330, 150, 25, pen.slant('#ff7a3c', '#ef4f27')) + rect(327, 136, 6, 18, 3, '#ffffff') + disc(330, 162, 4, '#ffffff'))
  },
}
