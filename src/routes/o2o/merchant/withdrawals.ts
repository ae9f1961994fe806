import type { Ledger } from '@/kits/payment/ledgers'

/** Whether a shopkeeper can withdraw. The backend calls the switch either `valve` or `value`. */
export interface WithdrawalSettings {
  valve?: number | string
  value?: number | string
}

/** 1 open, 0 closed. */
export const switchOf = ({ valve, value }: WithdrawalSettings) => Number(valve ?? value)

/** The ledger of a shopkeeper's withdrawals. */
export const shopWithdrawals: Ledger = {
  newest: () => ({
    endpoint: 'getOt_AdminWithdrawLog', method: 'get', fields: { page: 1, page_size: 20 },
    answer: ({ list }: { list: { withdraw_no: string; withdraw_amount: Amount }[] }) =>
      list.map(({ withdraw_no, withdraw_amount }) => ({ number: withdraw_no, sum: withdraw_amount })),
  }),
  page: '/o2o/merchant/mine',
  done: '上一笔提现已提交',
}
