import { shallowReactive } from 'vue'
import { get, insist, joined, post, type CallEnd, type EndpointKey } from '@/api'
import { onGlobalEvent } from '@/common/events'
import { ask, showLoad, showToast, textOf } from '@/common/feedback'
import { onReconnect } from '@/common/reconnect'
import { useWriteLock, type Question } from '@/common/writeLock'
import type { PayResult } from '@/kits/payment/payment'
import { usePaymentRoad, type Leaving, type PaymentSettings, type PayOrder } from '@/kits/payment/paymentRoad'
import { onPageShow, usePage } from '@/stack/page'

/** Where orders show, in lists or on a page of their own: it hears what has become of them. */
export interface ShownOrders<Order> {
  /** What is different about an order now; null: it is gone. */
  change(order: Order, now: Partial<Order> | null): void
  /** Reads anew what shows; false if that has failed. */
  reload(): Promise<boolean>
  /** The order with this number, if it is here. */
  find(number: unknown): Order | undefined
}

/** Something that changes an order on the backend. */
export interface OrderStep<Order, Answer = unknown> {
  endpoint: EndpointKey
  /** POST unless it says otherwise. */
  method?: 'get'
  /** What the request says besides the order's name. */
  fields?: object
  /** What the user is asked first, and the words that answer it. */
  question?: string
  confirmText?: string
  cancelText?: string
  /** What is different about the order afterwards: null when it is gone, 'reload' where only the backend knows. */
  becomes?: Partial<Order> | null | 'reload'
  done?: (answer: Answer) => void
}

/** How orders are paid where they show. The page may add what it does with a result. */
export type OrderPayment<Order> = Omit<PaymentSettings, 'result'> & {
  /** What is different about an order once it is paid. */
  paid?: Partial<Order>
  result?: (result: PayResult, order: PayOrder) => Leaving | void
}

interface Settings<Order> {
  /** The fields that name an order to the backend. */
  name: (order: Order) => object
  /** Reads one order. Without it everything that shows is read anew where nobody here knows what has become of one. */
  read?: (order: Order) => Question<Partial<Order>>
  payment?: OrderPayment<Order>
}

/** What payments have made of orders, on whichever page: it holds until the backend has heard of it, too. */
const paidOrders = new Map<string, { before: object; paid: object }>()

function believe<Order extends object>(name: string, now: Order): Order {
  const { before, paid } = paidOrders.get(name) ?? {}
  const read = (order: object | undefined, field: string) => String((order as Record<string, unknown> | undefined)?.[field])
  if (paid && Object.keys(paid).every(field => read(now, field) === read(before, field))) return { ...now, ...paid }
  paidOrders.delete(name)
  return now
}

/**
 * What users do with their orders, in a list or on a page of its own. The page draws `<OrderSteps>`.
 *
 *     const steps = useOrderSteps(orders, {
 *       name: ({ order_no }) => ({ order_no }),
 *       payment: { endpoint: 'postSu_handlePay', kind: 'supply', isPaid, paid: { order_status: 2 } },
 *     })
 *     steps.take(order, { question: '确定要取消这笔订单吗?', endpoint: 'postSu_cencelOrder', becomes: null })
 *     steps.pay(order, { order_no: order.order_no, amount: order.pay_price })
 *
 * No tap is sent twice. Where a reply was lost or refused, and after a visit to another app, the order is read again.
 */
export function useOrderSteps<Order extends object>(orders: ShownOrders<Order>, { name, read, payment }: Settings<Order>) {
  const page = usePage()
  const nameOf = (order: Order) => JSON.stringify(name(order))
  /** The order that the last request was about. */
  let target: Order | undefined
  let asking = false
  /** Reasons that come after another tap lead nowhere. */
  let taps = 0
  /** Orders that may have changed since they were read. */
  const unread = new Map<string, Order>()

  const road = payment && usePaymentRoad({ result: () => {}, ...payment })
  const lock = useWriteLock(() => ({ ended: look(target!, true) }))

  const steps = shallowReactive({
    road,
    /** Why an order may be cancelled, while somebody chooses. */
    reasons: [] as string[],
    choosing: false,
    choose: (_reason: string): void => {},
    take, pay, askReason, look,
  })

  const catchUp = () => unread.forEach(order => void look(order))
  onPageShow(catchUp)
  onReconnect(catchUp)

  // From pages above this one.
  const covered = (number: string) => (page.shown ? undefined : orders.find(number))
  onGlobalEvent('orderChanged', number => {
    const order = covered(number)
    if (order) void look(order)
  })
  onGlobalEvent('orderDeleted', number => {
    const order = covered(number)
    if (order) orders.change(order, null)
  })

  /**
   * Reads an order again, and if that fails once more when the page shows next or the network is back. A refused read never
   * removes the order. After a `lost` response it may mean that the order was deleted: reloading what shows settles that.
   */
  async function look(order: Order, lost = false): Promise<CallEnd> {
    unread.set(nameOf(order), order)
    const question = read?.(order)
    const reply = question && await insist(() => joined<never>(question.method ?? 'post', question.endpoint, question.fields, { warning: false }))
    if (question ? !reply : !await orders.reload()) return 'failed'
    // Whatever has been learnt of it meanwhile is newer.
    if (!unread.delete(nameOf(order)) || !reply) return 'reply'
    if (reply.code === 200) orders.change(order, believe(nameOf(order), question!.answer(reply.data)))
    else if (lost) await orders.reload()
    return 'reply'
  }

  /** Asks, where there is something to ask, and sends. */
  async function take<Answer>(order: Order, step: OrderStep<Order, Answer>): Promise<void> {
    const { endpoint, method, fields, question, confirmText, cancelText, becomes, done } = step
    taps++
    if (lock.locked || asking) return
    asking = true
    const agreed = !question || await ask(question, { page, confirmText, cancelText })
    asking = false
    if (!agreed) return
    if (!target || nameOf(target) !== nameOf(order)) lock.unclear = false
    target = order
    const call = lock.send(() => (method ? get : post)<Answer>(endpoint, { ...name(order), ...fields }))
    showLoad()
    let taken = false
    void call?.then(reply => {
      showToast(textOf(reply))
      const { code, data } = reply
      if (code !== 200) return
      taken = true
      unread.delete(nameOf(order))
      if (becomes === 'reload') void orders.reload()
      else if (becomes !== undefined) orders.change(order, becomes)
      done?.(data)
    })
    // What refuses a step may have become something else long ago.
    if (await call?.ended === 'reply' && !taken && (read || becomes === 'reload')) void look(order)
  }

  /** Lets the user choose one of the operator's reasons; `none` tells them that there are none. Only a choice is an answer. */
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

  /** Pays an order: what its pay request says, and what sets it apart from the page's other orders. */
  function pay(order: Order, fields: PayOrder, own: Partial<OrderPayment<Order>> = {}): void {
    taps++
    if (lock.locked) return
    const settings = { ...payment, ...own }
    road!.payOrder(fields, {
      ...own,
      onHandedOver(type) {
        unread.set(nameOf(order), order)
        settings.onHandedOver?.(type)
      },
      result(result, sent) {
        unread.delete(nameOf(order))
        const paid = result === 1 ? settings.paid : undefined
        if (paid) {
          paidOrders.set(nameOf(order), { before: order, paid })
          orders.change(order, paid)
        }
        if (read || result === 1 && !paid) void look(order)
        return settings.result?.(result, sent)
      },
    })
  }

  return steps
}

/** What drawing them takes. */
export type ShownSteps = Pick<ReturnType<typeof useOrderSteps>, 'road' | 'reasons' | 'choosing' | 'choose'>
