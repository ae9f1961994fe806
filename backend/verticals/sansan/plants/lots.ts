/*
 * Runs the life of a warehouse lot: a member offers it for sale, reprices it, withdraws it, buys
 * somebody else's or has their own mailed. Two states must agree, the lot's `status` and the
 * `order_status` of the orders that point to it. An offer stays open to all buyers until one pays,
 * so whatever ends or reprices it also closes the unpaid orders through `closeOrders`. Mailing
 * uses the same order book, with no seller and no payment. Handlers get their lot from `ownLot` or
 * `lotOnSale`, which check owner and status before anything changes.
 */
import { orderBook } from '../../../kits/orderBook'
import { parcelNumber, usualCarrier } from '../../../kits/parcels'
import { move, points } from '../../../money'
import { userByNo } from '../../../books'
import { blame, Done, refuse, type MemberCall, type Service } from '../../../server/call'
import { addressTexts, ownAddress } from '../../../services/address'
import { checkTradingPassword } from '../../../services/user'
import { timeText } from '../../../times'
import { canSell, plantBooks, priceRange, type Lot, type LotOrder } from './books'

/** Lot orders. If several users order the same lot, the first to pay gets it. */
const book = orderBook<LotOrder>('rztrade', {
  name: '交易大厅', prefix: 'JY', orders: books => plantBooks(books).orders,
  unpaid: 0, paid: 1, closed: 4, points: ({ point }) => point,
  // Marks the lot sold, pays the seller the money into `credit2` and the points into `credit1`,
  // then closes the rival orders. The paid order must have left status 0 by then, or `closeOrders`
  // would close it too. The lot object stays with the seller as sold; the buyer gets no new lot
  // here.
  onPaid(order, books) {
    const { lot, seller, pay_price, point, order_no: remarks } = order
    lot.status = 2
    const why = { type: 2, name: '交易大厅出售', remarks }
    if (pay_price) move(books, userByNo(books, seller)!, 'credit2', pay_price, why)
    if (point) move(books, userByNo(books, seller)!, 'credit1', point, why)
    closeOrders(order.lot, plantBooks(books).orders)
  },
  // Shipping is worked out from the clock instead of a timer. The time recorded is the payment
  // time plus `pace`, however late the check runs: with 12 hours, an order paid at 08:00 counts as
  // shipped at 20:00.
  catchUp(order, books) {
    const shipped_at = (order.pay_time ?? 0) + plantBooks(books).pace
    if (order.order_status === 1 && Date.now() > shipped_at) Object.assign(order, { order_status: 2, shipped_at })
  },
})

/** Closes a lot's unpaid orders, because it is no longer available or its price has changed. */
function closeOrders(lot: Lot, orders: LotOrder[]) {
  // Status 0 is the only falsy one, so paid, shipped, received and closed orders are left alone.
  // Lots are matched by identity, so orders must hold the lot object itself and not a copy.
  for (const order of orders) if (order.lot === lot && !order.order_status) order.order_status = 4
}

const findLot = ({ books, params }: MemberCall, field: string) => {
  const id = params.id(field)
  return plantBooks(books).lots.find(lot => lot.id === id) ?? refuse('商品不存在')
}

/**
 * Returns the caller's lot if its status is among `states`. Somebody else's lot gets the same text
 * as a missing one.
 */
function ownLot(call: MemberCall, ...states: Lot['status'][]): Lot {
  const lot = findLot(call, 'id')
  if (lot.user !== call.user.no) blame(`lot ${lot.id} is somebody else's`, '商品不存在')
  if (!states.includes(lot.status)) refuse('商品状态已变更，请刷新')
  return lot
}

/**
 * Used for both the preview and the order, since the lot may be sold or withdrawn between the two.
 */
function lotOnSale(call: MemberCall, field: string): Lot {
  const lot = findLot(call, field)
  if (lot.user === call.user.no) blame(`lot ${lot.id} is the buyer's own`, '不能购买自己的商品')
  return lot.status === 1 ? lot : refuse('来晚一步，该商品已售出或下架')
}

/** A resale also costs a part of the goods' original points price. */
const pointsOf = ({ sku, goods_num }: Lot) => Math.round(sku.points * goods_num / 10) * 100

const row = ({ id, goods, sku, goods_num }: Lot) =>
  ({ id, goods_image: sku.spec_img || goods.main_img, goods_name: goods.title, goods_num })

const lotRow = (lot: Lot) => {
  const [min_sell_price, max_sell_price] = priceRange(lot)
  return {
    ...row(lot), sell_price: points(lot.sell_price), min_sell_price: points(min_sell_price), max_sell_price: points(max_sell_price),
    can_sell: Number(canSell(lot.goods)),
  }
}

const masked = (mobile: string) => `${mobile.slice(0, 3)}****${mobile.slice(-4)}`

/**
 * Serves purchases and mailings alike; `seller` tells them apart. The parcel number is derived
 * from `shipped_at`, so it stays empty until the order has shipped. A mailed lot has no `pay_type`
 * and falls through to an empty text.
 */
function detail({ books }: MemberCall, order: LotOrder) {
  const { lot, address, shipped_at } = order
  const { name, mobile, province, city, area, address: street } = addressTexts(address)
  return {
    ...row(lot), order_id: order.id, status: order.order_status, name, mobile, address: [province, city, area, street].join(' '),
    order_type: order.seller ? '交易大厅购买' : '邮寄到家', order_price: points(order.pay_price), order_no: order.order_no,
    pay_type: { 1: '支付宝支付', 2: '微信支付', 3: '余额支付', 4: '积分支付', 7: '微信支付' }[order.pay_type ?? 0] ?? '',
    express_info: shipped_at ? `${usualCarrier} ${parcelNumber(shipped_at, order.id)}` : '', created_at: timeText(order.created_at),
    ...order.seller && { seller_name: userByNo(books, order.seller)!.nickname },
  }
}

/** Members' warehouse lots: listing them, trading them on the floor, and having them mailed home. */
export const lots: Service = {
  member: {
    getSanIn_storageList({ books, params, user }) {
      const status = params.choice('status', [0, 1, 2, 3])
      const rows = plantBooks(books).lots.filter(lot => lot.user === user.no && lot.status === status).toReversed()
      return { storages: params.pageOf(rows).map(lotRow) }
    },

    postSanIn_sellOrder(call) {
      // Accepting status 1 as well lets the same call change the price of a lot already on sale.
      const lot = ownLot(call, 0, 1)
      const price = call.params.amount('price')
      const [least, most] = priceRange(lot)
      // Both limits are allowed. For a line price of 99.90 they are 50.00 and 89.90, as
      // `priceRange` rounds to ten cents.
      if (price < least || price > most) blame(`lot ${lot.id} can't cost ${price}`, '价格不在售价区间内')
      if (!canSell(lot.goods)) blame(`lot ${lot.id} isn't to be sold`, '该商品不可挂卖')
      // Open orders carry the total worked out from the old price, so they must not remain
      // payable.
      closeOrders(lot, plantBooks(call.books).orders)
      Object.assign(lot, { status: 1, sell_price: price })
    },

    postSanIn_offOrder(call) {
      const lot = ownLot(call, 1)
      // Without this, an order placed earlier could still be paid for a lot that is back in stock.
      closeOrders(lot, plantBooks(call.books).orders)
      lot.status = 0
      return new Done('下架成功')
    },

    postSanIn_receiveGoodsInfo(call) {
      const lot = ownLot(call, 0)
      return { ...row(lot), price: points(lot.sku.price), points: lot.sku.points }
    },

    postSanIn_receiveGoods(call) {
      const { books, params, user } = call
      // Only a lot in stock can be mailed; one on sale has to be withdrawn first.
      const lot = ownLot(call, 0)
      const address = { ...ownAddress(call) }
      checkTradingPassword(user, params.text('password'))
      // Set only after the address and password checks, so a failure there leaves the lot in
      // stock.
      lot.status = 3
      const order = book.add(call, { id: plantBooks(books).orders.length + 1, lot, address, pay_price: 0, point: 0 })
      // There is nothing to pay, so the order goes straight to paid. `pay_time` is needed all the
      // same, because `catchUp` counts the shipping time from it.
      Object.assign(order, { order_status: 1, pay_time: Date.now() })
      return new Done('提交成功，我们会尽快为您寄出')
    },

    getSanIn_youjiDetail(call) {
      const id = call.params.id('storage_id')
      // A lot can also appear in a trade order, so only an order without a seller counts as the
      // mailing.
      return detail(call, book.own(call).find(({ lot, seller }) => lot.id === id && !seller) ?? refuse('订单不存在'))
    },

    getSanIn_tradeOnSell(call) {
      const { books, params, user } = call
      // Type 2 lists the member's own purchases, type 1 the lots that others have on sale.
      if (params.choice('type', [1, 2]) === 2) {
        const orders = book.own(call).filter(({ seller }) => seller)
        return {
          orders: params.pageOf(orders).map(order => ({
            ...row(order.lot), id: order.id, seller_name: userByNo(books, order.seller)!.nickname, order_price: points(order.pay_price),
          })),
        }
      }
      const rows = plantBooks(books).lots.filter(lot => lot.user !== user.no && lot.status === 1).toReversed()
      return { storages: params.pageOf(rows).map(lot => ({ ...lotRow(lot), mobile: masked(userByNo(books, lot.user)!.mobile) })) }
    },

    postSanIn_tradeSubmitInfo(call) {
      const lot = lotOnSale(call, 'id')
      const point = points(pointsOf(lot))
      return { ...row(lot), price: points(lot.sell_price * lot.goods_num), points: point, point }
    },

    postSanIn_tradePlaceOrder(call) {
      const lot = lotOnSale(call, 'storage_id')
      // Price and points are fixed here, but the lot stays on sale. For 2 units at 1600 points
      // each, `pointsOf` gives 320_00, a tenth of the original points. The id is the next
      // position, which stays unique as long as orders are only appended.
      const { order_no } = book.add(call, {
        id: plantBooks(call.books).orders.length + 1, lot, seller: lot.user, address: { ...ownAddress(call) },
        pay_price: lot.sell_price * lot.goods_num, point: pointsOf(lot),
      })
      return { order_no }
    },

    postSanIn_tradePay: call => book.pay(call, { money: 'amount' }),

    getSanIn_tradeOrderDetail: call => detail(call, ownOrder(call)),

    postSanIn_confirmOrder(call) {
      const order = ownOrder(call)
      // Only a shipped order can be confirmed, which keeps `received_at` from being set twice.
      if (order.order_status !== 2) refuse('订单状态已变更，请刷新')
      Object.assign(order, { order_status: 3, received_at: Date.now() })
      return new Done('确认收货成功')
    },
  },
}

function ownOrder(call: MemberCall): LotOrder {
  const id = call.params.id('order_id')
  return book.own(call).find(order => order.id === id) ?? refuse('订单不存在')
}
