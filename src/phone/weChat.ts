import type { CapacitorWechatPlugin, WechatShareOptions } from '@capgo/capacitor-wechat'
import { nativeAddress } from './http'
import { withPlugin } from './native'
import { simulated } from './simulated'
import simulator from './simulator/weChat'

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
  /** The phone's share services, including "weixin" if WeChat is installed. Null if the list is unavailable. */
  services(): Promise<{ id: string }[] | null>
  share(message: WeChatMessage): Promise<boolean>
  launchMiniProgram(program: MiniProgram): Promise<boolean>
}

/** The plugin's JS module adds nothing on phones, so the plugin is called by name. */
export const withWeChat = <Result>(use: (plugin: CapacitorWechatPlugin) => Promise<Result>) =>
  withPlugin<CapacitorWechatPlugin, Result>('CapacitorWechat', use)

/** Android reports the SDK's error code, iOS only a message. */
export const isCancelled = ({ code, message = '' }: { code?: string; message?: string }) =>
  code === '-2' || /cancelled/i.test(message)

const scenes = { WXSceneSession: 0, WXSceneTimeline: 1, WXSceneFavorite: 2 }

function shareOptions({ scene, type, title, summary, href, imageUrl: picture, miniProgram }: WeChatMessage): WechatShareOptions {
  const imageUrl = picture && nativeAddress(picture)
  const content = { scene: scenes[scene], title, description: summary }
  if (type === 1) return { scene: scenes[scene], type: 'text', text: summary }
  if (type === 5 && miniProgram) {
    return {
      ...content, type: 'miniprogram', imageUrl, miniProgramWebPageUrl: href,
      miniProgramUsername: miniProgram.id, miniProgramPath: miniProgram.path, miniProgramType: miniProgram.type,
    }
  }
  return { ...content, type: 'link', link: href, thumbUrl: imageUrl }
}

export const weChat: WeChat = __PHONE__
  ? {
      async services() {
        const installed = await withWeChat(async plugin => (await plugin.isInstalled()).installed)
        return installed ? [{ id: 'weixin' }] : []
      },
      share: async message => (await withWeChat(plugin => plugin.share(shareOptions(message)).then(() => true))) ?? false,
      launchMiniProgram: async ({ id, path, type }) =>
        (await withWeChat(plugin => plugin.openMiniProgram({ username: id, path, type }).then(() => true))) ?? false,
    }
  : simulated<WeChat>('weChat', simulator)
