import { pointsName } from './settings'

type Operand = string | number
type Operation = 'add' | 'subtr' | 'mul' | 'div'

/** Parses an amount into exact integer digits and a count of decimals. Undefined unless it is a plain decimal. */
function readDecimal(operand: Operand) {
  const text = String(operand)
  if (!/^-?\d+(\.\d*)?$/.test(text)) return undefined
  const [whole = '', fraction = ''] = text.split('.')
  return { digits: BigInt(whole + fraction), decimals: fraction.length }
}

/** Rounds correctly even if the digits exceed a double's precision. */
const toNumber = (digits: bigint, decimals: number) => Number(`${digits}e-${decimals}`)

/** Exact decimal arithmetic. NaN if an operand is not a number. */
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
  /** Formats an amount with two decimals. */
  money: (amount: Operand) => {
    const cents = calculate('mul', amount, 100)
    return Number.isNaN(cents) ? '0.00' : (Math.round(cents) / 100).toFixed(2)
  },
}

/** Decimal arithmetic for callers that have the operation's name as a string. */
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

/** Prefixes a positive amount with exactly one plus sign, whether or not the backend has sent one. */
export const signed = (amount: string | number): string => String(amount ?? '').replace(/^\+?/, Number(amount) > 0 ? '+' : '')

/** A text with an amount: known`￥${price}`. "" if the backend has sent none, because rows without a text are left out. */
export const known = (texts: TemplateStringsArray, ...values: unknown[]): string => (
  values.some(value => value === undefined || value === null || value === '' || Number.isNaN(value)) ? '' : String.raw({ raw: texts }, ...values)
)

/** Splits a comma-separated list. The backend may send it as a number if it has one entry, as an array, or as null. */
export const splitList = (list: Scalar | readonly Scalar[] | null | undefined): string[] => String(list ?? '').split(',').filter(Boolean)

/** Masks the middle of a mobile number: "138****0003". "" if there is none. */
export function maskMobile(mobile: Scalar | null | undefined): string {
  const text = String(mobile ?? '')
  return text && `${text.slice(0, 3)}****${text.slice(7, 11)}`
}

/** Whether a flag is set: to 1, true or any word. 0, "0", "" and null mean that it isn't. */
export const isSet = (flag: unknown): boolean => Boolean(flag) && Number(flag) !== 0

/** Pads a part of a time or date: "07". */
export const twoDigits = (part: number | string): string => String(part).padStart(2, '0')

/** Abbreviates large counts: "1.3K", "2.5W". */
export function formatNumber<Count extends string | number>(count: Count): Count | string {
  const number = Number(count)
  if (number >= 10_000) return `${(number / 10_000).toFixed(1)}W`
  if (number >= 1000) return `${(number / 1000).toFixed(1)}K`
  return count
}

/** The name (mode 1) or unit (mode 2) of an account's amounts. */
export function typeFiltering(kind: string | null | undefined, mode: number): string {
  if (kind === 'credit1') return pointsName()
  if (kind === 'credit3') return mode === 1 ? '佣金' : '￥'
  return ''
}

/** Reads one value from a URL's query. The key is case-insensitive. */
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
 * Formats a time: Unix seconds or a date string from the backend, or milliseconds from the phone. Any other string is returned unchanged.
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

/** A date whose UTC fields are China's time. Takes seconds or milliseconds, as `parseTimeFun` does. */
export const inChina = (time: number) => new Date((time < 1e11 ? time * 1000 : time) + 8 * 3_600_000)

/** Formats a time at a cinema like `parseTimeFun`, but in China's time zone, wherever the phone is. A date text is in it already. */
export const cinemaTime = (time: Timestamp | undefined, code?: number): string =>
  parseTimeFun(Number(time) ? inChina(Number(time)).toISOString().slice(0, 19) : time, code)

/** The mobile number check used everywhere, regardless of the dial code. */
export const isMobile = (text: string): boolean => /^1[3-9]\d{9}$/.test(text)

/** A mainland ID card number: region, date of birth, three digits and a check digit. */
export const isIdentityCard = (text: string): boolean =>
  /^[1-9]\d{5}(19|20)\d\d(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.test(text)

/** A mobile number, or a landline number with or without its area code: "0571-87654321". */
export const isPhone = (text: string): boolean => isMobile(text) || /^(0\d{2,3}-)?\d{7,8}$/.test(text)
