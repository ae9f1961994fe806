/*
 * Checks that a page which stayed open, or lay below another one, shows how things stand now. The
 * tests change the backend's books directly, as time or other people would, and then return to the
 * page or let a request on the page above finish. The cases table covers leaving the app and
 * coming back, with a count of the requests that this causes. The changes table covers edits whose
 * request is still under way when the user goes back. The tests between them follow single orders,
 * bargains, vouchers and a cinema's days through several pages.
 */
import { expect, test } from 'vitest'
import type { Backend } from '../backend'
import { dayOf } from '../backend/seed/signIn'
import { testUser } from '../backend/seed/users'
import { cut } from '../backend/verticals/activity/bargainSeed'
import { activityBooks } from '../backend/verticals/activity/books'
import { movieBooks } from '../backend/verticals/movie/books'
import { localBooks } from '../backend/verticals/o2o'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import { openClient, type Client } from './client'
import { payFromBalance, shownTab } from './mall'

const bargain = ({ books }: Backend) => activityBooks(books).bargains[2]!
/**
 * The id is the one in the query of the group's case, so the page and the test work on the same
 * group.
 */
const group = ({ books }: Backend) => activityBooks(books).groups.find(each => each.group.group_id === 102)!.group

interface Case {
  /**
   * A function where the path depends on the backend's data, which exist only once the client has
   * been opened.
   */
  at: string | ((backend: Backend) => string)
  prepare?: (backend: Backend) => void
  before: string
  /** What time or other people do while the page is open. */
  meanwhile: (backend: Backend) => void
  after: string
  /**
   * The endpoint that the return must ask exactly once more.
   */
  asks: EndpointKey
}

/**
 * Makes a function that fits both prepare and meanwhile. Despite its name, refuse serves here to
 * give a fixed answer with code 200, and a later call changes what the page gets, as from 80.5 to
 * 75.5.
 */
const answer = (key: EndpointKey, data: object) => ({ on }: Backend) => void on(key).refuse({ code: 200, msg: '', data })

const cases: Record<string, Case> = {
  'the daily sign-in': {
    at: '/pages/mine/sign', prepare: ({ books }) => void books.signIn.signed.push({ no: testUser.no, day: dayOf(Date.now()), points: 5_00 }),
    before: '今日已签到', meanwhile: ({ books }) => void books.signIn.signed.pop(), after: '签到', asks: 'getUs_signIn',
  },
  'a bargain': {
    // The number is read from the same bargain that the two friends cut further below, and their
    // two cuts complete it.
    at: backend => `/activity/cut/index?cut_order_no=${bargain(backend).cut_order_no}`,
    before: '邀请好友帮砍', meanwhile: backend => ['100001', '100005'].forEach(friend => cut(bargain(backend), friend)), after: '已完成砍价',
    asks: 'postCu_cutOrderDetail',
  },
  'a group': {
    at: '/activity/spell/details?id=102', before: '参与拼团',
    // The group lacks one member, so this push completes it.
    meanwhile: backend => void group(backend).users.push({ no: '300001', nickname: '何以晴', avatar: '', is_leader: 0 }), after: '已完成拼团',
    asks: 'getSpe_groupDetail',
  },
  'an order list': {
    at: '/pages/order/list?status=2', prepare: ({ books }) => void (books.sales.orders = books.sales.orders.filter(({ order_status }) => order_status === 2)),
    before: '提醒发货', meanwhile: ({ books }) => books.sales.orders.forEach(order => (order.order_status = 3)), after: '暂时没有数据哦~', asks: 'postOr_orderListNew',
  },
  'an account of released points': {
    at: '/sansan/green/record', prepare: answer('getSanGr_moneyLogs', { last: '80.5', logs: [] }), before: '80.5',
    meanwhile: answer('getSanGr_moneyLogs', { last: '75.5', logs: [] }), after: '75.5', asks: 'getSanGr_moneyLogs',
  },
  'an account of computing power': {
    at: '/sansan/userthree/record', prepare: answer('getSanIn_computerDetail', { user_total_points: 80, logs: { logs: [] } }), before: '80',
    meanwhile: answer('getSanIn_computerDetail', { user_total_points: 85, logs: { logs: [] } }), after: '85', asks: 'getSanIn_computerDetail',
  },
}

test('an order list knows what the order\'s own page has learnt', async () => {
  const client = await openClient({ at: '/pages/order/list?status=2', signedIn: true })
  const { backend } = client
  const rows = client.page.locator('article').filter({ visible: true })
  await client.see('提醒发货')
  const before = await rows.count()
  // Changes the whole list in the backend, but the client will ask about just one of these orders.
  backend.books.sales.orders.forEach(order => (order.order_status = 5))
  await client.page.locator('article img').filter({ visible: true }).last().tap()
  await client.see(/^订单编号/)
  await client.back()
  await client.arrive('/pages/order/list?status=2')
  // Exactly one row goes, the order that was opened. Loading the list anew would have removed the
  // others too, since none of them has status 2 any more.
  await expect.poll(() => rows.count()).toBe(before - 1)
})

test('an order list shows a cancellation that was confirmed after the order\'s own page had been left', async () => {
  const client = await openClient({ at: '/sansan/groupOrder/package', signedIn: true })
  const row = shownTab(client).locator('article').filter({ hasText: '待付款' }).first()
  // Kept as text because the row locator looks for an unpaid order. After the cancellation it
  // would point to a different row or to none.
  const number = await row.getByText(/^订单号/).innerText()
  const cancellation = client.backend.on('postSanGro_packageCancelOrder').hold()
  await row.locator('img').tap()
  await client.see('下单时间:')
  await client.tap('取消订单')
  await client.tap('取消订单')
  // Waits until the backend has the request before leaving. Going back earlier could mean that
  // there was nothing to confirm late.
  await cancellation.taken
  await client.page.getByLabel('返回').last().tap()
  await client.arrive('/sansan/groupOrder/package')
  // The answer arrives when the order's page is already closed, so the list has to learn of it
  // without that page.
  cancellation.release()
  await shownTab(client).locator('article').filter({ hasText: number }).getByText('已取消').waitFor()
})

test('an order that was refused a step shows the state that it is in', async () => {
  const client = await openClient({ at: '/movie/order/order', signedIn: true })
  const { orders } = movieBooks(client.backend.books)
  const unpaid = orders.filter(({ order_status }) => order_status === 1)
  await client.see('取消订单')
  // Alters the backend's own objects behind the client's back. Whichever unpaid order is tapped
  // next, its cancellation is refused.
  unpaid.forEach(order => Object.assign(order, { order_status: 3, pay_time: Date.now() }))
  await client.tap('取消订单')
  await client.tap('删除订单')
  await client.toast()
  await client.gone('取消订单')
})

test('a bargain that was bought is offered on none of the pages below', async () => {
  const client = await openClient({ at: '/activity/cut/list', signedIn: true })
  await client.tap('砍价成功')
  await expect.poll(async () => (await shownTab(client).boundingBox())?.x).toBe(0) // A tap during the slide would scroll on.
  await client.tap('去购买')
  await client.tap('立即购买')
  await client.tap('支付订单')
  await payFromBalance(client)
  await client.arrive(/orderResult/)
  await client.back()
  await client.see('已完成砍价')
  // Checked after the completed state has been seen, since a page that was still loading would
  // have no such button either.
  expect(await client.find('立即购买').count()).toBe(0)
  await client.back()
  await client.arrive('/activity/cut/list')
  await client.gone('去购买')
})

test('a voucher that the shop has scanned offers neither its code nor a refund on the pages below', async () => {
  const client = await openClient({ at: '/o2o/order/order', signedIn: true, answers: { 'permissions.request': 0 }, prepare({ books }) {
    // One order is left, paid and with delivery type 1, so the texts on the pages below can't
    // belong to another. Some orders have no bought part, hence the optional access.
    const town = localBooks(books)
    town.orders = town.orders.filter(({ order_status, bought }) => order_status === 2 && bought?.delivery_type === 1).slice(0, 1)
  } })
  // This is the backend's own object, so the changes further down are what the pages read next.
  const [order] = localBooks(client.backend.books).orders
  await client.see('申请退款')
  await client.tap(order!.goods!.title)
  await client.tap('查看劵码')
  await client.see('核销订单')
  // Stands for the scan in the shop: the vouchers are used, and the order has moved from status 2
  // to 3.
  order!.bought!.vouchers.forEach(voucher => (voucher.used_at = Date.now()))
  Object.assign(order!, { order_status: 3, received_at: Date.now() })
  await client.back()
  await client.see('订单己完成')
  await client.gone('查看劵码')
  await client.back()
  await client.gone('申请退款')
})

test('a cinema\'s page that was left open overnight loads its days anew', async () => {
  const client = await openClient({ at: '/movie/index/details?id=9001', signedIn: true })
  await client.see(/^今天/)
  const asked = () => client.backend.sent('postMo_mvScheduling').length
  const before = asked()
  await client.leaveAndReturn()
  await client.takeClock()
  // A return on the same day must not ask again. This is the baseline for the return on the next
  // day.
  expect(asked()).toBe(before)
  // Moves the page's date on by 24 times 3,600,000 ms, one full day, so the days that were loaded
  // are out of date.
  await client.page.clock.setSystemTime(Date.now() + 24 * 3_600_000)
  await client.leaveAndReturn()
  await expect.poll(asked).toBe(before + 1)
  await client.see(/^今天/)
})

interface Change {
  /**
   * The page that is opened first and must show the change in the end, while the page in "at" is
   * opened on top of it and left early.
   */
  below: string
  at: string
  prepare?: (backend: Backend) => void
  change: (client: Client) => Promise<void>
  sends: EndpointKey
  after: string | RegExp
}

const changes: Record<string, Change> = {
  'an account with its records': {
    below: '/pages/fund/integral', at: '/pages/mine/sign', prepare({ books }) {
      // Without earlier sign-ins the button is offered. Points are kept in hundredths, so 77_00 is
      // shown as +77, whichever day of the series counts.
      books.signIn.signed = []
      books.signIn.dayPoints = books.signIn.dayPoints.map(() => [77_00])
    },
    change: client => client.page.getByRole('button', { name: '签到', exact: true }).tap(), sends: 'getUs_Sign', after: /^\+77/,
  },
  'an address book': {
    below: '/pages/address/list', at: '/pages/address/edit',
    async change(client) {
      await client.page.getByLabel('粘贴地址', { exact: true }).fill('李四 浙江省杭州市西湖区文三路188号3幢602室 13900139000')
      await client.tap('自动识别')
      // Waits until the pasted text has been taken apart, or the form might be confirmed while it
      // is incomplete.
      await client.find('浙江省杭州市西湖区').waitFor()
      await client.tap('确定')
    },
    sends: 'postAd_add', after: '李四',
  },
}

test.each(Object.entries(changes))('%s below a page that was left early shows the change', async (_, { below, at, prepare, change, sends, after }) => {
  const client = await openClient({ at: below, signedIn: true, prepare })
  // The page below must have finished its first loading, so that a late first answer can't pass
  // for the update.
  await client.page.waitForLoadState('networkidle')
  await client.go(at)
  await client.arrive(at)
  // The request itself is slow: the page below reads its data before the change.
  let pass: (() => void) | undefined
  await client.page.route(({ pathname }) => pathname === endpointCatalogue[sends], async route => {
    // Holds the request before it reaches the backend, so nothing has changed there until pass is
    // called.
    await new Promise<void>(resolve => (pass = resolve))
    await route.continue()
  })
  await change(client)
  // Once pass is set, the change has been sent. Leaving the page sooner might prevent the request
  // altogether.
  await expect.poll(() => pass).toBeDefined()
  await client.back()
  await client.arrive(below)
  await client.rest()
  // Proves that the page below was idle with the old data, so what is seen next is due to the
  // released request alone.
  expect(await client.find(after).count()).toBe(0)
  pass!()
  await client.see(after)
})

test.each(Object.entries(cases))('%s that was left open shows how things stand now', async (_, { at, prepare, before, meanwhile, after, asks }) => {
  // Opened without a path, because some cases work theirs out from the backend of this client.
  const client = await openClient({ signedIn: true, prepare })
  const { backend } = client
  await client.go(typeof at === 'string' ? at : at(backend))
  await client.find(before).waitFor()
  // Counted after the first content is there, so the initial loading isn't taken for the one on
  // return.
  const asked = backend.sent(asks).length
  meanwhile(backend)
  await client.leaveAndReturn()
  await client.find(after).waitFor()
  // Exactly one more: none would mean old data, and two a page that loads twice on return.
  expect(backend.sent(asks)).toHaveLength(asked + 1)
})
