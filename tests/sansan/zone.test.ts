import { expect, it } from 'vitest'
import { greenPasses } from '../../backend/greenPasses'
import { yuan } from '../../backend/money'
import { goodsOfType, type SchemeGoods } from '../../backend/verticals/sansan/goods'
import { zoneBooks } from '../../backend/verticals/sansan/zone'
import { openClient, type ClientOptions } from '../client'
import { enterPassword, openTab, payInMiniProgram, shownTab } from '../mall'

/** Opens a client with no orders yet. */
async function open(type: 14 | 15, options: ClientOptions = {}) {
  const client = await openClient({
    at: '/sansan/group/index', signedIn: true, ...options,
    prepare(backend) {
      const own = zoneBooks(backend.books)
      Object.assign(own, { packages: [], consignments: [] })
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  const priceOf = (item: SchemeGoods) => Math.min(...item.sku_list.map(({ price }) => price))
  const item = goodsOfType(books, type).sort((a, b) => priceOf(a) - priceOf(b))[0]!
  return {
    ...client,
    own: zoneBooks(books),
    item,
    price: priceOf(item),
    passes: () => greenPasses.held({ books, user: client.user }),
    rows: shownTab(client).locator('article'),
  }
}

it('sells a package for money alone, and lists it until its passes are released', async () => {
  const client = await open(14)
  const { own, item, price, rows, passes } = client
  const held = passes()
  await client.tap(item.title)
  await client.tap('立即购买')
  await client.see('套餐结算')
  await client.tap('支付订单')
  await client.see('请选择支付方式')
  expect(await client.page.getByText('余额支付').count()).toBe(0)
  await client.tap(/^支付宝支付/)
  await client.tap('立即支付')
  await client.tap('支付成功')
  await client.arrive('/sansan/groupOrder/package')
  await rows.getByText('释放中').waitFor()
  expect(client.payments().map(({ amount, kind }) => [amount, kind])).toEqual([[price, 'flotation']])

  own.releases = 0
  await openTab(client, '已完成')
  await rows.getByText(item.title).tap()
  await client.see('支付时间:')
  expect(own.packages).toMatchObject([{ order_status: 3 }])
  expect(passes()).toBeGreaterThan(held)
})

it('keeps a package order\'s status when it is abandoned, paid in the mini program or cancelled', async () => {
  const client = await open(14, { prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }) })
  const { own, rows, item } = client
  const order = async () => {
    await client.go(`/sansan/groupGoods/confirmOrder?goodsId=${item.id}`)
    await client.see('小计')
    await client.tap('支付订单')
    await client.see('请选择支付方式')
  }
  await order()
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.tap('放弃')
  await client.arrive('/sansan/groupOrder/package')
  await rows.getByText('付款', { exact: true }).tap()
  await payInMiniProgram(client)
  await client.see('支付成功')
  await rows.getByText('释放中').waitFor()
  expect(client.payments()).toHaveLength(1)

  await order()
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.tap('放弃')
  await client.arrive('/sansan/groupOrder/package')
  await client.go(`/sansan/groupOrder/detail?orderNo=${own.packages[1]!.order_no}`)
  await client.see('下单时间:')
  await client.tap('取消订单')
  await client.see('确定要取消这笔订单吗？')
  await client.tap('取消订单')
  await client.arrive('/sansan/groupOrder/package')
  await client.gone(/^付款$/)
  expect(own.packages.map(({ order_status }) => order_status)).toEqual([2, 4])
})

it.each([
  ['without passes', false],
  ['with passes', true],
])('sells on consignment %s, and credits the commission once', async (_, withPasses) => {
  const client = await open(15, { prepare: ({ on }) => void on('postSanGro_sellPay').lose(1) })
  const { own, item, price, rows, passes, user } = client
  const { green_pass, account_price } = item.more as { green_pass: number; account_price: string }
  const [held, balance, commission] = [passes(), user.credit2, user.credit3] as const
  await client.tap('代售商品')
  await client.see(/^【寄售】/)
  await client.go(`/sansan/groupGoods/goodsDetail?goodsId=${item.id}&type=2`)
  await client.see(`最高可到账${yuan(price)}佣金`)
  await client.tap('立即购买')
  await client.see(`¥${account_price}佣金`)
  if (withPasses) await client.page.getByRole('switch').tap()
  await client.tap('支付订单')
  await enterPassword(client)
  await client.arrive('/sansan/groupOrder/selling')
  await rows.getByText('待结算').waitFor()
  const earned = withPasses ? yuan(price) : account_price
  await rows.getByText('预估佣金:').waitFor()
  expect(await rows.innerText()).toContain(earned)
  expect(own.consignments).toHaveLength(1)
  expect([passes(), user.credit2]).toEqual([held - (withPasses ? green_pass * 100 : 0), balance - price])

  own.sells = 0
  await openTab(client, '已完成')
  await rows.getByText('佣金:', { exact: true }).waitFor()
  expect(yuan(user.credit3 - commission)).toBe(earned)
})

it('takes no payment without a trading password, or with too few passes', async () => {
  const client = await open(15, { prepare: ({ books }) => void (books.users[1]!.trading_password = '') })
  const { own, item, rows, backend, user } = client
  await client.go(`/sansan/groupGoods/confirmOrderTwo?goodsId=${item.id}`)
  await client.see('小计')
  await client.tap('支付订单')
  await client.see('您还未设置支付密码,是否前去设置?')
  await client.tap('取消')
  await client.arrive('/sansan/groupOrder/selling')
  expect(own.consignments).toEqual([])

  user.trading_password = '123456'
  greenPasses.move({ books: backend.books, user }, '购买消耗', -client.passes())
  await client.go(`/sansan/groupGoods/confirmOrderTwo?goodsId=${item.id}`)
  await client.see('小计')
  await client.page.getByRole('switch').tap()
  await client.tap('支付订单')
  expect(await client.toast()).toBe('通行证不足')
  expect([own.consignments, client.payments()]).toEqual([[], []])
  await client.page.getByRole('switch').tap()
  await client.tap('支付订单')
  await client.see('请输入交易密码')
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.tap('放弃')
  await client.arrive('/sansan/groupOrder/selling')
  await rows.getByText('取消订单').tap()
  await client.tap('取消订单')
  await client.gone(item.title)
  expect(own.consignments.map(({ order_status }) => order_status)).toEqual([4])
})

it('stays at the checkout when loading its goods is refused, and can retry', async () => {
  const client = await open(14)
  client.backend.on('postSh_shopDetail').refuse({ code: 500, msg: '服务器开小差了', data: {} })
  await client.takeClock()
  await client.go(`/sansan/groupGoods/confirmOrder?goodsId=${client.item.id}`)
  await client.see('重试')
  await client.page.clock.runFor(2000)
  client.backend.on('postSh_shopDetail').normal()
  await client.tap('重试')
  await client.see('小计')
})
