import { ownBooks } from './books'
import { sum } from './pricing'
import type { Goods } from './seed/goods'
import type { Order } from './seed/sales'
import { blame, refuse, type Call } from './server/call'
import { day, hour } from './times'

/** A raffle in the group-buy zone: only some of the buyers who paid win the goods. */
export interface Raffle {
  id: number
  name: string
  /** The price in cents, plus green passes in hundredths. */
  price: number
  green_pass: number
  ends_at: number
}

/** 0 not drawn yet, 1 won, 2 lost. */
export interface Entry { check_award?: 0 | 1 | 2 }

/** The delay before losers get their money and passes back. */
const refundsAfter = 2 * day

/** Draws the entry once the raffle has ended; one in three wins. Returns true if it lost and its refund is due. */
export function isRefunded(entry: Entry, { ends_at }: Raffle, order_no: string): boolean {
  if (Date.now() < ends_at) return false
  entry.check_award ||= Number(order_no.slice(-1)) % 3 ? 2 : 1
  return entry.check_award === 2 && Date.now() > ends_at + refundsAfter
}

export interface MallRaffle extends Raffle {
  goods: Goods
}

/** The last two have ended: one yesterday, one 20 days ago. */
export const mallRaffles = ownBooks(({ mall }) => {
  const now = Math.floor(Date.now() / hour) * hour
  const names = ['周末好物团', '新人尝鲜团', '夜场惊喜团', '午间一小时团', '会员专享团', '月初开门红团', '早鸟特惠团', '周年庆典团', '老友返场团']
  return names.map((name, at): MallRaffle => {
    const goods = mall.goods[(at * 11 + 5) % mall.goods.length]!
    const ends = [3, 1, 6, 2, 9, 4, 12, -1, -20][at]!
    return {
      id: 601 + at, name, goods, green_pass: (1 + at % 4) * 100, ends_at: now + ends * day,
      price: Math.max(9_90, Math.round(Math.min(...goods.sku_list.map(sku => sku.price)) * 0.3)),
    }
  })
})

/** The raffle named by the request's `activity_id`, if any. It must be running, and for these goods. */
export function raffleOf({ books, params }: Call, goods: Goods): MallRaffle | undefined {
  const id = params.id('activity_id', { or: undefined })
  if (!id) return
  const raffle = mallRaffles(books).find(each => each.id === id && each.ends_at > Date.now()) ?? refuse('活动已结束')
  return raffle.goods === goods ? raffle : blame(`raffle ${id} isn't about goods ${goods.id}`)
}

/** The passes that an order costs: each unit is a separate entry. */
export const passesOf = ({ raffle, lines }: Pick<Order, 'raffle' | 'lines'>) =>
  (raffle ? raffle.green_pass * sum(lines, ({ number }) => number) : 0)
