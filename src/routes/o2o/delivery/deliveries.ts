import { globalEvents } from '@/common/events'
import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'
import type { PaymentSettings, Question } from '@/kits/payment/paymentRoad'
import { bookingStates, courierStates } from './courierStates'

export const deliveryList = '/o2o/delivery/order'

/** A delivery booked by a shop, as returned in lists. */
export interface DeliveryRow {
  order_code: string
  /** The number of the customer's order. */
  order_no: string
  /** 0 unpaid, 1 in progress, 2 cancelled, 3 done, 4 refunded, 5 supplement due. */
  order_status: Code
  /** 0 and 1 waiting for a courier, 2 accepted, 3 at the shop, 4 on the way, 5 delivered, 6 returned, 7 and 8 cancelled. */
  cloud_status: Code
  pay_status: Code
  sender: string
  sender_address: string
  receiver: string
  receiver_address: string
  created_at: string
}

type End = 'sender' | 'receiver'

/** The extra fields of the delivery's detail page. */
export interface Delivery extends DeliveryRow, Record<`${End}_${'mobile' | 'province' | 'city' | 'area'}`, string> {
  pickup_code: string
  way_bill?: string
  channel_name?: string
  goods_type_name: string
  appointment_type: Code
  appointment_time: string
  total_weight: Amount
  total_volume: Amount
  total_distance: Amount
  insured: Amount
  declared_value: Amount
  remark?: string
  delivery_name?: string
  delivery_phone?: string
  refund_detail?: { type: string; fee?: Amount; amount?: Amount }[] | null
  fee?: Amount
  supplement_price: Amount
  freight?: Amount
  pay_price: Amount
  refund_amount: Amount
  refund_status: Code
}

export const isUnpaid = ({ pay_status, order_status }: DeliveryRow) => Number(pay_status) === 0 && Number(order_status) === 0
export const isRefundable = ({ pay_status, cloud_status, order_status }: DeliveryRow) =>
  Number(pay_status) === 1 && Number(cloud_status) < 2 && Number(order_status) !== 4
export const isTracked = ({ cloud_status }: DeliveryRow) => [2, 3, 4, 5].includes(Number(cloud_status))
/** Cancelled or refunded. */
const isOver = ({ order_status }: DeliveryRow) => [2, 4].includes(Number(order_status))
export const owesSupplement = ({ order_status }: DeliveryRow) => Number(order_status) === 5

/** Refreshes the shop's order, which shows its delivery's status. */
export const tellOrders = ({ order_no }: Pick<DeliveryRow, 'order_no'>) => void (order_no && globalEvents.emit('orderChanged', order_no))

export const cancelStep = {
  question: '您确定要取消订单吗?', confirmText: '确定', cancelText: '再想想', endpoint: 'postOt_cancel', becomes: { order_status: 2 },
} as const

export const askDelivery = <Answer>(order_code: Id | undefined, answer: (delivery: Delivery) => Answer): Question<Answer> =>
  ({ endpoint: 'getOt_deliveryDetail', method: 'get', fields: { order_code }, answer })

/** The same endpoint pays the freight or a supplement, whichever is due. */
export const deliveryPayment = {
  endpoint: 'postOt_orderPay',
  kind: 'O2OKdniao',
  page: deliveryList,
  request: ({ order_code }, pay_type) => ({ order_code, pay_type, source: '' }),
  stateOf: ({ order_code }) => askDelivery(order_code, now => {
    if (Number(now.pay_status) === 1) return 'paid'
    return isUnpaid(now) ? 'payable' : isOver(now) ? 'closed' : 'unknown'
  }),
  closesSilently: ['keypad'],
} satisfies Partial<PaymentSettings>

/** The payment settings that differ for a supplement. */
export const supplement = {
  service: 'deliverySupplement',
  // A delivery goes on or is done once its supplement is paid; a refund ends it as well.
  stateOf: ({ order_code }) => askDelivery(order_code, now => {
    if (owesSupplement(now)) return 'payable'
    return [1, 3].includes(Number(now.order_status)) ? 'paid' : isOver(now) ? 'closed' : 'unknown'
  }),
} satisfies Partial<PaymentSettings>

/** The reasons for cancelling a delivery, with their backend codes. */
export const refundList = [
  ['10', '计划有变，暂时不需要寄件了'], ['20', '填错订单信息，取消后重新提交'], ['30', '骑士要求取消'], ['40', '暂时无法提供待配送物品'],
  ['50', '重复下单，取消此单'], ['60', '骑士上门时间太长'], ['70', '无人接单，换用其他平台'], ['80', '其他，请备注原因'],
].map(([value, text]) => ({ value: value!, text: text! }))

const above0 = (label: string, amount: Amount | undefined, look?: Fact[2]): Fact => [label, Number(amount) > 0 ? amount : '', look]

const placeOf = (given: Delivery, end: End) =>
  [given[`${end}_province`], given[`${end}_city`], given[`${end}_area`], given[`${end}_address`]].join('')

const partyFacts = (given: Delivery, end: End): Fact[] => {
  const [who, where] = end === 'sender' ? ['寄件人', '寄件地址'] : ['收件人', '收件地址']
  return [[who, given[end]], ['联系方式', given[`${end}_mobile`]], [where, placeOf(given, end)]]
}

/** The booking's details, in sections. */
export const bookedFacts = (given: Delivery): Fact[][] => [
  [['配送单号', given.order_code], ['订单号', given.order_no]],
  partyFacts(given, 'sender'),
  partyFacts(given, 'receiver'),
  [
    ['下单物品', given.goods_type_name], ['下单类型', Number(given.appointment_type) === 1 ? '预约单' : '立即单'],
    ['预约时间', Number(given.appointment_type) === 1 ? given.appointment_time : ''], ['下单重量', known`${given.total_weight}KG`],
    ['商品体积', known`${given.total_volume}CM³`], ['是否保价', Number(given.insured) === 1 ? '是' : '否'], above0('保价金额', given.declared_value),
    ['配送距离', known`${given.total_distance}M`], ['快递公司', given.channel_name || '--'], ['下单备注', given.remark || '无'],
  ],
]

const surcharges = {
  dynamic_subsidy_amount: '限时补贴费', continuous_weight_amount: '超重费', continuous_distance_amount: '超距费', special_time_amount: '时段加价费',
  addition_amount: '加价费', reject_fee: '拒收费', discount_fee: '增值费', insurance_fee: '保障费', refund_fee: '用户取消扣费',
}

/** The delivery's status and costs. */
export function costFacts(given: Delivery): Fact[] {
  const isPaid = Number(given.pay_status) === 1
  const isRefunded = Number(given.refund_amount) > 0
  const [returned, kept] = [Number(given.refund_status) === 1, Number(given.refund_status) === 2]
  // The label of `cloud_status` 0 says "paid", which is wrong for an unpaid delivery.
  const courier = isPaid || Number(given.cloud_status) ? courierStates[Number(given.cloud_status)] : undefined
  return [
    ['配送状态', courier ?? '--'], ['配送单状态', bookingStates[Number(given.order_status)]],
    ...Object.entries(surcharges).map(([field, label]) => above0(label, (given as unknown as Record<string, Amount>)[field])),
    ...(given.refund_detail ?? []).map(({ type, amount, fee }): Fact => [type, amount || fee || given.fee || '0.00']),
    above0('补价', given.supplement_price, 'strong'), ['运费', given.freight || '0.00'], ['已支付金额', given.pay_price],
    ['支付状态', isPaid ? '已支付' : '未支付', isPaid ? 'good' : 'strong'], above0('退款金额', given.refund_amount),
    ['退款状态', isRefunded && (returned ? '退款成功' : kept ? '退款失败' : '') || '', returned ? 'good' : 'strong'],
  ]
}
