import type { Ledger } from './journal'

interface MoneyRecord { id: Amount; amount: string }

/** What has gone out of an account, or come into it, and by which kind of record. */
const money = (
  endpoint: 'postReco_surplusDetail' | 'postReco_commissionDetail', sign: 1 | -1, detailed_type: string | undefined, done: string,
): Ledger => ({
  newest: () => ({
    endpoint,
    fields: { page: 1, pageSize: 20, detailed_type, date: '' },
    answer: ({ list }: { list: { child: MoneyRecord[] }[] }) => list.flatMap(({ child }) => child)
      .filter(({ amount }) => Number(amount) * sign > 0).map(({ id, amount }) => ({ number: id, sum: Number(amount) * sign })),
  }),
  page: endpoint === 'postReco_surplusDetail' ? '/pages/fund/balance' : '/pages/fund/commission',
  done,
})

interface PointsRecord { date: string; amount: Amount; now_balance: Amount }

const points: Ledger = {
  newest: () => ({
    endpoint: 'getReco_record',
    method: 'get',
    fields: { page: 1, pageSize: 20, type: 2 },
    // These records have no numbers, but no two leave the same points at the same moment.
    answer: ({ list }: { list: PointsRecord[] }) =>
      list.map(({ date, amount, now_balance }) => ({ number: `${date} ${now_balance}`, sum: Math.abs(Number(amount)) })),
  }),
  page: '/pages/fund/integral',
  done: '上一笔积分已转出',
}

/** Points that were given for something else than an order. */
export const pointsExchanges: Ledger = { ...points, done: '上一笔积分已兑换' }

/** Where it shows what became of recharges, transfers and withdrawals. */
export const accountLedgers = {
  recharge: money('postReco_surplusDetail', 1, '1', '上一笔充值已到账'),
  balanceTransfer: money('postReco_surplusDetail', -1, undefined, '上一笔转账已成功'),
  rewardTransfer: money('postReco_commissionDetail', -1, undefined, '上一笔转赠已成功'),
  pointsTransfer: points,
  balanceWithdrawal: money('postReco_surplusDetail', -1, '3', '上一笔提现已提交'),
  rewardWithdrawal: money('postReco_commissionDetail', -1, '3', '上一笔提现已提交'),
  pointsExchange: pointsExchanges,
}
