import { beforeEach, expect, it, vi } from 'vitest'
import { useDeduction } from './deduction'

const said: string[] = []
let [loggedIn, balance] = [true, 200]

vi.mock('@/api', () => ({ joined: () => Promise.resolve({ code: 200, data: { credit1: String(balance) } }) }))
let show = async () => {}
vi.mock('@/stack/page', () => ({ onPageShow: (hook: typeof show) => void (show = hook)() }))
vi.mock('@/common/session', () => ({ isLogin: () => loggedIn }))
vi.mock('@/common/settings', () => ({ pointsName: () => '金豆' }))
vi.mock('@/common/feedback', () => ({ showToast: (text: string) => said.push(text) }))

beforeEach(() => {
  said.length = 0
  ;[loggedIn, balance] = [true, 200]
})

it('applies only while there is an offer and the user has enough points, even if it was switched on earlier', async () => {
  let offer: { points: number | string; price: string } | undefined = { points: '150', price: '1.50' }
  const deduction = useDeduction(() => offer, 2)
  await Promise.resolve()
  deduction.toggle()
  expect([deduction.on, deduction.points, deduction.price]).toEqual([true, '150', '1.50'])
  offer = { points: '1000', price: '10.00' }
  expect([deduction.on, deduction.points, deduction.price]).toEqual([false, 0, 0])
  expect(deduction.toggle()).toBe(2)
  offer = { points: 0, price: '0.00' }
  expect([deduction.on, deduction.offer]).toEqual([false, undefined])
  offer = { points: 100, price: '1.00' }
  expect(deduction.on).toBe(true)
  deduction.toggle()
  expect(deduction.on).toBe(false)
})

it.each([['too few points', true, '金豆余额不足'], ['no login', false, '你还未登录']])('toasts on %s', async (_, member, words) => {
  [loggedIn, balance] = [member, 0]
  const deduction = useDeduction(() => ({ points: 100, price: '1.00' }), 'toast')
  await Promise.resolve()
  deduction.toggle()
  expect([deduction.on, said]).toEqual([false, [words]])
})

it.each([
  ['stays on while an unpaid order of the form has the points', true, true],
  ['goes off if the points are spent, and the form has no unpaid order', false, false],
])('%s', async (_, held, stays) => {
  const deduction = useDeduction(() => ({ points: 150, price: '1.50' }), 1, { isHeld: async () => held })
  await Promise.resolve()
  deduction.toggle()
  balance = 50
  await show()
  expect([deduction.lit, deduction.price]).toEqual(stays ? [true, '1.50'] : [false, 0])
})
