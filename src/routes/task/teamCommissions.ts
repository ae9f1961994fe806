import { known, typeFiltering } from '@/common/utils'
import type { Fact } from '@/components/FactRows.vue'

/** The user's commission from a team member's task. */
export interface TeamCommission {
  nickname: string
  credittype: string
  settlement_price: Amount
  second_type_name: string
  settlement_time?: string
}

/** `spent` is the row with the member's payment, `label` the label of the earnings row. */
export const commissionFacts = (row: TeamCommission, { label = '收益:', spent = ['', ''] }: { label?: string; spent?: Fact } = {}): Fact[] => [
  ['用户昵称:', row.nickname], spent, ['收益类型:', typeFiltering(row.credittype, 1)],
  [label, known`${row.settlement_price}` && `${typeFiltering(row.credittype, 2)}${row.settlement_price}`, 'strong'],
  ['结算类型:', row.second_type_name], ['结算时间:', row.settlement_time || '--'],
]
