import { testUser } from '../../seed/users'
import { hour } from '../../times'
import type { Booked } from '../../kits/orderBook'

/** A top-up amount on sale. Money in cents. */
export interface Product {
  id: number
  isp: number
  /** The supply channel. The points deduction is enabled per channel. */
  source: Source
  title: string
  value: number
  price: number
  /** The points deduction, at a cent per point. */
  coupon_price: number
  ys_tag: string
}

export type Source = 'fast' | 'slow' | 'port' | 'bills' | 'coins'

export interface Recharge extends Booked {
  id: number
  product: Product
  charge_no: string
  coupon_price: number
  return_at?: number
}

const hundred = 100
const operators = ['移动', '电信', '联通']
export const apps: Record<number, string> = { 13: '抖音', 14: '快手' }
const bills: Record<number, string> = { 7: '国家电网', 8: '南方电网', 9: '华润燃气', 10: '北京燃气', 11: '中国燃气', 13: '新奥燃气' }

/** Face values are in yuan; `rate` (the price) and `deduction` (by points) are percentages of them. */
const channels: [source: Source, values: number[], rate: number, deduction: number][] = [
  ['fast', [30, 50, 100, 200, 300, 500], 99.5, 1],
  ['slow', [50, 100, 200, 500], 95, 2],
  ['port', [100, 200], 92, 2],
]

/** The corner tags of a row of amounts. The client shows "推荐" for an empty tag, so only one amount has none. */
const tags = ['小额', '热卖', '爆款', '', '超值', '大额']

export function seedProducts(): Product[] {
  const products: Product[] = []
  function add(isp: number, source: Source, title: string, value: number, rate: number, deduction: number, ys_tag = '') {
    products.push({
      id: 3001 + products.length, isp, source, title, value: value * hundred, price: Math.round(value * rate),
      coupon_price: value * deduction, ys_tag,
    })
  }
  operators.forEach((operator, index) => {
    for (const [source, values, rate, deduction] of channels) {
      // Only one carrier offers top-ups for ported numbers.
      if (source === 'port' && index !== 1) continue
      values.forEach((value, at) => {
        const title = `中国${operator}${value}元${{ fast: '话费快充', slow: '话费慢充', port: '携号转网话费' }[source as 'fast']}`
        add(index + 1, source, title, value, rate - index / 2, at ? deduction : 0, tags[at])
      })
    }
  })
  for (const [isp, company] of Object.entries(bills)) {
    const isPower = Number(isp) < 9
    for (const [at, value] of (isPower ? [50, 100, 200, 300, 500, 1000] : [100, 200, 300, 500]).entries()) {
      const title = `${company}${value}元${isPower ? '电费' : '燃气费'}`
      add(Number(isp), 'bills', title, value, value > 200 ? 98 : 99, value > 100 ? 1 : 0, tags[at])
    }
  }
  return products
}

const packs = [60, 300, 680, 1280, 3280, 6480]
export const seedCoins = () => Object.entries(apps).flatMap(([isp, app]) => packs.map((coins, at): Product => ({
  id: 900 + Number(isp) * 10 + at, isp: Number(isp), source: 'coins', title: `${app}${coins}${app.slice(0, 1)}币`, value: coins * hundred,
  price: coins * 10, coupon_price: at > 1 ? Math.floor(coins / 200) * 100 : 0, ys_tag: tags[at]!,
})))

/** Past top-ups of the test user and their team. */
export function seedRecharges(products: readonly Product[], prefix: string, states: readonly number[]): Recharge[] {
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  const team = Array.from({ length: 14 }, (_, n): [string, number] => [['100003', '100004', '100005'][n % 3]!, 4])
  return [...team, ...states.map((status): [string, number] => [testUser.no, status])].map(([user, order_status], at, { length }) => {
    const product = products[(at * 7 + 1) % products.length]!
    const created_at = now - (length - at) * (order_status === 1 ? 0.3 : 11) * hour
    const coupon_price = at % 3 ? 0 : product.coupon_price
    const isPhone = product.isp < 4 || product.source === 'coins'
    return {
      id: at + 1, order_no: `${prefix}${created_at}${at}`, user, order_status, product,
      charge_no: isPhone ? '13800000002' : `33010${86_420 + product.id}`,
      coupon_price, pay_price: product.price - coupon_price, created_at,
      ...![1, 7, -1].includes(order_status) && { pay_time: created_at + hour / 30 },
      ...order_status === 4 && { received_at: created_at + hour / 4 },
      ...order_status === 9 && { return_at: created_at + 3 * hour },
    }
  })
}
