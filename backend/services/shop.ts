import { yuan } from '../money'
import type { Goods, Sku } from '../seed/goods'
import { refuse, type Service } from '../server/call'

export const shop: Service = {
  guest: {
    getSh_index: ({ books }) => ({ depth: 1, list: books.mall.categories.map(each => ({ ...each, ad_img: '', subs: [] })) }),

    postSh_goodsList({ books, params }) {
      const category = params.id('categoryId', { or: undefined })
      const word = params.text('keyWord', { or: '' })
      const column = params.choice('field', ['sort', 'sale_num', 'price', 'score'] as const, { or: 'sort' as const })
      const descends = params.choice('type', ['desc', 'asc'], { or: 'desc' }) === 'desc'
      const rows = books.mall.goods.filter(each => each.status && (!category || each.category_id === category) && each.title.includes(word))
      const weight = (each: Goods) => (column === 'price' ? minOf(each, 'price') : column === 'sort' ? -each.id : each.sale_num + each.virtual_sale_num)
      rows.sort((a, b) => (descends ? weight(b) - weight(a) : weight(a) - weight(b)))
      return { list: params.pageOf(rows, 20).map(goodsRow) }
    },

    getSh_goodsSku({ books, params }) {
      const id = params.id('good_id')
      const goods = books.mall.goods.find(each => each.id === id) ?? refuse('商品不存在')
      return { list: goods.sku_list.map(skuRow) }
    },
  },
}

const minOf = (goods: Goods, field: 'price' | 'line_price' | 'level_buy_price' | 'points') => Math.min(...goods.sku_list.map(sku => sku[field]))

/** A goods item as lists show it. */
export function goodsRow(goods: Goods) {
  const { id, goods_type, main_img, title, sale_num, virtual_sale_num } = goods
  return {
    id,
    goods_type,
    main_img,
    title,
    sale_num,
    virtual_sale_num,
    min_deduce_price: yuan(goods.min_deduce_price),
    min_price: yuan(minOf(goods, 'price')),
    min_points: minOf(goods, 'points'),
    min_line_price: yuan(minOf(goods, 'line_price')),
  }
}

export function skuRow(sku: Sku) {
  return { ...sku, price: yuan(sku.price), line_price: yuan(sku.line_price), level_buy_price: yuan(sku.level_buy_price) }
}
