import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { describe, expect, it } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { openClient, type Client, type ClientOptions } from './client'

const open = (section: string, options: ClientOptions = {}) =>
  openClient({ at: `/pages/developers/developers?section=${section}`, ...options })

it('opens every example page of the developers\' gallery without an error', async () => {
  const client = await openClient({ at: '/pages/developers/developers', signedIn: true })
  const pages = client.page.locator('.page')
  const examples = client.page.locator('.order-card', { has: client.page.getByText('src/routes/') }).getByText('打开')
  await examples.first().waitFor()
  const count = await examples.count()
  expect(count).toBeGreaterThan(8)
  for (let n = 0; n < count; n++) {
    await examples.nth(n).tap()
    await expect.poll(() => pages.nth(1).innerText()).toMatch(/\S/)
    expect(await pages.nth(1).innerText()).not.toContain('加载失败')
    await client.back()
    await pages.nth(1).waitFor({ state: 'detached' })
  }
})

describe('a map', () => {
  it('reports the tapped marker, stays below the page\'s buttons, and can be recentred', async () => {
    const client = await open('Places')
    const map = client.page.locator('.map').nth(1)
    const marker = map.getByAltText('红包 1')
    await marker.tap()
    expect(await client.toast()).toBe('红包 1')
    await expect.poll(() => map.locator('img[src*="/map/15/"]').count()).toBeGreaterThan(3)

    const place = async () => Math.round((await marker.boundingBox())!.x)
    const before = await place()
    const box = (await map.boundingBox())!
    await client.page.mouse.move(box.x + 60, box.y + 60)
    await client.page.mouse.down()
    await client.page.mouse.move(box.x + 160, box.y + 60, { steps: 5 })
    await client.page.mouse.up()
    await expect.poll(place).toBeGreaterThan(before + 50)
    await client.tap('回到原位')
    await expect.poll(place).toBe(before)
  })

  it('has a bar that shows the current location, or that it is unknown', async () => {
    const client = await open('Places', { answers: { 'location.pick': { name: '花城广场', address: '', latitude: 23.1, longitude: 113.3 } } })
    await client.page.getByText('更换地址').first().tap()
    await client.see('当前定位(花城广场)')
    expect(await client.toast()).toBe('在“花城广场”附近查找')
  })
})

it('redraws a chart when its data changes', async () => {
  const client = await open('Charts')
  const canvas = client.page.locator('canvas').nth(2)
  const drawn = () => canvas.evaluate((element: HTMLCanvasElement) => element.toDataURL())
  const blank = await client.page.evaluate(() => document.createElement('canvas').toDataURL())
  await expect.poll(async () => (await drawn()) !== blank && await drawn() === await drawn()).toBe(true)
  const before = await drawn()
  await client.tap('近7日')
  await expect.poll(drawn).not.toBe(before)
  expect(await canvas.getAttribute('aria-label')).toContain('普通粉丝 61')
})

describe('videos', () => {
  const running = (client: Client) => client.page.evaluate(() => [...document.querySelectorAll('video')].flatMap((each, n) => (each.paused ? [] : n)))

  /** Loops the videos: on a slow machine they would end during the test. */
  const endless = (client: Client) => client.page.locator('video').evaluateAll((all: HTMLVideoElement[]) => all.forEach(each => (each.loop = true)))

  it('play one at a time, until they leave the screen or their page is covered', async () => {
    const client = await open('Contents')
    const play = (n: number) => client.page.locator('.video').nth(n).getByLabel('播放', { exact: true }).tap()
    await play(1)
    await endless(client)
    await expect.poll(() => running(client)).toEqual([1])
    await play(2)
    await expect.poll(() => running(client)).toEqual([2])
    await client.page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, 0))
    await expect.poll(() => running(client)).toEqual([])
    await play(0)
    await expect.poll(() => running(client)).toEqual([0])
    const swiper = (await client.page.locator('.swiper').first().boundingBox())!
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: number[]) =>
      client.devtools.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(x => ({ x, y: swiper.y + 40 })) })
    await touch('touchStart', 320)
    for (let x = 300; x >= 60; x -= 20) await touch('touchMove', x)
    await touch('touchEnd')
    await expect.poll(() => running(client)).toEqual([])
    await play(1)
    await expect.poll(() => running(client)).toEqual([1])
    await client.go('/pages/about/about')
    await expect.poll(() => running(client)).toEqual([])
  })

  it('continue in landscape full screen, which the back key exits', async () => {
    const client = await openClient({ at: '/pages/about/about' })
    await client.arrive('/pages/about/about')
    // The controls hide after three seconds, which may be too soon for a busy machine to tap them.
    await client.page.evaluate(() => {
      const { setTimeout: later } = window
      Object.assign(window, { setTimeout: (step: () => void, ms: number) => later(step, ms === 3000 ? 1e9 : ms) })
      location.hash = '#/pages/developers/developers?section=Contents'
    })
    const video = client.page.locator('.video').first()
    await video.getByLabel('播放', { exact: true }).tap()
    await endless(client)
    await expect.poll(() => running(client)).toEqual([0])
    await video.locator('.stage').tap({ position: { x: 30, y: 30 } })
    await video.getByLabel('全屏', { exact: true }).tap()
    await expect.poll(() => video.locator('video').boundingBox()).toEqual({ x: 0, y: 0, width: 375, height: 812 })
    expect(await running(client)).toEqual([0])

    await video.getByLabel('播放进度').tap()
    await expect.poll(() => video.locator('video').evaluate((each: HTMLVideoElement) => each.currentTime)).toBeGreaterThan(5.5)
    await client.back()
    await expect.poll(async () => (await video.boundingBox())!.height).toBe(351)
    expect(await client.address()).toMatch(/developers/)
    expect(await running(client)).toEqual([0])
  })

  it('ignore media events after their player is unmounted', async () => {
    const client = await openClient({ at: '/pages/about/about' })
    await client.arrive('/pages/about/about')
    await client.go('/pages/developers/developers?section=Contents')
    const video = await client.page.locator('.video video').first().elementHandle()
    await client.back()
    await client.page.locator('.video').first().waitFor({ state: 'detached' })
    for (const event of ['timeupdate', 'durationchange', 'pause']) await video!.dispatchEvent(event)
  })

  it('show an error when they fail to load', async () => {
    const client = await open('Contents')
    await client.page.locator('.video').last().getByLabel('播放', { exact: true }).tap()
    await client.see('视频加载失败，点击重试')
  })
})

it('renders scannable barcodes and QR codes, even for long texts', async () => {
  const reader = createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm')
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(reader)).buffer } })
  const client = await open('Codes')
  await client.page.locator('svg:is([aria-label="条形码"], [aria-label="二维码"]) path[d^=M]').nth(2).waitFor()
  const found = await readBarcodes(await client.page.screenshot())
  const voucher = expect.stringMatching(/^[0-9a-f]{32}https:\S+O2OVouchers$/)
  expect(found.map(({ format, text }) => [format, text]).sort()).toEqual([['Code128', '88120044'], ['Code128', voucher], ['QRCode', voucher]])
})

it.each([
  ['图片', { 'permissions.request': 0 }, '请打开保存相册权限', undefined],
  ['图片', { 'permissions.request': -1 }, '保存相册权限已被拒绝', undefined],
  ['图片', { 'permissions.request': 1, 'album.savePicture': false }, '保存失败', 'savePicture'],
  ['视频', { 'album.saveVideo': true }, '保存成功', 'saveVideo'],
  ['失效的地址', {}, '图片保存失败，检查图片地址是否存在', undefined],
])('saves to the album and reports the result: %s %o', async (button, answers, text, method) => {
  const client = await open('Codes', { answers })
  await client.tap(button)
  expect(await client.toast()).toBe(text)
  expect((await client.calls('album')).map(call => call.method)).toEqual(method ? [method] : [])
})

it('keeps a form\'s input across navigation and a refusal, and uploads no picture twice', async () => {
  const client = await open('Forms', { signedIn: true })
  const { backend, page } = client
  const fill = (label: string, text: string) => page.getByLabel(label, { exact: true }).fill(text)
  const choose = async (label: string, ...names: string[]) => {
    await page.evaluate(paths => void (window.phone.answers['album.choosePictures'] = paths), names.map(name => `data:image/png,${name}`))
    await client.tap(label)
  }
  const submit = async (answer: string) => {
    await client.tap('提交')
    await client.see(answer)
  }
  await submit('请输入姓名')
  await fill('姓名', '林小满')
  await fill('手机号', '138-0000-0002')
  await submit('请上传证件照片')
  await choose('身份证人像面照片', 'front')
  await choose('身份证国徽面照片', 'back')
  await choose('最多9张', 'one', 'two')
  await client.tap('商家类型')
  await page.locator('.van-picker-column__item', { hasText: '企业' }).tap()
  await client.tap('确认')

  await page.evaluate(() => (location.hash = '/pages/about/about'))
  await client.see('关于我们')
  await client.back()
  await client.see('企业')
  backend.on('postCo_Feedback').refuse({ code: 400, msg: '服务繁忙' }, 1)
  await fill('备注', '店里的照片都在这里了')
  await submit('服务繁忙')
  expect(await page.getByLabel('手机号', { exact: true }).inputValue()).toBe('13800000002')

  await choose('身份证国徽面照片', 'new back')
  await submit('提交成功')
  const { feedback, files } = backend.books
  const sent = feedback[0]!.images.split(',').map(address => files.get(new URL(address).pathname)!.body.toString())
  expect(sent).toEqual(['front', 'new back', 'one', 'two'])
  expect(files.size).toBe(5)
})

it('closes a map in the middle of a zoom without an error', async () => {
  const client = await openClient({ at: '/task/unionTask/release?id=12', signedIn: true, stored: { lat: 30.27, lng: 120.15 } })
  await client.tap('请选择发布位置')
  await client.page.locator('.leaflet-map-pane').waitFor({ state: 'attached' })
  const [zoomIn, cancel] = await Promise.all(['放大', '取消'].map(name =>
    client.page.getByRole('button', { name, exact: true }).last().elementHandle()))
  await client.page.evaluate(([zoomIn, cancel]) => new Promise(done => {
    const pane = document.querySelector('.leaflet-map-pane')!
    new MutationObserver((_, observer) => {
      if (!pane.matches('.leaflet-zoom-anim')) return
      observer.disconnect()
      ;(cancel as HTMLElement).click()
      setTimeout(done, 300) // Timers fire in order, and Leaflet's 250 ms timer ends the zoom.
    }).observe(pane, { attributes: true })
    ;(zoomIn as HTMLElement).click()
  }), [zoomIn, cancel])
  await client.page.locator('.leaflet-map-pane').waitFor({ state: 'detached' })
})
