import { parseCents } from '../../money'
import { goodsPicture, logoPicture } from '../../pictures'
import type { Raffle } from '../../raffles'
import { testUser } from '../../seed/users'
import { day, hour } from '../../times'
import { longMenu, trades, tree, type GoodsDelivery, type Trade } from './trades'

/** A local shop. It is placed in a street near the user, wherever they are. */
export interface LocalShop {
  id: number
  /** Its id at the payment service. */
  pmid: number
  name: string
  logo: string
  category_id: number
  /** The average spend per person, in cents. */
  consumption: number
  /** An index into the nearby streets, and the house number. */
  street: number
  number: number
  /** "" if the shop has no phone number. */
  mobile: string
  cycle: string
  open_time: string
  /** How its own channel accepts Alipay: 1 on a web page, 2 by a code, 3 by a URL. */
  channel: 1 | 2 | 3
  /** The percentage of a counter payment that points may cover; 0 for none. */
  discount_rate: number
  goods: LocalGoods[]
  /** The owner's `no`, if the owner is one of the seeded users. */
  owner?: string
  /** The id of the speaker that announces counter payments. */
  voice_device_no?: string
}

/** Amounts in cents. */
export interface LocalGoods {
  id: number
  title: string
  secend_title: string
  main_img: string
  banner_img: string[]
  price: number
  line_price: number
  total_sale_count: number
  content: { category: { name: string; list: Content[] }[]; normal: Content[] }
  delivery_type: GoodsDelivery
  appointment: 0 | 1
  /** How many days ahead it can be booked, and between which hours. */
  appointment_day: number
  appointment_start: number
  appointment_end: number
  once_min_by_count: number
  once_max_by_count: number
  /** The points deduction per unit, at a cent per point; 0 for none. */
  discount_money: number
  /** A voucher's validity in days. */
  valid_days: number
}

interface Content { name: string; num: string; price: string }

/** A raffle of a shop's goods. */
export interface LocalActivity extends Raffle {
  goods: LocalGoods
}

const split = (row: string) => row.split('|') as [string, string, string, string]
const contents = (rows: string[]): Content[] => rows.map(row => {
  const [name, num, price] = split(row)
  return { name, num, price }
})

function goodsOf(trade: Trade, shop: number, row: string, at: number): LocalGoods {
  const [title, price, line_price, secend_title] = split(row)
  const isSet = /套餐|单人餐/.test(title) && trade.contents
  const main_img = goodsPicture(trade.kind, shop + at * 3)
  return {
    id: shop * 100 + at,
    title,
    secend_title,
    main_img,
    banner_img: [1, 2, 3].map(n => goodsPicture(trade.kind, shop + at * 3 + n)),
    price: parseCents(price)!,
    line_price: parseCents(line_price)!,
    total_sale_count: (shop * 97 + at * 413) % 3200,
    content: {
      category: isSet ? Object.entries(trade.contents!).map(([name, rows]) => ({ name, list: contents(rows) })) : [],
      normal: isSet ? contents(['餐具小料|按人数|0.00']) : [{ name: title, num: '1份', price: line_price }],
    },
    delivery_type: trade.delivery,
    appointment: trade.appointment ? 1 : 0,
    appointment_day: 6,
    appointment_start: 9,
    appointment_end: 21,
    once_min_by_count: 1,
    once_max_by_count: 10,
    discount_money: at % 2 ? 0 : Math.floor(parseCents(price)! / 1000) * 100,
    valid_days: 60,
  }
}

function shopOf(trade: Trade, id: number, row: string): LocalShop {
  const [name, spending] = split(row)
  const menu = id === 1 ? [...trade.goods, ...longMenu] : trade.goods
  return {
    id,
    pmid: 8000 + id,
    name,
    logo: logoPicture(name),
    category_id: trades.indexOf(trade) + 1,
    consumption: parseCents(spending)!,
    street: (id * 5) % 11,
    number: (id * 37) % 290 + 6,
    mobile: id % 9 === 8 ? '' : `0571-8${String(1_000_000 + id * 7919).slice(-7)}`,
    cycle: id % 5 ? '周一至周日' : '周二至周日',
    open_time: trade.delivery === 1 ? '10:00-22:00' : '08:30-21:30',
    channel: (id % 3 + 1) as LocalShop['channel'],
    discount_rate: id % 4 === 3 ? 0 : 10,
    // Some shops have no goods yet.
    goods: id % 7 === 6 ? [] : menu.map((each, at) => goodsOf(trade, id, each, at)),
  }
}

export function seedShops() {
  const shops: LocalShop[] = []
  // Alternate the trades, so that neighbouring shops differ.
  for (const group of [trades.slice(0, 8), trades.slice(8)]) {
    for (let round = 0; round < 6; round++) {
      for (const trade of group) if (trade.shops[round]) shops.push(shopOf(trade, shops.length + 1, trade.shops[round]!))
    }
  }
  shops.find(({ name }) => name === '麦田烘焙坊')!.owner = testUser.no
  return shops
}

export function seedActivities(shops: LocalShop[]): LocalActivity[] {
  const raffled = shops.flatMap(({ goods }) => goods.slice(0, 1)).slice(0, 8)
  const now = Math.floor(Date.now() / hour) * hour
  return raffled.map((goods, at) => ({
    id: 501 + at, name: '三人拼团抽奖', goods, price: Math.round(goods.price / 2), green_pass: 5_00 * (1 + at % 6),
    ends_at: now + (at < 6 ? 2 + at : 5 - at) * day, // The last two have ended.
  }))
}

/** More than one page of followed shops for the test user, most recent first. */
export const seedFollows = (shops: LocalShop[]) => shops.slice(1, 14).map(({ id }) => ({ user: testUser.no, shop: id }))

/** Three levels. Shops refer only to the ids of the last one. */
export const categoryTree = () => Object.entries(tree).map(([title, groups], at) => ({
  id: 101 + at,
  title,
  subs: Object.entries(groups).map(([title, leaves]) => ({
    title,
    subs: leaves.map(leaf => {
      const trade = trades.find(each => each.title === leaf)!
      return { id: trades.indexOf(trade) + 1, title: leaf, image: goodsPicture(trade.kind) }
    }),
  })),
}))
