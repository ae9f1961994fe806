import { weChat } from '@/phone/weChat'
import { ask } from './feedback'

/** Opens the operator's own mini program. `path` is appended to the path of its home page. */
export const AppOpenWx = ({ original_id, path }: { original_id: string; path: string }) =>
  AppOpenWxOthers({ id: original_id, path: `pages/index/index${path}` })

/** Opens any WeChat mini program. */
export async function AppOpenWxOthers({ id, path }: { id: string; path: string }): Promise<void> {
  const services = await weChat.services()
  if (!services) return
  if (services.some(service => service.id === 'weixin')) await weChat.launchMiniProgram({ id, path, type: 0 })
  else await ask('当前环境不支持微信操作!', { title: '提示', cancel: false })
}
