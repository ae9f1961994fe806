/*
 * Expands two compact tables, the test user's purchases and other users' orders at the test user's
 * shop, into full orders, and makes a few withdrawals for that shop. A row's position sets its
 * age, so moving a row changes its date and number. One voucher counter runs through both tables,
 * in the order in which they are mapped.
 */
import type { Address } from '../../seed/addresses'
import { packPicture } from '../../pictures'
import { testUser } from '../../seed/users'
import { day, hour } from '../../times'
import type { Courier } from './couriers'
import type { LocalOrder, Purchase } from './orders'
import { newWithdrawal, voucherOf, type Withdrawal } from './records'
import type { LocalActivity, LocalShop } from './seed'

/**
 * One row of the tables. Omitted fields get their defaults in orderOf: the test user, the first
 * goods, one unit, use in the shop and an undrawn raffle.
 */
interface Bought extends Partial<Pick<Purchase, 'goods_num' | 'delivery_type' | 'check_award'>> {
  user?: string
  status: LocalOrder['order_status']
  /** Indexes into the shops that have goods, and into that shop's goods. */
  shop: number
  item?: number
  /** An amount without goods, paid at the counter or directly. */
  paid?: [order_type: 3 | 4, pay_price: number]
  /**
   * An index into the seeded activities. It decides both the shop and the goods, so the row's own
   * shop and item then have no effect.
   */
  activity?: number
  /**
   * Needs a delivery_type other than 1, because the seeded deliveries read the address that is
   * stored only for those.
   */
  courier?: [order_status: Courier['order_status'], cloud_status: Courier['cloud_status']]
}

/** Newest first. The very first voucher is usable. */
const bought: Bought[] = [
  { status: 2, shop: 0, item: 0, goods_num: 2 },
  { status: 2, shop: 1, item: 1, delivery_type: 2, courier: [1, 4] },
  { status: 1, shop: 2, item: 1, goods_num: 2 },
  { status: 3, shop: 0, paid: [3, 186_50] },
  { status: 2, shop: 4, item: 0, delivery_type: 5 },
  { status: 2, shop: 0, activity: 6, check_award: 1 },
  { status: 2, shop: 1, activity: 1, check_award: 0 },
  { status: 2, shop: 2, activity: 6, check_award: 2 },
  { status: 5, shop: 3, activity: 7, check_award: 2 },
  { status: 3, shop: 3, item: 1 },
  { status: 3, shop: 1, paid: [4, 42_00] },
  { status: 4, shop: 2, item: 0 },
  { status: 5, shop: 0, item: 2 },
  { status: 3, shop: 5, item: 0 },
  { status: 3, shop: 1, item: 0, goods_num: 3 },
  { user: '100003', status: 3, shop: 0, item: 1 },
  { user: '100004', status: 2, shop: 1, item: 2 },
  { user: '100005', status: 3, shop: 4, item: 1 },
]

/**
 * A zero-based position among the shops with at least two goods, not a shop id. It has to lead to
 * the shop that seedShops gives an owner, so a change to the trades or their order can break the
 * link.
 */
const bakery = 4

/** Other users' orders at the test user's shop, newest first. */
const sold: Bought[] = ([
  { status: 2, goods_num: 2, item: 1 },
  { status: 2, delivery_type: 2 },
  { status: 2, delivery_type: 2, item: 2, courier: [1, 2] },
  { status: 3, paid: [4, 26_80] },
  { status: 1, item: 2 },
  { status: 3, paid: [3, 58_00] },
  { status: 2, delivery_type: 5 },
  { status: 2, delivery_type: 2, item: 1, goods_num: 3, courier: [4, 7] },
  { status: 2, delivery_type: 2, activity: 4, check_award: 1 },
  { status: 2, delivery_type: 2, activity: 4, check_award: 0 },
  { status: 2, delivery_type: 2, activity: 4, check_award: 2 },
  { status: 3, delivery_type: 2, courier: [3, 5] },
  { status: 3, delivery_type: 5, item: 1 },
  { status: 5, item: 1 },
  { status: 4, item: 2 },
  ...Array.from({ length: 26 }, (_, at) => (
    { status: 3, item: at % 3, goods_num: 1 + at % 2, ...at % 5 > 2 && { paid: [at % 5, 12_00 + at * 1_35] } })),
] as Omit<Bought, 'shop'>[]).map((each, at) => ({ ...each, shop: bakery, user: ['100003', '100001', '100004', '100005'][at % 4] }))

/** The other users' addresses. */
const homes: Record<string, Partial<Address>> = {
  100001: { name: '周明远', mobile: '13800000001', address: '翠苑三区 16 幢 301 室' },
  100003: { name: '陈屿', mobile: '13800000003', address: '学院路 77 号黄龙国际中心 B 座 9 楼' },
  100004: { name: '苏禾', mobile: '13800000004', address: '古荡新村东 8 幢 2 单元 504 室' },
  100005: { name: '许安然', mobile: '13800000005', address: '天目山路 176 号 5 幢 102 室' },
}

/**
 * Codes derive from the creation time, so they stay the same as long as the order's time does.
 */
const courier = (created_at: number, [order_status, cloud_status]: NonNullable<Bought['courier']>): Courier => ({
  order_code: `KD${created_at}`, way_bill: `PS${created_at}`, channel_name: '同城速送', goods_type_name: '餐饮', order_status, cloud_status,
  total_distance: 2350, delivery_name: '赵师傅', delivery_phone: '13700006688',
})

export function seedOrders(allShops: readonly LocalShop[], activities: readonly LocalActivity[], ownAddress: Address): LocalOrder[] {
  const now = Math.floor(Date.now() / hour) * hour // Rounded, so that two instances get the same data.
  // Drops shops with fewer than two goods. The shop numbers in the tables count within this
  // shorter list.
  const shops = allShops.filter(({ goods }) => goods.length > 1)
  // Shared by both tables, so that no id appears twice. The first row takes 1 and 2, the second
  // takes 3, and unpaid rows and plain payments take none.
  let vouchers = 0
  const orderOf = (hoursApart: number) => (each: Bought, at: number): LocalOrder => {
    const { user = testUser.no, status, item = 0, paid, goods_num = 1, delivery_type = 1, check_award = 0 } = each
    const address = { ...ownAddress, ...homes[user] }
    // Without an activity the index is -1, which yields undefined and lets the goods of the row
    // apply.
    const activity = activities[each.activity ?? -1]
    // Searches the full list, since a raffled product may belong to a shop that the filter above
    // dropped.
    const shop = activity ? allShops.find(({ goods }) => goods.includes(activity.goods))! : shops[each.shop]!
    // Unpaid orders are dated now whatever their position, because caughtUp would expire them
    // after two hours. For the others, position 1 at 9 hours apart means 18 hours ago.
    const created_at = status === 1 ? now : now - (at + 1) * hoursApart * hour
    const pay_time = created_at + hour / 60
    // The position at the end of order_no keeps numbers distinct when times coincide, as for the
    // two unpaid rows, which end in 2 and 4.
    const order = {
      order_no: `S${created_at}${at}`, user, order_status: status, shop, remarks: at ? '' : '靠窗的位置，谢谢', created_at, point_num: 0,
      ...status !== 1 && { pay_type: 1 + at % 3, pay_time }, ...status === 3 && { received_at: pay_time + 3 * hour },
    }
    // Leaves before goods and bought are set, which marks the order as a plain payment. The
    // generated row 3, for example, becomes type 3 with 1200 + 3 * 135 = 1605 cents.
    if (paid) return { ...order, order_type: paid[0], pay_price: paid[1] }
    const goods = activity?.goods ?? shop.goods[item]!
    // A raffle order is charged the raffle's price instead of that of the goods, times the number
    // of units.
    return {
      ...order, order_type: 1, goods, pay_price: (activity ?? goods).price * goods_num,
      bought: {
        goods_num, delivery_type, contact_mobile: address.mobile, activity, check_award,
        appointment_time: delivery_type === 5 ? `${new Date(now + day).toISOString().slice(0, 10)} 14:30` : '',
        ...delivery_type !== 1 && { address }, ...each.courier && { courier: courier(created_at, each.courier) },
        vouchers: status === 1 ? [] : Array.from({ length: goods_num }, () => (
          { ...voucherOf(++vouchers), ...status === 3 && { used_at: order.received_at } })),
      },
    }
  }
  // The purchases are mapped first, which gives voucher 1 to the test user's first order. Rows are
  // 9 hours apart in the first table and 5 in the second.
  return [...bought.map(orderOf(9)), ...sold.map(orderOf(5))]
}

export function seedWithdrawals(shops: readonly LocalShop[]): Withdrawal[] {
  // Requires a shop with an owner, so the shops must be seeded first.
  const shop = shops.find(({ owner }) => owner)!.id
  const made = ([
    [{ withdraw_amount: 200_00 }, 1],
    [{ withdraw_amount: 88_00, status: 3, reject_reason: '开户支行与银行卡不符，请修改后重新申请' }, 2],
    [{ withdraw_amount: 300_00, status: 2, remark: '已打款', serial_no: 'CMB20261220093318', thumb: [packPicture('打款凭证')] }, 3],
  ] satisfies [Partial<Withdrawal> & { withdraw_amount: number }, number][])
  // The age sets both the number and the date. newWithdrawal adds the fee and status 1 unless the
  // row gives its own: 200 yuan costs 120 cents.
  return made.map(([own, daysAgo]) => newWithdrawal({ withdraw_no: `TX${Date.now() - daysAgo * day}`, shop, created_at: Date.now() - daysAgo * day, ...own }))
}
