import type { Books, User } from '../books'
import { refuse } from '../server/call'
import { day } from '../times'

/** A transaction on a vertical's own account, in hundredths. */
export interface Entry<Type = string> {
  id: number
  user: string
  type: Type
  /** Positive for income, negative for spending. */
  amount: number
  after: number
  at: number
  remark: string
}

interface Owner { books: Books; user: User }

/**
 * An extra account besides points, balance and commission, such as passes or vouchers. It can't go negative, and every transaction is
 * recorded. `name` appears in the "insufficient" message.
 */
export function accountBook<Type, Row extends Entry<Type> = Entry<Type>>(name: string, entries: (books: Books) => Row[]) {
  const own = ({ books, user }: Owner) => entries(books).filter(each => each.user === user.no)
  const held = (owner: Owner) => own(owner).at(-1)?.after ?? 0
  const sum = (rows: readonly Row[]) => rows.reduce((total, { amount }) => total + amount, 0)

  return {
    held,
    /** Total income and total spending. */
    gained: (owner: Owner) => sum(own(owner).filter(({ amount }) => amount > 0)),
    spent: (owner: Owner) => -sum(own(owner).filter(({ amount }) => amount < 0)),
    /** Newest first. */
    records: (owner: Owner) => own(owner).toReversed(),

    move(owner: Owner, type: Type, amount: number, more: Partial<Row> = {}): Row {
      const after = held(owner) + amount
      if (after < 0) refuse(`${name}不足`)
      const rows = entries(owner.books)
      const entry = { id: rows.length + 1, user: owner.user.no, type, amount, after, at: Date.now(), remark: '', ...more } as Row
      rows.push(entry)
      return entry
    },
  }
}

/** Seeds an account's history from rows of `[type, amount in hundredths, days ago, extra fields]`, oldest first. */
export function seedAccount<Type, More extends object = object>(
  user: string, rows: readonly (readonly [type: Type, amount: number, days: number, more?: More])[],
): (Entry<Type> & More)[] {
  let after = 0
  return rows.map(([type, amount, days, more], index) => ({
    id: index + 1, user, type, amount, after: after += amount, at: Date.now() - days * day, remark: '', ...more as More,
  }))
}

export const memberByMobile = (books: Books, mobile: string) => books.users.find(user => user.mobile === mobile) ?? refuse('该会员不存在')
