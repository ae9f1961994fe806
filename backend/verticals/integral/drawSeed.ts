import { goodsPicture, iconPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { hour } from '../../times'

export interface Prize {
  id: number
  name: string
  img_url: string
  /** 1 goes to the balance, 2 to the commission, 3 is handed over by the operator. */
  type: 1 | 2 | 3
  /** In cents. */
  amount?: number
}

export const seedDraw = () => ({
  activity_id: 7,
  /** 1: each draw also costs points; 2: draws are earned by watching videos. */
  task_type: 1 as 1 | 2,
  /** Points for one draw. */
  cost: 20,
  /** Draws left, by user; 3 for a user who has never drawn. */
  left: new Map<string, number>(),
  prizes: [
    { id: 41, name: '0.88元红包', img_url: iconPicture('envelope', 'red'), type: 1, amount: 88 },
    { id: 42, name: '保温杯', img_url: goodsPicture('sportBottle', 1), type: 3 },
    { id: 43, name: '1元佣金', img_url: iconPicture('commission', 'gold'), type: 2, amount: 100 },
    { id: 44, name: '蓝牙耳机', img_url: goodsPicture('earbuds', 2), type: 3 },
    { id: 45, name: '2元红包', img_url: iconPicture('envelope', 'orange'), type: 1, amount: 200 },
    { id: 46, name: '安抚小熊', img_url: goodsPicture('bear', 3), type: 3 },
    { id: 47, name: '0.5元佣金', img_url: iconPicture('commission', 'pink'), type: 2, amount: 50 },
    { id: 48, name: '马克杯', img_url: goodsPicture('mug', 4), type: 3 },
    // Never shown: the wheel has only eight slots.
    { id: 49, name: '神秘大奖', img_url: iconPicture('gift'), type: 3 },
  ] as Prize[],
  /** Preset results for the next draws; random when empty. */
  next: [] as number[],
  wins: [12, 30, 55].map((hours, n) => (
    { user: testUser.no, prize: [45, 42, 43][n]!, at: Date.now() - hours * hour }
  )),
})
