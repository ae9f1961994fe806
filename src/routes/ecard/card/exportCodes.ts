import { get } from '@/api'
import { hideLoad, showLoad, showToast } from '@/common/feedback'
import { downloads } from '@/phone/downloads'
import { systemShare } from '@/phone/share'

/** Downloads a batch's card numbers and passwords as a file, and lets the user choose a safe place for it. */
export async function exportCodes(order_id: number | string): Promise<void> {
  showLoad()
  const { code, data: address } = await get<string>('getEc_export', { order_id })
  if (code !== 200) return
  showLoad('下载中...')
  const file = await downloads.download(address)
  hideLoad()
  if (!file) return showToast('文件请求失败')
  if (!file.path) return showToast('下载失败')
  showToast('下载成功')
  await systemShare.openFile({ path: file.path, name: new URL(address).pathname.split('/').pop()! })
}
