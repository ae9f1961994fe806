import { backendTime, post, type CallOptions, type EndpointKey } from '@/api'
import { withQuery } from '@/common/navigation'
import { pointsName } from '@/common/settings'
import { findRow } from '@/kits/lists/findRow'
import { specText } from '@/kits/goods/options'
import type { Delivery } from '@/kits/orders/DeliveryAddress.vue'
import type { OrderState } from '@/kits/payment/payment'
import type { PaymentSettings, PayOrder, Question } from '@/kits/payment/paymentRoad'
import { passes, type Raffled } from '../raffle'

/** A virtual item in an order, redeemed with a code instead of being shipped. */
export interface VirtualCard {
  id: Id
  /** Some cards have only one of them. */
  card_num: string | null
  card_secret: string | null
  card_type: string
  /** How often it was copied. */
  click_num: number
}

export interface OrderLine {
  id: Id
  goods_id: Id
  goods_sku_id: Id
  title: string
  main_img: string
  spec_param: { spec_name: string; spec_value: string }[]
  price: string
  pay_points: Amount
  number: Amount
  /** The amount actually paid, and the shipping fee. */
  real_price: string
  express_price: string
  /** The buyer's answers to the checkout's extra fields. */
  goods_form?: { param_name: string; param_value: string }[]
  /** 0 no after-sales request, 1 waiting for the merchant, 6 refused by the merchant. */
  protect_status: Code
  protection_number: string
  /** The deadline for after-sales requests on a completed order, in Unix seconds. */
  protect_limit_time: Amount
  is_evaluate: Code
  /** The unit price in passes. */
  green_pass_unit?: Amount
}

export interface MallOrder extends Delivery, Raffled {
  order_no: string
  /** The payment number shared by orders that were placed together. */
  trade_id: string
  order_type: Code
  /** 1 to pay, 2 to ship, 3 and 4 to receive, 5 completed, 6 cancelled. */
  order_status: Code
  spid: Id
  merchant_name: string
  merchant_logo: string
  goods: {
    total_number: Amount
    goods_list: OrderLine[]
    goods_price: string
    pay_price: string
    preferential_price: string
    coupon_price: string
    is_all_virtual: Code
    virtual_cards?: VirtualCard[] | null
  }
  pay_points: Amount
  express_price: string
  deduce_price: string
  express_no: string
  company_name: string
  /** 1: the group buy has enough members. */
  group_status: Code
  is_renzhong: Code
  user_list?: { id: Id; name: string; sex: string; card_no: string; mobile: string }[]
  remarks: string
  created_at: string
  pay_time: string
  pay_type: Code
  close_reason: string
  /** When a presale ships. 1: `delivery_days` counts from the payment. */
  delivery_type?: Code
  delivery_days?: string
  /** The order's group buy. */
  group_order_info?: {
    /** 0 forming, 1 formed, 2 failed. */
    status: Code
    users: { avatar: string; is_leader: Code }[]
    num: Amount
    group_id: Id
  }
}

/** The settings that differ by order type. */
interface OrderKind {
  label: () => string
  /** The order detail endpoint. */
  detail: EndpointKey
  pay: EndpointKey
  /** The mini program's name for this type. */
  kind: string
  afterSales: boolean
  /** The route of the goods page. */
  goods: string
}

const type = (label: string | (() => string), own: Partial<OrderKind> = {}): OrderKind => ({
  label: typeof label === 'string' ? () => label : label,
  detail: 'postOr_orderDetailNew', pay: 'postOr_handlePay', kind: 'shop', afterSales: true, goods: '/pages/goods/goodsDetail', ...own,
})

const kinds: Record<number, OrderKind> = {
  1: type('商城订单'),
  2: type(() => `商城订单(${pointsName()}抵现)`),
  3: type('普通拼团', { detail: 'getSpe_orderDetail', pay: 'postSpe_handle', kind: 'shopTeam' }),
  4: type('秒杀订单', { goods: '/activity/details/detailsFour' }),
  6: type(() => `${pointsName()}订单`, { goods: '/integral/goods/goods' }),
  8: type('砍价订单'),
  9: type('预售订单', { detail: 'getPre_orderDetail', pay: 'postPre_pay', kind: 'shopPresale', goods: '/activity/details/detailsThree' }),
  11: type('旅游订单', { afterSales: false, goods: '/tourism/goods/goods' }),
  12: type('三三订单', { afterSales: false }),
  13: type('链动订单', { afterSales: false }),
  14: type('', { afterSales: false }),
  15: type('青穗源订单'),
  16: type('团购专区'),
}
const unknown = type('')
export const orderKind = (type: Code): OrderKind => kinds[Number(type)] ?? unknown

/** The options of the order type filter; "" means all types. */
export const orderFilters = () => [
  { text: '全部', value: '' as Code },
  ...Object.entries(kinds).map(([type, { label }]) => ({ text: label(), value: Number(type) as Code })).filter(({ text }) => text),
]

export const orderTypeLabel = ({ is_renzhong, order_type }: MallOrder, type = order_type) =>
  (Number(is_renzhong) === 1 ? '认种' : '') + orderKind(type).label()

export const orderStatusLabel = (status: Code) =>
  ({ 1: '待付款', 2: '待发货', 3: '待收货', 4: '待收货', 5: '已完成', 6: '已取消' })[Number(status)] ?? ''

/** The non-cash part of an order's or a line's price: points, or passes in a raffle. */
export const besides = (pay_points: Amount | undefined, green_pass: Amount | undefined) =>
  (Number(green_pass) > 0 ? { points: green_pass, unit: passes } : { points: pay_points })

type Listed = Pick<OrderLine, 'main_img' | 'title' | 'spec_param'> & Partial<Pick<OrderLine, 'number'>>

/** Maps an order line to the goods shown in order and record lists. */
export const listedGoods = ({ main_img, title, spec_param, number }: Listed) => (
  { picture: main_img, title, number, options: spec_param?.map(each => specText(each)).filter(Boolean).join(';') }
)

/** The detail endpoints' response. The merchant fields are beside the order, whereas lists have them inside it. */
export interface OrderReply {
  order: MallOrder
  merchant_name: string
  merchant_logo: string
}

export const readOrder = ({ order, ...around }: OrderReply): MallOrder => ({ ...order, ...around })

/** Requests an order's details from the endpoint of its type. */
export const askOrder = (order_no: string, type: Code, options?: CallOptions) =>
  post<OrderReply>(orderKind(type).detail, { order_no }, options)

/**
 * Searches the order list, or one status of it, for an order's own number, or for the number that is paid: orders that were placed together
 * share their trade number.
 */
export const findOrder = <Answer>(
  { order_no, ownNumber }: PayOrder, answer: (order?: MallOrder) => Answer, order_status = 0, otherwise?: Question<Answer>,
) => findRow(
  {
    endpoint: 'postOr_orderListNew', sizeAs: 'pageSize', fields: { order_status, order_type: '' },
    rows: ({ list }: { list: MallOrder[] }) => list,
  },
  order => (ownNumber ? String(order.order_no) === ownNumber : [order.trade_id, order.order_no].map(String).includes(String(order_no))),
  answer, otherwise,
)

export type OrderAction = 'cancel' | 'pay' | 'refund' | 'remind' | 'logistics' | 'receipt' | 'delete' | 'card' | 'evaluate'
export interface OrderButton {
  action: OrderAction
  label: string
}

/** The primary actions: the ones that users most likely want. */
export const likelySteps: readonly OrderAction[] = ['pay', 'receipt', 'evaluate']

/** An order's buttons, from left to right. They differ slightly between the list and the detail page. */
export function orderButtons(order: MallOrder, page: 'list' | 'detail', now = Math.floor(backendTime() / 1000)): OrderButton[] {
  const status = Number(order.order_status)
  const { goods_list: lines, is_all_virtual, virtual_cards } = order.goods
  const button = (action: OrderAction, label: string, shown = true) => (shown ? [{ action, label }] : [])

  const underWay = lines.some(line => [1, 6].includes(Number(line.protect_status)))
  const progress = status === 2 || (status === 5 && page === 'detail') ? '退款进度' : '查看进度'
  const inTime = status !== 5 || now <= Number(lines[0]?.protect_limit_time)
  const refund = button('refund', underWay ? progress : '申请退款', orderKind(order.order_type).afterSales && inTime)
  const deletion = button('delete', '删除订单')

  switch (status) {
    case 1:
      return [...button('cancel', '取消订单'), ...button('pay', '去付款')]
    case 2: {
      const forming = Number(order.order_type) === 3 && Number(order.group_status) !== 1
      return [...refund, ...button('remind', '提醒发货', page === 'detail' || !forming)]
    }
    case 3:
    case 4:
      return [...refund, ...button('logistics', '查看物流', Number(is_all_virtual) === 0), ...button('receipt', '确认收货')]
    case 5: {
      const unrated = lines.some(line => Number(line.is_evaluate) === 0)
      return [
        ...deletion, ...button('card', '查看卡密', page === 'list' && Boolean(virtual_cards?.length)), ...refund,
        ...button('evaluate', `${unrated ? '去' : '查看'}评价`),
      ]
    }
    case 6:
      return deletion
    default:
      return []
  }
}

/** The address of a refund's detail page. */
export const refundPage = (protection_number: string) => withQuery('/hetero/refund/details', { protection_number })

export const isReviewed = ({ is_evaluate }: OrderLine) => Number(is_evaluate) === 1

/** The address of a line's review, or of the review form if it has none yet. */
export const reviewPage = (order_no: string, line: OrderLine) => (isReviewed(line)
  ? withQuery('/hetero/evaluate/result', { goods_id: line.goods_id, order_no })
  : withQuery('/hetero/evaluate/evaluate', { goods_id: line.goods_id, sku_id: line.goods_sku_id, order_no }))

/** The pages that an order's buttons lead to. */
export const orderPages = {
  detail: ({ order_no, order_type }: MallOrder) => withQuery('/pages/order/detail', { orderNo: order_no, type: order_type }),
  logistics: ({ order_no, express_no }: MallOrder) => withQuery('/hetero/order/logistics', { order_no, express_no }),
  card: ({ order_no }: MallOrder) => withQuery('/hetero/order/card', { orderNo: order_no }),

  /** An unshipped order is refunded as a whole; after shipping, the buyer picks a line. */
  refund({ order_no, order_type, order_status, goods: { goods_list } }: MallOrder) {
    const [line] = goods_list
    if (Number(order_status) !== 2 && goods_list.length !== 1) return withQuery('/hetero/refund/goodslist', { order_no, order_type })
    return Number(line?.protect_status)
      ? refundPage(line!.protection_number)
      : withQuery('/hetero/refund/applyfor', { order_no, order_type })
  },

  evaluate({ order_no, order_type, goods: { goods_list } }: MallOrder) {
    const [line] = goods_list
    return line && goods_list.length === 1 ? reviewPage(order_no, line) : withQuery('/hetero/evaluate/list', { order_no, order_type })
  },
}

/** The order and settings for the payment flow, when paying from the detail page or a list. */
export function orderPayment(order: MallOrder, type = order.order_type): [PayOrder, Partial<Omit<PaymentSettings, 'result'>>] {
  const { order_no, trade_id, pay_points, goods: { pay_price: amount } } = order
  const { pay: endpoint, kind } = orderKind(type)
  const settings: Partial<Omit<PaymentSettings, 'result'>> = { endpoint, kind }
  if ([3, 9].includes(Number(type))) return [{ order_no, trade_id, amount }, settings]
  const due = { order_no: String(trade_id), ownNumber: String(order_no), amount }
  if (Number(type) === 15) return [due, { ...settings, payType: 3 }]
  if (![6, 11].includes(Number(type)) || Number(amount)) return [due, settings]
  return Number(pay_points) > 0
    ? [{ ...due, total_points: pay_points }, { ...settings, payType: 4, endpoint: 'postTo_apiHandlePay' }]
    : [due, { ...settings, payType: 4 }]
}

const orderStates: Record<number, OrderState> = { 1: 'payable', 2: 'paid', 3: 'paid', 4: 'paid', 5: 'paid', 6: 'closed' }
export const stateOfOrder = (order?: MallOrder): OrderState => orderStates[Number(order?.order_status)] ?? 'unknown'

export const askOrderState = ({ order_no, order_type }: MallOrder, type = order_type): Question<OrderState> =>
  ({ endpoint: orderKind(type).detail, fields: { order_no }, answer: (reply: OrderReply) => stateOfOrder(reply.order) })
