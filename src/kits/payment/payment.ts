import type { ReplyEnvelope } from '@/api'
import { ask, hideLoad } from '@/common/feedback'
import { openOutside } from '@/common/links'
import { pointsName } from '@/common/settings'
import { apps } from '@/phone/apps'
import { payment, type PaymentProvider } from '@/phone/payment'
import { readSystem } from '@/phone/system'

/** 1 Alipay, 2 WeChat Pay, 3 balance, 4 points alone, 7 mini program; 8, 13 and 14 are second channels of 1, 1 and 7. */
export type PayType = 1 | 2 | 3 | 4 | 7 | 8 | 13 | 14

/** 1 paid, 2 refused or given up, 3 cancelled in the payment app, 4 wrong trading password. */
export type PayResult = 1 | 2 | 3 | 4

/** The display name of a pay type; "" for an unknown one. */
export const payTypeName = (type: number | string): string => ({
  1: '支付宝支付', 8: '支付宝支付', 13: '支付宝支付', 2: '微信支付', 7: '微信支付', 14: '微信支付', 3: '余额支付', 4: `${pointsName()}支付`,
})[Number(type)] ?? ''

/**
 * The fields of an order's pay request: its number (`order_no`, `order_sn`, `order_id` or `order_code`), its amount (`amount` or
 * `pay_price`) and any others that the request takes. `ownNumber` isn't sent: it tells orders apart that share the number that is paid.
 */
export type PayOrder = Record<string, Scalar | undefined>

/** An order's number, under whichever name its pay request uses; "" if it has none. */
export const numberOf = ({ order_no, order_sn, order_id, order_code }: PayOrder = {}): string =>
  String(order_no ?? order_sn ?? order_id ?? order_code ?? '')

/** Without its own number, a payment is that of a checkout, which pays all orders with the same number together. */
export const isSameOrder = (one: PayOrder = {}, other: PayOrder = {}): boolean =>
  numberOf(one) === numberOf(other) && (!one.ownNumber || !other.ownNumber || one.ownNumber === other.ownNumber)

/**
 * What an order's own record says. 'closed': it was cancelled, and no money is in it. 'ended': it can't be paid any more either, but money
 * may be in it, as after a failed top-up. 'unknown': it can't be read. A row that a list lacks is unknown, too: the list may be late.
 */
export type OrderState = 'paid' | 'payable' | 'closed' | 'ended' | 'unknown'

export const sumOf = ({ amount, pay_price }: PayOrder = {}) => amount ?? pay_price

type PayReply = Partial<ReplyEnvelope>

export const paysInMiniProgram = (type: PayType) => type === 7 || type === 14

/** The provider whose SDK takes a pay type. The other types need none. */
export const providerOf: Partial<Record<PayType, PaymentProvider>> = { 1: 'alipay', 2: 'wxpay', 8: 'alipay' }

/** The data for the payment app is nested one to three levels deep, depending on the order's kind. */
function orderInformation(reply: PayReply): unknown {
  let found: unknown = reply
  for (let level = 0; level < 3; level++) found = (found as PayReply | null)?.data || found
  return found
}

/** What a payment app reports. 'processing': it doesn't know the result yet. */
export type AppReport = 'paid' | 'cancelled' | 'failed' | 'processing'

const reports: Record<string, AppReport> = {
  'requestPayment:ok': 'paid', 'requestPayment:fail cancel': 'cancelled', 'requestPayment:processing': 'processing',
}

/** Pays through a payment app, and resolves with its report. Pay type 13 reports nothing, so its promise never resolves. */
export async function AppPay(reply: PayReply, type: PayType): Promise<AppReport> {
  const order = orderInformation(reply)
  if (type === 13) {
    await openScanEntry(String(order))
    return new Promise(() => {})
  }
  const answer = await payment.pay(providerOf[type] ?? 'wxpay', order)
  console.info('Payment', answer.errMsg)
  if (answer.reason) {
    hideLoad()
    await ask(answer.reason, { cancel: false, confirmText: '知道了' })
    return 'cancelled' // The app was never opened.
  }
  return reports[answer.errMsg] ?? 'failed'
}

export const wxPay = (reply: PayReply) => AppPay(reply, 2)

/** Passes the order's URL to Alipay as a scanned code. Without Alipay the URL is opened directly. */
async function openScanEntry(order: string): Promise<void> {
  const scheme = readSystem().osName === 'ios' ? 'alipay' : 'alipays'
  const opened = await apps.open(`${scheme}://platformapi/startApp?&saId=10000007&qrcode=${order}`)
  if (!opened && isPaymentAddress(order)) await openOutside(order)
}

/** Only these schemes are opened for a payment. */
const isPaymentAddress = (address: string) => /^(https|alipays?):\/\//i.test(address)
