import { jumpTo, withQuery } from '@/common/navigation'
import type { OrderButton } from '@/components/ButtonRow.vue'
import { orderKind } from '@/kits/orders/orderKind'
import { rechargeImages as images } from './rechargeImages'

interface AnyRecharge {
  id: Id
  order_no: string
  order_status: Code
  product_name: string
  /** The number or account that is topped up. */
  charge_no: string
  rebate_price: Amount
  rebate_point: Amount
  created_at: string
  pay_price: string
}

/** A phone top-up or a bill payment. */
export interface RechargeOrder extends AnyRecharge {
  isp: Code
  product_price: string
  charge_at?: string
  return_at?: string
}

/** A top-up of an app's coins. */
export interface CoinOrder extends AnyRecharge {
  order_type: string
  charge_amount: Amount
}

/** An order's payee, keyed by the `isp` codes of phones and bills. */
const payees: Record<string, [name: string, picture: string]> = {
  1: ['移动', images.yidong_order], 2: ['电信', images.dianxin_order], 3: ['联通', images.liantong_order],
  7: ['国网', images.gjdw_order], 8: ['南网', images.nfdw_order],
  9: ['华润燃气', images.hr_order], 10: ['北京燃气', images.bj_order], 11: ['中国燃气', images.zr_order],
  12: ['昆仑燃气', images.kl_order], 13: ['新奥燃气', images.xa_order],
}
export const payeeOf = (isp: Code) => payees[isp] ?? ['', '']

const tabs = { 全部: '', 待付款: 1, 充值成功: 4, 充值关闭: 7 }
const unpaid = ['删除订单', '去付款'] as const
/** The buttons of a row: an order in any other state, even an unknown one, can be placed again. */
export const orAgain = <Action extends string>(buttons: readonly OrderButton<Action>[]) => (buttons.length ? buttons : ['再来一单'] as const)

const removal = { question: '是否删除此订单?', confirmText: '确认', becomes: null } as const
const due = ({ order_no, pay_price, id }: AnyRecharge) => ({ order_no, pay_price, id })

/** `type` is the app that the page opens with. */
const topUpCoins = ({ charge_no }: AnyRecharge, type?: number) =>
  jumpTo(withQuery('/recharge/coin/index', { rechargeTel: charge_no, type }))

function topUpAgain(order: RechargeOrder) {
  const { charge_no } = order
  const isp = Number(order.isp)
  const type = isp // The company that the page opens with.
  if (isp >= 1 && isp <= 3) jumpTo(withQuery('/recharge/telephone/index', { rechargeTel: charge_no, type }))
  else if (isp === 7 || isp === 8) jumpTo(withQuery('/recharge/electricity/index', { rechargeElec: charge_no, type }))
  else if (isp >= 9 && isp <= 13) jumpTo(withQuery('/recharge/gas/index', { rechargeGas: charge_no, type }))
  else topUpCoins(order)
}

/** Phones, electricity and gas. */
export const recharges = orderKind<RechargeOrder, '删除订单' | '去付款' | '再来一单'>({
  id: 'id',
  states: {
    [-1]: { label: '充值取消' },
    1: { label: '待付款', open: true, buttons: unpaid },
    2: { label: '待充值', open: true },
    3: { label: '充值中', open: true },
    4: { label: '充值成功' },
    5: { label: '充值失败(A)' },
    6: { label: '充值失败(B)' },
    7: { label: '充值关闭/取消' },
    8: { label: '充值中', open: true },
    9: { label: '退款成功' },
  },
  unpaid: 1, paid: [2, 3, 4, 8], closed: [-1, 7, 9],
  list: { endpoint: 'postRec_orderList', tabs, rows: (rows: RechargeOrder[]) => rows },
  next: ['去付款', '再来一单'],
  actions: { 删除订单: { ...removal, endpoint: 'postRec_orderDelete' }, 去付款: 'pay', 再来一单: topUpAgain },
  payment: { endpoint: 'postRec_handlePay', kind: 'voucherCenter', page: '/recharge/order/index', order: due },
})

export const coinRecharges = orderKind<CoinOrder, '删除订单' | '去付款' | '再来一单'>({
  id: 'id',
  states: {
    wait_pay: { label: '待付款', open: true, buttons: unpaid, tab: 1 },
    wait_charge: { label: '待充值' },
    charged: { label: '充值成功', tab: 4 },
    cancel: { label: '充值关闭', tab: 7 },
  },
  unpaid: 'wait_pay', paid: ['wait_charge', 'charged'], closed: ['cancel'],
  list: { endpoint: 'postRecTr_orderList', tabs, rows: (rows: CoinOrder[]) => rows },
  next: ['去付款', '再来一单'],
  actions: {
    删除订单: { ...removal, endpoint: 'postRecTr_orderDelete' },
    去付款: 'pay',
    再来一单: order => topUpCoins(order, order.order_type === '抖音' ? 13 : 14),
  },
  payment: { endpoint: 'postRecTr_HandlePay', kind: 'kscoin', page: '/recharge/order/index?type=2', order: due },
})
