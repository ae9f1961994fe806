import { describe, expect, test } from 'vitest'
import type { Backend } from '../backend'
import { openClient, type Client } from './client'
import { holdBack } from './late'

const hour = 3_600_000

const picture = (name: string) => `data:image/png,${name}`
const choosePictures = (client: Client, ...names: string[]) =>
  client.page.evaluate(paths => void (window.phone.answers['album.choosePictures'] = paths), names.map(picture))

/** The contents of the uploaded files, in the order of `paths`. */
const contents = ({ books }: Backend, paths: string | string[]) =>
  [paths].flat().join().split(',').map(path => books.files.get(path)!.body.toString())

/** A shipped two-line order with freight, paid from the balance. There are no refund requests yet and no automatic decisions. */
function shipped({ books }: Backend) {
  books.sales.afterSales.records.length = 0
  books.sales.afterSales.pace = Infinity
  const order = books.sales.orders.find(each => each.express_price)!
  order.pay_type = 3
  return order
}

const pick = async (client: Client, ...texts: string[]) => {
  for (const text of texts) await client.tap(text)
}

test('a return is refunded in full, despite a failed upload and expired deadlines', async () => {
  let order!: ReturnType<typeof shipped>
  const client = await openClient({ at: '/pages/order/list?status=3', signedIn: true, prepare(backend) {
    order = shipped(backend)
    backend.books.sales.orders = [order]
    backend.books.sales.afterSales.limits = { 1: 0.5 * hour, 2: 3 * hour, 3: 0.5 * hour }
  } })
  const { backend } = client
  /** Expires the deadline of a status on the backend, and moves the phone's clock one hour forward. */
  const passDeadline = (status: 1 | 3) => {
    backend.books.sales.afterSales.limits[status] = 0
    return client.page.evaluate(ms => {
      const { now } = Date
      Date.now = () => now() + ms
    }, hour)
  }
  const balance = backend.books.users[1]!.credit2
  await client.tap('申请退款')
  await client.see('数量:x1')
  await client.page.getByRole('button', { name: '申请退款' }).first().tap()

  await client.tap('退款原因')
  expect(await client.toast()).toBe('请先选择退款类型')
  await pick(client, '退款类型', '退货退款', '确定')
  await client.page.getByRole('checkbox', { name: '是否退运费' }).tap()
  await client.see('(含运费)')
  await client.see('￥249')
  await pick(client, '退款类型', '仅退款', '确定')
  await client.see('￥239.00')
  await pick(client, '退款类型', '退货退款', '确定')
  await client.page.getByRole('checkbox', { name: '是否退运费' }).tap()
  await pick(client, '退款原因', '尺码不合适', '确定')

  await choosePictures(client, 'A', 'B', 'C', 'D')
  await client.tap('最多3张')
  backend.on('postMa_uploadFile').refuse({ code: 400, msg: '文件过大', data: null }, 1)
  await client.tap('确认提交')
  await client.see('图片上传失败')
  await client.see('点击重试')
  await client.gone('图片上传..')
  expect(backend.sent('postSh_applyForProtect')).toHaveLength(0)

  await choosePictures(client, 'E')
  await client.page.getByRole('button', { name: '删除图片2' }).tap()
  await client.tap('最多3张')
  await client.tap('确认提交')
  await client.arrive(/refund\/details/)
  const [record] = backend.books.sales.afterSales.records
  expect(contents(backend, record!.refund_images)).toEqual(['A', 'C', 'E'])
  expect(backend.sent('postSh_applyForProtect').map(({ params }) => params)).toMatchObject([{
    protect_type: 3, is_express_price: 1, refund_amount: 249, is_repeat: 0, order_goods_id: `${order.order_no}-1`,
  }])

  await client.see('等待商家审核')
  await client.see('后自动同意')
  await passDeadline(1)
  await client.see('后未回寄将自动撤销退款')
  backend.on('postSh_expressCompanyList').refuse({ code: 400, msg: '系统繁忙' }, 1)
  await client.tap('回寄商品')
  await client.see('系统繁忙')
  await client.tap('确认提交')
  expect(await client.toast()).toBe('请选择快递')
  // The first tap requests the list again.
  const companies = holdBack(client, 'postSh_expressCompanyList')
  await client.tap('快递公司')
  await companies.arrive()
  await client.tap('快递公司')
  await client.tap('确认')
  await client.page.getByPlaceholder('请输入快递编号').fill('SF1234567890')
  await client.tap('确认提交')
  await client.see('后自动退款')
  await passDeadline(3)
  await client.see('退款成功')
  await client.see('￥249.00')
  expect(backend.books.users[1]!.credit2 - balance).toBe(249_00)

  await client.tap('协商历史')
  await client.see('商家超时未处理，系统自动同意退款')
  await client.back()
  await client.back()
  await client.arrive(/refund\/goodslist/)
  await expect.poll(() => client.page.getByRole('button', { name: /查看进度|申请退款/ }).filter({ visible: true }).allInnerTexts())
    .toEqual(['查看进度', '申请退款'])
})

describe('an order that is not shipped', () => {
  test('gets a single refund request for the whole order when the response is lost', async () => {
    const client = await openClient({ at: '/pages/order/list?status=2', signedIn: true, prepare({ books, on }) {
      books.sales.orders = books.sales.orders.filter(each => each.order_status === 2 && each.order_type === 1)
      books.sales.afterSales.pace = Infinity
      on('postSh_applyForProtect').lose(1)
      on('postSh_protectReasons').refuse({ code: 400, msg: '系统繁忙' }, 1)
      on('postOr_orderDetailNew').body('Bad Gateway', 1)
    } })
    await client.tap('申请退款')
    await client.tap('重试')
    await client.see('￥467.00')
    expect(await client.page.getByText(/退款类型|是否退运费/).filter({ visible: true }).count()).toBe(0)
    await pick(client, '退款原因', '不想要了', '确定', '确认提交')
    await client.arrive(/refund\/details/)
    await client.see('等待商家审核')
    const [sent, ...more] = client.backend.sent('postSh_applyForProtect')
    expect(more).toEqual([])
    expect(sent!.params).toMatchObject({ protect_type: 2, refund_amount: '467.00', refund_images: '' })
    expect(sent!.params).not.toHaveProperty('order_goods_id')

    await pick(client, '撤销退款')
    await client.page.getByRole('alertdialog').getByText('撤销退款').last().tap()
    await client.arrive('/pages/order/list?status=2')
    await client.see('申请退款')
  })
})

test('refund records leave the list one at a time, and a rejected one can be resubmitted', async () => {
  const client = await openClient({ at: '/hetero/refund/list', signedIn: true, prepare({ books }) {
    books.sales.afterSales.pace = Infinity
  } })
  const rows = () => client.page.locator('article em').filter({ visible: true }).allInnerTexts()
  await expect.poll(rows).toEqual(['商家审核', '商家收货', '待回寄', '商家拒绝', '退款完成'])
  await client.page.getByRole('button', { name: '撤销退款' }).last().tap()
  await client.page.getByRole('alertdialog').getByText('撤销退款').last().tap()
  await expect.poll(rows).toEqual(['商家审核', '商家收货', '商家拒绝', '退款完成'])
  await client.tap('删除')
  await client.tap('删除订单')
  await expect.poll(rows).toEqual(['商家审核', '商家收货', '商家拒绝'])

  await client.tap('再次申请')
  await pick(client, '退款类型', '仅退款', '确定', '退款原因', '协商一致退款', '确定', '确认提交')
  await client.arrive(/refund\/details/)
  expect(client.backend.sent('postSh_applyForProtect')[0]!.params.is_repeat).toBe(1)
})

test('a review records complaints, shows its pictures and earns points', async () => {
  let order!: Backend['books']['sales']['orders'][number]
  const client = await openClient({ at: '/pages/order/list?status=4', signedIn: true, prepare({ books }) {
    order = books.sales.orders.find(each => each.order_status === 5 && each.lines.length > 1)!
    books.sales.orders = [order]
  } })
  const { backend } = client
  const stars = (name: string, count: number) =>
    client.page.locator('p', { hasText: name }).filter({ visible: true }).getByRole('radio').nth(count - 1).tap()
  await client.tap('去评价')
  await client.see('坚果巧克力')
  await client.page.getByRole('button', { name: '去评价' }).filter({ visible: true }).first().tap()

  const text = client.page.getByRole('textbox', { name: '评价' })
  for (const [typed, answer] of [['好喝', '最少输入3个字'], ['👍好', '请给个评分吧~']] as const) {
    await text.fill(typed)
    await client.tap('发布评价')
    await expect.poll(client.toast).toBe(answer)
  }
  await stars('评分', 4)
  await stars('快递包装', 2)
  await pick(client, '包装破损', '没有封条', '包装破损')
  await stars('送货速度', 1)
  await client.tap('发货太慢')
  await stars('送货速度', 5)
  await client.tap('匿名评价')
  await choosePictures(client, 'A', 'B')
  await client.tap('最多6张')
  await client.tap('发布评价')
  await client.see('评价成功，获得20积分')

  const { params } = backend.sent('postSh_addEvaluate')[0]!
  expect(params).toMatchObject({ star_level: 4, anonymous: 1, content: '👍好' })
  expect(JSON.parse(params.other_evaluate as string)).toEqual([
    { evaluation: '快递包装', label: ['没有封条'], isSelect: true, level: 2 },
    { evaluation: '送货速度', label: [], isSelect: true, level: 5 },
  ])
  expect(contents(backend, order.lines[0]!.goods.reviews[0]!.img_url)).toEqual(['A', 'B'])

  await client.tap('开心收下')
  await client.tap('查看评价')
  await client.see('0条回复')
  await client.see('👍好')
})

test('a review that got no response is not taken for that of another option of the same goods', async () => {
  let at = ''
  const client = await openClient({ signedIn: true, prepare({ books }) {
    const order = books.sales.orders.find(each => each.order_status === 5)!
    const [line] = order.lines
    const [first, second] = [{ ...line!.sku, id: 9001 }, { ...line!.sku, id: 9002 }]
    order.lines = [{ ...line!, sku: first }, { ...line!, sku: second }]
    line!.goods.reviews.unshift({
      avatar: '', nickname: '林小满', content: '很好喝', star_level: 5, created_at: 0, img_url: [], reply: [], order_no: order.order_no, sku_id: first.id,
    })
    at = `/hetero/evaluate/evaluate?goods_id=${line!.goods.id}&sku_id=${second.id}&order_no=${order.order_no}`
  } })
  await client.go(at)
  await client.page.getByRole('textbox', { name: '评价' }).fill('一般般')
  await client.page.locator('.score').getByRole('radio').nth(2).tap()
  await client.page.route('**/add-evaluate', route => route.abort(), { times: 1 })
  const read = client.page.waitForResponse(/order-list-new/)
  await client.tap('发布评价')
  await read
  await client.tap('发布评价')
  await client.see(/评价成功/)
  expect(client.backend.sent('postSh_addEvaluate').map(({ params }) => params.sku_id)).toEqual(['9002'])
})
