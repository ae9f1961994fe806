import { ownBooks } from '../../books'
import { bannerPicture } from '../../pictures'
import { day } from '../../times'
import { seedBargainGoods, seedBargains } from './bargainSeed'
import { seedFlashSales } from './flashSeed'
import { seedGroupGoods, seedGroups } from './groupSeed'

/** On which terms something is sold before it ships. */
export interface Presale {
  ends_at: number
  /** 1: the days count from the payment on. */
  delivery_type: 1 | 2
  delivery_days: number
  /** How many have paid. */
  persons: number
}

/** What the activities sell, and what their users have begun. */
export const activityBooks = ownBooks(books => {
  const bargainGoods = seedBargainGoods(books)
  const groupGoods = seedGroupGoods(books)
  return {
    /** What the home pages of the activities begin with. */
    banners: {
      bargain: [
        bannerPicture({ title: '喊上好友一起砍', subtitle: '砍到底价就能带走', tone: 'red', kind: 'headphones', height: 300 }),
        bannerPicture({ title: '居家好物砍价节', subtitle: '最低三折', tone: 'orange', kind: 'lamp', height: 300 }),
      ],
      group: [
        bannerPicture({ title: '人多更便宜', subtitle: '两人就能成团', tone: 'orange', kind: 'fruit', height: 300 }),
        bannerPicture({ title: '好物一起拼', subtitle: '不成团全额退款', tone: 'blue', kind: 'earbuds', height: 300 }),
      ],
      presale: [bannerPicture({ title: '新品抢先订', subtitle: '付款后 7 天内发货', tone: 'purple', kind: 'speaker', height: 300 })],
    },
    /** How activities are shown to friends: 1 a landing page, 2 a card of the mini program, 3 this client in a browser. */
    shareType: 2 as 1 | 2 | 3,
    /** How invitations are rewarded: 1 with money, 3 with points; once it is over, the results are on display. */
    campaign: { award_type: 1, publicity_status: 0 },
    /** Who has invited most; nothing while no ranking is on. */
    ranking: {
      starts_at: Date.now() - 12 * day, ends_at: Date.now() + 6.4 * day,
      names: ['沈星河', '一颗小梨子', '阿布爱吃鱼', '陆知夏', '橘子汽水', '程野', '顾清欢', '半糖去冰', '宋予安', '山野来信', '叶小舟', '乔木'],
    } as { starts_at: number; ends_at: number; names: string[] } | undefined,
    bargainGoods,
    /** By the numbers of their goods, which stand among the books' offers. */
    presales: new Map(books.offers.presale.map(({ id }, n): [number, Presale] => [id, {
      ends_at: Date.now() + (n + 1) * day, persons: 862 - n * 57,
      delivery_type: n % 4 === 3 ? 2 : 1, delivery_days: [7, 15, 3, 30][n % 4]!,
    }])),
    bargains: seedBargains(bargainGoods),
    groupGoods,
    groups: seedGroups(books, groupGoods),
    flashSales: seedFlashSales(books),
  }
})
