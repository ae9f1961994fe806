import { expect, it } from 'vitest'
import { privilegeBooks } from '../../backend/verticals/privilege/books'
import { openClient, type ClientOptions } from '../client'
import { openTab, payFromBalance, shownTab } from '../mall'

const orders = '/privilege/order/order'

async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, ...options })
  const { books } = client.backend
  const own = privilegeBooks(books)
  const ordered = own.orders.length
  return {
    ...client,
    own,
    bought: () => own.orders.slice(ordered),
    paid: () => client.payments().map(({ number, pay_type, amount, points }) => [number, pay_type, amount, points]),
  }
}

it('tops up a phone verified by two codes, partly paid with points, through to delivery', async () => {
  const client = await open({ at: '/privilege/index/index' })
  const { user, own } = client
  const face = own.shelves[2]!.product[1]!.specs[0]!.spec[0]!
  const price = face.real_price - face.coupon_price
  const [points, balance] = [user.credit1, user.credit2]

  const tab = client.page.getByRole('tab', { name: '购物网盘' })
  await tab.tap()
  await client.find('云匣网盘').waitFor()
  expect(await tab.getAttribute('aria-selected')).toBe('true')
  await client.tap('云信加油包')
  await client.tap(/^立即充值/)
  expect(await client.toast()).toBe('请输入充值账号')
  await client.page.getByPlaceholder('请输入充值账户').fill('+86 13800000002')
  await client.tap('获取验证码')
  await client.see('后再次获取')
  await client.page.getByPlaceholder('请输入验证码').fill('2468')
  await client.tap(/抵扣/)
  const checked = client.backend.on('postPr_sendDx').hold(({ op }) => op === 'check')
  await client.tap(`立即充值（¥${(price / 100).toFixed(2)}）`)
  await client.see('提交校验中...')
  checked.release()
  await client.page.getByPlaceholder('请输入第二次验证码').fill('1357')
  await client.tap('确定')
  await payFromBalance(client)

  await client.arrive(orders)
  await client.see('充值中')
  const [order] = client.bought()
  expect(client.backend.sent('postPr_create').at(-1)!.params).toMatchObject({
    charge_account: '13800000002', code: '1357', sms_order_sn: 'DX1', use_coupon: 1,
  })
  expect(client.paid()).toEqual([[order!.order_no, 3, price, face.coupon_price * 100]])
  expect([user.credit1, user.credit2]).toEqual([points - face.coupon_price * 100, balance - price])

  own.pace = 0
  await openTab(client, '已完成')
  expect(await shownTab(client).locator('article').first().innerText()).toContain(order!.order_no)
  await shownTab(client).getByText('再来一单').first().tap()
  await client.arrive('/privilege/goods/goodsCard?id=13')
})

it('keeps the price when points give no discount', async () => {
  const client = await open({ at: '/privilege/goods/goodsCard?id=1' })
  const face = client.own.shelves[0]!.product[0]!.specs[0]!.spec[2]!
  expect(face.coupon_price).toBe(0)
  await client.page.getByPlaceholder('请输入充值账户').fill('xiaoman')
  await client.tap(/抵扣/)
  await client.tap('年卡')
  await client.tap(`立即充值（¥${(face.real_price / 100).toFixed(2)}）`)
  await payFromBalance(client)
  await client.arrive(orders)
  expect(client.bought().map(({ account, order_status }) => [account, order_status])).toEqual([['xiaoman', 5]])
  expect(client.paid()).toEqual([[client.bought()[0]!.order_no, 3, face.real_price, 0]])
  expect(client.backend.sent('postPr_create')[0]!.params).toMatchObject({ use_coupon: 1, coupon_price: '' })
})

it('leaves an abandoned order in the list, where it can be cancelled, and the next tap creates a new one', async () => {
  const client = await open({ at: '/privilege/goods/goodsCard?id=5' })
  const buyAndGiveUp = async () => {
    await client.tap(/^立即充值/)
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.tap('放弃')
    await client.arrive(orders)
  }
  await buyAndGiveUp()
  const [first] = client.bought()
  await client.see(first!.order_no)
  await shownTab(client).getByText('取消订单').first().tap()
  await client.tap('确定')
  expect(await client.toast()).toBe('操作成功')
  await client.gone(first!.order_no)
  expect(client.bought()).toEqual([])
  await client.back()
  await client.arrive(/goodsCard/)
  await buyAndGiveUp()
  const [second] = client.bought()
  await client.see(second!.order_no)
  await shownTab(client).getByText('立即支付').first().tap()
  await payFromBalance(client)
  await client.see('充值中')
  await expect.poll(() => shownTab(client).locator('article').first().innerText()).toContain('充值中')
  expect(client.paid()).toEqual([[second!.order_no, 3, second!.pay_price, 0]])
})

it('pays the order that was given up although another code has been entered', async () => {
  const client = await open({ at: '/privilege/goods/goodsCard?id=13' })
  const buy = async (code: string) => {
    await client.tap(/^立即充值/)
    await client.page.getByPlaceholder('请输入第二次验证码').fill(code)
    await client.tap('确定')
  }
  await client.page.getByPlaceholder('请输入充值账户').fill('13800000002')
  await client.tap('获取验证码')
  await client.see('后再次获取')
  await client.page.getByPlaceholder('请输入验证码').fill('2468')
  await buy('1357')
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.tap('放弃')
  await client.arrive(orders)
  await client.back()
  await client.arrive(/goodsCard/)
  await buy('8642')
  await payFromBalance(client)
  await client.arrive(orders)
  expect(client.bought()).toHaveLength(1)
  expect(client.paid()).toHaveLength(1)
})

it('passes the points used to the mini program, and checks the order\'s outcome afterwards', async () => {
  const client = await open({
    at: '/privilege/goods/goodsCard?id=1',
    prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
  })
  const payInMiniProgram = async () => {
    await client.tap(/^微信小程序/)
    await client.tap('立即支付')
  }
  const path = async () => (await client.calls('weChat')).at(-1)!.args
  await client.page.getByPlaceholder('请输入充值账户').fill('xiaoman')
  await client.tap(/抵扣/)
  await client.tap(/^立即充值/)
  await payInMiniProgram()
  await client.tap('支付并返回')
  const [order] = client.bought()
  const [price, points] = [(order!.pay_price / 100).toFixed(2), order!.coupon_price]
  expect(await path()).toMatchObject([{ path: `pages/index/index?payParam=${order!.order_no}/privilege/${price}/${points}/0` }])

  await client.arrive(orders)
  await client.see('充值中')
  await shownTab(client).getByText('立即支付').first().tap()
  await payInMiniProgram()
  await client.tap('支付并返回')
  await client.see('支付成功')
  await client.gone('如已支付，请刷新页面') // It is settled.
  await expect.poll(() => shownTab(client).getByText('立即支付').count()).toBe(1)
  expect(client.paid().map(([, type]) => type)).toEqual([7, 7])
})

it('goes back from a product without face values', async () => {
  const client = await open({
    at: '/privilege/goods/goodsCard?id=1', prepare: ({ books }) => void (privilegeBooks(books).shelves[0]!.product[0]!.specs = []),
  })
  expect(await client.toast()).toBe('还未上架规格,请稍后再来吧~')
  await client.arrive('/pages/index/index')
})
