import { expect, it, vi } from 'vitest'
import { orderButtons, orderFilters, orderPages, orderPayment, orderTypeLabel, type MallOrder, type OrderLine } from './orders'

vi.mock('@/api', () => ({ post: vi.fn() }))
vi.mock('@/common/navigation', () => import('@/stack/address'))
vi.mock('@/common/settings', () => ({ pointsName: () => '金豆' }))

const now = 1_800_000_000
const line = (own: Partial<OrderLine> = {}) =>
  ({ goods_id: 5, goods_sku_id: 501, protect_status: 0, protection_number: '', protect_limit_time: now, is_evaluate: 0, ...own }) as OrderLine

type Own = Omit<Partial<MallOrder>, 'goods'> & { lines?: OrderLine[]; goods?: Partial<MallOrder['goods']> }
const order = (order_status: number, { lines = [line()], goods, ...own }: Own = {}) => ({
  order_no: 'S1', trade_id: 'T1', order_type: 1, order_status, group_status: 0, pay_points: 0, is_renzhong: 0, express_no: 'SF1', ...own,
  goods: { pay_price: '9.90', is_all_virtual: 0, virtual_cards: [], goods_list: lines, ...goods },
}) as MallOrder

/** The buttons in a list, and those on the detail page if they differ. */
const offers: [string, MallOrder, string, string?][] = [
  ['to pay', order(1), '取消订单 去付款'],
  ['to ship', order(2), '申请退款 提醒发货'],
  ['to ship, asked back', order(2, { lines: [line(), line({ protect_status: 1 })] }), '退款进度 提醒发货'],
  ['to ship, its group still forming', order(2, { order_type: 3 }), '申请退款', '申请退款 提醒发货'],
  ['to ship, its group formed', order(2, { order_type: 3, group_status: 1 }), '申请退款 提醒发货'],
  ['shipped', order(3), '申请退款 查看物流 确认收货'],
  ['shipped, refused a refund', order(4, { lines: [line({ protect_status: 6 })] }), '查看进度 查看物流 确认收货'],
  ['delivered as codes', order(3, { goods: { is_all_virtual: 1 } }), '申请退款 确认收货'],
  ['completed, in the last second of its protection', order(5), '删除订单 申请退款 去评价'],
  ['completed and asked back', order(5, { lines: [line({ protect_status: 1 })] }), '删除订单 查看进度 去评价', '删除订单 退款进度 去评价'],
  ['completed, a second later', order(5, { lines: [line({ protect_limit_time: now - 1 })] }), '删除订单 去评价'],
  ['completed and rated', order(5, { lines: [line({ is_evaluate: 1 })] }), '删除订单 申请退款 查看评价'],
  ['completed with codes', order(5, { goods: { virtual_cards: [{} as never] } }), '删除订单 查看卡密 申请退款 去评价', '删除订单 申请退款 去评价'],
  ['cancelled', order(6), '删除订单'],
  ...[11, 12, 13, 14].flatMap((order_type): [string, MallOrder, string][] => [
    [`to ship, type ${order_type}`, order(2, { order_type }), '提醒发货'],
    [`shipped, type ${order_type}`, order(3, { order_type }), '查看物流 确认收货'],
    [`completed, type ${order_type}`, order(5, { order_type }), '删除订单 去评价'],
  ]),
]

it.each(offers)('shows the buttons for an order %s', (_, each, list, detail = list) => {
  const labels = (page: 'list' | 'detail') => orderButtons(each, page, now).map(({ label }) => label).join(' ')
  expect([labels('list'), labels('detail')]).toEqual([list, detail])
})

const protectedLine = line({ protect_status: 2, protection_number: 'R1' })
it.each<[string, MallOrder, string]>([
  ['one line', order(5), '/hetero/refund/applyfor?order_no=S1&order_type=1'],
  ['one line with a record', order(3, { lines: [protectedLine] }), '/hetero/refund/details?protection_number=R1'],
  ['several lines before they are shipped', order(2, { lines: [protectedLine, line()] }), '/hetero/refund/details?protection_number=R1'],
  ['several lines after', order(3, { lines: [protectedLine, line()] }), '/hetero/refund/goodslist?order_no=S1&order_type=1'],
])('picks the refund page: %s', (_, each, page) => expect(orderPages.refund(each)).toBe(page))

it.each<[string, MallOrder, string]>([
  ['unrated', order(5), '/hetero/evaluate/evaluate?goods_id=5&sku_id=501&order_no=S1'],
  ['rated', order(5, { lines: [line({ is_evaluate: 1 })] }), '/hetero/evaluate/result?goods_id=5&order_no=S1'],
  ['several', order(5, { lines: [line(), line()] }), '/hetero/evaluate/list?order_no=S1&order_type=1'],
])('picks the review page: %s', (_, each, page) => expect(orderPages.evaluate(each)).toBe(page))

const price = (pay_price: string) => ({ goods: { pay_price } })
const due = { order_no: 'T1', ownNumber: 'S1', amount: '9.90' }
const own = { order_no: 'S1', trade_id: 'T1', amount: '9.90' }
const free = { order_no: 'T1', ownNumber: 'S1', amount: '0.00' }
it.each<[string, MallOrder, object, string]>([
  ['mall', order(1), due, 'postOr_handlePay shop'],
  ['group', order(1, { order_type: 3 }), own, 'postSpe_handle shopTeam'],
  ['presale', order(1, { order_type: 9 }), own, 'postPre_pay shopPresale'],
  ['from the balance only', order(1, { order_type: 15 }), due, 'postOr_handlePay shop 3'],
  ['with points only', order(1, { order_type: 6, pay_points: 50, ...price('0.00') }), { ...free, total_points: 50 }, 'postTo_apiHandlePay shop 4'],
  ['for nothing', order(1, { order_type: 11, ...price('0.00') }), free, 'postOr_handlePay shop 4'],
  ['with money and points', order(1, { order_type: 6, pay_points: 50 }), due, 'postOr_handlePay shop'],
  ['free, in the mall', order(1, price('0.00')), free, 'postOr_handlePay shop'],
])('picks the payment fields and endpoint: %s', (_, each, fields, road) => {
  const [sent, { endpoint, kind, payType = '' }] = orderPayment(each)
  expect([sent, `${endpoint} ${kind} ${payType}`.trim()]).toEqual([fields, road])
})

it('labels order types with the operator\'s name for points, and leaves the unnamed type out of the filter', () => {
  expect(orderFilters().map(({ text, value }) => `${value}${text}`).join(' ')).toBe(
    '全部 1商城订单 2商城订单(金豆抵现) 3普通拼团 4秒杀订单 6金豆订单 8砍价订单 9预售订单 11旅游订单 12三三订单 13链动订单 15青穗源订单 16团购专区')
  expect(orderTypeLabel(order(2, { is_renzhong: 1 }))).toBe('认种商城订单')
})
