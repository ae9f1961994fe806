/*
 * Exercises the shopkeeper's pages in a browser and compares what they show with the backend's
 * records. Each test opens its own client through open, which adds the local records, the test
 * user's shop and a setter for the scanner's answer. The shop is looked up once, so later checks
 * on it rely on the backend changing that same object in place. Lost and held answers are set up
 * before the request that meets them.
 */
import { expect, it } from 'vitest'
import { testUser } from '../../backend/seed/users'
import { localBooks } from '../../backend/verticals/o2o'
import { openClient, type ClientOptions } from '../client'
import { payFromBalance } from '../mall'

/** Opens a page for the test user, who owns a shop. */
async function open(at: string, options: ClientOptions = {}) {
  const client = await openClient({ at, signedIn: true, stored: { lat: 30.27, lng: 120.15 }, ...options })
  const town = localBooks(client.backend.books)
  return {
    ...client,
    town,
    shop: town.shops.find(({ owner }) => owner === testUser.no)!,
    scan: (text: string | null) => client.page.evaluate(read => void (window.phone.answers.scanner = read), text),
  }
}

it('redeems a local shop\'s voucher only once', async () => {
  const client = await open('/pages/mine/mine')
  const [goods] = client.shop.goods
  await client.go(`/o2o/order/index?id=${goods!.id}&aid=`)
  await client.page.getByPlaceholder('请输入手机号').fill('13800000002')
  await client.tap('确定支付')
  await payFromBalance(client)
  await client.arrive(/paySuccess/)
  const order = client.town.orders.at(-1)!

  await client.go('/o2o/merchant/index')
  const { verify_url } = order.bought!.vouchers[0]!
  // The order matters: 32 characters with no code after them are turned down, the same prefix
  // before the voucher's code redeems it, and the third scan names the same voucher without the
  // ending, so it finds it used.
  for (const [read, answer] of [
    ['f'.repeat(32), '二维码不符合规则'],
    [`${'f'.repeat(32)}${verify_url}O2OVouchers`, '操作成功'],
    [`${'f'.repeat(32)}${verify_url}`, '该券码已核销'],
  ]) {
    await client.scan(read!)
    await client.tap('验券/核销')
    expect(await client.toast()).toBe(answer)
  }
  // Three scans make two requests, as the first is refused without asking the backend. Both carry
  // the bare verify_url, so the page has cut off the prefix and the ending.
  expect(client.backend.sent('postOt_Verify').map(({ params }) => params.verify_url)).toEqual([verify_url, verify_url])

  await client.tap('订单列表')
  const done = client.page.getByRole('tabpanel', { name: '已完成' })
  await client.page.getByRole('tab', { name: '已完成' }).tap()
  await done.getByText(goods!.title).first().tap()
  await client.see(order.order_no)
  await client.see('林小满')
})

it('offers couriers only for delivery orders, and for raffle orders only if they won', async () => {
  const client = await open('/o2o/merOrder/tostore')
  await client.see('下单时间')
  // count doesn't wait, so the order time above must be visible first; on a list still loading, 0
  // would prove nothing.
  expect(await client.page.getByText('去配送').count()).toBe(0)
  await client.tap('到店订单')
  await client.tap('上门订单')
  await client.tap('确认')
  await client.see('待核销 | 已退款')
  const offers = client.page.locator('article').filter({ hasText: '中奖状态' })
  expect(await offers.filter({ hasText: '恭喜中奖' }).getByText('去配送').count()).toBe(1)
  expect(await offers.getByText('去配送').count()).toBe(1)
  await client.tap('重新下单')
  await client.arrive(/^\/o2o\/delivery\/index\?order_no=S\d+$/)
})

it('saves the payment QR code, and binds the speaker that announces payments', async () => {
  const client = await open('/o2o/merchant/index', { answers: { 'permissions.request': 1, 'album.savePicture': true } })
  await client.tap('收款码')
  await client.tap('保存收款码')
  expect(await client.toast()).toBe('保存成功，快去分享吧！')
  await client.tap('设备播报')
  await client.tap('立即绑定')
  expect(await client.toast()).toBe('请输入设备号')
  await client.page.getByPlaceholder('请输入您的设备号').fill('A1234')
  await client.tap('立即绑定')
  await client.arrive('/o2o/merchant/index')
  expect(client.shop.voice_device_no).toBe('A1234')

  // The device number is now a number and isn't typed again, so the field must take over 5678 and
  // send it back as text.
  Object.assign(client.shop, { voice_device_no: 5678 })
  await client.tap('设备播报')
  await client.see('设备号')
  await client.tap('立即绑定')
  await client.arrive('/o2o/merchant/index')
  expect(client.shop.voice_device_no).toBe('5678')
})

it('asks before it withdraws again after a lost response', async () => {
  const client = await open('/o2o/merchant/mine', { prepare: backend => void backend.on('postOt_AdminApplyWithdraw').lose(1) })
  const { town } = client
  const before = town.withdrawals.length
  await client.tap('立即提现')
  const amount = client.page.getByPlaceholder('请输入提现金额')
  for (const [typed, answer] of [['0.00', '请输入提现金额'], ['99999', '超出最大提现金额']]) {
    await amount.fill(typed!)
    await client.page.getByRole('button', { name: '立即提现' }).last().tap()
    expect(await client.toast()).toBe(answer)
  }
  await amount.fill('100')
  await client.page.getByRole('button', { name: '立即提现' }).last().tap()
  await client.see('￥99.4')
  await client.tap('继续提现')
  await client.see('暂时无法确认结果')
  await client.page.getByRole('button', { name: '立即提现' }).last().tap()
  await client.tap('继续提现')
  await client.see('上一笔没有收到结果，可能已成功')
  await client.tap('去查看')
  await client.arrive('/o2o/merchant/mine')
  // New withdrawals go to the front, so cutting off the earlier ones leaves those made here; this
  // needs at least one earlier record, as slice(0, -0) is empty. A single entry means that the
  // lost request did take effect and the second attempt added none. Its 10000 cents less 60 give
  // the ￥99.4 seen before.
  expect(town.withdrawals.slice(0, -before)).toMatchObject([{ withdraw_amount: 100_00, poundage: 60, status: 1 }])
  await client.tap('提现明细')
  await client.see('提现￥100.00')
})

it('closes the withdrawal page, instead of staying busy, when the outcome arrives under another page', async () => {
  const client = await open('/o2o/merchant/mine', { prepare: ({ on }) => void on('getOt_AdminSettlementDetail').lose(1) })
  await client.tap('立即提现')
  await client.tap('重试')
  await client.page.getByPlaceholder('请输入提现金额').fill('100')
  await client.takeClock()
  await client.tap('立即提现')
  const answer = client.backend.on('postOt_AdminApplyWithdraw').hold()
  await client.tap('继续提现')
  // The page may change only once the backend has the request and still holds the answer; leaving
  // earlier would test nothing.
  await answer.taken
  await client.go('/pages/richText/richText?type=14')
  await client.arrive(/richText/)
  answer.release()
  await client.see('申请成功')
  // The success message appears while the other page is on top. Two seconds on the taken clock let
  // the withdrawal page's delayed closing run, so that going back skips it.
  await client.page.clock.runFor(2000)
  await client.back()
  await client.arrive('/o2o/merchant/mine')
})
