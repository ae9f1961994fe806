import { post, type EndpointKey } from '@/api'
import { reasonOf, showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import type { Page } from '@/stack/page'
import { catchUp, send, type About, type Fate, type Ledger, type Sent } from './journal'
import type { PayOrder } from './payment'

/** What is wanted when an order is made. */
export interface Wish {
  endpoint: EndpointKey
  fields: object
  /** Finds the order in the reply. */
  order: (data: never) => PayOrder
  /** Two taps with the same mark mean one order; by default the fields are that mark. */
  mark?: unknown
}

export const markOf = ({ endpoint, mark, fields }: Wish) => `${endpoint} ${JSON.stringify(mark ?? fields)}`

/** Makes the orders of a page, one for each wish: where the fate of the last one is unclear, the same wish goes on with that. */
export function useOrdering(page: Page) {
  let last: { mark: string; sent: Sent<never> } | undefined

  function told({ how, ...found }: Fate, ledger: Ledger): PayOrder | undefined {
    if ('order' in found) return found.order
    if (how === 'done') jumpTo(ledger.page)
  }

  return {
    /** An order of this page may exist, or not. */
    get unclear() {
      return Boolean(last)
    },

    /** Nothing comes back where there is no order to pay; its user knows why. */
    async make(wish: Wish, name: string, ledger: Ledger, about?: About): Promise<PayOrder | undefined> {
      const mark = markOf(wish)
      if (last?.mark === mark) {
        const fate = await last.sent.look()
        if (fate.how === 'unknown') return void showToast('网络状态不好~')
        last = undefined
        if (fate.how !== 'none') return told(fate, ledger)
      }
      last = undefined
      if (!await catchUp(page)) return

      const sent = await send<never>(name, ledger, () => post<never>(wish.endpoint, wish.fields, { warning: false }), { about }, page)
      const { reply, fate, settle } = sent
      switch (fate.how) {
        case 'accepted':
          if (!page.closed) settle() // Whoever has left meanwhile doesn't know of it yet.
          return wish.order(reply!.data)
        case 'none':
          return void showToast((reply && reasonOf(reply, '')) || '下单出现异常')
        case 'unknown':
          last = { mark, sent }
          return void showToast((reply && reasonOf(reply)) || '网络状态不好~')
        case 'unsent':
          return page.closed ? undefined : void showToast('网络状态不好~')
        default:
          return told(fate, ledger)
      }
    },
  }
}
