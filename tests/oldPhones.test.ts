import { expect, test } from 'vitest'
import { mapBooks } from '../backend/verticals/map'
import { openClient, type Client, type ClientOptions } from './client'
import { payFromBalance } from './mall'

const openOld = (options: ClientOptions) => openClient({ oldEngine: true, signedIn: true, ...options })

const loadedPolyfills = ({ page }: Client) =>
  page.evaluate(() => performance.getEntriesByType('resource').some(({ name }) => name.includes('/polyfills-')))

const here = { lat: 30.276, lng: 120.13 }
const located = { 'permissions.request': 1, 'location.locate': { latitude: here.lat, longitude: here.lng } }

test.each([true, false])('the home page shows its goods, and only an old phone loads polyfills (old: %s)', async oldEngine => {
  const client = await openClient({ oldEngine })
  await client.page.locator('.goods-card').first().waitFor()
  expect(await loadedPolyfills(client)).toBe(oldEngine)
  expect(await client.page.evaluate(() => 'timeout' in AbortSignal)).toBe(!oldEngine)
})

test('an old phone buys goods and pays once', async () => {
  const client = await openOld({ at: '/pages/goods/goodsDetail?goodsId=4' })
  client.user.credit2 = 1_000_000
  await client.tap('立即购买')
  await client.see('己选')
  await client.tap('立即购买')
  await client.tap('支付订单')
  await payFromBalance(client)
  await client.arrive(/orderResult\?type=1/)
  const [payment, ...others] = client.payments()
  expect([payment, others]).toEqual([expect.anything(), []])
  expect(client.user.credit2).toBe(1_000_000 - 189_900)
})

test('an old phone centres a toast, and uploads a picture', async () => {
  const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')}`
  const client = await openOld({ at: '/map/release/index', stored: here, answers: { ...located, 'album.choosePictures': [picture] } })
  const { page, tap, backend } = client
  await tap('塞钱进红包')
  const toast = await page.waitForFunction(() => document.querySelector('.toast')?.getBoundingClientRect().toJSON() as DOMRect)
  const { x, width } = await toast.jsonValue()
  expect(x + width / 2).toBeCloseTo(375 / 2, 0)

  await page.getByPlaceholder('你的心情').fill('今晚七点，江边放孔明灯')
  await tap('最多9张')
  await page.getByLabel('收起').tap()
  await tap('选择红包个数')
  await page.getByPlaceholder('自定义个数').fill('1')
  await tap('确定')
  await page.getByRole('switch').tap()
  await tap('塞钱进红包')
  await payFromBalance(client)
  await client.arrive('/map/circle/index')
  expect(JSON.stringify(mapBooks(backend.books).posts.at(-1))).toContain('/uploads/')
})

test('an old phone renders the markers of a crowded map', async () => {
  const list = Array.from({ length: 500 }, (_, id) => ({
    id: id + 1, lat: here.lat + id % 25 / 4000, lng: here.lng + Math.floor(id / 25) / 4000,
  }))
  const { page } = await openOld({
    at: '/map/index/index', stored: here, answers: located,
    prepare: ({ on }) => void on('postMa_MapRed').refuse({ code: 200, msg: '', data: { list } }),
  })
  await expect.poll(() => page.locator('.leaflet-marker-icon[alt=红包]').count()).toBeGreaterThan(60)
})

test('an old phone shows a store front, and only its open tab takes taps', async () => {
  const client = await openOld({ at: '/merchant/shop/index?spid=1' })
  const { page } = client
  await client.see('全店 48 小时内发货')
  const search = await page.getByRole('banner').locator('.middle').boundingBox()
  expect(search!.width).toBeGreaterThan(280)

  await page.locator('nav button').nth(1).tap()
  await client.gone('全店 48 小时内发货')
  await page.locator('.goods-card').filter({ visible: true }).first().tap()
  await client.arrive(/goodsDetail/)
})
