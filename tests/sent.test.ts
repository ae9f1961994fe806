import { describe, expect, it } from 'vitest'
import type { Books } from '../backend/books'
import { cardBooks } from '../backend/verticals/ecard/books'
import { creationBooks } from '../backend/verticals/creation'
import { expressBooks } from '../backend/verticals/express/books'
import { memberBooks } from '../backend/verticals/member/books'
import { localBooks } from '../backend/verticals/o2o'
import { privilegeBooks } from '../backend/verticals/privilege/books'
import { plantBooks } from '../backend/verticals/sansan/plants/books'
import { propertyBooks } from '../backend/verticals/property/books'
import { supplyBooks } from '../backend/verticals/supply/books'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import { toFragment } from '../src/stack/address'
import { openClient, type Client, type ClientOptions } from './client'
import { checkout, cutOff, enterPassword, ordering } from './mall'

/** Something that people buy, on the page where they order it. */
interface Service {
  at: string
  stored?: ClientOptions['stored']
  /** The way from there to the checkout. */
  go?: (client: Client) => Promise<unknown>
  /** What it takes before the order can be sent, and the button that sends it. */
  fill?: (client: Client) => Promise<unknown>
  button: string | RegExp
  makes: EndpointKey
  pays: EndpointKey
  orders: (books: Books) => unknown[]
  /** A form, which learns at its button what became of the last order; checkouts do so when they open. */
  form?: true
  /** What can pay, if not everything: payment apps alone, or points alone. */
  by?: 'app' | 'points'
}

const placeholder = (text: string, value: string) => (client: Client) => client.page.getByPlaceholder(text).fill(value)
const pointsLine = JSON.stringify([{ goods_id: 20001, goods_sku_id: 101, price: '0', weight: 0, spid: 1, number: 1, cart_id: '' }])

const services: Record<string, Service> = {
  'goods of the mall': {
    at: checkout, stored: ordering([1101, 1]), button: '支付订单', makes: 'postSh_placeOrder', pays: 'postSh_handlePay',
    orders: ({ sales }) => sales.orders,
  },
  'goods of the supply chain': {
    at: '/supply/order/confirmOrder?goods_code=GY70002%2F1&goods_num=1', button: '支付订单', makes: 'postSu_submitOrder', pays: 'postSu_handlePay',
    orders: books => supplyBooks(books).orders,
  },
  'a gift bag': {
    at: '/member/order/confirmOrder?id=30301', button: '支付订单', makes: 'postMe_placeOrder', pays: 'postMe_handlePay',
    orders: books => memberBooks(books).giftOrders,
  },
  'a privilege card': {
    at: '/privilege/goods/goodsCard?id=1', fill: placeholder('请输入充值账户', '13800000002'), form: true, button: /^立即充值/, makes: 'postPr_create',
    pays: 'postPr_pay', orders: books => privilegeBooks(books).orders,
  },
  'a card by post': {
    at: '/ecard/buy/details?id=807&type=2', button: '确认支付', makes: 'postEc_create', pays: 'postEc_pay',
    orders: books => cardBooks(books).orders,
    async go(client) {
      await client.tap('立即购买')
      await client.arrive(/orderPay/)
    },
  },
  'a voucher in town': {
    at: '/o2o/order/index?id=100&aid=', fill: placeholder('请输入手机号', '13800000002'), button: '确定支付', makes: 'postOt_CreateOrder',
    pays: 'postOt_payOrder', orders: books => localBooks(books).orders,
  },
  'a bill at the counter': {
    at: '/o2o/onpay/index?id=1', fill: placeholder('请输入金额', '20'), form: true, button: /^立即付款/, makes: 'postOt_OnlineOrder', pays: 'postOt_payOrder',
    orders: books => localBooks(books).orders,
  },
  'a parcel': {
    at: '/express/express/index', form: true, button: '立即下单', makes: 'postEx_create', pays: 'postEx_pay', orders: books => expressBooks(books).orders,
    async fill(client) {
      for (const [index, where] of [/文三路/, /平江路/].entries()) {
        await client.page.locator('.parties button').nth(index).tap()
        await client.page.locator('li').getByText(where).tap()
        await client.arrive(/^\/express\/express\/index/)
      }
      for (const text of ['请选择物品信息', '图书', '确定', /多家快递比价/]) await client.tap(text)
      await client.page.getByRole('button', { name: '青鸟速递' }).filter({ visible: true }).tap()
      await client.tap('确定选择')
      await client.arrive(/^\/express\/express\/index/)
    },
  },
  'months of property fees': {
    at: '/property/order/index?id=1', form: true, button: '立即缴费', makes: 'postPro_create', pays: 'postPro_pay',
    orders: books => propertyBooks(books).orders,
    async go(client) {
      await client.page.getByText(/^\d+月份物业费$/).first().tap() // Paid months are no longer offered.
      await client.tap('立即缴费')
      await client.see('缴费结算')
    },
  },
  'a membership': {
    at: '/creation/vip/index', button: /^立即(开通|续费)/, makes: 'postCa_cardCreate', pays: 'postCa_cardPay', by: 'app',
    orders: books => creationBooks(books).cardOrders,
  },
  'another member\'s goods': {
    at: '/sansan/renzhong/confirmOrder?id=23', button: '立即购买', makes: 'postSanIn_tradePlaceOrder', pays: 'postSanIn_tradePay',
    orders: books => plantBooks(books).orders,
  },
  'goods for points': {
    at: `/integral/order/confirmOrder?goodArr=${pointsLine}`, button: '支付订单', makes: 'postIn_placeOrder', pays: 'postIn_handlePay', by: 'points',
    orders: ({ sales }) => sales.orders,
  },
}

/** The page where it is ordered, and what the books hold since then. */
async function open({ at, stored, go, fill, button, orders, by }: Service) {
  const client = await openClient({ at, signedIn: true, stored: { lat: 30.27, lng: 120.15, ...stored } })
  const { books } = client.backend
  const ordered = orders(books).length
  Object.assign(client.user, { credit1: 20_000_00, credit2: 20_000_00 })
  return {
    ...client,
    order: async () => {
      await go?.(client)
      await fill?.(client)
      await client.tap(button)
    },
    /** From the balance where that can pay. */
    async pay() {
      await client.page.locator('.pay, .keys').filter({ visible: true }).first().waitFor()
      if (await client.page.locator('.pay').filter({ visible: true }).count()) {
        await client.tap(by === 'app' ? /^支付宝/ : /^余额支付/)
        await client.tap('立即支付')
      }
      if (by !== 'app') await enterPassword(client)
    },
    /** As somebody who starts the client anew and goes there once more. */
    async restart() {
      await client.page.evaluate(([hash, kept]) => {
        for (const [name, value] of Object.entries(kept)) localStorage.setItem(name, JSON.stringify(value))
        location.hash = hash
      }, [toFragment(at), stored ?? {}] as const)
      await client.page.reload()
    },
    books: () => ({ ordered: orders(books).length - ordered, paid: client.payments().length }),
  }
}

describe.each(Object.entries(services))('%s', (_, service) => {
  it('is refused though a like order waits, and bought once though answers get lost', async () => {
    const client = await open(service)
    await client.order()
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 0 })
    await expect.poll(() => client.stored('sent')).toBeNull()
    await client.restart()
    const making = client.backend.on(service.makes)
    making.refuse({ code: 400, msg: '今日已售完' }, 1)
    await client.order()
    await client.see('今日已售完')
    expect(client.books()).toEqual({ ordered: 1, paid: 0 })

    making.lose(1)
    client.backend.on(service.pays).lose(1)
    await client.tap(service.button)
    await client.pay()
    if (service.by === 'app') { // Nothing has been paid by a request that only leads to the app.
      await client.see('网络状态不好~')
      await client.pay()
      await client.tap('支付成功')
    }
    await client.see(/(支付|购买)成功/)
    expect(client.books()).toEqual({ ordered: 2, paid: 1 })
  })

  it.skipIf(service.by === 'app')('isn\'t paid twice by somebody whose client ended before the answer', async () => {
    const client = await open(service)
    await client.order()
    const reconnect = await cutOff(client, new RegExp(`${endpointCatalogue[service.pays]}$`))
    await client.pay()
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 1 })
    await client.restart()
    reconnect()
    await (service.form ? client.order() : service.go?.(client))
    await client.see(/^上一笔已支付/)
    await client.tap('去查看')
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
  })

  it.skipIf(service.by === 'points')('is seen to be paid in an app that says nothing', async () => {
    const client = await open(service)
    await client.page.evaluate(() => {
      const tell = (hidden: boolean) => {
        Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
        document.dispatchEvent(new Event('visibilitychange'))
      }
      window.phone.answers.payment = async (_: unknown, order: unknown) => {
        tell(true)
        await fetch(`/provider/paid?order=${encodeURIComponent(typeof order === 'string' ? order : JSON.stringify(order))}`)
        tell(false)
        return new Promise(() => {})
      }
    })
    await client.order()
    await client.tap(/^支付宝/)
    await client.tap('立即支付')
    await client.see('支付成功')
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
  })
})
