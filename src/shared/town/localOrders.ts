import type { EndpointKey, get } from '@/api'
import type { Fact } from '@/components/FactRows.vue'
import type { Delivery } from '@/kits/orders/DeliveryAddress.vue'
import { useOrderLists } from '@/kits/orders/orderLists'
import { useOrderSteps, type ShownOrders } from '@/kits/orders/orderSteps'
import type { PaymentSettings, Question } from '@/kits/payment/paymentRoad'
import { hasWon, isRaffled, type Raffled } from '../raffle'
import type { GoodsContent } from './GoodsContents.vue'
import type { Terms } from './UseTerms.vue'

/** An order at a local shop, as the list endpoints return it. */
export interface LocalOrder extends Raffled {
  order_no: string
  merchant_name: string
  /** 1 to pay, 2 to use, 3 done, 4 expired, 5 refunded. */
  order_status: Code
  /** 3: paid at the counter; 4: paid to the shop directly; any other is an order of goods. */
  order_type: Code
  main_img: string
  title: string
  rebate_price?: Amount
  rebate_point?: Amount
  appointment_time?: string
  invalid_time?: string
  created_at: string
  pay_price: Amount
  /** 1: it was paid, whatever its status is now. Only some lists include this. */
  pay_status?: Code
}

export interface VoucherCode {
  id: Id
  order_no: string
  verify_code: string
  /** 1: used. */
  verify_status: Code
}

/** The detail endpoint returns an order in several parts. */
interface OrderReply {
  order: Omit<LocalOrder, 'merchant_name' | 'main_img' | 'title'> & Partial<Delivery> & {
    /** In seconds. */
    pay_limit_time?: Amount
    delivery_type: Code
    goods_num: Amount
    distance?: string
    remarks?: string
    contact_mobile?: string
    pay_type?: Code
    pay_time?: string
    real_price: Amount
    /** The courier that the shop has booked. */
    kdniao_order?: { order_code: string; order_status: Code } | null
  }
  goods?: Partial<Terms> & { main_img: string; title: string; once_max_by_count: Amount; price: Amount; content?: GoodsContent }
  merchant?: { merchant_name: string; shop_address_info: string }
  notice?: string
  codes?: VoucherCode[]
}

export type LocalOrderDetail = OrderReply['order'] & Omit<OrderReply, 'order'>

export const readOrder = ({ order, ...parts }: OrderReply): LocalOrderDetail => ({ ...order, ...parts })

export const Tabs = { 全部: 0, 待付款: 1, 待使用: 2, 已完成: 3, 已失效: 4, 已退款: 5 }

/** Tabbed lists of the user's local orders from one list endpoint. */
export const useLocalLists = (call: typeof get, endpoint: EndpointKey) => useOrderLists({
  tabs: Object.entries(Tabs).map(([name, type]) => ({ name, type })),
  request: (page, { type }, quiet) => call<{ list: LocalOrder[] }>(endpoint, { page, page_size: 10, order_status: type, title: '' }, quiet),
  rows: ({ data }) => data.list,
  id: order => order.order_no,
  belongs: ({ order_status }, { type }) => !type || Number(order_status) === type,
})

export const timesOf = (order: LocalOrder): Fact[] => [
  ['预约时间：', order.appointment_time],
  ['有效期：', Number(order.order_status) === 2 ? order.invalid_time : ''],
  ['下单时间：', order.created_at],
]

/** A raffle order can only be used if it has won. */
export const isUsable = (order: Pick<LocalOrder, 'order_status' | 'activity_id' | 'check_award'>) =>
  Number(order.order_status) === 2 && (!isRaffled(order) || hasWon(order))

export const useModes: Record<number, string> = { 0: '无', 1: '到店核销', 2: '商家配送', 5: '预约服务' }

/** The ways in which the goods can be used (see `useModes`), in display order. */
export function modesOf({ delivery_type, appointment }: { delivery_type?: Code; appointment?: Code }): number[] {
  const ways: Record<number, number[]> = { 1: [1], 2: [2], 3: [1, 2] }
  return [...ways[Number(delivery_type)] ?? [], ...Number(appointment) === 1 ? [5] : []]
}

export const askOrder = <Answer>(order_no: Id | undefined, answer: (order: LocalOrderDetail) => Answer): Question<Answer> =>
  ({ endpoint: 'postOt_OrderDetail', fields: { order_no, lng: '', lat: '' }, answer: (reply: OrderReply) => answer(readOrder(reply)) })

export const localPayment = {
  endpoint: 'postOt_payOrder',
  kind: 'O2O',
  page: '/o2o/order/order',
  stateOf: ({ order_no }) => askOrder(order_no, ({ pay_time, order_status }) => {
    if (Number(order_status) === 1) return 'payable'
    if (pay_time) return 'paid'
    return [4, 5].includes(Number(order_status)) ? 'closed' : 'unknown'
  }),
} satisfies Partial<PaymentSettings>

/** The actions on local orders; `<OrderSteps :steps>` renders their dialogs. Raffles are paid from the balance only. */
export function useLocalSteps<Order extends Pick<LocalOrder, 'order_no' | 'order_status'>>(orders: ShownOrders<Order>) {
  return useOrderSteps<Order>(orders, {
    name: ({ order_no }) => ({ order_no }),
    // Asked without the user's position, so the shop's distance is missing.
    read: ({ order_no }) => askOrder(order_no, ({ distance: _, ...order }) => order as unknown as Partial<Order>),
    payment: { ...localPayment, paid: { order_status: 2 } as Partial<Order> },
  })
}
