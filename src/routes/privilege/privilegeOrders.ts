import { showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import { orderKind } from '@/kits/orders/orderKind'

const removal = {
  question: '您是要取消或删除此订单吗?', confirmText: '确定', cancelText: '取消', endpoint: 'postPr_Del', becomes: null,
  done: () => showToast('操作成功'),
} as const

/** An order of a privilege card. */
export interface PrivilegeOrder {
  order_id: string
  order_status: Code
  product_id: Id
  product_image: string
  product_name: string
  specification_name: string
  /** 5 and 6: an account top-up, otherwise card codes. */
  product_type: Code
  account: string
  buy_num: Amount
  total_price: Amount
  real_total_price: Amount
  /** The amount deducted with points. */
  coupon_price: Amount
  rebate_price: Amount
  rebate_point: Amount
  /** The card code's text, once it has been issued. */
  chongzhiba_order_info?: string
  created_at: string
}

export const privilege = orderKind<PrivilegeOrder, '取消订单' | '立即支付' | '删除订单' | '再来一单'>({
  id: 'order_id',
  states: {
    [-1]: { label: '交易关闭' },
    0: { label: '待付款', open: true, buttons: ['取消订单', '立即支付'] },
    1: { label: '已支付', open: true },
    2: { label: '充值成功', buttons: ['删除订单', '再来一单'] },
    3: { label: '充值失败' },
    5: { label: '充值中', open: true },
    6: { label: '已退款' },
    8: { label: '待退款' },
    9: { label: '退款失败' },
  },
  unpaid: 0, paid: [1, 2, 5], closed: [-1, 6],
  list: {
    endpoint: 'postPr_list', tabs: { 全部: '', 待付款: 0, 充值中: 5, 已完成: 2, 已退款: 6 },
    rows: ({ data }: { data: PrivilegeOrder[] }) => data,
  },
  next: ['立即支付', '再来一单'],
  actions: {
    取消订单: removal,
    立即支付: 'pay',
    删除订单: removal,
    再来一单: ({ product_id: id }) => jumpTo(withQuery('/privilege/goods/goodsCard', { id })),
  },
  payment: {
    endpoint: 'postPr_pay', kind: 'privilege', page: '/privilege/order/order',
    order: ({ order_id: order_sn, real_total_price: pay_price }) => ({ order_sn, pay_price }),
  },
})

export const statusLabel = (order: PrivilegeOrder) => (Number(order.order_status) >= -1 ? privilege.label(order) : '提单失败')
