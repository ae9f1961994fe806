import { blame } from './call'
import { parseCents } from '../money'

interface Range {
  min?: number
  max?: number
}

/**
 * A request's parameters. Each reader accepts the wire form (numbers may be strings) and refuses a malformed value. Pass a default for an
 * optional field: `{ or: '' }`.
 */
export class Params {
  constructor(readonly raw: Record<string, unknown>) {}

  has(name: string): boolean {
    const value = this.raw[name]
    return value !== undefined && value !== null && value !== ''
  }

  text<T = never>(name: string, options: { or?: T; max?: number; pattern?: RegExp } = {}): string | T {
    return this.read(name, options, value => {
      if (typeof value !== 'string' && typeof value !== 'number') return
      const text = String(value)
      if (text.length <= (options.max ?? 10_000) && (options.pattern?.test(text) ?? true)) return text
    })
  }

  integer<T = never>(name: string, options: { or?: T } & Range = {}): number | T {
    return this.read(name, options, value => {
      const number = /^-?\d+$/.test(String(value)) ? Number(value) : NaN
      if (Number.isSafeInteger(number) && inRange(number, options)) return number
    })
  }

  id<T = never>(name: string, options: { or?: T } = {}): number | T {
    return this.integer(name, { ...options, min: 1 })
  }

  /** An amount with at most two decimals, in hundredths. The range is in hundredths too. */
  amount<T = never>(name: string, options: { or?: T } & Range = {}): number | T {
    return this.read(name, options, value => {
      const cents = parseCents(value)
      if (cents !== undefined && inRange(cents, { min: 0, ...options })) return cents
    })
  }

  mobile<T = never>(name: string, options: { or?: T } = {}): string | T {
    return this.text(name, { ...options, pattern: /^1\d{10}$/ })
  }

  /** One of a few values, compared as text, so that 1 and "1" are the same. */
  choice<V extends string | number, T = never>(name: string, values: readonly V[], options: { or?: T } = {}): V | T {
    return this.read(name, options, value => values.find(each => String(each) === String(value)))
  }

  /** An array of objects, or its JSON string. */
  list<T = never>(name: string, options: { or?: T } = {}): Params[] | T {
    return this.read(name, options, value => {
      const list = typeof value === 'string' ? parseJson(value) : value
      if (Array.isArray(list) && list.every(isRecord)) return list.map(each => new Params(each))
    })
  }

  /** A non-empty list of ids. */
  ids(name: string): number[] {
    return this.read(name, {}, value => {
      if (!Array.isArray(value) || !value.length) return
      const ids = value.map(Number)
      if (ids.every(id => Number.isSafeInteger(id) && id > 0)) return ids
    })
  }

  /** The page of `rows` selected by the request's `page` and page size, whose field name varies by service. */
  pageOf<Row>(rows: readonly Row[], defaultSize = 10, sizeField = 'pageSize'): Row[] {
    const page = this.integer('page', { or: 1, min: 1 })
    const size = this.integer(sizeField, { or: defaultSize, min: 1, max: 100 })
    return rows.slice((page - 1) * size, page * size)
  }

  private read<V, T>(name: string, options: { or?: T }, parse: (value: unknown) => V | undefined): V | T {
    if (!this.has(name)) {
      if ('or' in options) return options.or as T
      return blame(`${name} is missing`, `参数错误：缺少${name}`)
    }
    const value = parse(this.raw[name])
    if (value === undefined) return blame(`${name} is malformed: ${JSON.stringify(this.raw[name])}`, `参数错误：${name}`)
    return value
  }
}

function inRange(value: number, { min = -Infinity, max = Infinity }: Range): boolean {
  return value >= min && value <= max
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
