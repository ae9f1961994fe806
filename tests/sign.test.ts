/*
 * Tests the sign-in page: rewards for days, streaks and tasks, lost answers, browsing tasks,
 * sign-in by video and the operator's display settings. openSign brings a client into a known
 * state and then applies the test's own prepare. Results are checked on both sides, as texts on
 * the page and in the backend's books. There, earned gives the points booked since the start, and
 * the number of requests sent shows whether a reward was asked for twice.
 */
import { describe, expect, it } from 'vitest'
import { seedEntries } from '../backend/seed/finance'
import { openClient, type Client, type ClientOptions } from './client'

const at = '/pages/mine/sign'
/**
 * The number of seeded entries. The helper earned cuts that many off the front, which works as
 * long as new entries are appended behind them.
 */
const earlier = seedEntries().length

/** Today isn't signed in yet. Signing in unlocks the first lucky bag; the second is out of reach. */
const openSign = ({ prepare, ...options }: ClientOptions = {}) => openClient({
  at, signedIn: true, ...options,
  prepare(backend) {
    const { signIn } = backend.books
    signIn.signed = []
    // Amounts are in hundredths: 5_00 for a day is what earned later reports as 5.
    signIn.dayPoints = signIn.dayPoints.map(() => [5_00])
    signIn.bags.week = [{ day: 1, points: 20_00 }, { day: 8, points: 90_00 }]
    // Runs last, so that a test can override the state set above.
    prepare?.(backend)
  },
})

/**
 * The match must be exact: 签到 is also part of 今日已签到, and 领取 part of 可领取 and 福袋 已领取.
 */
const button = (client: Client, name: string) => client.page.getByRole('button', { name, exact: true }).filter({ visible: true })
const earned = ({ backend }: Client) => backend.books.entries.slice(earlier).map(({ amount }) => amount / 100)
const balance = ({ page }: Client) => page.locator('.head strong').innerText()

describe('rewards', () => {
  it('are granted once each: for the day, for a streak and for a task', async () => {
    const client = await openSign()
    // The delay keeps the first request under way while the other clicks come in.
    client.backend.on('getUs_Sign').slow(400)
    // All three clicks happen in one call within the page, with no test step between them. The
    // single getUs_Sign counted at the end shows that two had no effect.
    await button(client, '签到').evaluate((sign: HTMLElement) => [1, 2, 3].forEach(() => sign.click()))
    await client.see('签到成功')
    await client.see('你已经连续签到1天')
    await client.see('连续签到8天可拆福袋')
    await client.tap('知道了')
    await client.tap('今日已签到')
    await client.see('你已经连续签到1天')
    await client.tap('知道了')
    await client.gone('知道了')

    await client.tap('连续8天')
    await client.see('本周连续签到8天可领取')
    await client.tap('前往签到')
    await client.tap('可领取')
    await client.see('恭喜获得连续签到1天福袋奖励')
    await client.tap('开心收下')
    await client.gone('开心收下')
    await button(client, '福袋 已领取').tap()
    await client.see('您已领取,不可重复领取')

    await button(client, '领取').first().tap()
    await client.see('领取成功，+15积分')
    // In the order of claiming: 5 for the day, 20 for the first bag, 15 for the task.
    expect(earned(client)).toEqual([5, 20, 15])
    await expect.poll(() => balance(client)).toBe('2720')
    expect(client.backend.sent('getUs_Sign')).toHaveLength(1)
  })

  it('are neither lost nor claimed twice when the network fails', async () => {
    const client = await openSign()
    const { backend } = client
    // Spoils one answer. The page then reports the error and looks up the state again, which makes
    // the second getUs_signIn after the one on opening.
    backend.on('getUs_Sign').body('<html>504</html>', 1)
    await button(client, '签到').tap()
    await client.see('接口出现异常')
    await expect.poll(() => backend.sent('getUs_signIn').length).toBe(2)

    // The sign-in succeeds, but its response and the look-up are lost: the next tap must look up again, not resend.
    backend.on('getUs_Sign').lose(1)
    backend.on('getUs_signIn').lose(1)
    await button(client, '签到').tap()
    await expect.poll(() => backend.sent('getUs_signIn').length).toBe(3)
    // The look-up finds today signed in, so getUs_Sign stays at two requests: the spoiled one and
    // the one whose answer was lost.
    await button(client, '签到').tap()
    await client.see('你已经连续签到1天')
    expect(backend.sent('getUs_Sign')).toHaveLength(2)
    await client.tap('知道了')
    await client.gone('知道了')

    // Both claims lose their answer, yet the page must show them as done and the books must hold
    // each amount once.
    backend.on('postUs_signReceiveReward').lose(1)
    await client.tap('可领取')
    await button(client, '福袋 已领取').waitFor()
    backend.on('postUs_receiveReward').lose(1)
    await button(client, '领取').first().tap()
    await expect.poll(() => balance(client)).toBe('2720')
    expect(earned(client)).toEqual([5, 20, 15])
  })
})

it('rewards browsing a goods page and a custom page for the task\'s duration', async () => {
  const client = await openSign({ prepare: ({ books }) => {
    // Keeps the browsing tasks and sets their value to 50, which matches the 50 seconds by which
    // the clock is moved below.
    books.signIn.tasks = books.signIn.tasks.filter(({ task_key }) => task_key.endsWith('browse')).map(task => ({ ...task, value: 50 }))
  } })
  // Taken before a countdown starts, so that runFor can pass its 50 seconds at once.
  await client.takeClock()
  for (const [index, opened] of [/goodsDetail\?goodsId=1$/, /custom\?params=.*template_id/].entries()) {
    await button(client, '去完成').first().tap()
    await client.arrive(opened)
    // Waits until the countdown shows, for example 50S; moving the clock before that could miss
    // its start.
    await client.see(/^\d\dS$/)
    await client.page.clock.runFor(50_000)
    await expect.poll(() => client.backend.sent('postUs_signBrowsingPage').length).toBe(index + 1)
    await client.back()
    await client.arrive(at)
    await button(client, '领取').tap()
    await client.see('领取成功，+10积分')
    // The next round taps 领取 without first(), which fails if two buttons match, so this one has to
    // be gone.
    await button(client, '领取').waitFor({ state: 'detached' })
  }
  expect(earned(client)).toEqual([10, 10])
})

it('needs no weekly record in the monthly model', async () => {
  const day_sign = { is_sign: 1, calendar: 0, bonus: 0, sign_days: 3 }
  const data = { integral: { integral: 5, integral_name: '积分', integral_icon: '', sign_model: 1, day_sign }, task: {} }
  // Here refuse serves to send a complete answer with code 200, whose task object is empty.
  const client = await openSign({ prepare: ({ on }) => void on('getUs_signIn').refuse({ code: 200, data }) })
  await client.see('本月连续签到3天')
})

it('signs in on a page that has been open since yesterday', async () => {
  const client = await openSign()
  const { signIn } = client.backend.books
  await button(client, '签到').tap()
  await client.tap('知道了')
  await client.gone('签到成功')
  await button(client, '今日已签到').waitFor()
  // The backend now counts today as not signed in while the open page still says 今日已签到, just as
  // after midnight.
  signIn.signed = []
  await button(client, '今日已签到').tap()
  await client.see('签到成功')
  expect(signIn.signed).toHaveLength(1)
})

it('signs in through a video if the operator requires one, and shows the result afterwards', async () => {
  const client = await openSign({ prepare: ({ books }) => void (books.signIn.ad_excitation = 1) })
  await button(client, '签到').tap()
  await client.arrive('/hetero/incentive/incentive?type=2')
  await client.tap('中途退出')
  await client.see('中途退出,无法获取奖励')
  // Leaving the video early must not have sent the sign-in; watching it to the end sends the
  // single one counted below.
  expect(client.backend.sent('getUs_Sign')).toHaveLength(0)
  await client.tap('重新观看')
  await client.tap('看完视频')
  await client.see('签到成功')
  await client.tap('知道了')
  await client.back()
  await button(client, '今日已签到').waitFor()
  expect(earned(client)).toEqual([5])
  expect(client.backend.sent('getUs_Sign')).toHaveLength(1)
})

it('follows the operator\'s settings: monthly or weekly, with or without bags and calendar', async () => {
  const byMonth = await openSign({ prepare: ({ books }) => void Object.assign(books.signIn, { sign_model: 1, bonus: 0, calendar: 0 }) })
  await byMonth.see(/^本月连续签到/)
  await byMonth.see('28号')
  expect(await byMonth.page.getByText(/福袋|签到日历/).count()).toBe(0)

  const byWeek = await openSign({ prepare: ({ books }) => void Object.assign(books.signIn, { bonus: 1, calendar: 0 }) })
  await byWeek.see('累计签到1天拆下个福袋')
  // With the calendar switched off, its data must not even be requested.
  expect(byWeek.backend.sent('getUs_calendarList')).toHaveLength(0)

  // This month begins on a Sunday.
  const withCalendar = await openSign()
  await withCalendar.see('签到日历')
  await withCalendar.takeClock()
  await withCalendar.page.clock.setFixedTime('2026-11-15T12:00:00+08:00')
  await withCalendar.tap('签到日历')
  await withCalendar.see('2026-11')
  const cells = () => withCalendar.page.locator('.overlay-card li').allInnerTexts()
  // Cells 0 to 6 are skipped. Of the next seven, six are blank and the last is 01, so Sunday is
  // the last column and 02 opens the next row.
  await expect.poll(async () => (await cells()).slice(7, 15).map(text => text.trim())).toEqual(['', '', '', '', '', '', '01', '02'])
})
