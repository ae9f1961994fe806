/*
 * Describes gift bag orders to the shared `orderKind` kit, for both the list and the detail page.
 * An order's `order_status` picks its entry in `states`, which gives the label, the picture and
 * the button names, and each button name is a key of `actions`. An action either calls an
 * endpoint, jumps to another page, or is the word 'pay', which belongs to the `payment` settings.
 * A new button therefore has to be added to the type argument, to a state and to `actions`.
 */
import { showToast } from '@/common/feedback'
import { jumpTo, withQuery } from '@/common/navigation'
import type { Delivery } from '@/kits/orders/DeliveryAddress.vue'
import { orderKind } from '@/kits/orders/orderKind'
import type { PayOrder } from '@/kits/payment/paymentRoad'

/** A gift bag order as returned in lists. */
export interface GiftBagOrder {
  order_no: string
  /** The order's id in payment requests. */
  trade_id: string
  /** 1 unpaid, 2 awaiting shipment, 3 and 4 shipped, 5 received, -1 cancelled. */
  order_status: Code
  express_no: string
  express_price: Amount
  /**
   * The first entry of `goods_list` decides the buttons of a received order, and `pay_price` is
   * the amount handed to the payment.
   */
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
  /** 1: an electronic card, delivered as a number and a password. */
  is_elec_card?: Code
}

/** The extra fields of the order's detail page. */
export interface GiftBagOrderDetail extends GiftBagOrder, Delivery {
  goods: GiftBagOrder['goods'] & {
    goods_price: Amount
    /** 0: at least one item is shipped. */
    is_all_virtual: Code
  }
  remarks: string
  close_reason: string
  created_at: string
  pay_type: Code
  pay_time: string
  company_name: string
  /** The seller's phone number; empty if they have none. */
  kf_tel?: string
}

/**
 * Statuses 3 and 4 share this entry. `tab: 3` is needed because the list has a tab for 3 but none
 * for 4. `as const` keeps the button names literal, so that they still match the names allowed by
 * the type argument.
 */
const shipped = { label: '待收货', picture: 'fahuotixing', open: true, tab: 3, buttons: ['查看物流', '确认收货'] } as const

export const giftOrders = orderKind<
  GiftBagOrder, '取消订单' | '去付款' | '提醒发货' | '查看物流' | '确认收货' | '查看卡密' | '删除订单', GiftBagOrderDetail
>({
  id: 'order_no',
  states: {
    1: { label: '待付款', title: '等待买家付款', picture: 'daifukuan', open: true, buttons: ['取消订单', '去付款'] },
    2: { label: '待发货', picture: 'daishouhuo', open: true, buttons: ['提醒发货'] },
    3: shipped,
    4: shipped,
    5: {
      label: '已完成', title: '订单己完成', picture: 'jiaoyichenggong',
      // Only the first item counts: an order whose first item is an ordinary one gets just 删除订单,
      // even if a card follows. An empty list or a missing `is_elec_card` gives NaN, which is not
      // 1, and so has the same result.
      buttons: ({ goods }) => (Number(goods.goods_list[0]?.is_elec_card) === 1 ? ['查看卡密', '删除订单'] : ['删除订单']),
    },
    [-1]: { label: '已取消', title: '订单己取消', picture: 'cacel', buttons: ['删除订单'] },
  },
  unpaid: 1, paid: [2, 3, 4, 5], closed: [-1],
  list: {
    endpoint: 'postMe_lists', sizeAs: 'pageSize', tabs: { 全部: 0, 待付款: 1, 待发货: 2, 待收货: 3, 已完成: 5, 已取消: -1 },
    tabAs: ['order_status', 'status'], rows: ({ list }: { list: GiftBagOrder[] }) => list,
  },
  detail: {
    endpoint: 'postMe_orderDetail',
    // The reply holds `kf_tel` beside the order, so it is copied into the order here. It comes
    // after the spread and replaces a field of the same name.
    read: ({ order, kf_tel }: { order: GiftBagOrderDetail; kf_tel?: string }) => ({ ...order, kf_tel }),
  },
  next: ['去付款', '确认收货', '查看卡密'],
  // Orders that move to another state are removed from the list.
  actions: {
    取消订单: {
      question: '确定要取消这笔订单吗？', confirmText: '确定', cancelText: '再想想', endpoint: 'postMe_orderClose', becomes: null,
    },
    去付款: 'pay',
    提醒发货: { endpoint: 'postMe_orderRemind', done: () => showToast('提醒发货成功') },
    查看物流: ({ order_no, express_no }) => jumpTo(withQuery('/member/orderList/logistics', { order_no, express_no })),
    确认收货: {
      question: '请确认收到商品后再确认收货哦', confirmText: '确认收货', cancelText: '取消', endpoint: 'postMe_confirmReceipt', becomes: null,
    },
    查看卡密: () => jumpTo('/ecard/card/index'),
    删除订单: {
      question: '确定要删除这笔订单吗？删除后无法恢复', confirmText: '删除订单', cancelText: '再想想', endpoint: 'postMe_delete', becomes: null,
    },
  },
  payment: {
    endpoint: 'postMe_handlePay', kind: 'vipShop', page: '/member/orderList/list', needsPassword: true, onPasswordDeclined() {},
    // `payOrderOf` is a constant declared further down, so this function may run only once the
    // whole module has been evaluated.
    order: ({ trade_id, goods }) => payOrderOf(trade_id, goods.pay_price),
  },
})

/**
 * The payment's `order_no` is the order's `trade_id`, not its own `order_no`.
 */
export const payOrderOf = (trade_id: string, amount: Amount): PayOrder => ({ amount, order_no: trade_id })
