/** A picture's file name says what it shows, so that every address can be drawn at any time. */

export const sharedFolder = '20260101'

const fileOf = (words: string) => `${Buffer.from(words).toString('hex')}.png`

export type Argument = string | number | null

export const addressOf = (what: string, ...details: Argument[]) =>
  `/uploads/image/20260318/${fileOf(`${what}:${JSON.stringify(details)}`)}`

export interface Order { what: string; details: Argument[] }

/** What an address asks for; nothing if its name isn't one of ours. */
export function orderOf(address: string): Order | undefined {
  const hex = /([0-9a-f]+)\.png(?:[?#].*)?$/i.exec(address)?.[1]
  const words = hex ? Buffer.from(hex, 'hex').toString() : ''
  const [, what, rest] = /^(\w+):(.*)$/s.exec(words) ?? []
  if (!what || rest === undefined) return
  try {
    const details: unknown = JSON.parse(rest)
    if (Array.isArray(details)) return { what, details: details.map(one => (typeof one === 'number' || typeof one === 'string' ? one : null)) }
  } catch {
    // A catalogued picture: its group and its name, as they stand.
  }
  return { what, details: [rest] }
}
