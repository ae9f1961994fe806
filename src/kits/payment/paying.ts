import { post } from '@/api'
import { reasonOf, showLoad, showToast } from '@/common/feedback'
import { AppOpenWx } from '@/common/weChat'
import { storage } from '@/phone/storage'
import type { Page } from '@/stack/page'
import { addEntry, closeEntry, send, type Entry } from './journal'
import { AppPay, numberOf, paysInMiniProgram, type PayOrder, type PayType } from './payment'
import { serviceOf, type PaymentSettings } from './settings'
import { showFailure } from './warnings'

export type PayOutcome =
  | { status: 'paid'; message?: string }
  /** `retry`: the user may try another password or pay type. `failed`: the order can't be paid here. */
  | { status: 'retry' | 'failed' | 'unknown' }
  /** `appResult` is whether the payment app reports success. It is missing for apps that report nothing. */
  | { status: 'inApp'; entry: Entry; appResult?: Promise<boolean> }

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
  const viaApp = type !== 3 && type !== 4
  const viaMiniProgram = paysInMiniProgram(type) && !(type === 14 && settings.appTakes14)
  const entry = await addEntry(page, serviceOf(settings), settings, { order, sum: amount || undefined, viaApp, about: settings.about })
  if (!entry) return { status: 'unknown' }
  if (viaMiniProgram && !settings.numberOf) {
    openMiniProgram(payment, settings, numberOf(order))
    return { status: 'inApp', entry }
  }

  showLoad('支付中...', false) // The end of any request hides the loading sign.
  const fields = settings.request?.(order, type) ?? { ...order, pay_type: type, source: '' }
  const body = password ? { ...fields, password } : fields
  const sent = await send(entry, settings, () => post<never>(settings.endpoint, body, { warning: false }))
  if (sent.status !== 'accepted' && sent.status !== 'done') {
    showFailure(sent)
    if (sent.status === 'unknown') return { status: 'unknown' }
    return { status: sent.status === 'refused' && sent.reply?.code === 500 && sent.reply.data ? 'failed' : 'retry' }
  }
  if (sent.status === 'accepted' && viaApp) {
    if (viaMiniProgram) openMiniProgram(payment, settings, settings.numberOf!(sent.reply.data))
    const appResult = viaMiniProgram ? undefined : AppPay(sent.reply, type)
    return { status: 'inApp', entry, appResult: type === 13 ? undefined : appResult }
  }

  closeEntry(entry)
  if (sent.status !== 'accepted') return { status: 'paid' }
  if (settings.showsMessage) return { status: 'paid', message: sent.reply.msg }
  if (sent.reply.data) return { status: 'paid' }
  showToast(reasonOf(sent.reply, '支付失败'))
  return { status: 'failed' }
}

function openMiniProgram({ order, amount, points }: Payment, { kind }: PaymentSettings, number: string) {
  const trade = kind === 'shopTeam' || kind === 'shopPresale' ? order.trade_id : 0
  const program = storage.get<{ wx_mp_appid: string; wx_mp_original_id: string }>('huiWc')
  void AppOpenWx({
    original_id: program?.wx_mp_original_id ?? '',
    path: `?payParam=${[number, kind, amount, points, trade].join('/')}`,
  })
}
