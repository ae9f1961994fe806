// @vitest-environment node
import { expect, it, onTestFinished } from 'vitest'
import { startBackend } from '../..'
import { smallClient } from '../../smallClient'
import { supplyBooks } from './books'

it('completes an order from quote to receipt, partly paid with points', async () => {
  const backend = await startBackend()
  onTestFinished(backend.close)
  const { books } = backend
  const user = books.users[1]!
  const [points, balance] = [user.credit1, user.credit2]
  const own = supplyBooks(books)
  const item = own.goods.find(({ point_price, cost_price }) => point_price && cost_price < 100_00)!
  const phone = smallClient(backend)
  await phone.login()

  const wanted = { goods_code: item.goods_exts[0]!.third_goods_code, goods_num: 2, address_id: 1 }
  const quote = (await phone.send<{ goods_price: string; coupon_price: string; point_price: string }>('postSu_submitInfo', wanted)).data
  const { order_no } = (await phone.send<{ order_no: string }>('postSu_submitOrder', { ...wanted, use_point: 1 })).data
  const price = Number(quote.goods_price) - Number(quote.coupon_price)
  const payment = { order_no, pay_price: price, pay_type: 3, source: '', password: '123456' }
  expect((await phone.send('postSu_handlePay', payment)).data).toBe(true)
  expect(user.credit2).toBe(balance - Math.round(price * 100))
  expect(user.credit1).toBe(points - Number(quote.point_price) * 100)

  own.pace = 0
  const shipped = (await phone.send<{ orders: unknown[] }>('postSu_orderList', { page: 1, pageSize: 10, status: 3 })).data.orders[0]
  expect(shipped).toMatchObject({ order_no, order_status: 3, goods_num: 2, point_num: quote.point_price })
  expect((await phone.send('postSu_orderShip', { order_no })).data).toMatchObject({ title: '运输中', express_name: '顺丰速运' })
  expect((await phone.send('postSu_confirmOrder', { order_no })).msg).toBe('确认收货成功')
  expect((await phone.send('postSu_orderDetail', { order_no })).data).toMatchObject({ order_status: 4, city: '杭州市', pay_type: 3 })
  expect(backend.faults).toEqual([])
})
