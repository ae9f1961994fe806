/*
 * Checks in a browser what becomes of pages, typed text, orders and stored data when a session
 * ends or a login is demanded, declined, left or completed. The tests steer both sides at once:
 * `client` taps and reads addresses, while `client.backend` refuses, holds or loses single
 * requests and exposes its books for comparison. The local `open` adds `endSession` and `logIn` to
 * the client and ties the WeChat answer to the test user. Order matters throughout: a request has
 * to be held or refused before the tap that sends it, and an address has to be reached before the
 * next page is used.
 */
import { describe, expect, it } from 'vitest'
import { testUser } from '../backend/seed/users'
import { bountyBooks } from '../backend/verticals/task/bounties'
import { openClient, type Client, type ClientOptions } from './client'
import { checkout, enterPassword, ordering, payFromBalance } from './mall'

const choice = '/pages/login/login'

/** Opens a client whose WeChat account is the test user's, so that two taps log them in. */
async function open({ prepare, answers, ...options }: ClientOptions) {
  // The spread of `answers` comes after the default sign-in answer, so a test can replace that one
  // or add others without losing it.
  const client = await openClient({
    ...options,
    answers: { 'signIn.weChat': { code: 'known' }, ...answers },
    prepare(backend) {
      // This entry is made before the test's own `prepare` runs, which can therefore assign the
      // same WeChat account to somebody else.
      backend.books.accounts.set('wechat known', testUser.no)
      prepare?.(backend)
    },
  })
  return {
    ...client,
    /** The backend ends the user's session, as it does after a few days or after a login elsewhere. */
    endSession: () => client.backend.books.sessions.forEach(session => (session.user = undefined)),
    // Waits for the login page first, so calling it also asserts that a login was demanded. The
    // filter for visible checkboxes matters because pages below can remain in the document.
    async logIn() {
      await client.arrive(choice)
      await client.page.getByRole('checkbox').filter({ visible: true }).tap()
      await client.tap('微信授权登录')
    },
  }
}

/**
 * Tells the page that the network is back. `void` discards the result of `dispatchEvent`, so
 * nothing is passed back to the test.
 */
const reconnect = ({ page }: Client) => page.evaluate(() => void dispatchEvent(new Event('online')))

describe('a session that ends in the middle', () => {
  it.each([
    ['the mall', checkout, ordering([1101, 1])],
    ['the supply shop', '/supply/order/confirmOrder?goods_code=GY70002%2F1&goods_num=1', {}],
  ])('of a checkout of %s costs no order, before and after it is placed', async (_, at, stored) => {
    const client = await open({ at, stored, signedIn: true })
    // Counts order requests that arrived with a user attached. An attempt made after the session
    // ended has no user and is left out, so the number stands for orders placed and not for taps
    // on the button. The two alternatives cover the two shops.
    const placed = () => client.backend.requests.filter(({ key, user }) => /^postSh_placeOrder$|^postSu_submitOrder$/.test(key) && user).length
    await client.see('总计')
    client.endSession()
    await client.tap('支付订单')
    await client.logIn()
    await client.arrive(at)
    // The attempt without a session must leave no record of a sent order behind, or the next tap
    // could be taken for a repetition.
    expect(await client.stored('sent')).toBe(null)

    await client.tap('支付订单')
    await client.tap(/^余额支付/)
    expect(placed()).toBe(1)
    // This time the session ends between placing the order and paying for it, which is the case
    // where a second order would be easiest to create.
    client.endSession()
    await client.tap('立即支付')
    await enterPassword(client)
    await client.logIn()
    await client.arrive(at)
    // After the second login either button may be the one to continue with, so the pattern accepts
    // both.
    await client.tap(/^支付订单$|^余额支付/)
    await payFromBalance(client)
    await client.arrive(/orderResult\?type=1/)
    // Two interrupted attempts must add up to one order and one payment.
    expect([placed(), client.payments().length]).toEqual([1, 1])
  })

  it('of a form with pictures leads to the login, and back to the form', async () => {
    const client = await open({
      at: '/task/broker/detail?id=201', signedIn: true, stored: { brokerFalg: 1 },
      answers: { 'permissions': 1, 'album.choosePictures': ['data:image/png,A', 'data:image/png,B'] },
      prepare({ books, on }) {
        // Emptying the list lets the final check for a length of 1 count nothing but this form.
        bountyBooks(books).submissions = []
        // Two pictures are chosen, and the refusal is set for two uploads, one for each. The pair
        // must still lead to a single login, after which the same choice succeeds.
        on('postMa_uploadFile').refuse({ code: 401 }, 2)
      },
    })
    const name = client.page.getByLabel('姓名')
    for (const label of ['手机号', '备注1', '备注2']) await client.page.getByLabel(label).fill('13900001207')
    await name.fill('李桐')
    await client.tap('选择图片')
    await client.logIn()
    await client.arrive(/broker/)
    // The typed fields survive the login, whereas the pictures are chosen again below.
    expect(await name.inputValue()).toBe('李桐')
    await client.tap('选择图片')
    await client.page.locator('li img').nth(1).waitFor()
    await client.tap('提交审核')
    await expect.poll(() => bountyBooks(client.backend.books).submissions.length).toBe(1)
  })

  it('leads to the login although the backend has refused a new one at first, and declining it closes nothing', async () => {
    const client = await open({ at: '/pages/about/about', signedIn: true })
    client.endSession()
    // One refusal is enough: the first attempt to get a new session shows the message, and the
    // retry then gets through to the login.
    client.backend.on('getCo_Sid').refuse({ code: 400, msg: '系统繁忙' }, 1)
    await client.go('/pages/order/list')
    expect(await client.toast()).toBe('系统繁忙')
    await client.tap('重试')
    await client.arrive(choice)
    await client.back()
    // Going back from the login reveals the order list itself. For a guest who has done nothing on
    // the page, the same step closes it, as a later test shows.
    await client.arrive('/pages/order/list')
  })

  it('in the quotes for a parcel returns to them, and then to the form', async () => {
    const client = await open({
      at: '/express/express/index', signedIn: true, prepare: ({ on }) => on('postEx_checkChannel').refuse({ code: 401 }, 1),
    })
    // The index selects the button: 0 receives the first address and 1 the second. The form has to
    // be back on top before the next button is tapped.
    for (const [end, address] of [/文三路/, /平江路/].entries()) {
      await client.page.locator('.parties button').nth(end).tap()
      await client.page.locator('li').getByText(address).tap()
      await client.arrive(/express\/express\/index/)
    }
    await client.tap('请选择物品信息')
    await client.tap('图书')
    await client.tap('确定')
    await client.tap(/多家快递比价/)
    await client.logIn()
    // The login returns to the quotes that demanded it and not to the form below. The form is
    // reached by confirming there, and must still hold the chosen kind of goods.
    await client.arrive('/express/express/company')
    await client.tap('确定选择')
    await client.arrive(/express\/express\/index/)
    await client.see('图书')
  })
})

describe('a login', () => {
  const orders = '/pages/order/list'

  /** A guest has opened the orders from the about page, and begins to log in. */
  async function begin(options: ClientOptions = {}) {
    const client = await open({ at: '/pages/about/about', ...options })
    await client.tap('关于我们')
    await client.go(orders)
    await client.arrive(choice)
    return client
  }

  it('keeps its session although a page below is refused, and ends at that page', async () => {
    // A user without an inviter is sent to the invitation page after logging in. That gives the
    // test a moment in which the new session exists while the orders still wait below.
    const client = await begin({ prepare: ({ books }) => (books.users[1]!.inviter = undefined) })
    await client.logIn()
    await client.arrive('/pages/login/bindInvite')
    const sid = await client.stored('uSid')
    const before = client.backend.requests.length
    await reconnect(client)
    // Cutting off the requests made before the reconnection ensures that the one found was caused
    // by it.
    await expect.poll(() => client.backend.requests.slice(before).map(({ key }) => key)).toContain('postOr_orderListNew')
    await client.tap('跳过')
    await client.arrive(orders)
    await client.see('取消订单')
    // The same id as before shows that the page below, which asked during the login, has not made
    // the client replace the session.
    expect(await client.stored('uSid')).toBe(sid)
    await client.back()
    await client.arrive('/pages/about/about')
  })

  it('begins again if its own session is over', async () => {
    const client = await begin({ prepare({ books, on }) {
      books.users[1]!.inviter = undefined
      // The refusal hits the first use of the new session, so the login has to start over although
      // it had seemed to succeed.
      on('postLo_Code').refuse({ code: 401 }, 1)
    } })
    await client.logIn()
    await client.tap('跳过')
    expect(await client.toast()).toBe('登录已失效，请重新登录')
    await client.arrive(choice)
    // The button is tapped directly because `logIn` would tap the checkbox a second time.
    await client.tap('微信授权登录')
    await client.tap('跳过')
    await client.arrive(orders)
  })

  it('that a guest declines closes the page that requires it', async () => {
    const client = await begin()
    await client.back()
    await client.arrive('/pages/about/about')
    await client.rest()
    // A single remaining page proves that the orders were closed along with the login, and are not
    // just covered.
    expect(await client.page.locator('.page').count()).toBe(1)
  })

  // The last column is the address expected after declining. Switching a tab does not count as
  // using the page, so it closes, while typed text or a tapped button keeps it open.
  it.each<[string, string, (client: Client) => Promise<unknown>, string]>([
    ['closes a page that was only touched while it loaded', orders, client => client.tap('全部'), '/pages/about/about'],
    [
      'leaves a page open on which they have typed', '/pages/withdrawal/transfer',
      ({ page }) => page.getByRole('textbox').filter({ visible: true }).first().fill('13900139000'), '/pages/withdrawal/transfer',
    ],
    ['leaves a page open whose button has led there', '/task/card/detail?id=1', client => client.tap('查看佣金'), '/task/card/detail?id=1'],
  ])('that a guest declines %s', async (_, at, act, end) => {
    const client = await open({ at: '/pages/about/about' })
    await client.tap('关于我们')
    // Holding the request for a session keeps the client undecided while `act` touches the page.
    // After the release the login opens over a page that has already been used.
    const renewal = client.backend.on('getCo_Sid').hold()
    await client.go(at)
    await client.arrive(at)
    await act(client)
    await renewal.taken
    renewal.release()
    await client.arrive(choice)
    await client.back()
    await client.arrive(end)
  })

  it.each([
    ['demanded by the backend', '/pages/set/feedback', '夜里看商品图太亮，希望有深色模式', '提交'],
    ['asked for by a top-up', '/recharge/telephone/index', '13900139000', '立即充值'],
    ['asked for by a task', '/task/broker/detail?id=201', '13900139000', '提交审核'],
  ])('%s keeps what a guest has typed, whether they decline it or log in', async (_, at, typed, button) => {
    const client = await open({ at: '/pages/about/about', stored: { brokerFalg: 1 } })
    await client.tap('关于我们')
    await client.go(at)
    const field = client.page.getByRole('textbox').filter({ visible: true }).first()
    await client.arrive(at)
    await field.fill(typed)
    await client.tap(button)
    await client.arrive(choice)
    await client.back()
    await client.arrive(at)
    // The first demand was declined and the same button now demands the login again, so both
    // outcomes are tested on one and the same text.
    await client.tap(button)
    await client.logIn()
    await client.arrive(at)
    expect(await field.inputValue()).toBe(typed)
    // One step back from the form reaches the about page, so neither visit to the login has left
    // an entry in between.
    await client.back()
    await client.arrive('/pages/about/about')
  })

  it.each(['/pages/goods/goodsDetail?goodsId=1', '/integral/goods/goods?goodsId=20001'])('asked for by %s shows the user\'s own favourite', async at => {
    // The goods number is taken from the digits that end the address, so `goodsId=20001` gives
    // 20001. The user owns this favourite before the guest's tap.
    const client = await open({ at, prepare: ({ books }) =>
      void books.collected.push({ user: books.users[1]!.no, goods: Number(/\d+$/.exec(at)), at: Date.now() }) })
    const favourite = client.page.getByRole('button', { name: '收藏' })
    await favourite.tap()
    await client.logIn()
    await client.arrive(at)
    // `and` requires the very same button to carry the class. It must end up lit, since the tap
    // made as a guest must not undo a favourite the user already had.
    await favourite.and(client.page.locator('.lit')).waitFor()
  })

  it('is not demanded for a page that a guest has left', async () => {
    const client = await open({ at: '/pages/about/about' })
    await client.tap('关于我们')
    // The guest leaves while the answer is outstanding. The stored session id then proves that the
    // late answer was processed, and only after that does the unchanged address mean something.
    const renewal = client.backend.on('getCo_Sid').hold()
    await client.go(orders)
    await renewal.taken
    await client.back()
    await client.arrive('/pages/about/about')
    renewal.release()
    await expect.poll(() => client.stored('uSid')).toBeTruthy()
    await client.rest()
    expect(await client.address()).toBe('/pages/about/about')
  })

  it('loads anew what the backend has answered for a guest', async () => {
    const client = await open({ at: '/pages/about/about' })
    await client.go('/fans/index/index')
    await client.logIn()
    await client.see('周明远')
  })

  it('shows the member\'s commissions in a list, down to where the guest has scrolled', async () => {
    const client = await open({
      at: '/pages/custom/custom?params={"template_id":99}',
      prepare: ({ books }) => void (books.templates['8/99'] = { global: {}, elements: [{ id: 9901, key: 'TaskCreditCardList', data: {} }] }),
    })
    const commissionOf = (card: string) => client.page.locator('article').filter({ hasText: card }).locator('b').first().innerText()
    // The browser limits the position to the scrollable range, so a share of 1 reaches the bottom
    // and 0 the top.
    const scrollTo = (share: number) =>
      client.page.locator('.page-scroller').first().evaluate((box, to) => box.scrollTo(0, to * box.scrollHeight), share)
    const [first, last] = ['海棠银行青年卡', '长河银行星座卡']
    const before = await commissionOf(first)
    // Scrolls again on each attempt, because the list can grow after a scroll and move its end
    // further down.
    await expect.poll(async () => {
      await scrollTo(1)
      return client.find(last).count()
    }).toBe(1)
    const lastBefore = await commissionOf(last)
    await client.tap('赚高佣')
    await client.logIn()
    // The last card is read without scrolling, so it must have been loaded anew as far down as the
    // guest had got. The first card is checked afterwards.
    await expect.poll(() => commissionOf(last)).not.toBe(lastBefore)
    await scrollTo(0)
    await expect.poll(() => commissionOf(first)).not.toBe(before)
  })

  it('from the prompt about copied goods returns to it', async () => {
    const client = await open({ at: '/pages/about/about' })
    await client.go('/pages/index/popup?type=0')
    await client.tap('授权')
    await client.logIn()
    await client.see('授权提示')
    await client.tap('再想想')
    await client.arrive('/pages/about/about')
  })

  it('that was left leaves the user where they are when it succeeds', async () => {
    const client = await begin()
    // With the answer held, the user can leave the login page while the login is still under way.
    // It must take effect all the same, but without moving them.
    const answer = client.backend.on('postLo_Login').hold()
    await client.logIn()
    await answer.taken
    await client.back()
    await client.arrive('/pages/about/about')
    answer.release()
    await expect.poll(() => client.stored('userInfo')).toMatchObject({ no: testUser.no })
    await client.rest()
    expect(await client.address()).toBe('/pages/about/about')
  })

  it('that was left closes what the former user had open if somebody else has logged in', async () => {
    const other = '100001'
    const client = await open({
      at: '/pages/order/list?status=2', signedIn: true, stored: { rechargeTel: testUser.mobile },
      // This runs after the entry made in `open` and overrides it, so the same two taps now log in
      // a different user.
      prepare: ({ books }) => void books.accounts.set('wechat known', other),
    })
    await client.page.locator('article').getByText('商品').first().tap()
    await client.arrive(/order\/detail/)
    const address = client.page.getByText('林小满')
    await address.first().waitFor()
    client.endSession()
    // The action needs a user, and therefore brings up the login over the order of the former one.
    await client.tap('提醒发货')
    const answer = client.backend.on('postLo_Login').hold()
    await client.logIn()
    await answer.taken
    await client.back()
    await client.arrive(/order\/detail/)
    answer.release()
    // A different user must not see pages opened by the former one, so the client starts from the
    // home page. Going back had merely uncovered the order again.
    await client.arrive('/pages/index/index')
    expect(await client.stored('userInfo')).toMatchObject({ no: other })
    expect(await client.stored('rechargeTel')).toBe(null)
    await address.first().waitFor({ state: 'detached' })
    expect(await client.page.locator('.page').count()).toBe(1)
    expect(await client.toast()).toBe('操作成功') // Not "订单不存在": nobody has requested the former user's order for the new one.
  })
})

it('a logout shows on the illustrated home page, also while there is no new session', async () => {
  const client = await open({
    at: '/pages/index/index', signedIn: true, stored: { lat: 30.27, lng: 120.15, platformDefaultConfig: { platform_use_q: 1 } },
    // The flag is set here as well as on the phone, so the stored configuration and the backend's
    // agree.
    prepare: ({ books }) => (books.settings.config.platform_use_q = 1),
  })
  await client.tap('林小满商城')
  // From here on requests for a session get lost. The home page must offer the login on the
  // strength of the cleared user alone, and a session follows once requests work again.
  client.backend.on('getCo_Sid').lose()
  await client.tap('退出账号')
  await client.tap('确定')
  await expect.poll(() => client.stored('userInfo')).toBe(null)
  await client.back()
  await client.see('注册/登录')
  client.backend.on('getCo_Sid').normal()
  await expect.poll(() => client.stored('uSid')).toBeTruthy()
})
