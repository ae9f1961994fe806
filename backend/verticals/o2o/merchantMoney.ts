/*
 * Shows a shop owner what the shop has earned and takes requests to withdraw it. No balance is
 * stored: it is recomputed on each call from settled orders and withdrawals, and the last running
 * total is what can be withdrawn. A new withdrawal is added to the shared books and so lowers the
 * balance from the next call on.
 */
import { newNumber } from '../../kits/orders'
import { yuan } from '../../money'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { ruleTexts } from '../../seed/texts'
import { hour, timeText } from '../../times'
import { localBooks } from './books'
import { ownOrders, ownShop } from './merchant'
import { isSettled, settled } from './merchantOrders'
import { feeOf, newWithdrawal } from './records'

export const merchantMoney: Service = {
  guest: {
    getOt_AdminWithdrawSet({ books }) {
      const { opensWithdrawals } = localBooks(books)
      return { valve: Number(opensWithdrawals), value: Number(opensWithdrawals), detail: ruleTexts.merchantWithdrawal }
    },
  },

  member: {
    getOt_AdminAmount(call) {
      const orders = ownOrders(call)
      const sum = (amounts: number[]) => yuan(amounts.reduce((total, amount) => total + amount, 0))
      // wait_commission is what status 2 orders would bring after deductions, settlement_amount
      // what settled ones have brought regardless of withdrawals, and amount what is left of that.
      return {
        amount: yuan(heldBy(call)),
        wait_commission: sum(orders.filter(({ order_status }) => order_status === 2).map(each => settled(each).settle_amount)),
        settlement_amount: sum(orders.filter(isSettled).map(each => settled(each).settle_amount)),
        withdraw_amount: sum(ownWithdrawals(call).filter(({ status }) => status === 2).map(each => each.withdraw_amount)),
      }
    },

    getOt_AdminBalanceLog: call => ({
      list: call.params.pageOf(entriesOf(call).toReversed(), 20, 'page_size').map(({ type, remark, at, change, after }) => (
        { type, remark, created_at: timeText(at), symbol: change < 0 ? '-' : '+', change: yuan(Math.abs(change)), after: yuan(after) })),
    }),

    getOt_AdminWithdrawLog: call => ({
      list: call.params.pageOf(ownWithdrawals(call), 20, 'page_size').map(({ withdraw_amount, poundage, thumb, created_at, ...each }) => ({
        ...each, withdraw_type: 3, withdraw_amount: yuan(withdraw_amount), poundage: yuan(poundage),
        amount: yuan(withdraw_amount - poundage),
        thumb: thumb.join(), created_at: timeText(created_at),
      })),
    }),

    getOt_AdminSettlementDetail: ({ books }) => localBooks(books).bankCard,

    getOt_AdminPoundage: ({ params }) => ({ poundage: yuan(feeOf(params.amount('withdraw_amount', { min: 1 }))) }),

    postOt_AdminApplyWithdraw(call) {
      const { books, params } = call
      const { opensWithdrawals, withdrawals } = localBooks(books)
      const withdraw_amount = params.amount('withdraw_amount', { min: 1 })
      params.choice('withdraw_type', [3])
      if (!opensWithdrawals) refuse('暂未开启提现')
      // Withdrawals still awaiting a decision are already deducted here, so the same money can't
      // be requested twice.
      if (withdraw_amount > heldBy(call)) refuse('可提现金额不足')
      // Added at the front because the list is kept newest first and the log doesn't sort it.
      withdrawals.unshift(newWithdrawal({ withdraw_no: newNumber('TX', withdrawals), shop: ownShop(call).id, withdraw_amount }))
      return new Done('申请成功，请等待审核')
    },
  },
}

/** Newest first. */
function ownWithdrawals(call: MemberCall) {
  const { id } = ownShop(call)
  return localBooks(call.books).withdrawals.filter(({ shop }) => shop === id)
}

/**
 * An account without entries holds 0.
 */
const heldBy = (call: MemberCall) => entriesOf(call).at(-1)?.after ?? 0

/** The shop account's transactions, oldest first, derived from its orders and withdrawals. */
function entriesOf(call: MemberCall) {
  // An order without a received_at is dated by its payment.
  const income = ownOrders(call).filter(isSettled).map(order => (
    { type: 1, remark: order.goods?.title ?? '在线付款', at: order.received_at ?? order.pay_time!, change: settled(order).settle_amount }))
  // A withdrawal at status 3 stays in the log as two entries, the second giving the money back an
  // hour after the request.
  const outgo = ownWithdrawals(call).flatMap(({ withdraw_amount, status, created_at }) => [
    { type: 2, remark: '提现到银行卡', at: created_at, change: -withdraw_amount },
    ...status === 3 ? [{ type: 2, remark: '提现未通过，退回账户', at: created_at + hour, change: withdraw_amount }] : [],
  ])
  let after = 0
  // Sorting must precede the running total. Income of 1000, a withdrawal of 600 and its return
  // give 1000, 400 and 1000.
  return [...income, ...outgo].sort((a, b) => a.at - b.at).map(entry => ({ ...entry, after: after += entry.change }))
}
