import type { ReplyEnvelope, Settled } from '@/api'
import { messageOf } from '@/api/message'
import { showLoading, toast } from '@/stack/feedback'
import type { Page } from '@/stack/page'
import { question, type Wording } from '@/stack/question'
import { topPage } from '@/stack/stack'
import { copyOwn } from './copiedText'

export { hideLoading as hideLoad } from '@/stack/feedback'

export const showToast = (text: string, duration = 2000) => toast(text, { duration })

/** Why the backend has refused. Never empty: a refusal without a message gets the fallback. */
export const reasonOf = (refusal: ReplyEnvelope, fallback = '接口出现异常'): string => messageOf(refusal) || fallback

/** What to show for a reply of either kind: the reason of a refusal, or the message of a success, else `done`. */
export const textOf = (reply: ReplyEnvelope, done = ''): string => (reply.code === 200 ? messageOf(reply) || done : reasonOf(reply))

/** Why a call with `warning: false` brought no success. Empty where the request client has dealt with it (401, 403, aborted). */
export const failureOf = ({ reply, how }: Settled): string => (reply ? reasonOf(reply) : how === 'failed' ? '网络状态不好~' : '')

/** What to show after `useSending` or `useSpending`. `done` is only ever shown for what has gone through. */
export function outcomeOf({ gone, reply }: { gone: boolean; reply?: ReplyEnvelope }, done: string): string {
  if (gone) return reply?.code === 200 ? textOf(reply, done) : done
  return failureOf({ reply, how: 'failed' })
}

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
