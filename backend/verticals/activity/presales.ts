import { yuan } from '../../money'
import type { Goods } from '../../seed/goods'
import { blame, refuse, type GuestCall, type Service } from '../../server/call'
import { findQuote, placeQuoted, quoteLines, quoteReply } from '../../services/order'
import { goodsDetail, minOf } from '../../services/shop'
import { seconds } from '../../times'
import { activityBooks, type Presale } from './books'

/** Presales: mall orders with a later, announced shipping date. */
export const presales: Service = {
  guest: {
    getPre_List({ books, params }) {
      const { banners, presales: terms } = activityBooks(books)
      return {
        activity_name: '新品预售', activity_slides: banners.presale,
        list: params.pageOf(books.offers.presale, 10, 'page_size').map(goods => ({
          advance_sale_goods_id: goods.id, main_img: goods.main_img, title: goods.title, min_price: yuan(minOf(goods, 'price')),
          original_min_price: yuan(minOf(goods, 'line_price')), sale_person_num: terms.get(goods.id)!.persons,
        })),
      }
    },

    getPre_detail(call) {
      const goods = findGoods(call)
      const terms = termsOf(call, goods)
      return { detail: { ...goodsDetail(call.books, goods), ...promiseOf(terms), end_time: seconds(terms.ends_at) } }
    },

    getPre_goodsSku: call => findGoods(call).sku_list.map(({ id, price, stock, spec_img, spec_values }) => (
      { advance_sale_sku_id: id, adv_price: yuan(price), adv_stock: stock, spec_img, spec_param: spec_values }
    )),
  },

  member: {
    postPre_orderExpenses(call) {
      const { books, params } = call
      const goods = findGoods(call)
      const terms = termsOf(call, goods)
      if (terms.ends_at < Date.now()) refuse('预售已结束')
      const id = params.id('goods_sku_id')
      if (params.id('advance_sale_sku_id') !== id) blame('goods_sku_id and advance_sale_sku_id contradict each other')
      const sku = goods.sku_list.find(each => each.id === id) ?? blame(`presale goods ${goods.id} have no SKU ${id}`)
      const number = params.integer('number', { min: 1, max: 1 })
      if (!sku.stock) refuse('库存不足')
      const quote = quoteLines(call, [{ goods, sku, number }], { order: { order_type: 9, delivery_days: terms.delivery_days } })
      return { ...quoteReply(books, quote), delivery: promiseOf(terms) }
    },

    postPre_placeOrder(call) {
      const { books, params } = call
      const quote = findQuote(call)
      if (quote.lines[0]!.sku.id !== params.id('advance_sale_goods_id')) blame('another SKU than the quoted one')
      const placed = placeQuoted(call, quote, { remarksFor: () => params.text('remarks', { or: '' }) })
      return { ...placed, order_no: books.sales.orders.filter(each => each.trade_id === placed.trade_id).map(({ order_no }) => order_no) }
    },
  },
}

function findGoods({ books, params }: GuestCall): Goods {
  const id = params.id('advance_sale_goods_id')
  return books.offers.presale.find(each => each.id === id) ?? refuse('商品不存在')
}

const termsOf = ({ books }: GuestCall, { id }: Goods) => activityBooks(books).presales.get(id)!
const promiseOf = ({ delivery_type, delivery_days }: Presale) => ({ delivery_type, delivery_days: `${delivery_days}天` })
