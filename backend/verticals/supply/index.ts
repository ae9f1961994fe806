import { yuan } from '../../money'
import { matches, searchWord } from '../../searching'
import type { Service } from '../../server/call'
import { elementOf } from '../../services/design'
import { supplyBooks } from './books'
import { orders } from './orders'
import type { SupplyGoods } from './seed'

const catalogue: Service = {
  guest: {
    /** The goods of an element: the operator may have chosen a category. */
    getSu_goodsData({ books, params }) {
      const { category_id } = elementOf(books, params.id('id')).data
      const rows = supplyBooks(books).goods.filter(each => !category_id || each.cat_id === category_id)
      return { list: params.pageOf(rows).map(goodsRow) }
    },

    postSu_goodsList(call) {
      const { books, params } = call
      const [category, word] = [params.id('cat_id', { or: undefined }), searchWord(call, 'goods_name')]
      const rows = supplyBooks(books).goods.filter(each => (!category || each.cat_id === category) && matches(each.goods_name, word))
      return { goods: params.pageOf(rows).map(goodsRow) }
    },
  },
}

const goodsRow = ({ goods_exts, point_price, cost_price, market_price, ...row }: SupplyGoods) =>
  ({ ...row, point_price: yuan(point_price), cost_price: yuan(cost_price), market_price: yuan(market_price) })

export default [catalogue, orders]
