/*
 * Describes cinema ticket orders to the shared `orderKind` kit: their states, list tabs, buttons
 * and payment. `showings.ts` imports only a type from here, so the two modules form no cycle at
 * run time.
 */
import { jumpTo } from '@/common/navigation'
import { orderKind } from '@/kits/orders/orderKind'
import { movieEvents } from '../showings'

/** An order of tickets for one showing, as returned in the list. */
export interface MovieOrder {
  /** The id used in requests. */
  id: Id
  order_no: string
  status: Code
  film_cover: string
  film_name: string
  num: Amount
  cinema_name: string
  hall_name: string
  copy_type: string
  seat_piece_name: string
  rebate_price: Amount
  rebate_point: Amount
  start_time: Timestamp
  created_at: Timestamp
  return_at: Timestamp
  pay_price: Amount
  point_price: Amount
  /** The codes that the cinema scans: "123,456". */
  ticket_info: string | null
}

/**
 * Statuses 4, 6 and 8 are in none of the groups `unpaid`, `paid` and `closed`.
 */
export const movieOrders = orderKind<MovieOrder, '取消订单' | '立即支付' | '取票码'>({
  id: 'id', idAs: 'order_id', status: 'status',
  states: {
    1: { label: '待支付', open: true, buttons: ['取消订单', '立即支付'] },
    2: { label: '出票中', open: true },
    3: { label: '出票成功', buttons: ['取票码'] },
    4: { label: '出票失败' },
    5: { label: '订单关闭' },
    6: { label: '待退款', open: true },
    7: { label: '退款完成' },
    8: { label: '退款失败' },
  },
  unpaid: 1, paid: [2, 3], closed: [5, 7],
  list: {
    endpoint: 'postMo_mvOrderList', tabAs: 'order_status', sizeAs: 'pageSize',
    tabs: { 全部: 0, 未支付: 1, 出票中: 2, 出票成功: 3, 出票失败: 4, 订单关闭: 5, 待退款: 6, 退款完成: 7, 退款失败: 8 },
    // The reply is the array of orders itself, with no object around it.
    rows: (orders: MovieOrder[]) => orders,
  },
  next: ['立即支付', '取票码'],
  actions: {
    取消订单: {
      question: '确定要删除这笔订单吗？删除后无法恢复', confirmText: '删除订单', cancelText: '再想想', endpoint: 'postMo_mvDelOrder', becomes: null,
    },
    立即支付: 'pay',
    // The order travels as an event, not in the address. A page that receives it through
    // `useHandover` goes back if it gets none, for example after a reload.
    取票码: order => jumpTo('/movie/order/icome', 1, () => movieEvents.emit('getTicketInfo', order)),
  },
  payment: {
    endpoint: 'postMo_mvOrderPay', kind: 'movie', page: '/movie/order/order', closesSilently: ['sheet', 'keypad'],
    // Renames the order's fields for the payment: `request` below sends `order_id` with the chosen
    // `pay_type`, and `points` reads `point`.
    order: ({ id, pay_price, point_price }) => ({ order_id: id, amount: pay_price, point: point_price }),
    request: ({ order_id }, pay_type) => ({ order_id, pay_type }),
    points: ({ point }) => point,
  },
})
