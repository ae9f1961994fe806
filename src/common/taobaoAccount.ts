import { post } from '@/api'
import { taobao } from '@/phone/taobao'
import { reasonOf, showToast } from './feedback'
import { hasTaobaoSdk, openTB } from './openApp'

/**
 * Asks the user to let the operator earn on their Taobao purchases. True once that is settled; where it happens
 * outside the client, nobody tells us, and the user comes back by themselves; `leaving` is told just before.
 */
export async function taobaoEmpower(leaving?: () => void): Promise<boolean> {
  if (await hasTaobaoSdk()) return authoriseInTaobao()
  const { code, data } = await post<string>('postTk_getTBAuthUrl', {})
  if (code !== 200) return false
  leaving?.()
  await openTB(data)
  return false
}

async function authoriseInTaobao(): Promise<boolean> {
  const asked = await post<{ oauthurl: string }>('postTk_IsOauth')
  if (asked.code !== 200) return refused(reasonOf(asked))
  if ((await taobao.login())?.code !== 0) return refused('淘宝取消授权或授权失败')
  const answer = await taobao.taobaoOauth({ url: asked.data.oauthurl })
  if (answer?.code === 1) return refused(answer.msg || undefined)
  const { state, code } = answer?.info ?? {}
  if (!state || !code) return refused('参数回调失败')
  const settled = await post('postTk_apiSdkBack', { state, code })
  showToast(reasonOf(settled))
  return settled.code === 200
}

function refused(text = '淘宝取消授权或授权失败'): false {
  showToast(text)
  return false
}
