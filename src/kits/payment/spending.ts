import { computed, ref, type Ref } from 'vue'
import type { Call, ReplyEnvelope } from '@/api'
import type { UserCredit } from '@/common/accounts'
import { ask, hideLoad, showLoad, showToast } from '@/common/feedback'
import { useEventually } from '@/common/loaded'
import { goBack, jumpTo } from '@/common/navigation'
import { inTime, query, type Question } from '@/common/writeLock'
import { useBusy } from '@/kits/forms/busy'
import { onPageUnload, usePage } from '@/stack/page'
import { renewAfter } from '@/stack/stack'
import { addNote, askAboutLast, sendNoted, showFailure, type Service } from './notes'

/** An account whose balance the page loads itself. `held` is undefined until it has arrived. */
export interface ShownAccount {
  held: () => Amount | undefined
  load: () => Promise<void>
}

export type SpentAccount = keyof UserCredit | Question<string | number> | ShownAccount

/** Sends a request that must not be sent twice and isn't an order to be paid: a transfer, a withdrawal, an application. */
export function useSending(service: string, records: string) {
  const page = usePage()
  const tap = useBusy()
  const request = useBusy()
  const busy = computed(() => tap.busy.value || request.busy.value)
  const named: Service = { service, page: records }
  onPageUnload(() => void (busy.value && hideLoad())) // The request goes on, and its result is shown on whichever page is on top then.

  return {
    /** From the tap on: the form must not change any more. */
    busy,
    /** For a tap that waits before it sends, for the balance or the password: see `useBusy`. */
    during: tap.during,
    /**
     * `call` runs a moment after the tap, so read the form before. Resolves with the response, a refusal included, for the caller to show;
     * with undefined if the user has been told that there is none. With `inApp`, another app completes the payment and reports nothing, so
     * the next request asks about it.
     */
    send: <Data>(
      call: () => Call<Data>, { sum, inApp }: { sum?: Amount; inApp?: boolean } = {},
    ): Promise<ReplyEnvelope<Data> | undefined> => request.during(async () => {
      if (await askAboutLast(page, named) === 'stop') return
      showLoad('加载中', false)
      const sent = await sendNoted(page, named, { sum }, call)
      hideLoad()
      if (!sent) return
      if (sent.status === 'unknown') return void showFailure(sent)
      if (sent.status === 'accepted') {
        renewAfter(page)
        if (inApp) await addNote(named, { sum, inApp: 'open' })
      }
      return sent.reply
    }),
  }
}

/**
 * `useSending` together with the balance (`figure`) of the account that the sum is taken from. The account is one of the user's own,
 * a query for its balance, or a balance that the page loads itself.
 */
export function useSpending(account: SpentAccount, ...service: Parameters<typeof useSending>) {
  const page = usePage()
  const { figure, read } = useFigure(account)
  const { busy, during, send } = useSending(...service)

  return {
    figure,
    busy,
    during,
    read,
    /**
     * Waits for the balance if the tap came first, but not for long: a sum can't be checked against an unknown balance. Call it inside
     * `during`, so that the form stays as it is. False also if the user has left.
     */
    async isKnown() {
      if (!figure.value) {
        showLoad('加载中', false)
        const hasEnded = await inTime(read().then(() => true))
        if (!hasEnded && !figure.value && !page.closed) showToast('网络状态不好~')
      }
      return Boolean(figure.value) && !page.closed
    },
    /** Sends a sum, and resolves as `useSending` does. Without a response the balance is read again. */
    async spend<Data>(sum: Amount, call: () => Call<Data>, inApp?: boolean) {
      const reply = await send(call, { sum, inApp })
      if (!reply) void read()
      return reply
    },
  }
}

/** The account's balance; empty until it is known. */
function useFigure(account: SpentAccount): { figure: Ref<string>; read: () => Promise<void> } {
  if (typeof account === 'object' && 'held' in account) {
    const figure = computed({ get: () => String(account.held() ?? ''), set: () => {} })
    return { figure, read: account.load }
  }
  const question: Question<string | number> = typeof account === 'object' ? account : {
    endpoint: 'postUs_UserCreditTwo', answer: (data: UserCredit) => data[account],
  }
  const figure = ref('')
  /** A failure is shown once; the automatic retries after it are silent. */
  let told = false
  const read = useEventually(async () => {
    const { answer, failure = '接口出现异常' } = await query(question)
    const isKnown = (answer ?? '') !== ''
    if (isKnown) figure.value = String(answer)
    else if (!told && failure) showToast(failure)
    told = !isKnown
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

/** Dialogs for a page that can't be used. Pages check each time they show, so a second dialog is dropped while one is open. */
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
    /** A user without a trading password sets one or goes back. */
    demandPassword: () => void stop('您还未设置交易密码', { confirmText: '去设置' }, confirmed => {
      if (confirmed) jumpTo('/pages/set/setPwd?type=2')
      else goBack()
    }),
  }
}
