/*
 * Shows a buyer the voucher to present and lets a shop redeem it. Both sides work on the same
 * voucher objects inside the orders, so a redemption shows up at the buyer's next request, and the
 * last one completes the order.
 */
import type { Books } from '../../books'
import { Done, refuse, type Service } from '../../server/call'
import { termsOf } from './goods'
import { caughtUp, findOrder, type LocalOrder } from './orders'
import type { Voucher } from './records'

export const vouchers: Service = {
  member: {
    /** The requested voucher, or else the first unused one. */
    postOt_CodeDetail(call) {
      const order = findOrder(call)
      const id = call.params.id('code_id', { or: undefined })
      const all = order.bought?.vouchers ?? []
      // A requested id that isn't found is refused. Without an id, an order whose vouchers are all
      // used still shows its first one.
      const voucher = (id ? all.find(each => each.id === id) : all.find(({ used_at }) => !used_at) ?? all[0]) ?? refuse('券码不存在')
      const { verify_code, verify_url } = voucher
      return { title: order.goods!.title, verify_code, verify_url, ...termsOf(order.shop, order.goods!) }
    },

    postOt_Verify({ books, params }) {
      useVoucher(books, params.text('verify_url'))
      return new Done('操作成功')
    },
  },
}

/** Redeems a voucher, once. `given` is the scanned content or the code that the customer read out. */
function useVoucher(books: Books, given: string): LocalOrder {
  const isIt = ({ verify_code, verify_url }: Voucher) => given === verify_url || given === verify_code
  const order = caughtUp(books).find(({ bought }) => bought?.vouchers.some(isIt)) ?? refuse('券码不存在')
  const all = order.bought!.vouchers
  const voucher = all.find(isIt)!
  if (voucher.used_at) refuse('该券码已核销')
  if (order.order_status !== 2) refuse(order.order_status === 5 ? '该券码已退款' : '该券码已过期')
  // Orders from an activity can be redeemed only once check_award is 1.
  if (order.bought!.activity && order.bought!.check_award !== 1) refuse('该订单未中奖')
  voucher.used_at = Date.now()
  // With two vouchers, the first redemption leaves the order at 2; the second moves it to 3.
  if (all.every(({ used_at }) => used_at)) Object.assign(order, { order_status: 3, received_at: voucher.used_at })
  return order
}
