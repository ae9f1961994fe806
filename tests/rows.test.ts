/*
 * Drives pages of the app through a client whose backend can be told what to answer, and checks
 * what the page then draws. Canned bodies go in through `on(key).refuse(...)`, which here also
 * delivers bodies with code 200. Where the first load matters, the answer is set in `prepare`;
 * where a later load matters, it is swapped between two steps, so the order of those steps decides
 * which request gets which body. The cases cover repeated order numbers, scrolling back to the
 * top, a response holding two lists, empty data and null cart options.
 */
import { describe, expect, it } from 'vitest'
import type { EndpointKey } from '../src/api/endpoints'
import { openClient, type Client } from './client'

const success = (data: unknown) => ({ code: 200, msg: '', data })
/**
 * Skips panels marked inert, so the same locator follows the active tab. It is looked up again on
 * each use and stays valid after a tab switch.
 */
const shownTab = (client: Client) => client.page.locator('[role=tabpanel]:not([inert])')

describe('rows that share an order number', () => {
  /** Every three consecutive rows share an order, also across the end of the first page. */
  const commissions = Array.from({ length: 16 }, (_, index) => {
    // Indexes 9, 10 and 11 all give N3, but the first answer below ends at index 9, so that order
    // is split over two responses. Index 15 is alone in N5.
    const number = `N${Math.floor(index / 3)}`
    // The nickname is the one field that differs between rows, which lets the test tell rows of
    // the same order apart by their text.
    return { nickname: `成员${index}号`, avatar: '', order_no: number, trade_id: number, settlement_price: '1.00', types: '', time: [] }
  })

  it.each<[string, EndpointKey]>([
    ['/supply/order/list', 'postSu_orderTeamList'],
    ['/member/index/record', 'getMe_teamOrderList'],
    ['/taoke/order/order', 'postTk_orderList'],
  ])('are each shown once in the team\'s list of %s', async (at, key) => {
    const client = await openClient({ at, signedIn: true })
    // The page's own first load must be finished before the answer is replaced, or that load could
    // take the canned rows.
    await client.page.locator('.long-list .cell').first().waitFor()
    client.backend.on(key).refuse(success({ list: commissions.slice(0, 10) }))
    await client.tap('团队订单')
    await client.see('成员0号')
    // Swapped only once row 0 is visible, so the first ten rows have been delivered and the next
    // request gets the remaining six.
    client.backend.on(key).refuse(success({ list: commissions.slice(10) }))

    // Only rows near the viewport are rendered, so collect them while scrolling.
    const seen = new Set<string>()
    const repeated: string[] = []
    // Each round scrolls 400 pixels further and reads what is drawn, until 16 different names have
    // been seen. A row that is never drawn makes this time out.
    await expect.poll(async () => {
      const drawn = await shownTab(client).evaluate((area: HTMLElement) => {
        area.scrollBy(0, 400)
        return area.innerText.match(/成员\d+号/g) ?? [] as string[]
      })
      drawn.forEach(name => seen.add(name))
      // Compares within one reading only, because a row may rightly appear in two successive
      // readings while it stays near the viewport. In [A, B, A] the last A is at index 2 but first
      // found at 0, so it is recorded.
      repeated.push(...drawn.filter((name, index) => drawn.indexOf(name) !== index))
      return seen.size
    }).toBe(commissions.length)
    expect(repeated).toEqual([])
  })
})

it.each<[string, (client: Client) => Promise<void>]>([
  ['/o2o/merOrder/tostore', async client => {
    for (const text of ['到店订单', '上门订单', '确认']) await client.tap(text)
  }],
  ['/taoke/order/order', async client => {
    await client.page.getByLabel('按类型筛选').tap()
    await client.tap('确认')
  }],
  ['/creation/order/order', async client => {
    await client.page.getByPlaceholder('请输入达人账号ID').fill('1')
    await client.tap('搜索')
  }],
])('scrolls the orders of %s to the top after a search or filter', async (at, filter) => {
  const client = await openClient({ at, signedIn: true })
  // Counts requests for page 1 only, so loading further pages while scrolling does not look like a
  // reload.
  const requests = () => client.backend.requests.filter(({ params }) => Number(params.page) === 1).length
  // The position is set again on each round, because the browser clamps it while the content is
  // too short to scroll by 300. Without a row the result is null and polling goes on.
  await expect.poll(() => shownTab(client).evaluate(area => {
    area.scrollTop = 300
    return area.querySelector('.cell') && area.scrollTop
  })).toBe(300)
  // Taken after the scrolling is done, so that a rise can be put down to the filter.
  const before = requests()
  await filter(client)
  await expect.poll(requests).toBeGreaterThan(before)
  // A panel without rows would be at 0 simply for lack of content, so a row has to be there before
  // the position means anything.
  await shownTab(client).locator('.cell').first().waitFor()
  expect(await shownTab(client).evaluate(area => area.scrollTop)).toBe(0)
})

it('reads the list for the trading floor\'s active tab when a response contains both', async () => {
  // Both entries have id 1, so only the names show which of the two lists was read.
  const both = { storages: [{ id: 1, goods_name: '在售的树' }], orders: [{ id: 1, goods_name: '买到的树', seller_name: '老王' }] }
  const client = await openClient({
    at: '/sansan/renzhong/floor', signedIn: true, prepare: backend => backend.on('getSanIn_tradeOnSell').refuse(success(both)),
  })
  await client.see('在售的树')
  await client.tap('我的购买')
  await client.see('买到的树')
})

// Empty comes in several shapes here: null, an empty string, an empty array and an object whose
// list is null.
it.each<[at: string, key: EndpointKey, data: unknown, shown: string]>([
  ['/activity/index/seckill', 'getSec_list', null, '暂时没有数据'],
  ['/privilege/index/index', 'getPr_categoryProduct', null, '暂时没有数据'],
  ['/pages/goods/ifylist', 'getSh_index', null, '暂时没有数据'],
  ['/pages/fund/balance', 'postReco_surplusDetail', { list: null }, '暂时没有数据'],
  ['/hetero/report/report', 'postHe_financialIndex', null, '结算收入:￥0'],
  ['/merchant/shop/index?spid=1', 'getMer_getDesignSet', '', '人关注'],
  ['/o2o/merchant/withdrawal?price=10', 'getOt_AdminSettlementDetail', null, '提现账户信息不完善'],
  ['/task/tiktok/index', 'getTa_tiUserInfo', [], '主页链接'],
])('%s treats an empty response from %s as no data, not as a failure', async (at, key, data, shown) => {
  const client = await openClient({ at, signedIn: true, prepare: backend => backend.on(key).refuse(success(data)) })
  await client.see(shown)
  expect(await client.find('重试').count()).toBe(0)
})

it('shows a cart line whose options are null', async () => {
  const client = await openClient({ at: '/pages/cart/cart', signedIn: true, prepare({ books: { mall, sales, users } }) {
    const goods = mall.goods[3]!
    // `Object.assign` changes the sku in place and returns it, so the goods and the cart line
    // below share the one with null options.
    const sku = Object.assign(goods.sku_list[0]!, { spec_param: null })
    sales.cart = [{ id: ++sales.lastCartId, user: users[1]!.no, goods, sku, number: 1, is_select: 1 }]
  } })
  await client.see(client.backend.books.mall.goods[3]!.title)
})
