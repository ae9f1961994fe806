/*
 * Tests the supply shop from the search to the receipt, its categories, the choice of options, and
 * the handling of orders whose answer is lost. Most tests use open, which clears the orders and
 * gives one item a fixed name and a points limit. It returns the client together with the shop's
 * books and the list of payments. Tests arrange the books in prepare, act on the page, and then
 * compare orders and payments with exact amounts. The last test opens its client directly because
 * it needs the orders that the books start with.
 */
import { describe, expect, it } from 'vitest'
import { supplyBooks } from '../../backend/verticals/supply/books'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast, openTab, payFromBalance, shownTab } from '../mall'

const search = '/supply/ifylist/search'
const orders = '/supply/order/list'
const checkout = '/supply/order/confirmOrder?goods_code=GY70002%2F1&goods_num=1'
/**
 * The characters %, &, # and ? have a meaning in addresses, so the name would come out wrong if it
 * were passed on without encoding.
 */
const name = '松屿严选 100%棉&麻#1?'

/** Opens a client with the supply shop's data and no orders yet. The 11th item has options and can be partly paid with points. */
async function open(options: ClientOptions = {}) {
  const client = await openClient({
    signedIn: true, ...options,
    // Placed after the spread, this replaces the caller's prepare and calls it at the end, so a
    // test can still add orders or change the goods.
    prepare(backend) {
      const books = supplyBooks(backend.books)
      books.orders = []
      Object.assign(books.goods[10]!, { goods_name: name, point_price: 5_00 })
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  return {
    ...client,
    shop: supplyBooks(books),
    /** The payments, as [pay type, amount, points]. */
    paid: () => client.payments().map(each => [each.pay_type, each.amount, each.points]),
  }
}

it.each([['without', 0], ['with', 10_00]])('sells from the search to the receipt, %s points', async (_, deduced) => {
  const client = await open({ at: search })
  const { user, shop } = client
  // Takes the second SKU, so that the order has to follow the tapped option and not simply the
  // first entry.
  const sku = shop.goods[10]!.goods_exts[1]!
  // Copied as numbers before the purchase, because user is the live record that the payment
  // changes.
  const [points, balance] = [user.credit1, user.credit2]
  // Two pieces less the deduction. The item's limit is 5_00 a piece, so two allow the 10_00 of the
  // second row.
  const price = 2 * sku.cost_price - deduced

  await client.page.getByPlaceholder('请输入您想搜索的商品名').fill('100%棉&麻#1?')
  await client.page.keyboard.press('Enter')
  await client.tap(name)
  await client.tap('立即购买')
  await client.tap(sku.spec_info[0]!)
  await client.see(`已选：${sku.spec_info[0]}`)
  // Raises the quantity from 1 to 2, the factor in price.
  await client.page.locator('.options .van-stepper__plus').tap()
  await client.tap('确定')
  await client.arrive(/confirmOrder/)
  await client.see('小计')
  if (deduced) await client.tap('使用1000积分抵扣')
  await client.tap('支付订单')
  await payFromBalance(client)
  await client.see('支付成功')
  await client.tap('查看订单')

  await client.arrive(orders)
  await client.see('待发货')
  expect(await shownTab(client).locator('article').innerText()).toContain('共2件商品')
  // For a deduction of 10_00 the page offers 1000 points. Points are kept in hundredths too, so
  // 10_00 * 100 = 100000 is booked, and credit1 falls by the same number.
  expect(client.paid()).toEqual([[3, price, deduced * 100]])
  expect([user.credit1, user.credit2]).toEqual([points - deduced * 100, balance - price])
  expect(shop.orders.map(order => [order.sku, order.goods_num, order.pay_price])).toEqual([[sku, 2, price]])

  // Set after 待发货 has been checked, so that the order doesn't move on before that; now shipping
  // needs no waiting.
  shop.pace = 0
  await openTab(client, '已发货')
  await client.tap('查看物流')
  await client.see('运输中')
  await client.back()
  // The tracking page must have left before the next tap looks for its button on the list.
  await client.gone('运输中')
  await client.tap('确认收货')
  await client.see('您确认您已经收到商品了吗?')
  await client.tap('确认收货')
  await client.gone('确认收货')
  await openTab(client, '已完成')
  await client.tap('再来一单')
  await client.arrive(/goodsDetail/)
  expect(shop.orders[0]!.order_status).toBe(4)
})

describe('a category', () => {
  it.each([
    [1, ['手机数码']], [2, ['手机数码', '蓝牙&耳机#100%?']], [3, ['手机数码', '影音娱乐', '蓝牙&耳机#100%?']],
  ])('finds its goods in a shop of %i levels, even with special characters in its name', async (depth, names) => {
    const client = await open({
      at: '/supply/ifylist/ifylist',
      prepare({ books, on }) {
        const shop = supplyBooks(books)
        shop.depth = depth
        const [group] = shop.categories[0]!.subs
        // Leaves one group, whose first entry takes the last of the names. The spreads build new
        // objects, so the group and entry being copied aren't renamed themselves.
        shop.categories[0]!.subs = [{ ...group!, subs: [{ ...group!.subs[0]!, title: names.at(-1)! }, ...group!.subs.slice(1)] }]
        // The number of levels arrives late, so the page has to cope with not knowing it at first.
        on('getSu_catsType').slow(300)
      },
    })
    for (const each of names) await client.see(each)
    await client.tap(names.at(-1)!)
    await client.arrive(/goodslist/)
    await client.see(/耳机 通透模式/)
    expect(await client.page.locator('.page:last-child h1').innerText()).toBe(names.at(-1))
  })

  it('opens from a link that an operator wrote by hand', async () => {
    // The JSON goes into the address without encoding. Under the usual rules & would end the
    // parameter and # the whole query, and "%#1" is no valid escape, so a strict decoder would
    // throw.
    const params = JSON.stringify({ category_id: '101', title_name: '耳机&音箱 100%#1' })
    const client = await open({ at: `/supply/ifylist/goodslist?params=${params}` })
    await client.see('耳机&音箱 100%#1')
    await client.see(/耳机 通透模式/)
  })

  it('defaults to three levels when the shop sets none, and can retry a failed load', async () => {
    const client = await open({
      at: '/supply/ifylist/ifylist',
      prepare({ on }) {
        on('getSu_catsType').refuse({ code: 200, msg: '', data: { supply_category_type: '' } }, 1)
        on('getSu_cats').lose(1)
      },
    })
    await client.tap('重试')
    await client.see('影音娱乐')
  })
})

describe('neither an earlier order is paid, nor one twice,', () => {
  it('after the mini program has taken over', async () => {
    const client = await open({
      at: checkout, prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
    })
    await client.tap('支付订单')
    await client.tap(/^微信小程序/)
    await client.tap('立即支付')
    await client.tap('支付并返回')
    await client.arrive(/orderResult\?type=1/)
    const [order] = client.shop.orders
    expect(client.shop.orders).toHaveLength(1)
    expect(client.paid()).toEqual([[7, order!.pay_price, 0]])
    // The last call passes on the order number and the price, turned from hundredths into a text
    // with two decimals: 1280 would become 12.80.
    expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([
      { path: `pages/index/index?payParam=${order!.order_no}/supply/${(order!.pay_price / 100).toFixed(2)}/0/0` },
    ])
  })

  it.each([['that was created', true], ['that never arrived', false]])('after an order %s got no response', async (_, arrives) => {
    const client = await open({
      at: checkout,
      prepare(backend) {
        const { addresses } = backend.books
        const shop = supplyBooks(backend.books)
        const [, goods] = shop.goods
        const sku = goods!.goods_exts[0]!
        // It is unpaid and has the same goods and quantity as the order about to be sent, so a
        // client that compared just these would take it for the new one.
        shop.orders = [{ // The same goods, ordered to a different address.
          order_no: 'G1', user: backend.books.users[1]!.no, order_status: 1, goods: goods!, sku, goods_num: 1, freight: 0,
          point_price: 0, point_num: 0, pay_price: sku.cost_price, address: { ...addresses[0]!, address: '旧址 1 号' }, created_at: Date.now(),
        }]
        // With lose the order is created and its answer dropped; with body a foreign answer comes
        // instead and nothing is created. Both apply once, so a second attempt gets through.
        const submitting = backend.on('postSu_submitOrder')
        if (arrives) submitting.lose(1)
        else submitting.body('<h1>502</h1>', 1)
      },
    })
    await client.tap('支付订单')
    if (arrives) {
      // The order exists, so the second tap must lead to the order list instead of sending it
      // again.
      await lookAtLast(client, () => client.tap('支付订单'), orders)
      // Two orders wait for payment here, and the new one comes first in the list.
      await shownTab(client).getByText('立即付款').first().tap()
    } else {
      // The client can't tell what happened, so it sends the order again after the user has agreed
      // with 继续.
      await client.see('暂时无法确认结果')
      await client.tap('支付订单')
      await client.tap('继续')
    }
    await payFromBalance(client)
    await client.see('支付成功')
    // The older order comes first in the books and stays unpaid at 1; the new one is at 2. Two
    // entries also mean that nothing was ordered twice.
    expect(client.shop.orders.map(({ order_status }) => order_status)).toEqual([1, 2])
    expect(client.paid()).toHaveLength(1)
  })
})

describe('goods', () => {
  it('are matched by option name, and sold in their quantity steps', async () => {
    const client = await open({
      at: '/supply/goods/goodsDetail?goodsId=70011',
      prepare({ books }) {
        const goods = supplyBooks(books).goods[10]!
        const [like] = goods.goods_exts
        // Each SKU names the cup before the pot, while the goods list the pot first, and both
        // options have the same values 大 and 小. Matching by position or by value alone would
        // therefore pick a wrong SKU.
        const sku = (code: string, size: string, cup: string) => ({
          ...like!, third_goods_code: code, spec_info: [cup, size], specifications: [{ name: '杯', value: cup }, { name: '壶', value: size }],
        })
        Object.assign(goods, {
          min_buy_num: 2, step_num: 3, spec_info: [{ spec_name: '壶', spec_values: ['大', '小'] }, { spec_name: '杯', spec_values: ['小', '大'] }],
          goods_exts: [sku('A%2F', '小', '大'), sku('B', '大', '大'), sku('C&?', '小', '小')],
        })
      },
    })
    await client.tap('立即购买')
    const chosen = () => client.page.locator('.options [aria-pressed=true]').allInnerTexts()
    expect(await chosen()).toEqual(['小', '大']) // No SKU combines the first value of both options.
    await client.tap('小')
    // The pot stays 小 and the cup changes from 大 to 小, so the choice moves from the first SKU to
    // the third.
    await expect.poll(chosen).toEqual(['小', '小'])
    // The quantity starts at the minimum of 2 and grows by the step of 3, which gives the 5 in the
    // address below.
    await client.page.locator('.options .van-stepper__plus').tap()
    await client.tap('确定')
    await client.arrive(`/supply/order/confirmOrder?goods_code=${encodeURIComponent('C&?')}&goods_num=5`)
  })

  // Both rows start at M蓝 and tap 红, but M红 doesn't exist. In the first, L红 can be reached by
  // tapping L and then 红, so the tap is refused and M蓝 stays. In the second, L蓝 is missing too, so
  // no single tap leads on, and the size changes along with the colour.
  it.each<[string, string[], string, string]>([
    ['are refused an option that another tap leads to', ['M蓝', 'L蓝', 'L红'], '未找到此规格商品', 'M蓝'],
    ['change their other options for one in stock that no other tap leads to', ['M蓝', 'L红'], '已选：L,红', 'L红'],
  ])('%s', async (_, codes, seen, ordered) => {
    const client = await open({
      at: '/supply/goods/goodsDetail?goodsId=70011',
      prepare({ books }) {
        const goods = supplyBooks(books).goods[10]!
        const [like] = goods.goods_exts
        // Spreading a code such as M蓝 gives its two values, M and 蓝, so each code spells out its
        // own combination.
        Object.assign(goods, {
          spec_info: [{ spec_name: '尺码', spec_values: ['M', 'L'] }, { spec_name: '颜色', spec_values: ['蓝', '红'] }],
          goods_exts: codes.map(code => ({ ...like!, third_goods_code: code, spec_info: [...code], specifications: [] })),
        })
      },
    })
    await client.tap('立即购买')
    await client.tap('红')
    await client.see(seen)
    await client.tap('确定')
    await client.arrive(`/supply/order/confirmOrder?goods_code=${encodeURIComponent(ordered)}&goods_num=1`)
  })

  it('require an address', async () => {
    const client = await open({ at: '/supply/goods/goodsDetail?goodsId=70011', prepare: ({ books }) => void (books.addresses = []) })
    await client.tap('立即购买')
    // Declining must also close the choice of quantity, and the next attempt must ask for the
    // address again.
    await client.tap('不买了')
    await client.gone('购买数量')
    await client.tap('立即购买')
    await client.tap('去填写')
    await client.arrive('/pages/address/list?type=1')
  })

  it('that cannot be shown report the reason and go back', async () => {
    // One address has no id and the other an id without goods. Each gets its own client, since the
    // page leaves for the home page after the toast.
    for (const [query, why] of [['', '商品出现异常,请联系管理员解决'], ['?goodsId=1', '商品不存在或已下架']]) {
      const client = await open({ at: `/supply/goods/goodsDetail${query}` })
      expect(await client.toast()).toBe(why)
      await client.arrive('/pages/index/index')
    }
  })
})

it('an order is cancelled or paid on its detail page, and its tracking starts out empty', async () => {
  const client = await openClient({ at: orders, signedIn: true })
  const shop = supplyBooks(client.backend.books)
  // filter returns a new array, so reverse() doesn't reorder the shop's own list. The unpaid order
  // that stands last in the books comes first here.
  const [first, second] = shop.orders.filter(({ order_status }) => order_status === 1).reverse()
  await client.tap(first!.goods.goods_name)
  await client.see('需付:')
  await client.tap('取消订单')
  await client.tap('确定')
  // First the detail page has to close, and then the cancelled order has to vanish from the list
  // behind it.
  await client.gone('订单详情')
  await client.gone(first!.order_no)
  await client.tap(second!.goods.goods_name)
  await client.see('需付:')
  await client.tap('立即付款')
  await payFromBalance(client)
  await client.see('实付:')
  await client.back()
  // The list was loaded before the payment, so it must take up the new status on return, without a
  // reload by the test.
  await expect.poll(() => shownTab(client).locator('article').first().innerText()).toContain('待发货')
  await client.go(`/supply/order/logistics?order_no=${second!.order_no}`)
  await client.see('暂无物流/快递信息')
})
