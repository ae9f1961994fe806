import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ReplyEnvelope } from '@/api'
import type { PayType } from './payment'
import { keepLedgers, type Ledger, type LedgerRecord } from './ledgers'
import { usePaymentRoad, type NewOrder, type PaymentSettings, type PayOrder } from './paymentRoad'

/** Everything the payment emits: requests, the mini program's path, navigations and messages. */
const steps: unknown[][] = []
/** The queued responses, one per request. Bare data is a success; 'lost' is no response. */
let replies: unknown[] = []
/** The user's queued answers to dialogs. */
let answers: boolean[] = []
const kept = new Map<string, unknown>()
/** Resolves when the phone has stored the journal. */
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
vi.mock('@/stack/occupied', () => ({ isOccupied: () => false }))
vi.mock('@/stack/stack', () => ({ topPage: () => ({}) }))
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

/** The ledger of these tests' orders. */
const ledger: Ledger = { newest: () => ({ endpoint: 'postPr_list', answer: (held: LedgerRecord[]) => held }), page: '/orders' }
const unpaid: Ledger = { ...ledger, isPaid: () => ({ endpoint: 'postEx_detail', answer: () => false }) }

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
    { endpoint: 'postRe_recharge', kind: 'recharge', numberOf: ({ recharge_no }: { recharge_no: string }) => recharge_no, isPaid: undefined,
      request: ({ amount }, source_type) => ({ amount, source_type }) },
    { amount: '100' }, 7, [['postPr_list', undefined], ['postRe_recharge', { amount: '100', source_type: 7 }], ['?payParam=R1/recharge/100/0/0']]],
]

it.each(hosts)('pays %s', async (_, own, order, type, expected) => {
  replies = own.numberOf ? [[], { recharge_no: 'R1' }] : [true]
  const result = vi.fn()
  const onHandedOver = vi.fn()
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', ...unpaid, result, onHandedOver, ...own })
  road.payOrder(order)
  expect(road.choosePayType).toBe(!own.payType)
  road.payConfirm(type)
  expect(road.inputPassword).toBe(type === 3 || type === 4)
  road.pwdConfirm('123456')
  await settled()
  expect(steps).toEqual(expected)
  expect(result.mock.calls).toEqual(type === 3 || type === 4 ? [[1, order]] : [])
  expect(onHandedOver.mock.calls).toEqual(type === 3 || type === 4 ? [] : [[type]])
  expect(road.locked).toBe(false)
})

describe('an order made by the tap that pays it', () => {
  const older = { number: 'V0', due: { order_no: 'V0', pay_price: 30 } }
  const made = { number: 'V1', due: { order_no: 'V1', pay_price: 30 } }
  const dearer = { number: 'V2', due: { order_no: 'V2', pay_price: 500 } }
  const unknown = '网络状态不好~暂时无法确认结果'
  const order: NewOrder = { endpoint: 'postPr_create', fields: {}, order: (order: PayOrder) => order }
  const open = (own: Partial<PaymentSettings> = {}) => usePaymentRoad({ endpoint: 'postPr_pay', kind: 'privilege', ...ledger, result() {}, ...own })
  const refusal: ReplyEnvelope = { code: 400, msg: '请勿重复提交订单', data: null }
  const asked = () => steps.map(([step]) => step)

  it('needs a trading password if the page requires one, and takes its amount from the response', async () => {
    const road = open({ needsPassword: true })
    road.tradingPwdBtn = false
    answers = [true]
    road.placeOrder(order)
    await settled()
    expect(asked()).toEqual(['您还未设置支付密码,是否前去设置?', '/pages/set/setPwd?type=2'])
    page.show() // The backend hasn't reported the new password yet.
    replies = [[], made.due]
    road.placeOrder(order)
    expect([road.choosePayType, road.locked]).toEqual([false, true])
    await settled()
    expect([road.choosePayType, road.amount]).toEqual([true, 30])
  })

  it.each<[string, unknown[], string[], boolean]>([
    ['was refused because the phone had repeated the request', [[older], refusal, [made, older]], [], true],
    ['was really refused while a similar order is unpaid', [[older], refusal, [older]], [refusal.msg], false],
    ['got lost', [[older], 'lost', [made, older]], [], true],
  ])('is looked up if its request %s', async (_, given, words, there) => {
    replies = given
    const road = open()
    road.placeOrder(order)
    await settled()
    expect(asked()).toEqual(['postPr_list', 'postPr_create', 'postPr_list', ...words])
    expect([road.choosePayType, road.orderNumber]).toEqual([there, there ? 'V1' : ''])
    expect(kept.size).toBe(0)
  })

  it.each([null, { pay_price: 30 }])('is looked up at the next tap if its response has no order number: %j', async data => {
    replies = [[older], { code: 200, msg: '', data }, [made, older]]
    const road = open()
    road.placeOrder(order)
    await settled()
    expect([asked().at(-1), road.state]).toEqual(['下单出现异常', 'idle'])
    road.placeOrder(order)
    await settled()
    expect([asked().filter(step => step === 'postPr_create').length, road.orderNumber]).toEqual([1, 'V1'])
  })

  it('isn\'t sent if the user leaves the page first', async () => {
    replies = [[older]]
    open().placeOrder(order)
    page.closed = true
    await settled()
    expect(asked()).toEqual(['postPr_list'])
  })

  it('is sent only when the phone has stored its entry', async () => {
    let finish = () => {}
    written = new Promise(resolve => (finish = resolve))
    replies = [[older], made.due]
    open().placeOrder(order)
    await settled()
    expect(asked()).toEqual(['postPr_list'])
    finish()
    await settled()
    expect(asked()).toEqual(['postPr_list', 'postPr_create'])
  })

  it('stays unknown permanently if the list could not be read beforehand', async () => {
    replies = ['lost', 'lost']
    const road = open()
    road.placeOrder(order)
    await settled()
    moveClock(86_400_000)
    replies = [[older]]
    road.placeOrder(order)
    await settled()
    expect(asked()).toEqual(['postPr_list', 'postPr_create', unknown, '上一笔订单可能已提交'])
  })

  it.each<[string, () => void, LedgerRecord[], boolean]>([
    ['nothing is new after 59 s', () => moveClock(59_000), [older], true],
    ['nothing is new after 61 s', () => moveClock(61_000), [older], false],
    ['only the phone\'s clock was set ahead', () => vi.setSystemTime(Date.now() + 3_600_000), [older], true],
    ['an order of another sum is new', () => moveClock(61_000), [dearer, older], false],
    ['other orders fill the first page', () => moveClock(61_000), [dearer], true],
  ])('after a lost response, warns on the next tap only while the outcome is unknown: %s', async (_, wait, list, asks) => {
    replies = [[older], 'lost', [older]]
    open().placeOrder({ ...order, sum: 30 })
    await settled()
    wait()
    replies = [list, list, made.due]
    open().placeOrder({ ...order, sum: 30 })
    await settled()
    expect(asked().slice(4)).toEqual(asks ? ['postPr_list', '上一笔订单可能已提交'] : ['postPr_list', 'postPr_list', 'postPr_create'])
  })

  it.each([[true, [{ order_no: 'V2', pay_price: 500, pay_type: 3, source: '', password: '123456' }]], [false, []]])(
    'comes back dearer than was confirmed, and is paid if the user agrees: %s', async (agrees, paid) => {
      replies = [[], dearer.due]
      answers = [agrees]
      const road = open(unpaid)
      road.placeOrder({ ...order, amount: 30 })
      road.payConfirm(3)
      road.pwdConfirm('123456')
      await settled()
      expect(asked()).toContain('订单金额已变为¥500，是否继续支付?')
      expect(steps.filter(([step]) => step === 'postPr_pay').map(([, fields]) => fields)).toEqual(paid)
      expect(road.locked).toBe(false)
    })

  it('doesn\'t block other services, and is reported once it is found', async () => {
    keepLedgers(async () => ({ privilege: async () => ({ ...ledger, newest: () => ({ endpoint: 'postEx_list', answer: () => [made, older] }) }) }))
    replies = [[older], 'lost', 'lost']
    open().placeOrder(order)
    await settled()
    replies = [[], [], []]
    answers = [false]
    const other = open({ kind: 'supply' })
    other.placeOrder({ ...order, order: () => ({ order_no: 'S1' }), amount: 5 })
    expect(other.choosePayType).toBe(true)
    await settled()
    expect(asked()).toContain('上一笔订单已提交，尚未支付')
    expect([other.orderNumber, kept.size]).toEqual(['S1', 0])
  })

  it('is reused after a lost response if the same order is placed again on its page', async () => {
    replies = [[older], 'lost', 'lost']
    const road = open()
    road.placeOrder(order)
    await settled()
    replies = [[made, older]]
    road.placeOrder(order)
    await settled()
    expect(asked().filter(step => step === 'postPr_create')).toHaveLength(1)
    expect(road.orderNumber).toBe('V1')
  })
})

it.each([
  ['paid by a request that the phone had repeated', true, ['支付成功'], false],
  ['not paid', false, ['交易密码错误'], true],
])('looks up the order after a refused payment: %s', async (_, isPaid, words, again) => {
  replies = [{ code: 400, msg: '交易密码错误', data: null }, isPaid]
  const result = vi.fn()
  const road = usePaymentRoad({
    ...ledger, endpoint: 'postSh_handlePay', kind: 'shop', result, isPaid: () => ({ endpoint: 'postOr_orderListNew', answer: (paid: boolean) => paid }),
  })
  road.payOrder({ order_no: words[0], amount: '9.90' })
  road.payConfirm(3)
  road.pwdConfirm('111111')
  await settled()
  expect(steps.slice(2)).toEqual([words])
  expect([road.inputPassword, result.mock.calls.length]).toEqual([again, again ? 0 : 1])
})

it.each([['in place of its page', false, [4]], ['after its page closed', true, []]])('shows the result %s', async (how, closes, mode) => {
  const result = () => {
    if (closes) {
      page.shown = false
      page.closed = true
    }
    return { after: 0, to: '/result' }
  }
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', ...unpaid, result })
  road.payOrder({ order_no: how, amount: '9.90' })
  road.payConfirm(3)
  road.pwdConfirm('123456')
  await vi.waitFor(() => expect(steps.slice(2)).toEqual([['/result', ...mode]]))
})

it('doesn\'t pay an order twice, from the same page or the one before it', async () => {
  const result = vi.fn()
  const open = () => usePaymentRoad({
    ...ledger, endpoint: 'postEx_pay', kind: 'express', result, isPaid: () => ({ endpoint: 'postEx_detail', answer: paid => paid }),
  })
  const [before, road] = [open(), open()]
  before.payOrder({ order_sn: 'E1', pay_price: '9.90' })
  for (const [index, next] of [road, road, before].entries()) {
    const times = index + 1
    next.payOrder({ order_sn: 'E1', pay_price: '9.90' })
    next.payConfirm(3)
    next.pwdConfirm('123456')
    await settled()
    expect(result.mock.calls.map(([how]) => how)).toEqual(Array(times).fill(1))
  }
  expect(steps.map(([step]) => step)).toEqual(['postEx_pay', '支付成功', 'postEx_detail', '支付成功', 'postEx_detail', '支付成功'])
})

it.each([['success late', 1], ['nothing', 2]])('leaves a form once after a payment app that reports %s', async (_, result) => {
  let tell = (_answer: { errMsg: string }) => {}
  paysInApp = new Promise(resolve => void (tell = resolve))
  const road = usePaymentRoad({
    endpoint: 'postEx_pay', kind: 'express', ...unpaid, leavesAfterApp: true, result: result => ({ after: 20, to: `/orders/${result}` }),
  })
  road.payOrder({ order_sn: `F${result}`, pay_price: '9.90' })
  road.payConfirm(2)
  await settled()
  expect(road.locked).toBe(true)
  page.show()
  if (result === 1) tell({ errMsg: 'requestPayment:ok' })
  const left = () => steps.filter(([to]) => String(to).startsWith('/orders'))
  await vi.waitFor(() => expect(left()).toEqual([[`/orders/${result}`, 4]]), 3000)
})
