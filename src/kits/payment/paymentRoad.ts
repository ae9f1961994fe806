import { shallowReactive } from 'vue'
import { joined } from '@/api'
import { ask, hideLoad, showLoad, showOutcome, showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { hasTradingPassword, isLogin, type UserInfo } from '@/common/session'
import { pointsName } from '@/common/settings'
import { onPageBack, onPageShow, usePage } from '@/stack/page'
import { renewAfter, renewPages, stack, topPage } from '@/stack/stack'
import { useLeaving } from './leaving'
import { askAboutLast, closeQuestions, hearOfPayment, isReadable, noteSuccess, openNote, readState, removeNote, type Service } from './notes'
import { decide, heldApart, isUnchanged, placeOrder as sendOrder, type PlacedOrder, type Tap } from './ordering'
import { pay, settleReport } from './paying'
import { isSameOrder, sumOf, type AppReport, type PayOrder, type PayResult, type PayType } from './payment'
import { serviceOf, type NewOrder, type PaymentSettings } from './settings'

export type { Question } from '@/common/writeLock'
export type { PayOrder } from './payment'
export type { Leaving } from './leaving'
export type { NewOrder, PaymentSettings } from './settings'

/** The step that is under way. */
type State =
  | 'idle'
  | 'preparing' // The sheet waits for the order, or for the user's answer about the last one.
  | 'choosing' // The sheet of pay types is open.
  | 'password' // The keypad is open.
  | 'paying' // Confirmed: the pay request or a payment app is at work.
  | 'leaving' // The result is known, and the page is about to go.

/** One tap on the pay button. */
interface Payment {
  settings: PaymentSettings
  /** When the user tapped. */
  at: number
  /** The request that creates the order. Missing where the order existed before. */
  newOrder?: NewOrder
  /** The points that lowered the price, as they stood at the tap. */
  deducted?: Amount
  /** Resolves with whether there is an order to pay. */
  ready?: Promise<boolean>
  /** The price that was on the screen when the user confirmed it: money and points. */
  agreed?: Amount[]
  /**
   * Another app has the payment and hasn't reported on it. The user is in that app ('open'), or back, and the order is being read
   * ('reading') or still unpaid ('unpaid').
   */
  inApp?: 'open' | 'reading' | 'unpaid'
}

/**
 * Runs an order's payment: pay type, trading password, pay request, result. A page describes its orders, renders `<PaymentRoad>` and calls
 * `placeOrder` or `payOrder`.
 *
 *     const road = usePaymentRoad({ ...supply.payment, result: refresh })
 *     road.payOrder({ order_no: row.order_no, pay_price: row.pay_price })
 */
export function usePaymentRoad(defaults: PaymentSettings) {
  const page = usePage()
  const below = stack.value[stack.value.indexOf(page) - 1]
  let current: Payment = { settings: defaults, at: 0 }
  /** Passes on what the user has confirmed in the open panel. */
  let confirm = (_choice: never) => {}

  const road = shallowReactive({
    state: 'idle' as State,
    /** The order is being created or read. The sheet may be open meanwhile. */
    making: false,
    payOrderParParam: {} as PayOrder,
    /** The order that the form has placed last. It may still be unpaid. */
    placed: undefined as PlacedOrder<NewOrder> | undefined,
    payType: -1 as PayType | -1,
    /** The user has a trading password; assumed until the backend says otherwise. */
    tradingPwdBtn: true,

    get choosePayType(): boolean {
      return road.state === 'choosing'
    },
    get inputPassword(): boolean {
      return road.state === 'password'
    },
    /** The page's buttons and fields are disabled. */
    get locked(): boolean {
      return road.making || ['preparing', 'paying', 'leaving'].includes(road.state)
    },
    get amount(): Amount {
      return sumOf(road.payOrderParParam) ?? current.newOrder?.amount ?? ''
    },
    get points(): Amount {
      return current.settings.points?.(road.payOrderParParam) ?? current.newOrder?.points ?? 0
    },
    get yuepay(): boolean {
      return current.settings.yuepay ?? true
    },

    placeOrder, payOrder, payConfirm, pwdConfirm, close, dismiss, openList,
  })
  const isOpen = () => road.choosePayType || road.inputPassword
  const leave = useLeaving(page, () => void (road.state = 'idle'))

  ;(page.underWay ??= []).push(() => road.locked || Boolean(current.inApp))

  onPageShow(() => {
    if (current.inApp && !road.placed?.listed) void returnFromApp(current)
    else if (isOpen()) readAgain(current)
    if (!isLogin()) return
    void joined<UserInfo>('get', 'getUs_accountSecurity', {}, { warning: false }).then(({ code, data }) => {
      if (code !== 200) return
      road.tradingPwdBtn = hasTradingPassword(data)
      if (road.inputPassword) void offerToSetPassword()
    })
  })

  onPageBack(() => {
    if (road.state === 'paying') hideLoad() // The payment goes on, and its result is shown on whichever page is on top then.
    if (!isOpen()) return
    void close(road.inputPassword ? 'keypad' : 'sheet')
    return true
  })

  /** Creates an order and pays it, or pays the one that the form has placed before: see `decide`. */
  function placeOrder(newOrder: NewOrder): void {
    void start(undefined, newOrder.payment, newOrder)
  }

  /** Pays an existing order; `own` overrides the page's settings for it. */
  function payOrder(order: PayOrder, own?: Partial<PaymentSettings>): void {
    void start(order, own)
  }

  async function start(given: PayOrder | undefined, own?: Partial<PaymentSettings>, newOrder?: NewOrder) {
    if (road.state !== 'idle' || road.making) return
    const settings = { ...defaults, ...own }
    const placed = newOrder && road.placed
    const order = placed && isUnchanged(placed, newOrder) ? placed.order : given
    const tap = { order, creates: Boolean(newOrder), placed }
    const payment: Payment = current = { settings, at: Date.now(), newOrder, deducted: settings.deducted?.() }
    road.payOrderParParam = { ...order }
    if (settings.needsPassword && !road.tradingPwdBtn) return offerToSetPassword()
    // Without the sheet the user sees only the page's price. For an order from a list that is the order's own.
    if (newOrder?.amount !== undefined) payment.agreed = [newOrder.amount, newOrder.points ?? 0]

    const service = serviceOf(settings)
    // With a known sum and nothing to ask about, the user chooses while the order is being created or read.
    const atOnce = (order || newOrder!.amount !== undefined) && !openNote(service, order) && !heldApart(tap) && !placed?.refusal
    road.making = true
    payment.ready = prepare(payment, tap).then(exists => exists && checkPrice(payment)).finally(() => void (road.making = false))
    if (atOnce) void payment.ready.then(ready => !ready && isOpen() && stop())
    else {
      road.state = 'preparing'
      if (!await payment.ready || page.closed) return stop()
      if (payment.settings.payType && !await confirmChangedPrice(payment)) return stop()
    }
    await choose(payment)
  }

  /** True if there is an order to pay. */
  async function prepare(payment: Payment, tap: Tap): Promise<boolean> {
    const { newOrder, settings } = payment
    const service = serviceOf(settings)
    const answer = await decide(page, service, tap)
    if (answer === 'pay' && tap.placed) tap.placed.listed = false // It is paid here, not in the list.
    if (answer === 'paid') return current === payment && succeed()
    if (answer === 'closed') {
      showToast('订单已关闭，无法支付')
      getOrderResult(2)
    }
    if (answer !== 'create') return answer === 'pay'
    const { renew } = newOrder!
    const placed = await sendOrder(page, service, newOrder!, renew && (async () => (payment.newOrder = await renew())))
    if (!placed) return false
    road.placed = placed
    road.payOrderParParam = placed.order
    return true
  }

  /** An order that was quoted for points alone may cost money after all. Then the user chooses how to pay it. */
  function checkPrice(payment: Payment): true {
    const { settings } = payment
    if (settings.payType === 4 && Number(road.amount)) {
      payment.settings = { ...settings, payType: undefined, endpoint: defaults.endpoint }
      if (isOpen()) void choose(payment)
    }
    return true
  }

  /** The order may have been paid elsewhere while another page or app covered the open panel: asks what a new tap would ask. */
  function readAgain(payment: Payment): void {
    payment.ready = payment.ready?.then(async exists => {
      if (!exists) return false
      const { payOrderParParam: order } = road
      const service = serviceOf(payment.settings)
      const known = await readState(service, order)
      if (known === 'paid') {
        removeNote(service, order)
        return current === payment && succeed()
      }
      const isUnderWay = current === payment && (isOpen() || road.state === 'paying')
      const { at = 0 } = openNote(service, order) ?? {}
      if (!isUnderWay || at < payment.at) return true // The tap itself has asked about an older note.
      const last = await askAboutLast(page, service, order, { known })
      if (last === 'paid') return succeed()
      return last !== 'stop' || stop()
    })
  }

  /** Opens the sheet or the keypad. A panel that closes without a choice ends the payment here. */
  const open = <Choice>(panel: 'choosing' | 'password') => {
    road.state = panel
    return new Promise<Choice>(resolve => (confirm = resolve))
  }

  async function choose(payment: Payment): Promise<void> {
    const { payType } = payment.settings
    road.payType = payType ?? await open<PayType>('choosing')
    if (!payType) payment.agreed = [road.amount, road.points] // The sheet shows it.
    let password = ''
    let refused
    do {
      if (road.payType === 3 || road.payType === 4) {
        const entered = open<string>('password')
        void offerToSetPassword()
        password = await entered
      }
      refused = await handlePay(payment, password)
    } while (refused === 'password')
    if (refused === 'retry') void choose(payment)
  }

  function payConfirm(type: PayType): void {
    if (road.choosePayType) confirm(type as never)
  }

  function pwdConfirm(password: string): void {
    if (road.inputPassword) confirm(password as never)
  }

  async function offerToSetPassword() {
    if (road.tradingPwdBtn || page.questions.value.length) return
    const { state } = road
    if (await ask('您还未设置支付密码,是否前去设置?', { page, confirmText: '去设置' })) {
      road.tradingPwdBtn = true // Don't ask again on return, before the backend has reported the new password.
      return jumpTo('/pages/set/setPwd?type=2')
    }
    if (page.closed || road.state !== state) return // The order has failed meanwhile.
    road.state = 'idle'
    if (current.settings.onPasswordDeclined) current.settings.onPasswordDeclined()
    else getOrderResult(2)
  }

  /** Pays with the chosen type. Resolves with what the user may try again after a refusal. */
  async function handlePay(payment: Payment, password: string): Promise<'password' | 'retry' | undefined> {
    const { settings } = payment
    road.state = 'paying'
    showLoad('支付中...', false) // No mask: <PaymentRoad> covers the form and leaves the back button free.
    if (!await payment.ready) return void stop()
    if (payment.settings !== settings) {
      stop()
      return 'retry'
    }
    if (!await confirmChangedPrice(payment)) return void stop()
    const request = requestOf(payment)
    const outcome = await pay({ ...request, password }, settings, page)
    if (road.placed) road.placed.refusal = outcome.refusal
    if (outcome.status === 'paid') return void succeed(outcome.message)
    if (outcome.status === 'inApp') return void waitForApp(payment, request, outcome.report)
    stop()
    if (outcome.status === 'unknown') return
    const { status } = outcome
    if (status === 'closed') road.placed = undefined // The next tap places the order anew.
    // Without a sheet there is no other way to pay.
    if (status === 'password' || status === 'retry' && !settings.payType) return status
    getOrderResult(2)
  }

  function requestOf({ deducted = 0 }: Payment) {
    const { payOrderParParam: order, payType, amount, points } = road
    return { order, type: payType as PayType, amount, points: points || deducted }
  }

  /** The order may come back with another price than the user has seen. */
  async function confirmChangedPrice(payment: Payment): Promise<boolean> {
    const now = [road.amount, road.points]
    const { agreed = now } = payment
    if (now.every((part, index) => Math.abs(Number(part) - Number(agreed[index])) < 0.005)) return true
    hideLoad()
    const points = Number(road.points) > 0 ? `+${road.points}${pointsName()}` : ''
    const agrees = await ask(`订单金额已变为¥${road.amount}${points}，是否继续支付?`, { page, confirmText: '继续支付' })
    if (agrees) payment.agreed = now
    return Boolean(agrees)
  }

  function stop(): false {
    hideLoad()
    if (road.state !== 'leaving') road.state = 'idle'
    return false
  }

  async function waitForApp(payment: Payment, request: ReturnType<typeof requestOf>, reported?: Promise<AppReport>) {
    const { settings } = payment
    payment.inApp = 'open'
    if (!reported) {
      stop()
      return settings.onHandedOver?.(request.type)
    }
    const report = await reported
    const isOver = !payment.inApp // The order has proved it before.
    payment.inApp = undefined
    const result = await settleReport(report, request, settings)
    if (isOver) return
    if (result === 'paid' && isAbout(payment, request.order)) return void succeed()
    if (current !== payment) return
    if (result === 'unknown') {
      payment.inApp = 'unpaid'
      void returnFromApp(payment)
      stop()
      showToast('暂时无法确认支付结果')
      if (settings.leavesAfterApp) getOrderResult(2)
      return
    }
    showToast(settings.texts?.failed ?? '支付失败或者取消支付')
    getOrderResult(3)
  }

  /**
   * The user is back, and the payment app has reported no result: only the order itself can tell. It is read for as long as the app's
   * notice may take. The first time that it isn't paid, the page becomes usable again. Each time the page shows later, it is read once.
   */
  async function returnFromApp(payment: Payment) {
    const { settings } = payment
    const service = serviceOf(settings)
    const { payOrderParParam: order, payType } = road
    let isBack = payment.inApp === 'open'
    if (payment.inApp === 'reading' || !isBack && !isReadable(service, order)) return
    payment.inApp = 'reading'
    const since = isBack ? Date.now() : openNote(service, order)?.at ?? 0
    const isPaid = await hearOfPayment(service, order, state => {
      if (isBack && payment.inApp && current === payment) {
        if (road.state === 'paying') settings.onHandedOver?.(payType as PayType)
        stop()
        if (state === 'unknown' && isReadable(service, order)) showToast('暂时无法确认支付结果')
        if (settings.leavesAfterApp) getOrderResult(2)
      }
      isBack = false
      return Boolean(payment.inApp)
    }, since)
    if (!payment.inApp) return
    payment.inApp = 'unpaid'
    if (isPaid) hearPaid(payment, order, !isBack)
  }

  /** Whether the page is still at this payment of the order, or offers to pay the same order again, or asks about it. */
  const isAbout = (payment: Payment, order: PayOrder) =>
    current === payment || (isOpen() || page.questions.value.length > 0) && isSameOrder(road.payOrderParParam, order)

  /**
   * The order's record shows a payment that no app has reported. The user may be elsewhere by now: if it `isLate`, those who have gone back
   * get only the toast. A checkout with `onHandedOver` closes by itself: its user hasn't gone back, and needs the result, unless they have
   * left the page below it since.
   */
  function hearPaid(payment: Payment, order: PayOrder, isLate: boolean): void {
    const { settings } = payment
    const service = serviceOf(settings)
    const isNews = isSameOrder(openNote(service, order)?.order, order)
    payment.inApp = undefined
    removeNote(service, order)
    const isCurrent = isAbout(payment, order)
    if (isCurrent && (isNews || page.shown)) showSuccess(service, order)
    const hasLeft = page.closed && (isLate && !settings.onHandedOver || settings.leavesAfterApp || topPage() !== below)
    if (isCurrent && !hasLeft && !road.placed?.listed) finish()
    else renewPages()
  }

  const paidText = (): string => {
    const { paid = '支付成功' } = current.settings.texts ?? {}
    return typeof paid === 'string' ? paid : paid(road.payType as PayType)
  }

  function showSuccess(service: Service, order: PayOrder, message = paidText()): void {
    noteSuccess(service, order)
    showOutcome(message)
  }

  /** False, as there is nothing left to pay. */
  function succeed(message?: string): false {
    showSuccess(serviceOf(current.settings), road.payOrderParParam, message || undefined)
    finish()
    return false
  }

  function finish(): void {
    closeQuestions(page)
    getOrderResult(1)
    current = { ...current, inApp: undefined } // Whatever else reports this payment is no news.
    renewAfter(page)
  }

  function getOrderResult(code: PayResult): void {
    const { result, points: hasPoints } = current.settings
    const { payOrderParParam: order, amount, points } = road
    if (code === 1) road.placed = undefined // The next tap means a new order.
    const next = typeof result === 'function' ? result(code, order) : {
      after: result.after,
      to: withQuery(result.page, { type: code, ...code === 1 && { amount, ...hasPoints && { points } } }),
    }
    road.state = next ? 'leaving' : 'idle'
    if (next) leave(next, code === 1)
  }

  /** Closes the sheet or the keypad: the page shows another order now. */
  function dismiss(): void {
    if (isOpen()) road.state = 'idle'
  }

  /** The user goes to the list of orders, where the last one can be paid or cancelled. What happens there is shown there. */
  function openList(): void {
    if (road.placed) road.placed.listed = true
  }

  async function close(part: 'sheet' | 'keypad'): Promise<void> {
    if (!isOpen()) return
    if (current.settings.closesSilently?.includes(part)) return void (road.state = 'idle')
    const goesOn = await ask('是否放弃本次付款?', { page, confirmText: '继续付款', cancelText: '放弃' })
    if (goesOn !== false || !isOpen()) return
    closeQuestions(page) // One about this order may have been waiting.
    getOrderResult(2)
  }

  return road
}

export type PaymentRoad = ReturnType<typeof usePaymentRoad>
