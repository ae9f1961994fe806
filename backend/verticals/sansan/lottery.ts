import { ownBooks } from '../../books'
import { testUser } from '../../seed/users'
import type { MemberCall, Service } from '../../server/call'
import { day, hour, timeText } from '../../times'

/** A paid place in a group that draws who gets the goods. */
interface Entry {
  id: number
  user: string
  activity_id: number
  activity_name: string
  end_time: number
  /** 0 not drawn yet, 1 won, 2 lost. */
  check_award: 0 | 1 | 2
}

const names = {
  town: ['双人铜锅涮肉', '头皮护理体验', '亲子陶艺课', '精品洗车三次', '海胆拼盘', '肩颈推拿 60 分钟', '花艺沙龙', '密室夜场票'],
  mall: ['空气炸锅', '羊绒围巾', '露营推车', '蓝牙音箱', '陶瓷餐具十件套', '颈椎按摩仪', '冷萃咖啡液', '护眼台灯'],
}

const seedEntries = (kind: keyof typeof names, count: number) => Array.from({ length: count }, (_, n): Entry => {
  const end_time = Math.floor(Date.now() / hour) * hour + (n - count + 3.5) * 2 * day
  return {
    id: 3100 + n * 13, user: testUser.no, activity_id: 240 + n, activity_name: `${names[kind][n * 5 % 8]}第${1 + Math.floor(n / 8)}期`, end_time,
    check_award: end_time > Date.now() ? 0 : n % 6 === 1 ? 1 : 2,
  }
})

export const lotteryBooks = ownBooks(() => ({ town: seedEntries('town', 38), mall: seedEntries('mall', 33) }))

function entryLog({ books, params, user }: MemberCall, kind: keyof typeof names) {
  params.choice('pay_status', [1])
  const award = params.choice('check_award', [1, 2], { or: undefined })
  const own = lotteryBooks(books)[kind].filter(each => each.user === user.no && (!award || each.check_award === award)).toReversed()
  return { list: params.pageOf(own, 30, 'page_size').map(({ user: _, ...each }) => ({ ...each, end_time: timeText(each.end_time) })) }
}

/** Groups that draw who gets the goods. */
export const lottery: Service = {
  member: {
    getSanGro_activityOrderList: call => entryLog(call, 'town'),
    getSanGro_activityShopOrderLog: call => entryLog(call, 'mall'),
  },
}
