import type { EndpointKey } from '@/api'
import type { About, Ledger } from './journal'
import type { Wish } from './ordering'
import type { PayOrder, PayResult, PayType } from './payment'

/** What the operator's mini program calls the orders that it is to be paid for. */
export type PayKind =
  | 'shop' | 'shopTeam' | 'shopPresale' | 'supply' | 'vip' | 'vipShop' | 'privilege' | 'recharge' | 'O2O' | 'O2OKdniao'
  | 'jdCard' | 'uniontask' | 'redMapEnvelope' | 'redMapTerritory' | 'ecard' | 'express' | 'property' | 'voucherCenter'
  | 'kscoin' | 'movie' | 'rztrade' | 'jadeSprout' | 'rzpoint' | 'flotation'

/** Where the page goes after a payment: a page that takes its place, or any other step. */
export interface Leaving {
  after: number
  to: string | (() => void)
}

export interface PaymentSettings extends Ledger {
  /** The pay request. It sends the order's fields, the pay type and an empty `source`, unless `request` says otherwise. */
  endpoint: EndpointKey
  request?: (order: PayOrder, type: PayType) => object
  kind: PayKind
  /** Its ledger's name, where that isn't its kind's. */
  ledger?: string
  about?: About
  /** What the order costs in points besides the money. */
  points?: (order: PayOrder) => Amount | undefined
  /** Points that have lowered the money already: only the mini program is told. */
  deducted?: () => Amount
  /** The pay request makes the order as well, for the mini program too; this finds its number in the reply. */
  numberOf?: (data: never) => string

  /** Pays this way, without a choice: 3 from the balance, 4 with points alone. */
  payType?: 3 | 4
  /** Off where the balance can't pay. */
  yuepay?: boolean
  /** On where a payment app takes type 14, too, which else leads into the mini program. */
  appTakes14?: boolean
  /** Only for who has a trading password, whatever pays. */
  needsPassword?: boolean
  /** What closes without asking whether to give up. */
  closesSilently?: ('sheet' | 'keypad')[]
  texts?: { paid?: string | ((type: PayType) => string); failed?: string }
  /** No payment: the backend answers an order that its user confirms with the trading password in words alone, which they read. */
  answersInWords?: boolean

  /** The result page and the milliseconds until it opens, or what the page itself makes of a result. Giving up is a 2. */
  result: { page: string; after: number } | ((result: PayResult, order: PayOrder) => Leaving | void)
  /** Who doesn't want to set a trading password gives up, unless this does something else. */
  onPasswordDeclined?: () => void
  /** Another app has taken over, and nobody reports how that ends. */
  onHandedOver?: (type: PayType) => void
  /** For forms that could order anew: back from another app that has told nothing, their user goes on as after a refusal. */
  leavesUnheard?: boolean
}

/** An order that is made by the tap that pays it. */
export interface NewOrder extends Wish {
  /** What is to be paid. Without it the choice of how to pay waits for the order, which says it. */
  amount?: Amount
  /** What sets its payment apart from the page's others. */
  payment?: Partial<PaymentSettings>
}

export const ledgerOf = ({ ledger, kind }: PaymentSettings) => ledger ?? kind
