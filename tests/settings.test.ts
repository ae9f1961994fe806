/*
 * Goes through the settings and the pages around them, and compares three places after each
 * action: what the screen shows, what the backend's books hold and what `localStorage` keeps.
 * `submit` drives the forms from lists of entries and expected toasts, and `kept` reads the
 * phone's storage. The groups on the avatar, the end of a session and web pages simulate the
 * outside world, with touches, pictures, lost or outstanding requests and a page that goes into
 * the background. Most data is set up through `prepare`, which belongs to opening the client, so
 * that the first page already sees it.
 */
import { describe, expect, test } from 'vitest'
import { testUser } from '../backend/seed/users'
import { openClient, type Client } from './client'
import { checkout, ordering } from './mall'

const settings = '/pages/set/set'
const home = '/pages/index/index'

/**
 * Expects JSON in every entry and throws on anything else. A test that writes to the storage
 * directly has to write JSON text too.
 */
const kept = (client: Client) => client.page.evaluate(() =>
  Object.fromEntries(Object.entries(localStorage).map(([key, text]) => [key, JSON.parse(text as string)])))

const fill = (client: Client, placeholder: string, text: string) =>
  client.page.getByPlaceholder(placeholder).filter({ visible: true }).fill(text)

/** For each step: fills in the fields, taps the button and checks the toast. */
async function submit(client: Client, button: string, steps: [entries: Record<string, string>, answer: string][]) {
  for (const [entries, answer] of steps) {
    // Fields not named in a step keep what an earlier step entered, so a step lists just what
    // changes.
    for (const [placeholder, text] of Object.entries(entries)) await fill(client, placeholder, text)
    await client.tap(button)
    // The toast appears some time after the tap, hence the polling. A string given to `toMatch`
    // may be any part of the toast.
    await expect.poll(client.toast).toMatch(answer)
  }
}

/** The value shown in a settings row. */
const row = (client: Client, title: string) =>
  client.page.locator('.van-cell').filter({ visible: true, hasText: title }).innerText().then(text => text.split(/\s+/).at(-1))

test('profile fields are validated like the backend does, saved and shown updated', async () => {
  const client = await openClient({ at: settings, signedIn: true })
  // The columns are the row, its placeholder, the refused inputs, their common message and one
  // accepted input. The accepted name has 30 characters, and the refused nickname 32.
  const cases: [row: string, placeholder: string, refused: string[], refusal: string, accepted: string][] = [
    ['真实姓名', '请输入您的真实姓名', ['', '林小满2', '林 小满', '林·小满'], '请确认真实姓名是否符合规范', '林'.repeat(30)],
    ['用户昵称', '请输入您的昵称', ['', 'x'.repeat(32)], '请确认昵称格式是否正确', '满'],
    ['微信号', '请输入微信号', [''], '请确认微信号格式是否正确', '小满 @ 杭州'],
  ]
  for (const [title, placeholder, refused, refusal, accepted] of cases) {
    await client.tap(title)
    await submit(client, '确认修改', refused.map(text => [{ [placeholder]: text }, refusal]))
    await submit(client, '确认修改', [[{ [placeholder]: accepted }, '修改成功']])
    await client.arrive(settings)
    await client.see(accepted)
  }
  for (const key of ['postUs_changeRealname', 'postUs_changeNickname', 'postUs_changeWechat'] as const) {
    // One request per field, although several inputs were submitted: the refused ones were stopped
    // on the phone.
    expect(client.backend.sent(key)).toHaveLength(1)
  }
  const { realname, nickname, wechat } = client.backend.books.users[1]!
  expect([realname, nickname, wechat]).toEqual(['林'.repeat(30), '满', '小满 @ 杭州'])
  // The copy of the user on the phone has to follow too, without a new login.
  expect((await kept(client)).userInfo).toMatchObject({ realname, nickname, wechat, no: testUser.no })
})

test('passwords and bindings need an SMS code, and are neither stored nor logged on the phone', async () => {
  const client = await openClient({ at: settings, signedIn: true, answers: { 'signIn.weChat': { code: 'new-wechat' } }, prepare: ({ books }) => {
    Object.assign(books.users[1]!, { trading_password: '', bind_wechat: '', bind_alipay: '' })
  } })
  // Collects console output from here on, to be searched for secrets at the end.
  const printed: string[] = []
  client.page.on('console', message => printed.push(message.text()))
  const user = client.backend.books.users[1]!
  await client.see('未绑定')
  await expect.poll(() => Promise.all(['支付宝账户', '交易密码', '登录密码'].map(label => row(client, label))))
    .toEqual(['未设置', '未设置', '修改'])

  await client.tap('交易密码')
  // The steps fail one check after another: no code, then five digits, then six characters with a
  // letter among them. 135790 passes these checks and gets as far as the wrong code.
  await submit(client, '确认修改', [
    [{}, '请填写短信验证码'],
    [{ 请输入验证码: '000000', 请输入交易密码: '13579' }, '请输入6位交易密码'],
    [{ 请输入交易密码: '13579x' }, '交易密码密码只能是纯数字'],
    [{ 请输入交易密码: '135790' }, '验证码错误'],
  ])
  await client.tap('获取验证码')
  // `parseInt` stops at the first character that is not a digit, so a text like 59S后重新获取 yields
  // 59. Two readings prove that the countdown is running.
  const left = async () => parseInt(await client.find(/^\d+S后重新获取$/).innerText())
  const first = await left()
  await expect.poll(left).toBeLessThan(first)
  // Just the code is entered, so this also shows that the password typed earlier is still in its
  // field.
  await submit(client, '确认修改', [[{ 请输入验证码: '123456' }, '交易密码设置成功']])
  expect(await client.address()).not.toContain('135790')
  await client.arrive(settings)

  await client.tap('登录密码')
  await client.tap('获取验证码')
  await client.see(/^\d+S后重新获取$/)
  await submit(client, '确认修改', [
    [{ 请输入验证码: '123456', 请输入登录密码: 'short' }, '登录密码长度格式不正确'],
    [{ 请输入登录密码: 'Längst & sicher#18' }, '密码设置成功'],
  ])
  await client.arrive(settings)
  // The password contains spaces, an umlaut, `&` and `#`, which would be cut or changed if sent
  // without proper encoding. The books must hold it character for character.
  expect([user.trading_password, user.password]).toEqual(['135790', 'Längst & sicher#18'])

  await client.tap('支付宝账户')
  await client.tap('获取验证码')
  await client.see(/^\d+S后重新获取$/)
  await submit(client, '确认绑定', [
    [{ 请输入验证码: '123456' }, '请填写真实姓名'],
    [{ 请输入真实姓名: '林小满' }, '请填写支付宝号'],
    [{ 请输入支付宝号: 'xiaoman@pay.cn' }, '绑定成功'],
  ])
  await client.arrive(settings)
  // What the phone keeps of the binding is the real name entered, not the account.
  expect((await kept(client)).userInfo.bind_alipay).toBe('林小满')

  await client.tap('微信账户')
  await client.see('已绑定')
  // The second tap on a bound account must not start another sign-in, so the count of calls stays
  // at 1.
  await client.tap('微信账户')
  expect(await client.calls('signIn')).toHaveLength(1)

  // The code is searched for with its quotation marks, so a longer run of digits that happens to
  // contain it, such as a time, does not match.
  const traces = JSON.stringify([await kept(client), printed])
  for (const secret of ['135790', 'Längst', '"123456"']) expect(traces).not.toContain(secret)
})

describe('the avatar', () => {
  /** Red on its left half, blue on its right. */
  function photo(width = 400, height = 200) {
    // Builds a bitmap by hand: 14 bytes of file header and 40 of image header, so the pixels begin
    // at byte 54, the value written at position 10.
    const head = Buffer.alloc(54)
    head.write('BM')
    head.writeUInt32LE(54, 10)
    head.writeUInt32LE(40, 14)
    head.writeInt32LE(width, 18)
    head.writeInt32LE(height, 22)
    // Writes two 16-bit fields at once. In little-endian order the low half gives 1 plane and the
    // high half 0x18, which is 24 bits per pixel.
    head.writeUInt32LE(0x18_0001, 26)
    // A pixel takes three bytes in the order blue, green, red, so `0000ff` is red. Half of 400
    // pixels fills 600 bytes. Lines must end on a multiple of four bytes; 1200 does, and any width
    // divisible by four will.
    const line = Buffer.concat([Buffer.alloc(width * 1.5, '0000ff', 'hex'), Buffer.alloc(width * 1.5, 'ff0000', 'hex')])
    return `data:image/bmp;base64,${Buffer.concat([head, ...Array<Buffer>(height).fill(line)]).toString('base64')}`
  }

  async function touch(client: Client, ...steps: [x: number, y: number][][]) {
    // Each step lists the fingers on the screen. The empty step added at the end lifts them, so
    // three points become one start, two moves and one end. A finger is identified by its position
    // in the list, which must stay the same between steps.
    for (const [index, points] of [...steps, []].entries()) {
      await client.devtools.send('Input.dispatchTouchEvent', {
        type: index === 0 ? 'touchStart' : points.length ? 'touchMove' : 'touchEnd',
        touchPoints: points.map(([x, y], id) => ({ x, y, id })),
      })
    }
  }

  test('is cropped to the frame after a drag and a pinch, and uploaded once', async () => {
    const client = await openClient({ at: settings, signedIn: true, answers: { 'album.choosePictures': [photo()] } })
    await client.tap('点击修改头像')
    await client.page.locator('canvas').waitFor()
    // Drags the picture 140 pixels to the left, which brings its blue half into the frame.
    await touch(client, [[180, 400]], [[120, 400]], [[40, 400]])
    // The fingers move from 30 to 70 pixels apart around the same centre, x = 185, which enlarges
    // the picture about 2.3 times.
    await touch(client, [[170, 400], [200, 400]], [[150, 400], [220, 400]])
    await client.tap('完成')
    await client.see('头像修改成功')
    await client.arrive(settings)

    const { avatar } = client.backend.books.users[1]!
    expect(client.backend.books.files.get(avatar)?.type).toBe('image/jpeg')
    expect(client.backend.sent('postMa_uploadFile')).toHaveLength(1)
    expect((await kept(client)).userInfo.avatar).toContain(avatar)
    const colours = await client.page.locator(`img[src$="${avatar}"]`).evaluate(async (image: HTMLImageElement) => {
      // Drawing before the picture is decoded could leave the canvas empty.
      await image.decode()
      const context = Object.assign(document.createElement('canvas'), { width: 200, height: 200 }).getContext('2d')!
      context.drawImage(image, 0, 0)
      // Reads the blue channel close to the left and right edges. Both must be strong; a crop that
      // still spanned the middle of the photo would be red at x = 3.
      return [image.naturalWidth, image.naturalHeight, ...[3, 197].map(x => context.getImageData(x, 100, 1, 1).data[2]! > 200)]
    })
    expect(colours).toEqual([200, 200, true, true])
  })

  test('is unchanged when nothing is chosen or the upload fails', async () => {
    const client = await openClient({
      at: settings, signedIn: true, answers: { 'album.choosePictures': [] }, prepare: ({ on }) => on('postMa_uploadFile').lose(),
    })
    const before = client.backend.books.users[1]!.avatar
    await client.tap('点击修改头像')
    await expect.poll(() => client.calls('album')).toHaveLength(1)
    // Choosing nothing must leave the settings as the one open page before the second attempt
    // starts.
    await expect.poll(() => client.page.locator('.page').count()).toBe(1)
    // Replaces the answer inside the running page, so the same client now gets a picture, whose
    // upload is lost.
    await client.page.evaluate(picture => (window.phone.answers['album.choosePictures'] = [picture]), photo())
    await client.tap('点击修改头像')
    await client.page.locator('canvas').waitFor()
    await client.tap('完成')
    await client.see('图片上传失败')
    await client.gone('正在上传')
    expect(client.backend.books.users[1]!.avatar).toBe(before)
  })
})

describe('the end of a session', () => {
  // Entries of every sort that a session leaves on the phone, written before the start so that the
  // tests can see which of them survive.
  const belongings = {
    wx_openId: 'o', loginRedirect: '/pages/cart/cart', tiktokTask: 1, tiktokInfo: { dy_uid: '6' }, lng: 120, lat: 30, regeocode: {}, checkAddress: { id: 1 }, setPush: true,
    orderArr: '[]', houseParam: {}, rechargeTel: '13900000012', sent: [{ user: testUser.no }], pointsGiven: {},
  }

  // The last column lists what remains. Logging out keeps the location and the chosen address,
  // while deleting the account removes those four entries as well.
  test.each([
    ['logging out', ['退出账号', '确定'], ['lng', 'lat', 'regeocode', 'checkAddress', 'setPush', 'sent', 'pointsGiven']],
    ['deleting the account', ['注销账户', '立即注销'], ['setPush', 'sent', 'pointsGiven']],
  ])('%s keeps only what belongs to the phone, or is about money', async (_, taps, left) => {
    const client = await openClient({ at: settings, signedIn: true, stored: belongings })
    const session = (await kept(client)).uSid
    for (const text of taps) await client.tap(text)
    await client.arrive(home)
    const now = await kept(client)
    // Looks just at the entries planted above and at `userInfo`, which signing in adds and which
    // must be gone. Other keys on the phone do not disturb the comparison.
    expect(Object.keys({ ...belongings, userInfo: 0 }).filter(key => key in now).sort()).toEqual([...left].sort())
    expect(now.uSid).not.toBe(session)
    // Holds whether the backend has dropped the old session or keeps it without a user.
    expect(client.backend.books.sessions.get(session)?.user).toBeUndefined()
  })

  test.each<[string, (client: Client) => Promise<unknown>]>([
    ['has logged out', async client => {
      await client.go(settings)
      await client.tap('退出账号')
      await client.tap('确定')
    }],
    ['was logged out by the backend', client => {
      // Here the phone does not know that its session is gone until the next page asks the
      // backend.
      client.backend.books.sessions.clear()
      return client.go('/pages/fund/balance')
    }],
  ])('the next user gets nothing of one who %s, not even a late response', async (_, leave) => {
    const client = await openClient({
      at: checkout, signedIn: true, stored: { ...ordering([1101, 1]), rechargeTel: '13900000012' },
      prepare({ books, on }) {
        // A copy of the first address under another name and owner. Seeing that name at the
        // checkout later proves that the list was loaded for the new user.
        books.addresses.push({ ...books.addresses[0]!, id: 9, user: books.users[2]!.no, name: '陈屿' })
        on('getAd_List').silent(1)
      },
    })
    const { mobile, password } = client.backend.books.users[2]!
    // The former user's request has to be on its way before they leave, or no late response could
    // occur.
    await expect.poll(() => client.backend.sent('getAd_List')).toHaveLength(1)
    await leave(client)
    await client.arrive(home)
    await client.go('/pages/login/login')
    await client.tap('手机号登录')
    await client.tap('使用密码登录')
    await fill(client, '请输入手机号', mobile)
    await fill(client, '请输入登录密码', password)
    await client.page.getByRole('checkbox').filter({ visible: true }).tap()
    await client.tap('立即登录')
    await client.arrive(home)

    // Puts the goods back for the new user, as they belonged to the former one. `localStorage`
    // holds strings, so the list is converted to JSON beforehand.
    await client.page.evaluate(lines => Object.assign(localStorage, lines), { orderArr: JSON.stringify(ordering([1101, 1]).orderArr) })
    await client.go(checkout)
    await client.see('陈屿')
    await client.go('/recharge/telephone/index')
    expect(await client.page.getByPlaceholder('请输入手机号').filter({ visible: true }).inputValue()).toBe('')
  })

  test('can be cancelled, and a guest cannot open the settings', async () => {
    const client = await openClient({ at: '/pages/about/about', signedIn: true })
    await client.go(settings)
    await client.tap('注销账户')
    await client.see('注销后，同一手机号可以重新注册')
    await client.tap('再想想')
    await client.tap('退出账号')
    // The back key closes the question and nothing else, so the settings remain open and the
    // account untouched.
    await client.back()
    await client.gone('您确定要退出当前账户吗')
    expect(await client.address()).toBe(settings)
    expect(client.backend.books.users[1]!.mobile).toBe(testUser.mobile)

    const nobody = await openClient({ at: settings })
    expect(await nobody.toast()).toBe('暂未登录')
    await nobody.arrive(home)
  })
})

test('feedback has a minimum length, and preferences are stored on the phone', async () => {
  const client = await openClient({ at: settings, signedIn: true })
  await client.tap('问题反馈')
  const field = '请输入您的宝贵意见,小程序使用体验、优化建议都可以告诉我们,最少10个字'
  // The text has nine characters, punctuation included, which the counter confirms. The
  // exclamation mark in the next attempt makes it ten, the minimum.
  await submit(client, '提交', [[{ [field]: '购物车很好用，谢谢' }, '最少输入10个字']])
  await client.see('9/300')
  await submit(client, '提交', [[{ [field]: '购物车很好用，谢谢！' }, '提交成功']])
  await client.arrive(settings)
  expect(client.backend.books.feedback).toEqual([{ no: testUser.no, content: '购物车很好用，谢谢！', images: '' }])

  await client.tap('个性化/消息')
  const switches = client.page.getByRole('switch')
  await switches.last().tap()
  await client.see('设置成功')
  // After a reload the switches can no longer come from the page's memory.
  await client.page.reload()
  await client.see('消息接收')
  expect(await switches.evaluateAll(all => all.map(each => each.ariaChecked))).toEqual(['false', 'true'])
})

describe('the operator\'s texts', () => {
  test('are linked from the about page, which also calls customer service', async () => {
    const client = await openClient({ at: '/pages/about/about', phone: 'ios', stored: { platformDefaultConfig: { platform_tel: '400-800-1234' } } })
    for (const [link, text] of [['用户协议', '账户的注册与使用'], ['隐私协议', '我们收集的信息'], ['审图号与测绘资质', 'GS(2021)6352号']] as const) {
      await client.tap(link)
      await client.see(text)
      await client.back()
      await client.arrive('/pages/about/about')
    }
    // Two of the three texts are requested as agreements. The third is shown without such a
    // request.
    expect(client.backend.sent('getCo_Agreement').map(({ params }) => params.agreement)).toEqual(['user', 'privacy'])
    await client.tap('平台客服')
    await client.see('联系方式:400-800-1234')
  })

  test('have their own titles, and cannot run scripts', async () => {
    const client = await openClient({ at: home, signedIn: true, prepare({ on }) {
      // `refuse` serves here to supply an answer of the test's choosing, with the code for
      // success. This text is plain, so its markup must appear literally, line break included.
      on('getUs_integralIndex').refuse({ code: 200, data: { explain: '1 < 2\n<img src=x onerror="document.title=1">' } })
      // This text is HTML and is rendered, so its handler and its script link must be removed
      // before it reaches the page.
      on('getHe_regionalAgency').refuse({
        code: 200, data: { protocol_regional_agency_content: '<b>区域</b><img src=x onerror="document.title=1"><a href="javascript:1">x</a>' },
      })
    } })
    const titles = [
      '提现规则', '积分说明', '粉丝名词解释', '店铺入驻协议', '代理宣传说明', '区域代理申请协议', '代理规则说明', '规则说明',
      '优惠券说明', '拉新规则说明', 'O2O入驻协议', '快递服务协议', '配送协议', '提现规则',
    ]
    // The type is the position counted from 1, so the order of the titles is part of the test. The
    // first title returns as type 14, and 15 is the first number without a text.
    for (const [index, title] of titles.entries()) {
      await client.go(`/pages/richText/richText?type=${index + 1}`)
      await client.arrive(`/pages/richText/richText?type=${index + 1}`)
      await client.page.getByRole('heading', { name: title, exact: true }).filter({ visible: true }).waitFor()
      // Two adjacent characters that are not blank show that the text itself has arrived, not just
      // its container.
      await client.page.locator('.rich-text').filter({ visible: true, hasText: /\S{2}/ }).last().waitFor()
      if (title === '积分说明') {
        expect(await client.page.locator('.rich-text').last().innerText()).toBe('1 < 2\n<img src=x onerror="document.title=1">')
      }
    }
    // Both planted handlers would set the title to 1 if they ran.
    expect(await client.page.title()).not.toBe('1')
    expect(await client.page.locator('[onerror], [href^=javascript]').count()).toBe(0)

    await client.go('/pages/richText/richText?type=15')
    expect(await client.toast()).toBe('参数传递失败')
  })
})

test('a link opens an account by its type number', async () => {
  const client = await openClient({ at: '/pages/mine/account?type=3', signedIn: true })
  await client.arrive('/pages/fund/integral')
})

describe('web pages', () => {
  test('open inside the client, leave the back key to it, and close after another app took over', async () => {
    const client = await openClient({ at: home, prepare({ books }) {
      // The page defines a `mui.init` that prints its argument, but does not call it. The text
      // awaited below can therefore only appear if the client makes the call, and it shows the
      // settings passed.
      const body = Buffer.from('<title>周年庆</title><p>活动<script>mui = { init: settings => document.body.append(JSON.stringify(settings)) }</script>')
      books.files.set('/uploads/file/page.html', { type: 'text/html; charset=utf-8', body })
    } })
    // The inner address is not encoded, so its `&b=2` could be mistaken for a parameter of the
    // outer one. The frame's address is checked for both parameters.
    const address = `/pages/webview/webview?url=${client.backend.url}/uploads/file/page.html?a=1&b=2`
    await client.go(address)
    const frame = client.page.frameLocator('iframe')
    await frame.getByText('{"keyEventBind":{"backbutton":false}}').waitFor()
    expect(client.page.frames().at(-1)!.url()).toMatch(/page\.html\?a=1&b=2$/)
    await client.see('周年庆')

    // A test cannot really send the browser to the background, so it overrides `document.hidden`
    // and fires the event that goes with it.
    const leave = (hidden: boolean) => client.page.evaluate(now => {
      Object.defineProperty(document, 'hidden', { configurable: true, value: now })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
    await leave(true)
    await leave(false)
    expect(await client.address()).toBe(address)
    // Without this entry, going to the background and returning left the page open. With it the
    // page closes, and the entry is used up.
    await client.page.evaluate(() => localStorage.setItem('vphopen', '1'))
    await leave(true)
    await client.arrive(home)
    expect((await kept(client)).vphopen).toBeUndefined()
  })

  test('that fail to load can be retried', async () => {
    // Names under `.invalid` do not resolve, so loading fails until the route below supplies an
    // answer for the retry.
    const client = await openClient({ at: '/pages/webview/webview?url=http://partner.invalid/pay?ticket=1' })
    await client.see('网页无法打开，请稍后再试')
    await client.page.context().route('http://partner.invalid/**', route => route.fulfill({ contentType: 'text/html; charset=utf-8', body: '<h1>收银台</h1>' }))
    await client.tap('重试')
    await client.page.frameLocator('iframe').getByText('收银台').waitFor()
    await client.gone('网页无法打开，请稍后再试')
  })

  test('are not opened for an address that is not a web URL', async () => {
    const client = await openClient({ at: '/pages/webview/webview?url=javascript:document.title=1' })
    await client.see('无法打开该链接')
    // The refusal has to come before a frame is created, since a frame would run the address as a
    // script.
    expect(await client.page.locator('iframe').count()).toBe(0)
  })
})

test('a blocked user sees the full reason', async () => {
  // The brackets, `&`, `=` and `%` have a meaning in addresses. The reason must come through them
  // whole, and again after a reload.
  const reason = '您的账号存在异常 (A&B=100%)，已被拦截'
  const client = await openClient({
    at: settings, signedIn: true,
    prepare: ({ on }) => on('getUs_accountSecurity').refuse({ code: 500, data: { errCode: 'CR100014', errMsg: reason } }),
  })
  await client.see('非法请求')
  await client.see(reason)
  await client.see('客服:400-800-1234')
  await client.page.reload()
  await client.see(reason)
})
