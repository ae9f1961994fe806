import type { EndpointKey } from '@/api'
import type { Leaving } from './leaving'
import type { Service } from './notes'
import type { OrderRequest } from './ordering'
import type { PayOrder, PayResult, PayType } from './payment'

export interface PaymentSettings extends Omit<Service, 'service'> {
  /** The pay request. It sends the order's fields, the pay type and an empty `source`, unless `request` says otherwise. */
  endpoint: EndpointKey
  request?: (order: PayOrder, type: PayType) => object
  /** The kind of order, as the operator's mini program names it. */
  kind: string
  /** Names the service where several have the same `kind`. */
  service?: string
  /** What the order costs in points besides the money. */
  points?: (order: PayOrder) => Amount | undefined
  /** Points that have already lowered the price. Only the mini program receives them. */
  deducted?: () => Amount
  /** For pay requests that also create the order: reads its number from the response, for the mini program. */
  numberOf?: (data: never) => string

  /** Skips the sheet: 3 from the balance, 4 with points alone. */
  payType?: 3 | 4
  /** False hides the balance in the sheet. */
  yuepay?: boolean
  /** Type 14 goes to the payment app instead of the mini program. */
  appTakes14?: boolean
  /** The user needs a trading password, whatever the pay type. */
  needsPassword?: boolean
  /** The panels that close without asking whether to give up the payment. */
  closesSilently?: ('sheet' | 'keypad')[]
  texts?: { paid?: string | ((type: PayType) => string); failed?: string }
  /** For requests that only need the trading password: code 200 is a success even without `data`, and its `msg` is shown. */
  showsMessage?: boolean

  /**
   * The result page and the ms until it opens, or the page's own result handler. Giving up is result 2. The result page gets the result and
   * the sum in its query; to open the order list instead, return `{ after, to }` from a handler.
   */
  result: { page: string; after: number } | ((result: PayResult, order: PayOrder) => Leaving | void)
  /** Called instead of result 2 when the user declines to set a trading password. */
  onPasswordDeclined?: () => void
  /** Called when the payment was handed to another app that reports no result. */
  onHandedOver?: (type: PayType) => void
  /** For forms that could order again: returning from a payment app without a confirmed payment counts as result 2. */
  leavesAfterApp?: boolean
}

/** An order that is created by the tap that pays it. */
export interface NewOrder extends OrderRequest {
  /** Quotes the order again. Called before it is sent if its quote has served another one. */
  renew?: () => Promise<NewOrder | undefined>
  /** Overrides the page's settings for this order. */
  payment?: Partial<PaymentSettings>
}

export const serviceOf = ({ service, kind, page, stateOf }: Pick<PaymentSettings, 'service' | 'kind' | 'page' | 'stateOf'>): Service =>
  ({ service: service ?? kind, page, stateOf })
