import { expect, it } from 'vitest'
import { pointsBooks } from '../../backend/verticals/integral/books'
import { openClient } from '../client'

it('adds a foreign traveller, edits one and deletes one', async () => {
  const client = await openClient({ signedIn: true, at: '/tourism/personnel/list' })
  const book = pointsBooks(client.backend.books)
  await client.tap('新增人员')
  const field = (placeholder: string) => client.page.getByPlaceholder(placeholder)
  await client.tap('提交')
  expect(await client.toast()).toBe('请先勾选协议')
  await client.tap('阅读并同意以下内容')
  await field('请输入中文姓名').fill('安娜')
  await client.tap('女')
  await client.tap('请选择出生日期')
  await client.tap('确认')
  await field('请输入手机号').fill('5551234567')
  await field('请输入证件号码').fill('33010619920315002')
  await client.tap('提交')
  expect(await client.toast()).toBe('手机号格式不正确')
  await client.page.getByRole('button', { name: '国家代码' }).tap()
  await client.tap(/^美国/)
  await client.arrive(/personnel\/edit/)
  await client.see('+1')
  await client.tap('提交')
  expect(await client.toast()).toBe('证件号码格式不正确')
  await client.tap('证件类型')
  await client.tap('护照')
  await client.tap('确认')
  await client.tap('提交')
  await client.arrive('/tourism/personnel/list')
  await client.see('姓名:安娜-女')
  expect(book.travellers.at(-1)).toMatchObject({
    name: '安娜', sex: '女', country: '中国', country_code: '1', mobile: '5551234567', card_type: 2, card_no: '33010619920315002',
  })

  await client.tap(/姓名:林若安/)
  await client.see('编辑人员信息')
  await field('请输入中文姓名').fill('林若宁')
  await client.tap('阅读并同意以下内容')
  await client.tap('提交')
  await client.see('姓名:林若宁-女')
  expect(book.travellers[2]).toMatchObject({ id: 3, name: '林若宁', card_type: 2, card_no: 'EJ4821067' })

  await client.page.getByRole('button', { name: '删除' }).first().tap()
  await client.tap('确定')
  await client.gone('姓名:林小满-女')
  expect(book.travellers.map(({ id }) => id)).toEqual([2, 3, 4])
})
