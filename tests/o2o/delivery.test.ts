/*
 * Books couriers for a shopkeeper's orders and follows them through payment, refund, supplement
 * and cancellation. A booking needs both parties, both map positions and the kind of goods before
 * a platform can be quoted, and the helpers fill these in that order. Seeded deliveries stay in
 * the books, so `booked` skips them and returns only what the test added. Several tests lose a
 * response and then check that exactly one booking, payment or refund was made.
 */
import { expect, it } from 'vitest'
import { localBooks } from '../../backend/verticals/o2o'
import { accept, deliveryBooks, foundHeavier } from '../../backend/verticals/o2o/deliveries'
import { openClient, type Client, type ClientOptions } from '../client'
import { payFromBalance, payInMiniProgram } from '../mall'

const form = '/o2o/delivery/index'
const list = '/o2o/delivery/order'
const details = /^\/o2o\/delivery\/details/

/**
 * The first is the sender's place and the second the receiver's. They differ by 0.03 degrees of
 * latitude, about 3.3 km, so the price includes a fourth kilometre that has only been started.
 */
const places = [
  { name: '店里', address: '', latitude: 30.27, longitude: 120.13 },
  { name: '顾客家', address: '', latitude: 30.3, longitude: 120.13 },
]

/** Opens the client of a shopkeeper with an order to deliver. Only the test's own bookings and payments are counted. */
async function open({ prepare, ...options }: ClientOptions = {}) {
  const client = await openClient({
    signedIn: true, at: form, answers: { 'location.pick': places[0], 'permissions.request': 1, 'location.locate': places[0] }, ...options,
    prepare(backend) {
      // Every test here can pay in the mini program. The caller's `prepare` is taken out of the
      // options, so the spread cannot put it in place of this one.
      backend.books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' })
      prepare?.(backend)
    },
  })
  const { books } = client.backend
  const own = deliveryBooks(books)
  // Taken before the test books anything. New deliveries are added at the end, so slicing from
  // this number leaves out the seeded ones.
  const booked = own.deliveries.length
  return {
    ...client,
    own,
    booked: () => own.deliveries.slice(booked),
    paid: () => client.payments().map(({ number, pay_type, amount }) => [number, pay_type, amount]),
    refunded: () => books.refunds.map(({ number, money }) => [number, money]),
  }
}

/**
 * The form shows the sender first and the receiver second. The function ends when the form is
 * back, so calls can follow one another.
 */
async function party(client: Client, end: '寄件' | '收件', address: RegExp) {
  await client.page.locator('.party').nth(end === '寄件' ? 0 : 1).locator('button').first().tap()
  await client.page.locator('li').getByText(address).tap()
  await client.arrive(/^\/o2o\/delivery\/index/)
}

async function pin(client: Client, end: '寄件' | '收件') {
  // The phone's answer must be in place before the tap, because the tap is what asks for a
  // location.
  await client.page.evaluate(place => void (window.phone.answers['location.pick'] = place), places[end === '寄件' ? 0 : 1]!)
  await client.tap(`请选择${end}地址位置`)
}

async function choosePlatform(client: Client, name: string) {
  await client.tap('请选择配送平台')
  await client.page.getByRole('radio', { name }).tap()
  await client.tap('确定')
  // Waits until the platform is named in the form, so that an order placed next has its quote.
  await client.page.locator('.compare').getByText(name).waitFor()
}

async function describeDelivery(client: Client) {
  await party(client, '寄件', /文三路/)
  await party(client, '收件', /江南大道/)
  await pin(client, '寄件')
  await pin(client, '收件')
  await client.tap('请选择物品类型')
  await client.tap('蛋糕甜点')
  await client.tap('确定')
}

/**
 * Ordering must be refused with the request for a platform, which shows that the last change
 * discarded the quote.
 */
const quoteIsGone = async (client: Client) => {
  await client.tap('立即下单')
  expect(await client.toast()).toBe('请选择配送平台')
}

it('books a courier at the price quoted for the current details, and refunds it once', async () => {
  let order_no = ''
  const client = await open({
    at: '/o2o/merOrder/tostore',
    prepare({ books }) {
      // Runs before `open` returns, so the number is known when the test needs it. The order has
      // to be one for delivery that has no courier yet.
      order_no = localBooks(books).orders.find(({ shop, bought }) => shop.owner && bought?.delivery_type === 2 && !bought.courier)!.order_no
    },
  })
  const balance = client.user.credit2
  await client.tap('到店订单')
  await client.tap('上门订单')
  await client.tap('确认')
  await client.page.getByText('去配送').filter({ visible: true }).first().tap()
  await client.arrive(`${form}?order_no=${order_no}`)
  // The platforms stay closed while the sender is missing, as there is nothing to quote for.
  await client.tap('请选择配送平台')
  expect(await client.toast()).toBe('请填写寄件人信息')
  await describeDelivery(client)

  // Each change needs a new quote, and a different receiver also needs a new location.
  await choosePlatform(client, '闪步同城')
  // The pattern ends in a space because the field now shows more than the kind of goods. One tap
  // on plus brings the weight to 2.
  await client.tap(/^蛋糕甜点 /)
  await client.page.locator('.van-stepper__plus').filter({ visible: true }).first().tap()
  await client.tap('确定')
  await quoteIsGone(client)
  await client.tap('请选择配送平台')
  await expect.poll(() => client.page.getByRole('radio', { name: '小蜂跑腿' }).isDisabled()).toBe(true)
  await client.tap('确定')
  expect(await client.toast()).toBe('请选择配送平台')
  // Takes a new quote only to lose it again: choosing another receiver also clears the receiver's
  // location.
  await client.page.getByRole('radio', { name: '即刻送' }).tap()
  await client.tap('确定')
  await party(client, '收件', /平江路/)
  await client.tap('立即下单')
  expect(await client.toast()).toBe('请选择收件地址位置')
  await pin(client, '收件')

  await client.tap('保价设置(默认不保价)')
  // Confirming without an amount leaves the delivery uninsured.
  await client.tap('确认')
  await client.see('保价设置(默认不保价)')
  await client.tap('保价设置(默认不保价)')
  await client.page.getByPlaceholder('请输入保价金额').fill('300')
  await client.tap('确认')
  await client.see('保价金额:300')
  await choosePlatform(client, '闪步同城')
  await client.tap('立即下单')
  await payFromBalance(client)
  await client.arrive(list)

  // 9.00 for three kilometres, 1.80 for the fourth, 1.50 for the insurance.
  const [delivery] = client.booked()
  // The three parts add up to 12_30. The insured 300 yuan are kept in cents as 300_00.
  expect(client.booked()).toMatchObject([{ order_no, freight: 12_30, total_weight: 2, declared_value: 300_00, order_status: 1 }])
  expect(client.paid()).toEqual([[delivery!.order_code, 3, 12_30]])
  await client.page.locator('article', { hasText: delivery!.order_code }).getByText('查看详情').tap()
  await client.arrive(details)
  await client.tap('申请退款')
  await client.tap('确定')
  expect(await client.toast()).toBe('请选择退款原因')
  // The refund is made, but the client does not hear of it. It must still report success, and the
  // books must show one refund.
  client.backend.on('postOt_refund').lose(1)
  await client.tap('其他，请备注原因')
  await client.tap('确定')
  await client.see('退款成功')
  expect(client.refunded()).toEqual([[delivery!.order_code, 12_30]])
  // Payment and refund cancel out, so the balance is back at the number copied at the start.
  expect(client.user.credit2).toBe(balance)
  await client.back()
  await client.page.locator('article', { hasText: delivery!.order_code }).getByText('已退款').waitFor()
  await client.back()
  await client.see('重新下单')
})

it('pays a courier from the list after the order\'s response was lost, once although the payment\'s is lost, too', async () => {
  const client = await open({
    // Both the booking and its payment succeed in the backend without an answer, and neither may
    // be repeated.
    prepare({ on }) {
      on('postOt_orderCreate').lose(1)
      on('postOt_orderPay').lose(1)
    },
  })
  await describeDelivery(client)
  await choosePlatform(client, '同城小哥')
  await client.tap('立即下单')
  await client.see('暂时无法确认结果')
  // Instead of booking again, this leads to the question that sends the user to the list.
  await client.tap('立即下单')
  await client.tap('去查看')
  await client.arrive(list)
  await client.page.locator('article', { hasText: client.booked()[0]!.order_code }).getByText('查看详情').tap()
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.see('支付成功')
  expect(client.booked()).toMatchObject([{ order_status: 1 }])
  expect(client.paid()).toEqual([[client.booked()[0]!.order_code, 3, client.booked()[0]!.freight]])
})

it('keeps the booking if no trading password is to be set, and pays it in another way', async () => {
  const client = await open({ prepare: ({ books }) => void (books.users[1]!.trading_password = '') })
  await describeDelivery(client)
  await choosePlatform(client, '同城小哥')
  await client.tap('立即下单')
  // The steps are written out because the question about the password comes up before the payment
  // can finish.
  await client.tap(/^余额支付/)
  await client.tap('立即支付')
  await client.see('您还未设置支付密码,是否前去设置?')
  await client.tap('取消')
  await client.tap('立即下单')
  await payInMiniProgram(client)
  await client.arrive(list)
  const [delivery] = client.booked()
  // The refused attempt had already booked the courier. The second tap pays for that booking
  // instead of making another.
  expect(client.booked()).toHaveLength(1)
  expect(client.paid()).toEqual([[delivery!.order_code, 7, delivery!.freight]])
})

it('opens the list after paying in the mini program, and pays an unpaid delivery from there', async () => {
  const client = await open()
  await describeDelivery(client)
  await choosePlatform(client, '同城小哥')
  await client.tap('立即下单')
  await payInMiniProgram(client)
  await client.arrive(list)
  const [delivery] = client.booked()
  // The freight is in cents in the books, but the mini program gets yuan with two decimals.
  const freight = (delivery!.freight / 100).toFixed(2)
  expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([
    { path: `pages/index/index?payParam=${delivery!.order_code}/O2OKdniao/${freight}/0/0` },
  ])

  const unpaid = client.own.deliveries.find(({ order_status }) => order_status === 0)!
  // A locator searches again each time it is used, so this one still works after the detour to the
  // details.
  const row = client.page.locator('article', { hasText: unpaid.order_code })
  await row.getByText('查看详情').tap()
  await client.tap('立即支付')
  await payInMiniProgram(client)
  await client.see('订单待接单前可申请退款')
  expect(client.paid()).toEqual([[delivery!.order_code, 7, delivery!.freight], [unpaid.order_code, 7, unpaid.freight]])
  await client.back()
  await row.getByText('取消订单').waitFor({ state: 'hidden' })
  // The second payment was for a delivery that existed before, so the number of new bookings stays
  // at one.
  expect(client.booked()).toHaveLength(1)
})

it('blocks new bookings until a supplement is paid, and charges it once', async () => {
  const client = await open({
    // Gives a seeded delivery a supplement of 4_50 before the form opens, so the form has to
    // complain at once.
    prepare: ({ books }) => foundHeavier(deliveryBooks(books).deliveries.find(({ cloud_status }) => cloud_status === 3)!, 4_50),
  })
  await client.see('您有配送订单超重待补差，请先补差后再下单')
  await client.tap('确定')
  await client.arrive(list)
  const delivery = client.own.deliveries.find(({ supplement }) => supplement)!
  await client.page.locator('article', { hasText: '待补价' }).getByText('查看详情').tap()
  // Set just before paying, so the lost response is the one for the supplement. A repeated charge
  // would show up as a second payment below.
  client.backend.on('postOt_orderPay').lose(1)
  await client.tap('立即补差')
  await payFromBalance(client)
  await client.arrive(details)
  await client.see('查看轨迹')
  expect(client.paid()).toEqual([[delivery.order_code, 3, 4_50]])
  await client.back()
  await client.gone('立即补差')
})

it('cancels an unpaid delivery, and shows the courier\'s route', async () => {
  const client = await open({
    at: list,
    // The delivery is accepted in advance, so the list has one on its way whose route and courier
    // can be shown.
    prepare: ({ books }) => accept(books, deliveryBooks(books).deliveries.find(({ cloud_status }) => cloud_status === 1)!.order_code, 4),
  })
  await client.tap('取消订单')
  await client.tap('确定')
  await client.see('已取消')
  await client.gone('取消订单')
  await client.page.locator('article', { hasText: '配送中' }).first().getByText('查看详情').tap()
  await client.tap('查看轨迹')
  await client.see(/预计到达时间:/)
  await client.page.getByAltText('配送员').waitFor()
  await client.page.getByRole('button', { name: '联系配送员' }).tap()
  // The call passes through the phone's bridge after the tap, so it is awaited, and there must be
  // exactly one.
  await expect.poll(() => client.calls('dialler')).toHaveLength(1)
})
