import { expect, it } from 'vitest'
import type { Backend } from '../../backend'
import type { Books } from '../../backend/books'
import { activityBooks } from '../../backend/verticals/activity/books'
import { openClient } from '../client'
import { openTab, payFromBalance, shownTab } from '../mall'

/** Earphones with two open groups of three; the second group needs one more buyer. */
const earphones = '/activity/details/detailsTwo?goodsId=1&pid=320001'
const fullest = (books: Books) => activityBooks(books).groups.find(({ group }) => group.group_id === 102)!.group

it('opens a group, from the home page to the paid order and its refund', async () => {
  const client = await openClient({ signedIn: true, answers: { 'weChat.share': true }, prepare({ books, on }) {
    books.sales.orders = []
    books.sales.afterSales.pace = 0
    on('postSpe_pay').lose(1)
    on('postSpe_handle').lose(1)
  } })
  const { books } = client.backend
  const user = books.users[1]!
  const balance = user.credit2
  await client.page.locator('.cell img').nth(4).tap()
  await client.see('拼团活动')
  await client.page.locator('.activity-row', { hasText: '240g 重磅纯棉短袖' }).tap()
  await client.tap('我要开团')
  await client.tap('M')
  await client.tap('雾蓝')
  await client.tap('确定')
  await client.see('您正在开团购买')
  await client.tap('支付订单')
  await client.see('暂时无法确认结果')
  await client.tap('支付订单')
  await client.tap('去查看')
  await client.tap('去付款')
  await payFromBalance(client)
  await client.see('支付成功')
  const [order, ...more] = books.sales.orders
  expect(more).toEqual([])
  expect(order!.lines[0]!.sku.spec_values.map(({ spec_value }) => spec_value)).toEqual(['雾蓝', 'M'])
  expect([order!.order_status, balance - user.credit2]).toEqual([2, order!.pay_price])
  expect(books.payments.filter(({ kind, paid }) => kind === 'shopTeam' && paid)).toHaveLength(1)

  await openTab(client, '待发货')
  await shownTab(client).getByText(/240g 重磅纯棉短袖/).tap()
  await client.tap('拼购详情')
  await client.see('已有1人参与')
  await client.tap('邀请好友参团')
  expect(JSON.stringify(await client.calls('weChat'))).toContain(`/activity/spell/details?id=${order!.group!.group_id}&incode=${user.code}`)
  await client.back()
  await client.gone('已有1人参与')
  for (const text of ['申请退款', '退款原因', '不想要了', '确定', '确认提交']) await client.tap(text)
  await expect.poll(() => user.credit2).toBe(balance)
})

it('pays nothing when the group fills up at the checkout, not even an unpaid order for another group', async () => {
  const client = await openClient({ at: earphones, signedIn: true })
  const { backend: { books }, page } = client
  const group = fullest(books)
  const balance = books.users[1]!.credit2
  const goToCheckout = async (button: string) => {
    await client.tap(button)
    await client.tap('确定')
    await client.tap('支付订单')
  }

  // First create an unpaid order for the same goods in a new group.
  await goToCheckout('我要开团')
  await client.see('支付金额')
  await client.back()
  await client.tap('放弃')
  await client.tap('查看订单')
  await client.arrive(/order\/list/)

  await page.evaluate(to => (location.hash = to), `#${earphones}`)
  await client.tap('查看更多')
  await page.getByRole('button', { name: '参团' }).last().tap()
  await client.see('你正在参加陆知夏发起的拼团')
  await client.tap('我要参团')
  await client.tap('确定')
  await client.see('您正在拼团购买')
  group.users.push({ no: '300001', nickname: '何以晴', avatar: '', is_leader: 0 })
  await client.tap('支付订单')
  await expect.poll(client.toast).toBe('该团已满员，请重新开团')
  await client.gone('支付金额')
  expect([books.users[1]!.credit2, books.payments.filter(({ kind }) => kind === 'shopTeam')]).toEqual([balance, []])

  await client.back()
  await client.arrive(/detailsTwo/)
  await page.getByLabel('关闭').filter({ visible: true }).tap()
  await client.see('我要开团')
})

it('names the leader of the group to join only once the open groups are known', async () => {
  let groups: ReturnType<ReturnType<Backend['on']>['hold']>
  const client = await openClient({
    at: `${earphones}&groupId=102`, signedIn: true, prepare: ({ on }) => void (groups = on('getSpe_groupBuyingList').hold()),
  })
  await client.see('3人团')
  expect(await client.find(/^你正在参加/).count()).toBe(0)
  groups!.release()
  await client.see('你正在参加陆知夏发起的拼团')
})

it('does not charge for an order whose group fills up before payment', async () => {
  const client = await openClient({ at: '/activity/spell/details?id=102', signedIn: true })
  const { books } = client.backend
  const group = fullest(books)
  const balance = books.users[1]!.credit2
  await client.tap('参与拼团')
  await client.tap('我要参团')
  await client.tap('确定')
  await client.tap('支付订单')
  await client.see('支付金额')
  await expect.poll(() => books.sales.orders.at(-1)!.group).toBe(group)
  group.users.push({ no: '300002', nickname: '沈星河', avatar: '', is_leader: 0 })
  await payFromBalance(client)
  await expect.poll(client.toast).toBe('该团已满员，请重新开团')
  expect([books.users[1]!.credit2, books.sales.orders.at(-1)!.order_status]).toEqual([balance, 6])
})
