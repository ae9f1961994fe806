import { expect, it } from 'vitest'
import { openingBooks } from '../../backend/verticals/opening'
import { openClient, type Client } from '../client'
import { filling, type Gap } from './filling'

const inTown = (client: Client): Gap[] => {
  const { fill, choose, picture } = filling(client)
  const addStaff = async () => {
    await client.tap('增加商务')
    await fill('商务邀请码', 'A1024')()
  }
  return [
    ['请输入店铺名字', fill('为您的店铺取个好名字吧', '第一面馆')],
    ['请选择店铺分类', choose('请选择店铺分类')],
    ['请输入联系人手机号', fill('请输入联系人手机号', '8613800000002')],
    ['请上传门头照', picture('门头照')],
    ['请上传营业执照', picture('营业执照照片')],
    ['请上传身份证正面照', picture('法人身份证人像面照片')],
    ['请上传身份证反面照', picture('法人身份证国徽面照片')],
    ['请上传银行卡正面照', picture('银行卡正面')],
    ['请选择所属银行', choose('请选择所属银行')],
    ['请输入开户支行', fill('例如:某市某区某路支行', '文三路支行')],
    ['请输入开户姓名', fill('请输入开户姓名', '林小满')],
    ['请输入银行卡号', () => fill('请输入银行卡号', '6214830157226836')().then(addStaff)],
    ['请将商务信息填写完整', fill('商务比例', '5')],
  ]
}
const inMall = (client: Client): Gap[] => {
  const { fill, picture } = filling(client)
  return [
    ['请输入店铺名字', fill('为您的店铺去个好名字吧', '第一面馆')],
    ['请上传身份证正面照', picture('法人身份证人像面照片')],
    ['请上传身份证反面照', picture('法人身份证国徽面照片')],
    ['请上传营业执照', picture('营业执照照片')],
    ['请输入联系人手机号', fill('请输入联系人手机号', '+86 13800000002')],
    ['请输入联系邮箱', fill('请输入联系人邮箱', 'linxiaoman')],
  ]
}

it.each([
  {
    kind: 'town', at: '/o2o/merchant/merchant', agreement: '请先同意O2O入驻协议', gaps: inTown, key: 'postOt_applyMall', names: 'postOt_checkName',
    sent: {
      business_merchant: [{ business_no: 'A1024', rate: '5' }], merchant_type: '2', merchant_name: '巷口面馆', shop_mobile: '13800000002', cate_id: 1, bank_card_back: '',
      bank_fulcrum: '招商银行', bank_branch: '文三路支行', bank_name: '林小满', card_number: '6214830157226836',
    },
    files: {
      door_picture: '门头照', id_card_front: '法人身份证人像面照片', id_card_back: '法人身份证国徽面照片', bank_card_front: '银行卡正面',
      business_license: '营业执照照片',
    },
  },
  {
    kind: 'mall', at: '/merchant/merchant/merchant', agreement: '请先同意商家入住协议', gaps: inMall, key: 'postMer_applyMall', names: 'postMer_checkName',
    sent: { shopType: '2', shopName: '巷口面馆', shopMobile: '13800000002', email: 'linxiaoman', emailSuffix: '@qq.com', business_merchant: [] },
    files: { idCardFront: '法人身份证人像面照片', idCardBack: '法人身份证国徽面照片', business: '营业执照照片' },
  },
] as const)('reports the missing fields of a $kind application in order, and keeps the input across failures', async ({
  kind, at, agreement, gaps, key, names, sent, files,
}) => {
  const client = await openClient({
    at, signedIn: true, answers: { 'permissions.request': 1 },
    prepare: ({ books }) => void (openingBooks(books).applications[kind].apply_type = 0),
  })
  const { backend } = client
  const { submit, complete, lookElsewhere, stored } = filling(client)

  await submit('个体商户/企业开店', agreement)
  await client.tap('我已经阅读并同意')
  await client.tap('个体商户/企业开店')
  await client.see('店铺信息')
  await client.rest()
  await complete('确定', gaps(client))
  await submit('确定', '店铺名称不能使用绝对化用语')
  await client.page.getByPlaceholder(/为您的店铺/).fill('巷口面馆')

  backend.on('postMa_uploadFile').refuse({ code: 400, msg: '文件过大', data: null }, 1)
  await submit('确定', '图片上传失败')
  await lookElsewhere()
  backend.on(key).refuse({ code: 400, msg: '手机号已申请过', data: null }, 1)
  await submit('确定', '手机号已申请过')
  const check = backend.on(names).hold()
  await client.tap('确定')
  await check.taken
  await client.page.getByPlaceholder('请输入联系人手机号').fill('1', { force: true }) // Too late: the form is being sent.
  check.release()
  await client.see('开店资料审核中')

  const [application] = openingBooks(backend.books).applications[kind].sent
  expect(application).toMatchObject(sent)
  expect(Object.fromEntries(Object.keys(files).map(name => [name, stored(application![name])]))).toEqual(files)
  expect(backend.books.files.size).toBe(Object.keys(files).length)
})
