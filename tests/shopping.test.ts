/*
 * Takes a single order through its whole life in one browser client: search, payment, delivery,
 * rating and refund. Each stage starts on the page where the last one ended, so the steps can't be
 * reordered or run alone. Taps and typing drive the page, while the results are read from the
 * backend's live books. There the buyer's credit2 must fall by exactly the price paid, and be back
 * at its first value after the refund.
 */
import { expect, test } from 'vitest'
import { openClient } from './client'
import { openTab, payFromBalance, shownTab } from './mall'

test('goods are found from the home page, bought, received, reviewed and returned, by taps only', async () => {
  const client = await openClient({
    signedIn: true,
    // The user has no other orders, and merchants approve returns only when the test triggers it.
    prepare({ books }) {
      books.sales.orders = []
      books.sales.afterSales.records.length = 0
      books.sales.afterSales.pace = Infinity
    },
  })
  const { backend, page, tap } = client
  const { users, sales } = backend.books
  const money = users[1]!.credit2

  await client.arrive('/pages/index/index')
  await page.getByText('降噪耳机').filter({ visible: true }).first().tap()
  await client.arrive(/^\/search\/index\/index/)
  const box = page.getByPlaceholder('请输入您想搜索的商品名').filter({ visible: true })
  await box.fill('马克杯')
  await box.press('Enter')
  await client.arrive(/^\/search\/goodslist/)
  await page.locator('article, .goods-card').filter({ hasText: '马克杯', visible: true }).first().tap()

  await client.arrive(/goodsDetail/)
  await tap('立即购买')
  await client.see('己选')
  await tap('立即购买')
  await tap('支付订单')
  await payFromBalance(client)
  await client.arrive(/orderResult\?type=1/)
  // The list was emptied in prepare, so the first entry is the order just placed, and an empty
  // rest shows that it was placed once.
  const [order, ...others] = sales.orders
  expect(others).toEqual([])
  expect(users[1]!.credit2).toBe(money - order!.pay_price)

  await tap('查看订单')
  await openTab(client, '待发货')
  await shownTab(client).getByText('提醒发货').tap()
  // The tap returns before the backend has handled it. Waiting for status 3 makes sure that the
  // next tab already has the order to show.
  await expect.poll(() => order!.order_status).toBe(3)
  await openTab(client, '待收货')
  await shownTab(client).getByText('确认收货').tap()
  await client.see('请确认收到商品后再确认收货哦')
  await tap('确认收货')
  await tap('知道了')

  await openTab(client, '已完成')
  await shownTab(client).getByText('去评价').tap()
  await page.getByRole('textbox', { name: '评价' }).fill('杯子很好看')
  for (const stars of await page.getByRole('radiogroup').filter({ visible: true }).all()) await stars.getByRole('radio').last().tap()
  await tap('发布评价')
  await client.see('评价成功')
  expect(order!.lines[0]!.goods.reviews[0]).toMatchObject({ content: '杯子很好看' })

  await client.see('查看评价')
  await shownTab(client).getByText('申请退款').tap()
  for (const choice of ['退款类型', '仅退款', '确定', '退款原因', '不想要了', '确定', '确认提交']) await tap(choice)
  await client.see('等待商家审核')
  await client.back()
  await client.arrive(/order\/list/)
  // Until now the infinite pace has kept the return pending, as 等待商家审核 showed; with 0 it has gone
  // through when the progress is opened.
  sales.afterSales.pace = 0
  await shownTab(client).getByText('查看进度').tap()
  await client.see('退款成功')
  expect(users[1]!.credit2).toBe(money)
})
