import { jumpTo, withQuery } from '@/common/navigation'
import { orderKind } from '@/kits/orders/orderKind'

/** An order of one package, as returned in lists. */
export interface PackageOrder {
  id: Id
  order_no: string
  created_at: string
  /** 0 unpaid, 1 points being released, 2 released, 3 cancelled. */
  order_status: Code
  goods_image: string
  goods_name: string
  goods_price: Amount
  goods_num: Amount
  /** The amount taken from the balance, and the rest to pay. */
  balance_price: Amount
  pay_price: Amount
  /** The contribution that the order earns. */
  contribution: Amount
}

export interface PackageOrderDetail extends PackageOrder {
  order_price: Amount
  has_release: Amount
}

export const packages = orderKind<PackageOrder, '取消订单' | '立即支付' | '查看详情', PackageOrderDetail>({
  id: 'id',
  idAs: 'order_id',
  states: {
    0: { label: '待支付', picture: 'daifukuan', open: true, hint: '支付后积分开始释放', buttons: ['取消订单', '立即支付'] },
    1: { label: '释放中', picture: 'jinxing', open: true, hint: '总积分正逐步释放到动力液和商城积分' },
    2: { label: '释放完成', picture: 'jiaoyichenggong', hint: '总积分已全部释放' },
    3: { label: '已取消', picture: 'cacel' },
  },
  unpaid: 0, paid: [1, 2], closed: [3],
  list: {
    endpoint: 'getSanGr_levelOrders', method: 'get', tabs: { 全部: '', 待支付: 0, 释放中: 1, 释放完成: 2 },
    rows: ({ orders }: { orders: PackageOrder[] }) => orders,
  },
  detail: { endpoint: 'getSanGr_levelDetail', method: 'get' },
  next: ['立即支付'],
  actions: {
    取消订单: {
      question: '确定要取消这笔订单吗?', confirmText: '确定', cancelText: '再想想', endpoint: 'postSanGr_cancelOrders', becomes: 'reload',
    },
    立即支付: 'pay',
    查看详情: order => openPackage(order),
  },
  payment: {
    endpoint: 'getSanGr_pay', kind: 'jadeSprout', page: '/sansan/green/list',
    texts: { paid: type => (type === 3 || type === 4 ? '购买成功' : '支付成功') },
    order: ({ order_no, pay_price: amount }) => ({ order_no, amount }),
  },
})

export const openPackage = ({ id }: PackageOrder) => jumpTo(withQuery('/sansan/green/details', { id }))
