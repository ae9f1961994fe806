import { computed, reactive, shallowRef } from 'vue'
import type { UserAddress } from '@/common/userAddress'
import type { Contents } from '@/kits/parcels/contents'
import { partyFields, quoteRequest, type ChannelQuote } from '../quotes'
import type { PickupDay } from '../pickupTimes'

/** The shipping modes, with their backend codes. */
export const modes = [
  { name: '寄快递', express_type: 0 },
  { name: '寄大件', express_type: 2 },
  { name: '同城急送', express_type: 1 },
]

/** The fields that are reset when the mode changes. */
const fresh = () => ({
  /** In whole kilograms. */
  number: 1,
  volume_length: '',
  volume_width: '',
  volume_height: '',
  /** The declared value, for which the parcel is insured. */
  premiumVal: '',
  remark: '',
  pickup: undefined as { day: PickupDay; slot: string } | undefined,
})

/**
 * The state of the send form. A quote is valid only for the parcel it was requested for: changing the route, weight or insurance
 * invalidates it until a new one is requested.
 */
export function useParcel(tab: number) {
  const parcel = reactive({
    current: tab,
    addressSend: undefined as UserAddress | undefined,
    addressPut: undefined as UserAddress | undefined,
    classItem: undefined as Contents | undefined,
    ...fresh(),
  })

  /** The fields of a quote request, by default with the parcel's own declared value. Both addresses must be set. */
  const request = (insured = parcel.premiumVal) => quoteRequest(parcel.addressSend!, parcel.addressPut!, parcel.number, insured)
  const subject = computed(() => parcel.addressSend && parcel.addressPut && JSON.stringify(
    [request(), parcel.current, modes[parcel.current]!.express_type === 1 && parcel.classItem?.id]))

  const answer = shallowRef<{ to?: string; quotes: readonly ChannelQuote[]; chosen?: ChannelQuote }>({ quotes: [] })
  const current = computed(() => (answer.value.to === subject.value ? answer.value : undefined))

  return reactive({
    parcel,
    request,
    /** A key that changes whenever any input of the quote does. */
    subject,
    sameCity: computed(() => modes[parcel.current]!.express_type === 1),
    /** The quotes for the current parcel, and the chosen one. */
    quotes: computed(() => current.value?.quotes ?? []),
    quote: computed(() => current.value?.chosen),
    /** The insurance premium, which is included in the price. */
    premium: computed(() => (parcel.premiumVal && current.value?.chosen?.price_insured) || 0),

    /** `to` is the `subject` at the time of the request. Pass it if the parcel may have changed before the response arrived. */
    choose(chosen: ChannelQuote, quotes: readonly ChannelQuote[] = [chosen], to = subject.value) {
      answer.value = { to, quotes, chosen }
    },
    switchTo(tab: number) {
      Object.assign(parcel, fresh(), { current: tab })
      answer.value = { quotes: [] }
    },

    /** The order's fields, without the amounts to pay. */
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
