/*
 * Follows goods from the choice of options to the cart or the checkout, and checks some rules that
 * goods pages of other verticals share. Most tests go through `openGoods`, which edits the seeded
 * goods before the page loads and adds readers for the two outcomes: the cart in the backend's
 * books and the checkout lines in the client's storage. Other tests hold, lose or replace
 * responses to reach loading and error states, so the steering has to be set before the request it
 * is meant for.
 */
import { describe, expect, it } from 'vitest'
import type { Steering } from '../backend/server/steering'
import type { Goods } from '../backend/seed/goods'
import { openClient, type ClientOptions } from './client'

/** Seeded goods: the shirt has two levels of options, the speaker none. */
const shirt = 22
const speaker = 6

/** Opens a goods page. `goods` overrides fields of the seeded goods. */
async function openGoods(id: number, { goods = {}, ...options }: ClientOptions & { goods?: Partial<Goods> } = {}) {
  const client = await openClient({
    at: `/pages/goods/goodsDetail?goodsId=${id}`,
    signedIn: true,
    ...options,
    // This replaces the caller's `prepare` from the spread above, so that one is called here
    // explicitly. It runs after the overrides and can therefore still change the edited goods.
    prepare(backend) {
      Object.assign(backend.books.mall.goods.find(each => each.id === id)!, goods)
      options.prepare?.(backend)
    },
  })
  return {
    ...client,
    cart: () => client.backend.books.sales.cart.map(({ sku, number }) => [sku.id, number]),
    // With nothing stored the result is an empty list, so a refused order can be compared with
    // `[]`.
    lines: async () => JSON.parse(await client.stored('orderArr') ?? '[]') as unknown,
  }
}

describe('adding to the cart', () => {
  it('adds the chosen options and quantity, but not a sold-out SKU', async () => {
    const client = await openGoods(shirt)
    await client.tap('加入购物车')
    // Only the size is tapped, so the colour stays the preselected white, and white in XL is the
    // SKU without stock.
    await client.tap('XL')
    await client.tap('加入购车')
    expect(await client.toast()).toBe('超出最大库存')
    await client.tap('黑色')
    await client.tap('M')
    await client.see('己选: 黑色M')
    await client.page.locator('.van-stepper__plus').tap()
    // The request stays open for 300 ms, so the second click falls while the first is still being
    // handled.
    client.backend.on('postCa_add').slow(300)
    // Both clicks are fired within one script in the page, closer together than two separate taps
    // could be.
    await client.find('加入购车').evaluate((button: HTMLElement) => [button.click(), button.click()])
    await expect.poll(client.toast).toBe('加入购物车成功')
    await client.gone('购买数量')
    // A single line with quantity 2, from one press of plus, shows that the double click added the
    // goods once.
    expect(client.cart()).toEqual([[2206, 2]])
    // After adding, the choice is back at the initial options and not at black M.
    await client.tap('选择商品规格')
    await client.see('己选: 白色S')
  })

  it('adds goods without options immediately, and refuses goods that need the checkout', async () => {
    const client = await openGoods(speaker)
    await client.tap('加入购物车')
    expect(await client.toast()).toBe('加入购物车成功')
    expect(client.cart()).toEqual([[601, 1]])

    // One required field is enough to keep the goods out of the cart, because its text can only be
    // entered at the checkout.
    const engraved = await openGoods(speaker, {
      goods: { param_form: [{ id: 1, param_name: '刻字', prompts: '请输入刻字内容', require_type: 1 }] },
    })
    await engraved.tap('加入购物车')
    expect(await engraved.toast()).toBe('此商品有必填参数无法添加购物车')
    expect(engraved.cart()).toEqual([])
  })
})

describe('buying now', () => {
  it('passes one line with the chosen SKU to the checkout', async () => {
    const client = await openGoods(shirt)
    await client.tap('立即购买')
    await client.tap('雾蓝')
    await client.tap('L')
    await client.find('立即购买').tap()
    await client.arrive('/pages/order/confirmOrder')
    // The whole line is compared, including types: the goods id is a string as in the address, the
    // SKU id a number, and prices are strings with two decimals. `cart_id` is empty since the line
    // does not come from the cart.
    expect(await client.lines()).toEqual([{
      goods_id: '22', goods_sku_id: 2211, price: '59.00', weight: 0.5, line_price: '99.00', level_buy_price: '56.10', spid: 4, number: 1, cart_id: '',
    }])
  })

  it('orders goods without options in their minimum quantity, and opens a separate checkout for packages', async () => {
    // The overrides work separately: `goods_type` 12 leads to the other checkout, while the limit
    // makes the quantity start at 3 instead of 1.
    const client = await openGoods(speaker, { goods: { goods_type: 12, is_by_limit: 1, once_min_by_count: 3 } })
    await client.tap('立即购买')
    await client.arrive('/sansan/green/confirmOrder')
    expect(await client.lines()).toMatchObject([{ goods_sku_id: 601, number: 3 }])
  })

  it('refuses a quantity above the stock, and goods without SKUs', async () => {
    // A minimum of 9000 exceeds the stock, so the order fails without any change of quantity.
    const scarce = await openGoods(speaker, { goods: { is_by_limit: 1, once_min_by_count: 9_000 } })
    await scarce.tap('立即购买')
    expect(await scarce.toast()).toBe('超出最大库存')

    // The answer is successful but its list is empty, which differs from a lost response: there is
    // simply no SKU to order.
    const unknown = await openGoods(speaker, { prepare: ({ on }) => on('getSh_goodsSku').body('{"code":200,"data":{"list":[]}}') })
    for (const button of ['立即购买', '加入购物车']) {
      await unknown.tap(button)
      expect(await unknown.toast()).toBe('超出最大库存')
    }
    // A refusal must leave nothing behind, neither lines for the checkout nor goods in the cart.
    expect([await scarce.lines(), await unknown.lines(), unknown.cart()]).toEqual([[], [], []])
  })

  it('requests the SKUs again after a lost response, and shows an error if that fails too', async () => {
    // Without a count the loss lasts until `normal()`, so the automatic second request fails too
    // and the message appears.
    const client = await openGoods(shirt, { prepare: ({ on }) => on('getSh_goodsSku').lose() })
    await client.tap('立即购买')
    expect(await client.toast()).toBe('网络状态不好~')
    client.backend.on('getSh_goodsSku').normal()
    await client.tap('立即购买')
    await client.see('己选: 白色S')
  })
})

describe('the goods page', () => {
  // Each row lists the footer's complete buttons in order, so an extra button fails the test as
  // well as a missing one.
  it.each<[string, Partial<Goods>, string[]]>([
    ['mall goods', {}, ['客服', '店铺', '收藏', '加入购物车', '立即购买']],
    ['scheme goods', { goods_type: 7 }, ['客服', '立即购买']],
    ['a plant to adopt', { is_renzhong_goods: 1 }, ['客服', '店铺', '立即购买']],
    ['withdrawn goods', { status: 0 }, ['客服', '店铺', '收藏', '商品已下架']],
  ])('shows the right buttons for %s', async (_, goods, buttons) => {
    const client = await openGoods(shirt, { goods })
    await client.see('客服')
    expect(await client.page.locator('footer button').allInnerTexts()).toEqual(buttons)
    await client.see(goods.status === 0 ? '暂无报价' : '59.00')
  })

  it.each([
    ['/pages/goods/goodsDetail?goodsId=22', '立即购买'],
    ['/integral/goods/goods?goodsId=20001', '确定'],
    ['/tourism/goods/goods?goodsId=60103', '确定'],
    ['/sansan/goodsthree/goods?goodsId=20010', '确定'],
    ['/activity/details/detailsFour?goodsId=330101', '确定'],
    ['/member/goodsDetail/index?goodsId=303', '确定'],
  ])('refuses withdrawn goods when their options are confirmed: %s', async (at, confirm) => {
    // The client starts without an address because the route below must be in place before the
    // goods are requested.
    const client = await openClient({ signedIn: true })
    // The pattern is anchored at the end, so it covers addresses ending in `/detail` or
    // `/shop-detail` and leaves other requests alone.
    await client.page.route(/\/(shop-)?detail$/, async route => {
      const json = await (await route.fetch()).json()
      // Some answers nest the goods in `data.detail` and others put them directly in `data`; a
      // title in `detail` tells which object to change. Status 2 counts as withdrawn, like the 0
      // in the table above.
      Object.assign(json.data.detail?.title ? json.data.detail : json.data, { status: 2, is_multi_spec: 1 })
      await route.fulfill({ json })
    })
    await client.go(at)
    await client.see('商品已下架')
    await client.tap('选择商品规格')
    await client.tap(confirm)
    expect(await client.toast()).toBe('商品已下架')
  })

  it('shows member prices, limits, sales and the first five reviews', async () => {
    const review = { avatar: '', nickname: '小鱼', content: '很好' }
    const client = await openGoods(speaker, {
      goods: { open_level_buy: 1, is_by_limit: 1, total_by_count: 4, sale_num: 3, virtual_sale_num: 12, reviews: Array(8).fill(review) },
    })
    await client.see('宝贝评价(8)')
    expect(await client.page.getByText('很好').count()).toBe(5)
    // The sales shown are the sum of real and virtual ones: 3 + 12 = 15.
    for (const text of ['起 正常价:￥199.00', '总共可购买4件', '销量:15件']) await client.see(text)
    expect(await client.page.locator('.prices .price').innerText()).toBe('会员价￥189.10')
  })

  it('shows the tapped card\'s data before the details have loaded', async () => {
    const client = await openClient({ signedIn: true, at: '/pages/index/index' })
    // While the details are held, whatever the page shows about the goods must come from the card.
    const { release } = client.backend.on('postSh_shopDetail').hold()
    const card = client.page.locator('.goods-card').first()
    const [title, price] = [await card.locator('h3').innerText(), await card.locator('.price').innerText()]
    await card.tap()
    await client.arrive(/goodsDetail/)
    const about = client.page.locator('.about')
    // The card writes the narrow yen sign and the page the full-width one, so the sign is
    // converted before comparing.
    expect(await about.innerText()).toBe(`${title}\n${price.replace('¥', '￥')}`)
    // A natural width above zero means that the picture has really loaded, not just that its
    // element exists.
    await expect.poll(() => client.page.locator('.pictures img').evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
    // A status that is not known yet must not be taken for withdrawn.
    expect(await client.page.getByText('商品已下架').count()).toBe(0)
    release()
    await client.see('立即购买')
  })

  it('shows a loading state, and offers a retry after a server error or a lost response', async () => {
    let answer!: ReturnType<Steering['hold']>
    // The server error is prepared but held, which leaves time to see the loading state first. The
    // count of 1 lets later requests through.
    const client = await openGoods(shirt, { prepare: ({ on }) => void (answer = on('postSh_shopDetail').body('{"code":500}', 1).hold()) })
    await client.page.locator('.about .waiting').waitFor()
    answer.release()
    await client.find('重试').waitFor()
    expect(await client.page.getByText(/已下架|暂无/).count()).toBe(0)
    // The first retry gets no response and must bring the button back; the second one succeeds.
    client.backend.on('postSh_shopDetail').lose(1)
    await client.tap('重试')
    await client.tap('重试')
    await client.see('立即购买')
  })

  it('also reads the goods id from `params`, and closes without an id', async () => {
    const client = await openGoods(shirt, { at: '/pages/goods/goodsDetail?params={"goodsId":22}' })
    await client.see('59.00')
    await client.go('/pages/goods/goodsDetail')
    expect(await client.toast()).toBe('商品出现异常,请联系管理员解决')
    // Only the first address contains `params`, so arriving there proves that the page without an
    // id has closed.
    await client.arrive(/params/)
  })
})

it('claims a coupon, toggles the favourite, and sends guests to log in', async () => {
  const client = await openGoods(shirt)
  await client.tap('优惠券规格')
  await client.tap('领取')
  expect(await client.toast()).toBe('领取成功')
  await client.see('已领取')
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.gone('有效时间:领取后7天内')
  // The books are consulted because a toast alone does not prove that the favourite was stored or
  // removed.
  const kept = () => client.backend.books.collected.some(({ goods }) => goods === shirt)
  await client.tap('收藏')
  await expect.poll(client.toast).toBe('收藏成功')
  expect(kept()).toBe(true)
  await client.tap('收藏')
  await expect.poll(client.toast).toBe('已取消收藏')
  expect(kept()).toBe(false)

  const guest = await openGoods(shirt, { signedIn: false })
  await guest.tap('立即购买')
  expect(await guest.toast()).toBe('你还未登录')
  await guest.arrive('/pages/login/login')
})

it.each([
  '/pages/goods/goodsDetail?goodsId=22', '/integral/goods/goods?goodsId=20001', '/tourism/goods/goods?goodsId=60103',
])('counts a browse task down and reports it once, even after leaving the page: %s', async at => {
  // The countdown starts from a stored 50 seconds, on a page without goods, so that the clock can
  // be taken over before any of it elapses.
  const client = await openClient({ at: '/pages/about/about', signedIn: true, stored: { countdown: 50 } })
  await client.takeClock()
  await client.go(at)
  await client.see(/^\d\dS$/)
  await client.go('/pages/order/list')
  // The time passes on the order list, so the countdown has to outlive the goods page. 50 seconds
  // cover all that can be left of it.
  await client.page.clock.runFor(50_000)
  await expect.poll(() => client.backend.sent('postUs_signBrowsingPage').map(({ params }) => params))
    .toEqual([{ type: '1', type_key: 'goods_detail_browse' }])
  // The finished countdown is removed from storage rather than left at zero.
  expect(await client.stored('countdown')).toBe(null)
})
