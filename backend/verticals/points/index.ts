/*
 * Searches, sorts and pages the goods of two sections with one function, which differs only in the
 * list of offers handed to it. Without parameters the best sellers come first.
 */
import type { Goods } from '../../seed/goods'
import type { GuestCall, Service } from '../../server/call'
import { goodsRow, minOf } from '../../services/shop'

/** The goods of the points mall and of the tourism section are listed alike. */
function listGoods(goods: readonly Goods[], { params }: GuestCall) {
  const category = params.id('categoryId', { or: undefined })
  const word = params.text('keyWord', { or: '' })
  const sales = params.choice('field', ['sale_num', 'point'], { or: 'sale_num' }) === 'sale_num'
  const sign = params.choice('type', ['desc', 'asc'], { or: 'desc' }) === 'desc' ? -1 : 1
  // Sales count real and virtual sales together; the other order goes by the lowest points price.
  const weight = (each: Goods) => (sales ? each.sale_num + each.virtual_sale_num : minOf(each, 'points'))
  const rows = goods.filter(each => (!category || each.category_id === category) && each.title.includes(word))
  // Sorting works in place, but on the new array from filter, so the books' offers keep their
  // order.
  return { list: params.pageOf(rows.sort((a, b) => sign * (weight(a) - weight(b)))).map(goodsRow) }
}

export default {
  guest: {
    postIn_pointGoodsList: call => listGoods(call.books.offers.points, call),
    postTo_travelGoodsList: call => listGoods(call.books.offers.travel, call),
  },
} satisfies Service
