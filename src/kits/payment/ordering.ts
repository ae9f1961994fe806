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
  /** The price that the page shows. */
  sum?: Amount
  /** Two taps with the same mark mean the same order. By default the fields are the mark. */
  mark?: unknown
}

export const markOf = ({ endpoint, mark, fields }: OrderRequest) => `${endpoint} ${JSON.stringify(mark ?? fields)}`

/** Creates an order. Resolves with undefined once the user has been told why there is none. */
export async function createOrder(page: Page, service: Service, request: OrderRequest): Promise<PayOrder | undefined> {
  if (await askAboutLast(page, service) !== 'proceed') return
  const { endpoint, fields, sum } = request
  const sent = await sendNoted(page, service, { sum }, () => post<never>(endpoint, fields, { warning: false }))
  if (sent?.status !== 'accepted') return void (sent && showFailure(sent))
  const order = sent.reply.data ? request.order(sent.reply.data) : undefined
  if (numberOf(order)) return order
  // Nothing can be paid without a number, but the order may exist.
  void addNote(service, { sum })
  showToast('下单出现异常')
}
