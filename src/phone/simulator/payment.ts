import { appConfig } from '@/config'
import type { Payment } from '../payment'
import { ask } from './panel'

/** Notifies the stand-in backend of a payment as a payment provider would, bypassing the request client. */
export async function tellPaid(order: unknown): Promise<true> {
  const text = typeof order === 'string' ? order : JSON.stringify(order)
  await fetch(`${appConfig.host}/provider/paid?order=${encodeURIComponent(text)}`).catch(() => undefined)
  return true
}

export default {
  async pay(provider, orderInfo) {
    const paid = await ask({
      title: provider === 'alipay' ? '支付宝支付' : '微信支付',
      text: '这笔订单的支付结果是?',
      choices: [['支付成功', true], ['取消', false]],
    }) && await tellPaid(orderInfo)
    return { errMsg: paid ? 'requestPayment:ok' : 'requestPayment:fail cancel' }
  },
} satisfies Payment
