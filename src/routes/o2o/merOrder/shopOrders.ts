import { jumpTo, withQuery } from '@/common/navigation'
import type { Fact } from '@/components/FactRows.vue'
import { courierState } from '../delivery/courierStates'
import { drawFact, isRaffled } from '@/shared/raffle'

/** A customer's order, as the shopkeeper sees it. */
export interface ShopOrder {
  order_no: string
  main_img: string
  title: string
  order_status: Code
  goods_num: Amount
  pay_price: Amount
  created_at: string
  /** Raffle orders only: the activity, and the additional cost in passes. */
  activity_id?: Id | null
  activity_name?: string
  green_pass?: Amount
  /** 0 not drawn yet, 1 won, 2 lost. */
  check_award?: Amount
  /** Set once the shopkeeper has booked a courier. */
  kdniao_order?: { order_code: string; order_status: Code; cloud_status: Code } | null
}

const states = ['', '待支付', '待核销', '已完成', '已失效', '已退款', '已关闭']
export const stateOf = ({ order_status }: ShopOrder) => states[Number(order_status)] ?? ''

/** 1 collected by the customer, 2 delivered, 5 by appointment. */
export type UseMode = 1 | 2 | 5

const isBrought = ({ order_status }: ShopOrder, mode: UseMode) => mode === 2 && [2, 3].includes(Number(order_status))

export const deliveryState = (order: ShopOrder, mode: UseMode) =>
  (order.kdniao_order && isBrought(order, mode) ? courierState(order.kdniao_order) : '')

export const fullState = (order: ShopOrder, mode: UseMode) => [stateOf(order), deliveryState(order, mode)].filter(Boolean).join(' | ')

/** The activity and its draw, for raffle orders. The labels' `mark` is the colon that lists have. */
export const raffleFacts = (order: ShopOrder, mark = ''): Fact[] =>
  (isRaffled(order) ? [[`活动名称${mark}`, order.activity_name], drawFact(`中奖状态${mark}`, order)] : [])

type CourierAction = '去配送' | '配送详情' | '重新下单'

/** Raffled goods are delivered only to winners. After a refunded or cancelled delivery, a new one can be booked. */
export function courierActions(order: ShopOrder, mode: UseMode): CourierAction[] {
  if (!isBrought(order, mode) || (isRaffled(order) && Number(order.check_award) !== 1)) return []
  if (!order.kdniao_order) return ['去配送']
  return [2, 4].includes(Number(order.kdniao_order.order_status)) ? ['配送详情', '重新下单'] : ['配送详情']
}

export const followCourier = (action: CourierAction, { order_no, kdniao_order }: ShopOrder) =>
  jumpTo(action === '配送详情'
    ? withQuery('/o2o/delivery/details', { order_code: kdniao_order!.order_code })
    : withQuery('/o2o/delivery/index', { order_no }))
