/*
 * Lets guests browse seeded group-buy deals by category, and members trade points for a deal's
 * discount. The way through is categories, then a page of deals, then a link for one deal found by
 * dealOf. The points shown and the points charged both come from quote, so they agree for the same
 * two prices.
 */
import { ownBooks } from '../../books'
import { move, parseCents, points, yuan } from '../../money'
import { refuse, type Call, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'
import { seedDeals } from './dealSeed'

const dealBooks = ownBooks(seedDeals)

/** Group-buy deals of outside local-life services. */
export const deals: Service = {
  guest: {
    getTa_mtCats({ books, params }) {
      // Parent 0 selects the first-level categories; a first-level id selects those below it.
      const parent = params.id('cat0_id', { or: 0 })
      return dealBooks(books).categories.filter(each => each.parent === parent).map(({ id, cat_name }) => ({ id, cat_name }))
    },

    getTa_mtShops({ books, params }) {
      // These three are read but do not narrow the result; cat1_id alone picks the deals.
      params.id('cat_id')
      params.text('latitude')
      params.text('longitude')
      const category = params.id('cat1_id')
      const rows = dealBooks(books).deals.filter(each => each.category === category)
      // Pages count from 1 and hold ten deals. With 24 deals, page 2 takes rows 10 to 19 and has a
      // next page; page 3 takes the last four and has none.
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
    getTa_mtPointPrice: ({ params }) => {
      const { saved, asked } = quote(params)
      return { point_price: points(asked), coupon_price: yuan(saved) }
    },

    /** Charges the points for a deal's discount. */
    getTa_mtConsumePrice({ books, params, user }) {
      move(books, user, 'credit1', -quote(params).asked, { type: 4, name: '兑换团购券' })
    },

    getTa_mtGoodsLink: call => `${webPage('团购下单')}&goods=${dealOf(call).goods_id}`,
  },
}

/** Ten points for each yuan that a deal saves. */
function quote(params: Call['params']) {
  // Saved is in cents and asked in hundredths of points, hence the factor of 10: 236.00 against
  // 128.00 saves 10,800 cents and asks 108,000, which is 1,080 points.
  const saved = parseCents(params.text('original_price'))! - parseCents(params.text('sell_price'))!
  return { saved, asked: saved * 10 }
}

function dealOf({ books, params }: Call) {
  const id = params.text('goods_id')
  params.id('platform')
  params.id('biz_line')
  return dealBooks(books).deals.find(each => each.goods_id === id) ?? refuse('商品已下架')
}
