import type { ReplyEnvelope } from '@/api'
import { clipboard } from '@/phone/clipboard'
import { dialog, showLoading, toast, type DialogOptions } from '@/stack/feedback'

export { hideLoading as hideLoad } from '@/stack/feedback'

export const showToast = (text: string, duration = 2000) => toast(text, { duration })

/** Why the backend has said no, where its answer goes to a page that speaks for itself. */
export const reasonOf = ({ msg, data }: ReplyEnvelope): string => msg || (data as { errMsg?: string } | null)?.errMsg || ''

/** Touches are blocked unless the mask is switched off. */
export const showLoad = (title = '加载中', mask?: boolean) => showLoading(title, mask !== false)

/** Asks something that a yes or a no answers; true is the yes. Without `cancel` there is only that. */
export const ask = (text: string, options: Omit<DialogOptions, 'text'> = {}): Promise<boolean> => dialog({ ...options, text })

export async function showModal(
  title?: string | false, text = '', cancel = true, onConfirm?: () => void, onCancel?: () => void,
  confirmText?: string, cancelText?: string,
): Promise<void> {
  const confirmed = await dialog({
    title: title || '提示', text, cancel, confirmText: confirmText || '确定', cancelText: cancelText || '取消',
  })
  ;(confirmed ? onConfirm : onCancel)?.()
}

export function handCopy(content: unknown, done = '内容已复制', empty = '无效的内容'): void {
  if (!content) return showToast(empty)
  void clipboard.write(String(content)).then(taken => taken && showToast(done))
}
