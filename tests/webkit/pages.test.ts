import { afterAll, beforeAll, expect, test } from 'vitest'
import { patience } from '../patience'
import { openInWebKit } from './client'
import { startWebKit, type WebKit } from './driver'

let webKit: WebKit
beforeAll(async () => void (webKit = await startWebKit()))
afterAll(() => webKit?.stop())

test.each([
  ['an operator-designed page', '/pages/index/index', ['签到', '购物车']],
  ['the account', '/pages/mine/mine', ['林小满', '全部订单', '任务中心', '首页']],
  ['lists under tabs', '/pages/order/list', ['待发货', '棉里棉外', '去付款']],
  ['a store front, swiped sideways', '/merchant/shop/index?spid=1', ['松果数码旗舰店', '耳机', '分类']],
  ['a list under a sticky bar', '/sansan/fangMine/points', ['补贴积分', '晨光文具']],
  ['a form', '/express/address/add', ['请输入姓名', '请选择省市区', '确定']],
])('%s: the content is visible and tappable', async (_, at, texts) => {
  const client = await openInWebKit(webKit, at)
  for (const text of texts) await client.see(text)
})

test('a sheet opened from a sticky bar is positioned relative to its page', async () => {
  const client = await openInWebKit(webKit, '/sansan/fangMine/points')
  await client.tap('请选择开始时间')
  const title = await client.see('时间范围选择')
  const edges = () => client.run(inside => {
    const { left, right, bottom } = inside.closest('[role=dialog]')!.getBoundingClientRect()
    return { left, right, bottom }
  }, title)
  await expect.poll(edges, { timeout: patience() }).toEqual({ left: 0, right: 375, bottom: 812 })
  await client.tap('确定')
  await client.see('清空时间')
})

test('a place is picked on a map that covers the page', async () => {
  const client = await openInWebKit(webKit, '/task/unionTask/release?id=12')
  for (const step of ['请选择发布位置', '放大', '切换城市', '上海']) await client.tap(step)
  await client.see(/^上海市黄浦区/)
  await client.tap('确定')
  await client.see('任务位置')
  await client.see(/^人民大道/)
})

test.each([
  ['a picture slot', ['最多9张']],
  ['a video slot', ['图片', '视频', '添加视频']],
])('the first tap on %s opens the file picker', async (_, steps) => {
  const client = await openInWebKit(webKit, '/map/release/index')
  await client.run(() => addEventListener('cancel', () => void (document.title = 'The picker was open')))
  for (const step of steps) await client.tap(step)
  // Under WebDriver a picker closes at once, which cancels it. One that WebKit refuses to open isn't cancelled.
  await expect.poll(() => client.run(() => document.title), { timeout: patience() }).toBe('The picker was open')
})

test('a text that a request has to fetch first is copied with a second tap', async () => {
  const client = await openInWebKit(webKit, '/taoke/tipoff/tipoff')
  for (const step of ['复制文案', '复制']) await client.tap(step)
  await expect.poll(() => client.run(() => document.querySelector('.toast')?.textContent), { timeout: patience() }).toBe('内容已复制')
})

test('a text area grows with its text', async () => {
  const client = await openInWebKit(webKit, '/express/address/add')
  const field = await client.see(/^请输入详细地址/)
  const heights = () => client.run(({ clientHeight, scrollHeight }) => ({ shown: clientHeight, text: scrollHeight }), field)
  const empty = await heights()
  await client.type(field, 'Room 602, Building 3, 188 Wensan Road, Xihu District, Hangzhou, Zhejiang; ring twice and leave it at the door')
  await expect.poll(async () => (await heights()).shown, { timeout: patience() }).toBeGreaterThan(empty.shown)
  const { shown, text } = await heights()
  expect(text).toBe(shown)
})

test('goods are bought, paid from the balance and found among the orders', async () => {
  const money = 10_000_00
  const client = await openInWebKit(webKit, '/pages/goods/goodsDetail?goodsId=4', ({ users, sales }) => {
    sales.orders = []
    users[1]!.credit2 = money
  })
  const { users, sales } = client.backend.books

  await client.tap('立即购买')
  await client.see('购买数量')
  for (const step of ['立即购买', '支付订单', /^余额支付/, '立即支付']) await client.tap(step)
  await client.see('请输入交易密码')
  for (const step of [...'123456', '查看订单']) await client.tap(step)
  await client.see('提醒发货')

  expect(sales.orders).toHaveLength(1)
  expect(money - users[1]!.credit2).toBe(sales.orders[0]!.pay_price)
})
