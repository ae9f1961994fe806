import { beforeEach, describe, expect, it, vi } from 'vitest'
import { numberOf, type OrderState, type PayType } from './payment'
import { usePaymentRoad, type NewOrder, type PaymentSettings, type PayOrder } from './paymentRoad'

const realTimeout = setTimeout

/** The phone's storage, and what brings the client back to the foreground. */
const { kept, phone } = vi.hoisted(() => ({ kept: new Map<string, unknown>(), phone: { comeBack: () => {} } }))

/** Everything the payment emits: requests, the mini program's path, navigations and messages. */
const steps: unknown[][] = []
/** The queued responses, one per request. Bare data is a success; 'lost' is no response. */
let replies: unknown[] = []
/** The user's queued answers to dialogs. */
let answers: (boolean | Promise<undefined>)[] = []
/** Resolves when the phone has stored the note. */
let written = Promise.resolve()
/** The payment app's result, which may arrive at any time. */
let paysInApp = new Promise<{ errMsg: string }>(() => {})

vi.mock('@/api', () => {
  const post = (key: string, fields?: object) => {
    steps.push([key, fields])
    const next = replies.length ? replies.shift() : true
    const reply = typeof next === 'object' && next && 'code' in next ? next : { code: 200, msg: '', data: next }
    return Object.assign(next === 'lost' ? new Promise(() => {}) : Promise.resolve(reply), { ended: Promise.resolve(next === 'lost' ? 'failed' : 'reply') })
  }
  return {
    post,
    joined: (_: string, key: string, fields?: object) => (key === 'getUs_accountSecurity' ? new Promise(() => {}) : post(key, fields)),
    async settled(call: Promise<unknown> & { ended: Promise<string> }) {
      const how = await call.ended
      return { how, reply: how === 'reply' ? await call : undefined }
    },
    insistent: (request: () => unknown) => request(),
  }
})
const page = { id: 1, shown: true, closed: false, questions: { value: [] as { answer: () => void }[] }, show: () => {} }
vi.mock('@/stack/page', () => ({
  usePage: () => page, onPageBack: vi.fn(),
  onPageShow: (hook: () => void) => void (page.show = hook),
}))
vi.mock('@/phone/storage', () => ({ storage: {
  get: (key: string) => (key === 'huiWc' ? { wx_mp_original_id: 'gh_1' } : kept.get(key) ?? null),
  set: (key: string, value: unknown) => void kept.set(key, value), remove: (key: string) => void kept.delete(key),
  written: () => written,
} }))
const renewals = vi.hoisted(() => vi.fn())
const pages = [{ id: -1 }, { id: 0 }, page, { id: 2 }]
/** The id of the page that the user is on, once the page itself has closed. */
let topPage = 0
vi.mock('@/stack/stack', () => ({
  stack: { get value() { return pages } }, topPage: () => pages.find(({ id }) => id === topPage), renewPages: renewals, renewAfter: vi.fn(),
}))
vi.mock('@/common/session', async original => ({ ...await original<object>(), isLogin: () => true }))
vi.mock('@/phone/app', () => ({ onForegroundChange: (listener: (foreground: boolean) => void) => void (phone.comeBack = () => listener(true)) }))
vi.mock('@/phone/payment', () => ({ payment: { pay: () => paysInApp } }))
vi.mock('@/common/weChat', () => ({ AppOpenWx: ({ path }: { path: string }) => steps.push([path]) }))
vi.mock('@/common/navigation', () => ({ jumpTo: (...to: unknown[]) => steps.push(to), withQuery: (page: string, query: object) => [page, query] }))
vi.mock('@/common/feedback', async original => ({
  ...await original<object>(), showLoad: vi.fn(), hideLoad: vi.fn(),
  showToast: (text: string) => steps.push([text]), showOutcome: (text: string) => steps.push([text]),
  ask: (text: string, { title = text }: { title?: string }) => {
    steps.push([title])
    return Promise.resolve(answers.shift())
  },
}))

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'performance', 'setTimeout', 'clearTimeout'] }) // Drops the timers of the test before.
  steps.length = 0
  replies = []
  answers = []
  kept.clear()
  page.shown = true
  page.closed = false
  page.questions.value = []
})

/** The user looks at the next dialog until it closes by itself. */
const leaveOpen = () => answers.push(new Promise(close => page.questions.value.push({ answer: () => {
  page.questions.value = []
  close(undefined)
} })))

const moveClock = (ms: number) => vi.advanceTimersByTimeAsync(ms)

const settled = () => new Promise(done => realTimeout(done))

/** The order's own record; the response is its state. */
const readable: Pick<PaymentSettings, 'page' | 'stateOf'> = {
  page: '/orders', stateOf: () => ({ endpoint: 'postEx_detail', answer: (state: OrderState) => state }),
}

const hosts: [string, Partial<PaymentSettings>, PayOrder, PayType, unknown[][]][] = [
  ['group buying in the mini program', { kind: 'shopTeam' }, { order_no: 'S1', trade_id: 'T1', amount: '9.90' }, 7,
    [['?payParam=S1/shopTeam/9.90/0/T1']]],
  ['money and points in the mini program', { kind: 'movie', points: order => order.point }, { order_id: 'M1', amount: 12, point: 300 }, 14,
    [['?payParam=M1/movie/12/300/0']]],
  ['a price reduced by points in the mini program', { kind: 'express', deducted: () => 200 }, { order_sn: 'E1', pay_price: '7.50' }, 7,
    [['?payParam=E1/express/7.50/200/0']]],
  ['with custom request fields', { endpoint: 'postMo_mvOrderPay', request: ({ order_id }, pay_type) => ({ order_id, pay_type }) },
    { order_id: 7, amount: 45 }, 3, [['postMo_mvOrderPay', { order_id: 7, pay_type: 3, password: '123456' }], ['支付成功']]],
  ['with points alone', { endpoint: 'postTo_apiHandlePay', payType: 4 }, { order_no: 'T2', amount: '0.00', total_points: 50 }, 4,
    [['postTo_apiHandlePay', { order_no: 'T2', amount: '0.00', total_points: 50, pay_type: 4, source: '', password: '123456' }], ['支付成功']]],
  ['with a request that also creates the order',
    { endpoint: 'postRe_recharge', kind: 'recharge', numberOf: ({ recharge_no }: { recharge_no: string }) => recharge_no,
      request: ({ amount }, source_type) => ({ amount, source_type }) },
    { amount: '100' }, 7, [['postRe_recharge', { amount: '100', source_type: 7 }], ['?payParam=R1/recharge/100/0/0']]],
]

it.each(hosts)('pays %s', async (_, own, order, type, expected) => {
  replies = [own.numberOf ? { recharge_no: 'R1' } : true]
  const result = vi.fn()
  const onHandedOver = vi.fn()
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', page: '', result, onHandedOver, ...own })
  road.payOrder(order)
  expect(road.choosePayType).toBe(!own.payType)
  road.payConfirm(type)
  await settled()
  expect(road.inputPassword).toBe(type === 3 || type === 4)
  road.pwdConfirm('123456')
  await settled()
  expect(steps).toEqual(expected)
  expect(result.mock.calls).toEqual(type === 3 || type === 4 ? [[1, order]] : [])
  expect(onHandedOver.mock.calls).toEqual(type === 3 || type === 4 ? [] : [[type]])
  expect(road.locked).toBe(false)
})

const unknown = '网络状态不好~暂时无法确认结果'
const question = '上一笔没有收到结果，可能已成功'
const words = () => steps.map(([step]) => step)

/** Pays from the balance; the order has just been created, or is the one given. */
async function payFromBalance(road: ReturnType<typeof usePaymentRoad>, order?: PayOrder) {
  if (order) road.payOrder(order)
  await settled()
  road.payConfirm(3)
  await settled()
  road.pwdConfirm('123456')
  await settled()
}

describe('an order made by the tap that pays it', () => {
  const made = { order_no: 'V1', pay_price: 30 }
  const order: NewOrder = { endpoint: 'postPr_create', fields: {}, order: (order: PayOrder) => order }
  const open = (own: Partial<PaymentSettings> = {}) => usePaymentRoad({ endpoint: 'postPr_pay', kind: 'privilege', ...readable, result() {}, ...own })
  const place = async (road = open(), next = order) => {
    road.placeOrder(next)
    await settled()
    return road
  }

  it('needs a trading password if the page requires one, and takes its amount from the response', async () => {
    const road = open({ needsPassword: true })
    road.tradingPwdBtn = false
    answers = [true]
    await place(road)
    expect(words()).toEqual(['您还未设置支付密码,是否前去设置?', '/pages/set/setPwd?type=2'])
    page.show() // The backend hasn't reported the new password yet.
    replies = [made]
    road.placeOrder(order)
    expect([road.choosePayType, road.locked]).toEqual([false, true])
    await settled()
    expect([road.choosePayType, road.amount]).toEqual([true, 30])
  })

  it.each<[string, unknown, string, asks: boolean]>([
    ['got lost', 'lost', unknown, true],
    ['met a gateway\'s error', { code: 504, msg: '', data: null }, unknown, true],
    ['has no order number in its response', { code: 200, msg: '', data: { pay_price: 30 } }, '下单出现异常', true],
    ['was refused', { code: 400, msg: '今日已售完', data: null }, '今日已售完', false],
  ])('whose request %s is told as such, and the next tap asks only if nothing is known', async (_, reply, told, asks) => {
    replies = [reply]
    const road = await place()
    expect([words().at(-1), road.state]).toEqual([told, 'idle'])
    replies = [made]
    answers = [false]
    await place(road)
    expect([words().includes(question), numberOf(road.payOrderParParam), kept.size]).toEqual([asks, 'V1', 0])
  })

  it('isn\'t sent if the user leaves the page first, nor before the phone has stored its note', async () => {
    let finish = () => {}
    replies = [made]
    written = new Promise(resolve => (finish = resolve))
    await place()
    expect(words()).toEqual([])
    finish()
    await settled()
    expect(words()).toEqual(['postPr_create'])
    open().placeOrder(order)
    page.closed = true
    await settled()
    expect(words()).toEqual(['postPr_create'])
  })

  it('isn\'t held up by another service\'s lost request', async () => {
    replies = ['lost', made]
    await place()
    const road = await place(open({ kind: 'supply' }))
    expect([words().includes(question), numberOf(road.payOrderParParam)]).toEqual([false, 'V1'])
  })

  it.each<[agrees: boolean, changed: object, price: string, paid: string[]]>([
    [true, { pay_price: 500 }, '¥500+20积分', ['postPr_pay']], [false, { pay_price: 500 }, '¥500+20积分', []],
    [false, { point: 200 }, '¥30+200积分', []],
  ])('comes back dearer than was shown, and is paid if the user agrees: %s, %j', async (agrees, changed, price, paid) => {
    replies = [{ ...made, point: 20, ...changed }]
    answers = [agrees]
    const road = open({ points: ({ point }) => point })
    road.placeOrder({ ...order, amount: 30, points: 20 })
    road.payConfirm(3)
    await payFromBalance(road)
    expect(words()).toContain(`订单金额已变为${price}，是否继续支付?`)
    expect(words().filter(step => step === 'postPr_pay')).toEqual(paid)
    expect(road.locked).toBe(false)
  })

  it.each(['before', 'after'])('was quoted for points alone, but costs money: its price came %s the password was entered', async moment => {
    replies = [{ ...made, point: 20 }]
    const road = open({ points: ({ point }) => point })
    road.placeOrder({ ...order, amount: '0.00', points: 20, payment: { payType: 4, endpoint: 'postTo_apiHandlePay' } })
    expect(road.inputPassword).toBe(true)
    if (moment === 'after') road.pwdConfirm('123456')
    await settled()
    expect([road.choosePayType, road.amount]).toEqual([true, 30])
    await payFromBalance(road)
    expect(words()).toEqual(['postPr_create', 'postPr_pay', '支付成功'])
    expect(steps[1]![1]).toMatchObject({ pay_type: 3 })
  })

  it('is placed anew after a final refusal of its payment if no endpoint reads it', async () => {
    replies = [made, { code: 500, msg: '订单已关闭', data: { errMsg: '订单已关闭' } }]
    const road = await place(open({ stateOf: undefined }))
    await payFromBalance(road)
    replies = [{ ...made, order_no: 'V2' }]
    await place(road)
    expect([words().filter(step => step === 'postPr_create').length, numberOf(road.payOrderParParam)]).toEqual([2, 'V2'])
  })

  it.each([[true, 'V2'], [false, 'V1']])('may have lapsed if its payment is refused and no endpoint reads it: the next tap asks, and goes on: %s', async (renews, number) => {
    replies = [made, { code: 400, msg: '订单状态已变更', data: null }]
    const road = await place(open({ stateOf: undefined }))
    await payFromBalance(road)
    answers = [false]
    await road.close('sheet')
    replies = [{ ...made, order_no: 'V2' }]
    answers = [renews]
    await place(road)
    expect([words().includes('上一笔订单：订单状态已变更'), numberOf(road.payOrderParParam), road.state]).toEqual([true, number, 'choosing'])
  })

  it('that came back dearer is asked about at each tap if no sheet shows its price', async () => {
    replies = [{ ...made, pay_price: 500 }]
    const road = open({ payType: 3 })
    for (const tap of [1, 2]) {
      answers = [false]
      road.placeOrder({ ...order, amount: 30 })
      await settled()
      road.pwdConfirm('123456')
      await settled()
      expect(words().filter(step => step === '订单金额已变为¥500，是否继续支付?')).toHaveLength(tap)
      replies = ['payable']
    }
    expect(words()).not.toContain('postPr_pay')
  })

  it.each<[string, NewOrder, reads: unknown[], string[]]>([
    ['pays the same order again', order, ['payable'], ['postEx_detail']],
    ['pays the same order again if the list lacks it', order, ['unknown'], ['postEx_detail']],
    ['places the order anew if it was cancelled meanwhile', order, ['closed'], ['postEx_detail', 'postPr_create']],
    ['places another order if the form has changed', { ...order, fields: { address_id: 2 } }, [], ['postPr_create']],
    ['places another order if the page shows another price', { ...order, sum: 31 }, [], ['postPr_create']],
    ['places the order anew if it has failed', order, ['ended'], ['postEx_detail', 'postPr_create']],
  ])('after the user gave up, the next tap %s', async (_, next, reads, sent) => {
    replies = [made]
    answers = [false]
    const road = await place()
    await road.close('sheet')
    expect(road.locked).toBe(false)
    steps.length = 0
    replies = [...reads, { order_no: 'V2', pay_price: 30 }]
    await place(road, next)
    expect([words(), road.choosePayType]).toEqual([sent, true])
  })
})

describe('an existing order', () => {
  const due = { order_sn: 'E1', pay_price: '9.90' }
  const open = (result = vi.fn()) => Object.assign(usePaymentRoad({ endpoint: 'postEx_pay', kind: 'express', ...readable, result }), { result })

  it('is read first, and not paid again', async () => {
    replies = ['paid']
    const road = open()
    road.payOrder(due)
    expect(road.choosePayType).toBe(true)
    await settled()
    expect([words(), road.choosePayType, road.result.mock.calls]).toEqual([['postEx_detail', '支付成功'], false, [[1, due]]])
  })

  it.each<OrderState>(['closed', 'ended'])('that is %s is not paid, and its page hears of it', async state => {
    replies = [state]
    const road = open()
    road.payOrder(due)
    await settled()
    expect([words(), road.state, road.result.mock.calls]).toEqual([['postEx_detail', '订单已关闭，无法支付'], 'idle', [[2, due]]])
  })

  it.each<[string, OrderState, string[]]>([
    ['was paid on the page above', 'paid', ['支付成功']], ['is still unpaid', 'payable', ['postEx_pay', '支付成功']],
  ])('is read again when its keypad comes back into view: it %s', async (_, state, expected) => {
    replies = ['payable']
    const road = open()
    road.payOrder(due)
    road.payConfirm(3)
    await settled()
    steps.length = 0
    replies = [state]
    page.show()
    road.pwdConfirm('123456')
    await settled()
    expect([words(), road.result.mock.calls]).toEqual([['postEx_detail', ...expected], [[1, due]]])
  })

  it.each<[string, msg: string, state: unknown, own: Partial<PaymentSettings>, next: string]>([
    ['another way to pay it', '余额不足', 'payable', {}, 'choosing'],
    ['another way to pay it, though it can\'t be read', '余额不足', 'lost', {}, 'choosing'],
    ['another password', '交易密码不正确', 'unknown', {}, 'password'],
    ['another password, though there is no other way to pay', '交易密码不正确', 'payable', { payType: 3 }, 'password'],
    ['nothing if there is no other way to pay', '余额不足', 'payable', { payType: 3 }, 'idle'],
    ['nothing if it was closed', '订单状态已变更', 'closed', {}, 'idle'],
    ['nothing if it has failed', '订单状态已变更', 'ended', {}, 'idle'],
  ])('takes after a refusal %s', async (_, msg, state, own, next) => {
    replies = ['payable', { code: 400, msg, data: null }, state]
    const road = open()
    road.payOrder(due, own)
    await payFromBalance(road)
    expect([words().at(-1), road.state, road.result.mock.calls]).toEqual([msg, next, next === 'idle' ? [[2, due]] : []])
  })

  it.each<[string, ms: number, reads: unknown, string[]]>([
    ['is paid by now', 1000, 'paid', ['postEx_detail', '支付成功']],
    ['may still be in work', 59_000, 'payable', ['postEx_detail', question]],
    ['was never paid', 61_000, 'payable', ['postEx_detail']],
    ['has failed, but its money may not be back', 61_000, 'ended', ['postEx_detail', question]],
  ])('whose payment from the balance got lost is read at the next tap: it %s', async (_, ms, state, expected) => {
    replies = ['payable', 'lost', 'lost']
    const road = open()
    await payFromBalance(road, due)
    expect(words().at(-1)).toBe(unknown)
    await moveClock(ms)
    steps.length = 0
    replies = [state, state]
    road.payOrder(due)
    await settled()
    expect(words()).toEqual(expected)
  })

  it.each<[string, report: string, state: OrderState, told: string, next: OrderState, asks: boolean]>([
    ['cancelled', 'fail cancel', 'payable', '支付失败或者取消支付', 'payable', false],
    ['cancelled, and can\'t be read', 'fail cancel', 'unknown', '支付失败或者取消支付', 'unknown', false],
    ['cancelled, but paid', 'fail cancel', 'paid', '支付成功', 'paid', false],
    ['failed', 'fail', 'payable', '支付失败或者取消支付', 'payable', false],
    ['failed, but paid', 'fail', 'paid', '支付成功', 'paid', false],
    ['failed, and can\'t be read', 'fail', 'unknown', '支付失败或者取消支付', 'unknown', true],
    ['still being processed', 'processing', 'payable', '暂时无法确认支付结果', 'payable', true],
    ['still being processed, but booked', 'processing', 'paid', '支付成功', 'paid', false],
  ])('whose payment in an app is %s', async (_, report, state, told, next, asks) => {
    paysInApp = Promise.resolve({ errMsg: `requestPayment:${report}` })
    replies = ['payable', true, state]
    const road = open()
    road.payOrder(due)
    road.payConfirm(1)
    await settled()
    expect([words().at(-1), road.state]).toEqual([told, 'idle'])
    replies = [next, next]
    road.payOrder(due)
    await settled()
    expect(words().includes(question)).toBe(asks)
  })
})

describe('an order that was left to a payment app', () => {
  const settings: PaymentSettings = { endpoint: 'postEx_pay', kind: 'express', ...readable, result() {} }
  const next: NewOrder = { endpoint: 'postEx_create', fields: {}, order: (order: PayOrder) => order }

  it.each<[string, state: OrderState, ms: number, string]>([
    ['that is paid is asked about', 'paid', 0, '上一笔已支付'],
    ['that was closed is not asked about', 'closed', 0, 'postEx_create'],
    ['that still reads unpaid is asked about, as the app\'s notice may be late', 'payable', 59_000, question],
    ['that reads unpaid a minute later is not asked about', 'payable', 61_000, 'postEx_create'],
  ])('%s before another one', async (_, state, ms, told) => {
    paysInApp = new Promise(() => {})
    replies = ['payable']
    const road = usePaymentRoad(settings)
    road.payOrder({ order_sn: 'E1', pay_price: 9 })
    road.payConfirm(7)
    await settled()
    await moveClock(300_000) // The user takes their time in the app.
    phone.comeBack()
    await moveClock(ms)
    steps.length = 0
    replies = [state, { order_sn: 'E2', pay_price: 9 }]
    usePaymentRoad(settings).placeOrder(next)
    await settled()
    expect(words()).toEqual(['postEx_detail', told])
  })

  it('is paid again without a question', async () => {
    replies = ['payable', 'payable', 'payable']
    const road = usePaymentRoad(settings)
    for (const _ of ['first', 'second']) {
      road.payOrder({ order_sn: 'E1', pay_price: 9 })
      await settled()
      expect(road.choosePayType).toBe(true)
      road.payConfirm(7)
      await settled()
    }
    expect(words()).not.toContain(question)
  })

  it('doesn\'t open the app once the user has left the page', async () => {
    replies = ['payable']
    const road = usePaymentRoad(settings)
    road.payOrder({ order_sn: 'E1', pay_price: 9 })
    await settled()
    road.payConfirm(7)
    page.closed = true
    await settled()
    expect([words(), kept.size]).toEqual([['postEx_detail'], 0])
  })
})

describe('a payment app whose notice is late', () => {
  const settings: PaymentSettings = { endpoint: 'postEx_pay', kind: 'express', ...readable, result() {} }
  const order = { order_sn: 'E1', pay_price: 9 }
  const reported = '这笔订单已支付，状态稍后更新'

  /** Pays in an app, which reports its success unless it is a mini program. */
  async function payInApp(type: 1 | 7, own: Partial<PaymentSettings> = {}) {
    paysInApp = Promise.resolve({ errMsg: 'requestPayment:ok' })
    replies = ['payable']
    const road = usePaymentRoad({ ...settings, ...own })
    road.payOrder(order)
    road.payConfirm(type)
    await settled()
    phone.comeBack()
    steps.length = 0
    renewals.mockClear()
    return road
  }

  it.each([[1000, ['payable', 'paid']], [10_000, ['payable', 'payable', 'payable', 'payable', 'paid']]])(
    'is believed after %i ms, without a report from the mini program', async (ms, states) => {
      const road = await payInApp(7)
      replies = states
      page.show()
      await moveClock(ms - 1)
      expect([words().includes('支付成功'), road.locked]).toEqual([false, false])
      await moveClock(1)
      expect([words().at(-1), kept.size]).toEqual(['支付成功', 0])
    })

  it.each<[string, Partial<PaymentSettings>, string[]]>([
    ['reads it once', {}, ['postEx_detail']], ['leaves it if no endpoint reads it', { stateOf: undefined }, []],
  ])('is given up after ten seconds: a page that shows again with an unpaid order %s', async (_, own, reads) => {
    await payInApp(7, own)
    replies = Array(9).fill('payable')
    page.show()
    await moveClock(11_000)
    steps.length = 0
    page.show()
    await moveClock(11_000)
    expect(words()).toEqual(reads)
  })

  it.each<[OrderState[], Partial<PaymentSettings>, top: number, opened: number]>([
    [['paid'], {}, 0, 1], [['payable', 'paid'], {}, 0, 0], [['payable', 'paid'], { onHandedOver() {} }, 0, 1],
    [['payable', 'paid'], { onHandedOver() {} }, -1, 0],
  ])('opens the result only above the page right below, if it isn\'t late or the page has closed itself: %j, %o, %i', async (states, own, top, opened) => {
    await payInApp(7, { result: () => ({ after: 0, to: '/result' }), ...own })
    replies = states
    page.show()
    page.shown = false
    page.closed = true
    topPage = top
    await moveClock(2000)
    expect(['支付成功', '/result'].map(text => words().filter(word => word === text).length)).toEqual([1, opened])
  })

  it('is asked about before the same order is paid again; nothing waits after that', async () => {
    const road = await payInApp(7)
    replies = ['payable']
    answers = [false]
    await payFromBalance(road, order)
    expect(words()).toEqual(['postEx_detail', question, 'postEx_pay', '支付成功'])
  })

  it.each(['on its own page', 'on another page'])('is asked about %s until it arrives', async where => {
    const first = await payInApp(7)
    if (where === 'on its own page') page.show()
    const road = where === 'on its own page' ? first : usePaymentRoad(settings)
    replies = ['payable', 'payable', 'paid']
    leaveOpen()
    road.payOrder(order)
    await settled()
    expect([words(), road.state]).toEqual([['postEx_detail', question], 'preparing'])
    await moveClock(1000)
    await settled()
    expect([words().filter(step => step === '支付成功').length, road.state, kept.size]).toEqual([1, 'idle', 0])
  })

  it.each<[string, 1 | 7, string]>([['has reported it', 1, reported], ['reports nothing', 7, question]])(
    'was opened on another page, and %s: the keypad that is still open on this one asks, too', async (_, type, told) => {
      replies = ['payable']
      const below = usePaymentRoad(settings)
      const showBelow = page.show
      below.payOrder(order)
      below.payConfirm(3)
      await settled()
      await payInApp(type)
      replies = ['payable']
      showBelow()
      below.pwdConfirm('123456')
      await settled()
      expect([words(), below.state]).toEqual([['postEx_detail', told], 'idle'])
    })

  it.each<[string, ms: number, closes: boolean, string[]]>([
    ['that was closed meanwhile', 0, true, []], ['that was opened later', 12_000, false, ['postEx_pay', '支付成功']],
  ])('is not asked about by a keypad %s, when its page shows again', async (_, ms, closes, sent) => {
    if (ms) await payInApp(7)
    await moveClock(ms)
    const road = usePaymentRoad({ ...settings, closesSilently: ['keypad'] })
    const show = page.show
    replies = ['payable']
    road.payOrder(order)
    await settled()
    road.payConfirm(3)
    await settled()
    if (!ms) await payInApp(7)
    steps.length = 0
    replies = ['unknown']
    show()
    if (closes) await road.close('keypad')
    road.pwdConfirm('123456')
    await settled()
    expect(words()).toEqual(['postEx_detail', ...sent])
  })

  it('has reported the payment: that is told until the record agrees, and the pages renew themselves then', async () => {
    const road = await payInApp(1)
    replies = ['payable']
    road.payOrder(order)
    await settled()
    expect(words()).toEqual(['postEx_detail', reported])
    replies = ['payable', 'paid']
    await moveClock(1000)
    expect([renewals.mock.calls.length, kept.size]).toEqual([1, 0])
  })

  it.each<[string, 1 | 7, OrderState[]]>([
    ['has reported the payment', 1, ['payable']], ['has reported nothing, but the order is paid', 7, ['payable', 'paid']],
  ])('%s: other orders need no question', async (_, type, states) => {
    const road = await payInApp(type)
    replies = [...states]
    await payFromBalance(road, { order_sn: 'E2', pay_price: 9 })
    expect(words()).toEqual([...states.map(() => 'postEx_detail'), 'postEx_pay', '支付成功'])
  })

  it('reports the payment only after the user has tapped to pay again: that ends the second attempt', async () => {
    let tell = (_answer: { errMsg: string }) => {}
    const road = usePaymentRoad(settings)
    paysInApp = new Promise(resolve => void (tell = resolve))
    replies = ['payable', true, 'payable', 'payable']
    road.payOrder(order)
    road.payConfirm(1)
    await settled()
    phone.comeBack()
    page.show()
    await moveClock(300)
    leaveOpen()
    road.payOrder(order)
    await settled()
    expect(words().at(-1)).toBe(question)
    tell({ errMsg: 'requestPayment:ok' })
    await settled()
    expect([words().filter(step => step === '支付成功').length, road.state]).toEqual([1, 'idle'])
  })

  it.each([[540_000, true], [660_000, false]])('leaves a question for some minutes if no endpoint reads the order: after %i ms', async (ms, asks) => {
    const road = await payInApp(7, { stateOf: undefined })
    page.show()
    await moveClock(ms)
    expect([words(), renewals.mock.calls.length]).toEqual([[], 5])
    road.payOrder(order)
    await settled()
    expect(words()).toEqual(asks ? [question] : [])
  })
})

it('pays the order that was refused before, after a payment app that reported nothing', async () => {
  const order: NewOrder = { endpoint: 'postMa_EnvelopePlaceOrder', fields: {}, order: (order: PayOrder) => order }
  const road = usePaymentRoad({ endpoint: 'postMa_EnvelopeHandlePay', kind: 'redMapEnvelope', page: '', result() {} })
  replies = [{ order_no: 'V1', pay_price: 30 }, { code: 400, msg: '余额不足', data: null }]
  road.placeOrder(order)
  await payFromBalance(road)
  road.payConfirm(7)
  await settled()
  answers = [false]
  road.placeOrder(order)
  await settled()
  expect([words().at(-1), road.choosePayType, numberOf(road.payOrderParParam)]).toEqual([question, true, 'V1'])
})

it('shows the success of the mini program also if the user has given up before, and been to the list of orders', async () => {
  const order: NewOrder = { endpoint: 'postPr_create', fields: {}, order: (order: PayOrder) => order, amount: 30 }
  const road = usePaymentRoad({ endpoint: 'postPr_pay', kind: 'privilege', ...readable, result() {} })
  replies = [{ order_no: 'V1', pay_price: 30 }]
  road.placeOrder(order)
  await settled()
  answers = [false]
  await road.close('sheet')
  road.openList()
  replies = ['payable']
  road.placeOrder(order)
  road.payConfirm(7)
  await settled()
  phone.comeBack()
  replies = ['paid']
  page.show()
  await moveClock(300)
  expect(words()).toContain('支付成功')
})

it('keeps the note of a lost payment when the page below shows again, whose own order was left unpaid in the mini program', async () => {
  const settings: PaymentSettings = { endpoint: 'postEx_pay', kind: 'express', ...readable, result() {} }
  replies = ['payable']
  const below = usePaymentRoad(settings)
  const showBelow = page.show
  below.payOrder({ order_sn: 'E1', pay_price: 9 })
  below.payConfirm(7)
  await settled()
  replies = ['payable', 'payable', 'lost', 'unknown', 'paid']
  await payFromBalance(usePaymentRoad(settings), { order_sn: 'E2', pay_price: 9 })
  steps.length = 0
  showBelow()
  await moveClock(300)
  expect(words()).toEqual(['postEx_detail', '支付成功'])
  expect(Object.values(kept.get('sent') as object)).toMatchObject([{ order: { order_sn: 'E2' } }])
})

it.each<[string, holds: string[], state: OrderState | 'none', asks: boolean]>([
  ['holds points', ['', '200积分'], 'payable', true],
  ['held points until it was cancelled', ['200积分'], 'closed', false],
  ['holds nothing', [''], 'none', false],
])('tells before a changed order whether the unpaid one %s', async (_, holds, state, asks) => {
  const order: NewOrder = { endpoint: 'postPr_create', fields: {}, order: (order: PayOrder) => order, amount: 30, holds }
  const road = usePaymentRoad({ endpoint: 'postPr_pay', kind: 'privilege', ...readable, result() {} })
  replies = [{ order_no: 'V1', pay_price: 30 }]
  road.placeOrder(order)
  await settled()
  answers = [false, true]
  await road.close('sheet')
  steps.length = 0
  replies = [...state === 'none' ? [] : [state], { order_no: 'V2', pay_price: 30 }]
  road.placeOrder({ ...order, fields: { remarks: '放门口' } })
  await settled()
  expect(words()).toEqual([
    ...state === 'none' ? [] : ['postEx_detail'], ...asks ? ['上一笔订单还未支付', '/orders'] : ['postPr_create'],
  ])
})

it.each<[string, closes: boolean, top: number, shown: unknown[][]]>([
  ['in place of its page', false, 1, [['/result', 4]]], ['after its page closed', true, 0, [['/result']]],
  ['not above a page that was opened since', true, 2, []],
])('shows the result %s', async (how, closes, top, shown) => {
  const result = () => {
    topPage = top
    if (closes) {
      page.shown = false
      page.closed = true
    }
    return { after: 0, to: '/result' }
  }
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', page: '', result })
  await payFromBalance(road, { order_no: how, amount: '9.90' })
  await moveClock(0)
  expect(steps.slice(2)).toEqual(shown)
})

it.each([['success late', 1], ['nothing', 2]])('leaves a form once after a payment app that reports %s', async (_, result) => {
  let tell = (_answer: { errMsg: string }) => {}
  paysInApp = new Promise(resolve => void (tell = resolve))
  const road = usePaymentRoad({
    endpoint: 'postEx_pay', kind: 'express', ...readable, leavesAfterApp: true, result: result => ({ after: 20, to: `/orders/${result}` }),
  })
  replies = ['payable', true, 'payable']
  road.payOrder({ order_sn: `F${result}`, pay_price: '9.90' })
  road.payConfirm(2)
  await settled()
  expect(road.locked).toBe(true)
  page.show()
  if (result === 1) tell({ errMsg: 'requestPayment:ok' })
  const left = () => steps.filter(([to]) => String(to).startsWith('/orders'))
  await moveClock(1000)
  expect(left()).toEqual([[`/orders/${result}`, 4]])
})
