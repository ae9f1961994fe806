/*
 * Lists orders reported by three outside providers, each with its own status codes and field
 * names. One seeder fills all three books; an order keeps only `what`, and the list methods look
 * up its title in the table that supplied the prices. Each provider has one list of the user's own
 * orders and one of the team's rebates. A table and its prices must therefore keep the same order
 * and length, or titles and amounts drift apart.
 */
import { ownBooks } from '../../books'
import { goodsPicture } from '../../pictures'
import { yuan } from '../../money'
import type { Service } from '../../server/call'
import { hour, seconds, timeText } from '../../times'
import { ownOrders, rebateOf, seedOutsideOrders, teamRebates } from './outsideOrders'

/** "title|price in yuan" */
const deals = [
  ['hotpot', '蜀巷 双人牛油锅底套餐|128'], ['milkTea', '茶屿 两杯鲜果茶|19.9'], ['cinema', '星屿影城 2D/3D 通兑票|36.9'], ['noodles', '老陈家 招牌牛肉面套餐|19.9'],
  ['haircut', '一剪之间 洗剪吹|48'], ['barbecue', '夜航船 三人撸串套餐|168'], ['massage', '松间 60 分钟足底按摩|88'],
] as const
/** "activity|title|price in yuan" */
const activities = [
  '外卖天天领红包|阿婆面馆 牛肉面两份|42.6', '打车立减券|城西银泰城到黄龙体育中心|18.4', '电影特价票|长夜有星 成人票两张|71.8', '酒店暑期特惠|南风民宿 湖景大床房一晚|388',
  '咖啡周三半价|云朵咖啡 拿铁大杯|14.5', '生鲜早市|冰糖橙五斤装|26.9', '外卖天天领红包|蜀香小厨 单人套餐|33.8',
]
/** "goods|number|price in yuan" */
const recharges = [
  '移动话费 100 元|13800000002|98.5', '影音会员 月卡|13800000002|19.8', '加油卡 200 元|1000113300009184|196', '联通话费 50 元|18600000032|49.6',
  '听书会员 季卡|veloria02|39', '电费 300 元|3301558842|297', '游戏点券 60 元|QY20261188|57',
]

/**
 * Takes the last field, so it serves rows of two and of three fields. Rounding is needed because
 * 19.9 * 100 falls just short of 1990 in binary fractions.
 */
const priceOf = (row: string) => Math.round(Number(row.split('|').at(-1)) * 100)

/** Orders at outside providers. The platform knows only what they report. */
export const providerOrderBooks = ownBooks(() => ({
  /** 0 unused, 1 used, 2 being refunded, 3 refunded, 5 refunded after its use. */
  meituan: seedOutsideOrders({ prefix: '5', states: [0, 1, 1, 3, 1, 2, 5, 4], unpaid: [], settled: [1], prices: deals.map(([, row]) => priceOf(row)) }),
  /** 0 unpaid, 1 paid, 2 to be settled, 3 settled, 4 void. */
  jutuike: seedOutsideOrders({ prefix: 'JTK', states: [1, 2, 3, 4, 3, 0, 3], unpaid: [0], settled: [3], prices: activities.map(priceOf) }),
  /** 0 unpaid, 1 paid, 2 on its way, 3 done, 5 settled, 10 closed. */
  recharges: seedOutsideOrders({ prefix: 'MY', states: [2, 3, 5, 10, 5, 0, 1, 5], unpaid: [0, 10], settled: [5], prices: recharges.map(priceOf) }),
}))

export const providerOrders: Service = {
  member: {
    getTa_mtOrderList(call) {
      const status = call.params.choice('order_status', [-1, 0, 1, 2, 3, 5])
      // -1 stands for no filter, since 0 is a real status here.
      const rows = ownOrders(call, providerOrderBooks(call.books).meituan).filter(order => status === -1 || order.status === status)
      return call.params.pageOf(rows).map(order => {
        const [kind, row] = deals[order.what]!
        // Only refunds that are complete, 3 and 5, get a time, set five hours after the order; one
        // still under way has an empty text.
        return {
          order_id: order.number, item_status: order.status, deal_pic: goodsPicture(kind, order.what), deal_title: row.split('|')[0], ...rebateOf(order),
          created_at: seconds(order.created_at), refund_time: [3, 5].includes(order.status) ? timeText(order.created_at + 5 * hour) : '',
          actual_order_amount: yuan(order.pay_price),
        }
      })
    },

    // Asks for 'all', unlike the other team lists, so each row has to carry its own rebate_status.
    // Rows that teamRebates turns into points keep their credittype through ...row.
    getTa_mtRebateList: call => ({
      list: call.params.pageOf(teamRebates(call, providerOrderBooks(call.books).meituan, 'all')).map(({ order, status, settlement_price, settlement_time, ...row }) => ({
        ...row, trade_id: order.number, rebate_status: status, actual_order_amount: yuan(order.pay_price), commission: settlement_price,
        rebate_settlement_date: settlement_time,
      })),
    }),

    postTa_jtkOrderList(call) {
      const status = call.params.choice('status', [-1, 0, 1, 2, 3, 4])
      const rows = ownOrders(call, providerOrderBooks(call.books).jutuike).filter(order => status === -1 || order.status === status)
      return {
        orders: call.params.pageOf(rows, 10, 'page_size').map(order => {
          const [act_name, order_title] = activities[order.what]!.split('|')
          // status_desc is looked up by position, so its texts must follow the codes 0 to 4. Only
          // status 0 is unpaid: a void order still shows its pay time and price, next to the
          // reason that it was refunded.
          return {
            order_no: order.number, status_desc: ['待支付', '已支付', '待结算', '已结算', '无效订单'][order.status], order_title, act_name,
            order_price: yuan(order.pay_price), ...rebateOf(order), invalid_reason: order.status === 4 ? '订单已退款' : '',
            create_time: timeText(order.created_at), pay_time: timeText(order.pay_time), pay_price: order.pay_time ? yuan(order.pay_price) : '0.00',
          }
        }),
      }
    },

    // These rows are all settled, so their status is dropped.
    postTa_jtkTeamList: call => ({
      list: call.params.pageOf(teamRebates(call, providerOrderBooks(call.books).jutuike), 10, 'page_size')
        .map(({ order, status: _, ...row }) => ({ ...row, order_no: order.number, pay_price: yuan(order.pay_price) })),
    }),

    postTa_myxqOrderList(call) {
      const status = call.params.choice('status', [0, 1, 2, 3, 5, 10], { or: undefined })
      // With no status given, each order is compared with itself and passes. It takes ?? and not
      // ||, because 0 is a valid filter that || would treat as missing.
      const rows = ownOrders(call, providerOrderBooks(call.books).recharges).filter(order => (status ?? order.status) === order.status)
      return call.params.pageOf(rows).map(order => {
        const [goods_name, rechargeno] = recharges[order.what]!.split('|')
        // At most one of the two holds, so an order has a completion time, ten minutes after its
        // creation, or a closing time, an hour after it, or neither. A closed order was never
        // paid, which closetxt gives as the reason.
        const [done, closed] = [[3, 5].includes(order.status), order.status === 10]
        return {
          orderid: order.number, status: order.status, goods_name, rechargeno, ...rebateOf(order), createdtime: timeText(order.created_at),
          completetime: done ? timeText(order.created_at + hour / 6) : '', closetime: closed ? timeText(order.created_at + hour) : '',
          closetxt: closed ? '超时未付款' : '', payprice: yuan(order.pay_price),
        }
      })
    },

    // Returns the bare page, as this provider's own-order list does, while the other two wrap
    // their team rows in `list`.
    postTa_myxqTeamList: call => call.params.pageOf(teamRebates(call, providerOrderBooks(call.books).recharges))
      .map(({ order, status: _, ...row }) => ({ ...row, trade_id: order.number, payprice: yuan(order.pay_price) })),
  },
}
