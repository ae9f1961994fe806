/*
 * Serves the coin top-ups for the short-video apps. Guests read the page and the amounts on sale;
 * members place, pay, list and delete orders. The order work is delegated to rechargeOrders, bound
 * here to the coinOrders list, while this code checks the deduction type and reshapes rows into
 * the field names and string statuses of this service.
 */
import { bannerPicture } from '../../pictures'
import { points, yuan } from '../../money'
import { blame, type Service } from '../../server/call'
import { timeText } from '../../times'
import { rechargeBooks } from './books'
import { priceRow, rechargeOrders } from './orders'
import { apps, type Recharge } from './seed'

const orders = rechargeOrders('kscoin', 'KB', books => rechargeBooks(books).coinOrders)

/** This service uses strings for the statuses that the recharge centre numbers. */
const states: Record<number, string> = { 1: 'wait_pay', 2: 'wait_charge', 4: 'charged', 7: 'cancel' }

export default {
  guest: {
    postRecTr_pages({ params }) {
      params.choice('type', [2])
      return {
        img: bannerPicture({ title: '短视频金币充值', subtitle: '官方直充，打赏更划算', tone: 'dark', icon: 'play', width: 702, height: 275 }),
        html: '<p>1. 请填写短视频账号绑定的手机号，充错账号无法退回。</p><p>2. 充值高峰期到账可能延迟，请耐心等待。</p><p>3. 金币仅限本人账号使用，未成年人请勿充值。</p>',
      }
    },
    postRecTr_products({ books, params }) {
      const app = params.choice('product', Object.values(apps))
      params.choice('device', ['IOS', '安卓'])
      return { list: rechargeBooks(books).coins.filter(({ isp }) => apps[isp] === app).map(priceRow) }
    },
  },
  member: {
    postRecTr_PlaceOrder(call) {
      // The type must be 1 even when no deduction is used; place checks use_coupon itself.
      if (call.params.integer('coupon_type') !== 1) blame('an unknown deduction')
      return orders.place(call, rechargeBooks(call.books).coins, call.params.mobile('charge_no'))
    },
    postRecTr_HandlePay: orders.pay,
    // The arrow delays reading orderRow until a call arrives. The constant is initialised further
    // down, so naming it directly here would throw while the module loads.
    postRecTr_orderList: call => orders.page(call).map(orderRow),
    postRecTr_orderDelete: orders.delete,
  },
} satisfies Service

/**
 * The rebate is one point per full 500 cents paid: 6500 cents give 13, and a remainder is dropped.
 */
const orderRow = ({ id, order_no, order_status, product, charge_no, pay_price, created_at }: Recharge) => ({
  id, order_no, order_status: states[order_status], order_type: apps[product.isp], product_name: product.title, charge_no,
  charge_amount: points(product.value), pay_price: yuan(pay_price), rebate_price: '0.00', rebate_point: Math.floor(pay_price / 500),
  created_at: timeText(created_at),
})
