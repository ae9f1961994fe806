/*
 * Takes a gift bag order from quote to deletion. postMe_orderExpenses stores a quote,
 * postMe_placeOrder turns it into an order and takes one from stock, and payment grants the level.
 * The order book hooks add what is special here: stock comes back on closing, and paid orders turn
 * into shipped ones as time passes. The buyer then confirms receipt and may delete the order.
 * Lists and details are built from the same row.
 */
import { orderBook } from '../../kits/orderBook'
import { newNumber, type teamOrders } from '../../kits/orders'
import { parcelNumber, trail } from '../../kits/parcels'
import { yuan } from '../../money'
import { blame, Done, refuse, type MemberCall, type Service } from '../../server/call'
import { addressTexts, ownAddress } from '../../services/address'
import { day, seconds, timeText } from '../../times'
import { memberBooks } from './books'
import { grant } from './levels'
import type { Gift, GiftOrder } from './seed'

/** Payment timeout. */
const patience = day

/**
 * Payment goes by trade_id, not by order_no.
 */
const book = orderBook<GiftOrder>('vipShop', {
  name: '会员礼包', prefix: 'LB', orders: books => memberBooks(books).giftOrders, payId: order => order.trade_id,
  unpaid: 1, paid: 2, closed: -1, patience, tabs: [1, 2, 3, 5, -1], tabAs: 'status', all: 0, sizeAs: 'pageSize',
  // Statuses 3 and 4 both mean shipped and share tab 3.
  tabOf: ({ order_status }) => (order_status === 4 ? 3 : order_status),
  onPaid: ({ user, gift }, books) => grant(books, user, gift.level, gift.months),
  // Gives back the unit that postMe_placeOrder took. The timeout text is the default reason, which
  // postMe_orderClose replaces.
  onClosed(order) {
    order.close_reason = '超时未支付'
    order.sku.stock++
  },
  /** Paid orders ship automatically. */
  catchUp(order, books) {
    // The shipping time is the moment it was due, not the moment of this check: paid at 09:00 with
    // a pace of 12 hours gives 21:00, even if the order is first looked at the next day.
    const shipped_at = (order.pay_time ?? 0) + memberBooks(books).pace
    if (order.order_status === 2 && Date.now() > shipped_at) Object.assign(order, { order_status: 3, shipped_at })
  },
})

export const orders: Service = {
  member: {
    postMe_orderExpenses({ books, params, user }) {
      const { gifts, quotes } = memberBooks(books)
      const id = params.id('goods_sku_id')
      const gift = gifts.find(({ skus }) => skus.some(sku => sku.id === id))
      const sku = gift?.skus.find(each => each.id === id)
      // Covers an unknown SKU, a bag that is off sale and a stock of 0. Nothing is reserved yet,
      // so placing the order checks the stock again.
      if (!gift?.status || !sku?.stock) return refuse('商品已下架或库存不足', { errMsg: '商品已下架或库存不足' }, 500)
      // Numbers run LB1, LB2 and so on. They stay unique as long as no quote is removed from the
      // map.
      const payId = `LB${quotes.size + 1}`
      quotes.set(payId, { user: user.no, sku })
      const { discount } = gift
      const { total_money, ...sums } = sumsOf(gift)
      return {
        payId,
        data: [
          { alias: '商品金额', value: sums.goods_price, type: 1 },
          { alias: '运费', value: sums.express_price, type: 1 },
          ...discount ? [{ alias: '会员立减', value: yuan(discount), type: 2 }] : [],
          { alias: '应付金额', value: total_money, type: 3 },
        ],
        gift_bag_goods_info: {
          goods_info: {
            spec_img: sku.spec_img, title: gift.title, sku_name: sku.spec_values.map(each => each.spec_value).join(' '),
            price: yuan(gift.price), number: 1,
          },
          number: 1, ...sums, total_money,
        },
      }
    },

    postMe_placeOrder(call) {
      const { books, params, user } = call
      const { quotes, gifts, giftOrders } = memberBooks(books)
      const payId = params.text('pay_unionId')
      const quote = quotes.get(payId)
      // An unknown quote has no user, so this one test stops both a made-up id and a quote of
      // someone else.
      if (quote?.user !== user.no) return blame(`no such quote: ${payId}`)
      // A quote is good for one order, so a repeated request can't take a second unit.
      if (quote.ordered) refuse('请勿重复提交订单')
      const { sku } = quote
      const gift = gifts.find(({ skus }) => skus.includes(sku))!
      // The client sends back each sum it was shown, under the same field names as in sumsOf.
      // Rounding is needed because 19.99 * 100 is slightly below 1999 in floating point.
      for (const [field, sum] of Object.entries(sumsOf(gift))) {
        if (params.amount(field) !== Math.round(Number(sum) * 100)) blame(`${field} is ${sum}, not ${params.text(field)}`, '订单金额有误')
      }
      // A copy, so that the order keeps its own address object.
      const address = { ...ownAddress(call) }
      // The last unit may have been sold since the quote.
      if (!sku.stock) refuse('库存不足')
      sku.stock--
      quote.ordered = true
      const order = book.add(call, {
        trade_id: newNumber('T', giftOrders), gift, sku, address, pay_price: gift.price + gift.express_price - gift.discount,
        remarks: params.text('remarks', { or: '', max: 200 }), close_reason: '',
      })
      return { trade_id: order.trade_id, total_amount: yuan(order.pay_price) }
    },

    postMe_handlePay: call => book.pay(call, { money: 'amount' }),

    postMe_lists(call) {
      // Called for its check that both filter fields agree; the result isn't needed here.
      filterOf(call, [0, 1, 2, 3, 5, -1])
      return { list: book.page(call).map(orderRow) }
    },

    postMe_teamOrders(call) {
      const status = filterOf(call, [0, 1, 2, -1])
      // A cancelled order shows -1 whatever status the team row had. Filtering comes before
      // paging, so that pages are cut from the matching rows, and filter 0 keeps them all.
      const rows = book.team(call)
        .map(row => ({ ...row, status: row.order.order_status === -1 ? -1 : row.status }))
        .filter(row => !status || row.status === status)
      return { list: call.params.pageOf(rows).map(row => teamRow(call, row)) }
    },

    postMe_orderDetail(call) {
      const order = book.find(call)
      const { address, remarks, close_reason, created_at, pay_time, pay_type, shipped_at } = order
      // `goods` is taken out of the row so that it can be extended below without losing its other
      // fields.
      const { goods, ...row } = orderRow(order)
      return {
        order: {
          ...row, ...addressTexts(address),
          goods: { ...goods, goods_price: yuan(order.gift.price), is_all_virtual: order.gift.is_elec_card },
          remarks, close_reason, created_at: timeText(created_at), pay_time: timeText(pay_time), pay_type: pay_type ?? 0,
          company_name: shipped_at ? '顺丰速运' : '',
        },
        kf_tel: '0571-88001234',
      }
    },

    // Uses the same span as the order book's timeout, so the countdown ends when the order is due
    // to close.
    postMe_limitTime: call => ({ pay_limit_time: seconds(book.find(call).created_at + patience) }),

    postMe_expressInfo(call) {
      const { shipped_at, received_at, gift, sku, address } = book.find(call)
      // No steps exist before shipping. Without steps the state reads as waiting for pickup, with
      // steps as on the way, and received_at overrides both.
      const steps = shipped_at ? trail({ shipped_at, received_at }, '浙江杭州', addressTexts(address).city) : []
      return {
        goods_img: sku.spec_img, express_no: shipped_at ? parcelNumber(shipped_at, gift.id) : '', company_name: shipped_at ? '顺丰速运' : '',
        trail: {
          state: received_at ? '已签收' : steps.length ? '运输中' : '待揽收',
          data: steps.map(({ context, time }) => ({ context, time: timeText(time) })),
        },
      }
    },

    postMe_orderClose(call) {
      // The reason is set after the cancellation, so it replaces the timeout text from onClosed.
      book.cancel(call).close_reason = '买家取消'
      return new Done('订单已取消')
    },

    postMe_orderRemind(call) {
      // Checks that the order still waits for shipping; the reminder itself is not stored.
      if (book.find(call).order_status !== 2) refuse('订单状态已变更，请刷新')
    },

    postMe_confirmReceipt(call) {
      const order = book.find(call)
      if (![3, 4].includes(order.order_status)) refuse('订单状态已变更，请刷新')
      Object.assign(order, { order_status: 5, received_at: Date.now() })
      return new Done('确认收货成功')
    },

    postMe_delete(call) {
      const order = book.find(call)
      // Orders in progress must stay, so deletion is limited to received and cancelled ones.
      if (![5, -1].includes(order.order_status)) refuse('订单状态已变更，请刷新')
      book.remove(call, order)
      return new Done('订单已删除')
    },
  },
}

/**
 * For 159.00 plus 10.00 shipping and no discount the total is 169.00. The pay_price of an order
 * uses the same formula, and the two must stay equal. The keys double as request fields in
 * postMe_placeOrder.
 */
const sumsOf = ({ price, express_price, discount }: Gift) =>
  ({ goods_price: yuan(price), express_price: yuan(express_price), total_money: yuan(price + express_price - discount) })

/** List requests send the status filter twice, as `status` and `order_status`. */
function filterOf({ params }: MemberCall, values: readonly number[]): number {
  const status = params.choice('status', values)
  if (params.choice('order_status', values) !== status) blame('order_status and status differ')
  return status
}

/**
 * The parcel number is derived from shipping time and gift id, as in postMe_expressInfo, and is
 * empty until the order ships.
 */
const orderRow = ({ order_no, trade_id, order_status, gift, sku, pay_price, shipped_at }: GiftOrder) => ({
  order_no, trade_id, order_status,
  express_no: shipped_at ? parcelNumber(shipped_at, gift.id) : '', express_price: yuan(gift.express_price),
  goods: {
    goods_list: [{
      main_img: sku.spec_img, title: gift.title, spec_param: sku.spec_values, price: yuan(gift.price), number: 1,
      is_elec_card: gift.is_elec_card,
    }],
    total_number: 1, pay_price: yuan(pay_price),
  },
})

type TeamRow = ReturnType<typeof teamOrders<GiftOrder>>[number]

function teamRow({ books }: MemberCall, { order, status, avatar, nickname, settlement_price, second_type_name, settlement_time }: TeamRow) {
  // The level shown is the one the buyer has now, which may differ from the one at the time of the
  // order.
  const { user_level } = books.users.find(({ no }) => no === order.user)!
  return {
    order_no: order.order_no, status, goods_info: { main_img: order.sku.spec_img, title: order.gift.title },
    rebate: `预估返佣￥${settlement_price}`, real_price: yuan(order.pay_price), avatar, nickname,
    level_icon: user_level.icon, level_name: user_level.name, second_types: second_type_name,
    pay_time: timeText(order.pay_time), finish_time: timeText(order.received_at), settlement_time,
  }
}
