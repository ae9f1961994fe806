/*
 * Draws gift card faces, card backgrounds, small tiles and page banners as SVG. A card on sale is
 * built from its own words at call time, while the fixed pictures sit in a record of functions
 * that draw on demand. The sale cards and the bare ones share one face routine and one colour
 * list, so a change there shows in both.
 */
import { drawBanner, type Banner } from './banner'
import { glyphOf } from './glyphs'
import { bold, darker, disc, group, lighter, numberOf, path, Pen, pick, rect, stroke, text } from './paint'
import { coin } from './states'

/**
 * Each pair is the deep colour, then the soft one. Reordering the list changes the bare cards too,
 * since they pick by position.
 */
const faces = [
  ['#5b46d8', '#8d6bf2'], ['#0f5fc4', '#4c9bf0'], ['#c2410c', '#f28a3c'], ['#0c7d62', '#3fb58f'], ['#8a5a1c', '#d6a556'], ['#30303f', '#6a6478'],
] as const

/** A card's background, with room for text on the left. */
function face(pen: Pen, [deep, soft]: readonly [string, string]): string {
  return rect(0, 0, 690, 400, 28, pen.slant(deep, soft)) + disc(600, 60, 250, pen.glow('#ffffff50', '#ffffff00')) +
    stroke('M330 400C420 250 560 330 690 150M380 410C470 290 590 350 700 210M430 420C520 330 620 370 710 270', '#ffffff', 2, 'opacity=".35"') +
    disc(0, 400, 150, darker(deep, 0.3), 'opacity=".25"')
}

/** A card on sale: its name, what it grants, and its kind. */
export function drawCard(name: string, grants: string, kind: string): string {
  const pen = new Pen()
  // The title shrinks so that long names stay within about 560 units: 8 characters keep the full
  // 50, while 14 give 560 / 14 = 40. An empty name also gets 50.
  return pen.picture(690, 400, face(pen, pick(faces, numberOf(name))) + text(name, 44, 96, Math.min(50, 560 / Math.max(1, name.length)), '#ffffff', bold) +
    text(grants, 46, 150, 28, '#ffffff', 'opacity=".92"') + rect(46, 300, 112, 44, 22, '#ffffff', 'opacity=".22"') + text(kind, 66, 331, 24, '#ffffff') +
    coin(pen, 584, 286, 46, -12) + coin(pen, 506, 330, 26, 14))
}

/**
 * The index must be 0 to 5. Anything else yields undefined, and the face then throws while
 * unpacking its colours, at drawing time rather than at load.
 */
const bare = (index: number) => () => {
  const pen = new Pen()
  return pen.picture(690, 400, face(pen, faces[index]!) + coin(pen, 610, 330, 30, -12))
}

/** A background with room for two lines of text on the left. */
const tile = (icon: string, colour: string) => () => {
  const pen = new Pen()
  // Glyphs are white, which would vanish on this pale tile, so both spellings of white are swapped
  // for a stronger tint. The glyph's centre at 60,60 lands on about 284,112, the middle of the
  // white disc. An unknown icon name throws here.
  return pen.picture(340, 170, rect(0, 0, 340, 170, 0, pen.slant(lighter(colour, 0.9), lighter(colour, 0.76))) + disc(284, 112, 70, '#ffffff', 'opacity=".6"') +
    group('translate(226 54) scale(.96)', glyphOf(icon)![1](lighter(colour, 0.85)).replaceAll(/#ffffff|#fff\b/g, lighter(colour, 0.32))))
}

const banner = (words: Banner) => () => drawBanner(words)

export const cards: Record<string, () => string> = {
  ecard_top() {
    const pen = new Pen()
    return pen.picture(750, 420, rect(0, 0, 750, 420, 0, pen.down('#4d3fc9', '#7d6cf0', '#7d6cf000')) + disc(640, 60, 220, pen.glow('#ffffff40', '#ffffff00')) +
      path('M0 90C200 10 420 170 750 60V0H0z', '#ffffff', 'opacity=".07"'))
  },
  ecard_banner_one: banner({ title: '一张卡，送积分送等级', subtitle: '电子卡即买即用，实体卡包邮到家', tone: 'purple', kind: 'giftCard' }),
  ecard_banner_two: banner({ title: '好友生日送什么？', subtitle: '卡密划拨，一分钟送到', tone: 'orange' }),
  ecard_activate: banner({ title: '卡密激活', subtitle: '积分与会员等级立即到账', tone: 'purple', kind: 'giftCard', height: 400 }),
  ecard_tile_1: tile('vip', '#df0a00'), ecard_tile_2: tile('card', '#6f54e6'), ecard_tile_3: tile('wallet', '#0068dc'),
  ecard_tile_4: tile('security', '#02b958'), ecard_tile_5: tile('coupon', '#f36600'), ecard_tile_6: tile('orders', '#d49a03'),
  ecard_face_1: bare(0), ecard_face_2: bare(4),
}
