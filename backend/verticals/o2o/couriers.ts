import { refuse, type MemberCall, type Service } from '../../server/call'
import { addressTexts } from '../../services/address'
import { regionPath } from '../../regions'
import { localBooks } from './books'
import type { LocalOrder } from './orders'
import { shopsAround } from './shops'

/** An order's same-city courier delivery. */
export interface Courier {
  order_code: string
  /** Set once a courier has accepted it. */
  way_bill: string
  channel_name: string
  goods_type_name: string
  /** 0 to pay, 1 under way, 2 cancelled, 3 done, 4 refunded, 5 surcharge due. */
  order_status: 0 | 1 | 2 | 3 | 4 | 5
  /** 0 and 1 looking for a courier, 2 found, 3 at the shop, 4 on the way, 5 delivered, 6 returned, 7 and 8 cancelled. */
  cloud_status: 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8
  /** In metres. */
  total_distance: number
  delivery_name: string
  delivery_phone: string
}

export const couriers: Service = {
  member: {
    getOt_OrderDeliveryDetail(call) {
      const order_code = call.params.text('order_code')
      const own = localBooks(call.books).orders.filter(({ user }) => user === call.user.no)
      return courierRow(call, own.find(({ bought }) => bought?.courier?.order_code === order_code) ?? refuse('配送单不存在'))
    },
  },
}

/** The delivery with the shop as its sender and the customer as its receiver. */
function courierRow(call: MemberCall, { order_no, shop, bought }: LocalOrder) {
  const { address, code } = shopsAround(call).find(each => each.shop === shop)!
  const [province, city, area] = regionPath(code.slice(0, 6))!
  const to = addressTexts(bought!.address!)
  return {
    ...bought!.courier!, order_no,
    sender: shop.name, sender_mobile: shop.mobile, sender_province: province!.name, sender_city: city!.name, sender_area: area!.name,
    sender_address: address,
    receiver: to.name, receiver_mobile: to.mobile, receiver_province: to.province, receiver_city: to.city, receiver_area: to.area,
    receiver_address: to.address,
  }
}
