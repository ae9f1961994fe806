/*
 * Covers refuelling and charging: finding a station near a position, announcing that points will
 * be deducted, and handing over to the provider's page. `open` signs in and stores a position; the
 * tests without location permission override that and pick a place. Where the notice about points
 * is to be skipped, `point_switch` is changed in the books before the page loads. The provider's
 * page is checked by its URL alone.
 */
import { describe, expect, it, test } from 'vitest'
import { chargingBooks } from '../../backend/verticals/task/charging'
import { refuellingBooks } from '../../backend/verticals/task/refuelling'
import { openClient, type ClientOptions } from '../client'

const here = { lat: 30.27, lng: 120.15 }
const place = { name: '人民广场', address: '', latitude: 31.2304, longitude: 121.4737 }

const open = (at: string, options: ClientOptions = {}) => openClient({ at, signedIn: true, stored: here, ...options })

test.each([
  { at: '/task/xiaoju/index', change: '手动更改', shown: '长风能源 城西站' },
  { at: '/task/kuaidian/index', change: '更换地址', shown: '黄龙体育中心北广场' },
])('a user without location permission picks a place manually: $at', async ({ at, change, shown }) => {
  const client = await open(at, { stored: {}, answers: { 'permissions.request': 0, 'location.pick': place } })
  expect(await client.toast()).toBe('请打开定位权限')
  await client.tap(change)
  await client.see('(人民广场)')
  await client.see(shown)
  // The picked place is also stored, so its latitude now stands where a located position would.
  expect(await client.stored('lat')).toBe(31.2304)
})

describe('refuelling', () => {
  const at = '/task/xiaoju/index'

  it('finds stations by grade, distance and price', async () => {
    const client = await open(at)
    const asked = () => client.backend.sent('getTa_xjStation').at(-1)!.params
    await client.see('已降￥0.38')
    await client.tap('92#')
    await client.tap('95#')
    await client.tap('5km内')
    // Choosing in the panel sends nothing yet: the latest request still asks for 92#. Only 确定
    // applies the new grade and the distance, both in one request.
    expect(await asked()).toMatchObject({ oil: '92#', distance: '' })
    await client.tap('确定')
    await expect.poll(asked).toMatchObject({ oil: '95#', distance: '5', order_by: '' })
    await client.rest()
    await client.tap('综合')
    await client.tap('价格低到高')
    // Sorting keeps the chosen grade and starts again at the first page.
    await expect.poll(asked).toMatchObject({ oil: '95#', order_by: 'price', page: '1' })
    await expect.poll(() => client.page.locator('article b').first().innerText()).toBe('鹿野加油站')
  })

  it('opens directions, explains the points, and passes the provider\'s URL on unchanged', async () => {
    const client = await open(at, { answers: { 'location.openMap': true } })
    await client.tap('蓝鲸石油 文三路站')
    await client.tap('导航')
    expect(await client.calls('location')).toMatchObject([{ method: 'openMap', args: [{ latitude: expect.any(Number), longitude: expect.any(Number) }] }])
    await client.rest()

    await client.tap('蓝鲸石油 文三路站')
    await client.tap('立即加油')
    await client.see('加油完成之后将从您的积分账户扣除对等的积分')
    // The URL is requested only once the notice has been acknowledged, so closing it differently
    // would cost no request.
    expect(client.backend.sent('getTa_xjGetUrl')).toEqual([])
    await client.tap('知道了')
    const frame = client.page.locator('iframe')
    // The URL has encoded characters and a query inside its fragment. Decoding it or building it
    // anew from its parts could change either, so the pattern covers everything up to the end.
    await expect.poll(() => frame.getAttribute('src')).toMatch(/&store=S5100&oil=92%E5%8F%B7%E8%BD%A6%E7%94%A8%E6%B1%BD%E6%B2%B9#\/pay\?gun=1&from=app$/)
  })

  it('continues immediately when no points are charged, and shows why a station is closed', async () => {
    // `void` drops the value of the assignment, so that `prepare` returns nothing. With the switch
    // at 0 there is no notice, and the tap leads straight to the station's answer.
    const client = await open(at, { prepare: ({ books }) => void (refuellingBooks(books).point_switch = 0) })
    await client.tap('北辰加油站')
    await client.tap('立即加油')
    expect(await client.toast()).toBe('该油站暂停营业')
    expect(await client.address()).toBe(at)
  })
})

describe('charging', () => {
  it('starts with the charger\'s code, after the notice about points', async () => {
    // The scanned text is a whole URL. The charger's code is its `pile` parameter, A101, which
    // must reappear in the provider's URL.
    const client = await open('/task/kuaidian/index', { answers: { 'permissions.request': 1, 'scanner.scan': 'https://pile.example/?pile=A101' } })
    await client.tap('快充')
    await expect.poll(() => client.backend.sent('postKd_list').at(-1)!.params).toMatchObject({ chargeType: 1, onlyIdle: 0, page: 1 })
    await client.tap('黄龙体育中心北广场')
    await client.tap('扫码充电')
    await client.see('充电完成之后将从您的积分账户扣除对等的积分')
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.rest()
    // Closing the notice is not consent, so the scanner must not have started. Only 知道了 lets the
    // scan begin.
    expect(await client.calls('scanner')).toEqual([])

    await client.tap('扫码充电')
    await client.tap('知道了')
    await expect.poll(() => client.page.locator('iframe').getAttribute('src')).toMatch(/&pile=A101&seq=SQ\d+$/)
  })

  it('sends nothing after an empty scan, and opens the provider\'s page for entering a number', async () => {
    const client = await open('/task/kuaidian/details?id=KD3301', {
      answers: { 'permissions.request': 1, 'scanner.scan': null }, prepare: ({ books }) => void (chargingBooks(books).point_switch = 2),
    })
    await client.tap('扫码充电')
    // An empty scan leaves nothing on the page to wait for, so the call to the scanner is awaited
    // instead.
    await expect.poll(() => client.calls('scanner')).toHaveLength(1)
    await client.tap('编码充电')
    await client.arrive(/webview\?url=http.*&seq=SQ\d+$/)
    // Checked at the end, when the other button has already opened its page and a request caused
    // by the empty scan would have had time to go out.
    expect(client.backend.sent('postKd_scanUrl')).toEqual([])
  })

  it('returns to a charge that is unfinished or unpaid', async () => {
    const client = await open('/task/kuaidian/index')
    const { orders } = chargingBooks(client.backend.books)
    // The statuses are copied because the orders are changed in place. With 4 for each of them no
    // charge counts as open; afterwards each order gets its old status back by position. The
    // second tap reacts to this without a reload, so the page must ask the backend on each tap.
    const before = orders.map(({ status }) => status)
    orders.forEach(order => (order.status = 4))
    await client.tap('充电订单')
    expect(await client.toast()).toBe('您没有正在进行中的订单')
    orders.forEach((order, at) => (order.status = before[at]!))
    await client.tap('充电订单')
    await client.arrive(/webview\?url=http.*&seq=SQ\d+$/)
  })
})
