import { computed, ref, type Ref } from 'vue'
import type { Call, ReplyEnvelope } from '@/api'
import type { UserCredit } from '@/common/accounts'
import { ask, hideLoad, reasonOf, showLoad, showToast } from '@/common/feedback'
import { useEventually } from '@/common/loaded'
import { goBack, jumpTo } from '@/common/navigation'
import type { Question } from '@/common/writeLock'
import { onPageShow, usePage } from '@/stack/page'
import { addEntry, closeEntry, lookUp, query, renewEntry, send, type Details, type Entry } from './journal'
import type { About, Ledger } from './ledgers'
import { checkOpenEntries, showFailure } from './warnings'

/** An account whose balance the page loads itself. `held` is undefined until it has arrived. */
export interface ShownAccount {
  held: () => Amount | undefined
  load: () => Promise<void>
}

export type SpentAccount = keyof UserCredit | Question<string | number> | ShownAccount

/**
 * Sends a request that must not be sent twice and isn't an order to be paid: a transfer, a withdrawal, an application.
 * `onPaidInApp` is called with the sum when the user returns from another app and a `viaApp` request turns out to be paid.
 */
export function useSending(service: string, ledger: Ledger, about?: About, onPaidInApp?: (sum: Amount) => void) {
  const page = usePage()
  const busy = ref(false)
  let inApp: Entry | undefined

  onPageShow(async () => {
    const entry = inApp
    if (!entry) return
    renewEntry(entry)
    const { status } = await lookUp(entry, ledger)
    if (inApp !== entry || page.closed) return
    if (status !== 'done') return showToast('暂时无法确认支付结果')
    inApp = undefined
    closeEntry(entry)
    onPaidInApp?.(entry.sum!)
  })

  return {
    busy,
    /**
     * `call` runs a moment after the tap, so read the form before. Resolves with `gone: true` on success (without a `reply` if only a
     * look-up confirmed it), with `gone: false` and the refusal for the caller to show, or with undefined if the user has been told.
     */
    async send<Data>(call: () => Call<Data>, details: Details = {}): Promise<{ gone: boolean; reply?: ReplyEnvelope<Data> } | undefined> {
      if (busy.value) return
      busy.value = true
      inApp = undefined
      const proceeds = await checkOpenEntries(page, service, ledger) === 'proceed'
      if (proceeds) showLoad('加载中', false)
      const entry = proceeds && await addEntry(page, service, ledger, { about, ...details })
      const sent = entry && await send(entry, ledger, call)
      busy.value = false
      hideLoad()
      if (!sent) return
      if (sent.status === 'refused' && sent.reply) return { gone: false, reply: sent.reply }
      if (sent.status !== 'accepted' && sent.status !== 'done') return void showFailure(sent)
      if (entry.viaApp) inApp = entry
      else closeEntry(entry)
      return { gone: true, reply: sent.status === 'accepted' ? sent.reply : undefined }
    },
  }
}

/**
 * `useSending` together with the balance (`figure`) of the account that the sum is taken from. The account is one of the user's own,
 * a query for its balance, or a balance that the page loads itself.
 */
export function useSpending(account: SpentAccount, ...service: Parameters<typeof useSending>) {
  const { figure, read } = useFigure(account)
  const sending = useSending(...service)

  return {
    figure,
    busy: sending.busy,
    read,
    /** Waits for the balance if the tap came first: a sum can't be checked against an unknown balance. */
    async isKnown() {
      if (!figure.value) {
        showLoad()
        await read()
      }
      return Boolean(figure.value)
    },
    /** Sends a sum, and resolves as `useSending` does. */
    spend: <Data>(sum: Amount, call: () => Call<Data>, viaApp?: boolean) => sending.send(call, { sum, viaApp }),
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
    let refusal: string | undefined
    const answer = await query(question, reply => (refusal = reasonOf(reply)))
    if (answer !== undefined) figure.value = String(answer)
    else if (!told) showToast(refusal ?? '网络状态不好~')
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
