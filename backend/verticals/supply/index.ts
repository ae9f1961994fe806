import { yuan } from '../../money'
import { matches, searchWord } from '../../searching'
import type { Category } from '../../seed/categories'
import { refuse, type Service } from '../../server/call'
import { elementOf } from '../../services/design'
import { levelsOf } from '../../services/shop'
import { supplyBooks } from './books'
import { orders } from './orders'
import type { SupplyGoods } from './seed'

const catalogue: Service = {
  guest: {
    getSu_catsType: ({ books }) => ({ supply_category_type: supplyBooks(books).depth }),

    getSu_cats({ books }) {
      const { categories, depth } = supplyBooks(books)
      return levelsOf(categories, depth).map(categoryRow)
    },

    /** An element's goods, filtered by its configured category, if any. */
    getSu_goodsData({ books, params }) {
      const { category_id } = elementOf(books, params.id('id')).data
      const rows = onSale(supplyBooks(books).goods).filter(each => !category_id || isIn(each, Number(category_id)))
      return { list: params.pageOf(rows).map(goodsRow) }
    },

    postSu_goodsList(call) {
      const { books, params } = call
      const [category, word] = [params.id('cat_id', { or: undefined }), searchWord(call, 'goods_name')]
      const rows = onSale(supplyBooks(books).goods).filter(each => (!category || isIn(each, category)) && matches(each.goods_name, word))
      return { goods: params.pageOf(rows).map(goodsRow) }
    },

    postSu_goodsDetails({ books, params }) {
      const id = params.id('id')
      const goods = supplyBooks(books).goods.find(each => each.id === id) ?? refuse('商品不存在或已下架', { errMsg: '商品不存在或已下架' }, 500)
      const { goods_exts, subcategory_id, ...own } = goods
      return {
        ...own, ...prices(goods), stock_num: goods_exts.reduce((sum, { stock_num }) => sum + stock_num, 0),
        goods_exts: goods_exts.map(sku => ({ ...sku, cost_price: yuan(sku.cost_price) })),
      }
    },
  },
}

interface CategoryRow { id: number; cat_name: string; cat_image: string; children: CategoryRow[] }
const categoryRow = ({ id, title, image, subs }: Category): CategoryRow =>
  ({ id, cat_name: title, cat_image: image, children: subs.map(categoryRow) })

const onSale = (goods: readonly SupplyGoods[]) => goods.filter(({ status }) => status)
const isIn = (goods: SupplyGoods, category: number) => [goods.cat_id, goods.subcategory_id].includes(category)

const prices = ({ point_price, cost_price, market_price }: SupplyGoods) =>
  ({ point_price: yuan(point_price), cost_price: yuan(cost_price), market_price: yuan(market_price) })
const goodsRow = (goods: SupplyGoods) => ({ id: goods.id, main_img: goods.main_img, goods_name: goods.goods_name, ...prices(goods) })

export default [catalogue, orders]
