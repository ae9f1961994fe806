import { ref, shallowRef } from 'vue'
import { insistent, settled, type Call, type CallOptions } from '@/api'
import { failureOf, showToast, textOf } from '@/common/feedback'
import { goBack } from '@/common/navigation'
import { passes } from '@/kits/forms/checks'
import { useSpending, type SpentAccount } from '@/kits/payment/spending'
import { onPageShow, usePage, usePageTimer } from '@/stack/page'

interface TransferSettings<Quote, Also> {
  /** The source account: see `useSpending`. */
  from: SpentAccount
  /** Names the service, and the page that lists its transfers. */
  service: string
  records: string
  /** Validation rules in order, each with its error message. */
  checks: (amount: number, held: number) => readonly (readonly [holds: unknown, complaint: string])[]
  /** Other form values, read at the tap. */
  also?: () => Also
  /** `options` turns off the request's own toasts: the form reports the outcome. */
  send: (amount: string, password: string | undefined, options: CallOptions, also: Also) => Call<unknown>
  /** Requests the backend's quote for an amount. Values that the page can calculate itself it derives from `amount`. */
  quote?: (amount: string, options: CallOptions) => Call<Quote>
  /** The success message, used if the backend sends none. */
  done: string
  /** Called after a successful transfer. */
  gone?: () => void
  /** If false, the page stays open for another transfer. */
  leaves?: boolean
}

/**
 * Transfers an amount to another account or another user: entered or the whole balance; validated, quoted and sent only once.
 * `<TransferForm :transfer>` renders the form:
 *
 *     const transfer = useTransfer({
 *       from: 'credit1', service: 'contribution', records: '/sansan/contribute/record', done: '转入成功',
 *       checks: (amount, held) => [[amount > 0, '请输入要转入的数量'], [amount <= held, '数量不足']],
 *       send: (point, _, quiet) => post('postSanCo_coConvertPoint', { point }, quiet),
 *     })
 *
 * A form with several source accounts uses one transfer for each.
 */
export function useTransfer<Quote = never, Also = undefined>(settings: TransferSettings<Quote, Also>) {
  const { from, service, records, checks, also, send, quote, done, gone, leaves = true } = settings
  const account = useSpending(from, service, records)
  const page = usePage()
  const later = usePageTimer({ waits: true })
  const amount = ref('')
  const resting = ref(false)
  const quoted = shallowRef<{ amount: string; value: Quote }>()
  let sends = 0
  // If the page loads the balance itself, it also reloads it itself.
  if (typeof from !== 'object' || !('held' in from)) onPageShow(() => void account.read())

  /**
   * Validates the form, sends it as it stood at the tap, and shows the outcome. `askPassword` asks for the trading password, and resolves
   * with undefined if the user gives up. Resolves with the response.
   */
  const submit = (askPassword?: () => Promise<string | undefined>) => account.during(async () => {
    const sum = amount.value
    const told = also?.() as Also
    if (resting.value || Number(sum) > 0 && !await account.isKnown()) return
    if (!passes(checks(Number(sum), Number(account.figure.value)))) return
    const password = await askPassword?.()
    if (askPassword && !password) return
    sends++
    const reply = await account.spend(sum, () => send(sum, password, { warning: false }, told))
    if (!reply) return
    showToast(textOf(reply, done))
    if (reply.code !== 200) return reply
    // Blocks the second tap of a double tap.
    resting.value = true
    gone?.()
    if (leaves) later(500, goBack)
    else {
      void account.read()
      setTimeout(() => (resting.value = false), 1000)
    }
    return reply
  })

  async function price() {
    const asked = amount.value
    if (!quote || !(Number(asked) > 0) || quoted.value?.amount === asked) return
    const sentBefore = sends
    const { reply, how } = await settled(insistent(() => quote(asked, { warning: false })))
    if (asked !== amount.value) return
    if (reply?.code === 200) quoted.value = { amount: asked, value: reply.data }
    // A late quote failure must not replace the toast with a transfer's outcome.
    else if (page.shown && !transfer.busy && sends === sentBefore) showToast(failureOf({ reply, how }))
  }

  const transfer = {
    get amount() {
      return amount.value
    },
    set amount(text) {
      amount.value = text
    },
    /** The available balance; "" until it is known. */
    get held() {
      return account.figure.value
    },
    /** The quote for the current amount, never a stale one. */
    get quote() {
      return quoted.value?.amount === amount.value ? quoted.value.value : undefined
    },
    /** The form is shut: from the tap until the answer, and after a success until the page closes. */
    get busy() {
      return account.busy.value || resting.value && leaves
    },
    /** The button stays disabled for a moment after a success. */
    get resting() {
      return resting.value
    },
    price,
    async takeAll() {
      await account.during(async () => {
        if (await account.isKnown()) amount.value = account.figure.value
      })
      await price()
    },
    submit,
    /** Reloads the balance. */
    read: account.read,
  }
  return transfer
}

export type Transfer<Quote = never> = ReturnType<typeof useTransfer<Quote>>
