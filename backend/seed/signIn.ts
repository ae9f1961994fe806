import { iconPicture } from '../pictures'
import { hour } from '../times'
import { testUser } from './users'

/** The day number in the operator's time zone, counted from 1 January 1970. */
export const dayOf = (time: number) => Math.floor((time + 8 * hour) / 86_400_000)

/** A bonus for signing in on `day` days. Points are in hundredths throughout this file. */
export interface LuckyBag {
  day: number
  points: number
}

type Period = 'day' | 'week' | 'month' | 'newbie_task'

export interface EarningTask {
  info_id: number
  period: Period
  icon: string
  name: string
  points: number
  /** The required count; for a page visit, the required seconds. */
  value: number
  task_key: string
  /** A link, or the template id of a custom page. */
  jump_link: object | string
}

/** A user's progress on a task, in the period that began on `from`. */
export interface TaskProgress {
  no: string
  info_id: number
  from: number
  now: number
  received: boolean
}

const page = (url: string, params?: object) => ({ type: 0, url, params })

function seedTasks(): EarningTask[] {
  const rows: [Period, string, string, number, number, string, object | string][] = [
    ['day', 'shopping', '浏览商品30秒', 10, 30, 'goods_detail_browse', page('/mall/goods_detail', { goods_type: 1, goods_id: 1 })],
    ['day', 'gift', '逛福利社15秒', 10, 15, 'goods_browse', '2'],
    ['day', 'movie', '看视频领奖励', 20, 1, 'video', page('/hetero/incentive/incentive')],
    ['day', 'share', '邀请好友看一看', 15, 1, 'share', page('/pages/mine/share')],
    ['week', 'signIn', '本周签到5天', 50, 5, 'sign', {}],
    ['week', 'orders', '完成一次下单', 60, 1, 'order', page('/pages/order/list', { status: 0 })],
    ['month', 'signIn', '本月签到20天', 200, 20, 'sign', {}],
    ['newbie_task', 'mine', '完善个人资料', 30, 1, 'profile', page('/pages/set/set')],
    ['newbie_task', 'wallet', '设置交易密码', 30, 1, 'password', page('/pages/set/setPwd?type=2')],
  ]
  return rows.map(([period, icon, name, points, value, task_key, jump_link], index) =>
    ({ info_id: index + 1, period, icon: iconPicture(icon), name, points: points * 100, value, task_key, jump_link }))
}

/** Sign-in and task settings, and the users' progress. */
export function seedSignIn() {
  const today = dayOf(Date.now())
  return {
    /** 1 monthly, 2 weekly. */
    sign_model: 2,
    /** 1: a video ad plays before each sign-in. */
    ad_excitation: 0,
    calendar: 1,
    /** 0 no lucky bags, 1 for total days in the period, 2 for consecutive days. */
    bonus: 2,
    /** Points for Monday to Sunday; two numbers give a range. */
    dayPoints: [[5_00], [5_00], [10_00], [5_00], [10_00], [15_00], [20_00, 50_00]],
    bags: {
      month: [{ day: 3, points: 20_00 }, { day: 7, points: 50_00 }, { day: 15, points: 100_00 }, { day: 25, points: 200_00 }] as LuckyBag[],
      week: [{ day: 2, points: 10_00 }, { day: 4, points: 20_00 }, { day: 5, points: 30_00 }, { day: 7, points: 60_00 }] as LuckyBag[],
    },
    signed: [9, 8, 7, 4, 3, 2, 1].map(ago => ({ no: testUser.no, day: today - ago, points: 5_00 })),
    /** Opened bags. `from` is the first day of their period. */
    opened: [] as { no: string; from: number; day: number }[],
    tasks: seedTasks(),
    progress: [
      { no: testUser.no, info_id: 4, from: today, now: 1, received: false },
      { no: testUser.no, info_id: 8, from: 0, now: 1, received: true },
      { no: testUser.no, info_id: 9, from: 0, now: 1, received: false },
    ] as TaskProgress[],
  }
}
