import { describe, expect, it } from 'vitest'
import type { Goods } from '../backend/seed/goods'
import { testUser } from '../backend/seed/users'
import { openClient, type Client, type ClientOptions } from './client'
import { checkout, enterPassword, ordering, payFromBalance } from './mall'

const lamp = 9
const mug = 11
const cart = '/pages/cart/cart'

type Setting = ClientOptions & { skus?: [id: number, number: number][]; goods?: Partial<Goods> }

/** Opens the checkout with `skus`, or the page `at`. `goods` overrides fields of the seeded mug. */
async function open({ skus = [[1101, 1]], goods, ...options }: Setting = {}) {
  const client = await openClient({
    at: checkout, signedIn: true, stored: ordering(...skus), ...options,
    prepare(backend) {
      Object.assign(backend.books.mall.goods.find(({ id }) => id === mug)!, goods)
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  const earlier = books.sales.orders.length
  return {
    ...client,
    user: books.users[1]!,
    orders: () => books.sales.orders.slice(earlier),
    line: (text: string) => client.page.locator('article').filter({ hasText: text, visible: true }),
    field: (label: string) => client.page.locator('.van-field').filter({ hasText: label, visible: true }).locator('input'),
  }
}

/** Puts SKUs into the user's cart. */
const inCart = (...skus: [id: number, number: number][]): Pick<ClientOptions, 'prepare'> => ({
  prepare({ books: { mall, sales, users } }) {
    for (const [id, number] of skus) {
      const goods = mall.goods.find(each => each.id === Math.floor(id / 100))!
      const sku = goods.sku_list.find(each => each.id === id)!
      sales.cart.push({ id: ++sales.lastCartId, user: users[1]!.no, goods, sku, number, is_select: 1 })
    }
  },
})

async function pay(client: Client) {
  await client.tap('支付订单')
  await payFromBalance(client)
}

it('sells the SKU chosen on the goods page, with one or two levels of options', async () => {
  const choices: [id: number, values: string[], sku: number, price: string][] = [[mug, ['湖蓝'], 1102, '39.90'], [22, ['黑色', 'M'], 2206, '59.00']]
  for (const [id, values, sku, price] of choices) {
    const client = await open({ at: `/pages/goods/goodsDetail?goodsId=${id}` })
    await client.tap('立即购买')
    for (const value of values) await client.tap(value)
    await client.tap('立即购买')
    await client.arrive(checkout)
    await client.see(values.join(' '))
    await pay(client)
    await client.arrive(`/pages/order/orderResult?type=1&amount=${price}`)
    expect(client.orders().map(order => order.lines.map(line => [line.sku.id, line.number]))).toEqual([[[sku, 1]]])
    await client.back()
    await client.arrive(/goodsDetail/)
  }
})

it('checks out a cart from three shops with a coupon, points and a remark, exact to the cent', async () => {
  const skus = inCart([901, 1], [2901, 3], [1101, 2], [101, 1])
  const client = await open({
    at: cart,
    prepare(backend) {
      skus.prepare!(backend)
      const { books } = backend
      books.sales.delivery[3] = { price: 8_00, notTo: [] }
      const own = (u_id: number) => ({ u_id, coupons_no: `C${u_id}`, user: books.users[1]!.no, claimed_at: 0, used: false })
      books.coupons.claimed.push({ ...own(1), coupon: books.coupons.offered[0]! }, { ...own(2), coupon: books.coupons.offered[3]! })
    },
  })
  await client.see('￥718.2')
  await client.tap('结算(7)')
  await client.see('¥8.00')
  await client.field('备注').nth(1).fill('放门口')
  await client.tap('优惠券')
  await client.tap(/^不可用优惠券/)
  await client.tap(/换季焕新券/)
  expect(await client.toast()).toBe('此优惠券不可用')
  await client.tap(/^可用优惠券/)
  await client.tap(/全场通用券/)
  await client.see('¥20.00')
  await client.tap('使用1300积分抵扣')
  await client.see('￥693.20+1300积分')
  client.backend.on('postCa_index').lose(1)
  await pay(client)
  await client.arrive('/pages/order/orderResult?type=1&amount=693.20')

  expect(client.backend.sent('postSh_placeOrder').map(({ params }) => params)).toMatchObject([{
    goods_price: '718.20', express_price: '8.00', coupon_price: '20.00', total_money: '706.20', is_deduce: 1, coupons_id: '1',
    spid_list: [{ spid: 2, remarks: '' }, { spid: 3, remarks: '放门口' }, { spid: 1, remarks: '' }],
  }])
  expect(client.backend.sent('postSh_handlePay').map(({ params }) => params.amount)).toEqual(['693.20'])
  expect(client.orders().map(({ spid, order_status, remarks }) => [spid, order_status, remarks])).toEqual([[2, 2, ''], [3, 2, '放门口'], [1, 2, '']])
  expect(client.orders().reduce((sum, order) => sum + order.pay_price, 0)).toBe(693_20)
  expect(new Set(client.orders().map(({ order_no }) => order_no)).size).toBe(3)
  expect([client.user.credit1, client.user.credit2]).toEqual([2680_00 - 1300_00, 1286_50 - 693_20])
  await client.back()
  await client.tap('重试') // If reloading fails, the cart must not keep showing the purchased lines.
  await client.see('暂时没有数据哦~')
})

describe('the checkout', () => {
  it('changes the quantity of one of two SKUs, keeps the typed remark, and reverts a refused change', async () => {
    const client = await open({ skus: [[1101, 1], [1102, 1]] })
    client.backend.books.mall.goods.find(({ id }) => id === mug)!.sku_list[1]!.stock = 3
    await client.field('备注').fill('送礼')
    const plus = client.line('湖蓝').locator('.van-stepper__plus')
    await plus.tap()
    await plus.tap()
    await client.see('￥159.60')
    await plus.tap()
    expect(await client.toast()).toBe('库存不足')
    expect(await client.line('湖蓝').locator('input').inputValue()).toBe('3')
    expect(await client.line('燕麦').locator('input').inputValue()).toBe('1')
    client.backend.on('postSh_orderExpenses').lose(3)
    await plus.tap()
    await expect.poll(client.toast).toBe('网络状态不好~')
    expect(await client.field('备注').inputValue()).toBe('送礼')
    await client.tap('支付订单') // This tap only requests the lost quote again.
    await client.page.locator('footer button:enabled', { hasText: '支付订单' }).waitFor()
    await pay(client)
    await client.arrive(/type=1&amount=159.60/)
    expect(client.orders().map(({ lines, remarks }) => [lines.map(({ number }) => number), remarks])).toEqual([[[1, 3], '送礼']])
  })

  it.each([[2, 3], [1, 1]])('shows and steps the right option when the quote lists %i and %i of them in another order', async (oat, blue) => {
    const client = await open({ at: '/pages/about/about', skus: [[1101, oat], [1102, blue]] })
    await client.page.route(/expenses/i, async route => {
      const json = await (await route.fetch()).json()
      json.data.every_biz_money[0].sku_list.reverse()
      await route.fulfill({ json })
    })
    await client.go(checkout)
    const numbers = () => Promise.all(['燕麦', '湖蓝'].map(name => client.line(name).locator('input').inputValue().then(Number)))
    expect(await numbers()).toEqual([oat, blue])
    await client.line('湖蓝').locator('.van-stepper__plus').tap()
    await client.see(`共${oat + blue + 1}件`)
    await pay(client)
    await client.arrive(/type=1/)
    expect(client.orders()[0]!.lines.map(({ sku, number }) => [sku.id, number])).toEqual([[1101, oat], [1102, blue + 1]])
  })

  it('shows the quoted quantity, and every price row as money', async () => {
    const client = await open({ at: '/pages/about/about', skus: [[1101, 5]] })
    await client.page.route(/expenses/i, async route => {
      const json = await (await route.fetch()).json()
      json.data.every_biz_money[0].sku_list[0].number = 3
      json.data.date_list.push({ alias: '包装费', value: '2.50', type: 5, field: 'packing' })
      await route.fulfill({ json })
    })
    await client.go(checkout)
    expect(await client.line('燕麦').locator('input').inputValue()).toBe('3')
    await client.see('¥2.50')
  })

  it('asks for the order parameters and, for plants, the custody type', async () => {
    const parameter = (id: number, name: string, require_type: 0 | 1) => ({ id, param_name: name, prompts: `请输入${name}`, require_type })
    const client = await open({ goods: { param_form: [parameter(1, '刻字', 1), parameter(2, '贺卡', 0)], is_renzhong_goods: 1 } })
    await client.tap('支付订单')
    expect(await client.toast()).toBe('请输入刻字')
    await client.field('刻字').fill('小满')
    await client.tap('活期托管')
    await client.tap('定期托管')
    await client.line('马克杯').locator('.van-stepper__plus').tap()
    await client.see('￥79.80')
    await pay(client)
    await client.arrive(/type=1/)
    expect(client.orders()).toMatchObject([{ form: [{ param_name: '刻字', param_value: '小满' }], manage_type: 1, pay_price: 79_80 }])
  })

  it('orders nothing without an address, or where the merchant doesn\'t deliver', async () => {
    const client = await open({ skus: [[2901, 1]], prepare: ({ books }) => void (books.addresses = []) })
    await client.see('您还未填写收货地址，可以现在去添加地址')
    await client.tap('支付订单')
    expect(await client.toast()).toBe('请选择收货地址')

    const far = await open({ skus: [[2901, 1]], prepare: ({ books }) => void (books.addresses[0]!.province = '54') })
    await far.see('收货地区暂不支持配送')
    await far.tap('支付订单')
    expect(await far.toast()).toBe('收货地区暂不支持配送')
    expect([...client.backend.sent('postSh_placeOrder'), ...far.backend.sent('postSh_placeOrder')]).toEqual([])
  })

  it('uses the current address book entry instead of the copy that was picked', async () => {
    const region = { name: '' }
    const edited = { id: 1, user: testUser.no, name: '林小满', mobile: '13800000009', province: region, city: region, area: region, address: '旧址 1 号' }
    const client = await open({ stored: { ...ordering([1101, 1]), checkAddress: edited } })
    await client.see(/文三路/)
    await client.see('￥39.90')
    await pay(client)
    await client.arrive(/type=1&amount=39.90/)
    expect(client.orders().map(order => order.order_status)).toEqual([2])
  })

  it('orders anew for an address that is picked while the panel of an unpaid order stands open below', async () => {
    const client = await open()
    await client.tap('支付订单')
    await client.see(/余额支付/)
    await client.go('/pages/address/list?type=1')
    await client.tap('公司')
    await client.gone(/余额支付/)
    await pay(client)
    await client.arrive(/type=1&amount=39.90/)
    expect(client.orders().map(order => [order.order_status, order.address.id])).toEqual([[1, 1], [2, 2]])
  })

  it('closes when there is nothing to order, or the goods cannot be ordered', async () => {
    const empty = await open({ skus: [] })
    expect(await empty.toast()).toBe('缺少必要参数')
    await empty.arrive('/pages/index/index')

    const soldOut = await open({ skus: [[1101, 9999]] })
    await soldOut.see('下单失败')
    await soldOut.tap('确定')
    await soldOut.arrive('/pages/index/index')
  })

  it('has no layout shifts while responses are slow, and the address does not re-wrap after ordering', async () => {
    const client = await open({ at: '/pages/about/about', prepare: ({ slowAll }) => slowAll(300) })
    await client.see('版本号')
    await client.jumps()
    await client.go(checkout)
    await client.see('总计')
    await client.tap('支付订单')
    await client.tap(/^余额支付/)
    expect(await client.jumps()).toEqual([])
  })

  it('pays for balance-only goods without offering other methods', async () => {
    const client = await open({ goods: { goods_type: 13 } })
    await client.tap('支付订单')
    await enterPassword(client)
    await client.arrive(/type=1/)
    expect(client.backend.sent('postUs_payList')).toEqual([])
  })
})

describe('the cart', () => {
  it('shows what was added on a goods page above it', async () => {
    const client = await open({ at: cart, ...inCart([1101, 1]) })
    await client.see('结算(1)')
    await client.go('/pages/goods/goodsDetail?goodsId=6')
    await client.tap('加入购物车')
    await client.see('加入购物车成功')
    await client.back()
    await client.see('结算(2)')
  })

  it('sends the last quantity after rapid taps, and reverts to the backend\'s quantity when refused', async () => {
    const client = await open({ at: cart, ...inCart([1101, 1], [2901, 2]) })
    const { sales } = client.backend.books
    const quantity = (text: string) => client.line(text).locator('input').inputValue()
    client.backend.on('postCa_edit').slow(200)
    const plus = client.line('马克杯').locator('.van-stepper__plus')
    await plus.evaluate((button: HTMLElement) => [button.click(), button.click(), button.click()])
    expect(await quantity('马克杯')).toBe('4')
    await expect.poll(() => sales.cart[0]!.number).toBe(4)
    await client.see('￥233.2')

    sales.cart[1]!.sku.stock = 2
    await client.line('冰糖橙').locator('.van-stepper__plus').tap()
    expect(await client.toast()).toBe('库存不足')
    expect(await quantity('冰糖橙')).toBe('2')
  })

  it('steps down to the remaining stock when the quantity exceeds it', async () => {
    const client = await open({
      at: cart,
      prepare(backend) {
        inCart([1101, 5]).prepare!(backend)
        backend.books.sales.cart[0]!.sku.stock = 2
      },
    })
    await client.see('结算(5)')
    await client.line('马克杯').locator('.van-stepper__minus').tap()
    await client.see('结算(2)')
    await expect.poll(() => client.backend.books.sales.cart[0]!.number).toBe(2)
  })

  it('selects by line, by shop and all at once, and deletes what is selected', async () => {
    const client = await open({ at: cart, ...inCart([1101, 60], [901, 39], [2901, 1]) })
    const { sales } = client.backend.books
    const selected = () => sales.cart.map(line => line.is_select)
    await client.see('结算(99+)')
    await client.page.getByRole('checkbox', { name: '半日闲生活馆' }).tap()
    await client.see('结算(1)')
    await expect.poll(selected).toEqual([0, 0, 1])
    await client.tap('全选')
    await expect.poll(selected).toEqual([1, 1, 1])
    await client.tap('全不选')
    await client.tap('结算(0)')
    expect(await client.toast()).toBe('请选择商品结算')
    await client.tap('编辑')
    await client.tap('删除')
    await client.page.getByRole('checkbox', { name: /冰糖橙/ }).tap()
    client.backend.on('postCa_delete').lose(1)
    await client.tap('删除')
    await client.gone(/冰糖橙/)
    expect(client.backend.sent('postCa_delete').map(({ params }) => params)).toEqual([{ ids: '3' }])
    expect(sales.cart.map(({ sku }) => sku.id)).toEqual([1101, 901])
  })

  it('refuses to check out goods that are no longer available', async () => {
    const client = await open({ at: cart, ...inCart([1101, 1]), goods: { status: 0 } })
    await client.see('失效')
    await client.tap('结算(1)')
    expect(await client.toast()).toBe('选中的有失效商品，无法结算')
  })
})


const phones = Array.from({ length: 10 }, (_, index) => index + 1)
it.each(phones)('creates ten paid orders from ten double-tapped purchases while every fifth response is lost (%i)', async () => {
  const purchases = 10
  const { page, backend, user, orders } = await open({
    at: `/pages/goods/goodsDetail?goodsId=${lamp}`, prepare: ({ books }) => void (books.users[1]!.credit2 = 100_000_00),
  })
  await page.emulateMedia({ reducedMotion: 'reduce' }) // Skips the page transitions.
  await page.getByText('立即购买').waitFor()
  backend.slowAll(80)
  backend.loseEvery(5)
  expect(await page.evaluate(buy, purchases)).toEqual(Array(purchases).fill('1'))
  backend.normalAll()

  // An order whose response was lost stays unpaid if its buyer orders again.
  const paid = orders().filter(order => order.order_status === 2)
  expect(paid).toHaveLength(purchases)
  const payments = backend.books.sales.payments.filter(payment => payment.paid)
  expect(payments.map(payment => payment.number)).toEqual(paid.map(order => order.trade_id))
  expect(user.credit2).toBe(100_000_00 - purchases * 129_00)
})

/** Runs in the page: every 100 ms, double-taps the button that advances the purchase. Returns each purchase's result type. */
async function buy(purchases: number): Promise<string[]> {
  const results: string[] = []
  const steps = [/^(重试|加载失败，点击重试)$/, /^继续$/, /^立即支付$/, /^支付订单$/, /^立即购买$/]
  const inReach = (button: Element) => {
    const { x, y, width, height } = button.getBoundingClientRect()
    return width > 0 && button.contains(document.elementFromPoint(x + width / 2, y + height / 2))
  }
  const find = (text: RegExp) =>
    [...document.querySelectorAll('button')].find(button => text.test(button.textContent.trim()) && !button.disabled && inReach(button))

  let since = Date.now()
  while (results.length < purchases) {
    await new Promise(resolve => setTimeout(resolve, 100))
    const [, result] = /orderResult\?type=(\d)/.exec(location.hash) ?? []
    if (result) {
      results.push(result)
      since = Date.now()
      history.back()
      while (location.hash.includes('orderResult')) await new Promise(resolve => setTimeout(resolve, 50))
    }
    if (Date.now() - since > 200_000) throw new Error(`Stuck at ${location.hash}: ${document.body.innerText.slice(-300)}`)

    if (find(/^忘记密码/)) for (const digit of '123456') find(new RegExp(`^${digit}$`))?.click()
    const balance = find(/^余额支付/)
    if (balance?.ariaChecked === 'false') balance.click()
    const next = steps.map(find).find(Boolean)
    next?.click()
    next?.click()
  }
  return results
}
