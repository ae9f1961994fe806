import type { Call, CallEnd } from '@/api'
import { showToast } from '@/common/feedback'
import { goBack } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'
import { onPageShow, usePageTimer } from '@/stack/page'

export interface SubmissionSettings {
  /** What follows once the form is taken, and so many milliseconds later. By default the page goes back; null stays. */
  leave?: (() => void) | null
  after?: number
  /** Finds out what became of a form whose reply was lost: see `useWriteLock`. */
  lookUp?: () => { ended: Promise<CallEnd> } | void
}

/**
 * Sends a form, once: its button is `busy` from the tap until the page has left or the backend has refused. What the
 * backend says shows in either case, and after a refusal everything stands as it was typed.
 *
 *     const form = useSubmission({ after: 1000 })
 *     form.send(() => post('postUs_bindingAli', fields), () => updateUserInfo({ bind_alipay: name }))
 */
export function useSubmission({ leave = goBack, after = 500, lookUp }: SubmissionSettings = {}) {
  const lock = useWriteLock(lookUp)
  let left = false

  // Who comes back to the form may send it again.
  onPageShow(() => {
    if (left) lock.release()
    left = false
  })
  const later = usePageTimer({ waits: true })

  /** The backend has the form. Who looked after a lost reply calls it too, once they have found out. */
  function finish() {
    if (!leave) return
    lock.keep()
    later(after, () => {
      left = true
      leave()
    })
  }

  return {
    get busy() {
      return lock.locked
    },
    send<Data>(call: () => Call<Data>, taken?: (data: Data) => void): void {
      void lock.send(call)?.then(({ code, msg, data }) => {
        if (msg) showToast(msg)
        if (code !== 200) return
        taken?.(data)
        finish()
      })
    },
    finish,
  }
}
