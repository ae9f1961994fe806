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

/** No endpoint reads these orders, but a district that was bought has the buyer as its lord. The order therefore names its district. */
export const territoryPayment = {
  endpoint: 'postMa_TerritoryHandlePay',
  kind: 'redMapTerritory',
  page: '/map/index/index',
  request: ({ order_no, pay_price }, pay_type) => ({ order_no, pay_price, pay_type, source: '' }),
  stateOf: ({ province, city, area }) => ({
    endpoint: 'postMa_TerritoryPrice', fields: { province, city, area },
    answer: ({ lord_flag }: TerritoryRecord) => (Number(lord_flag) === 1 ? 'paid' : 'payable'),
  }),
} satisfies Partial<PaymentSettings>
