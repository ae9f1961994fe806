/*
 * Adds the top-up rules to a generic order book, once for each service, with its own order list
 * and number prefix. Placing checks the client's figures against the product before anything is
 * stored; paying and deleting first look the order up among the caller's own. The spread exposes
 * the book's other operations unchanged, while place, pay and delete are defined on top of it.
 */
import type { Books } from '../../books'
import { orderBook } from '../../kits/orderBook'
import { points, yuan } from '../../money'
import { blame, Done, refuse, type MemberCall } from '../../server/call'
import { rechargeBooks } from './books'
import type { Product, Recharge } from './seed'

/** A point is worth a cent. */
const pointsFor = (cents: number) => cents * 100

/** Order handling shared by the two top-up services. */
export function rechargeOrders(kind: 'voucherCenter' | 'kscoin', prefix: string, orders: (books: Books) => Recharge[]) {
  const book = orderBook<Recharge>(kind, {
    name: '充值', prefix, orders, unpaid: 1, paid: 2, closed: 7, tabs: [1, 4, 7],
    points: order => pointsFor(order.coupon_price),
    // Completes a paid order once the pace has elapsed. The receipt time is the due time, not the
    // moment of the check: an order paid at 10:00 and looked at by 10:30 was received at 10:01.
    catchUp(order, books) {
      const received_at = (order.pay_time ?? 0) + rechargeBooks(books).pace
      if (order.order_status === 2 && Date.now() > received_at) Object.assign(order, { order_status: 4, received_at })
    },
  })

  // Searches the caller's own orders only, so another member's id is answered like an unknown one.
  const find = (call: MemberCall) => {
    const id = call.params.id('id')
    return book.own(call).find(order => order.id === id) ?? refuse('订单不存在')
  }

  return {
    ...book,

    /** Creates an order. The prices that the client sends must match the product's. */
    place(call: MemberCall, products: readonly Product[], charge_no: string) {
      const { params, books, user } = call
      const id = params.id('product_id')
      const product = products.find(each => each.id === id) ?? refuse('该面额已下架')
      if (params.integer('isp') !== product.isp) blame(`${product.title} for another company`)
      const uses = params.choice('use_coupon', [0, 1]) === 1
      // A product at 9950 cents with a 100 cent deduction costs 9850, and takes 10000 hundredths
      // of a point, which is 100 points.
      const pay_price = product.price - (uses ? product.coupon_price : 0)
      // Both conditions are needed: small amounts have a zero deduction, and the port channel has
      // amounts but is not among the deducted sources.
      if (uses && !(product.coupon_price && rechargeBooks(books).deducted.has(product.source))) blame('a deduction that is not offered')
      if (params.amount('pay_price') !== pay_price) blame('another price than that of the product')
      // Both fields must match the product even when the deduction is not used.
      if (params.amount('coupon_price') !== product.coupon_price || params.amount('point_price') !== pointsFor(product.coupon_price)) {
        blame('another deduction than that of the product')
      }
      if (uses && user.credit1 < pointsFor(product.coupon_price)) refuse('积分不足')
      // The id follows the highest one, as deletions leave gaps that would make a count repeat an
      // id; the 0 covers an empty list. An unused deduction is stored as 0, so the book charges no
      // points for it.
      const { order_no } = book.add(call, {
        id: Math.max(0, ...orders(books).map(order => order.id)) + 1,
        product, charge_no, coupon_price: uses ? product.coupon_price : 0, pay_price,
      })
      return { order_no, pay_price: yuan(pay_price) }
    },

    pay(call: MemberCall) {
      // Pay requests from lists carry both the id and the order number.
      if (call.params.has('id') && find(call).order_no !== call.params.text('order_no')) blame('two orders in one payment')
      return book.pay(call, { money: 'pay_price' })
    },

    delete(call: MemberCall) {
      const order = find(call)
      // Only unpaid orders can go. The status may have changed since the client loaded its list.
      if (order.order_status !== 1) refuse('订单状态已变更，请刷新')
      book.remove(call, order)
      return new Done('删除成功')
    },
  }
}

/** The price fields common to both services. */
export const priceRow = ({ id, value, price, coupon_price, ys_tag }: Product) => ({
  id, par_value: yuan(value), sale_price: yuan(price), coupon_price: yuan(coupon_price),
  point_price: points(pointsFor(coupon_price)), ys_tag,
})
