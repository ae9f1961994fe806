/*
 * Pays bills at a shop's counter, either through the platform with points as a discount or through
 * the shop's own payment channel. `open` empties the list of orders and returns readers for orders
 * and payments, so each test sees only its own. The tests compare the amount on the button, the
 * amount charged and the change in the user's credits. Others check that an earlier bill is looked
 * up before charging again, and that missing account data or a missing password does not block the
 * user.
 */
import { describe, expect, it } from 'vitest'
import { paidOutside } from '../../backend/payments'
import { localBooks } from '../../backend/verticals/o2o'
import { openClient, type ClientOptions } from '../client'
import { enterPassword, payFromBalance } from '../mall'

/** Opens the counter of the first shop, where points may cover 10%. */
async function open(at = '/o2o/onpay/index?id=1', options: ClientOptions = {}) {
  const client = await openClient({
    at, signedIn: true, stored: { lat: 30.27, lng: 120.15 }, ...options,
    prepare(backend) {
      localBooks(backend.books).orders = []
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  return {
    ...client,
    orders: () => localBooks(books).orders,
    paid: () => client.payments().map(each => [each.pay_type, each.amount, each.points]),
    type: (amount: string) => client.page.getByPlaceholder('请输入金额').fill(amount),
  }
}

describe('at the counter', () => {
  it.each([
    ['without points', '100', 0, '100', 100_00],
    ['with points', '100', 10_00, '90', 90_00],
    ['with points for parts of a cent', '12.34', 1_23, '11.106', 11_11],
  ])('charges the amount shown, %s', async (_, sum, deduced, shown, due) => {
    const client = await open()
    const { user } = client
    const [points, balance] = [user.credit1, user.credit2]
    await client.tap(/^立即付款/)
    expect(await client.toast()).toBe('请输入金额')
    // Points are switched on before there is an amount, so the discount has to follow what is
    // typed afterwards.
    if (deduced) await client.tap(/是否使用/)
    await client.type(sum)
    await client.page.getByPlaceholder('付款备注(20个字)').fill('靠窗的两位')
    await client.tap(`立即付款(￥${shown})`)
    await payFromBalance(client)
    await client.arrive(/onpay\/buy/)
    await client.see('蜀巷老灶火锅')
    await client.see('同类推荐')
    expect(await client.page.locator('.paid .price').innerText()).toContain(sum)
    // A discount of one cent costs 100 in the books: 10_00 cents take 100_000 from credit1, which
    // is 1000 points in hundredths.
    expect(client.paid()).toEqual([[3, due, deduced * 100]])
    expect([user.credit1, user.credit2]).toEqual([points - deduced * 100, balance - due])
    expect(client.orders()).toMatchObject([{ order_type: 3, order_status: 3, remarks: '靠窗的两位' }])
  })

  it('passes the amounts shown to the mini program, with points switched on and off', async () => {
    // `undefined` keeps the default address, so that only the options differ.
    const client = await open(undefined, {
      answers: { weChat: null, 'weChat.services': [{ id: 'weixin' }] },
      prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
    })
    // `times` is the number of launches expected so far. Waiting for exactly that number keeps the
    // function from returning the arguments of the launch before.
    const path = async (times: number) => {
      await client.tap(/^立即付款/)
      if (times > 1) await client.tap('继续') // The first payment may have gone through.
      await client.tap(/^微信小程序/)
      await client.tap('立即支付')
      await expect.poll(() => client.calls('weChat').then(calls => calls.filter(({ method }) => method === 'launchMiniProgram').length)).toBe(times)
      return (await client.calls('weChat')).at(-1)!.args
    }
    // Reads the newest order at the time of the call, so it must be called after `path` has
    // started the payment.
    const told = (sum: string) => [{ path: `pages/index/index?payParam=${client.orders().at(-1)!.order_no}/O2O/${sum}/0` }]
    await client.type('50')
    expect(await path(1)).toMatchObject(told('50/0'))
    await client.tap(/是否使用/)
    // Ten percent of 50 is 5, so 45 remains to be paid and 500 points are passed along.
    expect(await path(2)).toMatchObject(told('45/500'))
  })

  it('checks whether a bill is paid before charging again', async () => {
    const client = await open(undefined, {
      answers: { weChat: null, 'weChat.services': [{ id: 'weixin' }] },
      prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
    })
    await client.type('50')
    await client.tap(/^立即付款/)
    await client.tap(/^微信小程序/)
    await client.tap('立即支付')
    await expect.poll(() => client.calls('weChat').then(calls => calls.some(({ method }) => method === 'launchMiniProgram'))).toBe(true)
    // The rest must be empty: one tap on the pay button makes one order.
    const [order, ...others] = client.orders()
    expect(others).toEqual([])
    // Records the payment in the books without telling the client, so only asking the backend can
    // reveal it.
    paidOutside(client.backend.books, `payParam=${order!.order_no}/O2O/50/0/0`)
    // This tap leads to the receipt instead of a second payment, because the bill turns out to be
    // paid.
    await client.tap(/^立即付款/)
    await client.arrive(/onpay\/buy/)
    expect(client.paid()).toEqual([[7, 50_00, 0]])
  })

  it('reports insufficient points and does not apply them', async () => {
    const client = await open()
    // Ten percent would be 3000 yuan, or 300000 points. As the user has fewer, the button keeps
    // the full amount.
    await client.type('30000')
    await client.tap(/是否使用/)
    await client.see('你的积分不足')
    await client.see('立即付款(￥30000)')
  })
})

describe('through the shop\'s own channel', () => {
  const counter = (shop: number) => `/o2o/onpay/offline?smid=${shop}&pmid=${8000 + shop}`

  it('pays from the balance', async () => {
    const client = await open(counter(1))
    const balance = client.user.credit2
    await client.tap('立即付款')
    expect(await client.toast()).toBe('请选择付款方式')
    await client.see('1286.50')
    await client.type('2000')
    await client.tap(/^\s*余额/)
    // 2000 is more than the 1286.50 shown. The balance is tapped again after the amount has been
    // lowered, since this choice was refused.
    expect(await client.toast()).toBe('余额不足')
    await client.type('12.5')
    await client.tap(/^\s*余额/)
    await client.tap('立即付款')
    await enterPassword(client)
    await client.arrive('/o2o/onpay/paySuccess?amount=12.5')
    expect(client.paid()).toEqual([[3, 12_50, 0]])
    expect(client.user.credit2).toBe(balance - 12_50)
    await client.tap('返回首页')
    await client.arrive('/pages/index/index')
  })

  it.each([
    [3, 'android', 1, /^$/],
    [1, 'android', 2, /^alipays:\/\/platformapi\/startapp\?saId=10000007&qrcode=http.+P\d+\?_s=web-other$/],
    [2, 'ios', 3, /^http.+P\d+$/],
  ] as const)('hands shop %i on %s to Alipay through channel %i', async (shop, phone, channel, address) => {
    const client = await open(counter(shop), { phone, answers: { apps: channel !== 3 } })
    // Makes sure that the seeded shop really uses the channel this row is about.
    expect(localBooks(client.backend.books).shops[shop - 1]!.channel).toBe(channel)
    await client.type('8')
    await client.tap('支付宝')
    await client.tap('立即付款')
    // Channel 2 goes straight to the app, so there is no web page to wait for.
    if (channel !== 2) await client.arrive(/webview/)
    await expect.poll(() => client.calls('apps').then(calls => calls.map(({ args }) => args[0]).join())).toMatch(address)
    // Handing over to Alipay is not a payment yet, so the order stays at status 1.
    expect(client.orders()).toMatchObject([{ order_type: 4, order_status: 1, pay_price: 8_00 }])
  })

  it('assumes nothing about an account that failed to load', async () => {
    const client = await open(counter(1), {
      prepare: ({ on }) => (['getUs_accountSecurity', 'postUs_payList'] as const).forEach(key => on(key).lose()),
    })
    await client.see('余额（¥--）')
    await client.type('12.5')
    await client.tap(/^\s*余额/)
    // An unknown balance must not be taken for an insufficient one, so the choice is accepted.
    // Only paying fails, until the account can be read.
    expect(await client.page.getByRole('radio', { name: '余额' }).getAttribute('aria-checked')).toBe('true')
    await client.tap('立即付款')
    expect(await client.toast()).toBe('网络状态不好~')
    client.backend.normalAll()
    await client.tap('立即付款')
    await enterPassword(client)
    await client.arrive('/o2o/onpay/paySuccess?amount=12.5')
    expect(client.paid()).toEqual([[3, 12_50, 0]])
  })

  it('offers to set a missing trading password, and continues once it is set', async () => {
    const client = await open(counter(1), { prepare: ({ books }) => void (books.users[1]!.trading_password = '') })
    await client.page.waitForLoadState('networkidle') // The client knows by then that the password is missing.
    await client.tap('支付宝')
    await client.tap('去设置')
    await client.arrive('/pages/set/setPwd?type=2')
    client.user.trading_password = '123456'
    client.backend.on('getUs_accountSecurity').hold() // The next tap comes before the answer.
    await client.back()
    await client.arrive(counter(1))
    await client.tap('支付宝')
    // The test never releases the held answer, so the choice has to be accepted without it.
    await expect.poll(() => client.page.getByRole('radio', { name: '支付宝' }).getAttribute('aria-checked')).toBe('true')
  })
})
