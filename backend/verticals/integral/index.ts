import { matches, forgetWords, recentWords, searchWord } from '../../searching'
import type { Goods } from '../../seed/goods'
import type { GuestCall, Service } from '../../server/call'
import { goodsRow, minOf } from '../../services/shop'
import { pointsBooks } from './books'
import { buying } from './buying'
import { draw } from './draw'
import { travellers } from './travellers'

type Section = 'points' | 'travel'

const searches = ({ books }: GuestCall, section: Section) => pointsBooks(books).searches[section]

/** Points-only goods have an empty price. */
function row(goods: Goods) {
  const { min_price, ...own } = goodsRow(goods)
  return { ...own, min_price: minOf(goods, 'price') ? min_price : '' }
}

function listGoods(call: GuestCall, section: Section) {
  const { books, params } = call
  const category = params.id('categoryId', { or: undefined })
  const word = searchWord(call, 'keyWord', searches(call, section))
  const sales = params.choice('field', ['sale_num', 'point'], { or: 'sale_num' }) === 'sale_num'
  const sign = params.choice('type', ['desc', 'asc'], { or: 'desc' }) === 'desc' ? -1 : 1
  const weight = (each: Goods) => (sales ? each.sale_num + each.virtual_sale_num : minOf(each, 'points'))
  const rows = books.offers[section].filter(each => (!category || each.category_id === category) && matches(each.title, word))
  return { list: params.pageOf(rows.sort((a, b) => sign * (weight(a) - weight(b)))).map(row) }
}

const head = ({ books }: GuestCall, section: Section) => {
  const { body: _, ...own } = pointsBooks(books).homes[section]
  return own
}
const body = ({ books }: GuestCall, section: Section) => ({ body: pointsBooks(books).homes[section].body })

/** The points mall and the tourism section share their handlers. */
const sections: Service = {
  guest: {
    postIn_indexHead: call => head(call, 'points'),
    postTo_indexHead: call => head(call, 'travel'),
    postIn_indexBody: call => body(call, 'points'),
    postTo_indexBody: call => body(call, 'travel'),
    postIn_pointCategory: ({ books }) => books.mall.categories.map(({ id, title }) => ({ id, title })),
    postTo_travelCategory: () => ['西部风光', '古城海岸', '山水亲子'].map((title, index) => ({ id: index + 1, title })),
    postIn_pointGoodsList: call => listGoods(call, 'points'),
    postTo_travelGoodsList: call => listGoods(call, 'travel'),
    postIn_getRecord: call => recentWords(call, searches(call, 'points')),
    postTo_getRecord: call => recentWords(call, searches(call, 'travel')),
    postIn_delRecord: call => forgetWords(call, searches(call, 'points')),
    postTo_delRecord: call => forgetWords(call, searches(call, 'travel')),
  },
}

export default [sections, buying, travellers, draw]
