import type { EndpointKey } from '@/api'
import { openingImages } from './openingImages'

/** Registration with the payment service is the same for local and mall shops, except for these endpoints and the form's route. */
export interface RegistrationSettings {
  info: EndpointKey
  submit: EndpointKey
  form: string
}

export const townRegistration: RegistrationSettings = {
  info: 'getOt_incomingInfo', submit: 'postOt_incomingSubmit', form: '/o2o/merchant/network',
}
export const mallRegistration: RegistrationSettings = {
  info: 'getMer_incomingInfo', submit: 'postMer_incomingSubmit', form: '/merchant/merchant/network',
}

export type Registration = Record<string, unknown> & {
  /** 0 not submitted, 1 under review, 2 approved, 3 rejected. */
  status: number | string
  status_name?: string
  reason?: string
  created_at?: string
  store_other_picture: string[]
}

export const isFirm = ({ business_type }: Registration) => Number(business_type) === 2
const isSomebodyElse = ({ is_legal_person }: Registration) => Number(is_legal_person) !== 1

type Kind = 'text' | 'digits' | 'long' | 'picture' | 'date' | 'years' | 'region' | 'choice' | 'switch' | 'fixed'

/** One field of the form. A region field fills province, city and area, with keys derived from `name`. */
export interface Field {
  name: string
  label: string
  kind: Kind
  hint: string
  /** The error message if the field is empty. Without one, the field is optional. */
  complaint?: string
  when?: (form: Registration) => boolean
  /** The sample picture shown in an empty picture slot. */
  sample?: string
}

export interface Section {
  title: string
  fields: Field[]
  note?: string
  /** Shows the choice between a corporate and a personal payout account in the section's header. */
  asksAccount?: boolean
  when?: (form: Registration) => boolean
}

const field = (kind: Kind, name: string, label: string, complaint?: string, hint = `请输入${label}`): Field => ({ name, label, kind, hint, complaint })
const { img_one_bg, img_two_bg, img_three_bg } = openingImages
const picture = (name: string, label: string, complaint: string, hint = `上传${label}`, sample = img_one_bg): Field =>
  ({ ...field('picture', name, label, complaint, hint), sample })
const idCard = (prefix: string, front: string, back: string) => [
  picture(`${prefix}id_card_front`, '人像面', front, '上传身份证人像面', img_two_bg),
  picture(`${prefix}id_card_back`, '国徽面', back, '上传身份证国徽面', img_three_bg),
]
const only = (when: Field['when'], fields: Field[]) => fields.map(each => ({ ...each, when }))
const identity = (prefix: string): Field[] => [
  field('text', `${prefix}id_card_number`, '身份证号', '请填写身份证号'),
  field('date', `${prefix}id_card_date`, '身份证起始日期', '请选择身份证起始日期', '请选择身份证起始日期'),
  field('years', `${prefix}id_card_validity`, '身份证有效期', '请填写身份证有效期'),
]

export const steps: { name: string; sections: Section[]; sent: string }[] = [
  {
    name: '执照信息',
    sections: [
      { title: '商家基本信息', fields: [field('choice', 'business_type', '商家类型')] },
      {
        title: '营业执照信息', when: isFirm, fields: [
          picture('business_license', '营业执照', '请上传营业执照'),
          field('text', 'business_license_name', '营业执照名称', '请填写营业执照名称'),
          field('text', 'business_license_code', '证件代码', '请填写营业执照代码'),
          field('date', 'business_license_date', '执照起始日期', '请选择营业执照起始日期', '请选择执照起始日期'),
          field('years', 'business_license_validity', '执照有效期', '请填写营业执照有效期'),
          field('text', 'business_license_domicile', '注册地址'),
        ],
      },
      {
        title: '法人基本信息', fields: [
          field('fixed', 'certificate_type', '证件类型', undefined, '身份证'),
          ...idCard('', '请上传身份证正面', '请上传身份证反面'),
          field('text', 'name', '姓名', '请填写姓名'),
          ...identity(''),
        ],
      },
    ],
    sent: `business_type certificate_type id_card_front id_card_back name id_card_number id_card_date business_license business_license_name
      business_license_code business_license_date business_license_domicile business_license_validity id_card_validity`,
  },
  {
    name: '商户信息',
    sections: [
      {
        title: '商户信息', fields: [
          ...only(isFirm, [field('text', 'shop_reg_name', '商户注册名称', '请填写商户注册名称', '某某某有限公司')]),
          field('text', 'shop_type', '商户类型', '请填写商户类型', '服装、火锅、快递'),
          field('text', 'shop_business_name', '商户经营名称', '请填写商户经营名称', '请遵循地级市加简称主营命名'),
          field('region', 'shop', '商户所在地区', '请选择商户所在省市区', '请选择商户所在地区'),
          field('text', 'shop_address', '详细地址', '请填写商户详细地址'),
        ],
      },
      {
        title: '联系信息', fields: [
          field('text', 'contacts_name', '联系人姓名', '请填写联系人姓名'),
          field('digits', 'contacts_mobile', '手机号码', '请填写联系人手机号'),
          field('text', 'email', '邮箱'),
        ],
      },
      { title: '其他信息', fields: [field('long', 'remark', '备注', undefined, '请输入留言(100字以内)')] },
    ],
    sent: `shop_reg_name shop_type shop_business_name shop_province shop_city shop_area shop_address contacts_name contacts_mobile email
      remark`,
  },
  {
    name: '结算信息',
    sections: [
      {
        title: '银行卡照片', note: '注：银行卡必须为本人持有的银行储蓄卡',
        fields: [picture('bank_card_photo', '银行卡照片', '请上传银行卡照片', '上传银行正面照')],
      },
      {
        title: '结算信息', asksAccount: true, fields: [
          field('switch', 'is_legal_person', '是否法人进件'),
          ...only(isSomebodyElse, [
            ...idCard('legal_person_', '请上传身份证人像面', '请上传身份证国徽面'),
            picture('legal_person_auth', '授权函', '请上传授权函', '请上传授权函'),
            ...identity('legal_person_'),
          ]),
          field('text', 'bank_name', '开户名', '请填写开户名'),
          field('digits', 'bank_card_number', '银行卡号', '请输入银行卡号'),
          field('text', 'bank_city', '开户城市', '请填写开户城市'),
          field('text', 'bank_fulcrum', '开户支行', '请填写开户支行'),
        ],
      },
    ],
    sent: `bank_card_photo legal_person_id_card_front legal_person_id_card_back legal_person_auth settle_type is_legal_person
      legal_person_id_card_number legal_person_id_card_date legal_person_id_card_validity bank_name bank_card_number bank_city bank_fulcrum`,
  },
  {
    name: '门店信息',
    sections: [{
      title: '门店信息', fields: [
        picture('door_picture', '门头照', '请上传门头照'),
        picture('internal_picture', '内设照', '请上传内设照'),
        picture('cashier_desk_picture', '收银台照', '请上传收银台照'),
        field('text', 'store_name', '门店名称', '请填写门店名称'),
        field('region', 'store', '门店地址', '请选择门店所在省市区/县', '请选择门店地址'),
        field('text', 'store_address', '详细地址', '请填写门店详细地址', '请输入门店详细地址'),
        field('text', 'store_contacts_name', '门店联系人', '请填写门店联系人', '请输入门店联系人姓名'),
        field('text', 'store_contacts_mobile', '联系手机号', '请填写联系人手机号', '请输入联系人手机号'),
      ],
    }],
    sent: `store_name store_province store_city store_area store_address store_contacts_name store_contacts_mobile door_picture
      internal_picture cashier_desk_picture store_other_picture`,
  },
]

export const sentFields = (step: number) => steps[step]!.sent.split(/\s+/)

export const partsOf = ({ name }: Field) => ['province', 'city', 'area'].map(part => `${name}_${part}`)

/** An empty registration: all submitted fields are "", except for those with a default. */
export const newRegistration = (): Registration => ({
  ...Object.fromEntries(steps.flatMap((_, step) => sentFields(step).map(name => [name, '']))),
  business_type: 1, certificate_type: 1, settle_type: 1, is_legal_person: 1, store_other_picture: [], status: 0,
})

const isFilled = (form: Registration, given: Field) =>
  (given.kind === 'region' ? partsOf(given) : [given.name]).every(name => form[name] !== '')

/** The checks of a step's required fields, in screen order. */
export const checksOf = (form: Registration, step: number) => steps[step]!.sections
  .filter(({ when }) => !when || when(form)).flatMap(({ fields }) => fields)
  .filter(({ complaint, when }) => complaint && (!when || when(form)))
  .map(each => [isFilled(form, each), each.complaint!] as const)
