import { describe, expect, it } from 'vitest'
import { regions } from '../backend/regions'
import { openClient, type Client, type ClientOptions } from './client'

const address = (section: string) => `/pages/developers/developers?section=${section}`
const open = (section: string, options: ClientOptions = {}) => openClient({ at: address(section), ...options })

/** Opens a section on top of another page, so that the back key has a target. */
async function openAbove(section: string) {
  const client = await openClient({ at: '/pages/about/about' })
  await client.arrive('/pages/about/about')
  await client.go(address(section))
  return client
}

describe('the region picker', () => {
  const keptRegions = (client: Client) => client.page.evaluate(() => localStorage.getItem('cityJsonTwo'))
  const level = (client: Client, name: string) => client.page.getByRole('tab', { name }).filter({ visible: true })

  it('returns the requested number of levels, and offers every province', async () => {
    const client = await open('Pickers')
    await client.tap('省市区')
    for (const name of ['浙江省', '杭州市', '西湖区']) await client.tap(name)
    await client.see('浙江省 杭州市 西湖区')

    await client.tap('省市区')
    await level(client, '浙江省').tap()
    await client.tap('广东省')
    await level(client, '西湖区').waitFor({ state: 'detached' })
    await client.tap('深圳市')
    await client.tap('福田区')
    await client.see('广东省 深圳市 福田区')

    await client.tap('省市')
    await client.tap('广东省')
    await client.tap('深圳市')
    await client.page.locator('p', { hasText: /^广东省 深圳市$/ }).waitFor()

    const last = regions().at(-1)!.name
    await client.tap('省')
    await client.tap(last)
    await client.page.locator('p', { hasText: last }).waitFor()
  })

  it('chooses no district by a double tap on a city', async () => {
    const client = await open('Pickers')
    await client.takeClock()
    await client.tap('省市区')
    await client.tap('浙江省')
    await client.rest()
    const { x, y } = (await client.find('杭州市').boundingBox())!
    await client.stopClock()
    for (let taps = 0; taps < 2; taps++) await client.page.touchscreen.tap(x + 20, y + 20)
    await client.page.clock.resume()
    await client.tap('西湖区')
    await client.see('浙江省 杭州市 西湖区')
  })

  it('caches the region tree for the next start, but never an invalid response', async () => {
    const client = await open('Pickers', { prepare: ({ on }) => on('getAd_Json').body('<h1>Bad gateway</h1>') })
    await client.tap('省')
    await client.see('加载失败，请稍后重试')
    expect(await keptRegions(client)).toBeNull()
    client.backend.on('getAd_Json').normal()
    await client.tap('重试')
    await client.see('北京市')
    await client.page.waitForFunction(() => localStorage.getItem('cityJsonTwo'))
    await client.page.reload()
    await client.tap('省')
    await client.see('北京市')
    expect(client.backend.sent('getAd_Json')).toHaveLength(2)
  })
})

describe('notices', () => {
  it('follows a link that costs points only once the user agrees', async () => {
    const client = await open('Notices')
    await client.tap('积分扣除')
    await client.page.touchscreen.tap(20, 780)
    await client.tap('不用了')
    await client.gone('积分扣除提示')
    expect(await client.address()).toMatch(/developers/)
    await client.tap('积分扣除')
    await client.tap('知道了')
    await client.arrive('/pages/about/about')
  })

  it('offers ways to earn more points, and closes on the back key', async () => {
    const client = await openAbove('Notices')
    await client.tap('积分不足')
    await client.see('你的积分不足')
    await client.back()
    await client.gone('你的积分不足')
    await client.tap('积分不足')
    await client.tap('去购卡')
    await client.arrive('/ecard/index/index')
    await client.back()
    await client.arrive(/developers/)
  })

  it('shows the courier campaign until the first tap anywhere', async () => {
    const client = await open('Notices')
    for (const [x, y] of [[20, 780], [187, 400]] as const) {
      await client.tap('快递特惠')
      await client.see('获得前2单立减3元特惠')
      await client.rest()
      await client.page.touchscreen.tap(x, y)
      await client.gone('获得前2单立减3元特惠')
    }
  })

  it('stores the consent, and quits the app when it is declined', async () => {
    const client = await open('Notices')
    await client.tap('服务协议')
    await client.tap('暂不使用')
    expect(await client.calls('app')).toMatchObject([{ method: 'quit' }])
    await client.page.reload()
    await client.tap('服务协议')
    await client.tap('同意')
    await client.gone('《用户协议》')
    expect(await client.page.evaluate(() => localStorage.getItem('developers_consent'))).toBe('true')
  })

  it('shares the content in each target\'s format', async () => {
    const client = await open('Notices', { answers: { weChat: true, systemShare: true } })
    await client.tap('分享')
    for (const target of ['微信好友', '微信收藏', '系统分享']) await client.tap(target)
    const page = { type: 0, title: '邀请好友', summary: '一起来赚积分', href: 'https://example.com', imageUrl: '' }
    expect((await client.calls('weChat')).map(call => call.args)).toEqual([
      [{ scene: 'WXSceneSession', ...page }], [{ scene: 'WXSceneFavorite', ...page }],
    ])
    expect((await client.calls('systemShare'))[0]!.args).toEqual([{ summary: '一起来赚积分', href: 'https://example.com' }])
    await client.page.getByLabel('关闭').filter({ visible: true }).last().tap()
    await client.gone('微信好友')
  })
})

it('keeps a quantity within its bounds, and shows a message at each', async () => {
  const client = await open('Pickers')
  const [minus, plus] = [client.page.locator('.van-stepper__minus').first(), client.page.locator('.van-stepper__plus').first()]
  await minus.tap({ force: true })
  expect(await client.toast()).toBe('最小购买数量为1')
  for (let count = 1; count <= 5; count++) await plus.tap({ force: true })
  expect(await client.toast()).toBe('超出最大限购或者库存数量')
  expect(await client.page.locator('.van-stepper__input').first().inputValue()).toBe('5')
})

it('picks a date range, whichever end was set first', async () => {
  const client = await open('Pickers')
  const year = new Date().getFullYear()
  await client.tap('选择时间')
  await client.tap(`${year + 1}年`)
  await client.tap('确定')
  await client.page.locator('p', { hasText: new RegExp(`^${year}-\\d\\d-\\d\\d~${year + 1}-\\d\\d-\\d\\d$`) }).waitFor()
})

it('picks the date at which a gliding wheel would stop', async () => {
  const client = await open('Pickers')
  await client.tap('选择时间')
  await client.rest()
  const years = client.page.locator('.van-picker-column').first()
  const [wheel, confirm] = [(await years.boundingBox())!, (await client.find('确定').boundingBox())!]
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', by?: number) => client.devtools.send('Input.dispatchTouchEvent', {
    type, touchPoints: by === undefined ? [] : [{ x: wheel.x + 20, y: wheel.y + 60 + by }],
  })
  await touch('touchStart', 0)
  for (const by of [20, 50, 90]) await touch('touchMove', by)
  await touch('touchEnd')
  await client.page.touchscreen.tap(confirm.x + 60, confirm.y + 20)
  await client.page.locator('p', { hasText: /^\d{4}-/ }).waitFor()
  const selected = await years.locator('.van-picker-column__item--selected').textContent()
  expect(selected).not.toBe(`${new Date().getFullYear()}年`)
  expect(await client.page.locator('p', { hasText: /^\d{4}-/ }).innerText()).toMatch(new RegExp(`^${parseInt(selected!)}-`))
})

describe('contents', () => {
  it('renders the backend\'s HTML without scripts, and opens its links in the client', async () => {
    const client = await open('Contents')
    const text = client.page.locator('.rich-text')
    await client.see('保养说明')
    expect(await text.innerHTML()).not.toMatch(/onclick|onerror|javascript:|<script/)
    expect(await client.page.evaluate(() => 'broken' in window)).toBe(false)
    await client.tap('失效的链接')
    await client.tap('保养说明')
    await client.arrive('/pages/webview/webview?url=https://example.com/care?a=1&b=2')
  })

  it('says that a text could not be loaded, instead of leaving it out', async () => {
    const client = await openClient({ at: '/pages/about/about' })
    await client.page.route(/purify/, route => route.abort())
    await client.go(address('Contents'))
    await client.see('加载失败，请稍后重试')
  })

  it('loops through the goods pictures, counting the video as one', async () => {
    const client = await openAbove('Contents')
    await client.see('1 / 4')
    const box = (await client.page.locator('.swiper').first().boundingBox())!
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: number[]) =>
      client.devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(x => ({ x, y: box.y + 40 })) })
    await touch('touchStart', 80)
    for (let x = 100; x <= 320; x += 20) await touch('touchMove', x)
    await touch('touchEnd')
    await client.see('4 / 4')
    await client.page.locator('.swiper').first().locator('img:not(.van-image__img)').last().tap()
    await client.page.locator('.van-image-preview').waitFor()
    await client.see('3 / 3')
    await client.back()
    await client.page.locator('.van-image-preview').waitFor({ state: 'hidden' })
    await client.page.locator('.swiper').first().locator('img:not(.van-image__img)').last().tap()
    await client.page.locator('.van-image-preview').tap()
    await client.page.locator('.van-image-preview').waitFor({ state: 'hidden' })
  })
})
