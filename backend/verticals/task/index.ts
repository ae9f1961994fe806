import { ownBooks } from '../../books'
import { move, parseCents, points, yuan } from '../../money'
import { refuse, type Call, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'
import { seedDeals } from './deals'
import { seedBounties, seedCreditCards } from './seed'

export const taskBooks = ownBooks(() => ({ creditCards: seedCreditCards(), bounties: seedBounties(), deals: seedDeals() }))

/** Tasks and deals of outside providers. */
export default {
  guest: {
    postTa_CardProduct({ books, params }) {
      const id = params.id('product_id', { or: undefined })
      const word = params.text('productName', { or: '' })
      const rows = taskBooks(books).creditCards.filter(each => (!id || each.id === id) && each.productName.includes(word))
      return {
        list: params.pageOf(rows).map(({ self, indirect, commission, ...card }) =>
          ({ ...card, self_amount: yuan(self), jiantui_amount: yuan(indirect) })),
      }
    },

    getTa_sqTaskGetCat: ({ books }) => [...new Set(taskBooks(books).bounties.map(({ category }) => category))].map(name => ({ name })),

    getTa_sqTaskGetTasks({ books, params }) {
      const category = params.text('cat')
      const rows = taskBooks(books).bounties.filter(each => each.category === category)
      return { tasks: params.pageOf(rows, 10, 'page_size').map(each => ({ ...each, commission: yuan(each.commission) })) }
    },

    getTa_mtCats({ books, params }) {
      const parent = params.id('cat0_id', { or: 0 })
      return taskBooks(books).deals.categories.filter(each => each.parent === parent).map(({ id, cat_name }) => ({ id, cat_name }))
    },

    getTa_mtShops({ books, params }) {
      params.id('cat_id')
      params.text('latitude')
      params.text('longitude')
      const category = params.id('cat1_id')
      const rows = taskBooks(books).deals.deals.filter(each => each.category === category)
      const page = params.id('page')
      return {
        goods: rows.slice((page - 1) * 10, page * 10).map(({ origin, sell, category: _, ...deal }) =>
          ({ ...deal, origin_price: yuan(origin), sell_price: yuan(sell) })),
        has_next: rows.length > page * 10,
      }
    },

    getTa_mtGoodsAcLink: call => `${webPage('团购')}&goods=${dealOf(call).goods_id}`,
  },

  member: {
    postTa_CardProductCommission({ books, params, user }) {
      const id = params.id('product_id')
      const card = taskBooks(books).creditCards.find(each => each.id === id) ?? refuse('产品不存在')
      return {
        commission: card.commission.map(({ level, ...rates }) => ({ level_name: level, ...rates })),
        user_level: user.user_level.name,
      }
    },

    getTa_mtPointPrice: ({ params }) => {
      const { saved, asked } = quote(params)
      return { point_price: points(asked), coupon_price: yuan(saved) }
    },

    /** Takes the points for which a deal gets its lower price. */
    getTa_mtConsumePrice({ books, params, user }) {
      move(books, user, 'credit1', -quote(params).asked, { type: 4, name: '兑换团购券' })
    },

    getTa_mtGoodsLink: call => `${webPage('团购下单')}&goods=${dealOf(call).goods_id}`,
  },
} satisfies Service

/** Ten points for each yuan that a deal saves. */
function quote(params: Call['params']) {
  const saved = parseCents(params.text('original_price'))! - parseCents(params.text('sell_price'))!
  return { saved, asked: saved * 10 }
}

function dealOf({ books, params }: Call) {
  const id = params.text('goods_id')
  params.id('platform')
  params.id('biz_line')
  return taskBooks(books).deals.deals.find(each => each.goods_id === id) ?? refuse('商品已下架')
}
