import { post } from '@/api'
import { showLoad, showToast } from './feedback'
import { jumpTo, rememberPage } from './navigation'
import { hasTaobaoSdk, showInTaobao } from './openApp'
import { taobaoEmpower } from './taobaoAccount'

/**
 * Opens a marketplace promotion with the user's own affiliate link. A user who hasn't authorised the marketplace yet is sent to do so, and
 * has to tap the link again afterwards.
 */
export async function openActivityLink(id: unknown): Promise<void> {
  showLoad()
  const isHere = rememberPage()
  const { code, data } = await post<{ url?: string; errCode?: string } | null>('postTk_getActivityLink', { id })
  if (!isHere()) return
  if (code !== 200) {
    if (data?.errCode === 'TBK10007') await taobaoEmpower()
    if (data?.errCode === 'TBK30007') await authoriseInPinduoduo()
  } else if (!data?.url) showToast('链接为空')
  else if (await hasTaobaoSdk()) await showInTaobao(data.url)
  else jumpTo(data.url, 5)
}

async function authoriseInPinduoduo(): Promise<void> {
  const isHere = rememberPage()
  const { code, data } = await post<{ oauthurl: string }>('postTk_getActivityisOuth')
  if (code === 200 && isHere()) jumpTo(data.oauthurl, 5)
}
