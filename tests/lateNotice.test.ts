import { expect, it } from 'vitest'
import { memberBooks } from '../backend/verticals/member/books'
import { openClient, type Client, type ClientOptions } from './client'

/** A page that sells something, and what it shows to an owner. */
interface Seller {
  at: string
  prepare?: ClientOptions['prepare']
  fill?: (client: Client) => Promise<unknown>
  buy: string[]
  owned: string | RegExp
}

const district = JSON.stringify({ province: '33', city: '3301', area: '330106', cityName: '杭州市', areaName: '西湖区' })

const sellers: Record<string, Seller> = {
  'a membership': { at: '/creation/vip/index', buy: ['立即开通'], owned: '立即续费' },
  'a level': { at: '/member/index/new', buy: ['金牌季卡'], owned: /VIP会员\d{4}-\d\d-\d\d到期;/ },
  'a level of the old scheme': {
    at: '/member/index/old', prepare: ({ books }) => void (memberBooks(books).newScheme = false), buy: ['金牌季卡'],
    owned: '钻石会员',
  },
  'a district on the map': {
    at: `/map/territory/index?info=${district}`, buy: ['我要成为领主', '确定'], owned: '我要出售领地',
  },
  'a voucher': {
    at: '/o2o/order/index?id=100&aid=', fill: client => client.page.getByPlaceholder('请输入手机号').fill('13800000002'), buy: ['确定支付'],
    owned: /^劵码：/,
  },
  'a recharge': { at: '/pages/withdrawal/recharge', buy: ['立即充值'], owned: '1386.50' },
}

/**
 * Payment apps report success at once. The backend hears of it only after it has answered the client's next request for an order or another
 * record, so that this answer is old.
 */
async function hearLate({ page, backend }: Client) {
  await page.evaluate(() => {
    window.phone.answers.payment = (_: unknown, order: unknown) => {
      document.documentElement.dataset.order = typeof order === 'string' ? order : JSON.stringify(order)
      return { errMsg: 'requestPayment:ok' }
    }
  })
  let heard = false
  await page.route('**', async route => {
    if (route.request().resourceType() !== 'fetch') return route.continue()
    const response = await route.fetch()
    const order = !heard && await page.evaluate(() => document.documentElement.dataset.order)
    if (order) {
      heard = true
      await fetch(`${backend.url}/provider/paid?order=${encodeURIComponent(order)}`)
    }
    await route.fulfill({ response }).catch(() => undefined) // The test may have ended.
  })
}

it.each(Object.entries(sellers))('%s shows once the backend has heard of its payment', async (_, { at, prepare, fill, buy, owned }) => {
  const client = await openClient({ at, prepare, signedIn: true })
  await hearLate(client)
  await fill?.(client)
  for (const text of [...buy, /^支付宝/, '立即支付']) await client.tap(text)
  await client.see(/(支付|购买|充值)成功/)
  await client.see(owned)
})

it.each<[string, at: string, button: string]>([
  ['the mall', '/pages/order/list?status=1', '去付款'],
  ['the supply chain', '/supply/order/list', '立即付款'],
  ['privilege cards', '/privilege/order/order', '立即支付'],
  ['phone credit', '/recharge/order/index', '去付款'],
  ['the cinema', '/movie/order/order', '立即支付'],
  ['packages', '/sansan/green/list', '立即支付'],
])('an order of %s stays paid in its list, although the backend hears of it late', async (_, at, button) => {
  const client = await openClient({ at, signedIn: true, prepare({ books: { sales } }) {
    sales.orders = sales.orders.filter(order => order.order_status === 1).slice(0, 3) // Long lists render only the rows in view.
  } })
  await hearLate(client)
  await client.see(button)
  const buttons = () => client.page.getByRole('button', { name: button, exact: true }).filter({ visible: true }).count()
  const before = await buttons()
  for (const text of [button, /^支付宝/, '立即支付']) await client.tap(text)
  await client.see('支付成功')
  await expect.poll(() => client.stored('sent')).toBeNull() // The order's record agrees.
  await client.page.waitForLoadState('networkidle')
  expect(await buttons()).toBe(before - 1)
})
