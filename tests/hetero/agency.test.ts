import { describe, expect, it } from 'vitest'
import { seedAgents } from '../../backend/verticals/hetero/seed'
import { agencyBooks, dividendBooks } from '../../backend/verticals/hetero'
import { testUser } from '../../backend/seed/users'
import { openClient, type Client } from '../client'

const fill = (client: Client, placeholder: string, text: string) => client.page.getByPlaceholder(placeholder).fill(text)
/** The names of the listed records. */
const listed = (client: Client) => client.page.locator('.records b').filter({ visible: true }).allInnerTexts()

describe('a regional agency', () => {
  it('is applied for once, rejected, applied for again and approved', async () => {
    const client = await openClient({
      at: '/hetero/agent/index', signedIn: true, prepare: ({ books }) => void (agencyBooks(books).agents = []),
    })
    const { backend } = client
    const books = agencyBooks(backend.books)
    await client.tap('立即申请')

    const refused = async (complaint: string) => {
      await client.tap('提交审核')
      await client.see(complaint)
    }
    await client.tap('选择代理区域')
    await client.see('请先选择代理级别')
    await refused('请先勾选区域代理申请协议')
    await client.tap('已阅读并同意')
    await refused('请选择代理级别')
    await client.tap('选择代理级别')
    await client.tap('市代理')
    await client.tap('确认')
    await client.tap('选择代理区域')
    await client.tap('浙江省')
    await client.tap('杭州市')
    await client.see('浙江省-杭州市')
    await client.tap('选择代理级别')
    await client.tap('区/县代理')
    await client.tap('确认')
    await refused('请选择代理区域')
    await client.tap('选择代理区域')
    await client.tap('浙江省')
    await client.tap('杭州市')
    await client.tap('西湖区')
    await refused('请填写代理人姓名')
    await fill(client, '请输入代理人姓名', '林小满')
    await refused('请填写代理人手机号')
    await fill(client, '请输入代理人手机号', '23800000002')
    await refused('请填写代理人地址')
    await fill(client, '请输入代理人地址', '文三路 188 号')
    await refused('请输入正确的手机号')
    await fill(client, '请输入代理人手机号', '13800000002')
    backend.on('postHe_agentApply').lose(1)
    await client.tap('提交审核')
    await client.see('代理资料审核中')
    expect(books.applications).toEqual([{
      user: testUser.no, address_code1: '33', address_code2: '3301', address_code3: '330106', agent_level: 3,
      agent_name: '林小满', agent_mobile: '13800000002', agent_address: '文三路 188 号', status: 0, refuse_reason: '',
    }])

    Object.assign(books.applications[0]!, { status: 2, refuse_reason: '该区域已有代理' })
    await client.go('/pages/about/about')
    await client.arrive('/pages/about/about')
    await client.back()
    await client.see('该区域已有代理')
    await client.tap('再次申请')
    await client.tap('立即申请')
    await client.arrive('/hetero/agent/apply')
    books.agents = seedAgents()
    await client.back()
    await client.arrive('/hetero/agent/mine')
    await client.tap('市级代理')
    await client.see('浙江省-杭州市-西湖区')
  })

  it('lists a month from its first to its last second, and shows a settlement\'s details', async () => {
    const second = 1000
    const date = new Date(Date.now() + 8 * 3_600_000)
    const start = (month: number) => Date.UTC(date.getUTCFullYear(), month, 1, -8)
    const [first, next] = [start(date.getUTCMonth()), start(date.getUTCMonth() + 1)]
    const client = await openClient({ at: '/hetero/agent/mine', signedIn: true, prepare({ books }) {
      const settled = { 上月末: first - second, 月初: first, 月末: next - second, 下月初: next }
      agencyBooks(books).settlements = Object.entries(settled).map(([settlement_name, created_at], index) => ({
        id: index + 1, user: testUser.no, settlement_name, created_at,
        orders: [{ order_no: 'SC1', created_at, bonus: 10_10 }, { order_no: 'SC2', created_at, bonus: 20 }],
      }))
    } })
    await expect.poll(() => listed(client)).toEqual(['下月初', '月末', '月初', '上月末'])
    await client.see('41.20')
    await client.tap('全部')
    await client.tap('确认')
    await expect.poll(() => listed(client)).toEqual(['月末', '月初'])
    await client.see(`${date.getUTCFullYear()}年${date.getUTCMonth() + 1}月`)
    await client.tap('月末')
    await client.see('月末清单明细')
    await client.see('￥10.30')
    await client.see('订单号:SC2')
    await client.back()

    const lastYear = `${date.getUTCFullYear() - 1}年`
    await client.tap(/^\d+年\d+月$/)
    await client.tap(lastYear)
    await client.tap('确认')
    const filter = `${lastYear}${date.getUTCMonth() + 1}月`
    await client.tap(filter)
    await client.rest()
    await client.tap('确认')
    await client.gone('日期选择')
    await client.see(filter)
  })
})

describe('a shareholder', () => {
  const at = '/hetero/shareholder/index'

  it('filters the dividends by day and clears the filter', async () => {
    const client = await openClient({ at, signedIn: true, prepare({ books }) {
      const own = dividendBooks(books)
      own.dividends = own.dividends.slice(0, 3).map((each, index) => ({ ...each, money: (index + 1) * 100_00 }))
      own.dividends[1]!.end_time = Date.now() + 86_400_000
    } })
    const totals = () => client.page.locator('.records dl').evaluateAll(rows => rows.map(row => row.querySelector('dd')!.textContent))
    await expect.poll(totals).toEqual(['￥100.00', '￥200.00', '￥300.00'])
    await client.tap('筛选')
    await client.tap('确认')
    await expect.poll(totals).toEqual(['￥200.00'])
    await client.tap('重置')
    await expect.poll(totals).toHaveLength(3)
    await client.see('筛选')
  })

  it('is denied access only when the backend says so, not when the response is lost', async () => {
    const client = await openClient({ at, signedIn: true, prepare({ books, on }) {
      dividendBooks(books).shareholders = []
      on('getHe_info').lose(1)
    } })
    await client.tap('重试')
    await client.see('暂无访问权限')
  })
})

it('never shows the earnings of another period or platform', async () => {
  const client = await openClient({ at: '/hetero/report/report', signedIn: true })
  const { backend, page } = client
  await page.emulateMedia({ reducedMotion: 'reduce' })
  const amount = () => page.locator('.settled b').innerText()
  await expect.poll(amount).not.toBe('')
  const late = backend.on('postHe_financialIndex').hold()
  await client.tap('昨日')
  await late.taken
  expect(await amount()).toBe('')

  await client.tap('上月')
  await expect.poll(amount).not.toBe('')
  const lastMonth = await amount()
  const answered = page.waitForResponse(reply => reply.url().includes('financial-statistics/index'))
  late.release()
  await answered
  await page.getByLabel('团队订单收益预估收益说明').tap()
  expect(await client.toast()).toBe('上月内团队产生的有效订单预估收益')
  expect(await amount()).toBe(lastMonth)

  await client.tap('全部')
  await client.tap('淘宝')
  await expect.poll(amount).not.toBe('')
  expect(backend.sent('postHe_financialIndex').at(-1)!.params).toEqual({ name: 'taobao', time: 4 })
  await client.tap('提现明细')
  await client.arrive('/pages/fund/commission?kind=3')
  await expect.poll(() => backend.sent('postReco_commissionDetail').at(-1)?.params.detailed_type).toBe('3')
})
