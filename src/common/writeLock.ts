import { shallowReactive } from 'vue'
import { insistent, joined, openCall, settled, type Call, type EndpointKey } from '@/api'
import { setting } from '@/config/setting'
import { usePage } from '@/stack/page'
import { renewAfter } from '@/stack/stack'
import { ask, failureOf, hideLoad, reasonOf, showLoad } from './feedback'

/** A request that finds something out, such as the outcome of an earlier write. */
export interface Question<Answer> {
  endpoint: EndpointKey
  /** Defaults to POST. */
  method?: 'get'
  fields?: object
  answer: (data: never) => Answer
  /** The follow-up request, if this response is inconclusive. */
  next?: (data: never) => Question<Answer> | undefined
}

/** The answer, or the error text if the request failed, was refused or can't be read; "" if the request client has dealt with it. */
export async function query<Answer>(
  { endpoint, method, fields, answer, next }: Question<Answer>,
): Promise<{ answer?: Answer; failure?: string }> {
  const { reply, how } = await settled(insistent(() => joined<never>(method ?? 'post', endpoint, fields, { warning: false })))
  if (reply?.code !== 200) return { failure: failureOf({ reply, how }) }
  try {
    const further = next?.(reply.data)
    return further ? await query(further) : { answer: answer(reply.data) }
  } catch {
    return { failure: reasonOf(reply) }
  }
}

/** How long the client's own look-up may keep the user waiting. */
const lookUpTimeout = Number(setting('LOOKUP_TIMEOUT', '3000'))

/** The result; undefined if it takes longer than the user should wait. */
export const inTime = <Result>(work: Promise<Result>) =>
  Promise.race([work, new Promise<undefined>(resolve => setTimeout(() => resolve(undefined), lookUpTimeout))])

/** Whether a request that got no response was carried out. Undefined if that can't be known. */
export type Outcome = boolean | undefined

/** A `lookUp` for a write lock. The question's answer is the outcome; it is unknown if the question itself fails. */
export const lookInto = async (question: Question<Outcome>): Promise<Outcome> => (await query(question)).answer

export interface WriteLock {
  /** While true, the button shows as busy and ignores taps. */
  readonly locked: boolean
  /**
   * Sends the request. While locked, sends nothing and returns undefined. A lock for changes to several things gets the `subject` of each:
   * a tap looks up only a request with the same one.
   */
  send: <Data>(request: () => Call<Data>, subject?: Scalar) => Call<Data> | undefined
  /** Keeps the lock although the request has ended, e.g. after success while the page closes. */
  keep: () => void
  release: () => void
}

/**
 * For buttons that send a change: disabled from the tap until the request has ended. What orders something or moves money, points or cards
 * also needs a note on the phone: see docs/payments.md. If the page is closed by then, the pages below it reload what they show.
 *
 * A request without a response may still have been processed. `lookUp` then finds out; `done` is called if it was. If `lookUp` can't tell,
 * the next tap repeats it first, and sends its request if the last one wasn't carried out, or if the user agrees. Without a `lookUp`, the
 * next tap simply sends again: for requests that do no harm twice.
 */
export function useWriteLock(lookUp?: () => Promise<Outcome>, done: () => void = () => {}): WriteLock {
  const page = usePage()
  let kept = false
  let last: Scalar | undefined
  /** The outcome of the last request is unknown. */
  let unclear = false

  async function findOut(): Promise<Outcome> {
    showLoad('加载中', false)
    const outcome = await inTime(lookUp!())
    hideLoad()
    unclear = outcome === undefined
    if (outcome) {
      done()
      renewAfter(page)
    }
    return outcome
  }

  /** Finds out about the last request before another is sent. */
  async function mayRepeat(): Promise<boolean> {
    const outcome = await findOut()
    if (outcome || page.closed) return false
    return outcome === false || Boolean(await ask('要再试一次吗？', {
      page, title: '上一次没有收到结果，可能已成功', confirmText: '再试一次',
    }))
  }

  function sendAfterLookUp<Data>(request: () => Call<Data>): Call<Data> {
    const { call, resolve, end } = openCall<Data>()
    void mayRepeat().then(may => {
      if (!may) return end('reply') // Nothing was sent, so there is nothing to look up.
      unclear = false
      const sent = request()
      void sent.then(resolve)
      void sent.ended.then(end)
    })
    return call
  }

  async function unlockAfter(call: Call<unknown>) {
    const { reply, how } = await settled(call) // The caller's handlers run first: they may keep the lock.
    if (reply?.code === 200) renewAfter(page)
    // After the end of a session, a look-up would ask on behalf of the next user.
    if (lookUp && how === 'aborted') unclear = true
    if (lookUp && how === 'failed') await findOut()
    if (!kept) lock.locked = false
  }

  const lock = shallowReactive({
    locked: false,
    send<Data>(request: () => Call<Data>, subject?: Scalar): Call<Data> | undefined {
      if (lock.locked) return undefined
      lock.locked = true
      kept = false
      if (subject !== last) unclear = false
      last = subject
      const call = unclear ? sendAfterLookUp(request) : request()
      void unlockAfter(call)
      return call
    },
    keep: () => void (kept = lock.locked = true),
    release: () => void (kept = lock.locked = false),
  })
  return lock
}
