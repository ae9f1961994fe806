import { expect, it } from 'vitest'
import { openingBooks } from '../../backend/verticals/opening'
import { openClient } from '../client'

const picture = 'data:image/gif;base64,R0lGODlhAQABAIAAAP///wAAACH5BAAAAAAALAAAAAABAAEAAAICRAEAOw=='

it('keeps each step of a registration, and closes it once it is sent', async () => {
  const client = await openClient({
    at: '/o2o/merchant/network', signedIn: true, answers: { 'permissions.request': 1, 'album.choosePictures': [picture] },
    prepare: ({ books }) => void (openingBooks(books).registrations.town = {
      status: 0, business_type: 1, name: '林小满', id_card_number: '330106199001011234', id_card_date: '2020-01-01', shop_type: '面包',
      shop_business_name: '杭州麦田烘焙', shop_province: '浙江省', shop_city: '杭州市', shop_area: '西湖区', shop_address: '文三路 1 号',
      contacts_name: '林小满', contacts_mobile: '13800000002', bank_card_photo: '/a.png', bank_name: '林小满', bank_card_number: '62148301',
      bank_city: '杭州', bank_fulcrum: '文三路支行', is_legal_person: 1, door_picture: '/a.png', internal_picture: '/a.png',
      cashier_desk_picture: '/a.png', store_name: '麦田烘焙坊', store_province: '浙江省', store_city: '杭州市', store_area: '西湖区',
      store_address: '文三路 1 号', store_contacts_name: '林小满', store_contacts_mobile: '13800000002',
    }),
  })
  const next = async (complaint: string) => {
    await client.tap('保存,下一步')
    expect(await client.toast()).toBe(complaint)
  }
  await next('请上传身份证正面')
  for (const label of ['上传身份证人像面', '上传身份证国徽面']) {
    await client.tap(label)
    await client.page.locator('.picture-slot').filter({ hasText: label }).locator('img').waitFor()
  }
  await next('请填写身份证有效期')
  await client.tap('长期有效')
  await client.tap('保存,下一步')
  await client.see('商户经营名称')
  await client.tap('保存,下一步')
  await client.see('开户城市')
  await client.tap('保存,下一步')
  await client.see('门店联系人')
  await client.tap('确认提交')
  await client.see('审核中')
  expect(openingBooks(client.backend.books).registrations.town).toMatchObject({ status: 1, id_card_validity: '-1', store_other_picture: [] })
  await client.tap('查看,下一步')
  await client.see('商户经营名称')
})
