import type { UserInfo } from '@/common/session'
import type { PaymentSettings, Question } from '@/kits/payment/paymentRoad'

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

/** Builds a look-up in the newest card orders. */
const askLog = <Answer>(answer: (rows: CardPurchaseRow[]) => Answer): Question<Answer> => ({
  endpoint: 'getCa_cardLog', method: 'get', fields: { page: 1, pageSize: 10 },
  answer: ({ list }: { list: CardPurchaseRow[] }) => answer(list),
})

export const membershipPayment = {
  endpoint: 'postCa_cardPay',
  kind: 'jdCard',
  page: '/creation/vip/log',
  newest: () => askLog(rows => rows.map(({ order_no, pay_status, price }) =>
    ({ number: order_no, sum: price, due: Number(pay_status) === 0 && { order_no, pay_price: price } }))),
  isPaid: ({ order_no }) => askLog(rows => {
    const row = rows.find(each => each.order_no === order_no)
    return row && Number(row.pay_status) === 1
  }),
} satisfies Partial<PaymentSettings>
