import type { Ledger } from '@/kits/payment/ledgers'

/** When a card's commission is settled. */
export interface Settlement {
  /** 1: on day `settle_day` of the next month, otherwise `settle_day` days later. */
  settle_type: Code
  settle_day: Amount
}

export const settledAt = ({ settle_type, settle_day }: Settlement) =>
  `激活首充后佣金${Number(settle_type) === 1 ? `次月${settle_day}号` : `${settle_day}天`}后结算`

/** Card applications go through the journal, so that a lost response doesn't lead to a second card. */
export const applications: Ledger = {
  newest: () => ({
    endpoint: 'postSe_orderList', fields: { page: 1, page_size: 10, status: '0' },
    answer: ({ list }: { list: { order_no: string }[] }) => list.map(({ order_no: number }) => ({ number })),
  }),
  page: '/sellingtel/order/order',
  done: '上一次号卡申请已提交',
}
