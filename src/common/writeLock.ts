import { shallowReactive } from 'vue'
import { get, post, type CallEnd, type EndpointKey } from '@/api'

type Ended = { ended: Promise<CallEnd> }

/** Asks the backend what became of something. */
export interface Question<Answer> {
  endpoint: EndpointKey
  /** POST unless it says otherwise. */
  method?: 'get'
  fields?: object
  answer: (data: never) => Answer
  /** Where that reply doesn't tell yet, what to ask next. */
  next?: (data: never) => Question<Answer> | undefined
}

/** Looks into what is unclear. It ends as answered only if there was an answer to work with, or nothing to ask. */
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
  /** The button is dead: it shows as working and takes no tap. */
  readonly locked: boolean
  /** Nobody knows what became of the last request. Set it where a job was handed to another app, which doesn't report back. */
  unclear: boolean
  /** Sends unless something is still under way; nothing is sent, and nothing returned, while locked. */
  send: <Sent extends Ended>(call: () => Sent) => Sent | undefined
  /** Keeps the lock although the request has ended, e.g. after success while the page closes. */
  keep: () => void
  release: () => void
}

/**
 * For buttons that order, pay, transfer, redeem or submit: dead from the tap until the request has ended.
 *
 * A request that ended without a reply may have been carried out all the same. `lookUp` then finds out what
 * became of it (the unpaid order, the balance, the records); until that has been answered, a tap looks again
 * instead of sending. A `lookUp` that returns nothing has nothing to ask: the next tap sends again.
 */
export function useWriteLock(lookUp?: () => Ended | void): WriteLock {
  let kept = false

  async function unlockAfter(call: Ended | void) {
    if (await call?.ended !== 'reply' && lookUp) lock.unclear = (await lookUp()?.ended ?? 'reply') !== 'reply'
    await Promise.resolve() // The reply's own steps come first; they may keep the lock.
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
