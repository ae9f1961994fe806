/*
 * Keeps the local orders and moves them through their statuses: to pay, to use or done, then
 * expired or refunded. No timer does this. Reads go through caughtUp, which brings stale statuses
 * up to date before the caller sees them, so code that reads the stored orders directly could act
 * on an old status. The payment hook at the top and the member calls below share that list, and
 * both refund paths end in refund.
 */
import type { Books } from '../../books'
import { ownOrder, teamOrders } from '../../kits/orders'
import { points, yuan } from '../../money'
import { expectPayments, pay, payBack } from '../../payments'
import { isRefunded } from '../../raffles'
import type { Address } from '../../seed/addresses'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { addressTexts } from '../../services/address'
import { day, hour, seconds, timeText } from '../../times'
import { localBooks } from './books'
import type { Courier } from './couriers'
import { termsOf } from './goods'
import { voucherOf, type Voucher } from './records'
import type { LocalActivity, LocalGoods, LocalShop } from './seed'
import { metres, shopsAround } from './shops'

/** Any payment to a local shop. Amounts in cents. */
export interface LocalOrder {
  order_no: string
  user: string
  /** 1 goods, 3 paid at the counter, 4 paid through the shop's own channel or from the balance. */
  order_type: 1 | 3 | 4
  /** 1 to pay, 2 to use, 3 done, 4 expired, 5 refunded. */
  order_status: 1 | 2 | 3 | 4 | 5
  shop: LocalShop
  /** The amount to pay after the points deduction, and the points spent, in hundredths. */
  pay_price: number
  point_num: number
  remarks: string
  created_at: number
  pay_type?: number
  pay_time?: number
  /** When the shop fulfilled the order. */
  received_at?: number
  /** Set only for goods orders. */
  goods?: LocalGoods
  /**
   * Present on goods orders. Code here uses its absence, like that of goods, to recognise a plain
   * payment to the shop.
   */
  bought?: Purchase
}

/** The details of a goods order. */
export interface Purchase {
  /**
   * Also the number of vouchers issued, one for each unit.
   */
  goods_num: number
  /** 1 used in the shop, 2 delivered, 5 by appointment. */
  delivery_type: 1 | 2 | 5
  contact_mobile: string
  appointment_time: string
  address?: Address
  /** The raffle, and its result: 0 not drawn yet, 1 won, 2 lost. */
  activity?: LocalActivity
  check_award: 0 | 1 | 2
  /** Issued on payment. */
  vouchers: Voucher[]
  /** Booked by the shop. */
  courier?: Courier
}

// Looks up an order by its number for the payment module. The search runs on caughtUp, so an order
// left unpaid for more than two hours already has status 4 here and waits is false.
expectPayments('O2O', (books, number) => {
  const order = caughtUp(books).find(each => each.order_no === number)
  return order && {
    orders: [order],
    name: order.goods ? '本地生活' : order.shop.name,
    money: order.pay_price,
    points: order.point_num,
    passes: order.bought?.activity?.green_pass,
    waits: order.order_status === 1,
    // Goods still have to be used, so they go to status 2 and get their vouchers now. A plain
    // payment has nothing left to redeem and goes straight to 3. The pay_time set here also starts
    // the validity period that invalidTime computes.
    paid(pay_type) {
      Object.assign(order, { order_status: order.goods ? 2 : 3, pay_type, pay_time: Date.now() })
      if (order.bought) order.bought.vouchers = newVouchers(books, order.bought.goods_num)
    },
  }
})

export const orders: Service = {
  member: {
    postOt_payOrder: call => pay(call, 'O2O', { appTakes14: true }),

    postOt_OrderList(call) {
      const status = call.params.choice('order_status', [0, 1, 2, 3, 4, 5])
      call.params.text('title', { or: '' })
      // A status of 0 is falsy and so lists every status. The filter returns a new array, which
      // lets the sort below run without reordering the stored orders.
      const rows = caughtUp(call.books).filter(each => each.user === call.user.no && (!status || each.order_status === status))
      return { list: call.params.pageOf(rows.sort((a, b) => b.created_at - a.created_at), 10, 'page_size').map(orderRow) }
    },

    postOt_OrderTeamList: call => call.params.pageOf(teamOrders(call, caughtUp(call.books)), 10, 'page_size').map(({ order, ...row }) => ({
      nickname: row.nickname, trade_id: order.order_no, payprice: yuan(order.pay_price), credittype: row.credittype,
      settlement_price: row.settlement_price, second_type_name: row.second_type_name, settlement_time: row.settlement_time,
    })),

    postOt_OrderDetail(call) {
      const order = findOrder(call)
      const { shop, goods, bought, created_at, pay_time } = order
      const located = call.params.has('lat')
      // Matches by object identity, so an order must hold the very shop object kept in the books,
      // not a copy of it.
      const { address, away } = shopsAround(call).find(each => each.shop === shop)!
      return {
        order: {
          ...orderRow(order), ...bought?.address && addressTexts(bought.address),
          pay_limit_time: seconds(created_at + timeToPay), delivery_type: bought?.delivery_type ?? 0, goods_num: bought?.goods_num ?? 1, contact_mobile: bought?.contact_mobile ?? '',
          distance: located ? metres(away) : '', remarks: order.remarks, pay_type: order.pay_type ?? 0, pay_time: timeText(pay_time),
          real_price: yuan(order.pay_price),
          kdniao_order: bought?.courier ?? null,
        },
        goods: goods && {
          main_img: goods.main_img, title: goods.title, once_max_by_count: goods.once_max_by_count, content: goods.content,
          price: yuan(bought?.activity?.price ?? goods.price), ...termsOf(shop, goods),
        },
        merchant: { merchant_name: shop.name, shop_address_info: address },
        notice: goods ? '未使用的券码可随时申请退款' : '',
        codes: bought?.vouchers.map(({ id, verify_code, used_at }) => (
          { id, order_no: order.order_no, verify_code, verify_status: used_at ? 1 : 0 })) ?? [],
      }
    },

    postOt_OrderDelete(call) {
      const own = localBooks(call.books)
      const order = findOrder(call)
      // Paid goods that are still usable can't be deleted, since the buyer would lose the
      // vouchers. Orders in the other statuses, unpaid ones included, are dropped from the list
      // for good.
      if (order.order_status === 2) refuse('订单待使用，不可删除')
      own.orders = own.orders.filter(each => each !== order)
      return new Done('删除成功')
    },

    postOt_OrderRefund(call) {
      const order = findOrder(call)
      // findOrder has just applied expiry, so an order whose validity has run out shows 4 here and
      // is turned down.
      if (order.order_status !== 2) refuse('订单状态已变更，请刷新')
      // Refunds cover the whole order: with two vouchers and one of them used, nothing is paid
      // back.
      if (order.bought?.vouchers.some(({ used_at }) => used_at)) refuse('券码已使用，不可退款')
      refund(call.books, order)
      return new Done('退款成功')
    },
  },
}

export const findOrder = (call: MemberCall) => ownOrder(call, caughtUp(call.books), 'order_no')

/**
 * Also sent to the client as pay_limit_time, so the countdown and the actual expiry stay in step.
 */
const timeToPay = 2 * hour

/** All orders, after expiring those unpaid or unused for too long and refunding lost raffles. */
export function caughtUp(books: Books): LocalOrder[] {
  const { orders } = localBooks(books)
  for (const order of orders) {
    // Picks the deadline by status; statuses 3, 4 and 5 have no entry and never expire. An unpaid
    // order made at 10:00 turns to 4 on the first read after 12:00.
    const end = { 1: order.created_at + timeToPay, 2: order.goods && invalidTime(order) }[order.order_status as number]
    const { activity } = order.bought ?? {}
    // Tested before the deadline, so a raffle order that is due for a refund and also past its
    // validity ends as refunded, not expired.
    if (order.order_status === 2 && activity && isRefunded(order.bought!, activity, order.order_no)) refund(books, order)
    else if (end && Date.now() > end) order.order_status = 4
  }
  return orders
}

/**
 * Expects an order in status 2, which both callers check; such an order has been paid, so pay_type
 * is set. The change to 5 is what stops the next caughtUp from paying back a second time.
 */
function refund(books: Books, order: LocalOrder): void {
  order.order_status = 5
  const { order_no, pay_price, point_num, pay_type, bought } = order
  payBack(books, order, {
    name: '本地生活退款', number: order_no, money: pay_price, points: point_num, passes: bought?.activity?.green_pass, pay_type: pay_type!,
  })
}

/**
 * The list row, which the detail call also spreads into its answer. The rebate is 2% of the price,
 * rounded to a cent: 186.50 yuan is 18650 cents and gives 373.
 */
export function orderRow(order: LocalOrder) {
  const { order_no, order_status, order_type, shop, goods, bought, pay_price } = order
  return {
    order_no, order_status, order_type, merchant_name: shop.name, main_img: goods?.main_img ?? '', title: goods?.title ?? '',
    pay_price: yuan(pay_price), rebate_price: yuan(Math.round(pay_price * 0.02)), rebate_point: points(0),
    created_at: timeText(order.created_at), appointment_time: bought?.appointment_time ?? '',
    invalid_time: goods ? timeText(invalidTime(order)) : '',
    ...bought?.activity && {
      activity_id: bought.activity.id, activity_name: bought.activity.name, check_award: bought.check_award,
      green_pass: yuan(bought.activity.green_pass),
    },
  }
}

/**
 * Numbers come from a counter in the books that is raised before use: with lastVoucher at 40, two
 * units get 41 and 42. The counter never goes back, so ids aren't reused after a refund.
 */
function newVouchers(books: Books, count: number): Voucher[] {
  const own = localBooks(books)
  return Array.from({ length: count }, () => voucherOf(++own.lastVoucher))
}

/**
 * Counts from payment, or from creation while unpaid. Call it only for orders with goods, as a
 * plain payment has no valid_days to read.
 */
export const invalidTime = ({ goods, pay_time, created_at }: LocalOrder) => (pay_time ?? created_at) + goods!.valid_days * day
