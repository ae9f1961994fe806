import { shallowReactive } from 'vue'
import { post, type CallEnd, type EndpointKey } from '@/api'
import { showLoad, showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'
import { usePaymentRoad } from '@/kits/payment/paymentRoad'
import { onPageBack, onPageShow } from '@/stack/page'
import { askOrder, orderPages, orderPayment, type MallOrder, type OrderAction } from './orders'

/** What an order has become; null: it is gone. */
export type OrderChange = Partial<MallOrder> | null

/** The order that a button belongs to, and where its page hears what came of it. */
interface Target {
  order: MallOrder
  changed: (change: OrderChange) => void
}

interface Settings {
  /** The type that the page was opened for, where that isn't the order's own word. */
  type?: () => number
  /** What the user is told where the operator names no reasons for a cancellation. */
  noReasons: string
  /** A page that shows one order reads it anew after each payment, however that ended. */
  reload?: () => unknown
}

/**
 * What users do with their orders. A page draws `<OrderDialogs>` and calls `act` with the button that was tapped, its
 * order, and what to do with the answer.
 */
export function useOrderActions({ type, noReasons, reload }: Settings) {
  const road = usePaymentRoad({ endpoint: 'postOr_handlePay', kind: 'shop', texts: { paidFromBalance: '支付成功' }, result: () => {} })
  /** Whom the open dialog is about. */
  let target: Target
  /** Another app may have paid it meanwhile. */
  let away: Target | undefined
  const lock = useWriteLock(() => lookAgain(target))

  const actions = shallowReactive({
    road,
    reasonList: [] as string[],
    cacelOrderShow: false,
    delOrderShow: false,
    receiptShow: false,
    /** What a receipt has earned, and what the purchase had cost. */
    receiptPointsStatus: false,
    receiptPoints: 0,
    receiptPayPrice: '',
    receiptPayPoints: 0,
    get locked() {
      return lock.locked
    },
    act, lookAgain, cancelOrder, deteleConfirm, receiptConfirm,
  })

  const typeOf = (order: MallOrder) => type?.() ?? order.order_type

  onPageShow(() => {
    const back = away
    away = undefined
    if (back) (reload ?? (() => lookAgain(back)))()
  })

  onPageBack(() => {
    if (!actions.delOrderShow && !actions.receiptShow) return
    closeDialogs()
    return true
  })

  /** Where nobody here knows what has become of an order, the backend does. */
  function lookAgain({ order, changed }: Target): { ended: Promise<CallEnd> } {
    const deleting = actions.delOrderShow
    const call = askOrder(order.order_no, typeOf(order), { warning: false })
    void call.then(({ code, data }) => {
      if (code === 200) changed(data.order)
      else if (deleting) changed(null)
      closeDialogs()
    })
    return call
  }

  function act(action: OrderAction, order: MallOrder, changed: Target['changed']): void {
    if (lock.locked) return
    if (target?.order.order_no !== order.order_no) lock.unclear = false
    target = { order, changed }
    switch (action) {
      case 'pay': return payOrder(target)
      case 'cancel': return void orderCancel(target)
      case 'remind': return write('postOr_orderRemind')
      case 'delete': return void (actions.delOrderShow = true)
      case 'receipt': return void (actions.receiptShow = true)
      default: return jumpTo(orderPages[action](order))
    }
  }

  function payOrder(paid: Target): void {
    const [fields, settings] = orderPayment(paid.order, typeOf(paid.order))
    let known = false
    road.payOrder(fields, {
      ...settings,
      result(result) {
        known = true
        if (reload) reload()
        else if (result === 1) paid.changed({ order_status: 2 })
      },
      // The payment's own result, should it come after all, is newer than what is read meanwhile.
      onHandedOver: () => void (away = { ...paid, changed: change => known || paid.changed(change) }),
    })
  }

  /** Sends what changes an order; the answer closes the dialog that asked for it. */
  function write<Answer>(endpoint: EndpointKey, fields: object = {}, done?: (order: Target, answer: Answer) => void): void {
    const sent = target
    const call = lock.send(() => post<Answer>(endpoint, { order_no: sent.order.order_no, ...fields }))
    if (call) showLoad()
    void call?.then(({ code, msg, data }) => {
      showToast(msg)
      closeDialogs()
      if (code === 200) done?.(sent, data)
    })
  }

  function closeDialogs() {
    actions.cacelOrderShow = actions.delOrderShow = actions.receiptShow = false
  }

  async function orderCancel(asked: Target) {
    const { code, data } = await post<string[] | null>('postOr_closeReasonList', { order_no: asked.order.order_no })
    // Meanwhile another button may have been tapped: the sheet would cancel that order.
    if (code !== 200 || asked !== target) return
    if (!data?.length) return showToast(noReasons)
    actions.reasonList = data
    actions.cacelOrderShow = true
  }

  function cancelOrder(reason: string) {
    if (!reason) return showToast('请先选择取消原因')
    write('postOr_orderClose', { close_reason: reason }, ({ changed }) => changed({ order_status: 6, close_reason: reason }))
  }

  function deteleConfirm() {
    write('postOr_delete', {}, ({ changed }) => changed(null))
  }

  function receiptConfirm() {
    write<{ point?: number | string } | null>('postOr_confirmReceipt', {}, ({ order, changed }, data) => {
      changed({ order_status: 5 })
      if (!(Number(data?.point) > 0)) return
      actions.receiptPoints = Number(data!.point)
      actions.receiptPayPrice = order.goods.pay_price
      actions.receiptPayPoints = Number(order.pay_points)
      actions.receiptPointsStatus = true
    })
  }

  return actions
}

export type OrderActions = ReturnType<typeof useOrderActions>
