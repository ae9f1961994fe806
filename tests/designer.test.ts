import { describe, expect, test } from 'vitest'
import type { Template } from '../backend/seed/templates'
import { openClient, type ClientOptions } from './client'
import { holdBack } from './late'

const home = '/pages/index/index'

const title = (show_text: string) => ({ key: 'TitleBar', data: { content_style: { title: { show_text, font_size: 16 }, more: { key: 2 } } } })
const template = (...elements: { key: string; data: unknown }[]): Template => ({
  global: { content_style: { bg_color: '#eef6ff' } },
  elements: elements.map((element, index) => ({ id: index + 1, ...element })) as Template['elements'],
})

/** Opens the client with the template `name` replaced by `own`. */
const withTemplate = (name: string, own: Template, more: ClientOptions = {}) => openClient({
  ...more,
  prepare(backend) {
    backend.books.templates[name] = own
    more.prepare?.(backend)
  },
})

describe('a template', () => {
  test('is rendered without its unknown or broken blocks', async () => {
    const client = await withTemplate('16', template(
      title('第一'), { key: 'NotKnownHere', data: {} }, { key: 'ImageSlider', data: { content: { content_arr: 5 } } },
      { key: 'ImageSlider', data: { content: { content_arr: [] } } }, title('第二'),
      { key: 'ImageSlider', data: { content: { content_arr: [{ bg_image: { image: { url: '/gone.png', size: [2, 1] } } }] } } },
    ), { at: home, signedIn: true })
    await client.see('第一')
    await client.see('第二')
    // A missing picture shows no broken-image icon.
    await client.page.locator('.carousel img[src^="data:"]').waitFor()

    // One element's settings are truncated JSON.
    const broken = await openClient({
      at: '/pages/mine/mine', signedIn: true,
      prepare({ books, on }) {
        const { elements } = template(title('第一'), title('坏的'), title('第三'))
        const data = {
          global: { data: '{}' }, elements: elements.map((each, index) => ({ ...each, data: JSON.stringify(each.data).slice(index === 1 ? 9 : 0) })),
        }
        books.templates['17'] = template()
        on('getMpTemplate').body(JSON.stringify({ code: 200, msg: '', data }))
      },
    })
    broken.expectFault(/settings that are no JSON/)
    await broken.see('第一')
    await broken.see('第三')
    expect(await broken.find('坏的').count()).toBe(0)
  })

  test.each([home, '/pages/mine/mine', '/pages/custom/custom?params={"template_id":2}'])('that fails to load is retried on a tap or on reconnect, and the page can be left: %s', async at => {
    const client = await openClient({ at, signedIn: true, prepare: ({ on }) => on('getMpTemplate').lose(1) })
    const failure = '加载失败，请稍后重试'
    await client.see(failure)
    await client.page.getByRole('button', { name: /^(我的|返回)$/ }).filter({ visible: true }).first().waitFor()
    client.backend.on('getMpTemplate').body('{"code":500}', 1)
    await client.tap('重试')
    await expect.poll(() => client.backend.sent('getMpTemplate').length).toBe(2)
    await client.see(failure)
    await client.page.evaluate(() => dispatchEvent(new Event('online')))
    await client.see(/^(猜你喜欢|我的服务|超值精选)$/)
  })

  test('that loads slowly keeps the tab bar visible', async () => {
    const client = await openClient({ at: home, signedIn: true })
    await client.see('猜你喜欢')
    const template = holdBack(client, 'getMpTemplate')
    await client.page.getByRole('button', { name: '我的' }).tap()
    await template.asked
    await client.page.getByRole('button', { name: '我的' }).filter({ visible: true }).waitFor()
    await template.arrive()
    await client.see('我的服务')
  })

  test('without elements shows its background', async () => {
    const client = await withTemplate('8/5', template(), { at: '/pages/custom/custom?params={"template_id":5}', signedIn: true })
    await expect.poll(() => client.page.evaluate(() => {
      const page = document.querySelector('.designer-page')
      return page && getComputedStyle(page).backgroundColor
    })).toBe('rgb(238, 246, 255)')
  })

  test('shares one request among blocks that need the same data', async () => {
    const notice = { key: 'Notice', data: { content: { notice: 3, default_text: '无' }, content_style: { speed: 2 } } }
    const client = await withTemplate('16', template(notice, notice), { at: home, signedIn: true })
    await expect.poll(() => client.page.getByText('刚刚获得佣金').count()).toBeGreaterThan(1)
    await client.gone('无')
    expect(client.backend.sent('getCommissionNotice')).toHaveLength(1)
  })
})

describe('home', () => {
  test('waits for the session, then makes one request for the page and one for its list', async () => {
    const client = await openClient({ at: home, prepare: ({ on }) => on('getCo_Sid').slow(700) })
    await client.see('猜你喜欢')
    expect(client.backend.sent('getMpTemplate').map(({ params }) => String(params.page_type))).toEqual(['16', '16'])
  })

  test('has no layout shifts after the first render, even with slow responses', async () => {
    const client = await openClient({ at: home, signedIn: true, prepare: backend => backend.slowAll(400) })
    await client.see('猜你喜欢')
    await client.page.waitForLoadState('networkidle')
    expect(await client.jumps()).toEqual([])
  })

  test('reloads its template after a session renewal, and keeps its list', async () => {
    const client = await openClient({
      at: home, signedIn: true,
      prepare: ({ on }) => on('postCo_Restrict').refuse({ code: 500, data: { errCode: 'CR100011', errMsg: '会话已过期' } }, 1),
    })
    await client.see('猜你喜欢')
    await expect.poll(() => client.backend.sent('getMpTemplate').length).toBe(4)
    await client.see('猜你喜欢')
  })

  test('shows a notice with the reason when the platform is closed', async () => {
    const client = await openClient({
      at: home, signedIn: true, prepare: ({ books }) => Object.assign(books.settings.config, { platform_status: 0, platform_close_tips: '' }),
    })
    await client.see('平台通知')
    await client.see('系统维护中...')
    expect(await client.page.getByRole('navigation').filter({ visible: true }).count()).toBe(0)
  })

  test('removes the notice of an earlier launch once the platform is known to be open', async () => {
    const client = await openClient({ at: home, signedIn: true })
    await client.see('猜你喜欢')
    await client.page.evaluate(() => localStorage.setItem('platformDefaultConfig', '{"platform_status":0,"platform_close_tips":"明天见"}'))
    const settings = holdBack(client, 'getCo_DefaultConfig')
    await client.page.reload()
    await settings.asked
    await client.see('明天见')
    await settings.arrive()
    await client.gone('明天见')
    await client.tap('我的')
    await client.arrive('/pages/mine/mine')
  })

  test.each([
    { mode: 1, count: 3, buttons: ['稍后补差', '去补差'] },
    { mode: 2, count: 3, buttons: ['去补差'] },
  ])('prompts for the surcharge on overweight parcels, mode $mode', async ({ mode, count, buttons }) => {
    const client = await openClient({
      at: home, signedIn: true,
      prepare: ({ on }) => on('postEx_checkOrder').body(JSON.stringify({ code: 200, data: { count, supplement_index_pop: mode } })),
    })
    await client.see(`您有${count}单快递超重需要补差，请尽快补差，以免影响快递进度！`)
    expect(await client.page.getByRole('button', { name: /补差/ }).allInnerTexts()).toEqual(buttons)
    await client.tap(buttons[0]!)
    await client.gone('快递超重补差提示')
    await client.arrive(mode === 1 ? home : '/express/overweight/index')
  })

  test('prompts to bind WeChat on each visit until it is bound', async () => {
    const client = await openClient({
      at: home, signedIn: true,
      prepare({ books }) {
        books.settings.restriction.force_wechat_auth = 2
        books.users[1]!.bind_wechat = ''
      },
    })
    await client.tap('稍后完善')
    await client.tap('我的')
    await client.see('我的订单')
    await client.tap('首页')
    await client.tap('去完善')
    await client.arrive('/pages/set/set')
  })

  test('leaves the withdrawal page its user when it asks for the same one', async () => {
    const client = await openClient({
      at: home, signedIn: true, prepare: ({ books }) => void (books.settings.restriction.force_wechat_auth = 2),
    })
    await client.page.waitForLoadState('networkidle')
    const { on } = client.backend
    const [restriction, user] = [on('postCo_Restrict').hold(), on('getUs_UserInfo').hold()]
    await client.leaveAndReturn()
    await restriction.taken
    await client.go('/pages/withdrawal/withdrawal?type=1')
    await user.taken
    restriction.release()
    await client.see('支付宝')
  })

  test.each([
    { bar: 'is not set', prepare: ({ books }) => delete books.templates.tabBar },
    { bar: 'fails to load', prepare: ({ on }) => on('getMpTabBar').lose(3) },
  ] satisfies { bar: string; prepare: ClientOptions['prepare'] }[])('shows the built-in tabs when the operator\'s tab bar $bar', async ({ prepare }) => {
    const client = await openClient({ at: home, signedIn: true, prepare })
    await client.tap('我的')
    await client.arrive('/pages/mine/mine')
    await client.see('我的订单')
    expect(await client.page.locator('nav').filter({ visible: true }).count()).toBe(1)
  })

  test('can be shown as a town whose buildings are links', async () => {
    const client = await openClient({
      at: home, signedIn: true, stored: { lat: 30.27, lng: 120.15, platformDefaultConfig: { platform_use_q: 1 } },
      prepare: ({ books }) => (books.settings.config.platform_use_q = 1),
    })
    await client.see('林小满商城')
    await client.see(/杭州市/)
    const house = (name: string) => client.page.getByRole('button', { name })
    await house('宠物服务').tap()
    expect(await client.toast()).toBe('未配置跳转链接')

    // Its wall lies below the transparent margin of its neighbour's picture.
    const { x, y, width, height } = (await house('社区餐饮').boundingBox())!
    const hit = () => client.page.evaluate(
      at => document.elementFromPoint(...at)!.closest('button')?.getAttribute('aria-label'), [x + width * 0.6, y + height * 0.6] as const)
    await expect.poll(hit).toBe('社区餐饮')
    await house('快递驿站').tap()
    await client.arrive('/express/index/index')
  })
})

describe('the operator\'s tab bar', () => {
  test('highlights the last tab that links to the current page, and the other tabs navigate', async () => {
    const client = await openClient({ at: home, signedIn: true })
    const current = () => client.page.locator('nav [aria-current]').filter({ visible: true }).innerText()
    await client.see('猜你喜欢')
    expect(await current()).toBe('首页')
    await client.tap('福利')
    await client.arrive(/custom/)
    await client.see('超值精选')
    expect(await current()).toBe('福利')
    await client.tap('我的')
    await client.arrive('/pages/mine/mine')
    expect(await current()).toBe('我的')
  })
})

describe('mine', () => {
  test.each([true, false])('has a back button if the operator\'s tab bar doesn\'t lead there, with a header or without: %s', async headed => {
    const client = await openClient({
      at: '/pages/about/about', signedIn: true,
      prepare({ books: { templates } }) {
        const { content } = templates.tabBar!.global as { content: { content_arr: { btn_text: string }[] } }
        content.content_arr = content.content_arr.filter(({ btn_text }) => btn_text !== '我的')
        if (!headed) templates['17'] = template(title('第一'))
      },
    })
    await client.go('/pages/mine/mine')
    await client.see(headed ? '我的服务' : '第一')
    await client.page.getByRole('button', { name: '返回' }).filter({ visible: true }).tap()
    await client.arrive(home)
  })

  test('shows changed details, even if the user number has become a text', async () => {
    const client = await openClient({
      at: '/pages/about/about', signedIn: true,
      prepare: ({ books }) => (books.users[1]!.nickname = '林大满'), stored: { userInfo: { no: 100002, nickname: '林小满' } },
    })
    await client.go('/pages/mine/mine')
    await client.see('林大满')
  })

  test('a late user info response does not undo a logout', async () => {
    const client = await openClient({ at: '/pages/about/about', signedIn: true })
    const late = holdBack(client, 'getUs_UserInfo')
    await client.go('/pages/mine/mine')
    await late.asked
    await client.page.evaluate(() => ['userInfo', 'uSid'].forEach(key => localStorage.removeItem(key)))
    await late.arrive()
    expect(await client.page.evaluate(() => localStorage.getItem('userInfo'))).toBe(null)
  })
})

describe('a custom page', () => {
  test('without an id shows an error and requests no template', async () => {
    const client = await openClient({ at: '/pages/custom/custom', signedIn: true })
    expect(await client.toast()).toBe('templateId参数错误')
    expect(client.backend.sent('getMpTemplate')).toHaveLength(0)
  })

  test('counts a browse task down and reports it, also after the page is left', async () => {
    const client = await openClient({ at: '/pages/about/about', signedIn: true, stored: { countdown: 50 } })
    await client.takeClock()
    await client.go('/pages/custom/custom?params={"template_id":2}')
    await client.see(/^\d\dS$/)
    await client.tap('首页')
    await client.page.clock.runFor(50_000)
    await expect.poll(() => client.backend.sent('postUs_signBrowsingPage').length).toBe(1)
    expect(await client.page.evaluate(() => localStorage.getItem('countdown'))).toBe(null)
  })
})
