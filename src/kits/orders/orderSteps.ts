import { shallowReactive } from 'vue'
import { get, post, type EndpointKey } from '@/api'
import { onGlobalEvent } from '@/common/events'
import { ask, showLoad, showToast, textOf } from '@/common/feedback'
import { onReconnect } from '@/common/reconnect'
import { query, useWriteLock, type Outcome, type Question } from '@/common/writeLock'
import type { PayResult } from '@/kits/payment/payment'
import { usePaymentRoad, type Leaving, type PaymentSettings, type PayOrder } from '@/kits/payment/paymentRoad'
import { onPageShow, usePage } from '@/stack/page'

/** A view of orders, either lists or a detail page, that is notified of their changes. */
export interface ShownOrders<Order> {
  /** Applies changed fields to an order; null removes it. */
  change(order: Order, now: Partial<Order> | null): void
  /** Reads an order again where it shows, for when it can't be read by itself. False if that failed. The other orders stay as they are. */
  reread(order: Order): Promise<boolean>
  /** The order with this number, if it is loaded. */
  find(number: unknown): Order | undefined
  /** The order as it was loaded last; undefined if it no longer shows. */
  latest(order: Order): Order | undefined
  /** Set by `useOrderSteps`: completes each order that a response brings. */
  complete?: (order: Order) => Order
}

/** A request that changes an order. */
export interface OrderStep<Order, Answer = unknown> {
  endpoint: EndpointKey
  /** Defaults to POST. */
  method?: 'get'
  /** Request fields other than the order's id. */
  fields?: object
  /** A confirmation to ask for first, and its button labels. */
  question?: string
  confirmText?: string
  cancelText?: string
  /** The order's changed fields after success; null if it is deleted, 'reload' if only the backend knows them. */
  becomes?: Partial<Order> | null | 'reload'
  done?: (answer: Answer) => void
}

/** The payment settings for orders in a list or on a detail page. The page may add a result handler. */
export type OrderPayment<Order> = Omit<PaymentSettings, 'result'> & {
  /** The order's changed fields once it is paid. */
  paid?: Partial<Order>
  result?: (result: PayResult, order: PayOrder) => Leaving | void
}

interface Settings<Order> {
  /** The request fields that identify an order. */
  name: (order: Order) => object
  /** Reads one order. Without it, or if it fails, the order is searched for where it shows. */
  read?: (order: Order) => Question<Partial<Order> | undefined>
  payment?: OrderPayment<Order>
}

/** How long the backend may go on returning a paid order as it was before, until it hears of the payment. */
const noticeTimeout = 15_000
/** The orders that were just paid, as they were before, and the fields that the payment changes. */
const justPaid = new Map<string, { at: number; before: object; paid: object }>()

/** The order as it is, if the response still shows it as it was before its payment. */
function asPaid<Order extends object>(name: string, order: Order): Order {
  const { at, before, paid } = justPaid.get(name) ?? {}
  if (!at || Date.now() - at > noticeTimeout) return order
  const fields = Object.keys(paid!).filter(field => field in order) // A list may lack some of them.
  const stateIn = (record: object) => fields.map(field => String((record as Order)[field as keyof Order])).join()
  return stateIn(order) === stateIn(before!) ? { ...order, ...paid } : order
}

/**
 * The actions on orders, in a list or on a detail page. The page renders `<OrderSteps>`.
 *
 *     const steps = useOrderSteps(orders, {
 *       name: ({ order_no }) => ({ order_no }),
 *       payment: { endpoint: 'postSu_handlePay', kind: 'supply', stateOf, paid: { order_status: 2 } },
 *     })
 *     steps.take(order, { question: '确定要取消这笔订单吗?', endpoint: 'postSu_cencelOrder', becomes: null })
 *     steps.pay(order, { order_no: order.order_no, amount: order.pay_price })
 *
 * No action is sent twice. The order is read again after a payment, a refusal or a lost response.
 */
export function useOrderSteps<Order extends object>(orders: ShownOrders<Order>, { name, read, payment }: Settings<Order>) {
  const page = usePage()
  const nameOf = (order: Order) => JSON.stringify(name(order))
  /** The last step, and the order as it was when the step was taken. */
  let last: { order: Order; becomes: OrderStep<Order>['becomes'] }
  let asking = false
  /** Counts taps, so that cancellation reasons that arrive after a later tap are ignored. */
  let taps = 0
  /** Orders that may have changed since they were loaded. */
  const unread = new Map<string, Order>()
  orders.complete = order => asPaid(nameOf(order), order)

  const road = payment && usePaymentRoad({ result: () => {}, ...payment })
  const lock = useWriteLock(wasTaken, () => showToast('订单已更新'))

  const steps = shallowReactive({
    road,
    /** The cancellation reasons that the user is choosing from. */
    reasons: [] as string[],
    choosing: false,
    choose: (_reason: string): void => {},
    take, pay, askReason, look,
  })

  const catchUp = () => unread.forEach(order => void look(order))
  onPageShow(catchUp)
  onReconnect(catchUp)

  onGlobalEvent('orderChanged', number => {
    const order = page.shown ? undefined : orders.find(number) // This page shows its own changes.
    if (order) void look(order)
  })
  onGlobalEvent('orderDeleted', number => {
    const order = orders.find(number)
    if (order) orders.change(order, null)
  })

  /**
   * Reads an order again. If it can't be read by itself, which may mean that it was deleted, it is searched for in its list; if that fails,
   * too, it is read when the page shows next or the network is back. Resolves with whether anything was read.
   */
  async function look(order: Order): Promise<boolean> {
    const name = nameOf(order)
    unread.set(name, order)
    const now = read && (await query(read(order))).answer
    if (!now && !await orders.reread(order)) return false
    // Any change recorded in the meantime is newer than this response.
    if (unread.delete(name) && now) orders.change(order, asPaid(name, now))
    return true
  }

  /** Whether the last step was carried out: the reloaded order differs then in what the step changes. */
  async function wasTaken(): Promise<Outcome> {
    const { order, becomes } = last
    if (!await look(order)) return undefined
    const now = orders.latest(order)
    if (!now || !becomes) return !now
    const fields = Object.keys(becomes === 'reload' ? order : becomes) as (keyof Order)[]
    return fields.some(field => JSON.stringify(now[field]) !== JSON.stringify(order[field]))
  }

  /** Asks for confirmation if the step has a question, then sends the request. */
  async function take<Answer>(order: Order, step: OrderStep<Order, Answer>): Promise<void> {
    const { endpoint, method, fields, question, confirmText, cancelText, becomes, done } = step
    taps++
    if (lock.locked || asking) return
    asking = true
    const agreed = !question || await ask(question, { page, confirmText, cancelText })
    asking = false
    if (!agreed) return
    const call = lock.send(() => {
      last = { order, becomes }
      showLoad()
      return (method ? get : post)<Answer>(endpoint, { ...name(order), ...fields })
    }, endpoint + nameOf(order))
    let taken = false
    void call?.then(reply => {
      showToast(textOf(reply))
      const { code, data } = reply
      if (code !== 200) return
      taken = true
      unread.delete(nameOf(order))
      if (becomes === 'reload') void look(order)
      else if (becomes !== undefined) orders.change(order, becomes)
      done?.(data)
    })
    // After a refusal the order's state may be long out of date.
    if (await call?.ended === 'reply' && !taken) void look(order)
  }

  /** Lets the user choose one of the operator's reasons; `none` is the toast if there are none. Resolves only if one is chosen. */
  async function askReason(order: Order, endpoint: EndpointKey, none: string): Promise<string> {
    const tap = ++taps
    showLoad('加载中', false)
    const { code, data } = await post<string[] | null>(endpoint, name(order))
    return new Promise(resolve => {
      if (code !== 200 || tap !== taps) return
      if (!data?.length) return showToast(none)
      steps.reasons = data
      steps.choosing = true
      steps.choose = reason => {
        if (!reason) return showToast('请先选择取消原因')
        steps.choosing = false
        resolve(reason)
      }
    })
  }

  /** Pays an order. `fields` go into the payment request; `own` overrides the page's payment settings. */
  function pay(order: Order, fields: PayOrder, own: Partial<OrderPayment<Order>> = {}): void {
    taps++
    if (lock.locked) return
    const settings = { ...payment, ...own }
    const { paid } = settings
    road!.payOrder(fields, {
      ...own,
      result(result, sent) {
        if (result === 1 && paid) {
          justPaid.set(nameOf(order), { at: Date.now(), before: order, paid })
          orders.change(order, paid)
        }
        void look(order)
        return settings.result?.(result, sent)
      },
    })
  }

  return steps
}

/** The fields needed to render the steps. */
export type ShownSteps = Pick<ReturnType<typeof useOrderSteps>, 'road' | 'reasons' | 'choosing' | 'choose'>
