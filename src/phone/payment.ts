import { withPlugin } from './native'
import { simulated } from './simulated'
import type { WeChatPlugin } from './weChat'

export type PaymentProvider = 'alipay' | 'wxpay'

export interface Payment {
  /** Paid only when `errMsg` is "requestPayment:ok". The order information goes to the provider as the server sent it. */
  pay(provider: PaymentProvider, orderInfo: unknown): Promise<{ errMsg: string }>
}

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
          : await withPlugin<WeChatPlugin, boolean>('WeChat', async plugin =>
              (await plugin.pay({ orderInfo })).errCode === 0)
        return { errMsg: `requestPayment:${paid ? 'ok' : paid === null ? 'fail' : 'fail cancel'}` }
      },
    }
  : simulated<Payment>('payment', () => import('./simulator/payment'))
