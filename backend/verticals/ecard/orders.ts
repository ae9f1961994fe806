import { orderBook } from '../../kits/orderBook'
import { yuan } from '../../money'
import { Done, blame, refuse, type Service } from '../../server/call'
import { ownAddress } from '../../services/address'
import { cardBooks, issue } from './books'
import type { CardOrder, CardProduct } from './seed'

const book = orderBook<CardOrder>('ecard', {
  name: '购买卡密', prefix: 'EC', orders: books => cardBooks(books).orders, unpaid: 1, paid: 2, tabs: [1, 2, 3, 5],
  onPaid(order, books) {
    if (order.product.type === 1) order.received_at = order.pay_time
    issue(cardBooks(books), order)
  },
  /** Physical cards ship automatically some time after payment. */
  catchUp(order, books) {
    const shipped_at = (order.pay_time ?? 0) + cardBooks(books).pace
    const isWaiting = order.product.type === 2 && order.order_status === 2
    if (isWaiting && Date.now() > shipped_at) Object.assign(order, { order_status: 3, shipped_at })
  },
})

export const orders: Service = {
  guest: {
    getEc_getGoods({ books, params }) {
      const type = params.choice('type', [1, 2] as const)
      const rows = cardBooks(books).products.filter(each => each.type === type && each.status === 2)
      return { data: params.pageOf(rows, 10, 'page_size').map(productRow) }
    },

    getEc_detail({ books, params }) {
      const id = params.id('id')
      return productRow(cardBooks(books).products.find(each => each.id === id) ?? refuse('商品不存在或已下架'))
    },
  },

  member: {
    postEc_create(call) {
      const { books, params } = call
      const [line] = params.list('goods_list')
      const id = line?.id('goods_id')
      const product = cardBooks(books).products.find(each => each.id === id && each.status === 2) ?? refuse('商品异常或下架')
      if (product.errors) refuse(product.errors)
      if (params.integer('type') !== product.type) blame(`card ${id} is of another kind`)
      const goods_num = line!.integer('goods_num', { min: product.min_buy_num || 1, max: 2000 })
      const pay_price = product.sale_price * goods_num
      if (params.amount('pay_price') !== pay_price) blame(`these cards cost ${yuan(pay_price)}`, '订单金额有误')
      const { order_no } = book.add(call, {
        product, goods_num, pay_price, ...product.type === 2 && { address: { ...ownAddress(call) } },
      })
      return { order_no, pay_price: yuan(pay_price) }
    },

    postEc_pay: call => book.pay(call, { money: 'pay_price' }),

    getEc_list(call) {
      const type = call.params.choice('type', [1, 2], { or: 0 })
      const all = book.own(call).filter(({ product }) => !type || product.type === type)
      const count = (status: number) => all.filter(each => each.order_status === status).length
      return {
        data: book.page(call, all).map(orderRow),
        total_count: all.length, wait_pay_count: count(1), wait_send_count: count(2), wait_receive_count: count(3),
        complete_count: count(5),
      }
    },

    postEc_del(call) {
      book.remove(call, book.cancel(call))
      return new Done('订单已删除')
    },

    postEc_confirm(call) {
      const order = book.find(call)
      if (order.order_status !== 3) refuse('订单状态已变更，请刷新')
      Object.assign(order, { order_status: 5, received_at: Date.now() })
      return new Done('确认收货成功')
    },

    getEc_teamOrderList(call) {
      return {
        list: call.params.pageOf(book.team(call), 10, 'page_size').map(({ order, ...row }) => ({
          ...row, order_no: order.order_no, order_type: order.product.type, pay_price: yuan(order.pay_price),
          // For cards that grant only a level, the commission is paid in points.
          ...!order.product.point && { credittype: 'credit1', settlement_price: String(order.goods_num * 100) },
        })),
      }
    },
  },
}

const productRow = ({ level, sale_price, errors, ...product }: CardProduct) => ({
  ...product, sale_price: yuan(sale_price), send_user_level_name: level, can_buy: errors ? 0 : 1, errors,
})

const orderRow = ({ order_no, order_status, pay_price, product, goods_num }: CardOrder) => ({
  order_no, order_status, pay_price: yuan(pay_price),
  orderGoods: [{
    goods_id: product.id, card_name: product.card_name, thumb_front: product.thumb_front, goods_num, sale_price: yuan(product.sale_price),
  }],
})
