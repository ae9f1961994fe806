/*
 * Follows a user from the launch to the home page and through the ways to log in. The launch tests
 * prepare the backend's settings or the phone's answers and check which prompts stand between the
 * start and the home page. The login tests go through password, SMS code, WeChat and Apple,
 * including refusals, inviters and the return to the page that asked for the login. Several of
 * them start watch before typing and search what it has collected at the end, so that passwords,
 * codes and tokens can't turn up in logs, addresses or storage.
 */
import { describe, expect, test } from 'vitest'
import type { Steering } from '../backend/server/steering'
import { guideSlides, newVersion } from '../backend/seed/start'
import { testUser } from '../backend/seed/users'
import { openClient, type Client, type ClientOptions } from './client'

const home = '/pages/index/index'
/**
 * Reads a stored value as JSON. A missing key gives null, the same as a stored null.
 */
const kept = (client: Client, key: string) =>
  client.page.evaluate(name => JSON.parse(localStorage.getItem(name) ?? 'null') as unknown, key)

describe('from the launch to the home page', () => {
  test('a fresh Android install goes straight there, an iPhone only after consent', async () => {
    const android = await openClient()
    await android.arrive(home)

    const iPhone = await openClient({ phone: 'ios' })
    await iPhone.see('服务协议')
    await iPhone.tap('《隐私协议》')
    await iPhone.arrive('/pages/about/agreement?agreement=privacy')
    await iPhone.back()
    await iPhone.tap('暂不使用')
    expect(await iPhone.toast()).toContain('同意协议后才能继续使用')
    await iPhone.tap('同意')
    await iPhone.arrive(home)
    expect(await kept(iPhone, 'has_read_privacy')).toBe(true)
  })

  // The 401 opens the login page over the launch page, whose consent prompt is still waiting
  // below. The consent is sent as an event because a real tap would land on the page on top.
  test('a launch covered by the login page after a 401 continues once that page is closed', async () => {
    const client = await openClient({
      phone: 'ios', signedIn: true, prepare: ({ on }) => on('postPlatformGetVersion').refuse({ code: 401, msg: '' }, 1),
    })
    await client.arrive('/pages/login/login')
    // The consent prompt lets this test decide when the covered page finishes.
    await client.page.locator('.overlay-card').getByText('同意', { exact: true }).dispatchEvent('click')
    await client.back()
    await client.arrive(home)
  })

  test('the guide slides are shown to a new user, and count as seen only after the last one', async () => {
    const client = await openClient({ prepare: ({ books }) => (books.settings.config.guide_page = guideSlides) })
    for (const slide of ['1/3', '2/3', '3/3']) {
      // Read before each slide is tapped, so leaving after the second one would still count as not
      // seen.
      expect(await kept(client, 'guideFlag')).toBe(null)
      await client.page.getByAltText(slide).tap()
    }
    await client.arrive(home)
    expect(await kept(client, 'guideFlag')).toBe(1)
  })

  test('an optional update can be declined, and a mandatory one is offered again when its download fails', async () => {
    // Starts from an update that can be declined. The changes are spread last and so can make it
    // mandatory.
    const offer = (changes: object): ClientOptions['prepare'] =>
      ({ books }) => (books.settings.version = { ...newVersion, ...changes })
    const free = await openClient({ prepare: offer({}) })
    await free.tap('残忍拒绝')
    await free.arrive(home)

    const forced = await openClient({
      prepare: offer({ is_update: 1, download_address: 'http://updates.example/veloria.apk' }),
      answers: { 'downloads.install': false },
    })
    // Three attempts in turn: no result at all, an answer with 404, and a finished file. The first
    // two must report a failure and leave the button usable for the next.
    const downloads = [null, { statusCode: 404, path: '' }, { statusCode: 200, path: 'veloria.apk' }]
    await forced.see('立即升级')
    expect(await forced.find('残忍拒绝').count()).toBe(0)
    for (const download of downloads) {
      // Set anew before each tap, so every attempt gets its own outcome from the same phone.
      await forced.page.evaluate(answer => (window.phone.answers['downloads.download'] = answer), download)
      await forced.tap('立即升级')
      if (download?.statusCode !== 200) expect(await forced.toast()).toBe('下载失败')
    }
    // The operator's address begins with http, but the download is asked for with https.
    expect((await forced.calls('downloads'))[0]!.args[0]).toBe('https://updates.example/veloria.apk')
    await expect.poll(async () => (await forced.calls('downloads')).at(-1)).toMatchObject({ method: 'install', args: ['veloria.apk'] })
    // The phone answers the installation with false, so a mandatory update must still be on offer.
    await forced.see('立即升级')
  })

  test('a splash advert ends after its countdown, or opens its link on top of the home page', async () => {
    // The stored guideFlag keeps the guide slides out of the way, so the advert is what stands
    // before the home page.
    const screen = (changes: object): ClientOptions => ({
      stored: { guideFlag: 1 },
      prepare({ books }) {
        const { screen } = books.settings.config.adv
        screen.status = 1
        Object.assign(screen.manual, { ...changes })
      },
    })
    const patient = await openClient(screen({ skip_time: 1 }))
    await patient.arrive(home)

    // With 60 seconds on the countdown, it is the tap that ends the advert. The home page comes
    // first, and the link opens on top of it.
    const curious = await openClient(screen({ skip_time: 60, skip_url: [{ type: 0, url: '/pages/about/about' }] }))
    await curious.page.getByAltText('广告').tap()
    await curious.arrive(home)
    await curious.arrive('/pages/about/about')
  })

  test('the home page opens even when the backend is down', async () => {
    const client = await openClient({ prepare: ({ on }) => {
      on('postPlatformGetVersion').lose()
      on('getCo_DefaultConfig').lose()
    } })
    await client.arrive(home)
  })
})

describe('logging in', () => {
  /** Collects everything, except request bodies, that could leak a secret: console output, URLs and storage. */
  function watch(client: Client) {
    const seen: string[] = []
    client.page.on('console', message => seen.push(message.text()))
    client.page.on('request', request => seen.push(request.url()))
    client.page.on('framenavigated', frame => seen.push(frame.url()))
    return async () => [...seen, await client.page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]))].join('\n')
  }

  // Login pages lie on top of each other and share placeholders, so the last visible field is the
  // one in use.
  const fill = (client: Client, placeholder: string, text: string) =>
    client.page.getByPlaceholder(placeholder).filter({ visible: true }).last().fill(text)

  const consent = (client: Client) => client.page.getByRole('checkbox').filter({ visible: true }).tap()

  /** Taps a button and waits for the expected message. */
  async function told(client: Client, button: string, message: string) {
    await client.tap(button)
    await client.see(message)
  }

  test('a password login returns to the page that required it, with its query', async () => {
    // The quotes, the space and the & would cut or change the query if it weren't encoded on its
    // way through the login.
    const at = '/pages/order/list?params={"name":"红 & 白"}&status=1'
    // The user counts as signed in, but one refused request ends that and leads to the login page
    // with this address to return to.
    const client = await openClient({ at, signedIn: true, prepare: ({ on }) => on('getCo_DefaultConfig').refuse({ code: 401 }, 1) })
    const seen = watch(client)
    await client.tap('手机号登录')
    await client.tap('使用密码登录')
    // Seven digits are too few. The checks follow in a fixed order: the number, then the consent,
    // and last the password, which the backend judges.
    await fill(client, '请输入手机号', '1380000')
    await fill(client, '请输入登录密码', 'wrong-secret')
    await told(client, '立即登录', '请输入正确的手机号')
    await fill(client, '请输入手机号', testUser.mobile)
    await told(client, '立即登录', '请阅读并勾选协议')
    await consent(client)
    await told(client, '立即登录', '手机号或密码错误')
    await fill(client, '请输入登录密码', testUser.password)
    await client.tap('立即登录')
    await client.arrive(at)
    expect(await kept(client, 'userInfo')).toMatchObject({ no: testUser.no })
    // The address is used up by the return. If it stayed, a later login would lead here again.
    await expect.poll(() => kept(client, 'loginRedirect')).toBe(null)
    expect(await seen()).not.toMatch(/wrong-secret|veloria2/)
  })

  test('declining a login leaves the page that requires it, and the next tap prompts again', async () => {
    const client = await openClient({ at: '/pages/about/about' })
    const demand = () => client.go('/pages/fund/balance')
    // The second round shows that declining leaves nothing behind which would keep the prompt from
    // coming back.
    for (let times = 0; times < 2; times++) {
      await client.tap('关于我们')
      await demand()
      await client.arrive('/pages/login/login')
      await client.back()
      await client.arrive('/pages/about/about')
      expect(await kept(client, 'loginRedirect')).toBe(null)
    }
  })

  // The number is how many requests must have been made by the time the retry is offered: one for
  // a lost answer, and two where the login has begun again by itself.
  test.each([
    ['are lost', 1, (each: Steering) => each.lose(1)],
    // The login begins again once by itself, with a new session.
    ['are refused for want of a session, twice', 2, (each: Steering) => each.refuse({ code: 401 }, 2)],
  ])('offers a retry when the allowed login methods %s', async (_, requests, fail) => {
    const client = await openClient({ at: '/pages/login/login', prepare: ({ on }) => fail(on('postCo_Restrict')) })
    await client.see('重试')
    expect(client.backend.sent('postCo_Restrict')).toHaveLength(requests)
    await client.tap('重试')
    await client.see('手机号登录')
  })

  test('a foreign number logs in after a wrong and an expired SMS code, and the new user enters an inviter', async () => {
    const client = await openClient({ at: '/pages/login/mobile' })
    const seen = watch(client)
    const mobile = '13987650001'
    await client.tap('+86')
    await client.tap(/^美国/)
    await client.arrive('/pages/login/mobile')
    await client.see('+1')
    await fill(client, '请输入手机号', mobile)
    await consent(client)
    await told(client, '获取验证码', '验证码已发送')
    // The +1 chosen from the list is sent as the number 1, apart from the mobile number.
    expect(client.backend.sent('postSmsCode')[0]!.params).toEqual({ areaCode: 1, type: 'login', mobile })
    await client.see(/^\d\dS后重新获取$/)

    await fill(client, '请输入验证码', '654321')
    await told(client, '立即登录', '验证码错误')
    const [code] = client.backend.books.smsCodes.values()
    // Takes 600,000 ms, ten minutes, off the end of its validity, which makes the right code an
    // expired one. The same amount is added again below, so the code then works without a new
    // message.
    code!.until -= 600_000
    await fill(client, '请输入验证码', code!.code)
    await told(client, '立即登录', '验证码已过期，请重新获取')
    code!.until += 600_000
    await client.tap('立即登录')

    await client.arrive('/pages/login/bindInvite')
    await fill(client, '请输入邀请码', 'NOBODY')
    await told(client, '一键绑定', '邀请码不存在')
    // The new user isn't stored as signed in until the step with the inviter is over.
    expect(await kept(client, 'userInfo')).toBe(null)
    await fill(client, '请输入邀请码', client.backend.books.users[1]!.code)
    // Holds the lookup so that the field can be changed while it is under way.
    const inviter = client.backend.on('postLo_CodeInfo').hold()
    await client.tap('一键绑定')
    await inviter.taken
    await fill(client, '请输入邀请码', 'ANOTHER')
    inviter.release()
    // The name belongs to the code that was sent, not to the text that is in the field now.
    await client.see('林小满')
    await client.tap('立即登录')
    await client.arrive(home)
    expect(await kept(client, 'userInfo')).toMatchObject({ mobile })
    // The inviter is the one whose name was shown and confirmed, although the field said ANOTHER
    // by then.
    expect(client.backend.books.users.at(-1)!.inviter).toBe(testUser.no)
    expect(await seen()).not.toContain(code!.code)
  })

  test('an unknown WeChat account is bound to a phone number, and logs in directly from then on', async () => {
    // The first authorisation ends with -2, for which no message is expected here. The -1 set
    // afterwards must be reported as a failure.
    const client = await openClient({ at: '/pages/login/login', answers: { 'signIn.weChat': { errCode: -2 } } })
    const seen = watch(client)
    const weChat = '微信授权登录'
    await told(client, weChat, '请先同意用户协议和隐私政策')
    await consent(client)
    await client.tap(weChat)
    await client.page.evaluate(() => (window.phone.answers['signIn.weChat'] = { errCode: -1 }))
    await told(client, weChat, '微信授权失败')
    await client.page.evaluate(() => (window.phone.answers['signIn.weChat'] = { code: 'secret-we-chat' }))
    await client.tap(weChat)

    await client.arrive('/pages/login/bindTel')
    await fill(client, '请输入手机号', '13987650001')
    await client.tap('获取验证码')
    await fill(client, '请输入验证码', '123456')
    await client.tap('立即登录')
    await client.arrive('/pages/login/bindInvite')
    await client.tap('跳过')
    await client.arrive(home)

    // Signs out by removing the user and opens the login page again, while the backend keeps the
    // binding made above.
    await client.page.evaluate(() => {
      localStorage.removeItem('userInfo')
      location.hash = '/pages/login/login'
    })
    await consent(client)
    await client.tap(weChat)
    // The same WeChat answer now leads straight home, past the pages for the number and the
    // inviter.
    await client.arrive(home)
    expect(await kept(client, 'userInfo')).toMatchObject({ mobile: '13987650001' })
    expect(await seen()).not.toMatch(/secret-we-chat/)
  })

  test('Apple sign-in is offered only on iPhones, and an inviter is required if the operator says so', async () => {
    const identity = { fullName: { familyName: '林', givenName: '小满' }, identityToken: 'secret-identity' }
    const client = await openClient({
      at: '/pages/login/login', phone: 'ios', answers: { 'signIn.apple': null },
      prepare({ books }) {
        // Makes the inviter mandatory. The Apple identity is tied to the test user, who is left
        // without an inviter so that the login has to ask for one.
        books.settings.restriction.invite_control = 1
        books.accounts.set('apple secret-identity', testUser.no)
        books.users[1]!.inviter = undefined
      },
    })
    const seen = watch(client)
    await consent(client)
    await told(client, 'Apple授权登录', '授权失败或取消登录')
    // The phone had no identity to give at first, which counts as a cancelled login. The same
    // button works once there is one.
    await client.page.evaluate(answer => (window.phone.answers['signIn.apple'] = answer), identity)
    await client.tap('Apple授权登录')
    await client.arrive('/pages/login/bindInvite')
    expect(await client.find('跳过').count()).toBe(0)
    await fill(client, '请输入邀请码', client.backend.books.users[0]!.code)
    await client.tap('一键绑定')
    await client.tap('立即登录')
    await client.arrive(home)
    expect(await seen()).not.toContain('secret-identity')

    const android = await openClient({ at: '/pages/login/login' })
    // Waits for a login method that Android does have. Without this the count below could be 0
    // just because the buttons weren't there yet.
    await android.see('微信授权登录')
    expect(await android.find('Apple授权登录').count()).toBe(0)
  })

  test('a forgotten password can be reset, but only for a registered number', async () => {
    const client = await openClient({ at: '/pages/login/mobile' })
    const seen = watch(client)
    await client.tap('使用密码登录')
    await client.tap('设置/忘记密码')
    await client.arrive('/pages/login/forget')
    await fill(client, '请输入手机号', '13987650001')
    await told(client, '获取验证码', '该手机号未注册')
    await fill(client, '请输入手机号', testUser.mobile)
    await told(client, '获取验证码', '验证码已发送')
    await fill(client, '请输入验证码', '123456')
    // Five characters, one fewer than the minimum of 6, so the form itself refuses before the
    // longer one is sent.
    await fill(client, '请输入6-18位登录密码', 'short')
    await told(client, '确定', '密码长度为6-18位')
    await fill(client, '请输入6-18位登录密码', 'fresh-secret')
    await client.tap('确定')
    await client.arrive('/pages/login/mobile')
    // Read from the backend's books, since returning to the login page alone wouldn't prove that
    // the password was changed.
    expect(client.backend.books.users[1]!.password).toBe('fresh-secret')
    expect(await seen()).not.toContain('fresh-secret')
  })
})

test('the country list\'s index scrolls a letter\'s group to just below the title bar', async () => {
  const client = await openClient({ at: '/hetero/country/country' })
  await client.page.locator('[data-key=M]').tap()
  const bar = (await client.page.getByRole('banner').boundingBox())!
  const group = client.page.locator('section', { hasText: '缅甸' }).last()
  // The group's top edge must meet the lower edge of the bar to within one pixel. It is polled
  // because the scrolling may still be going on.
  await expect.poll(async () => Math.abs((await group.boundingBox())!.y - bar.height)).toBeLessThan(1)
})
