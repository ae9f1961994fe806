import { hasPlugin, withPlugin } from './native'
import { onDevelopmentMachine, simulated } from './simulated'
import { isCancelled, withWeChat } from './weChat'

export type PaymentProvider = 'alipay' | 'wxpay'

export interface Payment {
  /**
   * The payment succeeded only if `errMsg` is "requestPayment:ok". With "requestPayment:processing" the provider doesn't know yet.
   * `orderInfo` goes to the provider as the server sent it. `reason` is a message for the user if the provider's app was never opened.
   */
  pay(provider: PaymentProvider, orderInfo: unknown): Promise<{ errMsg: string; reason?: string }>
}

export interface PaymentApps {
  /** The providers that `payment.pay` can reach on this phone. */
  usable(): Promise<PaymentProvider[]>
}

/** The WeChat plugin's fields, each with the lower-case names that a server may use. The app id comes from the package. */
const weChatFields = {
  partnerId: ['partnerid'], prepayId: ['prepayid'], nonceStr: ['noncestr'], timeStamp: ['timestamp'],
  package: ['package'], sign: ['sign', 'paysign'],
}
type WeChatOrder = Record<keyof typeof weChatFields, string>

/** Accepts an object or its JSON text, with field names in any case (`noncestr`, `nonceStr`). Undefined if a field is missing. */
function readWeChatOrder(orderInfo: unknown): WeChatOrder | undefined {
  try {
    const sent = Object.entries(typeof orderInfo === 'string' ? JSON.parse(orderInfo) : orderInfo)
    const values = new Map(sent.map(([name, value]) => [name.toLowerCase(), String(value ?? '')]))
    const fields = Object.entries(weChatFields).map(([field, names]) => [field, names.map(name => values.get(name)).find(Boolean)])
    return fields.every(([, value]) => value) ? Object.fromEntries(fields) : undefined
  } catch {
    return undefined
  }
}

/** True if paid, false if the user cancelled. */
const payWithWeChat = (order: WeChatOrder) => withWeChat(async plugin => {
  try {
    await plugin.sendPaymentRequest(order)
    return true
  } catch (error) {
    if (isCancelled(error as Error)) return false
    throw error
  }
})

interface AlipayPlugin {
  /** Pays a signed order string. Status "9000" means paid, "6001" cancelled; with "8000" and "6004" Alipay is still processing it. */
  pay(options: { orderInfo: unknown }): Promise<{ resultStatus: string }>
}

const outcome = (paid: boolean | null) => ({ errMsg: `requestPayment:${paid ? 'ok' : paid === null ? 'fail' : 'fail cancel'}` })

const alipayOutcomes: Record<string, { errMsg: string }> = {
  9000: outcome(true), 6001: outcome(false), 8000: { errMsg: 'requestPayment:processing' }, 6004: { errMsg: 'requestPayment:processing' },
}

export const payment: Payment = __PHONE__
  ? {
      async pay(provider, orderInfo) {
        if (provider === 'alipay') {
          const status = await withPlugin<AlipayPlugin, string>('Alipay', async plugin => (await plugin.pay({ orderInfo })).resultStatus)
          return alipayOutcomes[status ?? ''] ?? outcome(null)
        }
        const order = readWeChatOrder(orderInfo)
        return order ? outcome(await payWithWeChat(order)) : { ...outcome(null), reason: '微信支付参数不完整，请换一种支付方式或联系客服' }
      },
    }
  : simulated<Payment>('payment', () => import('./simulator/payment'))

export const paymentApps: PaymentApps = __PHONE__
  ? {
      async usable() {
        const [alipay, weChat] = await Promise.all([hasPlugin('Alipay'), withWeChat(plugin => plugin.isInstalled())])
        // Alipay's SDK can pay without its app. WeChat's can't, but a failed check doesn't prove that the app is missing.
        return [...alipay ? ['alipay' as const] : [], ...weChat?.installed === false ? [] : ['wxpay' as const]]
      },
    }
  : simulated<PaymentApps>('paymentApps', { usable: async () => (onDevelopmentMachine() ? ['alipay', 'wxpay'] : []) })
