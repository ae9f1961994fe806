/*
 * Builds the fans: first the seeded users who have an inviter, then one made-up user for each
 * nickname. Both go through fan, which works out level, join time, last visit and orders from the
 * uid by plain arithmetic, so a uid gets the same level and commissions on each run. Times are
 * counted back from a single reading of the clock.
 */
import { faceOf, iconPicture } from '../../pictures'
import type { User } from '../../seed/users'
import { day, hour } from '../../times'

/** An invited user, with their inviter and the commission that their orders earned the inviter. */
export interface Fan {
  uid: number
  /** The inviter's `uid`. */
  inviter: number
  avatar: string
  nickname: string
  mobile: string
  wechat: string
  code: string
  level: number
  created_at: number
  last_time: number
  earned: { at: number; cents: number }[]
}

export const levels = [
  { id: 0, name: '全部' }, { id: 1, name: '普通会员' }, { id: 2, name: '银牌会员' }, { id: 3, name: '金牌会员' },
].map(level => ({ ...level, icon: iconPicture('vip') }))

const nicknames = [
  '陆知夏', '一颗小梨子', '沈星河', '阿布爱吃鱼', '温如言', '程野', '橘子汽水', '顾清欢', '山野来信', '江晚吟', '半糖去冰', '宋予安', '南风知我意', '唐果儿',
  '林深见鹿', '周末愉快', '叶小舟', '梁时雨', '麦田里的猫', '乔木', '白日梦想家', '方既白', '芝士就是力量', '何以晴', '云朵收藏家', '杜若', '早睡早起的阿宁', '韩松',
]

/** The seeded users, and many more users whom they invited. */
export function seedFans(users: readonly User[]): Fan[] {
  const now = Date.now()
  const since = (uid: number) => now - (uid < 20 ? 120 - uid : (uid - 20) * 1.6 + 0.1) * day
  // A uid divisible by four has no orders. Uid 21 has 1 + 147 % 9 = 4 of them; all but the first
  // would fall before it joined, so those are moved to an hour after joining.
  const orders = (uid: number) => Array.from({ length: uid % 4 ? 1 + (uid * 7) % 9 : 0 }, (_, order) => ({
    at: Math.max(since(uid) + hour, now - (order * order * 2 + uid % 5) * day * 0.7 - 60_000),
    cents: 120 + (uid * 97 + order * 331) % 2600,
  }))
  const fan = (uid: number, inviter: number, rest: Pick<Fan, 'avatar' | 'nickname' | 'mobile' | 'wechat' | 'code'>): Fan => ({
    ...rest, uid, inviter, level: 1 + (uid % 5 === 0 ? 2 : uid % 3 === 0 ? 1 : 0),
    created_at: since(uid), last_time: Math.max(since(uid), now - (uid * 5) % 70 * hour - 480_000), earned: orders(uid),
  })
  // A user's inviter is a `no`, while a Fan holds the inviter's uid, so it is looked up here; each
  // inviter must be among users.
  const members = users.filter(({ inviter }) => inviter).map(user =>
    fan(user.uid, users.find(({ no }) => no === user.inviter)!.uid, user))
  const others = nicknames.map((nickname, index) => {
    const uid = 20 + index
    return fan(uid, index % 3 ? 2 : 3 + index % 2, {
      nickname, avatar: faceOf(nickname), mobile: `13${5 + index % 5}${String(20_468_135 + index * 1_379_517).slice(0, 8)}`,
      wechat: index % 4 === 1 ? '' : `wx_${uid * 7919}`, code: `VL${String(8000 + uid * 37)}`,
    })
  })
  return [...members, ...others]
}
