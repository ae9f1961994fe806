/*
 * Takes a raffle of the mall from the goods page through payment to the draw, and checks the pages
 * against the backend's books. `open` adds helpers to the client: `checkOut` walks to the order
 * page, `held` reads balance and passes, and `ordered` finds the orders of this raffle. The draw
 * is not waited for: a test writes the result into the order and moves the end of the raffle into
 * the past. Balances read before an action serve as the baseline for what follows.
 */
import { describe, expect, it } from 'vitest'
import { greenPasses } from '../../backend/greenPasses'
import { yuan } from '../../backend/money'
import { mallRaffles } from '../../backend/raffles'
import { day } from '../../backend/times'
import { openClient, type Client, type ClientOptions } from '../client'
import { enterPassword, openTab, shownTab } from '../mall'

/** Uses the second raffle, whose goods come in several colours. */
async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, at: '/pages/mine/mine', ...options })
  const { backend: { books }, user } = client
  const raffle = mallRaffles(books)[1]!
  return {
    ...client,
    raffle,
    rows: shownTab(client).locator('article'),
    payBar: client.page.locator('.pay-bar').last(),
    // Reads the books anew on each call, as [balance, passes], so calls before and after a step
    // can be compared.
    held: () => [user.credit2, greenPasses.held({ books, user })] as const,
    // Matches by identity: an order counts only if it refers to the very raffle object picked
    // above.
    ordered: () => books.sales.orders.filter(order => order.raffle === raffle),
    // The same button text is tapped twice: first on the goods page, then in the quantity panel.
    // Waiting for the panel in between keeps the second tap from landing on the first button
    // again.
    async checkOut() {
      await client.go(`/sansan/groupMall/goodsDetail?goodsId=${raffle.goods.id}&aid=${raffle.id}`)
      await client.tap('立即购买')
      await client.see('购买数量')
      await client.tap('立即购买')
      await client.see('总计:')
    },
  }
}

describe('a raffle of the mall', () => {
  // The two lost cases differ only in the time since the draw. After half a day the user is still
  // charged, after three days the money and passes are back and the order is under another tab.
  it.each([
    ['won', 1, 0.5, '待发货', '恭喜中奖'],
    ['lost', 2, 0.5, '待发货', '遗憾未中奖'],
    ['lost and paid back', 2, 3, '已取消', '遗憾未中奖'],
  ] as const)('goes from the goods page to the draw, shown alike in list, order and records: %s', async (_, award, daysAgo, tab, words) => {
    const client = await open()
    const { raffle, rows, held, ordered } = client
    const [money, passes] = held()
    await client.checkOut()
    await client.tap('支付订单')
    await enterPassword(client)
    await client.arrive('/sansan/groupMall/list')
    await rows.filter({ hasText: raffle.name }).getByText('未开奖').waitFor()
    expect(held()).toEqual([money - raffle.price, passes - raffle.green_pass])
    // The cast only satisfies the compiler; the length in the next check proves that there is
    // exactly one order.
    const [order] = ordered() as [ReturnType<typeof ordered>[0]]
    expect([order.order_status, order.order_type, ordered().length]).toEqual([2, 16, 1])

    // The result and the end time must both be set before the tab is opened, since the list is to
    // show the outcome of a finished raffle.
    Object.assign(order, { check_award: award })
    raffle.ends_at = Date.now() - daysAgo * day
    await openTab(client, tab)
    const row = rows.filter({ hasText: raffle.name })
    await row.getByText(words).waitFor()
    expect(await row.getByRole('button', { name: '提醒发货' }).count()).toBe(award === 1 ? 1 : 0)
    // With 3 days both values equal the baseline again. With 0.5 days the price and the passes are
    // still gone, whether the user won or lost.
    expect(held()).toEqual(daysAgo > 2 ? [money, passes] : [money - raffle.price, passes - raffle.green_pass])
    client.backend.on('postOr_merchantMobile').refuse({ code: 200, data: { merchant_mobile: '' } })
    await row.getByText(raffle.goods.title).tap()
    await client.tap('联系客服')
    expect(await client.toast()).toBe('暂无客服')
    await client.see(words)
    await client.see(`+${raffle.green_pass / 100}通行证`)
    await client.go('/sansan/groupMall/record')
    await client.see('已中奖')
    await client.rest()
    // The records open on the winners, so the lost cases depend on this switch.
    await client.page.getByRole('tab', { name: award === 1 ? '已中奖' : '未中奖' }).tap()
    await rows.filter({ hasText: '开奖日期' }).filter({ hasText: raffle.name }).getByText(words).waitFor()
  })

  // Each failure is a function of `on`, because it has to be set in the middle of the test, after
  // a first quote has succeeded.
  it.each([
    ['refused', (on: Client['backend']['on']) => on('postSh_orderExpenses').refuse({ code: 500, msg: '库存不足', data: {} })],
    ['lost', (on: Client['backend']['on']) => on('postSh_orderExpenses').lose()],
  ])('orders the last quoted quantity after a new quote was %s', async (how, fail) => {
    const client = await open()
    const { raffle, payBar, backend, ordered, page } = client
    await client.checkOut()
    const more = page.locator('.van-stepper__plus').last()
    await more.tap()
    // The quote for two must have arrived before the failure is set, or that quote would be the
    // one to fail.
    await expect.poll(() => payBar.innerText()).toContain(yuan(raffle.price * 2))
    fail(backend.on)
    await more.tap()
    // The step to three gets no quote, so the field has to show two, the last quantity with a
    // known price.
    await expect.poll(() => page.locator('.van-stepper__input').last().inputValue()).toBe('2')
    backend.on('postSh_orderExpenses').normal()
    await client.tap('支付订单')
    if (how === 'lost') await client.tap('支付订单') // The first tap only requested the quote again.
    await enterPassword(client)
    await client.arrive('/sansan/groupMall/list')
    // Quantity and price must belong together: 2 pieces at twice the raffle's price, not 3 at the
    // price of 2.
    expect(ordered().map(({ lines, pay_price }) => [lines[0]!.number, pay_price])).toEqual([[2, raffle.price * 2]])
  })

  it('charges nothing when passes are insufficient, and lets an unpaid order be cancelled or paid', async () => {
    const client = await open()
    const { raffle, rows, held, ordered, backend: { books }, user } = client
    const [money, passes] = held()
    // Empties the passes but leaves the balance alone, so a refusal can only be about the passes.
    greenPasses.move({ books, user }, '购买消耗', -passes)
    await client.checkOut()
    await client.tap('支付订单')
    expect(await client.toast()).toBe('通行证不足')
    expect([ordered(), held()[0]]).toEqual([[], money])

    // Puts back the same amount, which makes the values read at the start valid again for the
    // final check.
    greenPasses.move({ books, user }, '退款退回', passes)
    await client.tap('支付订单')
    await client.see('请输入交易密码')
    // Closing the password prompt and giving up leaves an order that exists but is not paid.
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.tap('放弃')
    await client.arrive('/sansan/groupMall/list')
    const row = rows.filter({ hasText: raffle.name })
    await row.getByText('未支付').waitFor()
    await row.getByRole('button', { name: '去付款' }).tap()
    await enterPassword(client)
    await row.getByText('未开奖').waitFor()
    expect(held()).toEqual([money - raffle.price, passes - raffle.green_pass])
  })
})
