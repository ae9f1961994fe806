/*
 * Tests a merchant's store in two parts: the front with its blocks, tags and follow button, and
 * the list of its goods with sorting, prices and search. The small builders at the top make the
 * addresses, with parameters as encoded JSON, both for opening a page and for checking where a tap
 * leads. What was loaded, and how often, is read from the requests the backend received, where
 * asked picks one field in order of sending. Scrolling and going back have helpers that wait, as
 * the next step relies on their end.
 */
import { describe, expect, test } from 'vitest'
import { openClient, type Client } from './client'

const front = (spid: number) => `/merchant/shop/index?spid=${spid}`
const list = (params: object) => `/merchant/goodslist/index?params=${encodeURIComponent(JSON.stringify(params))}`
/**
 * The id becomes a string whatever the caller passes, because JSON tells 1 from "1" and the
 * addresses would differ.
 */
const search = (spid: number | string) => `/merchant/goodslist/search?params=${encodeURIComponent(JSON.stringify({ spid: String(spid) }))}`
const asked = ({ backend }: Client, key: 'postMer_goodsList' | 'getMer_getTagTemplate' | 'getGoodsGroupData', field: string) =>
  backend.sent(key).map(({ params }) => params[field])

/** Goes back and waits for the transition to end. */
async function goBack({ page, back }: Client) {
  await back()
  // During the transition two pages are visible, and a text found on both could be tapped on the
  // wrong one.
  await expect.poll(() => page.locator('.page').filter({ visible: true }).count()).toBe(1)
}

/** Scrolls the top page with the mouse wheel until the text is visible. */
async function scrollTo({ page, find }: Client, text: string | RegExp) {
  const place = find(text)
  // Each round either sees the text or scrolls 900 px further and reports false. The 150 ms
  // between rounds give an endless list time to load more.
  await expect.poll(async () => {
    if (await place.isVisible()) return true
    await page.mouse.wheel(0, 900)
    return false
  }, { interval: 150 }).toBe(true)
  await place.scrollIntoViewIfNeeded()
}

describe('a store front', () => {
  test('renders every merchant block, with links scoped to the store', async () => {
    const client = await openClient({ at: front(1), signedIn: true })
    const { page, tap, see, arrive } = client
    await see('全店 48 小时内发货')
    // The category stays a number and the store id is a string, as the address has them.
    const inStore = (category_id: number) => list({ category_id, spid: '1' })

    const slide = page.locator('.tag-page img').first()
    await slide.tap()
    await arrive(inStore(101))
    await goBack(client)
    await tap('手机')
    await arrive(inStore(104))
    await goBack(client)
    await tap('更多')
    await arrive(inStore(1))
    await see('商品列表')
    await goBack(client)
    await page.locator('.tag-page .cell img').first().tap()
    await arrive(inStore(106))
    await goBack(client)

    // The infinite list keeps loading on scroll, and requests each page of the store's goods once.
    const group = client.backend.books.templates['shop/1']!.elements.find(({ key }) => key === 'GoodsListShop')!
    // Other groups may use the same request, so this keeps those with the list's own id.
    const pages = () => client.backend.sent('getGoodsGroupData').filter(({ params }) => Number(params.id) === group.id).map(({ params }) => Number(params.page))
    // The wheel acts where the mouse is, so the mouse has to be over the page before scrollTo.
    await page.mouse.move(180, 500)
    await scrollTo(client, '没有更多了')
    const sold = client.backend.books.mall.goods.filter(({ spid }) => spid === 1).length
    // With 10 goods a page, 23 goods take floor(23 / 10) + 1 = 3 requests. 20 goods take 3 as
    // well, since a full second page doesn't tell that it was the last. Comparing the whole list
    // also catches a page that is skipped or asked for twice.
    expect(pages()).toEqual(Array.from({ length: Math.floor(sold / 10) + 1 }, (_, at) => at + 1))
  })

  test('loads a tag\'s page once when it is chosen, and again only after a failure', async () => {
    const client = await openClient({ at: front(1), signedIn: true })
    const { tap, see, backend } = client
    const tags = () => asked(client, 'getMer_getTagTemplate', 'tag_id').map(Number)
    await see('店长推荐')
    expect(tags()).toEqual([1])
    await tap('商品')
    // A tag tapped on another tab of the store is preselected on the home tab.
    await tap('新品首发')
    await expect.poll(tags).toEqual([1, 4])
    await tap('首页')
    await see('本页精选')
    // Changing between two tags that are already loaded must add no request. The final list is
    // therefore 1, 4, then 5 for the refused attempt and 5 again for the retry.
    await tap('精选')
    await tap('新品首发')
    backend.on('getMer_getTagTemplate').refuse({ code: 400, msg: '稍后再试' }, 1)
    await tap('会员专享')
    await see('稍后再试')
    await tap('重试')
    await expect.poll(tags).toEqual([1, 4, 5, 5])
  })

  test('can retry each failed request', async () => {
    const client = await openClient({
      at: front(1), signedIn: true,
      prepare: ({ on }) => (['getMer_getTags', 'getMer_getTagTemplate', 'postMer_storeCategory'] as const).forEach(key => on(key).lose(1)),
    })
    // The failures come up one by one: this retry brings the tags, the next one the chosen tag's
    // page, and the last the categories. Each request fails once, so one tap is enough for each.
    await client.tap('重试')
    await client.see('精选')
    await client.tap('重试')
    await client.see('店长推荐')
    await client.tap('分类')
    await client.tap('重试')
    await client.see('影音娱乐')
  })

  test('reports a missing layout and a missing service phone number', async () => {
    const client = await openClient({ at: front(2), signedIn: true })
    await client.see('小店还未装修,先看看其他吧~')
    await client.tap('客服')
    expect(await client.toast()).toBe('商家未设置客服电话')
    await client.tap('分类')
    await client.tap('枕头')
    await client.arrive(list({ category_id: 201, title_name: '枕头', spid: '2' }))
    await client.see('慢回弹护颈记忆枕 透气可拆洗')
  })

  test('shows one page unless the merchant enables more, and only goods for the operator\'s own store', async () => {
    const single = await openClient({ at: front(3), signedIn: true })
    await single.see('本页精选')
    expect(await single.page.getByRole('tabpanel').count()).toBe(1)
    await single.gone('藏起来的一页')
    // The page that isn't enabled must be neither shown nor loaded: the one request is for tag 11.
    expect(asked(single, 'getMer_getTagTemplate', 'tag_id').map(Number)).toEqual([11])

    const own = await openClient({ at: front(4), signedIn: true })
    await own.see('综合')
    await own.see('销量:')
    expect(await own.page.locator('nav').count()).toBe(0)
  })

  test('strips scripts from a merchant\'s text, and skips blocks not meant for stores', async () => {
    const client = await openClient({
      at: front(1), signedIn: true,
      prepare({ books }) {
        books.templates['shop/1']!.elements = [
          { id: 1, key: 'RichText', data: { content: { content: '<img src=x onerror="window.ran=1"><a href="javascript:window.ran=1">欢迎光临</a>' } } },
          { id: 2, key: 'CustomHead', data: { content: { title_text: { key: 1, text: '假的标题栏' } } } },
        ]
      },
    })
    // The text must survive the cleaning to be tapped at all. If the image's error handler or the
    // link's javascript: address still ran, either would set window.ran, which is checked next.
    await client.tap('欢迎光临')
    expect(await client.page.evaluate(() => 'ran' in window)).toBe(false)
    expect(await client.page.getByText('假的标题栏').count()).toBe(0)
  })

  test('is followed and unfollowed, on the front and on its details page', async () => {
    const client = await openClient({ at: front(1), signedIn: true })
    const { tap, see, backend, page } = client
    const follows = () => backend.books.mall.followed.length
    // The first attempt is refused once. The button must then still read 关注, or the second tap
    // would find nothing.
    backend.on('getSh_followStore').refuse({ code: 400, msg: '稍后再试' }, 1)
    await tap('关注')
    expect(await client.toast()).toBe('稍后再试')
    await tap('关注')
    await see('已关注')
    expect(follows()).toBe(1)
    await see('12860人关注')
    await tap('松果数码旗舰店')
    await client.arrive('/merchant/shop/info?spid=1')
    await see('企业店铺')
    await expect.poll(() => page.getByText('仅供参考').count()).toBe(3)
    await tap('已关注')
    await client.find('关注').waitFor()
    expect(follows()).toBe(0)
  })
})

describe('a store\'s goods', () => {
  test('are sorted both ways by each column, restarting at page 1', async () => {
    const client = await openClient({ at: list({ spid: 1, category_id: 1 }), signedIn: true })
    // Sums up the newest request as field, direction and page, for example "sort asc 1". Before
    // the first request the fields are undefined and the page is NaN, which matches no expected
    // text, so the poll goes on.
    const last = () => {
      const { field, type, page } = client.backend.sent('postMer_goodsList').at(-1)?.params ?? {}
      return [field, type, Number(page)].join(' ')
    }
    await expect.poll(last).toBe('sort asc 1')
    // Tapping the current column turns its direction, and a new column starts with asc. The list
    // opens with sort asc, so 综合 gives desc, and three taps on 销量 give asc, desc, asc.
    for (const [column, sorting] of [
      ['综合', 'sort desc'], ['销量', 'sale_num asc'], ['销量', 'sale_num desc'], ['销量', 'sale_num asc'], ['价格', 'price asc'], ['评分', 'score asc'],
    ] as const) {
      await client.tap(column)
      await expect.poll(last).toBe(`${sorting} 1`)
    }
    await client.page.mouse.move(180, 500)
    await scrollTo(client, '没有更多了')
    // These four belong to the last sorting, by score: it starts over at page 1 and then loads
    // each further page once.
    expect(asked(client, 'postMer_goodsList', 'page').map(Number).slice(-4)).toEqual([1, 2, 3, 4])
  })

  test('cost money, points or both', async () => {
    const client = await openClient({
      at: list({ spid: 1, category_id: 101 }), signedIn: true,
      prepare({ books }) {
        // Takes the first three goods of the subcategory and gives each a different kind of price;
        // further goods keep theirs.
        const [both, points, money] = books.mall.goods.filter(({ subcategory_id }) => subcategory_id === 101)
        const price = (goods: typeof both, price: number, points: number) =>
          goods!.sku_list.forEach(sku => Object.assign(sku, { price, points }))
        price(both, 1200, 30)
        price(points, 0, 45)
        price(money, 990, 0)
      },
    })
    // The end of the list must have been reached, or a card could be missing when the prices are
    // read.
    await client.see('没有更多了')
    const prices = (await client.page.locator('.goods-card .now').allInnerTexts()).map(text => text.replace(/\s/g, ''))
    // Amounts are in hundredths, so 1200 shows as 12.00, while points show as they are. Order and
    // further cards don't matter to arrayContaining.
    expect(prices).toEqual(expect.arrayContaining(['¥12.00+30积分', '45积分', '¥9.90']))
  })

  test('are searched by the keyword as typed, except for "?" and "="', async () => {
    const client = await openClient({ at: front(1), signedIn: true })
    const { page, tap, arrive } = client
    await tap('搜索店铺内商品')
    await arrive(search(1))
    const box = page.getByPlaceholder('请输入您想搜索的商品名')
    await box.press('Enter')
    expect(await client.toast()).toBe('请输入内容')
    // The first word is sent as "A&BC 100%". The second has quotes, #, + and %26, which must
    // arrive without being decoded or cut. The third has 100 emoji, which are 200 UTF-16 units, so
    // cutting by length would show.
    for (const word of ['A&B=C 100%?', '#1 "双" \'单\' + %26', '😀'.repeat(100)]) {
      const sent = word.replace(/[?=]/g, '')
      await box.fill(word)
      await box.press('Enter')
      await expect.poll(() => asked(client, 'postMer_goodsList', 'keyWord').at(-1)).toBe(sent)
      await client.find(sent).waitFor()
      // On the results page the search icon leads back to the search page.
      await page.getByLabel('搜索', { exact: true }).filter({ visible: true }).tap()
      await arrive(search(1))
      // The results page has to be gone before the box is filled again in the next round.
      await expect.poll(() => page.locator('.page').filter({ visible: true }).count()).toBe(1)
    }
    await tap('空气炸锅')
    await client.see('可视空气炸锅 5L 大容量 免翻面')
    await goBack(client)
    await arrive(search(1))
  })
})
