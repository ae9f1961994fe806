/*
 * Generates the lists of phone cards, credit cards and bounty tasks from short tables. Ids come
 * from table positions, and optional fields are chosen by the id modulo small numbers, so rows
 * vary but come out the same on each run. Both card lists fill their commission tables through one
 * helper. Reordering a table therefore changes ids and whatever is derived from them.
 */
import { parseCents } from '../money'
import { goodsPicture, iconPicture, logoPicture } from '../pictures'

/** What somebody of a member level earns, and what those above them do. */
export interface Commission {
  level: string
  self_rate: string
  up_rate_1: string
  up_rate_2: string
  team_rate: string
  team_rate_eq: string
}

const levels = ['普通会员', '银牌会员', '金牌会员', '钻石会员']
const commissions = (cents: number): Commission[] => levels.map((level, at) => {
  // Dividing by 10,000 turns percent into a fraction and cents into yuan in one step. For 5700
  // cents at 60 percent, 342,000 / 10,000 = 34.2, which is shown as 34元.
  const part = (hundredths: number) => `${Math.round((cents * hundredths) / 10_000)}元`
  return {
    level, self_rate: part(60 + at * 10), up_rate_1: part(20 + at * 4), up_rate_2: part(8 + at * 2),
    team_rate: part(at * 5), team_rate_eq: part(at * 2),
  }
})

export interface PhoneCard {
  id: number
  /** 1 移动, 2 联通, 3 电信, 4 广电. */
  operator: number
  goodsName: string
  diyName: string
  goodsImg: string
  hot_selling: 0 | 1
  prohibit_region: string
  label: string
  first_money: string
  settle_type: 1 | 2
  settle_day: number
  /** Commissions in cents: of who applies, of who invited them, and so on up. */
  self: number
  upper: number
  indirect: number
  team: number
  rebates: Commission[]
}

/** "plan|monthly fee|data" of each operator. */
const plans = [
  ['星河卡|19|155G', '青空卡|29|203G', '流光卡|39|270G', '花信卡|9|30G', '云野卡|59|400G', '晴川卡|29|180G', '小满卡|16|100G', '山海卡|49|320G', '拾光卡|19|120G', '白鹭卡|34|235G', '长风卡|26|166G'],
  ['沃野卡|29|188G', '繁星卡|19|135G', '畅想卡|39|235G', '清欢卡|10|40G', '远山卡|49|310G', '归途卡|29|203G', '晚风卡|24|150G'],
  ['天边卡|29|205G', '云帆卡|19|155G', '长江卡|39|290G', '青柠卡|9|35G', '逐浪卡|59|430G', '暖阳卡|29|180G'],
  ['声声卡|19|192G', '暮雪卡|29|222G', '知音卡|38|280G'],
]
/**
 * Must keep the order of the lists in `plans`: the shared index selects the name here, and index +
 * 1 becomes the operator code.
 */
const operators = ['移动', '联通', '电信', '广电']
const areas = ['', '新疆、西藏、港澳台', '', '云南边境地区、海南三亚', '', '']
const labels = ['全国流量,可选号码', '长期套餐', '首月免费,送会员,京东配送', '', '本地归属']

export function seedPhoneCards(): PhoneCard[] {
  const cards: PhoneCard[] = []
  // Takes one plan from each operator per round, so the operators alternate at the start of the
  // list. The bound is the length of the longest list; a twelfth plan would not be reached without
  // raising it.
  for (let round = 0; round < 11; round++) {
    plans.forEach((names, at) => {
      // Shorter lists run out first: the fourth operator has three plans, so it drops out from
      // round 3. Ids stay consecutive because they count the cards already added.
      if (!names[round]) return
      const [plan, fee, data] = names[round]!.split('|') as [string, string, string]
      const id = cards.length + 1
      // Stays from 4000 to 12,900 cents, in steps of 100. Id 6 gives 10,200 % 9000 = 1200, so
      // 5200.
      const earned = 4000 + (id * 1700) % 9000
      // The different moduli mix filled and empty fields. Card 12 has no upper or indirect
      // commission, but a team commission of 300, and settles after 30 days; cards 9, 18 and 27
      // have no rebates.
      cards.push({
        id, operator: at + 1,
        goodsName: `${operators[at]}${plan} ${fee} 元月租 ${data}通用流量+100 分钟`,
        diyName: id % 4 === 1 ? `${operators[at]}${plan}｜${fee} 元包 ${data}` : '',
        goodsImg: goodsPicture('phoneCard', id),
        hot_selling: id % 5 === 1 ? 1 : 0,
        prohibit_region: areas[id % areas.length]!,
        label: labels[id % labels.length]!,
        first_money: id % 3 ? '50.00' : '0.00',
        settle_type: id % 2 ? 1 : 2,
        settle_day: id % 2 ? 15 : 30,
        self: earned, upper: id % 6 ? Math.round(earned / 5) : 0, indirect: id % 3 ? Math.round(earned / 12) : 0, team: id % 4 ? 0 : 300,
        rebates: id % 9 ? commissions(earned) : [],
      })
    })
  }
  return cards
}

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
  // Consecutive across products: the second product at the third bank is 1 * 6 + 2 + 1 = 9. Adding
  // a bank shifts the ids of later products.
  const id = at * banks.length + index + 1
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
 * Later categories get fewer variants: five for the first, then four, three and two. The first
 * variant has an empty suffix, so its title stays as written.
 */
export const seedBounties = (): BountyTask[] => Object.entries(bounties).flatMap(([category, rows], at) =>
  places.slice(0, 5 - at).flatMap((place, round) => rows.map((row, index): BountyTask => {
    const [title, icon, price] = row.split('|') as [string, string, string]
    // Unique while a category has at most ten rows. The fourth row of the second category in round
    // 2 gets 200 + 20 + 3 = 223. As the other parts are multiples of five, is_rec depends on the
    // row alone: the first and sixth are marked.
    const id = (at + 1) * 100 + round * 10 + index
    return {
      id, category, title: title + place, image: iconPicture(icon), commission: parseCents(price)! + round * 50,
      tui_type: at === 1 ? '地推' : id % 4 === 3 ? '' : '网推', is_rec: id % 5 === 0 ? 1 : 0,
    }
  })))
