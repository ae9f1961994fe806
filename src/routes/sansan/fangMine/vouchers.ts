import { get } from '@/api'
import { useFigures } from '@/common/loaded'

interface VoucherStatistics {
  voucher: Amount
  total_voucher: Amount
  fashionista_voucher: Amount
  convert_voucher: Amount
}

export const useVouchers = () => useFigures(options => get<VoucherStatistics>('getSanLf_voucherStatistics', {}, options))
