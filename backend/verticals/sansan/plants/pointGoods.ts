/*
 * Sells points mall goods for money plus points and puts what was paid for into the buyer's
 * warehouse as a new lot. Stock is taken when the order is placed and given back if it closes
 * unpaid; payment creates the lot that the warehouse handlers then work with.
 */
import { orderBook } from '../../../kits/orderBook'
import { points } from '../../../money'
import { blame, refuse, type MemberCall, type Service } from '../../../server/call'
import { goodsRow } from '../../../services/shop'
import { canSell, plantBooks, pointGoods, type PointOrder } from './books'

/** Paid goods go into the buyer's warehouse. */
const book = orderBook<PointOrder>('rzpoint', {
  name: '积分商品兑换', prefix: 'DH', orders: books => plantBooks(books).pointOrders,
  unpaid: 1, paid: 2, closed: 3, points: ({ point }) => point,
  // The lot starts in stock with no asking price. Its id is the next position, so lots must never
  // be removed from the array.
  onPaid({ user, goods, sku, goods_num }, books) {
    const { lots } = plantBooks(books)
    lots.push({ id: lots.length + 1, user, goods, sku, goods_num, status: 0, sell_price: 0 })
  },
  onClosed: ({ sku, goods_num }) => void (sku.stock += goods_num),
})

/**
 * Shared by preview and order, so both apply the same checks and prices. `pay_price` is in cents
 * and `point` in hundredths: 2 units at 1600 points make 3200_00.
 */
function wanted({ books, params }: MemberCall) {
  const [goods_id, sku_id] = [params.id('goods_id'), params.id('sku_id')]
  const goods = pointGoods(books).find(({ id }) => id === goods_id) ?? refuse('商品已下架')
  const sku = goods.sku_list.find(({ id }) => id === sku_id) ?? blame(`goods ${goods.id} have no SKU ${sku_id}`)
  const goods_num = params.integer('goods_num', { min: 1, max: 999 })
  if (goods_num > sku.stock) refuse('库存不足')
  return { goods, sku, goods_num, pay_price: sku.price * goods_num, point: sku.points * goods_num * 100 }
}

export const pointShop: Service = {
  guest: {
    getSanIn_pointGoodsList: ({ books, params }) => ({
      list: params.pageOf(pointGoods(books), 10, 'page_size').map(goods => ({
        ...goodsRow(goods), can_sell: Number(canSell(goods)), stock_num: goods.sku_list.reduce((sum, { stock }) => sum + stock, 0),
      })),
    }),
  },

  member: {
    getSanIn_pointSubmitInfo(call) {
      const { goods, sku, goods_num, pay_price, point } = wanted(call)
      return {
        goods_image: sku.spec_img || goods.main_img, goods_name: goods.title, goods_num, price: points(pay_price), points: sku.points,
        point: points(point),
      }
    },

    postSanIn_pointSubmitOrder(call) {
      const order = wanted(call)
      // `sku` is the shop's own object, so this lowers the stock that other buyers see; `onClosed`
      // reverses it.
      order.sku.stock -= order.goods_num
      return { order_no: book.add(call, order).order_no }
    },

    postSanIn_pointPay: call => book.pay(call, { money: 'amount', points: 'point' }),
  },
}
