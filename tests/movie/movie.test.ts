/*
 * Buys cinema tickets from the showing to the ticket code, and tests the seat map, lost responses
 * and the choice of a place. `open` clears the orders, so the tests can expect exact numbers of
 * orders and payments. A purchase follows a fixed path: `openHall` shows the seats, a chooser
 * picks some, `lock` reserves them and stops at the checkout, and a payment helper finishes.
 * Several tests interfere on the way by losing, holding or delaying a response.
 */
import { describe, expect, it } from 'vitest'
import { movieBooks } from '../../backend/verticals/movie'
import { endpointCatalogue } from '../../src/api/endpoints'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast, payFromBalance, payInMiniProgram, shownTab } from '../mall'

const cinema = '/movie/index/details?id=9001'

/** Opens a client located near the cinemas. There are no orders yet, and tickets are issued immediately. */
async function open(options: ClientOptions = {}) {
  const client = await openClient({
    at: cinema, signedIn: true, stored: { lat: 30.27, lng: 120.15 }, answers: { 'clipboard.write': true }, ...options,
    prepare(backend) {
      Object.assign(movieBooks(backend.books), { orders: [], pace: 0 })
      options.prepare?.(backend)
    },
  })
  return {
    ...client,
    movies: movieBooks(client.backend.books),
    /** The seats with this class: free, sold, chosen, left or right. */
    seats: (look: string) => client.page.locator(`.seat.${look}`),
    /** Opens the seat map of tomorrow's showing in a hall. */
    async openHall(name: string) {
      await client.page.locator('.days').getByRole('tab').nth(1).tap()
      // The same hall can also be on a tab that is not showing, so hidden matches are left out.
      await client.page.getByText(name).filter({ visible: true }).first().tap()
      await client.see('银幕中央')
    },
    // Needs seats that are already chosen on an open seat map. It returns once the checkout shows
    // the price, so the next step can tap there at once.
    async lock() {
      await client.tap(/确认座位/)
      await client.tap('我选好了')
      await client.arrive(/^\/movie\/seat\/order\?id=/)
      await client.see('票价合计')
    },
  }
}
type MovieClient = Awaited<ReturnType<typeof open>>

/**
 * Returns a function of the client, so that the table below can hold it beside `chooseCouple` and
 * call both in the same way.
 */
const chooseFor = (people: number) => (client: MovieClient) => client.tap(`${people}人`)
async function chooseCouple({ page, seats }: MovieClient) {
  const left = seats('left').first()
  // The attribute holds row and column with a space between them. For "4 6" the partner is looked
  // up as "4 7", since the right half has the next column.
  const [row, column] = (await left.getAttribute('data-at'))!.split(' ').map(Number)
  await left.tap()
  await page.locator(`[data-at="${row} ${column! + 1}"]`).tap()
}

describe('sells tickets, from the cinema to the ticket code,', () => {
  it.each([
    ['a small hall', '1号激光厅', chooseFor(2), 2, false],
    ['a hall with aisles, for a couple', '3号全景声厅', chooseCouple, 2, true],
    ['a long hall', '5号巨幕厅', chooseFor(4), 4, false],
    ['a hall of couples\' seats, with points', '7号情侣厅', chooseFor(2), 2, true],
  ])('in %s', async (_, hall, choose, count, withPoints) => {
    const client = await open({ at: '/movie/index/index' })
    const { user, movies } = client
    // Both credits are copied before paying, because `user` changes with the payment.
    const before = [user.credit1, user.credit2]
    await client.see('当前定位(杭州市西湖区翠苑街道)')
    await client.tap('星河影城（星汇店）')
    await client.openHall(hall)
    await choose(client)
    await client.lock()
    if (withPoints) await client.tap(/是否使用500积分抵扣5.00元/)
    // The first tap has to be refused, as the terms have not been accepted yet.
    await client.tap('立即下单')
    await client.see('请同意购买须知')
    await client.tap('同意并已阅读以下协议')
    await client.tap('立即下单')
    await payFromBalance(client)
    await client.arrive('/movie/order/order')

    const [order] = movies.orders
    expect(movies.orders).toHaveLength(1)
    expect(order!.seats).toHaveLength(count)
    // Points cover 5.00 of the total whatever the number of seats. They are counted in hundredths
    // as well, so the 500 points used appear as 500_00.
    const price = order!.seats.reduce((sum, { tehui_price }) => sum + tehui_price, 0) - (withPoints ? 5_00 : 0)
    expect(client.payments().map(({ amount, points }) => [amount, points])).toEqual([[price, withPoints ? 500_00 : 0]])
    expect([user.credit1, user.credit2]).toEqual([before[0]! - (withPoints ? 500_00 : 0), before[1]! - price])

    // After a reload the codes have to come from the backend, not from what the page still
    // remembered of the purchase.
    await client.page.reload()
    await client.tap('取票码')
    // There is one code for each seat, so the number of images equals the number of people.
    await expect.poll(() => client.page.getByRole('img', { name: '二维码' }).count()).toBe(count)
    await client.page.getByRole('button', { name: /取票码: \d{12}/ }).first().tap()
    expect(await client.toast()).toBe('内容已复制')
  })

  it('with fast ticketing, paid in the mini program', async () => {
    const client = await open({ prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }) })
    await client.openHall('1号激光厅')
    await client.tap('1人')
    await client.tap(/确认座位/)
    await client.tap('快速出票')
    await client.gone('自动换座')
    await client.tap('我选好了')
    await client.tap('同意并已阅读以下协议')
    await client.tap('立即下单')
    await payInMiniProgram(client)
    await client.arrive('/movie/order/order')
    const [order] = client.movies.orders
    // With fast ticketing the single seat is charged at its `miao_price`, not at the `tehui_price`
    // that the tests above add up.
    expect(client.payments().map(({ amount }) => amount)).toEqual([order!.seats[0]!.miao_price])
  })

  it.each<[string, leave?: boolean]>([
    ['the result opens above the seats'], ['by a toast only, above a page further down', true],
  ])('paid in the mini program, whose notice comes only after the checkout has closed itself: %s', async (_, leave) => {
    const client = await open({ prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }) })
    // The promise runs its function at once, so `notify` already holds the real resolver when the
    // route below is set up.
    let notify = () => {}
    const notified = new Promise<void>(resolve => (notify = resolve))
    let reads = 0
    await client.page.route(`**${endpointCatalogue.postMo_mvOrderList}`, async route => {
      // `reads++` gives 0 the first time, so that request passes. Later ones wait for `notify` and
      // then all go through, because a resolved promise stays resolved.
      if (reads++) await notified // The first reading finds the order unpaid.
      await route.continue()
    })
    await client.openHall('1号激光厅')
    await client.tap('1人')
    await client.lock()
    for (const text of ['同意并已阅读以下协议', '立即下单', /^微信小程序/, '立即支付', '返回应用']) await client.tap(text)
    // The checkout has closed itself and the seats are showing again, while the client still does
    // not know about the payment.
    await client.arrive('/movie/seat/index')
    if (leave) {
      await client.back()
      await client.arrive(cinema)
    }
    const { path } = (await client.calls('weChat')).at(-1)!.args[0] as { path: string }
    // The payment is reported from outside the page, with the path that was handed to the mini
    // program. This must come before `notify`, or the held request could still find the order
    // unpaid.
    await fetch(`${client.backend.url}/provider/paid?order=${encodeURIComponent(path)}`)
    notify()
    await client.see('支付成功')
    if (leave) await client.page.waitForTimeout(2000) // The result would open after 1 s.
    // Without leaving, the result must open. After leaving, the user must stay on the cinema's
    // page although the payment was announced.
    await client.arrive(leave ? cinema : '/movie/order/order')
  })
})

describe('seats', () => {
  it('just taken by someone else are reported, and the seat map is refreshed', async () => {
    const client = await open()
    await client.openHall('1号激光厅')
    await client.tap('2人')
    await client.tap(/确认座位/)
    await client.see('不支持退票')
    const [taken, free] = await client.page.locator('section.card li').allInnerTexts()
    // Taken from the last request for a seat map, because sold seats are kept under the number of
    // their showing.
    const showing = client.backend.sent('postMo_mvSeat').at(-1)!.params.feature_app_no as string
    // Turns the label into the form used by the books: 3排5座 becomes 3:5, written after the number
    // of the showing.
    client.movies.sold.add(`${showing} ${taken!.replace('排', ':').replace('座', '')}`)
    await client.tap('我选好了')
    expect(await client.toast()).toBe('您选的座位刚刚被他人锁定，请重新选座')
    await client.back()
    await client.see('您选的座位已售出，请重新选座')
    expect(await client.page.getByRole('button', { name: taken! }).getAttribute('class')).toContain('sold')
    // Only the seat that was lost is given up. The other stays selected, so the user need not
    // choose it again.
    expect(await client.page.getByRole('button', { name: free!, pressed: true }).count()).toBe(1)
    await client.lock()
    // A single order with the single remaining seat also shows that the refused attempt left no
    // order behind.
    expect(client.movies.orders.map(({ seats }) => seats.map(({ seatPieceName }) => seatPieceName))).toEqual([[free]])
    await client.back()
    // Once the seats are locked, the map starts again without a selection.
    await client.see('推荐选座')
    await client.see('请先选座')
  })

  it('are locked once when the response is lost, and paid from the order list', async () => {
    // The seats are locked in the backend, but the client does not hear of it. Trying again must
    // lead to the existing order.
    const client = await open({ prepare: ({ on }) => void on('postMo_mvLock').lose(1) })
    await client.openHall('1号激光厅')
    await client.tap('1人')
    await client.tap(/确认座位/)
    await client.tap('我选好了')
    await lookAtLast(client, () => client.tap('我选好了'), '/movie/order/order')
    await client.tap('立即支付')
    await payFromBalance(client)
    await client.see('支付成功')
    expect([client.movies.orders.length, client.payments().length]).toEqual([1, 1])
  })

  it('are limited to four, and couple seats are sold only in pairs', async () => {
    const client = await open()
    await client.openHall('3号全景声厅')
    await client.seats('left').first().tap()
    await client.tap(/确认座位/)
    expect(await client.toast()).toBe('情侣座位不能单独选择')
    // Index 0 is used each time because a chosen seat is no longer free and the next one moves up.
    // With the left half chosen before, three taps make four seats and the last tap is refused.
    for (const at of [0, 0, 0, 0]) await client.seats('free').nth(at).tap()
    expect(await client.toast()).toBe('一次最多选择4张')
    await client.page.getByRole('button', { name: '清空' }).tap()
    await client.see('推荐选座')
  })

  it('of a large hall all fit beside the row numbers, grow when tapped, and can be panned and zoomed without being selected', async () => {
    const client = await open()
    await client.openHall('5号巨幕厅')
    await client.rest()
    // Measured anew on each call, because the same seat is compared before and after every
    // gesture.
    const box = () => client.seats('free').first().boundingBox()
    const rail = client.page.locator('.seat-map ol')
    // Sends raw touches through the browser's devtools. The index serves as the id of a finger, so
    // both fingers must keep their order from one call to the next. An end without points lifts
    // them all.
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      client.devtools.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints.map((point, id) => ({ ...point, id })) })
    const numbers = (await rail.boundingBox())!
    const edges = await client.page.locator('.seat').evaluateAll(seats => seats.map(seat => seat.getBoundingClientRect()).map(({ left, right }) => [left, right]))
    // The leftmost seat may not begin before the row numbers end, or they would cover it.
    expect(Math.min(...edges.map(([left]) => left!))).toBeGreaterThanOrEqual(numbers.x + numbers.width)
    expect(Math.max(...edges.map(([, right]) => right!))).toBeLessThanOrEqual(375)

    const unzoomed = (await box())!.width
    await client.seats('free').nth(100).tap()
    // With 0 as the precision, a difference of less than half a pixel is accepted.
    await expect.poll(async () => (await box())!.width).toBeCloseTo(unzoomed * 2, 0)
    expect((await rail.boundingBox())!.width).toBe(numbers.width)
    await client.page.getByRole('button', { name: '清空' }).tap()
    await touch('touchStart', { x: 70, y: 300 }, { x: 290, y: 300 })
    // The fingers start 220 apart and end 80 apart, which would shrink the seats to about a third.
    // The map stops at 0.95 of the first size instead.
    for (const apart of [80, 40, 10]) await touch('touchMove', { x: 150 - apart, y: 300 }, { x: 210 + apart, y: 300 })
    await touch('touchEnd')
    await expect.poll(async () => (await box())!.width).toBeCloseTo(unzoomed * 0.95, 0)
    await touch('touchStart', { x: 150, y: 300 }, { x: 210, y: 300 })
    // From 60 to 220 apart is a factor of about 3.7, but the growth ends at twice the first size.
    for (const apart of [10, 20, 40, 80]) await touch('touchMove', { x: 150 - apart, y: 300 }, { x: 210 + apart, y: 300 })
    await touch('touchEnd')
    await expect.poll(async () => (await box())!.width).toBeCloseTo(unzoomed * 2, 0)

    const pinched = (await box())!
    await touch('touchStart', { x: 180, y: 300 })
    for (const moved of [10, 30, 60]) await touch('touchMove', { x: 180 - moved, y: 300 })
    await touch('touchEnd')
    // The finger moves 60 to the left, and the seats must follow by more than 40. The row numbers
    // stay where they are.
    await expect.poll(async () => (await box())!.x).toBeLessThan(pinched.x - 40)
    expect((await rail.boundingBox())!.x).toBe(numbers.x)
    // None of the pinches and drags may have counted as a tap on a seat.
    await client.see('请先选座')
  })
})

it('ignores a late schedule response for a previously selected film', async () => {
  // Starts with an empty `release`, so the variable is usable before `prepare` puts the real one
  // in its place.
  let late = { release: () => {} }
  const client = await open({ prepare: ({ on }) => void (late = on('postMo_mvScheduling').hold(({ film_no }) => film_no === 1)) })
  await client.page.getByRole('button', { name: '山海之间' }).tap()
  await client.see('散场')
  // The wait is set up before the release. Otherwise the answer could arrive before anyone listens
  // for it, and the wait would never end.
  const answer = client.page.waitForResponse(/get-cinema-movie-plans/)
  late.release()
  await answer
  await client.page.locator('li.card').first().tap()
  await client.see('银幕中央')
  // The held schedule was for film 1. Had it replaced the newer list, the tapped showing would not
  // belong to film 3.
  expect(client.backend.sent('postMo_mvSeat')[0]!.params).toMatchObject({ film_no: 3 })
})

it('finds cinemas near a picked place when the phone\'s location is unavailable', async () => {
  const client = await open({ at: '/movie/index/index', stored: {}, answers: { 'permissions.request': 0 }, signedIn: false })
  expect(await client.toast()).toBe('请打开定位权限')
  await client.tap('我的订单')
  expect(await client.toast()).toBe('你还未登录')
  await client.arrive('/pages/login/login')
  await client.back()
  await client.tap('变更地址')
  for (const step of ['切换城市', '上海', /^人民大道/, '确定']) await client.tap(step)
  await client.see(/当前定位\(人民大道 \d+ 号\)/)
  await client.see(/^黄浦区/)
  await client.see('0.35km')
})

it('deletes an unpaid order and keeps the others', async () => {
  const client = await openClient({ at: '/movie/order/order', signedIn: true })
  const { orders } = movieBooks(client.backend.books)
  // Counted before the deletion. The seeded orders are needed here, so the test does not use
  // `open`.
  const own = orders.filter(({ user }) => user === client.user.no).length
  await client.tap('取消订单')
  await client.tap('删除订单')
  await client.gone('待支付')
  expect(await shownTab(client).locator('article').count()).toBe(own - 1)
  await client.page.getByRole('tab', { name: '团队订单' }).tap()
  await client.see('直推佣金')
})
