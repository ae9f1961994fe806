/*
 * Runs one scenario over the order pages of five providers, which differ in their endpoints and
 * parameters. Each row gives the parameters of the unfiltered list, a tab with its filter and the
 * team's endpoint; where a tab or team is undefined, that step is left out. A second test covers
 * cards whose order has no status text or commission.
 */
import { expect, it, test } from 'vitest'
import { providerOrderBooks } from '../../backend/verticals/task/providerOrders'
import { openClient } from '../client'

test.each([
  { page: 'meituan', endpoint: 'getTa_mtOrderList', all: { order_status: -1, pageSize: 10 }, tab: '退款中', one: { order_status: 2 }, team: 'getTa_mtRebateList' },
  { page: 'jutuike', endpoint: 'postTa_jtkOrderList', all: { status: -1, page_size: 10 }, tab: '无效订单', one: { status: 4 }, team: 'postTa_jtkTeamList' },
  { page: 'antplanet', endpoint: 'postTa_myxqOrderList', all: { status: '', pageSize: 10 }, tab: '订单关闭', one: { status: 10 }, team: 'postTa_myxqTeamList' },
  { page: 'xiaoju', endpoint: 'getTa_xjOrderList', all: { status: '', pageSize: 10 }, tab: '已退款', one: { status: 'returned' }, team: undefined },
  { page: 'kuaidian', endpoint: 'getKd_orderList', all: { pageSize: 10 }, tab: undefined, one: {}, team: 'getKd_orderTteamList' },
] as const)('orders at $page are paged and filtered by status, and the team\'s are listed too', async ({ page, endpoint, all, tab, one, team }) => {
  const client = await openClient({ at: `/task/${page}/order`, signedIn: true })
  // Returns the parameters of the latest request, or undefined while there is none, in which case
  // polling tries again.
  const asked = (key: typeof endpoint | typeof team & string = endpoint) => client.backend.sent(key).at(-1)?.params
  // Cards of another tab can remain in the document, so only the visible ones are counted and
  // read.
  const cards = client.page.locator('.order-card').filter({ visible: true })
  await expect.poll(() => cards.count()).toBeGreaterThan(1)
  expect(asked()).toMatchObject({ ...all, page: 1 })
  const numbers = () => cards.locator('.copy-text').evaluateAll(texts => texts.map(text => text.textContent))

  if (tab) {
    await client.page.getByRole('tab', { name: tab }).tap()
    await expect.poll(asked).toMatchObject({ ...one, page: 1 })
  }
  if (!team) return
  // Remembered before the switch, and after the filter if there was one. None of these numbers may
  // turn up among the team's orders.
  const own = await numbers()
  await client.tap('团队订单')
  await expect.poll(() => asked(team)).toMatchObject({ page: 1 })
  await expect.poll(async () => (await numbers()).length).toBeGreaterThan(1)
  expect((await numbers()).filter(number => own.includes(number))).toEqual([])
})

it('shows no status or commission for an order that has none', async () => {
  const client = await openClient({
    at: '/task/meituan/order', signedIn: true,
    prepare({ books }) {
      const own = providerOrderBooks(books)
      // The commission follows from the status: for 4 it is 150 * 0 = 0 with no points, so nothing
      // is shown. For 1 it is 150 * 3 = 450 and 2000 points in hundredths, shown as ￥4.50+20积分.
      own.meituan = [4, 1].map(status => ({ ...own.meituan[0]!, number: `M${status}`, status, rebate_price: 150 * (4 - status), rebate_point: status === 1 ? 20_00 : 0 }))
    },
  })
  await client.see('M4')
  const [without, both] = await client.page.locator('.order-card').allInnerTexts()
  expect(without).not.toMatch(/佣金|使用|退款/)
  expect(both).toMatch(/已使用[^]*￥4\.50\+20积分/)
})
