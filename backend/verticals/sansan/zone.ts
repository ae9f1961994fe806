import { ownBooks, userByNo, type Books } from '../../books'
import { greenPasses, passPrice } from '../../greenPasses'
import { orderBook, type Booked } from '../../kits/orderBook'
import { move, points, yuan } from '../../money'
import { testUser } from '../../seed/users'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { minOf } from '../../services/shop'
import { day, hour, timeText } from '../../times'
import { goodsOfType, type SchemeGoods } from './goods'

/** An order for one item. Amounts in cents, passes in hundredths. */
interface ZoneOrder extends Booked {
  goods: SchemeGoods
}

interface Consignment extends ZoneOrder {
  /** The commission paid once the goods are sold, and the passes spent to raise it. */
  commission: number
  passes: number
}

export const zoneBooks = ownBooks(books => ({
  packages: seedOrders(books, 14, 'TG'),
  consignments: seedOrders(books, 15, 'JS').map((order, n): Consignment => ({ ...order, ...termsOf(order.goods, n % 2 === 0) })),
  /** The release period of a package's passes, and the time that a consignment takes to sell. */
  releases: 30 * day,
  sells: 3 * day,
}))

/** Oldest first: done, paid or cancelled; the last two are unpaid. */
const seedOrders = (books: Books, type: 14 | 15, prefix: string) => {
  const goods = goodsOfType(books, type)
  const now = Math.floor(Date.now() / hour) * hour
  return Array.from({ length: 16 }, (_, n): ZoneOrder => {
    const order_status = n > 13 ? 1 : n % 5 === 2 ? 4 : n < 11 ? 3 : 2
    const created_at = order_status === 1 ? now - (15 - n) * hour : now - (15 - n) * (type === 14 ? 7 : 0.6) * day
    const item = goods[n * 5 % goods.length]!
    return {
      order_no: `${prefix}${created_at}`, user: testUser.no, order_status, goods: item, pay_price: minOf(item, 'price'), created_at,
      ...[2, 3].includes(order_status) && { pay_type: type === 14 ? 1 : 3, pay_time: created_at + hour / 30 },
    }
  })
}

const passValue = ({ more }: SchemeGoods) => (more as { green_pass_price: number }).green_pass_price

/** With passes, the commission equals the full price. */
function termsOf(goods: SchemeGoods, withPasses: boolean) {
  const { green_pass, account_price } = goods.more as { green_pass: number; account_price: string }
  return withPasses
    ? { commission: minOf(goods, 'price'), passes: green_pass * 100 }
    : { commission: Math.round(Number(account_price) * 100), passes: 0 }
}

const settings = { unpaid: 1, paid: 2, closed: 4, tabs: [1, 2, 3, 4] }

const packages = orderBook<ZoneOrder>('flotation', {
  ...settings, name: '团购套餐', prefix: 'TG', orders: books => zoneBooks(books).packages,
  catchUp(order, books) {
    if (order.order_status !== 2 || Date.now() < order.pay_time! + zoneBooks(books).releases) return
    order.order_status = 3
    const released = passValue(order.goods) / passPrice * 100
    greenPasses.move({ books, user: userByNo(books, order.user)! }, '套餐释放', released, { remark: order.order_no })
  },
})

const consignments = orderBook<Consignment>('flotation', {
  ...settings, name: '代售商品', prefix: 'JS', orders: books => zoneBooks(books).consignments, passes: order => order.passes,
  catchUp(order, books) {
    if (order.order_status !== 2 || Date.now() < order.pay_time! + zoneBooks(books).sells) return
    order.order_status = 3
    move(books, userByNo(books, order.user)!, 'credit3', order.commission, { type: 6, name: '代售佣金', remarks: order.order_no })
  },
})

function findGoods({ books, params }: MemberCall, type: 14 | 15): SchemeGoods {
  const id = params.id('goods_id')
  return goodsOfType(books, type).find(each => each.id === id) ?? refuse('商品已下架')
}

const orderRow = ({ order_no, order_status, goods, pay_price }: ZoneOrder) =>
  ({ order_no, order_status, main_img: goods.main_img, title: goods.title, goods_price: yuan(pay_price) })
const packageRow = (order: ZoneOrder) => ({ ...orderRow(order), green_pass_price: passValue(order.goods) })

/** The group-buy zone's packages and consignments. */
export const zone: Service = {
  member: {
    postSanGro_packageCreateOrder(call) {
      const goods = findGoods(call, 14)
      return { order_no: packages.add(call, { goods, pay_price: minOf(goods, 'price') }).order_no }
    },
    postSanGro_packagePay: call => packages.pay(call, { money: 'amount', balance: false }),
    getSanGro_packageOrderList: call => ({ list: packages.page(call).map(packageRow) }),
    getSanGro_packageOrderInfo(call) {
      const order = packages.find(call)
      return { ...packageRow(order), created_at: timeText(order.created_at), pay_time: timeText(order.pay_time) }
    },
    postSanGro_packageCancelOrder(call) {
      packages.cancel(call)
      return new Done('取消成功')
    },

    postSanGro_sellCreateOrder(call) {
      const goods = findGoods(call, 15)
      const terms = termsOf(goods, call.params.choice('type', [1, 2]) === 2)
      if (greenPasses.held(call) < terms.passes) refuse('通行证不足')
      return { order_no: consignments.add(call, { goods, pay_price: minOf(goods, 'price'), ...terms }).order_no }
    },
    postSanGro_sellPay: call => consignments.pay(call, { money: 'amount' }),
    getSanGro_sellOrderList: call => ({
      list: consignments.page(call).map(order => ({
        ...orderRow(order), account_price: yuan(order.commission), type: order.passes ? 2 : 1, green_pass: points(order.passes),
      })),
    }),
    postSanGro_sellOrderList(call) {
      consignments.cancel(call)
      return new Done('取消成功')
    },
  },
}
