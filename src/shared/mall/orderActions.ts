import { shallowReactive } from 'vue'
import { jumpTo } from '@/common/navigation'
import { useOrderSteps, type ShownOrders } from '@/kits/orders/orderSteps'
import type { PaymentSettings } from '@/kits/payment/paymentRoad'
import { askOrderState, orderKind, orderPages, orderPayment, readOrder, type MallOrder, type OrderAction } from './orders'
import { mallPayment } from './payment'

export interface OrderActionSettings {
  /** The order type that the page was opened with. Overrides the order's own. */
  type?: number
  /** The message shown if the operator has configured no cancellation reasons. */
  noReasons: string
  /** Page-specific payment settings. */
  payment?: Partial<Omit<PaymentSettings, 'result'>>
}

/** The actions on mall orders. A page renders `<OrderDialogs>` and calls `act` with the tapped button's action. */
export function useOrderActions(orders: ShownOrders<MallOrder>, { type, noReasons, payment }: OrderActionSettings) {
  const steps = useOrderSteps(orders, {
    name: ({ order_no }) => ({ order_no }),
    read: ({ order_no, order_type }) => ({ endpoint: orderKind(type ?? order_type).detail, fields: { order_no }, answer: readOrder }),
    payment: { ...mallPayment, endpoint: 'postOr_handlePay', paid: { order_status: 2 } },
  })

  /** The points earned by confirming receipt, and the order they were earned for. */
  const reward = shallowReactive({ show: false, points: 0, order: undefined as MallOrder | undefined })

  async function cancel(order: MallOrder) {
    const close_reason = await steps.askReason(order, 'postOr_closeReasonList', noReasons)
    void steps.take(order, { endpoint: 'postOr_orderClose', fields: { close_reason }, becomes: { order_status: 6, close_reason } })
  }

  function act(action: OrderAction, order: MallOrder): unknown {
    switch (action) {
      case 'pay': {
        const [due, own] = orderPayment(order, type)
        // Another order, of which the last payment got no response, can only be looked up in the list.
        const stateOf: PaymentSettings['stateOf'] = asked =>
          (asked.order_no === due.order_no && asked.ownNumber === due.ownNumber ? askOrderState(order, type) : mallPayment.stateOf(asked))
        return steps.pay(order, due, { ...own, stateOf, ...payment })
      }
      case 'cancel': return cancel(order)
      case 'remind': return steps.take(order, { endpoint: 'postOr_orderRemind' })
      case 'delete': return steps.take(order, {
        question: '确定要删除这笔订单吗？删除后无法恢复', confirmText: '删除订单', cancelText: '再想想', endpoint: 'postOr_delete', becomes: null,
      })
      case 'receipt': return steps.take<{ point?: number | string } | null>(order, {
        question: '请确认收到商品后再确认收货哦', confirmText: '确认收货', endpoint: 'postOr_confirmReceipt', becomes: { order_status: 5 },
        done: data => Object.assign(reward, { show: Number(data?.point) > 0, points: Number(data?.point), order }),
      })
      default: return jumpTo(orderPages[action](order))
    }
  }

  return { steps, reward, act }
}

export type OrderActions = ReturnType<typeof useOrderActions>
