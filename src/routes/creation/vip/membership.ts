import type { UserInfo } from '@/common/session'
import { findRow } from '@/kits/lists/findRow'
import type { OrderState } from '@/kits/payment/payment'
import type { PaymentSettings } from '@/kits/payment/paymentRoad'

export interface MembershipCard {
  id: number | string
  title: string
  price: string
  original_price: string
  everyday_price: string
  recommend: number | string
}

/** The membership cards on sale, and the download link of the app that collects goods and videos. */
export interface Membership {
  annual_card: MembershipCard[]
  jd_video_user_path: string
}

/** The user, with their secret key for the collector app. */
export interface Member extends UserInfo {
  gather_secret?: string
}

export interface CardPurchaseRow {
  created_at: string
  pay_status: number | string
  card_id: number | string
  price: string
  order_no: string
}

const purchaseStates: Record<number, OrderState> = { 0: 'payable', 1: 'paid' }

export const membershipPayment = {
  endpoint: 'postCa_cardPay',
  kind: 'jdCard',
  page: '/creation/vip/log',
  stateOf: ({ order_no }) => findRow(
    { endpoint: 'getCa_cardLog', method: 'get', sizeAs: 'pageSize', fields: {}, rows: ({ list }: { list: CardPurchaseRow[] }) => list },
    row => String(row.order_no) === String(order_no), row => purchaseStates[Number(row?.pay_status)] ?? 'unknown',
  ),
} satisfies Partial<PaymentSettings>
