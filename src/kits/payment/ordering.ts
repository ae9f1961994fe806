import { post, type EndpointKey } from '@/api'
import { showToast } from '@/common/feedback'
import type { Page } from '@/stack/page'
import { addNote, askAboutLast, sendNoted, showFailure, type Service } from './notes'
import { numberOf, type PayOrder } from './payment'

/** The request that creates an order. */
export interface OrderRequest {
  endpoint: EndpointKey
  fields: object
  /** Reads the order from the response. */
  order: (data: never) => PayOrder
  /** The quoted price, if the page has one. A payment with it opens the sheet at once; without it, when the order has arrived. */
  amount?: Amount
  /** The quoted price in points, besides the money. */
  points?: Amount
  /** The price that the page shows, if it may differ from the order's. */
  sum?: Amount
  /** Two taps with the same mark mean the same order. By default the fields are the mark. */
  mark?: unknown
  /** The backend's quote that the order is made from. One quote serves one order. */
  quote?: object
}

/**
 * The quotes that have served an order, or may have. After a refusal the same quote is sent again: if the network has repeated the request,
 * the refusal is that of the second copy, and the first has made the order.
 */
const spent = new WeakSet<object>()

export const markOf = ({ endpoint, mark, fields }: OrderRequest) => `${endpoint} ${JSON.stringify(mark ?? fields)}`

/**
 * Creates an order. `renew` replaces a request whose quote is spent, once the user has been asked about the last one. Resolves with
 * undefined once they have been told why there is no order.
 */
export async function createOrder<Request extends OrderRequest>(
  page: Page, service: Service, request: Request, renew?: () => Promise<Request | undefined>,
): Promise<PayOrder | undefined> {
  if (await askAboutLast(page, service) !== 'proceed') return
  const wanted = renew && request.quote && spent.has(request.quote) ? await renew() : request
  if (!wanted) return
  const { endpoint, fields, quote, sum = wanted.amount } = wanted
  const sent = await sendNoted(page, service, { sum }, () => post<never>(endpoint, fields, { warning: false }))
  if (quote && sent?.status !== 'refused') spent.add(quote)
  if (sent?.status !== 'accepted') return void (sent && showFailure(sent))
  const order = sent.reply.data ? wanted.order(sent.reply.data) : undefined
  if (numberOf(order)) return order
  // Nothing can be paid without a number, but the order may exist.
  void addNote(service, { sum })
  showToast('下单出现异常')
}
