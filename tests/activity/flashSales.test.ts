import { expect, it } from 'vitest'
import { activityBooks } from '../../backend/verticals/activity/books'
import { openClient } from '../client'
import { openTab, payFromBalance, shownTab } from '../mall'

it('sells a flash sale item, from the home page to the order and its refund', async () => {
  const client = await openClient({ signedIn: true, prepare({ books, on }) {
    books.sales.orders = []
    books.sales.afterSales.pace = 0
    on('postCu_placeOrder').lose(1)
  } })
  const { books } = client.backend
  const user = books.users[1]!
  const balance = user.credit2
  await client.page.locator('.cell img').first().tap()
  await client.arrive('/activity/index/seckill')
  await client.tap(/^头戴式无线耳机/)
  await client.tap('立即抢购')
  await client.tap('墨黑')
  await client.tap('确定')
  await client.tap('支付订单')
  await client.see('暂时无法确认结果')
  await client.tap('支付订单')
  await client.tap('继续')
  await payFromBalance(client)
  await client.arrive(/orderResult\?type=1/)
  const order = { order_type: 4, pay_price: 419_40 }
  expect(books.sales.orders).toMatchObject([{ ...order, order_status: 1 }, { ...order, order_status: 2 }])
  expect(user.credit2).toBe(balance - 419_40)

  await client.tap('查看订单')
  await openTab(client, '待发货')
  await shownTab(client).getByText(/头戴式无线耳机/).tap()
  await client.see('订单编号:')
  await client.tap('申请退款')
  for (const text of ['退款原因', '不想要了', '确定', '确认提交']) await client.tap(text)
  await expect.poll(() => user.credit2).toBe(balance)
})

it('starts and ends a flash sale on time while its page is open, even if the phone\'s clock is wrong', async () => {
  const client = await openClient({ at: '/activity/index/seckill', signedIn: true })
  const { page, backend } = client
  const sale = activityBooks(backend.books).flashSales[3]!
  await page.addInitScript(() => {
    const { now } = Date
    Date.now = () => now() + 3_700_000
  })
  await page.reload()
  await client.see('限时秒杀')
  await page.getByRole('tab').nth(3).tap()
  await client.see('时间未到')
  // By address: the list goes back to the current sale if the minute ends now.
  const details = `/activity/details/detailsFour?goodsId=${sale.goods[0]!.id}`
  const soon = () => Math.floor(Date.now() / 1000) * 1000 + 15_000
  Object.assign(sale, { starts_at: soon(), ends_at: soon() + 36_000_000 })
  await client.go(details)
  await client.see('立即抢购')
  expect(Date.now()).toBeGreaterThanOrEqual(sale.starts_at)
  await client.see('距结束还剩')

  await client.back()
  await client.arrive('/activity/index/seckill')
  sale.ends_at = soon()
  await client.go(details)
  await expect.poll(client.toast).toMatch(/^秒杀(结束|时间已过)$/) // On a busy machine the page may open after the end.
  expect(Date.now()).toBeGreaterThanOrEqual(sale.ends_at - 1000)
  await client.arrive('/activity/index/seckill')
})
