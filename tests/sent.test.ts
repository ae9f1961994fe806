import { describe, expect, it } from 'vitest'
import type { Books } from '../backend/books'
import { cardBooks } from '../backend/verticals/ecard/books'
import { creationBooks } from '../backend/verticals/creation'
import { expressBooks } from '../backend/verticals/express/books'
import { memberBooks } from '../backend/verticals/member/books'
import { localBooks } from '../backend/verticals/o2o'
import { privilegeBooks } from '../backend/verticals/privilege/books'
import { plantBooks } from '../backend/verticals/sansan/plants/books'
import { hallBooks } from '../backend/verticals/hall/books'
import { mapBooks } from '../backend/verticals/map'
import { movieBooks } from '../backend/verticals/movie'
import { deliveryBooks } from '../backend/verticals/o2o/deliveries'
import { packageBooks } from '../backend/verticals/sansan/packages'
import { zoneBooks } from '../backend/verticals/sansan/zone'
import { rechargeBooks } from '../backend/verticals/recharge/books'
import { propertyBooks } from '../backend/verticals/property/books'
import { supplyBooks } from '../backend/verticals/supply/books'
import { endpointCatalogue, type EndpointKey } from '../src/api/endpoints'
import { toFragment } from '../src/stack/address'
import { openClient, type Client, type ClientOptions } from './client'
import { choose, fill, stadium } from './hall/hall'
import { checkout, cutOff, denyPayment, enterPassword, ordering, payFromBalance } from './mall'

/** A purchasable service, and how to order it from its page. */
interface Service {
  at: string
  stored?: ClientOptions['stored']
  /** Navigates from `at` to the checkout. */
  go?: (client: Client) => Promise<unknown>
  /** Fills in what the order requires before `button` can send it. */
  fill?: (client: Client) => Promise<unknown>
  button: string | RegExp
  makes: EndpointKey
  pays: EndpointKey
  orders: (books: Books) => unknown[]
  /** The button of a confirmation that is shown before the order is sent. */
  agree?: string
  /** Navigates from the created order to its payment. */
  onward?: (client: Client) => Promise<unknown>
  /** No endpoint reads its orders, so after a silent payment app only the user can tell. */
  unreadable?: true
  /** Why the same can't be ordered again: the lost order holds it. */
  held?: string
  /** The text that its page shows to an owner. Other services ask about the last payment at the next order instead. */
  owned?: string
  /** Restricts the payment methods: payment apps only, or only an account with its password. */
  by?: 'app' | 'password'
}

const unknown = '暂时无法确认结果'
const question = '上一笔没有收到结果，可能已成功'

const placeholder = (text: string, value: string) => (client: Client) => client.page.getByPlaceholder(text).fill(value)
const amount = (name: string) => (client: Client) => client.page.getByRole('button', { name }).first().tap()
const pointsCheckout = (goods_id: number, goods_sku_id: number) =>
  `/integral/order/confirmOrder?goodArr=${JSON.stringify([{ goods_id, goods_sku_id, price: '0', weight: 0, spid: 1, number: 1, cart_id: '' }])}`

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
    at: '/privilege/goods/goodsCard?id=1', fill: placeholder('请输入充值账户', '13800000002'), button: /^立即充值/, makes: 'postPr_create',
    pays: 'postPr_pay', orders: books => privilegeBooks(books).orders,
  },
  'a physical card': {
    at: '/ecard/buy/details?id=807&type=2', button: '确认支付', makes: 'postEc_create', pays: 'postEc_pay',
    orders: books => cardBooks(books).orders,
    async go(client) {
      await client.tap('立即购买')
      await client.arrive(/orderPay/)
    },
  },
  'a local shop voucher': {
    at: '/o2o/order/index?id=100&aid=', fill: placeholder('请输入手机号', '13800000002'), button: '确定支付', makes: 'postOt_CreateOrder',
    pays: 'postOt_payOrder', orders: books => localBooks(books).orders,
  },
  'a bill at the counter': {
    at: '/o2o/onpay/index?id=1', fill: placeholder('请输入金额', '20'), button: /^立即付款/, makes: 'postOt_OnlineOrder', pays: 'postOt_payOrder',
    orders: books => localBooks(books).orders,
  },
  'a parcel': {
    at: '/express/express/index', button: '立即下单', makes: 'postEx_create', pays: 'postEx_pay', orders: books => expressBooks(books).orders,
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
    at: '/property/order/index?id=1', button: '立即缴费', makes: 'postPro_create', pays: 'postPro_pay',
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
    owned: '来晚一步，该商品已售出或下架',
    orders: books => plantBooks(books).orders,
  },
  'a phone\'s credit': {
    at: '/recharge/telephone/index?rechargeTel=13912345678', fill: amount('100元 售价'), button: '立即充值', agree: '已知晓，继续下单',
    makes: 'postRec_placeOrder', pays: 'postRec_handlePay', orders: books => rechargeBooks(books).orders,
  },
  'an app\'s coins': {
    at: '/recharge/coin/index?type=14&rechargeTel=13912345678', fill: amount('300快币'), button: '立即充值',
    makes: 'postRecTr_PlaceOrder', pays: 'postRecTr_HandlePay', orders: books => rechargeBooks(books).coinOrders,
  },
  'seats in a cinema': {
    at: '/movie/index/details?id=9001', button: '我选好了', makes: 'postMo_mvLock', pays: 'postMo_mvOrderPay',
    orders: books => movieBooks(books).orders, held: '您选的座位刚刚被他人锁定，请重新选座',
    async go(client) {
      await client.page.locator('.days').getByRole('tab').nth(1).tap()
      await client.page.getByText('1号激光厅').filter({ visible: true }).first().tap()
      await client.see('银幕中央')
      await client.rest()
      for (const text of ['1人', /确认座位/]) await client.tap(text)
    },
    async onward(client) {
      for (const text of ['同意并已阅读以下协议', '立即下单']) await client.tap(text)
    },
  },
  'a courier between a shop and its customer': {
    at: '/o2o/delivery/index', button: '立即下单', makes: 'postOt_orderCreate', pays: 'postOt_orderPay',
    orders: books => deliveryBooks(books).deliveries, held: '报价已失效，请重新选择配送平台',
    async fill(client) {
      for (const [index, [where, end]] of ([[/文三路/, '寄件'], [/江南大道/, '收件']] as const).entries()) {
        await client.page.locator('.party').nth(index).locator('button').first().tap()
        await client.page.locator('li').getByText(where).tap()
        await client.arrive(/^\/o2o\/delivery\/index/)
        await client.page.evaluate(latitude => {
          window.phone.answers['location.pick'] = { name: '这里', address: '', latitude, longitude: 120.13 }
        }, 30.27 + index / 30)
        await client.tap(`请选择${end}地址位置`)
      }
      for (const text of ['请选择物品类型', '蛋糕甜点', '确定', '请选择配送平台']) await client.tap(text)
      await client.page.getByRole('radio', { name: '闪步同城' }).tap()
      await client.tap('确定')
      await client.page.locator('.compare').getByText('闪步同城').waitFor()
    },
  },
  'a task for others': {
    at: '/task/unionTask/release?id=12', button: '确认提交', makes: 'postTa_utApplyOrder', pays: 'postTa_utHandlePay',
    orders: books => hallBooks(books).orders,
    async onward(client) {
      await client.arrive(/confirmOrder/)
      await client.tap('立即支付')
    },
    async fill(client) {
      await client.page.evaluate(place => void (window.phone.answers['location.pick'] = place), stadium)
      await client.tap('请选择发布位置')
      await fill(client, '请输入排队地点', '知味观')
      await choose(client, '请选择开始时间', /\(明\)$/)
      for (const [field, number] of [['请输入排队时长', '2'], ['请输入取号人数', '2'], ['请输入失效时间', '3']] as const) await fill(client, field, number)
    },
  },
  'an envelope on the map': {
    at: '/map/release/index', button: '塞钱进红包', makes: 'postMa_EnvelopePlaceOrder', pays: 'postMa_EnvelopeHandlePay',
    orders: books => mapBooks(books).envelopeOrders, unreadable: true,
    async fill(client) {
      await client.page.getByPlaceholder('你的心情').fill('今晚七点，江边放孔明灯')
      await client.tap('最多9张')
      await client.page.getByLabel('收起').tap()
      await client.tap('选择红包个数')
      await client.page.getByPlaceholder('自定义个数').fill('1')
      await client.tap('确定')
      await client.page.getByRole('switch').tap()
    },
  },
  'a district on the map': {
    at: `/map/territory/index?info=${JSON.stringify({ province: '33', city: '3301', area: '330106', cityName: '杭州市', areaName: '西湖区' })}`,
    button: '我要成为领主', agree: '确定', makes: 'postMa_TerritoryPlaceOrder', pays: 'postMa_TerritoryHandlePay',
    orders: books => mapBooks(books).territoryOrders, owned: '我要出售领地',
  },
  'a package that releases points': {
    at: '/pages/goods/goodsDetail?goodsId=81233', button: '立即支付', makes: 'getSanGr_submitOrder', pays: 'getSanGr_pay',
    orders: books => packageBooks(books).orders,
    async go(client) {
      await client.tap('立即购买')
      await client.arrive('/sansan/green/confirmOrder')
    },
  },
  'a package that releases passes': {
    at: '/sansan/groupGoods/confirmOrder?goodsId=81441', button: '支付订单', makes: 'postSanGro_packageCreateOrder', pays: 'postSanGro_packagePay',
    by: 'app', orders: books => zoneBooks(books).packages,
  },
  'consignment goods': {
    at: '/sansan/groupGoods/confirmOrderTwo?goodsId=81506', button: '支付订单', makes: 'postSanGro_sellCreateOrder', pays: 'postSanGro_sellPay',
    by: 'password', orders: books => zoneBooks(books).consignments,
  },
  'a raffle ticket': {
    at: '/sansan/groupMall/goodsDetail?goodsId=17&aid=602', button: '支付订单',
    makes: 'postSh_placeOrder', pays: 'postSh_handlePay', by: 'password',
    orders: ({ sales }) => sales.orders,
    async go(client) {
      await client.tap('立即购买')
      await client.see('购买数量')
      await client.tap('立即购买')
      await client.arrive(/confirmOrder/)
    },
  },
  'group-buy goods': {
    at: '/activity/details/detailsTwo?goodsId=1&pid=320001', button: '支付订单', makes: 'postSpe_pay', pays: 'postSpe_handle',
    orders: ({ sales }) => sales.orders,
    async go(client) {
      await client.tap('我要开团')
      await client.tap('确定')
      await client.arrive(/confirmOrder/)
    },
  },
  'presale goods': {
    at: '/activity/details/detailsThree?goodsId=40017', button: '支付订单', makes: 'postPre_placeOrder', pays: 'postPre_pay',
    orders: ({ sales }) => sales.orders,
    async go(client) {
      await client.tap('抢先购买')
      await client.tap('确定')
      await client.arrive(/confirmOrder/)
    },
  },
  'goods for points': {
    at: pointsCheckout(20001, 101), button: '支付订单', makes: 'postIn_placeOrder', pays: 'postIn_handlePay', by: 'password',
    orders: ({ sales }) => sales.orders,
  },
}

const mall = services['goods of the mall']!

/** Makes payment apps take the money without reporting back. The user switches back manually, unless `comesBack` is false. */
const payInSilence = (client: Client, comesBack = true) => client.page.evaluate(back => {
  const tell = (hidden: boolean) => {
    Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
    document.dispatchEvent(new Event('visibilitychange'))
  }
  window.phone.answers.payment = async (_: unknown, order: unknown) => {
    tell(true)
    await fetch(`/provider/paid?order=${encodeURIComponent(typeof order === 'string' ? order : JSON.stringify(order))}`)
    if (back) tell(false)
    return new Promise(() => {})
  }
}, comesBack)

/** Opens a service's order page. `books()` counts the orders and payments made since then. */
async function open({ at, stored, go, fill, button, agree, onward, orders, by }: Service, options: ClientOptions = {}) {
  const client = await openClient({
    ...options, at, signedIn: true, stored: { lat: 30.27, lng: 120.15, ...stored, ...options.stored },
    answers: { 'permissions.request': 1, 'location.locate': stadium, 'album.choosePictures': ['data:image/png;base64,AAAA'] },
  })
  const { books } = client.backend
  const ordered = orders(books).length
  Object.assign(client.user, { credit1: 20_000_00, credit2: 20_000_00 })
  const submit = async () => {
    await client.tap(button)
    if (agree) await client.tap(agree)
  }
  return {
    ...client,
    submit,
    order: async () => {
      await go?.(client)
      await fill?.(client)
      await submit()
    },
    /** Pays from the balance, or with Alipay if only apps can pay. */
    async pay() {
      await onward?.(client)
      await client.page.locator('.pay, .keys').filter({ visible: true }).first().waitFor()
      if (await client.page.locator('.pay').filter({ visible: true }).count()) {
        await client.tap(by === 'app' ? /^支付宝/ : /^余额支付/)
        await client.tap('立即支付')
      }
      if (by !== 'app') await enterPassword(client)
    },
    /** Restarts the client on the same page. */
    async restart() {
      await client.page.evaluate(kept => {
        for (const [name, value] of Object.entries(kept)) localStorage.setItem(name, JSON.stringify(value))
      }, stored ?? {})
      await client.page.goto('about:blank') // A client that is still running might navigate away.
      await client.page.goto(`${client.backend.url}/${toFragment(at)}`)
    },
    books: () => ({ ordered: orders(books).length - ordered, paid: client.payments().length }),
  }
}

describe.each(Object.entries(services))('%s', (_, service) => {
  it('shows a refusal, and is ordered again after a lost response only if the user goes on', async () => {
    const client = await open(service)
    const making = client.backend.on(service.makes)
    making.refuse({ code: 400, msg: '今日已售完' }, 1)
    await client.order()
    await client.see('今日已售完')
    making.lose(1)
    await client.submit()
    await client.see(unknown)
    expect(client.books()).toEqual({ ordered: 1, paid: 0 })

    client.backend.on(service.pays).lose(1)
    await client.submit()
    await client.see(question)
    expect(client.books()).toEqual({ ordered: 1, paid: 0 })
    await client.tap('继续')
    if (service.held) return client.see(service.held)
    await client.pay()
    if (service.by === 'app') { // The lost request only prepares the app's payment, so nothing is paid yet.
      await client.see('网络状态不好~')
      await client.pay()
      await client.tap('支付成功')
    }
    await client.see(service.unreadable ? unknown : /(支付|购买)成功/)
    expect(client.books()).toEqual({ ordered: 2, paid: 1 })
  })

  it.skipIf(service.by === 'app')('is not paid twice when the client was closed before the response', async () => {
    const client = await open(service)
    await client.order()
    const reconnect = await cutOff(client, new RegExp(`${endpointCatalogue[service.pays]}$`))
    await client.pay()
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 1 })
    await client.restart()
    reconnect()
    if (service.owned) await client.see(service.owned)
    else {
      await client.order()
      await client.see(service.unreadable ? question : '上一笔已支付')
      await client.tap('去查看')
    }
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
  })

  it.skipIf(service.by === 'password' || service.unreadable)('is detected as paid when the payment app does not report back', async () => {
    const client = await open(service)
    await payInSilence(client)
    await client.order()
    await service.onward?.(client)
    await client.tap(/^支付宝/)
    await client.tap('立即支付')
    await client.see('支付成功')
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
  })
})

it.each(['goods of the mall', 'a gift bag', 'a local shop voucher'])('%s: is ordered once if the network repeats the request', async name => {
  const { makes, ...service } = services[name]!
  const client = await open({ makes, ...service })
  await client.page.route(`**${endpointCatalogue[makes]}`, async route => {
    await route.fetch() // The client hears the response to the second copy only.
    await route.continue()
  }, { times: 1 })
  await client.order()
  await client.see(/请勿重复提交/)
  await client.rest()
  await client.submit()
  await expect.poll(() => client.backend.sent(makes).length).toBe(3)
  await client.see(/请勿重复提交/)
  expect(client.books()).toEqual({ ordered: 1, paid: 0 })
})

it.each(['a phone\'s credit', 'goods of the mall'])('%s: asks before another order if the phone ended the client after a payment in Alipay', async name => {
  const client = await open(services[name]!)
  await client.order()
  await payInSilence(client, false)
  for (const text of [/^支付宝/, '立即支付']) await client.tap(text)
  await expect.poll(client.books).toEqual({ ordered: 1, paid: 1 })
  await client.restart()
  await client.order()
  await client.see('上一笔已支付')
  expect(client.books()).toEqual({ ordered: 1, paid: 1 })
})

it('an order that no endpoint reads is placed anew if its payment is refused and the user agrees', async () => {
  const envelope = services['an envelope on the map']!
  const client = await open(envelope)
  await client.order()
  for (const text of [/^支付宝/, '立即支付', '取消']) await client.tap(text)
  await client.see('支付失败或者取消支付')
  client.backend.on(envelope.pays).refuse({ code: 400, msg: '订单状态已变更，请刷新后查看', data: null }, 1)
  await client.submit()
  for (const text of [/^支付宝/, '立即支付']) await client.tap(text)
  await client.see('订单状态已变更')
  await client.page.getByRole('button', { name: '关闭' }).last().tap()
  await client.tap('放弃')
  await client.submit()
  await client.see('上一笔订单：订单状态已变更，请刷新后查看')
  await client.tap('重新下单')
  await payFromBalance(client)
  await client.see('支付成功')
  expect(client.books()).toEqual({ ordered: 2, paid: 1 })
})

describe('a payment that was left to the mini program', () => {
  /** Returns at once. The backend learns of the payment when the returned function is called. */
  async function payLate(client: Client) {
    for (const text of ['微信小程序', '立即支付', '返回应用']) await client.tap(text)
    const { path } = (await client.calls('weChat')).at(-1)!.args[0] as { path: string }
    return () => fetch(`${client.backend.url}/provider/paid?order=${encodeURIComponent(path)}`)
  }
  const prepare: ClientOptions['prepare'] = ({ books }) =>
    void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' })

  it.each([['a task for others', false], ['a phone\'s credit', true]])(
    'is asked about before another order, as the app\'s notice may be late: %s', async (name, restarts) => {
      const service = services[name]!
      const client = await open(service, { prepare })
      await client.order()
      await service.onward?.(client)
      const notify = await payLate(client)
      if (restarts) {
        await client.restart()
        await client.order()
      } else {
        await client.arrive(service.at)
        await fill(client, '请输入排队时长', '3') // Another task: the same one would only be offered for payment again.
        await client.submit()
      }
      await client.see(question)
      await client.tap('去查看')
      await notify()
      expect(client.books()).toEqual({ ordered: 1, paid: 1 })
    })

  it('can be made for the same task from its form again', async () => {
    const service = services['a task for others']!
    const client = await open(service, { prepare })
    await client.order()
    await service.onward!(client)
    await payLate(client)
    await client.arrive(service.at)
    await client.submit()
    await service.onward!(client)
    await denyPayment(client)
    await payFromBalance(client)
    await client.see('支付成功')
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
  })

  it('is not taken for that of the same top-up again, once the user has been to the list of orders', async () => {
    const client = await open(services['a phone\'s credit']!, { prepare })
    await client.order()
    const notify = await payLate(client)
    await client.rest()
    await client.tap('订单')
    await client.arrive(/^\/recharge\/order\/index/)
    await notify()
    await client.back()
    await client.arrive(/^\/recharge\/telephone/)
    await client.submit()
    // There is no question if the client has heard of the payment, and said so, while the list was open.
    await client.page.getByText(/上一笔已支付|请选择支付方式/).filter({ visible: true }).first().waitFor()
    if (await client.find('上一笔已支付').count()) await client.tap('继续')
    await expect.poll(client.books).toEqual({ ordered: 2, paid: 1 })
  })

  it('is not taken for that of other travellers', async () => {
    const line = JSON.stringify([{ goods_id: 60101, goods_sku_id: 101, price: '0', weight: 0, spid: 1, number: 1, cart_id: '' }])
    const client = await openClient({ at: `/tourism/order/confirmOrder?goodArr=${line}`, signedIn: true, prepare(backend) {
      prepare!(backend)
      backend.on('getAd_List').refuse({ code: 400, msg: '地址簿维护中' }) // A trip isn't shipped.
    } })
    const { sales } = client.backend.books
    const before = sales.orders.length
    const choose = async (name: string) => {
      await client.tap('选择人员信息')
      await client.tap(new RegExp(`姓名:${name}`))
      await client.tap('确定选择')
      await client.arrive(/confirmOrder/)
      await client.tap('支付订单')
    }
    await choose('陈屿')
    await payLate(client)
    await choose('林若安')
    await client.tap('继续')
    await payFromBalance(client)
    await client.see('支付成功')
    expect(sales.orders.slice(before).map(({ travellers, order_status }) => [travellers!.map(({ name }) => name), order_status]))
      .toEqual([[['陈屿'], 1], [['林若安'], 2]])
  })

  it('is not taken for that of goods to an address that was edited since', async () => {
    const client = await open(services['goods of the supply chain']!, { prepare })
    await client.order()
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 0 })
    client.backend.books.addresses[0]!.address = '文三路 90 号'
    await payLate(client)
    await client.see(/文三路 90 号/)
    await client.submit()
    await client.tap('继续')
    await expect.poll(client.books).toEqual({ ordered: 2, paid: 0 })
  })

  it('keeps its coupon and points: another order is placed only once the user knows', async () => {
    const client = await open({ ...mall, stored: ordering([901, 1], [2901, 3], [1101, 2], [101, 1]) }, {
      prepare(backend) {
        prepare!(backend)
        const { coupons, users } = backend.books
        coupons.claimed.push({ u_id: 1, coupons_no: 'C1', user: users[1]!.no, claimed_at: 0, used: false, coupon: coupons.offered[0]! })
      },
    })
    for (const text of ['优惠券', /全场通用券/, /^使用\d+积分抵扣/]) await client.tap(text)
    await client.order()
    await payLate(client)
    await client.page.getByPlaceholder('请输入备注信息').first().fill('放门口')
    await client.submit()
    await client.see(/可能还占用着\d+积分、优惠券/)
    await client.tap('去查看')
    await client.arrive(/^\/pages\/order\/list/)
    expect(client.books()).toEqual({ ordered: 3, paid: 0 }) // One for each shop.
    await client.back()
    await client.submit()
    await client.tap('继续')
    await client.see('优惠券已失效') // So the price without it is shown first.
    await client.rest()
    await client.submit()
    await client.tap('重新下单')
    await expect.poll(client.books).toEqual({ ordered: 6, paid: 0 })
  })

  it('keeps the points that goods cost: another order is placed only once the user knows', async () => {
    const client = await open({ ...services['goods for points']!, at: pointsCheckout(20010, 1001) }, { prepare })
    await client.order()
    await payLate(client)
    await client.page.getByPlaceholder('请输入备注信息').fill('放门口')
    await client.submit()
    await client.see(/可能还占用着890积分/)
    expect(client.books()).toEqual({ ordered: 1, paid: 0 })
  })

  it('can be made from the list of orders instead: "back" then leads to the form', async () => {
    const client = await open(services['a phone\'s credit']!, { prepare })
    await client.order()
    await payLate(client)
    await client.rest()
    await client.tap('订单')
    await client.arrive(/^\/recharge\/order\/index/)
    await client.page.getByRole('button', { name: '去付款' }).filter({ visible: true }).first().tap()
    await denyPayment(client)
    await payFromBalance(client)
    await client.see('支付成功')
    const here = await client.address()
    await client.back()
    await expect.poll(client.address).not.toBe(here)
    await client.page.waitForTimeout(2000) // The payment's result would open the list after a second.
    expect(await client.address()).toMatch(/^\/recharge\/telephone/)
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
    await client.submit()
    await expect.poll(client.books).toEqual({ ordered: 2, paid: 1 })
  })

  it('keeps its price in the form, although its order has taken the points', async () => {
    const bill = services['a bill at the counter']!
    const client = await open({
      ...bill,
      async fill(client) {
        await bill.fill!(client)
        await client.page.getByRole('switch').tap()
      },
    }, { prepare })
    await client.order()
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 0 })
    client.user.credit1 = 0
    await payLate(client)
    await client.submit()
    await denyPayment(client)
    await client.page.getByRole('dialog').getByText('18').waitFor()
    expect(client.books()).toEqual({ ordered: 1, paid: 0 })
  })

  it('at the counter has its own sum on the receipt, whatever the form shows by then', async () => {
    const bill = services['a bill at the counter']!
    const client = await open(bill, { prepare })
    await client.order()
    const notify = await payLate(client)
    await placeholder('请输入金额', '300')(client)
    await notify()
    await client.page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await client.see('支付成功')
    await client.arrive(/onpay\/buy/)
    await client.see('￥20')
  })
})

it('pays the same top-up after it was given up, also by way of the list of orders', async () => {
  const client = await open(services['a phone\'s credit']!)
  await client.order()
  await client.page.getByLabel('关闭').filter({ visible: true }).tap()
  await client.tap('放弃')
  await client.arrive(/^\/recharge\/order\/index/)
  await client.back()
  await client.arrive(/^\/recharge\/telephone/)
  await client.submit()
  await payFromBalance(client)
  await client.see('支付成功')
  expect(client.books()).toEqual({ ordered: 1, paid: 1 })
})

describe.each<[string, at: string, order: (string | RegExp)[], pays: EndpointKey, next?: string[]]>([
  ['a member\'s level', '/member/index/index', ['金牌季卡'], 'postMe_Pay', ['钻石年卡']],
  ['a balance recharge', '/pages/withdrawal/recharge', [/^￥200(?!0)/, '立即充值'], 'postRe_recharge'],
])('%s, which is paid without a prior order,', (_, at, order, pays, next) => {
  const pay = async (client: Client) => {
    for (const text of order) await client.tap(text)
    await client.tap(/^支付宝/)
    await client.tap('立即支付')
  }

  it.each([['the payment app does not report back', true], ['the client was closed while the payment app was open', false]])(
    'shows a refusal, and is not paid twice without a question when %s', async (_, comesBack) => {
      const client = await openClient({ at, signedIn: true, prepare: ({ on }) => on(pays).refuse({ code: 400, msg: '今日已售完' }, 1) })
      await pay(client)
      await client.see('今日已售完')
      await client.page.reload()
      await payInSilence(client, comesBack)
      await pay(client)
      await expect.poll(() => client.payments().length).toBe(1)
      if (!comesBack) await client.page.reload()
      for (const text of next ?? order) await client.tap(text)
      await client.see(question)
      await client.tap('去查看')
      expect(client.payments()).toHaveLength(1)
    })
})

const pathOf = (key: EndpointKey) => new RegExp(`${endpointCatalogue[key]}(\\?|$)`)

/** A gateway answers the next request with 504. The backend gets that request only when the returned function is called. */
async function timeOut({ page }: Client, key: EndpointKey, body = '<h1>504</h1>') {
  let deliver: () => Promise<unknown>
  await page.route(pathOf(key), route => {
    const request = route.request()
    deliver = () => fetch(request.url(), { method: request.method(), headers: request.headers(), body: request.postData() })
    return route.fulfill({ status: 504, contentType: body.startsWith('{') ? 'application/json' : 'text/html', body })
  }, { times: 1 })
  return () => deliver()
}

/** Taps "去查看" in the dialog and comes back. */
async function viewAndReturn(client: Client, question: string) {
  const here = await client.address()
  await client.see(question)
  await client.tap('去查看')
  await expect.poll(client.address).not.toBe(here)
  await client.rest()
  await client.back()
  await client.arrive(here)
}

/** Debits from the balance that have no prior order. `send` sends 100. */
const spendings: Record<string, { at: string; key: EndpointKey; send: (client: Client) => Promise<unknown> }> = {
  'a transfer': {
    at: '/pages/withdrawal/transfer', key: 'postRe_transfer',
    async send(client) {
      await client.see(/转账金额\(\d+\.\d\d元\)/)
      for (const [field, text] of [['收款方手机号', '13800000003'], ['金额', '100'], ['交易密码', '123456']]) {
        await placeholder(`请填写${field}`, text!)(client)
      }
      await client.tap('立即转账')
    },
  },
  'a withdrawal': {
    at: '/pages/withdrawal/withdrawal?type=1', key: 'postWi_refer',
    async send(client) {
      await client.tap(/^微信/)
      await placeholder('请输入提现金额', '100')(client)
      for (const text of ['提现', '继续提现']) await client.tap(text)
      await enterPassword(client)
    },
  },
  'a payment at the counter': {
    at: '/o2o/onpay/offline?smid=1&pmid=8001', key: 'postOt_OfflineOrder',
    async send(client) {
      await placeholder('请输入金额', '100')(client)
      await client.tap(/^\s*余额/)
      await client.tap('立即付款')
      await enterPassword(client)
    },
  },
}

/** Sends 100; the client receives only a gateway's 504. */
async function sendUnanswered({ at, key, send }: typeof spendings[string], body?: string) {
  const client = await openClient({ at, signedIn: true })
  await client.takeClock()
  const balance = client.user.credit2
  const deliver = await timeOut(client, key, body)
  await send(client)
  await client.see(unknown)
  return { ...client, deliver, spent: () => (balance - client.user.credit2) / 100 }
}

describe.each(Object.entries(spendings))('%s that timed out at a gateway', (_, spending) => {
  const { send } = spending

  it('is asked about until the user has looked, also two days later, and is not sent again', async () => {
    const client = await sendUnanswered(spending)
    await send(client)
    await viewAndReturn(client, question) // It may still be booked, so the question stays open.
    await client.deliver()
    await client.page.clock.fastForward('48:00:00')
    await client.page.reload()
    await send(client)
    await client.see(question)
    await client.tap('去查看')
    expect([client.spent(), await client.stored('sent')]).toEqual([100, null])
  })

  it('is sent again once the user goes on', async () => {
    const client = await sendUnanswered(spending, JSON.stringify({ code: 400, msg: 'Gateway Timeout', data: null }))
    await send(client)
    await client.see(question)
    expect(client.spent()).toBe(0)
    await client.tap('继续')
    await expect.poll(client.spent).toBe(100)
  })
})

it('sends a transfer without reading a list first', async () => {
  const { at, send } = spendings['a transfer']!
  const client = await openClient({ at, signedIn: true, prepare: ({ on }) => on('postReco_surplusDetail').silent() })
  const balance = client.user.credit2
  await send(client)
  await expect.poll(() => balance - client.user.credit2).toBe(100_00)
})

it.each<[string, button: string, EndpointKey]>([
  ['goods of the mall', '去付款', 'postOr_handlePay'], ['goods of the supply chain', '立即付款', 'postSu_handlePay'],
  ['a privilege card', '立即支付', 'postPr_pay'],
])('lets the user find %s that were ordered late, and pays them once though that is booked late, too', async (name, button, pays) => {
  const service = services[name]!
  const client = await open(service)
  const deliverOrder = await timeOut(client, service.makes)
  await client.order()
  await client.see(unknown)
  await deliverOrder()
  await client.submit()
  await client.see(question)
  await client.tap('去查看')
  const deliverPayment = await timeOut(client, pays)
  const payNewest = () => client.page.getByRole('button', { name: button }).filter({ visible: true }).first().tap()
  await payNewest()
  await client.pay()
  await client.see(unknown)
  await payNewest()
  await client.see(question)
  await client.back()
  await deliverPayment()
  await payNewest()
  await client.see('支付成功')
  expect(client.books()).toEqual({ ordered: 1, paid: 1 })
})

it('offers an order again without a question after the payment app was left unpaid', async () => {
  const client = await openClient({ at: '/pages/order/list?status=1', signedIn: true })
  for (const text of ['去付款', /^支付宝/, '立即支付', '取消']) await client.tap(text)
  await client.see('支付失败或者取消支付')
  await client.tap('去付款')
  await client.see('请选择支付方式')
  expect(await client.stored('sent')).toBeNull()
})

describe('a purchase in the mall', () => {
  const list = 'postOr_orderListNew'

  /** Pays; the response is lost, and so is the first look-up. */
  async function payUnanswered(refusal = { code: 400, msg: '系统繁忙' }) {
    const client = await open(mall)
    await client.order()
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 0 })
    client.backend.on(mall.pays).lose(1)
    client.backend.on(list).refuse(refusal, 1)
    await client.pay()
    await client.see(unknown)
    return client
  }

  it.each([400, 503])('is not paid again because the order list failed once with %i', async code => {
    const client = await payUnanswered({ code, msg: '系统繁忙' })
    await client.submit()
    await client.see('支付成功')
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
    expect(client.backend.sent(mall.pays)).toHaveLength(1)
  })

  it('needs another confirmation if the order costs more than the sheet showed', async () => {
    const client = await open(mall)
    const order = client.backend.on(mall.makes).hold()
    await client.page.route(pathOf(mall.makes), async route => {
      const json = await (await route.fetch()).json() as { data: object }
      await route.fulfill({ json: { ...json, data: { ...json.data, total_amount: '59.90' } } })
    })
    await client.order()
    await client.pay()
    order.release()
    await client.see('订单金额已变为¥59.90，是否继续支付?')
    await client.tap('取消')
    await client.submit()
    await client.page.getByRole('dialog').getByText('59').waitFor()
    expect(client.backend.sent(mall.pays)).toHaveLength(0)
  })

  it('can be paid from the order list if its lost order holds the last unit in stock', async () => {
    const client = await open(mall, {
      prepare: ({ books }) => books.mall.goods[10]!.sku_list.forEach((sku, at) => (sku.stock = at ? 0 : 1)),
    })
    const deliver = await timeOut(client, mall.makes)
    await client.order()
    await client.see(unknown)
    await deliver()
    await client.submit()
    await client.tap('去查看')
    await client.page.getByRole('button', { name: '去付款' }).filter({ visible: true }).first().tap()
    await payFromBalance(client)
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 1 })
  })

  it('whose request got no response is still asked about after another order was paid', async () => {
    const client = await open(mall)
    client.backend.on(mall.makes).lose(1)
    await client.order()
    await client.see(unknown)
    await client.go('/pages/order/list?status=1')
    await client.page.getByRole('button', { name: '去付款' }).filter({ visible: true }).last().tap()
    await payFromBalance(client)
    await client.see('支付成功')
    await client.back()
    await client.arrive(checkout)
    await client.submit()
    await client.see(question)
    expect(client.books()).toEqual({ ordered: 1, paid: 1 })
  })

  it('doesn\'t hang when the clock was set back', async () => {
    const client = await open(mall)
    await timeOut(client, mall.makes)
    await client.order()
    await client.see(unknown)
    await client.takeClock()
    await client.page.clock.setSystemTime(Date.now() - 3_600_000)
    await client.restart()
    await client.order()
    await client.tap('继续')
    await client.pay()
    await client.see('支付成功')
  })

  it.each([[{ 'U1 shop': { at: 1 } }], [[null, 7, { ledger: 'shop' }]]])('goes through although the stored notes are %j', async sent => {
    const client = await open(mall, { stored: { sent } })
    await client.order()
    await client.pay()
    await client.see('支付成功')
    expect(await client.stored('sent')).toBeNull()
  })
})

it('never pays another phone\'s bill of 500 in place of a lost one of 20', async () => {
  const bill = services['a bill at the counter']!
  const client = await open(bill)
  await timeOut(client, bill.makes)
  await client.order()
  await client.see(unknown)
  const other = await openClient({ at: bill.at, backend: client.backend, signedIn: true })
  await placeholder('请输入金额', '500')(other)
  await other.tap(bill.button)
  await expect.poll(client.books).toEqual({ ordered: 1, paid: 0 })
  await client.submit()
  await client.tap('继续')
  await client.pay()
  await expect.poll(() => client.payments().map(({ amount }) => amount)).toEqual([20_00])
})

it('asks before the next payment at the counter after a visit to Alipay, which reports nothing', async () => {
  const client = await openClient({ at: spendings['a payment at the counter']!.at, signedIn: true, answers: { apps: true } })
  await placeholder('请输入金额', '8')(client)
  for (const text of ['支付宝', '立即付款']) await client.tap(text)
  await expect.poll(() => client.calls('apps')).toHaveLength(1)
  await client.page.evaluate(() => [true, false].forEach(value => {
    Object.defineProperty(document, 'hidden', { configurable: true, value })
    document.dispatchEvent(new Event('visibilitychange'))
  }))
  await client.tap('立即付款')
  await client.see(question)
  expect(client.backend.sent('postOt_OfflineOrder')).toHaveLength(1)
})

it.each<[string, (list: ReturnType<Client['backend']['on']>) => void]>([
  ['returns 504', list => list.body('<h1>504</h1>')],
  ['returns 403', list => list.refuse({ code: 403 })],
  ['hangs', list => list.silent()],
])('asks nothing after a cancelled payment, and lets the next one through while the order list %s', async (_, fail) => {
  const supply = services['goods of the supply chain']!
  const client = await open(supply, { lookUpTimeout: 3000 })
  for (const text of [supply.button, /^支付宝/, '立即支付']) await client.tap(text)
  await client.see('支付成功') // The simulated payment app's button.
  fail(client.backend.on('postSu_orderList'))
  await client.tap('取消')
  await client.arrive(/orderResult\?type=3/)
  await client.restart()
  await client.order()
  await client.pay()
  await expect.poll(client.books).toEqual({ ordered: 2, paid: 1 })
})

describe.each<[string, EndpointKey]>([
  ['a phone\'s credit', 'postRec_orderList'], ['seats in a cinema', 'postMo_mvOrderList'], ['a task for others', 'getTa_utOrders'],
])('%s', (name, list) => {
  it.each([{ code: 500, msg: '服务器开小差了' }, { code: 200, data: null }])('can be bought while its list responds with %j', async answer => {
    const client = await open(services[name]!, { prepare: ({ on }) => on(list).refuse(answer) })
    await client.order()
    await client.pay()
    await expect.poll(client.books).toEqual({ ordered: 1, paid: 1 })
  })
})

it('warns before a lucky draw while the last one\'s outcome is unknown', async () => {
  const client = await openClient({ at: '/integral/smoke/index', signedIn: true })
  const draw = () => client.page.getByRole('button', { name: /^立即/ }).tap()
  const deliver = await timeOut(client, 'postIn_drawResult')
  await draw()
  await client.see(unknown)
  await deliver()
  await draw()
  await client.see(question)
  expect(client.backend.sent('postIn_drawResult')).toHaveLength(1)
})
