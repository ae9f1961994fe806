// @vitest-environment node
import { expect, it, onTestFinished } from 'vitest'
import { startBackend } from '../..'
import { smallClient } from '../../smallClient'
import { expressBooks, foundHeavier } from './books'

it('charges the freight once, and the overweight surcharge once', async () => {
  const backend = await startBackend()
  onTestFinished(backend.close)
  const { books } = backend
  // The seed lists orders oldest first, so this takes the user's newest unpaid one. It is the live
  // object from the books, which lets `foundHeavier` change it directly.
  const order = expressBooks(books).orders.findLast(({ user, order_status }) => user === books.users[1]!.no && order_status === 0)!
  const phone = smallClient(backend)
  await phone.login()
  const count = async () => (await phone.send<{ count: number }>('postEx_checkOrder')).data.count
  const detail = async () => (await phone.send<Record<string, string>>('postEx_detail', { order_sn: order.order_sn })).data
  const payment = (pay_price = '') => ({ order_sn: order.order_sn, pay_price, pay_type: 3, source: '', password: '123456' })

  // The detail reply's own `price` text is sent back as the amount.
  await phone.send('postEx_pay', payment((await detail()).price))
  expect(await detail()).toMatchObject({ pay_status: 1, status_name: '待揽收' })

  // Two kilos at the channel's `more` price plus 1 yuan for packing. The order moves to status 99,
  // which the next count picks up.
  foundHeavier(order, 2)
  expect(await count()).toBe(1)
  const { supplement_price } = await detail()
  await phone.send('postEx_pay', payment(supplement_price))
  expect([await count(), (await detail()).supplement_price]).toEqual([0, '0.00'])
  // Both payments carry the same order number, so two paid entries mean freight and surcharge were
  // each recorded once.
  expect(books.payments.filter(({ number, paid }) => paid && number === order.order_sn)).toHaveLength(2)
  expect(backend.faults).toEqual([])
})
