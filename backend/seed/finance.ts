import type { Account, AccountEntry } from '../money'
import { day, hour } from '../times'
import { seedUsers, testUser, type User } from './users'

/** A top-up package with its bonus. Amounts in cents. */
export interface RechargePackage {
  price: number
  give_price: number
  give_point: number
}

/** A balance top-up. It is pending until the payment app reports the payment. */
export interface Recharge extends RechargePackage {
  recharge_no: string
  user: string
  paid: boolean
}

/** Estimated earnings, credited once the order's return period has passed. */
export interface Estimate {
  id: number
  user: string
  account: 'credit1' | 'credit3'
  desc: string
  order_no: string
  order_price: number
  amount: number
  at: number
  /** 1 pending, 2 about to be settled, 3 order returned, 4 rejected. */
  status: 1 | 2 | 3 | 4
}

export function seedFinance() {
  return {
    settings: {
      balance_withdrawal_set: 1,
      commission_withdrawal_set: 1,
      support_withdrawal_channels: '1,2',
      recharge_set: 1,
      balance_transfer_set: 1,
      reward_transfer_status: 1,
      integral_transfer_status: 1,
      /** The minimum withdrawal in cents, and the fee in thousandths. */
      least_withdrawal: 1_00,
      withdrawal_fee: 6,
    },
    packages: [
      { price: 100_00, give_price: 0, give_point: 0 },
      { price: 200_00, give_price: 5_00, give_point: 100_00 },
      { price: 500_00, give_price: 20_00, give_point: 300_00 },
      { price: 1000_00, give_price: 50_00, give_point: 0 },
      { price: 2000_00, give_price: 0, give_point: 2000_00 },
    ] as RechargePackage[],
    recharges: [] as Recharge[],
    estimates: seedEstimates(),
  }
}

/** Midnight in the operator's time zone, so that two instances get the same data. */
const today = () => Math.floor((Date.now() + 8 * hour) / day) * day - 8 * hour

/** A seeded pseudo-random generator, returning numbers from 0 up to 1. */
function dice(seed: number) {
  return () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647
}

/** A recurring kind of transaction: its relative frequency, and its amount as a range with a step. */
type Habit = [often: number, type: number, name: string, from: number, to: number, step: number, remarks: string[]]

const habits: Record<Account, Habit[]> = {
  credit2: [
    [24, 4, '商城购物', -19_90, -189_90, 10_00, ['手工釉面陶瓷马克杯', '纯棉四件套', '有机燕麦片', '便携保温杯', '亚麻抱枕套']],
    [30, 4, '外卖点餐', -12_00, -58_00, 50, ['小满面馆', '南门豆浆', '山野茶饮', '渔港海鲜粥']],
    [16, 4, '打车出行', -8_60, -46_00, 20, ['城西银泰 → 文三路', '文三路 → 杭州东站', '西溪湿地 → 城西银泰']],
    [4, 4, '话费充值', -50_00, -100_00, 50_00, ['138****0002']],
    [4, 4, '电影票', -39_90, -79_80, 39_90, ['百老汇影城 2张', '中影国际影城 1张']],
    [5, 5, '订单退款', 12_90, 129_90, 9_00, ['商品缺货', '七天无理由退货', '商家取消订单']],
    [2, 3, '余额提现', -100_00, -300_00, 50_00, ['支付宝', '微信']],
    [3, 2, '余额转账', -20_00, -200_00, 10_00, ['转给陈屿', '转给苏禾']],
    [14, 1, '余额充值', 200_00, 500_00, 100_00, ['微信支付', '支付宝支付']],
  ],
  credit3: [
    [60, 6, '推广返佣', 60, 18_60, 30, ['苏禾的订单', '陈屿的订单', '许安然的订单']],
    [12, 6, '购物返佣', 20, 6_00, 10, ['自购返佣']],
    [4, 3, '佣金提现', -100_00, -300_00, 50_00, ['支付宝', '微信']],
    [2, 7, '后台变更', 5_00, 20_00, 5_00, ['活动奖励补发']],
    [2, 7, '后台变更', -60, -9_60, 30, ['订单退款扣回']],
    [2, 2, '佣金转赠', -10_00, -50_00, 10_00, ['转给苏禾']],
  ],
  credit1: [
    [50, 0, '每日签到', 5_00, 20_00, 5_00, ['']],
    [30, 0, '购物赠送', 10_00, 180_00, 1_00, ['']],
    [14, 0, '浏览任务', 10_00, 30_00, 10_00, ['']],
    [10, 0, '积分抵扣', -100_00, -900_00, 100_00, ['']],
    [3, 0, '积分兑换', -800_00, -2400_00, 100_00, ['']],
  ],
}

/** Generates the history backwards from today's balance, so that the balance is never negative. */
function seedAccount(user: User, account: Account, count: number, most: number): Omit<AccountEntry, 'id'>[] {
  const roll = dice(count)
  const midnight = today()
  let after = user[account]
  return Array.from({ length: count }, (_, index) => {
    const fits = ([, , , from, to]: Habit) => after - Math.max(from, to) >= 0 && after - Math.min(from, to) <= most
    const possible = habits[account].filter(fits)
    let chance = roll() * possible.reduce((sum, [often]) => sum + often, 0)
    const [, type, name, from, to, step, remarks] = possible.find(([often]) => (chance -= often) < 0)!
    const amount = from + Math.floor(roll() * (Math.abs(to - from) / step + 1)) * step * Math.sign(to - from)
    // Between seven in the morning and midnight.
    const days = ((index + 0.4) / count) * 365
    const at = midnight - Math.floor(days) * day - Math.floor((days % 1) * 17 * hour) - 1000
    const entry = { no: user.no, account, amount, after, type, name, remarks: remarks[Math.floor(roll() * remarks.length)]!, at }
    after -= amount
    return entry
  })
}

/** A year of frequent transactions for the test user. */
export function seedEntries(): AccountEntry[] {
  const user = seedUsers().find(({ no }) => no === testUser.no)!
  return [
    ...seedAccount(user, 'credit2', 3000, 4000_00),
    ...seedAccount(user, 'credit3', 900, 1000_00),
    ...seedAccount(user, 'credit1', 1100, 9000_00),
  ].sort((a, b) => a.at - b.at).map((entry, index) => ({ id: index + 1, ...entry }))
}

function seedEstimates(): Estimate[] {
  const roll = dice(7)
  const whole = (from: number, to: number) => from + Math.floor(roll() * (to - from + 1))
  const goods = ['手工釉面陶瓷马克杯', '纯棉四件套', '有机燕麦片', '便携保温杯', '亚麻抱枕套', '蓝牙降噪耳机', '云南古树红茶']
  const friends = ['苏禾', '陈屿', '许安然', '我']
  const midnight = today()
  return Array.from({ length: 74 }, (_, index) => {
    const account = index < 46 ? 'credit3' : 'credit1'
    const order_price = whole(19, 399) * 100 + 90
    return {
      id: index + 1, user: testUser.no, account,
      desc: `${friends[whole(0, 3)]}购买${goods[whole(0, 6)]}`,
      order_no: `S2026${String(whole(1_000_000, 9_999_999))}`,
      order_price,
      amount: account === 'credit3' ? Math.round(order_price * 0.08) : Math.floor(order_price / 100) * 100,
      at: midnight - (index % 46) * 5 * hour - whole(0, 3_000_000),
      status: ([1, 1, 1, 2, 1, 3, 1, 2, 1, 4] as const)[index % 10]!,
    }
  })
}
