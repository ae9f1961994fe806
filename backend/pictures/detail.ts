import { goods, type GoodsKind } from './goods'
import { bold, centred, group, Pen, rect, text } from './paint'
import { tintOf } from './tints'

export function drawDetail(kind: GoodsKind, n: number): string {
  const pen = new Pen()
  const tint = tintOf(kind, n)
  return pen.picture(750, 900, rect(0, 0, 750, 900, 0, pen.down('#ffffff', tint.wall)) + text('用心做好每一处细节', 375, 130, 48, '#2b2f3c', `${bold} ${centred}`) + group('translate(25 170) scale(.875)', goods[kind](pen, tint)))
}
