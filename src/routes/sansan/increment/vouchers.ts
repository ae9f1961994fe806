import { post, type CallOptions } from '@/api'
import type { Ledger } from '@/kits/payment/ledgers'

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

/** The ledger of voucher sales. The records have no ids, but their time and resulting balance identify them. */
export const voucherSales: Ledger = {
  newest: () => ({
    endpoint: 'getSanIn_incrementGoldList',
    method: 'get',
    fields: { page: 1, page_size: 10, start_time: '', end_time: '', show_type: 2, select_type: 2 },
    answer: ({ list }: { list: VoucherRecord[] }) => list.map(({ created_at, after_shares_num, shares_num }) => (
      { number: `${created_at} ${after_shares_num}`, sum: Math.abs(Number(shares_num)) }
    )),
  }),
  page: '/sansan/increment/record?type=2',
  done: '上一笔增值券已转出',
}
