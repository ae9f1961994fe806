import { expect, it } from 'vitest'
import { phoneCardBooks } from '../../backend/verticals/sellingtel/books'
import { openClient } from '../client'
import { shownTab } from '../mall'

it('applies for a phone card, and asks before it applies again after a lost response', async () => {
  const client = await openClient({ at: '/sellingtel/index/index', signedIn: true, prepare: ({ on }) => void on('postSe_createOrder').lose(1) })
  const { orders } = phoneCardBooks(client.backend.books)
  const before = orders.length
  const { page } = client
  const complains = async (about: string) => {
    await client.tap('立即提交')
    expect(await client.toast()).toBe(about)
  }
  await client.tap('联通')
  await client.gone('移动星河卡')
  await page.getByRole('link', { name: /^联通沃野卡/ }).first().tap()
  await client.arrive('/sellingtel/details/details?id=2')
  await client.see('30天后结算')
  await complains('请先同意《风险告知书》和《用户协议》')
  await client.tap('已阅读并同意')
  await complains('请输入真实姓名')
  await page.getByPlaceholder('请输入你的真实姓名').fill('林晓满')
  await page.getByPlaceholder('请输入你手机号').fill('139 1234 5678')
  await complains('身份证号码格式错误')
  await page.getByPlaceholder('请输入你的身份证号').fill('33010619900307202X')
  await client.tap('请选择你所在区域')
  for (const name of ['云南省', '昆明市']) await client.tap(name)
  // Choosing another province discards the earlier selection.
  await page.getByRole('tab', { name: '云南省' }).tap()
  for (const name of ['浙江省', '杭州市', '西湖区']) await client.tap(name)
  await client.see('浙江省-杭州市-西湖区')
  await complains('请输入详细收货地址')
  await page.getByPlaceholder('请输入你的详细地址').fill('文三路 188 号 3 幢 502')
  await client.tap('立即提交')
  await client.see('暂时无法确认结果')
  await client.tap('立即提交')
  await client.see('上一笔没有收到结果，可能已成功')
  await client.tap('去查看')
  await client.arrive('/sellingtel/order/order')
  await client.see('林晓满-13912345678')
  await client.see('已下单')
  expect(orders.slice(before).map(({ card, cardName, receiverPhone }) => [card.id, cardName, receiverPhone])).toEqual([[2, '林晓满', '13912345678']])
})

it('filters the team\'s cards by day and member', async () => {
  const client = await openClient({ at: '/sellingtel/order/order', signedIn: true })
  const { backend } = client
  const member = backend.books.users.find(({ no }) => no === '100004')!
  const asked = () => {
    const { status, start_date, end_date, keyword } = backend.sent('postSe_teamOrderList').at(-1)!.params
    return [status, start_date, end_date, keyword]
  }
  await client.tap('团队订单')
  await client.see('用户昵称')
  await client.tap('查询')
  await client.page.getByPlaceholder('请输入用户手机号或ID').fill(member.mobile)
  await client.tap('查询')
  await expect.poll(asked).toEqual(['0', '', '', member.mobile])
  await expect.poll(async () => new Set(await shownTab(client).getByText('用户昵称').locator('..').locator('dd').allInnerTexts()))
    .toEqual(new Set([member.nickname]))
  expect(backend.sent('postSe_teamOrderList')).toHaveLength(2)
  await client.page.getByPlaceholder('请输入用户手机号或ID').fill('')
  await client.tap('查询')
  await expect.poll(asked).toEqual(['0', '', '', ''])
  await client.tap('开始日期~结束日期')
  await client.tap('确定')
  await client.tap('查询')
  await client.see('暂时没有数据')
  expect(asked()[1]).toMatch(/^\d{4}-\d\d-\d\d$/)
})

it('opens the carriers\' sites in the system browser', async () => {
  const client = await openClient({ at: '/sellingtel/search/search', signedIn: true })
  await client.page.getByRole('button', { name: '立即查询' }).last().tap()
  await expect.poll(() => client.calls('apps')).toMatchObject([{ args: ['https://www.189.cn/'] }])
})

it('shows a neutral notice when the operator has no text for the carrier\'s terms', async () => {
  const client = await openClient({
    at: '/sellingtel/rich/rich?type=2', signedIn: true, prepare: ({ books }) => void delete books.settings.agreements.phone_card_service,
  })
  await client.see('请先向客服索取并仔细阅读')
})
