import { post, type ReplyEnvelope } from '@/api'
import { reasonOf, showLoad, showToast } from '@/common/feedback'
import { AppOpenWx } from '@/common/weChat'
import { storage } from '@/phone/storage'
import { handOver, isPaidAlready, numberOf, send, type Open } from './journal'
import type { Page } from '@/stack/page'
import { AppPay, paysInMiniProgram, type PayOrder, type PayType } from './payment'
import { ledgerOf, type PaymentSettings } from './settings'

/**
 * `away`: another app has it. `refused`: the same order can be paid another way, or with another password. `failed`: it can't
 * be paid here any more. `unclear`: nobody knows.
 */
export type Payment =
  | { how: 'paid'; words?: string }
  | { how: 'refused' | 'failed' | 'unclear' }
  /** `answer` is whether the app has reported success; some never report anything. */
  | { how: 'away'; open: Open; answer?: Promise<boolean> }

interface Due {
  order: PayOrder
  type: PayType
  password: string
  /** For the mini program. */
  amount: Amount
  points: Amount
}

const leadsToMiniProgram = (type: PayType, { appTakes14 }: PaymentSettings) =>
  paysInMiniProgram(type) && !(type === 14 && appTakes14)

/** Pays an order, once. Its user hears of whatever goes wrong. */
export async function pay(due: Due, settings: PaymentSettings, page: Page): Promise<Payment> {
  const { order, type, password } = due
  const name = ledgerOf(settings)
  const paid = await isPaidAlready(name, settings, order, settings.about)
  if (paid) return { how: 'paid' }
  if (paid === undefined) {
    showToast('上一笔还没有结果，请稍后再试')
    return { how: 'unclear' }
  }

  if (page.closed) return { how: 'unclear' }

  if (leadsToMiniProgram(type, settings) && !settings.numberOf) {
    const open = await handOver(name, settings, { order, about: settings.about })
    if (open) {
      openMiniProgram(due, settings)
      return { how: 'away', open }
    }
    showToast('网络状态不好~')
    return { how: 'unclear' }
  }

  const fields = settings.request?.(order, type) ?? { ...order, pay_type: type, source: '' }
  const sent = await send(name, settings, () => {
    showLoad('支付中...', false) // Whatever was asked before has ended the first one.
    return post<never>(settings.endpoint, password ? { ...fields, password } : fields, { warning: false })
  }, { order, about: settings.about }, page)
  const { reply, fate } = sent
  if (fate.how === 'unsent' && page.closed) return { how: 'unclear' }

  if (fate.how === 'done') return { how: 'paid' }
  if (fate.how === 'accepted') return taken(reply!, sent, due, settings)
  showToast((reply && reasonOf(reply)) || '网络状态不好~')
  if (fate.how === 'unknown') return { how: 'unclear' }
  return { how: reply?.code === 500 && reply.data ? 'failed' : 'refused' }
}

function taken(reply: ReplyEnvelope<never>, open: Open, due: Due, settings: PaymentSettings): Payment {
  const { type } = due
  if (type === 3 || type === 4) {
    open.settle()
    if (settings.answersInWords) return { how: 'paid', words: reply.msg }
    if (reply.data) return { how: 'paid' }
    showToast(reply.msg)
    return { how: 'failed' }
  }
  open.handOver()
  if (leadsToMiniProgram(type, settings)) {
    openMiniProgram(due, settings, settings.numberOf!(reply.data))
    return { how: 'away', open }
  }
  return { how: 'away', open, answer: AppPay(reply, type) }
}

function openMiniProgram({ order, amount, points }: Due, { kind }: PaymentSettings, number = numberOf(order)) {
  const trade = kind === 'shopTeam' || kind === 'shopPresale' ? order.trade_id : 0
  const program = storage.get<{ wx_mp_appid: string; wx_mp_original_id: string }>('huiWc')
  void AppOpenWx({
    original_id: program?.wx_mp_original_id ?? '',
    path: `?payParam=${[number, kind, amount, points, trade].join('/')}`,
  })
}
