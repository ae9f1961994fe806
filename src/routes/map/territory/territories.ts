import type { PaymentSettings } from '@/kits/payment/paymentRoad'

/** A district and its lord. */
export interface TerritoryRecord {
  id: Id
  /** The lord's id; empty if there is none. */
  uid: Id
  avatar: string
  nickname: string
  price: string
  /** The picture on its notice board. */
  content: string
  /** 1: the user is its lord. */
  lord_flag: Code
  /** 1: for sale. */
  sale_flag: Code
}

/** No endpoint lists these purchases, so one is detected by the user being the district's lord. */
export const territoryPayment = {
  endpoint: 'postMa_TerritoryHandlePay',
  kind: 'redMapTerritory',
  newest: ({ province, city, area }) => ({
    endpoint: 'postMa_TerritoryPrice', fields: { province, city, area },
    answer: ({ lord_flag, id }: TerritoryRecord) => (Number(lord_flag) === 1 ? [{ number: id }] : []),
  }),
  page: '/map/index/index',
  done: '上一块领地已购买成功',
} satisfies Partial<PaymentSettings>
