import { post, type CallOptions } from '@/api'

/** A member's vouchers, whose price changes daily. */
export interface IncrementInfo {
  /** Lifetime gains, and current holdings. */
  credit6: Amount
  credit7: Amount
  shares_price: Amount
  /** Newest first. */
  statistics: { date: string; shares_price: Amount }[]
  avatar?: string
  nickname?: string
  user_roles?: Code[]
}

export const askForVouchers = (options: CallOptions) => post<IncrementInfo>('postSanIn_incrementInfo', {}, options)

/** A change in the gains (`gold`) or in the holdings (`shares_num`). */
export interface VoucherRecord {
  change_type_name: string
  remarks: string
  created_at: string
  gold: Amount
  after_gold: Amount
  shares_num: Amount
  after_shares_num: Amount
}
