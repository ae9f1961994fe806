import { shallowReactive } from 'vue'
import { joined } from '@/api'
import { ask, hideLoad, showLoad, showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { hasTradingPassword, isLogin, type UserInfo } from '@/common/session'
import { onPageBack, onPageShow, onPageUnload, usePage } from '@/stack/page'
import { catchUp, isAnythingLost, isPaidAlready, notePaid, numberOf, type Open } from './journal'
import { markOf, useOrdering } from './ordering'
import { pay } from './paying'
import type { PayOrder, PayResult, PayType } from './payment'
import { ledgerOf, type NewOrder, type PaymentSettings } from './settings'

export type { Question } from '@/common/writeLock'
export type { PayOrder } from './payment'
export type { Leaving, NewOrder, PayKind, PaymentSettings } from './settings'

/** A payment app answers about when its user is back: its word comes before the backend's. */
const answersWithin = 300

/**
 * The way from an order to its payment, the same for everything that is sold: choose how to pay, enter the
 * trading password, pay, show the result. A page names what is special about its orders, draws `<PaymentRoad>`
 * and calls `placeOrder` or `payOrder`. `locked` says that its buttons are dead.
 *
 *     const road = usePaymentRoad({ ...supplyPayment, result: refresh })
 *     road.payOrder({ order_no: row.order_no, pay_price: row.pay_price })
 *
 * No order is made twice and none is paid twice: see the journal.
 */
export function usePaymentRoad(common: PaymentSettings) {
  const page = usePage()
  const orders = useOrdering(page)
  let settings = common
  let wanted: NewOrder | undefined
  /** Points that lower the money, as they stood when the order was made. */
  let deducted: Amount = 0
  /** Whether there is an order to pay, once that is known. */
  let ready = Promise.resolve(false)
  /** What another app has, until its outcome is known; some apps answer at the end. */
  let away: Open | undefined
  let awaited = false
  let asking = false
  let closed = false
  let onReturn: (() => void) | undefined
  let leaving: ReturnType<typeof setTimeout> | undefined

  const road = shallowReactive({
    payOrderParParam: {} as PayOrder,
    payType: -1 as PayType | -1,
    /** What shows: the choice of how to pay, or the keypad. */
    choosePayType: false,
    inputPassword: false,
    /** The user has a trading password; taken for granted until the backend says otherwise. */
    tradingPwdBtn: true,
    /** An order is being made, or asked about: what it is made of can't change. */
    making: false,
    /** From a confirmation until its outcome is known, and after a success until the page has gone. */
    paying: false,

    get locked() {
      return road.making || road.paying
    },
    /** There is an order, or there may be: what it was made of can't change any more. */
    get ordered() {
      return road.locked || orders.unclear || Boolean(road.orderNumber)
    },
    /** Of the order that is to be paid; empty while there is none. */
    get orderNumber(): string {
      return numberOf(road.payOrderParParam)
    },
    get amount(): Amount {
      const { amount, pay_price } = road.payOrderParParam
      return amount ?? pay_price ?? wanted?.amount ?? ''
    },
    get points(): Amount {
      return settings.points?.(road.payOrderParParam) ?? 0
    },
    get yuepay() {
      return settings.yuepay ?? true
    },

    placeOrder, payOrder, payConfirm, pwdConfirm, close,
  })

  ;(page.underWay ??= []).push(() => road.locked || awaited)

  onPageShow(() => {
    const step = onReturn
    onReturn = undefined
    step?.()
    if (away) void comeBack(away)
    if (!isLogin()) return
    void joined<UserInfo>('get', 'getUs_accountSecurity', {}, { warning: false }).then(({ code, data }) => {
      if (code !== 200) return
      road.tradingPwdBtn = hasTradingPassword(data)
      if (road.inputPassword) void askForPassword()
    })
  })

  onPageUnload(() => void (closed = true))

  onPageBack(() => {
    if (road.inputPassword) void close('keypad')
    else if (road.choosePayType) void close('sheet')
    else {
      if (road.paying) hideLoad() // The payment goes on, and its outcome finds the user wherever they are.
      return
    }
    return true
  })

  /** Makes the order and pays it. */
  function placeOrder(order: NewOrder): void {
    const same = wanted && markOf(order) === markOf(wanted)
    start(same ? road.payOrderParParam : {}, order.payment, order.amount === undefined || isAnythingLost(), async () => {
      wanted = order
      if (road.orderNumber) return true
      const made = await orders.make(order, ledgerOf(settings), settings, settings.about)
      if (made) road.payOrderParParam = made
      return Boolean(made)
    })
  }

  /** Pays an order that exists already; `own` is what sets its payment apart from the page's others. */
  function payOrder(order: PayOrder, own?: Partial<PaymentSettings>): void {
    start(order, own, isAnythingLost(), () => {
      wanted = undefined
      return catchUp(page, order)
    })
  }

  function start(order: PayOrder, own: Partial<PaymentSettings> | undefined, waits: boolean, prepare: () => Promise<boolean>) {
    if (road.locked || road.choosePayType || road.inputPassword) return
    settings = { ...common, ...own }
    if (settings.needsPassword && !road.tradingPwdBtn) return void askForPassword()
    road.payOrderParParam = { ...order }
    deducted = settings.deducted?.() ?? 0
    away = undefined

    road.making = true
    ready = prepare().then(there => there && isDue()).finally(() => void (road.making = false))
    if (!waits) choose()
    void ready.then(there => {
      if (!there) closeAll()
      else if (waits && !closed) choose()
    })
  }

  /** Whether nobody has paid the order meanwhile: in another app, or on a page that lies above this one. */
  async function isDue() {
    const paid = await isPaidAlready(ledgerOf(settings), settings, road.payOrderParParam, settings.about)
    if (paid) succeed()
    if (paid === undefined) showToast('上一笔还没有结果，请稍后再试')
    return paid === false
  }

  function choose() {
    road.payType = settings.payType ?? -1
    if (settings.payType) enterPassword()
    else road.choosePayType = true
  }

  function enterPassword() {
    road.inputPassword = true
    void askForPassword()
  }

  /** Offers to set a trading password to who has none. */
  async function askForPassword() {
    if (road.tradingPwdBtn || asking) return
    const { inputPassword } = road
    asking = true
    const sets = await ask('您还未设置支付密码,是否前去设置?', { page, confirmText: '去设置' })
    asking = false
    if (sets) {
      road.tradingPwdBtn = true // Whoever comes back with one isn't asked again before the backend knows of it.
      return jumpTo('/pages/set/setPwd?type=2')
    }
    if (closed || inputPassword && !road.inputPassword) return // The page has gone, or the order has failed.
    closeAll()
    if (settings.onPasswordDeclined) settings.onPasswordDeclined()
    else getOrderResult(2)
  }

  function closeAll() {
    road.choosePayType = road.inputPassword = false
  }

  function payConfirm(type: PayType): void {
    if (!road.choosePayType) return
    road.choosePayType = false
    road.payType = type
    if (type === 3) enterPassword()
    else void handlePay()
  }

  function pwdConfirm(password: string): void {
    if (!road.inputPassword) return
    road.inputPassword = false
    void handlePay(password)
  }

  async function handlePay(password = ''): Promise<void> {
    road.paying = true
    showLoad('支付中...', false) // <PaymentRoad> covers what must not change, and leaves the way back open.
    if (!await ready) return release()
    const type = road.payType as PayType
    const order = road.payOrderParParam
    const payment = await pay({ order, type, password, amount: road.amount, points: road.points || deducted }, settings, page)
    if (payment.how === 'paid') return succeed(payment.words)
    if (payment.how === 'away') return leaveTo(payment, type)
    release()
    if (payment.how === 'failed') getOrderResult(2)
    else if (payment.how === 'refused') road[password ? 'inputPassword' : 'choosePayType'] = true
  }

  function release() {
    hideLoad()
    road.paying = false
  }

  /** Another app has the order. Some report how that has ended; the user may also come back before they do, or without. */
  async function leaveTo({ open, answer }: { open: Open; answer?: Promise<boolean> }, type: PayType) {
    away = open
    if (!answer || type === 13) {
      release()
      settings.onHandedOver?.(type)
      return
    }
    awaited = true
    const paid = await answer
    awaited = false
    if (away !== open) return
    away = undefined
    if (paid) open.settle()
    // An app may have taken the money and report a failure all the same.
    if (paid || (await open.look()).how === 'done') return succeed()
    release()
    showToast(settings.texts?.failed ?? '支付失败或者取消支付')
    getOrderResult(3)
  }

  async function comeBack(open: Open) {
    await new Promise(resolve => setTimeout(resolve, answersWithin))
    if (away !== open) return
    const unheard = road.paying
    const { how } = await open.look()
    if (away !== open) return
    if (how === 'done') {
      away = undefined
      return succeed()
    }
    release()
    if (unheard) settings.onHandedOver?.(road.payType as PayType)
    if (settings.leavesUnheard) getOrderResult(2)
  }

  function succeed(words?: string) {
    notePaid(ledgerOf(settings), road.payOrderParParam)
    const { paid = '支付成功' } = settings.texts ?? {}
    const text = words || (typeof paid === 'string' ? paid : paid(road.payType as PayType))
    if (text) showToast(text)
    else hideLoad()
    getOrderResult(1)
  }

  function getOrderResult(result: PayResult): void {
    const order = road.payOrderParParam
    const { amount, points } = road
    closeAll()
    if (result === 1) road.payOrderParParam = {} // It is done with: the next tap means a new one.
    clearTimeout(leaving) // A payment app may answer a little after the user is back.
    const next = typeof settings.result === 'function' ? settings.result(result, order) : {
      after: settings.result.after,
      to: withQuery(settings.result.page, { type: result, ...result === 1 && { amount, ...settings.points && { points } } }),
    }
    road.paying = Boolean(next)
    if (!next) return
    const { after, to } = next
    const leave = () => {
      if (typeof to === 'string') jumpTo(to, 4)
      else to()
      onReturn = () => void (road.paying = false)
    }
    leaving = setTimeout(() => {
      if (page.shown) leave()
      // Whoever was quicker to go back would else not learn that they have paid, and might buy again.
      else if (closed && typeof to === 'string') jumpTo(to)
      else onReturn = leave
    }, after)
  }

  async function close(part: 'sheet' | 'keypad'): Promise<void> {
    if (settings.closesSilently?.includes(part)) return closeAll()
    const goesOn = await ask('是否放弃本次付款?', { page, confirmText: '继续付款', cancelText: '放弃' })
    if (goesOn === false && (road.choosePayType || road.inputPassword)) getOrderResult(2)
  }

  return road
}

export type PaymentRoad = ReturnType<typeof usePaymentRoad>
