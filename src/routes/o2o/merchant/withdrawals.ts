import type { Ledger } from '@/kits/payment/ledgers'

/** Whether a shop's keeper can take money out: the service names its switch in either way. */
export interface WithdrawalSettings {
  valve?: number | string
  value?: number | string
}

/** 1 open, 0 closed. */
export const switchOf = ({ valve, value }: WithdrawalSettings) => Number(valve ?? value)

/** What a shop's keeper has taken out. */
export const shopWithdrawals: Ledger = {
  newest: () => ({
    endpoint: 'getOt_AdminWithdrawLog', method: 'get', fields: { page: 1, page_size: 20 },
    answer: ({ list }: { list: { withdraw_no: string; withdraw_amount: Amount }[] }) =>
      list.map(({ withdraw_no, withdraw_amount }) => ({ number: withdraw_no, sum: withdraw_amount })),
  }),
  page: '/o2o/merchant/mine',
  done: '上一笔提现已提交',
}
