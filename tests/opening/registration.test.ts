import { expect, it } from 'vitest'
import { openingBooks } from '../../backend/verticals/opening'
import { openClient } from '../client'
import { filling } from './filling'

it('reports a registration\'s missing fields in order, keeps the input across failures, and locks it once sent', async () => {
  const client = await openClient({ at: '/merchant/merchant/network', signedIn: true, answers: { 'permissions.request': 1 } })
  const { backend } = client
  const { fill, choose, region, picture, submit, complete, lookElsewhere, stored } = filling(client)
  const next = '保存,下一步'
  const failsOnce = (mend: () => Promise<unknown>, slot: string) => async () => {
    backend.on('postMa_uploadFile').refuse({ code: 400, msg: '文件过大', data: null }, 1)
    await client.page.evaluate(() => void (window.phone.answers['album.choosePictures'] = ['data:image/png,lost']))
    await submit(slot, '文件过大')
    await lookElsewhere()
    await mend()
  }

  await client.tap('小微')
  await client.rest()
  await client.page.locator('.van-picker-column__item', { hasText: '企业' }).tap()
  await client.tap('确认')
  await client.gone('确认')
  await complete(next, [
    ['请上传营业执照', picture('上传营业执照')],
    ['请填写营业执照名称', fill('请输入营业执照名称', '杭州麦田食品有限公司')],
    ['请填写营业执照代码', fill('请输入证件代码', '91330106MA2B1C2D3E')],
    ['请选择营业执照起始日期', choose('请选择执照起始日期')],
    ['请填写营业执照有效期', fill('请输入执照有效期', '20')],
    ['请上传身份证正面', picture('上传身份证人像面')],
    ['请上传身份证反面', failsOnce(picture('上传身份证国徽面'), '上传身份证国徽面')],
    ['请填写姓名', fill('请输入姓名', '林小满')],
    ['请填写身份证号', fill('请输入身份证号', '330106199001011234')],
    ['请选择身份证起始日期', choose('请选择身份证起始日期')],
    ['请填写身份证有效期', () => client.tap('长期有效')],
  ])
  backend.on('postMer_incomingSubmit').refuse({ code: 400, msg: '服务繁忙', data: null }, 1)
  await submit(next, '服务繁忙')
  await client.tap(next)
  await client.see('商户经营名称')
  await complete(next, [
    ['请填写商户注册名称', fill('某某某有限公司', '杭州麦田食品有限公司')],
    ['请填写商户类型', fill('服装、火锅、快递', '面包')],
    ['请填写商户经营名称', fill('请遵循地级市加简称主营命名', '杭州麦田烘焙')],
    ['请选择商户所在省市区', region('请选择商户所在地区', '浙江省', '杭州市', '西湖区')],
    ['请填写商户详细地址', fill('请输入详细地址', '文三路 1 号')],
    ['请填写联系人姓名', fill('请输入联系人姓名', '林小满')],
    ['请填写联系人手机号', fill('请输入手机号码', '13800000002')],
  ])
  await client.tap(next)
  await client.see('开户城市')
  await client.page.getByRole('switch').tap()
  await complete(next, [
    ['请上传银行卡照片', picture('上传银行正面照')],
    ['请上传身份证人像面', picture('上传身份证人像面')],
    ['请上传身份证国徽面', picture('上传身份证国徽面')],
    ['请上传授权函', picture('请上传授权函')],
    ['请填写身份证号', fill('请输入身份证号', '330106199202021234')],
    ['请选择身份证起始日期', choose('请选择身份证起始日期')],
    ['请填写身份证有效期', () => client.tap('长期有效')],
    ['请填写开户名', fill('请输入开户名', '林小满')],
    ['请输入银行卡号', fill('请输入银行卡号', '6214830157226836')],
    ['请填写开户城市', fill('请输入开户城市', '杭州')],
    ['请填写开户支行', fill('请输入开户支行', '文三路支行')],
  ])
  await client.tap(next)
  await client.see('门店联系人')
  await complete('确认提交', [
    ['请上传门头照', picture('上传门头照')],
    ['请上传内设照', picture('上传内设照')],
    ['请上传收银台照', picture('上传收银台照')],
    ['请填写门店名称', fill('请输入门店名称', '麦田烘焙坊')],
    ['请选择门店所在省市区/县', region('请选择门店地址', '西湖区')],
    ['请填写门店详细地址', fill('请输入门店详细地址', '文三路 1 号')],
    ['请填写门店联系人', fill('请输入门店联系人姓名', '林小满')],
    ['请填写联系人手机号', fill('请输入联系人手机号', '0571-88001234')],
  ])
  backend.on('postMer_incomingSubmit').lose(1)
  await client.tap('确认提交')
  await client.see('审核中')

  const sent = openingBooks(backend.books).registrations.mall!
  expect(sent).toMatchObject({
    status: 1, business_type: '2', business_license_validity: '20', id_card_validity: '-1', shop_area: '西湖区', is_legal_person: 2,
    legal_person_id_card_validity: -1, store_city: '杭州市', store_other_picture: [],
  })
  expect(Object.values(sent).filter(value => /^http/.test(String(value))).map(stored)).toEqual([
    '上传身份证人像面', '上传身份证国徽面', '上传营业执照', '上传银行正面照', '上传身份证人像面', '上传身份证国徽面', '请上传授权函',
    '上传门头照', '上传内设照', '上传收银台照',
  ])
  expect(backend.sent('postMer_incomingSubmit')).toHaveLength(5)
  await client.tap('查看,下一步')
  await client.see('商户经营名称')
})

it.each([
  ['treats "-1" as long-term only in a validity field', { business_type: 2 }],
  ['sends a missing validity as an empty string', { business_type: 1, business_license_validity: null }],
])('%s', async (_, given) => {
  const filled = ['business_license', 'id_card_front', 'id_card_back'].map(name => [name, 'data:,'])
  const data = {
    ...Object.fromEntries(filled), business_license_name: '麦田', business_license_code: '9133', business_license_date: '2020-01-01',
    business_license_validity: '20', name: '林小满', id_card_number: '3301', id_card_date: '2020-01-01', id_card_validity: -1,
    shop_reg_name: null, shop_type: null, shop_business_name: null, ...given,
  }
  const client = await openClient({
    at: '/merchant/merchant/network', signedIn: true,
    prepare({ on }) {
      on('getMer_incomingInfo').refuse({ code: 200, data })
      on('postMer_incomingSubmit').refuse({ code: 200 })
    },
  })
  const isFirm = given.business_type === 2
  if (isFirm) await client.page.getByPlaceholder('请输入注册地址').pressSequentially('-1层B12铺')
  await client.tap('保存,下一步')
  await client.see('商户经营名称')
  // The fields of the next step come as null: they were never saved.
  await client.tap('保存,下一步')
  expect(await client.toast()).toBe(isFirm ? '请填写商户注册名称' : '请填写商户类型')
  expect(client.backend.sent('postMer_incomingSubmit')[0]!.params).toMatchObject({
    business_license_domicile: isFirm ? '-1层B12铺' : '', business_license_validity: isFirm ? '20' : '', id_card_validity: '-1',
  })
})

it('that was accepted doesn\'t look refused if it can\'t be read back', async () => {
  const required = `id_card_front id_card_back name id_card_number id_card_date id_card_validity shop_type shop_business_name shop_province
    shop_city shop_area shop_address contacts_name contacts_mobile bank_card_photo bank_name bank_card_number bank_city bank_fulcrum
    door_picture internal_picture cashier_desk_picture store_name store_province store_city store_area store_address store_contacts_name
    store_contacts_mobile`.split(/\s+/)
  const client = await openClient({
    at: '/merchant/merchant/network', signedIn: true,
    prepare: ({ books }) => void (openingBooks(books).registrations.mall = Object.fromEntries(required.map(name => [name, 'data:,']))),
  })
  for (const title of ['商户经营名称', '开户城市', '门店联系人']) {
    await client.tap('保存,下一步')
    await client.see(title)
  }
  client.backend.on('getMer_incomingInfo').lose(1)
  await client.tap('确认提交')
  expect(await client.toast()).toBe('提交成功')
  expect(await client.page.locator('form, .form-card').count()).toBe(0)
  await client.tap('重试')
  await client.see('审核中')
})
