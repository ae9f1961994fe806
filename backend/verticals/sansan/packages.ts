/*
 * Sells packages whose price earns points, which are later released into the balance and the
 * mall's points. Buying takes three calls: `getSanGr_submitInfo` stores a quote,
 * `getSanGr_submitOrder` takes the balance part and turns the quote into an order, and
 * `getSanGr_pay` pays the rest through the shared order book. The hooks on `book` then credit
 * points and contribution on payment, or return the balance part when an order closes. Quotes,
 * orders, point records and releases all live in `packageBooks`.
 */
import { ownBooks, userByNo, type Books } from '../../books'
import { accountBook, seedAccount } from '../../kits/accountBook'
import { orderBook, type Booked } from '../../kits/orderBook'
import { move, points, yuan } from '../../money'
import { payBack } from '../../payments'
import { testUser } from '../../seed/users'
import { blame, Done, refuse, type MemberCall, type Service } from '../../server/call'
import { anyGoods, goodsRow } from '../../services/shop'
import { day, hour, timeText } from '../../times'
import { contribute } from './contribution'
import { goodsOfType, type SchemeGoods } from './goods'

/** Amounts in hundredths. An order earns one point per yuan, released over time. */
interface PackageOrder extends Booked {
  id: number
  goods: SchemeGoods
  /**
   * The price of one piece; `priceOf` multiplies it by the number.
   */
  goods_price: number
  goods_num: number
  /** The part paid from the balance when the order was placed. */
  balance_price: number
  /**
   * The part of the order's points released so far, from 0 up to the order's full price.
   */
  has_release: number
}

/**
 * Fixes goods, price and balance part between the confirmation page and the order, so the order is
 * placed on the terms that were shown.
 */
interface Quote {
  pay_id: string
  user: string
  order: Pick<PackageOrder, 'goods' | 'goods_price' | 'goods_num' | 'balance_price' | 'pay_price'>
  /**
   * Set once an order has been made from the quote, which then can't be used again.
   */
  ordered: boolean
}

/** An order is released in this many equal steps, one every `stepDays`. */
const [steps, stepDays] = [5, 6.2]
/** Percent of each step that goes into the balance; the rest becomes points. */
const intoBalance = 30

export const packageBooks = ownBooks(books => {
  // Seeded first, because the release records are derived from these same orders.
  const orders = seedPackageOrders(books)
  return {
    /** Percent of a price that the balance can pay. */
    share: 20,
    quotes: [] as Quote[],
    orders,
    ...seedReleases(books, orders),
  }
})

const total = accountBook('总积分', books => packageBooks(books).total)

/** Oldest first; the last two are unpaid. */
function seedPackageOrders(books: Books): PackageOrder[] {
  const goods = goodsOfType(books, 12)
  const now = Math.floor(Date.now() / hour) * hour
  return Array.from({ length: 15 }, (_, n) => {
    const item = goods[n % goods.length]!
    const goods_price = item.sku_list[0]!.price
    const goods_num = 1 + n % 2
    // Orders are three days apart and a step takes 6.2 days. Order 0 is 45 days old, which would
    // be 7 steps, capped at 5; order 5 is 30 days old and has done 4; order 12 is 9 days old and
    // has done 1.
    const stepsDone = n > 12 ? 0 : Math.min(steps, Math.floor((15 - n) * 3 / stepDays))
    // 0 is unpaid, 1 still releasing and 2 fully released. Orders 0 to 4 have reached 2.
    const order_status = n > 12 ? 0 : stepsDone === steps ? 2 : 1
    // Every third order pays a fifth from the balance, the same 20 percent that `share` allows.
    const balance_price = n % 3 ? 0 : goods_price * goods_num / 5
    // The unpaid orders are only two hours and one hour old, while the paid ones go back in days.
    const created_at = now - (order_status ? (15 - n) * 3 * day : (15 - n) * hour)
    return {
      id: n + 1, order_no: `QS${created_at}`, user: testUser.no, order_status, goods: item, goods_price, goods_num, balance_price,
      pay_price: goods_price * goods_num - balance_price, created_at,
      has_release: goods_price * goods_num * stepsDone / steps,
      ...order_status && { pay_type: 1, pay_time: created_at + hour / 20 },
    }
  })
}

/** The seeded orders' records of total points and of releases. The release records end at the user's current balances. */
function seedReleases(books: Books, orders: readonly PackageOrder[]) {
  // Gives each paid order one gain of its full price, followed by a deduction for each step done.
  // Sorting by time then mixes the orders' records into one history.
  const changes = orders.filter(({ pay_time }) => pay_time).flatMap(order => {
    const step = priceOf(order) / steps
    // The number of steps is recovered from the released amount; rounding absorbs fractions left
    // by the divisions.
    const releases = Array.from({ length: Math.round(order.has_release / step) }, (_, n) =>
      ({ amount: -step, at: order.pay_time! + (n + 1) * stepDays * day, remark: '套餐释放' }))
    return [{ amount: priceOf(order), at: order.pay_time!, remark: '购买套餐获得' }, ...releases]
  }).toSorted((a, b) => a.at - b.at)

  /** `account` 2 is the balance, 3 the points. */
  const parts = changes.filter(({ amount }) => amount < 0).flatMap(({ amount, at }) => {
    // The points get what is left after rounding the balance part, so both always add up to the
    // step: 3_980 splits into 1_194 and 2_786.
    const money = Math.round(-amount * intoBalance / 100)
    return [{ account: 2, money, at }, { account: 3, money: -amount - money, at }]
  })
  const { credit1, credit2 } = userByNo(books, testUser.no)!
  // Works back from today's balance: what the account held after a release is the current amount
  // less the later releases into the same account. With 10_000 now and a last release of 1_194,
  // the one before it shows 8_806. The result never drops below the release itself.
  const released = parts.map((part, index) => {
    const later = parts.slice(index + 1).reduce((sum, { account, money }) => sum + (account === part.account ? money : 0), 0)
    return { ...part, user: testUser.no, after: Math.max(part.money, (part.account === 2 ? credit2 : credit1) - later) }
  })
  // The records carry their own times in `at`, since they have to match the orders' payment times.
  return { total: seedAccount(testUser.no, changes.map(({ amount, at, remark }) => ['total', amount, 0, { at, remark }])), released }
}

/**
 * The full price, before the balance part is taken off. Points and contribution are both based on
 * it.
 */
const priceOf = ({ goods_price, goods_num }: Pick<PackageOrder, 'goods_price' | 'goods_num'>) => goods_price * goods_num
/**
 * Contribution is 30 percent of the full price: 19_900 gives 5_970.
 */
const contributionOf = (order: PackageOrder) => Math.round(priceOf(order) * 0.3)

const book = orderBook<PackageOrder>('jadeSprout', {
  name: '青穗源套餐', prefix: 'QS', orders: books => packageBooks(books).orders,
  unpaid: 0, paid: 1, closed: 3, tabs: [0, 1, 2], all: -1,
  // Points count the full price, including what the balance paid, and the same order is reported
  // to the contribution scheme.
  onPaid(order, books) {
    const user = books.users.find(({ no }) => no === order.user)!
    total.move({ books, user }, 'total', priceOf(order), { remark: '购买套餐获得' })
    contribute(books, order, [{ ...order, title: order.goods.title, main_img: order.goods.main_img, contribution: contributionOf(order) }])
  },
  // The balance part was taken when the order was placed, not when it was paid, so closing an
  // order has to give it back. Orders without one need no refund.
  onClosed({ balance_price, order_no, user }, books) {
    if (balance_price) payBack(books, { user }, { name: '青穗源套餐取消', number: order_no, money: balance_price, pay_type: 3 })
  },
})

const orderRow = (order: PackageOrder) => ({
  id: order.id, order_no: order.order_no, created_at: timeText(order.created_at), order_status: order.order_status,
  goods_image: order.goods.main_img, goods_name: order.goods.title, goods_price: yuan(order.goods_price), goods_num: order.goods_num,
  balance_price: yuan(order.balance_price), pay_price: yuan(order.pay_price), contribution: points(contributionOf(order)),
})

/**
 * Looks only through the caller's own orders, so the detail and cancel calls can't reach those of
 * another member.
 */
function findOrder(call: MemberCall) {
  const id = call.params.id('order_id')
  return book.own(call).find(each => each.id === id) ?? refuse('订单不存在')
}

/** Packages whose points are released into the balance and the mall's points. */
export const packages: Service = {
  member: {
    getSanGr_userInfo: ({ user }) => ({
      avatar: user.avatar, nickname: user.nickname, level_name: user.no === testUser.no ? '青苗会员' : '',
      per_yj: '18650.00', team_yj: '126480.50', small_yj: '38210.00', big_yj: '88270.50',
    }),

    getSanGr_goodsList({ books, params }) {
      const type = params.choice('type', [1, 2])
      // Type 1 lists the packages and type 2 the exchange goods. Stock is added up over all SKUs.
      return {
        data: params.pageOf(goodsOfType(books, type === 1 ? 12 : 13), 10, 'page_size').map(goods => ({
          ...goodsRow(goods), stock_num: goods.sku_list.reduce((sum, { stock }) => sum + stock, 0),
        })),
      }
    },

    getSanGr_submitInfo({ books, params, user }) {
      const [id, sku_id] = [params.id('goods_id'), params.id('sku_id')]
      const goods = anyGoods(books, id)
      // Only goods of type 12 can be bought here, even though the lookup covers other goods too.
      if (goods.goods_type !== 12 || !goods.status) refuse('商品已下架')
      const sku = goods.sku_list.find(each => each.id === sku_id) ?? blame(`package ${id} has no SKU ${sku_id}`)
      const goods_num = params.integer('goods_num', { min: 1, max: 9999 })
      if (goods_num > sku.stock) refuse('库存不足')
      const { quotes, share } = packageBooks(books)
      const price = sku.price * goods_num
      // The smaller of the balance and the allowed share. For 59_700 the share is 11_940; a member
      // with 10_000 gets 10_000 off and pays 49_700.
      const discount = Math.min(user.credit2, Math.round(price * share / 100))
      // `discount` is reported even when the member doesn't use it, while this is the amount that
      // really counts.
      const balance_price = params.choice('is_use_balance', [0, 1]) ? discount : 0
      const order = { goods, goods_price: sku.price, goods_num, balance_price, pay_price: price - balance_price }
      // Numbered by the length of the list, so quotes must never be removed, or an id would come
      // up twice.
      const pay_id = `QQ${quotes.length + 1}`
      // Nothing is reserved yet: the balance isn't touched until the order is submitted.
      quotes.push({ pay_id, user: user.no, order, ordered: false })
      return {
        pay_id, goods_image: sku.spec_img, goods_name: goods.title, goods_price: yuan(sku.price), goods_num, total_goods_price: yuan(price),
        discount_price: yuan(discount), balance_price: yuan(balance_price), pay_price: yuan(order.pay_price),
      }
    },

    getSanGr_submitOrder(call) {
      const { books, params, user } = call
      const pay_id = params.text('pay_id')
      const { quotes, orders } = packageBooks(books)
      // The quote must also belong to the caller; another member's `pay_id` is treated as unknown.
      const quote = quotes.find(each => each.pay_id === pay_id && each.user === user.no) ?? blame(`no such quote: ${pay_id}`)
      if (quote.ordered) refuse('请勿重复提交订单')
      const { balance_price } = quote.order
      // Taken now, from the balance as it is today, which may have changed since the quote.
      if (balance_price) move(books, user, 'credit2', -balance_price, { type: 4, name: '青穗源套餐抵扣', remarks: pay_id })
      // Marked only after the deduction, so if that throws, the quote can be submitted again.
      quote.ordered = true
      // Continues the seeded ids, which run from 1 to 15. This relies on orders staying in the
      // list after they are closed.
      const { order_no } = book.add(call, { ...quote.order, id: orders.length + 1, has_release: 0 })
      return { order_no }
    },

    getSanGr_pay: call => book.pay(call, { money: 'amount' }),

    getSanGr_levelOrders(call) {
      // Closed orders are hidden from the list.
      const open = book.own(call).filter(({ order_status }) => order_status !== 3)
      return { orders: book.page(call, open).map(orderRow) }
    },

    getSanGr_levelDetail(call) {
      const order = findOrder(call)
      return { ...orderRow(order), order_price: yuan(priceOf(order)), has_release: points(Math.round(order.has_release)) }
    },

    postSanGr_cancelOrders(call) {
      book.cancel(call, findOrder(call))
      return new Done('订单已取消')
    },

    getSanGr_moneyLogs(call) {
      const { books, params, user } = call
      // The records were stored oldest first, so they are reversed to show the newest first.
      const released = packageBooks(books).released.filter(each => each.user === user.no).toReversed()
      const into = (...accounts: number[]) =>
        points(released.reduce((sum, { account, money }) => sum + (accounts.includes(account) ? money : 0), 0))
      // Type 1 shows gains and deductions of the total points; type 0 shows where the releases
      // went. Both are brought to the same fields, so one mapping below can format either.
      const logs = params.choice('type', [0, 1])
        ? total.records(call).map(({ remark, at, amount, after }) => ({ remark, at, money: amount, type: 1, after }))
        : released.map(({ account, ...row }) => ({ ...row, remark: account === 2 ? '释放到动力液' : '释放到商城积分', type: account }))
      // `total` is what was ever earned, `last` what is still to be released and `release` what
      // has been. The two sums after them split the releases by account.
      return {
        total: points(total.gained(call)), last: points(total.held(call)), release: points(total.spent(call)),
        release_balance: into(2), release_point: into(3),
        logs: params.pageOf(logs, 20).map(({ remark, at, money, type, after }) =>
          ({ remark, created_at: timeText(at), money: points(money), type, after_balance: points(after) })),
      }
    },
  },
}
