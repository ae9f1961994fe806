import type { SignIn } from '../signIn'
import { ask } from './panel'

export default {
  weChat: () => ask<{ code: string } | { errCode: number }>({
    title: '微信登录',
    text: '允许应用使用你的微信身份登录?',
    choices: [
      ['允许', { code: 'openid-xiaoman' }], ['用新微信号', () => ({ code: `openid-${crypto.getRandomValues(new Uint32Array(2)).join('')}` })],
      ['授权失败', { errCode: -1 }], ['取消', { errCode: -2 }],
    ],
  }),
  apple: () => ask({
    title: '通过 Apple 登录',
    placeholder: '姓名',
    choices: [
      ['继续', name => ({ fullName: { familyName: '', givenName: name }, identityToken: `simulated.apple.${name}` })],
      ['取消', null],
    ],
  }),
} satisfies SignIn
