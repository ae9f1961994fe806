/*
 * Runs the bargain activity from its goods list to the order. A bargain is created for one SKU,
 * other requests add cuts to it, then postCu_orderInfo quotes the price reached and
 * postCu_createOrder turns that quote into a mall order. Price and status aren't stored: they are
 * derived from the cuts and the clock whenever they are needed. Bargains are shared by their
 * cut_order_no, while listing, deleting and ordering are limited to the user who began them.
 */
import { userByNo } from '../../books'
import { newNumber } from '../../kits/orders'
import { yuan } from '../../money'
import { closeOverdue } from '../../orderLife'
import { blame, Done, refuse, type GuestCall, type MemberCall, type Service } from '../../server/call'
import { findQuote, placeQuoted, quoteLines, quoteReply } from '../../services/order'
import { minOf } from '../../services/shop'
import { seconds, timeText } from '../../times'
import { cut, cutSoFar, floorOf, limitOf, priceNow, statusOf, type Bargain, type BargainGoods } from './bargainSeed'
import { activityBooks } from './books'
import { lowestPrice, priceOf } from './offers'

/** Bargains: friends cut a price, and the initiator buys at the price reached, through a mall order. */
export const bargains: Service = {
  guest: {
    getCu_Banners: ({ books }) => activityBooks(books).banners.bargain.map(banner => ({ banner })),

    getCu_getGoodslist({ books, params }) {
      // Offers whose activity has ended drop out of the list here, while findGoods still finds
      // them by id.
      const goods = activityBooks(books).bargainGoods.filter(({ ends_at }) => ends_at > Date.now())
      return { list: params.pageOf(goods, 10, 'page_size').map(goodsRow) }
    },

    postCu_getGoodsDetail(call) {
      const offer = findGoods(call)
      const { goods: { sku_list }, ends_at, cut_count } = offer
      return {
        active_end_time: seconds(ends_at), cut_count, cut_stock: sku_list.reduce((total, { stock }) => total + stock, 0),
        goods_info: [{
          ...prices(offer),
          sku: sku_list.map(sku => ({
            cut_goods_id: offer.id, cut_sku_id: sku.id, price: yuan(priceOf(offer, sku)), stock: sku.stock, spec_img: sku.spec_img,
            spec_param: sku.spec_values,
          })),
        }],
      }
    },

    postCu_cutOrderDetail(call) {
      const bargain = findBargain(call)
      // Shows the newest cut first. toReversed makes a copy, so the stored order stays as it was.
      return {
        goods_info: progressOf(bargain, call),
        cut_info: bargain.cuts.toReversed().map(({ user, cut_price, at }) => {
          // Relies on the author of each cut being a known user.
          const { avatar, nickname } = userByNo(call.books, user)!
          return { avatar, nickname, created_at: timeText(at), cut_price: yuan(cut_price) }
        }),
        landing_url: 'https://m.veloria.example/cut?from=app', h5_url: 'https://m.veloria.example/',
      }
    },
  },

  member: {
    postCu_createCutOrder(call) {
      const { books, params, user } = call
      const { bargains: begun } = activityBooks(books)
      const offer = findGoods(call)
      const id = params.id('cut_sku_id')
      const sku = offer.goods.sku_list.find(each => each.id === id) ?? blame(`bargain goods ${offer.id} have no SKU ${id}`)
      if (!sku.stock) refuse('库存不足')
      // Starting again returns the bargain already under way for the same offer and SKU, whether
      // it is running or at the floor price. One that was ever ordered doesn't count, so a new one
      // begins. The comparison is by identity, so offer and sku must be stored as the original
      // objects.
      const running = ownBargains(call).find(each => each.offer === offer && each.sku === sku && !each.order && statusOf(each) < 3)
      if (running) return { cut_order_no: running.cut_order_no }
      const cut_order_no = newNumber('C', begun)
      // Deleting a bargain just sets a flag and leaves it in the array, so length + 1 isn't given
      // out twice.
      begun.push({ id: begun.length + 1, cut_order_no, user: user.no, offer, sku, cuts: [], started_at: Date.now() })
      return { cut_order_no }
    },

    postCu_orderCut(call) {
      const bargain = findBargain(call)
      const { user: { no } } = call
      // The status knows the end of the activity but not the bargain's own time limit, so that is
      // checked separately. The limit is one day after the start or the end of the activity,
      // whichever is earlier.
      if (statusOf(bargain) !== 1 || Date.now() > limitOf(bargain)) refuse('砍价已结束')
      // Each user has one cut per bargain, and the initiator may use theirs too.
      if (hasCut(bargain, no)) refuse('您已经砍过了')
      // From 10000 down to a floor of 6000, the first cut takes 45% of 4000 = 1800, the second 45%
      // of 2200 = 990, and the fourth whatever is left.
      cut(bargain, no)
      return new Done('砍价成功')
    },

    /** Omits bargains that were ordered: they appear in the mall's order list. */
    getCu_cutList(call) {
      const status = call.params.choice('cut_order_status', [1, 2, 3])
      // The filters produce a new array, so reversing it to show the newest first doesn't touch
      // the stored bargains.
      const rows = ownBargains(call).filter(each => !isOrdered(call, each) && statusOf(each) === status).reverse()
      return { list: call.params.pageOf(rows, 10, 'page_size').map(bargainRow) }
    },

    postCu_delCutOrder(call) {
      const id = call.params.id('cut_order_id')
      // Searching among the user's own bargains makes somebody else's id look like one that
      // doesn't exist.
      const bargain = ownBargains(call).find(each => each.id === id) ?? refuse('砍价订单不存在')
      if (statusOf(bargain) < 3) refuse('砍价还未结束，无法删除')
      bargain.deleted = true
      return new Done('删除成功')
    },

    postCu_orderInfo(call) {
      const bargain = findBargain(call)
      const { offer: { goods, not_min_price_buy }, sku } = bargain
      // Needed because findBargain accepts anybody's number, so that friends can open and cut the
      // bargain.
      if (!ownBargains(call).includes(bargain)) blame('somebody else\'s bargain', '砍价订单不存在')
      if (isOrdered(call, bargain)) refuse('该商品已下单，请到我的订单中查看')
      // A bargain at the floor price can be ordered even after the activity has ended, as statusOf
      // tests the price first. Before the floor, the offer must allow early buying.
      if (statusOf(bargain) === 3 || (statusOf(bargain) === 1 && !not_min_price_buy)) refuse('还没有砍到低价')
      // Passes on the price at this moment; cuts made afterwards don't change the number given
      // here.
      const quote = quoteLines(call, [{ goods, sku, number: 1, price: priceNow(bargain) }], { order: { order_type: 8 } })
      // The order request brings only the pay_id, so this link is how it gets back to the bargain.
      // The keys are weak, so an entry doesn't keep its quote in memory.
      bargainsQuoted.set(quote, bargain)
      // The quote has a single line, so the first merchant's entry is the one needed.
      const { merchant_logo, merchant_name, express_price, prompt, total_price } = quoteReply(call.books, quote).every_biz_money[0]!
      return {
        pay_id: quote.id, merchant_logo, merchant_name, main_img: sku.spec_img, title: goods.title, spec_param: sku.spec_values,
        now_price: yuan(priceNow(bargain)), unit_price: yuan(sku.price), express_price: express_price || '0.00', prompt, total_price,
      }
    },

    postCu_createOrder(call) {
      const quote = findQuote(call, 'pay_id')
      // The lookup is by identity and works as long as findQuote returns the same object that
      // quoteLines created. A pay_id from an ordinary checkout has no entry and ends here.
      const bargain = bargainsQuoted.get(quote) ?? blame('this was not quoted for a bargain')
      // Checked again because a bargain can be quoted several times before one of the quotes is
      // ordered.
      if (isOrdered(call, bargain)) refuse('该商品已下单，请到我的订单中查看')
      const { trade_id, total_amount } = placeQuoted(call, quote, { remarksFor: () => call.params.text('remark', { or: '' }) })
      // Takes the order just placed as the last in the array, so nothing may add another order
      // between these two lines. It replaces a cancelled order from an earlier attempt.
      bargain.order = call.books.sales.orders.at(-1)
      return { trade_id, total_price: total_amount }
    },
  },
}

/** Maps a quote to its bargain. */
const bargainsQuoted = new WeakMap<object, Bargain>()

function findGoods({ books, params }: GuestCall): BargainGoods {
  const id = params.id('cut_goods_id')
  return activityBooks(books).bargainGoods.find(each => each.id === id) ?? refuse('砍价活动已结束')
}

/**
 * Doesn't check who owns the bargain; handlers that need the initiator do that themselves.
 */
function findBargain({ books, params }: GuestCall): Bargain {
  const number = params.text('cut_order_no')
  return activityBooks(books).bargains.find(each => each.cut_order_no === number && !each.deleted) ?? refuse('砍价订单不存在')
}

const ownBargains = ({ books, user }: MemberCall) => activityBooks(books).bargains.filter(each => each.user === user.no && !each.deleted)

/** A cancelled order doesn't count, so the bargain can be ordered again. */
function isOrdered({ books }: MemberCall, { order }: Bargain): boolean {
  // Has to run before the status is read, so that an order it closes already counts as cancelled.
  closeOverdue(books)
  return Boolean(order) && order!.order_status !== 6
}

const hasCut = ({ cuts }: Bargain, no: string) => cuts.some(({ user }) => user === no)
/**
 * Rounds down, so 100 appears once the floor is reached and not before: 2790 cut out of 4000 is
 * 69.75 and shows as 69. The floor must lie below the SKU's price, since their difference is the
 * divisor.
 */
const percentOf = (bargain: Bargain) => Math.floor(cutSoFar(bargain) * 100 / (bargain.sku.price - floorOf(bargain)))
/**
 * The crossed comparison price is the mall's lowest selling price, not the SKUs' line_price.
 */
const prices = (offer: BargainGoods) => ({ min_price: yuan(lowestPrice(offer)), min_line_price: yuan(minOf(offer.goods, 'price')) })

const goodsRow = (offer: BargainGoods) => ({
  goods_id: offer.goods.id, cut_goods_id: offer.id, main_img: offer.goods.main_img, title: offer.goods.title, cut_count: offer.cut_count,
  ...prices(offer),
})

function bargainRow(bargain: Bargain) {
  const { id, cut_order_no, sku, offer: { id: cut_goods_id, goods } } = bargain
  return {
    id, cut_order_no, cut_order_status: statusOf(bargain), goods_id: goods.id, cut_goods_id, main_img: sku.spec_img, title: goods.title,
    percent: percentOf(bargain), min_price: yuan(floorOf(bargain)), limit_time: seconds(limitOf(bargain)),
  }
}

/**
 * The viewer may be a guest or a friend, for whom own is false. The initiator is offered their own
 * cut until they have used it.
 */
function progressOf(bargain: Bargain, { books, user }: GuestCall) {
  const { offer, sku, cuts } = bargain
  const now = priceNow(bargain)
  const own = user?.no === bargain.user
  return {
    main_img: sku.spec_img, title: offer.goods.title, spec_param: sku.spec_values, now_price: yuan(now), cut_count: cuts.length,
    cut_order_status: statusOf(bargain), limit_time: seconds(limitOf(bargain)), begin_time: timeText(offer.starts_at),
    end_time: timeText(offer.ends_at), already_cut_price: yuan(cutSoFar(bargain)), surplus_cut_price: yuan(now - floorOf(bargain)),
    percent: percentOf(bargain), show_cut_price: Number(own), self_cut_show_status: Number(own && !hasCut(bargain, bargain.user)),
    not_min_price_buy: offer.not_min_price_buy, share_type: activityBooks(books).shareType, wx_mp_original_id: 'gh_0000000000aa',
  }
}
