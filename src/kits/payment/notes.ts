// The last request of each service that orders or spends, noted on the phone until it is answered. See docs/payments.md.
import { insist, joined, settled, type Call, type ReplyEnvelope } from '@/api'
import { ask, hideLoad, reasonOf, showLoad, showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { isLogin, userInfo } from '@/common/session'
import { parseTimeFun } from '@/common/utils'
import type { Question } from '@/common/writeLock'
import { setting } from '@/config/setting'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { numberOf, type PayOrder } from './payment'

/** A service whose requests order something, or move money, points or cards. */
export interface Service {
  /** Names the service in the stored notes. */
  service: string
  /** The page that shows what became of a request. */
  page: string
  /** Reads an order by its own number: true if it is paid, false if it can be paid, null if it is neither. */
  isPaid?: (order: PayOrder) => Question<boolean | null>
}

interface Note {
  /** When the request was sent, or when it ended without a response. */
  at: number
  page: string
  sum?: Amount
  /** The order that the request pays. */
  order?: PayOrder
  /** The payment was left to another app, which hasn't reported a result. */
  inApp?: boolean
}

const key = 'sent'
/** How long the backend may still be working on a request. */
const backendTimeout = 60_000
/** How long the client's own look-up may keep the user waiting. */
const lookUpTimeout = Number(setting('LOOKUP_TIMEOUT', '3000'))

/** Payments of existing orders have a note of their own: they mustn't replace that of a lost request for a new one. */
const nameOf = ({ service }: Service, paysOrder: boolean, user = userInfo()?.no) => `${user} ${service}${paysOrder ? ' payment' : ''}`
const hasNumber = (order?: PayOrder) => Boolean(numberOf(order))
const isNote = (note?: Partial<Note> | null) => typeof note?.at === 'number' && typeof note.page === 'string'
const notes = (): Record<string, Note> =>
  Object.fromEntries(Object.entries(storage.get<Record<string, Note>>(key) ?? {}).filter(([, note]) => isNote(note)))

/** The note that the service's next request asks about. Paying an existing `order` repeats no request that creates one. */
export function openNote(service: Service, order?: PayOrder): Note | undefined {
  const { [nameOf(service, false)]: request, [nameOf(service, true)]: payment } = notes()
  return hasNumber(order) ? payment : request ?? payment
}

/** By default the note of the current user. */
export function removeNote(service: Service, order?: PayOrder, user?: string): void {
  const { [nameOf(service, hasNumber(order), user)]: _, ...others } = notes()
  if (Object.keys(others).length) storage.set(key, others)
  else storage.remove(key)
}

/** Removes the note of a payment in another app. One of a later request stays. */
export function removeAppNote(service: Service, order: PayOrder): void {
  if (openNote(service, order)?.inApp) removeNote(service, order)
}

/** Resolves when the phone has stored the note. */
export async function addNote(service: Service, details: Omit<Note, 'at' | 'page'>, user?: string): Promise<void> {
  storage.set(key, { ...notes(), [nameOf(service, hasNumber(details.order), user)]: { at: Date.now(), page: service.page, ...details } })
  await inTime(storage.written())
}

/** The result; undefined if it takes longer than the user should wait. */
const inTime = <Result>(work: Promise<Result>) =>
  Promise.race([work, new Promise<undefined>(resolve => setTimeout(() => resolve(undefined), lookUpTimeout))])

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

/** What the order's own record says; undefined if it can't be read, or not in time. */
export const readPaid = async ({ isPaid }: Service, order?: PayOrder) =>
  (isPaid && numberOf(order) ? inTime(query(isPaid(order!))) : undefined)

/**
 * Runs before a service's next request: asks the user about the last one if it got no response. Resolves with 'paid' if that one was the
 * payment of `order`, and with 'stop' if the user doesn't want to go on.
 */
export async function askAboutLast(page: Page, service: Service, order?: PayOrder): Promise<'proceed' | 'paid' | 'stop'> {
  const note = openNote(service, order)
  if (!note) return 'proceed'
  showLoad('加载中', false)
  const paid = await readPaid(service, note.order)
  hideLoad()
  if (page.closed || !isLogin()) return 'stop'
  const isRecent = Date.now() - note.at < backendTimeout
  const isSame = numberOf(note.order) === numberOf(order)
  // A payment app has finished by now. An order that was closed or deleted since then was left unpaid in it.
  const isUnpaid = note.inApp ? paid === false || paid === null : paid === false && !isRecent
  if (paid && isSame || isUnpaid) {
    removeNote(service, note.order)
    return paid ? 'paid' : 'proceed'
  }
  const views = await ask(parseTimeFun(note.at) + (Number(note.sum) > 0 ? `，数额 ${note.sum}` : ''), {
    page, title: paid ? '上一笔已支付' : '上一笔没有收到结果，可能已成功', confirmText: '去查看', cancelText: '继续',
  })
  if (views === undefined) return 'stop'
  // The page may not show a request yet that the backend is still working on, so the next tap asks again.
  if (!views || paid || !isRecent) removeNote(service, note.order)
  if (views) jumpTo(note.page)
  return views ? 'stop' : 'proceed'
}

/** A `refused` request has no `reply` where the request client has dealt with it (401, 403). */
export type Sent<Data> = { status: 'accepted'; reply: ReplyEnvelope<Data> } | { status: 'refused'; reply?: ReplyEnvelope<Data> } | { status: 'unknown' }

/** Sends a request, and says whether it was answered. */
export async function send<Data>(call: () => Call<Data>): Promise<Sent<Data>> {
  const { reply, how } = await settled(call())
  if (reply?.code === 200) return { status: 'accepted', reply }
  // A gateway's error says nothing about the backend behind it, even when it comes as JSON.
  if (how !== 'reply' || reply && (!reply.code || [502, 503, 504].includes(Number(reply.code)))) return { status: 'unknown' }
  return { status: 'refused', reply }
}

/** Sends a request with a note, which any answer removes. Undefined if the user has left the page before it was sent. */
export async function sendNoted<Data>(
  page: Page, service: Service, details: Omit<Note, 'at' | 'page'>, call: () => Call<Data>,
): Promise<Sent<Data> | undefined> {
  const user = userInfo()?.no // Somebody else may be logged in when the request ends.
  await addNote(service, details, user)
  const sent = page.closed ? undefined : await send(call)
  if (sent?.status === 'unknown') void addNote(service, details, user) // Its 60 seconds start again.
  else removeNote(service, details.order, user)
  return sent
}

/** The toast for a request that didn't succeed. */
export function showFailure(sent: Sent<unknown>): void {
  if (sent.status === 'unknown') showToast('网络状态不好~暂时无法确认结果')
  else if (sent.reply) showToast(reasonOf(sent.reply))
}
