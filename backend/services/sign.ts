/*
 * Keeps the sign-in calendar, the lucky bags and the earning tasks, and pays their rewards into
 * credit1 through move. Days are whole numbers counted from 1 January 1970. Totals and streaks
 * aren't stored but recounted from books.signIn.signed, while opened bags and task progress are
 * stored with the first day of their period, so a new period starts without them. The reward
 * handlers check first, then move the points, then record the grant, and that record makes a
 * second request fail.
 */
import type { Books, User } from '../books'
import { move, points } from '../money'
import { dayOf, type EarningTask } from '../seed/signIn'
import { Done, blame, refuse, type MemberCall, type Service } from '../server/call'

type Who = Pick<MemberCall, 'books' | 'user'>

/** Points for daily sign-in, lucky bags and tasks. Each reward is granted once. */
export const sign: Service = {
  member: {
    // This read also writes: building the task rows creates missing progress entries and updates
    // the progress of sign-in tasks.
    getUs_signIn({ books, user }) {
      const { sign_model, ad_excitation } = books.signIn
      const naming = books.settings.config.integral
      const tasksOf = (period: EarningTask['period']) =>
        books.signIn.tasks.filter(each => each.period === period).map(each => taskRow({ books, user }, each))
      return {
        integral: {
          integral: points(user.credit1), integral_icon: naming.icon, integral_name: naming.name, sign_model, ad_excitation,
          day_sign: { ...signRecord({ books, user }, 'month'), reward_number: bagSteps({ books, user }, 'month') },
          week_sign: {
            ...signRecord({ books, user }, 'week'), reward_list: bagSteps({ books, user }, 'week'), reward_number: weekDays({ books, user }),
          },
        },
        task: { day: tasksOf('day'), week: tasksOf('week'), month: tasksOf('month'), newbie_task: tasksOf('newbie_task') },
      }
    },

    getUs_calendarList({ books, user }) {
      const first = startOf('month')
      // Day 0 of the next month is the last day of this one, so in February 2023 the count is 28.
      // The UTC getters are needed because a day number converts to midnight UTC.
      const count = new Date(Date.UTC(dateOf(first).getUTCFullYear(), dateOf(first).getUTCMonth() + 1, 0)).getUTCDate()
      return Array.from({ length: count }, (_, index) => {
        const signed = signedOn({ books, user }, first + index)
        // -1 marks a day without a sign-in, including the days still to come.
        return { date: dateOf(first + index).toISOString().slice(0, 10), num: signed ? points(signed.points) : -1, type: signed ? 1 : 0 }
      })
    },

    getUs_Sign({ books, user }) {
      const day = dayOf(Date.now())
      if (signedOn({ books, user }, day)) refuse('今日已签到')
      // The index runs from 0 for Monday to 6 for Sunday, so dayPoints needs seven entries. An
      // entry with a single number is a fixed reward, as most then defaults to least.
      const [least, most = least] = books.signIn.dayPoints[day - startOf('week')]!
      // The reward varies by day in steps of 100 and stays within the range. With 100 to 500 there
      // are 5 steps: on day 20001, 140007 % 5 = 2, which gives 100 + 200 = 300. The bounds must
      // differ by a multiple of 100.
      const earned = least! + ((day * 7) % ((most! - least!) / 100 + 1)) * 100
      move(books, user, 'credit1', earned, { type: 0, name: '每日签到' })
      // Keeps the amount as well, because the calendar and the week view show what was earned that
      // day.
      books.signIn.signed.push({ no: user.no, day, points: earned })
      return { sign_integral: points(earned) }
    },

    postUs_signReceiveReward({ books, params, user }) {
      const day = params.id('day')
      const period = books.signIn.sign_model === 1 ? 'month' : 'week'
      // Goes through bagSteps so that a claim follows the same rules as the page that displays the
      // bags. Types 1 and 3 are refused below, which leaves 2, a bag that is ready.
      const step = bagSteps({ books, user }, period).find(each => each.day === day) ?? blame('a lucky bag that there is not')
      if (step.type === 1) refuse('福袋已领取')
      if (step.type === 3) refuse('未达到领取条件')
      // Can't be missing, since step was built from this same array.
      const bag = books.signIn.bags[period].find(each => each.day === day)!
      move(books, user, 'credit1', bag.points, { type: 0, name: '签到福袋' })
      // Storing the start of the period lets the same bag be earned again in the next one.
      books.signIn.opened.push({ no: user.no, from: startOf(period), day })
      return { reward: points(bag.points) }
    },

    postUs_receiveReward({ books, params, user }) {
      const id = params.id('info_id')
      const task = books.signIn.tasks.find(each => each.info_id === id) ?? blame('a task that there is not')
      // This is the stored entry, so setting received on it below is what blocks a second claim.
      const progress = progressOf({ books, user }, task)
      if (progress.received) refuse('奖励已领取')
      if (progress.now < task.value) refuse('任务未完成')
      move(books, user, 'credit1', task.points, { type: 0, name: task.name })
      progress.received = true
      return new Done('领取成功', { reward: points(task.points) })
    },

    /** Reports that the user viewed a page for as long as a task requires. */
    postUs_signBrowsingPage({ books, params, user }) {
      params.choice('type', [1])
      const key = params.choice('type_key', ['goods_browse', 'goods_detail_browse'])
      completeTask({ books, user }, key)
    },
  },
}

/** Completes the first open task with this key. */
export function completeTask(who: Who, key: string): void {
  // If several tasks share the key, one call completes the first that is still open and the next
  // call moves on to the following one. The progress jumps straight to the required value.
  const task = who.books.signIn.tasks.find(each => each.task_key === key && progressOf(who, each).now < each.value)
  if (task) progressOf(who, task).now = task.value
}

/**
 * Gives midnight UTC of a day number, so read the result with UTC methods.
 */
const dateOf = (day: number) => new Date(day * 86_400_000)

/** The first day of the current period. */
function startOf(period: EarningTask['period']): number {
  // For day 20000, a Friday and 4 October 2024, the week starts at 20000 - 20003 % 7 = 19996 and
  // the month at 20000 - 4 + 1 = 19997. Newbie tasks have the fixed start 0, so their progress
  // doesn't reset.
  const today = dayOf(Date.now())
  // 1 January 1970 was a Thursday.
  return { day: today, week: today - ((today + 3) % 7), month: today - dateOf(today).getUTCDate() + 1, newbie_task: 0 }[period]
}

const signedOn = ({ books, user }: Who, day: number) => books.signIn.signed.find(each => each.no === user.no && each.day === day)

/** Counts this period's sign-ins: the total, the current streak and the longest streak. */
function countDays(who: Who, period: 'week' | 'month') {
  const today = dayOf(Date.now())
  const count = { all: 0, row: 0, longest: 0 }
  // The count begins at the start of the period, so a streak isn't carried over from the previous
  // week or month.
  for (let day = startOf(period); day <= today; day++) {
    // An unsigned today doesn't break the streak, because the user can still sign in. Signed on
    // Monday, Tuesday and Thursday, with today an unsigned Friday: all is 3, row is 1 and longest
    // is 2.
    if (signedOn(who, day)) count.longest = Math.max(count.longest, ++count.row)
    else if (day < today) count.row = 0
    count.all += signedOn(who, day) ? 1 : 0
  }
  return count
}

function signRecord(who: Who, period: 'week' | 'month') {
  const { bonus, calendar } = who.books.signIn
  const { all, row } = countDays(who, period)
  // is_sign is 1 while today's sign-in is still open and 0 once it is done. With bonus 1 the total
  // counts, otherwise the current streak.
  return { is_sign: signedOn(who, dayOf(Date.now())) ? 0 : 1, calendar, bonus, sign_days: bonus === 1 ? all : row }
}

/** An earned bag can still be claimed after the streak breaks. */
function bagSteps(who: Who, period: 'week' | 'month') {
  const { bonus, bags, opened } = who.books.signIn
  const { all, longest } = countDays(who, period)
  return bags[period].map(({ day }) => {
    const taken = opened.some(each => each.no === who.user.no && each.from === startOf(period) && each.day === day)
    // 1 is taken, 2 is ready to claim and 3 is not reached. With 3 sign-ins and a longest streak
    // of 2, the bag for day 3 is ready if bonus is 1, and not reached otherwise.
    return { day, type: taken ? 1 : (bonus === 1 ? all : longest) >= day ? 2 : 3 }
  })
}

function weekDays(who: Who) {
  // A signed day shows the points earned, and another day shows its range joined by a comma.
  return who.books.signIn.dayPoints.map((range, index) => {
    const signed = signedOn(who, startOf('week') + index)
    return { week: index + 1, type: signed ? 1 : 0, num: signed ? points(signed.points) : range.map(points).join(','), showNum: 1 }
  })
}

function progressOf({ books, user }: { books: Books; user: User }, { info_id, period }: EarningTask) {
  const from = startOf(period)
  const { progress } = books.signIn
  // The start of the period is part of the key, so an entry from an earlier period isn't found and
  // a fresh one is created.
  const known = progress.find(each => each.no === user.no && each.info_id === info_id && each.from === from)
  if (!known) progress.push({ no: user.no, info_id, from, now: 0, received: false })
  // Callers change the returned object directly. When nothing was known, the last element is the
  // one just pushed.
  return known ?? progress.at(-1)!
}

function taskRow(who: Who, task: EarningTask) {
  const { points: earned, period, value, ...row } = task
  const progress = progressOf(who, task)
  // Sign-in progress is recounted here and stored, where postUs_receiveReward reads it. Periods
  // other than the week use the month's total.
  if (task.task_key === 'sign') progress.now = countDays(who, period === 'week' ? 'week' : 'month').all
  // The displayed progress is capped: with a value of 3 and 5 done it shows 3. The status is 2
  // once received, 1 when claimable and 0 before that.
  return {
    ...row, value, integral: points(earned), now_value: Math.min(progress.now, value), link_id: task.task_key === 'sign' ? 'signin_top' : '',
    complete_status: progress.received ? 2 : progress.now >= value ? 1 : 0,
  }
}
