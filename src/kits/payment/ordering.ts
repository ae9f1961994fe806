import { post, type EndpointKey } from '@/api'
import { showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import type { Page } from '@/stack/page'
import { addEntry, closeEntry, lookUp, send, type Entry, type Outcome } from './journal'
import type { About, Ledger } from './ledgers'
import { numberOf, type PayOrder } from './payment'
import { checkOpenEntries, showFailure } from './warnings'

/** The request that creates an order. */
export interface OrderRequest {
  endpoint: EndpointKey
  fields: object
  /** Reads the order from the response. */
  order: (data: never) => PayOrder
  /** The price that the page shows. If the response is lost, only a new order with this sum is taken for ours. */
  sum?: Amount
  /** Two taps with the same mark mean the same order. By default the fields are the mark. */
  mark?: unknown
}

export const markOf = ({ endpoint, mark, fields }: OrderRequest) => `${endpoint} ${JSON.stringify(mark ?? fields)}`

/** Creates a page's orders. If a response was lost, the same request continues with the order that a look-up finds. */
export function useOrdering(page: Page) {
  let lost: { mark: string; entry: Entry } | undefined

  function continueWith(outcome: Outcome, ledger: Ledger): PayOrder | undefined {
    lost = undefined
    if (outcome.status === 'unpaid') return outcome.order
    showToast('上一笔已支付')
    jumpTo(ledger.page)
  }

  return {
    /** The last request may have created an order. */
    get unknown() {
      return Boolean(lost)
    },

    /** Resolves with the order to pay, or with undefined once the user has been told why there is none. */
    async make(request: OrderRequest, service: string, ledger: Ledger, about?: About): Promise<PayOrder | undefined> {
      const mark = markOf(request)
      const repeated = lost?.mark === mark ? lost.entry : undefined
      const checked = await checkOpenEntries(page, service, ledger, { resumes: ({ id }) => id === repeated?.id })
      if (checked === 'stop') return
      if (checked !== 'proceed') return continueWith(checked, ledger)
      // The order may have appeared while the user read the question.
      const late = repeated && await lookUp(repeated, ledger)
      if (late?.status === 'unpaid') return continueWith(late, ledger)
      lost = undefined

      const entry = await addEntry(page, service, ledger, { createsOrder: true, sum: request.sum, about })
      if (!entry) return
      const sent = await send<never>(entry, ledger, () => post<never>(request.endpoint, request.fields, { warning: false }))
      if (sent.status === 'unknown') lost = { mark, entry }
      if (sent.status !== 'accepted' && sent.status !== 'unpaid' && sent.status !== 'done') return void showFailure(sent)
      const order = sent.status === 'accepted' && sent.reply.data ? request.order(sent.reply.data) : undefined
      if (sent.status === 'accepted' && !numberOf(order)) {
        lost = { mark, entry } // Nothing can be paid without a number, but the order may exist: the next tap looks it up.
        return void showToast('下单出现异常')
      }
      // A user who has left the page hasn't seen the order, so its entry stays open.
      if (!page.closed) closeEntry(entry)
      return sent.status === 'accepted' ? order : continueWith(sent, ledger)
    },
  }
}
