import { avatarPicture, bannerPicture } from '../pictures'
import { sum, unitPrice } from '../pricing'
import { ship } from '../shipping'
import { hour } from '../times'
import type { Address } from './addresses'
import type { Goods } from './goods'
import type { BuyingGroup, Line, Order, VirtualCard } from './sales'
import { testUser } from './users'

/** An order line: goods id, SKU index and quantity. */
type Item = [goods: number, sku: number, number: number]

interface Sale extends Partial<Omit<Order, 'group'>> {
  group?: Omit<BuyingGroup, 'ends_at'>
  order_type: number
  items: Item[]
}

const members: Record<number, string> = { 2: '林小满', 3: '陈屿', 5: '许安然', 7: '唐果儿' }
const member = (n: number, is_leader: 0 | 1 = 0) => (
  { no: String(100_000 + n), nickname: members[n]!, avatar: avatarPicture(n), is_leader }
)

/** One unpaid order of every type. */
const toPay: Sale[] = [
  { order_type: 14, items: [[30, 0, 1]] },
  { order_type: 16, items: [[33, 0, 2]] },
  { order_type: 15, items: [[31, 0, 1]] },
  { order_type: 13, items: [[35, 0, 1]] },
  { order_type: 12, items: [[34, 0, 1]] },
  {
    order_type: 11, items: [[60_101, 0, 2]],
    travellers: [
      { id: 1, name: '林小满', sex: '女', card_no: '3301**********0021', mobile: '13800000002' },
      { id: 2, name: '陈屿', sex: '男', card_no: '3101**********1234', mobile: '13800000003' },
    ],
  },
  { order_type: 9, items: [[40_017, 2, 1]], delivery_days: 7 },
  { order_type: 8, items: [[15, 0, 1]] },
  { order_type: 6, items: [[20_012, 0, 1]] },
  { order_type: 6, items: [[20_015, 0, 1]] },
  { order_type: 4, items: [[5, 0, 1]] },
  { order_type: 3, items: [[37, 1, 1]], group: { group_id: 1, num: 3, users: [member(3, 1), member(7)] } },
  { order_type: 2, items: [[12, 0, 1]], deduce_price: 500, deduce_points: 500 },
  { order_type: 1, items: [[24, 2, 1]], remarks: '周末在家，请放门口' },
]

const card = (id: number, card_num: string, card_secret: string): VirtualCard => (
  { id, card_num, card_secret, card_type: '视频会员年卡', click_num: 0 }
)
const cardGoods = {
  title: '视频会员年卡 卡密自动发货 全端通用', picture: bannerPicture({ title: '视频会员', subtitle: '年卡', tone: 'purple', icon: 'play', width: 800, height: 800 }),
}

/** Older orders, oldest first, covering every status. `seedAfterSales` uses the first five. */
const earlier: Sale[] = [
  { order_type: 1, order_status: 6, items: [[21, 0, 1]], close_reason: '已全部退款' },
  { order_type: 1, order_status: 3, items: [[41, 0, 1]] },
  { order_type: 1, order_status: 3, items: [[24, 1, 1], [27, 2, 1]], express_price: 1000 },
  { order_type: 1, order_status: 3, items: [[45, 0, 1]] },
  { order_type: 2, order_status: 3, items: [[18, 0, 1]], deduce_price: 800, deduce_points: 800 },
  { order_type: 1, order_status: 6, items: [[13, 0, 1]], close_reason: '不想要了' },
  { order_type: 1, order_status: 5, items: [[32, 0, 1], [22, 3, 1], [27, 1, 1]] },
  {
    order_type: 1, order_status: 5, items: [[6, 0, 1]],
    virtual_cards: [card(1, '8800123400001', 'VL7K-92QM-3XTA'), card(2, '8800123400002', 'VL4D-18RW-6YNB')],
  },
  { order_type: 4, order_status: 5, items: [[17, 1, 2]] },
  { order_type: 1, order_status: 4, items: [[38, 0, 1]] },
  { order_type: 1, order_status: 3, items: [[25, 1, 1], [26, 0, 1]] },
  { order_type: 1, order_status: 3, items: [[6, 0, 1]], virtual_cards: [card(3, '8800123400003', 'VL9P-55HC-2ZKE')] },
  { order_type: 1, order_status: 2, items: [[10, 1, 2], [9, 0, 1]] },
  { order_type: 3, order_status: 2, items: [[29, 0, 1]], group: { group_id: 2, num: 3, users: [member(5, 1), member(2)] } },
]

/** The test user's order history. */
export function seedOrders(goods: readonly Goods[], address: Address): Order[] {
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  const older = earlier.map((sale, index) => open(sale, now - (earlier.length - index) * 30 * hour))
  const unpaid = toPay.map((sale, index) => open(sale, now - (toPay.length - index) * hour))
  return [...older, ...unpaid]

  function open({ items, group, ...own }: Sale, created_at: number): Order {
    const lines = items.map(([id, sku, number]): Line => {
      const item = goods.find(each => each.id === id)!
      const chosen = item.sku_list[sku]!
      if (!own.virtual_cards) return { goods: item, sku: chosen, number }
      return { goods: { ...item, title: cardGoods.title }, sku: { ...chosen, spec_img: cardGoods.picture }, number }
    })
    const goods_price = sum(lines, line => unitPrice(line) * line.number)
    const order: Order = {
      order_no: `S${created_at}`, trade_id: `T${created_at}`, user: testUser.no, order_status: 1, spid: lines[0]!.goods.spid, lines,
      goods_price, express_price: 0, coupon_price: 0, deduce_price: 0, deduce_points: 0,
      pay_price: goods_price + (own.express_price ?? 0) - (own.deduce_price ?? 0),
      total_points: sum(lines, ({ sku, number }) => sku.points * number), prompt: '', remarks: '', form: [], manage_type: 0,
      address: { ...address }, created_at, ...own,
      ...group && { group: { ...group, users: [...group.users], ends_at: now + 20 * hour } },
    }
    const { order_status } = order
    const wasPaid = order_status > 1 && (order_status < 6 || order.close_reason === '已全部退款')
    if (wasPaid) Object.assign(order, { pay_time: created_at + hour / 10, pay_type: 2 })
    if (order_status > 2 && order_status < 6) ship(order, created_at + 8 * hour)
    if (order_status === 5) order.received_at = created_at + 40 * hour
    return Object.assign(order, { order_status })
  }
}
