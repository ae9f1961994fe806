import { ref } from 'vue'
import { post, type Call } from '@/api'
import type { UserCredit } from '@/common/accounts'
import { showLoad } from '@/common/feedback'
import { decimal } from '@/common/utils'
import { lookInto, useWriteLock } from '@/common/writeLock'

/**
 * An account that a page sends money or points from, never twice: where the reply was lost, the account is read
 * again, and `onGone` hears how much less it holds. The page must not send the same again then.
 */
export function useSpending(credit: 'credit1' | 'credit2' | 'credit3', onGone: (missing: number) => void) {
  /** What can be spent; "0" until it is known. */
  const figure = ref('0')
  let known = false
  let before = '0'

  function read() {
    const call = post<UserCredit>('postUs_UserCreditTwo')
    void call.then(({ code, data }) => {
      if (code === 200) hold(data[credit])
    })
    return call
  }

  function hold(now: string) {
    figure.value = now
    known = true
  }

  const lock = useWriteLock(() => lookInto({ endpoint: 'postUs_UserCreditTwo', answer: (data: UserCredit) => data[credit] }, now => {
    hold(now)
    if (now !== before) onGone(decimal.subtract(before, now))
  }))

  return {
    figure,
    read,
    lock,
    send: (call: () => Call<unknown>) => lock.send(() => {
      before = figure.value
      return call()
    }),
    /** Waits for the figure if a tap came before it: no sum is too large for an account that nobody knows. */
    async isKnown() {
      if (!known) {
        showLoad()
        await read().ended
      }
      return known
    },
    /** Whether it is known what became of the last sum. If not, that is looked into once more. */
    isSettled() {
      if (lock.unclear) lock.send(read)
      return !lock.unclear
    },
  }
}
