/** The person who invited a user. */
export interface Inviter {
  avatar?: string
  nickname?: string
  mobile?: string
  /** The invitation code. */
  code?: string
  wechat?: string
}

/** The number of fans of each kind, with the operator's name for that kind. */
export type FanCounts = Record<`${FanKind}_name`, string> & Record<`${FanKind}_num`, Amount>
type FanKind = 'all' | 'exclusive' | 'ordinary' | 'potential'

export const countsOf = (counts: FanCounts) => (['all', 'exclusive', 'ordinary', 'potential'] as const).map(kind =>
  ({ name: counts[`${kind}_name`], number: counts[`${kind}_num`] }))

/** The fields common to all views of a fan. */
export interface Fan {
  avatar?: string
  nickname: string
  mobile: string
  level_icon?: string
  level_name?: string
  wechat?: string
  invite_code: string
}

export interface FanRow extends Fan {
  uid: Id
  created_at: Timestamp
  fans: { all: Amount; today: Amount; yesterday: Amount }
  profit: { count: Amount; today: Amount; yesterday: Amount }
}

/** The backend numbers them from 1. */
export const periods = ['今日', '昨日', '近7日', '近30日', '本月', '上月'].map(name => ({ name }))
