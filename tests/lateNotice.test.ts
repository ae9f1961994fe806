import { expect, it } from 'vitest'
import { memberBooks } from '../backend/verticals/member/books'
import type { EndpointKey } from '../src/api/endpoints'
import { openClient, type Client, type ClientOptions } from './client'

/** A page that sells something, and what it shows to an owner. */
interface Seller {
  at: string
  prepare?: ClientOptions['prepare']
  fill?: (client: Client) => Promise<unknown>
  buy: string[]
  /** Reads what it shows. */
  reads: EndpointKey
  owned: string | RegExp
}

const district = JSON.stringify({ province: '33', city: '3301', area: '330106', cityName: '杭州市', areaName: '西湖区' })

const sellers: Record<string, Seller> = {
  'a membership': { at: '/creation/vip/index', buy: ['立即开通'], reads: 'getUs_UserInfo', owned: '立即续费' },
  'a level': { at: '/member/index/new', buy: ['金牌季卡'], reads: 'postMe_listNew', owned: /VIP会员\d{4}-\d\d-\d\d到期;/ },
  'a level of the old scheme': {
    at: '/member/index/old', prepare: ({ books }) => void (memberBooks(books).newScheme = false), buy: ['金牌季卡'], reads: 'postMe_list',
    owned: '钻石会员',
  },
  'a district on the map': {
    at: `/map/territory/index?info=${district}`, buy: ['我要成为领主', '确定'], reads: 'postMa_TerritoryPrice', owned: '我要出售领地',
  },
  'a voucher': {
    at: '/o2o/order/index?id=100&aid=', fill: client => client.page.getByPlaceholder('请输入手机号').fill('13800000002'), buy: ['确定支付'],
    reads: 'postOt_CodeDetail', owned: /^劵码：/,
  },
  'a recharge': { at: '/pages/withdrawal/recharge', buy: ['立即充值'], reads: 'postUs_UserCreditTwo', owned: '1386.50' },
}

it.each(Object.entries(sellers))('%s shows once the backend has heard of its payment', async (_, { at, prepare, fill, buy, reads, owned }) => {
  const client = await openClient({ at, prepare, signedIn: true })
  const asked = () => client.backend.sent(reads).length
  await client.page.evaluate(() => {
    window.phone.answers.payment = (_: unknown, order: unknown) => {
      document.documentElement.dataset.order = typeof order === 'string' ? order : JSON.stringify(order)
      return { errMsg: 'requestPayment:ok' }
    }
  })
  await fill?.(client)
  for (const text of [...buy, /^支付宝/]) await client.tap(text)
  const before = asked()
  await client.tap('立即支付')
  await client.see(/(支付|购买|充值)成功/)
  await expect.poll(asked).toBeGreaterThan(before)
  const order = await client.page.evaluate(() => document.documentElement.dataset.order!)
  await fetch(`${client.backend.url}/provider/paid?order=${encodeURIComponent(order)}`)
  await client.leaveAndReturn()
  await client.see(owned)
})
