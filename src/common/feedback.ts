import type { ReplyEnvelope, Settled } from '@/api'
import { messageOf } from '@/api/message'
import { showLoading, toast } from '@/stack/feedback'
import type { Page } from '@/stack/page'
import { question, type Wording } from '@/stack/question'
import { topPage } from '@/stack/stack'
import { copyOwn } from './copiedText'

export { hideLoading as hideLoad } from '@/stack/feedback'

export const showToast = (text: string, duration = 2000) => toast(text, { duration })

/** The toast for a successful payment. */
export const showOutcome = (text: string) => toast(text, { outcome: true })

/** The message of a refusal, or the fallback if it has none. Never empty. */
export const reasonOf = (refusal: ReplyEnvelope, fallback = '接口出现异常'): string => messageOf(refusal) || fallback

/** The text to show for any response: a refusal's reason, or a success's message with `done` as the fallback. */
export const textOf = (reply: ReplyEnvelope, done = '操作成功'): string => (reply.code === 200 ? messageOf(reply) || done : reasonOf(reply))

/** The error text for a call with `warning: false`. Empty if the request client has handled it (401, 403, aborted). */
export const failureOf = ({ reply, how }: Settled): string => (reply ? reasonOf(reply) : how === 'failed' ? '网络状态不好~' : '')

/** Touches are blocked unless the mask is switched off. */
export const showLoad = (title = '加载中', mask?: boolean) => showLoading(title, mask !== false)

/**
 * Shows a confirm dialog that belongs to a page: other pages cover it, and it closes with its page. Resolves with undefined in that case
 * and after the back key, so compare with false to detect the cancel button. After awaiting a response, pass `page`: another page may be on
 * top by then.
 */
export const ask = (text: string, { page = topPage()!, ...wording }: Omit<Wording, 'text'> & { page?: Page } = {}) =>
  question(page, { ...wording, text })

/** WebKit allows copying only right after a tap, not once a request has intervened: the dialog's button is another tap. */
export async function handCopy(content: unknown, done = '内容已复制', empty = '无效的内容'): Promise<void> {
  if (!content) return showToast(empty)
  while (!await copyOwn(String(content))) {
    if (!await ask('没能写入剪贴板，请再试一次', { title: '复制失败', confirmText: '复制' })) return
  }
  showToast(done)
}
