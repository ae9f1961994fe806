/*
 * Serves phone, electricity and gas top-ups, and exports them in one list with the coin service.
 * Guest calls describe pages, products, regions and deductions from the recharge books. An order
 * passes the checks for its kind of account here, then goes to the shared place, which compares it
 * with the product and books it. Lists come back through orderRow.
 */
import { yuan } from '../../money'
import { bannerPicture } from '../../pictures'
import { regions } from '../../regions'
import { blame, refuse, type Call, type Service } from '../../server/call'
import { timeText } from '../../times'
import { rechargeBooks } from './books'
import coins from './coins'
import { priceRow, rechargeOrders } from './orders'
import type { Product, Recharge } from './seed'

const orders = rechargeOrders('voucherCenter', 'CZ', books => rechargeBooks(books).orders)

/** The provinces of the southern power grid; the state grid has the rest. */
const southern = ['44', '45', '46', '52', '53']
/**
 * The order of the keys is the order of the groups in the product list.
 */
const flags = { fast: 1, slow: 2, port: 4 } as const

const pages = [
  { title: '充值中心', subtitle: '话费电费燃气费，一处缴清', tone: 'orange', icon: 'wallet' },
  { title: '话费充值', subtitle: '三网通充，积分抵现', tone: 'blue', icon: 'phoneTopUp' },
  { title: '电费充值', subtitle: '足不出户，按时来电', tone: 'green', icon: 'charging' },
  { title: '燃气充值', subtitle: '暖心暖胃，不断供', tone: 'red', icon: 'flame' },
] as const
const tips = [
  '', '<p>1. 空号、停机号、副号请勿充值，充错号码无法退回。</p><p>2. 快充一般 1-6 小时到账，慢充 1-3 天内分批到账。</p><p>3. 慢充期间请勿在其他平台重复充值，否则无法退款。</p>',
  '<p>1. 请核对户号与缴费单位，缴错户号无法退回。</p><p>2. 欠费停电的用户，到账后 24 小时内恢复供电。</p>',
  '<p>1. 仅支持后付费普表用户，IC 卡表请到营业厅圈存。</p><p>2. 充值金额需大于欠费金额，否则可能失败退款。</p>',
]

export default [coins, {
  guest: {
    getRec_pages({ books, params }) {
      // Restricting the type to 1 to 4 keeps the lookups at type - 1 inside pages and tips.
      const type = params.choice('type', [1, 2, 3, 4])
      return {
        img: bannerPicture({ ...pages[type - 1]!, width: 702, height: 275 }), html: tips[type - 1],
        ...type === 1 && { msgs: ['话费慢充 95 折起，月底前充值更省心', '电费、燃气费支持积分抵扣', '充值高峰期到账可能延迟，请提前充值'] },
        ...type === 2 && { limit_phone_recharge: rechargeBooks(books).ownNumberOnly ? 1 : 0 },
        ...type === 3 && { limit_elec_num: 5, limit_elec_amount: 0 },
      }
    },
    getRec_products({ books, params }) {
      const isp = params.integer('isp')
      const sold = rechargeBooks(books).products.filter(each => each.isp === isp)
      // Group 2 gets a flat list. Group 1 gets one block per channel in flags, without the empty
      // ones, so only one phone carrier shows a port block. Bill products have a source outside
      // flags and appear only in the flat list.
      if (params.choice('group', [1, 2]) === 2) return sold.map(productRow)
      return Object.entries(flags).map(([source, fast_flag]) => (
        { fast_flag, products: sold.filter(each => each.source === source).map(productRow) }
      )).filter(({ products }) => products.length)
    },
    // The array fixes the display order, and companies with no product are left out: the seeded
    // products give 11, 9, 13, 10. Number 13 is also an app in the coin service, but its products
    // sit in a separate list.
    getRec_gasList: ({ books }) =>
      [11, 9, 13, 10, 12].filter(company => rechargeBooks(books).products.some(({ isp }) => isp === company)).map(isp => ({ isp })),
    postRec_region: ({ params }) => regionsOf(params.choice('isp', [7, 8])),
    postRec_threeAuth: () => [{ type: 1, val: '身份证后六位' }, { type: 2, val: '户主手机号后四位' }, { type: 3, val: '户主姓名' }],
    postRec_checkCoupon({ books, params }) {
      const { deducted } = rechargeBooks(books)
      const offers = deducted.has(params.choice('source', ['fast', 'slow', 'port', 'bills']))
      return { coupon_name: '积分抵扣', coupon_switch: offers ? 1 : 0, coupon_type: 1 }
    },
  },

  member: {
    postRec_placeOrder(call) {
      const { books, params, user } = call
      const isp = params.integer('isp')
      // Company numbers below 4 are phone carriers and need a mobile number; the others take any
      // account number without spaces. The number comes from the client, but place rejects one
      // that differs from the product's, so the checks chosen here fit what is sold.
      const charge_no = isp < 4 ? params.mobile('charge_no') : params.text('charge_no', { pattern: /^\S+$/ })
      if (isp < 4 && rechargeBooks(books).ownNumberOnly && charge_no !== user.mobile) refuse('只能充值登录的手机号码')
      if (isp > 3) checkHousehold(call, isp)
      const uses = params.integer('use_coupon') === 1
      // The deduction fields must come together or not at all. With use_coupon 1, the type must be
      // 1 and voucher_price present; otherwise neither may be sent. Only the presence of
      // voucher_price matters here, as place compares the amounts.
      if (uses ? params.integer('coupon_type') !== 1 || !params.has('voucher_price') : params.has('coupon_type') || params.has('voucher_price')) {
        blame('a kind of deduction without one, or none with it')
      }
      return orders.place(call, rechargeBooks(books).products, charge_no)
    },
    postRec_handlePay: orders.pay,
    postRec_orderList: call => orders.page(call).map(orderRow),
    postRec_teamOrderList(call) {
      call.params.choice('order_status', ['0'])
      // Filtering comes before paging, so pages are cut from settled entries only.
      const settled = orders.team(call).filter(({ status }) => status === 2)
      // The nested order is taken out of the row and flattened by orderRow, whose fields win where
      // both have the same name.
      return call.params.pageOf(settled, 10, 'page_size').map(({ order, ...row }) => ({ ...row, ...orderRow(order) }))
    },
    postRec_orderDelete: orders.delete,
  },
}] satisfies Service[]

/**
 * Keeps a province when its membership of the southern list agrees with the company being 8. Code
 * 44 is kept for 8 and dropped for 7; any other number behaves like 7.
 */
const regionsOf = (isp: number) => regions().filter(({ code }) => southern.includes(code) === (isp === 8))
  .map(({ name: city_name, children = [] }) => ({ city_name, city: children.map(({ name }) => ({ city_name: name })) }))

/** Validates a bill's household: its region, plus an address for gas and an identity check for one of the grids. */
function checkHousehold({ params }: Call, isp: number) {
  const [area, city] = [params.text('area'), params.text('city')]
  // Gas companies are not tied to a grid, so both halves are joined to cover the whole country.
  const known = isp > 8 ? [...regionsOf(7), ...regionsOf(8)] : regionsOf(isp)
  if (!known.find(each => each.city_name === area)?.city.some(each => each.city_name === city)) blame(`no bills are paid in ${area} ${city}`)
  if (isp > 8) params.text('address')
  // Only company 8 goes on to the identity check; the state grid and gas stop here.
  if (isp !== 8) return
  params.choice('check_type', [1, 2, 3])
  params.text('id_card_no')
}

/**
 * The saving is clamped at zero in case a price exceeds the face value. The company name is cut
 * from the title, which works because each seeded title starts with a four-character name.
 */
const productRow = (product: Product) => ({
  ...priceRow(product), source: product.source, saving_money: yuan(Math.max(0, product.value - product.price)),
  voucher_price: yuan(product.coupon_price), cate_name: product.title, isp_name: product.title.slice(0, 4),
})

/**
 * The rebate is 0.6 % of the amount paid, rounded to a cent: 9950 cents give 60.
 */
const orderRow = ({ id, order_no, order_status, product, charge_no, pay_price, created_at, received_at, return_at }: Recharge) => ({
  id, order_no, order_status, isp: product.isp, product_name: product.title, charge_no, product_price: yuan(product.value),
  pay_price: yuan(pay_price), rebate_price: yuan(Math.round(pay_price * 0.006)), rebate_point: product.id % 2 ? 0 : 30,
  created_at: timeText(created_at), charge_at: timeText(received_at), return_at: timeText(return_at),
})
