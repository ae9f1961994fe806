/*
 * Follows a customer through the local shops: categories, following, search, a missing location
 * and the shop's own page. The helpers names and scrollOn work on the last .page element, the one
 * on top while earlier pages stay in the document. Lists load in batches, so names reads just what
 * is there, scrollOn asks for more, and the tests poll until the expected rows appear. Following
 * is checked both on the page and in the backend's records.
 */
import { describe, expect, it } from 'vitest'
import { localBooks } from '../../backend/verticals/o2o'
import { openClient, type Client, type ClientOptions } from '../client'

const located = { lat: 30.27, lng: 120.15 }
const open = (at: string, options: ClientOptions = {}) => openClient({ at, signedIn: true, stored: located, ...options })
const names = ({ page }: Client) => page.locator('.page').last().locator('.shop-card h3').allInnerTexts()
const scrollOn = ({ page }: Client) => page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, box.scrollHeight))

/** Swipes the element with this text to the left. */
async function swipe({ page, devtools }: Client, text: string) {
  const { x, y } = (await page.getByText(text).last().boundingBox())!
  // Playwright's touchscreen offers only taps, so the swipe is sent through the browser's
  // debugging protocol. A touchEnd must carry an empty list of points, which is what leaving out
  // by gives.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', by?: number) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: by === undefined ? [] : [{ x: x + 120 - by, y: y + 8 }] })
  await touch('touchStart', 0)
  // The finger starts 120 pixels right of the text's left edge and ends on that edge; with the
  // text at x = 40 it goes from 160 through 140, 110 and 70 to 40.
  for (const by of [20, 50, 90, 120]) await touch('touchMove', by)
  await touch('touchEnd')
}

it('leads from a category to a shop, which can be followed and unfollowed', async () => {
  const client = await open('/o2o/classify/index')
  const { books } = client.backend
  const follows = () => localBooks(books).follows.filter(({ shop }) => shop === 1).length
  await client.tap('丽人')
  await client.see('美发美甲')
  await client.gone('医美')
  await client.tap('美食')
  await client.tap('火锅')
  await client.tap('蜀巷老灶火锅')
  await client.see('店铺商品')
  await client.page.getByLabel('关注', { exact: true }).tap()
  expect(await client.toast()).toBe('关注成功')
  await client.page.getByLabel('取消关注').waitFor()
  expect(follows()).toBe(1)

  // The first name must be there before the second scroll, which would otherwise stop at the same
  // end and load nothing more.
  for (const last of ['鲜鸭肠', '酸梅汤一扎']) {
    await scrollOn(client)
    await client.page.getByText(last, { exact: true }).waitFor({ state: 'attached' })
  }
  await client.see('没有更多了')

  await client.go('/o2o/merchant/follow')
  await client.arrive('/o2o/merchant/follow')
  await expect.poll(() => names(client).then(rows => rows[0])).toBe('蜀巷老灶火锅')
  expect(await client.page.locator('.shop-card').last().locator('li').count()).toBeLessThanOrEqual(3)
  await swipe(client, '蜀巷老灶火锅')
  await client.page.getByText('取消关注').first().tap()
  expect(await client.toast()).toBe('取关成功')
  expect(follows()).toBe(0)
  await expect.poll(() => names(client).then(rows => rows[0])).not.toBe('蜀巷老灶火锅')
  // Scrolling inside the poll repeats it after each batch, until the 13 shops still followed are
  // listed.
  await expect.poll(async () => {
    await scrollOn(client)
    return (await names(client)).length
  }).toBe(13)

  await client.page.getByLabel('搜索').last().tap()
  await client.page.getByPlaceholder('请输入您要搜索的商品').fill('拉面')
  await client.page.keyboard.press('Enter')
  await expect.poll(() => names(client)).toEqual(['老陈家拉面'])
})

it('searches for text with special characters', async () => {
  // Unescaped, characters such as %, &, # and + would cut off or change the word in an address or
  // query.
  const word = '100%牛&肉#1?=+'
  const client = await open('/o2o/search/index', {
    prepare: ({ books }) => void (localBooks(books).shops[4]!.goods[0]!.title = `招牌${word}`),
  })
  await client.tap('搜索')
  expect(await client.toast()).toBe('请输入内容')
  await client.page.getByPlaceholder('请输入您想搜索的商家/商品名').fill(word)
  await client.page.keyboard.press('Enter')
  await client.see('商品列表')
  await expect.poll(() => names(client)).toEqual([localBooks(client.backend.books).shops[4]!.name])
})

describe('without a location', () => {
  it.each(['/o2o/search/goodslist?params={"category_id":1,"title_name":"火锅"}', '/o2o/merchant/follow'])(
    '%s shows an error, sends no request, and loads once there is one', async at => {
      const client = await open(at, { stored: {}, answers: { 'permissions.request': 0 } })
      expect(await client.toast()).toBe('定位权限已被拒绝')
      await client.see('没有更多了')
      // Both lists are checked because each row opens only one of them; neither may be requested
      // without a position.
      expect([...client.backend.sent('postOt_MerchantList'), ...client.backend.sent('postOt_FollowList')]).toEqual([])
      await client.page.evaluate(() => Object.assign(window.phone.answers, {
        'permissions.request': 1, 'location.locate': { latitude: 30.27, longitude: 120.15 },
      }))
      await client.tap('重新定位')
      await expect.poll(() => names(client).then(rows => rows.length)).toBeGreaterThan(3)
      // The position found is used for the list but isn't stored.
      expect(await client.stored('lat')).toBeNull()
    })
})

it('shows a shop\'s entry code, directions and phone number', async () => {
  // The scene value decodes to id=8, which is the shop at index 7.
  const client = await open('/o2o/shop/index?scene=id%3D8', { answers: { 'location.openMap': true, 'permissions.request': 1, 'dialler': null } })
  await client.tap(localBooks(client.backend.books).shops[7]!.name)
  await client.tap('到这里去')
  // A precision of 0 accepts a latitude less than 0.5 away from 30.27.
  await expect.poll(() => client.calls('location')).toMatchObject([{ method: 'openMap', args: [{ latitude: expect.closeTo(30.27, 0) }] }])
  await client.tap('联系商家')
  expect(await client.toast()).toBe('暂无商家电话')
  await client.page.getByLabel('进店码').tap()
  await client.see('请用官方APP/小程序/公众号扫码进店')
  await client.back()
  await client.gone('请用官方APP/小程序/公众号扫码进店')
})
