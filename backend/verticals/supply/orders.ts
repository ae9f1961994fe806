import { orderBook } from '../../kits/orderBook'
import { parcelNumber, trail } from '../../kits/parcels'
import { points, yuan } from '../../money'
import type { Address } from '../../seed/addresses'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { addressTexts, ownAddress } from '../../services/address'
import { timeText } from '../../times'
import { supplyBooks } from './books'
import type { SupplyOrder } from './seed'

const book = orderBook<SupplyOrder>('supply', {
  name: '供应链购物', prefix: 'G', orders: books => supplyBooks(books).orders,
  unpaid: 1, paid: 2, closed: 6, tabs: [1, 2, 3, 4, 5, 6], tabAs: 'status', all: 0, sizeAs: 'pageSize',
  points: order => order.point_num,
  onClosed: ({ sku, goods_num }) => void (sku.stock_num += goods_num),
  /** The supplier ships paid orders automatically. */
  catchUp(order, books) {
    const shipped_at = (order.pay_time ?? 0) + supplyBooks(books).pace
    if (order.order_status === 2 && Date.now() > shipped_at) Object.assign(order, { order_status: 3, shipped_at })
  },
})

export const orders: Service = {
  member: {
    postSu_submitInfo(call) {
      const { goods, sku, freight, goods_price, deduction } = quote(call, ownAddress(call))
      return {
        good: { ...sku, goods_name: goods.goods_name, cost_price: yuan(sku.cost_price) },
        freight: yuan(freight), goods_price: yuan(goods_price), coupon_price: yuan(deduction), point_price: points(pointsFor(deduction)),
      }
    },

    postSu_submitOrder(call) {
      const { params, user } = call
      const address = ownAddress(call)
      const { goods, sku, goods_num, freight, goods_price, deduction } = quote(call, address)
      const point_price = params.choice('use_point', [0, 1]) ? deduction : 0
      if (user.credit1 < pointsFor(point_price)) refuse('积分不足')
      sku.stock_num -= goods_num
      const { order_no } = book.add(call, {
        goods, sku, goods_num, freight, point_price, point_num: pointsFor(point_price), pay_price: goods_price - point_price,
        address: { ...address },
      })
      return { order_no }
    },

    postSu_handlePay: call => book.pay(call, { money: 'pay_price' }),

    postSu_orderList: call => ({ orders: book.page(call).map(orderRow) }),

    postSu_orderTeamList(call) {
      const rows = book.team(call).filter(({ status }) => status === 2)
      return { list: call.params.pageOf(rows).map(({ order, ...row }) => ({ ...row, order_no: order.order_no })) }
    },

    postSu_orderDetail(call) {
      const order = book.find(call)
      return {
        ...orderRow(order), ...addressTexts(order.address), goods_price: yuan(order.sku.cost_price),
        created_at: timeText(order.created_at), pay_time: timeText(order.pay_time), pay_type: order.pay_type ?? 0,
        rebate_price: yuan(Math.round(order.pay_price * 0.02)), rebate_point: 0,
        total_order_price: yuan(order.pay_price + order.point_price), point_price: yuan(order.point_price),
      }
    },

    postSu_orderShip(call) {
      const { shipped_at, received_at, goods, address } = book.find(call)
      if (!shipped_at) return ''
      return {
        title: received_at ? '已签收' : '运输中', express_no: parcelNumber(shipped_at, goods.id), express_name: '顺丰速运',
        ship_info: trail({ shipped_at, received_at }, '浙江义乌', addressTexts(address).city)
          .map(({ context, time }) => ({ message: context, time: timeText(time) })),
      }
    },

    postSu_confirmOrder(call) {
      const order = book.find(call)
      if (order.order_status !== 3) refuse('订单状态已变更，请刷新')
      Object.assign(order, { order_status: 4, received_at: Date.now() })
      return new Done('确认收货成功')
    },

    postSu_cencelOrder(call) {
      book.remove(call, book.cancel(call))
      return new Done('订单已取消')
    },
  },
}

/** A point is worth a cent. */
const pointsFor = (cents: number) => cents * 100

/** The subtotal includes the freight: the buyer pays it minus the points deduction. */
function quote({ books, params }: MemberCall, address: Address) {
  const code = params.text('goods_code')
  const goods_num = params.integer('goods_num', { min: 1, max: 9999 })
  const goods = supplyBooks(books).goods.find(each => each.goods_exts.some(sku => sku.third_goods_code === code)) ?? refuse('商品已下架')
  const sku = goods.goods_exts.find(each => each.third_goods_code === code)!
  if (goods_num > sku.stock_num) refuse('库存不足')
  const freight = farAway.includes(address.province) ? 12_00 : 0
  return { goods, sku, goods_num, freight, goods_price: sku.cost_price * goods_num + freight, deduction: goods.point_price * goods_num }
}

/** 西藏, 新疆. */
const farAway = ['54', '65']

const orderRow = ({ order_no, order_status, goods, sku, goods_num, pay_price, point_num, freight }: SupplyOrder) => ({
  order_no, order_status, goods_id: goods.id, goods_name: goods.goods_name, main_img: sku.main_img, spec_info: sku.specifications,
  goods_num, pay_price: yuan(pay_price), point_num: points(point_num), freight: yuan(freight),
})
