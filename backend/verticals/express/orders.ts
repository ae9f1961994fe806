/*
 * Takes payment for courier orders and lets members list, inspect, track, cancel and refund them.
 * The handlers change the order objects held in `expressBooks` in place, so a payment or refund
 * shows up in the next list or detail reply. Paying the freight moves an order from `order_status`
 * 0 to 1 with `status_code` 1, the state in which a refund is possible. `postEx_pay` leaves the
 * amount and the effect of a payment to the expectation registered here under 'express'.
 */
import { ownOrder, teamOrders } from '../../kits/orders'
import { parcelNumber, trail } from '../../kits/parcels'
import { points, yuan } from '../../money'
import { expectPayments, pay, payBack } from '../../payments'
import { Done, refuse, type Service } from '../../server/call'
import { hour, timeText } from '../../times'
import { expressBooks, surchargeSum } from './books'
import type { CourierOrder } from './seed'

/** One order number is used for two payments: the freight, and later any weight surcharge. */
expectPayments('express', (books, number) => {
  const order = expressBooks(books).orders.find(each => each.order_sn === number)
  const { surcharge } = order ?? {}
  if (surcharge) {
    // Once a surcharge exists, the number stands for it for good. After it is paid `waits` is
    // false, and the freight below can't come up for payment a second time.
    return {
      orders: [surcharged(order!)], name: '快递补差', money: surchargeSum(surcharge), waits: !surcharge.paid,
      // Leaving status 99 takes the order out of the unpaid count in `postEx_checkOrder`.
      // `status_code` stays as it was, so a picked-up parcel reads as in transit again.
      paid: () => void (surcharge.paid = true, order!.order_status = 1),
    }
  }
  // An unknown order number yields undefined. The freight waits for payment in status 0 alone, so
  // a cancelled order can't be paid.
  return order && {
    orders: [order], name: '寄快递', money: order.pay_price, points: order.point_price, waits: order.order_status === 0,
    paid(pay_type) {
      const pay_time = Date.now()
      // The order's position in the list goes into the tracking number. Orders are appended and
      // not removed here, so positions don't shift.
      const way_bill = parcelNumber(pay_time, expressBooks(books).orders.indexOf(order), order.channel.prefix)
      Object.assign(order, { order_status: 1, status_code: 1, pay_type, pay_time, way_bill })
    },
  }
})

/** Paying the same object twice is a fault, so the surcharge needs its own object. */
const surcharges = new WeakMap<CourierOrder, { user: string }>()
function surcharged(order: CourierOrder): { user: string } {
  if (!surcharges.has(order)) surcharges.set(order, { user: order.user })
  return surcharges.get(order)!
}

export const orders: Service = {
  member: {
    postEx_pay: call => pay(call, 'express', { number: 'order_sn', money: 'pay_price' }),

    postEx_list({ books, params, user }) {
      const status = params.choice('order_status', [0, 1, 2, 3, 4, 99], { or: undefined })
      const { orders } = expressBooks(books)
      // Without a status in the request, all the user's orders match. `filter` makes a new array,
      // so reversing it for newest first leaves the order of the books alone.
      const rows = orders.filter(each => each.user === user.no && (status === undefined || each.order_status === status))
      return { data: params.pageOf(rows.reverse(), 10, 'page_size').map(orderRow) }
    },

    postEx_teamlist(call) {
      const rows = call.params.pageOf(teamOrders(call, expressBooks(call.books).orders), 10, 'page_size')
      // The order object is taken out of the row, and just its number and its amount in yuan are
      // put back.
      return { list: rows.map(({ order, ...row }) => ({ ...row, order_sn: order.order_sn, pay_price: yuan(order.pay_price) })) }
    },

    postEx_cancel(call) {
      const order = ownOrder(call, expressBooks(call.books).orders, 'order_sn')
      // Status 0 means that the freight is unpaid, so there is no money to return here. Paid
      // orders go through `postEx_refundOrder`.
      if (order.order_status !== 0) refuse('订单状态已变更，请刷新')
      Object.assign(order, { order_status: 2, status_code: 4 })
      return new Done('取消成功')
    },

    postEx_refundOrder(call) {
      const { books } = call
      const order = ownOrder(call, expressBooks(books).orders, 'order_sn')
      // Code 1 is set by the freight payment. Unpaid orders have 0, picked-up ones 2 and cancelled
      // ones 4, so a second refund is refused as well. An order found too heavy has code 2, which
      // keeps surcharges out of refunds.
      if (order.status_code !== 1) refuse('快递员已揽收，无法取消')
      Object.assign(order, { order_status: 4, status_code: 4, refund_status: 2 })
      const { order_sn: number, pay_price: money, point_price, pay_type } = order
      payBack(books, order, { name: '寄快递', number, money, points: point_price, pay_type: pay_type! })
      return new Done('取消成功，运费将原路退回')
    },

    postEx_queryTrance(call) {
      const { pay_time, received_at, status_code, sender, receiver, channel } = ownOrder(call, expressBooks(call.books).orders, 'order_sn')
      // Tracking starts with the pickup, and other orders get an empty list. Shipping is placed
      // one hour after payment, so an order with code 2 must have a `pay_time`.
      if (status_code !== 2) return []
      return trail({ shipped_at: pay_time! + hour, received_at }, sender.city, receiver.city, channel.name)
        .map(({ context, time }) => `${timeText(time)} ${context}`)
    },

    postEx_detail(call) {
      const { orders, award } = expressBooks(call.books)
      const order = ownOrder(call, orders, 'order_sn')
      // Points count whole yuan: 1350 cents at an award of 1 give 13 points, and an unpaid order
      // gives 0.
      return { ...orderRow(order), ...orderFacts(order), award_point: order.pay_time ? Math.floor(order.pay_price / 100) * award : 0 }
    },
  },
}

const statusNames = { 0: '待支付', 1: '运输中', 2: '用户取消', 3: '已完成', 4: '已退款', 99: '超重待补差' }

/**
 * `pay_status` follows `pay_time`, so a refunded order still shows as paid. Status 1 covers both
 * waiting and moving parcels, and `status_code` 1 is what selects the awaiting-pickup name.
 */
export const orderRow = (order: CourierOrder) => {
  const { order_sn, order_status, status_code, refund_status, channel, way_bill, sender, receiver } = order
  return {
    order_sn, order_status, status_code, refund_status, pay_status: order.pay_time ? 1 : 0, logo: channel.logo, way_bill,
    status_name: order_status === 1 && status_code === 1 ? '待揽收' : statusNames[order_status],
    sender_city: sender.city, sender: sender.name, receiver_city: receiver.city, receiver: receiver.name,
    created_at: timeText(order.created_at),
  }
}

/**
 * `price` is the amount due, while `pay_price` stays 0 until the freight is paid.
 * `record_supplement_price` keeps the surcharge total and `supplement_price` falls to 0 once it is
 * settled. With 2 extra kilos at 220 cents and 100 cents for packing, both start at 5.40.
 */
const orderFacts = ({ surcharge, ...order }: CourierOrder) => ({
  delivery_phone: order.status_code === 2 ? '13800008866' : '', package_name: order.package_name, package_weight: order.package_weight,
  channel_name: order.channel.name, freight: yuan(order.freight), insured: yuan(order.premium),
  point_price: points(order.point_price), coupon_price: yuan(order.coupon_price), company_discount: yuan(order.company_discount),
  remark: order.remark, out_trade_status: order.out_trade_status, out_trade_msg: order.out_trade_msg,
  rebate_price: '0.00', rebate_point: 0, price: yuan(order.pay_price), pay_price: yuan(order.pay_time ? order.pay_price : 0),
  refund_amount: yuan(order.refund_status ? order.pay_price : 0),
  overweight_weight: surcharge?.kilos ?? 0,
  overweight_freight: yuan(surcharge?.freight ?? 0), freight_haocai: yuan(surcharge?.packing ?? 0),
  change_bill_freight: yuan(surcharge?.returning ?? 0), freight_insured: yuan(surcharge?.insurance ?? 0),
  record_supplement_price: yuan(surcharge ? surchargeSum(surcharge) : 0),
  supplement_price: yuan(surcharge && !surcharge.paid ? surchargeSum(surcharge) : 0),
})
