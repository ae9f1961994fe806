import type { ReplyEnvelope } from '@/api'
import { showLoading, toast } from '@/stack/feedback'
import type { Page } from '@/stack/page'
import { question, type Wording } from '@/stack/question'
import { topPage } from '@/stack/stack'
import { copyOwn } from './copiedText'

export { hideLoading as hideLoad } from '@/stack/feedback'

export const showToast = (text: string, duration = 2000) => toast(text, { duration })

/** Why the backend has said no, where its answer goes to a page that speaks for itself. */
export const reasonOf = ({ msg, data }: ReplyEnvelope): string => msg || (data as { errMsg?: string } | null)?.errMsg || ''

/** Touches are blocked unless the mask is switched off. */
export const showLoad = (title = '加载中', mask?: boolean) => showLoading(title, mask !== false)

/**
 * Asks something that a yes or a no answers, on the page that asks: others cover it, and it goes with its page. Then, and
 * after the back key, the answer is undefined: whoever acts on the other button compares with false. What comes of a late
 * answer of the backend names its `page`, since another one may be on top by then.
 */
export const ask = (text: string, { page = topPage()!, ...wording }: Omit<Wording, 'text'> & { page?: Page } = {}) =>
  question(page, { ...wording, text })

export function handCopy(content: unknown, done = '内容已复制', empty = '无效的内容'): void {
  if (!content) return showToast(empty)
  void copyOwn(String(content)).then(taken => taken && showToast(done))
}
