/*
 * Draws an 800 × 800 box carrying a name and, if the icon is known, its glyph. The name is wrapped
 * first, since the number and length of its lines decide the text size and position.
 */
import { glyphOf } from './glyphs'
import { bold, centred, darker, group, lighter, numberOf, path, Pen, rect, shadow, text } from './paint'
import { studio } from './studio'
import { anyColour, tintOf } from './tints'

/** Wraps a name: at the first space, then into lines of about equal length. */
function lines(name: string): string[] {
  const [first = '', ...rest] = name.split(' ')
  return [first, rest.join(' ')].flatMap(part => {
    // Ten characters need two lines, so each gets 5 rather than 7 and 3. An empty part gives NaN,
    // replaced by 1, and then matches nothing.
    const length = Math.ceil(part.length / Math.ceil(part.length / 7))
    return part.match(new RegExp(`.{1,${length || 1}}`, 'gu')) ?? []
  })
}

/** The fallback for goods without their own drawing: a box with their name on it. */
export function drawPack(name: string, icon: string, colour: string): string {
  const pen = new Pen()
  const tint = tintOf(name, 0, colour || anyColour(numberOf(name)))
  const { main, accent } = tint
  // Compares colour strings by their first hex digit, the red channel, which works for lower-case
  // colours only: dark ink needs a main colour from b up and a wall below e.
  const ink = main > '#b' && tint.wall < '#e' ? darker(main, 0.7) : '#ffffff'
  const [, glyph] = glyphOf(icon) ?? []
  const words = lines(name)
  const size = Math.min(58, 260 / Math.max(...words.map(line => line.length)))
  const first = 500 - (words.length - 1) * size * 0.6 + (glyph ? 26 : -60)
  return pen.picture(800, 800, studio(pen, tint, numberOf(name)) + shadow(pen, 420, 664, 270) +
    path('M230 246l60-50h310l-50 50z', pen.across(lighter(main, 0.45), lighter(main, 0.2))) +
    path('M550 246l50-50v410l-50 56z', pen.down(darker(main, 0.2), darker(main, 0.34))) +
    rect(230, 246, 320, 416, 4, pen.slant(lighter(main, 0.2), main, darker(main, 0.08))) + rect(230, 600, 320, 16, 0, accent) +
    (glyph ? group('translate(300 270) scale(1.5)', glyph(main).replaceAll(/#ffffff|#fff/g, ink)) : '') +
    words.map((line, at) => text(line, 390, first + at * size * 1.2, size, ink, `${bold} ${centred}`)).join(''))
}
