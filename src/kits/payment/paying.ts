import { post, type ReplyEnvelope } from '@/api'
import { reasonOf, showLoad, showToast } from '@/common/feedback'
import { AppOpenWx } from '@/common/weChat'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { addNote, readPaid, removeAppNote, send, sendNoted, showFailure } from './notes'
import { AppPay, numberOf, paysInMiniProgram, type PayOrder, type PayType } from './payment'
import { serviceOf, type PaymentSettings } from './settings'

export type PayOutcome =
  | { status: 'paid'; message?: string }
  /** `retry`: the user may try another password or pay type. `failed`: the order can't be paid here. */
  | { status: 'retry' | 'failed' | 'unknown' }
  /** The payment is left to another app. `result` is what `AppPay` reports; some apps report nothing. */
  | { status: 'inApp'; result?: Promise<boolean | undefined> }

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

  const fields = settings.request?.(order, type) ?? { ...order, pay_type: type, source: '' }
  const call = () => post<never>(settings.endpoint, password ? { ...fields, password } : fields, { warning: false })
  const viaApp = type !== 3 && type !== 4
  showLoad('支付中...', false) // The end of any request hides the loading sign.
  // Without a payment app the request itself moves the money.
  const sent = viaApp ? await send(call) : await sendNoted(page, service, { order, sum: amount || undefined }, call)
  if (!sent) return { status: 'unknown' }
  if (sent.status === 'accepted') return viaApp ? openApp(settings.numberOf?.(sent.reply.data), sent.reply) : settle(sent.reply)

  // The last request may have paid the order, and only its response was lost.
  const paid = await readPaid(service, order)
  if (paid) return { status: 'paid' }
  if (sent.status === 'unknown' && viaApp) {
    showToast('网络状态不好~') // Nothing was paid yet: the request only prepares the app's payment.
    return { status: 'retry' }
  }
  showFailure(sent)
  if (sent.status === 'unknown') return { status: 'unknown' }
  return { status: paid === null || sent.reply?.code === 500 && sent.reply.data ? 'failed' : 'retry' }

  async function openApp(number = '', reply?: Parameters<typeof AppPay>[0]): Promise<PayOutcome> {
    const details = { order, sum: amount || undefined }
    await addNote(service, { ...details, inApp: true }) // The phone may end the client while the other app is open.
    if (viaMiniProgram) {
      openMiniProgram(payment, settings, number)
      return { status: 'inApp' }
    }
    const result = AppPay(reply!, type).then(how => {
      if (how === undefined) void addNote(service, details)
      else removeAppNote(service, order)
      return how
    })
    return { status: 'inApp', result: type === 13 ? undefined : result }
  }

  function settle(reply: ReplyEnvelope): PayOutcome {
    if (settings.showsMessage) return { status: 'paid', message: reply.msg }
    if (reply.data) return { status: 'paid' }
    showToast(reasonOf(reply, '支付失败'))
    return { status: 'failed' }
  }
}

function openMiniProgram({ order, amount, points }: Payment, { kind }: PaymentSettings, number: string) {
  const trade = kind === 'shopTeam' || kind === 'shopPresale' ? order.trade_id : 0
  const program = storage.get<{ wx_mp_appid: string; wx_mp_original_id: string }>('huiWc')
  void AppOpenWx({
    original_id: program?.wx_mp_original_id ?? '',
    path: `?payParam=${[number, kind, amount, points, trade].join('/')}`,
  })
}
