import type { Fact } from '@/components/FactRows.vue'
import { settlement } from '@/kits/orders/earnings'
import { useTeamOrders } from '@/kits/orders/orderKind'
import { drawState, hasWon, type Raffled } from '@/shared/raffle'

interface TeamRow {
  nickname: string
  trade_id: string
  pay_price: Amount
  credittype: string
  settlement_price: string
  second_types: string
  settlement_time: string
}

/** What the user's team has put into raffles, in town and in the mall alike. */
export const useRaffleTeam = (wait?: number) =>
  useTeamOrders({ endpoint: 'getSanGro_activityTeamOrderList', method: 'get', rows: (rows: TeamRow[]) => rows }, wait)

export const teamFactsOf = (row: TeamRow): Fact[] => [
  ['用户昵称:', row.nickname], ['订单号:', row.trade_id], ['订单金额:', `￥${row.pay_price}`], settlement(row),
  ['结算类型:', row.second_types], ['结算时间:', row.settlement_time],
]

/** Whether somebody has won, as far as they have paid. */
export const drawFact = (label: string, order: Raffled, isPaid: boolean): Fact =>
  [label, isPaid ? drawState(order) : '未支付', hasWon(order) ? 'strong' : undefined]
