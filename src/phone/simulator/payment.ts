import type { Payment } from '../payment'
import { ask } from './panel'

export default {
  pay: async provider => ({
    errMsg: await ask({
      title: provider === 'alipay' ? '支付宝支付' : '微信支付',
      text: '这笔订单的支付结果是?',
      choices: [['支付成功', 'requestPayment:ok'], ['取消', 'requestPayment:fail cancel']],
    }),
  }),
} satisfies Payment
