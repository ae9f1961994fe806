import { expect, it } from 'vitest'
import { openingBooks } from '../../backend/verticals/opening'
import { openClient } from '../client'

const picture = 'data:image/gif;base64,R0lGODlhAQABAIAAAP///wAAACH5BAAAAAAALAAAAAABAAEAAAICRAEAOw=='

it('names what an application lacks in order, and keeps it through refusals and a look at another page', async () => {
  const client = await openClient({
    at: '/o2o/merchant/merchant', signedIn: true, answers: { 'permissions.request': 1, 'album.choosePictures': [picture] },
    prepare: ({ books }) => void (openingBooks(books).applications.town.apply_type = 0),
  })
  const { applications } = openingBooks(client.backend.books)
  const lacks = async (complaint: string) => {
    await client.tap('确定')
    expect(await client.toast()).toBe(complaint)
  }
  const fill = (placeholder: string, text: string) => client.page.getByPlaceholder(placeholder).fill(text)
  const choose = async (row: string) => {
    await client.tap(row)
    await client.tap('确认')
    await client.gone('确认')
  }

  await client.tap('个体商户/企业开店')
  expect(await client.toast()).toBe('请先同意O2O入驻协议')
  await client.tap('我已经阅读并同意')
  await client.tap('个体商户/企业开店')
  await client.see('店铺信息')
  const steps: [complaint: string, mend: () => Promise<unknown>][] = [
    ['请输入店铺名字', () => fill('为您的店铺取个好名字吧', '第一面馆')],
    ['请选择店铺分类', () => choose('请选择店铺分类')],
    ['请输入联系人手机号', () => fill('请输入联系人手机号', '13800000002')],
    ['请上传门头照', () => client.tap('门头照')],
    ['请上传营业执照', () => client.tap('营业执照照片')],
    ['请上传身份证正面照', () => client.tap('法人身份证人像面照片')],
    ['请上传身份证反面照', () => client.tap('法人身份证国徽面照片')],
    ['请上传银行卡正面照', () => client.tap('银行卡正面')],
    ['请选择所属银行', () => choose('请选择所属银行')],
    ['请输入开户支行', () => fill('例如:某市某区某路支行', '文三路支行')],
    ['请输入开户姓名', () => fill('请输入开户姓名', '林小满')],
    ['请输入银行卡号', () => fill('请输入银行卡号', '6214830157226836')],
  ]
  for (const [complaint, mend] of steps) {
    await lacks(complaint)
    await mend()
  }
  await lacks('店铺名称不能使用绝对化用语')
  await fill('为您的店铺取个好名字吧', '巷口面馆')

  await client.page.evaluate(() => (location.hash = '#/pages/richText/richText?type=11'))
  await client.see('O2O入驻协议')
  await client.back()
  await client.arrive(/merchant\/turn/)
  await client.rest()
  client.backend.on('postOt_applyMall').refuse({ code: 400, msg: '手机号已申请过', data: null }, 1)
  await lacks('手机号已申请过')
  await client.tap('确定')
  await client.see('开店资料审核中')
  expect(applications.town.sent).toMatchObject([{ merchant_type: '2', merchant_name: '巷口面馆', bank_card_back: '', business_merchant: [] }])
})
