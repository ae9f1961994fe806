/*
 * Handles applications to open a shop, for two kinds of shop that share the same logic. Small
 * factories take the kind, and where needed the field names, and return the handlers, so the two
 * groups of endpoints differ mostly in spelling. An application and a payment registration are
 * separate records in the user's books: the first moves between states on applying and cancelling,
 * the second grows by merging each saved step. The remaining answers are fixed data.
 */
import { ownBooks } from '../../books'
import { yuan } from '../../money'
import { iconPicture, logoPicture } from '../../pictures'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { timeText } from '../../times'

type Kind = 'town' | 'mall'

/** The user's shop applications. `apply_type`: 0 none, 1 pending, 2 approved, 3 rejected. */
export const openingBooks = ownBooks(() => ({
  applications: {
    town: { apply_type: 2, sent: [] as Record<string, unknown>[] },
    mall: { apply_type: 0, sent: [] as Record<string, unknown>[] },
  },
  /** Registrations with the payment service, saved step by step. */
  registrations: {} as Partial<Record<Kind, Record<string, unknown>>>,
}))

/**
 * The icon is picked by position, so the four names must stay in the order of the four steps.
 */
const steps = [
  ['选择类型', '个人或企业，按您的情况选择'], ['填写资料', '准备好证件照片，几分钟就能填完'], ['等待审核', '一般在两个工作日内完成'], ['开始营业', '上架商品，迎接第一位顾客'],
].map(([title, content], at) => ({ img: iconPicture(['category', 'pen', 'security', 'shop'][at]!), icon: '', title, content }))

const wait = { toast: '资料已提交，一般在两个工作日内完成审核', service_tel: '0571-88001234' }
const refusal = { refuse_info: '<p>1. 门头照不清晰，请重新拍摄</p><p>2. 身份证已过期</p>', service_tel: '0571-88001234' }
const rules = { rules: '不得含有他人商标、联系方式和绝对化用语', length: '2-20个字' }

const stateOf = (kind: Kind) => ({ books }: MemberCall) => ({ apply_type: openingBooks(books).applications[kind].apply_type })

const cancel = (kind: Kind) => ({ books }: MemberCall) => {
  const application = openingBooks(books).applications[kind]
  // Only a pending application can be withdrawn. It goes back to 0, while the submitted form stays
  // in `sent`.
  if (application.apply_type !== 1) refuse('申请已处理，请刷新')
  application.apply_type = 0
  return new Done('撤销成功')
}

const checkName = (field: string) => ({ params }: MemberCall) => {
  // The single character 最 is enough for a refusal, wherever it stands, so 最美小店 is turned down
  // just like 第一小店.
  if (/第一|最/.test(params.text(field))) refuse('店铺名称不能使用绝对化用语')
  return null
}

/**
 * `type` and `licence` are names of request fields, not values, because the two kinds of shop
 * spell them differently.
 */
const apply = (kind: Kind, needed: string[], type: string, licence: string) => ({ books, params }: MemberCall) => {
  const application = openingBooks(books).applications[kind]
  // The values read here are thrown away; the reading itself is the check that the fields are
  // there. With a type of 2 the licence field joins the list, so a town application with
  // merchant_type 2 also needs business_license.
  for (const field of [...needed, ...Number(params.raw[type]) === 2 ? [licence] : []]) params.text(field)
  // Just state 1 blocks. From 0, 2 or 3 a new form is accepted and the state returns to 1.
  if (application.apply_type === 1) refuse('申请审核中，请勿重复提交')
  application.sent.push(params.raw)
  application.apply_type = 1
  return new Done('提交成功，请等待审核')
}

/**
 * Null tells the client that no step has been saved yet.
 */
const registration = (kind: Kind) => ({ books }: MemberCall) => openingBooks(books).registrations[kind] ?? null

const register = (kind: Kind) => ({ books, params }: MemberCall) => {
  const { registrations } = openingBooks(books)
  // 2 submits for good and leads to status 1; 1 saves a draft with status 0.
  const submits = params.choice('submit_type', [1, 2]) === 2
  // Before the first step there is no status; Number(undefined) is NaN, which is not in the list,
  // so the save goes through.
  if ([1, 2].includes(Number(registrations[kind]?.status))) refuse('资料审核中，不可修改')
  const { submit_type: _, ...fields } = params.raw
  // The order of the spreads matters: new fields replace those of earlier steps, fields not sent
  // again survive, and the status set last wins over a `status` in the request.
  registrations[kind] = {
    ...registrations[kind], ...fields, status: submits ? 1 : 0, status_name: submits ? '审核中' : '待提交', created_at: timeText(Date.now()),
  }
  return null
}

export default {
  member: {
    getOt_getType: stateOf('town'),
    getOt_applyType: () => steps,
    getOt_applyWait: () => wait,
    getOt_refuseInfo: () => refusal,
    getOt_cancelApply: cancel('town'),
    getOt_mallInfo: () => ({
      logo: logoPicture('麦田烘焙坊'), status: 1, merchant_name: '麦田烘焙坊', p_status: true, merchant_type: 1,
      shop_url: 'https://shop.veloria.example/o2o/5', toast: '资料齐全，欢迎入驻',
    }),
    getOt_bankType: () => ['招商银行', '中国工商银行', '中国农业银行', '中国银行', '中国建设银行', '杭州银行'],
    getOt_getSet: () => rules,
    // Ids are positions counted from 1, so 美食 is 1 and 运动健身 is 5.
    postOt_storeCategory: () => ({ list: ['美食', '丽人', '休闲娱乐', '到家服务', '运动健身'].map((title, at) => ({ id: at + 1, title })) }),
    postOt_showInviteCode: () => ({ show: 1, lanfang_show: 1 }),
    postOt_checkName: checkName('merchant_name'),
    postOt_applyMall: apply('town', [
      'shop_mobile', 'merchant_name', 'cate_id', 'id_card_front', 'id_card_back', 'door_picture', 'bank_card_front', 'bank_fulcrum',
      'bank_branch', 'bank_name', 'card_number',
    ], 'merchant_type', 'business_license'),
    getOt_incomingInfo: registration('town'),
    postOt_incomingSubmit: register('town'),

    getMer_getType: stateOf('mall'),
    getMer_applyType: () => steps,
    getMer_applyWait: () => wait,
    getMer_refuseInfo: () => refusal,
    getMer_cancelApply: cancel('mall'),
    getMer_mallInfo: () => ({
      shop_avatar: logoPicture('小满杂货'), status: 1, shop_name: '小满杂货', p_status: true, shop_type: 1,
      shop_url: 'https://shop.veloria.example/mall/18', toast: '资料齐全，欢迎入驻',
    }),
    getMer_emailType: () => ['@qq.com', '@163.com', '@126.com', '@foxmail.com'].map(suffix => ({ suffix })),
    getMer_getSet: () => rules,
    getMer_showInviteCode: () => ({ show: 1, lanfang_show: 0 }),
    postMer_checkName: checkName('shopName'),
    postMer_applyMall: apply('mall', ['shopMobile', 'shopName', 'email', 'idCardFront', 'idCardBack'], 'shopType', 'business'),
    getMer_incomingInfo: registration('mall'),
    postMer_incomingSubmit: register('mall'),
    // Amounts are written in cents with the last group as the cents: 268_40 is 268.40 yuan.
    getMer_shopInfo: () => ({
      merchant_info: { logo: logoPicture('小满杂货'), name: '小满杂货', merchant_type: 1, p_status: 1 },
      wait_pay_num: 2, send_num: 5, receive_num: 8, complete_num: 216, today_num: 3, today_amount: yuan(268_40), yesterday_num: 7,
      yesterday_amount: yuan(592_10), total_num: 231, total_amount: yuan(18_620_55), refund_num: 0, total_refund_num: 4,
    }),
  },
} satisfies Service
