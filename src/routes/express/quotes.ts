import type { UserAddress } from '@/common/userAddress'
import { decimal } from '@/common/utils'
import { createEmitter } from '@/emitter'

/** What a carrier takes for a parcel. */
export interface ChannelQuote {
  channel_id: Id
  channel_name: string
  logo: string
  way_bill: string
  price: Amount
  /** 1: takes a declared value. */
  allow_insured: Code
  purchase_price: Amount
  official_price: Amount
  /** Within a city there are none of the following. */
  market_price?: Amount
  /** Each further kilogram. */
  price_more?: Amount
  /** For the declared value that was asked for. */
  price_insured?: Amount
  /** So many points take so much money off. */
  point_price?: Amount
  coupon_price?: Amount
  /** Off the first parcel, or off each of the first few. */
  company_new_user_discount?: Amount
  company_order_discount?: Amount
  company_order_num?: Amount
  company_end_time?: Timestamp
  company_subhead?: string
  company_label?: string
}

/** What the send form and the page with the quotes tell each other. */
interface CourierEvents extends Record<string, unknown> {
  sendCompany: { number: number; premium: string; addressSend: UserAddress; addressPut: UserAddress }
  /** The chosen quote, and the weight it is for. */
  expressData: { number: number; epInfo: ChannelQuote }
}

export const courierEvents = createEmitter<CourierEvents>()

/** Where a parcel goes from and to. */
export function partyFields(end: 'sender' | 'receiver', { name, mobile, province, city, area, address }: UserAddress) {
  return {
    [end]: name, [`${end}_mobile`]: mobile,
    [`${end}_province`]: province.name, [`${end}_city`]: city.name, [`${end}_area`]: area.name, [`${end}_location`]: address,
  }
}

/** What carriers are asked. Its size isn't: they measure it themselves. */
export const quoteRequest = (from: UserAddress, to: UserAddress, package_weight: number, insured: string) => ({
  ...partyFields('sender', from), ...partyFields('receiver', to),
  package_weight, package_count: 1, insured, volume_length: '', volume_width: '', volume_height: '',
})

/** What a carrier takes off, for which parcels. The offer for the first one goes before the other. */
export function offerOf({ company_new_user_discount: first = 0, company_order_discount: each = 0, company_order_num }: ChannelQuote) {
  if (Number(first) > 0) return { text: `首单减${first}元`, amount: first }
  if (Number(each) > 0) return { text: `前${company_order_num}单减${each}元`, amount: each }
  return undefined
}

/** Nothing costs less than a cent, unless it costs nothing. */
export function lessOff(price: Amount, ...off: Amount[]): number {
  const left = off.reduce<Amount>((rest, each) => decimal.subtract(rest, each), price)
  return Number(left) < 0 ? 0.01 : Number(left)
}

/** The price that a list shows: less its offer, if that is for any parcel at all. */
export function offeredPrice(quote: ChannelQuote): Amount {
  const offer = offerOf(quote)
  const counts = Number(quote.company_new_user_discount) > 0 || Number(quote.company_order_num) > 0
  return offer && counts ? lessOff(quote.price, offer.amount).toFixed(2) : quote.price
}
