/*
 * Drives the lists of collected goods, followed shops, footprints and messages in a browser that
 * simulates a phone, and checks them against the backend's data. A test may arrange `books` in
 * `prepare`, before the client makes its first call; it then acts by touch and compares what the
 * page shows, which requests were sent and what `books` holds afterwards. No client here is passed
 * a backend, so each has its own and nothing carries over between tests. A tap returns before its
 * response is handled, so results are polled, or awaited through a text or toast, before a step
 * that depends on them.
 */
import { describe, expect, test } from 'vitest'
import { testUser } from '../backend/seed/users'
import { openClient, type Client } from './client'

const user = testUser.no
const cards = ({ page }: Client) => page.locator('.goods-card').filter({ visible: true })
const titles = (client: Client) => cards(client).locator('h3').allInnerTexts()
/**
 * Pages further down the stack stay in the document, so the last scroller is the one of the page
 * on top. Reaching its end is what makes a list request its next page.
 */
const toEnd = ({ page }: Client) => page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, box.scrollHeight))

/** Swipes a row to the left. */
async function swipe({ devtools, page, rest }: Client, index: number) {
  // The box is in viewport coordinates and nothing scrolls here, so the row must already be on the
  // screen.
  const box = (await page.locator('.collected-row').nth(index).boundingBox())!
  const y = box.y + box.height / 2
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
    devtools.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y }] })
  await touch('touchStart', 300)
  // Nine moves of 20 px, from 280 down to 120, put the finger 180 px left of where it touched
  // down. Small steps make it a drag instead of one leap.
  for (let x = 280; x >= 120; x -= 20) await touch('touchMove', x)
  await touch('touchEnd')
  // The row may still be sliding after the release; waiting lets the caller tap the uncovered
  // buttons at their final place.
  await rest()
}

describe('collected goods', () => {
  test('are pinned and removed by a swipe, without affecting or skipping other rows', async () => {
    const client = await openClient({ at: '/hetero/collect/collect', signedIn: true })
    const { books } = client.backend
    await client.see('加载更多')
    const [first, second, third] = await titles(client)
    expect(await client.page.locator('.collected-row').first().innerText()).toContain('置顶')

    await swipe(client, 1)
    // Rows have their own delete buttons, so the index has to match the swiped row.
    await client.page.getByRole('button', { name: '删除' }).nth(1).tap()
    expect(await client.toast()).toBe('已取消收藏')
    await expect.poll(() => titles(client).then(all => all.slice(0, 2))).toEqual([first, third])

    await swipe(client, 1)
    // Without `exact`, longer names that contain 置顶 would match too, and `first()` could pick a
    // button of the row that is already pinned.
    await client.page.getByRole('button', { name: '置顶', exact: true }).first().tap()
    await expect.poll(() => titles(client).then(all => all[0])).toBe(third)
    // With equal titles, the checks above would also pass if the wrong one of the two rows had
    // been removed.
    expect(second).not.toBe(third)

    await toEnd(client)
    await client.see('没有更多了')
    // A set, because the same page may be requested again after a change; what matters is that
    // both pages were loaded and no third one was asked for.
    expect(new Set(client.backend.sent('postSh_collectList').map(({ params }) => params.page))).toEqual(new Set([1, 2]))
    expect(books.collected.filter(each => each.user === user)).toHaveLength(13)
  })

  test('are shown even if the filter options fail to load, and are reloaded by price and by time', async () => {
    const client = await openClient({ at: '/hetero/collect/collect', signedIn: true, prepare: ({ on }) => on('postSh_statistic').lose(1) })
    await cards(client).first().waitFor()
    await client.close()

    const next = await openClient({ at: '/hetero/collect/collect', signedIn: true })
    // Records one pair per list request. The filtered list ends on its first page, so three pairs
    // mean three loads: unfiltered, then the last week, then reduced prices with the time filter
    // dropped again.
    const asked = () => next.backend.sent('postSh_collectList').map(({ params: { price, time_type } }) => [price, time_type])
    await next.see('加载更多')
    await next.tap('筛选')
    await next.tap('近一周')
    await next.tap('确认')
    await next.see('没有更多了')
    await next.tap('降价')
    await expect.poll(asked).toEqual([['', ''], ['', 1], [1, '']])
  })

  test('open the goods page of their own vertical', async () => {
    const now = Date.now()
    const client = await openClient({
      at: '/hetero/collect/collect', signedIn: true,
      // Falling times keep the three goods in this order on the page, newest first. The loop below
      // relies on it when it pairs the card at an index with an address.
      prepare: ({ books }) => void (books.collected = [20_006, 60_102, 4].map((goods, index) => ({ user, goods, at: now - index }))),
    })
    await expect.poll(() => cards(client).count()).toBe(3)
    expect(await cards(client).first().locator('.price').innerText()).toMatch(/积分$/)
    const pages = ['/integral/goods/goods?goodsId=20006', '/tourism/goods/goods?goodsId=60102', '/pages/goods/goodsDetail?goodsId=4']
    for (const [index, page] of pages.entries()) {
      await cards(client).nth(index).tap()
      await client.arrive(page)
      await client.back()
      await client.arrive('/hetero/collect/collect')
    }
  })

  test('fill the screen after others were added from a page above', async () => {
    const client = await openClient({ at: '/hetero/collect/collect', signedIn: true })
    await expect.poll(() => cards(client).count()).toBe(10)
    await cards(client).first().tap()
    await client.arrive(/goodsDetail/)
    // Which goods come first depends on the seeded data, so the address is noted here for the way
    // back.
    const first = await client.address()
    await client.go('/pages/goods/goodsDetail?goodsId=5')
    await client.arrive('/pages/goods/goodsDetail?goodsId=5')
    await client.rest() // The page below has the same button.
    await client.tap('收藏')
    await client.see('收藏成功')
    // The second request goes out while two pages still cover the list. Going back earlier would
    // not show that the list reloads below them.
    await expect.poll(() => client.backend.sent('postSh_collectList').length).toBe(2)
    await client.back()
    await client.arrive(first)
    await client.back()
    await client.arrive('/hetero/collect/collect')
    await expect.poll(() => cards(client).count()).toBe(10)
  })
})

test('a followed shop can be pinned, opened and unfollowed without affecting the others', async () => {
  const client = await openClient({
    at: '/hetero/follow/follow', signedIn: true,
    prepare: ({ books }) => void (books.mall.followed = [1, 2, 3].map(spid => ({ user, spid }))),
  })
  // A pinned shop has the marker 置顶 in front of its name. Stripping it lets names read before and
  // after pinning be compared.
  const names = () => client.page.locator('li .name').allInnerTexts().then(all => all.map(name => name.replace(/^置顶\s*/, '')))
  const more = (name: string) => client.page.getByLabel(`更多:${name}`).tap()
  await client.see('进店')
  // The page lists the shops in reverse of `followed`, so the top row is the shop with `spid` 3.
  // Unfollowing it must leave 1 and 2.
  const [third, second, first] = await names() as [string, string, string]
  await more(first)
  await client.tap('置顶')
  await expect.poll(names).toEqual([first, third, second])
  await more(third)
  await client.tap('取消关注')
  await expect.poll(names).toEqual([first, second])
  expect(client.backend.books.mall.followed.map(({ spid }) => spid)).toEqual([1, 2])
  await client.tap('最近看过')
  await expect.poll(() => client.backend.sent('postSh_followList').at(-1)!.params).toMatchObject({ page: 1, lately_look: 1, lately_new: 0 })
  await client.page.getByRole('button', { name: '进店' }).first().tap()
  // Either remaining shop will do, as the test doesn't fix which one the filtered list shows
  // first.
  await client.arrive(/^\/merchant\/shop\/index\?spid=[12]$/)
})

describe('footprints', () => {
  const footprint = '/hetero/footprint/footprint'

  test('are grouped under one heading per day across page boundaries, and the selected ones are deleted', async () => {
    const client = await openClient({
      at: footprint, signedIn: true,
      prepare({ books }) {
        const midnight = new Date().setHours(0, 0, 0, 0)
        // The first 23 visits fall in the last 23 ms before today's midnight, so all of them
        // belong to yesterday; the 24th is 90 days older. Yesterday's group is therefore longer
        // than one page, and exactly one visit, of goods 24, lies outside it.
        books.visits = Array.from({ length: 24 }, (_, index) => (
          { user, goods: index + 1, at: midnight - (index < 23 ? 1 : 90 * 86_400_000) - index }
        ))
      },
    })
    await client.see('加载更多')
    await client.tap('编辑')
    await client.tap('删除')
    expect(await client.toast()).toBe('请选择商品')
    expect(client.backend.sent('postSh_delUserFoot')).toEqual([])

    for (const end of ['加载更多', '没有更多了']) {
      await toEnd(client)
      // 加载更多 is already on the screen before the first scroll, so the text alone proves nothing.
      // The request count, 2 and then 3, shows that another page was really fetched.
      await expect.poll(() => client.backend.sent('postSh_topFoot').length).toBe(end === '加载更多' ? 2 : 3)
      await client.see(end)
    }
    await toEnd(client)
    await client.page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, 0))
    // Tapping the heading must select the whole day, including rows that came with later pages. If
    // the day were split at a page boundary, more than goods 24 would survive the deletion.
    await client.tap('昨天')
    await client.tap('删除')
    await expect.poll(() => client.backend.books.visits.map(({ goods }) => goods)).toEqual([24])
    await expect.poll(() => cards(client).count()).toBe(1)

    // An empty list counts as fully selected.
    await client.tap('全选')
    await client.tap('删除')
    await client.see('暂时没有数据哦~')
    await client.see('全不选')
  })

  test('are added to the favourites with the star, for logged-in users', async () => {
    const client = await openClient({ at: footprint, signedIn: true })
    const star = client.page.getByLabel('收藏').first()
    const collected = () => client.backend.books.collected.some(({ goods }) => goods === 1)
    await star.tap()
    await client.see('收藏成功')
    expect(collected()).toBe(true)
    await star.tap()
    await client.see('已取消收藏')
    expect(collected()).toBe(false)
    // Logs the user out without a reload, so the next tap has to notice the missing entry by
    // itself.
    await client.page.evaluate(() => localStorage.removeItem('userInfo'))
    await star.tap()
    await client.arrive('/pages/login/login')
    // Three taps, but one such call: the tap after logging out must lead to the login page without
    // sending another.
    expect(client.backend.sent('postSh_userCollect')).toHaveLength(1)
  })
})

test.each<[page: string, row: string, act: string, after: 'gone' | 'starred']>([
  ['/hetero/collect/collect', '.goods-card', '收藏', 'gone'],
  ['/hetero/footprint/footprint', '.goods-card', '收藏', 'starred'],
  ['/hetero/follow/follow', 'li .shop', '已关注', 'gone'],
])('%s shows what was done on the page above', async (at, row, act, after) => {
  const client = await openClient({
    at, signedIn: true, prepare: ({ books }) => {
      // Two shops, so that another row moves to the top once the first is unfollowed, and its text
      // can be compared.
      books.mall.followed = [1, 2].map(spid => ({ user, spid }))
      // On the other two pages, the goods visited first must not be collected yet: there the tap
      // on 收藏 has to add them, whereas from the collection it has to remove them.
      books.collected = books.collected.filter(({ goods }) => at.includes('collect') || goods !== books.visits[0]!.goods)
    },
  })
  const rows = client.page.locator(row).filter({ visible: true })
  const first = await rows.first().innerText()
  await rows.first().tap()
  await client.page.getByText(act, { exact: true }).last().tap()
  // The toast shows that the action was answered. Going back before that could reload the list
  // with the old state.
  await client.toast()
  await client.back()
  await client.arrive(at)
  if (after === 'gone') await expect.poll(() => rows.first().innerText()).not.toBe(first)
  else await expect.poll(() => client.page.getByLabel('收藏').first().getAttribute('aria-pressed')).toBe('true')
})

describe('messages', () => {
  test('count as unread until opened, and notices have their own list', async () => {
    const client = await openClient({
      at: '/hetero/message/message', signedIn: true,
      // If the notice's markup were run as it stands, the handler would throw. The client records
      // page errors as faults, and closing it would then fail the test.
      prepare: ({ books }) => void (books.notices[0]!.content += '<img src=x onerror="throw Error(\'run\')">'),
    })
    const badge = client.page.locator('nav .van-badge')
    await expect.poll(() => badge.allInnerTexts()).toEqual(['2', '2'])
    await client.tap('交易物流')
    await client.arrive(`/hetero/message/list?id=1&title=${encodeURIComponent('交易物流')}`)
    await client.see('包裹已签收')
    await client.back()
    // Opening the list removes the badge altogether instead of showing a zero, so one entry
    // remains of the two.
    await expect.poll(() => badge.allInnerTexts()).toEqual(['2'])

    await client.tap('平台公告')
    await client.tap(/^春日焕新季开启/)
    await client.arrive('/hetero/message/details?id=3')
    await client.see('时间:2026-03-03')
    await client.see('全场每满 300 元减 50 元')
  })

  test('open their links, and are deleted after a long press and a confirmation', async () => {
    const client = await openClient({ at: '/hetero/message/list', signedIn: true })
    const rows = client.page.locator('li').filter({ visible: true })
    await client.see('消息列表')
    await client.see('加载更多')
    // Opened without an id, the list asks for type -1. The parameters of this call arrive as
    // strings, unlike the numeric `page` of `postSh_collectList`.
    expect(client.backend.sent('getUs_messageList')[0]!.params).toMatchObject({ type: '-1', page: '1', page_size: '10' })

    const hold = async (index: number) => {
      const { x, y } = (await rows.nth(index).boundingBox())!
      const touchPoints = [{ x: x + 40, y: y + 40 }]
      await client.devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
      // The finger stays down until the dialog appears, however long that takes. The release must
      // then neither open the row nor close the dialog, as the callers go on to tap its buttons.
      await client.see('确定要删除吗?')
      await client.devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
    }
    const before = client.backend.books.messages.map(({ id }) => id)
    await hold(1)
    await client.tap('取消')
    await client.gone('确定要删除吗?')
    // Looks only for calls that name a message, so a call without `msg_id` would not count as a
    // deletion.
    expect(client.backend.sent('postUs_messageDel').some(({ params }) => params.msg_id)).toBe(false)
    await hold(1)
    await client.tap('确定')
    expect(await client.toast()).toBe('删除成功')
    expect(client.backend.books.messages.map(({ id }) => id)).toEqual(before.filter(id => id !== before[1]))
    await expect.poll(() => rows.nth(1).innerText()).toContain('提现到账')

    await client.tap('登录提醒')
    // This message has no link, so tapping it must leave the list on top; the next two lead to an
    // ordinary page and to the home page.
    expect(await client.address()).toBe('/hetero/message/list')
    await client.tap('提现到账')
    await client.arrive('/pages/fund/balance')
    await client.back()
    await client.tap('会员日 全场满 300 减 50')
    await client.arrive('/pages/index/index')
  })
})
