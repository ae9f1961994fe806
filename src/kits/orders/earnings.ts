import { pointsName } from '@/common/settings'
import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'

type MaybeAmount = Amount | null | undefined

/** An order's commission in money, points or both: "￥1.20+30积分"; "" if there is none. */
export const commission = (money: MaybeAmount, points: MaybeAmount): string =>
  [Number(money) > 0 && known`￥${money}`, Number(points) > 0 && `${points}${pointsName()}`].filter(Boolean).join('+')

/** The user's commission on a team order: "结算佣金: ￥1.20". Before settlement it is prefixed with `estimate`. */
export const settlement = (order: { credittype: string; settlement_price: MaybeAmount }, estimate = ''): Fact => (
  order.credittype === 'credit3'
    ? [`${estimate}结算佣金:`, known`￥${order.settlement_price}`, 'strong']
    : [`${estimate}结算${pointsName()}:`, known`${order.settlement_price}${pointsName()}`, 'strong']
)

/** A team order, in the format of most services. */
export interface TeamOrderRow {
  nickname: string
  pay_price: Amount
  /** 1: not settled yet. */
  status: Code
  credittype: string
  settlement_price: string
  second_type_name: string
  settlement_time?: string
}

export function teamFacts(order: TeamOrderRow, number: string, more: readonly Fact[] = []): Fact[] {
  const unsettled = Number(order.status) === 1
  return [
    ['用户昵称:', order.nickname], ['订单号:', number], ...more, ['订单金额:', order.pay_price], ['结算状态:', unsettled ? '未结算' : '已结算'],
    settlement(order, unsettled ? '【预估】' : ''), ['结算类型:', order.second_type_name], ['结算时间:', order.settlement_time],
  ]
}

/** Like `teamFacts`, with a row for the type of earning. `spent` is the row of the member's payment, `label` the earning's label. */
export function earningFacts(
  order: Pick<TeamOrderRow, 'nickname' | 'credittype' | 'second_type_name' | 'settlement_time'> & { settlement_price: Amount },
  spent: Fact, label: string,
): Fact[] {
  const inMoney = order.credittype === 'credit3'
  return [
    ['用户昵称:', order.nickname], spent, ['收益类型:', inMoney ? '佣金' : pointsName()],
    [label, inMoney ? known`￥${order.settlement_price}` : known`${order.settlement_price}${pointsName()}`, 'strong'],
    ['结算类型:', order.second_type_name], ['结算时间:', order.settlement_time || '--'],
  ]
}
