import { glyphOf } from './glyphs'
import { goods, type GoodsKind } from './goods'
import { bold, darker, disc, group, lighter, mix, numberOf, path, Pen, pick, rect, text } from './paint'
import { coin, giftBox } from './states'
import { tintOf } from './tints'

const tones = {
  red: ['#ff5a4f', '#ff8a5c'], orange: ['#ff8a3c', '#ffb457'], gold: ['#c98f3d', '#e9bf74'], green: ['#1fa27c', '#5cc79a'],
  blue: ['#3d7bf0', '#6fb1fb'], purple: ['#7a5cf0', '#b18bfa'], pink: ['#f2688f', '#ff9fae'], dark: ['#262b3d', '#4d566f'],
} as const
export type Tone = keyof typeof tones
const toneNames = Object.keys(tones) as Tone[]

export function coloursOf(tone: unknown, words: string): readonly [string, string] {
  return tones[toneNames.find(name => name === tone) ?? pick(toneNames, numberOf(words))]
}

/** Next to the text is a product of `kind`, else the `icon`, else a gift box. */
export interface Banner { title: string; subtitle?: string; tone?: Tone; kind?: GoodsKind; icon?: string; width?: number; height?: number }

/** The icon on a tilted plate, or a gift box if there is no such icon; about 220 units wide around its centre. */
export function emblem(pen: Pen, [deep, soft]: readonly [string, string], icon = ''): string {
  const glyph = glyphOf(icon)?.[1]
  const coins = coin(pen, -112, 70, 25, -14) + coin(pen, 118, -40, 20, 16)
  if (!glyph) return giftBox(pen, mix(deep, '#f2564b', 0.5)) + coins
  const plate = (y: number, fill: string, more = '') => rect(-92, y, 184, 184, 48, fill, more)
  return group('rotate(-8)', plate(-74, darker(deep, 0.3), 'opacity=".25"'), plate(-86, pen.slant(soft, deep), 'stroke="#fff" stroke-width="7"'),
    group('translate(-108 -102) scale(1.8)', glyph(deep))) + coins
}

export function drawBanner({ title, subtitle, tone, kind, icon, width = 750, height = 320 }: Banner): string {
  const pen = new Pen()
  const [deep, soft] = coloursOf(tone, title)
  if (height > width) return drawPoster()
  const unit = Math.min(height / 320, width / 640)
  // Text scales down less than the picture, so that short banners stay readable.
  const type = unit ** 0.6
  const right = width - 165 * unit
  const room = kind ? width - 350 * unit : width - 90 * unit
  const size = Math.min(54 * type, room / Math.max(1, [...title].length))
  const small = Math.min(26 * type, room / Math.max(1, [...(subtitle ?? '')].length))
  const middle = height / 2
  return pen.picture(width, height, [
    rect(0, 0, width, height, 0, pen.slant(deep, mix(deep, soft, 0.6), soft)),
    disc(right, middle, 260 * unit, pen.glow('#ffffff66', '#ffffff2e', '#ffffff00')),
    path(`M0 ${height}V${height * 0.82}C${width * 0.25} ${height * 0.62} ${width * 0.45} ${height * 1.1} ${width} ${height * 0.72}V${height}z`, darker(deep, 0.12), 'opacity=".22"'),
    disc(right, middle, 132 * unit, lighter(soft, 0.75), 'opacity=".55"'),
    disc(right - 150 * unit, middle - 96 * unit, 12 * unit, '#ffffff', 'opacity=".5"'), disc(width - 26 * unit, middle + 92 * unit, 18 * unit, '#ffffff', 'opacity=".35"'),
    kind ? group(`translate(${right - 160 * unit} ${middle - 172 * unit}) scale(${0.4 * unit})`, goods[kind](pen, tintOf(kind, numberOf(title) % 8)))
      : group(`translate(${right} ${middle - 8 * unit}) scale(${0.86 * unit})`, emblem(pen, [deep, soft], icon)),
    text(title, 46 * unit, middle + (subtitle ? -4 : 18) * type, size, '#ffffff', bold),
    subtitle ? text(subtitle, 48 * unit, middle + 44 * type, small, '#ffffff', 'opacity=".92"') : '',
  ].join(''))

  /** A full-screen poster; its edges may be cropped. */
  function drawPoster() {
    const centre = width / 2
    const unit = Math.min(1, height / 1300)
    const size = Math.min(80, width * 0.8 / Math.max(1, [...title].length))
    // Keeps the text below the disc on short posters too.
    const words = Math.max(height * 0.67, height * 0.4 + width * 0.33 + size + 16)
    const line = (content: string, y: number, fontSize: number, more: string) => text(content, centre, y, fontSize, '#ffffff', `text-anchor="middle" ${more}`)
    return pen.picture(width, height, [
      rect(0, 0, width, height, 0, pen.down(deep, mix(deep, soft, 0.6), soft)),
      disc(centre, height * 0.4, width * 0.62, pen.glow('#ffffff70', '#ffffff2e', '#ffffff00')),
      disc(centre, height * 0.4, width * 0.33, lighter(soft, 0.75), 'opacity=".6"'),
      path(`M0 ${height}V${height * 0.86}C${width * 0.3} ${height * 0.8} ${width * 0.5} ${height * 0.93} ${width} ${height * 0.83}V${height}z`, darker(deep, 0.12), 'opacity=".22"'),
      kind ? group(`translate(${centre - 300 * unit} ${height * 0.4 - 300 * unit}) scale(${0.75 * unit})`, goods[kind](pen, tintOf(kind, numberOf(title) % 8)))
        : group(`translate(${centre} ${height * 0.4}) scale(${1.7 * unit})`, emblem(pen, [deep, soft], icon)),
      line(title, words, size, bold),
      subtitle ? line(subtitle, words + 66 * unit ** 0.5, 34, 'opacity=".92"') : '',
    ].join(''))
  }
}
