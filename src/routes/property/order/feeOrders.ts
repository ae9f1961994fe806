import { splitList } from '@/common/utils'
import type { OrderState } from '@/kits/payment/payment'
import type { PaymentSettings } from '@/kits/payment/paymentRoad'
import type { HomeNumber } from '../plots'

/** An order for one or more months of property fees. */
export interface PropertyOrder {
  order_no: string
  /** 1 unpaid, 2 paid, 3 closed. */
  order_status: Code
  status_name: string
  pay_status_name: string
  year: Scalar
  /** Comma-separated, e.g. "1,2,3". */
  month: Scalar | null
  price: Amount
  original_price: Amount
  point_count: Amount
  point_discount: Amount
  commission_count: Amount
  commission_discount: Amount
  created_at: string
  pay_time: string
}

/** The extra fields of the order's detail page. */
export interface PropertyOrderDetail extends PropertyOrder, HomeNumber {
  plot_name: string
  acreage: Amount
  unit_price: Amount
}

export const monthsOf = ({ month }: PropertyOrder) => splitList(month)

/** "1月,2月,", with line breaks allowed only between months. */
export const monthsText = (months: readonly string[]) => months.map(month => `${month}\u2060月,\u200b`).join('')

/** The chosen months of one year, passed from the bill page to the checkout. */
export interface HouseFee {
  /** The home's page, which also lists its orders. */
  record_id: string
  feeID: Id
  feeIDgroup: string[]
  owner_id: Id
}

const feeStates: Record<number, OrderState> = { 1: 'payable', 2: 'paid', 3: 'closed' }
export const feeStateOf = ({ order_status }: PropertyOrder): OrderState => feeStates[Number(order_status)] ?? 'unknown'

export const propertyPayment = {
  endpoint: 'postPro_pay',
  kind: 'property',
  page: '/property/estate/index',
  request: ({ order_no }, pay_type) => ({ order_no, pay_type, source: '' }),
  stateOf: ({ order_no }) => ({ endpoint: 'getPro_orderDetail', method: 'get', fields: { order_no }, answer: feeStateOf }),
} satisfies Partial<PaymentSettings>
