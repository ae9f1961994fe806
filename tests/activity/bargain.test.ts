import { describe, expect, it } from 'vitest'
import { cut, floorOf } from '../../backend/verticals/activity/bargainSeed'
import { activityBooks } from '../../backend/verticals/activity/books'
import { openClient, type Client, type ClientOptions } from '../client'
import { openTab, payFromBalance, shownTab } from '../mall'

const mug = '手工釉面陶瓷马克杯 350ml 礼盒装'

async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, ...options })
  const { books } = client.backend
  return { ...client, books, activity: activityBooks(books) }
}

async function openBargains(client: Client, name: string) {
  await client.page.getByRole('tab', { name }).tap()
  await expect.poll(async () => (await shownTab(client).boundingBox())?.x).toBe(0)
}

it('bargains down to the floor price with friends, from the home page to a mall order and its refund', async () => {
  const client = await open({ prepare: ({ books }) => {
    activityBooks(books).bargains = []
    books.sales.afterSales.pace = 0
  } })
  const { activity, books, user } = client
  const balance = user.credit2
  await client.page.locator('.cell img').nth(3).tap()
  await client.tap(new RegExp(mug))
  await client.tap('发起砍价')
  await client.tap('湖蓝')
  await client.tap('确定')
  await client.see('邀请好友帮砍')
  const [bargain] = activity.bargains
  for (const friend of ['100003', '100004', '100005']) cut(bargain!, friend)
  await client.tap('砍一刀')
  await client.see('已完成砍价')
  await client.tap('立即购买')
  await client.arrive(/cut\/confirmOrder/)
  await client.see('优惠金额')
  await client.page.getByPlaceholder('请输入备注信息').fill('请包好 & 轻放')
  await client.tap('支付订单')
  await payFromBalance(client)
  await client.see('支付成功')

  const price = floorOf(bargain!)
  const order = books.sales.orders.at(-1)!
  expect(order).toMatchObject({ order_type: 8, order_status: 2, pay_price: price, remarks: '请包好 & 轻放' })
  expect(order.lines[0]!.sku).toBe(bargain!.sku)
  expect(client.payments().map(({ pay_type, amount }) => [pay_type, amount])).toEqual([[3, price]])
  expect(user.credit2).toBe(balance - price)

  await client.tap('查看订单')
  await openTab(client, '待发货')
  await shownTab(client).getByRole('button', { name: '申请退款' }).first().tap()
  for (const text of ['退款原因', '不想要了', '确定', '确认提交']) await client.tap(text)
  await client.arrive(/refund\/details/)
  await expect.poll(() => user.credit2).toBe(balance)
})

it('shows guests the options, and sends them to log in when they confirm one', async () => {
  const client = await openClient({ at: '/activity/index/index' })
  await client.tap(new RegExp(mug))
  await client.tap('选择商品规格')
  await client.tap('湖蓝')
  await client.tap('确定')
  expect(await client.toast()).toBe('你还未登录')
  await client.arrive('/pages/login/login')
})

describe('a friend', () => {
  it('helps once even if the response is lost, and cannot buy', async () => {
    const client = await open({ at: '/pages/index/index', prepare: ({ on }) => void on('postCu_orderCut').lose(1) })
    const asked = client.activity.bargains.find(({ user }) => user === '100003')!
    await client.go(`/activity/cut/index?cut_order_no=${asked.cut_order_no}&incode=VL8111`)
    await client.see('已有1人参与')
    await client.tap('帮砍一刀')
    await client.see('已有2人参与')
    await client.tap('帮砍一刀')
    expect(await client.toast()).toBe('您已经砍过了')
    expect(asked.cuts).toHaveLength(2)
    expect(await client.page.getByText('立即购买').count()).toBe(0)
  })

  it.each([
    [1, '/cut?from=app&cut_order_no=N'], [2, '/activity/cut/index?cut_order_no=N&incode=VL8074'], [3, '/#/activity/cut/index?cut_order_no=N&incode=VL8074'],
  ] as const)('is invited with the link for share type %i', async (way, address) => {
    const client = await open({ at: '/activity/cut/list', prepare: ({ books }) => void (activityBooks(books).shareType = way) })
    await client.tap(/运动智能手表/)
    await client.tap('邀请好友帮砍')
    const { cut_order_no } = client.activity.bargains[2]!
    await expect.poll(async () => JSON.stringify([...await client.calls('weChat'), ...await client.calls('clipboard')]))
      .toContain(address.replace('N', cut_order_no))
  })
})

describe('a bargain', () => {
  it('is paid from the order list when the order\'s response is lost', async () => {
    const client = await open({ at: '/activity/cut/list', prepare: ({ on }) => void on('postCu_createOrder').lose(1) })
    const before = client.books.sales.orders.length
    await openBargains(client, '砍价成功')
    await client.tap('去购买')
    await client.tap('立即购买')
    await client.see('优惠金额')
    await client.tap('支付订单')
    await client.see('暂时无法确认结果')
    await client.tap('支付订单')
    await client.see('上一笔没有收到结果，可能已成功')
    await client.tap('去查看')
    await client.page.getByRole('button', { name: '去付款' }).filter({ visible: true }).first().tap()
    await payFromBalance(client)
    await client.see('支付成功')
    expect(client.books.sales.orders.slice(before).map(({ order_status }) => order_status)).toEqual([2])
    expect(client.payments()).toHaveLength(1)
  })

  it('can be deleted or restarted after it has failed', async () => {
    const client = await open({ at: '/activity/cut/list' })
    await openBargains(client, '砍价失败')
    await client.tap('再次砍价')
    await client.see('发起砍价')
    await client.back()
    await client.gone('发起砍价')
    await client.tap('删除')
    await client.tap('删除订单')
    expect(await client.toast()).toBe('删除成功')
    await client.gone('再次砍价')
    expect(client.activity.bargains.map(({ deleted }) => deleted)).toEqual([true, undefined, undefined, undefined])
  })
})
