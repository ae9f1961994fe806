/*
 * Plays purchases in which the backend learns of a payment later than the client does, and checks
 * what the pages show meanwhile and afterwards. For the tables of selling pages and order lists,
 * hearLate lets the payment app answer with success at once and reports the order to the backend
 * during a later request. Where a test goes through the mini program, it takes the path out of the
 * recorded call and sends it to the backend's /provider/paid itself. That lets it choose the
 * moment of the notice, or leave the notice out.
 */
import { describe, expect, it } from 'vitest'
import { memberBooks } from '../backend/verticals/member/books'
import { endpointCatalogue } from '../src/api/endpoints'
import { openClient, type Client, type ClientOptions } from './client'
import { checkout, ordering, payFromBalance } from './mall'

/** A page that sells something, and what it shows to an owner. */
interface Seller {
  at: string
  prepare?: ClientOptions['prepare']
  fill?: (client: Client) => Promise<unknown>
  /**
   * Runs after the page has opened and before the first button is tapped, for input that the
   * purchase needs.
   */
  buy: string[]
  owned: string | RegExp
}

/**
 * Goes into the page's query as plain JSON text.
 */
const district = JSON.stringify({ province: '33', city: '3301', area: '330106', cityName: '杭州市', areaName: '西湖区' })

/**
 * The keys complete the test titles through %s, so they read as the subject of the sentence.
 */
const sellers: Record<string, Seller> = {
  'a membership': { at: '/creation/vip/index', buy: ['立即开通'], owned: '立即续费' },
  'a level': { at: '/member/index/new', buy: ['金牌季卡'], owned: /VIP会员\d{4}-\d\d-\d\d到期;/ },
  'a level of the old scheme': {
    at: '/member/index/old', prepare: ({ books }) => void (memberBooks(books).newScheme = false), buy: ['金牌季卡'],
    owned: '钻石会员',
  },
  'a district on the map': {
    at: `/map/territory/index?info=${district}`, buy: ['我要成为领主', '确定'], owned: '我要出售领地',
  },
  'a voucher': {
    at: '/o2o/order/index?id=100&aid=', fill: client => client.page.getByPlaceholder('请输入手机号').fill('13800000002'), buy: ['确定支付'],
    owned: /^劵码：/,
  },
  'a recharge': { at: '/pages/withdrawal/recharge', buy: ['立即充值'], owned: '1386.50' },
}

/**
 * Payment apps report success at once. The backend hears of it only after it has answered the client's next request for an order or another
 * record, so that this answer is old.
 */
async function hearLate({ page, backend }: Client) {
  // The answer runs inside the page, where it can't reach the test's variables. It leaves the
  // order on the root element, and the route handler below reads it from there. A dataset holds
  // strings, hence the JSON for an order that is an object.
  await page.evaluate(() => {
    window.phone.answers.payment = (_: unknown, order: unknown) => {
      document.documentElement.dataset.order = typeof order === 'string' ? order : JSON.stringify(order)
      return { errMsg: 'requestPayment:ok' }
    }
  })
  let heard = false
  await page.route('**', async route => {
    if (route.request().resourceType() !== 'fetch') return route.continue()
    // Fetched before the notice goes out: this response still describes the order as the backend
    // knew it without the payment. Notifying first would make the answer fresh and the test
    // pointless.
    const response = await route.fetch()
    // Stays undefined until the app has been asked for a payment, so requests before that pass
    // through without a notice.
    const order = !heard && await page.evaluate(() => document.documentElement.dataset.order)
    if (order) {
      // Set before the notice is awaited, so that a request which looks at the flag meanwhile
      // doesn't notify again.
      heard = true
      // Sent from the test's own process, not from the page, so the route above doesn't intercept
      // it.
      await fetch(`${backend.url}/provider/paid?order=${encodeURIComponent(order)}`)
    }
    await route.fulfill({ response }).catch(() => undefined) // The test may have ended.
  })
}

it.each(Object.entries(sellers))('%s shows once the backend has heard of its payment', async (_, { at, prepare, fill, buy, owned }) => {
  const client = await openClient({ at, prepare, signedIn: true })
  // Has to come before the purchase, since the app's answer and the route must be in place when
  // the payment starts.
  await hearLate(client)
  await fill?.(client)
  // The page's own buttons come first, then the choice of the payment method and its confirmation,
  // which are the same for all sellers.
  for (const text of [...buy, /^支付宝/, '立即支付']) await client.tap(text)
  await client.see(/(支付|购买|充值)成功/)
  await client.see(owned)
})

it.each<[string, at: string, button: string]>([
  ['the mall', '/pages/order/list?status=1', '去付款'],
  ['the supply chain', '/supply/order/list', '立即付款'],
  ['privilege cards', '/privilege/order/order', '立即支付'],
  ['phone credit', '/recharge/order/index', '去付款'],
  ['the cinema', '/movie/order/order', '立即支付'],
  ['packages', '/sansan/green/list', '立即支付'],
])('an order of %s stays paid in its list, although the backend hears of it late', async (_, at, button) => {
  const client = await openClient({ at, signedIn: true, prepare({ books: { sales } }) {
    sales.orders = sales.orders.filter(order => order.order_status === 1).slice(0, 3) // Long lists render only the rows in view.
  } })
  await hearLate(client)
  await client.see(button)
  // Counts just the visible buttons with exactly this name, so a page kept in the background
  // doesn't add to the number.
  const buttons = () => client.page.getByRole('button', { name: button, exact: true }).filter({ visible: true }).count()
  const before = await buttons()
  for (const text of [button, /^支付宝/, '立即支付']) await client.tap(text)
  await client.see('支付成功')
  await expect.poll(() => client.stored('sent')).toBeNull() // The order's record agrees.
  // Lets outstanding readings finish before the count. An old answer that brought the button back
  // would have done so by now.
  await client.page.waitForLoadState('networkidle')
  // With three unpaid orders, two buttons must remain: three would mean that the old answer won,
  // one that a second order was taken for paid.
  expect(await buttons()).toBe(before - 1)
})

describe('an order in the list that was left unpaid in an app', () => {
  /** The list has two orders from one cart, which share the number that is paid. */
  async function open() {
    // Starts on another page, so that the clock is taken over before the list opens and going back
    // from the list has somewhere to arrive.
    const client = await openClient({ at: '/pages/about/about', signedIn: true, prepare({ books: { sales, settings } }) {
      settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' })
      // Relies on the seed having an unpaid order of type 1. The copies below differ in number and
      // price but keep the same trade_id.
      const order = { ...sales.orders.find(({ order_status, order_type }) => order_status === 1 && order_type === 1)!, trade_id: 'T1' }
      // The latest order is listed first.
      sales.orders = [{ ...order, order_no: 'S2', pay_price: order.pay_price + 100 }, { ...order, order_no: 'S1' }]
    } })
    await client.takeClock()
    await client.go('/pages/order/list')
    await client.see('去付款')
    // Counts positions among the buttons that are still there, so once the first order is paid,
    // the second one moves up to 0.
    const pay = (at: number) => client.page.getByRole('button', { name: '去付款' }).nth(at).tap()
    // Extends the client itself, so the tests can use its usual methods next to these.
    return Object.assign(client, {
      pay,
      // The books run from S2 to S1 while the list shows S1 on top. Reversing gives the list's
      // order, so [2, 1] reads as S1 paid and S2 unpaid. The map makes a new array, which keeps
      // the reversal away from the books.
      states: () => client.backend.books.sales.orders.map(order => order.order_status).reverse(),
      /** The clock stands still from the return on, but timers run. Returns what tells the backend of the payment. */
      async visitApp(at = 0) {
        await pay(at)
        await client.tap('微信小程序')
        await client.tap('立即支付')
        await client.see('返回应用')
        // Stopped before the tap, so that the return itself already falls into the fixed time.
        await client.page.clock.setFixedTime(Date.now())
        await client.tap('返回应用')
        // The path handed to the mini program identifies the payment to the backend. Nothing is
        // sent until the test calls the returned function, so ignoring it leaves the order unpaid.
        const { path } = (await client.calls('weChat')).at(-1)!.args[0] as { path: string }
        return () => fetch(`${client.backend.url}/provider/paid?order=${encodeURIComponent(path)}`)
      },
    })
  }

  it('is paid again at once, when the user has said that they didn\'t pay', async () => {
    const client = await open()
    await client.visitApp()
    await client.pay(0)
    await client.see('上一笔没有收到结果，可能已成功')
    // Replaces the fixed time that visitApp has left behind, before the payment goes on.
    await client.page.clock.setSystemTime(Date.now())
    await client.tap('继续')
    await payFromBalance(client)
    await client.see('支付成功')
    expect(client.states()).toEqual([2, 1])
  })

  it('is paid again at once after a failure that the app has reported', async () => {
    const client = await open()
    await client.page.evaluate(() => void (window.phone.answers.payment = { errMsg: 'requestPayment:fail' }))
    await client.pay(0)
    for (const text of [/^支付宝/, '立即支付']) await client.tap(text)
    await client.see('支付失败或者取消支付')
    // No question is confirmed between this tap and the payment from the balance, because a
    // reported failure leaves nothing uncertain.
    await client.pay(0)
    await payFromBalance(client)
    await client.see('支付成功')
    expect(client.states()).toEqual([2, 1])
  })

  it('shows its success in place of the question whether it was paid', async () => {
    const client = await open()
    const notify = await client.visitApp()
    await client.pay(0)
    await client.see('上一笔没有收到结果，可能已成功')
    // No tap follows the notice: the page has to find out by itself while its question is open.
    await notify()
    await client.see('支付成功')
    await client.gone('上一笔没有收到结果，可能已成功')
  })

  it('isn\'t taken for another one from the same cart', async () => {
    const client = await open()
    const notify = await client.visitApp()
    // Opens the payment of S2 while the outcome of S1 is still unknown. A client that went by the
    // shared number alone would mix them up here.
    await client.pay(1)
    await client.see('请选择支付方式')
    await notify()
    // The first row has moved on to waiting for delivery, although the payment sheet of the other
    // order is open above it.
    await client.see('提醒发货')
    await client.page.clock.setSystemTime(Date.now())
    expect(await client.page.getByRole('button', { name: '去付款' }).count()).toBe(1)
    await payFromBalance(client)
    await client.see('支付成功')
    expect(client.states()).toEqual([2, 2])
  })

  it('is asked about by a keypad that was open before the order was paid in an app on a page above', async () => {
    const client = await open()
    await client.page.evaluate(() => void (window.phone.answers.payment = { errMsg: 'requestPayment:ok' }))
    await client.pay(1)
    for (const text of [/^余额支付/, '立即支付']) await client.tap(text)
    await client.see('请输入交易密码')
    // The query makes this a second list page on top of the first one, whose keypad for the second
    // row stays open below.
    await client.go('/pages/order/list?status=1')
    await client.arrive('/pages/order/list?status=1')
    for (const text of ['去付款', /^支付宝/, '立即支付']) await client.tap(text)
    await client.see('支付成功')
    await client.back()
    // The backend is not notified in this test, so the message can come only from what the client
    // remembers of the app's success.
    await client.see('这笔订单已支付，状态稍后更新')
    await client.tap('去查看')
    await client.gone('请输入交易密码')
    // The password was not entered on the keypad, so nothing may have been paid through it.
    expect(client.payments()).toEqual([])
  })

  it('is paid although the user goes back after the password, and tells them', async () => {
    const client = await open()
    await client.pay(0)
    await payFromBalance(client)
    // Leaves right after the password, without waiting for the result. The success must then
    // appear on the page below.
    await client.back()
    await client.arrive('/pages/about/about')
    await client.see('支付成功')
    expect(client.states()).toEqual([2, 1])
  })
})

// The second element runs after the return from the app and before the notice, and the third one
// checks what follows the success message.
it.each<[string, go: (client: Client) => Promise<unknown>, next: (client: Client) => Promise<unknown>]>([
  ['when the user comes back from the address book', client => client.tap(/^林小满/), async client => {
    await client.back()
    await client.arrive(/^\/pages\/order\/orderResult\?type=1/)
  }],
  ['by a toast only, above another checkout', async client => {
    await client.back()
    await client.arrive('/pages/mine/mine')
    await client.go('/supply/order/confirmOrder?goods_code=GY70002%2F1&goods_num=1')
    await client.arrive(/^\/supply\/order\/confirmOrder/)
  }, async client => {
    await client.page.waitForTimeout(2000) // The result would open after 1.2 s.
    await client.arrive(/^\/supply\/order\/confirmOrder/)
  }],
])('a payment in the mini program that is confirmed late is shown %s', async (_, go, next) => {
  const client = await openClient({ at: '/pages/mine/mine', signedIn: true, stored: ordering([1101, 1]), prepare: ({ books }) =>
    void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }) })
  // A placeholder until the next line, where the promise hands over its resolver synchronously. It
  // is therefore the real one by the time it is called.
  let notify = () => {}
  const notified = new Promise<void>(resolve => (notify = resolve))
  // Holds the readings of orders until notify is called. Later ones find the promise resolved and
  // pass at once.
  await client.page.route(`**${endpointCatalogue.postOr_orderListNew}`, async route => {
    await notified // The first reading of the order arrives after the notice.
    await route.continue()
  })
  await client.go(checkout)
  for (const text of ['支付订单', '微信小程序', '立即支付', '返回应用']) await client.tap(text)
  await go(client)
  const { path } = (await client.calls('weChat')).at(-1)!.args[0] as { path: string }
  // The backend must know of the payment before notify lets the readings through, or the first one
  // would still find the order unpaid.
  await fetch(`${client.backend.url}/provider/paid?order=${encodeURIComponent(path)}`)
  notify()
  await client.see('支付成功')
  await next(client)
})
