import { maskMobile } from '@/common/utils'

/** A trip reserved with a card. */
export interface TripReservation {
  id: number | string
  goods_name: string
  order_no: string
  user: { nickname?: string; mobile?: string }
  user_list: { name?: string; mobile?: string; card_no?: string; sex: string; country: string }[]
  settlement_amount: number | string
  created_at: string
}

/** Masks other people's personal data, even from the card's owner, leaving just enough to recognise the person. */
export const telSensitive = (mobile?: Scalar | null) => maskMobile(mobile) || '****'
export const nameSensitive = (name?: Scalar | null) => `${String(name ?? '').slice(0, 1)}**`
export const cardSensitive = (card_no?: Scalar | null) => `${String(card_no ?? '').slice(0, 6)}************`
