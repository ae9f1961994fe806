/*
 * Runs small paid tasks from listing to reward. A member submits proof for a task, the submission
 * waits at status 0, and `review` settles it and pays. No timer does this: approval happens when
 * the user next reads their submissions through `ownSubmissions`. Tasks and submissions live
 * together in `bountyBooks`, and each submission points to its task object.
 */
import { ownBooks, type Books } from '../../books'
import { newNumber, teamOrders } from '../../kits/orders'
import { move, points, yuan } from '../../money'
import { blame, Done, refuse, type Call, type MemberCall, type Service } from '../../server/call'
import { day, timeText } from '../../times'
import { seedBounties, seedSubmissions, type BountyTask, type ProofKey, type Submission } from './bountySeed'

export const bountyBooks = ownBooks(() => {
  // Both lists must share these objects, because the duplicate check on submitting compares tasks
  // by identity.
  const tasks = seedBounties()
  return {
    tasks,
    submissions: seedSubmissions(tasks),
    /** How long a review takes. */
    pace: day,
  }
})

/** Records a review's result, and pays the reward if the submission passed. */
export function review(books: Books, submission: Submission, passes: boolean, reason = '') {
  // Expects a submission still at status 0, since every passing call pays. The status is set
  // before the money moves, and a rejection ends here with its reason stored.
  Object.assign(submission, { order_status: passes ? 1 : 2, reason, reviewed_at: Date.now() })
  if (!passes) return
  const { user: no, task, extra, extraPoints } = submission
  const user = books.users.find(each => each.no === no)!
  // Reward and bonus are booked as one amount: 600 plus 120 gives 720 cents. Points go to a
  // separate balance, and only if there are some.
  move(books, user, 'credit3', task.commission + extra, { type: 6, name: '悬赏任务佣金' })
  if (extraPoints) move(books, user, 'credit1', extraPoints, { type: 6, name: '悬赏任务奖励' })
}

const taskOf = ({ books, params }: Call) => {
  const id = params.id('id')
  return bountyBooks(books).tasks.find(each => each.id === id) ?? refuse('任务已下架')
}

/**
 * Replaces the amount in cents with yuan text and adds a tenth of it, so 600 cents give 6 yuan and
 * 0.6 yuan.
 */
const taskRow = ({ commission, ...task }: BountyTask) =>
  ({ ...task, commission: yuan(commission), self_commission: yuan(Math.round(commission / 10)) })

const submissionRow = ({ id, order_no, order_status, reason, task, extra, extraPoints, created_at }: Submission) => ({
  id, order_no, order_status, reason, image: task.image, title: task.title, reward: yuan(task.commission),
  rebate_price: yuan(extra), rebate_point: points(extraPoints), created_at: timeText(created_at),
})

/** The user's submissions, after approving those whose review time has passed. */
function ownSubmissions({ books, user }: MemberCall) {
  const { submissions, pace } = bountyBooks(books)
  const own = submissions.filter(each => each.user === user.no)
  // Touches only this user's submissions; those of others stay at 0 until they look themselves.
  // `reviewed_at` is therefore the time of that reading, not the moment the waiting time ended.
  own.forEach(each => !each.order_status && each.created_at + pace <= Date.now() && review(books, each, true))
  return own
}

/** Bounties: small tasks, each paid once its proof has been reviewed. */
export const bounties: Service = {
  guest: {
    getTa_sqTaskGetCat: ({ books }) => [...new Set(bountyBooks(books).tasks.map(({ category }) => category))].map(name => ({ name })),

    getTa_sqTaskGetTasks({ books, params }) {
      const category = params.text('cat')
      return { tasks: params.pageOf(bountyBooks(books).tasks.filter(each => each.category === category), 10, 'page_size').map(taskRow) }
    },

    getTa_sqTaskGetTasksDetail: call => taskRow(taskOf(call)),
    getTa_sqTaskGetOneTask(call) {
      const { tasks } = bountyBooks(call.books)
      // Steps to the next task in the list and wraps from the last to the first. `indexOf` works
      // because `taskOf` returns the object from this same list.
      return { id: tasks[(tasks.indexOf(taskOf(call)) + 1) % tasks.length]!.id }
    },
  },

  member: {
    postTa_sqTaskSubmitTask(call) {
      const { books, params, user } = call
      const task = taskOf(call)
      const { submissions } = bountyBooks(books)
      const keys = ['mobile', 'name', 'text1', 'text2', 'imgea'] as const
      const proof = Object.fromEntries(keys.map(key => {
        // Every key must be sent, even if blank; only the fields in the task's `option` must have
        // content.
        if (!(key in params.raw)) blame(`${key} is missing`)
        const text = params.text(key, { or: '', max: 2000 })
        if (task.option.includes(key) && !text) blame(`a task that asks for ${key} was sent without`)
        return [key, text]
      })) as Record<ProofKey, string>
      // Pictures arrive as one comma-separated string.
      if (proof.imgea.split(',').length > 6) blame('more than six pictures')
      // Only submissions still at status 0 count, so the same proof can be sent again after a
      // decision. Comparing JSON needs a fixed key order: `keys` sets it here, and the seeded
      // proofs use the same one.
      const waits = submissions.some(each => each.user === user.no && each.task === task && !each.order_status &&
        JSON.stringify(each.proof) === JSON.stringify(proof))
      if (waits) blame('the same proof twice', '请勿重复提交')
      // Added at the front to keep the newest first. The id follows from the length, so entries
      // must not be removed: after the 38 seeded ones comes 39.
      submissions.unshift({
        id: submissions.length + 1, order_no: newNumber('SJ', submissions), user: user.no, task, order_status: 0, reason: '', proof,
        extra: 0, extraPoints: 0, created_at: Date.now(),
      })
      return new Done('提交成功，请等待审核')
    },

    getTa_sqTaskGetOrders(call) {
      const status = call.params.choice('status', [0, 1, 2])
      // `ownSubmissions` runs before the filter, so a submission approved by this very request is
      // listed under 1, not 0.
      return { orders: call.params.pageOf(ownSubmissions(call).filter(each => each.order_status === status), 10, 'page_size').map(submissionRow) }
    },

    getTa_sqTaskGetOrdersDetail(call) {
      const id = call.params.id('id')
      // Searches the user's own submissions, so another user's id is refused just like an unknown
      // one.
      const found = ownSubmissions(call).find(each => each.id === id) ?? refuse('记录不存在')
      const { imgea: images, ...proof } = found.proof
      return { ...submissionRow(found), ...proof, images, option: found.task.option }
    },

    getTa_sqTaskGetRebateList(call) {
      // Gives submissions the payment fields that `teamOrders` is fed with. It reads the stored
      // list directly, so this call approves nothing.
      const passed = bountyBooks(call.books).submissions.filter(({ order_status }) => order_status === 1).map(each =>
        ({ ...each, pay_price: each.task.commission, pay_time: each.created_at, received_at: each.reviewed_at }))
      return { list: call.params.pageOf(teamOrders(call, passed), 10, 'page_size').map(({ order: { order_no }, ...row }) => ({ order_no, ...row })) }
    },
  },
}
