/*
 * Quotes carrier prices for a parcel and turns an accepted quote into an unpaid order. The quote
 * lists and `postEx_create` share `readParcel` and `quoteOf`, so the same parcel gets the same
 * price in both steps unless the user's paid orders change in between. Creation works out the
 * quote again, compares it with the amounts sent by the client and then appends to the orders in
 * `expressBooks`. Those orders also feed back into pricing, because earlier paid parcels decide
 * the discounts.
 */
import { newNumber } from '../../kits/orders'
import { points, yuan } from '../../money'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import type { Params } from '../../server/params'
import { seconds } from '../../times'
import { expressBooks } from './books'
import type { Channel, Party } from './seed'

export const sending: Service = {
  guest: {
    postEx_productCategory: ({ books }) => expressBooks(books).categories,
    postEx_messageRemark: () => ['请带上文件袋', '到达前请电话联系', '物品易碎，请小心轻放', '请放在门口', '需要纸箱包装'],
  },

  member: {
    /** The number of parcels with an unpaid surcharge, and the courier campaign. */
    postEx_checkOrder({ books, user }) {
      const { orders, notice, campaign } = expressBooks(books)
      // Status 99 marks a surcharge that is still due. Paying it sets the status back to 1, which
      // lowers this count.
      const count = orders.filter(each => each.user === user.no && each.order_status === 99).length
      return { notice, count, supplement_index_pop: count ? 1 : 0, express: campaign }
    },

    postEx_checkChannel: call => quotes(call, false),
    // Same-city carriers are offered when both ends name the same city. Otherwise the list is
    // empty, which is not an error.
    postEx_queryDeliverPrice: call => (readParty(call.params, 'sender').city === readParty(call.params, 'receiver').city ? quotes(call, true) : []),

    /** The client must send back the quoted amounts. Any others belong to a different parcel. */
    postEx_create(call) {
      const { books, params, user } = call
      const { orders, channels, categories } = expressBooks(books)
      const express_type = params.choice('express_type', [0, 1, 2] as const)
      const channel_id = params.id('channel_id')
      // The carrier has to fit the kind of order: same-city carriers go with `express_type` 1 and
      // the others with 0 or 2. A known id of the wrong kind is refused like an unknown one.
      const channel = channels.find(each => each.id === channel_id && Boolean(each.sameCity) === (express_type === 1)) ?? refuse('该渠道暂不可用')
      const parcel = readParcel(params)
      const quote = quoteOf(call, channel, parcel)
      const deducts = params.choice('use_coupon', [0, 1])
      const discount = params.amount('company_discount', { or: 0 })
      const left = quote.price - quote.discount - (deducts ? quote.coupon : 0)
      // When the deductions exceed the price, 1 cent is charged instead of a negative amount.
      const pay_price = left < 0 ? 1 : left
      const expected = { freight: quote.price, purchase_price: quote.purchase, origin_price: quote.official, price: pay_price }
      // The client's figures are compared and never stored. A mismatch stops the request before
      // the order is added.
      for (const [field, amount] of Object.entries(expected)) {
        const told = params.amount(field)
        if (told !== amount) blame(`${field} is ${yuan(amount)}, not ${yuan(told)}`, '价格已变动，请重新选择快递公司')
      }
      if (discount !== quote.discount) blame(`company_discount is ${yuan(quote.discount)}, not ${yuan(discount)}`, '优惠已变动，请重新选择快递公司')
      const point_price = deducts ? quote.coupon * 100 : 0
      // This checks the balance without taking any points. The order keeps `point_price`, and the
      // payment expectation for the freight passes it on.
      if (user.credit1 < point_price) refuse('积分不足')

      const order_sn = newNumber('KD', orders)
      // The remaining fields are read while the object is being built, so a bad category or pickup
      // time leaves the list untouched. Appending also keeps it oldest first, which `postEx_list`
      // relies on.
      orders.push({
        order_sn, user: user.no, express_type, order_status: 0, status_code: 0, refund_status: 0, out_trade_status: 0, out_trade_msg: '',
        channel, way_bill: '', sender: readParty(params, 'sender'), receiver: readParty(params, 'receiver'),
        package_name: categories[params.id('package_type')] ?? blame('no such category'), package_weight: parcel.weight,
        insured: parcel.insured, premium: quote.premium, freight: quote.price, company_discount: quote.discount,
        coupon_price: deducts ? quote.coupon : 0, point_price, pay_price,
        remark: params.text('remark', { or: '', max: 100 }), pickup_time: readPickup(params), created_at: Date.now(),
      })
      return { order_sn, price: yuan(pay_price) }
    },
  },
}

/**
 * What a price depends on besides the carrier and the user's history.
 */
interface Parcel {
  /** In whole kilograms. */
  weight: number
  /** The declared value. */
  insured: number
}

const readParcel = (params: Params): Parcel => {
  // Called for its check alone: the one accepted count is 1, and the value isn't used.
  params.choice('package_count', [1])
  return { weight: params.integer('package_weight', { min: 1, max: 999 }), insured: params.amount('insured', { or: 0 }) }
}

/**
 * The name sits under the bare `sender` or `receiver` field, and the rest under prefixed ones such
 * as `sender_mobile`. The city may be left out.
 */
function readParty(params: Params, end: 'sender' | 'receiver'): Party {
  const part = (name: string) => params.text(`${end}_${name}`)
  return {
    name: params.text(end), mobile: part('mobile'), province: part('province'), city: params.text(`${end}_city`, { or: '' }),
    area: part('area'), location: part('location'),
  }
}

/** A pickup time in the past is a client fault. */
function readPickup(params: Params): string {
  const time = params.text('pickup_time', { or: '', pattern: /^\d{4}\/\d\d\/\d\d \d\d:00-\d\d:00$/ })
  const [day, slot = ''] = time.split(' ')
  // The end of the slot is compared, so "09:00-10:00" can still be chosen at 09:30 but not after
  // 10:00. An empty time skips the check.
  if (time && Date.parse(`${day} ${slot.split('-')[1]}`) < Date.now()) blame(`${time} has passed`, '请重新选择上门时间')
  return time
}

/** A carrier's price for a parcel, in cents. */
function quoteOf({ books, user }: MemberCall, channel: Channel, { weight, insured }: Parcel) {
  // Counts the user's paid parcels with this carrier. Channels are compared as objects, so orders
  // must hold the very object from the books. Refunded orders keep their `pay_time` and still
  // count.
  const before = expressBooks(books).orders.filter(each => each.user === user.no && each.channel === channel && each.pay_time).length
  // The premium is at least 1 yuan: 10000 cents declared would give 50 and are raised to 100,
  // while 100000 give 500. Nothing declared costs nothing.
  const premium = channel.insures && insured ? Math.max(1_00, Math.round(insured * 0.005)) : 0
  const price = channel.first + channel.more * (weight - 1) + premium
  const [firstOff, eachOff] = [before ? 0 : channel.firstOff, before < channel.eachOffNumber ? channel.eachOff : 0]
  // The two discounts don't add up, and a first-parcel discount wins. For 3 kg at 950 cents plus
  // 200 per further kilo, `price` is 1350, `purchase` 1080, `official` 1620 and `coupon` 140. With
  // a first discount of 300 and the points used, 910 is left to pay.
  return {
    premium, price, firstOff, eachOff, discount: firstOff || eachOff,
    purchase: Math.round(price * 0.8), official: Math.round(price * 1.2),
    /** The maximum points deduction; a point is worth a cent. */
    coupon: channel.sameCity ? 0 : Math.round(price / 100) * 10,
  }
}

function quotes(call: MemberCall, sameCity: boolean) {
  const parcel = readParcel(call.params)
  const rows = expressBooks(call.books).channels.filter(each => Boolean(each.sameCity) === sameCity)
  const quoted = rows.map(channel => ({ channel, quote: quoteOf(call, channel, parcel) }))
  // The lowest price counts after the discount but before any points. Carriers that tie for it all
  // get the cheapest label, which replaces their own; same-city quotes keep theirs.
  const least = Math.min(...quoted.map(({ quote }) => quote.price - quote.discount))
  return quoted.map(({ channel, quote }) => {
    const isCheapest = !sameCity && quote.price - quote.discount === least
    return {
      channel_id: channel.id, channel_name: channel.name, logo: channel.logo, way_bill: '', allow_insured: channel.insures ? 1 : 0,
      price: yuan(quote.price), purchase_price: yuan(quote.purchase), official_price: yuan(quote.official),
      market_price: yuan(quote.official), price_more: yuan(channel.more), price_insured: yuan(quote.premium),
      point_price: points(quote.coupon * 100), coupon_price: yuan(quote.coupon),
      company_new_user_discount: yuan(quote.firstOff), company_order_discount: yuan(quote.eachOff),
      company_order_num: channel.eachOffNumber,
      company_end_time: seconds(Date.now()) + 30 * 86_400, company_subhead: channel.subhead,
      company_label: isCheapest ? '价格最低' : channel.label,
    }
  })
}
