/*
 * Tests the goods pages of the outside marketplaces: paying points for a coupon, authorising
 * Taobao, logging in on the way, and leaving for the marketplace's app or copying a code.
 * openGoods prepares one offer with known prices, opens its page and adds two measures, the points
 * spent and the number of calls to other apps. Amounts in the books are whole hundredths, while
 * the page shows decimals. Many tests hold, drop or refuse a response to check what a second tap
 * does.
 */
import { describe, expect, it } from 'vitest'
import { taokeBooks } from '../../backend/verticals/taoke'
import type { Offer } from '../../backend/verticals/taoke/seed'
import { openClient, type Client, type ClientOptions } from '../client'

/** A marketplace's first goods, with `change` applied. */
const goodsOf = (backend: Client['backend'], code: number, change: Partial<Offer> = {}) =>
  Object.assign(taokeBooks(backend.books).marketplaces[code - 1]![0]!, change)

/** Opens those goods' page. Their 6.60 coupon costs 3.3 points per yuan unless `change` overrides it. */
async function openGoods(
  code: number, { change, leave = true, ...options }: ClientOptions & { change?: Partial<Offer>; leave?: boolean } = {},
) {
  // The id is built from the marketplace's number, so marketplace 2 gets 200100. prepare writes
  // the same id into the offer, which lets the page find it.
  const id = `${code}00100`
  const client = await openClient({
    at: code === 5 ? `/taoke/goodstwo/goods?type=5&id=${id}` : `/taoke/goods/index?goodsId=${id}&type=${code}`,
    signedIn: true, answers: { apps: true, clipboard: true }, ...options,
    // This stands after `...options` so that a caller's prepare doesn't replace it. The caller's
    // is run last and can therefore change what was set up here.
    prepare(backend) {
      // `change` is merged last and wins over these defaults. They cost 660 × 3.3 = 2178
      // hundredths, shown as 21.78 points.
      goodsOf(backend, code, { goodsid: id, coupon: 660, pointRate: '3.3', ...change })
      if (leave) taokeBooks(backend.books).authorised.taobao.add('100002')
      options.prepare?.(backend)
    },
  })
  const { books } = client.backend
  // The balance is read after opening, so a balance set by a test's own prepare isn't counted as
  // spending.
  const before = books.users[1]!.credit1
  return {
    ...client,
    /** The points spent, in hundredths. */
    spent: () => before - books.users[1]!.credit1,
    opened: async () => (await client.calls('apps')).length,
  }
}

describe('the points for a coupon', () => {
  it('are deducted once despite repeated taps, reloads and late responses', async () => {
    const client = await openGoods(1, { prepare: ({ on }) => {
      // The delay keeps the first deduction unanswered while the further clicks arrive. The link
      // is then refused once, after the points have been paid.
      on('postTk_desCpsPoint').slow(300)
      on('postTk_getLinkWithoutAuth').refuse({ code: 400, msg: '转链失败' }, 1)
    } })
    await client.tap('自购返')
    await client.see('是否使用21.78积分兑换优惠券或折扣价')
    // The three clicks run in one go inside the page, leaving the client no time to render a
    // disabled button between them. Separate taps would wait for the button and miss this case.
    await client.find('立即兑换').evaluate((button: HTMLButtonElement) => [1, 2, 3].forEach(() => button.click()))
    await client.see('转链失败')
    await client.gone('立即兑换')
    // The points are already paid, so this tap must go straight on to the app without asking for
    // them again.
    await client.tap('自购返')
    await expect.poll(client.opened).toBe(1)
    await client.page.reload()
    await client.tap('立即领券') // Another purchase costs points again.
    await client.see('是否使用21.78积分兑换优惠券或折扣价')
    // Seeing the question again doesn't deduct anything; that would take a confirmation. The count
    // still covers just the first purchase.
    expect(client.backend.sent('postTk_desCpsPoint')).toHaveLength(1)
    expect(client.spent()).toBe(21_78)
    expect(client.backend.books.entries.filter(({ name }) => name === '兑换优惠券').map(({ amount }) => amount)).toEqual([-21_78])
  })

  it('are requested again when the request never arrived, and deducted once', async () => {
    const client = await openGoods(2)
    await client.tap('自购返')
    await client.see('立即兑换')
    let lost = 0
    // `lost` is 0 for the first request, which is aborted before it reaches the backend. Later
    // ones find a higher count and pass.
    await client.page.route('**/des-cps-point', route => (lost++ ? route.continue() : route.abort()))
    await client.tap('立即兑换')
    await expect.poll(() => lost).toBe(1)
    // Asking for an enabled button makes the tap wait until the client has dealt with the failed
    // request.
    await client.page.getByRole('button', { name: '立即兑换', disabled: false }).tap()
    await client.tap('继续')
    await expect.poll(client.opened).toBe(1)
    expect(client.spent()).toBe(21_78)
  })

  // Marketplace 4 charges for the price difference: 30 − 10 = 20 hundredths at rate 1 is 0.2
  // points, and 3330 − 3000 = 330 at 1.1 is 3.63. Marketplace 5 charges the 6.60 coupon as it is,
  // without the default rate of 3.3.
  it.each([
    [4, '0.2', { origin_price: 30, price: 10, pointRate: '1' }],
    [4, '3.63', { origin_price: 33_30, price: 30_00, pointRate: '1.1' }],
    [5, '6.6', {}],
  ])('are exact to the last decimal: marketplace %s charges %s', async (code, points, change) => {
    const client = await openGoods(code, { change })
    await client.tap('自购返')
    await client.see(`是否使用${points}积分兑换优惠券或折扣价`)
    await client.tap('立即兑换')
    await expect.poll(client.opened).toBe(1)
    // Rounding removes any binary remainder of the multiplication, since the books hold whole
    // hundredths: 3.63 becomes 363.
    expect(client.spent()).toBe(Math.round(Number(points) * 100))
    expect(await client.stored('vphopen')).toBe(code === 4 ? 1 : null)
  })

  it('must suffice, or the user is offered ways to earn more', async () => {
    // One hundredth short of the 6.6 points needed, the closest balance that must still be turned
    // down.
    const client = await openGoods(5, { prepare: ({ books }) => void (books.users[1]!.credit1 = 6_59) })
    await client.tap('自购返')
    await client.tap('立即兑换')
    await client.see('你的积分不足')
    // The shortage is found without asking the backend for a deduction.
    expect(client.backend.sent('postTk_desCpsPoint')).toHaveLength(0)
  })
})

describe('Taobao goods', () => {
  it('earn commission only after authorisation, and reload when the user returns from it', async () => {
    // These answers replace the default ones as a whole, so `apps` isn't answered in this test.
    const client = await openGoods(1, { leave: false, answers: { clipboard: true }, change: { pointRate: '' } })
    await client.tap('自购返')
    await client.arrive(/^\/pages\/webview\/webview/)
    // The hold must be in place before going back, because the return itself starts the reload.
    const reload = client.backend.on('postTk_goodsDetail').hold()
    await client.back()
    await client.arrive(/^\/taoke\/goods/)
    // Waiting until the request has been made ensures that the tap below falls between the request
    // and its answer.
    await reload.taken
    await client.tap('分享赚') // The tap waits for the answer.
    reload.release()
    await client.see(/口令:.*x￥/)
    await client.tap('复制口令')
    expect(await client.toast()).toBe('内容已复制')
    expect(taokeBooks(client.backend.books).links).toHaveLength(1)
  })

  it('request authorisation in the Taobao app when its SDK is available', async () => {
    const client = await openGoods(1, { leave: false, change: { pointRate: '' }, answers: {
      'taobao.init': true, 'taobao.login': { code: 0 }, 'taobao.taobaoOauth': { info: { state: 's', code: 'c' } }, 'taobao.detailPage': { code: 0 },
    } })
    await client.tap('自购返')
    // The first request came from opening the page and the second follows the authorisation.
    // Tapping before the second could still meet the old state.
    await expect.poll(() => client.backend.sent('postTk_goodsDetail')).toHaveLength(2)
    await client.tap('自购返')
    await expect.poll(async () => (await client.calls('taobao')).at(-1)).toMatchObject({ method: 'detailPage' })
  })
})

it('sends guests to log in instead of to a marketplace', async () => {
  const client = await openGoods(3, { signedIn: false })
  await client.tap('分享赚')
  expect(await client.toast()).toBe('你还未登录')
  await client.arrive('/pages/login/login')
  expect(client.backend.sent('postTk_getLink')).toHaveLength(0)
})

it('asks nobody for Taobao\'s authorisation who has given it before they logged in', async () => {
  const client = await openGoods(1, { signedIn: false, answers: { 'apps': true, 'clipboard': true, 'signIn.weChat': { code: 'known' } }, prepare({ books }) {
    // This ties the account behind the WeChat code `known` to an existing user, so logging in
    // leads to that user and not to a new one.
    books.accounts.set('wechat known', books.users[1]!.no)
  } })
  await client.tap('分享赚')
  await client.arrive('/pages/login/login')
  await client.page.getByRole('checkbox').filter({ visible: true }).tap()
  await client.tap('微信授权登录')
  await client.arrive(/taoke.goods/)
  await client.tap('分享赚')
  // The goods' link is requested directly, which shows that the authorisation was recognised after
  // the login.
  await expect.poll(() => client.backend.sent('postTk_getLinkWithoutAuth')).toHaveLength(1)
})

it.each([
  ['/taoke/goods/index?type=2', '参数传递错误'],
  ['/taoke/goodstwo/goods?type=6&id=500100', '考拉模块已下架'],
])('leaves %s, which identifies no available goods', async (at, why) => {
  const client = await openClient({ at, signedIn: true })
  expect(await client.toast()).toBe(why)
  await client.arrive('/pages/index/index')
  expect(client.backend.sent('postTk_goodsDetail')).toHaveLength(0)
})

describe('Kuaishou goods', () => {
  it('are found by channel and keyword, and pass their commission to the goods page', async () => {
    const client = await openClient({ at: '/taoke/kwai/kwai?keyword=瑜伽', signedIn: true, phone: 'ios', answers: { clipboard: true } })
    await client.see(/瑜伽垫/)
    await client.page.getByRole('button', { name: '全部分类' }).tap()
    await client.tap('运动户外')
    // Choosing a category must keep the keyword from the address and start from the first page
    // again.
    await expect.poll(() => client.backend.sent('getTk_kwaiGoodsList').at(-1)?.params).toMatchObject({ pageIndex: '1', keyword: '瑜伽', channelId: '7' })
    const row = client.page.locator('.goods-card').filter({ hasText: '瑜伽垫' }).first()
    // The amount is taken from the list rather than written here, so the button on the goods page
    // has to show the same one.
    const earning = /自购返¥([\d.]+)/.exec(await row.innerText())![1]!
    await row.tap()
    await client.arrive(/^\/taoke\/kwai\/details\?id=\d+$/)
    await client.page.getByRole('button', { name: new RegExp(`^${earning}元.*自购返$`) }).tap()
    expect(await client.toast()).toBe('已复制口令，请打开快手购买')
    await client.tap('分享赚')
    await client.tap('复制口令')
    expect(await client.toast()).toBe('已复制，快去分享或购买吧~')
    // On this phone the purchase goes through a copied code, and no call to another app is made.
    expect(await client.calls('apps')).toEqual([])
  })
})
