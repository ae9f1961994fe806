import { expect, it } from 'vitest'
import { openClient, type Client, type ClientOptions } from '../client'
import { enterPassword, openTab, payFromBalance, shownTab } from '../mall'

async function open(options: ClientOptions) {
  const client = await openClient({ signedIn: true, ...options })
  const { books } = client.backend
  const user = books.users[1]!
  const [before, points, balance] = [books.sales.orders.length, user.credit1, user.credit2]
  return {
    ...client, books,
    orders: () => books.sales.orders.slice(before),
    /** The amounts debited from the accounts, in hundredths. */
    spent: () => ({ points: points - user.credit1, balance: balance - user.credit2 }),
  }
}

/** Goes from the result page to the orders awaiting shipment, and finds the order there. */
async function findOrder(client: Client, text: RegExp) {
  await client.arrive(/orderResult\?type=1/)
  await client.tap('查看订单')
  await openTab(client, '待发货')
  await shownTab(client).getByText(text).first().waitFor()
}

it('sells for points alone, from the home page to the order', async () => {
  const client = await open({ at: '/integral/index/index' })
  await client.tap(/^手工釉面陶瓷马克杯/)
  await client.tap('立即购买')
  await client.tap('湖蓝')
  await client.tap('确定')
  await client.see('填写订单')
  await client.tap('支付订单')
  await enterPassword(client)
  await findOrder(client, /手工釉面陶瓷马克杯/)
  expect(client.orders()).toMatchObject([{ order_type: 6, order_status: 2, pay_price: 0, total_points: 400, pay_type: 4 }])
  expect(client.orders()[0]!.lines[0]!.sku.spec_values[0]!.spec_value).toBe('湖蓝')
  expect(client.spent()).toEqual({ points: 400_00, balance: 0 })
})

it('sells for points and money, and keeps the remark when the quantity changes', async () => {
  const client = await open({ at: '/integral/index/index' })
  await client.tap(/^玻尿酸补水面膜/)
  await client.tap('立即购买')
  await client.see('填写订单')
  await client.page.getByPlaceholder('请输入备注信息').fill('请放驿站 & 别按门铃')
  await client.page.locator('.van-stepper__plus').tap()
  await client.see('共2件')
  expect(await client.page.getByPlaceholder('请输入备注信息').inputValue()).toBe('请放驿站 & 别按门铃')
  await client.tap('支付订单')
  await payFromBalance(client)
  await findOrder(client, /\+1400积分/)
  expect(client.orders()).toMatchObject([{ order_type: 6, order_status: 2, pay_price: 4_00, total_points: 1400, remarks: '请放驿站 & 别按门铃' }])
  expect(client.spent()).toEqual({ points: 1400_00, balance: 4_00 })
})

it('books a trip for money, with its travellers', async () => {
  const client = await open({ at: '/tourism/index/index' })
  await client.tap(/^丽江 古城雪山/)
  await client.tap('立即预约')
  await client.see('填写订单')
  await client.tap('支付订单')
  expect(await client.toast()).toBe('请选择人员信息')
  await client.tap('选择人员信息')
  for (const name of ['林小满', '陈屿', '林若安', '林小满']) await client.tap(new RegExp(`姓名:${name}`))
  await client.tap('确定选择')
  await client.arrive(/tourism\/order\/confirmOrder/)
  await client.see('姓名:陈屿-男')
  expect(await client.page.evaluate(() => JSON.stringify(localStorage))).not.toContain('310105198811020037')
  await client.tap('支付订单')
  await payFromBalance(client)
  await findOrder(client, /丽江 古城雪山/)
  const [order] = client.orders()
  expect(order).toMatchObject({ order_type: 11, order_status: 2, pay_price: 520_00, total_points: 0 })
  expect(order!.travellers!.map(({ name }) => name)).toEqual(['陈屿', '林若安'])
  expect(client.spent()).toEqual({ points: 0, balance: 520_00 })
})

it('reports insufficient points, and where to earn more', async () => {
  const client = await open({ at: '/integral/goods/goods?goodsId=20001' })
  await client.tap('立即购买')
  await client.tap('确定')
  await client.see('请速前往获得积分')
  expect(await client.address()).toContain('/integral/goods/goods')
})
