import { jumpTo, withQuery } from '@/common/navigation'
import type { TaskFormItem } from '../unionTask/taskForm'

/** A task that somebody has published, as lists tell of it. */
export interface TaskOrder {
  order_no: string
  order_status: Code
  pay_status: Code
  /** 0: the money hasn't gone back. */
  refund_status: Code
  /** Their own pages, and the hall, have it under the second name. */
  task_type_name?: string
  task_type?: string
  /** Lists have its text. */
  task_content: TaskFormItem[] | string
  /** What the publisher pays, and what the task is worth to who does it. */
  pay_price: Amount
  order_price: Amount
  point_num: Amount
  /** What the worker has asked for besides. */
  add_price: Amount
  created_at: string
}

/** What only its own page tells. */
export interface WorkerTaskDetail extends TaskOrder {
  task_content: TaskFormItem[]
  total_order_price: Amount
  point_price: Amount
  /** The part of the price that the publisher has added of their own. */
  balance_price: Amount
  add_remark: string
  /** Why the publisher has refused the work, and what the platform says to that. */
  fail_reason: string
  sys_fail_reason: string
  jie_time: string
  complete_at: string
}

export const typeName = ({ task_type_name, task_type = '' }: Pick<TaskOrder, 'task_type_name' | 'task_type'>) => task_type_name ?? task_type

/** Its voucher's page: 1 hands it in, 2 shows it, 3 reviews it. */
export const openVoucher = (type: 1 | 2 | 3, userType: 1 | 2) => (order: TaskOrder) =>
  jumpTo(withQuery('/task/unionMine/voucher', { orderNo: order.order_no, type, name: typeName(order), userType }))
