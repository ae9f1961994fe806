import { cardPicture } from '../../pictures'
import type { Address } from '../../seed/addresses'
import { testUser } from '../../seed/users'
import { hour } from '../../times'

/** 1 electronic, 2 physical. */
export type CardKind = 1 | 2

export interface CardProduct {
  id: number
  type: CardKind
  card_name: string
  thumb_front: string
  /** In cents. */
  sale_price: number
  /** Activating a card grants whole points and a member level. */
  point: number
  level: string
  min_buy_num: number
  /** Months until its cards expire; 0: never. */
  months: number
  remark: string
  /** 2: on sale. */
  status: number
  /** The reason why it can't be bought, if any. */
  errors: string
}

export interface CardOrder {
  order_no: string
  user: string
  product: CardProduct
  goods_num: number
  pay_price: number
  /** 1 to pay, 2 paid, 3 shipped, 5 received. Electronic cards stay at 2. */
  order_status: number
  address?: Address
  created_at: number
  pay_type?: number
  pay_time?: number
  shipped_at?: number
  received_at?: number
}

/** Cards that a user bought or received together. */
export interface Batch {
  id: number
  order_id: number
  user: string
  /** The user who transferred them. */
  giver?: string
  product: CardProduct
  /** The initial number of cards. */
  size: number
  created_at: number
  end_time?: number
}

export interface Card {
  card_no: string
  card_password: string
  /** The batch that currently holds it. */
  batch: Batch
  active_at?: number
  /** The user who activated it. */
  holder?: string
}

/** A transfer of cards from one batch into a new batch of another user. */
export interface Transfer {
  id: number
  from: Batch
  to: Batch
  cards: Card[]
}

type Seed = [
  name: string, type: CardKind, price: number, point: number, level: string, min: number, remark: string, more?: Partial<CardProduct>,
]

const products: Seed[] = [
  ['畅享积分卡', 1, 99_90, 10_000, '', 1, '激活后积分立即到账，可在商城、加油、打车时抵扣。\n卡密一经激活不支持退换。'],
  ['金牌会员卡', 1, 39_90, 0, '金牌会员', 5, '激活后升级为金牌会员，自购返佣提升。每单 5 张起购，适合送给团队伙伴。', { months: 12 }],
  ['钻石尊享卡', 1, 298_00, 30_000, '钻石会员', 1, '积分与等级一次到位，送长辈、送客户都体面。', { months: 24 }],
  ['早餐小额卡', 1, 9_90, 900, '', 10, '小面额积分卡，适合门店活动派发。'],
  ['合伙人专享卡', 1, 880_00, 100_000, '钻石会员', 1, '仅限合伙人采购。', { errors: '仅限合伙人购买' }],
  ['周年纪念卡', 1, 66_00, 6_600, '', 1, '周年庆限量发行。', { status: 3 }],
  ['新春礼品卡', 2, 128_00, 12_800, '', 1, '烫金卡面，附红包封套。付款后 48 小时内发出，全国包邮。'],
  ['银牌会员实体卡', 2, 19_90, 0, '银牌会员', 10, '门店会员卡，10 张起订，可刮开涂层激活。'],
  ['企业福利卡', 2, 500_00, 52_000, '金牌会员', 2, '节日福利、员工关怀，支持开具发票。'],
]

const kindName = (type: CardKind) => (type === 1 ? '电子卡' : '实体卡')

export function seedProducts(): CardProduct[] {
  return products.map(([card_name, type, sale_price, point, level, min_buy_num, remark, more], index) => ({
    id: 801 + index, type, card_name, sale_price, point, level, min_buy_num: min_buy_num > 1 ? min_buy_num : 0, remark, months: 0, status: 2, errors: '',
    thumb_front: cardPicture(card_name, [point && `赠 ${point} 积分`, level && `升级${level}`].filter(Boolean).join(' · '), kindName(type)),
    ...more,
  }))
}

type Purchase = [user: string, order_status: number, product: number, number: number]

/** The team's purchases, then the test user's, oldest first. */
const purchases: Purchase[] = [
  ...Array.from({ length: 14 }, (_, n): Purchase => [['100003', '100004', '100005'][n % 3]!, n % 4 ? 2 : n % 8 ? 5 : 3, n % 4 ? n % 4 - 1 : 6, 1 + n % 3]),
  ...([[5, 7, 20], [2, 0, 12], [2, 1, 5], [3, 6, 2], [2, 8, 2], [2, 3, 30], [1, 6, 1], [1, 2, 1]] as const)
    .map(([status, product, number]): Purchase => [testUser.no, status, product, number]),
]

export function seedOrders(goods: readonly CardProduct[], address: Address): CardOrder[] {
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  return purchases.map(([user, order_status, index, goods_num], at) => {
    const product = goods[index]!
    const created_at = now - (purchases.length - at) * (order_status === 1 ? 1 : 9) * hour
    const electronic = product.type === 1
    return {
      order_no: `EC${created_at}${at}`, user, product, goods_num, pay_price: product.sale_price * goods_num, order_status, created_at,
      ...!electronic && { address: { ...address } },
      ...order_status > 1 && { pay_type: 1 + at % 3, pay_time: created_at + hour / 20 },
      ...order_status > 2 && { shipped_at: created_at + 5 * hour },
      ...(order_status === 5 || electronic && order_status === 2) && { received_at: created_at + hour * (electronic ? 0.05 : 40) },
    }
  })
}

/** A trip reserved with an activated card. */
export interface Reservation {
  id: number
  card: Card
  goods_name: string
  order_no: string
  user_list: { name: string; mobile: string; card_no: string; sex: string; country: string }[]
  /** In cents, once it is settled. */
  settlement_amount: number
  created_at: number
}

const travellers = [
  { name: '陈屿', mobile: '13800000003', card_no: '310101199003078816', sex: '男', country: '中国' },
  { name: '陈小树', mobile: '13800000003', card_no: '310101201806152214', sex: '男', country: '中国' },
  { name: '林可', mobile: '13911112222', card_no: 'E58201733', sex: '女', country: '中国' },
]
const trips = ['大理 洱海环湖 3 天 2 晚 含海景民宿', '阳朔 漓江竹筏 2 天 1 晚 亲子游', '青岛 海边慢生活 3 天 2 晚 含早餐']

export const seedReservations = (card: Card): Reservation[] => trips.map((goods_name, index) => ({
  id: 501 + index, card, goods_name, order_no: `LY${card.active_at! + index * hour}`, user_list: travellers.slice(0, 3 - index),
  settlement_amount: index === 2 ? 36_80 : 0, created_at: card.active_at! + (index + 2) * hour,
}))
