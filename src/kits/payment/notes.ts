// The last request of each service that orders or spends, noted on the phone until it is answered. See docs/payments.md.
import { settled, type Call, type ReplyEnvelope } from '@/api'
import { ask, hideLoad, reasonOf, showLoad, showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { isLogin, userInfo } from '@/common/session'
import { parseTimeFun } from '@/common/utils'
import { inTime, query, type Question } from '@/common/writeLock'
import { onForegroundChange } from '@/phone/app'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { renewPages } from '@/stack/stack'
import { isSameOrder, numberOf, type OrderState, type PayOrder } from './payment'

/** A service whose requests order something, or move money, points or cards. */
export interface Service {
  /** Names the service in the stored notes. */
  service: string
  /** The page that shows what became of a request. */
  page: string
  /** Reads an order's own record, by its number. */
  stateOf?: (order: PayOrder) => Question<OrderState>
}

interface Note {
  /** When the request was sent, when it ended without a response, or when the user came back from the payment app. */
  at: number
  page: string
  sum?: Amount
  /** The order that the request pays. */
  order?: PayOrder
  /** The payment was left to another app, which the user is still in ('open') or has come back from, or which has reported it as paid. */
  inApp?: 'open' | 'left' | 'paid'
}

const key = 'sent'
/** How long the backend may still be working on a request, or waiting for a payment app's notice. */
const backendTimeout = 60_000
/** How long a payment in an app is asked about if no endpoint reads its order. */
const unreadableTimeout = 600_000

/** Payments of existing orders have a note of their own: they mustn't replace that of a lost request for a new one. */
const nameOf = ({ service }: Service, paysOrder: boolean, user = userInfo()?.no) => `${user} ${service}${paysOrder ? ' payment' : ''}`
const hasNumber = (order?: PayOrder) => Boolean(numberOf(order))
/** An endpoint reads the order. */
export const isReadable = ({ stateOf }: Service, order?: PayOrder) => Boolean(stateOf && hasNumber(order))
const isNote = (note?: Partial<Note> | null) => typeof note?.at === 'number' && typeof note.page === 'string'
const notes = (): Record<string, Note> =>
  Object.fromEntries(Object.entries(storage.get<Record<string, Note>>(key) ?? {}).filter(([, note]) => isNote(note)))

/**
 * The note that the service's next request asks about. Paying an existing `order` repeats no request that creates one, and another order
 * doesn't repeat a payment that an app has reported.
 */
export function openNote(service: Service, order?: PayOrder): Note | undefined {
  const { [nameOf(service, false)]: request, [nameOf(service, true)]: payment } = notes()
  const last = hasNumber(order) ? payment : request ?? payment
  return last?.inApp === 'paid' && !isSameOrder(last.order, order) ? undefined : last
}

/** Removes the note of a request, by default the current user's. That of a later payment of another order stays. */
export function removeNote(service: Service, order?: PayOrder, user?: string): void {
  const { [nameOf(service, hasNumber(order), user)]: note, ...others } = notes()
  if (!isSameOrder(note?.order, order)) return
  if (Object.keys(others).length) storage.set(key, others)
  else storage.remove(key)
}

/** Removes the note of an order's payment in another app. That of a later payment from an account stays. */
export function removeAppNote(service: Service, order: PayOrder): void {
  if (openNote(service, order)?.inApp) removeNote(service, order)
}

/** The user is back from the payment apps, whose notices may reach the backend only now. */
function noteReturn() {
  const all = notes()
  const open = Object.entries(all).filter(([, { inApp }]) => inApp === 'open')
  if (!open.length) return
  storage.set(key, { ...all, ...Object.fromEntries(open.map(([name, note]) => [name, { ...note, at: Date.now(), inApp: 'left' }])) })
}
noteReturn() // The phone may have ended the client meanwhile.
onForegroundChange(foreground => foreground && noteReturn())

/** Resolves when the phone has stored the note. */
export async function addNote(service: Service, details: Omit<Note, 'at' | 'page'>, user?: string): Promise<void> {
  storage.set(key, { ...notes(), [nameOf(service, hasNumber(details.order), user)]: { at: Date.now(), page: service.page, ...details } })
  await inTime(storage.written())
}

/** What the order's own record says; 'unknown' also if it takes longer than the user should wait. */
export async function readState({ stateOf }: Service, order?: PayOrder): Promise<OrderState> {
  const read = stateOf && hasNumber(order) ? await inTime(query(stateOf(order!))) : undefined
  return read?.answer ?? 'unknown'
}

/** When an order is read after a payment in an app. The backend hears of it late: mostly after a second, sometimes after ten. */
const noticeDelays = [300, 1000, 3000, 6000, 10_000]

/**
 * Reads an order that was paid in an app until its record says so. Resolves with false if it doesn't after ten seconds, or if `goesOn`
 * returns false, which gets every other state. If no endpoint reads the order, the pages renew what they show instead, such as a balance.
 */
export async function hearOfPayment(
  service: Service, order: PayOrder, goesOn: (state: OrderState) => boolean = () => true, since = Date.now(),
): Promise<boolean> {
  for (const [index, delay] of noticeDelays.entries()) {
    if (since + noticeDelays[index + 1]! < Date.now()) continue // The last response took so long that the next reading is due, too.
    await new Promise(resolve => setTimeout(resolve, since + delay - Date.now()))
    const state = await readState(service, order)
    if (state === 'paid') return true
    if (!goesOn(state)) return false
    if (!isReadable(service, order)) renewPages()
  }
  return false
}

/** An app has reported the payment of an order. That proves it until the order's record agrees, which the pages then show. */
export async function noteReport(service: Service, order: PayOrder, sum?: Amount): Promise<void> {
  if (isReadable(service, order)) void addNote(service, { order, sum, inApp: 'paid' })
  else removeNote(service, order)
  if (!await hearOfPayment(service, order)) return
  removeNote(service, order)
  renewPages()
}

/** The orders whose success the user has seen, on whichever page. */
const seen = new Set<string>()
const seenAs = ({ service }: Service, order: PayOrder) => `${service} ${numberOf(order)}`
export const noteSuccess = (service: Service, order: PayOrder) => void seen.add(seenAs(service, order))
export const hasSeenSuccess = (service: Service, order: PayOrder) => hasNumber(order) && seen.has(seenAs(service, order))

/** The order turns out to be paid: what the page still asks about it is settled. */
export const closeQuestions = (page: Page) => page.questions.value.forEach(({ answer }) => answer())

/**
 * Runs before a service's next request: asks the user about the last one if it got no response. Resolves with 'paid' if that one was the
 * payment of `order`, with 'proceed' if there is nothing to ask, and otherwise with the user's answer.
 *
 * `known` is the state of `order`, if it was just read; `more` is added to the question.
 */
export async function askAboutLast(
  page: Page, service: Service, order?: PayOrder, { known, more }: { known?: OrderState; more?: string } = {},
): Promise<'paid' | 'proceed' | 'agreed' | 'stop'> {
  const note = openNote(service, order)
  if (!note) return 'proceed'
  const isIt = isSameOrder(note.order, order)
  showLoad('加载中', false)
  const state = isIt && known || await readState(service, note.order)
  hideLoad()
  if (page.closed || !isLogin()) return 'stop'
  const isRecent = Date.now() - note.at < backendTimeout
  /** The payment app says so, but the order's record doesn't yet. */
  const isReported = note.inApp === 'paid'
  const isForgotten = note.inApp && !isReadable(service, note.order) && Date.now() - note.at > unreadableTimeout
  if (state === 'paid' && isIt || state === 'closed' || state === 'payable' && !isRecent && !isReported || isForgotten) {
    removeNote(service, note.order)
    return state === 'paid' ? 'paid' : 'proceed'
  }
  /** The user has just come back from an app that reports nothing, so only they know whether they have paid. */
  const isFresh = isIt && state === 'payable' && note.inApp === 'left' && Date.now() - note.at < noticeDelays.at(-1)!
  // Paid in an app, or left unpaid there as far as anybody knows: that speaks against a new order, not against paying an existing one.
  if ((state === 'payable' || state === 'paid') && note.inApp && order && !isReported && !isFresh) return 'proceed'
  let [isAsking, isHeard] = [true, false]
  if (isFresh) void hearOfPayment(service, order!, () => isAsking, note.at).then(isPaid => {
    isHeard = isPaid && isAsking
    if (isHeard) closeQuestions(page)
  })
  const facts = [parseTimeFun(note.at), Number(note.sum) > 0 && `数额 ${note.sum}`, more]
  const views = await ask(facts.filter(Boolean).join('，'), {
    page, confirmText: '去查看', cancelText: '继续',
    title: isReported ? '这笔订单已支付，状态稍后更新' : state === 'paid' ? '上一笔已支付' : '上一笔没有收到结果，可能已成功',
  })
  isAsking = false
  if (isHeard) removeNote(service, order)
  if (views === undefined) return isHeard ? 'paid' : 'stop'
  // The page may not show a request yet that the backend is still working on, so the next tap asks again.
  if (!views || state === 'paid' || !isRecent && !isReported) removeNote(service, note.order)
  if (views) jumpTo(note.page)
  return views ? 'stop' : 'agreed'
}

/** A `refused` request has no `reply` where the request client has dealt with it (401, 403). */
export type Sent<Data> = { status: 'accepted'; reply: ReplyEnvelope<Data> } | { status: 'refused'; reply?: ReplyEnvelope<Data> } | { status: 'unknown' }

/** A gateway's error says nothing about the backend behind it, even when it comes as JSON. */
const isGatewayError = (status: unknown) => [408, 502, 503, 504, 520, 521, 522, 523, 524, 525, 526, 527].includes(Number(status))

/** Sends a request, and says whether it was answered. */
export async function send<Data>(request: () => Call<Data>): Promise<Sent<Data>> {
  const call = request()
  const { reply, how } = await settled(call)
  if (how !== 'reply' || isGatewayError(call.status) || reply && (!reply.code || isGatewayError(reply.code))) return { status: 'unknown' }
  return reply?.code === 200 ? { status: 'accepted', reply } : { status: 'refused', reply }
}

/** Sends a request with a note, which any answer removes. Undefined if the user has left the page before it was sent. */
export async function sendNoted<Data>(
  page: Pick<Page, 'closed'>, service: Service, details: Omit<Note, 'at' | 'page'>, call: () => Call<Data>,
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
