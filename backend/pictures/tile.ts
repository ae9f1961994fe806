import { coloursOf, emblem, type Banner } from './banner'
import { goods } from './goods'
import { bold, disc, group, lighter, mix, numberOf, Pen, rect, text } from './paint'
import { tintOf } from './tints'

/** One tile of a picture cube: a light background, text at the top left and one product. Rendered at twice its size. */
export function drawTile({ title, subtitle = '', tone, kind, icon, width = 340, height = 340 }: Banner): string {
  const pen = new Pen()
  const [deep, soft] = coloursOf(tone, title)
  const wide = width > 1.5 * height
  const size = Math.min(32, (width * (wide ? 0.5 : 0.86)) / Math.max(1, [...title].length))
  // The product is next to the text in a wide tile, below it otherwise.
  const thing = wide ? height * 0.86 : Math.min(width * 0.78, height - (subtitle ? 96 : 62))
  const [x, y] = [width - thing * (wide ? 0.56 : 0.52) - 8, height - thing * 0.52 - 4]
  const top = width > 2.5 * height ? (height - size - 40) / 2 : 22
  return pen.picture(width, height, [
    rect(0, 0, width, height, 0, pen.slant(lighter(soft, 0.88), lighter(soft, 0.7))),
    disc(x, y, thing * 0.56, pen.glow('#ffffffc0', '#ffffff60', '#ffffff00')),
    kind ? group(`translate(${x - thing * 0.66} ${y - thing * 0.7}) scale(${thing / 610})`, goods[kind](pen, tintOf(kind, numberOf(title) % 8)))
      : group(`translate(${x} ${y}) scale(${thing / 290})`, emblem(pen, [deep, soft], icon)),
    text(title, 22, top + size * 0.92, size, '#2b2320', bold),
    text(subtitle, 22, top + size + 31, 22, mix(deep, '#2b2320', 0.12)),
  ].join(''))
}
