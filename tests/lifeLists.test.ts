/*
 * Tests the lists of shops, deals, tasks and phone cards that custom pages can contain. openList
 * puts a template with a single list into the backend's books and opens the page for it with a
 * stored location. The tests then tap filters, scroll and lose or delay answers, and compare the
 * visible rows with the parameters of the last request. A second group buys a deal for points and
 * checks that they are taken once, whatever fails in between.
 */
import { describe, expect, test } from 'vitest'
import type { Backend } from '../backend'
import { freeMealBooks } from '../backend/verticals/wikeyun'
import { openClient, type Client, type ClientOptions } from './client'
import { holdBack } from './late'

/**
 * Saved as the client's stored values lat and lng, so the lists needn't ask for the location.
 */
const here = { lat: 30.27, lng: 120.15 }

/** Opens a custom page with one list and its filters. */
const openList = (key: string, { prepare, ...options }: ClientOptions = {}, settings: object = {}) => openClient({
  at: '/pages/custom/custom?params={"template_id":99}', signedIn: true, stored: here, ...options,
  // The template is written first, so a test's own prepare can still change it. That function is
  // taken out of the options above, or spreading them would compete with this wrapper.
  prepare(backend: Backend) {
    // The 99 in the key is the template_id in the page's path.
    backend.books.templates['8/99'] = { global: {}, elements: [{ id: 9901, key, data: { content_style: { screen_type: 1 }, ...settings } }] }
    prepare?.(backend)
  },
})

const titles = (client: Client) => client.page.locator('.row-list h3').allInnerTexts()
/**
 * Pages below may still be in the document, so the last visible scroller is taken. Reaching its
 * end is what makes a list load its next page.
 */
const scrollOn = (client: Client) =>
  client.page.locator('.page-scroller').filter({ visible: true }).last().evaluate(box => box.scrollTo(0, box.scrollHeight))

describe('filters', () => {
  // The first tap's answer is held back and the second tap's comes at once. The pattern matches
  // the titles of the second filter, so a row from the first gives the fault away.
  test.each([
    { key: 'MobileCardList', endpoint: 'postMobileGoodsCardList', taps: ['联通', '电信'], shown: /^(主推)?电信/ },
    { key: 'TaskSandBoxList', endpoint: 'getTa_sqTaskGetTasks', taps: ['门店推广', '问卷体验'], shown: /问卷|反馈|体验官/ },
    { key: 'MeiTuanList', endpoint: 'getTa_mtShops', taps: ['奶茶甜品', '烧烤'], shown: /撸串|羊肉串|50 元代金券/ },
    { key: 'MeiTuanList', endpoint: 'getTa_mtCats', taps: ['休闲娱乐', '丽人'], shown: /洗剪吹|烫染/ },
    { key: 'WikeyunList', endpoint: 'postDi_eleTasks', taps: ['饿了么', '美团'], shown: /^(?!.*月销)/ },
  ] as const)('of $key ignore stale responses when changed quickly: $taps', async ({ key, endpoint, taps, shown }) => {
    const client = await openList(key)
    await client.see('加载更多')
    // Placed after the first loading, so it catches the request of the first tap and not that of
    // the opening.
    const late = holdBack(client, endpoint)
    await client.tap(taps[0])
    await late.asked
    // The old rows go as soon as the filter changes, not when the answer comes.
    expect(await titles(client)).toEqual([])
    await client.tap(taps[1])
    // Also guards the loop below, which would pass without checking anything if the list were
    // empty.
    await expect.poll(() => titles(client).then(rows => rows.length)).toBeGreaterThan(0)
    await late.arrive()
    for (const title of await titles(client)) expect(title).toMatch(shown)
  })

  test('of shops work by area, although the user\'s region is lost at first, and by sub-area, distance and average spend', async () => {
    const client = await openList('O2OShopList', { prepare: ({ on }) => on('getAd_RegionByLocationList').lose(1) })
    // The parameters of the latest request, which show how the filters have been combined.
    const asked = () => client.backend.sent('postOt_MerchantList').at(-1)!.params
    // Drops everything but the digits, so that the amounts compare as numbers and not as text.
    const spending = async () => (await client.page.locator('.spending').allInnerTexts()).map(text => Number(text.replace(/\D/g, '')))
    await client.see('小山城市井火锅')

    await client.tap('人均')
    await expect.poll(async () => (await spending())[0]).toBe(16)
    // The page is read twice, and the sort acts on the second array. Were both sides the same
    // array, the comparison would hold in any order.
    expect(await spending()).toEqual((await spending()).sort((a, b) => a - b))
    // A second tap on the same criterion turns the order round, and the list starts again from
    // page 1.
    await client.tap('人均')
    await expect.poll(asked).toMatchObject({ page: 1, order_type: 'desc', sale_num: '' })

    await client.tap('选择区域')
    await client.tap('西溪街道')
    await client.tap('西溪老街')
    // The area is added to the descending order chosen before and doesn't reset it.
    await expect.poll(asked).toMatchObject({ business: '西溪老街', order_type: 'desc' })
    await client.tap('选择区域')
    await client.tap('翠苑街道')
    // Another area drops the sub-area of the previous one, which would otherwise still narrow the
    // search.
    await client.gone('西溪老街')
    await expect.poll(asked).toMatchObject({ business: '翠苑街道', code: '330106005' })
    await client.tap('距离')
    await client.tap('500m内')
    await expect.poll(asked).toMatchObject({ distance: 500, business: '翠苑街道' })
  })
})

test.each([
  { key: 'MobileCardList', lost: ['postMobileGoodsCardList'] },
  { key: 'TaskSandBoxList', lost: ['getTa_sqTaskGetCat', 'getTa_sqTaskGetTasks'] },
  { key: 'MeiTuanList', lost: ['getTa_mtCats', 'getTa_mtShops'] },
  { key: 'WikeyunList', lost: ['postDi_getConfig', 'postDi_mtTasks'] },
] as const)('$key can retry each failed request, and then keeps paging', async ({ key, lost }) => {
  const client = await openList(key, { prepare: ({ on }) => lost.forEach(endpoint => on(endpoint).lose(1)) })
  // One tap for each lost request: where the categories fail first, their retry leads to the
  // list's own failure.
  for (const _ of lost) await client.tap('重试')
  await client.see('加载更多')
  // The last endpoint loads the rows, so this loss hits the next page and not the first.
  client.backend.on(lost.at(-1)!).lose(1)
  await scrollOn(client)
  await client.tap('加载失败，点击重试')
  await client.gone('加载失败，点击重试')
  // Scrolls again in each round, because one scroll brings at most the next page.
  await expect.poll(async () => {
    await scrollOn(client)
    return client.page.getByText('没有更多了').count()
  }).toBe(1)
  const last = await titles(client)
  // A failed page that was loaded twice, or skipped back to an earlier one, would repeat titles.
  // The set would then be shorter than the list.
  expect(last).toEqual([...new Set(last)])
})

test('without a location no shops are loaded until the user filters', async () => {
  // The empty store replaces the usual location, and the refused permission keeps the client from
  // finding one.
  const client = await openList('O2OShopList', { stored: {}, answers: { 'permissions.request': 0 } })
  expect(await client.toast()).toBe('定位权限已被拒绝')
  await client.see('没有更多了')
  // The list shows its end although nothing was asked. The filter below then sends the request
  // with empty coordinates.
  expect(client.backend.sent('postOt_MerchantList')).toHaveLength(0)
  await client.tap('销量')
  await client.see('小山城市井火锅')
  expect(client.backend.sent('postOt_MerchantList')[0]!.params).toMatchObject({ lng: '', lat: '' })
})

describe('a deal for points', () => {
  /** The third deal costs 2000 of the test user's 2680 points. */
  const openOffer = async (options?: ClientOptions) => {
    const client = await openList('MeiTuanList', { answers: { apps: true }, ...options })
    const buy = () => client.page.getByRole('button', { name: '抢购' }).nth(2).tap()
    await buy()
    await client.see('积分兑换')
    // Points are stored in hundredths: 268000 reads as 2680, and after a deal for 2000 it is 680.
    return { client, buy, left: () => client.backend.books.users[1]!.credit1 / 100 }
  }

  test('deducts the points once, despite repeated taps and later failures', async () => {
    const { client, buy, left } = await openOffer({
      prepare({ on }) {
        // Keeps the deduction under way for 400 ms, so that the repeated clicks fall into it. The
        // link then fails once, after the points have been taken.
        on('getTa_mtConsumePrice').slow(400)
        on('getTa_mtGoodsLink').refuse({ code: 400, msg: '链接获取失败' }, 1)
      },
    })
    const exchange = client.page.getByRole('button', { name: '兑换' })
    // Clicks three times within one script run. The page can't redraw in between, so a button that
    // is merely disabled on the next drawing wouldn't be enough.
    await exchange.evaluate((button: HTMLButtonElement) => [1, 2, 3].forEach(() => button.click()))
    expect(await client.toast()).toBe('链接获取失败')
    // The points are paid already, so this leads to the deal without another exchange.
    await buy()
    await expect.poll(() => client.calls('apps')).toHaveLength(1)
    expect(client.backend.sent('getTa_mtConsumePrice')).toHaveLength(1)
    expect(left()).toBe(680)
    // The note of the paid points is used up once the deal has opened, or a later visit could use
    // it again.
    expect(await client.stored('pointsGiven')).toEqual({})

    await buy()
    await expect.poll(() => client.calls('apps')).toHaveLength(2)
    await client.page.reload()
    await buy() // Another visit costs points again.
    await client.see('积分兑换')
  })

  test('asks after a lost response, and goes on to the deal without taking the points again', async () => {
    // The answer is lost but the deduction has happened, as the 680 points at the end show.
    const { client, left } = await openOffer({ prepare: ({ on }) => on('getTa_mtConsumePrice').lose(1) })
    await client.tap('兑换')
    await client.see('暂时无法确认结果')
    await client.tap('兑换')
    await client.see('上一笔没有收到结果，可能已成功')
    await client.tap('去查看')
    await client.arrive('/pages/fund/integral')
    await client.back()
    await client.tap('兑换')
    await client.tap('继续')
    await expect.poll(() => client.calls('apps')).toHaveLength(1)
    // Still the one request from the first tap: going on after the question must not send a second
    // deduction.
    expect(client.backend.sent('getTa_mtConsumePrice')).toHaveLength(1)
    expect(left()).toBe(680)
  })

  test('offers to get more points when there are too few', async () => {
    // One hundredth short of the price: 199999 is 1999.99 points against 2000. The amount must be
    // the same afterwards.
    const { client, left } = await openOffer({ prepare: ({ books }) => void (books.users[1]!.credit1 = 199_999) })
    await client.tap('兑换')
    await client.see('你的积分不足')
    expect(left()).toBe(1999.99)
  })
})

test('a free meal opens with its platform, and a new location restarts the list', async () => {
  const place = { name: '人民广场', address: '', latitude: 31.2304, longitude: 121.4737 }
  const client = await openList('WikeyunList', {
    answers: { 'location.pick': place }, prepare: ({ books }) => void (freeMealBooks(books).meituan_channel = 2),
  })
  const asked = () => client.backend.sent('postDi_mtOffcialTasks').at(-1)!.params
  await client.see('加载更多')
  await scrollOn(client)
  // The second page carries a marker that the first one doesn't, so its presence proves that
  // paging has begun.
  await expect.poll(asked).toHaveProperty('page_pvid')
  await client.tap('更换地址')
  await client.see('当前定位(人民广场)')
  // An exact comparison: the marker must be gone, which means that the list starts from its first
  // page at the new place.
  await expect.poll(asked).toEqual({ lat: '31.2304', lng: '121.4737' })
  await client.tap('蜀香小厨')
  await client.arrive('/task/wikeyun/detail')
  // The platform is the channel 2 set above, handed to the detail page through storage.
  expect(await client.stored('bwcInfo')).toMatchObject({ platform: 2, name: '蜀香小厨', planActivityInfoList: [{ poiEventId: 9000 }] })
})
