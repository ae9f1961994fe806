import { describe, expect, test } from 'vitest'
import { fromFragment } from '../src/stack/address'
import { openClient, type Client, type ClientOptions } from './client'
import { holdBack } from './late'

const searchHome = '/search/index/index'

/** Types a keyword into the top page's search box and submits it. */
async function search({ page }: Client, word: string) {
  const box = page.getByPlaceholder('请输入您想搜索的商品名').filter({ visible: true })
  await box.fill(word)
  await box.press('Enter')
}
const headings = ({ page }: Client) => page.locator('h2').filter({ visible: true }).allInnerTexts()
const tabs = ({ page }: Client) => page.getByRole('tab').filter({ visible: true })

describe('a keyword', () => {
  test.each([
    ['商城', 'postSh_goodsList', 'keyWord'],
    ['淘宝', 'postTk_tbList', 'keyword'],
    ['本地生活', 'postOt_MerchantList', 'key_word'],
  ] as const)('searched for in %s is sent as typed, except for "?" and "="', async (tab, key, field) => {
    const client = await openClient({ at: searchHome, signedIn: true, stored: { lat: 30.27, lng: 120.15 } })
    await client.tap(tab)
    const words = ['A&B=C 100%?', '#1 "双引号" \'单\' \\ / +', '%26%7B{"a":1}&type=9', '👩‍👩‍👧 耳机😀', '长'.repeat(200)]
    const asked = expect.poll(() => client.backend.sent(key).at(-1)?.params[field])
    for (const word of words) {
      await search(client, word)
      const sent = word.replace(/[?=]/g, '')
      await asked.toBe(sent)
      await client.find(sent).waitFor()
      await client.back()
      await client.arrive(searchHome)
    }
    // The backend's search history has them all, newest first.
    await expect.poll(() => client.page.locator('.words button').first().innerText()).toBe(words.at(-1))
    await client.tap(words[3]!)
    await asked.toBe(words[3])
  })

  test('opens a vertical\'s own search if it has one, and nothing if it is blank', async () => {
    const client = await openClient({
      at: searchHome, signedIn: true,
      prepare: ({ books }) => void books.settings.config.search_style.push({ type: 22, status: 1, sort: 0, text: '快手' }),
    })
    await client.see('快手')
    for (const nothing of ['', '  ', '?=']) {
      await search(client, nothing)
      expect(await client.toast()).toBe('请输入内容')
    }
    await search(client, '50%?a=b&c')
    await client.arrive(`/taoke/kwai/kwai?keyword=${encodeURIComponent('50%?a=b&c')}`)
    await client.back()
    await client.tap('供应链')
    await search(client, '50%?a=b&c')
    await client.arrive(`/supply/ifylist/goodslist?params=${encodeURIComponent('{"title_name":"50%ab&c"}')}`)
  })

  test('is searched for while the keyboard still composes it, but not by the Enter that chooses a word', async () => {
    const client = await openClient({ at: searchHome, signedIn: true })
    const box = client.page.getByPlaceholder('请输入您想搜索的商品名')
    await client.page.getByRole('tab', { name: '商城' }).waitFor() // Until then the page doesn't know where to search.
    await box.focus()
    for (const submit of [() => client.page.keyboard.press('Enter'), () => client.page.getByRole('button', { name: '搜索', exact: true }).tap()]) {
      await client.devtools.send('Input.imeSetComposition', { text: '咖啡', selectionStart: 2, selectionEnd: 2 })
      await client.devtools.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', key: 'Enter', windowsVirtualKeyCode: 229 })
      expect(await box.evaluate(field => field === document.activeElement)).toBe(true) // A search closes the keyboard.
      await submit()
      await client.arrive(`/search/goodslist/index?type=5&params=${encodeURIComponent('{"keyword":"咖啡"}')}`)
      await client.back()
      await client.arrive(searchHome)
      await box.fill('')
    }
  })

  test('stays in the history until the backend confirms the deletion', async () => {
    const client = await openClient({ at: searchHome, signedIn: true })
    await client.see('降噪耳机')
    client.backend.on('getSea_newdelRecord').refuse({ code: 400, msg: '稍后再试' }, 1)
    const bin = client.page.getByLabel('清空最近搜索')
    await bin.tap()
    expect(await client.toast()).toBe('稍后再试')
    await client.see('降噪耳机')
    await bin.tap()
    await client.gone('最近搜索')
  })
})

test('the operator\'s verticals are shown in their order, each with its recommendations', async () => {
  const style = (type: number, sort: number, text: string, status = 1) => ({ type, status, sort, text })
  const client = await openClient({
    at: searchHome, signedIn: true,
    prepare({ books, on }) {
      books.settings.config.search_style = [
        style(4, 10, '唯品会'), style(21, 1, '甲'), style(98, 9, '本地'), style(99, 9, '商城'), style(23, 1, '乙'), style(1, 2, '淘宝', 0),
      ]
      on('getSea_getGoods').lose()
    },
  })
  await expect.poll(() => tabs(client).allInnerTexts()).toEqual(['本地', '商城', '唯品会'])
  const recommended = client.page.locator('li[role=link]').filter({ visible: true })
  const asked = () => client.backend.sent('getSea_getGoods').map(({ params }) => Number(params.type))
  await client.see('最近搜索')
  await expect.poll(() => headings(client)).toEqual(['最近搜索'])
  expect(await client.page.locator('.notice.toast').count()).toBe(0)
  client.backend.on('getSea_getGoods').normal()

  // A late response must not show under another tab.
  const late = holdBack(client, 'getSea_getGoods')
  await client.tap('唯品会')
  await late.asked
  await client.tap('商城')
  await client.see('240g 重磅纯棉短袖')
  await late.arrive()
  // The lost request may have been retried meanwhile.
  expect([...new Set(asked())]).toEqual([2, 6, 1])
  await recommended.first().tap()
  await client.arrive(/^\/pages\/goods\/goodsDetail\?goodsId=\d+$/)
  await client.back()
  await client.tap('唯品会')
  await recommended.first().tap()
  await client.arrive(/^\/taoke\/goods\/index\?goodsId=\d+&type=4$/)
})

describe('search results', () => {
  const bar = ({ page }: Client) => page.locator('.sort-bar button').allInnerTexts().then(names => names.filter(Boolean))

  test('of a marketplace are sorted and filtered, restarting at page 1', async () => {
    const client = await openClient({ at: '/search/goodslist/index?type=2&params={"keyword":"装"}', signedIn: true })
    const asked = () => client.backend.sent('postTk_jdList').map(({ params: { page, sort, coupon } }) => [page, sort, coupon])
    await client.see('加载更多')
    expect(await bar(client)).toEqual(['综合', '销量', '价格', '有券'])
    await client.page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, box.scrollHeight))
    await expect.poll(asked).toEqual([[1, 0, 0], [2, 0, 0]])
    for (const item of ['有券', '价格', '价格', '价格']) {
      await client.tap(item)
      await client.page.locator('.goods-card:not(.waiting)').first().waitFor()
    }
    expect(asked().slice(2).filter(([page]) => page === 1)).toEqual([[1, 0, 1], [1, 3, 1], [1, 4, 1], [1, 3, 1]])
  })

  test.each([
    ['type=4', ['综合', '折扣', '价格'], 'postTk_wphList', { sort: 0, keyword: '' }],
    ['type=5&params={"category_id":103}', ['综合', '销量', '价格', '评分'], 'postSh_goodsList', { categoryId: 103, field: 'sort', type: 'desc' }],
    ['type=7&params={"goods_type":"2"}', ['销量', '价格'], 'postIn_pointGoodsList', { field: 'sale_num', type: 'desc', goods_type: 2 }],
    ['type=7&params={"goods_type":3}', ['销量', '价格'], 'postTo_travelGoodsList', { sort: 1, goods_type: 3 }],
  ] as const)('with %s are requested from the matching vertical', async (query, items, key, fields) => {
    const client = await openClient({ at: `/search/goodslist/index?${query}`, signedIn: true })
    await client.page.locator('.goods-card:not(.waiting)').first().waitFor()
    expect(await bar(client)).toEqual(items)
    expect(client.backend.sent(key)[0]!.params).toMatchObject({ page: 1, pageSize: 20, ...fields })
  })
})

describe('categories', () => {
  const open = (depth: number, prepare?: ClientOptions['prepare']) => openClient({
    at: '/pages/goods/ifylist', signedIn: true,
    prepare(backend) {
      prepare?.(backend)
      const { mall } = backend.books
      mall.depth = depth
      mall.categories[1]!.subs = []
      mall.categories[0]!.subs[0]!.subs = []
    },
  })

  test('of three levels lead to their goods, and to a mall-only search', async () => {
    const client = await open(3)
    await client.see('智能设备')
    expect(await headings(client)).toEqual(['智能设备', '电脑摄影'])
    await client.tap('家居生活')
    await client.gone('智能设备')
    expect(await headings(client)).toEqual([])
    await client.tap('美食生鲜')
    await client.tap('咖啡')
    await client.see(/挂耳咖啡/)
    expect(fromFragment(new URL(client.page.url()).hash)).toContain(encodeURIComponent('"title_name":"咖啡"'))
    expect(client.backend.sent('getSh_index')).toHaveLength(1)
    await client.back()

    await client.gone(/挂耳咖啡/)
    await client.page.getByLabel('搜索').filter({ visible: true }).tap()
    await client.see('热门推荐')
    expect(await tabs(client).count()).toBe(0)
    await search(client, '咖啡')
    await client.arrive(`/search/goodslist/index?type=5&params=${encodeURIComponent('{"keyword":"咖啡"}')}`)
  })

  test('of two levels show an empty state, and those of one level form a grid', async () => {
    const client = await open(2, ({ on }) => on('getSh_index').lose(1))
    await client.tap('重试')
    await client.see('平板电脑')
    expect(await headings(client)).toEqual(['手机数码'])
    await client.tap('家居生活')
    await client.see('暂时没有数据哦~')
    await client.close()

    const flat = await open(1)
    await flat.tap('美妆护肤')
    await flat.see(/精华液/)
  })
})
