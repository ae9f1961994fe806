import { expect, it, vi } from 'vitest'
import type { OrderState } from '@/kits/payment/payment'
import type { Question } from '@/kits/payment/paymentRoad'
import { mallPayment } from './payment'

vi.mock('@/api', () => ({}))
vi.mock('@/stack/page', () => ({}))
vi.mock('@/kits/payment/payment', () => ({}))

it.each<[string, orders: [trade: string | number, status: number][], OrderState]>([
  ['one of its orders is unpaid', [['T1', 2], ['T1', 1]], 'payable'],
  ['all its orders are paid', [['T2', 1], ['T1', 2], ['T1', 3]], 'paid'],
  ['the list lacks it', [['T2', 2]], 'unknown'],
])('reads a payment for several shops when %s', (_, orders, state) => {
  const ask = ({ fields, answer, next }: Question<OrderState>): OrderState => {
    const { order_status } = fields as { order_status: number }
    const rows = orders.map(([trade_id, status]) => ({ trade_id, order_status: status }))
    const list = rows.filter(row => !order_status || row.order_status === order_status)
    const further = next?.({ list } as never)
    return further ? ask(further) : answer({ list } as never)
  }
  expect(ask(mallPayment.stateOf({ order_no: 'T1' }))).toBe(state)
})
