import { onDevelopmentMachine } from '../simulated'
import type { WeChat } from '../weChat'
import { ask, elsewhere } from './panel'
import { tellPaid } from './payment'

const scenes = { WXSceneSession: '微信好友', WXSceneTimeline: '微信朋友圈', WXSceneFavorite: '微信收藏' }

export default {
  services: async () => onDevelopmentMachine() ? [{ id: 'weixin' }] : [],
  share: ({ scene, title, summary, href }) => ask({
    title: `分享到${scenes[scene]}`,
    text: [title, summary, href].filter(Boolean).join('\n'),
    choices: [['发送', true], ['取消', false]],
  }),
  launchMiniProgram: ({ id, path }) => elsewhere(async () => {
    const paid = await ask({
      title: '已打开微信小程序',
      text: `${id}\n${path}`,
      choices: [...path.includes('payParam=') ? [['支付并返回', true] as [string, boolean]] : [], ['返回应用', false]],
    })
    return !paid || tellPaid(path)
  }),
} satisfies WeChat
