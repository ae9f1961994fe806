import { describe, expect, it } from 'vitest'
import { endpointCatalogue } from '../src/api/endpoints'
import { openClient, type Client, type ClientOptions } from './client'
import { holdBack } from './late'
import { enterPassword, openTab, payFromBalance, shownTab } from './mall'

const orders = ({ backend }: Client) => backend.books.sales.orders

/** The button labels of the newest order on the active tab. */
const buttons = async (client: Client) =>
  (await shownTab(client).locator('article').first().locator('div').last().innerText()).replace(/\s+/g, ' ')

const withoutSheet = [6, 15]
const refundable = [1, 2, 3, 4, 6, 8, 9, 15, 16]

/** Takes an order of this type from payment to completion, by taps only. */
async function walk(type: number) {
  const client = await openClient({
    at: `/pages/order/list?status=1&orderType=${type}`, signedIn: true,
    prepare({ books }) {
      books.users[1]!.credit2 = 10_000_00
      const newest = books.sales.orders.findLast(each => each.order_type === type && (type !== 6 || !each.pay_price))!
      books.sales.orders.splice(0, Infinity, newest)
    },
  })
  const [order] = orders(client)
  const refund = refundable.includes(type) ? '申请退款 ' : ''
  const expectButtons = async (expected: string) => expect(await buttons(client), `type ${type}`).toBe(expected)

  await expectButtons('取消订单 去付款')
  await client.tap('去付款')
  if (withoutSheet.includes(type)) await enterPassword(client)
  else await payFromBalance(client)
  await client.gone('去付款')

  await openTab(client, '待发货')
  await client.see('提醒发货')
  await expectButtons(`${refund}提醒发货`)
  await client.tap('提醒发货')
  await client.see('已提醒商家尽快发货')

  await openTab(client, '待收货')
  await client.see('确认收货')
  await expectButtons(`${refund}${type === 11 ? '' : '查看物流 '}确认收货`)
  await client.tap('确认收货')
  await client.see('请确认收到商品后再确认收货哦')
  await client.tap('确认收货')
  if (order!.pay_price >= 1000) await client.tap('知道了')
  await client.gone('确认收货')

  await openTab(client, '已完成')
  await client.see('去评价')
  await expectButtons(`删除订单 ${refund}去评价`)
  await client.tap('删除订单')
  await client.see('确定要删除这笔订单吗？删除后无法恢复')
  await client.tap('删除订单')
  await client.gone('去评价')
  expect(order!.deleted).toBe(true)
  expect(client.backend.books.sales.payments.map(({ paid }) => paid)).toEqual([true])
}

it.each([[1, 2, 3], [4, 6, 8], [9, 11, 12], [13, 14], [15, 16]])('takes an order of each type from payment to completion: %i, %i …', async (...types) => {
  await Promise.all(types.map(walk))
})

describe('the list', () => {
  it('shows every order, even if one leaves the list and a page fails while scrolling', async () => {
    const client = await openClient({ at: '/pages/order/list?status=1', signedIn: true })
    const unpaid = orders(client).filter(each => each.order_status === 1).reverse()
    await client.see('去付款')
    // `textContent`, because `innerText` differs while another page covers the list.
    const texts = () => shownTab(client).locator('article').allTextContents()
    const [first] = await texts()
    await client.page.getByText('去付款').first().tap()
    await payFromBalance(client)
    await expect.poll(texts).not.toContain(first)
    client.backend.on('postOr_orderListNew').refuse({ code: 400, msg: '系统繁忙' }, 1)

    const seen = new Set<string>()
    const list = shownTab(client)
    await expect.poll(async () => {
      for (const text of await texts()) seen.add(text)
      await list.evaluate(box => box.scrollBy(0, 500))
      const retry = list.getByText('加载失败，点击重试')
      if (await retry.isVisible()) await retry.tap()
      return seen.size
    }).toBe(unpaid.length - 1)

    await openTab(client, '全部')
    await openTab(client, '待付款')
    expect(await list.evaluate(box => box.scrollTop)).toBe(0)
  })

  it('pays one of two orders placed together, while the other\'s cancel reasons arrive late', async () => {
    const client = await openClient({ at: '/pages/order/list?status=1', signedIn: true, prepare({ books }) {
      const together = books.sales.orders.filter(each => each.order_status === 1 && each.order_type < 3)
      for (const each of together) each.trade_id = 'T1'
      books.sales.orders = together
    } })
    const [paid, other] = orders(client)
    await client.see('去付款')
    const reasons = holdBack(client, 'postOr_closeReasonList')
    await client.page.getByText('取消订单').first().tap()
    await reasons.asked
    await client.page.getByText('去付款').last().tap()
    await reasons.arrive()
    await payFromBalance(client)
    await expect.poll(() => shownTab(client).locator('article').count()).toBe(1)
    expect([paid!.order_status, other!.order_status]).toEqual([2, 1])
    expect(await client.page.getByText('选择原因').isVisible()).toBe(false)
  })

  it('updates an order in the middle of the list', async () => {
    const client = await openClient({ at: '/pages/order/list', signedIn: true })
    const second = shownTab(client).locator('article').nth(1)
    await second.getByText('去付款').tap()
    await payFromBalance(client)
    await second.getByText('待发货').waitFor()
    await second.getByText('提醒发货').waitFor()
  })

  it('filters by type, and keeps a cancelled order visible', async () => {
    const client = await openClient({ at: '/pages/order/list?status=1', signedIn: true })
    await client.see('去付款')
    await client.page.locator('.filter').tap()
    await client.tap('普通拼团')
    await client.tap('确认')
    await client.gone('商城订单')
    await client.tap('取消订单')
    await client.tap('提交')
    expect(await client.toast()).toBe('请先选择取消原因')
    await client.tap('不想要了')
    await client.tap('提交')
    await client.see('订单已取消')
    await client.gone('去付款')
    expect(await buttons(client)).toBe('删除订单')
    expect(client.backend.sent('postOr_orderListNew').at(-1)!.params).toEqual({ page: 1, pageSize: 10, order_status: 1, order_type: 3 })
  })

  it('confirms receipt once when the response is lost, and looks up the outcome', async () => {
    const client = await openClient({ at: '/pages/order/list?status=3', signedIn: true })
    const shipped = orders(client).filter(each => each.order_status === 3 || each.order_status === 4).length
    await client.see('确认收货')
    client.backend.on('postOr_confirmReceipt').lose(1)
    await client.page.getByText('确认收货').first().tap()
    await client.tap('确认收货')
    await client.gone('请确认收到商品后再确认收货哦')
    await expect.poll(() => shownTab(client).locator('article').count()).toBe(shipped - 1)
    expect(client.backend.sent('postOr_confirmReceipt')).toHaveLength(1)
  })
})

const busy = { code: 400, msg: '系统繁忙' }

describe('an order on the third page stays where it is', () => {
  it.each<[string, number, (client: Client, tap: () => Promise<void>) => Promise<void>]>([
    ['a receipt in a dead spot', 3, async (client, tap) => {
      await client.setNetwork({ offline: true })
      await tap()
      await client.page.waitForEvent('requestfailed', request => request.url().includes(endpointCatalogue.postOr_orderListNew))
    }],
    ['a payment that was given up in a dead spot', 1, async (client, tap) => {
      await tap()
      await client.see('余额支付')
      await client.setNetwork({ offline: true })
      await client.page.getByRole('button', { name: '关闭' }).last().tap()
      await client.tap('放弃')
      await client.page.waitForEvent('requestfailed', request => request.url().includes(endpointCatalogue.postOr_orderListNew))
    }],
    ['a refused receipt of an order that can\'t be read', 3, async (client, tap) => {
      client.backend.on('postOr_confirmReceipt').refuse(busy, 1)
      client.backend.on('postOr_orderDetailNew').refuse(busy, 1)
      await tap()
      await client.see('系统繁忙')
    }],
    ['a login in between', 3, async (client, tap) => {
      client.backend.books.sessions.forEach(session => (session.user = undefined))
      await tap()
      await client.arrive('/pages/login/login')
      await client.page.getByRole('checkbox').filter({ visible: true }).tap()
      await client.tap('微信授权登录')
      await client.arrive(/order.list/)
    }],
  ])('after %s, and the next tap is for the same one', async (_, status, interrupt) => {
    const client = await openClient({
      at: `/pages/order/list?status=${status}`, signedIn: true, answers: { 'signIn.weChat': { code: 'known' } },
      prepare({ books }) {
        books.accounts.set('wechat known', books.users[1]!.no)
        const pattern = books.sales.orders.find(each => each.order_status === status && each.order_type === 1)!
        books.sales.orders = Array.from({ length: 35 }, (_, index) => {
          const number = `A${index + 10}`
          const lines = pattern.lines.map(line => ({ ...line, goods: { ...line.goods, title: number } }))
          return { ...pattern, order_no: number, trade_id: number, lines }
        })
      },
    })
    const row = client.page.locator('article', { hasText: 'A20' })
    await expect.poll(async () => {
      await shownTab(client).evaluate(box => box.scrollBy(0, 400))
      return row.isVisible()
    }).toBe(true)
    const button = row.getByText(status === 3 ? '确认收货' : '去付款', { exact: true })
    await button.scrollIntoViewIfNeeded()
    await client.page.waitForLoadState('networkidle')
    const { x, y } = (await button.boundingBox())!
    const tap = async () => {
      await client.page.touchscreen.tap(x + 9, y + 9)
      if (status === 3) await client.page.getByRole('alertdialog').getByText('确认收货', { exact: true }).tap()
    }

    await interrupt(client, tap)
    await client.setNetwork({})
    await client.page.waitForLoadState('networkidle')
    await client.rest()
    await tap()
    if (status === 1) await payFromBalance(client)
    const changed = () => orders(client).filter(each => each.order_status !== status).map(({ order_no }) => order_no)
    await expect.poll(changed).toEqual(['A20'])
  })
})

it('updates a list lower in the stack after a payment in another list', async () => {
  const list = '/pages/order/list?status=1&orderType=3'
  const client = await openClient({ at: list, signedIn: true })
  await client.see('去付款')
  await client.go(`${list}&above`)
  await expect.poll(() => client.page.getByText('去付款', { exact: true }).count()).toBe(2)
  await client.rest()
  await client.tap('去付款')
  await payFromBalance(client)
  await client.gone('去付款')
  await client.back()
  await client.arrive(list)
  await client.see('没有更多了')
  await client.gone('去付款')
})

describe('one order', () => {
  /** Opens the newest unpaid order of a type from the list. */
  async function openOrder(type: number, options: ClientOptions = {}) {
    const client = await openClient({ at: `/pages/order/list?status=1&orderType=${type}`, signedIn: true, ...options })
    await client.page.locator('article').getByText('商品').first().tap()
    await client.arrive(/order\/detail/)
    await client.see('需付:')
    return client
  }

  it('is paid on its detail page, which updates the list below', async () => {
    const client = await openOrder(3)
    await client.tap('拼购详情')
    expect(await client.toast()).toBe('请先付款再查看拼团详情')
    await client.tap('去付款')
    await payFromBalance(client)
    await client.see('拼团成功')
    await client.tap('提醒发货')
    await client.see('已提醒商家尽快发货')
    await client.back()
    await client.gone('去付款')
  })

  it('offers no second payment, here or in the list below, even if reloading fails after the first', async () => {
    const client = await openOrder(1)
    const reading = client.backend.on('postOr_orderDetailNew').lose()
    await client.tap('去付款')
    await payFromBalance(client)
    await client.see('提醒发货')
    reading.normal()
    await client.back()
    await client.gone('去付款')
  })

  it('is reloaded when the user returns from the mini program', async () => {
    const client = await openOrder(1, {
      prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
    })
    await client.tap('去付款')
    await client.tap('微信小程序')
    await client.tap('立即支付')
    await client.tap('支付并返回')
    await client.see('提醒发货')
    expect(client.backend.sent('postOr_handlePay')).toHaveLength(0)
  })

  it('shows its payment deadline and cancel reason, and closes when deleted', async () => {
    const client = await openOrder(2, {
      prepare: ({ books }) => void (books.sales.orders.findLast(each => each.order_type === 2)!.created_at = Date.now() + 1_800_000),
    })
    await client.see(/^剩余1天00时[12]\d分\d\d秒自动关闭$/)
    await client.tap('取消订单')
    await client.tap('商品选错了')
    await client.tap('提交')
    await client.see('取消原因:商品选错了')
    await client.tap('删除订单')
    await client.see('再想想')
    await client.tap('删除订单')
    await client.arrive(/order\/list/)
    await client.see('没有更多了')
    expect(await shownTab(client).locator('article').count()).toBe(0)
  })

  it('is closed on the page once the time to pay has run out', async () => {
    const client = await openOrder(2)
    await client.see(/^剩余.*自动关闭$/)
    const day = 86_400_000
    client.backend.books.sales.orders.findLast(each => each.order_type === 2)!.created_at -= day
    await client.page.evaluate(ms => {
      const { now } = Date
      Date.now = () => now() + ms
    }, day)
    await client.see('取消原因:超时未支付，订单自动关闭')
    await client.see('删除订单')
  })

  it('disappears from all open pages once it is deleted on the top one', async () => {
    const client = await openOrder(2)
    const [page, shown] = [await client.address(), () => client.page.getByText('取消订单', { exact: true }).count()]
    const below = await shown()
    await client.go(`${page}&above`)
    await expect.poll(shown).toBe(below + 1)
    await client.rest()
    await client.tap('取消订单')
    await client.tap('商品选错了')
    await client.tap('提交')
    await client.see('取消原因:商品选错了')
    await client.tap('删除订单')
    await client.see('再想想')
    await client.tap('删除订单')
    await client.arrive(/order\/list/)
    await client.see('没有更多了')
  })

  it('requires an order number', async () => {
    const client = await openClient({ at: '/pages/order/detail?type=1', signedIn: true })
    expect(await client.toast()).toBe('订单出现异常,请联系管理员解决')
    await client.arrive('/pages/index/index')
  })
})

it('does not send a copied card to the clipboard look-up, but still sends other copied text', async () => {
  const client = await openClient({ at: '/pages/index/index', signedIn: true, answers: { 'clipboard.write': true } })
  const copied = (text: string) => client.page.evaluate(value => {
    window.phone.answers['clipboard.read'] = value
    for (const hidden of [true, false]) {
      Object.defineProperty(document, 'hidden', { configurable: true, value: hidden })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  }, text)
  const looked = () => client.backend.sent('postTk_newClipboard').map(({ params }) => params.keyword)
  await client.page.waitForLoadState('networkidle')

  const order = orders(client).find(each => each.order_status === 5 && each.virtual_cards)!
  await client.go(`/hetero/order/card?orderNo=${order.order_no}`)
  await client.page.getByRole('button', { name: '复制' }).first().tap()
  await client.see('复制成功')
  await client.see('复制次数:1')
  const text = (await client.calls('clipboard')).find(({ method }) => method === 'write')!.args[0] as string
  expect(text).toBe('卡号:8800123400001,卡密:VL7K-92QM-3XTA')

  await copied(text)
  await copied('【好物】复制这段话')
  await expect.poll(looked).toEqual(['【好物】复制这段话'])
})
