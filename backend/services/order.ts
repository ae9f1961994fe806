import { userByNo, type Books } from '../books'
import { move, yuan } from '../money'
import { closeOverdue, costsPointsOnly, paid } from '../orderLife'
import { priceLines, reduction, sum, unitPrice, type MerchantPrice } from '../pricing'
import type { OwnCoupon } from '../seed/coupons'
import type { Sku } from '../seed/goods'
import type { Line, Order, Payment, Quote } from '../seed/sales'
import { blame, refuse, type MemberCall, type Service } from '../server/call'
import { Params } from '../server/params'
import { couponRow } from './shop'
import { checkTradingPassword } from './user'

export const order: Service = {
  member: {
    postSh_orderExpenses(call) {
      const { books, params, user } = call
      const lines = readLines(books, params.raw.goods_list)
      for (const { goods, sku, number } of lines) {
        if (number > sku.stock) refuse('库存不足')
        if (goods.is_by_limit && number > goods.once_max_by_count) refuse(`每次最多购买${goods.once_max_by_count}件`)
      }
      const coupon = ownCoupon(call, 'coupon_ids')
      if (params.choice('is_select', [0, 1]) !== Number(Boolean(coupon))) blame('is_select and coupon_ids contradict each other')

      const { quotes } = books.sales
      const merchants = priceLines(books, user, lines, params.has('address_id') ? ownAddress(call) : undefined, coupon)
      const quote: Quote = { id: `Q${quotes.length + 1}`, user: user.no, lines, merchants, coupon, ordered: false }
      quotes.push(quote)
      const { goods } = lines[0]!
      const points = sum(merchants, each => each.deduce_points)
      return {
        payId: quote.id,
        goods_type: goods.goods_type,
        is_renzhong_goods: goods.is_renzhong_goods,
        preferential_type: coupon ? 1 : 0,
        is_open_deduce: Number(points > 0),
        deduce: {
          points, deduce_value: `使用${points}${books.settings.config.integral.name}抵扣`, deduce_price: yuan(sum(merchants, each => each.deduce_price)),
        },
        every_biz_money: merchants.map(each => quotedMerchant(books, each)),
        date_list: amountRows(quote),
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

    /** Makes one order for each merchant of a quote. */
    postSh_placeOrder(call) {
      const { books, params, user } = call
      const { quotes, orders } = books.sales
      const payId = params.text('pay_unionId')
      const quote = quotes.find(each => each.id === payId && each.user === user.no) ?? blame(`no such quote: ${payId}`)
      if (quote.ordered) blame(`quote ${payId} was ordered before`, '请勿重复提交订单')
      if (!params.has('address_id')) refuse('请选择收货地址')
      const address = ownAddress(call)
      if (ownCoupon(call, 'coupons_id') !== quote.coupon) blame('another coupon than the quoted one')
      for (const { field, value } of amountRows(quote)) if (params.text(field) !== value) blame(`${field} isn't ${value}, as quoted`)
      for (const { sku, number } of quote.lines) if (number > sku.stock) refuse('库存不足')
      const form = answeredForm(quote, params)
      const manage_type = params.choice('manage_type', quote.lines[0]!.goods.is_renzhong_goods ? [1, 2] as const : [0] as const)
      const deducts = params.choice('is_deduce', [0, 1]) === 1
      const points = sum(quote.merchants, each => each.total_points + (deducts ? each.deduce_points : 0))

      const { sales } = books
      const trade_id = `T${Date.now()}${quotes.length}`
      if (points) move(books, user, 'credit1', -points * 100, { type: 4, name: '商城抵扣', remarks: trade_id })
      quote.ordered = true
      if (quote.coupon && reduction(quote.coupon, quote.lines)) quote.coupon.used = true
      sales.cart = sales.cart.filter(each => each.user !== user.no || !quote.lines.some(({ cart_id }) => cart_id === each.id))
      const remarks = params.list('spid_list')
      for (const merchant of quote.merchants) {
        for (const { sku, number } of merchant.lines) sku.stock -= number
        orders.push({
          ...merchant, ...!deducts && { deduce_price: 0, deduce_points: 0 },
          order_no: `S${Date.now()}${orders.length + 1}`, trade_id, user: user.no, order_status: 1, coupon: quote.coupon,
          order_type: deducts && merchant.deduce_price ? 2 : 1, pay_price: due(merchant, deducts), form, manage_type,
          remarks: remarks.find(each => each.id('spid') === merchant.spid)?.text('remarks', { or: '' }) ?? '',
          address: { ...address }, created_at: Date.now(),
        })
      }
      return { trade_id, total_amount: yuan(sum(quote.merchants, each => due(each, deducts))) }
    },

    postSh_handlePay(call) {
      return pay(call, ordersToPay(call.books, call.params.text('order_no'), call.params.amount('amount')))
    },
  },
}

/** The lines as the goods page or the cart has put them together: a list in a list. */
function readLines(books: Books, nested: unknown): Line[] {
  if (!Array.isArray(nested)) return blame('goods_list is no list')
  return new Params({ lines: nested.flat() }).list('lines').map(line => {
    const goodsId = line.id('goods_id')
    const skuId = line.id('goods_sku_id')
    const goods = books.mall.goods.find(each => each.id === goodsId && each.status) ?? refuse('商品已下架')
    const sku = goods.sku_list.find(each => each.id === skuId) ?? blame(`goods ${goodsId} have no SKU ${skuId}`)
    return { goods, sku, number: line.integer('number', { min: 1, max: 9999 }), cart_id: line.id('cart_id', { or: undefined }) }
  })
}

/** What a merchant's goods cost in the end, with or without the points. */
const due = ({ goods_price, express_price, coupon_price, deduce_price }: MerchantPrice, deducts = false) =>
  goods_price + express_price - coupon_price - (deducts ? deduce_price : 0)

/** The amounts that a checkout shows and sends back. */
function amountRows({ merchants }: Quote) {
  return [
    { alias: '商品总额', value: yuan(sum(merchants, each => each.goods_price)), type: 1, field: 'goods_price' },
    { alias: '运费', value: yuan(sum(merchants, each => each.express_price)), type: 1, field: 'express_price' },
    { alias: '优惠券', value: yuan(sum(merchants, each => each.coupon_price)), type: 2, field: 'coupon_price' },
    { alias: '应付金额', value: yuan(sum(merchants, each => due(each))), type: 3, field: 'total_money' },
  ]
}

function ownAddress({ books, params, user }: MemberCall) {
  const id = params.id('address_id')
  return books.addresses.find(each => each.id === id && each.user === user.no) ?? refuse('收货地址不存在')
}

function ownCoupon({ books, params, user }: MemberCall, field: string): OwnCoupon | undefined {
  const id = params.id(field, { or: undefined })
  return id ? books.coupons.claimed.find(each => each.u_id === id && each.user === user.no && !each.used) ?? refuse('优惠券已失效') : undefined
}

/** The answers to what the goods ask of their buyers. */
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

function quotedMerchant({ mall }: Books, { spid, lines, goods_price, express_price, total_points, prompt }: MerchantPrice) {
  const { name, logo } = mall.merchants.find(each => each.id === spid)!
  return {
    spid, merchant_name: name, merchant_logo: logo, express_price: express_price && yuan(express_price), prompt,
    sku_list: lines.map(quotedLine), count_number: sum(lines, line => line.number), total_price: yuan(goods_price), total_points,
  }
}

function quotedLine(line: Line) {
  const { goods, sku, number } = line
  return {
    goods_id: goods.id, spec_img: sku.spec_img, title: goods.title, sku_name: optionText(sku), price: yuan(unitPrice(line)),
    points: sku.points, number, param_form: goods.param_form,
  }
}

/** The checkout pays all that was ordered together; a list pays one order for its own money, under the same number. */
function ordersToPay({ sales }: Books, trade_id: string, amount: number): Order[] {
  const together = sales.orders.filter(each => each.trade_id === trade_id)
  const own = together.find(each => each.order_status === 1 && each.pay_price === amount)
  return own && sum(together, each => each.pay_price) !== amount ? [own] : together
}

/** Pays orders of one `trade_id`. A client that pays them again, or another sum, is at fault. */
export function pay({ books, params, user }: MemberCall, orders: readonly Order[]): unknown {
  closeOverdue(books)
  const [first] = orders
  if (!first || orders.some(each => each.user !== user.no)) return blame(`no such order: ${params.text('order_no')}`, '订单不存在')
  const { trade_id } = first
  if (orders.some(each => each.order_status === 6)) refuse('订单已取消')
  if (orders.some(each => each.order_status !== 1)) blame(`order ${trade_id} is paid already`, '订单已支付')
  const amount = sum(orders, each => each.pay_price)
  if (params.amount('amount') !== amount) blame(`order ${trade_id} costs ${yuan(amount)}, not ${params.text('amount')}`, '订单金额有误')

  const points = sum(orders, each => (costsPointsOnly(each) ? each.total_points : 0))
  const pay_type = params.choice('pay_type', orders.every(costsPointsOnly) ? [4] : [1, 2, 3, 8, 13])
  if (params.integer('total_points', { or: 0 }) !== points) blame(`order ${trade_id} costs ${points} points`, '订单金额有误')
  const payment: Payment = { id: `P${books.sales.payments.length + 1}`, trade_id, orders, pay_type, amount, paid: false }
  const fromAccount = pay_type === 3 || pay_type === 4
  if (fromAccount) {
    checkTradingPassword(user, params.text('password', { or: '' }))
    const why = { type: 4, name: '商城购物', remarks: trade_id }
    if (pay_type === 4) move(books, user, 'credit1', -points * 100, why)
    else move(books, user, 'credit2', -amount, why)
    settle(books, payment)
  }
  books.sales.payments.push(payment)
  return fromAccount || orderInformation(payment)
}

function settle(books: Books, payment: Payment): void {
  payment.paid = true
  for (const order of payment.orders) paid(userByNo(books, order.user)!, order, payment.pay_type)
}

/** What the payment app takes: a signed text, a record or an address, which all name the payment. */
export function orderInformation({ id, pay_type, amount }: Pick<Payment, 'id' | 'pay_type' | 'amount'>): unknown {
  if (pay_type === 13) return `https://pay.example/scan/${id}`
  if (pay_type !== 2) return `app_id=2026000000000001&out_trade_no=${id}&total_amount=${yuan(amount)}&sign_type=RSA2&sign=standin`
  return { appid: 'wx0000000000000000', partnerid: '1900000000', prepayid: id, package: 'Sign=WXPay', noncestr: 'standin', timestamp: Math.floor(Date.now() / 1000), sign: 'standin' }
}

/**
 * A payment app tells that somebody has paid: by the order information it was given, or by the path with which
 * the mini program was opened.
 */
export function paidOutside(books: Books, told: string): boolean {
  const { payments, orders } = books.sales
  const [, id] = /\b(P\d+)\b/.exec(told) ?? []
  const [, number = '', money] = /payParam=(\w+)\/\w+\/([\d.]+)/.exec(told) ?? []
  let payment = payments.find(each => each.id === id)
  const named = orders.filter(each => number === each.order_no)
  const amount = Math.round(Number(money) * 100)
  const toPay = named.length ? named : ordersToPay(books, number, amount)
  if (toPay.length) {
    payment = { id: `P${payments.length + 1}`, trade_id: toPay[0]!.trade_id, orders: toPay, pay_type: 7, amount, paid: false }
    payments.push(payment)
  }
  if (payment) settle(books, payment)
  return Boolean(payment)
}

/** Times are written in the operator's time zone, whatever the machine's. */
export const timeText = (time: number | undefined) => (time ? new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ') : '')
