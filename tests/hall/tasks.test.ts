import { expect, it } from 'vitest'
import { hallBooks } from '../../backend/verticals/hall/books'
import type { Client } from '../client'
import { payFromBalance, shownTab } from '../mall'
import { choose, fill, open } from './hall'

const hall = '/task/unionTask/hall'
const own = '/task/unionMine/release'
const work = '/task/unionMine/work'

const card = ({ page }: Client, text: string | RegExp) => page.locator('article').filter({ hasText: text, visible: true }).first()
const press = (client: Client, text: string | RegExp, button: string) => card(client, text).getByRole('button', { name: button }).tap()
const photograph = (client: Client, name: string) => client.page.getByRole('button', { name }).tap()

async function handIn(client: Client, text: string | RegExp) {
  await press(client, text, '提交凭证')
  await client.tap('确认提交')
  expect(await client.toast()).toBe('请预留凭证信息')
  await fill(client, '请输入凭证信息', '猫粮添好，猫砂换过')
  await photograph(client, '照片')
  await client.page.locator('.picture-slot img').waitFor()
  await fill(client, '请输入联系方式', '13800000003')
  await client.tap('确认提交')
  await client.tap('知道了')
  await client.arrive(work)
}

it('takes a task from the hall to the approved proof, with a top-up, exact to the cent for both users', async () => {
  const publisher = await open({ at: own })
  const { backend, user } = publisher
  const [, , somebody] = backend.books.users
  const worker = await open({ at: hall, backend, signedIn: somebody })
  const [balance, commission] = [user.credit2, somebody!.credit3]
  const cat = '23.00'

  await press(worker, cat, '抢单')
  await worker.tap('知道了')
  await expect.poll(() => card(worker, cat).count()).toBe(0)

  await worker.go(work)
  await press(worker, cat, '申请补差')
  await fill(worker, '请输入补差原因', '猫砂要现买')
  await worker.page.locator('form .main-button').tap()
  expect(await worker.toast()).toBe('补差金额格式错误')
  await fill(worker, '请输入补差金额', '5.5元')
  await worker.page.locator('form .main-button').tap()
  await worker.tap('确定')
  await worker.arrive(work)
  await expect.poll(() => card(worker, cat).innerText()).toContain('待补差')

  await publisher.leaveAndReturn()
  await press(publisher, cat, '补差')
  await publisher.see('猫砂要现买')
  await publisher.tap('立即补差')
  await payFromBalance(publisher)
  await publisher.see('临工已接单，等待临工完成～')

  await worker.leaveAndReturn()
  await handIn(worker, cat)
  await publisher.back()
  await publisher.leaveAndReturn()
  await press(publisher, cat, '审核')
  await publisher.tap('审核通过')
  await publisher.tap('确定')
  await publisher.tap('知道了')
  await publisher.arrive(own)
  await expect.poll(() => card(publisher, cat).innerText()).toContain('已完成')

  expect(publisher.task('RW20260810').order_status).toBe(4)
  expect(user.credit2).toBe(balance - 5_50)
  expect(somebody!.credit3).toBe(commission + 23_00 + 4_95) // The operator keeps a tenth of the top-up.
})

it('rejects a proof with a reason, and is refunded by the operator', async () => {
  const client = await open({ at: own })
  const { user, task } = client
  const balance = user.credit2
  await press(client, /待审核/, '审核')
  await client.tap('审核不通过')
  expect(await client.toast()).toBe('请填写不通过原因')
  await fill(client, '请输入不通过原因', '书架不见了')
  await client.tap('审核不通过')
  await client.tap('再想想')
  client.backend.on('postTa_utConfirmOrder').lose(1)
  await client.tap('审核不通过')
  await client.tap('确定')
  await client.tap('知道了')
  await client.arrive(own)
  expect(task('RW20260808')).toMatchObject({ order_status: 5, fail_reason: '书架不见了' })
  expect(client.backend.sent('postTa_utConfirmOrder').map(({ params }) => params)).toEqual([{ order_no: 'RW20260808', agree: 0, fail_reason: '书架不见了' }])

  client.own.pace = 0
  await card(client, '取快递').tap()
  await client.see('经核实，凭证与任务要求不符')
  await client.see('书架不见了')
  expect(user.credit2).toBe(balance + 15_00 + 2_50) // Includes the refund of another task that was waiting for the operator.
})

it('reports that another worker took the task first, and removes it from the hall', async () => {
  const client = await open({ at: hall })
  const task = client.page.locator('article').first()
  await task.waitFor()
  client.own.orders.filter(({ order_status }) => order_status === 1)
    .forEach(order => Object.assign(order, { order_status: 2, worker: '100005' }))
  await task.getByText('抢单').tap()
  expect(await client.toast()).toBe('手慢了，任务已被别人抢走')
  await client.see('未知力量阻止了你的抢单~')
  await client.tap('知道了')
  await expect.poll(() => client.page.locator('article').filter({ visible: true }).count()).toBe(9)
})

it('leaves out a task whose content can\'t be read, and lists the others', async () => {
  const field = { type: 'text', back_data: { param_name: '事项' }, front_data: { param_value: '遛狗' } }
  const unreadable = ['null', '{}', ...Object.keys(field).map(part => JSON.stringify([field, { ...field, [part]: undefined }])), '[null]']
  const orders = [...unreadable, '', '[]', JSON.stringify([field])].map((task_content, order_no) => ({ order_no, task_type: '跑腿', task_content }))
  const client = await open({
    at: hall, prepare: ({ on }) => void on('getTa_utWorkerTasks').refuse({ code: 200, msg: '', data: { orders } }),
  })
  await client.see('遛狗')
  expect(await client.page.locator('article').count()).toBe(3)
})

it('takes a task once when the response is lost, and the hall below no longer offers it', async () => {
  const client = await open({ at: hall, prepare: ({ on }) => void on('getTa_utPlaceOrder').lose(1) })
  const offered = client.page.locator('article').filter({ visible: true }).first()
  const taken = await offered.innerText()
  await offered.locator('h2').tap()
  await client.see('立即抢单')
  client.backend.on('getTa_utWorkerDetail').lose() // The task's new state can't be read, either.
  await client.tap('立即抢单')
  await client.see('恭喜！抢单成功！')
  await client.tap('知道了')
  await client.gone('立即抢单')
  await client.back()
  await client.arrive(hall)
  await expect.poll(() => offered.innerText()).not.toBe(taken)
})

it('lets only workers take a task, and registers the user as one', async () => {
  const client = await open({
    at: '/task/unionTask/details?orderNo=RW20260822',
    prepare: ({ books }) => void (hallBooks(books).workers = []),
  })
  await client.tap('立即抢单')
  await client.tap('加入临工')
  await client.arrive('/task/unionMine/temporary')
  const says = async (text: string) => {
    await client.tap('确认提交')
    expect(await client.toast()).toBe(text)
  }
  await says('请填写手机号码')
  await fill(client, '请输入手机号码', '13800000002')
  await fill(client, '请输入姓名', '林小满')
  await choose(client, '请选择性别', '女')
  await fill(client, '请输入身份证号', '330106199503124821')
  await fill(client, '请输入居住地址', '文三路 188 号')
  await photograph(client, '身份证正面照')
  await says('请上传身份证反面照')
  await photograph(client, '身份证反面照')
  client.backend.on('postTa_utWorkerApply').lose(1)
  await client.tap('确认提交')
  await client.see('平台审核中')
  expect(client.own.workers).toMatchObject([{ user: '100002', status: 0, fields: { sex: '2', realname: '林小满' } }])

  Object.assign(client.own.workers[0]!, { status: 2, refuse_reason: '照片模糊' })
  await client.page.reload()
  await client.see('备注:照片模糊')
  await client.tap('重新填写')
  await client.tap('确认提交')
  await client.see('平台审核中')
  client.own.pace = 0
  await client.page.reload()
  await client.tap('去抢单')
  await client.arrive(hall)
})

it('cancels an untaken task and refunds the money and points', async () => {
  const client = await open({
    at: own,
    prepare: ({ books }) => void Object.assign(hallBooks(books).orders[10]!, { pay_price: 20_70, point_num: 230_00, coupon: 2_30 }),
  })
  const { user } = client
  const [points, balance] = [user.credit1, user.credit2]
  await press(client, '待接单', '取消任务')
  await client.tap('确定')
  await expect.poll(() => card(client, '失败/取消').innerText()).toContain('20.70')
  await client.page.getByRole('tab', { name: '待支付' }).tap()
  await expect.poll(async () => (await shownTab(client).boundingBox())?.x).toBe(0)
  await shownTab(client).getByRole('button', { name: '取消订单' }).tap()
  await client.tap('确定')
  await client.see('暂时没有数据')
  expect([user.credit1, user.credit2]).toEqual([points + 230_00, balance + 20_70])
})
