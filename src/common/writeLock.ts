import { shallowReactive } from 'vue'
import { get, post, type CallEnd, type EndpointKey } from '@/api'

type Ended = { ended: Promise<CallEnd> }

/** A look-up request that finds out the outcome of an earlier write. */
export interface Question<Answer> {
  endpoint: EndpointKey
  /** Defaults to POST. */
  method?: 'get'
  fields?: object
  answer: (data: never) => Answer
  /** The follow-up request, if this response is inconclusive. */
  next?: (data: never) => Question<Answer> | undefined
}

/** Sends a look-up and passes its result to `then`. Ends as 'reply' only after a successful response, or if there is no look-up. */
export function lookInto<Answer>(question: Question<Answer> | null | undefined, then: (answer: Answer) => void): Ended {
  if (!question) return { ended: Promise.resolve('reply') }
  let end: CallEnd | Promise<CallEnd> = 'failed'
  const call = (question.method ? get : post)<never>(question.endpoint, question.fields)
  void call.then(({ code, data }) => {
    if (code !== 200) return
    const next = question.next?.(data)
    if (next) return void (end = lookInto(next, then).ended)
    end = 'reply'
    then(question.answer(data))
  })
  return { ended: call.ended.then(() => end) }
}

export interface WriteLock {
  /** While true, the button shows as busy and ignores taps. */
  readonly locked: boolean
  /** The outcome of the last request is unknown. Set it after handing over to another app that doesn't report back. */
  unclear: boolean
  /** Sends the request. While locked, sends nothing and returns undefined. */
  send: <Sent extends Ended>(call: () => Sent) => Sent | undefined
  /** Keeps the lock although the request has ended, e.g. after success while the page closes. */
  keep: () => void
  release: () => void
}

/**
 * For buttons that send a change: disabled from the tap until the request has ended. What orders something or moves money, points or cards
 * also needs a note on the phone: see docs/payments.md.
 *
 * A request without a response may still have been processed. `lookUp` then reads the changed record; until that succeeds, a tap repeats
 * the look-up instead of sending. If `lookUp` returns nothing, there is nothing to check and the next tap sends again.
 */
export function useWriteLock(lookUp?: () => Ended | void): WriteLock {
  let kept = false

  async function unlockAfter(call: Ended | void) {
    const how = await call?.ended
    // After the end of a session, a look-up would ask on behalf of the next user.
    if (how !== 'reply' && lookUp) lock.unclear = how === 'aborted' || (await lookUp()?.ended ?? 'reply') !== 'reply'
    await Promise.resolve() // Lets the caller's response handlers run first: they may keep the lock.
    if (!kept) lock.locked = false
  }

  const lock = shallowReactive({
    locked: false,
    unclear: false,
    send<Sent extends Ended>(call: () => Sent): Sent | undefined {
      if (lock.locked) return undefined
      lock.locked = true
      kept = false
      const sent = lock.unclear ? undefined : call()
      void unlockAfter(sent)
      return sent
    },
    keep: () => void (kept = lock.locked = true),
    release: () => void (kept = lock.locked = false),
  })
  return lock
}
