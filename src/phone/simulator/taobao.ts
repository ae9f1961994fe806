import type { Taobao, TaobaoAnswer } from '../taobao'
import { ask } from './panel'

/* Most packages don't include the SDK. Preset "taobao.init" to true to simulate one that does. */
export default {
  init: async () => false,
  login: () => ask<TaobaoAnswer>({ title: '淘宝登录', choices: [['登录成功', { code: 0 }], ['取消', { code: -1 }]] }),
  taobaoOauth: ({ url }) => ask<TaobaoAnswer>({
    title: '淘宝授权',
    text: url,
    choices: [['授权', { info: { state: 'simulated', code: 'simulated' } }], ['拒绝', { code: 1, msg: '用户取消授权' }]],
  }),
  detailPage: ({ url }) => ask<TaobaoAnswer>({ title: '已打开淘宝', text: url, choices: [['返回应用', { code: 0 }]] }),
} satisfies Taobao
