/**
 * A page address: a route and a query, "/pages/order/list?status=1".
 *
 * Operators, templates and older links have hand-written queries: raw JSON, Chinese, "#", a second "?". So queries are parsed here and
 * never by a URL parser.
 */
export interface PageAddress {
  /** Without its leading slash, as in the route table. */
  route: string
  query: PageQuery
  /** With its leading slash and its query, exactly as it was opened. */
  path: string
}

export function parseAddress(address: string): PageAddress {
  const path = address.startsWith('/') ? address : `/${address}`
  const mark = path.indexOf('?')
  return {
    path,
    route: path.slice(1, mark < 0 ? undefined : mark),
    query: new PageQuery(mark < 0 ? '' : path.slice(mark + 1)),
  }
}

export class PageQuery {
  private readonly values = new Map<string, { raw: string; start: number }>()

  constructor(readonly source: string) {
    for (let at = 0; at < source.length;) {
      const end = pairEnd(source, at)
      const equals = source.indexOf('=', at)
      const named = equals >= 0 && equals < end
      const name = source.slice(at, named ? equals : end)
      const start = named ? equals + 1 : end
      if (name && !this.values.has(name)) this.values.set(name, { raw: source.slice(start, end), start })
      at = end + 1
    }
  }

  get names(): string[] {
    return [...this.values.keys()]
  }

  has(name: string): boolean {
    return this.values.has(name)
  }

  /** The value without decoding. */
  raw(name: string): string {
    return this.values.get(name)?.raw ?? ''
  }

  /** The value, decoded once. Text that was never encoded is returned unchanged. */
  text(name: string): string {
    return decodeOnce(this.raw(name))
  }

  /** Parses the value as JSON: first as it is, then decoded once. */
  json<T>(name: string): T | undefined {
    const raw = this.raw(name)
    return parseJson<T>(raw) ?? parseJson<T>(decodeOnce(raw))
  }

  /** Everything after "name=", for an unencoded URL whose own "&" would end the value. */
  rest(name: string): string {
    const value = this.values.get(name)
    return value ? this.source.slice(value.start) : ''
  }
}

/** Builds an address with an encoded query. Objects become JSON; null and undefined fields are omitted. */
export function withQuery(route: string, fields: Record<string, unknown>): string {
  const pairs = Object.entries(fields)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) =>
      `${name}=${encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : String(value))}`)
  return pairs.length ? `${route}${route.includes('?') ? '&' : '?'}${pairs.join('&')}` : route
}

/** The address as a URL fragment: encoded once, with its separators left readable. */
export function toFragment(path: string): string {
  return '#' + encodeURIComponent(path).replace(/%(?:2F|3F|3D|26|3A|2C)/g, decodeURIComponent)
}

export function fromFragment(fragment: string): string {
  return decodeOnce(fragment.replace(/^#/, ''))
}

function decodeOnce(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function parseJson<T>(text: string): T | undefined {
  if (!/^\s*[{[]/.test(text)) return undefined
  try {
    return JSON.parse(text) as T
  } catch {
    return undefined
  }
}

/** A pair ends at the next "&", but not inside a value that is raw JSON. */
function pairEnd(source: string, from: number): number {
  const next = source.indexOf('&', from)
  const end = next < 0 ? source.length : next
  const equals = source.indexOf('=', from)
  if (equals < 0 || equals >= end || !'{['.includes(source.charAt(equals + 1) || ' ')) return end
  return jsonEnd(source, equals + 1) ?? end
}

function jsonEnd(source: string, from: number): number | undefined {
  let depth = 0
  let quoted = false
  for (let at = from; at < source.length; at++) {
    const char = source[at]
    if (quoted) {
      if (char === '\\') at++
      else if (char === '"') quoted = false
    } else if (char === '"') quoted = true
    else if (char === '{' || char === '[') depth++
    else if ((char === '}' || char === ']') && --depth === 0) {
      return at + 1 === source.length || source[at + 1] === '&' ? at + 1 : undefined
    }
  }
  return undefined
}
