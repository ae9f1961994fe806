import { jumpTo, withQuery } from '@/common/navigation'
import { known } from '@/common/utils'
import { orderKind } from '@/kits/orders/orderKind'

/** An order of a single item. */
interface ZoneOrder {
  order_no: string
  order_status: Code
  main_img: string
  title: string
  goods_price: string
}

export interface PackageOrder extends ZoneOrder {
  /** The value of the passes that it grants. */
  green_pass_price: Amount
}

interface PackageOrderDetail extends PackageOrder {
  created_at: string
  pay_time?: string
}

export interface Consignment extends ZoneOrder {
  /** The commission, which becomes final once the goods are sold. */
  account_price: string
  /** 2: paid with passes as well as money. */
  type: Code
  green_pass: Amount
}

/** A package is named after the passes that it grants; its own title stands below. */
export function packageTitles({ green_pass_price, title }: { green_pass_price?: Amount; title: string }) {
  const name = known`绿色通行证套餐获得${green_pass_price}元通行证`
  return name ? { title: name, subtitle: title } : { title }
}

/** A package as a line of ordered goods. */
export function orderedPackage(order: PackageOrder) {
  const { title, subtitle } = packageTitles(order)
  return [{ picture: order.main_img, title, options: subtitle, number: 1 }]
}

const cancelling = { question: '确定要取消这笔订单吗？', confirmText: '取消订单', cancelText: '再想想' }
const tabs = (paid: string) => ({ 全部: '', 待付款: 1, [paid]: 2, 已完成: 3, 已取消: 4 })
const payOrderOf = ({ order_no, goods_price: amount }: ZoneOrder) => ({ order_no, amount })

export const packages = orderKind<PackageOrder, '取消订单' | '付款', PackageOrderDetail>({
  id: 'order_no',
  states: {
    1: { label: '待付款', picture: 'daifukuan', open: true, buttons: ['取消订单', '付款'] },
    2: { label: '释放中', picture: 'daishouhuo', open: true },
    3: { label: '已完成', picture: 'jiaoyichenggong' },
    4: { label: '已取消', title: '己取消', picture: 'cacel' },
  },
  unpaid: 1, paid: [2, 3], closed: [4],
  list: {
    endpoint: 'getSanGro_packageOrderList', method: 'get', tabs: tabs('释放中'), fields: { order_no: '' },
    rows: ({ list }: { list: PackageOrder[] }) => list,
  },
  detail: { endpoint: 'getSanGro_packageOrderInfo' },
  next: ['付款'],
  actions: {
    取消订单: { ...cancelling, endpoint: 'postSanGro_packageCancelOrder', becomes: { order_status: 4 } },
    付款: 'pay',
  },
  payment: {
    endpoint: 'postSanGro_packagePay', kind: 'flotation', page: '/sansan/groupOrder/package', yuepay: false, order: payOrderOf,
  },
})

export const openPackage = ({ order_no }: PackageOrder) => jumpTo(withQuery('/sansan/groupOrder/detail', { orderNo: order_no }))

export const consignments = orderKind<Consignment, '取消订单' | '付款'>({
  id: 'order_no',
  states: {
    1: { label: '待付款', open: true, buttons: ['取消订单', '付款'] },
    2: { label: '待结算', open: true },
    3: { label: '已完成' },
    4: { label: '已取消' },
  },
  unpaid: 1, paid: [2, 3], closed: [4],
  list: {
    endpoint: 'getSanGro_sellOrderList', method: 'get', tabs: tabs('待结算'), fields: { order_no: '' },
    rows: ({ list }: { list: Consignment[] }) => list,
  },
  next: ['付款'],
  actions: {
    取消订单: { ...cancelling, endpoint: 'postSanGro_sellOrderList', becomes: null },
    付款: 'pay',
  },
  payment: {
    endpoint: 'postSanGro_sellPay', kind: 'flotation', service: 'consignment', page: '/sansan/groupOrder/selling', payType: 3,
    order: payOrderOf,
  },
})
