/** A picture's file name encodes its content, so any URL can be rendered on demand. */

const fileOf = (words: string) => `${Buffer.from(words).toString('hex')}.png`

export type Argument = string | number | null

export const addressOf = (what: string, ...details: Argument[]) =>
  `/uploads/image/20260318/${fileOf(`${what}:${JSON.stringify(details)}`)}`

export interface Order { what: string; details: Argument[] }

/** Decodes a picture URL; undefined if the file name isn't in our format. */
export function orderOf(address: string): Order | undefined {
  const hex = /([0-9a-f]+)\.png(?:[?#].*)?$/i.exec(address)?.[1]
  const words = hex ? Buffer.from(hex, 'hex').toString() : ''
  const [, what, rest] = /^(\w+):(.*)$/s.exec(words) ?? []
  if (!what || rest === undefined) return
  try {
    const details: unknown = JSON.parse(rest)
    if (Array.isArray(details)) return { what, details: details.map(one => (typeof one === 'number' || typeof one === 'string' ? one : null)) }
  } catch {
    // Not JSON: a named picture, in the form "group:name".
  }
  return { what, details: [rest] }
}
