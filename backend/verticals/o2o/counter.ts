/*
 * Takes payments made to a shop directly, without goods being chosen. Both member routes find the
 * shop from the request, make their checks, and only then have book() add an order at status 1 to
 * the shared local books, so a refused request leaves no order behind. A type 3 order may be
 * discounted against points and only its number is returned, while a type 4 order is sent to pay()
 * within the same call.
 */
import { newNumber } from '../../kits/orders'
import { pay } from '../../payments'
import { refuse, type MemberCall, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'
import { checkTradingPassword } from '../../services/user'
import { localBooks } from './books'
import type { LocalOrder } from './orders'
import { findShop } from './shops'

/** Payments at the shop's counter. */
export const counter: Service = {
  guest: {
    postOt_OfflineIndex(call) {
      const { logo, name, channel } = findShop(call, 'id')
      return { logo, merchant_name: name, type: channel }
    },
  },

  member: {
    /** A point is worth a cent. */
    postOt_pointInfo(call) {
      const { discount_rate } = findShop(call, 'smid')
      return { discount_rate, integral_ratio: 100, open_discount: discount_rate ? 1 : 0 }
    },

    postOt_OnlineOrder(call) {
      const { params, user } = call
      const shop = findShop(call, 'smid')
      const asked = params.amount('pay_price', { min: 1 })
      const remarks = params.text('remarks', { or: '', max: 20 })
      const rate = params.choice('open_point_discount', [0, 1]) ? shop.discount_rate : 0
      const pay_price = Math.round(asked * (100 - rate) / 100)
      // An amount of 1000 at a rate of 5 gives a pay_price of 950 and a point_num of 5000, so each
      // cent taken off needs 100 units of credit1.
      const point_num = (asked - pay_price) * 100
      if (user.credit1 < point_num) refuse('积分不足')
      return { order_no: book(call, { order_type: 3, shop, pay_price, point_num, remarks }).order_no }
    },

    postOt_OfflineOrder(call) {
      const { params, user } = call
      const shop = findShop(call, 'smid')
      if (params.id('pmid') !== shop.pmid) refuse('商户信息不符')
      params.integer('uid')
      const pay_price = params.amount('pay_price', { min: 1 })
      const fromBalance = params.choice('platform', [1, 3]) === 3
      if (fromBalance) {
        checkTradingPassword(user, params.text('password', { or: '' }))
        if (user.credit2 < pay_price) refuse('余额不足')
      }
      const { order_no } = book(call, { order_type: 4, shop, pay_price, point_num: 0, remarks: '' })
      const answer = pay(call, 'O2O', { made: order_no, type: 'platform' })
      if (fromBalance) return answer
      // The payment number is cut out of the answer's text as a whole word such as P123; with no
      // match, destructuring null throws.
      const [payment] = /\bP\d+\b/.exec(String(answer))!
      const address = `${webPage('支付宝付款')}&order=${payment}`
      return { qrcode: address, qrData: address, url: address }
    },
  },
}

function book({ books, user }: MemberCall, own: Pick<LocalOrder, 'order_type' | 'shop' | 'pay_price' | 'point_num' | 'remarks'>) {
  const { orders } = localBooks(books)
  const order: LocalOrder = { order_no: newNumber('B', orders), user: user.no, order_status: 1, created_at: Date.now(), ...own }
  orders.push(order)
  return order
}
