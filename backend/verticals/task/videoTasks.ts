/*
 * Lets members bind short-video accounts, take like or follow tasks for them and earn money or
 * points. A task is gained without a status, gets one when it is submitted, and is paid once its
 * verification time has passed. No timer does this: reading the member's own task list settles
 * what is due, for all users. Accounts, tasks and the times of unbinding are shared through the
 * books.
 */
import { ownBooks, type Books } from '../../books'
import { newNumber, teamOrders } from '../../kits/orders'
import { move, points, yuan } from '../../money'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { day, minute, timeText } from '../../times'
import { accountOf, guide, profileOf, seedAccounts, seedVideoTasks, type VideoTask } from './videoSeed'

export const videoBooks = ownBooks(() => {
  const accounts = seedAccounts()
  return {
    /** Oldest first. */
    accounts,
    tasks: seedVideoTasks(accounts),
    /** Accounts that were unbound, and when. */
    unbound: new Map<string, number>(),
    /** The time that verifying a task takes. */
    pace: 2 * minute,
  }
})

/**
 * Keeps the order of binding, so the last entry is the account bound most recently.
 */
const accountsOf = ({ books, user }: MemberCall) => videoBooks(books).accounts.filter(each => each.user === user.no)

const linkOf = ({ params }: MemberCall) => {
  const share_url = params.text('share_url', { max: 2000 })
  return { share_url, profile: profileOf(share_url) ?? refuse('链接无法识别，请复制抖音个人主页链接') }
}

/** The account named by the request. Using another user's account is a client fault. */
function taskAccount(call: MemberCall) {
  const dy_uid = call.params.text('dy_uid')
  // The search covers the accounts of all users, which makes it possible to tell another user's
  // account, a client fault, from one that isn't bound, which the user is told about.
  const account = videoBooks(call.books).accounts.find(each => each.dy_uid === dy_uid)
  if (account && account.user !== call.user.no) blame('a task for the account of another user')
  return account ?? refuse('该抖音号未绑定')
}

/** Pays the submitted tasks whose verification time has passed. */
function settle(books: Books) {
  const { tasks, pace } = videoBooks(books)
  // A task submitted at 12:00 with a pace of two minutes is due from 12:02 on. Pending tasks have
  // a submission time, because both are set together.
  tasks.filter(each => each.status === 1 && each.submitted_at! + pace <= Date.now()).forEach(task => {
    const user = books.users.find(({ no }) => no === task.user)!
    // The status changes before the money moves. As the filter takes pending tasks only, a later
    // call doesn't pay the same task again.
    Object.assign(task, { status: 2, settled_at: Date.now() })
    if (task.self_price) move(books, user, 'credit3', task.self_price, { type: 6, name: '抖音任务佣金' })
    if (task.self_point) move(books, user, 'credit1', task.self_point, { type: 6, name: '抖音任务奖励' })
  })
}

const typeNames = { 1: '点赞', 2: '关注' }
const statusNames = ['提交失败', '提交成功', '任务成功', '任务失败']

/**
 * One entry for each kind of reward that isn't zero, so a task with neither gives an empty list.
 * Until the task is settled, the amount appears as an estimate and the settlement is 0.00.
 */
function rebatesOf({ self_price, self_point, settled_at }: VideoTask) {
  const entry = (credittype: string, amount: string) =>
    ({ status: settled_at ? 2 : 1, credittype, estimated_price: amount, settlement_price: settled_at ? amount : '0.00' })
  return [...self_price ? [entry('credit3', yuan(self_price))] : [], ...self_point ? [entry('credit1', points(self_point))] : []]
}

/** Likes and follows in the short-video app. */
export const videoTasks: Service = {
  guest: {
    getTa_tiConfig: () => guide,
  },

  member: {
    // The most recently bound account counts as the current one; null tells the client that none
    // is bound.
    getTa_tiUserInfo: call => accountsOf(call).at(-1) ?? null,
    getTa_tiUserList: call => ({ list: call.params.pageOf(accountsOf(call).toReversed(), 10, 'page_size') }),
    postTa_tiGainData: call => linkOf(call).profile,

    postTa_tiBind(call) {
      const { accounts, unbound } = videoBooks(call.books)
      const { share_url, profile: { uid } } = linkOf(call)
      if (accounts.some(({ dy_uid }) => dy_uid === uid)) refuse('该抖音号已被绑定')
      // An account that was never unbound counts as unbound at time 0, which is long past and lets
      // it through.
      if ((unbound.get(uid) ?? 0) > Date.now() - day) refuse('该抖音号今天已解绑，请明天再绑定')
      accounts.push(accountOf(call.user.no, share_url))
    },

    postTa_tiUnBind(call) {
      const { accounts, unbound } = videoBooks(call.books)
      const account = taskAccount(call)
      // Changes the shared array in place. The lookup by identity works because taskAccount
      // returns the stored object, not a copy.
      accounts.splice(accounts.indexOf(account), 1)
      unbound.set(account.dy_uid, Date.now())
    },

    postTa_tiGain(call) {
      const { tasks } = videoBooks(call.books)
      const type = call.params.choice('type', [1, 2])
      const { dy_uid } = taskAccount(call)
      // Without status and submission time, the task stays out of the member's list until it is
      // submitted. The number of existing tasks sets the link and the points: with 44 tasks the
      // link ends in 7400044 and the reward includes 5 points, with 45 it has none.
      const task: VideoTask = {
        task_id: newNumber('DY', tasks), user: call.user.no, dy_uid, type, task_url: `snssdk1128://aweme/detail/${7_400_000 + tasks.length}`,
        self_price: type * 12, self_point: tasks.length % 2 ? 0 : 5_00, gained_at: Date.now(),
      }
      tasks.unshift(task)
      return {
        task_id: task.task_id, task_url: task.task_url, landing_url: `https://www.douyin.com/video/${7_400_000 + tasks.length}`,
        commission: { self_price: yuan(task.self_price), self_point: points(task.self_point) },
      }
    },

    postTa_tiSubmit(call) {
      const { dy_uid } = taskAccount(call)
      const [task_id, task_url, type] = [call.params.text('task_id'), call.params.text('task_url'), call.params.choice('type', [1, 2])]
      const task = videoBooks(call.books).tasks.find(each => each.task_id === task_id) ?? refuse('任务不存在')
      if (task.dy_uid !== dy_uid || task.task_url !== task_url || task.type !== type) blame('a task that was mixed up with another one')
      // Status 0 passes this check, but such a task was already too old, so it is refused as
      // expired again below.
      if (task.status) refuse('任务已提交，请勿重复提交')
      const late = task.gained_at + 10 * minute < Date.now()
      // The result is written before the refusal, so a late task is recorded as failed. One gained
      // at 12:00 is still accepted at 12:10 sharp, but not a moment later.
      Object.assign(task, { submitted_at: Date.now(), status: late ? 0 : 1 })
      if (late) refuse('任务已过期，请重新获取')
    },

    getTa_tiList(call) {
      const { books, params, user } = call
      // Must come before the filters, or tasks that are due would still be listed as pending.
      settle(books)
      const status = params.choice('status', [0, 1, 2, 3], { or: undefined })
      // Compares with undefined because 0, a failed submission, is a status that belongs in the
      // list.
      const submitted = videoBooks(books).tasks.filter(each => each.user === user.no && each.status !== undefined)
      const rows = submitted.filter(each => (status ?? each.status) === each.status)
      return {
        list: params.pageOf(rows, 10, 'page_size').map(task => ({
          task_id: task.task_id, dy_uid: task.dy_uid, type_name: typeNames[task.type],
          status: task.status, status_name: statusNames[task.status!],
          self_rebate: rebatesOf(task), created_at: timeText(task.submitted_at),
        })),
      }
    },

    getTa_tiTeamList(call) {
      const { books, params } = call
      const status = params.choice('status', [1, 2, -1], { or: undefined })
      // Here a plain truth test drops both unsubmitted tasks and failed submissions. The fields
      // are renamed to what teamOrders works with.
      const done = videoBooks(books).tasks.filter(each => each.status).map(each => (
        { ...each, pay_price: each.self_price * 10, created_at: each.gained_at, pay_time: each.submitted_at, received_at: each.settled_at }
      ))
      // Tasks not found in the app are reported as -1, the code this list's filter uses. The
      // filter therefore has to run on these rows and not on the tasks.
      const rows = teamOrders(call, done).map(({ order, nickname, settlement_price, ...row }) => ({
        ...row, trade_id: order.task_id, dis_nickname: nickname, status: order.status === 3 ? -1 : row.status,
        estimated_price: settlement_price, settlement_price: row.status === 2 ? settlement_price : '0.00',
      }))
      return { list: params.pageOf(rows.filter(row => (status ?? row.status) === row.status), 10, 'page_size') }
    },

    getTa_tiRebateStatistics({ books, user }) {
      // Pending and accepted tasks both count, so the totals don't change when a task is settled.
      const waiting = videoBooks(books).tasks.filter(each => each.user === user.no && (each.status === 1 || each.status === 2))
      const sum = (field: 'self_price' | 'self_point') => waiting.reduce((total, each) => total + each[field], 0)
      return { price: yuan(sum('self_price')), point: points(sum('self_point')) }
    },
  },
}
