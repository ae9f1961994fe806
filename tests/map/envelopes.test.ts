/*
 * Drives the map pages in a browser, from writing and paying for an envelope to opening it as
 * another user. Every test gets its client from `open`, directly or through `order`, together with
 * `town`, the map part of the same backend books, so it can act on the page and then compare what
 * the backend recorded. Faults are set per endpoint with `backend.on(...)`, or with `on` in
 * `prepare` when the first page load must already meet them. Amounts in the books are whole
 * hundredths, while the page shows decimals: 50 appears as 0.50.
 */
import { describe, expect, it, test } from 'vitest'
import type { User } from '../../backend/books'
import { paidOutside } from '../../backend/payments'
import { mapBooks } from '../../backend/verticals/map'
import { openClient, type Client, type ClientOptions } from '../client'
import { lookAtLast, payFromBalance, payInMiniProgram, viewLast } from '../mall'
import { signIn } from '../phone'

const form = '/map/release/index'
const here = { lat: 30.276, lng: 120.13 }
/**
 * The phone reports the same point that `open` stores, so the stored and the located position
 * agree.
 */
const phone = { 'permissions.request': 1, 'location.locate': { latitude: here.lat, longitude: here.lng } }

/**
 * The number sits in an SVG comment, so pictures that look the same can still be told apart by
 * their content once uploaded.
 */
const drawing = (n: number) => `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><!--${n}--></svg>`)}`

async function open(options: ClientOptions = {}) {
  // `answers` comes after `...options` and is merged by hand: a test that overrides one answer
  // keeps the others, and its own answer wins over the default.
  const client = await openClient({
    signedIn: true, stored: here, ...options, answers: { ...phone, 'album.choosePictures': [drawing(1)], ...options.answers },
  })
  return { ...client, town: mapBooks(client.backend.books) }
}

/** Logs another user in on the same phone, and reloads at `at`. */
async function handOver({ page, backend }: Client, user: User, at: string) {
  // The stored values are JSON, hence the stringify. They must be in place before the navigation,
  // and the added `?again` makes it load a new document: a change of the hash alone would keep the
  // running app, with the first user in memory.
  const kept = signIn(backend.books, user)
  await page.evaluate(given => Object.entries(given).forEach(([name, value]) => localStorage.setItem(name, JSON.stringify(value))), kept)
  await page.goto(`${backend.url}/?again#${at}`)
}

/**
 * Fills in the text, the pictures and the number of envelopes, but sends nothing. The count goes
 * through the custom field, so numbers without a ready-made option work too.
 */
async function write(client: Client, count: string, words = '今晚七点，江边放孔明灯') {
  await client.page.getByPlaceholder('你的心情').fill(words)
  await client.tap('最多9张')
  await client.page.getByLabel('收起').tap()
  await client.tap('选择红包个数')
  await client.page.getByPlaceholder('自定义个数').fill(count)
  await client.tap('确定')
}

test('an envelope\'s money is debited once and credited once, despite double taps', async () => {
  const client = await open({ at: form })
  const { user, town, page } = client
  const other = client.backend.books.users[2]!
  // Copied as numbers, because the user objects are live and their balances change during the
  // test.
  const before = [user.credit2, other.credit2]
  await write(client, '1')
  await page.getByRole('switch').tap()
  await client.tapTwice(page.getByText('塞钱进红包'))
  await payFromBalance(client)
  await client.arrive('/map/circle/index')
  await client.see('今晚七点，江边放孔明灯')
  expect([user.credit2, town.envelopeOrders.length]).toEqual([before[0]! - 50, 1])

  await handOver(client, other, '/map/index/index')
  const { id } = town.posts.at(-1)!
  // `refuse` with code 200 serves as a canned answer here: the map gets just the new envelope, so
  // the marker count is exactly 1 and the tap can't hit another one.
  client.backend.on('postMa_MapRed').refuse({ code: 200, msg: '', data: { list: [{ id, ...here }] } })
  await page.getByLabel('刷新位置').tap()
  await expect.poll(() => page.getByAltText('红包', { exact: true }).count()).toBe(1)
  await page.getByAltText('红包', { exact: true }).tap()
  // The slow answer keeps the first request pending while the second tap lands.
  client.backend.on('postMa_RedReceive').slow(400)
  await client.tapTwice(page.getByRole('button', { name: '江边放孔明灯' }))
  await client.arrive(`/map/details/index?id=${id}`)
  await client.see('0.50')
  // With a count of 1, the single share is the whole envelope: the sender loses 50 and the
  // receiver gains the same 50.
  expect([user.credit2, other.credit2]).toEqual([before[0]! - 50, before[1]! + 50])
})

test('an envelope is ordered only once its category is known', async () => {
  const client = await open({ at: form })
  const refused = client.backend.on('postMa_CategoryList').refuse({ code: 400, msg: '分类维护中', data: null })
  // The refusal was set after the page had opened, so only a reload makes the form ask for its
  // categories again and fail.
  await client.page.reload()
  await write(client, '1')
  await client.page.getByRole('switch').tap()
  await client.tap('塞钱进红包')
  expect(await client.toast()).toBe('分类维护中')
  refused.normal()
  await client.tap('加载失败，点击重试')
  await client.see('美食探店')
  await client.tap('塞钱进红包')
  await payFromBalance(client)
  // The single entry proves two things: the first attempt sent no order at all, and the later one
  // carried a category.
  expect(client.backend.sent('postMa_EnvelopePlaceOrder').map(({ params }) => Boolean(params.category_id))).toEqual([true])
})

test('the total shown, sent and paid is count × price, whichever was changed last', async () => {
  // The prices are 0.10 per envelope and 0.20 per share. Unlike the other envelope orders here,
  // this one leaves the switch alone, and its total includes the share part.
  const client = await open({ at: form, prepare: ({ books }) => void Object.assign(mapBooks(books).prices, { envelope: 10, share: 20 }) })
  const { page, town } = client
  const total = () => page.locator('.pay-bar .price').innerText()
  await write(client, '1')
  await client.tap('选择分享微信人数')
  await client.tap('1000人')
  // 1 × 0.10 + 1000 × 0.20 = 200.10.
  await expect.poll(total).toContain('200.1')
  // The option reads 1000人 and the chosen value on the form 1000 人. The space tells them apart, as
  // it does for 100个 and 100 个 below.
  await client.tap('1000 人')
  await page.getByPlaceholder('自定义人数').fill('1')
  await page.getByLabel('关闭').filter({ visible: true }).last().tap()
  // 1 × 0.10 + 1 × 0.20 = 0.30. This sheet is closed without confirming, too, and the typed number
  // still counts.
  await expect.poll(total).toContain('0.3')

  await client.tap('1 个')
  await client.tap('100个')
  await client.tap('100 个')
  // The leading zero must not survive: the count is 30, so the total becomes 30 × 0.10 + 0.20 =
  // 3.20.
  await page.getByPlaceholder('自定义个数').fill('030')
  await page.getByLabel('关闭').filter({ visible: true }).last().tap() // Close the sheet without confirming the number.
  await expect.poll(total).toContain('3.2')
  // The reward replaces the 0.20 for the one share: 3.00 + 5.50 = 8.50, which is paid as 850 and
  // stored as 300 and 550.
  await page.getByPlaceholder('0').fill('5.5') // A custom reward.
  await expect.poll(total).toContain('8.5')
  await client.tap('塞钱进红包')
  await client.see(/8\.50/)
  await payFromBalance(client)
  await client.arrive('/map/circle/index')
  expect(client.payments().map(({ amount }) => amount)).toEqual([850])
  expect(town.posts.at(-1)!.envelope).toMatchObject({ num: 30, money: 300, share_num: 1, share_money: 550 })
})

describe('nine pictures, with every third upload response lost,', () => {
  it.each([
    ['a post', '/map/circle/release', '立即发布'], ['an envelope', form, '塞钱进红包'],
  ])('all end up in %s, in order', async (_, at, send) => {
    const all = [1, 2, 3, 4, 5, 6, 7, 8, 9]
    const client = await open({
      at, answers: { 'album.choosePictures': all.map(drawing) },
      // Set in `prepare`, so that the count of three starts with the first upload.
      prepare: ({ on }) => void on('postMa_uploadFile').loseEvery(3),
    })
    const { page, backend, town } = client
    const posts = town.posts.length
    if (at === form) await write(client, '1')
    else {
      await page.getByPlaceholder('你的心情').fill('九张图')
      await client.tap('最多9张')
    }
    if (at === form) await page.getByRole('switch').tap()
    // Nine uploads with every third response lost leave three pictures to retry. Sending before
    // that point could meet uploads that are still running.
    await expect.poll(() => page.getByText('点击重试').count()).toBe(3)
    await client.tap(send)
    expect(await client.toast()).toBe('图片上传失败')
    // Nothing may be published while a picture is missing, so the number of posts is unchanged.
    expect(town.posts).toHaveLength(posts)
    backend.normalAll()
    // The uploads work again, but now the first publish response gets lost. Exactly one more post
    // must exist at the end, so recovering from the loss may neither drop nor double it.
    backend.on('postMa_PublishInfo').lose(1)
    await client.tap(send)
    if (at === form) await payFromBalance(client)
    await client.arrive('/map/circle/index')
    expect(town.posts).toHaveLength(posts + 1)
    // Reads the stored files in the order of the post and takes the number out of each SVG
    // comment. Pictures retried late must still be in their original places.
    const held = town.posts.at(-1)!.content.map(path => /<!--(\d)-->/.exec(backend.books.files.get(path)!.body.toString())?.[1])
    expect(held).toEqual(all.map(String))
  })
})

test('the region picker offers the districts of the last chosen city', async () => {
  const client = await open({ at: '/map/release/set' })
  const pick = async (...texts: string[]) => {
    for (const text of texts) await client.tap(text)
    // Waits until the sheet is gone, so that the next tap reaches the form and not the closing
    // sheet.
    await client.page.locator('.bottom-sheet').waitFor({ state: 'hidden' })
  }
  await pick('区县', '浙江省', '杭州市', '西湖区')
  await pick('城市', '宁波市')
  // The province and city are already known, so one tap is enough. 海曙区 belongs to 宁波市 and would
  // not be on offer if the picker still held 杭州市.
  await pick('区县', '海曙区')
  expect(await client.page.locator('.place').innerText()).toBe('海曙区')
})

test('a video envelope is sent with its cover and the chosen audience', async () => {
  const client = await open({
    at: form, answers: { 'album.chooseVideo': 'data:video/mp4;base64,AAAA', 'location.pick': { name: '', address: '文三路 1 号', latitude: 30.27, longitude: 120.12 } },
  })
  const { page, town } = client
  await client.tap('发布类型')
  await client.tap('视频')
  await page.getByLabel('添加视频').tap()
  // The delete button shows that the video has been added. The steps after it rely on that.
  await page.getByLabel('删除视频').waitFor()
  await client.tap('谁可以领')
  await client.tap('女')
  await client.tap('附近1公里')
  await client.see('文三路 1 号')
  await client.tap('城市') // Opened, then cancelled.
  await client.see('请选择')
  // Leaving the city picker must not replace the distance chosen before it: the order below still
  // has the option `distance` with 1 km.
  await client.back()
  await client.tap('确定')
  await client.see('1公里')
  await page.getByPlaceholder('你的心情').fill('看看这段江景')
  await page.getByLabel('收起').tap()
  await client.tap('选择红包个数')
  await client.tap('100个')
  await page.getByRole('switch').tap()
  await client.tap('塞钱进红包')
  await payFromBalance(client)
  await client.arrive('/map/circle/index')
  const post = town.posts.at(-1)!
  // The test supplies a video and no cover, so a filled `cover_url` shows that one was made on the
  // way.
  expect([post.type, post.content.length, Boolean(post.cover_url), post.envelope!.sex]).toEqual([2, 1, true, 2])
  expect(client.backend.sent('postMa_EnvelopePlaceOrder')[0]!.params.receive_condition).toMatchObject({
    sex: 2, age: '', range: { option: 'distance', info: { all: -1, distance: { km: 1, lat: 30.27, address: '文三路 1 号' } } },
  })
})

describe('a payment', () => {
  const sent = '/map/release/myRelease?tab=2'

  // Stops with the payment sheet open, which is what the payment helpers need. Ten envelopes at
  // the default price of 0.50 cost 5.00.
  async function order(options: ClientOptions = {}) {
    const client = await open({ at: form, ...options })
    await write(client, '10')
    await client.page.getByRole('switch').tap()
    await client.tap('塞钱进红包')
    return client
  }

  it('is not repeated when its response is lost and the user looks at the sent envelopes', async () => {
    // Only the response is lost. The money has been taken, so a second payment would be a real
    // double charge, and the list must hold one.
    const client = await order({ prepare: ({ on }) => void on('postMa_EnvelopeHandlePay').lose(1) })
    await payFromBalance(client)
    await lookAtLast(client, () => client.tap('塞钱进红包'), sent)
    await client.see('江边放孔明灯')
    expect(client.payments()).toHaveLength(1)
  })

  it('that the backend hears of late shows the envelope in the open circle', async () => {
    const client = await order({ answers: { payment: { errMsg: 'requestPayment:ok' } } })
    await client.tap(/^支付宝/)
    await client.tap('立即支付')
    await client.arrive('/map/circle/index')
    // The circle has to finish loading without the envelope first. Otherwise its first load could
    // already include it, and the test would pass without any refresh on return.
    await client.page.waitForLoadState('networkidle')
    paidOutside(client.backend.books, client.backend.books.payments.at(-1)!.id)
    await client.leaveAndReturn()
    await client.see('江边放孔明灯')
  })

  it('can be made in the mini program, which does not report whether it was', async () => {
    const client = await order({ prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }) })
    await payInMiniProgram(client)
    const { order_no } = client.town.envelopeOrders[0]!
    expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([{ path: `pages/index/index?payParam=${order_no}/redMapEnvelope/5.00/0/0` }])
    // `viewLast` rather than `lookAtLast`: no response was lost here, so there is no message about
    // an unknown result to wait for.
    await viewLast(client, () => client.tap('塞钱进红包'), sent)
    await client.see('江边放孔明灯')
    expect(client.payments()).toHaveLength(1)
  })
})

describe('opening an envelope', () => {
  const tapOne = async ({ page }: Client) => {
    // The markers arrive after the page does, so the tap has to wait for them.
    await expect.poll(() => page.getByAltText('红包', { exact: true }).count()).toBeGreaterThan(9)
    await page.getByAltText('红包', { exact: true }).last().tap()
    await page.locator('.envelope').tap()
  }

  it.each(['carried out', 'never arrived'])('shows its amount after a lost response (%s)', async how => {
    // With `lose` the backend does the work and only its answer is missing. With `body` one HTML
    // error page comes back in place of the JSON.
    const client = await open({ at: '/map/index/index', prepare({ on }) {
      if (how === 'carried out') on('postMa_RedReceive').lose(1)
      else on('postMa_RedReceive').body('<h1>502</h1>', 1)
    } })
    const before = client.user.credit2
    await tapOne(client)
    // In this case the user has to tap again. In the other, the client reaches the details without
    // a second tap.
    if (how === 'never arrived') {
      expect(await client.toast()).toBe('网络状态不好~')
      await client.page.locator('.envelope').tap()
    }
    await client.arrive(/details\/index/)
    expect(client.user.credit2).toBeGreaterThan(before)
    // However many requests it took, the books hold one credit.
    expect(client.backend.books.entries.filter(({ name }) => name === '领取红包')).toHaveLength(1)
  })

  it('leads to the tasks once the daily limit is reached, and a task raises the limit', async () => {
    // No openings are left and no task is done, so the count of 1 at the end can only come from
    // the task.
    const client = await open({ at: '/map/index/index', prepare: ({ books }) => void (mapBooks(books).progress[2] = { left: 0, signed: false, tasks: {} }) })
    await tapOne(client)
    await client.see('今天的红包领取次数已用完')
    await client.tap('前往')
    await client.see('红包剩余次数')
    await client.page.locator('article', { hasText: '每日签到' }).getByText('去完成').tap()
    await client.tap('知道了')
    await client.see('已签到')
    await client.tap('领取')
    expect(await client.toast()).toBe('领取成功')
    await expect.poll(() => client.page.locator('header strong').innerText()).toBe('1')
  })

  it('requires a login', async () => {
    const client = await open({ at: '/map/index/index', signedIn: false })
    await client.see('零钱：0')
    await expect.poll(() => client.page.getByAltText('红包', { exact: true }).count()).toBeGreaterThan(9)
    // `tapOne` doesn't fit here, as the login is demanded on tapping the marker, before there is
    // an envelope to open.
    await client.page.getByAltText('红包', { exact: true }).last().tap()
    expect(await client.toast()).toBe('你还未登录')
    await client.arrive('/pages/login/login')
  })
})

test('hundreds of envelopes are thinned out to a limited number of markers, which spread out on zooming in', async () => {
  // A grid of 25 rows by 20 columns with steps of 0.00025 degrees. Index 26, for example, lands in
  // row 1, column 1.
  const list = Array.from({ length: 500 }, (_, id) => ({
    id: id + 1, lat: here.lat + id % 25 / 4000, lng: here.lng + Math.floor(id / 25) / 4000,
  }))
  const client = await open({
    at: '/map/index/index', prepare: ({ on }) => void on('postMa_MapRed').refuse({ code: 200, msg: '', data: { list } }),
  })
  const { page } = client
  const drawn = () => page.locator('.leaflet-marker-icon[alt=红包]').count()
  await expect.poll(drawn).toBeGreaterThan(60)
  expect(await drawn()).toBeLessThanOrEqual(120)
  // The distance in pixels from the first marker to its nearest neighbour.
  const distances = () => page.locator('.leaflet-marker-icon[alt=红包]').evaluateAll(icons => {
    const places = icons.map(icon => icon.getBoundingClientRect())
    return Math.min(...places.slice(1).map(({ x, y }) => Math.hypot(x - places[0]!.x, y - places[0]!.y)))
  })
  const far = await distances()
  for (const zoom of [16, 17, 18]) {
    await page.mouse.dblclick(200, 420)
    // A tile of the new level, in a map pane that is no longer animating, marks the end of a zoom
    // step. A double click during the animation could be lost.
    await page.locator(`.leaflet-map-pane:not(.leaflet-zoom-anim) .leaflet-tile[src*="/${zoom}/"]`).first().waitFor({ state: 'attached' })
  }
  await expect.poll(distances).toBeGreaterThan(far)
})
