/*
 * Exchanges vouchers for balance and browses the points that pay them out, comparing the pages
 * with the backend's books and the requests it received. In the voucher tests, `exchanged` puts
 * the booked amounts next to the change in balance, so a double booking or a missing credit shows
 * up in one comparison. The points test controls when a response arrives, to see that a late one
 * does not end up under the wrong tab.
 */
import { describe, expect, it } from 'vitest'
import { networkBooks } from '../../backend/verticals/sansan/network'
import { timeText } from '../../backend/times'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast } from '../mall'

describe('vouchers', () => {
  async function open(options: ClientOptions = {}) {
    const client = await openClient({ at: '/sansan/fangMine/voucher', signedIn: true, ...options })
    // Read once at the start; later gains are measured against it.
    const balance = client.user.credit2
    const field = client.page.getByPlaceholder('请输入抵用券兑换数量')
    return {
      ...client, field,
      /** In yuan. */
      exchanged: () => [
        networkBooks(client.backend.books).exchanges.map(({ amount }) => amount / 100), (client.user.credit2 - balance) / 100,
      ],
    }
  }

  it.each([
    ['on a double tap', () => {}],
    ['when the response is lost', ({ on }) => on('postSanLf_voucherConvert').lose(1), true],
  ] satisfies [string, ClientOptions['prepare'], lost?: true][])('are exchanged for balance once, %s, and the records show it', async (_, prepare, lost?) => {
    const client = await open({ prepare })
    // The records are opened while still empty, so the new record can only appear later if the
    // page loads them again.
    await client.tap('兑换记录')
    await client.see('暂时没有数据')
    await client.page.getByRole('button', { name: '兑换余额' }).tap()
    await client.field.fill('12.50')
    // Without `exact`, the name would also match the buttons for the balance and the records,
    // which contain the same word.
    await client.tapTwice(client.page.getByRole('button', { name: '兑换', exact: true }))
    if (lost) await lookAtLast(client, () => client.tap('兑换'), '/sansan/fangMine/voucher?tab=2')
    else await client.arrive('/sansan/fangMine/voucher')
    // Booked twice, this would read [[12.5, 12.5], 25].
    expect(client.exchanged()).toEqual([[12.5], 12.5])
    await client.see(timeText(networkBooks(client.backend.books).exchanges[0]!.at))
  })

  it('are not exchanged for an invalid or excessive amount, and a directly opened page stays open', async () => {
    // Opened directly, the page has no earlier page to return to, so it must stay in place after
    // the exchange.
    const client = await open({ at: '/sansan/fangMine/transfer' })
    await client.tap('全部')
    // The field is filled after the tap with some delay, and the amount may only be read once it
    // is above zero.
    await expect.poll(() => client.field.inputValue().then(Number)).toBeGreaterThan(0)
    const held = Number(await client.field.inputValue())
    // `toFixed` matters for the excess: adding 0.01 to a decimal can leave a long binary
    // remainder, which would be an invalid number of digits rather than just too much.
    for (const [amount, complaint] of [
      ['', '请输入要兑换的数量'], ['0.00', '请输入要兑换的数量'], [(held + 0.01).toFixed(2), '超出最大持有量'],
    ]) {
      await client.field.fill(amount!)
      await client.tap('兑换')
      expect([amount, await client.toast()]).toEqual([amount, complaint])
    }
    // The refusals above must come from the page itself, before a request is made.
    expect(client.backend.sent('postSanLf_voucherConvert')).toEqual([])
    await client.field.fill(String(held))
    await client.tap('兑换')
    await client.see('兑换成功')
    expect(client.exchanged()).toEqual([[held], held])
    expect(await client.address()).toBe('/sansan/fangMine/transfer')
    await client.see('可用:0抵用券')
  })
})

it('points show their source and the vouchers they pay out, filtered by kind and date', async () => {
  const client = await openClient({ at: '/sansan/fangMine/points', signedIn: true })
  const cards = client.page.getByRole('link')
  await client.see('购物所得')
  // A late response for another kind must not be shown for this one.
  const late = client.backend.on('getSanLf_pointMerchantList').hold()
  // The anchors demand the whole text, so a longer label containing these words is not tapped.
  await client.tap(/^补贴积分$/)
  // Ensures that the held request is the one for this kind before the tab is switched.
  await late.taken
  await client.page.getByRole('tab', { name: '潮客积分' }).tap()
  await client.see('推荐所得')
  // Listening starts before the release, otherwise the response could pass unnoticed.
  const answer = client.page.waitForResponse(/merchant-list/)
  late.release()
  await answer
  await expect.poll(() => cards.getByText('店铺业绩').count()).toBe(0)

  await cards.first().tap()
  await client.see('待兑换')
  await client.see('兑换抵用券:0')
  // Points still waiting for exchange have paid nothing out, so the page must not even ask for a
  // payout log.
  expect(client.backend.sent('getSanLf_pointBonusLog')).toEqual([])
  await client.back()
  await client.page.getByRole('tab', { name: '业务积分' }).tap()
  await cards.filter({ hasText: '业绩补贴' }).last().tap()
  await client.see('分红结束')
  await client.see('分红明细')

  await client.go('/sansan/fangMine/points')
  await client.tap('请选择开始时间')
  // Confirms the date that the picker offers; the check below tests its format, not a particular
  // day.
  await client.tap('确定')
  await expect.poll(() => client.backend.sent('getSanLf_pointUserList').at(-1)!.params.start_time).toMatch(/^\d{4}-\d\d-\d\d$/)
  await client.page.getByRole('button', { name: '清空时间' }).tap()
  // Clearing must send a new request with both dates emptied. Other parameters of that request are
  // ignored here.
  await expect.poll(() => client.backend.sent('getSanLf_pointUserList').at(-1)!.params).toMatchObject({ start_time: '', end_time: '' })
})
