// Requests that must not be sent twice are stored here before they leave, until their outcome is known. See docs/payments.md.
import { insist, joined, settled, type Call, type ReplyEnvelope } from '@/api'
import { userInfo } from '@/common/session'
import type { Question } from '@/common/writeLock'
import { setting } from '@/config/setting'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { journalKey, type About, type Ledger } from './ledgers'
import { numberOf, sameSum, sumOf, type PayOrder } from './payment'

export interface Details {
  sum?: Amount
  /** The order that the request pays. */
  order?: PayOrder
  /** The request creates an order and moves no money. */
  createsOrder?: boolean
  /** The request only starts a payment, which the user completes in another app. */
  viaApp?: boolean
  about?: About
}

export interface Entry extends Details {
  id: string
  user?: string
  /** The service's name in `routes/ledgers.ts`. */
  ledger: string
  /** When the request left. Renewed when it ends without a response, and when the user returns from a payment app. */
  at: number
  /** The numbers in the service's list before the request left; missing if the list couldn't be read. */
  before?: string[]
  /** The payment app reported that it was cancelled or failed. */
  cancelled?: boolean
}

/** `unpaid`: the request created this order. */
export type Outcome = { status: 'done' | 'notDone' | 'unknown' } | { status: 'unpaid'; order: PayOrder }

/** How long the backend may still be working on a request. */
const backendTimeout = 60_000
/** How long the journal may keep the user waiting. */
const lookUpTimeout = Number(setting('LOOKUP_TIMEOUT', '3000'))

const isEntry = (entry?: Partial<Entry> | null) => typeof entry?.id === 'string' && typeof entry.ledger === 'string'
  && typeof entry.at === 'number' && Array.isArray(entry.before ?? []) && entry.order !== null

function read(): Entry[] {
  const stored = storage.get<Entry[]>(journalKey)
  return Array.isArray(stored) ? stored.filter(isEntry) : []
}
const write = (entries: Entry[]) => (entries.length ? storage.set(journalKey, entries) : storage.remove(journalKey))

/** `at` by the monotonic clock, for entries of this run: setting the phone's clock doesn't age them. Infinity while in flight. */
const startedAt = new Map<string, number>()
/** Orders paid in this run. A page further down the stack may still offer to pay them. */
const paidOrders = new Map<string, Entry>()

export const isRecent = ({ id, at }: Entry) =>
  (startedAt.has(id) ? performance.now() - startedAt.get(id)! : Date.now() - at) < backendTimeout
export const isInFlight = ({ id }: Entry) => startedAt.get(id) === Infinity
export const isSameOrder = (a?: PayOrder, b?: PayOrder) => Boolean(numberOf(a)) && numberOf(a) === numberOf(b)

/** The signed-in user's entries: all, or those of one service. With an `order`, also its earlier payment in this run. */
export function openEntries(service?: string, order?: PayOrder): Entry[] {
  const paid = [...paidOrders.values()].filter(entry => isSameOrder(entry.order, order))
  return [...read(), ...paid].filter(({ user, ledger }) => user === userInfo()?.no && (!service || ledger === service))
}

export function closeEntry({ id }: Entry): void {
  paidOrders.delete(id)
  write(read().filter(entry => entry.id !== id))
}

/** Starts the entry's 60 seconds again. */
export function renewEntry(entry: Entry, changes: Pick<Entry, 'cancelled'> = {}): void {
  Object.assign(entry, changes, { at: Date.now() })
  startedAt.set(entry.id, performance.now())
  write(read().map(each => (each.id === entry.id ? entry : each)))
}

const newEntry = (ledger: string, details: Details & Pick<Entry, 'before'>): Entry =>
  ({ id: `${Date.now()} ${Math.random().toString(36).slice(2)}`, user: userInfo()?.no, ledger, at: Date.now(), ...details })

/** Closes all entries about an order that is paid now, and remembers it until the client ends. */
export function notePaid(service: string, { isPaid }: Ledger, { order, ...details }: Details): void {
  openEntries(service, order).filter(entry => isSameOrder(entry.order, order)).forEach(closeEntry)
  const entry = newEntry(service, { order, ...details })
  if (isPaid && numberOf(order)) paidOrders.set(entry.id, entry)
}

/** The answer; undefined if the request fails or is refused, or its response can't be read. */
export async function query<Answer>(
  { endpoint, method, fields, answer, next }: Question<Answer>, onRefused?: (reply: ReplyEnvelope) => void,
): Promise<Answer | undefined> {
  const reply = await insist(() => joined<never>(method ?? 'post', endpoint, fields, { warning: false }))
  if (reply?.code !== 200) return void (reply && onRefused?.(reply))
  try {
    const further = next?.(reply.data)
    return further ? query(further, onRefused) : answer(reply.data)
  } catch {
    return undefined
  }
}

/** The result; undefined if it takes longer than the user should wait. */
export const inTime = <Result>(work: Promise<Result>) =>
  Promise.race([work, new Promise<undefined>(resolve => setTimeout(() => resolve(undefined), lookUpTimeout))])

/** Asks the backend what became of an entry. It leaves the entry open: the caller closes it once the user is told. */
export async function lookUp(entry: Entry, ledger: Ledger): Promise<Outcome> {
  // Read before the look-up leaves: its answer may describe that moment.
  const mayStillArrive = isRecent(entry) && !entry.cancelled
  const outcome = await inTime(search(entry, ledger))
  if (outcome?.status === 'done') ledger.onDone?.(entry.about ?? {})
  return !outcome || outcome.status === 'notDone' && mayStillArrive ? { status: 'unknown' } : outcome
}

/** What the backend has on record right now. */
async function search({ order, sum, before, createsOrder, about = {} }: Entry, ledger: Ledger): Promise<Outcome> {
  if (order && ledger.isPaid) {
    const paid = await query(ledger.isPaid(order, about))
    return { status: paid === undefined ? 'unknown' : paid ? 'done' : 'notDone' }
  }
  const records = before && await query(ledger.newest(about))
  if (!records) return { status: 'unknown' }

  // Each earlier number accounts for one row: numbers may repeat.
  const earlier = [...before]
  const added = records.filter(({ number }) => {
    const index = earlier.indexOf(String(number))
    return index < 0 || !earlier.splice(index, 1)
  })
  // If no earlier row is left on the first page, ours may have been pushed off it as well.
  let doubtful = before.length > 0 && added.length > 0 && added.length === records.length
  for (const record of added) {
    const due = record.due && (ledger.due ? await query(ledger.due(record.due)) : record.due)
    if (record.due && !due) return { status: 'unknown' }
    const unpaid = typeof due === 'object' ? due : undefined
    const recordSum = ledger.cumulative ? Number(record.number) - Number(before[0]) : record.sum ?? sumOf(unpaid)
    const comparable = sum !== undefined && recordSum !== undefined
    if (due === 'none' || comparable && !sameSum(sum, recordSum)) continue
    if (record.ambiguous) doubtful = true
    else if (unpaid && createsOrder) return { status: 'unpaid', order: unpaid }
    // A new order is rarely paid already, so only its sum can identify a paid one as ours.
    else if (!unpaid && (comparable || !createsOrder)) return { status: 'done' }
  }
  return { status: doubtful ? 'unknown' : 'notDone' }
}

/**
 * Stores an entry, and waits until the phone has written it. Undefined if the user has left the page or the session has ended meanwhile.
 */
export async function addEntry(page: Page, service: string, ledger: Ledger, details: Details): Promise<Entry | undefined> {
  const session = storage.get('uSid')
  const records = details.order && ledger.isPaid ? undefined : await inTime(query(ledger.newest(details.about ?? {})))
  // A 401 for the list has ended the session, and the login page is opening.
  if (page.closed || session && storage.get('uSid') !== session) return
  const entry = newEntry(service, { ...details, before: records?.map(({ number }) => String(number)) })
  write([...read(), entry])
  await inTime(storage.written())
  return entry
}

/** `accepted`: code 200. `refused` has no `reply` where the request client has dealt with it (401, 403). */
export type Sent<Data> = Outcome | { status: 'accepted'; reply: ReplyEnvelope<Data> } | { status: 'refused'; reply?: ReplyEnvelope<Data> }

/** Sends the request of an entry. Closes the entry if nothing was done; after a success the caller does, when it tells the user. */
export async function send<Data>(entry: Entry, ledger: Ledger, call: () => Call<Data>): Promise<Sent<Data>> {
  startedAt.set(entry.id, Infinity)
  const { reply, how } = await settled(call())
  renewEntry(entry)
  if (reply?.code === 200) return { status: 'accepted', reply }

  // A gateway's error says nothing about the backend behind it, even when it comes as JSON.
  const lost = how !== 'reply' || reply !== undefined && (!reply?.code || [502, 503, 504].includes(Number(reply.code)))
  // Also after a refusal: phones repeat a request whose connection broke, and then only the repetition is refused.
  const outcome: Outcome = entry.viaApp ? { status: 'notDone' } : await lookUp(entry, ledger)
  if (outcome.status === 'done' || outcome.status === 'unpaid') return outcome
  if (lost && !entry.viaApp) return { status: 'unknown' }
  closeEntry(entry)
  return lost ? { status: 'notDone' } : { status: 'refused', reply }
}
