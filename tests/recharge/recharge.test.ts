/*
 * Drives the recharge pages in a browser through a simulated client and checks the outcome twice,
 * on the screen and in the backend's recharge books. The local open() signs a user in, remembers
 * how many orders the books already hold and adds helpers for the recharge forms. Tests then fill
 * in a form, pass the notice where one appears, settle the payment with helpers from the mall
 * module and compare the new orders and payments with literal values. Several tests hold, lose or
 * refuse a named endpoint's response, so the order of hold, tap and release is part of what they
 * check. Money is written in hundredths of a yuan, so 98_50 means 98.50.
 */
import { expect, it } from 'vitest'
import { rechargeBooks } from '../../backend/verticals/recharge/books'
import { openClient, type ClientOptions } from '../client'
import { denyPayment, lookAtLast, openTab, payFromBalance, shownTab } from '../mall'

/**
 * The counts are taken before a test acts, so ordered() can cut off whatever the books held at the
 * start. Phone and utility orders come first in its result and coin orders after them, whatever
 * their order in time. Options are spread last, so a test can override signedIn.
 */
async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, ...options })
  const own = rechargeBooks(client.backend.books)
  const [orders, coinOrders] = [own.orders.length, own.coinOrders.length]
  // A string name matches any part of a button's label, so '200元 售价' finds the button without its
  // full price. The first match wins where several labels contain it.
  const amount = (name: string) => client.page.getByRole('button', { name }).first()
  return {
    ...client,
    own,
    amount,
    choose: (name: string) => amount(name).tap(),
    type: (placeholder: string, text: string) => client.page.getByPlaceholder(placeholder).fill(text),
    company: (name: string) => client.page.getByRole('tab', { name }).tap(),
    ticks: () => client.page.getByRole('switch').tap(),
    /** The orders placed since the client opened. */
    ordered: () => [...own.orders.slice(orders), ...own.coinOrders.slice(coinOrders)],
    // The amount is renamed to money while destructuring so that it doesn't shadow the amount()
    // helper above. Payments come out as short tuples, for example ['voucherCenter', 98_50,
    // 100_00] for 98.50 yuan plus 10,000 points.
    paid: () => client.payments().map(({ kind, amount: money, points }) => [kind, money, points]),
    // Waits for the notice before accepting it. Forms that go straight to payment, such as the
    // utility bills below, must not call this, because the wait for the heading would fail.
    async agree() {
      await client.see('下单须知')
      await client.tap('已知晓，继续下单')
    },
  }
}

it('tops up a phone from the recharge centre, partly paid with points, and offers to repeat it', async () => {
  const client = await open({ at: '/recharge/index/index' })
  const { user } = client
  // Copies the two numbers before anything is bought. The same user object is read again at the
  // end, so the comparison there needs values that the payment can't change.
  const [points, balance] = [user.credit1, user.credit2]
  await client.tap('查看更多')
  await client.arrive('/recharge/telephone/index')
  await client.type('请输入手机号码', '13912345678')
  await client.tap('立即充值')
  expect(await client.toast()).toBe('请选择充值金额')
  await client.choose('100元 售价¥99.5元')
  await client.ticks()
  // The saving combines two parts: 100 − 99.5 = 0.5 yuan from the sale price and 1 yuan from the
  // points, which gives 1.5.
  await client.see('共优惠：¥1.5')
  await client.tap('立即充值')
  // Declining the notice must leave the form usable and place nothing. The list of orders below
  // would hold two entries if this first attempt had also gone through.
  await client.tap('暂不下单')
  await client.tap('立即充值')
  await client.agree()
  await payFromBalance(client)
  await client.arrive('/recharge/order/index')
  await client.see('待充值')
  expect(client.ordered().map(({ charge_no, order_status, product }) => [charge_no, order_status, product.title]))
    .toEqual([['13912345678', 2, '中国移动100元话费快充']])
  // The price of 99.50 less 1 yuan for 10,000 points leaves 98.50 to pay. Both balances must fall
  // by exactly the amounts recorded in the payment.
  expect([client.paid(), user.credit1, user.credit2]).toEqual([[['voucherCenter', 98_50, 100_00]], points - 100_00, balance - 98_50])

  // Changed only after the order was seen as 待充值, so that both states are covered. With a pace of
  // 0 the order is expected under 充值成功 when that tab opens.
  client.own.pace = 0
  await openTab(client, '充值成功')
  await client.see('充值时间')
  await shownTab(client).getByText('再来一单').first().tap()
  await client.arrive('/recharge/telephone/index?rechargeTel=13912345678&type=1')
  // Takes the last matching field because the phone page visited earlier may still be in the
  // document with the same placeholder. Polling allows for the number being filled in after the
  // page has arrived.
  await expect.poll(() => client.page.getByPlaceholder('请输入手机号码').last().inputValue()).toBe('13912345678')
})

it('tops up the number that was pasted, not the last one nor a mixture of both', async () => {
  const client = await open({ at: '/recharge/telephone/index', stored: { rechargeTel: '13912345678' } })
  const field = client.page.getByPlaceholder('请输入手机号码')
  // Puts the caret at a chosen position and inserts the text in one go. insertText fires an input
  // event without key events, so the page sees a single change, as with a paste, not a series of
  // typed digits.
  const paste = async (text: string, at: number) => {
    await field.evaluate((input: HTMLInputElement, caret) => input.setSelectionRange(caret, caret), at)
    await client.page.keyboard.insertText(text)
  }
  await expect.poll(() => field.inputValue()).toBe('13912345678')
  // Clearing must outlast the stored number. Leaving the app and visiting another page give the
  // page two occasions to fill the field from storage again.
  await client.page.getByRole('button', { name: '清空' }).tap()
  await client.leaveAndReturn()
  await client.go('/recharge/order/index')
  await client.arrive('/recharge/order/index')
  await client.back()
  await client.arrive('/recharge/telephone/index')
  // The check that follows reads the field once, and an empty field would satisfy it at once.
  // Resting first gives a late refill the chance to show up and fail the test.
  await client.rest()
  expect(await field.inputValue()).toBe('')

  await field.tap()
  await paste('13700000001', 0)
  // The caret stands after 13700, so plain insertion would give 22 digits: 13700, then
  // 13700000002, then 000001. The field must end up with the pasted number alone.
  await paste('13700000002', 5)
  expect(await field.inputValue()).toBe('13700000002')
  // Four more digits after a complete number make 15, and 0003 is no phone number by itself. The
  // page must complain and keep the number it had.
  await paste('0003', 11)
  expect([await client.toast(), await field.inputValue()]).toEqual(['请输入正确的号码', '13700000002'])
  // The country code and the spaces have to go, which leaves 13800000003. That is the number
  // expected in the order at the end.
  await paste('+86 138 0000 0003', 11)
  await client.choose('100元 售价¥99.5元')
  await client.tap('立即充值')
  await client.agree()
  await payFromBalance(client)
  await expect.poll(() => client.ordered().map(({ charge_no }) => charge_no)).toEqual(['13800000003'])
})

it('charges the full price for the next top-up once the points are spent', async () => {
  const client = await open({ at: '/recharge/telephone/index?rechargeTel=13912345678' })
  // Enough for one discount but not for two: the first top-up takes 10,000 of the 15,000 points,
  // and the 5,000 left don't reach the 10,000 used before. The second payment is therefore 99.50
  // with 0 points.
  client.user.credit1 = 150_00
  await client.choose('100元 售价¥99.5元')
  await client.ticks()
  await client.tap('立即充值')
  await client.agree()
  await payFromBalance(client)
  await client.arrive('/recharge/order/index')
  await client.back()
  await client.see('￥99.50')
  await client.tap('立即充值')
  await client.agree()
  await payFromBalance(client)
  await expect.poll(client.paid).toEqual([['voucherCenter', 98_50, 100_00], ['voucherCenter', 99_50, 0]])
})

it.each<[string, inList: boolean]>([
  ['places a new order if the last one was paid in the list', true], ['places no new order if the last one turns out to be paid', false],
])('%s, after the mini program and a look at the orders', async (_, inList) => {
  const client = await open({
    at: '/recharge/telephone/index?rechargeTel=13912345678',
    // Adds the mini program to the payment methods before the page opens, so that it can be picked
    // by its title below.
    prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
  })
  const order = async () => {
    await client.tap('立即充值')
    await client.agree()
  }
  await client.choose('100元 售价¥99.5元')
  await order()
  // Goes to the mini program and comes back without a result, which leaves the page unsure whether
  // the order was paid. The next attempt must therefore show the warning instead of silently
  // ordering again.
  for (const text of ['微信小程序', '立即支付', '返回应用']) await client.tap(text)
  await order()
  await client.see('上一笔没有收到结果，可能已成功')
  await client.tap('去查看')
  await client.arrive('/recharge/order/index')
  // A locator is looked up anew on each use, so it can be defined before the order is on the
  // screen.
  const unpaid = shownTab(client).getByText('去付款').first()
  if (inList) {
    await unpaid.tap()
    await denyPayment(client)
    // The backend hears of it late.
    await client.page.evaluate(() => void (window.phone.answers.payment = { errMsg: 'requestPayment:ok' }))
    // The phone now reports success, although the backend has not recorded the payment. The page
    // must go by the phone's answer here, which is why the first order still has status 1 at the
    // end.
    for (const text of [/^支付宝/, '立即支付']) await client.tap(text)
    await client.see('支付成功')
  } else await unpaid.waitFor()
  await client.back()
  // The dots stand for the slashes of the path. Without an end anchor, the pattern accepts
  // whatever query follows.
  await client.arrive(/^.recharge.telephone/)
  if (!inList) {
    // The path handed to the last mini program call identifies the order to the provider endpoint.
    // Reporting it paid only after the return to the form means that the page can learn of it no
    // earlier than the next attempt.
    const { path } = (await client.calls('weChat')).at(-1)!.args[0] as { path: string }
    await fetch(`${client.backend.url}/provider/paid?order=${encodeURIComponent(path)}`)
  }
  await order()
  if (inList) await payFromBalance(client)
  else await client.see('支付成功')
  // Paid in the list, the first order keeps status 1 in the books and a second one is paid, giving
  // [1, 2]. In the other case the single order has become 2, and another entry would mean a double
  // purchase.
  await expect.poll(() => client.ordered().map(({ order_status }) => order_status)).toEqual(inList ? [1, 2] : [2])
})

it('pays the price shown for the carrier shown, despite rapid changes and late responses', async () => {
  const client = await open({ at: '/recharge/telephone/index?rechargeTel=13912345678' })
  const { backend } = client
  await client.choose('100元 售价¥99.5元')
  await client.ticks()
  // Holds the answer on whether points apply to the 200 yuan product of the first carrier. It is
  // released after the carrier has changed, so it arrives for a product that is no longer on the
  // screen.
  const rule = backend.on('postRec_checkCoupon').hold()
  await client.choose('200元 售价¥199元')
  // With the product lists held, three quick carrier changes leave several requests open at once.
  // Only the list of the carrier chosen last may be shown after the release.
  const products = backend.on('getRec_products').hold()
  await client.company('电信')
  await client.gone('话费快充')
  await client.company('联通')
  await client.company('电信')
  products.release()
  rule.release()
  // Points can't be used for ported numbers, even if the switch was on before.
  await client.choose('200元 售价¥183元')
  await client.see('￥183.00')
  // count() doesn't wait, so the price is awaited first. By then the page has settled on the new
  // product and the late rule has been released.
  expect(await client.page.getByRole('switch').count()).toBe(0)

  const order = backend.on('postRec_placeOrder').hold()
  await client.tap('立即充值')
  await client.agree()
  // The carrier may be changed only once the request has left. Otherwise the test would cover a
  // change before ordering, not one during it.
  await expect.poll(() => backend.sent('postRec_placeOrder').length).toBe(1)
  // force skips the check that the tab can receive the tap, since something may cover it while the
  // order is under way. The tap must not alter the price shown or the product paid.
  await client.page.getByRole('tab', { name: '移动' }).tap({ force: true })
  order.release()
  await client.see('183.00')
  await payFromBalance(client)
  await client.arrive('/recharge/order/index')
  expect(client.ordered().map(({ product }) => product.title)).toEqual(['中国电信200元携号转网话费'])
  expect(client.paid()).toEqual([['voucherCenter', 183_00, 0]])
})

it('pays a recharge from the order list after the response to its order was lost', async () => {
  const client = await open({
    at: '/recharge/coin/index?type=14&rechargeTel=13912345678', prepare: ({ on }) => void on('postRecTr_PlaceOrder').lose(1),
  })
  await client.choose('300快币')
  await client.tap('立即充值')
  // The backend placed the first order although its response was lost, so a second tap must lead
  // to the order list. The single title expected below shows that nothing was ordered twice.
  await lookAtLast(client, () => client.tap('立即充值'), '/recharge/order/index?type=2')
  await shownTab(client).getByText('去付款').first().tap()
  await payFromBalance(client)
  await expect.poll(client.paid).toHaveLength(1)
  expect(client.ordered().map(({ product }) => product.title)).toEqual(['快手300快币'])
  expect(client.paid()).toEqual([['kscoin', 30_00, 0]])
})

// The rows run through one form with different requirements. Complaints are expected in a fixed
// order: account number, amount, region, then the address for gas or the verification for the
// southern grid. Each is triggered before its field is filled in, so moving a step breaks the
// expected messages.
it.each([
  ['state grid', '/recharge/electricity/index', ['河北省', '唐山市'], '国家电网200元电费', '198'],
  ['southern grid', '/recharge/electricity/index?type=8', ['云南省', '大理白族自治州'], '南方电网200元电费', '198'],
  ['gas', '/recharge/gas/index', ['浙江省', '杭州市'], '中国燃气200元燃气费', '198'],
])('pays a utility bill: %s', async (kind, at, region, title, price) => {
  const client = await open({ at })
  const complains = async (about: string) => {
    await client.tap('立即充值')
    expect(await client.toast()).toBe(about)
  }
  await complains(kind === 'gas' ? '请输入户号' : '户号格式不正确')
  await client.type('请输入户号', '3301086421')
  // The field already holds 3301086421, and the pasted number differs only in its last digits and
  // has spaces around and inside it. The order must carry 3301086420, neither the old number nor
  // both joined.
  await client.page.keyboard.insertText(' 3301 086420 ') // Pasted at the end of another number.
  await complains('请选择充值金额')
  await client.choose('200元 售价')
  await complains('请选择缴费区域')
  await client.tap('请选择城市')
  for (const name of region) await client.tap(name)
  await client.see(region.join('-'))
  if (kind === 'gas') {
    await complains('请输入详细地址')
    await client.type('请填写住址信息', '文三路 188 号 3 幢 502')
  }
  if (kind === 'southern grid') {
    await complains('请选择校验方式')
    await client.tap('请选择验证类型')
    await client.tap('确认')
    await complains('请输入身份证后六位')
    await client.type('请输入身份证后六位', '120034')
  }
  await client.tap('立即充值')
  await payFromBalance(client)
  await client.arrive('/recharge/order/index')
  expect(client.ordered().map(({ charge_no, product }) => [charge_no, product.title])).toEqual([['3301086420', title]])
  // The row gives the price in yuan as text, so '198' becomes 19800 here. No points take part.
  expect(client.paid()).toEqual([['voucherCenter', Number(price) * 100, 0]])
})

it.each([
  ['/recharge/index/index', '国家电网'], ['/recharge/telephone/index', '联通'],
])('keeps the controls of %s in place when the request for its banner is refused', async (at, control) => {
  // Starts as an empty function because prepare assigns the real release while the client is being
  // opened. The request stays unanswered until the test calls it.
  let answer = () => {}
  const client = await open({
    at, prepare: ({ on }) => void (answer = on('getRec_pages').refuse({ code: 500, msg: '系统繁忙' }).hold().release),
  })
  await client.see(control)
  await client.rest()
  // The bounding box includes position and size, so both a shift and a resize would be noticed.
  // The exact match keeps longer texts that contain the name out of the lookup.
  const place = () => client.page.getByText(control, { exact: true }).boundingBox()
  const before = await place()
  answer()
  // The banner's title shows that the refused answer has been handled. Measuring earlier would
  // compare the page with itself before anything could move.
  await client.page.locator('.banner-title').waitFor()
  expect(await place()).toEqual(before)
})

it.each([0, null])('asks whether points can be used for a product of source %s, and accepts 0 as a verification type', async source => {
  const client = await open({ at: '/recharge/index/index' })
  // refuse() sends whatever envelope it is given, so with code 200 it serves as a fixed successful
  // answer. Type 0 is the case of interest, as a plain truth test would take it for no choice at
  // all.
  client.backend.on('postRec_threeAuth').refuse({ code: 200, data: [{ type: 0, val: '身份证后六位' }] })
  client.backend.on('postRec_checkCoupon').refuse({ code: 200, data: { coupon_switch: 0, coupon_type: 1 } })
  // The pattern can also match scripts whose address contains "products", so requests other than
  // fetch pass through unchanged. For the rest, the real answer is fetched and only source is
  // replaced in each product.
  await client.page.route(/products/, async route => {
    if (route.request().resourceType() !== 'fetch') return route.continue()
    const json = await (await route.fetch()).json()
    await route.fulfill({ json: { ...json, data: json.data.map((product: object) => ({ ...product, source })) } })
  })
  await client.go('/recharge/electricity/index?type=8&rechargeElec=3301086420')
  await client.choose('200元 售价')
  // Both 0 and null must reach the backend as they are. The exact list also proves that the
  // question was asked once.
  await expect.poll(() => client.backend.sent('postRec_checkCoupon').map(({ params }) => params)).toEqual([{ source }])
  for (const step of ['请选择城市', '云南省', '大理白族自治州', '请选择验证类型', '确认', '立即充值']) await client.tap(step)
  // Being asked for the digits means that type 0 counted as chosen. Had it been taken for missing,
  // the page would have asked for the verification type again.
  expect(await client.toast()).toBe('请输入身份证后六位')
})

it.each([
  ['', 'postRec_orderList', { isp: 13, product_name: '新奥燃气100元' }, '新奥', '请输入户号'],
  ['?type=2', 'postRecTr_orderList', { order_type: '抖音', product_name: '抖音300抖币' }, '抖音', '请输入手机号码'],
  ['?type=2', 'postRecTr_orderList', { order_type: '快手', product_name: '快手300快币' }, '快手', '请输入手机号码'],
] as const)('repeats an order at its own company, even one in an unknown state: %s %s %o', async (query, list, own, company, field) => {
  // Status 0 is the unknown state of the title. The row's own fields decide the company, by isp
  // for a utility order and by order_type for a coin order.
  const order = { ...own, id: 1, order_no: 'CZ1', order_status: 0, charge_no: '13912345678', pay_price: '99.00' }
  const client = await open({
    at: `/recharge/order/index${query}`, prepare: ({ on }) => void on(list).refuse({ code: 200, msg: '', data: [order] }),
  })
  await client.tap('再来一单')
  await client.page.getByRole('tab', { name: company, selected: true }).waitFor()
  expect(await client.page.getByPlaceholder(field).inputValue()).toBe('13912345678')
})

it('orders what was on the screen at the tap, whatever arrives under the notice', async () => {
  let answer = () => {}
  const client = await open({ at: '/recharge/telephone/index?rechargeTel=13912345678', prepare({ books, on }) {
    // The books already enforce the restriction, but the held page data keeps the form from
    // knowing it. That lets another person's number get as far as the order request.
    rechargeBooks(books).ownNumberOnly = true
    answer = on('getRec_pages').hold().release
  } })
  const { backend } = client
  await client.choose('100元 售价¥99.5元')
  await client.ticks()
  await client.see('共优惠：¥1.5')
  // Without the rule for the 200 yuan product, the page can't offer points for it, so the earlier
  // saving has to disappear. The tap happens in this state.
  const rule = backend.on('postRec_checkCoupon').hold()
  await client.choose('200元 售价¥190元')
  await client.gone('共优惠：¥1.5')
  await client.tap('立即充值')
  await client.see('下单须知')
  answer()
  rule.release()
  await client.see(/空号、停机号/)
  await client.agree()
  await client.see('只能充值登录的手机号码')
  // The answers released under the notice must not change the order: it still carries the typed
  // number and no points. The backend then turns it down, and the field switches to the user's own
  // number.
  expect(backend.sent('postRec_placeOrder').map(({ params }) => [params.charge_no, params.use_coupon])).toEqual([['13912345678', 0]])
  await expect.poll(() => client.page.getByPlaceholder('请输入手机号码').inputValue()).toBe(client.user.mobile)
})

it('tops up only the user\'s own number if the operator requires it', async () => {
  const client = await open({
    at: '/recharge/telephone/index?rechargeTel=13912345678', prepare: ({ books }) => void (rechargeBooks(books).ownNumberOnly = true),
  })
  await client.see('平台限制只能充值登录的手机号码')
  const field = client.page.getByPlaceholder('请输入手机号码')
  expect([await field.inputValue(), await field.isDisabled()]).toEqual([client.user.mobile, true])
})

it.each(['/recharge/order/index', '/recharge/order/index?type=2'])('pays and deletes unpaid orders in %s', async at => {
  const client = await open({ at })
  const books = at.includes('type') ? client.own.coinOrders : client.own.orders
  const { order_no, pay_price, coupon_price } = books.at(-1)!
  // A copy with its own id and number gives the list a second unpaid order that can be deleted
  // without touching the original. The values for the payment check were taken from the original
  // before this push.
  const waiting = { ...books.at(-1)!, id: 900, order_no: 'CZ900' }
  books.push(waiting)
  await openTab(client, '待付款')
  // Newer orders are listed first, so the copy is the first article and the original the last.
  // After the deletion both locators would resolve to the original.
  const [newest, older] = [shownTab(client).locator('article').first(), shownTab(client).locator('article').last()]
  await newest.getByText('删除订单').tap()
  await client.see('是否删除此订单?')
  await client.tap('确认')
  await client.gone('CZ900')
  // toContain compares objects by identity, so this looks for the very object pushed above and not
  // for one with equal fields.
  expect(books).not.toContain(waiting)
  await older.getByText('去付款').tap()
  await payFromBalance(client)
  await expect.poll(() => client.payments().map(({ number, amount, points }) => [number, amount, points]))
    .toEqual([[order_no, pay_price, coupon_price * 100]])
  await expect.poll(() => shownTab(client).locator('article').count()).toBe(0)
})
