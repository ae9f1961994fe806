/*
 * Tests the lists that lead to outside goods: orders, categories, free goods, tips and posts for
 * sharing. Each test opens one list, sometimes after changing the backend's books, and compares
 * what is shown with those books or with the parameters of the requests. Changes made to the books
 * while a page is open reach it with its next request, which is why some tests reload. Paging and
 * tab changes are checked with failed or late answers, where a list could skip a page or keep an
 * old position.
 */
import { describe, expect, it } from 'vitest'
import { testUser } from '../../backend/seed/users'
import { timeText } from '../../backend/times'
import { taokeBooks } from '../../backend/verticals/taoke'
import { freeBooks } from '../../backend/verticals/taoke/free'
import { momentBooks } from '../../backend/verticals/taoke/moments'
import { tipBooks } from '../../backend/verticals/taoke/tips'
import { openClient } from '../client'
import { holdBack } from '../late'
import { openTab, shownTab } from '../mall'

describe('orders at outside shops', () => {
  it('use one filter at a time, which is reset on a tab change', async () => {
    const client = await openClient({ at: '/taoke/order/order', signedIn: true, prepare({ books }) {
      // 30 hundredths must be shown as 0.30, with both decimals.
      taokeBooks(books).orders[0]!.pay_price = 30
    } })
    const { page, backend } = client
    const own = taokeBooks(backend.books).orders.filter(({ user }) => user === testUser.no)
    // Tabs may keep their lists in the page while hidden, so cards are counted in the shown tab
    // alone.
    const cards = shownTab(client).locator('.order-card')
    await client.see('付款金额:￥0.30')
    const field = page.getByPlaceholder('请输入订单号')
    await field.fill(' ')
    await field.press('Enter')
    expect(await client.toast()).toBe('订单号格式不能为空')
    await field.fill(own[3]!.trade_id)
    await field.press('Enter')
    await expect.poll(() => cards.count()).toBe(1)
    await client.see(own[3]!.trade_id)

    await page.getByRole('button', { name: '按类型筛选' }).tap()
    await page.locator('.van-picker-column__item').getByText('京东').tap()
    await client.tap('确认')
    // An order number left over from the search above would fail this match, as would a page other
    // than the first.
    await expect.poll(() => backend.sent('postTk_orderList').at(-1)!.params).toMatchObject({ model: 2, tradeId: '', time: '', page: 1 })
    await page.getByRole('button', { name: '按日期筛选' }).tap()
    // Confirming without moving the picker chooses today. The first ten characters of timeText are
    // expected to be that date.
    await client.tap('确认')
    await expect.poll(() => backend.sent('postTk_orderList').at(-1)!.params)
      .toMatchObject({ model: '', time: timeText(Date.now()).slice(0, 10) })

    // The date chosen above must not be carried over to the new tab.
    await openTab(client, '已结算')
    await expect.poll(() => backend.sent('postTk_orderList').at(-1)!.params)
      .toMatchObject({ status: 2, type: 'self', model: '', time: '', tradeId: '' })
    await page.getByRole('tab', { name: '团队订单' }).tap()
    await client.see(/直推佣金/)
    expect(backend.sent('postTk_orderList').at(-1)!.params).toMatchObject({ status: '', type: 'team', page: 1 })
  })

  it('skip no page when one fails to load', async () => {
    const client = await openClient({ at: '/taoke/order/order', signedIn: true })
    const { backend } = client
    const own = taokeBooks(backend.books).orders.filter(({ user }) => user === testUser.no)
    await client.see(own[0]!.trade_id)
    // The first page is already shown, so the single refusal hits the request for the second.
    backend.on('postTk_orderList').refuse({ code: 400, msg: '系统繁忙' }, 1)
    const toEnd = () => shownTab(client).evaluate(area => area.scrollTo(0, area.scrollHeight))
    // The comma expression scrolls and then counts, on every attempt. One scroll may not be
    // enough, because the list grows as rows arrive.
    await expect.poll(async () => (await toEnd(), client.find('加载失败，点击重试').count())).toBe(1)
    await client.tap('加载失败，点击重试')
    await expect.poll(async () => (await toEnd(), client.find('没有更多了').count())).toBe(1)
    // The last rows may have loaded after the last scroll.
    await expect.poll(async () => (await toEnd(), client.find(own.at(-1)!.trade_id).count())).toBe(1)
    // Page 1 loads, page 2 fails, and page 2 is requested again; a list that counted the failed
    // page would ask for 3. Later pages don't matter here, so they are cut off.
    expect(backend.sent('postTk_orderList').map(({ params }) => params.page).slice(0, 3)).toEqual([1, 2, 2])
  })
})

it('leads from a marketplace\'s categories to their goods', async () => {
  const client = await openClient({ at: '/taoke/ifylist/ifylist?type=2', signedIn: true })
  await client.see('蓝牙耳机')
  await client.tap('家居生活')
  await client.tap('杯具')
  await client.arrive(/^\/search\/goodslist\/index\?type=2&params=/)
  await client.see(/马克杯/)
})

it('opens Suning\'s goods on Suning\'s goods page', async () => {
  const client = await openClient({ at: '/taoke/tk/suning', signedIn: true })
  await client.page.locator('.goods-card .costs').first().tap()
  await client.arrive(/^\/taoke\/goodstwo\/goods\?type=1&id=5\d+$/)
})

describe('free goods for new users', () => {
  it('go to users who have a claim left', async () => {
    // With the authorisation given in advance, the first tap leads to the goods and the test is
    // about claims alone.
    const client = await openClient({ at: '/taoke/free/free', signedIn: true, prepare({ books }) {
      taokeBooks(books).authorised.taobao.add(testUser.no)
    } })
    const { backend } = client
    await client.page.getByRole('link').first().tap()
    await client.arrive(/^\/pages\/webview\/webview/)
    expect(taokeBooks(backend.books).links).toHaveLength(1)
    expect(backend.sent('postTk_getLinkWithoutAuth')[0]!.params).toMatchObject({ bytype: 1, free_pid: 'mm_10086_20240_11' })
    // The claim is used up in the books while the user is away. The list learns of it through the
    // reload below.
    freeBooks(backend.books).left = 0
    await client.back()
    await client.arrive('/taoke/free/free')
    await client.page.reload()
    await client.see('您当前还可以参与0次')
    await client.page.getByRole('link').first().tap()
    expect(await client.toast()).toBe('您的免单次数已用完，去看看其他好物吧')
    // Still the one link from the first visit: the second tap must not have created another.
    expect(taokeBooks(backend.books).links).toHaveLength(1)
  })

  it('need Taobao\'s authorisation only once', async () => {
    const client = await openClient({ at: '/taoke/free/free', signedIn: true })
    const { backend } = client
    const goods = client.page.getByRole('link')
    // The titles are part of the webview's address in encoded form, so the patterns have to be
    // encoded as well to tell the two pages apart.
    const [authorisation, link] = ['淘宝授权', '淘宝商品'].map(title => new RegExp(encodeURIComponent(title))) as [RegExp, RegExp]
    // Holding the address makes the order certain: the goods open first, and the authorisation
    // opens above them on release. Two steps back are therefore needed to reach the list.
    const url = backend.on('postTk_getTBAuthUrl').hold()
    await goods.first().tap()
    await client.arrive(link)
    url.release()
    await client.arrive(authorisation)
    await client.back()
    await client.arrive(link)
    await client.back()
    await client.arrive('/taoke/free/free')
    await client.gone('淘宝还未授权')
    await goods.nth(1).tap()
    await client.arrive(link)
    expect(await client.find(/^淘宝还未授权/).count()).toBe(0)
    // The second goods opened without another request for the authorisation's address.
    expect(backend.sent('postTk_getTBAuthUrl')).toHaveLength(1)
  })

  it('are open to a new user who logs in there, and has authorised Taobao before', async () => {
    const client = await openClient({ at: '/taoke/free/free', answers: { 'signIn.weChat': { code: 'known' } }, prepare({ books, on }) {
      books.accounts.set('wechat known', books.users[1]!.no)
      // To a guest the activity reports no claims and no authorisation, yet the tap must lead to
      // the login and not to a message about used-up claims.
      on('getTK_freeActivity').refuse({ code: 200, data: { leaveTimes: 0, goods: { list: [{ goodsid: 100100, type: 1, title: '耳机', is_oauth: 0 }] } } })
    } })
    await client.page.getByRole('link').first().tap()
    await client.arrive('/pages/login/login')
    // The new answer has to be ready before the login, since the list is needed again on the
    // return. Now one claim is left and the authorisation is known.
    client.backend.on('getTK_freeActivity').refuse({ code: 200, data: { leaveTimes: 1, goods: { list: [{ goodsid: 100100, type: 1, title: '耳机', is_oauth: 1 }] } } })
    await client.page.getByRole('checkbox').filter({ visible: true }).tap()
    await client.tap('微信授权登录')
    await client.arrive('/taoke/free/free')
    await client.page.getByRole('link').first().tap()
    await client.arrive(new RegExp(encodeURIComponent('淘宝商品')))
    expect(client.backend.sent('postTk_getTBAuthUrl')).toHaveLength(0)
  })

  it('are hidden when the activity is closed, also while they are listed, but not on a network failure', async () => {
    // The first request gets no answer, which must lead to a retry button and not to the message
    // that the activity is closed.
    const client = await openClient({ at: '/taoke/free/free', prepare: backend => void backend.on('getTK_freeActivity').lose(1) })
    await client.tap('重试')
    await client.page.getByRole('link').first().waitFor()
    client.backend.on('getTK_freeActivity').refuse({ code: 400, msg: '活动已结束', data: null }, 1)
    // Scrolling to the end requests more goods, and this is the request that is refused. The
    // listed goods must then give way to the message.
    await client.page.locator('.page-scroller').last().evaluate(scroller => scroller.scrollTo(0, scroller.scrollHeight))
    await client.see('活动暂未开启～')
    // The refusal was for one request, so the reload lists the goods again.
    await client.page.reload()
    await client.page.getByRole('link').first().tap()
    expect(await client.toast()).toBe('你还未登录')
    await client.arrive('/pages/login/login')
    // This closes the activity in the books themselves, so unlike the single refusal above it
    // lasts beyond one request.
    freeBooks(client.backend.books).open = false
    await client.back()
    await client.arrive('/taoke/free/free')
    await client.page.reload()
    await client.see('活动暂未开启～')
    await client.tap('规则说明')
    expect(await client.toast()).toBe('活动暂未开启')
  })
})

it('copies a tip with the user\'s own links, buys from it and saves its picture', async () => {
  const client = await openClient({
    at: '/taoke/tipoff/tipoff', signedIn: true, answers: { 'clipboard.write': true, 'album': true, 'permissions.request': 1 },
    prepare: ({ books }) => void (tipBooks(books).posts[1]!.msg_text = ['好价', '保温杯 ', '蓝牙耳机 ', '先领券再下单']),
  })
  const { backend, page } = client
  const own = taokeBooks(backend.books)
  const post = tipBooks(backend.books).posts[1]!
  const article = page.locator('article').nth(1)
  await article.getByText('复制文案').tap()
  expect(await client.toast()).toBe('内容已复制')
  const links = own.links.map(({ short_url }) => short_url)
  const copied = (await client.calls('clipboard')).find(({ method }) => method === 'write')!.args[0] as string
  expect(links).toHaveLength(2)
  let rest = 0
  // Line n goes with goodsid[n], and `rest` moves on just for lines that have goods, so lines
  // without goods don't use up a link. The backend's address is removed first, to compare the rest
  // of each link with the books.
  expect(copied.replaceAll(backend.url, '')).toBe(post.msg_text.map((line, n) => line + (post.goodsid[n] ? links[rest++] : '')).join(''))
  await article.getByText('下载图片').tap()
  expect(await client.toast()).toBe('保存成功，快去分享吧！')
  // The next line's button is right below.
  const buy = article.getByText('【去购买】').first()
  // The tap lands 2 pixels above the button's lower edge, where an enlarged touch area of the next
  // button could catch it.
  await buy.tap({ position: { x: 30, y: (await buy.boundingBox())!.height - 2 } })
  await client.arrive(/^\/pages\/webview\/webview/)
  expect(own.links.at(-1)!.goodsid).toBe(post.goodsid[1])
})

it('shows a category\'s own posts first, then those of the chosen tab', async () => {
  const client = await openClient({ at: '/taoke/feedMoment/index', signedIn: true, answers: { album: true }, prepare({ books }) {
    // The second post of this category loses its pictures, so the second download button below has
    // nothing to save.
    momentBooks(books).posts.filter(({ cid }) => cid === 1)[1]!.images = [] // It has only a video.
  } })
  const { backend, page } = client
  // Each request is shortened to category, relation and page, so `301,13,1` is the first page of
  // relation 13 in category 301.
  const asked = () => backend.sent('postTK_feedList').map(({ params }) => [params.cid, params.relation_id, params.page].join())
  const { posts } = momentBooks(backend.books)
  await page.locator('article').first().waitFor()
  const [first] = posts.filter(({ cid }) => cid === 1)
  await page.getByText('下载素材').first().tap()
  // Each picture is saved by its own call, so the calls must match the number of the post's
  // pictures.
  await expect.poll(async () => (await client.calls('album')).length).toBe(first!.images.length)
  await page.getByText('下载素材').nth(1).tap()
  expect(await client.toast()).toBe('暂无素材图')
  await page.getByLabel('图片1').first().tap()
  const viewer = page.locator('.van-image-preview')
  // It covers the whole screen, not just its post.
  await expect.poll(() => viewer.boundingBox()).toEqual({ x: 0, y: 0, ...page.viewportSize() })
  await viewer.tap()
  // The viewer covers the tabs, so the next tap has to wait until it has closed.
  await viewer.waitFor({ state: 'hidden' })
  await page.getByRole('tab', { name: '新手必发' }).tap()
  await client.see('晚安')
  await expect.poll(asked).toEqual(['1,11,1', '301,13,1'])
  const post = page.locator('article').first()
  await post.waitFor()
  // Each list starts at its first post, even though the one before was scrolled down, with its posts or while it was loading.
  const late = holdBack(client, 'postTK_feedList')
  // The first round scrolls a list that has its posts. The second scrolls while the answer for the
  // first is still held back, which covers both cases.
  for (const [tab, request] of [['每日爆款', '101,11,1'], ['宣传素材', '2,12,1']] as const) {
    await page.locator('.page-scroller').last().evaluate(scroller => scroller.scrollBy(0, 900))
    await page.getByRole('tab', { name: tab }).tap()
    // Waiting for the request proves that the tab change took effect before the next scroll.
    await expect.poll(() => asked().at(-1)).toBe(request)
  }
  await late.arrive()
  // A list that kept its scroll position would have its first post higher up, beyond the upper
  // edge. The optional access covers the time before the post exists.
  await expect.poll(async () => (await post.boundingBox())?.y).toBeGreaterThan(100)
  const priced = posts.filter(({ cid }) => cid === 2).find(({ type }) => type === 3)!
  // The button on a picture carries its price, and that text is used to find it.
  await page.locator('li button').filter({ hasText: priced.images[0]!.price }).first().tap()
  await client.arrive(/^\/taoke\/goods\/index\?goodsId=\d+&type=\d$/)
})
