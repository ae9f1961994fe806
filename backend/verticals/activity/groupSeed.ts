import type { Books } from '../../books'
import { faceOf } from '../../pictures'
import type { BuyingGroup } from '../../seed/sales'
import { hour } from '../../times'
import { seedOffers, type Offer } from './offers'

export interface GroupGoods extends Offer {
  /** The group size. */
  num: number
  /** The total number of participants so far. */
  buy_num: number
}

/** A buying group and its offer. */
export interface OpenGroup {
  offer: GroupGoods
  group: BuyingGroup
  started_at: number
}

export function seedGroupGoods(books: Books): GroupGoods[] {
  const shares = { 1: 75, 10: 70, 14: 80, 22: 75, 26: 70, 28: 75, 29: 80, 32: 70, 36: 80, 37: 75, 42: 70, 50: 75 }
  return seedOffers(books, 320_001, shares).map((offer, n) => ({ ...offer, num: [3, 2, 5][n % 3]!, buy_num: 862 - n * 61 }))
}

const people = ['云朵收藏家', '陆知夏', '橘子汽水', '方既白', '山野来信', '叶小舟', '阿布爱吃鱼']

/** The groups of the seeded orders, and some that still need members. */
export function seedGroups({ sales }: Books, offers: readonly GroupGoods[]): OpenGroup[] {
  const now = Date.now()
  const ordered = sales.orders.flatMap(({ group, lines, created_at }) => {
    const offer = offers.find(({ goods }) => goods === lines[0]!.goods)
    return group && offer ? [{ offer, group, started_at: created_at }] : []
  })
  const waiting = [[0, 1, 4], [0, 2, 9], [3, 1, 15], [4, 1, 6], [8, 3, 3]].map(([at, members, hours], n): OpenGroup => {
    const offer = offers[at!]!
    const users = Array.from({ length: members! }, (_, index): BuyingGroup['users'][number] => {
      const who = n + index
      const nickname = people[who % people.length]!
      return { no: `2000${who}`, nickname, avatar: faceOf(nickname), is_leader: index ? 0 : 1 }
    })
    return { offer, started_at: now - hour, group: { group_id: 101 + n, num: offer.num, users, ends_at: now + hours! * hour } }
  })
  return [...ordered, ...waiting]
}
