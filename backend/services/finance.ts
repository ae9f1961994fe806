import { userByNo, type Books, type User } from '../books'
import { move, points, yuan, type Account, type AccountEntry } from '../money'
import { expectPayments, pay } from '../payments'
import type { Estimate } from '../seed/finance'
import { ruleTexts } from '../seed/texts'
import { Done, blame, refuse, type MemberCall, type Service } from '../server/call'
import { timeText } from '../times'
import { checkTradingPassword } from './user'

/** The user's three accounts: balances, records, and money in and out. */
export const finance: Service = {
  guest: {
    getRe_financeDetail({ books }) {
      const { least_withdrawal, withdrawal_fee, integral_transfer_status, ...switches } = books.finance.settings
      return {
        ...switches,
        recharge_package: books.finance.packages.map(({ price, give_price, give_point }) =>
          ({ price: points(price), give_price: points(give_price), give_point: points(give_point) })),
        recharge_explain: ruleTexts.recharge,
        withdrawal_detail: ruleTexts.withdrawal,
      }
    },

    getUs_integralIndex: ({ books, user }) => ({
      integral: points(user?.credit1 ?? 0),
      image: books.settings.config.integral.icon,
      earn_link: {},
      consume_link: {},
      integral_transfer_status: books.finance.settings.integral_transfer_status,
      explain: ruleTexts.points,
    }),
  },

  member: {
    postUs_UserCreditTwo({ books, user }) {
      const total = (account: Account, type: number) => yuan(totalOf(books, user, account, type))
      return {
        credit1: points(user.credit1),
        credit2: yuan(user.credit2),
        credit3: yuan(user.credit3),
        recharge_total: total('credit2', 1),
        consume_total: total('credit2', 4),
        transfer_total: total('credit2', 2),
        withdrawal_total: total('credit2', 3),
        commission_total: yuan(earnedBy(books, user)),
      }
    },

    postReco_surplusDetail: call => ({ list: byMonth(listEntries(call, 'credit2'), '余额') }),
    postReco_commissionDetail: call => ({ list: byMonth(listEntries(call, 'credit3'), '佣金') }),

    getReco_record({ books, params, user }) {
      const sign = { 0: 0, 1: 1, 2: -1 }[params.choice('type', [1, 2] as const, { or: 0 as const })]
      const own = books.entries.filter(entry => entry.no === user.no && entry.account === 'credit1' && (!sign || entry.amount * sign > 0))
      return {
        list: params.pageOf(own.reverse(), 20).map(({ name, remarks, amount, after, at }) =>
          ({ remarks, type: name, date: timeText(at), amount: points(amount), now_balance: points(after) })),
      }
    },

    postReco_getBalanceDetail({ books, params, user }) {
      const id = params.id('id')
      const entry = books.entries.find(each => each.id === id && each.no === user.no) ?? refuse('记录不存在')
      return {
        recharge_name: entry.name,
        amount: yuan(entry.amount),
        list: [
          { key: '交易时间', value: timeText(entry.at) },
          { key: '交易单号', value: `${timeText(entry.at).replace(/\D/g, '')}${String(entry.id).padStart(6, '0')}` },
          { key: entry.account === 'credit2' ? '账户余额' : '账户佣金', value: `¥${yuan(entry.after)}` },
          ...entry.remarks ? [{ key: '备注', value: entry.remarks }] : [],
        ],
      }
    },

    postReco_getEstimated({ books, params, user }) {
      const account = params.choice('type', ['credit1', 'credit3'])
      const own = books.finance.estimates.filter(each => each.user === user.no && each.account === account)
      return {
        total_money: inUnitsOf(account, dueTo(books, user, account)),
        list: params.pageOf(own, 20).map(({ id, desc, at, amount }) =>
          ({ id, desc, time_at: timeText(at), price: inUnitsOf(account, amount) })),
      }
    },

    getReco_getEstimatedDe({ books, params, user }) {
      const id = params.id('id')
      const account = params.choice('type', ['credit1', 'credit3'])
      const found = books.finance.estimates.find(each => each.id === id && each.user === user.no && each.account === account)
      return estimateDetail(found ?? refuse('记录不存在'))
    },

    postWi_transactionData({ books, params, user }) {
      const { amount } = readWithdrawal(books, params, user)
      const fee = feeOf(books, amount)
      return [
        { key: `手续费(${books.finance.settings.withdrawal_fee / 10}%)`, value: `¥${yuan(fee)}` },
        { key: '实际到账', value: `¥${yuan(amount - fee)}` },
        { key: '预计到账时间', value: '2小时内' },
      ]
    },

    postWi_refer({ books, params, user }) {
      const { amount, account, channel } = readWithdrawal(books, params, user)
      if (params.text('password', { pattern: /^\d{6}$/ }) !== user.trading_password) refuse('密码不正确')
      move(books, user, account, -amount, { type: 3, name: account === 'credit2' ? '余额提现' : '佣金提现', remarks: channel })
      return new Done('提现申请已提交')
    },

    /** Creates the top-up. The balance is credited once the payment app reports the payment. */
    postRe_recharge(call) {
      const { books: { finance: { settings, packages, recharges } }, params, user } = call
      if (!settings.recharge_set) refuse('充值功能暂未开启')
      const [price, give_price, give_point] = [params.amount('amount', { min: 1 }), params.amount('give_price'), params.amount('give_point')]
      const isOffered = packages.some(each => each.price === price && each.give_price === give_price && each.give_point === give_point)
      if ((give_price || give_point) && !isOffered) blame('a gift that no package has')

      const recharge_no = `RC${recharges.length + 1}`
      recharges.push({ recharge_no, user: user.no, price, give_price, give_point, paid: false })
      const data = pay(call, 'recharge', { made: recharge_no, money: 'amount', type: 'source_type', balance: false })
      if (!data !== Boolean(params.integer('only_no', { or: 0 }))) blame(`only_no is wrong for source_type ${params.text('source_type')}`)
      return { recharge_no, data }
    },

    postRe_transfer: call => transfer(call, 'credit2', 'balance_transfer_set', '余额转账'),
    postRe_rewardTransfer: call => transfer(call, 'credit3', 'reward_transfer_status', '佣金转赠'),
    postIn_pointTransfer: call => transfer(call, 'credit1', 'integral_transfer_status', '积分转赠'),
  },
}

/** The total of one entry type, as a positive amount: money out for transfers, withdrawals and spending, otherwise money in. */
export function totalOf(books: Books, user: User, account: Account, type: number): number {
  const sign = [2, 3, 4].includes(type) ? -1 : 1
  return books.entries
    .filter(entry => entry.no === user.no && entry.account === account && entry.type === type)
    .reduce((sum, { amount }) => sum + Math.max(0, amount * sign), 0)
}

/** Lifetime commission. Computed from the current balance, because the records don't go back to the beginning. */
export const earnedBy = (books: Books, user: User): number => books.entries
  .filter(({ no, account, type }) => no === user.no && account === 'credit3' && type !== 6)
  .reduce((rest, { amount }) => rest - amount, user.credit3)

/** Estimated earnings that are not settled yet. */
export const dueTo = (books: Books, user: User, account: Account): number => books.finance.estimates
  .filter(each => each.user === user.no && each.account === account && each.status < 3)
  .reduce((sum, { amount }) => sum + amount, 0)

const inUnitsOf = (account: Account, amount: number) => (account === 'credit1' ? points : yuan)(amount)

/** One page of the filtered account records, newest first. */
function listEntries({ books, params, user }: MemberCall, account: Account): AccountEntry[] {
  const type = params.integer('detailed_type', { or: 0 })
  const month = params.text('date', { or: '', pattern: /^\d{4}-\d\d$/ })
  const own = books.entries.filter(entry =>
    entry.no === user.no && entry.account === account && (!type || entry.type === type) && (!month || timeText(entry.at).startsWith(month)))
  return params.pageOf(own.reverse(), 20)
}

function byMonth(entries: readonly AccountEntry[], amount_prefix: string) {
  const months = [...new Set(entries.map(({ at }) => timeText(at).slice(0, 7)))]
  return months.map(month => ({
    month,
    child: entries.filter(({ at }) => timeText(at).startsWith(month)).map(({ id, name, remarks, at, amount, after }) => ({
      id, detailed_type_name: name, remarks, created_at: timeText(at), amount: yuan(amount), amount_prefix, now_balance: yuan(after),
    })),
  }))
}

function estimateDetail({ account, amount, desc, order_no, order_price, at, status }: Estimate) {
  const state = { 1: '待结算', 2: '即将到账', 3: '订单已退款', 4: '已失效' }[status]
  return {
    amount: inUnitsOf(account, amount),
    list: [
      { key: '状态', value: state, withdraw_type: status },
      { key: '来源', value: desc },
      { key: '订单编号', value: order_no },
      { key: '订单金额', value: `¥${yuan(order_price)}` },
      { key: '下单时间', value: timeText(at) },
    ],
  }
}

function readWithdrawal(books: Books, params: MemberCall['params'], user: User) {
  const { settings } = books.finance
  const kind = params.choice('withdraw_model', [1, 2])
  const [account, isOn] = kind === 1
    ? ['credit2', settings.balance_withdrawal_set] as const
    : ['credit3', settings.commission_withdrawal_set] as const
  const type = params.choice('withdraw_type', [1, 2])
  const amount = params.amount('amount', { min: 1 })
  if (!isOn || !settings.support_withdrawal_channels.includes(String(type))) refuse('暂不支持该提现方式')
  if (type === 1 ? !user.bind_alipay : !user.bind_wechat) blame('a withdrawal to an account that is not bound', '请先绑定收款账户')
  if (amount < settings.least_withdrawal) refuse(`单笔提现金额不低于${points(settings.least_withdrawal)}元`)
  if (amount > user[account]) refuse('提现金额超出账户余额')
  return { amount, account, channel: type === 1 ? '支付宝' : '微信' }
}

const feeOf = (books: Books, amount: number) => Math.ceil(amount * books.finance.settings.withdrawal_fee / 1000)

type TransferSwitch = 'balance_transfer_set' | 'reward_transfer_status' | 'integral_transfer_status'

function transfer({ books, params, user }: MemberCall, account: Account, allowed: TransferSwitch, name: string): Done {
  if (books.finance.settings[allowed] !== 1) refuse(`${name}功能暂未开启`)
  const mobile = params.text('mobile', { max: 11 })
  const amount = params.amount('amount', { min: 1 })
  checkTradingPassword(user, params.text('password'))
  const receiver = books.users.find(each => each.mobile === mobile) ?? refuse('收款用户不存在')
  if (receiver === user) refuse('不能转给自己')
  move(books, user, account, -amount, { type: 2, name, remarks: `转给${receiver.nickname}` })
  move(books, receiver, account, amount, { type: 2, name, remarks: `来自${user.nickname}` })
  return new Done('转账成功')
}

expectPayments('recharge', (books, number) => {
  const recharge = books.finance.recharges.find(each => each.recharge_no === number)
  return recharge && {
    orders: [recharge],
    name: '余额充值',
    money: recharge.price,
    waits: !recharge.paid,
    paid() {
      recharge.paid = true
      const user = userByNo(books, recharge.user)!
      const { price, give_price, give_point, recharge_no: remarks } = recharge
      move(books, user, 'credit2', price, { type: 1, name: '余额充值', remarks })
      if (give_price) move(books, user, 'credit2', give_price, { type: 1, name: '充值赠送', remarks })
      if (give_point) move(books, user, 'credit1', give_point, { type: 1, name: '充值赠送', remarks })
    },
  }
})
