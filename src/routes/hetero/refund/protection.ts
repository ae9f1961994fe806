import { globalEvents } from '@/common/events'
import { jumpTo, withQuery } from '@/common/navigation'
import { pointsName } from '@/common/settings'
import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'
import { useOrderSteps, type ShownOrders } from '@/kits/orders/orderSteps'
import type { OrderLine } from '@/shared/mall/orders'

/** A refund request and its status. */
export interface ProtectRecord {
  protection_number: string
  protect_status: Code
  /** 2 refund only, 3 return the goods first. */
  protect_type: Code
  order_no: string
  order_type: Code
  /** 2: the order hadn't shipped, so the refund covers all of it. */
  order_status: Code
  goods_list: Pick<OrderLine, 'id' | 'main_img' | 'title' | 'spec_param' | 'price' | 'pay_points'>[]
  refund_amount: string
  refund_points: Code
  refund_count: Code
  refund_reason: string
  reject_reason?: string
  merchant_logo?: string
  merchant_name?: string
  merchant_mobile?: string
  return_address?: { contacts_man: string; contacts_mobile: string; contacts_address_hz: string; contacts_address_info: string }
  pay_type?: Code
  created_at: string
  updated_at: string
}

export type RefundTerms = Pick<ProtectRecord, 'protect_type' | 'refund_reason' | 'refund_amount' | 'refund_points' | 'refund_count'>

export const typeName = (protect_type: Code) => (Number(protect_type) === 2 ? '仅退款' : '退货退款')

/** The terms of the refund request, as rows. */
export const refundFacts = ({ protect_type, refund_reason, refund_amount, refund_points, refund_count }: RefundTerms): Fact[] => [
  ['退款类型:', typeName(protect_type)],
  ['退款原因:', refund_reason],
  ['退款金额:', known`￥${refund_amount}` + (Number(refund_points) > 0 ? `+${refund_points}${pointsName()}` : '')],
  ['退款数量:', refund_count],
]

export const sendBack = ({ protection_number, order_no }: ProtectRecord) =>
  jumpTo(withQuery('/hetero/refund/circle', { protection_number, order_no }))

export function applyAgain({ order_no, order_status, order_type, goods_list }: ProtectRecord) {
  const line = Number(order_status) === 2 ? {} : { order_type, id: goods_list[0]?.id }
  jumpTo(withQuery('/hetero/refund/applyfor', { order_no, ...line }))
}

/** The withdraw and delete actions, each with a confirmation dialog. */
export function useRecordActions(records: ShownOrders<ProtectRecord>) {
  const { take, look } = useOrderSteps(records, {
    name: ({ protection_number }) => ({ protection_number }),
    read: ({ protection_number }) => ({ endpoint: 'postSh_appDetail', fields: { protection_number }, answer: (record: ProtectRecord) => record }),
  })

  const asks = (endpoint: 'postSh_protectCancel' | 'postSh_protectDelete', question: string, confirmText: string) =>
    (record: ProtectRecord) => take(record, {
      endpoint, question, confirmText, cancelText: '再想想', becomes: null,
      done: () => globalEvents.emit('orderChanged', record.order_no),
    })

  return {
    look,
    withdraw: asks('postSh_protectCancel', '确定要撤回本次退款申请吗?', '撤销退款'),
    remove: asks('postSh_protectDelete', '确定要删除这这条退款记录吗？删除后无法恢复', '删除订单'),
  }
}
