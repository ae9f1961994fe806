/*
 * Buys electronic and physical cards through the shop's pages, then compares what the pages show
 * with the payments and orders the backend recorded. `open` starts each test with no orders and a
 * fixed balance, and hands back live views of the card shop's records and the payments made. The
 * tests share the number field helper and cover quantity limits, delivery addresses, cards that
 * cannot be bought, and payments given up halfway. Amounts are whole hundredths, so `384_00`
 * stands for 384.00.
 */
import { expect, it } from 'vitest'
import { cardBooks } from '../../backend/verticals/ecard/books'
import { openClient, type Client, type ClientOptions } from '../client'
import { openTab, payFromBalance, shownTab } from '../mall'

/** Opens a client with no orders and enough balance for thousands of cards. */
async function open(options: ClientOptions) {
  const client = await openClient({
    signedIn: true, ...options,
    // This replaces the `prepare` spread in from `options`, so it has to call that one itself. It
    // does so last; otherwise the reset would wipe the orders a test sets up.
    prepare(backend) {
      cardBooks(backend.books).orders = []
      backend.books.users[1]!.credit2 = 20_000_00
      options.prepare?.(backend)
    },
  })
  return {
    ...client,
    shop: cardBooks(client.backend.books),
    // A function rather than a value, so that each call also sees the payments made since the last
    // one.
    paid: () => client.payments().map(each => [each.pay_type, each.amount]),
  }
}

/**
 * A refused number leaves the field open. To try another one, a test fills the field again
 * directly, since this helper would first tap the stepper behind it.
 */
async function typeNumber({ page, tap }: Pick<Client, 'page' | 'tap'>, number: string) {
  await page.locator('.page:last-child .van-stepper__input').tap()
  await page.getByPlaceholder('请输入您的购买数量').fill(number)
  await tap('确定')
}

it('sells up to 2,000 electronic cards in one order', async () => {
  const client = await open({ at: '/ecard/index/index' })
  await client.tap('在线购卡')
  await client.page.getByAltText('早餐小额卡').tap()
  await client.see('单次最少购买量10张，购买最大量2000张')
  // `force` skips Playwright's wait for an actionable button, so the tap is made although the
  // quantity already stands at its limit.
  await client.page.locator('.van-stepper__minus').tap({ force: true })
  expect(await client.toast()).toBe('已经最小值')
  await typeNumber(client, '2001')
  expect(await client.toast()).toBe('已经超出购买最大值')
  await client.page.getByPlaceholder('请输入您的购买数量').fill('9')
  await client.tap('确定')
  expect(await client.toast()).toBe('最小值购买为10')
  await client.page.getByPlaceholder('请输入您的购买数量').fill('2000')
  await client.tap('确定')
  await client.page.locator('.van-stepper__plus').tap({ force: true })
  expect(await client.toast()).toBe('已经最大值')
  await client.tap('立即购买')
  await client.arrive(/orderPay/)
  await client.tap('确认支付')
  await payFromBalance(client)
  await client.arrive('/ecard/buy/orderResult?type=1&rul=1')
  await client.tap('查看订单')
  await client.see('数量:2000张')
  await client.see('已完成')

  // 2,000 cards at 9.90 each make 19,800.00, which leaves 200.00 of the initial 20,000.00.
  expect(client.paid()).toEqual([[3, 19_800_00]])
  expect(client.user.credit2).toBe(200_00)
  expect(client.shop.orders.map(({ goods_num, order_status }) => [goods_num, order_status])).toEqual([[2000, 2]])
  expect(client.shop.batches.at(-1)).toMatchObject({ user: client.user.no, size: 2000 })
})

it('orders physical cards to the chosen address, and pays an older order to another', async () => {
  const client = await open({
    at: '/ecard/buy/details?id=807', // Without a type, as operators' links may be.
    prepare({ books }) {
      const own = cardBooks(books)
      own.orders = [{ // The same cards, ordered to a different address.
        order_no: 'EC1', user: books.users[1]!.no, product: own.products[6]!, goods_num: 3, pay_price: 384_00, order_status: 1,
        address: { ...books.addresses[2]! }, created_at: Date.now(),
      }]
    },
  })
  await typeNumber(client, '3')
  await client.tap('立即购买')
  await client.see(/文三路/)
  await client.tap('确认支付')
  await payFromBalance(client)
  await client.arrive('/ecard/buy/orderResult?type=2&rul=1')
  expect(client.paid()).toEqual([[3, 384_00]])
  // The older order is still unpaid at status 1 with address 3, while the new one is paid at
  // status 2 with address 1. Equal cards, quantities and prices mean that only the address tells
  // them apart.
  expect(client.shop.orders.map(each => [each.order_status, each.address!.id])).toEqual([[1, 3], [2, 1]])

  await client.tap('查看订单')
  await client.see('待发货')
  // Must be set before the tab is opened: the order that was waiting for dispatch a moment ago has
  // to be listed there as shipped.
  client.shop.pace = 0
  await openTab(client, '已发货')
  await client.tap('确认收货')
  await client.see('您确认收到此商品了吗?')
  await client.tap('确定')
  expect(await client.toast()).toBe('确认收货成功')
  await openTab(client, '待支付')
  await client.tap('继续付款')
  await payFromBalance(client)
  await expect.poll(() => shownTab(client).locator('article').count()).toBe(0)
  expect(client.paid()).toEqual([[3, 384_00], [3, 384_00]])
  // Confirming receipt took the new order to 5. The older one has only just been paid, and its
  // exact status is left open.
  expect(client.shop.orders.map(({ order_status }) => order_status)).toEqual([expect.any(Number), 5])
})

it('shows why a card cannot be bought, and opens the result page of an abandoned payment', async () => {
  const client = await open({ at: '/ecard/buy/details?id=805&type=1' })
  await client.see('仅限合伙人购买')
  await client.go('/ecard/buy/details?id=806&type=1')
  await client.see('商品异常或下架')
  await client.go('/ecard/buy/details?id=801&type=1')
  await client.tap('立即购买')
  await client.tap('确认支付')
  await client.see('请选择支付方式')
  // Leaving the payment step and giving up leads to the result page with `rul=2`, where a
  // completed payment gives `rul=1`. The order still exists then, so it can be paid or cancelled
  // from the list.
  await client.back()
  await client.tap('放弃')
  await client.arrive('/ecard/buy/orderResult?type=1&rul=2')
  await client.see('支付失败')
  await client.tap('继续支付')
  await client.arrive('/ecard/buy/order?type=1')
  await client.tap('取消订单')
  await client.tap('确定')
  await client.gone('待支付')
  expect(client.shop.orders).toEqual([])
})
