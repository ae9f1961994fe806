import { known } from '@/common/utils'

/** When a card's commission is settled. */
export interface Settlement {
  /** 1: on day `settle_day` of the next month, otherwise `settle_day` days later. */
  settle_type: Code
  settle_day: Amount
}

export const settledAt = ({ settle_type, settle_day }: Settlement) =>
  known`激活首充后佣金${Number(settle_type) === 1 ? known`次月${settle_day}号` : known`${settle_day}天`}后结算`
