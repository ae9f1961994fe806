/*
 * Tests the trade in lots between members, from the seller's warehouse to the trading floor and
 * checkout, as well as mailing a lot home and obtaining lots for points. The shared open()
 * prepares a known lot, a seller and a buyer, and handTo() changes the logged-in user on the same
 * phone, so that one test can follow both sides of a sale. Several tests change the books in the
 * middle of a payment to imitate another member. Others lose a response or leave the mini program
 * unpaid, and then check that goods, money and points moved only once.
 */
import { expect, it } from 'vitest'
import type { User } from '../../backend/books'
import { plantBooks } from '../../backend/verticals/sansan/plants/books'
import { openClient, type ClientOptions } from '../client'
import { enterPassword, lookAtLast, payInMiniProgram, shownTab, viewLast } from '../mall'
import { signIn } from '../phone'

/**
 * The newest lot in the test user's warehouse has three units, which may be priced from 2 to 3.60 each. A second user is set up to buy it.
 */
async function open(options: ClientOptions = {}) {
  const client = await openClient({
    signedIn: true, ...options,
    prepare(backend) {
      const { books } = backend
      // The sku is changed before the client opens, so the pages never load the earlier prices.
      const { sku } = plantBooks(books).lots.at(-1)!
      Object.assign(sku, { line_price: 400, points: 100 })
      // The buyer's password differs from the one enterPassword uses by default for the test user,
      // so a test has to pass it explicitly. The 100.00 points cover the 30 that the purchase
      // costs.
      Object.assign(books.users[0]!, { trading_password: '654321', credit1: 100_00 })
      // A copy with its own id, which lets the order be checked for using the buyer's address and
      // not the seller's.
      books.addresses.push({ ...books.addresses[0]!, id: 91, user: books.users[0]!.no })
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  const own = plantBooks(books)
  return {
    ...client,
    own,
    lot: own.lots.at(-1)!,
    buyer: books.users[0]!,
    first: shownTab(client).locator('article').first(),
    /** Logs another user in on the same phone, and reloads at `at`. */
    async handTo(user: User, at: string) {
      // Writes the entries from signIn straight into the browser's storage, as JSON. The running
      // app does not pick them up by itself, hence the reload after going to the new address.
      await client.page.evaluate(kept => {
        for (const [name, value] of Object.entries(kept)) localStorage.setItem(name, JSON.stringify(value))
      }, signIn(books, user))
      await client.go(at)
      await client.page.reload()
    },
  }
}

/**
 * The order is points first, then money. The comparisons below rely on it.
 */
const accounts = ({ credit1, credit2 }: User) => [credit1, credit2]

it('transfers goods, money and points between two members once, even when the payment\'s response is lost', async () => {
  const client = await open({ at: '/sansan/renzhong/warehouse', prepare: ({ on }) => void on('postSanIn_tradePay').lose(1) })
  const { own, lot, buyer, user, first } = client
  const [sellerHad, buyerHad] = [accounts(user), accounts(buyer)] as [[number, number], [number, number]]

  await first.getByRole('button', { name: '挂卖' }).tap()
  await client.see('售价区间:2-3.6元')
  const price = client.page.locator('.van-stepper__input')
  // An empty price, zero, and 3.7, which is just over the upper limit of 3.6.
  for (const wrong of ['', '0', '3.7']) {
    await price.fill(wrong)
    await client.tap('确定')
    expect(await client.toast()).toBe('价格设置不正确')
  }
  expect(client.backend.sent('postSanIn_sellOrder')).toEqual([])
  await price.fill('2.3')
  // Measured while the panel is still open, because the button can no longer be located once it
  // starts to close.
  const { x, y } = (await client.find('确定').boundingBox())!
  await client.page.evaluate(([left, top]) => { // Simulates the second tap of a double tap while the panel closes.
    new MutationObserver((_, watching) => {
      // The leaving class marks the moment when the panel begins to close. The observer stops
      // before clicking, so later class changes cause no further clicks.
      if (!document.querySelector('.overlay-card-leave-active')) return
      watching.disconnect();
      // Clicks whatever lies at that point by then, a few pixels inside the button's former
      // corner. The lot must still end up on sale at 2.30.
      (document.elementFromPoint(left, top) as HTMLElement).click()
    }).observe(document.body, { subtree: true, attributeFilter: ['class'] })
  }, [x + 9, y + 9] as const)
  await client.tap('确定')
  await expect.poll(() => [lot.status, lot.sell_price]).toEqual([1, 2_30])

  await client.handTo(buyer, '/sansan/renzhong/floor')
  await first.getByText('2.3', { exact: true }).waitFor()
  await first.getByRole('button', { name: '购买' }).tap()
  await client.see('共3件')
  // Three units at 2.3 make 6.9, with 30 points on top for the lot.
  expect(await client.page.locator('.pay-bar').innerText()).toContain('¥6.9+30积分')
  await client.tap('立即购买')
  await client.tap(/^余额支付/)
  await client.tap('立即支付')
  await enterPassword(client, '654321')
  await client.arrive('/sansan/renzhong/floor')
  await client.gone(lot.goods.title)
  // What the seller gains is exactly what the buyer loses, 30.00 points and 6.90, although the
  // response to the payment was lost. Paying again would double both.
  expect(accounts(user)).toEqual([sellerHad[0] + 30_00, sellerHad[1] + 6_90])
  expect(accounts(buyer)).toEqual([buyerHad[0] - 30_00, buyerHad[1] - 6_90])
  // Matching against an array of one also proves that the lot has a single order.
  expect(own.orders.filter(order => order.lot === lot)).toMatchObject([{ user: buyer.no, order_status: 1, address: { id: 91 } }])

  await client.page.getByRole('tab', { name: '我的购买' }).tap()
  await first.getByText('￥6.9', { exact: true }).waitFor()
  await client.handTo(user, '/sansan/renzhong/warehouse')
  await client.page.getByRole('tab', { name: '已出售' }).tap()
  await first.getByText('6.9', { exact: true }).waitFor()
})

it.each([
  ['before the order', false, '来晚一步，该商品已售出或下架'],
  ['before the payment', true, '订单状态已变更，请刷新后查看'],
])('refuses a lot that someone else has bought %s', async (_, ordered, refusal) => {
  const client = await open({ at: '/sansan/renzhong/confirmOrder?id=23' })
  // The checkout address names the lot by id 23, which is found at index 22.
  const lot = client.own.lots[22]!
  const before = accounts(client.user)
  // Imitates a purchase by someone else: the lot is marked as sold, and an order already placed
  // for it here is closed. Without an order the loop changes nothing.
  const buy = () => {
    lot.status = 2
    for (const order of client.own.orders) if (order.lot === lot) order.order_status = 4
  }
  await client.see('小计')
  if (!ordered) buy()
  await client.tap('立即购买')
  if (ordered) {
    await client.tap(/^余额支付/)
    await client.tap('立即支付')
    // The purchase by the other member must fall between the order and the payment, so the
    // password prompt is awaited before the books are changed.
    await client.see('请输入交易密码')
    buy()
    await enterPassword(client)
  }
  expect(await client.toast()).toBe(refusal)
  expect(accounts(client.user)).toEqual(before)
})

it('buys at the new price when the seller changes it during the payment', async () => {
  const client = await open({ at: '/sansan/renzhong/confirmOrder?id=23' })
  const { own, user } = client
  const lot = own.lots[22]!
  const before = user.credit2
  await client.see('小计')
  await client.tap('立即购买')
  await client.tap(/^余额支付/)
  await client.tap('立即支付')
  await client.see('请输入交易密码')
  // Raises the unit price by 1.00 and closes the pending order, as that order still carries the
  // old price.
  lot.sell_price += 1_00
  for (const order of own.orders) if (order.lot === lot) order.order_status = 4
  await enterPassword(client)
  expect(await client.toast()).toBe('订单状态已变更，请刷新后查看')
  // Computed after the rise, for the number of units in the lot. The next order must both show and
  // charge this amount.
  const price = lot.sell_price * lot.goods_num
  await client.tap('立即购买')
  await expect.poll(() => client.page.getByRole('dialog', { name: '请选择支付方式' }).innerText()).toContain(String(price / 100))
  await client.tap(/^余额支付/)
  await client.tap('立即支付')
  await enterPassword(client)
  await client.see('购买成功')
  // Only the second attempt may cost anything; the refused one leaves no trace in the balance.
  expect(user.credit2).toBe(before - price)
})

it('mails a lot home once when the response is lost, and shows its order up to the receipt', async () => {
  const client = await open({ at: '/sansan/renzhong/warehouse' })
  const { own, lot, first } = client
  own.pace = 0
  const name = lot.goods.title
  await first.getByRole('button', { name: '邮寄到家' }).tap()
  await client.see('x3')
  await client.tap('确认邮寄')
  await enterPassword(client, '000000')
  expect(await client.toast()).toBe('交易密码错误')
  // Set up only after the wrong password, so that the loss falls on the attempt that succeeds.
  client.backend.on('postSanIn_receiveGoods').lose(1)
  await enterPassword(client)
  await lookAtLast(client, () => client.tap('确认邮寄'), '/sansan/renzhong/warehouse?tab=3')
  await client.see(name)
  // The order was created although its response was lost, and tapping the button again must not
  // have added another.
  expect(own.orders.filter(order => order.lot === lot)).toHaveLength(1)

  await client.back()
  await client.back()
  await client.arrive('/sansan/renzhong/warehouse')
  await client.tap('邮寄')
  await first.getByText(name).waitFor()
  await first.getByRole('button', { name: '查看详情' }).tap()
  await client.see('你的订单已在路上飞驰~')
  await client.tap('确认收货')
  await client.see('请确认收到商品后再确认收货哦')
  // The first tap only brings up the question, and this second one, on a button with the same
  // label, confirms the receipt.
  await client.tap('确认收货')
  await client.see('你的订单已完成')
  await client.page.getByRole('button', { name: '确认收货' }).waitFor({ state: 'hidden' })
})

/**
 * A line of goods in the form that the checkout address takes. The number 2 is what makes the page
 * show two pieces.
 */
const mug = { goods_id: 20_011, goods_sku_id: 0, price: '', weight: 0, spid: 2, number: 2, cart_id: '' }

it('puts goods bought with points into the warehouse', async () => {
  const client = await open({ at: '/sansan/goodsthree/index' })
  const { own, user } = client
  const [lots, points] = [own.lots.length, user.credit1]
  await client.tap(/^手工釉面陶瓷马克杯/)
  await client.tap('立即兑换')
  await client.tap('湖蓝')
  // Raises the quantity from one to two. The 800.00 points taken at the end are for both mugs, so
  // 400 each.
  await client.page.locator('.options .van-stepper__plus').tap()
  await client.tap('确定')
  await client.see('共2件')
  await client.tap('兑换')
  await enterPassword(client)
  await client.arrive('/sansan/renzhong/warehouse')
  await client.first.getByText('2个').waitFor()
  expect(own.lots.slice(lots)).toMatchObject([{ user: user.no, goods_num: 2, status: 0, goods: { id: mug.goods_id } }])
  expect(user.credit1).toBe(points - 800_00)
})

it('asks after each visit to the mini program, which reports nothing, and does not pay twice', async () => {
  const client = await open({
    prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
  })
  const { own, user } = client
  const goods = client.backend.books.offers.points.find(({ id }) => id === 20_010)!
  // Replaces the goods and the option but keeps the quantity of two, then travels to the checkout
  // as encoded JSON in the address.
  const line = { ...mug, goods_id: goods.id, goods_sku_id: goods.sku_list[0]!.id }
  const lots = own.lots.length
  await client.go(`/sansan/goodsthree/confirmOrder?goodArr=${encodeURIComponent(JSON.stringify([line]))}`)
  await client.see('共2件')
  await client.tap('兑换')
  await client.tap(/^微信小程序/)
  await client.tap('立即支付')
  // Returns without having paid. As the mini program reports nothing, the app cannot tell, and the
  // next tap on the button has to ask before going on.
  await client.tap('返回应用')
  await client.tap('兑换')
  await client.tap('继续')
  await payInMiniProgram(client)
  await viewLast(client, () => client.tap('兑换'), '/sansan/renzhong/warehouse')
  expect(own.lots.slice(lots)).toMatchObject([{ user: user.no, goods_num: 2, status: 0 }])
  expect(client.payments()).toMatchObject([{ kind: 'rzpoint', amount: 6_00 }])
  // Both visits must use the same order: a new one per visit could be paid separately.
  expect(own.pointOrders).toHaveLength(1)
})

it('names the balances after the records that are shown when the next tab is refused', async () => {
  const client = await openClient({ at: '/sansan/userthree/record', signedIn: true })
  await client.see(/^变化后积分:/)
  // Refused only after the first tab has loaded, so its records are still on the page when the
  // next tab fails. The label for the balance has to go on matching them.
  client.backend.on('getSanIn_computerDetail').refuse({ code: 500, msg: '服务繁忙', data: null })
  await client.page.getByRole('tab', { name: '算力奖励' }).tap()
  expect(await client.toast()).toBe('服务繁忙')
  await client.see(/^变化后积分:/)
})
