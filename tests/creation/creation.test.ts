import { describe, expect, it } from 'vitest'
import { testUser } from '../../backend/seed/users'
import { creationBooks } from '../../backend/verticals/creation'
import { openClient, type Client } from '../client'

const field = (client: Client, placeholder: string) => client.page.getByPlaceholder(placeholder)

describe('a creator\'s account', () => {
  it('is bound step by step, and a failed binding is replaced', async () => {
    const client = await openClient({
      at: '/creation/index/index', signedIn: true, prepare: ({ books }) => void (creationBooks(books).bindings = []),
    })
    const { backend } = client
    const own = creationBooks(backend.books)
    const comeBack = async () => {
      await client.page.reload()
      await client.see('操作流程')
    }
    await client.tap('提交')
    expect(await client.toast()).toBe('请输入达人账号ID')
    await field(client, '请输入京东创作服务平台达人账号ID').fill('1009')
    backend.on('postCr_save').lose(1)
    await client.tap('提交')
    await client.see('等待平台发起邀请')
    expect(own.bindings).toHaveLength(1)

    Object.assign(own.bindings[0]!, { binding_status: 3, remark: '达人ID不存在' })
    await comeBack()
    await client.see('达人ID不存在')
    await client.tap('重新绑定')
    expect(await field(client, '请输入京东创作服务平台达人账号ID').inputValue()).toBe('1009')
    await field(client, '请输入京东创作服务平台达人账号ID').fill('1010')
    await client.tap('提交')
    await client.see('等待平台发起邀请')
    expect(own.bindings).toMatchObject([{ delivery_person_id: '1010', binding_status: 0 }])

    // A new account is added to the corrected one, even if the page has stayed open since.
    Object.assign(own.bindings[0]!, { binding_status: 1 })
    await client.leaveAndReturn()
    await client.tap('绑定新账号')
    await field(client, '请输入京东创作服务平台达人账号ID').fill('1011')
    await client.tap('提交')
    await client.see('等待平台发起邀请')
    expect(own.bindings.map(({ delivery_person_id }) => delivery_person_id).sort()).toEqual(['1010', '1011'])
    await client.tap('已绑定账号')
    await client.tap(/1010/)
    await client.see('微信扫一扫群二维码')
  })

  it('is not requested for guests, who are sent to log in', async () => {
    const client = await openClient({ at: '/creation/index/index' })
    await client.see('操作流程')
    expect(client.backend.sent('postCa_lastInfo')).toHaveLength(0)
    await client.tap('已绑定账号')
    expect(await client.toast()).toBe('你还未登录')
    await client.arrive('/pages/login/login')
  })
})

describe('creators\' orders', () => {
  const titles = (client: Client) => client.page.locator('.order-card .who').filter({ visible: true })

  it('load all rows of a tab that was left at its end, and keep the search term for later pages', async () => {
    const client = await openClient({ at: '/creation/order/order', signedIn: true, prepare({ books }) {
      const own = creationBooks(books)
      own.orders = Array.from({ length: 45 }, (_, index) => ({
        ...own.orders[0]!, user: testUser.no, trade_id: `T${index}`, order_status: 0, delivery_person_id: index < 21 ? 'A1' : 'B2',
      }))
    } })
    const { backend, page } = client
    const toEnd = async () => {
      await expect.poll(async () => {
        await page.locator('[role=tabpanel]:not([inert])').evaluate(area => area.scrollTo(0, area.scrollHeight))
        return client.find('没有更多了').count()
      }).toBe(1)
    }
    const tab = (name: string) => page.getByRole('tab', { name })
    const asked = () => backend.sent('postCa_userList').map(({ params }) => [params.page, params.status, params.delivery_person_id].join())
    await titles(client).first().waitFor()
    await toEnd()
    await tab('未完成').tap()
    await page.getByRole('tabpanel', { name: '未完成' }).locator('.order-card').first().waitFor()
    const before = asked().length
    await tab('全部').tap()
    await expect.poll(() => asked().length).toBe(before + 1)
    await toEnd()
    expect(asked().slice(before)).toEqual(['1,,', '2,,', '3,,'])

    await field(client, '请输入达人账号ID').fill('A1')
    await client.tap('搜索')
    await expect.poll(() => asked().at(-1)).toBe('1,,A1')
    await field(client, '请输入达人账号ID').fill('B')
    await toEnd()
    expect(asked().at(-1)).toBe('2,,A1')
  })

  it('show the earnings of each order', async () => {
    const client = await openClient({ at: '/creation/order/order', signedIn: true, prepare({ books }) {
      const own = creationBooks(books)
      const [order] = own.orders
      const base = { ...order!, pay_price: 100_00, received_at: undefined }
      own.orders = [
        { ...base, trade_id: 'T1', order_status: 3, points: 30 },
        { ...base, trade_id: 'T2', order_status: 0, points: 0, received_at: Date.now() },
        { ...base, trade_id: 'T3', user: '100003', points: 0 },
      ]
    } })
    const cards = () => client.page.locator('.order-card').filter({ visible: true }).allInnerTexts()
    await expect.poll(async () => (await cards()).length).toBe(2)
    const [estimated, settled] = await cards()
    expect(estimated).toMatch(/已完成[^]*京东【预估】返现:\s*6.00元\+30积分/)
    expect(estimated).not.toContain('结算时间')
    expect(settled).toMatch(/已结算[^]*京东返现:\s*6.00元\n[^]*结算时间/)
    await client.tap('团队订单')
    await expect.poll(async () => (await cards())[0]).toMatch(/陈屿[^]*待结算[^]*【预估】佣金:\s*8.00/)
  })
})

it('leads from a refused download to the membership, and downloads after its purchase', async () => {
  const client = await openClient({
    at: '/creation/video/index', signedIn: true,
    prepare: ({ books }) => void Object.assign(creationBooks(books).videos[0]!, { v_w: 0, v_h: 0 }), // Some sizes are unknown.
  })
  const { backend, page } = client
  const own = creationBooks(backend.books)
  await page.locator('.video').first().tap()
  await client.arrive('/creation/video/details')
  await client.tap('立即下载')
  await client.see('开通超级会员，下载海量推广视频吧')
  await client.tap('去开通')
  await client.arrive('/creation/vip/index')
  await client.see('您还未开通会员')
  await client.tap('月卡')
  await client.tap('立即开通')
  await client.see('支付宝支付')
  expect(await client.find(/余额/).count()).toBe(0)
  await client.tap('支付宝支付')
  await client.tap('立即支付')
  await client.tap('支付成功')
  await client.see('到期时间')
  expect(own.cardOrders).toMatchObject([{ card_id: 3, price: 39_90, pay_status: 1 }])
  expect(backend.books.payments).toMatchObject([{ kind: 'jdCard', amount: 39_90, paid: true }])

  await client.tap('购买记录')
  await client.see('京东带货会员(月卡)')
  await client.see('交易成功')
  await client.back()
  await client.arrive('/creation/vip/index')
  await client.back()
  await client.arrive('/creation/video/details')
  await client.tap('立即下载')
  await client.see('视频下载成功')
  expect(await client.calls('album')).toHaveLength(1)
  await client.tap('关闭')
  await page.locator('.stage video').filter({ visible: true }).waitFor()

  backend.on('postCa_downloadVideo').body(JSON.stringify({ code: 200, msg: '', data: { oss_url: `${backend.url}/uploads/none.mp4`, skus: '1' } }))
  await page.route('**/none.mp4', route => route.fulfill({ status: 404 }))
  await client.tap('立即下载')
  await client.see('下载/保存失败')
  await client.see('/uploads/none.mp4')
})

it('shows a member\'s key and unbinds the device', async () => {
  const client = await openClient({ at: '/creation/vip/device', signedIn: true, answers: { 'clipboard.write': true }, prepare({ books }) {
    Object.assign(books.users.find(({ no }) => no === testUser.no)!, { check_expire: 0, gather_secret: 'K-1' })
  } })
  await client.see('K-1')
  await client.page.getByLabel('解绑').tap()
  await client.tap('确定')
  await client.gone('已绑定')
  expect(client.backend.sent('getCa_gatherRelieve').map(({ params }) => params)).toEqual([{}])
  await client.tap('一键复制')
  expect(await client.toast()).toBe('内容已复制')
})
