import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ReplyEnvelope } from '@/api'
import type { PayType } from './payment'
import { usePaymentRoad, type NewOrder, type PaymentSettings, type PayOrder } from './paymentRoad'

/** What leaves the road: requests, the mini program's path, page changes, words. */
const steps: unknown[][] = []
/** What the backend answers, request by request; data alone is a success, 'lost' no answer at all. */
let replies: unknown[] = []
/** What the user answers to questions. */
let answers: boolean[] = []
const kept = new Map<string, unknown>()
/** What the payment app tells, whenever it does. */
let paysInApp = new Promise<{ errMsg: string }>(() => {})

vi.mock('@/api', () => {
  const post = (key: string, fields?: object) => {
    steps.push([key, fields])
    const next = replies.length ? replies.shift() : true
    const reply = typeof next === 'object' && next && 'code' in next ? next : { code: 200, msg: '', data: next }
    return Object.assign(next === 'lost' ? new Promise(() => {}) : Promise.resolve(reply), { ended: Promise.resolve(next === 'lost' ? 'failed' : 'reply') })
  }
  return { post, joined: () => new Promise(() => {}) }
})
const page = { shown: true, show: () => {}, close: () => {} }
vi.mock('@/stack/page', () => ({
  usePage: () => page, onPageBack: vi.fn(),
  onPageShow: (hook: () => void) => void (page.show = hook), onPageUnload: (hook: () => void) => void (page.close = hook),
}))
vi.mock('@/phone/storage', () => ({ storage: {
  get: (key: string) => (key === 'huiWc' ? { wx_mp_original_id: 'gh_1' } : kept.get(key) ?? null),
  set: (key: string, value: unknown) => void kept.set(key, value), remove: (key: string) => void kept.delete(key),
} }))
vi.mock('@/phone/payment', () => ({ payment: { pay: () => paysInApp } }))
vi.mock('@/common/weChat', () => ({ AppOpenWx: ({ path }: { path: string }) => steps.push([path]) }))
vi.mock('@/common/navigation', () => ({ jumpTo: (...to: unknown[]) => steps.push(to), withQuery: (page: string, query: object) => [page, query] }))
vi.mock('@/common/feedback', async original => ({
  ...await original<object>(), showLoad: vi.fn(), hideLoad: vi.fn(),
  showToast: (text: string) => steps.push([text]),
  ask: (text: string) => {
    steps.push([text])
    return Promise.resolve(answers.shift())
  },
}))

beforeEach(() => {
  steps.length = 0
  replies = []
  answers = []
  kept.clear()
  page.shown = true
})

const settled = () => new Promise(done => setTimeout(done))

const hosts: [string, Partial<PaymentSettings>, PayOrder, PayType, unknown[][]][] = [
  ['group buying in the mini program', { kind: 'shopTeam' }, { order_no: 'S1', trade_id: 'T1', amount: '9.90' }, 7,
    [['?payParam=S1/shopTeam/9.90/0/T1']]],
  ['money and points in the mini program', { kind: 'movie', points: order => order.point }, { order_id: 'M1', amount: 12, point: 300 }, 14,
    [['?payParam=M1/movie/12/300/0']]],
  ['what points have lowered already in the mini program', { kind: 'express', deducted: () => 200 }, { order_sn: 'E1', pay_price: '7.50' }, 7,
    [['?payParam=E1/express/7.50/200/0']]],
  ['fields of its own', { endpoint: 'postMo_mvOrderPay', request: ({ order_id }, pay_type) => ({ order_id, pay_type }) },
    { order_id: 7, amount: 45 }, 3, [['postMo_mvOrderPay', { order_id: 7, pay_type: 3, password: '123456' }], ['支付成功']]],
  ['points alone', { endpoint: 'postTo_apiHandlePay', payType: 4 }, { order_no: 'T2', amount: '0.00', total_points: 50 }, 4,
    [['postTo_apiHandlePay', { order_no: 'T2', amount: '0.00', total_points: 50, pay_type: 4, source: '', password: '123456' }], ['支付成功']]],
  ['a pay request that makes the order',
    { endpoint: 'postRe_recharge', kind: 'recharge', numberOf: ({ recharge_no }: { recharge_no: string }) => recharge_no,
      request: ({ amount }, source_type) => ({ amount, source_type }) },
    { amount: '100' }, 7, [['postRe_recharge', { amount: '100', source_type: 7 }], ['?payParam=R1/recharge/100/0/0']]],
]

it.each(hosts)('pays %s', async (_, own, order, type, expected) => {
  replies = [{ recharge_no: 'R1' }]
  const result = vi.fn()
  const onHandedOver = vi.fn()
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', isPaid: null, result, onHandedOver, ...own })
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
  const found = { order_no: 'V1', pay_price: 30 }
  const order: NewOrder = {
    endpoint: 'postPr_create', fields: {}, order: (order: PayOrder) => order,
    find: { endpoint: 'postPr_list', answer: (order: PayOrder | null) => order ?? undefined },
  }
  const open = (own: Partial<PaymentSettings> = {}) => usePaymentRoad({ endpoint: 'postPr_pay', kind: 'privilege', isPaid: null, result() {}, ...own })
  const refusal: ReplyEnvelope = { code: 400, msg: '请勿重复提交订单', data: null }
  const asked = () => steps.map(([step]) => step)

  it('is only made for who has a trading password, where that is asked for, and says itself what it costs', async () => {
    const road = open({ needsPassword: true })
    road.tradingPwdBtn = false
    answers = [true]
    road.placeOrder(order)
    await settled()
    expect(asked()).toEqual(['您还未设置支付密码,是否前去设置?', '/pages/set/setPwd?type=2'])
    page.show() // Before the backend has told that there is a password now.
    replies = [found]
    road.placeOrder(order)
    expect([road.choosePayType, road.locked]).toEqual([false, true])
    await settled()
    expect([road.choosePayType, road.amount]).toEqual([true, 30])
  })

  it.each<[string, unknown[], string[], boolean]>([
    ['was refused because the phone had repeated the request', [refusal, found], ['postPr_create', 'postPr_list'], true],
    ['was really refused', [refusal, null], ['postPr_create', 'postPr_list', refusal.msg], false],
    ['got lost', ['lost', found], ['postPr_create', 'postPr_list'], true],
    ['never arrived', ['lost', null], ['postPr_create', 'postPr_list', '下单出现异常'], false],
  ])('is looked for when it %s', async (_, given, expected, there) => {
    replies = given
    const road = open()
    road.placeOrder(order)
    await settled()
    expect(asked()).toEqual(expected)
    expect([road.choosePayType, road.orderNumber]).toEqual([there, there ? 'V1' : ''])
    expect(kept.size).toBe(0)
  })

  it('is remembered beyond its page while nobody knows whether it exists', async () => {
    replies = ['lost', 'lost']
    open().placeOrder(order)
    await settled()
    replies = [null, { order_no: 'V2' }, found]
    const other = open()
    other.placeOrder({ ...order, fields: { product: 2 } }) // Something else: that the first isn't found says nothing.
    await settled()
    expect(other.orderNumber).toBe('V2')
    const later = open()
    later.placeOrder(order)
    await settled()
    expect(later.orderNumber).toBe('V1')
    expect(asked()).toEqual(['postPr_create', 'postPr_list', 'postPr_list', 'postPr_create', 'postPr_list'])
    expect(kept.size).toBe(0)
  })
})

it.each([
  ['paid by a request that the phone had repeated', true, ['支付成功'], false],
  ['not paid', false, ['交易密码错误'], true],
])('looks after a refused payment: %s', async (_, isPaid, words, again) => {
  replies = [{ code: 400, msg: '交易密码错误', data: null }, isPaid]
  const result = vi.fn()
  const road = usePaymentRoad({
    endpoint: 'postSh_handlePay', kind: 'shop', result, isPaid: () => ({ endpoint: 'postOr_orderListNew', answer: (paid: boolean) => paid }),
  })
  road.payOrder({ order_no: words[0], amount: '9.90' })
  road.payConfirm(3)
  road.pwdConfirm('111111')
  await settled()
  expect(steps.slice(2)).toEqual([words])
  expect([road.inputPassword, result.mock.calls.length]).toEqual([again, again ? 0 : 1])
})

it.each([['in place of its page', false, [4]], ['to who has closed that page meanwhile', true, []]])('shows the result %s', async (_, closes, mode) => {
  const result = () => {
    if (closes) {
      page.shown = false
      page.close()
    }
    return { after: 0, to: '/result' }
  }
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', isPaid: null, result })
  road.payOrder({ order_no: 'T1', amount: '9.90' })
  road.payConfirm(3)
  road.pwdConfirm('123456')
  await vi.waitFor(() => expect(steps.slice(2)).toEqual([['/result', ...mode]]))
})

it('pays nothing again that the page still offers, nor what the page before it has offered', async () => {
  const result = vi.fn()
  const open = () => usePaymentRoad({
    endpoint: 'postEx_pay', kind: 'express', result, isPaid: () => ({ endpoint: 'postEx_detail', answer: paid => paid }),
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

it.each([['a little later', 1], ['nothing', 2]])('leaves a form once, back from a payment app that says %s', async (_, result) => {
  let tell = (_answer: { errMsg: string }) => {}
  paysInApp = new Promise(resolve => void (tell = resolve))
  const road = usePaymentRoad({
    endpoint: 'postEx_pay', kind: 'express', isPaid: null, leavesUnheard: true, result: result => ({ after: 20, to: `/orders/${result}` }),
  })
  road.payOrder({ order_sn: 'E1', pay_price: '9.90' })
  road.payConfirm(2)
  await settled()
  expect(road.locked).toBe(true)
  page.show()
  if (result === 1) tell({ errMsg: 'requestPayment:ok' })
  const left = () => steps.filter(([to]) => String(to).startsWith('/orders'))
  await vi.waitFor(() => expect(left()).toEqual([[`/orders/${result}`, 4]]))
})
