import { computed, reactive } from 'vue'
import { addressText, regionNames, type UserAddress } from '@/common/userAddress'
import type { Contents } from '@/kits/parcels/contents'
import type { Position } from '@/phone/location'

export interface DeliveryQuote {
  channel_name: string
  freight: number | string
  /** 100: the carrier accepts the job. */
  resultCode: number | string
  kdnPreOrderCode: string
  intraCode: string
}

export type End = 'sender' | 'receiver'

interface Party {
  address?: UserAddress
  place?: Position
  /** The address for which the map position was picked; "" if there was none yet. */
  placed: string
}

/** The inputs of a quote. */
interface Terms {
  goods?: Contents
  /** In whole kilograms and cubic centimetres. */
  total_weight: number
  total_volume: number
  /** 1: pickup at `appointment_time`, otherwise immediately. */
  appointment_type: 0 | 1
  appointment_time: string
  /** The insured value. */
  declared_value: number | string
}

/** The state of the courier booking form. Any change to the parties or terms invalidates the quote. */
export function useBooking(order_no: string) {
  const parties: Record<End, Party> = reactive({ sender: { placed: '' }, receiver: { placed: '' } })
  const terms = reactive<Terms>({ total_weight: 1, total_volume: 10, appointment_type: 0, appointment_time: '', declared_value: 0 })
  const state = reactive({ remark: '', quote: undefined as DeliveryQuote | undefined, changes: 0 })

  function clearQuote() {
    state.quote = undefined
    state.changes++
  }

  function partyFields(end: End) {
    const { address, place } = parties[end]
    const { name, mobile, address: street } = address!
    const [province, city, area] = regionNames(address!)
    return {
      [end]: name, [`${end}_mobile`]: mobile, [`${end}_province`]: province, [`${end}_city`]: city, [`${end}_area`]: area,
      [`${end}_address`]: street, [`${end}_longitude`]: place!.longitude, [`${end}_latitude`]: place!.latitude,
    }
  }

  return reactive({
    parties,
    terms,
    remark: computed({ get: () => state.remark, set: text => void (state.remark = text) }),
    quote: computed(() => state.quote),
    /** A change counter, used to discard stale quote responses. */
    changes: computed(() => state.changes),

    change(now: Partial<Terms>) {
      Object.assign(terms, now)
      clearQuote()
    },
    /** Changing the address clears its map position, which has to be picked again. A position picked before any address is kept. */
    setAddress(end: End, address: UserAddress | '') {
      const party = parties[end]
      party.address = address || undefined
      if (address) {
        const text = addressText(address)
        if (party.placed && party.placed !== text) party.place = undefined
        party.placed = text
      }
      clearQuote()
    },
    setPlace(end: End, { longitude, latitude }: Position) {
      const { address } = parties[end]
      Object.assign(parties[end], { place: { longitude, latitude }, placed: address ? addressText(address) : '' })
      clearQuote()
    },
    choose: (quote: DeliveryQuote) => void (state.quote = quote),

    /** Requires both addresses, both map positions and the goods to be set. */
    request() {
      const { goods, ...rest } = terms
      return {
        lbs_type: 2, order_no, ...partyFields('sender'), ...partyFields('receiver'), ...rest, goods_type: goods!.id,
        insured: Number(rest.declared_value) ? 1 : 0,
      }
    },
  })
}

export type Booking = ReturnType<typeof useBooking>
