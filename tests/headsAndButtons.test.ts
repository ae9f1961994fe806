import { expect, test } from 'vitest'
import type { Template } from '../backend/seed/templates'
import { openClient, type Client, type ClientOptions } from './client'

const home = '/pages/index/index'
const mine = '/pages/mine/mine'
const custom = '/pages/custom/custom?params={"template_id":5}'
const pages: Record<string, string> = { [home]: '16', [mine]: '17', [custom]: '8/5' }

/** Opens a page with these elements, followed by blank space so that it scrolls. */
const open = (at: string, elements: { key: string; data: unknown }[], more: ClientOptions = {}) => openClient({
  at, signedIn: true, ...more,
  prepare(backend) {
    backend.books.templates[pages[at]!] = {
      global: {},
      elements: [...elements, ...Array(9).fill({ key: 'Blank', data: { content_style: { height: 120 } } })]
        .map((element, index) => ({ id: 900 + index, ...element })),
    } as Template
    more.prepare?.(backend)
  },
})
const scroll = ({ page }: Client, top: number) =>
  page.locator('.page-scroller').filter({ visible: true }).last().evaluate((box, to) => box.scrollTo(0, to), top)

const personalHead = (fixed: number) => ({
  key: 'PersonalCenterHead',
  data: { element_style: { fixed }, function_icon: { icon_arr: [] }, user_info: { subtitle: { key: 2, copy_button: { key: 1 } } } },
})
const png = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64')

test('a new avatar is uploaded once, however often the picker was opened', async () => {
  const client = await open(mine, [personalHead(1)])
  const { page, backend } = client
  const avatar = page.getByRole('img', { name: '头像' })
  const choose = async () => (await Promise.all([page.waitForEvent('filechooser'), avatar.tap()]))[0]
  await choose()
  await client.back()
  await client.arrive(mine)
  await (await choose()).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: png })
  await client.tap('完成')
  await client.arrive(mine)
  await expect.poll(() => backend.sent('postUs_changeAvatar').length).toBe(1)
  const { image } = backend.sent('postUs_changeAvatar')[0]!.params
  await expect.poll(() => avatar.getAttribute('src')).toBe(image)
  expect(await client.stored('userInfo')).toMatchObject({ avatar: image })
  expect(backend.books.files.size).toBe(1)
})

test.each([{ fixed: 1, names: 2 }, { fixed: 2, names: 1 }])('the user\'s name stays visible on scrolling only in a fixed bar: $fixed', async ({ fixed, names }) => {
  const client = await open(mine, [personalHead(fixed)])
  const name = client.page.getByText('林小满').filter({ visible: true })
  await client.see('用户ID:100002')
  expect(await name.count()).toBe(1)
  await scroll(client, 400)
  await expect.poll(() => name.count()).toBe(names)
})

test('an immersive title bar shows more once the page is scrolled, a plain one everything at once', async () => {
  const head = (style: number) => ({
    key: 'CustomHead',
    data: {
      element_style: { style }, content_style: { bg_color: '#112233' },
      content: { title_text: { key: 1, text: '春日', show: 2, font_size: 16 }, left_icon: { key: 1, left_icon_arr: [{ icon: { font_class: 'arrow-left' }, show: 3 }] } },
    },
  })
  const plain = await open(custom, [head(1)])
  await plain.see('春日')
  expect(await plain.page.locator('[role=banner] button').count()).toBe(1)

  const client = await open(custom, [head(2)])
  const ground = () => client.page.locator('[role=banner] > div').evaluate(bar => getComputedStyle(bar).backgroundColor)
  await expect.poll(ground).toBe('rgba(255, 255, 255, 0)')
  await client.gone('春日')
  await scroll(client, 61)
  await client.see('春日')
  expect(await ground()).toBe('rgb(17, 34, 51)')
  expect(await client.page.locator('[role=banner] button').count()).toBe(0)
})

test.each([
  { service: 'responds', city: '杭州市' },
  { service: 'refuses', city: '--', toast: '地址解析失败' },
])('a local-life header shows the city or a placeholder when the service $service', async ({ city, toast }) => {
  const link = { type: 0, url: '/pages/cart/cart' }
  const client = await open(home, [{ key: 'O2ONav', data: { element_style: { search: { tip_text: '找店', link }, left_icon: { key: 5 } } } }], {
    stored: { lat: 30.25, lng: 120.16 },
    prepare: ({ on }) => toast && on('getAd_RegionByLocation').refuse({ code: 400 }),
  })
  if (toast) expect(await client.toast()).toBe(toast)
  await client.see(city)
  expect(await client.calls('location')).toHaveLength(0)
  await client.tap('找店')
  await client.arrive('/o2o/search/index')
})

test('buttons are paged without the hidden ones, and a shop category opens its goods', async () => {
  const button = (text: string, key = 1) => ({ text, show: { key }, link: { link_id: 'goods_cls_1', params: { category_id: 7 } } })
  const client = await open(home, [{
    key: 'ButtonGroup',
    data: {
      content: { content_arr: [button('一'), button('藏', 2), button('藏', 2), ...[...'二三四五六七'].map(text => button(text))] },
      element_style: { line_num: '2', line_size: '3', progress_main_color: '#123456' }, content_style: { button_size: 40 },
    },
  }])
  await client.see('一')
  expect(await client.page.getByText('藏').count()).toBe(0)
  const thumb = client.page.locator('.track i')
  const at = (await thumb.boundingBox())!.x
  await client.page.getByText('七').evaluate(last => last.scrollIntoView({ inline: 'center' }))
  // The thumb is half as wide as its 60 px track.
  await expect.poll(async () => (await thumb.boundingBox())!.x - at).toBeCloseTo(30, 0)
  await client.tap('七')
  await client.arrive(`/merchant/goodslist/index?params=${encodeURIComponent('{"category_id":7,"spid":""}')}`)
})

test('tabs and pages of category buttons stay in sync, even across an empty group', async () => {
  const client = await open(home, [{
    key: 'CategoryButtonGroup',
    data: { element_style: { line_num: 2, line_size: 4, active_style: 3 }, content_style: { button_size: 40 } },
  }])
  const shown = () => client.page.locator('.pages').evaluate(box => {
    const page = box.children[Math.round(box.scrollLeft / box.clientWidth)] as HTMLElement
    return { rows: Math.round(box.clientHeight / 74), buttons: page.innerText.split('\n') }
  })
  await client.see('耳机')
  expect((await shown()).buttons).toHaveLength(8)
  expect(await client.page.getByRole('tab', { name: '即将上架' }).count()).toBe(0)

  await client.page.getByRole('tab', { name: '母婴' }).tap()
  await expect.poll(shown).toEqual({ rows: 1, buttons: ['奶瓶', '毛绒玩具', '积木', '推车'] })
  await client.page.getByText('橙').evaluate(button => button.scrollIntoView({ block: 'nearest' }))
  await client.page.locator('[role=tab][aria-selected=true]', { hasText: '美食' }).waitFor()
})

test('counters do not overlap, however large their numbers', async () => {
  const counter = (count: string) => ({ title_text: count, count })
  const client = await open(mine, [{
    key: 'DataButtonMpGroup',
    data: { content: { content_arr: ['points', 'balance', 'points', 'balance'].map(counter) }, content_style: { num_size: 20 } },
  }], { prepare: ({ books }) => Object.assign(books.users[1]!, { credit1: 1_234_567_890, credit2: 1_234_567_890 }) })
  await client.see('12345678.90')
  const gaps = await client.page.locator('.counters b').evaluateAll(numbers => {
    const boxes = numbers.map(number => number.getBoundingClientRect())
    return boxes.slice(1).map((box, index) => box.left - boxes[index]!.right)
  })
  expect(Math.min(...gaps)).toBeGreaterThan(2)
})

test('counters show as unknown, not 0, after a lost response, and are retried automatically', async () => {
  const client = await open(mine, [{
    key: 'DataButtonMpGroup', data: { content: { content_arr: [{ title_text: '积分', count: 'points' }] } },
  }], { prepare: ({ on }) => void on('getDataButtonGroupData').lose() })
  await client.see('--')
  expect(await client.find('0').count()).toBe(0)
  client.backend.on('getDataButtonGroupData').normal()
  await client.see('2680')
})

test.each([
  ['the operator\'s tabs', '/pages/mine/mine', 'getMpTabBar', '购物车'],
  ['an account\'s balance', '/pages/withdrawal/withdrawal?type=1', 'postUs_UserCreditTwo', '1286.50'],
  ['a place\'s name', '/movie/index/index', 'getAd_RegionByLocationList', /翠苑街道/],
  ['recommended goods', '/search/index/index', 'getSea_getGoods', '热门推荐'],
  ['the box for pasted addresses', '/pages/address/edit', 'postAd_geoResolution', '自动识别'],
] as const)('reloads %s automatically when the network is back', async (_, at, endpoint, text) => {
  const client = await openClient({
    at, signedIn: true, stored: { lat: 30.27, lng: 120.15 }, prepare: ({ on }) => void on(endpoint).lose(),
  })
  const asked = () => client.backend.sent(endpoint).length
  await expect.poll(asked).toBeGreaterThan(0)
  await client.rest()
  await client.gone(text)
  client.backend.on(endpoint).normal()
  await client.page.evaluate(() => void dispatchEvent(new Event('online')))
  await client.see(text)
})

test('a paste box that loads late does not move the field being typed in', async () => {
  const client = await openClient({ at: '/express/address/add', signedIn: true, prepare: ({ on }) => void on('postAd_geoResolution').lose() })
  const name = client.page.getByPlaceholder('请输入姓名')
  await name.fill('林小满')
  await client.rest()
  const before = await name.boundingBox()
  client.backend.on('postAd_geoResolution').normal()
  await client.page.evaluate(() => void dispatchEvent(new Event('online')))
  await client.see('自动识别')
  expect(await name.boundingBox()).toEqual(before)
})

test('counters are refreshed on each return, and keep their values when the request is refused', async () => {
  const client = await open(mine, [{
    key: 'DataButtonMpGroup', data: { content: { content_arr: [{ title_text: '积分', count: 'points', link: { type: 0, url: '/pages/about/about' } }] } },
  }])
  const { books, on, sent } = client.backend
  await client.see('2680')
  books.users[1]!.credit1 = 500
  await client.tap('积分')
  await client.arrive('/pages/about/about')
  await client.back()
  await client.see(/^5$/)
  on('getDataButtonGroupData').refuse({ code: 400, msg: '稍后再试' })
  await client.tap('积分')
  await client.arrive('/pages/about/about')
  await client.back()
  await expect.poll(() => sent('getDataButtonGroupData').length).toBe(3)
  await client.see(/^5$/)
})

test.each<[at: string, part: string, next?: string]>([
  // The picture has a text of its own, which starts just below the place for the navigation bar.
  ['/ecard/activation/activation', '.page-banner'],
  ['/sansan/fangAffairs/selection', '.page-banner'],
  ['/express/index/index', '.page-banner'],
  ['/integral/smoke/index', '.page-banner'],
  // The text in the head ends above the card that overlaps it.
  ['/pages/mine/sign', '.head > p', '.panel'],
  ['/task/tiktok/bind', 'header p', '.card'],
])('under a notch, the head of %s keeps clear of its bars', async (at, part, next) => {
  const { page } = await openClient({ at, phone: 'ios', signedIn: true })
  const boxOf = async (selector: string) => (await page.locator(selector).first().boundingBox())!
  const box = await boxOf(part)
  if (next) expect(box.y + box.height).toBeLessThanOrEqual((await boxOf(next)).y)
  else expect(box.y).toBeGreaterThanOrEqual(44)
})
