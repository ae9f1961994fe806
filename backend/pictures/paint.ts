/** Drawing primitives: colours, gradients and shapes, as SVG source. */

/** Mixes two colours like "#rrggbb"; 0 gives the first, 1 the second. */
export function mix(from: string, to: string, part: number): string {
  const channel = (at: number) => {
    const a = parseInt(from.slice(at, at + 2), 16)
    const b = parseInt(to.slice(at, at + 2), 16)
    return Math.round(a + (b - a) * part).toString(16).padStart(2, '0')
  }
  return `#${channel(1)}${channel(3)}${channel(5)}`
}
export const lighter = (colour: string, part: number) => mix(colour, '#ffffff', part)
/** Shadows lean towards blue-black, which keeps colours from going muddy. */
export const darker = (colour: string, part: number) => mix(colour, '#1c1930', part)

/** Collects the gradients of one picture and hands out references to them. */
export class Pen {
  private readonly gradients = new Map<string, string>()

  /** A vertical gradient with evenly spaced stops; use "#rrggbbaa" for transparency. */
  down(...colours: string[]) { return this.linear('x2="0" y2="1"', colours) }
  across(...colours: string[]) { return this.linear('', colours) }
  slant(...colours: string[]) { return this.linear('x2="1" y2="1"', colours) }
  /** A radial gradient, from the centre outwards. */
  glow(...colours: string[]) { return this.gradient('radialGradient', '', colours) }
  /** Shading for an upright cylinder, lit from the left. */
  tube(colour: string) {
    return this.across(darker(colour, 0.16), lighter(colour, 0.12), lighter(colour, 0.42), lighter(colour, 0.08), colour, darker(colour, 0.12), darker(colour, 0.28))
  }
  /** Shading for a sphere, lit from the upper left. */
  ball(colour: string) {
    return this.gradient('radialGradient', 'cx=".36" cy=".28" r=".75"', [lighter(colour, 0.6), lighter(colour, 0.1), colour, darker(colour, 0.35)])
  }
  /** Shading for a flat or slightly curved surface, lit from the upper left. */
  face(colour: string) { return this.slant(lighter(colour, 0.32), colour, darker(colour, 0.14)) }

  picture(width: number, height: number, body: string, box = `0 0 ${width} ${height}`) {
    const defs = [...this.gradients].map(([key, id]) => key.replace('>', ` id="${id}">`)).join('')
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box}"><defs>${defs}</defs>${body}</svg>`
  }

  private linear(direction: string, colours: string[]) {
    return this.gradient('linearGradient', direction || 'x2="1"', colours)
  }

  private gradient(element: string, direction: string, colours: string[]) {
    const stops = colours.map((colour, at) => `<stop offset="${+(at / (colours.length - 1)).toFixed(2)}" stop-color="${colour}"/>`).join('')
    const key = `<${element} ${direction}>${stops}</${element}>`
    const id = this.gradients.get(key) ?? `g${this.gradients.size}`
    this.gradients.set(key, id)
    return `url(#${id})`
  }
}

export const path = (d: string, fill: string, more = '') => `<path d="${d}" fill="${fill}"${more && ' ' + more}/>`
export const rect = (x: number, y: number, width: number, height: number, radius: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"${more && ' ' + more}/>`
export const oval = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${fill}"${more && ' ' + more}/>`
export const disc = (x: number, y: number, r: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${r}" fill="${fill}"${more && ' ' + more}/>`
export const stroke = (d: string, colour: string, width: number, more = '') =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"${more && ' ' + more}/>`
export const group = (transform: string, ...parts: string[]) => `<g transform="${transform}">${parts.join('')}</g>`

/** The soft shadow under an object. */
export const shadow = (pen: Pen, x: number, y: number, rx: number, ry = rx * 0.14) =>
  oval(x, y, rx, ry, pen.glow('#2a23405c', '#2a23402e', '#2a234000'))

const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const escape = (text: string) => text.replace(/[&<>"]/g, sign => escapes[sign]!).replace(/[\0-\x1f\ufffe\uffff]|\p{Surrogate}/gu, '')

const fonts = '"PingFang SC","Noto Sans CJK SC",sans-serif'
export function text(words: string, x: number, y: number, size: number, fill: string, more = '') {
  return `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" font-family='${fonts}'${more && ' ' + more}>${escape(words)}</text>`
}
export const bold = 'font-weight="700"'
export const centred = 'text-anchor="middle"'

/** A stable hash of a string, used to pick colours. */
export function numberOf(words: string): number {
  let sum = 7
  for (const sign of words) sum = (sum * 31 + sign.codePointAt(0)!) % 1_000_003
  return sum
}
export const pick = <T>(list: readonly T[], at: number): T => list[Math.abs(Math.trunc(at) || 0) % list.length]!

/** Looks up an untrusted name from a URL, ignoring inherited properties. */
export const entryOf = <T>(table: Record<string, T>, name: string): T | undefined => (Object.hasOwn(table, name) ? table[name] : undefined)
