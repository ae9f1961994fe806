import type { Books } from '../books'
import { move, yuan } from '../money'
import type { Sku } from '../seed/goods'
import type { Line, Order, Payment, Quote } from '../seed/sales'
import { blame, refuse, type MemberCall, type Service } from '../server/call'
import { Params } from '../server/params'
import { listed } from './address'
import { checkTradingPassword } from './user'

const sum = <Row>(rows: readonly Row[], amount: (row: Row) => number) => rows.reduce((total, row) => total + amount(row), 0)
const priceOf = (lines: readonly Line[]) => sum(lines, ({ sku, number }) => sku.price * number)

export const order: Service = {
  member: {
    postSh_orderExpenses({ books, params, user }) {
      const lines = readLines(books, params.raw.goods_list)
      for (const { sku, number } of lines) if (number > sku.stock) refuse('库存不足')
      const { quotes } = books.sales
      const quote: Quote = { id: `Q${quotes.length + 1}`, user: user.no, lines, ordered: false }
      quotes.push(quote)
      const total_money = yuan(priceOf(lines))
      return {
        payId: quote.id,
        goods_type: 1,
        is_open_deduce: 0,
        is_renzhong_goods: 0,
        preferential_type: 0,
        every_biz_money: byMerchant(lines).map(([spid, own]) => {
          const merchant = books.mall.merchants.find(each => each.id === spid)!
          return {
            spid, merchant_name: merchant.name, merchant_logo: merchant.logo, express_price: 0, prompt: '',
            sku_list: own.map(quotedLine), count_number: sum(own, line => line.number), total_price: yuan(priceOf(own)), total_points: 0,
          }
        }),
        date_list: [
          { alias: '商品总额', value: total_money, type: 1, field: 'goods_price' },
          { alias: '应付金额', value: total_money, type: 3, field: 'total_money' },
        ],
        params: { total_money, total_deduce_money: total_money },
      }
    },

    /** Makes one order for each merchant of a quote. */
    postSh_placeOrder({ books, params, user }) {
      const { quotes, orders } = books.sales
      const payId = params.text('pay_unionId')
      const quote = quotes.find(each => each.id === payId && each.user === user.no) ?? blame(`no such quote: ${payId}`)
      if (quote.ordered) blame(`quote ${payId} was ordered before`, '请勿重复提交订单')
      const addressId = params.id('address_id')
      const address = books.addresses.find(each => each.id === addressId && each.user === user.no) ?? refuse('请选择收货地址')
      for (const { sku, number } of quote.lines) if (number > sku.stock) refuse('库存不足')

      quote.ordered = true
      const { sales } = books
      sales.cart = sales.cart.filter(each => each.user !== user.no || !quote.lines.some(({ cart_id }) => cart_id === each.id))
      const trade_id = `T${Date.now()}${quotes.length}`
      const remarks = params.list('spid_list')
      for (const [spid, lines] of byMerchant(quote.lines)) {
        for (const { sku, number } of lines) sku.stock -= number
        orders.push({
          order_no: `S${Date.now()}${orders.length + 1}`, trade_id, user: user.no, spid, order_status: 1, lines, pay_price: priceOf(lines),
          remarks: remarks.find(each => each.id('spid') === spid)?.text('remarks', { or: '' }) ?? '', address: { ...address }, created_at: Date.now(),
        })
      }
      return { trade_id, total_amount: yuan(priceOf(quote.lines)) }
    },

    postSh_handlePay(call) {
      const { books, params, user } = call
      const { trade_id, amount } = dueTrade(call)
      const pay_type = params.choice('pay_type', [1, 2, 3, 8, 13])
      const payment: Payment = { id: `P${books.sales.payments.length + 1}`, trade_id, pay_type, amount, paid: false }
      if (pay_type === 3) {
        checkTradingPassword(user, params.text('password', { or: '' }))
        move(books, user, 'credit2', -amount, { type: 4, name: '商城购物', remarks: trade_id })
        settle(books, payment)
      }
      books.sales.payments.push(payment)
      return pay_type === 3 || orderInformation(payment)
    },

    postOr_orderListNew({ books, params, user }) {
      const status = params.choice('order_status', [0, 1, 2, 3, 5, 6] as const, { or: 0 as const })
      const type = params.integer('order_type', { or: 0 })
      const own = books.sales.orders.filter(each =>
        each.user === user.no && (!status || each.order_status === status || (status === 3 && each.order_status === 4)) && type <= 1)
      return { list: params.pageOf(own.reverse()).map(each => orderRow(books, each)) }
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

function byMerchant(lines: readonly Line[]): [spid: number, lines: Line[]][] {
  return [...new Set(lines.map(line => line.goods.spid))].map(spid => [spid, lines.filter(line => line.goods.spid === spid)])
}

const specification = (sku: Sku) => sku.spec_values.map(each => each.spec_value).join(' ')

function quotedLine({ goods, sku, number }: Line) {
  return {
    goods_id: goods.id, spec_img: sku.spec_img, title: goods.title, sku_name: specification(sku), price: yuan(sku.price),
    points: sku.points, number, param_form: [],
  }
}

/** What is ordered together and still has to be paid; a client that pays it again, or another sum, is at fault. */
function dueTrade({ books, params, user }: MemberCall): { trade_id: string; amount: number } {
  const trade_id = params.text('order_no')
  const orders = books.sales.orders.filter(each => each.trade_id === trade_id && each.user === user.no)
  if (!orders.length) blame(`no such order: ${trade_id}`, '订单不存在')
  if (orders.some(each => each.order_status === 6)) refuse('订单已取消')
  if (orders.some(each => each.order_status !== 1)) blame(`order ${trade_id} is paid already`, '订单已支付')
  const amount = sum(orders, each => each.pay_price)
  if (params.amount('amount') !== amount) blame(`order ${trade_id} costs ${yuan(amount)}, not ${params.text('amount')}`, '订单金额有误')
  return { trade_id, amount }
}

function settle(books: Books, payment: Payment): void {
  payment.paid = true
  for (const each of books.sales.orders.filter(({ trade_id }) => trade_id === payment.trade_id)) {
    Object.assign(each, { order_status: 2, pay_time: Date.now(), pay_type: payment.pay_type })
  }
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
  const [, trade_id] = /payParam=(\w+)\//.exec(told) ?? []
  let payment = payments.find(each => each.id === id)
  if (trade_id) {
    const amount = sum(orders.filter(each => each.trade_id === trade_id), each => each.pay_price)
    payment = { id: `P${payments.length + 1}`, trade_id, pay_type: 7, amount, paid: false }
    payments.push(payment)
  }
  if (payment) settle(books, payment)
  return Boolean(payment)
}

function orderRow(books: Books, each: Order) {
  const { order_no, trade_id, spid, order_status, lines, pay_price, remarks, pay_type } = each
  const merchant = books.mall.merchants.find(({ id }) => id === spid)!
  const { name, mobile, province, city, area, address } = listed(each.address)
  return {
    order_no, trade_id, spid, order_status, remarks, pay_type, order_type: 1, merchant_name: merchant.name, merchant_logo: merchant.logo,
    pay_points: 0, express_price: '0.00', deduce_price: '0.00', express_no: '', company_name: '', group_status: 0, is_renzhong: 0,
    name, mobile, province: province.name, city: city.name, area: area.name, address, user_list: [],
    created_at: timeText(each.created_at), pay_time: timeText(each.pay_time), close_reason: '',
    goods: {
      total_number: sum(lines, line => line.number), goods_price: yuan(priceOf(lines)), pay_price: yuan(pay_price),
      preferential_price: '0.00', coupon_price: '0.00', is_all_virtual: 0, virtual_cards: [], goods_list: lines.map(orderedLine),
    },
  }
}

function orderedLine({ goods, sku, number }: Line) {
  return {
    goods_id: goods.id, goods_sku_id: sku.id, title: goods.title, main_img: sku.spec_img, spec_param: sku.spec_values, number,
    price: yuan(sku.price), pay_points: sku.points, goods_form: [], protect_status: 0, protection_number: '', protect_limit_time: 0, is_evaluate: 0,
  }
}

/** Times are written in the operator's time zone, whatever the machine's. */
export const timeText = (time: number | undefined) => (time ? new Date(time + 8 * 3_600_000).toISOString().slice(0, 19).replace('T', ' ') : '')
