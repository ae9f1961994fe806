import { expect, test } from 'vitest'
import { toFragment } from '../src/stack/address'
import { openClient } from './client'
import { signIn } from './phone'

/** Opens a page as it is served publicly from an operator's own host. */
async function openThere(at: string, signedIn = false) {
  const client = await openClient()
  await client.page.addInitScript(kept => {
    for (const [name, value] of Object.entries(kept)) localStorage.setItem(name, JSON.stringify(value))
  }, signedIn ? signIn(client.backend.books) : {})
  await client.page.goto(`${client.backend.url.replace('127.0.0.1', 'shop.localhost')}/${toFragment(at)}`)
  return client
}

test('a payment cannot be simulated on an operator\'s host', async () => {
  const client = await openThere('/pages/order/list?status=1', true)
  const openSheet = () => client.page.getByText('去付款', { exact: true }).filter({ visible: true }).first().tap()
  await openSheet()
  await client.see(/^余额支付/)
  expect(await client.page.getByText(/^(支付宝|微信支付)/).count()).toBe(0)

  // Even if a payment app is offered, nobody is asked for the result.
  await client.page.reload()
  await client.page.evaluate(() => (window.phone.answers['paymentApps.usable'] = ['alipay']))
  await openSheet()
  await client.tap(/^支付宝/)
  await client.tap('立即支付')
  await client.see('支付失败或者取消支付')
  expect(await client.calls('payment')).toHaveLength(1)
  expect(await client.page.getByText('模拟手机').count()).toBe(0)
  expect(client.payments()).toEqual([])
})

test('a login cannot be simulated on an operator\'s host, unless a test presets the result', async () => {
  const client = await openThere('/pages/login/login')
  await client.page.getByRole('checkbox').filter({ visible: true }).tap()
  await client.tap('微信授权登录')
  await expect.poll(async () => (await client.calls('signIn')).length).toBe(1)
  await client.page.evaluate(() => (window.phone.answers['signIn.weChat'] = { code: 'openid-xiaoman' }))
  await client.tap('微信授权登录')
  await expect.poll(() => client.stored('userInfo')).not.toBeNull()
  expect(client.backend.sent('postLo_Login')).toHaveLength(1)
})
