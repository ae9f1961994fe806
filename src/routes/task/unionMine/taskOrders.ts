import { jumpTo, withQuery } from '@/common/navigation'
import { decimal, known } from '@/common/utils'

/** A published task, as returned in lists. */
export interface TaskOrder {
  order_no: string
  order_status: Code
  pay_status: Code
  /** 0: not refunded. */
  refund_status: Code
  /** The detail endpoints and the task hall use the second name. */
  task_type_name?: string
  task_type?: string
  /** The publisher's form values: read them with `itemsOf`. */
  task_content: unknown
  /** The amount that the publisher pays, and the task's value to the worker. */
  pay_price: Amount
  order_price: Amount
  point_num: Amount
  /** The surcharge that the worker has requested. */
  add_price: Amount
  created_at: string
}

/** The extra fields of the task's detail page. */
export interface WorkerTaskDetail extends TaskOrder {
  total_order_price: Amount
  point_price: Amount
  /** The part of the price that the publisher added as a bounty. */
  balance_price: Amount
  add_remark: string
  /** The publisher's reason for rejecting the work, and the platform's verdict on it. */
  fail_reason: string
  sys_fail_reason: string
  jie_time: string
  complete_at: string
}

export const typeName = ({ task_type_name, task_type = '' }: Pick<TaskOrder, 'task_type_name' | 'task_type'>) => task_type_name ?? task_type

/** What the worker gets without the bounty. */
export const commissionOf = ({ order_price, balance_price }: Pick<WorkerTaskDetail, 'order_price' | 'balance_price'>) =>
  known`${order_price}` && `￥${decimal.money(decimal.subtract(order_price, balance_price || 0))}`

/** Opens the task's proof page: 1 to submit, 2 to view, 3 to review. */
export const openVoucher = (type: 1 | 2 | 3, userType: 1 | 2) => (order: TaskOrder) =>
  jumpTo(withQuery('/task/unionMine/voucher', { orderNo: order.order_no, type, name: typeName(order), userType }))
