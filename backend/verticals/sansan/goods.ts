/*
 * Turns slices of the mall's goods into goods of the schemes' own, with new ids, titles and
 * prices, and hands them to the shop service. An entry in `shelves` picks a slice and holds the
 * functions that reprice it. The two calls at the end run on import, so importing the module for
 * its effect alone is enough to make the goods known.
 */
import { ownBooks, type Books } from '../../books'
import { yuan } from '../../money'
import type { Goods, seedMall } from '../../seed/goods'
import { listGoods, showGoods } from '../../services/shop'

/** Goods sold by a scheme. `more` holds the fields that mall goods don't have. */
export interface SchemeGoods extends Goods {
  more?: object
}

interface Shelf {
  from: number
  count: number
  title: (title: string) => string
  price: (cents: number) => number
  more?: (cents: number) => object
}

/** By goods type: the mall goods that each scheme resells, with its own titles and prices. */
const shelves: Record<number, Shelf> = {
  7: { from: 8, count: 23, title: title => `【会员专享】${title}`, price: cents => Math.round(cents * 0.009) * 100 },
  9: { from: 20, count: 14, title: title => `【链动精选】${title}`, price: cents => Math.round(cents * 0.0095) * 100 },
  12: { from: 31, count: 12, title: title => `青穗源套餐 ${title}`, price: cents => Math.ceil(cents / 10_000) * 19_900 },
  13: { from: 12, count: 16, title: title => `【兑换】${title}`, price: cents => Math.round(cents * 0.0085) * 100 },
  14: {
    from: 40, count: 12, title: title => `团购套餐 ${title}`, price: cents => Math.ceil(cents / 10_000) * 29_900,
    // `cents` is the cheapest SKU's price after the scheme's repricing: 29_900 gives 358.8,
    // rounded to 359 whole yuan.
    more: cents => ({ green_pass_price: Math.round(cents * 1.2 / 100) }),
  },
  15: {
    from: 2, count: 12, title: title => `【寄售】${title}`, price: cents => Math.round(cents * 0.009) * 100,
    more: cents => ({ green_pass: Math.ceil(cents / 10_000), account_price: yuan(Math.round(cents * 0.85)) }),
  },
}

/**
 * Scheme ids are offset by type, so item 9 under type 7 becomes 80_709. Item ids must stay below
 * 100 to keep the types' ranges apart. The line price is raised to about 1.3 times the new price
 * where it is lower: 59_700 gives 77_600.
 */
const seedGoods = ({ goods }: ReturnType<typeof seedMall>): SchemeGoods[] =>
  Object.entries(shelves).flatMap(([type, { from, count, title, price, more }]) => goods.slice(from, from + count).map(item => ({
    ...item,
    more: more?.(price(Math.min(...item.sku_list.map(sku => sku.price)))),
    id: 80_000 + Number(type) * 100 + item.id,
    goods_type: Number(type),
    title: title(item.title),
    sku_list: item.sku_list.map(sku => ({
      ...sku, id: 80_000_000 + Number(type) * 100_000 + sku.id, price: price(sku.price), level_buy_price: price(sku.price),
      line_price: Math.max(sku.line_price, Math.round(price(sku.price) * 0.013) * 100),
    })),
  })))

const schemeGoods = ownBooks(({ mall }) => seedGoods(mall))

/**
 * Leaves out goods without a status, whereas the lookup by id below still finds them.
 */
export const goodsOfType = (books: Books, type: number) => schemeGoods(books).filter(each => each.goods_type === type && each.status)

/** Order types of the goods types sold through the mall's checkout. The others have their own checkout. */
const orderTypes: Record<number, number | undefined> = { 7: 12, 9: 13, 13: 15 }

showGoods((books, id) => {
  const goods = schemeGoods(books).find(each => each.id === id)
  return goods && { goods, more: goods.more, order_type: orderTypes[goods.goods_type] }
})

listGoods(goodsOfType)
