/*
 * Lets a member sign in and collect task rewards. The handlers share one progress record per user,
 * taken from progressOf. Signing in sets the flag of the sign-in task to 0, and claiming accepts
 * only 0, turns it into 2 and adds the reward to `left`.
 */
import { iconPicture } from '../../pictures'
import { refuse, type Service } from '../../server/call'
import { progressOf } from './books'

const signing = 3
const tasks = [
  { id: 1, image: iconPicture('invite'), description: '邀请好友加入', reward: 5, code: 'share' },
  { id: 2, image: iconPicture('live'), description: '观看一段视频', reward: 2, code: 'video' },
  { id: signing, image: iconPicture('signIn'), description: '每日签到', reward: 1, code: 'finish-sign' },
  { id: 4, image: iconPicture('message'), description: '在圈子发布一条动态', reward: 2, code: 'publish' },
]

export const earning: Service = {
  member: {
    postMa_SignDetail({ books, user }) {
      const { left, signed } = progressOf(books, user.uid)
      return { red_surplus_num: left, sign_flag: Number(signed) }
    },

    postMa_TaskList: ({ books, user }) => tasks.map(task => ({ ...task, task_flag: progressOf(books, user.uid).tasks[task.id] ?? 1 })),

    postMa_SignSave({ books, user }) {
      const progress = progressOf(books, user.uid)
      if (progress.signed) refuse('今天已经签到过了')
      // The spread keeps the flags of the other tasks.
      Object.assign(progress, { signed: true, tasks: { ...progress.tasks, [signing]: 0 } })
    },

    postMa_TaskReceive({ books, params, user }) {
      const progress = progressOf(books, user.uid)
      const task = tasks.find(({ id }) => id === params.id('task_id')) ?? refuse('任务不存在')
      // Flags 1 and 2 and a missing flag all stop here. Setting 2 below is what keeps the same
      // reward from being claimed twice.
      if (progress.tasks[task.id] !== 0) refuse('奖励已领取')
      progress.tasks[task.id] = 2
      progress.left += task.reward
    },
  },
}
