import { known } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'
import { settlement } from '@/kits/orders/earnings'
import { useTeamOrders } from '@/kits/orders/orderKind'
import { drawFact as drawnFact, type Raffled } from '@/shared/raffle'

interface TeamRow {
  nickname: string
  trade_id: string
  pay_price: Amount
  credittype: string
  settlement_price: string
  second_types: string
  settlement_time: string
}

/** The team's raffle orders, from both local shops and the mall. */
export const useRaffleTeam = (wait?: number) =>
  useTeamOrders({ endpoint: 'getSanGro_activityTeamOrderList', method: 'get', rows: (rows: TeamRow[]) => rows }, wait)

export const teamFactsOf = (row: TeamRow): Fact[] => [
  ['用户昵称:', row.nickname], ['订单号:', row.trade_id], ['订单金额:', known`￥${row.pay_price}`], settlement(row),
  ['结算类型:', row.second_types], ['结算时间:', row.settlement_time],
]

/** The row with the draw's result, or "未支付" for an unpaid order. */
export const drawFact = (label: string, order: Raffled, isPaid: boolean): Fact =>
  (isPaid ? drawnFact(label, order) : [label, '未支付'])
