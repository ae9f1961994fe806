/** A user's balances and running totals, as the backend formats them. */
export interface UserCredit {
  /** Points, balance and commission. */
  credit1: string
  credit2: string
  credit3: string
  recharge_total: string
  consume_total: string
  transfer_total: string
  withdrawal_total: string
  commission_total: string
}

/** The operator's settings for withdrawals, top-ups and transfers. */
export interface FinanceSettings {
  balance_withdrawal_set: number | string
  commission_withdrawal_set: number | string
  /** Contains "1" for Alipay and "2" for WeChat. */
  support_withdrawal_channels: string
  recharge_set: number | string
  recharge_package: RechargePackage[]
  recharge_explain: string
  balance_transfer_set: number | string
  reward_transfer_status: number | string
  withdrawal_detail: string
}

export interface RechargePackage {
  price: string | number
  give_price: string | number
  give_point: string | number
}

/** One row in the details of a record. */
export interface DetailRow {
  key: string
  value: string
}
