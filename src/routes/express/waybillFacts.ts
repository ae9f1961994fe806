import { pointsName } from '@/common/settings'
import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'
import type { CourierOrderDetail } from './courierOrders'

/** The rows shared by both order pages. Each page passes its own price as `freight`. */
export const orderFacts = (order: CourierOrderDetail, freight: number | string, remark: string): Fact[] => [
  ['系统单号', order.order_sn, 'copyIcon'], ['物品信息', order.package_name], ['下单重量', known`${order.package_weight}KG`],
  ['快递公司', order.channel_name || '--'], ['下单运费', known`${freight}元`], ['下单保价费', `${order.insured || 0}元`],
  [`${pointsName()}抵扣`, known`${order.point_price}${pointsName()}抵扣${order.coupon_price}元`], ['优惠金额', known`${order.company_discount}元`], ['备注', remark],
  ['失败原因', [2, 4].includes(Number(order.out_trade_status)) ? order.out_trade_msg : ''],
]

/** The itemised surcharges from the carrier's weighing. */
export const surchargeFacts = (order: CourierOrderDetail): Fact[] => [
  ['超重重量', known`${order.overweight_weight}KG`], ['超重补差运费金额', known`${order.overweight_freight}元`], ['耗材费', known`${order.freight_haocai}元`],
  ['逆向费', known`${order.change_bill_freight}元`], ['保价费补交差额', known`${order.freight_insured}元`], ['合计', known`${order.record_supplement_price}元`, 'strong'],
]
