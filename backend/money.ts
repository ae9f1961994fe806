import type { Books, User } from './books'
import { refuse } from './server/call'

/** Formats cents with two decimals. Amounts are stored as integer hundredths and sent as strings. */
export function yuan(cents: number): string {
  const digits = String(Math.abs(cents)).padStart(3, '0')
  return `${cents < 0 ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`
}

/** Formats points without trailing zeros. */
export function points(hundredths: number): string {
  return yuan(hundredths).replace(/\.?0+$/, '')
}

export function parseCents(value: unknown): number | undefined {
  const match = /^(-?)(\d{1,10})(?:\.(\d{1,2}))?$/.exec(String(value))
  if (!match) return undefined
  const cents = Number(match[2]) * 100 + Number((match[3] ?? '').padEnd(2, '0'))
  return match[1] ? -cents : cents
}

/** credit1 points, credit2 balance, credit3 commission. */
export type Account = 'credit1' | 'credit2' | 'credit3'

export interface AccountEntry {
  id: number
  no: string
  account: Account
  /** Positive for income, negative for spending. */
  amount: number
  after: number
  /** The kind that record lists filter by: 1 充值, 2 转账, 3 提现, 4 消费, 5 退款, 6 返佣, 7 后台变更. */
  type: number
  name: string
  remarks: string
  at: number
}

/** All changes to money and points go through here: no account can go negative, and every transaction is recorded. */
export function move(
  books: Books,
  user: User,
  account: Account,
  amount: number,
  why: { type: number; name: string; remarks?: string },
): AccountEntry {
  if (user[account] + amount < 0) refuse({ credit1: '积分不足', credit2: '余额不足', credit3: '佣金不足' }[account])
  user[account] += amount
  const entry = { id: books.entries.length + 1, no: user.no, account, amount, after: user[account], remarks: '', ...why, at: Date.now() }
  books.entries.push(entry)
  return entry
}
