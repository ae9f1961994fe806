/*
 * Checks that the page of local deals waits for a position before it loads, charges points once
 * per purchase and builds the text for sharing. `open` signs in and stores a position. It merges
 * `answers`, so a test can add some and keep the one for `apps`, whereas `stored` is replaced as a
 * whole.
 */
import { describe, expect, it } from 'vitest'
import { openClient, type ClientOptions } from '../client'

const place = { name: '人民广场', address: '', latitude: 31.2304, longitude: 121.4737 }

const open = (options: ClientOptions = {}) => openClient({
  at: '/task/meituan/index', signedIn: true, stored: { lat: 30.27, lng: 120.15 }, ...options, answers: { apps: true, ...options.answers },
})

describe('local deals', () => {
  it('load after a place is picked when location permission is denied', async () => {
    const client = await open({ stored: {}, answers: { 'permissions.request': -1, 'location.pick': place } })
    expect(await client.toast()).toBe('定位权限权限已被拒绝')
    // Without a position not even the categories are requested. Picking a place starts the
    // loading, and its coordinates reach the request for shops.
    expect(client.backend.sent('getTa_mtCats')).toEqual([])
    await client.tap('更换地址')
    await client.see('当前定位(人民广场)')
    await client.see('四人欢聚宴 锅底免费')
    expect(client.backend.sent('getTa_mtShops')[0]!.params).toMatchObject({ latitude: 31.2304, longitude: 121.4737, page: 1 })
  })

  it('deduct their points once, even if the link request fails repeatedly', async () => {
    // The third deal costs 2000 points.
    const client = await open({ prepare: ({ on }) => on('getTa_mtGoodsLink').lose(2) })
    const { credit1 } = client.user
    const buy = client.page.getByRole('button', { name: '抢购' }).nth(2)
    await buy.tap()
    await client.tap('兑换')
    // Each round waits for its own link request and for the loading message to go before tapping
    // again. The requests 1 and 2 are lost and the third opens the app, while the points are
    // requested only on the first attempt.
    for (const lost of [1, 2]) {
      await expect.poll(() => client.backend.sent('getTa_mtGoodsLink')).toHaveLength(lost)
      await client.gone('加载中')
      await buy.tap()
    }
    await expect.poll(() => client.calls('apps')).toMatchObject([{ args: [expect.stringContaining('goods=G20260003'), 'com.sankuai.meituan'] }])
    expect(client.backend.sent('getTa_mtConsumePrice')).toHaveLength(1)
    // Balances are kept in hundredths of a point, so 2000 points are 200000 here.
    expect(client.user.credit1).toBe(credit1 - 2000_00)
  })

  it('are shared with their own promotional text', async () => {
    const noLink = { code: 200, msg: '', data: null }
    const client = await open({ answers: { 'clipboard.write': true }, prepare: ({ on }) => on('getTa_mtGoodsAcLink').refuse(noLink, 1) })
    const share = client.page.getByRole('button', { name: '分享' }).first()
    await share.tap()
    expect(await client.toast()).toBe('链接为空')
    await share.tap()
    await client.tap('复制文案')
    expect(await client.toast()).toBe('内容已复制')
    const [{ args: [text] }] = await client.calls('clipboard').then(calls => calls.slice(-1)) as [{ args: [string] }]
    // The line breaks and the three tabs before each line are part of the copied text. The saving
    // is the difference of the two prices: 236.00 - 128.00 = 108.00.
    expect(text).toMatch(/^【推荐】双人牛油锅底套餐 含毛肚黄喉\n\n\t\t\t【现价】￥128\.00 【原价】￥236\.00\n\n\t\t\t【省】￥108\.00\n\n\t\t\t【下单链接】http/)
  })
})
