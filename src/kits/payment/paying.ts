import { post, type ReplyEnvelope } from '@/api'
import { reasonOf, showLoad, showToast } from '@/common/feedback'
import { AppOpenWx } from '@/common/weChat'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { addNote, isReadable, noteReport, readState, removeAppNote, removeNote, send, sendNoted, showFailure } from './notes'
import { AppPay, numberOf, paysInMiniProgram, type AppReport, type PayOrder, type PayType } from './payment'
import { serviceOf, type PaymentSettings } from './settings'

export type PayOutcome = {
  /** What the backend said when it refused, if no endpoint says whether the order still exists. */
  refusal?: string
} & (
  | { status: 'paid'; message?: string }
  /**
   * Refused. `password`: a wrong trading password. `retry`: the user may try another way to pay. `failed`: it can't be paid here. `closed`:
   * it can't be paid any more.
   */
  | { status: 'password' | 'retry' | 'failed' | 'closed' }
  /** Nothing is known, or nothing was sent. */
  | { status: 'unknown' }
  /** The payment is left to another app. `report` is what the app says about it; some apps say nothing. */
  | { status: 'inApp'; report?: Promise<AppReport> })

interface Payment {
  order: PayOrder
  type: PayType
  password: string
  amount: Amount
  points: Amount
}

/** Sends the pay request or opens the payment app. Shows a toast for whatever goes wrong. */
export async function pay(payment: Payment, settings: PaymentSettings, page: Page): Promise<PayOutcome> {
  const { order, type, password, amount } = payment
  const service = serviceOf(settings)
  const viaMiniProgram = paysInMiniProgram(type) && !(type === 14 && settings.appTakes14)
  if (viaMiniProgram && !settings.numberOf) return openApp(numberOf(order))

  const { ownNumber: _, ...sentOrder } = order
  const fields = settings.request?.(order, type) ?? { ...sentOrder, pay_type: type, source: '' }
  const call = () => post<never>(settings.endpoint, password ? { ...fields, password } : fields, { warning: false })
  const viaApp = type !== 3 && type !== 4
  showLoad('支付中...', false) // The end of any request hides the loading sign.
  // Without a payment app the request itself moves the money. The user has entered the password, so it is sent even if they have gone back.
  const sent = viaApp ? await send(call) : await sendNoted({ closed: false }, service, { order, sum: amount || undefined }, call)
  if (!sent) return { status: 'unknown' }
  if (sent.status === 'accepted') return viaApp ? openApp(settings.numberOf?.(sent.reply.data), sent.reply) : settle(sent.reply)

  // The last request may have paid the order, and only its response was lost.
  const state = await readState(service, order)
  if (state === 'paid') {
    removeNote(service, order)
    return { status: 'paid' }
  }
  if (sent.status === 'unknown' && viaApp) {
    showToast('网络状态不好~') // Nothing was paid yet: the request only prepares the app's payment.
    return { status: 'retry' }
  }
  showFailure(sent)
  if (sent.status === 'unknown') return sent
  if (state === 'closed' || state === 'ended') return { status: 'closed' }
  const { reply } = sent
  if (password && reply && reasonOf(reply).includes('密码')) return { status: 'password' }
  const isFinal = reply?.code === 500 && reply.data
  const refusal = isReadable(service, order) ? undefined : reply && reasonOf(reply)
  return { status: !isFinal ? 'retry' : state === 'payable' ? 'failed' : 'closed', refusal }

  async function openApp(number = '', reply?: Parameters<typeof AppPay>[0]): Promise<PayOutcome> {
    if (page.closed) return { status: 'unknown' }
    await addNote(service, { order, sum: amount || undefined, inApp: 'open' }) // The phone may end the client while the other app is open.
    if (viaMiniProgram) openMiniProgram(payment, settings, number)
    else if (type === 13) void AppPay(reply!, type)
    else return { status: 'inApp', report: AppPay(reply!, type) }
    return { status: 'inApp' }
  }

  function settle(reply: ReplyEnvelope): PayOutcome {
    if (settings.showsMessage) return { status: 'paid', message: reply.msg }
    if (reply.data) return { status: 'paid' }
    showToast(reasonOf(reply, '支付失败'))
    return { status: 'failed' }
  }
}

/**
 * What came of a payment in an app. Its success is believed at once, and a cancellation without the order's own record; a failure, if the
 * record says that the order is unpaid. After any other report the note stays, and the service's next order asks about it.
 */
export async function settleReport(
  report: AppReport, { order, amount }: Pick<Payment, 'order' | 'amount'>, settings: PaymentSettings,
): Promise<'paid' | 'unpaid' | 'unknown'> {
  const service = serviceOf(settings)
  if (report === 'paid') {
    void noteReport(service, order, amount || undefined)
    return 'paid'
  }
  const state = await readState(service, order)
  const isPaid = state === 'paid'
  if (isPaid || report === 'cancelled' || report === 'failed' && state === 'payable') removeAppNote(service, order)
  // The app may still carry the payment out, so the order can't be paid again without a question either.
  else if (report === 'processing') await addNote(service, { order, sum: amount || undefined })
  if (isPaid) return 'paid'
  return report === 'processing' ? 'unknown' : 'unpaid'
}

function openMiniProgram({ order, amount, points }: Payment, { kind }: PaymentSettings, number: string) {
  const trade = kind === 'shopTeam' || kind === 'shopPresale' ? order.trade_id : 0
  const program = storage.get<{ wx_mp_appid: string; wx_mp_original_id: string }>('huiWc')
  void AppOpenWx({
    original_id: program?.wx_mp_original_id ?? '',
    path: `?payParam=${[number, kind, amount, points, trade].join('/')}`,
  })
}
