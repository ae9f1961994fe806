import { shallowReactive } from 'vue'
import { get, post, settled } from '@/api'
import { globalEvents } from '@/common/events'
import { hideLoad, showLoad, showToast, textOf } from '@/common/feedback'
import { lookInto, useWriteLock } from '@/common/writeLock'
import { findRow } from '@/kits/lists/findRow'
import type { TaskOrder, WorkerTaskDetail } from '../unionMine/taskOrders'
import type { TaskOutcome } from './TaskDialog.vue'

/** Claims a task, first come, first served. The event `taskGone` reports one that is no longer available. */
export function useGrabbing() {
  let wanted = ''

  // If the response is lost, the worker's own task list shows whether they got it.
  const lock = useWriteLock(() => lookInto(findRow(
    { endpoint: 'getTa_utOrders', fields: { type: 2, status: -1 }, rows: ({ orders }: { orders: TaskOrder[] }) => orders },
    ({ order_no }) => order_no === wanted, Boolean,
  )), succeed)

  function succeed() {
    grabbing.outcome = 'okqd'
    globalEvents.emit('taskGone', wanted)
  }

  async function fail() {
    grabbing.outcome = 'failqd'
    const order_no = wanted
    const { reply } = await settled(get<WorkerTaskDetail>('getTa_utWorkerDetail', { order_no }, { warning: false }))
    if (reply?.code === 200 && Number(reply.data.order_status) !== 1) globalEvents.emit('taskGone', order_no)
  }

  const grabbing = shallowReactive({
    outcome: undefined as TaskOutcome | undefined,
    async receiptConfirm({ order_no }: Pick<TaskOrder, 'order_no'>) {
      const call = lock.send(() => {
        wanted = order_no
        showLoad()
        return post('getTa_utPlaceOrder', { order_no }, { warning: false })
      }, order_no)
      void call?.ended.then(how => (how === 'failed' ? showToast('网络状态不好~') : hideLoad()))
      void call?.then(reply => {
        showToast(textOf(reply))
        if (reply.code === 200) succeed()
        else if (reply.code === 1) grabbing.outcome = 'bslg'
        else void fail()
      })
    },
  })
  return grabbing
}
