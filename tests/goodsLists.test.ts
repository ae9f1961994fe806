/*
 * Checks the lists and groups of goods that operators place on custom and home pages: where each
 * gets its goods, when it loads more, and what its cards show. Tests describe a page as elements,
 * write them into the seeded templates before the client opens, and then compare the cards with
 * the requests that the backend recorded. Several hold an answer back while another tab or order
 * is chosen, since a late answer must not replace what is on screen.
 */
import { describe, expect, test } from 'vitest'
import type { Backend } from '../backend'
import { menuHome } from '../backend/seed/templates'
import { taokeBooks } from '../backend/verticals/taoke'
import { openClient, type Client, type ClientOptions } from './client'
import { holdBack } from './late'

type Element = [key: string, data: object]

/** Opens a custom page with these elements. */
const openPage = (elements: Element[], { prepare, ...options }: ClientOptions = {}) => openClient({
  at: '/pages/custom/custom?params={"template_id":99}',
  signedIn: true,
  ...options,
  // The caller's `prepare` runs last, so it finds the finished template and can change it or copy
  // it to another page.
  prepare(backend) {
    // The key ends in the `template_id` of the address above; both have to change together. Ids
    // count up from 9901, so elements of the same kind stay distinct.
    backend.books.templates['8/99'] = {
      global: {}, elements: elements.map(([key, data], index) => ({ id: 9901 + index, key, data: data as Record<string, unknown> })),
    }
    prepare?.(backend)
  },
})

/**
 * Placeholders carry the class `waiting`, and cards of other tabs can be present but hidden;
 * counting either would make a list seem loaded.
 */
const cards = ({ page }: Client) => page.locator('.goods-card:not(.waiting)').filter({ visible: true })
const titles = (client: Client) => cards(client).locator('h3').allInnerTexts()

/**
 * `goods_type` may stay undefined; it is passed where the link alone does not tell the vertical,
 * as with points and travel goods.
 */
const category = (name: string, link_id: string, category_id: number, goods_type?: number) =>
  ({ name, link_id, params: { title_name: name, category_id, goods_type } })
const menu = (...category_ori: object[]): Element => ['ClassifyMenu', { category_data: { category_ori } }]

describe('a menu of categories', () => {
  test('requests each category from its own vertical, with that vertical\'s parameters', async () => {
    // Two entries are edge cases: `cls_tb_mall_2` contains the Taobao prefix but belongs to the
    // mall, and `cls_2` names no vertical, so it must end as an empty list.
    const client = await openPage([menu(
      category('淘宝', 'cls_tb_1', 1), category('唯品会', 'cls_wph_1', 1), category('商城', 'cls_tb_mall_2', 2),
      category('积分', 'cls_mall_2', 2, 2), category('旅游', 'cls_mall_1', 1, 3), category('严选', 'cls_supply_3', 3), category('无', 'cls_2', 2),
    )])
    // Taps a category and returns the parameters of the latest request under `key`. It waits for
    // cards as well, so a request whose answer is not shown fails too.
    const asked = async (name: string, key: Parameters<typeof client.backend.sent>[0]) => {
      await client.tap(name)
      await expect.poll(() => client.backend.sent(key).length).toBeGreaterThan(0)
      await cards(client).first().waitFor()
      return client.backend.sent(key).at(-1)!.params
    }
    // `toEqual` also rejects additional parameters, such as a `coupon` in the second list; the
    // checks with `toMatchObject` fix only the fields that matter for the vertical.
    expect(await asked('淘宝', 'postTk_tbList')).toEqual({ keyword: '', cid: 1, sort: 0, coupon: 0, page: 1, pageSize: 20 })
    expect(await asked('唯品会', 'postTk_wphList')).toEqual({ keyword: '', cid: 1, sort: 0, page: 1, pageSize: 20 })
    expect(await asked('商城', 'postSh_goodsList')).toMatchObject({ goods_type: 1, categoryId: 2, type: 'desc', field: 'sort' })
    expect(await asked('积分', 'postIn_pointGoodsList')).toMatchObject({ goods_type: 2, sort: 1, categoryId: 2, field: 'sale_num', type: 'desc' })
    expect(await asked('旅游', 'postTo_travelGoodsList')).toMatchObject({ goods_type: 3, categoryId: 1 })
    expect(await asked('严选', 'postSu_goodsList')).toEqual({ cat_id: 3, page: 1, pageSize: 10 })
    await client.tap('无')
    await client.see('没有更多了')
    expect(await cards(client).count()).toBe(0)
  })

  test('shows only the chosen category\'s goods, ignoring late responses for others', async () => {
    const client = await openPage([menu(category('快', 'cls_jd_4', 4), category('慢', 'cls_tb_1', 1))])
    await client.see(/重磅纯棉/)
    // Set only once the first category is on screen, so the answer held is the one for the tab
    // tapped next.
    const late = holdBack(client, 'postTk_tbList')
    await client.tap('慢')
    await late.asked
    // Goods of the previous category must disappear at once, even though nothing can replace them
    // yet.
    expect((await titles(client)).join()).not.toContain('重磅纯棉')
    await client.tap('快')
    await client.see(/重磅纯棉/)
    // The answer arrives when its category is no longer chosen, so none of its goods may appear.
    await late.arrive()
    expect((await titles(client)).join()).not.toContain('耳机')
  })
})

describe('a home page with categories', () => {
  const open = (options: ClientOptions = {}) => openClient({
    at: '/pages/index/index', signedIn: true, ...options,
    prepare(backend) {
      backend.books.templates['16'] = menuHome()
      options.prepare?.(backend)
    },
  })
  const prices = ({ page }: Client) => page.locator('.category-goods .now')

  test('sorts and filters, and matches the sort bar despite late responses', async () => {
    const client = await open()
    await client.tap('家居')
    await client.see(/床头灯/)
    // The answer for the sales order is kept until the price order is shown, which makes it the
    // last to arrive though it was asked for earlier.
    const late = holdBack(client, 'postSh_goodsList')
    await client.tap('销量')
    await late.asked
    await client.tap('价格')
    // The second tap on the same field reverses the direction and ends at ascending, as the last
    // request confirms.
    await client.tap('价格')
    // Four prices must be present first, because an empty list would count as sorted.
    await prices(client).nth(3).waitFor()
    await late.arrive()
    const sorted = (await prices(client).allInnerTexts()).map(text => Number(text.replace(/[^\d.]/g, '')))
    // The copy is needed since `sort` works in place and would otherwise reorder the list it is
    // compared with.
    expect(sorted).toEqual([...sorted].sort((a, b) => a - b))
    expect(client.backend.sent('postSh_goodsList').at(-1)!.params).toMatchObject({ field: 'price', type: 'asc', page: 1 })
  })

  test('opens the next tab by a swipe, also from a block of buttons that has a single page', async () => {
    const client = await open()
    await client.see('全部服务')
    const { y } = (await client.page.locator('.pages').first().boundingBox())!
    // Touch events go through the browser's devtools because Playwright's touchscreen can only
    // tap, not drag.
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      client.devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
    await touch('touchStart', { x: 320, y: y + 30 })
    // The finger moves left in steps of 20 pixels, from 300 to 60, so the page sees a continuous
    // drag and not one jump.
    for (let x = 300; x >= 60; x -= 20) await touch('touchMove', { x, y: y + 30 })
    await touch('touchEnd')
    await client.page.getByRole('tab', { name: '数码馆', selected: true }).waitFor()
  })

  test('shows another category of a tab\'s own menu from its first row', async () => {
    const client = await open({
      prepare({ books }) {
        // Gives the tab a menu of its own, in place of the tab's seeded template.
        const [key, data] = menu(category('淘宝', 'cls_tb_1', 1), category('京东', 'cls_jd_4', 4))
        books.templates['18/1'] = { global: {}, elements: [{ id: 1801, key, data: data as Record<string, unknown> }] }
      },
    })
    await client.tap('数码馆')
    const own = client.page.locator('.classify-menu')
    const first = own.locator('.goods-card:not(.waiting)').first()
    await first.waitFor()
    const top = async () => (await own.boundingBox())!.y
    // Measured after the first card is there, so that loading no longer shifts the menu.
    const before = await top()
    await own.evaluate(each => each.closest('.scroll-area')!.scrollBy(0, 900))
    // A negative top means that the menu's start has left the screen; without this the final check
    // could pass with no scrolling at all.
    await expect.poll(top).toBeLessThan(0)
    await own.getByRole('tab', { name: '京东' }).tap()
    await first.waitFor()
    await expect.poll(top).toBe(before)
  })

  test('loads a tab once, reloads it only after a failure, and keeps a category\'s goods', async () => {
    const client = await open({ prepare: ({ on }) => on('postSh_goodsList').lose(1) })
    // Counts only templates of type 18, those of tabs, and leaves out the home page's own.
    // `String` accepts the type as a number or as text.
    const templates = () => client.backend.sent('getMpTemplate').filter(({ params }) => String(params.page_type) === '18').length
    const loading = client.backend.on('getMpTemplate')
    await client.see('今日好价')
    // Refused only after the home page is shown, so that its own template does not use up the
    // single refusal.
    loading.refuse({ code: 400, msg: '页面不存在' }, 1)
    await client.tap('数码馆')
    await expect.poll(templates).toBe(1)
    await client.tap('家居')
    await client.see('重试')
    // The first attempt failed, so coming back has to request the tab again.
    await client.tap('数码馆')
    await client.see('大家都在买')
    await client.tap('家居')
    await client.see(/床头灯/)
    await client.tap('数码馆')
    await client.see('大家都在买')
    // Two requests are the failed one and its repeat; the third visit finds the tab already
    // loaded. The category's list likewise takes one lost request and one that succeeds.
    expect(templates()).toBe(2)
    expect(client.backend.sent('postSh_goodsList')).toHaveLength(2)
  })
})

/** Sets of 20 goods in the Taobao list, for lists that take long to end. */
const manyGoods = ({ books }: Backend) => {
  const goods = taokeBooks(books).marketplaces[0]!
  // Copied before the loop, because `goods` grows in it and would otherwise multiply its own
  // additions.
  const own = [...goods]
  // Eight copies join the original set, making nine. The prefix keeps ids unique: in set 1, an id
  // 57 would become 1057.
  for (let set = 1; set < 9; set++) goods.push(...own.map(each => ({ ...each, goodsid: `${set}0${each.goodsid}` })))
}
const toEnd = ({ page }: Client) => page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, box.scrollHeight))

const affiliateList: Element = ['TBKGoodsList', { global_element: { list_type: 1, show_type: 1, goods_type: 1 }, goods: { use_goods: { key: 2, sort: 0, category: [{ params: { level: 1, category_id: 1 } }] } } }]

// `lists` is how many buttons for more rows are expected: with another list below, both have one.
test.each<[below: Element, lists: number]>([
  [['GoodsList', {}], 2],
  [['Blank', { content_style: { height: 780 } }], 1], // At the page's end only the list's foot is in view.
])('a list above other content loads more rows only on request: %s', async (below, lists) => {
  const client = await openPage([affiliateList, below], { prepare: manyGoods })
  const asked = () => client.backend.sent('postTk_tbList').length
  await expect.poll(() => client.page.getByText('加载更多').count()).toBe(lists)
  // Reaching the page's end must not request rows here, or the content below would be pushed out
  // of reach.
  await toEnd(client)
  await client.page.waitForTimeout(800) // Longer than a page takes to be requested and shown.
  expect(asked()).toBe(1)
  await client.page.getByText('加载更多').first().tap()
  await expect.poll(asked).toBe(2)
})

test.each(['8/99', '16'])('another tab of a slide menu shows its list from the first row: template %s', async name => {
  const tab = (title: string, key: number) => ({ show_type: { title, key } })
  const elements: Element[] = [
    ['Blank', { content_style: { height: 200 } }],
    ['SlideCategoryMenu', { first_config: tab('淘宝', 4), append_config: { append_config_arr: [tab('京东', 5), tab('悬赏', 3)] } }],
  ]
  // Spreading `false` adds nothing, so only the home template changes the address.
  const client = await openPage(elements, {
    ...name === '16' && { at: '/pages/index/index' },
    prepare(backend) {
      manyGoods(backend)
      // `openPage` has filled `8/99` by now, so the home page gets the same elements; for `8/99`
      // itself nothing changes.
      backend.books.templates[name] = backend.books.templates['8/99']!
    },
  })
  const { page } = client
  const strip = page.locator('.slide-strip')
  /** How far the list's start is below the tabs. */
  const offset = async () => {
    const [tabs, list] = [await strip.boundingBox(), await page.locator('.slide-list').boundingBox()]
    // Zero means that the list begins right below the tabs, and a negative number that its start
    // has scrolled away. Rounding removes fractions of pixels.
    return Math.round(list!.y - tabs!.y - tabs!.height)
  }
  await cards(client).first().waitFor()
  // The order ends at the tab that was open first, so returning to a list already shown is covered
  // too.
  for (const next of ['悬赏', '京东', '淘宝']) {
    await toEnd(client)
    // Makes sure that the list really was scrolled before the tab changes.
    await expect.poll(offset).toBeLessThan(-200)
    const before = (await strip.boundingBox())!.y
    await client.tap(next)
    await client.see(/加载更多|没有更多了/)
    expect(await offset()).toBe(0)
    // Only the list returns to its start; the tabs must stay where the finger tapped them.
    expect((await strip.boundingBox())!.y).toBe(before)
  }
})

test('cards show the fields that the operator chose, labelled for their kind of goods', async () => {
  // `all` switches on each field the tests look for, while the second group gets an empty style
  // and must show neither prices nor sales.
  const all = { sell_price_color: { key: 1 }, line_price_color: { key: 1, text: '原价' }, goods_sales: { key: 1, text: '已售' }, coupon_style: 1 }
  const group = (key: string, goods_type: number, content_style: object, more = {}): Element =>
    [key, { global_element: { list_type: 1, show_type: 1, goods_type }, content_style, ...more }]
  const use = (key: number, params: object) => ({ goods: { use_goods: { key, sort: 0, category: [{ params }] } } })
  // The order matters: the seven groups are checked by their index below.
  const client = await openPage([
    group('GoodsGroup', 1, all), group('GoodsGroup', 1, {}), group('GoodsGroup', 2, all), group('GoodsGroupSupplyChain', 1, all),
    group('TBKGoodsGroup', 1, all, use(2, { level: 1, category_id: 1 })), group('TBKGoodsGroup', 2, all, use(3, { key: 'jd_hot' })),
    group('TBKGoodsGroup', 4, all, use(2, { level: 1, category_id: 1 })),
  ], {
    prepare({ books }) {
      // These numbers give the first card's text: 1200 + 300 sales appear as 1.5K, and 500 cents
      // of deduction as 5.00.
      Object.assign(books.mall.goods[0]!, { sale_num: 1200, virtual_sale_num: 300, min_deduce_price: 500 })
      Object.assign(taokeBooks(books).marketplaces[0]!.find(({ cid, coupon }) => cid === 1 && coupon)!, { volume: 12 })
    },
  })
  const grids = client.page.locator('.grid')
  const filled = () => grids.evaluateAll(all => all.filter(grid => grid.querySelector('.costs')).length)
  await expect.poll(filled).toBe(7)
  // Only the first card of each group is read, with line breaks reduced to spaces so that the
  // patterns do not depend on the layout.
  const first = await grids.evaluateAll(all => all.map(grid => (grid.querySelector('.text') as HTMLElement).innerText.replace(/\s+/g, ' ')))
  expect(first[0]).toMatch(/积分抵现￥5.00 ¥399.00 原价¥599.00 已售1.5K$/)
  expect(first[1]).toMatch(/续航 积分抵现￥5.00$/)
  // Points goods name their price in points, but the original price still in money.
  expect(first[2]).toMatch(/续航 3990积分 原价¥599.00/)
  // The pattern ends at the original price, so no sales may follow although the style asks for
  // them.
  expect(first[3]).toMatch(/¥[\d.]+ 原价¥[\d.]+$/)
  expect(first[4]).toMatch(/\d+元券 自购返[\d.]+ ¥[\d.]+ 原价¥[\d.]+ 已售12$/)
  expect(first[5]).not.toMatch(/自购返/)
  // This marketplace shows a discount in place of a coupon's value.
  expect(first[6]).toMatch(/[\d.]+折 自购返[\d.]+ ¥[\d.]+ 原价¥[\d.]+$/)

  await grids.nth(5).locator('.goods-card').first().tap()
  // The `type` in the address has to be the group's `goods_type`, or the details would be sought
  // in the wrong marketplace.
  await client.arrive(/^\/taoke\/goods\/index\?goodsId=\d+&type=2$/)
})
