import { shallowReactive, watch } from 'vue'
import { joined, post, type CallEnd, type EndpointKey, type ReplyEnvelope } from '@/api'
import { ask, hideLoad, reasonOf, showLoad, showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { isLogin } from '@/common/session'
import { AppOpenWx } from '@/common/weChat'
import { lookInto, useWriteLock, type Question, type WriteLock } from '@/common/writeLock'
import { storage } from '@/phone/storage'
import { onPageBack, onPageShow, onPageUnload, usePage } from '@/stack/page'
import { AppPay, paysInMiniProgram, type PayResult, type PayType } from './payment'
import { sentOrders } from './sentOrders'

export type { Question }

/** What the operator's mini program calls the orders that it is to be paid for. */
export type PayKind =
  | 'shop' | 'shopTeam' | 'shopPresale' | 'supply' | 'vip' | 'vipShop' | 'privilege' | 'recharge' | 'O2O' | 'O2OKdniao'
  | 'jdCard' | 'uniontask' | 'redMapEnvelope' | 'redMapTerritory' | 'ecard' | 'express' | 'property' | 'voucherCenter'
  | 'kscoin' | 'movie' | 'rztrade' | 'jadeSprout' | 'rzpoint' | 'flotation'

/**
 * An order as its pay request names it: its number (`order_no`, `order_sn`, `order_id` or `order_code`), its money (`amount` or
 * `pay_price`) and whatever else that request takes.
 */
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
  /** What the order costs in points besides the money. */
  points?: (order: PayOrder) => Amount | undefined
  /** Points that have lowered the money already: only the mini program is told. */
  deducted?: () => Amount
  /** Says whether an order is paid, after a lost reply or a visit to another app; null only where the backend can't tell. */
  isPaid: ((order: PayOrder) => Question<boolean>) | null
  /** The pay request makes the order as well, for the mini program too; this finds its number in the reply. */
  numberOf?: (data: never) => string

  /** Pays this way, without a choice: 3 from the balance, 4 with points alone. */
  payType?: 3 | 4
  /** Off where the balance can't pay. */
  yuepay?: boolean
  /** On where a payment app takes type 14, too, which else leads into the mini program. */
  appTakes14?: boolean
  /** Only for who has a trading password, whatever pays. */
  needsPassword?: boolean
  /** What closes without asking whether to give up. */
  closesSilently?: ('sheet' | 'keypad')[]
  texts?: { paid?: string; failed?: string }

  /** The result page and the milliseconds until it opens, or what the page itself makes of a result. Giving up is a 2. */
  result: { page: string; after: number } | ((result: PayResult, order: PayOrder) => Leaving | void)
  /** Who doesn't want to set a trading password gives up, unless this does something else. */
  onPasswordDeclined?: () => void
  /** Another app has taken over, and nobody reports how that ends. */
  onHandedOver?: (type: PayType) => void
  /** For forms that could order anew: back from another app that has told nothing, their user goes on as after a refusal. */
  leavesUnheard?: boolean
}

/** An order that is made by the tap that pays it. */
export interface NewOrder {
  endpoint: EndpointKey
  fields: object
  /** Finds the order in the reply. */
  order: (data: never) => PayOrder
  /** Looks for the order where its fate is unclear; null only where the backend has nowhere to look. */
  find: Question<PayOrder | undefined> | null
  /** What is to be paid. Without it the choice of how to pay waits for the order, which says it. */
  amount?: Amount
  /** Two taps with the same mark mean one order; by default the fields are that mark. */
  mark?: unknown
  /** What sets its payment apart from the page's others. */
  payment?: Partial<PaymentSettings>
}

/**
 * Orders that may have been paid: in another app, or just now, while some page still shows them as they were. All pages
 * share them: the choice of how to pay may stand open on one while the next one pays.
 */
const doubtful = new Set<string>()

/** Nothing to send: the lock only looks after what is unclear. */
const nothing = () => ({ ended: Promise.resolve<CallEnd>('reply') })

const free = (lock: WriteLock) => new Promise<void>(done => {
  if (lock.locked) watch(() => lock.locked, () => done(), { once: true, flush: 'sync' })
  else done()
})

async function lookAgain(lock: WriteLock) {
  lock.unclear = true
  lock.send(nothing)
  await free(lock)
}

/**
 * The way from an order to its payment, the same for everything that is sold: choose how to pay, enter the
 * trading password, pay, show the result. A page names what is special about its orders, draws `<PaymentRoad>`
 * and calls `placeOrder` or `payOrder`. `locked` says that its buttons are dead.
 *
 *     const road = usePaymentRoad({ endpoint: 'postSu_handlePay', kind: 'supply', isPaid, result: refresh })
 *     road.payOrder({ order_no: row.order_no, pay_price: row.pay_price })
 *
 * No order is made twice and none is paid twice: a second tap goes on with the order that exists, and where a
 * reply was lost or another app has taken over, the backend is asked first. So it is after a refusal: phones and browsers
 * repeat a request whose connection broke, and then only the repetition is refused.
 */
export function usePaymentRoad(common: PaymentSettings) {
  const page = usePage()
  let settings = common
  let wanted: NewOrder | undefined
  /** Forgets the order that this page has sent last. */
  let settle = () => {}
  /** Whether there is an order to pay, once that is known. */
  let ready = Promise.resolve(false)
  /** From a confirmation until the backend has answered. */
  let paying = false
  /** A payment app has the order and hasn't answered yet. */
  let awaited = false
  let asking = false
  let closed = false
  let onReturn: (() => void) | undefined
  let leaving: ReturnType<typeof setTimeout> | undefined

  const orderLock = useWriteLock(() => lookInto(wanted?.find, found => {
    if (found) road.payOrderParParam = found
  }))
  const payLock = useWriteLock(() => lookInto(settings.isPaid?.(road.payOrderParParam), paid => {
    if (paid) succeed()
  }))

  const asDoubtful = () => `${settings.kind}/${road.orderNumber}`

  const road = shallowReactive({
    payOrderParParam: {} as PayOrder,
    payType: -1 as PayType | -1,
    /** What shows: the choice of how to pay, or the keypad. */
    choosePayType: false,
    inputPassword: false,
    /** The user has a trading password; taken for granted until the backend says otherwise. */
    tradingPwdBtn: true,

    get locked() {
      return orderLock.locked || payLock.locked
    },
    /** There is an order, or there may be: what it was made of can't change any more. */
    get ordered() {
      return road.locked || orderLock.unclear || Boolean(road.orderNumber)
    },
    /** Of the order that is to be paid; empty while there is none. */
    get orderNumber(): string {
      const { order_no, order_sn, order_id, order_code } = road.payOrderParParam
      return String(order_no ?? order_sn ?? order_id ?? order_code ?? '')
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
    if (!isLogin()) return
    void joined<{ trading_password: unknown }>('get', 'getUs_accountSecurity', {}, { warning: false }).then(({ code, data }) => {
      if (code !== 200) return
      road.tradingPwdBtn = Boolean(Number(data.trading_password))
      if (road.inputPassword) void askForPassword()
    })
  })

  onPageUnload(() => void (closed = true))

  onPageBack(() => {
    if (road.inputPassword) void close('keypad')
    else if (road.choosePayType) void close('sheet')
    else return paying
    return true
  })

  /** Makes the order and pays it. */
  function placeOrder(order: NewOrder): void {
    const mark = (each?: NewOrder) => JSON.stringify(each?.mark ?? each?.fields)
    const same = mark(order) === mark(wanted)
    start(same ? road.payOrderParParam : {}, order.payment, order.amount === undefined, async () => {
      if (!same) {
        orderLock.unclear = false
        settle = () => {}
      }
      wanted = order
      if (!road.orderNumber) await place(order)
    })
  }

  /** Pays an order that exists already; `own` is what sets its payment apart from the page's others. */
  function payOrder(order: PayOrder, own?: Partial<PaymentSettings>): void {
    start(order, own, false, async () => void (wanted = undefined))
  }

  function start(order: PayOrder, own: Partial<PaymentSettings> | undefined, waits: boolean, prepare: () => Promise<void>) {
    if (road.locked || road.choosePayType || road.inputPassword) return
    if (payLock.unclear) doubtful.add(asDoubtful())
    settings = { ...common, ...own }
    if (settings.needsPassword && !road.tradingPwdBtn) return void askForPassword()
    road.payOrderParParam = { ...order }
    payLock.unclear = doubtful.delete(asDoubtful())

    ready = prepare().then(async () => {
      if (payLock.unclear) payLock.send(nothing)
      await free(payLock)
      return Boolean(road.orderNumber || settings.numberOf) && !payLock.unclear
    })
    if (!waits) choose()
    void ready.then(there => {
      if (!there) closeAll()
      else if (waits) choose()
    })
  }

  async function place(order: NewOrder) {
    const { endpoint, find } = order
    if (find && (orderLock.unclear || sentOrders.any(endpoint))) {
      await lookAgain(orderLock)
      if (road.orderNumber) sentOrders.forget(endpoint)
      if (road.orderNumber || orderLock.unclear) return
      settle()
    }

    if (find) settle = sentOrders.add(endpoint)
    let refusal: ReplyEnvelope | undefined
    const call = orderLock.send(() => post<never>(endpoint, order.fields, { warning: false }))
    void call?.then(reply => {
      if (reply.code === 200) road.payOrderParParam = order.order(reply.data)
      else refusal = reply
    })
    const how = await call?.ended
    await free(orderLock)
    if (refusal && find) await lookAgain(orderLock)
    if (orderLock.unclear) return // An order that may yet exist hasn't failed.
    settle()
    if (road.orderNumber) return
    if (refusal || how !== 'reply') showToast((refusal && reasonOf(refusal)) || '下单出现异常')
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
    paying = true
    showLoad('支付中...')
    if (await ready && await isDue()) await pay(road.payType as PayType, password)
    else hideLoad()
    paying = false
  }

  /** Whether nobody has paid the order since the choice opened. */
  async function isDue() {
    if (!doubtful.delete(asDoubtful())) return true
    await lookAgain(payLock)
    return Boolean(road.orderNumber) && !payLock.unclear
  }

  const leadsToMiniProgram = (type: PayType) => paysInMiniProgram(type) && !(type === 14 && settings.appTakes14)

  async function pay(type: PayType, password: string) {
    if (leadsToMiniProgram(type) && !settings.numberOf) return openMiniProgram(type, road.orderNumber)
    const order = road.payOrderParParam
    const fields = settings.request?.(order, type) ?? { ...order, pay_type: type, source: '' }
    let reply: ReplyEnvelope<never> | undefined
    const call = payLock.send(() => post<never>(settings.endpoint, password ? { ...fields, password } : fields, { warning: false }))
    if (!call) return hideLoad()
    showLoad('支付中...') // An order that was waited for has ended the first one.
    void call.then(given => {
      reply = given
      if (given.code !== 200) return
      payLock.keep()
      void finish(given, type, order)
    })
    await call.ended
    if (reply?.code === 200) return

    // Refused, or lost and looked after: unless it is paid, the user is back where they confirmed.
    await free(payLock)
    if (reply) {
      showLoad('支付中...')
      await lookAgain(payLock)
    }
    if (order !== road.payOrderParParam) return
    if (reply) showToast(reasonOf(reply))
    if (payLock.unclear) return
    if (reply?.code === 500 && reply.data) getOrderResult(2)
    else if (password) road.inputPassword = true
    else road.choosePayType = true
  }

  async function finish(reply: ReplyEnvelope<never>, type: PayType, order: PayOrder) {
    if (type === 3 || type === 4) {
      if (reply.data) return succeed()
      showToast(reply.msg)
      return getOrderResult(2)
    }
    if (leadsToMiniProgram(type)) return openMiniProgram(type, settings.numberOf!(reply.data))
    // Somebody may come back from the payment app without its ever answering; Alipay's scan entry never does.
    if (type === 13) handedAway(type)
    else onReturn = () => handedAway(type, true)
    awaited = type !== 13
    const paid = await AppPay(reply, type)
    awaited = false
    if (order !== road.payOrderParParam) return
    onReturn = undefined
    if (paid) return succeed()
    showToast(settings.texts?.failed ?? '支付失败或者取消支付')
    getOrderResult(3)
  }

  /** Another app has the order: its next payment begins with the question whether it is paid. */
  function handedAway(type: PayType, isBack = false) {
    payLock.unclear = Boolean(settings.isPaid)
    if (payLock.unclear && road.orderNumber) doubtful.add(asDoubtful())
    payLock.release()
    settings.onHandedOver?.(type)
    if (!settings.leavesUnheard) return
    if (isBack) getOrderResult(2)
    else onReturn = () => getOrderResult(2)
  }

  function openMiniProgram(type: PayType, orderNumber: string) {
    hideLoad()
    const { kind } = settings
    const order = road.payOrderParParam
    const points = road.points || settings.deducted?.() || 0
    const trade = kind === 'shopTeam' || kind === 'shopPresale' ? order.trade_id : 0
    const program = storage.get<{ wx_mp_appid: string; wx_mp_original_id: string }>('huiWc')
    void AppOpenWx({
      original_id: program?.wx_mp_original_id ?? '',
      path: `?payParam=${[orderNumber, kind, road.amount, points, trade].join('/')}`,
    })
    handedAway(type)
  }

  function succeed() {
    showToast(settings.texts?.paid ?? '支付成功')
    getOrderResult(1)
  }

  function getOrderResult(result: PayResult): void {
    const order = road.payOrderParParam
    const { amount, points } = road
    closeAll()
    paying = false
    if (result === 1) {
      if (settings.isPaid && road.orderNumber) doubtful.add(asDoubtful())
      road.payOrderParParam = {} // It is done with: the next tap means a new one.
    }
    clearTimeout(leaving) // A payment app may answer a little after the user is back.
    const next = typeof settings.result === 'function' ? settings.result(result, order) : {
      after: settings.result.after,
      to: withQuery(settings.result.page, { type: result, ...result === 1 && { amount, ...settings.points && { points } } }),
    }
    if (!next) return payLock.release()
    payLock.keep()
    const { after, to } = next
    const leave = () => {
      if (typeof to === 'string') jumpTo(to, 4)
      else to()
      onReturn = () => payLock.release()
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
