import { userByNo, type Books } from '../books'
import { greenPasses } from '../greenPasses'
import { move, points as inPasses, yuan } from '../money'
import { closeOverdue, costsPointsOnly, paid } from '../orderLife'
import { expectPayments, pay } from '../payments'
import { priceLines, reduction, sum, unitPrice, type MerchantPrice } from '../pricing'
import { passesOf, raffleOf } from '../raffles'
import type { OwnCoupon } from '../seed/coupons'
import type { Sku } from '../seed/goods'
import type { Line, Order, Quote } from '../seed/sales'
import { blame, refuse, type MemberCall, type Service } from '../server/call'
import { Params } from '../server/params'
import { noAddress, ownAddress } from './address'
import { couponRow, soldGoods } from './shop'

export const order: Service = {
  member: {
    postSh_orderExpenses(call) {
      const { books, params } = call
      const lines = readLines(books, params.raw.goods_list)
      for (const { goods, sku, number } of lines) {
        if (number > sku.stock) refuse('库存不足')
        if (goods.is_by_limit && number > goods.once_max_by_count) refuse(`每次最多购买${goods.once_max_by_count}件`)
      }
      const coupon = ownCoupon(call, 'coupon_ids')
      if (params.choice('is_select', [0, 1]) !== Number(Boolean(coupon))) blame('is_select and coupon_ids contradict each other')

      const { goods } = lines[0]!
      const raffle = raffleOf(call, goods)
      const order_type = raffle ? 16 : soldGoods(books, goods.id).order_type
      if (raffle) for (const line of lines) line.price = raffle.price
      const quote = quoteLines(call, lines, { coupon, ...order_type && { order: { order_type, raffle } } })
      const { merchants } = quote
      const points = sum(merchants, each => each.deduce_points)
      return {
        ...quoteReply(books, quote),
        goods_type: goods.goods_type,
        is_renzhong_goods: goods.is_renzhong_goods,
        preferential_type: coupon ? 1 : 0,
        total_green_pass: inPasses(passesOf({ raffle, lines })),
        is_open_deduce: Number(points > 0 && !raffle),
        deduce: {
          points, deduce_value: `使用${points}${books.settings.config.integral.name}抵扣`, deduce_price: yuan(sum(merchants, each => each.deduce_price)),
        },
        params: { total_money: yuan(sum(merchants, each => due(each))), total_deduce_money: yuan(sum(merchants, each => due(each, true))) },
      }
    },

    getSh_orderCoupons({ books, params, user }) {
      const asked = params.text('sku_ids')
      const quote = books.sales.quotes.findLast(each => each.user === user.no)
      if (quote?.lines.map(({ sku }) => sku.id).join() !== asked) return blame('coupons for what was not quoted')
      const own = books.coupons.claimed.filter(each => each.user === user.no && !each.used)
      const row = ({ u_id, coupons_no, coupon }: OwnCoupon) => ({ ...couponRow(coupon), u_id, coupons_no })
      return {
        use: own.filter(each => reduction(each, quote.lines)).map(row),
        not_use: own.filter(each => !reduction(each, quote.lines)).map(row),
      }
    },

    postSh_placeOrder(call) {
      const { params } = call
      const quote = findQuote(call)
      if (ownCoupon(call, 'coupons_id') !== quote.coupon) blame('another coupon than the quoted one')
      for (const { field, value } of amountRows(call.books, quote)) if (params.text(field) !== value) blame(`${field} isn't ${value}, as quoted`)
      const remarks = params.list('spid_list')
      const [{ goods }] = quote.lines as [Line]
      if (raffleOf(call, goods) !== quote.order?.raffle) blame('another activity than the quoted one')
      const passes = passesOf({ raffle: quote.order?.raffle, lines: quote.lines })
      if (greenPasses.held(call) < passes) refuse('通行证不足')
      const placed = placeQuoted(call, quote, {
        form: answeredForm(quote, params),
        manage_type: goods.is_renzhong_goods ? params.choice('manage_type', [1, 2] as const) : params.choice('manage_type', [0] as const, { or: 0 }),
        deducts: params.choice('is_deduce', [0, 1], quote.order && { or: 0 }) === 1,
        remarksFor: spid => remarks.find(each => each.id('spid') === spid)?.text('remarks', { or: '' }) ?? '',
      })
      return { ...placed, green_pass: inPasses(passes) }
    },

    postSh_handlePay: call => pay(call, 'shop', { money: 'amount', points: 'total_points', passes: 'green_pass' }),
  },
}

/** Creates a checkout quote. An activity passes its extra order fields, above all the type, in `order`. */
export function quoteLines(call: MemberCall, lines: Line[], own: Pick<Quote, 'coupon' | 'order' | 'rest'> = {}): Quote {
  const { books, params, user } = call
  const { quotes } = books.sales
  const merchants = priceLines(books, user, lines, params.has('address_id') ? ownAddress(call) : undefined, own.coupon)
  const quote: Quote = { id: `Q${quotes.length + 1}`, user: user.no, lines, merchants, ordered: false, ...own }
  quotes.push(quote)
  return quote
}

/** The quote fields common to all checkout responses. */
export const quoteReply = (books: Books, quote: Quote) => ({
  payId: quote.id, every_biz_money: quote.merchants.map(each => quotedMerchant(books, each, quote)), date_list: amountRows(books, quote),
})

export function findQuote({ books, params, user }: MemberCall, field = 'pay_unionId'): Quote {
  const id = params.text(field)
  return books.sales.quotes.find(each => each.id === id && each.user === user.no) ?? blame(`no such quote: ${id}`)
}

interface Placing extends Partial<Pick<Order, 'form' | 'manage_type'>> {
  remarksFor: (spid: number) => string
  /** Whether to apply the points deduction. */
  deducts?: boolean
}

/** Makes one order for each merchant of a quote. */
export function placeQuoted(call: MemberCall, quote: Quote, { remarksFor, deducts = false, form = [], manage_type = 0 }: Placing) {
  const { books, params, user } = call
  const { sales } = books
  const { orders } = sales
  if (quote.ordered) refuse('请勿重复提交订单')
  const journey = quote.order?.order_type === 11
  if (!journey && !params.has('address_id')) refuse('请选择收货地址')
  const address = journey ? noAddress(user) : ownAddress(call)
  const rest = quote.rest?.(call)
  for (const { sku, number } of quote.lines) if (number > sku.stock) refuse('库存不足')
  const total_points = sum(quote.merchants, each => each.total_points)
  const money = sum(quote.merchants, each => due(each, deducts))
  const withPayment = costsPointsOnly({ order_type: quote.order?.order_type ?? 1, pay_price: money })
  const points = withPayment ? 0 : total_points + (deducts ? sum(quote.merchants, each => each.deduce_points) : 0)

  const trade_id = `T${Date.now()}${sales.quotes.length}`
  if (points) move(books, user, 'credit1', -points * 100, { type: 4, name: '商城抵扣', remarks: trade_id })
  quote.ordered = true
  if (quote.coupon && reduction(quote.coupon, quote.lines)) quote.coupon.used = true
  sales.cart = sales.cart.filter(each => each.user !== user.no || !quote.lines.some(({ cart_id }) => cart_id === each.id))
  const placed = quote.merchants.map((merchant, at): Order => {
    for (const { sku, number } of merchant.lines) sku.stock -= number
    return {
      ...merchant, ...!deducts && { deduce_price: 0, deduce_points: 0 },
      order_no: `S${Date.now()}${orders.length + at + 1}`, trade_id, user: user.no, order_status: 1, coupon: quote.coupon,
      order_type: deducts && merchant.deduce_price ? 2 : 1, pay_price: due(merchant, deducts), form, manage_type,
      remarks: remarksFor(merchant.spid), address: { ...address }, created_at: Date.now(), ...quote.order, ...rest,
    }
  })
  orders.push(...placed)
  return { trade_id, total_amount: yuan(money), total_points }
}

/** Parses the lines sent by the goods page or the cart, which come as a nested list. */
function readLines(books: Books, nested: unknown): Line[] {
  if (!Array.isArray(nested)) return blame('goods_list is no list')
  return new Params({ lines: nested.flat() }).list('lines').map(line => {
    const goodsId = line.id('goods_id')
    const skuId = line.id('goods_sku_id')
    const { goods } = soldGoods(books, goodsId)
    const sku = goods.sku_list.find(each => each.id === skuId) ?? blame(`goods ${goodsId} have no SKU ${skuId}`)
    return { goods, sku, number: line.integer('number', { min: 1, max: 9999 }), cart_id: line.id('cart_id', { or: undefined }) }
  })
}

/** The final amount for one merchant, with or without the points deduction. */
const due = ({ goods_price, express_price, coupon_price, deduce_price }: MerchantPrice, deducts = false) =>
  goods_price + express_price - coupon_price - (deducts ? deduce_price : 0)

/** The amounts that a checkout shows and sends back. */
function amountRows({ settings }: Books, { merchants, order }: Quote) {
  // Only the points mall and tourism have a row for points.
  const points = [6, 11].includes(order?.order_type ?? 0) ? sum(merchants, each => each.total_points) : 0
  return [
    { alias: '商品总额', value: yuan(sum(merchants, each => each.goods_price)), type: 1, field: 'goods_price' },
    { alias: '运费', value: yuan(sum(merchants, each => each.express_price)), type: 1, field: 'express_price' },
    ...order ? [] : [{ alias: '优惠券', value: yuan(sum(merchants, each => each.coupon_price)), type: 2, field: 'coupon_price' }],
    ...points ? [{ alias: `${settings.config.integral.name}合计`, value: String(points), type: 5, field: 'total_points' }] : [],
    { alias: '应付金额', value: yuan(sum(merchants, each => due(each))), type: 3, field: 'total_money' },
  ]
}

function ownCoupon({ books, params, user }: MemberCall, field: string): OwnCoupon | undefined {
  const id = params.id(field, { or: undefined })
  return id ? books.coupons.claimed.find(each => each.u_id === id && each.user === user.no && !each.used) ?? refuse('优惠券已失效') : undefined
}

/** Validates and returns the buyer's values for the goods' order parameters. */
function answeredForm({ lines }: Quote, params: Params): Order['form'] {
  const asked = lines.flatMap(({ goods }) => goods.param_form)
  const given = params.list('form_list', { or: [] })
  if (asked.length && !params.has('form_list')) blame('form_list is missing')
  for (const { id, require_type, prompts } of asked) {
    if (require_type && !given.some(each => each.id('id') === id)) blame(`order parameter ${id} is missing`, prompts)
  }
  return given.map(each => ({ param_name: each.text('param_name'), param_value: each.text('param_value') }))
}

const optionText = (sku: Sku) => sku.spec_values.map(each => each.spec_value).join(' ')

/** An activity sells one item at a time, so there the merchant's total is the whole amount due. */
function quotedMerchant({ mall }: Books, merchant: MerchantPrice, { order }: Quote) {
  const { spid, lines, goods_price, express_price, total_points, prompt } = merchant
  const { name, logo } = mall.merchants.find(each => each.id === spid)!
  return {
    spid, merchant_name: name, merchant_logo: logo, express_price: express_price && yuan(express_price), prompt,
    sku_list: lines.map(line => ({ ...quotedLine(line), green_pass_unit: inPasses(order?.raffle?.green_pass ?? 0), is_virtual: Number(order?.order_type === 11), prompt: '' })), count_number: sum(lines, line => line.number), total_price: yuan(order ? due(merchant) : goods_price),
    total_points,
  }
}

function quotedLine(line: Line) {
  const { goods, sku, number } = line
  return {
    goods_id: goods.id, spec_img: sku.spec_img, title: goods.title, sku_name: optionText(sku), price: yuan(unitPrice(line)),
    points: sku.points, number, param_form: goods.param_form,
  }
}

/**
 * Checkout pays all orders of a `trade_id` together. The order list pays a single order under the same `trade_id`, identified by its
 * amount. Some pages send the order number instead.
 */
function ordersToPay({ sales }: Books, number: string, amount: number | undefined): Order[] {
  const named = sales.orders.filter(each => each.order_no === number)
  if (named.length) return named
  const together = sales.orders.filter(each => each.trade_id === number)
  const own = together.find(each => each.order_status === 1 && each.pay_price === amount)
  return own && sum(together, each => each.pay_price) !== amount ? [own] : together
}

for (const kind of ['shop', 'shopTeam', 'shopPresale'] as const) {
  expectPayments(kind, (books, number, money) => {
    closeOverdue(books)
    const orders = ordersToPay(books, number, money)
    return orders.length ? {
      orders,
      name: '商城购物',
      money: sum(orders, each => each.pay_price),
      points: sum(orders, each => (costsPointsOnly(each) ? each.total_points : 0)) * 100,
      passes: sum(orders, passesOf),
      waits: orders.every(each => each.order_status === 1),
      paid: pay_type => orders.forEach(each => paid(userByNo(books, each.user)!, each, pay_type)),
    } : undefined
  })
}
