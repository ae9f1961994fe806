import type { UserInfo } from '@/common/session'

export interface MembershipCard {
  id: number | string
  title: string
  price: string
  original_price: string
  everyday_price: string
  recommend: number | string
}

/** The cards on sale, and where members download the app that gathers goods and videos. */
export interface Membership {
  annual_card: MembershipCard[]
  jd_video_user_path: string
}

/** The user, with their own key for that app. */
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
