import { post, type EndpointKey } from '@/api'
import { ask, hideLoad, showLoad, showToast } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import type { Page } from '@/stack/page'
import { addNote, askAboutLast, readState, sendNoted, showFailure, type Service } from './notes'
import { numberOf, type PayOrder } from './payment'

/** The request that creates an order. */
export interface OrderRequest {
  endpoint: EndpointKey
  fields: object
  /** Further fields that prove who orders, and not what: a new SMS code doesn't make it another order. */
  proof?: object
  /** What the fields name only by its id, as it reads now: the user may edit an address or a traveller after an order. */
  details?: unknown
  /** Reads the order from the response. */
  order: (data: never) => PayOrder
  /** The quoted price, if the page has one. A payment with it opens the sheet at once; without it, when the order has arrived. */
  amount?: Amount
  /** The quoted price in points, besides the money. */
  points?: Amount
  /** The price that the page shows, if it may differ from the order's. */
  sum?: Amount
  /** What the order takes off the price with: "200积分", "优惠券". It holds them until it is paid or cancelled. */
  holds?: readonly (string | false)[]
  /** The backend's quote that the order is made from. One quote serves one order. */
  quote?: object
}

/** An order that a form has placed, and the request that created it. It may still be unpaid. */
export interface PlacedOrder<Request extends OrderRequest = OrderRequest> {
  order: PayOrder
  by: Request
  /** The user has been to the list of orders since, and may have paid or cancelled it there. */
  listed?: boolean
  /** Why the last attempt to pay it was refused: see `PayOutcome`. */
  refusal?: string
}

/** Whether the user has changed nothing since the order was placed: what is ordered, and the price that the page shows. */
export function isUnchanged({ by }: PlacedOrder, request: OrderRequest): boolean {
  const choices = ({ endpoint, fields, details, amount, points, sum = amount }: OrderRequest) =>
    JSON.stringify([endpoint, fields, details, sum, points])
  return choices(by) === choices(request)
}

/** What a tap on the pay button asks for. */
export interface Tap {
  /** The order to pay: one from a list, or the one that the form has placed, if nothing has changed since. */
  order?: PayOrder
  /** The tap may create an order. */
  creates: boolean
  /** The order that the form has placed last. */
  placed?: PlacedOrder
}

/** What the form's last order holds if the tap means another one; "" if that is nothing. */
export const heldApart = ({ order, placed }: Tap): string =>
  (placed && placed.order !== order ? placed.by.holds ?? [] : []).filter(Boolean).join('、')

/**
 * Decides what a tap on the pay button does:
 *
 * - It pays the order that exists ('pay'), unless that is paid already ('paid') or can't be paid any more ('closed'). A form places such an
 *   order anew, and also one that was paid or cancelled in the list of orders.
 * - Without such an order it creates one ('create'). If the form's last order is unpaid and holds a coupon or points, the user is told, and
 *   may go there instead.
 * - If the service's last request got no response, the user is asked first, and may stop ('stop').
 */
export async function decide(page: Page, service: Service, tap: Tap): Promise<'pay' | 'create' | 'paid' | 'closed' | 'stop'> {
  const { order, creates, placed } = tap
  const state = await readState(service, order)
  const isSettled = placed?.listed && state !== 'payable'
  if (order && !isSettled) {
    const last = await askAboutLast(page, service, order, { known: state })
    if (last === 'paid' || last === 'stop') return last
    if (state === 'paid') return 'paid'
    if (state === 'payable' || state === 'unknown' && !placed?.refusal) return 'pay'
    if (!creates) return 'closed'
    if (state === 'unknown') {
      const renews = await ask('要重新下单吗？', {
        page, title: `上一笔订单：${placed!.refusal}`, confirmText: '重新下单', cancelText: '继续支付',
      })
      if (!renews) return renews === false ? 'pay' : 'stop'
    }
  }
  const held = heldApart(tap)
  const last = await askAboutLast(page, service, undefined, { more: held && `可能还占用着${held}` })
  if (last === 'stop' || last === 'proceed' && held && !await leaves(page, service, placed!.order, held)) return 'stop'
  return 'create'
}

/** Tells the user what their unpaid order holds. True if they want another one all the same. */
async function leaves(page: Page, service: Service, order: PayOrder, held: string): Promise<boolean> {
  showLoad('加载中', false)
  const state = await readState(service, order)
  hideLoad()
  if (page.closed) return false
  if (state !== 'payable' && state !== 'unknown') return true
  const views = await ask(`它可能还占用着${held}，可在订单中支付或取消`, {
    page, title: '上一笔订单还未支付', confirmText: '去查看', cancelText: '重新下单',
  })
  if (views) jumpTo(service.page)
  return views === false
}

/**
 * The quotes that have served an order, or may have. After a refusal the same quote is sent again: if the network has repeated the request,
 * the refusal is that of the second copy, and the first has made the order.
 */
const spent = new WeakSet<object>()

/**
 * Creates an order that another page pays. Resolves with the one that the form has `placed` last if that can still be paid and nothing has
 * changed since, and with undefined once the user has been told why there is none.
 */
export async function createOrder(
  page: Page, service: Service, request: OrderRequest, placed?: PlacedOrder,
): Promise<PlacedOrder | undefined> {
  if (placed && isUnchanged(placed, request) && await readState(service, placed.order) === 'payable') return placed
  return await askAboutLast(page, service) === 'stop' ? undefined : placeOrder(page, service, request)
}

/** Sends the request for an order, once `decide` has allowed it. `renew` replaces a request whose quote is spent. */
export async function placeOrder<Request extends OrderRequest>(
  page: Page, service: Service, request: Request, renew?: () => Promise<Request | undefined>,
): Promise<PlacedOrder<Request> | undefined> {
  const wanted = renew && request.quote && spent.has(request.quote) ? await renew() : request
  if (!wanted) return
  const { endpoint, fields, proof, quote, sum = wanted.amount } = wanted
  const sent = await sendNoted(page, service, { sum }, () => post<never>(endpoint, { ...fields, ...proof }, { warning: false }))
  if (quote && sent?.status !== 'refused') spent.add(quote)
  if (sent?.status !== 'accepted') return void (sent && showFailure(sent))
  const order = sent.reply.data ? wanted.order(sent.reply.data) : undefined
  if (order && numberOf(order)) return { order, by: wanted }
  // Nothing can be paid without a number, but the order may exist.
  void addNote(service, { sum })
  showToast('下单出现异常')
}
