import type { Books, User } from '../books'
import { refuse } from '../server/call'
import { day } from '../times'

/** A movement in an account that a scheme keeps for its members, in hundredths. */
export interface Entry<Type = string> {
  id: number
  user: string
  type: Type
  /** Above 0 comes in, below 0 goes out. */
  amount: number
  after: number
  at: number
  remark: string
}

interface Owner { books: Books; user: User }

/**
 * An account beside the user's points, balance and commission, such as one for passes or vouchers: it never falls below 0, and what
 * has happened in it is on record. `name` is what there is too little of.
 */
export function accountBook<Type, Row extends Entry<Type> = Entry<Type>>(name: string, entries: (books: Books) => Row[]) {
  const own = ({ books, user }: Owner) => entries(books).filter(each => each.user === user.no)
  const held = (owner: Owner) => own(owner).at(-1)?.after ?? 0
  const sum = (rows: readonly Row[]) => rows.reduce((total, { amount }) => total + amount, 0)

  return {
    held,
    /** All that has ever come in, or gone out. */
    gained: (owner: Owner) => sum(own(owner).filter(({ amount }) => amount > 0)),
    spent: (owner: Owner) => -sum(own(owner).filter(({ amount }) => amount < 0)),
    /** The newest first. */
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

/** What has happened in an account so far, from the oldest on: `[type, amount in hundredths, days ago]`, and what else there is to it. */
export function seedAccount<Type, More extends object = object>(
  user: string, rows: readonly (readonly [type: Type, amount: number, days: number, more?: More])[],
): (Entry<Type> & More)[] {
  let after = 0
  return rows.map(([type, amount, days, more], index) => ({
    id: index + 1, user, type, amount, after: after += amount, at: Date.now() - days * day, remark: '', ...more as More,
  }))
}

export const memberByMobile = (books: Books, mobile: string) => books.users.find(user => user.mobile === mobile) ?? refuse('该会员不存在')
