/*
 * Takes orders for local goods from checkout through payment, codes, refunds and delivery, and
 * checks the pages against the backend's orders, payments and user accounts. Unless told
 * otherwise, open empties the seeded orders, so town.orders then holds just what a test has
 * bought. selling finds goods of a wanted kind, checkout fills in the order form's mobile number,
 * and paid gives the settled payments as rows to compare. Amounts in the records are in cents,
 * while the pages show them divided by 100.
 */
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { describe, expect, it } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { greenPasses } from '../../backend/greenPasses'
import type { Template } from '../../backend/seed/templates'
import { localBooks } from '../../backend/verticals/o2o'
import { openClient, type Client, type ClientOptions } from '../client'
import { enterPassword, openTab, payFromBalance, shownTab } from '../mall'

const orders = '/o2o/order/order'
const located = { lat: 30.27, lng: 120.15 }

/** Opens a client with access to the local shops' data. The seeded orders are removed unless `ordered` is set. */
async function open({ ordered, ...options }: ClientOptions & { ordered?: boolean } = {}) {
  const client = await openClient({
    signedIn: true, stored: located, ...options,
    // Placed after the spread, this prepare replaces the caller's and calls it itself once the
    // orders are gone, so what the caller sets up isn't wiped.
    prepare(backend) {
      if (!ordered) localBooks(backend.books).orders = []
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  const town = localBooks(books)
  // Takes the first match across the shops in their order. The result is merely asserted, so a
  // condition that no goods meet gives undefined and fails later, at the first use.
  const selling = (fits: (goods: typeof town.shops[0]['goods'][0]) => boolean) => town.shops.flatMap(({ goods }) => goods).find(fits)!
  return {
    ...client,
    user: books.users[1]!,
    town,
    selling,
    // Payments begun but not completed are left out, so a second row means a double charge.
    paid: () => books.payments.filter(each => each.paid).map(each => [each.pay_type, each.amount, each.points]),
    async checkout(id: number) {
      await client.go(`/o2o/order/index?id=${id}&aid=`)
      await client.page.getByPlaceholder('请输入手机号').fill('13800000002')
    },
  }
}

async function codesOn({ page }: Client) {
  const reader = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
  // By default the library fetches its WebAssembly file over the network; the installed copy is
  // handed over instead. An ES module has no require of its own, so createRequire finds the file.
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(reader)).buffer } })
  // The screenshot is decoded as it is, so both codes must be drawn first: two paths whose data
  // begins with M.
  await expect.poll(() => page.locator('.voucher svg path[d^=M]').count()).toBe(2)
  return readBarcodes(await page.screenshot())
}

it('sells a voucher partly paid with points, from the search to the code that the shop scans', async () => {
  const client = await open({
    at: '/search/goodslist/index?type=6&params={"keyword":"蜀巷老灶火锅"}',
    prepare({ books }) {
      const scan = { text: '扫一扫', show: { key: 1 }, link: { type: 6, url: 'scan' } }
      books.templates['16'] = {
        global: {}, elements: [{ id: 901, key: 'ButtonGroup', data: { content: { content_arr: [scan] }, element_style: { line_num: '1', line_size: '4' } } }],
      } as unknown as Template
    },
  })
  const { user, town } = client
  const goods = town.shops[0]!.goods[0]!
  const [points, balance] = [user.credit1, user.credit2]
  const price = 2 * (goods.price - goods.discount_money)

  await client.tap(goods.title)
  await client.tap('立即抢购')
  await client.see('到店核销')
  await client.page.locator('.van-stepper__plus').tap()
  await client.see(`抵扣${(2 * goods.discount_money / 100).toFixed(2)}元`)
  await client.tap(/是否使用/)
  await client.tap('确定支付')
  expect(await client.toast()).toBe('请输入正确的手机号')
  await client.page.getByPlaceholder('请输入手机号').fill('13800000002')
  await client.tap('确定支付')
  await payFromBalance(client)

  await client.arrive(/paySuccess/)
  const codes = await codesOn(client)
  // The two codes may be read in either order, so the formats are sorted before they are compared.
  expect(codes.map(({ format }) => format).sort()).toEqual(['Code128', 'QRCode'])
  expect(codes[0]!.text).toBe(codes[1]!.text)
  // Two vouchers with 250 cents off each would save 5.00 and cost 2 * 250 * 100 = 50000 points,
  // while the balance pays the rest. The 3 is the type that a balance payment records.
  expect(client.paid()).toEqual([[3, price, 2 * goods.discount_money * 100]])
  expect([user.credit1, user.credit2]).toEqual([points - 2 * goods.discount_money * 100, balance - price])

  await client.page.evaluate(text => void (window.phone.answers.scanner = text), codes[0]!.text)
  await client.go('/pages/index/index')
  for (const answer of ['操作成功', '该券码已核销']) {
    await client.tap('扫一扫')
    expect(await client.toast()).toBe(answer)
  }
  const [order] = town.orders
  // An order of two holds two vouchers with their own codes. Scanning the same code twice uses the
  // first and leaves the second, hence the single code link on the detail page.
  expect(order!.bought!.vouchers.map(({ used_at }) => Boolean(used_at))).toEqual([true, false])
  await client.go(`/o2o/order/detail?order_no=${order!.order_no}`)
  await client.see('已使用')
  expect(await client.page.getByText('查看劵码').count()).toBe(1)
})

it('orders deliveries and home services for the chosen address and time', async () => {
  const client = await open({ at: '/pages/mine/mine' })
  const goods = client.selling(({ delivery_type, appointment }) => delivery_type === 3 && appointment === 1)
  const use = async (from: string, to: string) => {
    await client.tap(from)
    await client.page.locator('.van-picker-column__item').getByText(to).tap()
    await client.tap('确认')
  }
  await client.checkout(goods.id)
  await use('到店核销', '预约服务')
  await client.page.locator('.van-stepper__plus').tap()
  await client.tap('预约并支付')
  expect(await client.toast()).toBe('请选择预约时间')
  await client.tap('请选择预约服务时间')
  await client.page.getByText(/\(明天\)/).tap()
  await client.tap('确认')
  // Only the day was tapped; the time is what the picker had preset, shown as 9 and 0 without
  // padding and recorded as 9:0.
  await client.see(/\(明天\) 9点:0分/)

  await client.tap(/江南大道|文三路/)
  await client.page.getByText(/江南大道/).last().tap()
  await client.arrive(/order\/index/)
  await client.see(/江南大道/)
  await client.tap('预约并支付')
  await payFromBalance(client)
  await client.arrive(/paySuccess/)
  const [order] = client.town.orders
  // The goods have delivery_type 3, but the order records 5 for the service chosen in the picker.
  // One tap on plus makes two pieces, and address 2 is the one tapped in the address list.
  expect(order!.bought).toMatchObject({ goods_num: 2, delivery_type: 5, contact_mobile: '13800000002', address: { id: 2 } })
  expect(order!.bought!.appointment_time).toMatch(/^\d{4}-\d\d-\d\d 9:0$/)
})

it('stays on the order, with the way to the shop, when a balance payment is refused, and prices a voucher without an address', async () => {
  // A voucher is used at the shop, so the lost address list mustn't stop the checkout.
  const client = await open({ at: '/pages/mine/mine', prepare: ({ on }) => void on('getAd_List').lose() })
  const goods = client.selling(({ delivery_type }) => delivery_type === 1)
  await client.checkout(goods.id)
  await client.tap('确定支付')
  await client.see('请选择支付方式')
  const [order] = client.town.orders
  const page = `/o2o/order/detail?order_no=${order!.order_no}`
  await client.go(page)
  await client.tap('立即付款')
  // The refusal comes with code 200 and data false, so the page can't go by the code alone. It
  // applies once, and the second attempt pays the same order.
  client.backend.on('postOt_payOrder').refuse({ code: 200, msg: '余额已冻结', data: false }, 1)
  await payFromBalance(client)
  expect(await client.toast()).toBe('余额已冻结')
  await client.rest()
  await client.see(/\dkm/)
  await client.tap('立即付款')
  await payFromBalance(client)
  await client.arrive('/o2o/order/order')
  expect(client.paid()).toHaveLength(1)
})

describe('no duplicate order or payment', () => {
  it('when the mini program does not report back', async () => {
    const client = await open({
      at: '/pages/mine/mine',
      prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
    })
    const goods = client.selling(({ discount_money }) => discount_money > 0)
    await client.checkout(goods.id)
    await client.tap(/是否使用/)
    await client.tap('确定支付')
    await client.tap(/^微信小程序/)
    await client.tap('立即支付')
    await client.tap('支付并返回')
    await client.arrive(/paySuccess/)
    const [order] = client.town.orders
    const price = (goods.price - goods.discount_money) / 100
    // The page gets no result from the mini program, only the tap on the button that returns; it
    // must then find the one order paid rather than start another.
    expect(client.town.orders).toHaveLength(1)
    expect(client.paid()).toEqual([[7, price * 100, goods.discount_money * 100]])
    // The path carries the price in yuan, so 2500 cents would appear as 25 between the slashes.
    expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([
      { path: `pages/index/index?payParam=${order!.order_no}/O2O/${price}/0/0` },
    ])
  })

  it('when an abandoned order is paid from the list, where it can also be refunded', async () => {
    const client = await open({ at: '/pages/mine/mine' })
    const goods = client.selling(({ delivery_type }) => delivery_type === 1)
    await client.checkout(goods.id)
    await client.tap('确定支付')
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.tap('放弃')
    await client.arrive(orders)
    await client.tap('去付款')
    await payFromBalance(client)
    await client.gone('去付款')
    await openTab(client, '待使用')
    await client.tap('申请退款')
    await client.tap('确认')
    // Only the current tab is reloaded; the others are when they are opened.
    await shownTab(client).getByText('申请退款').waitFor({ state: 'hidden' })
    expect(client.paid()).toEqual([[3, goods.price, 0]])
    expect(client.backend.books.refunds.map(({ money }) => money)).toEqual([goods.price])

    await openTab(client, '全部')
    await client.gone('申请退款')
    await openTab(client, '已退款')
    await client.tap('删除订单')
    await client.tap('确认')
    await client.gone('删除订单')
    expect(client.town.orders).toEqual([])
  })
})

it('takes an order\'s status from the backend after a refund request', async () => {
  const client = await open({
    at: orders, ordered: true, prepare: ({ on }) => void on('postOt_OrderRefund').refuse({ code: 200, msg: '等待商家审核' }),
  })
  const card = client.page.locator('.order-card', { hasText: '申请退款' }).first()
  const before = await card.textContent()
  await card.getByText('申请退款').tap()
  await client.tap('确认')
  // The refund answer says that the shop must still agree and changes nothing, so the page has to
  // ask for the order again. An idle network means the reply has arrived, and only then does equal
  // text show that the page didn't set a status by itself.
  await expect.poll(() => client.backend.sent('postOt_OrderDetail').length).toBe(1)
  await client.page.waitForLoadState('networkidle')
  expect(await card.textContent()).toBe(before)
})

it('charges green passes and balance for raffled goods', async () => {
  const client = await open({ at: '/pages/mine/mine' })
  const { town, user } = client
  const [activity] = town.activities
  const passes = () => greenPasses.held({ books: client.backend.books, user })
  const held = passes()
  await client.go(`/o2o/detail/detail?id=${activity!.goods.id}&aid=${activity!.id}`)
  await client.tap('立即抢购')
  await client.page.getByPlaceholder('请输入手机号').fill('13800000002')
  await client.tap('确定支付')
  await enterPassword(client)
  await client.arrive('/sansan/groupOrder/order')
  expect(client.paid()).toEqual([[3, activity!.price, 0]])
  expect(passes()).toBe(held - activity!.green_pass)
})

// Each row gives the phone's answers, the toast and the distinct longitudes in the order first
// sent. With a location, the order is first asked for without one and then with 120.15.
it.each([
  ['without a location', { 'permissions.request': 0 }, '定位权限已被拒绝', ['']],
  ['with a location', { 'permissions.request': 1, 'location.locate': { latitude: 30.27, longitude: 120.15 } }, undefined, ['', '120.15']],
])('shows a paid order, %s', async (_, answers, toast, longitudes) => {
  const client = await open({ at: orders, ordered: true, stored: {}, answers })
  const order = client.town.orders.find(({ bought }) => bought?.courier)!
  await client.tap(order.goods!.title)
  await client.see(order.bought!.vouchers[0]!.verify_code)
  if (toast) expect(await client.toast()).toBe(toast)
  // The list below may look the order up as well, without a position, so the last request needn't be this page's.
  await expect.poll(() => [...new Set(client.backend.sent('postOt_OrderDetail').map(({ params }) => String(params.lng)))]).toEqual(longitudes)
  // Matches distances such as 850m and 1.2km; without a position none is shown.
  await expect.poll(() => client.page.locator('.place').getByText(/\dk?m$/).count()).toBe(toast ? 0 : 1)
  await client.tap('查看配送')
  await client.see('已接单配送中~')
  await client.tap('查看轨迹')
  await client.arrive(`/o2o/delivery/trajectory?order_code=${order.bought!.courier!.order_code}`)
})
