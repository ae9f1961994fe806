import { computed, ref, shallowRef } from 'vue'
import { get, settled } from '@/api'
import { ask, failureOf, handCopy, showLoad, showToast, textOf } from '@/common/feedback'
import { userInfo } from '@/common/session'
import { useWriteLock } from '@/common/writeLock'
import { useCountdown } from '@/components/countdown'
import { apps } from '@/phone/apps'
import { storage } from '@/phone/storage'
import { usePage } from '@/stack/page'
import { isSameAccount, type DouyinAccount } from './accounts'

export const taskTypes = [{ value: 1, text: '点赞' }, { value: 2, text: '关注' }] as const
type TaskType = typeof taskTypes[number]['value']

interface GainedTask {
  task_id: string | number
  /** A deep link to the content to like or follow. */
  task_url: string
  /** The same link for a browser. */
  landing_url: string
  commission?: { self_price: Amount; self_point: Amount } | null
}

/** A task as stored on the phone. */
interface KeptTask {
  taskId: string | number
  deepLink: string
  downUrl: string
  commission: GainedTask['commission']
  type: TaskType
  time: number
  /** The account for which it was claimed. */
  dyUid: Id
}

const key = 'tiktokTask'
const lasts = 300_000

function keptTask(account: DouyinAccount): KeptTask | undefined {
  const task = storage.get<KeptTask>(key)
  return task && Date.now() - task.time < lasts && isSameAccount(task.dyUid, account.dy_uid) ? task : undefined
}

/** A refusal may be the response to a request that the phone resent, so check the list. It holds the tasks of all bound accounts. */
async function isSubmitted(taskId: string | number, account: Id): Promise<boolean> {
  const { reply } = await settled(get<{ list: { task_id: string | number; dy_uid: Id; status: Code }[] }>(
    'getTa_tiList', { page: 1, page_size: 10, status: '' }, { warning: false },
  ))
  return reply?.code === 200 && reply.data.list.some(({ task_id, dy_uid, status }) =>
    String(task_id) === String(taskId) && isSameAccount(dy_uid, account) && Number(status) > 0)
}

/** One like or follow task at a time: claimed, done in the app, then submitted. */
export function useDouyinTask(account: () => DouyinAccount | undefined) {
  const page = usePage()
  const type = ref<TaskType>()
  const task = shallowRef<KeptTask>()
  const gained = ref(false)
  const submitted = ref(false)
  const submitting = ref(false)
  const gaining = useWriteLock()
  const rest = useCountdown()

  function choose(chosen?: TaskType) {
    type.value = chosen
    task.value = undefined
    rest.start(0)
  }

  async function gain() {
    if (!type.value) return showToast('请选择任务类型')
    if (rest.left.value) return
    const asked = { type: type.value, dy_uid: account()!.dy_uid }
    const reply = await gaining.send(() => {
      showLoad()
      return get<GainedTask>('postTa_tiGain', asked)
    })
    if (reply?.code !== 200) return
    const { task_id: taskId, task_url: deepLink, landing_url: downUrl, commission } = reply.data
    task.value = { taskId, deepLink, downUrl, commission, type: asked.type, time: Date.now(), dyUid: asked.dy_uid }
    storage.set(key, task.value)
    submitted.value = false
    gained.value = true
    rest.start(5)
  }

  async function open() {
    const { deepLink, downUrl } = task.value!
    if (await apps.open(deepLink, 'com.ss.android.ugc.aweme')) return
    showToast('跳转失败')
    if (!downUrl) return
    const copies = await ask(`网址\n${downUrl}`, { page, title: '抖音打开失败，请复制网址到浏览器打开~', confirmText: '复制网址', cancelText: '关闭' })
    if (copies) handCopy(downUrl)
  }

  /** The request is sent shortly after the tap, even if the user has left the page by then. */
  function submit() {
    const { taskId: task_id, deepLink: task_url, type: kind, dyUid: dy_uid } = task.value!
    const user = userInfo()?.no
    submitting.value = true
    setTimeout(async () => {
      if (userInfo()?.no !== user) return
      if (page.shown) showLoad()
      const { reply, how } = await settled(get('postTa_tiSubmit', { type: kind, task_id, task_url, dy_uid }, { warning: false }))
      const taken = reply?.code === 200 || await isSubmitted(task_id, dy_uid)
      submitting.value = false
      if (taken && task.value?.taskId === task_id) submitted.value = true
      if (reply) showToast(textOf(reply, '订单已提交'))
      else showToast(taken ? '订单已提交' : failureOf({ how }))
    }, 1500)
  }

  return {
    type,
    task,
    /** A task has just been claimed. */
    gained,
    submitted,
    submitting,
    gaining,
    /** Seconds until the next task can be claimed. */
    wait: computed(() => rest.left.value),
    choose,
    gain,
    open,
    submit,
    /** Restores this account's recent task. */
    restore(now: DouyinAccount) {
      task.value = keptTask(now)
      type.value = task.value?.type
      submitted.value = false
    },
    drop() {
      choose()
      storage.remove(key)
    },
  }
}
