import { avatarPicture, iconPicture } from '../pictures'

export interface User {
  no: string
  uid: number
  /** The invite code that this user gives to others. */
  code: string
  /** The inviter's `no`; "" for no inviter, undefined while undecided. */
  inviter: string | undefined
  mobile: string
  nickname: string
  avatar: string
  realname: string
  wechat: string
  openid: string
  bind_wechat: string
  bind_alipay: string
  alipay_account: string
  province: string
  user_level: { name: string; icon: string }
  /** Login and trading password; "" while none is set. */
  password: string
  trading_password: string
  /** Points, balance and commission in hundredths. */
  credit1: number
  credit2: number
  credit3: number
}

export function newUser(index: number, fields: Partial<User>): User {
  return {
    no: String(100_000 + index),
    uid: index,
    code: `VL${String(8000 + index * 37)}`,
    inviter: undefined,
    mobile: '',
    nickname: `用户${100_000 + index}`,
    avatar: avatarPicture(index),
    realname: '',
    wechat: '',
    openid: '',
    bind_wechat: '',
    bind_alipay: '',
    alipay_account: '',
    province: '',
    user_level: { name: '普通会员', icon: iconPicture('vip') },
    password: '',
    trading_password: '',
    credit1: 0,
    credit2: 0,
    credit3: 0,
    ...fields,
  }
}

/** The first is the inviter, the second the test user, the others the test user's team. */
export function seedUsers(): User[] {
  return [
    newUser(1, { inviter: '', mobile: '13800000001', nickname: '周明远', user_level: { name: '金牌会员', icon: iconPicture('vip') }, password: 'veloria1', credit2: 88_000 }),
    newUser(2, {
      inviter: '100001',
      mobile: '13800000002',
      nickname: '林小满',
      realname: '林小满',
      wechat: 'xiaoman_lin',
      openid: 'openid-xiaoman',
      bind_wechat: '小满',
      bind_alipay: '林小满',
      alipay_account: '13800000002',
      province: '浙江省',
      user_level: { name: '银牌会员', icon: iconPicture('vip') },
      password: 'veloria2',
      trading_password: '123456',
      credit1: 268_000,
      credit2: 1_286_50,
      credit3: 326_80,
    }),
    newUser(3, { inviter: '100002', mobile: '13800000003', nickname: '陈屿', province: '上海市', password: 'veloria3', credit1: 12_000, credit2: 56_00 }),
    newUser(4, { inviter: '100002', mobile: '13800000004', nickname: '苏禾', province: '江苏省', password: 'veloria4', credit1: 4_500 }),
    newUser(5, { inviter: '100003', mobile: '13800000005', nickname: '许安然', province: '浙江省', password: 'veloria5', credit2: 9_90 }),
  ]
}

/** The user for one-tap login during development. */
export const testUser = { no: '100002', mobile: '13800000002', password: 'veloria2', tradingPassword: '123456' }
