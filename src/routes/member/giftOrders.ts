import { showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import type { UserAddress } from '@/kits/address/checkoutAddress'
import type { Delivery } from '@/kits/orders/DeliveryAddress.vue'
import { useOrderSteps, type ShownOrders } from '@/kits/orders/orderSteps'
import type { PayResult } from '@/kits/payment/payment'
import type { Leaving, PaymentSettings, PayOrder, Question } from '@/kits/payment/paymentRoad'

/** An order of a gift bag, as its lists tell it. */
export interface GiftBagOrder {
  order_no: string
  /** What its payment calls it. */
  trade_id: string
  /** 1 to pay, 2 to ship, 3 and 4 shipped, 5 received, -1 cancelled. */
  order_status: Amount
  express_no: string
  express_price: Amount
  goods: {
    goods_list: OrderedGift[]
    total_number: Amount
    pay_price: Amount
  }
}

export interface OrderedGift {
  main_img: string
  title: string
  spec_param?: { spec_name: string; spec_value: string }[]
  price: Amount
  number: Amount
  /** 1: a card that exists as a number and a password. */
  is_elec_card?: Amount
}

/** What only its own page shows. */
export interface GiftBagOrderDetail extends GiftBagOrder, Delivery {
  goods: GiftBagOrder['goods'] & {
    goods_price: Amount
    /** 0: something of it is sent. */
    is_all_virtual: Amount
  }
  remarks: string
  close_reason: string
  created_at: string
  pay_type: Amount
  pay_time: string
  company_name: string
}

const statusLabels: Record<number, string> = { 1: '待付款', 2: '待发货', 3: '待收货', 4: '待收货', 5: '已完成', [-1]: '已取消' }
export const statusFilter = ({ order_status }: GiftBagOrder) => statusLabels[Number(order_status)] ?? ''

export type GiftAction = '取消订单' | '去付款' | '提醒发货' | '查看物流' | '确认收货' | '查看卡密' | '删除订单'
export const likelyActions: readonly GiftAction[] = ['去付款', '确认收货', '查看卡密']

export function actionsOf({ order_status, goods }: GiftBagOrder): GiftAction[] {
  switch (Number(order_status)) {
    case 1: return ['取消订单', '去付款']
    case 2: return ['提醒发货']
    case 3:
    case 4: return ['查看物流', '确认收货']
    case 5: return Number(goods.goods_list[0]?.is_elec_card) === 1 ? ['查看卡密', '删除订单'] : ['删除订单']
    case -1: return ['删除订单']
    default: return []
  }
}

const askOrder = <Answer>(order_no: string, answer: (order: GiftBagOrderDetail) => Answer): Question<Answer> =>
  ({ endpoint: 'postMe_orderDetail', fields: { order_no }, answer: ({ order }: { order: GiftBagOrderDetail }) => answer(order) })

interface Page { list: GiftBagOrder[] }

/** Looks through the user's orders, page by page: no request takes the number that payments go by. */
const isPaid = (trade: Amount | undefined, page = 1): Question<boolean> => {
  const isIt = ({ trade_id }: GiftBagOrder) => trade_id === trade
  return {
    endpoint: 'postMe_lists',
    fields: { order_status: 0, status: 0, page, pageSize: 10 },
    answer: ({ list }: Page) => Number(list.find(isIt)?.order_status) > 1,
    next: ({ list }: Page) => (list.length < 10 || list.some(isIt) ? undefined : isPaid(trade, page + 1)),
  }
}

export const giftPayment = {
  endpoint: 'postMe_handlePay',
  kind: 'vipShop',
  needsPassword: true,
  isPaid: ({ order_no }) => isPaid(order_no),
  onPasswordDeclined() {},
} satisfies Partial<PaymentSettings>

export const payOrderOf = (trade_id: string, amount: Amount): PayOrder => ({ amount, order_no: trade_id })

/** What sets an order apart: one like it is as good, wherever a reply was lost. */
interface Wanted {
  title: string
  /** All that was chosen, in one text. */
  sku_name: string
  amount: Amount
  address: Pick<UserAddress, 'name' | 'mobile' | 'address'>
  remarks: string
}

/** Finds an order whose reply was lost. Lists don't tell where their orders go, so the newest that is like it is looked at. */
export const findGiftOrder = ({ title, sku_name, amount, address, remarks }: Wanted): Question<PayOrder | undefined> => ({
  endpoint: 'postMe_lists',
  fields: { order_status: 1, status: 1, page: 1, pageSize: 10 },
  answer: () => undefined,
  next({ list }: Page) {
    const found = list.find(({ goods: { goods_list: [goods], pay_price } }) => goods?.title === title
      && Number(pay_price) === Number(amount) && (goods.spec_param ?? []).every(({ spec_value }) => sku_name.includes(spec_value)))
    return found && askOrder(found.order_no, order => {
      const same = order.name === address.name && order.mobile === address.mobile && order.address === address.address
      return same && (order.remarks || '') === remarks ? payOrderOf(order.trade_id, order.goods.pay_price) : undefined
    })
  },
})

interface Settings {
  /** What a step that ends a stage makes of its order: lists drop it, its own page reads it anew. */
  ended: null | 'reload'
  result?: (result: PayResult, order: PayOrder) => Leaving | void
}

/** What users do with their orders: `act` takes the button that was tapped, `<OrderSteps :steps>` draws what it asks. */
export function useGiftActions<Order extends GiftBagOrder>(orders: ShownOrders<Order>, { ended, result }: Settings) {
  const steps = useOrderSteps<Order>(orders, {
    name: ({ order_no }) => ({ order_no }),
    read: ({ order_no }) => askOrder(order_no, order => order as unknown as Partial<Order>),
    payment: { ...giftPayment, result, paid: { order_status: 2 } as Partial<Order> },
  })

  function act(action: GiftAction, order: Order): unknown {
    const { order_no, express_no, trade_id, goods } = order
    switch (action) {
      case '取消订单': return steps.take(order, {
        question: '确定要取消这笔订单吗？', confirmText: '确定', cancelText: '再想想', endpoint: 'postMe_orderClose', becomes: ended,
      })
      case '去付款': return steps.pay(order, payOrderOf(trade_id, goods.pay_price))
      case '提醒发货': return steps.take(order, { endpoint: 'postMe_orderRemind', done: () => showToast('提醒发货成功') })
      case '查看物流': return jumpTo(withQuery('/member/orderList/logistics', { order_no, express_no }))
      case '确认收货': return steps.take(order, {
        question: '请确认收到商品后再确认收货哦', confirmText: '确认收货', cancelText: '取消', endpoint: 'postMe_confirmReceipt', becomes: ended,
      })
      case '查看卡密': return jumpTo('/ecard/card/index')
      case '删除订单': return steps.take(order, {
        question: '确定要删除这笔订单吗？删除后无法恢复', confirmText: '删除订单', cancelText: '再想想', endpoint: 'postMe_delete', becomes: null,
      })
    }
  }

  return { steps, act }
}

/** Where its parcel is. */
export interface GiftTrace {
  goods_img: string
  express_no: string
  company_name: string
  trail?: {
    state?: string
    /** The newest first. */
    data?: { context: string; time: string }[]
  }
}
