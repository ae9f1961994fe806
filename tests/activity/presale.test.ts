import { expect, it } from 'vitest'
import { openClient } from '../client'
import { openTab, payFromBalance, shownTab } from '../mall'

it('sells a presale item, from the home page to the order, back to the goods page, and to the refund', async () => {
  const client = await openClient({ signedIn: true, prepare({ books, on }) {
    books.sales.orders = []
    books.sales.afterSales.pace = 0
    on('postPre_pay').lose(1)
  } })
  const { books } = client.backend
  const [user, balance] = [books.users[1]!, books.users[1]!.credit2]
  await client.page.locator('.cell img').nth(5).tap()
  await client.see('新品预售')
  await client.tap(/丝绒哑光口红/)
  await client.see('发货时间预计付款3天后发货')
  await client.tap('抢先购买')
  await client.tap('03 奶茶')
  await client.tap('确定')
  await client.see('当前为预售商品付款后暂不支持退款')
  await client.tap('支付订单')
  await payFromBalance(client)
  await client.arrive(/orderResult\?type=1&amount=63.20/)
  const [order, ...more] = books.sales.orders
  expect(more).toEqual([])
  expect(order).toMatchObject({ order_type: 9, order_status: 2, pay_price: 63_20, delivery_days: 3 })
  expect(order!.lines[0]!.sku.spec_values[0]!.spec_value).toBe('03 奶茶')
  expect(user.credit2).toBe(balance - 63_20)

  await client.tap('查看订单')
  await openTab(client, '待发货')
  await shownTab(client).getByText(/丝绒哑光口红/).tap()
  await client.see('付款3天后发货')
  await client.tap(/丝绒哑光口红/)
  await client.arrive('/activity/details/detailsThree?goodsId=40017')
  await client.see('抢先购买')
  await client.back()
  await client.gone('抢先购买')
  for (const text of ['申请退款', '退款原因', '不想要了', '确定', '确认提交']) await client.tap(text)
  await expect.poll(() => user.credit2).toBe(balance)
})

it('places no order while the merchant is not shipping', async () => {
  const client = await openClient({ at: '/activity/details/detailsThree?goodsId=40017', signedIn: true })
  const { books, sent } = client.backend
  const before = books.sales.orders.length
  await client.page.route(/order-expenses/, async route => {
    const quote = await (await route.fetch()).json()
    quote.data.every_biz_money[0].prompt = '商家休息中，暂不发货'
    await route.fulfill({ json: quote })
  })
  await client.tap('抢先购买')
  await client.tap('确定')
  await client.see('商家休息中，暂不发货')
  await client.tap('支付订单')
  expect(await client.toast()).toBe('商家休息中，暂不发货')
  expect([sent('postPre_placeOrder'), books.sales.orders.length]).toEqual([[], before])
})
