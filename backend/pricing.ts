import type { Books, User } from './books'
import type { Address } from './seed/addresses'
import type { OwnCoupon } from './seed/coupons'
import type { Line, Order } from './seed/sales'

/** The price of one merchant's part of an order. Amounts in cents, points as whole numbers. */
export interface MerchantPrice {
  spid: number
  lines: Line[]
  goods_price: number
  express_price: number
  coupon_price: number
  /** The discount available for points, and the points it takes. */
  deduce_price: number
  deduce_points: number
  /** The goods' price in points, on top of the money. */
  total_points: number
  /** Why these goods can't be ordered. */
  prompt: string
}

export const sum = <Row>(rows: readonly Row[], amount: (row: Row) => number) => rows.reduce((total, row) => total + amount(row), 0)

export const unitPrice = ({ goods, sku, price }: Line) => price ?? (goods.open_level_buy ? sku.level_buy_price : sku.price)
const priceOf = (lines: readonly Line[]) => sum(lines, line => unitPrice(line) * line.number)

/** A point is worth a cent. */
const pointsFor = (cents: number) => cents

export function priceLines({ sales }: Books, user: User, lines: readonly Line[], address?: Address, coupon?: OwnCoupon): MerchantPrice[] {
  const saved = coupon ? reduction(coupon, lines) : 0
  let [unsaved, covered, held] = [saved, coupon ? priceOf(linesFor(coupon, lines)) : 0, Math.floor(user.credit1 / 100)]

  return [...new Set(lines.map(line => line.goods.spid))].map(spid => {
    const own = lines.filter(line => line.goods.spid === spid)
    // The coupon is split across merchants in proportion; leftover cents go to the last one.
    const share = coupon ? priceOf(linesFor(coupon, own)) : 0
    const coupon_price = covered ? Math.floor(unsaved * share / covered) : 0
    unsaved -= coupon_price
    covered -= share
    const deduce_price = Math.min(sum(own, ({ goods, number }) => goods.min_deduce_price * number), held)
    held -= pointsFor(deduce_price)
    return {
      spid, lines: own, coupon_price, deduce_price, deduce_points: pointsFor(deduce_price),
      goods_price: priceOf(own), total_points: sum(own, ({ sku, number }) => sku.points * number),
      express_price: sales.delivery[spid]?.price ?? 0,
      prompt: address && sales.delivery[spid]?.notTo.includes(address.province) ? '收货地区暂不支持配送' : '',
    }
  })
}

const linesFor = ({ coupon }: OwnCoupon, lines: readonly Line[]) => lines.filter(({ goods }) => !coupon.spid || coupon.spid === goods.spid)

/** A coupon's discount; 0 if it doesn't apply. */
export function reduction(own: OwnCoupon, lines: readonly Line[]): number {
  const { type, consume, reduce, discount } = own.coupon
  const price = priceOf(linesFor(own, lines))
  if (!price || price < consume) return 0
  return type === 2 ? Math.round(price * (10 - discount) / 10) : reduce
}

/** The amount paid for one line, exact to the cent. Order discounts are spread over the lines in proportion. */
export function paidFor(order: Order, line: Line): { money: number; points: number } {
  const { lines, goods_price, pay_price, express_price, deduce_points } = order
  const before = (end: number) => lines.slice(0, end).reduce((sum, each) => sum + unitPrice(each) * each.number, 0)
  const index = lines.indexOf(line)
  const share = (total: number) => (goods_price
    ? Math.floor(total * before(index + 1) / goods_price) - Math.floor(total * before(index) / goods_price)
    : 0)
  return { money: share(pay_price - express_price), points: line.sku.points * line.number + share(deduce_points) }
}
