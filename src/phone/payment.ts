import { withPlugin } from './native'
import { simulated } from './simulated'
import { isCancelled, withWeChat } from './weChat'

export type PaymentProvider = 'alipay' | 'wxpay'

export interface Payment {
  /** Paid only when `errMsg` is "requestPayment:ok". The order information goes to the provider as the server sent it. */
  pay(provider: PaymentProvider, orderInfo: unknown): Promise<{ errMsg: string }>
}

/** What the server sends for WeChat Pay; the app's id is the package's own. */
interface WeChatOrder {
  partnerid: string
  prepayid: string
  noncestr: string
  timestamp: string | number
  package: string
  sign: string
}

/** True when paid, false when the person has cancelled. */
const payWithWeChat = (orderInfo: unknown) => withWeChat(async plugin => {
  const order = (typeof orderInfo === 'string' ? JSON.parse(orderInfo) : orderInfo) as WeChatOrder
  try {
    await plugin.sendPaymentRequest({
      partnerId: String(order.partnerid), prepayId: order.prepayid, nonceStr: order.noncestr,
      timeStamp: String(order.timestamp), package: order.package, sign: order.sign,
    })
    return true
  } catch (error) {
    if (isCancelled(error as Error)) return false
    throw error
  }
})

interface AlipayPlugin {
  /** Pays a signed order text; "9000" is the provider's word for paid. */
  pay(options: { orderInfo: unknown }): Promise<{ resultStatus: string }>
}

export const payment: Payment = __PHONE__
  ? {
      async pay(provider, orderInfo) {
        const paid = provider === 'alipay'
          ? await withPlugin<AlipayPlugin, boolean>('Alipay', async plugin =>
              String((await plugin.pay({ orderInfo })).resultStatus) === '9000')
          : await payWithWeChat(orderInfo)
        return { errMsg: `requestPayment:${paid ? 'ok' : paid === null ? 'fail' : 'fail cancel'}` }
      },
    }
  : simulated<Payment>('payment', () => import('./simulator/payment'))
