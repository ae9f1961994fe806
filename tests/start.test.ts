/*
 * Tests how the client starts and how it copes with trouble: no network or session, spoiled
 * answers, required logins, hasty taps and addresses that claim something untrue. Faults are set
 * on the backend, mostly in prepare, so that they are in place before the first request. The
 * outcome is then read from the address, the stored values, the toasts and the list of requests
 * sent. Many tests open somePage, which adds no requests of its own, so what is seen there comes
 * from the start itself.
 */
import { expect, test } from 'vitest'
import { testUser } from '../backend/seed/users'
import { openClient, type Client } from './client'
import { checkout, ordering } from './mall'
import { patience } from './patience'

/** A page that sends no requests. */
const somePage = '/hetero/country/country?from=start'

test('the first start fetches a session and then the settings, the second only the settings', async () => {
  const client = await openClient({ at: somePage })
  const { backend, page, stored } = client
  // Looks at getCo_ requests alone, in the order sent, so that others can't disturb the exact
  // lists below.
  const sent = () => backend.requests.map(request => request.key).filter(key => key.startsWith('getCo_'))

  // The settings are stored after their answer has come, so by then both requests are in the list.
  await expect.poll(() => stored('platformDefaultConfig')).toMatchObject({ platform_status: expect.anything() })
  expect(sent()).toEqual(['getCo_Sid', 'getCo_DefaultConfig'])
  expect(backend.books.sessions.has(await stored('uSid'))).toBe(true)
  const phone = await stored('dispose')
  expect(phone).toMatchObject({ osName: 'android', windowWidth: 375 })

  // Empties the list, so that what follows counts from the reload. Storage survives a reload,
  // which is why the session isn't fetched again and the phone data stays equal.
  backend.requests.length = 0
  await page.reload()
  await expect.poll(sent).toEqual(['getCo_DefaultConfig'])
  expect(await stored('dispose')).toEqual(phone)
  expect(await client.address()).toBe(somePage)
})

test('a first start without a network continues once it is back', async () => {
  const client = await openClient({ stored: { guideFlag: 1 }, prepare: ({ on }) => on('getCo_Sid').lose(2) })
  expect(await client.toast()).toBe('网络状态不好~')
  await client.arrive('/pages/index/index')
  await expect.poll(() => client.stored('platformDefaultConfig')).not.toBeNull()
  // The third attempt comes after two pauses of 3 s each.
  await expect.poll(() => client.backend.sent('getMpTemplate').length, { timeout: 2 * patience() }).toBeGreaterThan(0)
})

test('settings that only arrive at the second attempt reach an open page', async () => {
  // Just the first answer is lost. The tap below waits for its text, and the count of two shows
  // that it took a second request.
  const client = await openClient({ at: '/search/index/index', signedIn: true, prepare: ({ on }) => void on('getCo_DefaultConfig').lose(1) })
  await client.tap('淘宝')
  expect(client.backend.sent('getCo_DefaultConfig')).toHaveLength(2)
})

test('a first start without a session shows an error, and loads the home page once there is one', async () => {
  // Without a count, the loss lasts until normal() is called; the page must then recover by
  // itself, without a tap or reload.
  const client = await openClient({ at: '/pages/index/index', prepare: ({ on }) => on('getCo_Sid').lose() })
  await client.see('加载失败，请稍后重试')
  client.backend.on('getCo_Sid').normal()
  await client.see('猜你喜欢')
})

test('the home page reuses the data prefetched by the guide page, without layout shifts', async () => {
  const { backend, see, page, jumps } = await openClient({
    signedIn: true, stored: { guideFlag: 1 }, prepare: ({ slowAll }) => slowAll(200),
  })
  await see('猜你喜欢')
  // Counting before the network is quiet could miss a duplicate request that comes late.
  await page.waitForLoadState('networkidle')
  expect([backend.sent('getMpTabBar').length, backend.sent('getMpTemplate').length]).toEqual([1, 2])
  expect(await jumps()).toEqual([])
})

test('a link opened during the launch stays open, even if the launch ends while its page is loading', async () => {
  // Replaced in prepare by the function that lets the held answer go.
  let release = () => {}
  const { page, go, arrive } = await openClient({
    signedIn: true, stored: { guideFlag: 1 }, prepare: ({ on }) => void ({ release } = on('postPlatformGetVersion').hold()),
  })
  // Set once the script of somePage is requested. Being defined thus means that the page has begun
  // to load, and calling it lets the file through.
  let load: (() => void) | undefined
  await page.route(/country.*\.js$/, async route => {
    await new Promise<void>(resolve => (load = resolve))
    await route.continue()
  })
  // The order makes the case: the page starts loading, the launch gets its answer and ends, and
  // then the page's file arrives. Letting the file through earlier would open the page before the
  // launch has ended.
  await go(somePage)
  await expect.poll(() => load).toBeDefined()
  // Must be set up before release(), because waitForResponse misses a response that came before
  // the call.
  const launched = page.waitForResponse(/get-version/)
  release()
  await (await launched).finished()
  await page.waitForTimeout(100) // The launch page takes the response in, and ends.
  load!()
  await page.getByLabel('返回').tap()
  await arrive('/pages/index/index')
})

test('a launch that lost the home page\'s file requests it again', async () => {
  const { page, toast, arrive, expectFault } = await openClient({ at: somePage, signedIn: true, stored: { guideFlag: 1 } })
  // The aborted file makes a dynamic import fail, so this error is part of the test and is
  // announced beforehand.
  expectFault(/dynamically imported module|^thrown: $/)
  let isLost = true
  await page.route(/\/home-[^/]*\.js$/, route => (isLost ? route.abort() : route.continue()))
  // Changes the address to the root without loading anything; the reload then goes through the
  // launch instead of somePage.
  await page.evaluate(() => history.replaceState(null, '', '/'))
  await page.reload()
  expect(await toast()).toBe('网络状态不好~')
  // The route reads this variable at each request, so the next attempt gets the file without a new
  // route.
  isLost = false
  await arrive('/pages/index/index')
})

test('a toast closes on the next touch, and a dialog stays with its page while that is covered', async () => {
  const client = await openClient({ at: '/pages/developers/developers?section=Notices', signedIn: true })
  await client.tap('轻提示')
  const message = client.page.locator('.toast')
  await message.waitFor()
  await client.page.touchscreen.tap(180, 780)
  await message.waitFor({ state: 'detached' })

  await client.tap('提问')
  const question = client.page.getByRole('alertdialog')
  await question.waitFor()
  // The dialog must be hidden, not closed, while another page covers its own: after going back it
  // has to show again without a new tap on 提问.
  await client.go(somePage)
  await client.arrive(somePage)
  await question.waitFor({ state: 'hidden' })
  await client.back()
  await question.waitFor()
  await client.tap('再想想')
  await question.waitFor({ state: 'detached' })
})

test.each([
  '/pages/mine/mine', '/pages/mine/sign', '/pages/mine/share', '/hetero/message/message', '/hetero/message/list', '/pages/about/about',
  '/activity/details/detailsTwo?goodsId=1&pid=320001', '/integral/goods/goods?goodsId=20001', '/o2o/shop/index?id=8', '/merchant/turn/index',
])('slow responses cause no layout shifts: %s', async at => {
  // For 700 ms the page stands without its data, so content that comes in without reserved space
  // would push the rest and be counted as a jump.
  const client = await openClient({ at, signedIn: true, prepare: backend => backend.slowAll(700) })
  await client.page.waitForLoadState('networkidle')
  expect(await client.jumps()).toEqual([])
})

/**
 * Expects the login page to be open, and changes from there to the password form. It returns right
 * after the last tap, so the caller has to wait for the page that follows.
 */
async function logIn(client: Client) {
  await client.tap('手机号登录')
  await client.arrive(/^\/pages\/login\/mobile/)
  await client.tap('使用密码登录')
  await client.page.getByPlaceholder('请输入手机号').fill(testUser.mobile)
  await client.page.getByPlaceholder('请输入登录密码').fill(testUser.password)
  await client.page.getByRole('checkbox').filter({ visible: true }).tap()
  await client.tap('立即登录')
}

test.each([
  ['query included', '/pages/order/list?params={"name":"红 & 白","rate":"5%"}&status=1', '我的订单'],
  ['keeping the checkout lines', checkout, '手工釉面陶瓷马克杯'],
])('a required login leads to the login page and back, %s', async (_, at, shown) => {
  // The settings request at the start is refused once with 401, which calls for a login; later
  // ones are answered normally. The stored checkout lines have to outlast the login for the second
  // row to show its goods.
  const client = await openClient({
    at, signedIn: true, stored: ordering([1101, 1]), prepare: backend => backend.on('getCo_DefaultConfig').refuse({ code: 401 }, 1),
  })
  await client.arrive('/pages/login/login')
  // Compared as a whole string: the first address has & and % inside its JSON, and a partly
  // decoded or shortened copy would lead back to a different page.
  expect(await client.stored('loginRedirect')).toBe(at)
  expect(await client.stored('userInfo')).toBeNull()

  await logIn(client)
  await client.arrive(at)
  await client.see(shown)
  // The stored session must be one that the backend has tied to this user, not merely a new one.
  expect(client.backend.books.sessions.get(await client.stored('uSid'))?.user).toBe(testUser.no)
})

test('a required login leads back to a page that shows what the client has passed to it', async () => {
  const client = await openClient({ at: '/map/circle/details?id=6303', signedIn: true })
  await client.tap('回复')
  await client.see('楼主')
  // Refuses the reply, not the start, so the login interrupts a page that already shows 楼主. The
  // same text must be there again afterwards.
  client.backend.on('postMa_ReplayAdd').refuse({ code: 401 }, 1)
  await client.page.getByPlaceholder(/^评论/).filter({ visible: true }).last().fill('同感')
  await client.page.keyboard.press('Enter')
  await client.arrive('/pages/login/login')
  await logIn(client)
  await client.see('楼主')
})

test.each([
  ['a response that is not JSON', '接口出现异常', 'body'],
  ['a lost response', '网络状态不好~', 'lose'],
] as const)('%s shows an error and leaves the page usable', async (_, text, fault) => {
  const client = await openClient({
    at: somePage,
    signedIn: true,
    // Neither fault has a count, so repeated attempts fail too and the page has to work without
    // the settings.
    prepare: ({ on }) => fault === 'body' ? on('getCo_DefaultConfig').body('<html>502</html>') : on('getCo_DefaultConfig').lose(),
  })
  expect(await client.toast()).toBe(text)
  await client.page.getByLabel('返回').tap()
  await client.arrive('/pages/index/index')
})

test('the second tap of a double tap does not confirm the dialog that the first opened', async () => {
  const client = await openClient({ at: '/pages/set/set', signedIn: true })
  // Stretches the opening animation to 100 s, so that the next touch is sure to fall within it.
  await client.page.addStyleTag({ content: '[role=alertdialog] { animation-duration: 100s !important }' })
  await client.tap('退出账号')
  const question = client.page.getByRole('alertdialog')
  // The touch goes to the button's coordinates, because a locator's tap would first wait for the
  // element to stop moving. If this touch confirmed the dialog, the steps below would no longer
  // find it.
  const { x, y, width, height } = (await question.locator('[type=submit]').boundingBox())!
  await client.page.touchscreen.tap(x + width / 2, y + height / 2)
  // Ends the animation at once instead of waiting 100 s; from here on the same button must work.
  await question.evaluate(box => box.getAnimations().forEach(each => each.finish()))
  await question.locator('[type=submit]').tap()
  await question.waitFor({ state: 'detached' })
})

test('going offline shows a notice, which disappears on reconnect', async () => {
  const client = await openClient({ at: somePage, signedIn: true })
  await client.page.getByLabel('返回').waitFor()
  await client.setNetwork({ offline: true })
  expect(await client.toast()).toBe('网络已断开')
  await client.setNetwork({})
  await client.gone('网络已断开')
})

test('a double tap on the back arrow goes back one page, and the next tap one more', async () => {
  const client = await openClient({ at: somePage })
  // A locator is resolved anew at each use, so this stands for the arrow of whichever page is
  // visible last at that time.
  const arrow = client.page.getByLabel('返回').filter({ visible: true }).last()
  for (const number of [2, 3]) {
    await client.go(`${somePage}&number=${number}`)
    await client.arrive(`${somePage}&number=${number}`)
  }
  // Both clicks run in a single call within the page. From number 3 they must lead to 2; two steps
  // back would end at somePage.
  await arrow.evaluate((button: HTMLElement) => [button.click(), button.click()])
  await client.arrive(`${somePage}&number=2`)
  await arrow.tap()
  await client.arrive(somePage)
})

test.each([
  ['/pages/order/orderResult?type=1&amount=888.00', '支付结果请以订单为准', /支付成功|888/],
  ['/o2o/onpay/paySuccess?amount=888.00', '支付结果请以订单为准', /支付成功|888/],
  ['/o2o/onpay/buy?params={"pay_price":"888.00","pay_type":1}', '支付结果请以订单为准', /支付成功|888/],
  ['/pages/webview/illegal?name=请拨打10086退款', /^系统检测到您非法请求/, /退款/],
  ['/sansan/exchange/vintegral?vj=888', '--', /888/],
])('a link from outside can\'t make the client claim anything: %s', async (at, shown, claim) => {
  const client = await openClient({ at, signedIn: true })
  // Counts the texts that the address tries to put on the page, such as a paid amount of 888. The
  // neutral text is awaited first, since a count of 0 on an empty page would prove nothing.
  const claims = () => client.page.getByText(claim).count()
  await client.see(shown)
  expect(await claims()).toBe(0)
  // Repeated after a reload, because the page then starts from the address alone, without what the
  // running client held.
  await client.page.reload()
  await client.see(shown)
  expect(await claims()).toBe(0)
})
