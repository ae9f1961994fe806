import { iconPicture, logoPicture } from '../../pictures'
import { testUser } from '../../seed/users'

/** An application to become a region's agent. */
export interface Application {
  user: string
  address_code1: string
  address_code2: string
  address_code3: string
  /** 1 a province, 2 a city, 3 a district or county. */
  agent_level: number
  agent_name: string
  agent_mobile: string
  agent_address: string
  /** 0 pending, 1 disabled, 2 rejected. */
  status: 0 | 1 | 2
  refuse_reason: string
}

export interface Agent {
  user: string
  agent_name: string
  /** The agent's regions, largest first. */
  areas: { code: string; agent_level: number; proportion: string }[]
}

/** Amounts in cents, times in milliseconds. */
export interface Settlement {
  id: number
  user: string
  settlement_name: string
  created_at: number
  orders: { order_no: string; created_at: number; bonus: number }[]
}

/** A timestamp for a date in the operator's time zone. Months and days overflow as in `Date.UTC`. */
export const moment = (year: number, month: number, day: number, hour = 0, minute = 0, second = 0) =>
  Date.UTC(year, month - 1, day, hour - 8, minute, second)

const now = () => {
  const date = new Date(Date.now() + 8 * 3_600_000)
  return { year: date.getUTCFullYear(), month: date.getUTCMonth() + 1, day: date.getUTCDate() }
}
const monthName = (time: number) => new Date(time + 8 * 3_600_000).toISOString().slice(0, 7).replace(/-0?/, '年') + '月'

export const seedAgents = (): Agent[] => [{
  user: testUser.no,
  agent_name: '林小满',
  areas: [
    { code: '3301', agent_level: 2, proportion: '1.5' },
    { code: '330106', agent_level: 3, proportion: '3' },
    { code: '330522', agent_level: 3, proportion: '' },
  ],
}]

/** Twice a month, for fourteen months. */
export function seedSettlements(): Settlement[] {
  const { year, month } = now()
  return Array.from({ length: 28 }, (_, index) => {
    const [back, second] = [1 + Math.floor(index / 2), index % 2 === 0]
    const from = moment(year, month - back, second ? 16 : 1)
    const created_at = second ? moment(year, month - back + 1, 1) - 1000 : moment(year, month - back, 16, 10)
    return {
      id: 900 - index,
      user: testUser.no,
      settlement_name: `${monthName(from)}${second ? '下半月' : '上半月'}分红`,
      created_at,
      orders: Array.from({ length: 2 + (index * 5) % 8 }, (_, at) => ({
        order_no: `SC${from + at * 91_700_000}${index + 10}`,
        created_at: from + at * 91_700_000 + 37_000_000,
        bonus: 1_240 + ((index * 977 + at * 463) % 5_300),
      })).toReversed(),
    }
  })
}

/** One week's share of the platform's earnings. */
export interface Dividend {
  id: number
  user: string
  money: number
  people_num: number
  ratio: string
  start_time: number
  end_time: number
}

export const seedShareholders = () => [{ user: testUser.no, level_name: '联创股东', level_icon: iconPicture('vip') }]

export function seedDividends(): Dividend[] {
  const { year, month, day } = now()
  return Array.from({ length: 24 }, (_, index) => ({
    id: 300 - index,
    user: testUser.no,
    money: 1_860_000 + (index * 73_391) % 940_000,
    people_num: 42 - Math.floor(index / 3),
    ratio: ['0.85', '0.8', '0.75'][Math.floor(index / 8)]!,
    start_time: moment(year, month, day - 7 * (index + 1)),
    end_time: moment(year, month, day - 7 * index) - 1000,
  }))
}

/** The platforms that pay commission. */
export const seedPlatforms = () =>
  (['自营商城', '本地生活', '淘宝', '京东', '拼多多', '唯品会', '供应链', '电影票', '话费充值', '快递寄件', '生活特权'] as const).map((title, index) =>
    ({ name: ['mall', 'o2o', 'taobao', 'jd', 'pdd', 'vip', 'supply', 'movie', 'mobile', 'express', 'privilege'][index]!, title, logo: logoPicture(title) }))
