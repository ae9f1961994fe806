import { expect, it, vi } from 'vitest'
import { useCheckout } from './checkout'

let show = () => {}
const addresses: ((address: object) => void)[] = []
const quotes: ((reply: object) => void)[] = []

vi.mock('@/api', () => ({
  insistent: (request: () => unknown) => request(), settled: async (call: unknown) => ({ reply: await call, how: 'reply' }),
}))
vi.mock('@/common/reconnect', () => ({ onReconnect: vi.fn() }))
vi.mock('@/common/navigation', () => ({}))
vi.mock('@/kits/payment/paymentRoad', () => ({ usePaymentRoad: () => ({}) }))
vi.mock('@/stack/page', () => ({
  usePage: vi.fn(), usePageTimer: vi.fn(), onPageLoad: vi.fn(), onPageUnload: vi.fn(), onPageShow: (hook: () => void) => (show = hook),
}))
vi.mock('@/kits/address/checkoutAddress', () => ({ pickedAddress: vi.fn(), checkoutAddress: () => new Promise(done => addresses.push(done)) }))

const settled = () => new Promise(done => setTimeout(done))

it('stays in the loading state while another quote is pending, even if an earlier one arrives', async () => {
  const order = useCheckout({
    quote: () => new Promise<object>(done => quotes.push(done)) as never,
    payment: { endpoint: 'postSh_handlePay', kind: 'shop', page: '', result: () => {} },
  })
  show()
  addresses[0]!({ id: 1 })
  await settled()
  show()
  quotes[0]!({ code: 200, data: 'first' })
  await settled()
  expect([order.quote, order.asking]).toEqual(['first', true])
  addresses[1]!({ id: 1 })
  await settled()
  quotes[1]!({ code: 200, data: 'second' })
  await settled()
  expect([order.quote, order.asking]).toEqual(['second', false])
})

it('places no order if the page was opened without goods', () => {
  const make = vi.fn()
  useCheckout({
    missing: true, ships: false, quote: vi.fn(), payment: { endpoint: 'postSh_handlePay', kind: 'shop', page: '', result: () => {} },
  }).pay(make)
  expect(make).not.toHaveBeenCalled()
})
