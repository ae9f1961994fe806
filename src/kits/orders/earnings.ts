import { pointsName } from '@/common/settings'
import type { Fact } from './FactRows.vue'

type Amount = number | string | null | undefined

/** What an order earns, in money, points or both: "￥1.20+30积分"; "" for nothing. */
export const commission = (money: Amount, points: Amount): string =>
  [Number(money) > 0 && `￥${money}`, Number(points) > 0 && `${points}${pointsName()}`].filter(Boolean).join('+')

/** What an order of the team earns the user: "结算佣金: ￥1.20". Before it is settled, the operator's `estimate` stands in front. */
export const settlement = (order: { credittype: string; settlement_price: Amount }, estimate = ''): Fact => (
  order.credittype === 'credit3'
    ? [`${estimate}结算佣金:`, `￥${order.settlement_price}`, 'strong']
    : [`${estimate}结算${pointsName()}:`, `${order.settlement_price}${pointsName()}`, 'strong']
)
