import { post, settled } from '@/api'
import { taobao } from '@/phone/taobao'
import { reasonOf, showToast, textOf } from './feedback'
import { rememberPage } from './navigation'
import { hasTaobaoSdk, openTB } from './openApp'

/**
 * Asks the user to authorise the operator to earn commission on their Taobao purchases, and resolves with true on success. Without the SDK
 * this happens outside the client, which never learns the result: `leaving` is called just before, and the result is false. Always
 * resolves, also after a lost or refused request, which the request client reports.
 */
export async function taobaoEmpower(leaving?: () => void): Promise<boolean> {
  const isHere = rememberPage()
  if (await hasTaobaoSdk()) return authoriseInTaobao()
  const { reply } = await settled(post<string>('postTk_getTBAuthUrl', {}))
  if (reply?.code !== 200 || !isHere()) return false
  leaving?.()
  await openTB(reply.data)
  return false
}

async function authoriseInTaobao(): Promise<boolean> {
  const isHere = rememberPage()
  const { reply: asked } = await settled(post<{ oauthurl: string }>('postTk_IsOauth'))
  if (!asked || !isHere()) return false
  if (asked.code !== 200) return refused(reasonOf(asked))
  if ((await taobao.login())?.code !== 0) return refused('淘宝取消授权或授权失败')
  const answer = await taobao.taobaoOauth({ url: asked.data.oauthurl })
  if (answer?.code === 1) return refused(answer.msg || undefined)
  const { state, code } = answer?.info ?? {}
  if (!state || !code) return refused('参数回调失败')
  const { reply } = await settled(post('postTk_apiSdkBack', { state, code }))
  if (reply) showToast(textOf(reply))
  return reply?.code === 200
}

function refused(text = '淘宝取消授权或授权失败'): false {
  showToast(text)
  return false
}
