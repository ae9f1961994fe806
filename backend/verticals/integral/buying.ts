import type { Books } from '../../books'
import type { Goods } from '../../seed/goods'
import { blame, refuse, type GuestCall, type Service } from '../../server/call'
import { quoteLines, quoteReply } from '../../services/order'
import { goodsDetail, skuRow } from '../../services/shop'
import { orderedTravellers } from './travellers'

const findGoods = ({ offers }: Books, id: number): Goods =>
  [...offers.points, ...offers.travel].find(each => each.id === id && each.status) ?? refuse('商品不存在')

const asked = ({ books, params }: GuestCall) => findGoods(books, params.id('good_id'))

/** Every seventh product has a purchase limit of two. */
const limitOf = ({ id }: Goods) => (id % 7 ? 0 : 2)

/** Goods pages and checkouts of the points mall and the tourism section. They create mall orders. */
export const buying: Service = {
  guest: {
    postIn_shopDetail(call) {
      const goods = asked(call)
      const most = limitOf(goods)
      return { detail: {
        ...goodsDetail(call.books, goods, call.user), buy_limit_type: most ? 2 : 0, total_by_count: most, buy_limit_level: 0,
        once_min_by_count: '', once_max_by_count: most || '', ...goods.goods_type === 6 && { express_value: '电子凭证，无需配送' },
      } }
    },

    getIn_goodsSku: call => ({ list: asked(call).sku_list.map(skuRow) }),
  },

  member: {
    postIn_pointsPay(call) {
      const { books, params } = call
      const lines = params.list('goods_list').map(line => {
        const goods = findGoods(books, line.id('goods_id'))
        const id = line.id('goods_sku_id')
        const sku = goods.sku_list.find(each => each.id === id) ?? blame(`goods ${goods.id} have no SKU ${id}`)
        const number = line.integer('number', { min: 1, max: 999 })
        if (number > sku.stock) refuse('库存不足')
        if (limitOf(goods) && number > limitOf(goods)) refuse(`每日最多购买${limitOf(goods)}件`)
        return { goods, sku, number }
      })
      const journey = lines.some(({ goods }) => goods.goods_type === 6)
      return quoteReply(books, quoteLines(call, lines, {
        order: { order_type: journey ? 11 : 6 }, rest: placing => (journey ? { travellers: orderedTravellers(placing) } : {}),
      }))
    },
  },
}
