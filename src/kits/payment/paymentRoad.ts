import { shallowReactive } from 'vue'
import { joined } from '@/api'
import { ask, hideLoad, showLoad, showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { hasTradingPassword, isLogin, type UserInfo } from '@/common/session'
import { onPageBack, onPageShow, usePage } from '@/stack/page'
import { closeEntry, inTime, lookUp, notePaid, openEntries, query, renewEntry, type Entry } from './journal'
import { markOf, useOrdering } from './ordering'
import { pay } from './paying'
import { numberOf, sameSum, sumOf, type PayOrder, type PayResult, type PayType } from './payment'
import { serviceOf, type NewOrder, type PaymentSettings } from './settings'
import { checkOpenEntries } from './warnings'

export type { Question } from '@/common/writeLock'
export type { PayOrder } from './payment'
export type { Leaving, NewOrder, PayKind, PaymentSettings } from './settings'

/** See docs/payments.md for the transitions. */
type State =
  | 'idle'
  | 'preparing' // The sheet waits for the order, or for the journal's check.
  | 'choosing' // The sheet of pay types is open.
  | 'password' // The keypad is open.
  | 'paying' // Confirmed: the pay request or a payment app is at work.
  | 'leaving' // The result is known, and the page is about to go.

/** One tap on the pay button. */
interface Attempt {
  settings: PaymentSettings
  /** Missing where the order existed before. */
  newOrder?: NewOrder
  /** The points that lowered the price, as they stood at the tap. */
  deducted?: Amount
  /** Resolves with whether there is an order to pay. */
  ready?: Promise<boolean>
  /** The journal had entries of this service at the tap. */
  hadEntries?: boolean
  /** The sum that the user saw when the pay type was chosen. */
  confirmedSum?: Amount
  /** The payment that was handed to another app, until its outcome is known. */
  inApp?: Entry
}

/** A payment app's result arrives just after the user's return; the look-up waits this long for it. */
const appResultDelay = 300

/**
 * Runs an order's payment: pay type, trading password, pay request, result. A page describes its orders, renders `<PaymentRoad>` and calls
 * `placeOrder` or `payOrder`.
 *
 *     const road = usePaymentRoad({ ...supplyPayment, result: refresh })
 *     road.payOrder({ order_no: row.order_no, pay_price: row.pay_price })
 */
export function usePaymentRoad(defaults: PaymentSettings) {
  const page = usePage()
  const ordering = useOrdering(page)
  let attempt: Attempt = { settings: defaults }
  /** The step to the result page: its timer, and what is left to do when this page shows again. */
  const exit: { timer?: ReturnType<typeof setTimeout>; onShow?: () => void } = {}

  const road = shallowReactive({
    state: 'idle' as State,
    /** The order is being created or checked. The sheet may be open meanwhile. */
    making: false,
    payOrderParParam: {} as PayOrder,
    payType: -1 as PayType | -1,
    /** The user has a trading password; assumed until the backend says otherwise. */
    tradingPwdBtn: true,

    get choosePayType(): boolean {
      return road.state === 'choosing'
    },
    get inputPassword(): boolean {
      return road.state === 'password'
    },
    /** The page's buttons are disabled. */
    get locked(): boolean {
      return road.making || road.state === 'paying' || road.state === 'leaving'
    },
    /** An order exists or may exist, so the form can't change any more. */
    get ordered(): boolean {
      return road.locked || ordering.unknown || Boolean(road.orderNumber)
    },
    get orderNumber(): string {
      return numberOf(road.payOrderParParam)
    },
    get amount(): Amount {
      return sumOf(road.payOrderParParam) ?? attempt.newOrder?.amount ?? ''
    },
    get points(): Amount {
      return attempt.settings.points?.(road.payOrderParParam) ?? 0
    },
    get yuepay(): boolean {
      return attempt.settings.yuepay ?? true
    },

    placeOrder, payOrder, payConfirm, pwdConfirm, close,
  })
  const is = (state: State) => road.state === state
  const isOpen = () => road.choosePayType || road.inputPassword

  ;(page.underWay ??= []).push(() => road.locked || Boolean(attempt.inApp))

  onPageShow(() => {
    const { onShow } = exit
    exit.onShow = undefined
    onShow?.()
    if (attempt.inApp) void returnFromApp(attempt.inApp)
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

  /** Creates an order and pays it. A second tap for the same order pays the one that exists. */
  function placeOrder(newOrder: NewOrder): void {
    const earlier = attempt.newOrder
    if (earlier && road.orderNumber && markOf(earlier) === markOf(newOrder)) void start(road.payOrderParParam, newOrder.payment, earlier)
    else void start(undefined, newOrder.payment, newOrder)
  }

  /** Pays an existing order; `own` overrides the page's settings for it. */
  function payOrder(order: PayOrder, own?: Partial<PaymentSettings>): void {
    void start(order, own)
  }

  async function start(order: PayOrder | undefined, own?: Partial<PaymentSettings>, newOrder?: NewOrder) {
    if (road.state !== 'idle' || road.making) return
    const settings = { ...defaults, ...own }
    const hadEntries = openEntries(serviceOf(settings), order).length > 0
    attempt = { settings, newOrder, hadEntries, deducted: settings.deducted?.() }
    road.payOrderParParam = { ...order }
    if (settings.needsPassword && !road.tradingPwdBtn) return offerToSetPassword()
    road.making = true
    // With a known sum and nothing to ask about, the user chooses while the order is being created.
    if (hadEntries || !order && newOrder!.amount === undefined) road.state = 'preparing'
    else openSheet()

    attempt.ready = (order ? checkOrder(order) : createOrder(newOrder!)).finally(() => void (road.making = false))
    const ready = await attempt.ready && !page.closed
    if (ready && is('preparing')) openSheet()
    else if (!ready && (is('preparing') || isOpen())) road.state = 'idle'
  }

  async function createOrder(newOrder: NewOrder): Promise<boolean> {
    const { settings } = attempt
    const order = await ordering.make({ sum: newOrder.amount, ...newOrder }, serviceOf(settings), settings, settings.about)
    if (order) road.payOrderParParam = order
    return Boolean(order)
  }

  async function checkOrder(order: PayOrder): Promise<boolean> {
    const checked = await checkOpenEntries(page, serviceOf(attempt.settings), attempt.settings, { order })
    if (typeof checked === 'object') succeed()
    return checked === 'proceed'
  }

  function openSheet() {
    road.state = 'choosing'
    road.payType = -1
    if (attempt.settings.payType) payConfirm(attempt.settings.payType)
  }

  function payConfirm(type: PayType): void {
    if (!road.choosePayType) return
    road.payType = type
    attempt.confirmedSum = road.amount
    if (type !== 3 && type !== 4) return void handlePay()
    road.state = 'password'
    void offerToSetPassword()
  }

  function pwdConfirm(password: string): void {
    if (road.inputPassword) void handlePay(password)
  }

  async function offerToSetPassword() {
    if (road.tradingPwdBtn || page.questions.value.length) return
    const { state } = road
    if (await ask('您还未设置支付密码,是否前去设置?', { page, confirmText: '去设置' })) {
      road.tradingPwdBtn = true // Don't ask again on return, before the backend has reported the new password.
      return jumpTo('/pages/set/setPwd?type=2')
    }
    if (page.closed || !is(state)) return // The order has failed meanwhile.
    road.state = 'idle'
    if (attempt.settings.onPasswordDeclined) attempt.settings.onPasswordDeclined()
    else getOrderResult(2)
  }

  async function handlePay(password = ''): Promise<void> {
    const { settings, deducted = 0 } = attempt
    road.state = 'paying'
    showLoad('支付中...', false) // No mask: <PaymentRoad> covers the form and leaves the back button free.
    if (!await attempt.ready || !await confirmChangedSum()) return stop()
    if (await isPaidMeanwhile()) return succeed()
    const { payOrderParParam: order, payType, amount, points } = road
    const outcome = await pay({ order, type: payType as PayType, password, amount, points: points || deducted }, settings, page)
    if (outcome.status === 'paid') return succeed(outcome.message)
    if (outcome.status === 'inApp') return waitForApp(outcome.entry, outcome.appResult)
    stop()
    if (outcome.status === 'failed') getOrderResult(2)
    else if (outcome.status === 'retry') road.state = password ? 'password' : 'choosing'
  }

  /** The order may come back with another sum than the quote that the user confirmed. */
  async function confirmChangedSum(): Promise<boolean> {
    if (attempt.confirmedSum === road.amount || sameSum(attempt.confirmedSum!, road.amount)) return true
    hideLoad()
    const agreed = await ask(`订单金额已变为¥${road.amount}，是否继续支付?`, { page, confirmText: '继续支付' })
    if (agreed) attempt.confirmedSum = road.amount
    return Boolean(agreed)
  }

  /** An earlier payment may have been booked while the sheet was open. Costs no request with an empty journal. */
  async function isPaidMeanwhile(): Promise<boolean | undefined> {
    const { settings, hadEntries } = attempt
    const order = road.payOrderParParam
    if (!settings.isPaid || !hadEntries && !openEntries(serviceOf(settings), order).length) return false
    return inTime(query(settings.isPaid(order, settings.about ?? {})))
  }

  function stop() {
    hideLoad()
    if (is('paying')) road.state = 'idle'
  }

  async function waitForApp(entry: Entry, appResult?: Promise<boolean>) {
    const current = attempt
    const { settings } = current
    current.inApp = entry
    if (!appResult) {
      stop()
      return settings.onHandedOver?.(road.payType as PayType)
    }
    const reportedPaid = await appResult
    if (attempt.inApp !== entry) return
    attempt.inApp = undefined
    renewEntry(entry, { cancelled: !reportedPaid })
    // An app may take the money and still report a failure.
    const paid = reportedPaid || (await lookUp(entry, settings)).status === 'done'
    if (attempt !== current) return
    if (paid) {
      closeEntry(entry)
      return succeed()
    }
    showToast(settings.texts?.failed ?? '支付失败或者取消支付')
    getOrderResult(3)
  }

  /** The user is back, and the payment app hasn't reported a result. */
  async function returnFromApp(entry: Entry) {
    const { settings } = attempt
    renewEntry(entry)
    await new Promise(resolve => setTimeout(resolve, appResultDelay))
    const outcome = attempt.inApp === entry && await lookUp(entry, settings)
    if (!outcome || attempt.inApp !== entry) return
    if (outcome.status === 'done') {
      attempt.inApp = undefined
      closeEntry(entry)
      return succeed()
    }
    if (is('paying')) settings.onHandedOver?.(road.payType as PayType)
    stop()
    if (settings.leavesAfterApp) getOrderResult(2)
  }

  function succeed(message?: string) {
    const { settings } = attempt
    notePaid(serviceOf(settings), settings, { order: road.payOrderParParam, sum: road.amount, about: settings.about })
    const { paid = '支付成功' } = settings.texts ?? {}
    showToast(message || (typeof paid === 'string' ? paid : paid(road.payType as PayType)))
    getOrderResult(1)
  }

  function getOrderResult(code: PayResult): void {
    const { result, points: hasPoints } = attempt.settings
    const { payOrderParParam: order, amount, points } = road
    if (code === 1) road.payOrderParParam = {} // The next tap means a new order.
    clearTimeout(exit.timer) // A payment app's late result replaces an earlier one.
    const next = typeof result === 'function' ? result(code, order) : {
      after: result.after,
      to: withQuery(result.page, { type: code, ...code === 1 && { amount, ...hasPoints && { points } } }),
    }
    road.state = next ? 'leaving' : 'idle'
    if (!next) return
    const { after, to } = next
    const leave = () => {
      if (typeof to === 'string') jumpTo(to, 4)
      else to()
      exit.onShow = () => void (road.state = 'idle')
    }
    exit.timer = setTimeout(() => {
      if (page.shown) leave()
      // A user who has gone back must still see the result, or they might buy again.
      else if (page.closed && typeof to === 'string') jumpTo(to)
      else exit.onShow = leave
    }, after)
  }

  async function close(part: 'sheet' | 'keypad'): Promise<void> {
    if (!isOpen()) return
    if (attempt.settings.closesSilently?.includes(part)) return void (road.state = 'idle')
    const goesOn = await ask('是否放弃本次付款?', { page, confirmText: '继续付款', cancelText: '放弃' })
    if (goesOn === false && isOpen()) getOrderResult(2)
  }

  return road
}

export type PaymentRoad = ReturnType<typeof usePaymentRoad>
