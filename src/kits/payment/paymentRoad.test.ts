import { beforeEach, expect, it, vi } from 'vitest'
import type { PayType } from './payment'
import { usePaymentRoad, type PaymentSettings, type PayOrder } from './paymentRoad'

/** What leaves the road: requests, the mini program's path, page changes. */
const steps: unknown[][] = []
/** What the backend answers, request by request. */
let replies: unknown[] = []

vi.mock('@/api', () => {
  const post = (...request: unknown[]) => {
    steps.push(request)
    return Object.assign(Promise.resolve({ code: 200, msg: '', data: replies.shift() ?? true }), { ended: Promise.resolve('reply') })
  }
  return { post, joined: post }
})
const page = { shown: true, close: () => {} }
vi.mock('@/stack/page', () => ({
  usePage: () => page, onPageShow: vi.fn(), onPageBack: vi.fn(), onPageUnload: (hook: () => void) => void (page.close = hook),
}))
vi.mock('@/phone/storage', () => ({ storage: { get: () => ({ wx_mp_original_id: 'gh_1' }) } }))
vi.mock('@/common/weChat', () => ({ AppOpenWx: ({ path }: { path: string }) => steps.push([path]) }))
vi.mock('@/common/navigation', () => ({ jumpTo: (...to: unknown[]) => steps.push(to), withQuery: (page: string, query: object) => [page, query] }))

beforeEach(() => {
  steps.length = 0
  replies = []
  page.shown = true
})

const settled = () => new Promise(done => setTimeout(done))

const hosts: [string, Partial<PaymentSettings>, PayOrder, PayType, unknown[][]][] = [
  ['group buying in the mini program', { kind: 'shopTeam' }, { order_no: 'S1', trade_id: 'T1', amount: '9.90' }, 7,
    [['?payParam=S1/shopTeam/9.90/0/T1']]],
  ['money and points in the mini program', { kind: 'express', numberField: 'order_sn', moneyField: 'pay_price', points: order => order.point },
    { order_sn: 'E1', pay_price: 12, point: 300 }, 14, [['?payParam=E1/express/12/300/0']]],
  ['fields of its own', { endpoint: 'postMo_mvOrderPay', numberField: 'order_id', request: ({ order_id }, pay_type) => ({ order_id, pay_type }) },
    { order_id: 7, amount: 45 }, 3, [['postMo_mvOrderPay', { order_id: 7, pay_type: 3, password: '123456' }]]],
  ['points alone', { endpoint: 'postTo_apiHandlePay', payType: 4 }, { order_no: 'T2', amount: '0.00', total_points: 50 }, 4,
    [['postTo_apiHandlePay', { order_no: 'T2', amount: '0.00', total_points: 50, pay_type: 4, source: '', password: '123456' }]]],
  ['a pay request that makes the order',
    { endpoint: 'postRe_recharge', kind: 'recharge', numberOf: ({ recharge_no }: { recharge_no: string }) => recharge_no,
      request: ({ amount }, source_type) => ({ amount, source_type }) },
    { amount: '100' }, 7, [['postRe_recharge', { amount: '100', source_type: 7 }], ['?payParam=R1/recharge/100/0/0']]],
]

it.each(hosts)('pays %s', async (_, own, order, type, expected) => {
  replies = [{ recharge_no: 'R1' }]
  const result = vi.fn()
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', result, ...own })
  road.payOrder(order)
  expect(road.choosePayType).toBe(!own.payType)
  road.payConfirm(type)
  expect(road.inputPassword).toBe(type === 3 || type === 4)
  road.pwdConfirm('123456')
  await settled()
  expect(steps).toEqual(expected)
  expect(result.mock.calls).toEqual(type === 3 || type === 4 ? [[1, order]] : [])
  expect(road.locked).toBe(false)
})

it('orders only with a trading password where that is asked for, and opens the choice when the order is there', async () => {
  const road = usePaymentRoad({ endpoint: 'postPr_pay', kind: 'privilege', needsPassword: true, waitsForOrder: true, result: vi.fn() })
  const buy = () => road.placeOrder({ endpoint: 'postPr_create', fields: {}, order: (order: PayOrder) => order, find: null })
  replies = [{ order_no: 'V1', amount: 30 }]
  road.tradingPwdBtn = false
  buy()
  expect([road.tradingPop, steps]).toEqual([true, []])
  road.tradingPwdBtn = true
  buy()
  expect([road.choosePayType, road.locked]).toEqual([false, true])
  await settled()
  expect([road.choosePayType, road.amount]).toEqual([true, 30])
})

it.each([['in place of its page', false, [4]], ['to who has closed that page meanwhile', true, []]])('shows the result %s', async (_, closes, mode) => {
  const result = () => {
    if (closes) {
      page.shown = false
      page.close()
    }
    return { after: 0, to: '/result' }
  }
  const road = usePaymentRoad({ endpoint: 'postSh_handlePay', kind: 'shop', result })
  road.payOrder({ order_no: 'T1', amount: '9.90' })
  road.payConfirm(3)
  road.pwdConfirm('123456')
  await vi.waitFor(() => expect(steps.slice(1)).toEqual([['/result', ...mode]]))
})
