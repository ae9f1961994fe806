/*
 * Lists affiliate orders, either the user's own or their team's, with filters for status, day,
 * order number and marketplace. `ordersOf` pairs each stored order with the row built for the
 * client, so the handler can filter on raw values and then send only the rows. Nothing here
 * changes an order.
 */
import { userByNo } from '../../books'
import { teamOrders } from '../../kits/orders'
import { yuan } from '../../money'
import { logoPicture } from '../../pictures'
import type { MemberCall, Service } from '../../server/call'
import { timeText } from '../../times'
import { taokeBooks } from './books'
import { marketplaces, type AffiliateOrder } from './seed'

const states = { 0: '已付款', 1: '已收货', 2: '已结算', [-1]: '已失效' }

/**
 * `earned` is already formatted, because own orders pass the buyer's rebate and team orders the
 * user's settlement. A void order shows no rebate, and the amount counts as an estimate until
 * status 2. Times that aren't set are left out, so a settled order shows three and a paid one a
 * single line.
 */
function orderRow({ trade_id, offer, pay_price, status, created_at, received_at, settled_at }: AffiliateOrder, earned: string) {
  return {
    trade_id,
    order_status: states[status],
    goods_img: offer.pictures[0],
    icon: logoPicture(marketplaces[offer.type - 1]!),
    goods_name: offer.title,
    rebate: status < 0 ? '' : `${status === 2 ? '返利' : '预估返利'}￥${earned}`,
    pay_price: yuan(pay_price),
    types: marketplaces[offer.type - 1],
    time: [['下单时间：', created_at], ['收货时间：', received_at], ['结算时间：', settled_at]]
      .flatMap(([name, at]) => (at ? [{ name, time: timeText(at as number) }] : [])),
  }
}

/** The user's own orders or their team's, each with its buyer. */
function ordersOf({ books, user }: MemberCall, whose: 'self' | 'team') {
  const { orders } = taokeBooks(books)
  if (whose === 'self') {
    const { avatar, nickname, user_level } = user
    return orders.filter(each => each.user === user.no)
      .map(order => ({ order, row: { ...orderRow(order, yuan(order.rebate)), avatar, nickname, level_icon: user_level.icon } }))
  }
  // `teamOrders` is given a `pay_time`, which an affiliate order lacks; the creation time stands
  // for it.
  return teamOrders({ books, user }, orders.map(each => ({ ...each, pay_time: each.created_at })))
    .filter(({ credittype }) => credittype === 'credit3') // These rows have no field that distinguishes points from money.
    .map(({ order, avatar, nickname, settlement_price, second_type_name }) => ({
      order,
      row: {
        ...orderRow(order, settlement_price), avatar, nickname, second_type_name, level_icon: userByNo(books, order.user)!.user_level.icon,
      },
    }))
}

export const orders: Service = {
  member: {
    // The index doubles as the marketplace code, so 京东 gets 2. The 0 of 全部 becomes an empty
    // string, meaning no filter.
    postTk_getScreen: () => ['全部', ...marketplaces].map((name, type) => ({ name, type: type || '' })),

    postTk_orderList(call) {
      const { params } = call
      // 0 is a real status, so a missing filter must be `undefined` and is compared as such below.
      const status = params.choice('status', [0, 1, 2, -1], { or: undefined })
      // Compared as a prefix of the formatted creation time. The empty default matches every
      // order, as it does for the order number, which may be any part of the full one.
      const day = params.text('time', { or: '', pattern: /^\d{4}-\d\d-\d\d$/ })
      const number = params.text('tradeId', { or: '' })
      const marketplace = params.choice('model', [1, 2, 3, 4, 5], { or: undefined })
      const found = ordersOf(call, params.choice('type', ['self', 'team'])).filter(({ order }) =>
        (status === undefined || order.status === status) && timeText(order.created_at).startsWith(day)
        && order.trade_id.includes(number) && (!marketplace || order.offer.type === marketplace))
      return { list: params.pageOf(found).map(({ row }) => row) }
    },
  },
}
