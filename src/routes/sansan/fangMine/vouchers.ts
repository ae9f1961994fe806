import { get } from '@/api'
import { useFigures } from '@/common/loaded'
import type { Ledger } from '@/kits/payment/ledgers'

interface VoucherStatistics {
  voucher: Amount
  total_voucher: Amount
  fashionista_voucher: Amount
  convert_voucher: Amount
}

export const useVouchers = () => useFigures(options => get<VoucherStatistics>('getSanLf_voucherStatistics', {}, options))

/** Exchange records are grouped by month, so the look-up uses the running total that each exchange raises. */
export const voucherExchanges: Ledger = {
  newest: () => ({
    endpoint: 'getSanLf_voucherStatistics', method: 'get',
    answer: ({ convert_voucher: number }: VoucherStatistics) => [{ number }],
  }),
  cumulative: true,
  page: '/sansan/fangMine/voucher',
  done: '上一笔抵用券已兑换',
}
