import { findRow } from '@/kits/lists/findRow'
import type { PaymentSettings } from '@/kits/payment/paymentRoad'

/** An order of a privilege card. */
export interface PrivilegeOrder {
  order_id: string
  order_status: Amount
  product_id: Amount
  product_image: string
  product_name: string
  specification_name: string
  /** 5 and 6: a top-up of an account, else card codes. */
  product_type: Amount
  account: string
  buy_num: Amount
  total_price: Amount
  real_total_price: Amount
  /** What points took off. */
  coupon_price: Amount
  rebate_price: Amount
  rebate_point: Amount
  /** The text of the card code, once it is there. */
  chongzhiba_order_info?: string
  created_at: string
}

const labels: Record<number, string> = {
  [-1]: '交易关闭', 0: '待付款', 1: '已支付', 2: '充值成功', 3: '充值失败', 5: '充值中', 6: '已退款', 8: '待退款', 9: '退款失败',
}
export function statusLabel({ order_status }: PrivilegeOrder): string {
  const status = Number(order_status)
  return status >= -1 ? labels[status] ?? '' : '提单失败'
}

/** Looks through the user's orders. */
export const findOrder = <Answer>(
  order_status: Amount, wanted: (order: PrivilegeOrder) => boolean, answer: (order?: PrivilegeOrder) => Answer,
) => findRow({ endpoint: 'postPr_list', fields: { order_status }, rows: ({ data }: { data: PrivilegeOrder[] }) => data }, wanted, answer)

export const privilegePayment = {
  endpoint: 'postPr_pay',
  kind: 'privilege',
  isPaid: ({ order_sn }) => findOrder('', ({ order_id }) => order_id === order_sn, order => Number(order?.order_status) > 0),
} satisfies Partial<PaymentSettings>
