import { regionNames, type UserAddress } from '@/common/userAddress'
import { decimal, known } from '@/common/utils'
import { createEmitter } from '@/emitter'

/** A carrier's quote for a parcel. */
export interface ChannelQuote {
  channel_id: Id
  channel_name: string
  logo: string
  way_bill: string
  price: Amount | null
  /** 1: the carrier offers insurance. */
  allow_insured: Code
  purchase_price: Amount
  official_price: Amount
  /** Same-city quotes have none of the following fields. */
  market_price?: Amount
  /** Price per additional kilogram. */
  price_more?: Amount
  /** The premium for the requested declared value. */
  price_insured?: Amount
  /** `point_price` points take `coupon_price` off the price. */
  point_price?: Amount
  coupon_price?: Amount
  /** Discount on the first parcel, or on each of the first `company_order_num` parcels. */
  company_new_user_discount?: Amount
  company_order_discount?: Amount
  company_order_num?: Amount
  company_end_time?: Timestamp
  company_subhead?: string
  company_label?: string
}

/** Events between the send form and the quotes page. */
interface CourierEvents extends Record<string, unknown> {
  sendCompany: { number: number; premium: string; addressSend: UserAddress; addressPut: UserAddress }
  /** The chosen quote, and the weight it is for. */
  expressData: { number: number; epInfo: ChannelQuote }
}

export const courierEvents = createEmitter<CourierEvents>()

/** The request fields for the sender or the receiver. */
export function partyFields(end: 'sender' | 'receiver', party: UserAddress) {
  const [province, city, area] = regionNames(party)
  return {
    [end]: party.name, [`${end}_mobile`]: party.mobile,
    [`${end}_province`]: province, [`${end}_city`]: city, [`${end}_area`]: area, [`${end}_location`]: party.address,
  }
}

/** The fields of a quote request. Dimensions stay empty: carriers measure the parcel themselves. */
export const quoteRequest = (from: UserAddress, to: UserAddress, package_weight: number, insured: string) => ({
  ...partyFields('sender', from), ...partyFields('receiver', to),
  package_weight, package_count: 1, insured, volume_length: '', volume_width: '', volume_height: '',
})

/** A carrier's discount and its label. The first-parcel discount takes precedence. */
export function offerOf({ company_new_user_discount: first = 0, company_order_discount: each = 0, company_order_num }: ChannelQuote) {
  if (Number(first) > 0) return { text: `首单减${first}元`, amount: first }
  if (Number(each) > 0) return { text: `${known`前${company_order_num}单`}减${each}元`, amount: each }
  return undefined
}

/** Subtracts discounts. A negative result becomes 0.01; exactly zero stays zero. NaN without a price. */
export function lessOff(price: Amount | null, ...off: Amount[]): number {
  if (price === null) return NaN
  const left = off.reduce<Amount>((rest, each) => decimal.subtract(rest, each), price)
  return Number(left) < 0 ? 0.01 : Number(left)
}

/** The price shown in lists: discounted, unless the discount covers zero parcels. */
export function offeredPrice(quote: ChannelQuote): Amount | null {
  const offer = offerOf(quote)
  const counts = Number(quote.company_new_user_discount) > 0 || Number(quote.company_order_num) > 0
  return offer && counts && quote.price !== null ? lessOff(quote.price, offer.amount).toFixed(2) : quote.price
}
