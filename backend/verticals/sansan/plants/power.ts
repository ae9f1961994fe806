/*
 * Shows a member's plant adoption orders and the two accounts behind them: computing power, which
 * orders add and daily releases use up, and the points released. Everything here is read-only.
 * Order totals and power are worked out from the stored price, quantity and term on each request,
 * while the account figures come from the booked entries.
 */
import { accountBook } from '../../../kits/accountBook'
import { points, yuan } from '../../../money'
import { refuse, type Service } from '../../../server/call'
import { timeText } from '../../../times'
import { plantBooks, type PlantOrder } from './books'

/**
 * In this account a release is negative, whereas in `released` it is positive.
 */
const power = accountBook('算力', books => plantBooks(books).power)
const released = accountBook('积分', books => plantBooks(books).points)

/**
 * The total in cents. `powerOf` divides it directly, because cents of yuan and hundredths of power
 * share a scale: 1280_00 for 12 months gives 256_00, and 396_00 without a fixed term gives 39_60.
 */
const priceOf = ({ price, goods_num }: PlantOrder) => price * goods_num
/** Computing power is a tenth of the price in yuan, doubled for a 12-month term. */
const powerOf = (order: PlantOrder) => points(priceOf(order) / (order.months === 12 ? 5 : 10))
/**
 * Keyed by the entry types used in both accounts; a new type needs a text here.
 */
const remarks = { order: '认养订单奖励', release: '每日释放' }

/** Plant adoption orders, and the computing power that they earn, released daily. */
export const adoption: Service = {
  member: {
    // A term of 0 months means no fixed end, which is why `months` is tested for truth: 0 becomes
    // type 2 and returnable at any time.
    getSanIn_renzhongOrder: ({ books, params, user }) => ({
      orders: params.pageOf(plantBooks(books).plantOrders.filter(order => order.user === user.no).toReversed()).map(order => ({
        id: order.id, goods_image: order.goods_image, goods_name: order.goods_name, goods_num: order.goods_num,
        order_price: yuan(priceOf(order)), order_computer: powerOf(order), manage_type: order.months ? 1 : 2, time: order.months ? `${order.months}个月` : '随时可退',
        created_at: timeText(order.created_at),
      })),
    }),

    getSanIn_renzhongOrderDetail({ books, params, user }) {
      const id = params.id('id')
      // An order of another member is refused just like one that doesn't exist.
      const order = plantBooks(books).plantOrders.find(each => each.id === id && each.user === user.no) ?? refuse('订单不存在')
      return {
        goods_image: order.goods_image, goods_name: order.goods_name, goods_price: yuan(order.price), goods_num: order.goods_num,
        order_price: yuan(priceOf(order)), manage_type: order.months ? '定期托管' : '活期托管',
        manage_time: order.months ? `${order.months}个月` : '随时可退', computer: powerOf(order), order_no: `RZ${order.created_at}`,
        pay_type: '余额支付', created_at: timeText(order.created_at), pay_time: timeText(order.created_at + 40_000),
      }
    },

    getSanIn_computerDetail(call) {
      const { params } = call
      // The type selects only the log; the three totals are the same for both.
      const account = params.choice('type', [1, 2]) === 1 ? power : released
      return {
        user_suanli: points(power.held(call)), user_total_suanli: points(power.gained(call)),
        user_total_points: points(released.gained(call)),
        logs: {
          logs: params.pageOf(account.records(call), 20).map(({ type, amount, after, at }) => ({
            remark: remarks[type], created_at: timeText(at), change_money: points(amount), after_money: points(after),
          })),
        },
      }
    },
  },
}
