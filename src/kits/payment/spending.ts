import { ref } from 'vue'
import type { Call } from '@/api'
import type { UserCredit } from '@/common/accounts'
import { ask, showLoad } from '@/common/feedback'
import { goBack, jumpTo } from '@/common/navigation'
import { decimal } from '@/common/utils'
import { lookInto, useWriteLock, type Question } from '@/common/writeLock'
import { usePage } from '@/stack/page'

/**
 * An account that a page sends money or points from, never twice: where the reply was lost, the account is read
 * again, and `onGone` hears how much less it holds. The page must not send the same again then. What isn't one of the
 * user's accounts, or is learnt from elsewhere, is named by the question that tells how much there is.
 */
export function useSpending(account: keyof UserCredit | Question<string | number>, onGone: (missing: number) => void) {
  const question: Question<string | number> = typeof account === 'object' ? account : {
    endpoint: 'postUs_UserCreditTwo', answer: (data: UserCredit) => data[account],
  }
  /** What can be spent; empty until it is known. */
  const figure = ref('')
  let before = ''

  const read = () => lookInto(question, now => void (figure.value = String(now)))

  const lock = useWriteLock(() => lookInto(question, now => {
    figure.value = String(now)
    if (figure.value !== before) onGone(decimal.subtract(before, now))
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
      if (!figure.value) {
        showLoad()
        await read().ended
      }
      return Boolean(figure.value)
    },
    /** Whether it is known what became of the last sum. If not, that is looked into once more. */
    isSettled() {
      if (lock.unclear) lock.send(read)
      return !lock.unclear
    },
  }
}

/** What can keep a page from its purpose. It looks for that whenever it shows, but one question about it is enough. */
export function useObstacles() {
  const page = usePage()

  async function stop(text: string, wording: { cancel?: boolean; confirmText?: string }, then: (confirmed?: boolean) => void) {
    if (page.questions.value.length) return
    const confirmed = await ask(text, { page, ...wording })
    if (!page.closed) then(confirmed)
  }

  return {
    /** The operator has switched off what the page is for. */
    closeAsOff: (text: string) => void stop(text, { cancel: false }, goBack),
    /** Nothing is spent without a trading password: who has none sets one, or goes back. */
    demandPassword: () => void stop('您还未设置交易密码', { confirmText: '去设置' }, confirmed => {
      if (confirmed) jumpTo('/pages/set/setPwd?type=2')
      else goBack()
    }),
  }
}
