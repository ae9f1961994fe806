import { post, type CallEnd } from '@/api'
import { globalEvents } from '@/common/events'
import { showLoad, showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'
import type { OrderedLine } from '@/kits/orders/OrderLineRow.vue'
import { dialog } from '@/stack/feedback'

type Code = number | string

/** What was asked back, and how far it has got. */
export interface ProtectRecord {
  protection_number: string
  protect_status: Code
  /** 2 the money only, 3 the goods go back first. */
  protect_type: Code
  order_no: string
  order_type: Code
  /** 2: it covers the whole order, which wasn't shipped yet. */
  order_status: Code
  goods_list: (OrderedLine & { id: Code })[]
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

export const typeName = (protect_type: Code) => (Number(protect_type) === 2 ? '仅退款' : '退货退款')

export const detailsPage = (protection_number: string) => withQuery('/hetero/refund/details', { protection_number })

export const sendBack = ({ protection_number, order_no }: ProtectRecord) =>
  jumpTo(withQuery('/hetero/refund/circle', { protection_number, order_no }))

export function applyAgain({ order_no, order_status, order_type, goods_list }: ProtectRecord) {
  const line = Number(order_status) === 2 ? {} : { order_type, id: goods_list[0]?.id }
  jumpTo(withQuery('/hetero/refund/applyfor', { order_no, ...line }))
}

/** Withdrawing and deleting, each after a question. `look` reads a record again when a request has had no answer. */
export function useRecordActions(look: (record: ProtectRecord) => { ended: Promise<CallEnd> }, gone: (record: ProtectRecord) => void) {
  let target: ProtectRecord
  const lock = useWriteLock(() => look(target))

  const asks = (endpoint: 'postSh_protectCancel' | 'postSh_protectDelete', text: string, confirmText: string) =>
    async (record: ProtectRecord) => {
      if (lock.locked || !await dialog({ title: '', text, confirmText, cancelText: '再想想' })) return
      if (target !== record) lock.unclear = false
      target = record
      const { protection_number, order_no } = record
      const call = lock.send(() => post(endpoint, { protection_number }))
      if (call) showLoad()
      void call?.then(({ code, msg }) => {
        showToast(msg)
        if (code !== 200) return
        gone(record)
        globalEvents.emit('orderChanged', order_no)
      })
    }

  return {
    withdraw: asks('postSh_protectCancel', '确定要撤回本次退款申请吗?', '撤销退款'),
    remove: asks('postSh_protectDelete', '确定要删除这这条退款记录吗？删除后无法恢复', '删除订单'),
  }
}
