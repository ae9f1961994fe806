import { shallowReactive, watch } from 'vue'
import { joined, post, type CallEnd, type EndpointKey, type ReplyEnvelope } from '@/api'
import { hideLoad, showLoad, showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { AppOpenWx } from '@/common/weChat'
import { lookInto, useWriteLock, type Question, type WriteLock } from '@/common/writeLock'
import { storage } from '@/phone/storage'
import { onPageBack, onPageShow, onPageUnload, usePage } from '@/stack/page'
import { AppPay, paysInMiniProgram, type PayResult, type PayType } from './payment'

export type { Question }

/** What the operator's mini program calls the orders that it is to be paid for. */
export type PayKind =
  | 'shop' | 'shopTeam' | 'shopPresale' | 'supply' | 'vip' | 'vipShop' | 'privilege' | 'recharge' | 'O2O' | 'O2OKdniao'
  | 'jdCard' | 'uniontask' | 'redMapEnvelope' | 'redMapTerritory' | 'ecard' | 'express' | 'property' | 'voucherCenter'
  | 'kscoin' | 'movie' | 'rztrade' | 'jadeSprout' | 'rzpoint' | 'flotation'

type Amount = string | number

/** An order as its pay request names it: its number, its money and whatever else that request takes. */
export type PayOrder = Record<string, Amount | undefined>

/** Where the page goes after a payment: a page that takes its place, or any other step. */
export interface Leaving {
  after: number
  to: string | (() => void)
}

export interface PaymentSettings {
  /** The pay request. It sends the order's fields, the pay type and an empty `source`, unless `request` says otherwise. */
  endpoint: EndpointKey
  request?: (order: PayOrder, type: PayType) => object
  kind: PayKind
  /** The order's fields with its number and its money, where they aren't `order_no` and `amount`. */
  numberField?: string
  moneyField?: string
  /** What the order costs in points besides the money. */
  points?: (order: PayOrder) => Amount | undefined
  /** Says whether an order is paid, after a lost reply or a visit to another app. */
  isPaid?: (order: PayOrder) => Question<boolean>
  /** The pay request makes the order as well, for the mini program too; this finds its number in the reply. */
  numberOf?: (data: never) => string

  /** Pays this way, without a choice: 3 from the balance, 4 with points alone. */
  payType?: 3 | 4
  /** Off where the balance can't pay. */
  yuepay?: boolean
  /** Only for who has a trading password, whatever pays. */
  needsPassword?: boolean
  /** The choice opens when the order is there, not at once. */
  waitsForOrder?: boolean
  /** What closes without asking whether to give up. */
  closesSilently?: ('sheet' | 'keypad')[]
  texts?: { paidFromBalance?: string; paid?: string; failed?: string }

  /** The result page and the milliseconds until it opens, or what the page itself makes of a result. */
  result: { page: string; after: number } | ((result: PayResult, order: PayOrder) => Leaving | void)
  /** Giving up, and declining to set a trading password, count as result 2 unless these say otherwise. */
  onGivenUp?: () => void
  onPasswordDeclined?: () => void
  /** Another app has taken over, and nobody reports how that ends. */
  onHandedOver?: () => void
}

/** An order that is made by the tap that pays it. */
export interface NewOrder {
  endpoint: EndpointKey
  fields: object
  /** Finds the order in the reply. */
  order: (data: never) => PayOrder
  /** Looks for the order when the reply was lost; null only where the backend has nowhere to look. */
  find: Question<PayOrder | undefined> | null
  /** What is to be paid as far as the page knows, until the order says it. */
  amount?: Amount
  /** Two taps with the same mark mean one order; by default the fields are that mark. */
  mark?: unknown
}

type Differences = Partial<PaymentSettings>

/** Nothing to send: the lock only looks after what is unclear. */
const nothing = () => ({ ended: Promise.resolve<CallEnd>('reply') })

const free = (lock: WriteLock) => new Promise<void>(done => {
  if (lock.locked) watch(() => lock.locked, () => done(), { once: true, flush: 'sync' })
  else done()
})

/**
 * The way from an order to its payment, the same for everything that is sold: choose how to pay, enter the
 * trading password, pay, show the result. A page names what is special about its orders, draws `<PaymentRoad>`
 * and calls `placeOrder` or `payOrder`. `locked` says that its buttons are dead.
 *
 *     const road = usePaymentRoad({ endpoint: 'postSu_handlePay', kind: 'supply', moneyField: 'pay_price', result: refresh })
 *     road.payOrder({ order_no: row.order_no, pay_price: row.pay_price })
 *
 * No order is made twice and none is paid twice: a second tap goes on with the order that exists, and where a
 * reply was lost or another app has taken over, the backend is asked first.
 */
export function usePaymentRoad(common: PaymentSettings) {
  const page = usePage()
  let settings = common
  let wanted: NewOrder | undefined
  /** Numbers of orders that another app may have paid meanwhile. */
  const doubtful = new Set<string>()
  /** Whether there is an order to pay, once that is known. */
  let ready = Promise.resolve(false)
  /** From a confirmation until the backend has answered. */
  let paying = false
  let closed = false
  let onReturn: (() => void) | undefined

  const orderLock = useWriteLock(() => lookInto(wanted?.find, found => {
    if (found) road.payOrderParParam = found
  }))
  const payLock = useWriteLock(() => lookInto(settings.isPaid?.(road.payOrderParParam), paid => {
    if (paid) succeed(paidText())
  }))

  const road = shallowReactive({
    payOrderParParam: {} as PayOrder,
    payType: -1 as PayType | -1,
    /** What shows: the choice of how to pay, the keypad, "set a password first?", "give up?". */
    choosePayType: false,
    inputPassword: false,
    tradingPop: false,
    cencelPop: false,
    /** The user has a trading password; taken for granted until the backend says otherwise. */
    tradingPwdBtn: true,

    get locked() {
      return orderLock.locked || payLock.locked
    },
    /** There is an order, or there may be: what it was made of can't change any more. */
    get ordered() {
      return road.locked || orderLock.unclear || Boolean(number())
    },
    get amount(): Amount {
      return road.payOrderParParam[settings.moneyField ?? 'amount'] ?? wanted?.amount ?? ''
    },
    get points(): Amount {
      return settings.points?.(road.payOrderParParam) ?? 0
    },
    get yuepay() {
      return settings.yuepay ?? true
    },

    placeOrder, payOrder, payConfirm, pwdConfirm, close, giveUp, setPassword, declinePassword,
  })

  const paidText = () => settings.texts?.paid ?? '支付成功'
  const number = () => String(road.payOrderParParam[settings.numberField ?? 'order_no'] ?? '')

  onPageShow(() => {
    const step = onReturn
    onReturn = undefined
    step?.()
    if (!isLogin()) return
    void joined<{ trading_password: unknown }>('get', 'getUs_accountSecurity').then(({ code, data }) => {
      if (code !== 200) return
      road.tradingPwdBtn = Boolean(Number(data.trading_password))
      if (road.inputPassword) road.tradingPop = !road.tradingPwdBtn
    })
  })

  onPageUnload(() => void (closed = true))

  onPageBack(() => {
    if (road.cencelPop) road.cencelPop = false
    else if (road.tradingPop) declinePassword()
    else if (road.inputPassword) close('keypad')
    else if (road.choosePayType) close('sheet')
    else return paying
    return true
  })

  /** Makes the order and pays it; `own` is what sets it apart from the page's other orders. */
  function placeOrder(order: NewOrder, own: Differences = {}): void {
    const mark = (each?: NewOrder) => JSON.stringify(each?.mark ?? each?.fields)
    const same = mark(order) === mark(wanted)
    start(same ? road.payOrderParParam : {}, own, async () => {
      if (!same) orderLock.unclear = false
      wanted = order
      if (!number()) await place(order)
    })
  }

  /** Pays an order that exists already. */
  function payOrder(order: PayOrder, own: Differences = {}): void {
    start(order, own, async () => void (wanted = undefined))
  }

  function start(order: PayOrder, own: Differences, prepare: () => Promise<void>) {
    if (road.locked || road.choosePayType || road.inputPassword) return
    if (payLock.unclear) doubtful.add(number())
    settings = { ...common, ...own }
    if (settings.needsPassword && !road.tradingPwdBtn) return void (road.tradingPop = true)
    road.payOrderParParam = { ...order }
    payLock.unclear = doubtful.delete(number())

    ready = prepare().then(async () => {
      if (payLock.unclear) payLock.send(nothing)
      await free(payLock)
      return Boolean(number() || settings.numberOf) && !payLock.unclear
    })
    if (!settings.waitsForOrder) choose()
    void ready.then(there => {
      if (!there) closeAll()
      else if (settings.waitsForOrder) choose()
    })
  }

  async function place(order: NewOrder) {
    if (orderLock.unclear) {
      orderLock.send(nothing)
      await free(orderLock)
      if (number() || orderLock.unclear) return
    }
    const call = orderLock.send(() => post<never>(order.endpoint, order.fields))
    if (!call) return
    void call.then(({ code, data }) => {
      if (code === 200) road.payOrderParParam = order.order(data)
    })
    const how = await call.ended
    await free(orderLock)
    // A refusal has said its reason already, and an order that may yet exist hasn't failed.
    if (how !== 'reply' && !number() && !orderLock.unclear) showToast('下单出现异常')
  }

  function choose() {
    road.payType = settings.payType ?? -1
    if (settings.payType) askPassword()
    else road.choosePayType = true
  }

  function askPassword() {
    road.inputPassword = true
    road.tradingPop = !road.tradingPwdBtn
  }

  function closeAll() {
    road.choosePayType = road.inputPassword = road.tradingPop = road.cencelPop = false
  }

  function payConfirm(type: PayType): void {
    if (!road.choosePayType) return
    road.choosePayType = false
    road.payType = type
    if (type === 3) askPassword()
    else void handlePay()
  }

  function pwdConfirm(password: string): void {
    if (!road.inputPassword) return
    road.inputPassword = false
    void handlePay(password)
  }

  async function handlePay(password = ''): Promise<void> {
    paying = true
    showLoad('支付中...')
    if (await ready) await pay(road.payType as PayType, password)
    else hideLoad()
    paying = false
  }

  async function pay(type: PayType, password: string) {
    if (paysInMiniProgram(type) && !settings.numberOf) return openMiniProgram(number())
    const order = road.payOrderParParam
    const fields = settings.request?.(order, type) ?? { ...order, pay_type: type, source: '' }
    const call = payLock.send(() => post<never>(settings.endpoint, password ? { ...fields, password } : fields))
    if (!call) return hideLoad()
    showLoad('支付中...') // An order that was waited for has ended the first one.
    let answered = false
    void call.then(reply => {
      answered = true
      payLock.keep()
      void finish(reply, type, order)
    })
    await call.ended
    if (answered) return
    // Refused, or lost and looked after: unless it is paid, the user is back where they confirmed.
    await free(payLock)
    if (order !== road.payOrderParParam || payLock.unclear) return
    if (password) road.inputPassword = true
    else road.choosePayType = true
  }

  async function finish(reply: ReplyEnvelope<never>, type: PayType, order: PayOrder) {
    const { code, msg } = reply
    const data = reply.data as { errMsg?: string } | null
    if (code !== 200) {
      showToast(msg || data?.errMsg || '')
      return getOrderResult(2)
    }
    if (type === 3 || type === 4) {
      if (data) return succeed(settings.texts?.paidFromBalance)
      showToast(msg)
      return getOrderResult(2)
    }
    if (paysInMiniProgram(type)) return openMiniProgram(settings.numberOf!(reply.data))
    // Somebody may come back from the payment app without its ever answering; Alipay's scan entry never does.
    if (type === 13) handedAway()
    else onReturn = handedAway
    const paid = await AppPay(reply, type)
    if (order !== road.payOrderParParam) return
    onReturn = undefined
    if (paid) return succeed(paidText())
    showToast(settings.texts?.failed ?? '支付失败或者取消支付')
    getOrderResult(3)
  }

  /** Another app has the order: its next payment begins with the question whether it is paid. */
  function handedAway() {
    payLock.unclear = Boolean(settings.isPaid)
    payLock.release()
    settings.onHandedOver?.()
  }

  function openMiniProgram(orderNumber: string) {
    hideLoad()
    const { kind } = settings
    const order = road.payOrderParParam
    const trade = kind === 'shopTeam' || kind === 'shopPresale' ? order.trade_id : 0
    const program = storage.get<{ wx_mp_appid: string; wx_mp_original_id: string }>('huiWc')
    void AppOpenWx({
      original_id: program?.wx_mp_original_id ?? '',
      path: `?payParam=${[orderNumber, kind, road.amount, road.points || 0, trade].join('/')}`,
    })
    handedAway()
  }

  function succeed(text?: string) {
    if (text) showToast(text)
    getOrderResult(1)
  }

  function getOrderResult(result: PayResult): void {
    const order = road.payOrderParParam
    const { amount, points } = road
    closeAll()
    paying = false
    // A paid order is done with: the next tap means a new one.
    if (result === 1) road.payOrderParParam = {}
    const leaving = typeof settings.result === 'function' ? settings.result(result, order) : {
      after: settings.result.after,
      to: withQuery(settings.result.page, { type: result, ...result === 1 && { amount, ...settings.points && { points } } }),
    }
    if (!leaving) return payLock.release()
    payLock.keep()
    const { after, to } = leaving
    const leave = () => {
      if (typeof to === 'string') jumpTo(to, 4)
      else to()
      onReturn = () => payLock.release()
    }
    setTimeout(() => {
      if (page.shown) leave()
      // Whoever was quicker to go back would else not learn that they have paid, and might buy again.
      else if (closed && typeof to === 'string') jumpTo(to)
      else onReturn = leave
    }, after)
  }

  function close(part: 'sheet' | 'keypad'): void {
    if (settings.closesSilently?.includes(part)) closeAll()
    else road.cencelPop = true
  }

  function giveUp(): void {
    closeAll()
    if (settings.onGivenUp) settings.onGivenUp()
    else getOrderResult(2)
  }

  function setPassword(): void {
    road.tradingPop = false
    jumpTo('/pages/set/setPwd?type=2')
  }

  function declinePassword(): void {
    road.tradingPop = false
    if (settings.onPasswordDeclined) settings.onPasswordDeclined()
    else getOrderResult(2)
  }

  return road
}

export type PaymentRoad = ReturnType<typeof usePaymentRoad>
