import { openPicture } from '@/kits/media/poster'

/** Enough for a finger: the outline is precise to 1/40 of the picture's height. */
const size = 40
/** The alpha from which a pixel belongs to the picture's subject. Shadows are fainter. */
const solid = 128

/** Returns a picture's subject, without its transparent margins and its shadow, as a value for `clip-path`. */
export async function outlineOf(address: string): Promise<string> {
  const picture = await openPicture(address)
  const context = Object.assign(document.createElement('canvas'), { width: size, height: size }).getContext('2d')!
  context.drawImage(picture, 0, 0, size, size)
  const { data } = context.getImageData(0, 0, size, size)

  const left: string[] = []
  const right: string[] = []
  for (let y = 0; y < size; y++) {
    const row = Array.from({ length: size }, (_, x) => data[(y * size + x) * 4 + 3]! >= solid)
    const [first, last] = [row.indexOf(true), row.lastIndexOf(true) + 1]
    if (!last) continue
    for (const edge of [y, y + 1]) {
      left.push(`${(100 * first) / size}% ${(100 * edge) / size}%`)
      right.push(`${(100 * last) / size}% ${(100 * edge) / size}%`)
    }
  }
  return left.length ? `polygon(${[...left, ...right.reverse()].join()})` : ''
}
