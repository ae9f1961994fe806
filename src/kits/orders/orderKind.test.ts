import { describe, expect, it, vi } from 'vitest'
import { orderKind } from './orderKind'

vi.mock('@/api', () => ({}))
vi.mock('@/stack/page', () => ({}))
vi.mock('@/kits/payment/paymentRoad', () => ({}))

interface Order { id: number; order_no: string; order_status: number; price: string }

const kind = orderKind<Order>({
  id: 'id',
  states: { 1: { label: '待付款' }, 2: { label: '待发货' }, 6: { label: '已取消' }, 8: { label: '待退款' } },
  unpaid: 1, paid: [2], closed: [6],
  list: { endpoint: 'postSu_orderList', tabs: { 全部: 0, 待付款: 1 }, rows: ({ orders }: { orders: Order[] }) => orders },
  payment: { endpoint: 'postSu_handlePay', kind: 'supply', page: '', order: ({ order_no, price }) => ({ order_no, amount: price }) },
})
const orders = (...states: number[]) =>
  ({ orders: states.map((order_status, index) => ({ id: index, order_no: `A${index}`, order_status, price: '9.90' })) }) as never

describe('an order kind', () => {
  it.each([
    ['awaits payment', [2, 1], 'payable'], ['is paid', [1, 2], 'paid'], ['was cancelled', [2, 6], 'closed'],
    ['failed and waits for its refund', [2, 8], 'ended'], ['has an unlisted state', [2, 9], 'unknown'], ['the list lacks', [2], 'unknown'],
  ])('says whether an order can be paid that %s', (_, states, state) => {
    expect(kind.payment.stateOf!({ order_no: 'A1' }).answer(orders(...states))).toBe(state)
  })
})
