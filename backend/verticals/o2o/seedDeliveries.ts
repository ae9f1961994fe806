/*
 * Builds the delivery list of the test user's shop from two sources: couriers already attached to
 * seeded orders, and the fixed table below. It must run after the orders are seeded, and it
 * changes them, replacing each courier it uses with the full delivery. Both sources start from
 * booking, whose defaults are then overridden by whatever is spread after it.
 */
import { testUser } from '../../seed/users'
import { addressTexts } from '../../services/address'
import { hour } from '../../times'
import type { Courier } from './couriers'
import type { Delivery } from './deliveries'
import type { LocalOrder } from './orders'

/** Newest first, in every state except "surcharge due", which would block new deliveries. */
const earlier: [status: Courier['order_status'], cloud: Courier['cloud_status'], receiver: string, address: string, kind: string][] = [
  [0, 0, '林知夏', '文二路 391 号西湖国际科技大厦 A 座 12 楼', '蛋糕甜点'],
  [1, 1, '顾言', '古墩路 673 号瑞博国际 3 幢 802 室', '餐饮'],
  [1, 3, '沈一诺', '丰潭路 380 号银泰城 5 号门', '蛋糕甜点'],
  [1, 4, '江晚', '益乐路 39 号求是大厦 7 楼前台', '餐饮'],
  [1, 5, '周牧', '华星路 96 号互联网金融大厦', '蛋糕甜点'],
  [1, 6, '白芷', '莫干山路 425 号瑞祺大厦 1006 室', '餐饮'],
  [4, 7, '许南枝', '翠柏路 7 号电子商务产业园 2 幢', '蛋糕甜点'],
  [2, 0, '程野', '学院路 28 号德力西大厦 1 幢', '餐饮'],
  [1, 8, '叶知秋', '万塘路 252 号计量大厦 9 楼', '蛋糕甜点'],
  [3, 5, '温如言', '教工路 88 号立元大厦 15 楼', '蛋糕甜点'],
  [3, 5, '唐小满', '天目山路 226 号网新大厦', '餐饮'],
  [3, 5, '韩江雪', '西溪路 525 号浙大科技园 C 座', '蛋糕甜点'],
]

/** The deliveries of the test user's shop: those of its seeded orders, and earlier ones. */
export function seedDeliveries(orders: readonly LocalOrder[]): Delivery[] {
  // Rounded down to the hour, so that calls within the same hour give the same times and codes.
  const now = Math.floor(Date.now() / hour) * hour
  const from = {
    sender: '麦田烘焙坊', sender_mobile: '057181039595', sender_province: '浙江省', sender_city: '杭州市', sender_area: '西湖区',
    sender_address: '文三路 259 号',
  }
  // Defaults for an unpaid booking without a receiver. The position varies the figures: at 2 the
  // weight is 3 and the freight 1020 cents.
  const booking = (courier: Courier, at: number): Delivery => ({
    ...courier, user: testUser.no, order_no: '', ends: from, pickup_code: '', appointment_type: 0, appointment_time: '', total_weight: 1 + at % 3,
    total_volume: 3000, declared_value: at % 4 ? 0 : 200_00, remark: at % 3 ? '' : '蛋糕易碎，请平放', freight: 9_00 + at * 60, created_at: now,
  })
  // Paid one minute after booking. The slice keeps codes at four digits: position 0 gives 3917 and
  // position 1 gives 4054.
  const paid = (created_at: number, at: number) => (
    { pay_type: 3, pay_time: created_at + hour / 60, pickup_code: String(3917 + at * 137).slice(-4) })

  // Only a shop with an owner has its deliveries listed; courier orders at other shops keep their
  // plain courier.
  const current = orders.filter(({ shop, bought }) => shop.owner && bought?.courier).map((order, at) => {
    const { courier, address } = order.bought!
    // The address is there because the seeded rows with a courier are all of delivery type 2, for
    // which seedOrders stores one.
    const to = addressTexts(address!)
    const delivery: Delivery = {
      ...booking(courier!, at), order_no: order.order_no, created_at: order.created_at + hour / 2, ...paid(order.created_at + hour / 2, at),
      ...courier!.order_status === 4 && { refunded: true as const },
      ends: {
        ...from, receiver: to.name, receiver_mobile: to.mobile, receiver_province: to.province, receiver_city: to.city,
        receiver_area: to.area, receiver_address: to.address,
      },
    }
    // Puts the same object into the order and the list, so a later status change made through one
    // shows in the other.
    return order.bought!.courier = delivery
  })
  const gone = earlier.map(([order_status, cloud_status, receiver, receiver_address, goods_type_name], at): Delivery => {
    // The first row is 15 minutes old, the others 11 hours apart: row 3 was booked 33 hours ago.
    const created_at = now - (at ? at * 11 * hour : hour / 4)
    // The waybill and the rider are filled in only for cloud statuses 2 to 6; otherwise they are
    // empty strings, not absent.
    const courier = {
      order_code: `PS${created_at}${at}`, way_bill: [2, 3, 4, 5, 6].includes(cloud_status) ? `W${created_at}` : '', channel_name: '闪步同城',
      goods_type_name, order_status, cloud_status, total_distance: 1200 + at * 430,
      ...[2, 3, 4, 5, 6].includes(cloud_status) ? { delivery_name: '赵师傅', delivery_phone: '13700006688' } : { delivery_name: '', delivery_phone: '' },
    }
    // Rows with order status 0 or 2 skip the payment fields and keep the empty pickup code from
    // booking.
    return {
      ...booking(courier, at), order_no: `S${created_at - hour}${at}`, created_at, ...![0, 2].includes(order_status) && paid(created_at, at),
      ...order_status === 4 && { refunded: true }, ends: {
        ...from, receiver, receiver_mobile: `1380000${1100 + at}`, receiver_province: '浙江省', receiver_city: '杭州市', receiver_area: '西湖区',
        receiver_address,
      },
    }
  })
  return [...current, ...gone]
}
