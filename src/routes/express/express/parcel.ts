import { computed, reactive, shallowRef } from 'vue'
import type { UserAddress } from '@/common/userAddress'
import type { Contents } from '@/kits/parcels/contents'
import { partyFields, quoteRequest, type ChannelQuote } from '../quotes'
import type { PickupDay } from '../pickupTimes'

/** The ways to send, and what the service calls them. */
export const modes = [
  { name: '寄快递', express_type: 0 },
  { name: '寄大件', express_type: 2 },
  { name: '同城急送', express_type: 1 },
]

/** What a change of mode begins anew. */
const fresh = () => ({
  /** In whole kilograms. */
  number: 1,
  volume_length: '',
  volume_width: '',
  volume_height: '',
  /** What the goods are said to be worth; insured for that. */
  premiumVal: '',
  remark: '',
  pickup: undefined as { day: PickupDay; slot: string } | undefined,
})

/**
 * A parcel as its sender describes it. A quote counts only for the parcel that it was asked for: once the way, the weight or the
 * insurance has changed, there is none until somebody has asked again.
 */
export function useParcel(tab: number) {
  const parcel = reactive({
    current: tab,
    addressSend: undefined as UserAddress | undefined,
    addressPut: undefined as UserAddress | undefined,
    classItem: undefined as Contents | undefined,
    ...fresh(),
  })

  /** Asks with this declared value, or with the parcel's own. There are two addresses. */
  const request = (insured = parcel.premiumVal) => quoteRequest(parcel.addressSend!, parcel.addressPut!, parcel.number, insured)
  const subject = computed(() => parcel.addressSend && parcel.addressPut && JSON.stringify(
    [request(), parcel.current, modes[parcel.current]!.express_type === 1 && parcel.classItem?.id]))

  const answer = shallowRef<{ to?: string; quotes: readonly ChannelQuote[]; chosen?: ChannelQuote }>({ quotes: [] })
  const current = computed(() => (answer.value.to === subject.value ? answer.value : undefined))

  return reactive({
    parcel,
    request,
    /** Changes with everything that a quote depends on. */
    subject,
    sameCity: computed(() => modes[parcel.current]!.express_type === 1),
    /** What was quoted for this very parcel, and which of it was chosen. */
    quotes: computed(() => current.value?.quotes ?? []),
    quote: computed(() => current.value?.chosen),
    /** What the insurance costs, which the price holds. */
    premium: computed(() => (parcel.premiumVal && current.value?.chosen?.price_insured) || 0),

    /** `to` is the subject that was asked about, where the answer may come late. */
    choose(chosen: ChannelQuote, quotes: readonly ChannelQuote[] = [chosen], to = subject.value) {
      answer.value = { to, quotes, chosen }
    },
    switchTo(tab: number) {
      Object.assign(parcel, fresh(), { current: tab })
      answer.value = { quotes: [] }
    },

    /** The order, less what it costs. */
    orderFields(quote: ChannelQuote) {
      const { addressSend, addressPut, classItem, number, premiumVal, volume_length, volume_width, volume_height, remark, pickup } = parcel
      return {
        purchase_price: quote.purchase_price, origin_price: quote.official_price, freight: quote.price,
        way_bill: quote.way_bill, channel_id: quote.channel_id, channel_name: quote.channel_name,
        ...partyFields('sender', addressSend!), ...partyFields('receiver', addressPut!),
        package_weight: number, package_count: 1, package_name: classItem!.name, package_type: classItem!.id,
        insured: premiumVal, volume_length, volume_width, volume_height,
        remark, pickup_time: pickup ? `${pickup.day.date_en} ${pickup.slot}` : '',
      }
    },
  })
}

export type ParcelForm = ReturnType<typeof useParcel>
