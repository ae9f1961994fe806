import { jumpTo, withQuery } from '@/common/navigation'
import type { UserAddress } from '@/kits/address/checkoutAddress'
import type { Delivery } from '@/kits/orders/DeliveryAddress.vue'
import { useOrderSteps, type ShownOrders } from '@/kits/orders/orderSteps'
import type { OrderStage } from '@/kits/orders/StatusHead.vue'
import type { PaymentSettings, PayOrder, Question } from '@/kits/payment/paymentRoad'

export interface Specification { name: string; value: string }

/** An order of the supply-chain shop, of one kind of goods, as its lists tell it. */
export interface SupplyOrder {
  order_no: string
  /** 1 to pay, 2 to ship, 3 shipped, 4 received, 5 in after-sales, 6 closed. */
  order_status: Amount
  goods_id: Amount
  main_img: string
  goods_name: string
  spec_info?: Specification[]
  goods_num: Amount
  pay_price: Amount
  /** What it costs in points besides. */
  point_num: Amount
  freight: Amount
}

/** What only its own page shows. */
export interface SupplyOrderDetail extends SupplyOrder, Delivery {
  goods_price: Amount
  created_at: string
  pay_type: Amount
  pay_time: string
  rebate_price: Amount
  rebate_point: Amount
  total_order_price: Amount
  /** The money that points took off. */
  point_price: Amount
}

const statusLabels = ['', '待支付', '待发货', '已发货', '已完成', '退换货中', '已关闭']
export const statusLabel = ({ order_status }: SupplyOrder) => statusLabels[Number(order_status)] ?? ''

const stages: Record<number, OrderStage> = {
  1: { text: '待支付', picture: 'daifukuan' },
  2: { text: '待发货', picture: 'daishouhuo' },
  3: { text: '已发货', picture: 'fahuotixing' },
  4: { text: '己完成', picture: 'jiaoyichenggong' },
  5: { text: '退换货中', picture: 'tuihuanhuo' },
  6: { text: '已关闭', picture: 'cacel' },
}
export const stageOf = (order?: SupplyOrder): OrderStage | undefined => stages[Number(order?.order_status)]

export type SupplyAction = '取消订单' | '立即付款' | '查看物流' | '确认收货' | '再来一单'
const actions: Record<number, SupplyAction[]> = {
  1: ['取消订单', '立即付款'], 3: ['查看物流', '确认收货'], 4: ['再来一单'], 6: ['再来一单'],
}
export const actionsOf = ({ order_status }: SupplyOrder): SupplyAction[] => actions[Number(order_status)] ?? []
export const likelyActions: readonly SupplyAction[] = ['立即付款', '确认收货']

export const specText = (specifications: Specification[] | undefined, between: string) =>
  specifications?.map(({ name, value }) => `${name}:${value}`).join(between) ?? ''

const askOrder = <Answer>(order_no: Amount | undefined, answer: (order: SupplyOrderDetail) => Answer): Question<Answer> =>
  ({ endpoint: 'postSu_orderDetail', fields: { order_no }, answer })

export const supplyPayment = {
  endpoint: 'postSu_handlePay',
  kind: 'supply',
  isPaid: ({ order_no }) => askOrder(order_no, ({ order_status }) => ![1, 6].includes(Number(order_status))),
} satisfies Partial<PaymentSettings>

/** What sets an order apart: one like it is as good, wherever a reply was lost. */
interface Wanted extends Pick<SupplyOrder, 'goods_name' | 'spec_info' | 'goods_num' | 'pay_price' | 'point_num'> {
  address: Pick<UserAddress, 'mobile' | 'address'>
}

/** Finds an order whose reply was lost. Lists don't tell where their orders go, so the newest that is like it is looked at. */
export function findSupplyOrder({ address, ...wanted }: Wanted): Question<PayOrder | undefined> {
  const textOf = ({ goods_name, spec_info, goods_num, pay_price, point_num }: Omit<Wanted, 'address'>) =>
    [goods_name, specText(spec_info, ';'), Number(goods_num), Number(pay_price), Number(point_num)].join()
  return {
    endpoint: 'postSu_orderList',
    fields: { page: 1, pageSize: 10, status: 1 },
    answer: () => undefined,
    next({ orders }: { orders: SupplyOrder[] }) {
      const found = orders.find(order => textOf(order) === textOf(wanted))
      return found && askOrder(found.order_no, ({ order_no, mobile, address: place }) =>
        (mobile === address.mobile && place === address.address ? { order_no, pay_price: wanted.pay_price } : undefined))
    },
  }
}

export const openGoods = ({ goods_id }: SupplyOrder) => jumpTo(withQuery('/supply/goods/goodsDetail', { goodsId: goods_id }))

/** What users do with their orders: `act` takes the button that was tapped, `<OrderSteps :steps>` draws what it asks. */
export function useSupplyActions<Order extends SupplyOrder>(orders: ShownOrders<Order>) {
  const steps = useOrderSteps<Order>(orders, {
    name: ({ order_no }) => ({ order_no }),
    read: ({ order_no }) => askOrder(order_no, order => order as unknown as Partial<Order>),
    payment: { ...supplyPayment, paid: { order_status: 2 } as Partial<Order> },
  })

  function act(action: SupplyAction, order: Order): unknown {
    const { order_no, pay_price } = order
    switch (action) {
      case '取消订单': return steps.take(order, {
        question: '确定要取消这笔订单吗?', confirmText: '确定', cancelText: '再想想', endpoint: 'postSu_cencelOrder', becomes: null,
      })
      case '立即付款': return steps.pay(order, { order_no, pay_price })
      case '查看物流': return jumpTo(withQuery('/supply/order/logistics', { order_no }))
      case '确认收货': return steps.take(order, {
        question: '您确认您已经收到商品了吗?', confirmText: '确认收货', cancelText: '取消', endpoint: 'postSu_confirmOrder',
        becomes: { order_status: 4 } as Partial<Order>,
      })
      case '再来一单': return openGoods(order)
    }
  }

  return { steps, act }
}
