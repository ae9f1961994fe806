/*
 * Generates credit cards and bounty tasks from short tables. Both lists are computed from
 * positions alone, so each call gives the same ids and amounts. Cards pair each product with each
 * bank; bounties repeat a category's rows once per suffix in `places`.
 */
import { parseCents } from '../../money'
import { iconPicture, logoPicture } from '../../pictures'
import { commissions, type Commission } from '../../seed/commissions'

export interface CreditCard {
  id: number
  productLogo: string
  productName: string
  settlementCycle: string
  self: number
  indirect: number
  commission: Commission[]
}

const banks = ['海棠银行', '江南银行', '北辰银行', '云岭银行', '安澜银行', '长河银行']
const products = ['青年卡', '车主卡', '白金卡', '星座卡']

export const seedCreditCards = (): CreditCard[] => products.flatMap((product, at) => banks.map((bank, index) => {
  // Each product takes a block of six ids, one per bank: the second product starts at 7.
  const id = at * banks.length + index + 1
  // Stays from 6,000 up to below 20,000 cents: card 1 gets 8,300, and a tenth of that, 830, as
  // `indirect`.
  const cents = 6000 + (id * 2300) % 14_000
  return {
    id, productLogo: logoPicture(bank), productName: `${bank}${product}`,
    settlementCycle: ['核卡后 T+1 结算', '首刷后次日结算', '核卡后每周三结算'][id % 3]!,
    self: cents, indirect: Math.round(cents / 10), commission: id % 8 ? commissions(cents) : [],
  }
}))

export interface BountyTask {
  id: number
  category: string
  title: string
  image: string
  commission: number
  tui_type: string
  is_rec: 0 | 1
}

/** Categories with what is to be done: "task|picture|yuan". */
const bounties: Record<string, string[]> = {
  应用拉新: ['邀请新用户下载记账应用|wallet|6.00', '短视频应用新人注册|live|4.50', '地图应用首次导航|location|3.20', '买菜应用首单下单|fresh|12.00', '读书应用连续阅读三天|school|5.80', '外卖应用新人首单|food|9.90'],
  门店推广: ['餐饮门店收款码铺设|scan|35.00', '便利店陈列拍照|shop|18.00', '加油站会员拉新|oil|22.00', '药店商品价格采集|medicine|15.00', '充电站点位核实|charging|12.50'],
  问卷体验: ['社区团购使用习惯问卷|task|2.00', '新品零食试吃反馈|gift|8.00', '宠物用品体验官|pet|16.00'],
  金融开户: ['储蓄卡二类户开立|card|30.00', '证券开户不入金|ranking|45.00', '对公账户预约|security|120.00'],
}
const places = ['', ' · 杭州专场', ' · 限量 200 份', ' · 当天结算', ' · 新手可做']

/**
 * Later categories get fewer rounds: the first uses all five suffixes, the fourth only two.
 */
export const seedBounties = (): BountyTask[] => Object.entries(bounties).flatMap(([category, rows], at) =>
  places.slice(0, 5 - at).flatMap((place, round) => rows.map((row, index): BountyTask => {
    const [title, icon, price] = row.split('|') as [string, string, string]
    // Unique while a category has at most ten rows. Category 2, round 2, row 3 gives 223, and its
    // 15.00 yuan grows by 50 cents a round to 1,600 cents.
    const id = (at + 1) * 100 + round * 10 + index
    return {
      id, category, title: title + place, image: iconPicture(icon), commission: parseCents(price)! + round * 50,
      tui_type: at === 1 ? '地推' : id % 4 === 3 ? '' : '网推', is_rec: id % 5 === 0 ? 1 : 0,
    }
  })))
