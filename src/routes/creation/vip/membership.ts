import type { UserInfo } from '@/common/session'
import { findRow } from '@/kits/lists/findRow'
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

export const membershipPayment = {
  endpoint: 'postCa_cardPay',
  kind: 'jdCard',
  page: '/creation/vip/log',
  isPaid: ({ order_no }) => findRow(
    { endpoint: 'getCa_cardLog', method: 'get', sizeAs: 'pageSize', fields: {}, rows: ({ list }: { list: CardPurchaseRow[] }) => list },
    row => row.order_no === order_no,
    row => ({ 0: false, 1: true })[Number(row?.pay_status)] ?? null,
  ),
} satisfies Partial<PaymentSettings>
