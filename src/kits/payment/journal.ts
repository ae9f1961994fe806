import { insist, joined, settled, type Call, type ReplyEnvelope } from '@/api'
import { ask, hideLoad, showLoad, showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { userInfo } from '@/common/session'
import type { Question } from '@/common/writeLock'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { ledgerNamed } from './ledgers'
import type { PayOrder } from './payment'

/**
 * What was sent is written down before it leaves, and struck off when its outcome is known. The backend takes no mark by
 * which it would know a repetition, and a phone can end the client at any moment: so no page owns what stands here, and
 * whoever sends the next thing learns first what became of the last.
 */
interface Entry extends Subject {
  id: string
  user?: string
  ledger: string
  at: number
  /** The newest numbers that the ledger held when something new was sent: whatever stands above them has come of it. */
  before?: string[]
  /** Another app has it, and may still take the money. */
  away?: boolean
}

/** What is sent, as far as it takes that to find it again. */
export interface Subject {
  /** The order that is being paid. */
  order?: PayOrder
  /** What goes out of an account, where others may take from it meanwhile. */
  sum?: Amount
  /** What its ledger has to know, such as whose it is. */
  about?: About
}
export type About = Record<string, Amount>

/** Something that the backend has on record. */
export interface Held {
  number: Amount
  sum?: Amount
  /** How it is paid, as long as it waits for that. */
  due?: PayOrder | false
}

/** Where the backend tells what became of things of one kind: orders and their payments, or what went out of an account. */
export interface Ledger {
  /** What is on record, newest first. */
  newest: (about: About) => Question<Held[]>
  /** Says it of one order; else what is new in the ledger and not due is what was paid for. */
  isPaid?: (order: PayOrder, about?: About) => Question<boolean>
  /** What the payment of an order takes, where lists don't tell, or what has become of it. */
  due?: (order: PayOrder) => Question<PayOrder | 'done' | 'none'>
  /** Where its users find it. */
  page: string
  /** How they are told that the last one has gone through. */
  done?: string
}

const key = 'sent'
const day = 86_400_000
/** A request can be on its way for so long after its client has ended. */
const travels = 5000

const kept = () => (storage.get<Entry[]>(key) ?? []).filter(({ at }) => Date.now() - at < day)
const keep = (entries: Entry[]) => (entries.length ? storage.set(key, entries) : storage.remove(key))
const strike = (entry: Entry) => keep(kept().filter(({ id }) => id !== entry.id))
const own = () => kept().filter(({ user }) => user === userInfo()?.no)

/** What this run of the client has sent: true once it has been answered, or has failed. */
const ended = new Map<string, boolean>()

function write(ledger: string, what: Subject & Pick<Entry, 'before'>): Entry {
  const entry: Entry = { id: `${Date.now()} ${Math.random().toString(36).slice(2)}`, user: userInfo()?.no, ledger, at: Date.now(), ...what }
  // What only its ledger tells of can't be told from an older one, of which something was learnt just now.
  const isSame = (each: Entry) => each.ledger === ledger && each.user === entry.user && numberOf(each.order) === numberOf(what.order)
  keep([...kept().filter(each => !isSame(each)), entry])
  return entry
}

/** An order's number, under whichever name its pay request has it. */
export const numberOf = ({ order_no, order_sn, order_id, order_code }: PayOrder = {}): string =>
  String(order_no ?? order_sn ?? order_id ?? order_code ?? '')

/** The backend's answer, or the code with which it refuses to give one; neither where nobody is heard. */
export async function inquire<Answer>(
  { endpoint, method, fields, answer, next }: Question<Answer>,
): Promise<{ answer?: Answer; code?: number }> {
  const reply = await insist(() => joined<never>(method ?? 'post', endpoint, fields, { warning: false }))
  if (reply?.code !== 200) return { code: reply?.code }
  const further = next?.(reply.data)
  return further ? inquire(further) : { answer: answer(reply.data) }
}

/**
 * Whether a refused question means that there is no such order any more. A server's fault means nothing, but it may also be all
 * that some services say to that: it must not keep anybody from buying for ever.
 */
const isGone = (code: number | undefined, at = Date.now()) => Boolean(code) && (code !== 500 || Date.now() - at > 600_000)

/** `done` is paid, or needs no payment; `due` waits to be paid; `none` has never arrived, or was refused. */
export type Fate = { how: 'done' | 'none' | 'unknown' } | { how: 'due'; order: PayOrder }

async function learn(entry: Entry, { isPaid, newest, due }: Ledger): Promise<Fate> {
  if (ended.get(entry.id) === false) return { how: 'unknown' }
  if (!ended.has(entry.id)) await new Promise(resolve => setTimeout(resolve, entry.at + travels - Date.now()))

  if (isPaid && entry.order) {
    const { answer, code } = await inquire(isPaid(entry.order, entry.about ?? {}))
    if (answer === undefined && !isGone(code, entry.at)) return { how: 'unknown' }
    return { how: answer ? 'done' : 'none' }
  }
  const { answer: now } = await inquire(newest(entry.about ?? {}))
  if (!now) return { how: 'unknown' }
  const known = now.findIndex(({ number }) => entry.before!.includes(String(number)))
  const made = (known < 0 ? now : now.slice(0, known)).findLast(({ sum }) => sum === undefined || Number(sum) === Number(entry.sum ?? sum))
  if (!made) return { how: 'none' }
  if (!made.due) return { how: 'done' }
  const order = due ? (await inquire(due(made.due))).answer : made.due
  if (typeof order === 'string') return { how: order }
  return order ? { how: 'due', order } : { how: 'unknown' }
}

/** Something that was sent, for as long as its outcome isn't known. */
export interface Open {
  /** Asks what has become of it; what is known then is struck off. */
  look: () => Promise<Fate>
  /** It is known otherwise. */
  settle: () => void
  /** Another app has it, and can still change its outcome. */
  handOver: () => void
}

function track(entry: Entry, ledger: Ledger): Open {
  const settle = () => strike(entry)
  return {
    settle,
    async look() {
      const fate = await learn(entry, ledger)
      const isAway = kept().some(({ id, away }) => id === entry.id && away)
      if (fate.how === 'done' || fate.how !== 'unknown' && !isAway) settle()
      return fate
    },
    handOver: () => keep(kept().map(each => (each.id === entry.id ? { ...each, away: true } : each))),
  }
}

export interface Sent<Data> extends Open {
  /** What the backend has said, if anything was heard. */
  reply?: ReplyEnvelope<Data>
  /** `accepted`: it stands until its sender settles it. `unsent`: nobody could tell what was there before. Else what the ledger tells. */
  fate: Fate | { how: 'accepted' | 'unsent' }
}

/** What the ledger held before, where nothing but what is new there will tell; null where nobody says. */
async function heldBefore({ isPaid, newest }: Ledger, { order, about = {} }: Subject): Promise<string[] | undefined | null> {
  if (isPaid && order) return undefined
  const { answer } = await inquire(newest(about))
  return answer?.map(({ number }) => String(number)) ?? null
}

/**
 * Sends something that mustn't happen twice. Where the reply is lost the ledger tells what became of it, and after a refusal,
 * too: phones repeat a request whose connection broke, and then only the repetition is refused. Who has left its `page` before
 * anything was sent wants it no more.
 */
export async function send<Data>(
  name: string, ledger: Ledger, call: () => Call<Data>, subject: Subject = {}, page?: Page,
): Promise<Sent<Data>> {
  const before = await heldBefore(ledger, subject)
  if (before === null || page?.closed) return { fate: { how: 'unsent' }, look: async () => ({ how: 'none' }), settle() {}, handOver() {} }
  const entry = write(name, { ...subject, before })
  const open = track(entry, ledger)
  ended.set(entry.id, false)
  const { reply } = await settled(call())
  ended.set(entry.id, true)
  return { ...open, reply, fate: reply?.code === 200 ? { how: 'accepted' } : await open.look() }
}

/** What became of the last thing that was sent about the same; nothing where it is known, or there was none. */
export async function learnLast(name: string, ledger: Ledger, about: About): Promise<Fate | undefined> {
  const entry = own().findLast(each => each.ledger === name && JSON.stringify(each.about) === JSON.stringify(about))
  return entry && track(entry, ledger).look()
}

/** Notes that another app takes the money for an order without a request of ours; nothing where nobody could tell later. */
export async function handOver(name: string, ledger: Ledger, subject: Subject): Promise<Open | undefined> {
  const before = await heldBefore(ledger, subject)
  if (before === null) return
  const entry = write(name, { ...subject, before })
  ended.set(entry.id, true)
  const open = track(entry, ledger)
  open.handOver()
  return open
}

/** Orders that were paid since the client started: some page may still show them as they were. */
const paidLately = new Set<string>()
const nameOf = (name: string, order: PayOrder) => `${name}/${numberOf(order)}`
export const notePaid = (name: string, order: PayOrder) => void (numberOf(order) && paidLately.add(nameOf(name, order)))

/** Whether the order is paid, as far as there is any doubt of it; nothing comes back where nobody knows. */
export async function isPaidAlready(name: string, ledger: Ledger, order: PayOrder, about: About = {}): Promise<boolean | undefined> {
  const { isPaid } = ledger
  const open = own().filter(entry => entry.order && nameOf(entry.ledger, entry.order) === nameOf(name, order))
  if (!numberOf(order) || !open.length && !(isPaid && paidLately.has(nameOf(name, order)))) return false
  if (open.some(({ id }) => ended.get(id) === false)) return undefined
  if (!isPaid) {
    const { how } = await track(open.at(-1)!, ledger).look()
    return how === 'unknown' ? undefined : how === 'done'
  }
  const { answer, code } = await inquire(isPaid(order, about))
  if (answer) open.forEach(strike)
  return answer ?? (isGone(code) ? false : undefined)
}

/** Whether the fate of something is unknown that no other app has, and that nobody knows of therefore. */
export const isAnythingLost = () => own().some(({ away }) => !away)

/**
 * Learns what became of all that was sent, whichever page sent it, and tells the user. False: they have gone to look at it, or
 * nobody knows yet; nothing is to be sent then.
 */
export async function catchUp(page: Page, except: PayOrder = {}): Promise<boolean> {
  for (const entry of own()) {
    if (numberOf(except) && numberOf(entry.order) === numberOf(except)) continue
    const ledger = await ledgerNamed(entry.ledger)
    if (!ledger) {
      strike(entry)
      continue
    }
    showLoad('加载中', false)
    const fate = await track(entry, ledger).look()
    hideLoad()
    if (page.closed) return false
    if (fate.how === 'none') continue
    if (fate.how === 'unknown') {
      showToast('上一笔还没有结果，请稍后再试')
      return false
    }
    strike(entry)
    const text = fate.how === 'due' ? '上一笔订单已提交，尚未支付' : ledger.done ?? '上一笔已支付'
    const looks = await ask(text, { page, confirmText: '去查看', cancelText: '继续' })
    if (looks) jumpTo(ledger.page)
    if (looks !== false) return false
  }
  return true
}
