import { expect, it } from 'vitest'
import { propertyBooks } from '../../backend/verticals/property/books'
import { openClient, type ClientOptions } from '../client'
import { lookAtLast, payFromBalance } from '../mall'

async function open(options: ClientOptions = {}) {
  const client = await openClient({ signedIn: true, ...options })
  const { books } = client.backend
  const own = propertyBooks(books)
  return {
    ...client,
    own,
    paid: () => client.payments().map(({ number, amount, points }) => [number, amount, points]),
  }
}

const home = '/property/order/index?id=1'
const thisYear = new Date().getFullYear()

it('keeps listing all communities until the typed name is searched for', async () => {
  const list = Array.from({ length: 10 }, (_, id) => ({ id: id + 1, plot_name: `小区${id + 1}`, plot_address: '杭州市', pic_url: '' }))
  const client = await open({
    at: '/property/estate/community', prepare: ({ on }) => on('getPro_plotList').body(JSON.stringify({ code: 200, data: { list } })),
  })
  await client.see('小区10')
  await client.page.getByPlaceholder('请输入小区名称').fill('运河')
  await client.page.locator('.page-scroller').last().evaluate(box => box.scrollTo(0, box.scrollHeight))
  await expect.poll(() => client.backend.sent('getPro_plotList').at(-1)!.params).toMatchObject({ page: '2', plot_name: '' })
})

it('binds a home, selected from its community down to its door number', async () => {
  const client = await open({ at: '/property/property/index' })
  await client.tap('我的房产')
  await client.tap('新增房产')
  await client.tap('确定')
  expect(await client.toast()).toBe('请选择房产')
  await client.tap('请选择房产')
  await client.page.getByPlaceholder('请输入小区名称').fill('运河')
  await client.tap('搜索')
  await client.gone('翠湖花园')
  await client.tap('运河上院')
  await client.tap('2')
  await client.see('请选择单元')
  await client.tap('1')
  await client.see('请选择楼层')
  await client.tap('2栋')
  await client.gone('请选择单元')
  await client.tap('3')
  await client.see('请选择单元')
  await client.tap('1')
  await client.see('请选择楼层')
  await client.tap('5')
  await client.tap('502')
  await client.see('3栋1单元5层502')
  await client.tap('取消')
  await client.tap('501')
  await client.see('3栋1单元5层501')
  await client.tap('确定')

  await client.arrive('/property/estate/bind')
  await client.see('运河上院-3栋1单元5层501')
  expect(await client.stored('houseParam')).toBeNull()
  await client.page.getByPlaceholder('请输入姓名').fill('林小满')
  await client.tap('快捷手机号')
  await client.tap('请选择角色身份')
  await client.page.getByText('家属').tap()
  await client.tap('确认')
  client.backend.on('postPro_applyBind').lose(1)
  await client.page.getByRole('button', { name: '确定' }).tap()
  await client.arrive('/property/estate/index')
  await client.see('运河上院')
  expect(client.own.applications.slice(4)).toMatchObject([{ role: '2', apply_name: '林小满', apply_mobile: '13800000002', status: 1 }])

  await client.tap('3栋1单元5层501')
  await client.see('审核中')
  await client.tap('缴费记录')
  expect(await client.toast()).toBe('房产还在审核中或者审核被拒绝')
})

it('pays the rest of a year partly with points and commission, from the records if the order\'s response is lost', async () => {
  const client = await open({ at: home, prepare: ({ on }) => void on('postPro_create').lose(1) })
  const { user, own } = client
  const before = [user.credit1, user.credit2, user.credit3]
  await client.tap(`${thisYear - 1}年物业费`)
  await client.see('3个月物业费')
  await client.tap(`${thisYear}年物业费`)
  await client.see('10个月物业费')
  await client.tap('3月份物业费')
  await client.see('9个月物业费')
  await client.tap('立即缴费')
  await client.tap(/积分抵现/)
  await client.tap(/佣金抵现/)
  await client.tap('立即缴费')
  await lookAtLast(client, () => client.tap('立即缴费'), `${home}&tab=1`)
  await client.tap(/待支付/)
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.gone('取消订单')

  const price = 9 * 89 * 180
  const [points, commission] = [before[0]! / 100, price / 10] // The user has few points, so all of them are used.
  const [order, ...others] = own.orders.slice(4)
  expect(others).toEqual([])
  expect(order).toMatchObject({ order_status: 2, year: thisYear, months: [4, 5, 6, 7, 8, 9, 10, 11, 12] })
  expect(client.paid()).toEqual([[order!.order_no, price - points - commission, points * 100]])
  expect([user.credit1, user.credit2, user.credit3])
    .toEqual([before[0]! - points * 100, before[1]! - (price - points - commission), before[2]! - commission])
})

it('keeps unpaid orders in the records, where they can be paid or cancelled', async () => {
  const client = await open({ at: home })
  const giveUp = async (month: string) => {
    await client.tap(month)
    await client.tap('立即缴费')
    await client.see('缴费结算')
    await client.tap('立即缴费')
    await client.page.getByRole('button', { name: '关闭' }).last().tap()
    await client.tap('放弃')
    await client.arrive('/property/estate/index')
    await client.tap('3栋2单元5层501')
  }
  await giveUp('3月份物业费')
  await giveUp('4月份物业费')
  await client.tap('缴费记录')
  await client.tap(/待支付/)
  await client.tap('取消订单')
  await client.tap('确定')
  expect(await client.toast()).toBe('取消成功')
  await client.gone('取消订单')
  await client.back()
  await client.see('| 已关闭')
  await client.arrive(home)
  await client.tap(/待支付/)
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.gone('取消订单')
  await client.back()
  await client.see('| 已支付')
  await client.gone('| 待支付')
  expect(client.own.orders.slice(4).map(({ order_status }) => order_status).sort()).toEqual([2, 3])
  expect(client.paid().map(([, amount]) => amount)).toEqual([89 * 180])
})

it('submits a repair request with pictures, uploading none twice', async () => {
  const client = await open({
    at: '/property/repair/index', answers: { 'album.choosePictures': ['data:image/png,lamp', 'data:image/png,switch'] },
    prepare: ({ on }) => void on('postMa_uploadFile').lose(1),
  })
  await client.tap('快捷手机号')
  await client.tap('请选择报修房产')
  await client.see('星澜湾')
  await client.gone('云栖里')
  await client.tap('1栋1单元9层903')
  await client.see('星澜湾-1栋1单元9层903')
  const text = client.page.getByPlaceholder('请输入故障内容~')
  await text.fill('灯不亮了灯不亮了灯')
  await client.tap('提交')
  expect(await client.toast()).toBe('最少输入10个字')
  await text.fill('灯不亮了灯不亮了灯灯')
  await client.tap('最多9张')
  await client.tap('提交')
  expect(await client.toast()).toBe('图片上传失败')
  expect(client.own.repairs).toHaveLength(4)
  await client.tap('提交')
  expect(await client.toast()).toBe('报修提交成功')
  expect(client.own.repairs[4]!.image.split(',')).toHaveLength(2)
  expect(client.backend.sent('postMa_uploadFile')).toHaveLength(3)
  await client.see('请选择报修房产')
  expect(await text.inputValue()).toBe('')

  await client.tap('报修记录')
  await client.page.getByText('查看详情').first().tap()
  await client.see('灯不亮了灯不亮了灯灯')
})
