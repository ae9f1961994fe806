/*
 * Walks through the gift bag pages as a signed-in user and compares what the screen says with the
 * backend's books. `open` removes the user's own gift orders before the first page loads, so
 * whatever `bought` returns was made by the test itself. Orders are placed by taps, paid through
 * the shared helpers, and then read back from the same live books. The last group calls
 * `openClient` directly because it needs the orders that are there from the start.
 */
import { describe, expect, it } from 'vitest'
import { memberBooks } from '../../backend/verticals/member/books'
import { openClient, type ClientOptions } from '../client'
import { denyPayment, openTab, payFromBalance, payInMiniProgram, shownTab } from '../mall'

const orders = '/member/orderList/list'
const checkout = '/member/order/confirmOrder?id=30301'

/** Opens a client whose test user has no gift bag orders yet. */
async function open(options: ClientOptions = {}) {
  const client = await openClient({
    signedIn: true, at: checkout, ...options,
    // Stands after the spread, so a caller's `prepare` cannot replace it. The caller's function
    // runs last and finds the books already without this user's orders.
    prepare(backend) {
      const own = memberBooks(backend.books)
      own.giftOrders = own.giftOrders.filter(({ user }) => user !== '100002')
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  const own = memberBooks(books)
  return {
    ...client,
    own,
    // These are functions because the books change during a test. A list computed here would be
    // filtered before anything was bought and would stay empty.
    bought: () => own.giftOrders.filter(({ user }) => user === '100002'),
    paid: () => client.payments().map(({ number, pay_type, amount }) => [number, pay_type, amount]),
  }
}

it('sells a gift bag, from the level page to the receipt, to the last picked address', async () => {
  const client = await open({ at: '/member/index/index' })
  const { user, own } = client
  // The balance is copied as a number before the purchase, since `user` is the live record and its
  // credit2 is lower afterwards.
  const [gift, balance] = [own.gifts[2]!, user.credit2]
  const price = gift.price - gift.discount

  await client.tap('查看更多')
  await client.arrive('/member/goodsList/index')
  await client.gone('会员升级')
  await client.tap(gift.title)
  await client.tap('立即获取权益')
  // The choice of M has to reach the order: it is checked further down as the sku with id 30302.
  await client.tap('M')
  await client.see('己选: M')
  await client.tap('确定')
  await client.arrive(/confirmOrder/)
  // The remark is typed before the detour to the addresses, so finding it in the order proves that
  // it survives leaving the page and returning.
  await client.page.getByPlaceholder('请输入备注信息').fill('放前台')
  await client.tap(/文三路/)
  await client.tap(/平江路/)
  await client.arrive(/confirmOrder/)
  await client.see(/平江路/)
  await client.tap('支付订单')
  await payFromBalance(client)
  // Prices are counted in cents, while the address carries yuan with two decimals: 179_00 would
  // appear as 179.00.
  await client.arrive(`/member/order/orderResult?type=1&amount=${(price / 100).toFixed(2)}`)
  const [order] = client.bought()
  expect(order).toMatchObject({ remarks: '放前台', address: { address: '平江路 66 号' }, sku: { id: 30302 } })
  expect(client.paid()).toEqual([[order!.trade_id, 3, price]])
  expect([user.credit2, user.user_level.name]).toEqual([balance - price, '金牌会员'])

  await client.tap('查看订单')
  await client.tap('提醒发货')
  await client.see('提醒发货成功')
  // Changed only after the reminder, because an order can be reminded of shipping only while it
  // waits for it. The next tab lists goods that are already on their way.
  own.pace = 0
  await openTab(client, '待收货')
  await client.tap('查看物流')
  await client.see('国内承运人：顺丰速运')
  await client.back()
  await client.gone('国内承运人')
  await client.tap('确认收货')
  await client.see('请确认收到商品后再确认收货哦')
  // The button of the question has the same label as the one that opened it, so the text is tapped
  // twice with the question awaited in between. Deleting works the same way below.
  await client.tap('确认收货')
  await client.gone(order!.order_no)
  await openTab(client, '已完成')
  await client.tap(gift.title)
  await client.see('您的订单己签收，欢迎再次光临')
  await client.tap('删除订单')
  await client.see('确定要删除这笔订单吗？删除后无法恢复')
  await client.tap('删除订单')
  await client.arrive(orders)
  await client.gone(order!.order_no)
  // The order must have left the books too, not just the list on the screen.
  expect(client.bought()).toEqual([])
})

describe('no duplicate order or payment', () => {
  it('after a visit to the mini program that ended without a payment', async () => {
    const client = await open({
      // Adds the mini program to the ways to pay, under the pay_type 7 that the recorded payment
      // must show later. `void` drops the number that `push` returns.
      prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
    })
    // Goes to the mini program and comes back without paying, which leaves an unpaid order behind.
    for (const text of ['支付订单', /^微信小程序/, '立即支付', '返回应用']) await client.tap(text)
    await expect.poll(() => client.backend.sent('postMe_lists').length).toBe(1) // The order is read on the user's return.
    await client.tap('支付订单')
    await denyPayment(client)
    await payInMiniProgram(client)
    await client.arrive(/orderResult\?type=1/)
    const [order] = client.bought()
    // Two taps on the pay button must end in a single order, so the second attempt has to take up
    // the unpaid one.
    expect(client.bought()).toHaveLength(1)
    expect(client.paid()).toEqual([[order!.trade_id, 7, 179_00]])
    // Only the last call counts, because the visit without a payment went to the mini program too.
    // The price of 179_00 cents is passed as 179.00.
    expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([
      { path: `pages/index/index?payParam=${order!.trade_id}/vipShop/179.00/0/0` },
    ])
  })

  it('after the order\'s response was lost', async () => {
    // The backend places the order, but the client never gets the answer. The 1 limits this to a
    // single request.
    const client = await open({ prepare: ({ on }) => void on('postMe_placeOrder').lose(1) })
    await client.tap('支付订单')
    await client.see('暂时无法确认结果')
    // The second tap must not order again. It leads to a question from which the user can look at
    // the orders instead.
    await client.tap('支付订单')
    await client.tap('去查看')
    await client.arrive(orders)
    await client.tap('去付款')
    await payFromBalance(client)
    await client.see('支付成功')
    expect(client.bought().map(({ order_status }) => order_status)).toEqual([2])
    expect(client.paid()).toHaveLength(1)
  })
})

it('orders nothing without a trading password, and continues as soon as one is set', async () => {
  const client = await open({ prepare: ({ books }) => void (books.users[1]!.trading_password = '') })
  await client.see('应付金额')
  await client.tap('支付订单')
  await client.tap('取消')
  await client.gone('您还未设置支付密码')
  await client.tap('支付订单')
  await client.tap('去设置')
  await client.arrive('/pages/set/setPwd?type=2')
  // Checked after both a cancelled and an accepted question, so neither path may have placed an
  // order.
  expect(client.bought()).toEqual([])
  // Written straight into the user's record instead of through the form. The checkout has to
  // notice the change when the user comes back.
  client.user.trading_password = '123456'
  await client.back()
  await client.arrive(checkout)
  await client.tap('支付订单')
  await payFromBalance(client)
  await client.arrive(/orderResult\?type=1/)
})

it('refuses a sold-out gift bag, and lists numeric options first', async () => {
  const client = await open({
    at: '/member/goodsDetail/index?goodsId=307', prepare: ({ books }) => void (memberBooks(books).gifts[6]!.skus[2]!.stock = 0),
  })
  await client.tap('立即获取权益')
  // The comparison includes the order on the page: both numbers come before the option that is not
  // one.
  expect(await client.page.locator('.options li').allInnerTexts()).toEqual(['2019', '2021', '典藏'])
  await client.tap('典藏')
  await client.see('库存 0')
  // The sold-out option can still be picked. The refusal comes only on confirmation.
  await client.tap('确定')
  expect(await client.toast()).toBe('超出最大库存')
})

describe('an order', () => {
  it('loads without its deadline and tracking, and can be abandoned, cancelled or paid on its detail page', async () => {
    const client = await openClient({
      at: orders, signedIn: true,
      prepare({ books, on }) {
        const own = memberBooks(books)
        const unpaid = own.giftOrders.at(-1)!
        // A copy of the last order with its own numbers, goods and price gives the list two unpaid
        // orders, one to cancel and one to pay.
        own.giftOrders.push({ ...unpaid, order_no: 'LB-1', trade_id: 'T-1', gift: own.gifts[0]!, sku: own.gifts[0]!.skus[0]!, pay_price: 168_00 })
        // Without a number the responses stay lost until `normalAll` is called, so the first order
        // has to open without them.
        on('postMe_limitTime').lose()
        on('postMe_expressInfo').lose()
      },
    })
    const own = memberBooks(client.backend.books)
    // The copy was pushed last, so it comes second in the slice. It is named `first` because it is
    // opened first.
    const [second, first] = own.giftOrders.slice(-2)
    // The same goods also appear in other orders further down.
    const openOrder = ({ order_no, gift }: typeof own.giftOrders[number]) =>
      shownTab(client).locator('article', { hasText: order_no }).getByText(gift.title).tap()
    await openOrder(first!)
    await client.see('需付款:')
    await client.tap('去付款')
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.tap('放弃')
    client.backend.normalAll()
    await client.tap('取消订单')
    await client.tap('确定')
    await client.see('取消原因：买家取消')
    await client.back()
    await client.gone('订单详情')
    await expect.poll(() => shownTab(client).locator('article').first().innerText()).toContain('已取消')

    await openOrder(second!)
    // The deadline can be shown now because `normalAll` has ended the losses.
    await client.see(/剩余\d+小时\d+分\d+秒自动关闭/)
    await client.tap('去付款')
    await payFromBalance(client)
    await client.see('实付款:')
    expect(client.backend.books.payments.at(-1)).toMatchObject({ number: second!.trade_id, amount: second!.pay_price, paid: true })
  })

  it('of the team shows its status, and its times when expanded', async () => {
    const client = await openClient({ at: orders, signedIn: true })
    await client.tap('团队订单')
    await client.page.getByRole('tab', { name: '待结算' }).tap()
    const card = shownTab(client).locator('article').first()
    await expect.poll(() => card.innerText()).toContain('待结算')
    // The wait above makes sure that the card has its text. On an empty card this check would pass
    // without proving anything.
    expect(await card.innerText()).not.toContain('收货时间')
    await card.getByText(/付款时间：/).tap()
    await expect.poll(() => card.innerText()).toMatch(/收货时间：\s*暂无/)
  })
})
