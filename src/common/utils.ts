import { pointsName } from './settings'

type Operand = string | number
type Operation = 'add' | 'subtr' | 'mul' | 'div'

/** An amount as an exact integer at a power of ten; nothing for texts that aren't plain decimals. */
function readDecimal(operand: Operand) {
  const text = String(operand)
  if (!/^-?\d+(\.\d*)?$/.test(text)) return undefined
  const [whole = '', fraction = ''] = text.split('.')
  return { digits: BigInt(whole + fraction), decimals: fraction.length }
}

/** Correctly rounded, also where the digits exceed what a double holds exactly. */
const toNumber = (digits: bigint, decimals: number) => Number(`${digits}e-${decimals}`)

/** Exact arithmetic on amounts; NaN where an operand is no number. */
function calculate(operation: Operation, first: Operand, second: Operand): number {
  const [a, b] = [readDecimal(first), readDecimal(second)]
  if (!a || !b) return NaN
  if (operation === 'mul') return toNumber(a.digits * b.digits, a.decimals + b.decimals)
  const decimals = Math.max(a.decimals, b.decimals)
  const [x, y] = [a, b].map(({ digits, decimals: own }) => digits * 10n ** BigInt(decimals - own)) as [bigint, bigint]
  if (operation === 'div') return Number(x) / Number(y)
  return toNumber(operation === 'add' ? x + y : x - y, decimals)
}

export const decimal = {
  add: (a: Operand, b: Operand) => calculate('add', a, b),
  subtract: (a: Operand, b: Operand) => calculate('subtr', a, b),
  multiply: (a: Operand, b: Operand) => calculate('mul', a, b),
  divide: (a: Operand, b: Operand) => calculate('div', a, b),
  /** An amount with its two decimals. */
  money: (amount: Operand) => {
    const cents = calculate('mul', amount, 100)
    return Number.isNaN(cents) ? '0.00' : (Math.round(cents) / 100).toFixed(2)
  },
}

/** The same arithmetic by the name of the operation, where that name is data. */
export function computeNum(computeType: string, a: Operand, b: Operand): number | 'error' | undefined {
  const operations = ['add', 'subtr', 'mul', 'div']
  if (!operations.includes(computeType)) {
    if (operations.join(', ').includes(computeType)) return 'error'
    console.error('computeNum函数参数错误，“computeType”计算类型！', computeType)
    return undefined
  }
  if (!readDecimal(a) || !readDecimal(b)) {
    console.error('computeNum函数参数错误，参数非数字！', a, b)
    return undefined
  }
  return calculate(computeType as Operation, a, b)
}

/** As clocks and calendars show numbers: "07". */
/** A gain with one plus sign, whether or not the backend has sent one. */
export const signed = (amount: string | number): string => String(amount ?? '').replace(/^\+?/, Number(amount) > 0 ? '+' : '')

export const twoDigits = (part: number | string): string => String(part).padStart(2, '0')

/** Large counts in short: "1.3K", "2.5W". */
export function formatNumber<Count extends string | number>(count: Count): Count | string {
  const number = Number(count)
  if (number >= 10_000) return `${(number / 10_000).toFixed(1)}W`
  if (number >= 1000) return `${(number / 1000).toFixed(1)}K`
  return count
}

/** What an account's amounts are called (mode 1) or marked with (mode 2). */
export function typeFiltering(kind: string | null | undefined, mode: number): string {
  if (kind === 'credit1') return pointsName()
  if (kind === 'credit3') return mode === 1 ? '佣金' : '￥'
  return ''
}

/** One value of a query, found without regard to case. */
export function getQueryStringUrl(address: string, key: string): string | undefined {
  const query = address.split('?')[1] ?? ''
  const pair = query.split('&').find(text => text.toLowerCase().startsWith(`${key.toLowerCase()}=`))
  if (!pair) return undefined
  const value = pair.slice(key.length + 1)
    .replace(/%u([0-9a-f]{4})/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16)))
  try {
    return decodeURIComponent(value)
  } catch {
    return value
  }
}

const timeFormats: Record<number, string> = {
  0: 'Y-M-D h:m:s',
  1: 'Y-M-D',
  2: 'Y-M-D',
  3: 'Y-M-D',
  4: 'Y-M-D',
  6: 'M-D',
  7: 'Y-M-D h:m',
}

/** Reads "2026-03-05 08:09:07" as local time, field by field: WebKit's `Date` doesn't accept that form. */
function readDate(text: string): Date | undefined {
  const [year, month, day, hour, minute, second] = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T](\d\d?):(\d\d)(?::(\d\d))?)?$/
    .exec(text)?.slice(1).map(part => Number(part ?? 0)) ?? []
  if (year) return new Date(year, month! - 1, day, hour, minute, second)
  // Old phones: they read ISO 8601, with its T.
  return /^\d{4}-\d\d-\d\dT/.test(text) && Date.parse(text) ? new Date(text) : undefined
}

/**
 * Times come as seconds or date texts from the backend, and as milliseconds from the phone's own dates. Any other text is shown as
 * it is.
 */
export function parseTimeFun(time: string | number | null | undefined, code = 0): string {
  const number = Number(time)
  if (!time || number === 0 || String(time).startsWith('0000-')) return ''
  const date = number ? new Date(number < 1e11 ? number * 1000 : number) : readDate(String(time))
  if (!date) return String(time)
  const parts: Record<string, string> = {
    Y: String(date.getFullYear()), M: twoDigits(date.getMonth() + 1), D: twoDigits(date.getDate()),
    h: twoDigits(date.getHours()), m: twoDigits(date.getMinutes()), s: twoDigits(date.getSeconds()),
  }
  return (timeFormats[code] ?? timeFormats[0]!).replace(/\w/g, letter => parts[letter]!)
}

/** The one test of a mobile number, whatever its dial code. */
export const isMobile = (text: string): boolean => /^1[3-9]\d{9}$/.test(text)

/** The number of a mainland identity card: a place, a birthday, three digits and one that checks them. */
export const isIdentityCard = (text: string): boolean =>
  /^[1-9]\d{5}(19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.test(text)

/** A mobile number, or one of a fixed line with or without its area code: "0571-87654321". */
export const isPhone = (text: string): boolean => isMobile(text) || /^(0\d{2,3}-)?\d{7,8}$/.test(text)
