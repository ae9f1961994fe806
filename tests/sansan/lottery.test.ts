/*
 * Follows a raffle for a local shop's goods from the activity list to its result, and checks
 * balance, passes and orders in the backend's books. `open` clears the orders first, so the entry
 * made by a test is the only one on the page and the first in the books. The draw is simulated by
 * setting the result on the order and moving the activity's end three days back. Further cases
 * cover a user who cannot take part and an entry left unpaid.
 */
import { expect, it } from 'vitest'
import { greenPasses } from '../../backend/greenPasses'
import { yuan } from '../../backend/money'
import { day } from '../../backend/times'
import { localBooks } from '../../backend/verticals/o2o'
import { openClient, type ClientOptions } from '../client'
import { enterPassword, openTab, shownTab } from '../mall'

/** Opens a client with no raffle entries yet. */
async function open(options: ClientOptions = {}) {
  const client = await openClient({
    at: '/sansan/group/goods', signedIn: true, ...options,
    // Stands after the spread options and so replaces their `prepare`, which it then calls itself.
    // The orders are cleared first, so a caller's step can still add some.
    prepare(backend) {
      localBooks(backend.books).orders = []
      options.prepare?.(backend)
    },
  })
  const { backend: { books }, user } = client
  return {
    ...client,
    town: localBooks(books),
    rows: shownTab(client).locator('article'),
    /** The user's balance and passes. */
    held: () => [user.credit2, greenPasses.held({ books, user })] as const,
  }
}

it.each([
  ['won', 1, '恭喜中奖'],
  ['lost, and paid back', 2, '遗憾未中奖'],
] as const)('raffles a local shop\'s goods, from the activity list to the draw: %s', async (_, check_award, words) => {
  const client = await open()
  const { town, rows, held } = client
  const [money, passes] = held()
  const [activity] = town.activities as [typeof town.activities[0]]
  await client.page.getByRole('button', { name: activity.goods.title }).first().tap()
  await client.see('立即抢购')
  // The address has to carry both the goods and the activity, as the goods' id alone does not name
  // the raffle.
  expect(await client.address()).toBe(`/o2o/detail/detail?id=${activity.goods.id}&aid=${activity.id}`)
  await client.tap('立即抢购')
  await client.page.getByPlaceholder('请输入手机号').fill('13800000002')
  await client.tap('确定支付')
  await enterPassword(client)
  await client.arrive('/sansan/groupOrder/order')
  await rows.getByText('未开奖').waitFor()
  // Before the draw there must be nothing to redeem. The wait above ensures that the row is
  // already drawn when this is counted.
  expect(await rows.getByText('立即使用').count()).toBe(0)
  expect(held()).toEqual([money - activity.price, passes - activity.green_pass])

  const [order] = town.orders as [typeof town.orders[0]]
  // The result goes on the order and the end time on the activity; the tab is opened only after
  // both are changed.
  order.bought!.check_award = check_award
  activity.ends_at = Date.now() - 3 * day
  await openTab(client, check_award === 1 ? '待使用' : '已退款')
  await rows.getByText(words).waitFor()
  // A winner stays charged for the price and the passes, while a loser has both back in full.
  expect(held()).toEqual(check_award === 1 ? [money - activity.price, passes - activity.green_pass] : [money, passes])
  await rows.getByText(activity.goods.title).tap()
  await client.see('团购信息')
  await client.see(words)
  // The voucher's code may appear for a winner only, so a refunded entry cannot show a code.
  expect(await client.page.getByText(order.bought!.vouchers[0]!.verify_code).count()).toBe(check_award === 1 ? 1 : 0)
})

it('shows why the user cannot take part, and opens nothing', async () => {
  const client = await open()
  const { user, backend: { books }, town: { activities: [activity] }, held } = client
  // Moves the negative of what is held, which brings the passes to zero.
  greenPasses.move({ books, user }, '购买消耗', -held()[1])
  const tap = () => client.page.getByRole('button', { name: activity!.goods.title }).first().tap()
  await tap()
  await client.see('您的通行证不足，暂不能参团')
  // The dialog has to be closed before the same activity can be tapped again.
  await client.tap('确定')
  // Going offline gives the second tap a different reason to fail, which must be reported in its
  // own words and again leave the user on the list.
  await client.setNetwork({ offline: true })
  await tap()
  expect(await client.toast()).toBe('网络状态不好~')
  expect(await client.address()).toBe('/sansan/group/goods')
})

it('lets an unpaid entry be paid with the trading password, or deleted', async () => {
  const client = await open()
  const { town, held } = client
  const [activity] = town.activities as [typeof town.activities[0]]
  const [money] = held()
  // Creates an entry and abandons the payment, then goes to the list where the unpaid entry is
  // shown. It runs twice, once for paying and once for deleting.
  const order = async () => {
    await client.go(`/o2o/order/index?id=${activity.goods.id}&aid=${activity.id}`)
    await client.page.getByPlaceholder('请输入手机号').fill('13800000002')
    await client.tap('确定支付')
    await client.see('请输入交易密码')
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.tap('放弃')
    await client.arrive('/o2o/order/order')
    await client.go('/sansan/groupOrder/order')
    await client.see('未支付')
  }
  await order()
  await client.tap('去付款')
  await enterPassword(client)
  await client.gone('未支付')
  // The balance was read before the entry was made, so the difference covers both steps: exactly
  // one price, with nothing taken for the unpaid entry.
  expect(yuan(money - held()[0])).toBe(yuan(activity.price))
  // Removes the paid entry, so the second round starts with an empty list and the final check can
  // expect no orders.
  town.orders = []

  await order()
  await client.tap('删除订单')
  await client.see('是否删除此订单?')
  await client.tap('确认')
  await client.gone('未支付')
  expect(town.orders).toEqual([])
})
