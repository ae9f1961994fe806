import { ownBooks, type Books } from '../../../books'
import { seedAccount } from '../../../kits/accountBook'
import type { Booked } from '../../../kits/orderBook'
import { goodsPicture, type GoodsKind } from '../../../pictures'
import { seedAddresses, type Address } from '../../../seed/addresses'
import type { Goods, Sku } from '../../../seed/goods'
import { testUser } from '../../../seed/users'
import { minOf } from '../../../services/shop'
import { day, hour } from '../../../times'

/** A quantity of one product in a member's warehouse, sold or mailed as a whole. */
export interface Lot {
  id: number
  user: string
  goods: Goods
  sku: Sku
  goods_num: number
  /** 0 in stock, 1 on sale, 2 sold, 3 mailed. */
  status: 0 | 1 | 2 | 3
  /** The asking price per unit, in cents. */
  sell_price: number
}

/** An order that ships a lot: to its buyer on the trading floor, or to its owner. */
export interface LotOrder extends Booked {
  id: number
  lot: Lot
  /** Unset if the owner is having their own lot mailed. */
  seller?: string
  /** The points charged on top of the money, in hundredths. */
  point: number
  address: Address
  shipped_at?: number
}

export interface PointOrder extends Booked {
  goods: Goods
  sku: Sku
  goods_num: number
  point: number
}

export interface PlantOrder {
  id: number
  user: string
  goods_name: string
  goods_image: string
  price: number
  goods_num: number
  /** The care period in months; 0 means until the plants are returned. */
  months: number
  created_at: number
}

export const plantBooks = ownBooks(books => {
  const lots = seedLots(books)
  return {
    lots,
    orders: seedLotOrders(lots),
    pointOrders: [] as PointOrder[],
    /** How long it takes to ship a lot. */
    pace: 12 * hour,
    plantOrders: seedPlantOrders(),
    power: seedAccount(testUser.no, Array.from({ length: 46 }, (_, n) =>
      n % 9 ? ['release', -(30 + n) * 10, 46 - n] as const : ['order', 260_00 + n * 1000, 46 - n] as const)),
    points: seedAccount(testUser.no, Array.from({ length: 37 }, (_, n) => ['release', (30 + n) * 5, 37 - n] as const)),
  }
})

/** The points mall goods that can be bought into a warehouse. */
export const pointGoods = ({ offers }: Books) => offers.points.filter(goods => goods.status && minOf(goods, 'points') <= 1600)

/** Most goods can be resold. */
export const canSell = ({ id }: Goods) => id % 4 !== 0

/** The allowed resale price per unit: 50 to 90 % of the line price. */
export const priceRange = ({ sku: { line_price } }: Lot) =>
  [5, 9].map(tenths => Math.round(line_price * tenths / 100) * 10) as [number, number]

type Holding = [user: string, status: Lot['status'], goods: number, number: number, price?: number]

const sellers = ['100001', '100003', '100004', '100005']

function seedLots(books: Books): Lot[] {
  const shelf = pointGoods(books)
  const others = Array.from({ length: 23 }, (_, n): Holding => [sellers[n % 4]!, 1, (n * 7 + 3) % shelf.length, 1 + n * 3 % 5])
  const own = [
    [3, 2, 1], [2, 6, 2], [3, 9, 2], [2, 0, 3, 2_30], [1, 12, 2], [0, 4, 6], [3, 15, 1], [1, 8, 4], [0, 3, 2], [0, 10, 1], [0, 1, 3],
  ].map(([status, ...lot]) => [testUser.no, status, ...lot] as Holding)
  return [...others, ...own].map(([user, status, at, goods_num, price], index) => {
    const goods = shelf[at]!
    const lot: Lot = { id: index + 1, user, goods, sku: goods.sku_list[0]!, goods_num, status, sell_price: 0 }
    const [least, most] = priceRange(lot)
    return { ...lot, sell_price: status % 3 ? price ?? Math.round((least + most) / 200) * 100 : 0 }
  })
}

function seedLotOrders(lots: Lot[]): LotOrder[] {
  const [address] = seedAddresses() as [Address]
  const now = Date.now()
  const order = (lot: Lot, index: number, order_status: number, seller?: string): LotOrder => {
    const created_at = now - (order_status === 1 ? hour : (12 - index) * day)
    const paid = order_status > 0 && order_status < 4
    return {
      id: index + 1, order_no: `${seller ? 'JY' : 'YJ'}${created_at}${index}`, user: testUser.no, lot, seller, order_status, created_at,
      address,
      pay_price: seller ? lot.sell_price * lot.goods_num : 0, point: 0,
      ...paid && { pay_type: seller ? 3 : undefined, pay_time: created_at + hour / 20 },
      ...paid && order_status > 1 && { shipped_at: created_at + 5 * hour },
      ...order_status === 3 && { received_at: created_at + 50 * hour },
    }
  }
  const mailed = lots.filter(lot => lot.user === testUser.no && lot.status === 3)
  const bought = lots.filter(lot => lot.user !== testUser.no).slice(0, 5)
  for (const lot of bought) lot.status = 2
  return [
    ...mailed.map((lot, index) => order(lot, index, 3 - index)),
    ...bought.map((lot, index) => order(lot, index + 3, [3, 3, 4, 2, 1][index]!, lot.user)),
  ]
}

const plants: [name: string, kind: GoodsKind, price: number][] = [
  ['西湖龙井茶园 一分地认养', 'tea', 1280_00], ['高原冰糖橙果树 一棵认养', 'fruit', 298_00], ['百花蜜蜂箱 一箱认养', 'honey', 680_00],
  ['龟背竹苗圃 十株认养', 'plant', 198_00], ['普洱古树茶 一棵认养', 'tea', 1980_00],
]

const seedPlantOrders = (): PlantOrder[] => Array.from({ length: 13 }, (_, n) => {
  const [goods_name, kind, price] = plants[n * 3 % 5]!
  return {
    id: n + 1, user: testUser.no, goods_name, goods_image: goodsPicture(kind, n * 3 % 5), price, goods_num: 1 + n % 3,
    months: [12, 0, 6][n % 3]!, created_at: Date.now() - (13 - n) * 9 * day,
  }
})
