/*
 * Fills in the courier form, compares carriers, orders and pays, then checks the orders and
 * payments the backend recorded. The helpers must run in the form's own order: addresses and goods
 * first, then a carrier, then the order itself. Several tests disturb that path with late quotes,
 * edits after a quote, double taps, lost or missing answers and abandoned payments. Their common
 * aim is that a price always belongs to the current parcel and that a parcel is ordered and paid
 * at most once.
 */
import { expect, it } from 'vitest'
import { expressBooks, foundHeavier } from '../../backend/verticals/express/books'
import { openClient, type Client, type ClientOptions } from '../client'
import { payFromBalance, payInMiniProgram } from '../mall'

const form = '/express/express/index'
/**
 * Matches by prefix, because the form may carry a query such as `?tab=2`.
 */
const atForm = /^\/express\/express\/index/
const orders = '/express/order/index'

async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, at: form, ...options })
  const { books } = client.backend
  const own = expressBooks(books)
  // Orders are appended, so everything from this index on was made by the test, and `sent` leaves
  // out those already in the books.
  const ordered = own.orders.length
  return {
    ...client,
    own,
    sent: () => own.orders.slice(ordered),
    paid: () => client.payments().map(({ number, pay_type, amount, points }) => [number, pay_type, amount, points]),
  }
}

const quote = (client: Client, name: string) => client.page.getByRole('button', { name }).filter({ visible: true })
const plus = (client: Client) => client.page.locator('.van-stepper__plus').filter({ visible: true }).last()

const parties = ['寄', '收'] as const

async function address(client: Client, end: typeof parties[number], detail: RegExp) {
  // The position in `parties` is also the position of the button: 0 for the sender, 1 for the
  // recipient.
  await client.page.locator('.parties button').nth(parties.indexOf(end)).tap()
  await client.page.locator('li').getByText(detail).tap()
  await client.arrive(atForm)
}

async function fillParcel(client: Client, sender = /文三路/, receiver = /平江路/) {
  await address(client, '寄', sender)
  await address(client, '收', receiver)
  await client.tap('请选择物品信息')
  await client.tap('图书')
  await client.tap('确定')
}

/**
 * Needs a filled parcel; without a sender, the comparison only shows a toast.
 */
async function chooseCarrier(client: Client, name: string) {
  await client.tap(/多家快递比价/)
  await quote(client, name).tap()
  await client.tap('确定选择')
  await client.arrive(atForm)
}

it('sends an insured parcel at the quoted price less discount and points, and grants the reward', async () => {
  const client = await open({ at: '/express/index/index' })
  const { user, own } = client
  const [points, balance] = [user.credit1, user.credit2]
  await client.tap('马上去寄')
  await client.arrive(`${form}?tab=0`)
  await client.tap(/多家快递比价/)
  expect(await client.toast()).toBe('请填写寄件人信息')
  await fillParcel(client)
  await client.tap(/多家快递比价/)
  await client.see('6.50') // 9.50 less the first-parcel discount of 3
  await plus(client).tap()
  // The second kilogram adds 2: 9.50 + 2 - 3 = 8.50. Waiting for this price ensures that the quote
  // chosen next is the one for 2 kg.
  await quote(client, '北辰快递').getByText('8.50').waitFor()
  await client.tap('确定选择')

  await client.tap('保价')
  await client.tap('自定义物品价值')
  await client.page.getByPlaceholder('请输入物品价值').fill('1000')
  await client.tap('计算保费')
  await client.see('¥5.00元')
  await client.tap('确认')
  await client.tap(/是否使用/)
  await client.tap('期望上门时间')
  await client.tap(/后天/)
  await client.tap('13:00-15:00')
  await client.tap('确定')
  await client.gone('选择时间')
  // The dialog is opened again only to read the date of the chosen day. A label with 05月07日
  // becomes 05/07, the form used in the order's pickup time.
  await client.tap('期望上门时间')
  const day = (await client.page.getByRole('button', { name: '后天', pressed: true }).innerText()).replace(/(..)月(..)日.*/, '$1/$2')
  await client.tap('确定')

  // 9.50 for the first kilogram, 2 for the second, 5 for the insurance; less 3, and 1.70 for 170 points.
  await client.tap('立即下单')
  await payFromBalance(client)
  await client.see('成功消费')
  const [order] = client.sent()
  expect(order).toMatchObject({
    order_status: 1, package_weight: 2, insured: 1000_00, freight: 16_50, company_discount: 3_00, pay_price: 11_80,
  })
  expect(order!.pickup_time).toMatch(`${day} 13:00-15:00`)
  // The last figure is the points spent, also in hundredths: `170_00` is 170 points, worth 1.70.
  expect(client.paid()).toEqual([[order!.order_sn, 3, 11_80, 170_00]])
  expect([user.credit1, user.credit2]).toEqual([points - 170_00, balance - 11_80])
  // Counts the orders at status 0, the unpaid ones. The new order is at 1 and must not be among
  // them.
  expect(own.orders.filter(({ order_status }) => !order_status)).toHaveLength(2)
  await client.tap('立即收下')
  await client.arrive(orders)
})

it('asks for no quotes while the weight is being replaced, and offers none for another weight', async () => {
  const client = await open()
  await fillParcel(client)
  await client.tap(/多家快递比价/)
  await client.see('6.50')
  const weight = client.page.getByRole('spinbutton').filter({ visible: true })
  const confirm = client.page.getByRole('button', { name: '确定选择' })
  // Holds back the answer for 2 kg until `release`. By then the field says 1 again, so the late
  // prices must not be offered for it.
  const late = client.backend.on('postEx_checkChannel').hold(({ package_weight }) => Number(package_weight) === 2)
  await plus(client).tap()
  await late.taken
  await weight.fill('')
  await weight.fill('1')
  late.release()
  await expect.poll(() => confirm.isEnabled()).toBe(true)
  // An empty field is no weight: the choice is blocked at once and no request is sent.
  await weight.fill('')
  expect(await confirm.isDisabled()).toBe(true)
  await weight.fill('3')
  // 9.50 for the first kilogram and 2 for each of two more, less 3, gives 10.50.
  await client.see('10.50')
  await confirm.tap()
  await client.arrive(atForm)
  // The second 1 is a new request after the change to 2, and emptying the field twice adds none.
  expect(client.backend.sent('postEx_checkChannel').map(({ params }) => params.package_weight)).toEqual([1, 2, 1, 3])
})

it('requires a new quote after the parcel or an address changes', async () => {
  const client = await open()
  await fillParcel(client)
  await chooseCarrier(client, '青鸟速递')
  await client.see(/如快递结算后/)

  // A discarded quote shows in two ways: the form offers the comparison again, and ordering is
  // refused until a carrier is chosen.
  const needsQuote = async () => {
    await client.see(/多家快递比价/)
    await client.tap('立即下单')
    expect(await client.toast()).toBe('请选快递公司')
  }
  await client.tap('物品信息')
  await plus(client).tap()
  await client.tap('确定')
  await needsQuote()

  await chooseCarrier(client, '青鸟速递')
  await address(client, '收', /江南大道/)
  await needsQuote()

  // Viewing an address keeps the quote, editing it discards the quote, and deleting it clears the field.
  await chooseCarrier(client, '青鸟速递')
  const row = () => client.page.locator('li', { hasText: '江南大道' }).filter({ visible: true })
  await client.tap(/江南大道/)
  await row().getByText('编辑').tap()
  // Only the phone number changes, which is still enough to discard the quote.
  await client.page.getByLabel('联系方式').filter({ visible: true }).fill('0571-87654321')
  await client.tap('确定')
  await row().getByText('0571-87654321').waitFor()
  await client.back()
  await client.see(/0571-87654321/)
  await needsQuote()
  await client.tap(/江南大道/)
  await row().getByText('删除').tap()
  await client.page.getByRole('alertdialog').getByText('确定').last().tap()
  await client.gone('江南大道')
  await client.back()
  await client.see('收件人信息')
  // None of the refused attempts may have left an order behind.
  expect(client.sent()).toEqual([])
})

it('creates one order on a double tap, pays it once when the response is lost, and opens the list if there is no reward', async () => {
  const client = await open({
    at: `${form}?tab=2`,
    prepare: ({ books, on }) => {
      // Without an award there is no reward to accept, so the order list must open straight after
      // payment.
      expressBooks(books).award = 0
      on('postEx_pay').lose(1)
    },
  })
  await fillParcel(client, /文三路/, /江南大道/)
  await client.tap('快递公司')
  await quote(client, '同城小哥').tap()
  const ordering = client.page.getByRole('button', { name: '立即下单' })
  await ordering.tap()
  // `force` sends the second tap without waiting for the button to be ready, as an impatient user
  // would.
  await ordering.tap({ force: true })
  await payFromBalance(client)
  await client.arrive(orders)
  expect(client.sent()).toMatchObject([{ express_type: 1, pay_price: 14_50, order_status: 1 }])
  expect(client.paid()).toEqual([[client.sent()[0]!.order_sn, 3, 14_50, 0]])
})

it('opens the order list when the payment is abandoned', async () => {
  const client = await open({ at: `${form}?tab=1` })
  await fillParcel(client)
  await chooseCarrier(client, '云驰快运')
  await client.tap('立即下单')
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.tap('放弃')
  await client.arrive(orders)
  // The tab number is not the type: tab 1 gives `express_type` 2, while tab 2 in the test above
  // gives 1. The order stays in the books unpaid, at status 0.
  expect(client.sent()).toMatchObject([{ express_type: 2, order_status: 0 }])
})

it('stays on the form when the user declines to set a trading password, and pays the same order later', async () => {
  const client = await open({ prepare: ({ books }) => void (books.users[1]!.trading_password = '') })
  await fillParcel(client)
  await chooseCarrier(client, '青鸟速递')
  // Taken before ordering, so that the test itself decides when the page's timers run.
  await client.takeClock()
  await client.tap('立即下单')
  await client.tap(/^余额支付/)
  await client.tap('立即支付')
  await client.see('您还未设置支付密码')
  await client.tap('取消')
  // Gives any delayed move to another page two seconds to happen. The address checked below must
  // still be the form.
  await client.page.clock.runFor(2000)
  await client.tap('立即下单')
  await client.see('立即支付')
  expect(await client.address()).toBe(form)
  // The second tap on the order button has to reopen payment for the existing order, not create
  // another.
  expect(client.sent()).toHaveLength(1)
})

it('opens the order list after paying in the mini program, so that an edited form cannot order again', async () => {
  // Adds the payment method this test uses; its type 7 appears in the recorded payment, where
  // balance payments have 3.
  const client = await open({ prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }) })
  await fillParcel(client)
  await chooseCarrier(client, '青鸟速递')
  await client.tap('立即下单')
  await payInMiniProgram(client)
  await client.tap('立即收下')
  await client.arrive(orders)
  const [order] = client.sent()
  expect(client.sent()).toMatchObject([{ order_status: 1 }])
  expect(client.paid()).toEqual([[order!.order_sn, 7, order!.pay_price, 0]])
})

it('leaves the form of a paid parcel although the detail for its reward never arrives', async () => {
  // The detail request is never answered, so the page may wait only for the short `sideTimeout`
  // before it moves on to the order list.
  const client = await open({ sideTimeout: 100, prepare: ({ on }) => void on('postEx_detail').silent() })
  await fillParcel(client)
  await chooseCarrier(client, '青鸟速递')
  await client.tap('立即下单')
  await payFromBalance(client)
  await client.arrive(orders)
})

it('blocks sending while a surcharge is due', async () => {
  const client = await open({
    prepare: ({ books }) => {
      const { orders: all, campaign } = expressBooks(books)
      // Sets the campaign's status so that the check for 快递特惠 means something: the surcharge
      // notice has to appear without it.
      campaign.status = 1
      foundHeavier(all.findLast(({ user, order_status }) => user === books.users[1]!.no && order_status === 1)!, 2)
    },
  })
  await client.see('您有1单快递超重需要补差，请尽快补差，以免影响快递进度！')
  expect(await client.page.getByText('快递特惠').count()).toBe(0)
  await client.tap('去补差')
  await client.arrive('/express/overweight/index')
})
