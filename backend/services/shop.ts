/*
 * Serves the mall's goods lists, detail pages, coupons and collected goods, and exports lookups
 * and row builders for other services. Goods come from books.mall.goods and from finders and
 * shelves that showGoods and listGoods put into two module-level arrays, so what a lookup returns
 * depends on what was registered before the request. Prices stay in cents while they are filtered,
 * sorted and compared, and become text when a response row is built. Visits, claims and collected
 * goods are written straight into the arrays of books, where later requests find them.
 */
import type { Books, User } from '../books'
import { points, yuan } from '../money'
import { raffleOf } from '../raffles'
import { matches, searchWord } from '../searching'
import type { Category } from '../seed/categories'
import type { Coupon } from '../seed/coupons'
import type { Goods, Sku } from '../seed/goods'
import { Done, blame, refuse, type GuestCall, type Service } from '../server/call'

export const shop: Service = {
  guest: {
    // Depth 1 leaves subs empty, depth 2 lifts the third level up into subs, and depth 3 returns
    // the tree as it is. Other depths have no entry in the array that levelsOf indexes.
    getSh_index: ({ books: { mall: { depth, categories } } }) => ({ depth, list: levelsOf(categories, depth) }),

    postSh_goodsList(call) {
      const { books, params } = call
      // Type 1 stands for the mall's own list, which can be searched and sorted. Another type
      // skips those parameters and goes to the registered shelves.
      const type = params.integer('goods_type', { or: 1 })
      if (type === 1) return { list: params.pageOf(wantedGoods(call), 20).map(goodsRow) }
      // The shelves' results are joined in order of registration, so a shelf must return an empty
      // array for a type it doesn't hold. The fields of more are spread last and replace fields of
      // the same name in the row.
      return { list: params.pageOf(shelves.flatMap(shelf => shelf(books, type)), 10, 'page_size').map(each => ({ ...goodsRow(each), ...each.more })) }
    },

    postSh_shopDetail(call) {
      const { books, params, user } = call
      const { goods, more } = shownGoods(books, params.id('good_id'))
      const raffle = raffleOf(call, goods)
      if (user) {
        // Removing the earlier visit first leaves one entry per user and goods, with the latest
        // visit at the end of the array.
        books.visits = books.visits.filter(each => each.user !== user.no || each.goods !== goods.id)
        books.visits.push({ user: user.no, goods: goods.id, at: Date.now() })
      }
      // The order of the spreads matters: more can replace detail fields, and a raffle's price
      // then replaces min_price. Without a raffle, spreading the falsy value adds nothing.
      return {
        detail: {
          ...goodsDetail(books, goods, user), ...more,
          ...raffle && { min_price: yuan(raffle.price), green_pass: points(raffle.green_pass) },
        },
      }
    },

    getSh_goodsSku({ books, params }) {
      return { list: shownGoods(books, params.id('good_id')).goods.sku_list.map(skuRow) }
    },

    // A guest has no number to match a claim, so is_receive is 0 for them. A claim holds the
    // offered coupon object itself, which is why === is enough here.
    getSh_canCoupons: ({ books, params, user }) => couponsFor(books, findGoods(books, params.id('goods_id'))).map(each => ({
      ...couponRow(each),
      is_receive: Number(books.coupons.claimed.some(({ coupon, user: no }) => coupon === each && no === user?.no)),
    })),
  },

  member: {
    getSh_getCoupons({ books, params, user }) {
      const id = params.id('coupon_id')
      const { offered, claimed } = books.coupons
      const coupon = offered.find(each => each.id === id) ?? blame(`no such coupon: ${id}`)
      // A used coupon still counts as claimed, because the check ignores the used flag.
      if (claimed.some(each => each.coupon === coupon && each.user === user.no)) refuse('您已领取过该优惠券')
      // The first claim gets 1. The number stays unique as long as entries aren't removed from
      // claimed, since it comes from the array's length.
      const u_id = claimed.length + 1
      claimed.push({ u_id, coupons_no: `C${Date.now()}${u_id}`, user: user.no, coupon, claimed_at: Date.now(), used: false })
      return new Done('领取成功')
    },

    postSh_userCollect({ books, params, user }) {
      const goods = anyGoods(books, params.id('good_id'))
      // Collecting the same goods again succeeds but keeps the first entry, with its original time
      // and price. The price is the lowest SKU price at that moment, in cents.
      if (!collected(books, user, goods)) {
        books.collected.push({ user: user.no, goods: goods.id, at: Date.now(), price: minOf(goods, 'price') })
      }
      return new Done('收藏成功')
    },

    postSh_cancelCollect({ books, params, user }) {
      // If the goods weren't collected, own is undefined, the filter keeps all entries, and the
      // request still succeeds.
      const own = collected(books, user, anyGoods(books, params.id('good_id')))
      books.collected = books.collected.filter(each => each !== own)
      return new Done('已取消收藏')
    },
  },
}

/** The category tree cut to the operator's depth. Depth 2 omits the middle level. */
export const levelsOf = (categories: readonly Category[], depth: number): Category[] =>
  categories.map(each => ({ ...each, subs: [[], each.subs.flatMap(({ subs }) => subs), each.subs][depth - 1]! }))

/** Filters and sorts goods by the request's category, search term and sort order. */
export function wantedGoods(call: GuestCall): Goods[] {
  const { books, params } = call
  const category = params.id('categoryId', { or: undefined })
  const word = searchWord(call, 'keyWord')
  const column = params.choice('field', ['sort', 'sale_num', 'price', 'score'] as const, { or: 'sort' as const })
  const descends = params.choice('type', ['desc', 'asc'], { or: 'desc' }) === 'desc'
  // A higher weight comes first when descending. Ids are negated, so the default order starts with
  // the lowest id: 1 weighs -1 and precedes 2, which weighs -2. The score is a fixed number
  // derived from the id, for example 3 * 37 = 111, and 111 % 50 = 11.
  const weight = {
    sort: (each: Goods) => -each.id,
    sale_num: (each: Goods) => each.sale_num + each.virtual_sale_num,
    price: (each: Goods) => minOf(each, 'price'),
    score: (each: Goods) => (each.id * 37) % 50,
  }[column]
  // The filter returns a new array, so the in-place sort leaves the catalogue's own order alone.
  // Goods with equal weights keep their catalogue order, because the sort is stable.
  return books.mall.goods
    .filter(each => each.status && (!category || inCategory(each, category)) && matches(each.title, word))
    .sort((a, b) => (descends ? weight(b) - weight(a) : weight(a) - weight(b)))
}

/**
 * Doesn't look at status, so the page of goods that are off sale still opens. The check for
 * selling is in soldGoods.
 */
const findGoods = ({ mall }: Books, id: number) => mall.goods.find(each => each.id === id) ?? refuse('商品不存在')

/**
 * Goods that the mall doesn't list but can show on its pages, with extra response fields in `more`. Those with an `order_type` can also go
 * through the mall's checkout, and create orders of that type.
 */
interface Shown { goods: Goods; more?: object; order_type?: number }
/**
 * Must return undefined for an id it doesn't know: shownGoods stops at the first result.
 */
type FindShown = (books: Books, id: number) => Shown | undefined
const elsewhere: FindShown[] = []
export const showGoods = (find: FindShown) => void elsewhere.push(find)

/** Goods that the mall's list returns only when their type is requested. */
type Shelf = (books: Books, type: number) => (Goods & { more?: object })[]
/**
 * Filled through listGoods and read at request time, so a shelf takes effect from the moment it is
 * registered.
 */
const shelves: Shelf[] = []
export const listGoods = (shelf: Shelf) => void shelves.push(shelf)

/**
 * Registered finders take precedence over the mall here, so they win if an id exists in both. The
 * mall lookup comes last because it refuses an unknown id instead of returning undefined.
 */
function shownGoods(books: Books, id: number): Shown {
  for (const find of elsewhere) {
    const found = find(books, id)
    if (found) return found
  }
  return { goods: findGoods(books, id) }
}

/** Finds goods that the mall's checkout can sell, or refuses. */
export function soldGoods(books: Books, id: number): Shown {
  // Here the mall's goods take precedence. Goods from a finder count if they carry an order_type;
  // those that are merely shown are refused like goods off sale.
  const goods = books.mall.goods.find(each => each.id === id)
  const found = goods ? { goods } : elsewhere.map(find => find(books, id)).find(each => each?.order_type)
  // One test covers both cases: the optional chain gives undefined when nothing was found, and a
  // falsy status means off sale.
  return found?.goods.status ? found : refuse('商品已下架')
}

/** Finds goods of the mall, or of anything else that is sold through mall orders. */
export const anyGoods = (books: Books, id: number) =>
  Object.values(books.offers).flat().find(each => each.id === id) ?? shownGoods(books, id).goods

/** The response for a goods detail page. */
export function goodsDetail(books: Books, goods: Goods, user?: User) {
  // Relies on the spid of the goods matching a merchant, whose address and phone number are read
  // below.
  const merchant = books.mall.merchants.find(({ id }) => id === goods.spid)!
  const coupons_list = couponsFor(books, goods).map(each => ({ txt: couponText(each) }))
  // Takes out the fields that must not reach the client in raw form. What remains in own is sent
  // as it is, so a new internal field of Goods has to be added here. The SKU list and the minimum
  // deduction return below in another form.
  const { sku_list, reviews, min_deduce_price, category_id, subcategory_id, ...own } = goods
  return {
    ...own,
    ...goodsRow(goods),
    level_buy_price: yuan(minOf(goods, 'level_buy_price')),
    is_open_deduce: Number(min_deduce_price > 0),
    is_multi_spec: Number(sku_list.length > 1),
    stock_num: sku_list.reduce((sum, sku) => sum + sku.stock, 0),
    sku_list: sku_list.map(({ id, spec_img }) => ({ id, spec_img })),
    video_url: '',
    video_img_url: '',
    video_head_img: '',
    coupons: coupons_list.length ? { coupons_list } : undefined,
    ship_address: merchant.ship_address,
    express_value: '全国包邮',
    is_param: Number(goods.param_value.length > 0),
    evaluate: {
      evaluate_num: reviews.length,
      evaluate_list: reviews.map(({ avatar, nickname, content }) => ({ avatar, nickname, content })),
    },
    service_display: 1,
    merchant_mobile: merchant.mobile,
    store_display: 1,
    is_collect: Number(Boolean(user && collected(books, user, goods))),
  }
}

/**
 * Matches either of the two ids, so one request parameter serves both category levels.
 */
const inCategory = (goods: Goods, id: number) => [goods.category_id, goods.subcategory_id].includes(id)

/**
 * Returns the stored entry itself, not a copy; cancelling removes it by identity.
 */
const collected = (books: Books, user: User, goods: Goods) =>
  books.collected.find(each => each.user === user.no && each.goods === goods.id)

/**
 * A coupon without a spid is valid for goods of any merchant.
 */
const couponsFor = ({ coupons }: Books, { spid }: Goods) => coupons.offered.filter(each => !each.spid || each.spid === spid)

/** Formats yuan without a trailing ".00". */
const short = (cents: number) => yuan(cents).replace('.00', '')

/**
 * Type 3 needs no minimum spend. Type 2 gives a discount, and the remaining case takes off an
 * amount: consume 10000 and reduce 1000 read as 满100减10.
 */
function couponText({ type, consume, reduce, discount }: Coupon): string {
  if (type === 3) return `立减${short(reduce)}元`
  return `满${short(consume)}${type === 2 ? `享${discount}折` : `减${short(reduce)}`}`
}

/** A coupon as goods pages and checkouts show it. */
export const couponRow = ({ spid, consume, reduce, ...coupon }: Coupon) => ({ ...coupon, consume: short(consume), reduce: short(reduce) })

/**
 * Needs at least one SKU, since Math.min of nothing is Infinity. The lowest price and the lowest
 * line price may come from different SKUs.
 */
export const minOf = (goods: Goods, field: 'price' | 'line_price' | 'level_buy_price' | 'points') => Math.min(...goods.sku_list.map(sku => sku[field]))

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

/**
 * The SKU's other fields pass through unchanged, so an amount added to Sku needs its own
 * conversion here.
 */
export function skuRow(sku: Sku) {
  return { ...sku, price: yuan(sku.price), line_price: yuan(sku.line_price), level_buy_price: yuan(sku.level_buy_price) }
}
