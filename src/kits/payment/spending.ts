import { computed, ref, type Ref } from 'vue'
import type { Call, ReplyEnvelope } from '@/api'
import type { UserCredit } from '@/common/accounts'
import { ask, hideLoad, showLoad, showToast } from '@/common/feedback'
import { useEventually } from '@/common/loaded'
import { goBack, jumpTo } from '@/common/navigation'
import type { Question } from '@/common/writeLock'
import { usePage } from '@/stack/page'
import { catchUp, inquire, send, type About, type Ledger } from './journal'

/** An account whose figure is part of what the page has loaded anyway; nothing while that isn't known. */
export interface ShownAccount {
  held: () => Amount | undefined
  load: () => Promise<void>
}

export type SpentAccount = keyof UserCredit | Question<string | number> | ShownAccount

/** Sends what must not go twice and isn't an order to be paid: its ledger tells what became of it where the reply was lost. */
export function useSending(name: string, ledger: Ledger, about?: About) {
  const page = usePage()
  const busy = ref(false)

  return {
    busy,
    /**
     * Sends it a moment after the tap: the form may say something else by then. Says whether it has gone, and what the backend has
     * replied; nothing where that isn't known. What its ledger has to know may be told with it.
     */
    async send<Data>(
      call: () => Call<Data>, sum?: Amount, told = about,
    ): Promise<{ gone: boolean; reply?: ReplyEnvelope<Data> } | undefined> {
      if (busy.value) return
      busy.value = true
      showLoad('加载中', false)
      const sent = await catchUp(page) ? await send(name, ledger, call, { sum, about: told }, page) : undefined
      busy.value = false
      if (!sent) return
      hideLoad()
      const { fate: { how }, reply, settle } = sent
      if (how === 'accepted') settle()
      if (how === 'accepted' || how === 'done') return { gone: true, reply }
      if (how === 'none' && reply) return { gone: false, reply }
      if (how !== 'unsent' || !page.closed) showToast('网络状态不好~')
    },
  }
}

/**
 * An account that a page sends money or points from, never twice: its ledger tells what became of a sum whose reply was lost.
 * What isn't one of the user's accounts, or is learnt from elsewhere, is named by the question that tells how much there is, or by
 * what the page shows of it.
 */
export function useSpending(account: SpentAccount, name: string, ledger: Ledger, about?: About) {
  const { figure, read } = useFigure(account)
  const sending = useSending(name, ledger, about)

  return {
    figure,
    busy: sending.busy,
    read,
    /** Waits for the figure if a tap came before it: no sum is too large for an account that nobody knows. */
    async isKnown() {
      if (!figure.value) {
        showLoad()
        await read()
      }
      return Boolean(figure.value)
    },
    /** Sends a sum, and answers as `useSending` does. */
    spend: <Data>(sum: Amount, call: () => Call<Data>) => sending.send(call, sum),
  }
}

/** What can be spent; empty until it is known. */
function useFigure(account: SpentAccount): { figure: Ref<string>; read: () => Promise<void> } {
  if (typeof account === 'object' && 'held' in account) {
    const figure = computed({ get: () => String(account.held() ?? ''), set: () => {} })
    return { figure, read: account.load }
  }
  const question: Question<string | number> = typeof account === 'object' ? account : {
    endpoint: 'postUs_UserCreditTwo', answer: (data: UserCredit) => data[account],
  }
  const figure = ref('')
  /** Whoever waits for it is told once that it doesn't come; later it comes by itself. */
  let told = false
  const read = useEventually(async () => {
    const { answer } = await inquire(question)
    if (answer !== undefined) figure.value = String(answer)
    else if (!told) showToast('网络状态不好~')
    told = answer === undefined
    return told ? 'lost' : 'come'
  })
  return {
    figure,
    read() {
      told = false
      return read()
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
