import { expectPayments, pay } from '../../payments'
import { refuse, type Service } from '../../server/call'
import { localBooks } from './books'
import type { LocalGoods, LocalShop } from './seed'

/** Whatever somebody pays a shop, in cents. */
export interface LocalOrder {
  order_no: string
  user: string
  /** 1 goods, 3 paid at the counter, 4 paid through the shop's own channel or from the balance. */
  order_type: 1 | 3 | 4
  /** 1 to pay, 2 to use, 3 done, 4 lapsed, 5 refunded. */
  order_status: 1 | 2 | 3 | 4 | 5
  shop: LocalShop
  /** Only of goods. */
  goods?: LocalGoods
  /** What is left to pay, and the points that have lowered it, in hundredths. */
  pay_price: number
  point_num: number
  remarks: string
  created_at: number
  pay_type?: number
  pay_time?: number
}

expectPayments('O2O', (books, number) => {
  const order = localBooks(books).orders.find(each => each.order_no === number)
  return order && {
    orders: [order],
    name: order.goods ? '本地生活' : order.shop.name,
    money: order.pay_price,
    points: order.point_num,
    waits: order.order_status === 1,
    paid: pay_type => void Object.assign(order, { order_status: order.goods ? 2 : 3, pay_type, pay_time: Date.now() }),
  }
})

export const orders: Service = {
  member: {
    postOt_payOrder: call => pay(call, 'O2O', { appTakes14: true }),

    /** A merchant takes a customer's voucher. */
    postOt_Verify({ books, params }) {
      const voucher = localBooks(books).vouchers.find(each => each.verify_url === params.text('verify_url')) ?? refuse('券码不存在')
      if (voucher.used) refuse('该券码已核销')
      voucher.used = true
    },
  },
}
