import { jumpTo, withQuery } from '@/common/navigation'
import type { Delivery } from '@/kits/orders/DeliveryAddress.vue'
import { orderKind } from '@/kits/orders/orderKind'

export interface Specification { name: string; value: string }

/** A supply-chain order, as returned in lists. It holds one kind of goods. */
export interface SupplyOrder {
  order_no: string
  /** 1 unpaid, 2 awaiting shipment, 3 shipped, 4 received, 5 in after-sales, 6 closed. */
  order_status: Code
  goods_id: Id
  main_img: string
  goods_name: string
  spec_info?: Specification[]
  goods_num: Amount
  pay_price: Amount
  /** The additional cost in points. */
  point_num: Amount
  freight: Amount
}

/** The extra fields of the order's detail page. */
export interface SupplyOrderDetail extends SupplyOrder, Delivery {
  goods_price: Amount
  created_at: string
  pay_type: Code
  pay_time: string
  rebate_price: Amount
  rebate_point: Amount
  total_order_price: Amount
  /** The amount deducted with points. */
  point_price: Amount
}

export const supply = orderKind<SupplyOrder, '取消订单' | '立即付款' | '查看物流' | '确认收货' | '再来一单', SupplyOrderDetail>({
  id: 'order_no',
  states: {
    1: { label: '待支付', picture: 'daifukuan', open: true, buttons: ['取消订单', '立即付款'] },
    2: { label: '待发货', picture: 'daishouhuo', open: true },
    3: { label: '已发货', picture: 'fahuotixing', open: true, buttons: ['查看物流', '确认收货'] },
    4: { label: '已完成', title: '己完成', picture: 'jiaoyichenggong', buttons: ['再来一单'] },
    5: { label: '退换货中', picture: 'tuihuanhuo' },
    6: { label: '已关闭', picture: 'cacel', buttons: ['再来一单'] },
  },
  unpaid: 1, paid: [2, 3, 4, 5], closed: [6],
  list: {
    endpoint: 'postSu_orderList', tabAs: 'status', sizeAs: 'pageSize',
    tabs: { 全部: 0, 待付款: 1, 待发货: 2, 已发货: 3, '已完成 ': 4, 退换货中: 5, 已关闭: 6 },
    rows: ({ orders }: { orders: SupplyOrder[] }) => orders,
  },
  detail: { endpoint: 'postSu_orderDetail' },
  next: ['立即付款', '确认收货'],
  actions: {
    取消订单: {
      question: '确定要取消这笔订单吗?', confirmText: '确定', cancelText: '再想想', endpoint: 'postSu_cencelOrder', becomes: null,
    },
    立即付款: 'pay',
    查看物流: ({ order_no }) => jumpTo(withQuery('/supply/order/logistics', { order_no })),
    确认收货: {
      question: '您确认您已经收到商品了吗?', confirmText: '确认收货', cancelText: '取消', endpoint: 'postSu_confirmOrder',
      becomes: { order_status: 4 },
    },
    再来一单: order => openGoods(order),
  },
  payment: {
    endpoint: 'postSu_handlePay', kind: 'supply', page: '/supply/order/list',
    order: ({ order_no, pay_price }) => ({ order_no, pay_price }),
  },
})

export const specText = (specifications: Specification[] | undefined, between: string) =>
  specifications?.filter(({ value }) => value).map(({ name, value }) => [name, value].filter(Boolean).join(':')).join(between) ?? ''

export const openGoods = ({ goods_id }: SupplyOrder) => jumpTo(withQuery('/supply/goods/goodsDetail', { goodsId: goods_id }))
