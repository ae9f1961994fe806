/*
 * Lets a shop owner have goods delivered by courier. A booking is first priced for each channel,
 * and the price of each channel able to carry it is kept as a quote in shared books; creating the
 * delivery uses up one quote, and paying it through the O2OKdniao handler moves it from status 0
 * to 1. From there it can be refunded until a courier takes it, and a surcharge may hold it at
 * status 5 until that is paid. A delivery made for a platform order is also attached to that
 * order, so its customer can follow it too.
 */
import { ownBooks, type Books } from '../../books'
import { newNumber, ownOrder } from '../../kits/orders'
import { yuan } from '../../money'
import { expectPayments, pay, payBack } from '../../payments'
import { avatarPicture } from '../../pictures'
import { ruleTexts } from '../../seed/texts'
import { blame, Done, refuse, type MemberCall, type Service } from '../../server/call'
import type { Params } from '../../server/params'
import { timeText } from '../../times'
import { localBooks } from './books'
import type { Courier } from './couriers'
import { ownOrders } from './merchant'
import { seedDeliveries } from './seedDeliveries'

/** Sender and receiver fields, prefixed "sender" or "receiver". The bare prefix holds the name. */
export type Ends = Record<string, string>

/** A delivery as booked by the shop. Amounts in cents. */
export interface Delivery extends Courier {
  /** The shop's owner, who pays. */
  user: string
  /** The order being delivered; "" if it was sold outside the platform. */
  order_no: string
  ends: Ends
  /**
   * Empty until the freight is paid, then the last four characters of order_code.
   */
  pickup_code: string
  appointment_type: 0 | 1
  appointment_time: string
  total_weight: number
  total_volume: number
  /** The insured value; 0 if uninsured. */
  declared_value: number
  remark: string
  freight: number
  created_at: number
  pay_type?: number
  pay_time?: number
  refunded?: true
  /** An overweight surcharge, paid separately. */
  supplement?: { user: string; price: number; paid: boolean }
}

interface Channel {
  name: string
  /** The price of the first three kilometres, and of each further one. */
  first: number
  more: number
  /** In kilograms. */
  heaviest: number
}

/**
 * Prices are in cents, and a channel's position here gives its intraCode, I1 for the first.
 */
const channels: Channel[] = [
  { name: '闪步同城', first: 9_00, more: 1_80, heaviest: 20 },
  { name: '同城小哥', first: 7_50, more: 2_00, heaviest: 15 },
  { name: '小蜂跑腿', first: 6_00, more: 1_50, heaviest: 1 },
  { name: '即刻送', first: 12_80, more: 1_20, heaviest: 50 },
]

const goodsTypes: Record<string, string> = { 1: '餐饮', 2: '蛋糕甜点', 3: '鲜花绿植', 4: '水果生鲜', 5: '日用百货', 6: '文件证件', 7: '其他' }

export const deliveryBooks = ownBooks(books => ({
  deliveries: seedDeliveries(localBooks(books).orders),
  /** Quotes by code, each with the exact booking that it was made for. */
  quotes: new Map<string, { user: string; asked: string; channel: string; freight: number }>(),
  lastQuote: 0,
}))

/** Simulates the courier finding the goods heavier than declared. No other delivery can be booked until the surcharge is paid. */
export function foundHeavier(delivery: Delivery, price: number): void {
  Object.assign(delivery, { order_status: 5, supplement: { user: delivery.user, price, paid: false } })
}

/** One code is used for two payments: the freight, and later any surcharge. */
expectPayments('O2OKdniao', (books, code) => {
  const delivery = deliveryBooks(books).deliveries.find(({ order_code }) => order_code === code)
  const { supplement } = delivery ?? {}
  // Has to come before the freight: once a supplement exists, paid or not, the code no longer
  // leads to the freight.
  if (supplement) {
    return {
      orders: [supplement], name: '配送补差', money: supplement.price, waits: !supplement.paid,
      paid: () => void (supplement.paid = true, delivery!.order_status = 1),
    }
  }
  return delivery && {
    orders: [delivery], name: '商家配送', money: delivery.freight, waits: delivery.order_status === 0,
    paid: pay_type => void Object.assign(delivery, {
      order_status: 1, cloud_status: 0, pay_type, pay_time: Date.now(), pickup_code: delivery.order_code.slice(-4),
    }),
  }
})

export const deliveries: Service = {
  guest: {
    getOt_goodsType: () => ({ list: goodsTypes, service_agreement: ruleTexts.delivery }),
  },

  member: {
    getOt_checkOrder(call) {
      if (ownDeliveries(call).some(({ order_status }) => order_status === 5)) refuse('您有配送订单超重待补差，请先补差后再下单')
    },

    postOt_preCreate(call) {
      const { books, params, user } = call
      const { quotes } = deliveryBooks(books)
      const booking = readBooking(params)
      return channels.map(({ name, first, more, heaviest }, at) => {
        // Insurance costs 0.5 % of the declared value but at least 100 cents: a value of 10000
        // gives 50 and is raised to 100, while 50000 gives 250. An uninsured booking stays at 0.
        const premium = booking.declared_value && Math.max(1_00, Math.round(booking.declared_value * 0.005))
        // Started kilometres count in full, and at most 30 are charged beyond the first three. For
        // 5200 metres that is 6 - 3 = 3 further ones, so the first channel asks 900 + 3 * 180 =
        // 1440 before the premium.
        const freight = first + more * Math.min(30, Math.max(0, Math.ceil(booking.total_distance / 1000) - 3)) + premium
        const kdnPreOrderCode = `PRE${++deliveryBooks(books).lastQuote}`
        const takes = booking.total_weight <= heaviest
        // Channels that can't take the weight are still listed, with resultCode 210, but their
        // code isn't stored and can't be ordered with.
        if (takes) quotes.set(kdnPreOrderCode, { user: user.no, asked: JSON.stringify(booking), channel: name, freight })
        return { channel_name: name, freight: yuan(freight), resultCode: takes ? 100 : 210, kdnPreOrderCode, intraCode: `I${at + 1}` }
      })
    },

    /** A quote can be used once, and only for the booking that it was made for. */
    postOt_orderCreate(call) {
      const { books, params, user } = call
      const { quotes, deliveries: all } = deliveryBooks(books)
      const booking = readBooking(params)
      const code = params.text('kdn_pre_order_code')
      params.text('intra_code')
      const quote = quotes.get(code) ?? refuse('报价已失效，请重新选择配送平台')
      // The comparison is on JSON text, so a change to any booking field, even a coordinate that
      // alters the distance, makes the quote unusable.
      if (quote.user !== user.no || quote.asked !== JSON.stringify(booking)) {
        blame('a delivery that was never quoted', '报价已失效，请重新选择配送平台')
      }
      const { order_no } = booking
      const order = order_no ? ownOrders(call).find(each => each.order_no === order_no) ?? refuse('订单不存在') : undefined
      // Cancelled and refunded deliveries don't stand in the way of a new one, but a finished one
      // does. Goods sold elsewhere have no order number and skip this check.
      if (order_no && all.some(each => each.order_no === order_no && ![2, 4].includes(each.order_status))) {
        blame(`a second courier for ${order_no}`, '该订单已安排配送')
      }
      // Removed only after the checks above, so that a request they turn down leaves the quote
      // usable.
      quotes.delete(code)
      const { goods_type, ...rest } = booking
      const delivery: Delivery = {
        ...rest, user: user.no, order_code: newNumber('PS', all), way_bill: '', channel_name: quote.channel,
        goods_type_name: goodsTypes[goods_type]!, order_status: 0, cloud_status: 0, delivery_name: '',
        delivery_phone: '', pickup_code: '', remark: params.text('remark', { or: '', max: 100 }), freight: quote.freight, created_at: Date.now(),
      }
      all.push(delivery)
      // The order refers to this same object, not a copy, so later changes of status or courier
      // show up for the customer as well.
      if (order?.bought) order.bought.courier = delivery
      return { order_code: delivery.order_code }
    },

    postOt_orderPay: call => pay(call, 'O2OKdniao', { number: 'order_code', ...call.params.has('pay_price') && { money: 'pay_price' } }),

    getOt_deliveryList(call) {
      const status = call.params.choice('cloud_status', [1, 2, 3, 4, 5, 6], { or: 0 })
      const rows = ownDeliveries(call).filter(({ cloud_status }) => !status || cloud_status === status)
      return { list: call.params.pageOf(rows, 10, 'page_size').map(deliveryRow) }
    },

    getOt_deliveryDetail(call) {
      const delivery = findDelivery(call)
      // Takes the amounts and the nested ends out of the raw copy so that they can be returned
      // converted or flattened, and keeps the owner's number out of the response.
      const { supplement, refunded, pay_time, freight, declared_value, ends, user: _, ...told } = delivery
      // For a freight of 1440 paid and a surcharge of 300 still due, supplement_price covers 300
      // and pay_price 1440; after the surcharge is paid they cover 0 and 1740.
      return {
        ...told, ...deliveryRow(delivery), ...ends, insured: declared_value ? 1 : 0, declared_value: yuan(declared_value),
        continuous_weight_amount: yuan(supplement?.price ?? 0),
        supplement_price: yuan(supplement && !supplement.paid ? supplement.price : 0),
        freight: yuan(freight), pay_price: yuan((pay_time ? freight : 0) + (supplement?.paid ? supplement.price : 0)),
        refund_amount: yuan(refunded ? freight : 0), refund_status: refunded ? 1 : 0, refund_detail: [],
      }
    },

    postOt_cancel(call) {
      const delivery = findDelivery(call)
      if (delivery.order_status !== 0) refuse('订单状态已变更，请刷新')
      delivery.order_status = 2
      return new Done('取消成功')
    },

    postOt_refund(call) {
      const delivery = findDelivery(call)
      call.params.choice('cancel_code', ['10', '20', '30', '40', '50', '60', '70', '80'])
      call.params.text('cancel_reason', { or: '', max: 100 })
      // Refundable while paid and with cloud_status 0 or 1, that is, before a courier is found.
      if (delivery.order_status !== 1 || delivery.cloud_status > 1) refuse('配送员已接单，无法退款')
      Object.assign(delivery, { order_status: 4, cloud_status: 7, refunded: true })
      const { order_code: number, freight: money, pay_type } = delivery
      payBack(call.books, delivery, { name: '商家配送', number, money, pay_type: pay_type! })
      return new Done('退款成功')
    },

    /** Available to both the shop and its customer. */
    getOt_track({ books, params, user }) {
      const code = params.text('order_code')
      const sold = localBooks(books).orders.find(({ bought, user: buyer }) => buyer === user.no && bought?.courier?.order_code === code)
      const courier = sold?.bought?.courier ??
        deliveryBooks(books).deliveries.find(each => each.user === user.no && each.order_code === code) ?? refuse('配送单不存在')
      const { delivery_name, delivery_phone, cloud_status, total_distance } = courier
      // Nothing is shown before a courier is found. Status 2 gives the first two points, 3 the
      // first three, and higher ones the whole track.
      const places = cloud_status > 1 ? way.slice(0, cloud_status === 2 ? 2 : cloud_status === 3 ? 3 : undefined) : []
      return {
        courierName: delivery_name, courierMobile: delivery_phone, headIcon: avatarPicture(5), kdnOrderCode: code, orderCount: 1,
        roadType: 2, estimateDeliveryTime: cloud_status === 5 ? '' : timeText(Date.now() + 25 * 60_000).slice(11, 16),
        distance: total_distance, duration: 1500,
        locations: places.map(([longitude, latitude]) => ({ longitude, latitude })).reverse(), // The latest first.
      }
    },
  },
}

/** The courier's track through the town, from its start. */
const way: [number, number][] = [
  [120.1302, 30.2761], [120.1302, 30.2783], [120.1334, 30.2785], [120.1361, 30.2786], [120.1363, 30.2768], [120.1391, 30.2766],
]

/**
 * The filter makes a new array, so sorting it in place doesn't reorder the shared deliveries.
 */
const ownDeliveries = ({ books, user }: MemberCall) =>
  deliveryBooks(books).deliveries.filter(each => each.user === user.no).sort((a, b) => b.created_at - a.created_at)

const findDelivery = (call: MemberCall) => ownOrder(call, deliveryBooks(call.books).deliveries, 'order_code')

const deliveryRow = ({ order_code, order_no, order_status, cloud_status, pay_time, ends, created_at }: Delivery) => ({
  order_code, order_no, order_status, cloud_status, pay_status: pay_time ? 1 : 0, created_at: timeText(created_at),
  sender: ends.sender, sender_address: ends.sender_address, receiver: ends.receiver, receiver_address: ends.receiver_address,
})

/** The booking fields that a quote depends on. */
function readBooking(params: Params) {
  params.choice('lbs_type', [2])
  const end = (name: string) => {
    const fields = ['', '_mobile', '_province', '_city', '_area', '_address'].map(part => name + part)
    const place = ['longitude', 'latitude'].map(part => Number(params.text(`${name}_${part}`, { pattern: /^\d+(\.\d+)?$/ })))
    return { texts: fields.map(field => [field, params.text(field, { or: '' })]), place: place as [number, number] }
  }
  const [from, to] = [end('sender'), end('receiver')]
  const insured = params.choice('insured', [0, 1])
  const declared_value = params.amount('declared_value', { or: 0 })
  // The comparison with 0 binds first, so this rejects a flag without a value as well as a value
  // without the flag.
  if (Boolean(insured) !== declared_value > 0) blame('insured for nothing, or not insured for something')
  const appointment_type = params.choice('appointment_type', [0, 1] as const)
  const appointment_time = params.text('appointment_time', { or: '', pattern: /^\d{4}-\d\d?-\d\d? \d\d?:\d\d?:00$/ })
  if (appointment_type && !appointment_time) blame('an appointment without a time')
  // Quotes are matched on the JSON of this object, so its keys must keep a fixed order and nothing
  // that changes between calls may be added. The remark is read elsewhere and can differ from
  // quote to order.
  return {
    ends: Object.fromEntries([...from.texts, ...to.texts]) as Ends, order_no: params.text('order_no', { or: '' }), appointment_type, appointment_time,
    goods_type: params.choice('goods_type', Object.keys(goodsTypes)), total_weight: params.integer('total_weight', { min: 1 }),
    total_volume: params.integer('total_volume', { min: 1 }), declared_value, total_distance: metresBetween(from.place, to.place),
  }
}

function metresBetween([fromLng, fromLat]: [number, number], [toLng, toLat]: [number, number]): number {
  // A degree of longitude shrinks with the cosine of the latitude, while a degree of latitude is
  // taken as 111 kilometres; 0.01 degrees due north come to 1110 metres. The flat formula suits
  // distances within a city.
  const east = (toLng - fromLng) * Math.cos(fromLat * Math.PI / 180)
  return Math.round(Math.hypot(east, toLat - fromLat) * 111_000)
}

/** Simulates a courier accepting the delivery, optionally at a later stage. */
export function accept(books: Books, order_code: string, cloud_status: Courier['cloud_status'] = 2): void {
  // The code must exist, because Object.assign throws on undefined. The order_status is left as it
  // was.
  const delivery = deliveryBooks(books).deliveries.find(each => each.order_code === order_code)!
  Object.assign(delivery, { cloud_status, way_bill: `W${order_code}`, delivery_name: '赵师傅', delivery_phone: '13700006688' })
}
