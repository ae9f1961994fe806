import { ref } from 'vue'
import { get, post, type Call, type EndpointKey } from '@/api'
import type { UserCredit } from '@/common/accounts'
import { ask, showLoad } from '@/common/feedback'
import { goBack, jumpTo } from '@/common/navigation'
import { decimal } from '@/common/utils'
import { lookInto, useWriteLock } from '@/common/writeLock'
import { usePage } from '@/stack/page'

/**
 * An account that a page sends money or points from, never twice: where the reply was lost, the account is read
 * again, and `onGone` hears how much less it holds. The page must not send the same again then. `source` is for a page that
 * learns more from where it reads the account.
 */
export function useSpending<Source = UserCredit>(
  credit: 'credit1' | 'credit2' | 'credit3', onGone: (missing: number) => void,
  { endpoint, method, held }: { endpoint: EndpointKey; method?: 'get'; held: (data: Source) => string | number } = {
    endpoint: 'postUs_UserCreditTwo', held: data => (data as UserCredit)[credit],
  },
) {
  /** What can be spent; empty until it is known. */
  const figure = ref('')
  let before = ''

  function read() {
    const call = (method ? get : post)<Source>(endpoint)
    void call.then(({ code, data }) => {
      if (code === 200) figure.value = String(held(data))
    })
    return call
  }

  const lock = useWriteLock(() => lookInto({ endpoint, method, answer: held }, now => {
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
