import type { PageLink } from '@/common/links'

/** `type`: 1 claimed, 2 claimable, 3 not reached yet. */
export interface LuckyBag {
  day: number | string
  type: number | string
}

export interface WeekDay {
  week: number
  /** 1: checked in and credited. */
  type: number | string
  num: number | string
  showNum?: number | boolean
}

export interface MonthDay {
  date: string
  /** The day's points; -1 for none. */
  num: number | string
  type: number | string
}

interface ModelRecord {
  /** 1: the user can still check in today. */
  is_sign: number | string
  calendar: number | string
  bonus: number | string
  sign_days: number | string
}

export interface SignRecord {
  integral: number | string
  integral_icon: string
  integral_name: string
  /** 1 monthly, 2 weekly. */
  sign_model: number | string
  /** 1: a video advert plays before each check-in. */
  ad_excitation: number | string
  /** Only the record of the current model is guaranteed to be present. */
  day_sign?: ModelRecord & { reward_number?: LuckyBag[] }
  week_sign?: ModelRecord & { reward_list?: LuckyBag[]; reward_number?: WeekDay[] }
}

export interface EarningTask {
  info_id: number
  icon: string
  name: string
  integral: number | string
  /** 0 to do, 1 reward claimable, 2 rewarded. */
  complete_status: number | string
  /** "signin_top": progresses automatically and has no page to open. */
  link_id?: string
  now_value: number | string
  /** The goal, or the number of seconds for which a page must be viewed. */
  value: number | string
  task_key?: string
  /** A link, or the template id of a custom page. */
  jump_link: PageLink | string | number
}

export type EarningTasks = Partial<Record<'day' | 'week' | 'month' | 'newbie_task', EarningTask[]>>

/** Normalises the user's check-in state from the monthly or weekly model. */
export function readSigning({ sign_model, day_sign, week_sign }: SignRecord) {
  const byMonth = Number(sign_model) === 1
  const { is_sign, calendar, bonus, sign_days } = (byMonth ? day_sign : week_sign)!
  const rewardList = (byMonth ? day_sign?.reward_number : week_sign?.reward_list) ?? []
  return {
    byMonth,
    period: byMonth ? '月' : '周',
    canSign: Number(is_sign) === 1,
    calendarFlag: Number(calendar) !== 0,
    isBonus: Number(bonus) !== 0,
    signName: Number(bonus) === 1 ? '累计' : '连续',
    signDay: sign_days,
    rewardList,
    /** The number of days that unlocks the next bag. */
    countDay: rewardList.find(({ type }) => Number(type) === 3)?.day ?? '',
  }
}

export type Signing = ReturnType<typeof readSigning>
