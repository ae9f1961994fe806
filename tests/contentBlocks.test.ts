import { expect, test } from 'vitest'
import type { Backend } from '../backend'
import { openClient, type Client, type ClientOptions } from './client'

type Element = [key: string, data: Record<string, unknown>]

/** Opens a custom page with these elements. */
const openPage = (elements: Element[], { prepare, ...options }: ClientOptions = {}) => openClient({
  at: '/pages/custom/custom?params={"template_id":99}',
  ...options,
  prepare(backend: Backend) {
    backend.books.templates['8/99'] = { global: {}, elements: elements.map(([key, data], index) => ({ id: 9901 + index, key, data })) }
    prepare?.(backend)
  },
})

const picture = (width: number, height: number) =>
  ({ url: `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"/>`, size: [width, height] })
const category = { type: 0, url: '/search/index/index', link_id: 'goods_cls_7', params: { category_id: 7 } }

test('a picture cube has even heights, taken from the picture that its layout specifies', async () => {
  const cube = (key: number, ...sizes: [number, number][]): Element => ['Rubik', {
    element_style: { layout: { key, image_arr: sizes.map(size => ({ image: picture(...size), link: category })) } },
    content_style: { padding: 10, margin_left_and_right: 12.5 },
  }]
  const client = await openPage([
    cube(1, [100, 100], [100, 200]),
    cube(2, [100, 100], [100, 200]),
    cube(4, [340, 400], [1, 1], [1, 1]),
    cube(5, [350, 100], [170, 85], [1, 1]),
    cube(6, [340, 400], [1, 1], [1, 1], [1, 1]),
  ])
  await client.page.locator('.cells').nth(4).waitFor()
  const sizes = await client.page.locator('.cells').evaluateAll(cubes => cubes.map(cube =>
    [...cube.children].map(cell => cell.getBoundingClientRect()).map(({ width, height }) => `${Math.round(width)}x${Math.round(height)}`)))
  expect(sizes).toEqual([
    ['170x170', '170x340'],
    ['170x170', '170x170'],
    ['170x200', '170x95', '170x95'],
    ['350x100', '170x85', '170x85'],
    ['170x200', '170x95', '80x95', '80x95'],
  ])

  await client.page.locator('.cells img').first().tap()
  await client.arrive(/^\/merchant\/goodslist\/index/)
  expect(decodeURIComponent(await client.address())).toContain('?params={"category_id":7,"spid":""}')
})

test('a link with a numeric id opens', async () => {
  const link = { type: 0, url: '/pages/about/about', link_id: 12 }
  const client = await openPage([['TitleBar', { content_style: { title: { show_text: '关于', font_size: 14 }, link } }]])
  await client.tap('关于')
  await client.arrive('/pages/about/about')
})

test('every operator icon is rendered, with a neutral fallback for unknown ones', async () => {
  const known = [['kx1', 'kx1fuzhi'], ['kx1', 'shop'], ...['account-fill', 'map', 'list-dot', 'grid', 'arrow'].map(name => ['icon', name])]
  const unknown = [['icon', 'nameless'], ['kx1', 'nameless']]
  const content_arr = [...unknown, ...known]
    .map(([font_file, font_class]) => ({ left_title: font_class, left_icon: { font_file, font_class } }))
  const client = await openPage([['ListNav', { content: { content_arr }, content_style: { left_icon: { size: 20 } } }]])
  await client.see('list-dot')
  const icons = client.page.locator('.page :is(.van-icon, .own-icon)')
  await expect.poll(() => icons.evaluateAll(all => all.map(icon => Math.round(icon.getBoundingClientRect().width))))
    .toEqual(content_arr.map(() => 20))
  const shapes = await icons.evaluateAll(all =>
    all.map(icon => getComputedStyle(icon).getPropertyValue('--shape') || getComputedStyle(icon, '::before').content))
  expect(new Set(shapes).size).toBe(known.length + 1)
})

test('notices come from their source, and fall back to the default text when it is empty or refused', async () => {
  const notice = (source: number, default_text: string): Element => ['Notice', { content: { notice: source, default_text } }]
  const client = await openPage([notice(1, '甲'), notice(2, '乙'), notice(2, '丙'), notice(3, '丁'), notice(0, '戊')], {
    prepare: ({ on }) => on('getCommissionNotice').body('{"code":200,"data":[]}'),
  })
  const texts = () => client.page.locator('.track').evaluateAll(tracks => tracks.map(track => track.querySelector('span')!.textContent))
  const { title } = client.backend.books.notices[0]!
  await client.page.locator('.track').nth(4).waitFor()
  await expect.poll(texts).toEqual([expect.stringMatching(/../), title, title, '丁', '戊'])
})

const advert = (look: Record<string, unknown>, ...images: object[]): Element => ['AdWindow', {
  content: { content_arr: images.map(image => ({ image_link: { image, link: { type: 0, url: '/pages/about/about' } } })) },
  element_style: { show_type: 1, speed: 0, close_position: 1, ...look },
}]
const pictures = (client: Client) => client.page.locator('.overlay-card .pictures').filter({ visible: true })

test('an advert stays open after its link was followed, and can always be closed', async () => {
  // An unknown position and no image for the close button, and a picture taller than the screen.
  const client = await openPage([advert({ close_position: 7 }, picture(100, 900)), advert({})])
  await pictures(client).locator('img').tap()
  await client.arrive('/pages/about/about')
  await client.back()
  await client.arrive(/^\/pages\/custom/)
  await client.rest()
  expect(await pictures(client).count()).toBe(1)

  const close = client.page.getByRole('button', { name: '关闭' })
  expect((await close.boundingBox())!.y).toBeLessThan(812 - 30)
  await close.tap()
  await pictures(client).waitFor({ state: 'detached' })
})

test('an advert takes its height from its first picture, but has a minimum height', async () => {
  const client = await openPage([advert({}, picture(750, 1000)), advert({}, picture(1000, 100))])
  await pictures(client).nth(1).waitFor()
  const heights = await pictures(client).evaluateAll(boxes => boxes.map(box => (box as HTMLElement).offsetHeight))
  expect(heights).toEqual([490, 75])
})

test('floating buttons sit in their corners, lower without a tab bar, and call customer service', async () => {
  const button = (key: string, position?: object): Element => [key, { element_style: { image: picture(1, 1), width: 40, position } }]
  const client = await openPage([
    button('SuspendButton', { key: 4, top_bottom: 10, left_right: 15 }),
    button('SuspendButton', { key: '1', top_bottom: '100', left_right: 15 }),
    button('SuspendButton'),
    button('CustomerButton'),
  ], { prepare: ({ on }) => on('getMpTabBar').refuse({ code: 400 }), answers: { permissions: 1, dialler: true } })
  const buttons = client.page.locator('button.floating')
  const places = () => buttons.evaluateAll(all => all.map(each => {
    const { top, bottom, left, right } = each.getBoundingClientRect()
    return { top, bottom: innerHeight - bottom, left, right: innerWidth - right }
  }))
  await buttons.nth(3).waitFor()
  await expect.poll(places).toMatchObject([
    { bottom: 30, right: 15 }, { top: 120, left: 15 }, { bottom: 150, right: 20 }, { bottom: 200, right: 20 },
  ])
  await expect.poll(() => client.stored('platformDefaultConfig')).toBeTruthy()
  await buttons.last().tap()
  await expect.poll(() => client.calls('dialler')).toMatchObject([{ method: 'dial' }])
})

test('a floating button lies above the built-in tab bar', async () => {
  const client = await openClient({
    at: '/pages/mine/mine', signedIn: true,
    prepare({ books, on }) {
      const data = { element_style: { image: picture(1, 1), width: 40, position: { key: 4, top_bottom: 10, left_right: 15 } } }
      books.templates['17'] = { global: {}, elements: [{ id: 9901, key: 'SuspendButton', data }] }
      on('getMpTabBar').refuse({ code: 400 })
    },
  })
  const top = async (part: string) => (await client.page.locator(part).filter({ visible: true }).boundingBox())!.y
  await client.see('首页')
  await expect.poll(async () => Math.round(await top('nav') - await top('.floating'))).toBe(30 + 40)
})

test('a phone card without a commission table says so', async () => {
  const list = [{ id: 1, goodsName: '流量卡', rebate_list: null }]
  const client = await openPage([['MobileCardList', {}]], {
    prepare: ({ on }) => on('postMobileGoodsCardList').body(JSON.stringify({ code: 200, data: { list } })),
  })
  await client.tap('赚佣金')
  expect(await client.toast()).toBe('暂未配置佣金')
})
