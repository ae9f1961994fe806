import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { PayType } from './payment'
import { usePaymentRoad, type NewOrder, type PaymentSettings, type PayOrder } from './paymentRoad'

/** Everything the payment emits: requests, the mini program's path, navigations and messages. */
const steps: unknown[][] = []
/** The queued responses, one per request. Bare data is a success; 'lost' is no response. */
let replies: unknown[] = []
/** The user's queued answers to dialogs. */
let answers: boolean[] = []
const kept = new Map<string, unknown>()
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
    async insist(request: () => Promise<unknown> & { ended: Promise<string> }) {
      const call = request()
      return await call.ended === 'reply' ? call : undefined
    },
  }
})
const page = { shown: true, closed: false, questions: { value: [] }, show: () => {} }
vi.mock('@/stack/page', () => ({
  usePage: () => page, onPageBack: vi.fn(),
  onPageShow: (hook: () => void) => void (page.show = hook),
}))
vi.mock('@/phone/storage', () => ({ storage: {
  get: (key: string) => (key === 'huiWc' ? { wx_mp_original_id: 'gh_1' } : kept.get(key) ?? null),
  set: (key: string, value: unknown) => void kept.set(key, value), remove: (key: string) => void kept.delete(key),
  written: () => written,
} }))
vi.mock('@/stack/stack', () => ({ topPage: () => ({}) }))
vi.mock('@/common/session', async original => ({ ...await original<object>(), isLogin: () => true }))
vi.mock('@/phone/payment', () => ({ payment: { pay: () => paysInApp } }))
vi.mock('@/common/weChat', () => ({ AppOpenWx: ({ path }: { path: string }) => steps.push([path]) }))
vi.mock('@/common/navigation', () => ({ jumpTo: (...to: unknown[]) => steps.push(to), withQuery: (page: string, query: object) => [page, query] }))
vi.mock('@/common/feedback', async original => ({
  ...await original<object>(), showLoad: vi.fn(), hideLoad: vi.fn(),
  showToast: (text: string) => steps.push([text]),
  ask: (text: string, { title = text }: { title?: string }) => {
    steps.push([title])
    return Promise.resolve(answers.shift())
  },
}))

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'performance'] })
  steps.length = 0
  replies = []
  answers = []
  kept.clear()
  page.shown = true
  page.closed = false
})

const moveClock = (ms: number) => void vi.advanceTimersByTime(ms)

const settled = () => new Promise(done => setTimeout(done))

/** The order's own record, of which the response is whether it is paid. */
const readable: Pick<PaymentSettings, 'page' | 'isPaid'> = {
  page: '/orders', isPaid: () => ({ endpoint: 'postEx_detail', answer: (paid: boolean | null) => paid }),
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
    expect([words().includes(question), road.orderNumber, kept.size]).toEqual([asks, 'V1', 0])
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
    expect([words().includes(question), road.orderNumber]).toEqual([false, 'V1'])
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

  it('is placed anew after a final refusal of its payment if no endpoint reads it', async () => {
    replies = [made, { code: 500, msg: '订单已关闭', data: { errMsg: '订单已关闭' } }]
    const road = await place(open({ isPaid: undefined }))
    await payFromBalance(road)
    replies = [{ ...made, order_no: 'V2' }]
    await place(road)
    expect([words().filter(step => step === 'postPr_create').length, road.orderNumber]).toEqual([2, 'V2'])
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
      replies = [false]
    }
    expect(words()).not.toContain('postPr_pay')
  })

  it.each<[string, NewOrder, reads: unknown[], string[]]>([
    ['pays the same order again', order, [false], ['postEx_detail']],
    ['places the order anew if it was cancelled meanwhile', order, [null], ['postEx_detail', 'postPr_create']],
    ['places another order if the form has changed', { ...order, fields: { address_id: 2 } }, [], ['postPr_create']],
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
    replies = [true]
    const road = open()
    road.payOrder(due)
    expect(road.choosePayType).toBe(true)
    await settled()
    expect([words(), road.choosePayType, road.result.mock.calls]).toEqual([['postEx_detail', '支付成功'], false, [[1, due]]])
  })

  it.each<[string, paid: boolean, string[]]>([
    ['was paid on the page above', true, ['支付成功']], ['is still unpaid', false, ['postEx_pay', '支付成功']],
  ])('is read again when its keypad comes back into view: it %s', async (_, paid, expected) => {
    replies = [false]
    const road = open()
    road.payOrder(due)
    road.payConfirm(3)
    await settled()
    steps.length = 0
    replies = [paid]
    page.show()
    road.pwdConfirm('123456')
    await settled()
    expect([words(), road.result.mock.calls]).toEqual([['postEx_detail', ...expected], [[1, due]]])
  })

  it.each<[string, unknown, again: boolean]>([
    ['can still be paid', false, true], ['was cancelled', null, false], ['can\'t be read', 'lost', true],
  ])('that was refused can be tried again unless it was closed: it %s', async (_, state, again) => {
    replies = [false, { code: 400, msg: '订单状态已变更', data: null }, state]
    const road = open()
    await payFromBalance(road, due)
    expect([words().at(-1), road.inputPassword, road.result.mock.calls.length]).toEqual(['订单状态已变更', again, again ? 0 : 1])
  })

  it.each<[string, ms: number, reads: unknown, string[]]>([
    ['is paid by now', 1000, true, ['postEx_detail', '支付成功']],
    ['may still be in work', 59_000, false, ['postEx_detail', question]],
    ['was never paid', 61_000, false, ['postEx_detail', 'postEx_detail']],
  ])('whose payment from the balance got lost is read at the next tap: it %s', async (_, ms, state, expected) => {
    replies = [false, 'lost', 'lost']
    const road = open()
    await payFromBalance(road, due)
    expect(words().at(-1)).toBe(unknown)
    moveClock(ms)
    steps.length = 0
    replies = [state, state]
    road.payOrder(due)
    await settled()
    expect(words()).toEqual(expected)
  })

  it.each<[string, answer: string, reads: unknown[], told: string, asks: boolean]>([
    ['cancelled', 'requestPayment:fail cancel', [], '支付失败或者取消支付', false],
    ['still being processed', 'requestPayment:processing', [false], '暂时无法确认支付结果', true],
    ['still being processed, but booked', 'requestPayment:processing', [true], '支付成功', false],
  ])('whose payment in an app is %s is offered again, with a question only if the app doesn\'t know', async (_, errMsg, reads, told, asks) => {
    paysInApp = Promise.resolve({ errMsg })
    replies = [false, true, ...reads]
    const road = open()
    road.payOrder(due)
    road.payConfirm(1)
    await settled()
    expect([words().at(-1), road.state]).toEqual([told, 'idle'])
    replies = [false, false]
    road.payOrder(due)
    await settled()
    expect(words().includes(question)).toBe(asks)
  })
})

it.each([['paid', true, true], ['still unpaid', false, false], ['closed', null, false]])(
  'asks after a restart only if the order that was left to a payment app is paid: it is %s', async (_, state, asks) => {
    const settings: PaymentSettings = { endpoint: 'postEx_pay', kind: 'express', ...readable, result() {} }
    paysInApp = new Promise(() => {})
    replies = [false]
    const closed = usePaymentRoad(settings)
    closed.payOrder({ order_sn: 'E1', pay_price: 9 })
    closed.payConfirm(1)
    await settled()
    expect(kept.size).toBe(1)
    steps.length = 0
    replies = [state, { order_sn: 'E2', pay_price: 9 }]
    usePaymentRoad(settings).placeOrder({ endpoint: 'postEx_create', fields: {}, order: (order: PayOrder) => order })
    await settled()
    expect(words()).toEqual(['postEx_detail', asks ? '上一笔已支付' : 'postEx_create'])
  })

it('keeps the note of a lost payment when the page below shows again, whose own order was left unpaid in the mini program', async () => {
  const settings: PaymentSettings = { endpoint: 'postEx_pay', kind: 'express', ...readable, result() {} }
  replies = [false]
  const below = usePaymentRoad(settings)
  const showBelow = page.show
  below.payOrder({ order_sn: 'E1', pay_price: 9 })
  below.payConfirm(7)
  await settled()
  replies = [false]
  showBelow()
  await vi.waitFor(() => expect(kept.size).toBe(0))
  replies = [false, 'lost', 'lost', false]
  await payFromBalance(usePaymentRoad(settings), { order_sn: 'E2', pay_price: 9 })
  steps.length = 0
  showBelow()
  await vi.waitFor(() => expect(words()).toEqual(['postEx_detail']))
  await settled()
  expect(kept.size).toBe(1)
})

it.each([['in place of its page', false, [4]], ['after its page closed', true, []]])('shows the result %s', async (how, closes, mode) => {
  const result = () => {
    if (closes) {
      page.shown = false
      page.closed = true
    }
    return { after: 0, to: '/result' }
  }
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', page: '', result })
  await payFromBalance(road, { order_no: how, amount: '9.90' })
  await vi.waitFor(() => expect(steps.slice(2)).toEqual([['/result', ...mode]]))
})

it.each([['success late', 1], ['nothing', 2]])('leaves a form once after a payment app that reports %s', async (_, result) => {
  let tell = (_answer: { errMsg: string }) => {}
  paysInApp = new Promise(resolve => void (tell = resolve))
  const road = usePaymentRoad({
    endpoint: 'postEx_pay', kind: 'express', ...readable, leavesAfterApp: true, result: result => ({ after: 20, to: `/orders/${result}` }),
  })
  replies = [false, true, false]
  road.payOrder({ order_sn: `F${result}`, pay_price: '9.90' })
  road.payConfirm(2)
  await settled()
  expect(road.locked).toBe(true)
  page.show()
  if (result === 1) tell({ errMsg: 'requestPayment:ok' })
  const left = () => steps.filter(([to]) => String(to).startsWith('/orders'))
  await vi.waitFor(() => expect(left()).toEqual([[`/orders/${result}`, 4]]), 3000)
})
