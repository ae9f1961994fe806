/*
 * Sells the goods of local shops in two requests. The first prices the goods and stores a quote
 * under a new `pay_no`; the second turns that quote into an order and deletes it, so a quote leads
 * to one order at most. Shop, goods, activity and quantity come from the quote, while the delivery
 * details, remarks and use of points come from the second request. An activity replaces the goods'
 * price, limits the quantity to one and asks for green passes.
 */
import { greenPasses } from '../../greenPasses'
import { newNumber } from '../../kits/orders'
import { points, yuan } from '../../money'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { ownAddress } from '../../services/address'
import { localBooks } from './books'
import { findGoods } from './goods'
import type { Purchase } from './orders'
import type { LocalActivity, LocalGoods, LocalShop } from './seed'
import { shopsAround } from './shops'

/** A checkout quote. */
export interface Quote {
  user: string
  shop: LocalShop
  goods: LocalGoods
  activity?: LocalActivity
  goods_num: number
}

export const buying: Service = {
  member: {
    postOt_ConfirmOrder(call) {
      const { books, params, user } = call
      const { quotes } = localBooks(books)
      const { shop, goods, activity } = findGoods(call)
      const goods_num = params.integer('goods_num', { min: 1, max: activity ? 1 : goods.once_max_by_count })
      const pay_no = newNumber('C', [...quotes])
      const quote = { user: user.no, shop, goods, activity, goods_num }
      quotes.set(pay_no, quote)
      const money = deduction(quote)
      const { main_img, title, delivery_type, appointment, appointment_day, appointment_start, appointment_end } = goods
      return {
        main_img, title, shop_address_info: shopsAround(call).find(each => each.shop === shop)!.address,
        price: yuan((activity ?? goods).price), once_min_by_count: goods.once_min_by_count, once_max_by_count: goods.once_max_by_count,
        delivery_type, appointment, appointment_day, appointment_start, appointment_end,
        delivery_remark: appointment ? '请至少提前一小时预约，上门前会与您电话确认' : '高峰时段可能需要等位，敬请谅解',
        order_des: '付款后请在有效期内使用，未使用可随时退款', discount_money: yuan(money), discount_point: points(money * 100),
        ...activity && { green_pass: points(activity.green_pass) }, pay_no,
      }
    },

    postOt_CreateOrder(call) {
      const { books, params, user } = call
      const own = localBooks(books)
      const pay_no = params.text('pay_no')
      // A number that was never issued gets the same answer as one that has been used, since both
      // are simply absent from the map.
      const quote = own.quotes.get(pay_no) ?? refuse('订单已提交，请勿重复提交')
      const { shop, goods, activity, goods_num } = quote
      if (quote.user !== user.no) blame('somebody else\'s quote')
      // Without an activity both sides are undefined and match. Leaving out the id of a priced
      // activity is an error as well.
      if (activity?.id !== params.id('activity_id', { or: undefined })) blame('another activity than priced')
      // This just compares the passes held with what the activity asks for; none are taken here.
      if (activity && greenPasses.held(call) < activity.green_pass) refuse('通行证不足')
      const money = params.choice('open_point', [0, 1]) ? deduction(quote) : 0
      // `money` is in cents and `credit1` in hundredths of a point. At a cent per point, a
      // deduction of 500 cents needs 500 points, which is 50000 here.
      if (user.credit1 < money * 100) refuse('积分不足')

      own.quotes.delete(pay_no)
      const order_no = newNumber('S', own.orders)
      // Three pieces at 2000 cents with a `discount_money` of 100 each give a `pay_price` of 6000
      // - 300 = 5700 and a `point_num` of 30000.
      own.orders.push({
        order_no, user: user.no, order_type: 1, order_status: 1, shop, goods, remarks: params.text('remarks', { or: '' }),
        pay_price: (activity ?? goods).price * goods_num - money, point_num: money * 100, created_at: Date.now(),
        bought: { ...useOf(call, goods), goods_num, activity, check_award: 0, vouchers: [] },
      })
      return { order_no }
    },
  },
}

/** The points deduction, at a cent per point. Raffles have none. */
const deduction = ({ goods, activity, goods_num }: Quote) => (activity ? 0 : goods.discount_money * goods_num)

/** Reads the delivery type, contact, appointment time and address. */
function useOf(call: MemberCall, goods: LocalGoods): Pick<Purchase, 'delivery_type' | 'contact_mobile' | 'appointment_time' | 'address'> {
  const { params } = call
  const delivery_type = params.choice('delivery_type', [1, 2, 5])
  // Type 5 depends on the goods' `appointment` flag alone. For types 1 and 2 the goods must have
  // the same type, or 3, which allows both.
  const offered = delivery_type === 5 ? goods.appointment : goods.delivery_type === 3 || goods.delivery_type === delivery_type
  if (!offered) blame(`${goods.title} isn't sold that way`)
  const appointment_time = params.text('appointment_time', { or: '', pattern: /^\d{4}-\d\d-\d\d \d\d?:\d\d?$/ })
  if (delivery_type === 5 && !appointment_time) blame('an appointment without a time')
  // The address is needed for types 2 and 5. Spreading it gives the order an object of its own, so
  // replacing a field in the address book later doesn't alter the order.
  return {
    delivery_type, contact_mobile: params.mobile('contact_mobile'), appointment_time,
    ...delivery_type !== 1 && { address: { ...ownAddress(call) } },
  }
}
