import { codePicture, bannerPicture, logoPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { day } from '../../times'

export interface CreditCard {
  id: number
  productLogo: string
  productName: string
  settlementCycle: string
  /** What the bank pays for an accepted application, in cents; members get their level's share of it. */
  payout: number
  /** Whether the operator has published the table of all levels. */
  hasTable: boolean
  /** The rule sections, as JSON; some cards have none. */
  content: string
  settlementRules: string
  spreadPosters: string
  qrcode: string
  url: string
}

const banks = ['海棠银行', '江南银行', '北辰银行', '云岭银行', '安澜银行', '长河银行']
const products = ['青年卡', '车主卡', '白金卡', '星座卡']

const rules = [
  { title: '申请条件', content: '年满 18 至 60 周岁，有稳定收入；近六个月内未持有该行信用卡。' },
  { title: '结算规则', content: '审核通过并完成首刷后，按当日的会员等级结算。\n同一用户在同一家银行只结算一次。' },
  { title: '不结算的情况', content: '老用户、资料不实、核卡后 30 天内未激活，或者通过其他渠道申请。' },
]

export const seedCreditCards = (): CreditCard[] => products.flatMap((product, at) => banks.map((bank, index) => {
  const id = at * banks.length + index + 1
  const url = `https://card.example.com/apply/${id}?from=veloria`
  return {
    id, productLogo: logoPicture(bank), productName: `${bank}${product}`,
    settlementCycle: ['核卡后 T+1 结算', '首刷后次日结算', '核卡后每周三结算'][id % 3]!,
    payout: 12_000 + (id * 4600) % 28_000, hasTable: id % 8 > 0,
    content: id % 4 ? JSON.stringify(rules) : '', settlementRules: '核卡并激活后结算，每人每家银行限一次。',
    spreadPosters: id % 3 === 1 ? bannerPicture({ title: `${bank}${product}`, subtitle: '新户首刷礼 · 首年免年费', tone: 'gold', kind: 'creditCard' }) : '',
    qrcode: codePicture(url), url,
  }
}))

export interface CardApplication {
  order_sn: string
  user: string
  name: string
  phone: string
  created_at: number
  /** null undecided, 0 no reward, 1 the normal reward, 2 a lower one, 3 a higher one. */
  state: 0 | 1 | 2 | 3 | null
  settled_at?: number
  money: number
}

const applicants = ['林小满', '沈星河', '顾念', '白杨', '叶知秋']

export const seedApplications = (): CardApplication[] => Array.from({ length: 13 }, (_, at) => {
  const state = ([null, 1, 3, 0, 2] as const)[at % 5]!
  const created_at = Date.now() - (at * 2.4 + 0.4) * day
  return {
    order_sn: `XK${2026_1100 - at}`, user: testUser.no, name: applicants[at % 5]!, phone: `138****${1207 + at * 311}`, created_at, state,
    settled_at: state && at > 4 ? created_at + 2 * day : undefined, money: state === 0 ? 0 : 6000 + (at * 1900) % 9000,
  }
})
