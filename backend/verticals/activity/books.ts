import { ownBooks } from '../../books'
import { bannerPicture } from '../../pictures'
import { day } from '../../times'
import { seedBargainGoods, seedBargains } from './bargainSeed'
import { seedFlashSales } from './flashSeed'
import { seedGroupGoods, seedGroups } from './groupSeed'

/** The terms of a presale. */
export interface Presale {
  ends_at: number
  /** 1: `delivery_days` counts from payment. */
  delivery_type: 1 | 2
  delivery_days: number
  /** The number of buyers who have paid. */
  persons: number
}

/** The activities' goods, and the users' bargains and groups. */
export const activityBooks = ownBooks(books => {
  const bargainGoods = seedBargainGoods(books)
  const groupGoods = seedGroupGoods(books)
  return {
    /** Banners of the activities' home pages. */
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
    /** How activities are shared: 1 a landing page, 2 a mini program card, 3 this client in a browser. */
    shareType: 2 as 1 | 2 | 3,
    /** `award_type`: 1 money, 3 points. `publicity_status` is set when the campaign has ended and its results are shown. */
    campaign: { award_type: 1, publicity_status: 0 },
    /** The ranking of inviters; undefined while none is running. */
    ranking: {
      starts_at: Date.now() - 12 * day, ends_at: Date.now() + 6.4 * day,
      names: ['沈星河', '一颗小梨子', '阿布爱吃鱼', '陆知夏', '橘子汽水', '程野', '顾清欢', '半糖去冰', '宋予安', '山野来信', '叶小舟', '乔木'],
    } as { starts_at: number; ends_at: number; names: string[] } | undefined,
    bargainGoods,
    /** Keyed by the ids of the goods in `books.offers.presale`. */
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
