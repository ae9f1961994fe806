import { simCardPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { day, hour } from '../../times'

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
  /** What the carrier pays for an activated card, in cents; members get their level's share of it. */
  payout: number
  /** In cents, the same at every level. */
  teamAward: number
  /** Whether the operator has published the table of all levels. */
  hasTable: boolean
}

/** "plan|monthly fee|data" of each operator. */
const plans = [
  ['星河卡|19|155G', '青空卡|29|203G', '流光卡|39|270G', '花信卡|9|30G', '云野卡|59|400G', '晴川卡|29|180G', '小满卡|16|100G', '山海卡|49|320G', '拾光卡|19|120G', '白鹭卡|34|235G', '长风卡|26|166G'],
  ['沃野卡|29|188G', '繁星卡|19|135G', '畅想卡|39|235G', '清欢卡|10|40G', '远山卡|49|310G', '归途卡|29|203G', '晚风卡|24|150G'],
  ['天边卡|29|205G', '云帆卡|19|155G', '长江卡|39|290G', '青柠卡|9|35G', '逐浪卡|59|430G', '暖阳卡|29|180G'],
  ['声声卡|19|192G', '暮雪卡|29|222G', '知音卡|38|280G'],
]
const operators = ['移动', '联通', '电信', '广电']
const areas = ['', '新疆、西藏、港澳台', '', '云南边境地区、海南三亚', '', '']
const labels = ['全国流量,可选号码', '长期套餐', '首月免费,送会员,京东配送', '', '本地归属']

export function seedPhoneCards(): PhoneCard[] {
  const cards: PhoneCard[] = []
  for (let round = 0; round < 11; round++) {
    plans.forEach((names, at) => {
      if (!names[round]) return
      const [plan, fee, data] = names[round]!.split('|') as [string, string, string]
      const id = cards.length + 1
      cards.push({
        id, operator: at + 1,
        goodsName: `${operators[at]}${plan} ${fee} 元月租 ${data}通用流量+100 分钟`,
        diyName: id % 4 === 1 ? `${operators[at]}${plan}｜${fee} 元包 ${data}` : '',
        goodsImg: simCardPicture(plan, data, id),
        hot_selling: id % 5 === 1 ? 1 : 0,
        prohibit_region: areas[id % areas.length]!,
        label: labels[id % labels.length]!,
        first_money: id % 3 ? '50.00' : '0.00',
        settle_type: id % 2 ? 1 : 2,
        settle_day: id % 2 ? 15 : 30,
        payout: 8000 + (id * 3400) % 18_000, teamAward: id % 4 ? 200 : 300, hasTable: id % 9 > 0,
      })
    })
  }
  return cards
}

/** An application for a card, with its progress. */
export interface CardOrder {
  order_no: string
  user: string
  card: PhoneCard
  cardName: string
  receiverPhone: string
  orderStatus: string
  abnormal: 0 | 1
  remark: string
  openDesc: string
  created_at: number
  shipped_at?: number
  settled_at?: number
}

/** "status|failure reason" */
const courses = [
  'first_flushed settled', 'signed', 'error|实名信息与身份证不符', 'first_flushed settled', 'abnormal|收货地址不在配送范围内', 'charge_backs', 'activated',
  'first_flushed', 'shipped', 'in_production', 'first_flushed settled', 'under_review',
]
const names = ['林小满', '林建国', '沈玉兰']

export function seedCardOrders(cards: readonly PhoneCard[]): CardOrder[] {
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  const team = Array.from({ length: 14 }, (_, at): [string, string] => [['100003', '100004', '100005'][at % 3]!, courses[at * 5 % courses.length]!])
  return [...team, ...courses.map((course): [string, string] => [testUser.no, course])].map(([user, course], at, { length }) => {
    const [state, why = ''] = course.split('|') as [string, string?]
    const [orderStatus, settled] = state.split(' ') as [string, string?]
    const created_at = now - (length - at) * 2 * day
    const shipped = ['shipped', 'signed', 'activated', 'first_flushed'].includes(orderStatus)
    return {
      order_no: `HK${created_at}${at}`, user, card: cards[at * 3 % cards.length]!, cardName: names[at % 3]!, receiverPhone: '13800000002',
      orderStatus, abnormal: orderStatus === 'abnormal' ? 1 : 0, remark: orderStatus === 'abnormal' ? why : '',
      openDesc: orderStatus === 'error' ? why : '', created_at,
      ...shipped && { shipped_at: created_at + day },
      ...settled && { settled_at: created_at + 30 * hour + day },
    }
  })
}
