/*
 * Turns a name into a 240 × 240 logo: one or two characters over a gradient and one faint
 * background shape. The colours come from the marketplace table or from the name, the shape from
 * the name's hash, so the same name keeps its shape.
 */
import { coloursOf, type Tone } from './banner'
import { bold, centred, disc, numberOf, path, Pen, rect, text } from './paint'

/** The logo text: the first two characters of a Chinese name, or the initials of a Latin one. */
function markOf(name: string): string {
  const latin = name.match(/[A-Za-z]+/g)
  // Latin initials win only if letters fill more than half the name: "Blue Sky" gives BS and
  // "Tea茶馆" gives T, but "Tea茶馆店" (3 of 6) falls through to "Te".
  if (latin && latin.join('').length * 2 > name.length) return latin.length > 1 ? latin.slice(0, 2).map(word => word.charAt(0)).join('').toUpperCase() : latin[0].charAt(0).toUpperCase()
  return [...name.replace(/[^\p{L}\p{N}]/gu, '')].slice(0, 2).join('') || '店'
}

/** The marketplaces' brand colours. */
export const marketplaceTones: Record<string, Tone> = { 淘宝: 'orange', 京东: 'red', 拼多多: 'pink', 唯品会: 'purple', 苏宁易购: 'gold' }

export function drawLogo(name: string): string {
  const pen = new Pen()
  const [deep, soft] = coloursOf(marketplaceTones[name], name)
  const mark = markOf(name)
  const shapes = [
    path('M0 240C60 150 150 260 240 130v110z', '#ffffff', 'opacity=".16"'), disc(190, 40, 84, '#ffffff', 'opacity=".16"'),
    path('M0 0h240L0 200z', '#ffffff', 'opacity=".12"'), disc(120, 120, 96, 'none', 'stroke="#fff" stroke-opacity=".4" stroke-width="5"'),
  ]
  const size = mark.length > 1 ? 84 : 128
  // The baseline sits 0.36 of the size below the centre, because SVG text hangs from its baseline:
  // 84 gives y 150.24.
  return pen.picture(240, 240, rect(0, 0, 240, 240, 0, pen.slant(soft, deep)) + shapes[numberOf(name) % 4] + text(mark, 120, 120 + size * 0.36, size, '#ffffff', `${bold} ${centred}`))
}
