/*
 * Answers a member's requests about their own orders: reading them, paying, closing, reminding,
 * receiving and deleting. A handler gets its order through findOrder or ownOrders, which run
 * closeOverdue first, so the status it then checks is up to date. State changes are mostly handed
 * on to the order life, payment and shipping modules. Replies that show an order go through
 * orderRow and orderedLine, which turn stored amounts and times into text.
 */
import { afterSalesOf, isContested } from '../afterSales'
import type { Books } from '../books'
import { groupHasFormed, groupState } from '../buyingGroups'
import { trail } from '../kits/parcels'
import { points, yuan } from '../money'
import { close, closeOverdue, payLimit, protectLimit, receive } from '../orderLife'
import { pay } from '../payments'
import { sum, unitPrice } from '../pricing'
import { passesOf } from '../raffles'
import type { Line, Order } from '../seed/sales'
import { blame, Done, refuse, type MemberCall, type Service } from '../server/call'
import { isVirtual, ship } from '../shipping'
import { seconds, timeText } from '../times'
import { addressTexts } from './address'

/** Mall orders of every type, from listing to confirming receipt. */
export const orders: Service = {
  member: {
    postOr_orderListNew(call) {
      const { books, params } = call
      const status = params.choice('order_status', [0, 1, 2, 3, 5, 6] as const, { or: 0 as const })
      const type = params.integer('order_type', { or: 0 })
      // Zero means no filter, for the type as well as the status. Status 3 also brings in orders
      // of status 4, while asking for 5 gives only 5.
      const rows = ownOrders(call).filter(({ order_type, order_status }) =>
        (!type || order_type === type) && (!status || order_status === status || (status === 3 && order_status === 4)))
      // The filter has made a new array, so reversing it in place leaves the order of the books
      // alone.
      return { list: params.pageOf(rows.reverse()).map(each => orderRow(books, each)) }
    },

    postOr_orderDetailNew: call => detail(call, findOrder(call)),
    getSpe_orderDetail: call => detail(call, findOrder(call, 3)),
    getPre_orderDetail: call => detail(call, findOrder(call, 9)),

    postSpe_handle: call => payTraded(call, 3, 'shopTeam'),
    postPre_pay: call => payTraded(call, 9, 'shopPresale'),

    postOr_getPayLimitTime: call => ({ pay_limit_time: seconds(payLimit(findOrder(call))) }),

    postOr_closeReasonList(call) {
      findOrder(call)
      return call.books.settings.closeReasons
    },

    postOr_orderClose(call) {
      const order = findOrder(call)
      const reason = call.params.text('close_reason')
      // The reason has to be one of the configured texts word for word, since it is stored on the
      // order and shown again by payTraded.
      if (!call.books.settings.closeReasons.includes(reason)) blame(`no such reason: ${reason}`)
      expectStatus(order, [1], '订单已支付，请申请退款')
      close(call.books, order, reason)
      return new Done('订单已取消')
    },

    /** A reminder makes the merchant ship at once, unless the order is waiting for its group, its raffle or a refund. */
    postOr_orderRemind(call) {
      const order = findOrder(call)
      expectStatus(order, [2], '订单已发货')
      // The three early answers count as success, yet nothing is shipped. They must stay ahead of
      // the call to ship.
      if (order.group && !groupHasFormed(order)) return new Done('拼团成功后商家会尽快发货')
      // An award that is still undefined waits here too, as only exactly 1 lets the order pass.
      if (order.raffle && order.check_award !== 1) return new Done('开奖后商家为中奖者发货')
      if (isContested(call.books, order)) return new Done('退款处理中，商家暂不发货')
      ship(order)
      return new Done('已提醒商家尽快发货')
    },

    postOr_confirmReceipt(call) {
      const order = findOrder(call)
      expectStatus(order, [3, 4], '订单已确认收货')
      return new Done('确认收货成功', { point: receive(call.books, order) })
    },

    postOr_delete(call) {
      const order = findOrder(call)
      expectStatus(order, [5, 6], '订单还未完成，无法删除')
      // Only a flag: the order stays in the books, but ownOrders skips it from now on, so a later
      // request for it ends in 订单不存在.
      order.deleted = true
      return new Done('删除成功')
    },

    postOr_merchantMobile(call) {
      return { merchant_mobile: merchantOf(call.books, findOrder(call)).mobile }
    },

    postOr_expressInfo(call) {
      const order = findOrder(call)
      const { lines: [line], express } = order
      // The number sent must be that of the order's own parcel, so a trace can't be read by
      // guessing other numbers.
      if (!express || call.params.text('express_no') !== express.no) return blame('the trace of a parcel that there isn\'t', '暂无物流信息')
      const events = trail(order, merchantOf(call.books, order).ship_address, addressTexts(order.address).city)
      // Receipt wins over the event count. Without it, five events give 派送中 and four still give
      // 运输中. The picture is that of the first line only.
      return {
        goods_img: line!.sku.spec_img, express_no: express.no, company_name: express.company,
        trail: { state: order.received_at ? '已签收' : events.length > 4 ? '派送中' : '运输中', data: events.map(({ context, time }) => ({ context, time: timeText(time) })) },
      }
    },

    postOr_copyVirtualCard(call) {
      const id = call.params.id('id')
      // Searches just the cards that shownCards lets out, so a card of a paid but unshipped order
      // counts as missing.
      const card = ownOrders(call).flatMap(shownCards).find(each => each.id === id) ?? refuse('卡密不存在')
      card.click_num++
    },
  },
}

/**
 * Overdue orders are handled across the whole books, not only this user's, before the filter runs.
 */
export function ownOrders({ books, user }: MemberCall): Order[] {
  closeOverdue(books)
  return books.sales.orders.filter(each => each.user === user.no && !each.deleted)
}

/**
 * An order that is deleted or belongs to someone else is refused just like one that doesn't exist.
 * A type is checked only if given, and a mismatch is treated as a client fault.
 */
export function findOrder(call: MemberCall, type?: number): Order {
  const order_no = call.params.text('order_no')
  const order = ownOrders(call).find(each => each.order_no === order_no) ?? refuse('订单不存在')
  if (type && order.order_type !== type) blame(`order ${order_no} isn't of type ${type}`)
  return order
}

function payTraded(call: MemberCall, type: number, kind: 'shopTeam' | 'shopPresale') {
  const { order_no, trade_id, order_status, close_reason } = findOrder(call, type)
  // Comes before the trade_id check, so that a buyer who pays too late reads why the order was
  // closed.
  if (order_status === 6) refuse(close_reason ?? '订单已取消')
  if (call.params.text('trade_id') !== trade_id) blame(`${order_no} has another trade_id`)
  return pay(call, kind, { money: 'amount' })
}

/**
 * Refuses with the given text unless the status is one of those expected. Callers rely on refuse
 * not returning, so they change the order right after this call.
 */
function expectStatus({ order_status }: Order, expected: number[], otherwise: string): void {
  if (!expected.includes(order_status)) refuse(otherwise)
}

/**
 * Assumes that each order's spid belongs to a merchant in the mall; otherwise the callers fail on
 * reading its fields.
 */
const merchantOf = ({ mall }: Books, order: Order) => mall.merchants.find(({ id }) => id === order.spid)!

/**
 * Cards stay hidden in statuses 1, 2 and 6. The result is an array even for an order without
 * cards, which flatMap and the reply need.
 */
const shownCards = (order: Order) => ([3, 4, 5].includes(order.order_status) && order.virtual_cards) || []

/**
 * Lifts the merchant's name and logo out of the row to the top level and puts the remaining fields
 * under order.
 */
function detail({ books }: MemberCall, order: Order) {
  const { merchant_name, merchant_logo, ...own } = orderRow(books, order)
  // The default keeps a missing delivery time as the number 0, while 3 becomes 3天. A missing group
  // adds no key at all, and for a present one the computed status replaces any stored under that
  // name.
  const { group, delivery_days = 0 } = order
  return {
    merchant_name, merchant_logo, order: own, delivery_type: 1, delivery_days: delivery_days && `${delivery_days}天`,
    ...group && { group_order_info: { ...group, status: groupState(group) } },
  }
}

/**
 * The row shared by the list and the detail page. Points add up both parts, so 30 deducted and 120
 * in total give 150. Yes-or-no values go out as 0 or 1, and the raffle fields appear only for an
 * order with a raffle.
 */
export function orderRow(books: Books, order: Order) {
  const { order_no, trade_id, order_type, order_status, spid, lines, remarks, pay_type, express, close_reason = '', travellers = [] } = order
  const { name: merchant_name, logo: merchant_logo } = merchantOf(books, order)
  return {
    order_no, trade_id, order_type, order_status, spid, merchant_name, merchant_logo, remarks, pay_type, close_reason,
    pay_points: order.deduce_points + order.total_points, express_price: yuan(order.express_price), deduce_price: yuan(order.deduce_price),
    express_no: express?.no ?? '', company_name: express?.company ?? '', group_status: Number(groupHasFormed(order)),
    is_renzhong: Number(order.manage_type > 0), ...addressTexts(order.address),
    ...order.raffle && {
      activity_id: order.raffle.id, activity_name: order.raffle.name, check_award: order.check_award ?? 0,
      green_pass: points(passesOf(order)),
    },
    user_list: travellers, created_at: timeText(order.created_at), pay_time: timeText(order.pay_time),
    goods: {
      total_number: sum(lines, line => line.number), goods_price: yuan(order.goods_price), pay_price: yuan(order.pay_price),
      preferential_price: '0.00', coupon_price: yuan(order.coupon_price), is_all_virtual: Number(isVirtual(order)),
      virtual_cards: shownCards(order), goods_list: lines.map(line => orderedLine(books, line, order)),
    },
  }
}

/**
 * The price is for one unit, not multiplied by the number. The after-sales fields are worked out
 * per line, whereas the protection limit depends on the order and is the same on all its lines.
 */
function orderedLine(books: Books, line: Line, order: Order) {
  const { goods, sku, number } = line
  return {
    goods_id: goods.id, goods_sku_id: sku.id, title: goods.title, main_img: sku.spec_img, spec_param: sku.spec_values, number,
    price: yuan(unitPrice(line)), pay_points: sku.points, goods_form: order.form,
    green_pass_unit: points(order.raffle?.green_pass ?? 0), ...afterSalesOf(books, order, line),
    protect_limit_time: seconds(protectLimit(order)),
  }
}
