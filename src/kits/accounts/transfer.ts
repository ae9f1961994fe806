import { ref, shallowRef } from 'vue'
import { insistent, settled, type Call, type CallOptions } from '@/api'
import { failureOf, outcomeOf, showToast } from '@/common/feedback'
import { goBack } from '@/common/navigation'
import { passes } from '@/kits/forms/checks'
import type { About, Ledger } from '@/kits/payment/ledgers'
import { useSpending, type SpentAccount } from '@/kits/payment/spending'
import { onPageShow, usePage, usePageTimer } from '@/stack/page'

interface TransferSettings<Quote, Also> {
  /** What it is taken from, what the journal calls it, and where that learns what became of it: see `useSpending`. */
  from: SpentAccount
  name: string
  ledger: Ledger
  about?: About
  /** What has to hold, in order, with what is said where it doesn't. */
  checks: (amount: number, held: number) => readonly (readonly [holds: unknown, complaint: string])[]
  /** What else the form says, taken down at the tap: it may say something else by the time it is sent. */
  also?: () => Also
  /** Without warnings of its own: the form says what came of it. */
  send: (amount: string, password: string | undefined, options: CallOptions, also: Also) => Call<unknown>
  /** What the backend would give for an amount. What the page can work out itself it computes from `amount`. */
  quote?: (amount: string, options: CallOptions) => Call<Quote>
  /** What a success is called where the backend has no words for it. */
  done: string
  /** The amount has gone: others may want to know. */
  gone?: () => void
  /** Off: the page stays, for another amount. */
  leaves?: boolean
}

/**
 * An amount that leaves an account, for another one or for somebody else: typed, or all that there is; checked, quoted, and sent
 * once. `<TransferForm :transfer>` draws the form:
 *
 *     const transfer = useTransfer({
 *       from: 'credit1', name: 'contribution', ledger: conversions, done: '转入成功',
 *       checks: (amount, held) => [[amount > 0, '请输入要转入的数量'], [amount <= held, '数量不足']],
 *       send: (point, _, quiet) => post('postSanCo_coConvertPoint', { point }, quiet),
 *     })
 *
 * Where a form takes from one of several accounts, each has a transfer of its own.
 */
export function useTransfer<Quote = never, Also = undefined>(settings: TransferSettings<Quote, Also>) {
  const { from, name, ledger, about, checks, also, send, quote, done, gone, leaves = true } = settings
  const account = useSpending(from, name, ledger, about)
  const page = usePage()
  const later = usePageTimer({ waits: true })
  const amount = ref('')
  const resting = ref(false)
  const quoted = shallowRef<{ amount: string; value: Quote }>()
  let sends = 0
  // What the page has loaded itself is for it to read anew.
  if (typeof from !== 'object' || !('held' in from)) onPageShow(() => void account.read())

  /** Says the first thing that keeps the amount from going. */
  async function check(): Promise<boolean> {
    if (transfer.busy || Number(amount.value) > 0 && !await account.isKnown()) return false
    return passes(checks(Number(amount.value), Number(account.figure.value)))
  }

  async function carryOut(password?: string) {
    sends++
    const sum = amount.value
    const told = also?.() as Also
    const sent = await account.spend(sum, () => send(sum, password, { warning: false }, told))
    if (!sent) return
    showToast(outcomeOf(sent, done))
    if (!sent.gone) return sent
    // The second half of a double tap must not send it again.
    resting.value = true
    gone?.()
    if (leaves) later(500, goBack)
    else {
      void account.read()
      setTimeout(() => (resting.value = false), 1000)
    }
    return sent
  }

  async function price() {
    const asked = amount.value
    if (!quote || !(Number(asked) > 0) || quoted.value?.amount === asked) return
    const sentBefore = sends
    const { reply, how } = await settled(insistent(() => quote(asked, { warning: false })))
    if (asked !== amount.value) return
    if (reply?.code === 200) quoted.value = { amount: asked, value: reply.data }
    // A late failure must not cover the outcome of a transfer.
    else if (page.shown && !transfer.busy && sends === sentBefore) showToast(failureOf({ reply, how }))
  }

  const transfer = {
    get amount() {
      return amount.value
    },
    set amount(text) {
      amount.value = text
    },
    /** What there is to take it from; "" until that is known. */
    get held() {
      return account.figure.value
    },
    /** The backend's answer for the amount that shows, never for another one. */
    get quote() {
      return quoted.value?.amount === amount.value ? quoted.value.value : undefined
    },
    get busy() {
      return account.busy.value || resting.value
    },
    price,
    async takeAll() {
      if (!await account.isKnown()) return
      amount.value = account.figure.value
      await price()
    },
    check,
    /** Sends what has been checked, and says what came of it, as `spend` does. */
    carryOut,
    submit: async () => void (await check() && await carryOut()),
    /** Reads what there is anew. */
    read: account.read,
  }
  return transfer
}

export type Transfer<Quote = never> = ReturnType<typeof useTransfer<Quote>>
