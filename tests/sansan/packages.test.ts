/*
 * Runs a phone client against a simulated backend whose books the tests read and change directly.
 * Most tests follow one route: pick goods, reach the checkout, choose a payment, then compare the
 * page with the orders and balances in the books. Amounts in the books are in hundredths, and
 * yuan() turns them into the text the pages show. Books are shared by reference, so an order or
 * user read early shows later changes, while balances needed for comparison are copied as numbers
 * first.
 */
import { describe, expect, it } from 'vitest'
import { yuan } from '../../backend/money'
import { contributionBooks } from '../../backend/verticals/sansan/contribution'
import { goodsOfType } from '../../backend/verticals/sansan/goods'
import { packageBooks } from '../../backend/verticals/sansan/packages'
import { openClient, type Client, type ClientOptions } from '../client'
import { holdBack } from '../late'
import { enterPassword, payFromBalance, payInMiniProgram, shownTab } from '../mall'

/** Opens a client with no orders yet. The second package has no options. */
async function open(options: ClientOptions = {}) {
  const client = await openClient({
    at: '/sansan/green/index', signedIn: true, ...options,
    // Placed after the spread of options, so that it wraps the caller's prepare instead of being
    // replaced by it. The orders are emptied first, which lets a caller still add its own.
    prepare(backend) {
      packageBooks(backend.books).orders = []
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  const item = goodsOfType(books, 12)[1]!
  const { price } = item.sku_list[0]!
  // The share is the fifth of the price that the balance may cover at checkout. The balance is a
  // plain number and keeps its opening value, whereas client.user.credit2 goes on changing.
  return { ...client, own: packageBooks(books), item, price, share: price / 5, balance: client.user.credit2 }
}

/**
 * Reaches the checkout by the goods' address instead of the scheme's home page. It returns only
 * when the subtotal label is visible, so callers can use the deduction switch at once.
 */
async function checkOut(client: Client & { item: { title: string; id: number } }) {
  await client.go(`/pages/goods/goodsDetail?goodsId=${client.item.id}`)
  await client.tap('立即购买')
  await client.arrive('/sansan/green/confirmOrder')
  await client.see('小计')
}
const deduction = (client: Client) => client.page.getByRole('switch', { name: /余额抵扣/ })
/**
 * Takes the last match because a page visited earlier may still be in the document with a pay bar
 * of its own.
 */
const payBar = (client: Client) => client.page.locator('.pay-bar').last()

it('a package is bought from the scheme\'s home page, partly paid from the balance', async () => {
  const client = await open()
  const { own, price, share, balance, item } = client
  // Counted before the purchase, so that slice(entries) below leaves only what the purchase added.
  const entries = contributionBooks(client.backend.books).entries.length
  await client.tap(item.title)
  await client.tap('立即购买')
  await client.arrive('/sansan/green/confirmOrder')
  await deduction(client).tap()
  await expect.poll(() => payBar(client).innerText()).toContain(`¥${yuan(price - share)}+${yuan(share)}余额`)
  await client.tap('立即支付')
  await payFromBalance(client)

  await client.arrive('/sansan/green/list')
  await client.see('释放中')
  await client.see(`-￥${yuan(share)}`)
  // The whole price leaves the balance in two steps: the share as the deduction, then price -
  // share as the payment from the balance. Only the second step is listed as a payment.
  expect(client.user.credit2).toBe(balance - price)
  expect(client.payments().map(({ amount }) => amount)).toEqual([price - share])
  expect(own.orders.map(({ order_status, balance_price }) => [order_status, balance_price])).toEqual([[1, share]])
  // The contribution is 30% of the full price, including the part covered by the deduction, and it
  // is booked as a single entry.
  expect(contributionBooks(client.backend.books).entries.slice(entries).map(({ contribution }) => contribution)).toEqual([price * 0.3])
  await client.tap('查看详情')
  await client.see('已释放积分')
  expect(await client.stored('orderArr')).toBeNull()
})

describe('the part paid from the balance', () => {
  it('matches the price shown, despite late responses', async () => {
    const client = await open()
    const { price, own, backend } = client
    await checkOut(client)
    // Must be set up before the switch is tapped, since it is the request caused by that tap whose
    // response is to come late.
    const withBalance = holdBack(client, 'getSanGr_submitInfo')
    await deduction(client).tap()
    await withBalance.asked
    await deduction(client).tap()
    // Three requests are expected: one on opening the checkout, one for switching the deduction on
    // and one for switching it off.
    await expect.poll(() => backend.sent('getSanGr_submitInfo').length).toBeGreaterThanOrEqual(3)
    // The line break right after the price shows that no balance part stands between it and the
    // button.
    await expect.poll(() => payBar(client).innerText()).toContain(`¥${yuan(price)}\n立即支付`)
    // The response for the deduction now arrives after the one without it. If it were applied, the
    // bar would offer a reduced price while the switch is off.
    await withBalance.arrive()
    expect(await deduction(client).getAttribute('aria-checked')).toBe('false')
    expect(await payBar(client).innerText()).not.toContain('余额')
    await client.tap('立即支付')
    await payFromBalance(client)
    await client.arrive('/sansan/green/list')
    expect(own.orders.map(({ balance_price, pay_price }) => [balance_price, pay_price])).toEqual([[0, price]])
  })

  it('is refunded when the order is cancelled', async () => {
    const client = await open()
    await checkOut(client)
    await deduction(client).tap()
    await expect.poll(() => payBar(client).innerText()).toContain('余额')
    await client.tap('立即支付')
    // Closing the payment panel and giving up leaves an order that is placed but unpaid, which is
    // the state to be cancelled.
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.tap('放弃')
    await client.go('/sansan/green/list')
    // The share is taken when the order is placed, not when it is paid, so it is already missing
    // here.
    await expect.poll(() => client.user.credit2).toBe(client.balance - client.share)
    await client.tap('取消订单')
    await client.tap('确定')
    await client.see('订单已取消')
    await shownTab(client).getByText('取消订单').waitFor({ state: 'detached' })
    expect(client.user.credit2).toBe(client.balance)
  })
})

describe('an unpaid package', () => {
  // Used with openClient and not with open(), which would empty the orders that these tests need.
  const pending: ClientOptions = { at: '/sansan/green/list', signedIn: true }

  it('is paid from its detail page, also after a wrong password', async () => {
    const client = await openClient(pending)
    const [order] = packageBooks(client.backend.books).orders.slice(-1)
    await client.tap(order!.goods.title)
    await client.arrive(/^\/sansan\/green\/details/)
    await client.tap('立即支付')
    await client.tap(/^余额支付/)
    await client.tap('立即支付')
    // The wrong password must leave the order payable, since the next one is entered without
    // starting the payment again.
    await enterPassword(client, '654321')
    await client.see('交易密码错误')
    await enterPassword(client)
    await client.see('实付:')
    await client.back()
    // The list was loaded before the payment, so this passes only if it is brought up to date on
    // return.
    await expect.poll(() => shownTab(client).locator('article').first().innerText()).toContain('释放中')
    expect(client.payments()).toHaveLength(1)
  })

  it('is paid in the mini program, which receives its order number and price', async () => {
    // The method is added in prepare so that it is already offered when the app first asks for
    // payment methods.
    const client = await openClient({
      ...pending, prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
    })
    const [order] = packageBooks(client.backend.books).orders.slice(-1)
    await shownTab(client).getByText('立即支付').first().tap()
    await payInMiniProgram(client)
    await expect.poll(() => order!.order_status).toBe(1)
    // The last call is the one that opened the mini program. Its path must carry this order's
    // number and its price in yuan, not in hundredths.
    expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([
      { path: `pages/index/index?payParam=${order!.order_no}/jadeSprout/${yuan(order!.pay_price)}/0/0` },
    ])
  })
})

it('a checkout without goods shows an error and goes back', async () => {
  const client = await openClient({ at: '/sansan/green/confirmOrder', signedIn: true })
  await client.see('缺少必要参数')
  await client.arrive('/pages/index/index')
})

it.each([
  ['/sansan/goods/index', 7, '三三订单'], ['/sansan/goodstwo/index', 9, '链动订单'],
] as const)('goods of a scheme are ordered in the mall: %s', async (at, type, kind) => {
  // Removing the options after the first leaves nothing to choose, so the purchase goes straight
  // to checkout and the expected price is that of sku_list[0].
  const client = await openClient({ at, signedIn: true, prepare: ({ books }) => void goodsOfType(books, type)[0]!.sku_list.splice(1) })
  const { books } = client.backend
  const [item] = goodsOfType(books, type)
  await client.tap(item!.title)
  await client.tap('立即购买')
  await client.arrive('/pages/order/confirmOrder')
  await client.see(item!.title)
  await client.tap('支付订单')
  await payFromBalance(client)
  await client.arrive(/orderResult/)
  // These orders land in the mall's sales books, and the mall's order list marks them with the
  // name of the scheme.
  expect(books.sales.orders.at(-1)!.pay_price).toBe(item!.sku_list[0]!.price)
  await client.go('/pages/order/list')
  await client.see(kind)
})
