import type { Question } from '@/common/writeLock'
import { storage } from '@/phone/storage'
import type { PayOrder } from './payment'

/** Parameters of a look-up, such as the id of the home whose fees are paid. They are stored with the journal entry. */
export type About = Record<string, Scalar>

/** One row of a service's list: an order, or a movement in an account. */
export interface LedgerRecord {
  /** Identifies the row. */
  number: Amount
  sum?: Amount
  /** Set for an unpaid order: the fields of its pay request. */
  due?: PayOrder | false
  /** The row may be of another kind (a purchase instead of a transfer): a match then gives "unknown", not "done". */
  ambiguous?: boolean
}

/** How the journal looks up the outcome of one service's requests. */
export interface Ledger {
  /** The first page of the service's list, in any order. */
  newest: (about: About) => Question<LedgerRecord[]>
  /** The list is one running total, given as `number`: the sum is what it has grown by. */
  cumulative?: boolean
  /** Whether an order is paid; undefined if the response doesn't say. Without it, a payment is looked up in `newest`. */
  isPaid?: (order: PayOrder, about?: About) => Question<boolean | undefined>
  /** Reads an order whose list row lacks its sum or state: its pay fields, 'done' if it is paid, 'none' if it is closed. */
  due?: (order: PayOrder) => Question<PayOrder | 'done' | 'none'>
  /** Called when a look-up confirms a request, on whichever page. */
  onDone?: (about: About) => void
  /** Where "去查看" leads. */
  page: string
  /** Tells the user that the last request went through. Must contain "已", which becomes "可能已" while that is unknown. */
  done?: string
}

/** Ledgers by service name. They load on demand: the page that looks an entry up is often not the one that sent it. */
export type Ledgers = Record<string, () => Promise<Ledger>>

let load = async (): Promise<Ledgers> => ({})
export const keepLedgers = (table: () => Promise<Ledgers>) => void (load = table)
export const ledgerNamed = async (name: string): Promise<Ledger | undefined> => (await load())[name]?.()

export const journalKey = 'sent'

/** For pages that don't pay: reports requests that went through unnoticed. Loads the journal only if it has entries. */
export function reportUnnoticed(): void {
  if (storage.get(journalKey)) import('./warnings').then(({ reportInBackground }) => reportInBackground(), () => {})
}
