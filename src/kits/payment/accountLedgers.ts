import type { Ledger } from './ledgers'

interface MoneyRecord { id: Id; amount: string; detailed_type_name?: string; remarks?: string }

/** The lists have no filter for transfers and exchanges, so only a row's name tells them from a purchase of the same sum. */
const transfer = /转[账赠给]/
const exchange = /兑/

/** Money that left an account (`sign` -1) or came into it. Without a `detailed_type` to filter by, it is a transfer. */
const money = (
  endpoint: 'postReco_surplusDetail' | 'postReco_commissionDetail', sign: 1 | -1, detailed_type: string | undefined, done: string,
): Ledger => ({
  newest: () => ({
    endpoint,
    fields: { page: 1, pageSize: 20, detailed_type, date: '' },
    answer: ({ list }: { list: { child: MoneyRecord[] }[] }) => list.flatMap(({ child }) => child)
      .filter(({ amount }) => Number(amount) * sign > 0).map(({ id, amount, detailed_type_name, remarks }) => (
        { number: id, sum: Number(amount) * sign, ambiguous: !detailed_type && !transfer.test(`${detailed_type_name} ${remarks}`) }
      )),
  }),
  page: endpoint === 'postReco_surplusDetail' ? '/pages/fund/balance' : '/pages/fund/commission',
  done,
})

interface PointsRecord { date: string; amount: Amount; now_balance: Amount; type?: string; remarks?: string }

const points = (kind: RegExp, done: string): Ledger => ({
  newest: () => ({
    endpoint: 'getReco_record',
    method: 'get',
    fields: { page: 1, pageSize: 20, type: 2 },
    // These rows have no ids; their time and the balance after them identify them.
    answer: ({ list }: { list: PointsRecord[] }) => list.map(({ date, amount, now_balance, type, remarks }) => (
      { number: `${date} ${now_balance}`, sum: Math.abs(Number(amount)), ambiguous: !kind.test(`${type} ${remarks}`) }
    )),
  }),
  page: '/pages/fund/integral',
  done,
})

/** Points exchanged for something other than an order. */
export const pointsExchanges = points(exchange, '上一笔积分已兑换')

/** The ledgers of recharges, transfers and withdrawals. */
export const accountLedgers = {
  recharge: money('postReco_surplusDetail', 1, '1', '上一笔充值已到账'),
  balanceTransfer: money('postReco_surplusDetail', -1, undefined, '上一笔转账已成功'),
  rewardTransfer: money('postReco_commissionDetail', -1, undefined, '上一笔转赠已成功'),
  pointsTransfer: points(transfer, '上一笔积分已转出'),
  balanceWithdrawal: money('postReco_surplusDetail', -1, '3', '上一笔提现已提交'),
  rewardWithdrawal: money('postReco_commissionDetail', -1, '3', '上一笔提现已提交'),
  pointsExchange: pointsExchanges,
}
