import { withPlugin } from './native'
import { simulated } from './simulated'

export interface WeChatMessage {
  scene: 'WXSceneSession' | 'WXSceneTimeline' | 'WXSceneFavorite'
  /** 0 a web page, 1 plain text (the summary alone), 5 a mini program's card. */
  type: number
  title?: string
  summary?: string
  href?: string
  imageUrl?: string
  miniProgram?: MiniProgram
}

export interface MiniProgram {
  /** The original id. */
  id: string
  path: string
  /** 0 is the released version. */
  type: 0
}

export interface WeChat {
  /** The phone's share services; WeChat is there as "weixin" when it is installed. Null when the list can't be had. */
  services(): Promise<{ id: string }[] | null>
  share(message: WeChatMessage): Promise<boolean>
  launchMiniProgram(program: MiniProgram): Promise<boolean>
}

/** What a package with the WeChat SDK answers to. `errCode` is the SDK's own: 0 done, -2 cancelled. */
export interface WeChatPlugin {
  isInstalled(): Promise<{ value: boolean }>
  share(message: WeChatMessage): Promise<{ errCode: number }>
  launchMiniProgram(program: MiniProgram): Promise<{ errCode: number }>
  login(): Promise<{ errCode: number; code?: string }>
  pay(options: { orderInfo: unknown }): Promise<{ errCode: number }>
}

const done = async (answer: Promise<{ errCode: number }>) => (await answer).errCode === 0

export const weChat: WeChat = __PHONE__
  ? {
      async services() {
        const installed = await withPlugin<WeChatPlugin, boolean>('WeChat', async plugin => (await plugin.isInstalled()).value)
        return installed ? [{ id: 'weixin' }] : []
      },
      share: async message =>
        (await withPlugin<WeChatPlugin, boolean>('WeChat', plugin => done(plugin.share(message)))) ?? false,
      launchMiniProgram: async program =>
        (await withPlugin<WeChatPlugin, boolean>('WeChat', plugin => done(plugin.launchMiniProgram(program)))) ?? false,
    }
  : simulated<WeChat>('weChat', () => import('./simulator/weChat'))
