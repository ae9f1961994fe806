/*
 * Acts on courier orders already in the books: paying, refunding, cancelling, and settling a
 * surcharge. `open` signs the test user in and adds lookups that find an order in the backend's
 * books and its card on the page. Tests keep the order object itself, so its number and price can
 * be compared with the card and the recorded payment. Two responses are lost on purpose, to show
 * that money moves only once.
 */
import { expect, it } from 'vitest'
import { expressBooks, foundHeavier } from '../../backend/verticals/express/books'
import type { CourierOrder } from '../../backend/verticals/express/seed'
import { openClient, type ClientOptions } from '../client'
import { openTab, payFromBalance, shownTab } from '../mall'

const list = '/express/order/index'

async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, at: list, ...options })
  const { books } = client.backend
  return {
    ...client,
    // Picks the test user's last matching order. The `!` relies on the books holding one; with no
    // match, the first use of the result would fail.
    last: (wanted: (order: CourierOrder) => boolean) =>
      expressBooks(books).orders.findLast(order => order.user === books.users[1]!.no && wanted(order))!,
    // Searches the tab shown at the moment of use, so the same call finds the card elsewhere after
    // a tab switch.
    card: (order: CourierOrder) => shownTab(client).locator('article').filter({ hasText: order.order_sn }),
    paid: () => client.payments().map(({ number, amount }) => [number, amount]),
  }
}

it('pays an order from its waybill, shows the earnings, and refunds it before pick-up', async () => {
  const client = await open()
  const { user } = client
  const order = client.last(({ order_status }) => order_status === 0)
  const balance = user.credit2
  await client.card(order).getByText('查看详情').tap()
  await client.see('您的快递订单还未支付哦~')
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.see('成功消费')
  await client.tap('立即收下')
  expect(client.paid()).toEqual([[order.order_sn, order.pay_price]])
  await client.see('暂无快递最新状态')
  await client.back()
  await client.card(order).getByText('待揽收').waitFor()

  await openTab(client, '进行中')
  await client.card(order).getByText('取消订单').tap()
  // The refund takes effect although its answer is lost. The page must find this out without
  // asking for a second refund, which the count at the end checks.
  client.backend.on('postEx_refundOrder').lose(1)
  await client.tap('确定')
  await client.card(order).waitFor({ state: 'detached' })
  expect(user.credit2).toBe(balance)
  await openTab(client, '已退款')
  await client.card(order).waitFor()
  expect(client.backend.sent('postEx_refundOrder')).toHaveLength(1)
})

it('keeps a cancelled unpaid order in the full list, and shows the team\'s earnings', async () => {
  const client = await open()
  const order = client.last(({ order_status }) => order_status === 0)
  await client.card(order).getByText('取消支付').tap()
  await client.tap('确定')
  expect(await client.toast()).toBe('取消成功')
  await client.card(order).getByText('用户取消').waitFor()
  expect(await client.card(order).getByText('取消支付').count()).toBe(0)
  await client.tap('团队订单')
  await client.see('【预估】结算佣金')
})

it('pays a surcharge once, from the list of surcharges due', async () => {
  // Assigned inside `prepare`, which has run by the time `openClient` resolves. TypeScript cannot
  // see that, hence the `!` at later uses.
  let order: CourierOrder
  const client = await open({
    at: '/express/overweight/index',
    prepare({ books }) {
      order = expressBooks(books).orders.findLast(each => each.user === books.users[1]!.no && each.status_code === 2)!
      foundHeavier(order, 3)
    },
  })
  // Three extra units at the channel's `more`, plus 100: with `more` at 200, the sum would be 700.
  const sum = order!.channel.more * 3 + 100
  await client.tap('查看详情')
  await client.tap('明细')
  await client.see('补差明细')
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  client.backend.on('postEx_pay').lose(1)
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.arrive(list)
  // One entry, although the first payment response was lost.
  expect(client.paid()).toEqual([[order!.order_sn, sum]])
  await client.back()
  // Going back returns to the list of surcharges due, which must be empty now rather than offer
  // the paid one again.
  await client.see('暂时没有数据')
})
