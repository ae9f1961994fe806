/*
 * Buys membership levels on the level page and checks which package was charged and which level
 * the user holds afterwards. The tests change the list of packages in the backend while the
 * payment sheet or a question is open, then leave and return so that the client reads it again.
 * What counts is that the purchase follows the tapped package and not its old place in the list.
 */
import { expect, it } from 'vitest'
import { testUser } from '../../backend/seed/users'
import { memberBooks } from '../../backend/verticals/member/books'
import { openClient, type ClientOptions } from '../client'

const levels = '/member/index/index'

async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, at: levels, ...options })
  const { books } = client.backend
  return {
    ...client,
    own: memberBooks(books),
    paid: () => client.payments().map(({ pay_type, amount }) => [pay_type, amount]),
  }
}

it.each([
  ['the payment sheet', '支付金额'], ['the question about the last payment', '上一笔没有收到结果，可能已成功'],
])('buys the package that was tapped, even if the list is reordered under %s', async (_, shown) => {
  const isAsked = shown !== '支付金额'
  const client = await open({
    prepare: ({ books }) => void (memberBooks(books).newScheme = false),
    stored: isAsked ? { sent: { [`${testUser.no} vip`]: { at: Date.now(), page: '/member/index/record' } } } : {},
  })
  const { own, user, backend } = client
  const gold = own.levels[1]!
  const [season, year] = gold.packages
  await client.tap(year!.title)
  await client.see(shown)
  gold.packages = [year!, season!]
  // Counts the readings of the list so far. The test goes on only after one more, because paying
  // earlier would use the old order of packages.
  const asked = backend.sent('postMe_list').length
  await client.leaveAndReturn()
  await expect.poll(() => backend.sent('postMe_list').length).toBe(asked + 1)
  if (isAsked) await client.tap('继续')
  await client.tap('支付宝支付')
  await client.tap('立即支付')
  await client.tap('支付成功')
  await client.see('钻石会员')
  await client.gone(year!.title)
  // The id of 0 is the place of the year card after the swap. It was 1 when tapped, and 1 would
  // now buy the season card.
  expect(backend.sent('postMe_Pay').map(({ params }) => params)).toEqual([{ pay_type: 1, id: 0, level_id: gold.id, code: '', source: '' }])
  expect(client.paid()).toEqual([[1, year!.price]])
  expect(user.user_level.name).toBe(gold.name)
})

it('closes the payment sheet when the package is no longer sold', async () => {
  const client = await open({ prepare: ({ books }) => void (memberBooks(books).newScheme = false) })
  await client.tap('金牌终身卡')
  await client.see('支付金额')
  // Removes the package that is open in the sheet, the last in its list.
  client.own.levels[1]!.packages.pop()
  await client.leaveAndReturn()
  expect(await client.toast()).toBe('套餐已变更，请重新选择')
  await client.gone('支付金额')
  await client.tap('金牌年卡')
  await client.see('支付金额')
})

it('a level paid in the mini program shows on return, and is listed', async () => {
  const client = await open({
    prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
  })
  await client.see('已获得永久权益;')
  await client.tap('金牌季卡')
  await client.tap('微信小程序')
  await client.tap('立即支付')
  await client.tap('支付并返回')
  await client.see(/VIP会员\d{4}-\d\d-\d\d到期;/)
  const { order_no } = client.own.levelOrders.at(-1)!
  // The 39_90 cents recorded as paid are passed to the mini program as 39.90.
  expect((await client.calls('weChat')).at(-1)!.args).toMatchObject([{ path: `pages/index/index?payParam=${order_no}/vip/39.90/0/0` }])
  expect(client.paid()).toEqual([[7, 39_90]])

  await client.go('/member/index/record')
  await client.see(order_no)
  await client.page.getByRole('tab', { name: '团队订单' }).tap()
  await client.see('分佣类型:')
  await client.see('￥10.24')
})
