import { expect, it } from 'vitest'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import { openClient, type Client } from './client'
import { enterPassword } from './mall'

/** A form whose tap waits for `awaits` before it sends. */
interface WaitingForm {
  at: string
  awaits: EndpointKey
  /** The field for the sum, and the name under which it is sent. */
  sum: [placeholder: string, sent: string]
  others?: Record<string, string>
  taps: (string | RegExp)[]
  /** The user's answers once the response has come. */
  then?: (client: Client) => Promise<unknown>
  sends: EndpointKey
}

const forms: Record<string, WaitingForm> = {
  'a transfer to another user': {
    at: '/pages/withdrawal/transfer', awaits: 'postUs_UserCreditTwo', sum: ['请填写金额', 'amount'], taps: ['立即转账'],
    others: { 请填写收款方手机号: '13800000003', 请填写交易密码: '123456' }, sends: 'postRe_transfer',
  },
  'a withdrawal': {
    at: '/pages/withdrawal/withdrawal?type=1', awaits: 'postWi_transactionData', sum: ['请输入提现金额', 'amount'], taps: [/^微信/, '提现'],
    then: client => client.tap('继续提现').then(() => enterPassword(client)), sends: 'postWi_refer',
  },
  'a shopkeeper\'s withdrawal': {
    at: '/o2o/merchant/withdrawal', awaits: 'getOt_AdminAmount', sum: ['请输入提现金额', 'withdraw_amount'], taps: ['立即提现'],
    then: client => client.tap('继续提现'), sends: 'postOt_AdminApplyWithdraw',
  },
  'a payment at the counter': {
    at: '/o2o/onpay/offline?smid=1&pmid=8001', awaits: 'postUs_payList', sum: ['请输入金额', 'pay_price'], taps: [/^\s*余额/, '立即付款'],
    then: enterPassword, sends: 'postOt_OfflineOrder',
  },
  'a conversion of points': {
    at: '/sansan/contribute/transfer', awaits: 'postUs_UserCreditTwo', sum: ['请输入转入数量', 'point'], taps: ['立即转入'],
    sends: 'postSanCo_coConvertPoint',
  },
  'a listing of passes': {
    at: '/sansan/groupMine/transfer?type=2', awaits: 'getSanGro_statisticsAsset', sum: ['请输入挂卖数量', 'green_pass'], taps: ['立即挂卖'],
    others: { 请输入挂卖单价: '9.9' }, sends: 'postSanGro_createOrder',
  },
}

/** Requests to this endpoint reach the backend only when the returned function is called. */
async function detain({ page }: Client, key: EndpointKey) {
  let release = () => {}
  const released = new Promise<void>(resolve => (release = resolve))
  await page.route(new RegExp(`${endpointCatalogue[key]}(\\?|$)`), route => released.then(() => route.continue()))
  return release
}

it.each(Object.entries(forms))('%s has the sum that was on the screen at the tap', async (_, { at, awaits, sum, others, taps, then, sends }) => {
  const client = await openClient({ at: '/pages/set/feedback', signedIn: true })
  const { page, backend } = client
  const release = await detain(client, awaits)
  await client.go(at)
  for (const [placeholder, text] of Object.entries({ ...others, [sum[0]]: '100' })) await page.getByPlaceholder(placeholder).fill(text)
  for (const text of taps) await client.tap(text)
  await page.getByPlaceholder(sum[0]).fill('1', { force: true })
  release()
  await then?.(client)
  await expect.poll(() => backend.sent(sends).map(({ params }) => Number(params[sum[1]]))).toEqual([100])
})

it('a balance that hangs shuts a form only for a moment, and the tap then sends nothing', async () => {
  const client = await openClient({ at: '/pages/set/feedback', signedIn: true, lookUpTimeout: 500 })
  const release = await detain(client, 'postUs_UserCreditTwo')
  await client.go('/sansan/contribute/transfer')
  const field = client.page.getByPlaceholder('请输入转入数量')
  await field.fill('100')
  await client.tap('立即转入')
  expect(await client.toast()).toBe('网络状态不好~')
  await field.fill('200')
  release()
  await client.see(/最多可转入：\d/)
  await client.tap('立即转入')
  await expect.poll(() => client.backend.sent('postSanCo_coConvertPoint').map(({ params }) => Number(params.point))).toEqual([200])
})

it('the whole balance is filled in when it comes, and the field stays empty until then', async () => {
  const client = await openClient({ at: '/pages/set/feedback', signedIn: true })
  const release = await detain(client, 'getSanLf_voucherStatistics')
  await client.go('/sansan/fangMine/transfer')
  await client.tap('全部')
  await client.page.locator('form[inert]').waitFor()
  const field = client.page.getByPlaceholder('请输入抵用券兑换数量')
  expect(await field.inputValue()).toBe('')
  release()
  await expect.poll(async () => Number(await field.inputValue())).toBeGreaterThan(0)
})

it('after a transfer that leaves the page open, only the button rests', async () => {
  const client = await openClient({ at: '/sansan/increment/transfer', signedIn: true })
  await client.see(/当前持有券：\d/)
  await client.page.getByPlaceholder('请输入转出数量').fill('1')
  await client.takeClock()
  await client.stopClock()
  await client.tap('立即转出')
  await client.see('转出成功')
  expect(await client.page.getByRole('button', { name: '立即转出' }).isDisabled()).toBe(true)
  await client.tap('券明细')
  await client.arrive('/sansan/increment/record?type=2')
})

it('renews the page below a transfer that was left before its answer', async () => {
  const client = await openClient({ at: '/sansan/increment/index', signedIn: true })
  const held = async () => Number(await client.page.locator('.figures .strong').innerText())
  await expect.poll(held).toBeGreaterThan(0)
  const before = await held()
  await client.tap('转出')
  await client.page.getByPlaceholder('请输入转出数量').fill('1')
  await client.see(/当前持有券：\d/)
  const release = await detain(client, 'postSanIn_sellIncrementGold')
  const sent = client.page.waitForRequest(new RegExp(endpointCatalogue.postSanIn_sellIncrementGold))
  await client.tap('立即转出')
  await sent
  const shown = client.page.waitForResponse(new RegExp(endpointCatalogue.postSanIn_incrementInfo))
  await client.page.getByLabel('返回').last().tap()
  await shown
  release()
  await expect.poll(held).toBe(before - 1)
})
