/*
 * Sells prepaid card codes and account top-ups. A face value with a codetype first needs a phone
 * verification, whose number and code then go into the order request; after that the order is paid
 * and delivers itself after a delay. The shared order book does the storing, finding, paging and
 * paying, while the handlers here check the request against the shelves and shape the answers.
 * Amounts stay in cents until a row is built.
 */
import { orderBook } from '../../kits/orderBook'
import { points, yuan } from '../../money'
import { blame, Done, refuse, type Call, type Service } from '../../server/call'
import { timeText } from '../../times'
import { privilegeBooks } from './books'
import type { FaceValue, PrivilegeOrder } from './seed'

const book = orderBook<PrivilegeOrder>('privilege', {
  name: '特权卡', prefix: 'TQ', orders: books => privilegeBooks(books).orders,
  unpaid: 0, paid: 5, closed: -1, tabs: [0, 5, 2, 6],
  points: order => pointsFor(order.coupon_price),
  /** Paid orders are delivered automatically. */
  catchUp(order, books) {
    const received_at = (order.pay_time ?? 0) + privilegeBooks(books).pace
    // There is no timer: a paid order turns from 5 to 2 when it is next caught up. With a pace of
    // 20 000 ms, an order paid at t gets t + 20 000 as its delivery time, even if it is first
    // looked at an hour later.
    if (order.order_status === 5 && Date.now() > received_at) Object.assign(order, { order_status: 2, received_at })
  },
})

export default {
  guest: {
    getPr_categoryProduct: ({ books }) => privilegeBooks(books).shelves.map(({ name, product }) => ({
      name, product: product.map(({ id, icon_url, product_name }) => ({ id, icon_url, product_name })),
    })),

    getPr_productCategorySpecDetail(call) {
      const { specs, ...product } = findProduct(call, 'id')
      return { ...product, specs: specs.map(({ name, spec }) => ({ name, spec: spec.map(faceRow) })) }
    },
  },

  member: {
    postPr_sendDx({ books, params }) {
      const { proofs } = privilegeBooks(books)
      const mobile = params.text('mobile')
      // Read only as a check; the value isn't used.
      params.id('gid')
      if (params.choice('op', ['send', 'submit', 'check']) === 'send') {
        if (!/^1\d{10}$/.test(mobile)) return null
        // Numbers follow the size of the map, so removing entries would hand out a number that is
        // still in use.
        const ordersn = `DX${proofs.size + 1}`
        proofs.set(ordersn, { mobile, checks: 0 })
        return { ordersn }
      }
      const proof = proofs.get(params.text('sms_order_sn', { or: '' })) ?? refuse('请先获取验证码')
      // The code is checked for its form alone, but the number must be the one the SMS was
      // requested for.
      if (params.raw.op === 'submit') return { code: isCode(params.text('code')) && proof.mobile === mobile ? 1 : 0 }
      // The first poll raises the count to 1 and answers 0; from the second on the answer is 1.
      return { state: ++proof.checks > 1 ? 1 : 0 }
    },

    postPr_create(call) {
      const { books, params, user } = call
      const product = findProduct(call, 'product_id')
      const id = params.id('specification_id')
      const face = product.specs.flatMap(({ spec }) => spec).find(each => each.id === id) ?? refuse('规格已下架')
      const account = params.text('charge_account', { or: '' })
      if (params.integer('buy_num') !== 1) blame('one card at a time')
      // The client sends back the deduction it displayed, so a price that has changed since stops
      // the order.
      if (params.amount('coupon_price', { or: 0 }) !== face.coupon_price) blame('another deduction than offered')
      if (face.product_type !== 4 && !account) blame('a top-up of no account')
      // The verified phone must equal the account to be charged, so a proof for one number can't
      // be used to top up another. Without a proof the mobile is undefined and never equals a
      // string.
      if (face.codetype) {
        const proof = privilegeBooks(books).proofs.get(params.text('sms_order_sn', { or: '' }))
        if (proof?.mobile !== account || !isCode(params.text('code'))) refuse('验证码错误')
      }
      const coupon_price = params.choice('use_coupon', [0, 1]) ? face.coupon_price : 0
      // credit1 counts hundredths of a point: a deduction of 340 cents needs a balance of 34 000.
      // This only checks the balance and deducts nothing.
      if (user.credit1 < pointsFor(coupon_price)) refuse('积分不足')
      const { order_no, pay_price } = book.add(call, { product, face, account, coupon_price, pay_price: face.real_price - coupon_price })
      return { order_sn: order_no, pay_price: yuan(pay_price) }
    },

    postPr_pay: call => book.pay(call, { number: 'order_sn', money: 'pay_price' }),

    postPr_list: call => ({ data: book.page(call).map(orderRow) }),

    postPr_teamList(call) {
      const rows = call.params.pageOf(book.team(call), 10, 'page_size')
      // The client knows just two states here: 2, delivered, becomes 1, and everything else
      // becomes 0.
      return { list: rows.map(({ order, status, ...row }) => ({ ...row, order_id: order.order_no, status: status === 2 ? 1 : 0 })) }
    },

    postPr_Del(call) {
      const order = book.find(call, 'order_id')
      // An order at 5 is paid but not yet delivered, so it can't be removed until it reaches 2.
      if (![0, 2].includes(order.order_status)) refuse('订单状态已变更，请刷新')
      book.remove(call, order)
      return new Done('操作成功')
    },
  },
} satisfies Service

/** A point is worth a cent. */
const pointsFor = (cents: number) => cents * 100
const isCode = (text: string) => /^\d{4,6}$/.test(text)

/**
 * `field` names the request parameter, because the detail page and the order request call the
 * product's id differently.
 */
function findProduct({ books, params }: Call, field: string) {
  const id = params.id(field)
  return privilegeBooks(books).shelves.flatMap(({ product }) => product).find(each => each.id === id) ?? refuse('商品已下架')
}

const faceRow = ({ coupon_price, real_price, official_price, ...face }: FaceValue) => ({
  ...face, real_price: yuan(real_price), official_price: yuan(official_price),
  // The service sends "" if there is no points deduction.
  coupon_price: coupon_price ? yuan(coupon_price) : '', point_price: points(pointsFor(coupon_price)),
})

/**
 * The rebate is 3% of the amount paid, so 2 000 cents give 60. A code is shown only for card
 * products that have been delivered; it is derived from the creation time and the face id, so
 * repeated requests show the same one.
 */
const orderRow = ({ order_no: order_id, order_status, product, face, account, coupon_price, pay_price, created_at }: PrivilegeOrder) => ({
  order_id, order_status, account, product_id: product.id, product_name: product.product_name, product_image: product.product_image,
  specification_name: face.specification_name, product_type: face.product_type, buy_num: 1,
  total_price: yuan(face.real_price), real_total_price: yuan(pay_price), coupon_price: yuan(coupon_price),
  rebate_price: yuan(Math.round(pay_price * 0.03)), rebate_point: 0, created_at: timeText(created_at),
  chongzhiba_order_info: face.product_type === 4 && order_status === 2 ? `卡号 ${created_at} 密码 ${face.id}${created_at % 100_000}` : '',
})
