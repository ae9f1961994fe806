import { describe, expect, it } from 'vitest'
import { toFragment } from '../src/stack/address'
import { openClient, type ClientOptions } from './client'
import { checkout, cutOff, denyPayment, enterPassword, ordering, payInMiniProgram } from './mall'

const paid = '/pages/order/orderResult?type=1&amount=39.90'
const price = 39_90

/** Opens the checkout of one item, with helpers to inspect the backend's orders and payments. */
async function openCheckout(options: ClientOptions = {}) {
  const client = await openClient({ at: checkout, signedIn: true, stored: ordering([1101, 1]), ...options })
  const { books } = client.backend
  const user = books.users[1]!
  books.sales.orders.length = 0 // Count only this test's orders.
  await client.see('手工釉面陶瓷马克杯')
  return {
    ...client,
    user,
    async choose(...texts: string[]) {
      for (const text of ['支付订单', ...texts, '立即支付']) await client.tap(new RegExp(`^${text}`))
    },
    /** Like `choose`, for when the previous payment's outcome is unknown. */
    async chooseAgain(type: string) {
      for (const text of ['支付订单', '继续', new RegExp(`^${type}`), '立即支付']) await client.tap(text)
    },
    enter: (password?: string) => enterPassword(client, password),
    /** The orders' statuses, and the pay types of the successful payments. */
    sales: () => ({
      orders: books.sales.orders.map(order => order.order_status),
      paid: books.sales.payments.filter(payment => payment.paid).map(payment => payment.pay_type),
    }),
  }
}

const onePaid = (type: number) => ({ orders: [2], paid: [type] })
const oneUnpaid = { orders: [1], paid: [] }

describe('from the balance', () => {
  it('pays with an exactly sufficient balance, also after a wrong password', async () => {
    const client = await openCheckout()
    client.user.credit2 = price
    await client.choose('余额支付')
    await client.enter('111111')
    expect(await client.toast()).toBe('交易密码错误')
    expect(client.sales()).toEqual(oneUnpaid)
    await client.page.getByLabel('已输入0位').waitFor()
    await client.enter()
    await client.arrive(paid)
    await client.see('返回首页')
    expect(await client.page.locator('.toast:not(.toast-leave-active)').count()).toBe(0) // A toast would cover the page's title.
    expect(client.sales()).toEqual(onePaid(3))
    expect(client.user.credit2).toBe(0)
    expect(client.backend.sent('postSh_handlePay').at(-1)!.params).toEqual({
      amount: '39.90', order_no: client.backend.books.sales.orders[0]!.trade_id, pay_type: 3, source: '', password: '123456',
    })
  })

  it('refuses when the balance is one cent short, and shows why the methods failed to load', async () => {
    const client = await openCheckout()
    client.user.credit2 = price - 1
    client.backend.on('postUs_payList').refuse({ code: 400, msg: '支付维护中' }, 1)
    await client.tap('支付订单')
    await client.see('支付维护中')
    await client.tap('重试')
    await client.tap(/^余额支付/)
    expect(await client.toast()).toBe('余额不足')
    await client.tap('立即支付')
    expect(await client.toast()).toBe('请选择支付方式')
  })

  it('offers the balance although nobody says how much it is', async () => {
    const client = await openCheckout()
    const payType = [{ pay_type: 3, name: 'credit', title: '余额支付' }]
    client.backend.on('postUs_payList').refuse({ code: 200, msg: '', data: { payType, userInfo: null } }, 1)
    await client.choose('余额支付')
    await enterPassword(client)
    await client.arrive(paid)
  })

  it('offers to set a missing password', async () => {
    const client = await openCheckout()
    client.user.trading_password = ''
    await client.page.reload()
    await client.choose('余额支付')
    await client.tap('去设置')
    await client.arrive('/pages/set/setPwd?type=2')
    client.user.trading_password = '654321'
    await client.back()
    await client.gone('您还未设置支付密码,是否前去设置?')
    await client.enter('654321')
    await client.arrive(paid)
    expect(client.sales()).toEqual(onePaid(3))
  })
})

describe('through a payment app', () => {
  it.each([
    { usable: ['wxpay'], types: [3, 2, 1, 8, 13], offered: ['方式3', '方式2', '方式13'] },
    { usable: [], types: [1, 2], offered: [] },
  ])('offers only what the phone can pay with: $usable', async ({ usable, types, offered }) => {
    const client = await openCheckout({
      answers: { paymentApps: usable },
      prepare: ({ books }) => void (books.settings.payMethods = types.map(pay_type => ({ pay_type, name: 'other', title: `方式${pay_type}` }))),
    })
    await client.tap('支付订单')
    await client.see(offered[0] ?? '暂无可用的支付方式')
    expect(await client.page.getByText(/^方式\d+$/).allInnerTexts()).toEqual(offered)
  })

  it('shows why the payment app could not be opened', async () => {
    const client = await openCheckout({ answers: { payment: { errMsg: 'requestPayment:fail', reason: '微信支付参数不完整' } } })
    await client.choose('微信支付')
    await client.see('微信支付参数不完整')
    await client.tap('知道了')
    await client.arrive('/pages/order/orderResult?type=3')
    expect(client.sales()).toEqual(oneUnpaid)
  })

  it.each([
    ['微信支付', 'wxpay', 2],
    ['支付宝支付', 'alipay', 1],
  ])('%s: cancelled, and paid', async (name, provider, type) => {
    const client = await openCheckout()
    await client.choose(name)
    await client.tap('取消')
    await client.arrive('/pages/order/orderResult?type=3')
    expect(client.sales()).toEqual(oneUnpaid)

    const again = await openCheckout()
    await again.choose(name)
    await again.tap('支付成功')
    await again.arrive(paid)
    expect(again.sales()).toEqual(onePaid(type))
    expect((await again.calls('payment'))[0]!.args[0]).toBe(provider)
  })

  it('hands over to the mini program, again if the user comes back unpaid, and reads the outcome from the order', async () => {
    const client = await openCheckout()
    client.backend.books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' })
    await client.choose('微信小程序')
    await client.tap('返回应用')
    const [order] = client.backend.books.sales.orders
    expect((await client.calls('weChat')).at(-1)!.args).toEqual([
      { id: 'gh_000000000000', path: `pages/index/index?payParam=${order!.trade_id}/shop/39.90/0/0`, type: 0 },
    ])
    await client.tap('支付订单')
    await denyPayment(client)
    await payInMiniProgram(client)
    await client.arrive(paid)
    expect(client.sales()).toEqual(onePaid(7))
    expect(client.backend.sent('postSh_handlePay')).toHaveLength(0)
  })

  it('opens Alipay\'s scan page without waiting for an outcome', async () => {
    const client = await openCheckout({ answers: { 'apps.open': true } })
    client.backend.books.settings.payMethods.push({ pay_type: 13, name: 'alipay', title: '支付宝扫码' })
    await client.choose('支付宝扫码')
    await expect.poll(() => client.calls('apps')).toHaveLength(1)
    expect((await client.calls('apps'))[0]!.args[0])
      .toBe('alipays://platformapi/startApp?&saId=10000007&qrcode=https://pay.example/scan/P1')
    await client.tap('支付订单')
    await client.see('请选择支付方式')
    expect(client.sales()).toEqual(oneUnpaid)
  })
})

it('asks for confirmation before abandoning a payment, also on the back key', async () => {
  const client = await openCheckout()
  await client.page.goto(`${client.backend.url}/${toFragment(`${checkout}?again=1`)}`)
  await client.arrive(/again/)
  await client.rest()
  await client.tap('支付订单')
  await client.see('请选择支付方式')
  await client.back()
  await client.tap('继续付款')
  await client.tap(/^余额支付/)
  await client.tap('立即支付')
  await client.enter('12')
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.back()
  await client.gone('是否放弃本次付款?')
  await client.page.getByLabel('已输入2位').waitFor()
  await client.back()
  await client.tap('放弃')
  await client.arrive('/pages/order/orderResult?type=2')
  expect(client.sales()).toEqual(oneUnpaid)
})

describe('when a response is lost', () => {
  it('knows that the order is paid when the phone resent the request and only the duplicate\'s refusal arrived', async () => {
    const client = await openCheckout()
    client.expectFault(/is paid already/)
    await client.page.route(/handle-pay/, async route => {
      await route.fetch()
      await route.continue()
    })
    await client.choose('余额支付')
    await client.enter()
    await client.arrive(paid)
    expect(client.sales()).toEqual(onePaid(3))
    expect(client.user.credit2).toBe(1_286_50 - price)
  })

  it('finds out at the next tap that the payment went through', async () => {
    const client = await openCheckout()
    const reconnect = await cutOff(client, /handle-pay/)
    await client.choose('余额支付')
    await client.enter()
    await client.see('网络状态不好~')
    reconnect()
    await client.tap('支付订单')
    await client.arrive(paid)
    expect(client.sales()).toEqual(onePaid(3))
    expect(client.user.credit2).toBe(1_286_50 - price)
  })

  it('pays once the network is back if the request never arrived', async () => {
    const client = await openCheckout()
    await client.choose('余额支付')
    await client.setNetwork({ offline: true })
    await client.enter()
    await client.see('网络状态不好~')
    await client.setNetwork({})
    await client.chooseAgain('余额支付')
    await client.enter()
    await client.arrive(paid)
    expect(client.sales()).toEqual(onePaid(3))
  })
})

it('ignores taps on the payment sheet while it slides in', async () => {
  const client = await openCheckout()
  await client.page.addStyleTag({ content: ':root:root { --van-duration-base: 100s }' })
  await client.tap('支付订单')
  const balance = client.page.getByRole('radio', { name: /^余额支付/ })
  await balance.waitFor()
  const { x, y } = await balance.evaluate(row => {
    row.closest('.van-popup')!.getAnimations().forEach(slide => (slide.currentTime = 99_000))
    return row.getBoundingClientRect()
  })
  await client.page.touchscreen.tap(x + 20, y + 20)
  expect(await balance.getAttribute('aria-checked')).toBe('false')
  await balance.evaluate(row => row.closest('.van-popup')!.getAnimations().forEach(slide => slide.finish()))
  await balance.tap()
  expect(await balance.getAttribute('aria-checked')).toBe('true')
})

it('creates one order and one payment despite double taps, and waits for a slow order', async () => {
  const client = await openCheckout()
  client.backend.on('postSh_placeOrder').slow(1200)
  client.backend.on('postSh_handlePay').slow(400)
  const tapTwice = (text: string) => client.find(text).evaluate((element: HTMLElement) => [element.click(), element.click()])
  await tapTwice('支付订单')
  await client.tap(/^微信支付/)
  await tapTwice('立即支付')
  await client.tap('支付成功')
  await client.arrive(paid)
  expect(client.sales()).toEqual(onePaid(2))
  expect(client.backend.sent('postSh_placeOrder')).toHaveLength(1)
  expect(client.backend.sent('postSh_handlePay')).toHaveLength(1)
})

it('shows why the order failed, and lets the user retry', async () => {
  const client = await openCheckout()
  const [sku] = client.backend.books.mall.goods[10]!.sku_list
  sku!.stock = 0
  await client.tap('支付订单')
  expect(await client.toast()).toBe('库存不足')
  await client.gone('请选择支付方式')
  sku!.stock = 1
  await client.choose('微信支付')
  await client.tap('支付成功')
  await client.arrive(paid)
})

describe('the page that hands a payment to Alipay', () => {
  const address = 'https://openapi.alipay.com/gateway.do?order=1&sign=a%2Bb'
  const at = (fields: object) => `/hetero/alipay/alipay?${new URLSearchParams({ ...fields })}`

  it('redirects after its countdown, or immediately', async () => {
    for (const type of ['', '2']) {
      const client = await openClient({ at: '/pages/login/mobile' })
      await client.page.route('https://openapi.alipay.com/**', route => route.fulfill({ body: 'Alipay' }))
      await client.page.goto(`${client.backend.url}/${toFragment(at({ payurl: address, type }))}`)
      if (!type) await client.see('正在跳转支付宝支付')
      await client.page.waitForURL(address)
    }
  })

  it.each([
    'javascript:alert(1)', 'http://openapi.alipay.com/', 'https://shop.example/', 'https://shop.example/?.alipay.com',
    'https://notalipay.com/', 'https://shop.example\\@openapi.alipay.com/',
  ])('does not redirect to %s', async payurl => {
    const client = await openClient({ at: at({ payurl, type: 2 }) })
    await client.see('参数获取失败')
    await client.arrive('/pages/index/index')
  })
})
