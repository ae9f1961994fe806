import { teamOrders } from '../../kits/orders'
import { yuan } from '../../money'
import { matches } from '../../searching'
import type { Service } from '../../server/call'
import { timeText } from '../../times'
import { creationBooks } from './books'

/** Orders placed through a creator's content, and their commission. */
export const creatorOrders: Service = {
  member: {
    postCa_userList(call) {
      const { books, params, user } = call
      const status = params.choice('status', [-1, 0, 1, 2], { or: undefined })
      const account = params.text('delivery_person_id', { or: '' })
      const rows = creationBooks(books).orders.filter(each => each.user === user.no && matches(each.delivery_person_id, account) &&
        (status === undefined || (each.order_status === 3 ? 1 : each.order_status) === status))
      return {
        list: params.pageOf(rows, 20, 'page_size').map(({ user: _, points, created_at, pay_time, received_at, ...order }) => ({
          ...order, pay_price: yuan(order.pay_price), rebate_status: received_at ? 2 : 1,
          rebate_price: yuan(Math.round(order.pay_price * 0.06)),
          rebate_point: points, pay_time: timeText(pay_time), settlement_time: timeText(received_at),
        })),
      }
    },

    postCa_teamList(call) {
      const { books, params } = call
      const status = params.choice('status', [1, 2], { or: undefined })
      const [account, name] = [params.text('delivery_person_id', { or: '' }), params.text('nickname', { or: '' })]
      const rows = teamOrders(call, creationBooks(books).orders).filter(each => (status === undefined || each.status === status) &&
        matches(each.order.delivery_person_id, account) && matches(each.nickname, name))
      return {
        list: params.pageOf(rows, 20, 'page_size').map(({ order, avatar, nickname, status: rebate_status, second_type_name, ...earned }) => ({
          avatar, nickname, rebate_status, second_type_name, trade_id: order.trade_id, goods_name: order.goods_name,
          pay_price: yuan(order.pay_price),
          ...order.points ? { credittype: 'credit1', rebate: order.points } : { credittype: earned.credittype, rebate: earned.settlement_price },
          pay_time: timeText(order.pay_time), settlement_time: earned.settlement_time,
        })),
      }
    },
  },
}
