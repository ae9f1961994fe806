/*
 * Tests green passes, which can be exchanged for points, put up for sale or given to another
 * member, along with the pages for the withdrawal quota and for drawn groups. A shared open()
 * enters one of the three operations and notes the holdings beforehand, so a test can state its
 * result as a change in passes and points. The books count both in hundredths, while the forms and
 * the expected values use whole units. Responses are lost or held on purpose, to show that nothing
 * is booked twice and that no outdated quote is displayed.
 */
import { describe, expect, it } from 'vitest'
import { greenPasses } from '../../backend/greenPasses'
import { yuan } from '../../backend/money'
import { passBooks } from '../../backend/verticals/sansan/passes'
import type { EndpointKey } from '../../src/api/endpoints'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast, pickOption } from '../mall'

const friend = '13800000003'

async function open(operation: '闪兑' | '挂卖' | '互转', options: ClientOptions = {}) {
  const client = await openClient({ at: '/sansan/groupMine/mine', signedIn: true, ...options })
  const { books } = client.backend
  // Reads the books anew at each call, so gained() sees what has happened since the snapshot
  // below.
  const held = () => greenPasses.held({ books, user: client.user })
  const before = { passes: held(), points: client.user.credit1 }
  // Waits until the holding is on the page, so the operation is not opened before the data has
  // loaded.
  await client.see(String(before.passes / 100))
  await client.tap(operation)
  return {
    ...client,
    held: before.passes / 100,
    fill: (field: string, value: string) => client.page.getByPlaceholder(field).fill(value),
    /** The change in passes and points since the client opened. */
    gained: () => [(held() - before.passes) / 100, (client.user.credit1 - before.points) / 100],
  }
}

type Opened = Awaited<ReturnType<typeof open>>

/**
 * Turns the conversion round by choosing points in the picker behind the passes button, so that
 * points are given and passes received.
 */
const otherWay = async (client: Opened) => {
  await client.page.getByRole('button', { name: /^绿色通行证/ }).tap()
  await pickOption(client, '积分')
}

describe('green passes', () => {
  // A row holds the title, operation, endpoint whose response gets lost, submit button, page with
  // the records, text of the new record, expected change as [passes, points], and the steps that
  // fill in the form. One pass is worth ten points: 8 passes give [-8, 80], and 15 points give
  // [1.5, -15].
  it.each([
    ['are converted to points', '闪兑', 'postSanGro_convertHandle', '立即闪兑', '/sansan/groupMine/mine', '闪兑转出', [-8, 80], async client => {
      await client.fill('请输入闪兑数量', '8')
    }],
    ['are converted from points', '闪兑', 'postSanGro_convertHandle', '立即闪兑', '/pages/fund/integral', '-15', [1.5, -15], async client => {
      await otherWay(client)
      await client.fill('请输入闪兑数量', '15')
    }],
    ['are listed for sale', '挂卖', 'postSanGro_createOrder', '立即挂卖', '/sansan/groupMine/floorRecord?tab=1', '挂卖中', [-3.5, 0], async client => {
      // Listing takes the 3.5 passes out of the holding at once, while the points stay unchanged
      // because nobody has bought them yet.
      await client.fill('请输入挂卖数量', '3.5')
      await client.fill('请输入挂卖单价', '9.9')
    }],
    ['are transferred to a friend', '互转', 'postSanGro_rollOut', '提交', '/sansan/groupMine/mine', '互转转出', [-2, 0], async client => {
      await client.fill('请输入对方手机号', friend)
      await client.fill('请输入转出数量', '2')
    }],
  ] satisfies [string, Parameters<typeof open>[0], EndpointKey, string, string, string, number[], (client: Opened) => Promise<void>][])(
    '%s once, despite a double tap and a lost response', async (_, operation, endpoint, button, records, record, gained, fill) => {
      const client = await open(operation, { prepare: ({ on }) => on(endpoint).lose(1) })
      await fill(client)
      await client.tapTwice(client.page.getByRole('button', { name: button }))
      // The page must show the new holding although the response never came. The exact match keeps
      // a longer number that contains this one from passing.
      await client.page.locator('.page:last-child .account').getByText(String(client.held + gained[0]!), { exact: true }).waitFor()
      await lookAtLast(client, () => client.tap(button), records)
      // Read from the books after the double tap and the later tap on the same button, so a second
      // booking would double these numbers.
      expect(client.gained()).toEqual(gained)
      await client.see(record)
    })

  it('are not moved for an invalid or excessive amount', async () => {
    const wrong = ['', '0']
    const forms = [
      { operation: '闪兑', field: '请输入闪兑数量', button: '立即闪兑', none: '请输入要闪兑的数量', much: '通行证数量不足' },
      { operation: '挂卖', field: '请输入挂卖数量', button: '立即挂卖', none: '请输入要挂卖的数量', much: '挂卖数量不足' },
      { operation: '互转', field: '请输入转出数量', button: '提交', none: '请输入要转出的数量', much: '转出数量不足' },
    ] as const
    for (const { operation, field, button, none, much } of forms) {
      const client = await open(operation)
      if (operation === '互转') await client.fill('请输入对方手机号', friend)
      // An empty or zero amount gets the "none" message, and one hundredth more than is held gets
      // the "much" message: with 50 held, 50.01 is tried. toFixed(2) cuts off digits that
      // floating-point addition may leave behind.
      const complaints = [...wrong.map(amount => [amount, none]), [(client.held + 0.01).toFixed(2), much]]
      if (operation === '闪兑') {
        // Waits for the minimum to be displayed before 4.99, just below it, is tried.
        await client.see('最少兑换5个')
        complaints.push(['4.99', '不得低于最少兑换量'])
      }
      for (const [amount, complaint] of complaints) {
        await client.fill(field, amount!)
        await client.tap(button)
        // Operation and amount are compared along with the toast, so that a failure tells which
        // case it was.
        expect([operation, amount, await client.toast()]).toEqual([operation, amount, complaint])
      }
      if (operation === '挂卖') {
        // A valid quantity is needed first, otherwise the complaint about the quantity would hide
        // the one about the price.
        await client.fill(field, '1')
        for (const price of wrong) {
          await client.fill('请输入挂卖单价', price)
          await client.tap(button)
          expect([price, await client.toast()]).toEqual([price, '请输入挂卖单价'])
        }
      }
      expect(client.gained()).toEqual([0, 0])
      // The refusals must come from the form itself: none of the three operations may even have
      // been requested.
      for (const key of ['postSanGro_convertHandle', 'postSanGro_createOrder', 'postSanGro_rollOut'] as const) {
        expect(client.backend.sent(key)).toEqual([])
      }
    }
  })

  it('never show a quote for another amount or direction', async () => {
    const client = await open('闪兑')
    const got = client.page.locator('output')
    // Holds the quote for 8, so that it can be released after the quote for 20 is already on the
    // page.
    const first = client.backend.on('postSanGro_convertCalculate').hold()
    await client.fill('请输入闪兑数量', '8')
    await got.tap()
    await first.taken
    await client.fill('请输入闪兑数量', '20')
    await got.tap()
    await expect.poll(() => got.textContent()).toBe('200')
    // The wait starts before the release, or the response could pass unnoticed.
    const late = client.page.waitForResponse(/convert-calculate/)
    first.release()
    await late
    expect(await got.textContent()).toBe('200')
    await otherWay(client)
    // Turning the direction clears the old quote. With a new amount but no quote yet the field
    // shows "--", and after a tap 20 points are quoted as 2 passes.
    expect(await got.textContent()).toBe('0')
    await client.fill('请输入闪兑数量', '20')
    expect(await got.textContent()).toBe('--')
    await got.tap()
    await expect.poll(() => got.textContent()).toBe('2')
  })

  it('convert in one direction only if the operator says so', async () => {
    const client = await open('闪兑', { prepare: ({ books }) => void (passBooks(books).config.convert_point_status = 0) })
    await client.see('最少兑换5个')
    expect(await client.page.getByRole('button', { name: /^绿色通行证/ }).isDisabled()).toBe(true)
    await client.tap('全部')
    // Ten points per pass, rounded to two decimals: a holding of 12.34 becomes 12340 and then
    // 123.4.
    await client.see(String(Math.round(client.held * 1000) / 100))
  })
})

it('the withdrawal quota is read again after a withdrawal, but not from later pages of its log', async () => {
  const client = await openClient({ at: '/sansan/groupMine/withdrawal', signedIn: true })
  const { quota } = passBooks(client.backend.books)
  const last = quota.at(-1)!
  const shown = client.page.locator('.account strong')
  await expect.poll(() => shown.textContent()).toBe(yuan(last.after))
  // The new record brings the quota to zero while the page is open, so the page still shows the
  // earlier value until it asks again.
  quota.push({ ...last, type: '佣金提现', amount: -last.after, after: 0 })
  await client.page.locator('.page-scroller').last().evaluate(scroller => scroller.scrollTo(0, scroller.scrollHeight))
  await client.see('没有更多了')
  // Scrolling has loaded the rest of the log, yet the heading must keep the value read at the
  // start. Only coming back from the withdrawal page renews it.
  expect(await shown.textContent()).toBe(yuan(last.after))
  await client.tap('前往提现')
  await client.arrive('/pages/fund/commission')
  await client.back()
  await expect.poll(() => shown.textContent()).toBe('0.00')
})

it('sold passes and drawn groups show their status', async () => {
  const client = await openClient({ at: '/sansan/groupMine/floorRecord', signedIn: true })
  await client.see('支付总金额:')
  await client.tap('我的挂卖')
  await client.see('挂卖中')
  await client.go('/sansan/groupMine/record')
  await client.tap('已中奖')
  await client.page.getByRole('tabpanel', { name: '已中奖' }).getByText('恭喜中奖').first().waitFor()
  // The first tab asks without a filter, and the tab for won groups asks with check_award 1.
  expect(client.backend.sent('getSanGro_activityOrderList').map(({ params }) => params.check_award)).toEqual(['', 1])
})
