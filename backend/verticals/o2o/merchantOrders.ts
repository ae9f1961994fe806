/*
 * Shows a shop owner the orders for goods, the counter payments, and what remains of each settled
 * order after deductions. Each route starts from the shop's own orders, newest first, narrows them
 * by type, status or payment, and turns them into rows with formatted amounts and times. The
 * settlement rule and the split of a payment are exported, and the account balance is built on the
 * same two functions.
 */
import { points, yuan } from '../../money'
import { refuse, type Service } from '../../server/call'
import { addressTexts } from '../../services/address'
import { userByNo } from '../../books'
import { timeText } from '../../times'
import { ownOrders } from './merchant'
import { invalidTime, type LocalOrder } from './orders'

/** The shop owner's view of orders and their revenue. */
export const merchantOrders: Service = {
  member: {
    getOt_tdVerifyList(call) {
      const { params } = call
      const type = params.choice('order_type', [1, 2, 5])
      // Left out, it becomes 0, which lets every status through.
      const status = params.choice('order_status', [2, 3, 4, 5], { or: 0 })
      // Counter payments are booked without a bought part, so their delivery_type is undefined and
      // they match no type.
      const rows = ownOrders(call).filter(({ bought, order_status }) =>
        bought?.delivery_type === type && (!status || order_status === status))
      return { list: params.pageOf(rows, 10, 'page_size').map(orderRow) }
    },

    getOt_tdVerifyListDetail(call) {
      const order_no = call.params.text('order_no')
      // Orders without goods are treated as missing, because orderRow relies on goods and bought
      // being set.
      const order = ownOrders(call).find(each => each.order_no === order_no && each.goods) ?? refuse('订单不存在')
      const { bought, user, remarks, pay_time, received_at, order_status } = order
      return {
        ...orderRow(order), nickname: userByNo(call.books, user)!.nickname, contact_mobile: bought!.contact_mobile,
        ...bought!.address && addressTexts(bought!.address), appointment_time: bought!.appointment_time, pay_time: timeText(pay_time),
        finish_time: timeText(received_at), invalid_time: order_status === 4 ? timeText(invalidTime(order)) : '', remark: remarks,
      }
    },

    getOt_tdSettleList: call => ({
      list: call.params.pageOf(ownOrders(call).filter(isSettled), 10, 'page_size').map(order => {
        const { rebate, poundage, settle_amount } = settled(order)
        // Orders without goods are counter payments and show the shop's logo, a fixed title and a
        // count of 1.
        return {
          main_img: order.goods?.main_img ?? order.shop.logo, title: order.goods?.title ?? '在线付款',
          goods_count: order.bought?.goods_num ?? 1, real_price: yuan(order.pay_price), rebate: yuan(rebate), poundage: yuan(poundage),
          settle_amount: yuan(settle_amount), pay_time: timeText(order.pay_time),
        }
      }),
    }),

    postOt_onlineList: call => ({
      list: call.params.pageOf(ownOrders(call).filter(paidAs(3)), 10, 'page_size').map(order => (
        { ...paymentRow(order, userByNo(call.books, order.user)!), remarks: order.remarks })),
    }),

    postOt_offlineList: call => ({
      list: call.params.pageOf(ownOrders(call).filter(paidAs(4)), 10, 'page_size').map(order => (
        { ...paymentRow(order, userByNo(call.books, order.user)!), pay_type: order.pay_type })),
    }),
  },
}

/** Payments through the shop's own channel are never settled here. */
export const isSettled = ({ order_type, order_status }: LocalOrder) => order_type !== 4 && order_status === 3

/** The operator keeps 5 % of goods sales, and the payment service 0.6 % of every payment. */
export function settled({ pay_price, goods }: LocalOrder) {
  // From 10000 cents of goods, 500 and 60 are taken and 9440 settled; a counter payment of the
  // same size loses only the 60. Subtracting the rounded parts makes the three add up to pay_price
  // exactly.
  const rebate = goods ? Math.round(pay_price * 0.05) : 0
  const poundage = Math.round(pay_price * 0.006)
  return { rebate, poundage, settle_amount: pay_price - rebate - poundage }
}

/**
 * Counter orders are booked before they are paid, so those without a pay_time are left out.
 */
const paidAs = (type: 3 | 4) => ({ order_type, pay_time }: LocalOrder) => order_type === type && Boolean(pay_time)

const paymentRow = ({ order_no, pay_price, pay_time }: LocalOrder, { nickname }: { nickname: string }) =>
  ({ nickname, order_no, pay_price: yuan(pay_price), pay_time: timeText(pay_time) })

function orderRow({ order_no, order_status, goods, bought, pay_price, created_at }: LocalOrder) {
  const { goods_num, activity, check_award, courier } = bought!
  return {
    order_no, order_status, main_img: goods!.main_img, title: goods!.title, goods_num, pay_price: yuan(pay_price),
    created_at: timeText(created_at),
    ...activity && { activity_id: activity.id, activity_name: activity.name, green_pass: points(activity.green_pass), check_award },
    ...courier && { kdniao_order: courier },
  }
}
