import { expect, it } from 'vitest'
import { hallBooks } from '../../backend/verticals/hall/books'
import type { Client, ClientOptions } from '../client'
import { payFromBalance, payInMiniProgram } from '../mall'
import { choose, fill, open, stadium } from './hall'

const pages = '/task/unionTask'

async function address(client: Client, row: string, record: RegExp) {
  const form = await client.address()
  await client.tap(row)
  await client.arrive('/express/address/index?type=3')
  await client.tap(record)
  await client.arrive(form)
}
const tomorrow = (client: Client, row: string) => choose(client, row, /\(明\)$/)
const total = (client: Client) => client.page.locator('.pay-bar .price').filter({ visible: true }).last().innerText()
const photo = (client: Client, name: string) => client.page.getByRole('button', { name, exact: true }).tap()

async function thing(client: Client, weight: string, code: string) {
  await choose(client, /(物品|外卖)重量/, weight)
  await fill(client, '取件码', code)
  await client.tap('请选择')
}

/** For each form: its name in the type list, its type, the steps that fill it in, and the amount due. */
const forms: [name: string, type: number, answer: (client: Client) => Promise<void>, due: string][] = [
  ['取快递', 2, async client => {
    await address(client, '请选择收件地址', /文三路/)
    await tomorrow(client, '请选择取货时间')
    await thing(client, '5-10kg', '3-2-1')
    await client.tap('添加取件')
    await thing(client, '10-20kg', '8-8-8')
    await fill(client, '请输入其他信息', '放门口')
    await fill(client, '请填写赏金金额', '-2.5')
  }, '14.5'],
  ['取外卖', 5, async client => {
    await address(client, '请选择收件地址', /文三路/)
    await tomorrow(client, '请选择取货时间')
    await thing(client, '5kg以内', '77')
    await fill(client, '请输入其他信息', '少冰')
    await choose(client, '下单后1小时未接单', '24小时')
  }, '2.5'],
  ['帮我送', 3, async client => {
    await address(client, '请选择取件人信息', /文三路/)
    await address(client, '请选择收件人信息', /平江路/)
    await fill(client, '请输入需求信息和上传图片;如:取件码,备注事项', '轻拿轻放')
    await photo(client, '图片')
    await tomorrow(client, '请选择取货时间')
    await choose(client, '请选择物品类型', '鲜花蛋糕')
    await choose(client, '请选择物品重量', '5-10kg')
  }, '11'],
  ['帮我买', 4, async client => {
    await fill(client, '请输入要购买物品的名称、数量、备注', '两盒龙井酥')
    await fill(client, '请填写店铺名称', '知味观')
    await client.tap('请选择店铺地址')
    await address(client, '请选择收件人信息', /文三路/)
    await tomorrow(client, '请选择任务时间')
    await fill(client, '请填写商品总金额', '-45.80')
    await choose(client, '请选择物品重量', '5kg以内')
    await fill(client, '请填写赏金金额', '3')
  }, '53.8'],
  ['家具组装', 1, async client => {
    await choose(client, '请选择家具类型', '书柜')
    for (const _ of [1, 2, 3]) await client.page.locator('.van-stepper__plus').tap()
    await tomorrow(client, '请选择上门时间')
    await address(client, '请选择上门地址', /文三路/)
    await photo(client, '家具照片')
    await fill(client, '请输入安装要求', '靠墙')
    await fill(client, '请输入失效时间', '12')
    const reward = client.page.getByPlaceholder('请输入赏金')
    await reward.pressSequentially('10.25')
    expect(await reward.inputValue()).toBe('10.25')
  }, '82.75'],
]

it.each(forms)('publishes %s and charges the amount that the form showed', async (name, type, answer, due) => {
  const client = await open({ at: `${pages}/unionType` })
  const { own, user } = client
  const [before, balance] = [own.orders.length, user.credit2]
  await client.tap(name)
  await client.tap('确认提交')
  expect(await client.toast()).toBe('请选择任务位置')
  await client.tap('请选择发布位置')
  await answer(client)
  expect(await total(client)).toBe(`￥${due}`)
  await client.tap('确认提交')
  await client.arrive(/confirmOrder/)
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.arrive('/task/unionMine/release')
  await client.see('待接单')

  const cents = Math.round(Number(due) * 100)
  expect(own.orders.slice(before)).toMatchObject([{ order_status: 1, total: cents, address: stadium.name, lat: stadium.latitude }])
  expect(client.backend.sent('postTa_utApplyOrder')[0]!.params.type).toBe(type)
  expect(user.credit2).toBe(balance - cents)
})

/** Opens a form and fills in its required fields. */
async function readyForm(options: ClientOptions = {}) {
  const client = await open({ at: `${pages}/release?id=12`, ...options })
  await client.tap('请选择发布位置')
  await fill(client, '请输入排队地点', '知味观')
  await tomorrow(client, '请选择开始时间')
  await fill(client, '请输入排队时长', '2')
  await fill(client, '请输入取号人数', '2')
  await fill(client, '请输入失效时间', '3')
  return client
}

it('reports the first missing field, including the community if the operator requires one', async () => {
  const client = await open({ at: `${pages}/take?id=1`, prepare: ({ books }) => void (hallBooks(books).openProperty = true) })
  const says = async (text: string) => {
    await client.tap('确认提交')
    expect(await client.toast()).toBe(text)
  }
  await client.tap('请选择发布位置')
  await says('请关联小区')
  await client.tap('请选择关联小区')
  await client.tap('翠湖花园')
  await client.see('翠湖花园')
  await says('请选择取件重量')
  await thing(client, '5kg以内', '1')
  await says('请选择收件地址')
  await address(client, '请选择收件地址', /文三路/)
  await tomorrow(client, '请选择取货时间')
  await fill(client, '请输入其他信息', '无')
  await client.tap('确认提交')
  await client.arrive(/confirmOrder/)
  expect(client.own.orders.at(-1)!.plot_id).toBeGreaterThan(0)
})

it('uses the earliest allowed time when the picker\'s default is confirmed', async () => {
  const client = await open({ at: `${pages}/take?id=1` })
  await client.tap('请选择取货时间')
  await client.rest()
  await client.tap('确认')
  await client.gone('请选择取货时间')
  const time = await client.page.getByText(/^\d{4}-\d\d-\d\d \d\d:\d\d:00$/).innerText()
  const ahead = await client.page.evaluate(text => new Date(text.replace(' ', 'T')).getTime() - Date.now(), time)
  expect(ahead).toBeLessThan(62 * 60_000)
})

it('publishes once despite a double tap', async () => {
  const client = await readyForm()
  const before = client.own.orders.length
  await client.tapTwice(client.page.getByText('确认提交'))
  await client.arrive(/confirmOrder/)
  expect(client.own.orders).toHaveLength(before + 1)
})

it('deducts points from the price, and keeps them applied to the order', async () => {
  const client = await readyForm()
  const { user } = client
  const [points, balance] = [user.credit1, user.credit2]
  await client.tap('确认提交')
  await client.arrive(/confirmOrder/)
  client.backend.on('postTa_utUsePoint').refuse({ code: 500, msg: '', data: { errMsg: '积分不足' } }, 1)
  await client.tap(/积分抵扣/)
  await client.see('36.9')
  await client.tap('立即支付')
  expect(await client.toast()).toBe('变更失败')
  await client.tap('立即支付')
  await client.see('余额支付')
  await client.page.reload()
  await client.see('36.9')
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.arrive('/task/unionMine/release')
  expect([user.credit1, user.credit2]).toEqual([points - 410_00, balance - 36_90])
  await client.page.locator('article h2').filter({ visible: true }).first().tap()
  await client.arrive(/unionMine\/details/)
  await client.page.locator('.page').last().getByText('￥36.90+410积分').waitFor()
})

it('pays in the mini program, and navigates back automatically', async () => {
  const client = await readyForm({
    prepare: ({ books }) => void books.settings.payMethods.push({ pay_type: 7, name: 'wechat', title: '微信小程序' }),
  })
  await client.tap('确认提交')
  await client.arrive(/confirmOrder/)
  await client.tap('立即支付')
  await payInMiniProgram(client)
  await client.arrive(/unionMine\/release|unionTask\/release/)
  expect(client.payments().map(({ kind, amount }) => [kind, amount])).toEqual([['uniontask', 41_00]])
})

it('pays a task whose record can\'t be read', async () => {
  const client = await readyForm()
  client.backend.on('getTa_utWorkerDetail').refuse({ code: 400, msg: '系统繁忙' })
  await client.tap('确认提交')
  await client.tap('立即支付')
  await payFromBalance(client)
  await client.arrive('/task/unionMine/release')
  expect(client.payments().map(({ amount }) => amount)).toEqual([41_00])
})

it('leaves the payment page when its time is over, but no page on top of it', async () => {
  const client = await open({ at: '/task/unionMine/work' })
  await client.takeClock()
  await client.go(`${pages}/confirmOrder?orderNo=${client.own.orders.find(({ order_status }) => !order_status)!.order_no}`)
  await client.see('支付剩余时间')
  await client.go('/pages/set/setPwd?type=2')
  await client.arrive('/pages/set/setPwd?type=2')
  await client.page.clock.runFor(3_600_000)
  await client.arrive('/pages/set/setPwd?type=2')
  await client.back()
  await client.page.clock.runFor(1000)
  await client.arrive('/task/unionMine/release')
})

it('keeps the form\'s input when a picture upload fails', async () => {
  const client = await open({ at: `${pages}/deliver?id=2`, prepare: ({ on }) => void on('postMa_uploadFile').lose(1) })
  await fill(client, '请输入需求信息和上传图片;如:取件码,备注事项', '轻拿轻放')
  await photo(client, '图片')
  expect(await client.toast()).toBe('图片上传失败')
  await photo(client, '图片')
  await client.page.locator('.picture-slot img').waitFor()
})

it('sends guests to log in before they publish', async () => {
  const client = await readyForm({ signedIn: false })
  await client.tap('确认提交')
  await client.arrive('/pages/login/login')
  await client.back()
  await client.arrive(/unionTask\/release/)
  await client.tap('确认提交')
  await client.arrive('/pages/login/login')
  expect(client.backend.sent('postTa_utApplyOrder')).toEqual([])
})
