import type { Call } from '@/api'
import { showToast, textOf } from '@/common/feedback'
import { goBack } from '@/common/navigation'
import { useWriteLock, type Outcome } from '@/common/writeLock'
import { onPageShow, usePageTimer } from '@/stack/page'

export interface SubmissionSettings {
  /** `leave` runs `after` ms once the form is accepted. By default the page goes back; null stays on it. */
  leave?: (() => void) | null
  after?: number
  /** Finds out whether the form was accepted if the response was lost: see `useWriteLock`. `found` is called before the page is left. */
  lookUp?: () => Promise<Outcome>
  found?: () => void
}

/**
 * Submits a form only once: its button is `busy` from the tap until the page is left or the backend refuses. The backend's message is shown
 * either way, and after a refusal the input is kept.
 *
 *     const form = useSubmission({ after: 1000 })
 *     form.send(() => post('postUs_bindingAli', fields), () => updateUserInfo({ bind_alipay: name }))
 */
export function useSubmission({ leave = goBack, after = 500, lookUp, found }: SubmissionSettings = {}) {
  const lock = useWriteLock(lookUp, () => {
    showToast('提交成功')
    found?.()
    finish()
  })
  let left = false

  // A user who returns to the form may submit it again.
  onPageShow(() => {
    if (left) lock.release()
    left = false
  })
  const later = usePageTimer({ waits: true })

  /** Called when the backend has accepted the form. */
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
      void lock.send(call)?.then(reply => {
        showToast(textOf(reply))
        if (reply.code !== 200) return
        taken?.(reply.data)
        finish()
      })
    },
    finish,
  }
}
