import type { OrderStep } from '@/kits/orders/orderSteps'

/** An order as returned in lists. */
export interface CourierOrderRow {
  order_sn: string
  logo: string
  way_bill: string
  /** 0 unpaid, 1 in transit, 2 cancelled, 3 done, 4 refunded, 99 surcharge due. */
  order_status: Code
  status_name: string
  pay_status: Code
  /** 1: not picked up yet. */
  status_code: Code
  /** 2: already refunded. */
  refund_status: Code
  sender_city: string
  sender: string
  receiver_city: string
  receiver: string
  created_at: string
}

/** The extra fields of the order's detail page. */
export interface CourierOrderDetail extends CourierOrderRow {
  delivery_phone: string
  package_name: string
  package_weight: Amount
  channel_name: string
  freight: Amount
  insured: Amount
  point_price: Amount
  coupon_price: Amount
  company_discount: Amount
  remark: string
  /** 2 and 4: rejected by the carrier. */
  out_trade_status: Code
  out_trade_msg: string
  rebate_price: Amount
  rebate_point: Amount
  price: Amount
  pay_price: Amount
  refund_amount: Amount
  award_point?: Amount
  /** The total surcharge, and the part that is still unpaid. */
  record_supplement_price: Amount
  supplement_price: Amount
  overweight_weight: Amount
  overweight_freight: Amount
  freight_haocai: Amount
  change_bill_freight: Amount
  freight_insured: Amount
}

export const isUnpaid = ({ pay_status, order_status }: CourierOrderRow) => Number(pay_status) === 0 && Number(order_status) === 0
export const isCancellable = ({ status_code, refund_status }: CourierOrderRow) => Number(status_code) === 1 && Number(refund_status) !== 2
export const owesSurcharge = ({ order_status }: Pick<CourierOrderRow, 'order_status'>) => Number(order_status) === 99

export const refundStep = {
  question: '取消订单可能会产生逆向费用,资金将在半小时之内退回你的账户,您确定取消订单吗?', confirmText: '确定', cancelText: '再想想',
  endpoint: 'postEx_refundOrder',
} satisfies OrderStep<CourierOrderRow>
