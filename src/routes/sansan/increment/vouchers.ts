import { post, type CallOptions } from '@/api'
import type { Ledger } from '@/kits/payment/ledgers'

/** What a member has of the vouchers whose price changes day by day. */
export interface IncrementInfo {
  /** All that was ever gained, and what is held now. */
  credit6: Amount
  credit7: Amount
  shares_price: Amount
  /** The newest first. */
  statistics: { date: string; shares_price: Amount }[]
  avatar?: string
  nickname?: string
  user_roles?: Code[]
}

export const askForVouchers = (options: CallOptions) => post<IncrementInfo>('postSanIn_incrementInfo', {}, options)

/** A movement of what was gained (`gold`), or of what is held (`shares_num`). */
export interface VoucherRecord {
  change_type_name: string
  remarks: string
  created_at: string
  gold: Amount
  after_gold: Amount
  shares_num: Amount
  after_shares_num: Amount
}

/** Vouchers that were sold. Their records have no numbers, but no two leave as many at the same moment. */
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
