/*
 * Drives the fan pages in a client against a steered backend, checking both what the screen shows
 * and which parameters were sent. Each test opens its own signed-in client, acts by taps, and then
 * polls the page or the recorded requests, since an answer may arrive after the tap.
 */
import { expect, it } from 'vitest'
import { fanBooks } from '../../backend/verticals/fans'
import { openClient, type Client } from '../client'

/**
 * Inert tab panels are left out, so the names come from the panel in use, in the order shown.
 */
const names = (client: Client) => client.page.locator('[role=tabpanel]:not([inert]) .fan b').allInnerTexts()

it('leads from the fan statistics to a fan\'s details, and prompts for a WeChat id until one is set', async () => {
  const client = await openClient({ at: '/pages/mine/mine', signedIn: true, prepare({ books }) {
    books.users[1]!.wechat = ''
    const now = Date.now()
    // 300 cents earned now give the 3.00 expected first; the 550 from five days ago count only in
    // a longer period, and neither counts for yesterday.
    fanBooks(books).fans.find(({ uid }) => uid === 20)!.earned = [{ at: now, cents: 300 }, { at: now - 5 * 86_400_000, cents: 550 }]
  } })
  await client.tap('团队')
  await client.arrive('/fans/index/index')
  await client.see('周明远')
  await client.tap('立即设置')
  await client.page.getByPlaceholder('请输入微信号').fill('xiaoman')
  await client.tap('确认修改')
  await client.arrive('/fans/index/index')
  await client.gone('设置微信号，方便粉丝联系到您哦！')
  await client.tap('粉丝列表')
  await client.arrive('/fans/tabulation/index')
  await client.tap('陆知夏')
  await client.arrive('/fans/person/index?uid=20')
  await client.see('他的邀请人')

  const income = () => client.page.locator('.profit dd').first().innerText()
  await expect.poll(income).toBe('3.00')
  // The 30-day answer is held, and `taken` awaited before the next tap, so that it arrives after
  // yesterday's.
  const late = client.backend.on('getFa_profit').hold()
  await client.tap('近30日')
  await late.taken
  await client.tap('昨日')
  await expect.poll(income).toBe('0.00')
  // The wait must start before the release, or the response could pass unnoticed. A late answer
  // that was wrongly applied would show 8.50 here.
  const answer = client.page.waitForResponse(/profit/)
  late.release()
  await answer
  expect(await income()).toBe('0.00')
})

it('applies sort order and dates immediately, period and level on confirmation, and resets them on a tab change', async () => {
  const client = await openClient({ at: '/fans/tabulation/index', signedIn: true })
  const { backend, page } = client
  const asked = () => {
    const { page: at, type, time_type, user_level, created_time_sort } = backend.sent('getFa_fansList').at(-1)!.params
    return [at, type, time_type, user_level, created_time_sort].join()
  }
  await client.see('陆知夏')
  await page.getByLabel('筛选').tap()
  await client.tap('近7天')
  await client.tap('时间升序')
  await page.touchscreen.tap(20, 400)
  await expect.poll(asked).toBe('1,0,0,0,1')
  await expect.poll(async () => (await names(client))[0]).toBe('陈屿')

  await page.getByLabel('筛选').tap()
  await client.tap('金牌会员')
  await client.tap('确定')
  // The period picked before the first closing was kept, and is sent only now, together with the
  // level.
  await expect.poll(asked).toBe('1,0,3,3,1')

  await page.getByRole('tab', { name: '潜在粉丝' }).tap()
  await expect.poll(asked).toBe('1,3,0,0,2')
})

it('retries the same page of search results after it failed', async () => {
  const client = await openClient({ at: '/fans/search/index', signedIn: true })
  const { backend, page } = client
  await client.tap('搜索')
  expect(await client.toast()).toBe('请输入粉丝手机号或昵称')
  await page.getByPlaceholder('请输入粉丝手机号或昵称').fill('13')
  await client.page.keyboard.press('Enter')
  await client.see('陈屿')
  backend.on('getFa_fansSearch').refuse({ code: 400, msg: '稍后再试', data: null }, 1)
  const toEnd = () => page.locator('.page').last().evaluate(box => {
    for (const each of [box, ...box.querySelectorAll('*')]) each.scrollTop = each.scrollHeight
  })
  await toEnd()
  await client.tap('加载失败，点击重试')
  const pages = () => backend.sent('getFa_fansSearch').map(({ params }) => params.page).join()
  // Page 2 appears twice because a refused request must not advance the page number.
  await expect.poll(pages).toBe('1,2,2')
})
