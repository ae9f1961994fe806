import { get, post, type CallOptions, type EndpointKey } from '@/api'
import type { OrderButton } from '@/components/ButtonRow.vue'
import { findRow } from '@/kits/lists/findRow'
import { numberOf, type OrderState as PaymentState } from '@/kits/payment/payment'
import type { PayOrder, Question } from '@/kits/payment/paymentRoad'
import { useOrderLists } from './orderLists'
import { useOrderPage } from './orderPage'
import { useOrderSteps, type OrderPayment, type OrderStep, type ShownOrders, type ShownSteps } from './orderSteps'
import type { OrderStage } from './StatusHead.vue'
import { sumLabel } from './sumLabel'

interface OrderState<Order, Action extends string> {
  label: string
  /** For the order's detail page: the state's picture, its title if that differs from `label`, and a hint. */
  picture?: OrderStage['picture']
  title?: string
  hint?: string
  /** The order is still in progress. */
  open?: boolean
  /** The buttons offered in this state. */
  buttons?: readonly OrderButton<Action>[] | ((order: Order) => readonly OrderButton<Action>[])
  /** The code of the state's tab, if it differs from the state's own code. */
  tab?: Code
}

interface Asked {
  endpoint: EndpointKey
  /** Defaults to POST. */
  method?: 'get'
}

interface OrderList<Order> extends Asked {
  /** Maps tab names to the values sent in the request; the first tab holds all orders. Omit it for a single list. */
  tabs?: Record<string, Code>
  /** The request's field names for the tab (sometimes two) and the page size, and any extra fields. */
  tabAs?: string | readonly string[]
  sizeAs?: string
  fields?: object
  rows: (data: never) => Order[]
}

interface OrderKind<Order, Action extends string, Detail, Row> {
  /** The order's id field, and its name in requests if that differs. */
  id: keyof Order & string
  idAs?: string
  /** The field that holds the order's state. */
  status?: keyof Order & string
  /** Keyed by the backend's state codes. */
  states: Record<string | number, OrderState<Order, Action>>
  /** The state that awaits payment, and those in which the order is paid; the first of them follows the payment. */
  unpaid?: Code
  paid?: readonly Code[]
  /**
   * The states in which no money is in the order: it was cancelled before its payment, or refunded. A failed order isn't closed: its refund
   * may still be on the way.
   */
  closed?: readonly Code[]

  list: OrderList<Row>
  /** The request for a single order. */
  detail?: Asked & { read?: (data: never) => Detail }
  /** `next` lists the highlighted buttons. `actions` maps each button to a request, a payment or a function. */
  next?: readonly Action[]
  actions?: Record<Action, OrderStep<Order> | 'pay' | ((order: Order) => unknown)>
  payment?: OrderPayment<Order> & {
    /** The fields of the order's payment request. */
    order: (order: Order) => PayOrder
    /** Overrides the payment settings for some orders. */
    apart?: (order: Order) => Partial<OrderPayment<Order>>
  }
}

const callEndpoint = ({ endpoint, method }: Asked, fields: object, options: CallOptions) =>
  (method ? get : post)<never>(endpoint, fields, options)

/** Builds a list's request fields for each tab. */
function askingFor<Order>({ tabs: named, tabAs = 'order_status', sizeAs = 'page_size', fields }: OrderList<Order>) {
  const tabs = Object.entries(named ?? { 全部: '' }).map(([name, state]) => ({ name, state }))
  const all = tabs[0]!.state
  const inTab = (state: Code) => ({ ...fields, ...named && Object.fromEntries([tabAs].flat().map(name => [name, state])) })
  return { tabs, all, inTab, page: (page: number, state = all) => ({ page, [sizeAs]: 10, ...inTab(state) }) }
}

/**
 * The orders of the user's team, rendered by `<OwnAndTeamOrders :team>` or `<OrderLists>`. The rows have no id, because an order has one
 * row for each type of settlement.
 */
export function useTeamOrders<Order extends object>(list: OrderList<Order>, wait?: number) {
  const { tabs, page } = askingFor(list)
  return useOrderLists({
    tabs,
    request: (number, { state }, quiet) => callEndpoint(list, page(number, state), quiet),
    rows: ({ data }) => list.rows(data),
    wait,
  })
}

/** A page's overrides of actions and payment. */
interface OwnActions<Order, Action extends string> {
  actions?: Partial<Record<Action, Partial<OrderStep<Order>>>>
  payment?: Partial<OrderPayment<Order>>
}

/** What a page's orders of one kind look like, and what their buttons do; for `<OwnOrder>` and `<OrderPage>`. */
export interface OrderActions<Order, Action extends string> {
  kind: {
    label: (order: Order) => string
    hint: (order: Order) => string | undefined
    isOpen: (order: Order) => boolean
    buttons: (order: Order) => readonly OrderButton<Action>[]
    next?: readonly Action[]
    stage: (order?: Order) => OrderStage | undefined
  }
  steps: ShownSteps
  act: (action: Action, order: Order) => unknown
}

/**
 * Describes one kind of order once, so that its checkout, lists and detail page agree. The pages only render:
 *
 *     const orders = supply.useLists()            // <OrderLists :orders>, <OwnAndTeamOrders :own>
 *     const actions = supply.useActions(orders)   // <OwnOrder :of="row" :actions> for each row, and <OrderSteps :steps="actions.steps" />
 *
 *     const order = supply.usePage()
 *     const actions = supply.useActions(order)    // <OrderPage :of="order" :actions>
 *
 *     const road = usePaymentRoad({ ...supply.payment, result })
 *
 * `Order` has the fields common to lists and the detail page; `Row` and `Detail` add those that only one of them has.
 */
export function orderKind<Order extends object, Action extends string = never, Detail extends Order = Order, Row extends Order = Order>(
  kind: OrderKind<Order, Action, Detail, Row>,
) {
  const { id, idAs = id, states, unpaid, paid = [], closed = [], list, detail } = kind
  const status = kind.status ?? 'order_status' as keyof Order & string
  const { tabs, all, inTab, page } = askingFor({ tabAs: status, ...list })
  const codeOf = (order?: Order) => String(order?.[status])
  const stateOf = (order?: Order): OrderState<Order, Action> | undefined => states[codeOf(order)]
  const name = (order: Order) => ({ [idAs]: order[id] })

  const isUnpaid = (order: Order) => codeOf(order) === String(unpaid)
  const isIn = (codes: readonly Code[], order?: Order) => codes.map(String).includes(codeOf(order))
  function paymentState(order?: Order): PaymentState {
    if (order && isUnpaid(order)) return 'payable'
    if (isIn(paid, order)) return 'paid'
    if (isIn(closed, order)) return 'closed'
    return stateOf(order) ? 'ended' : 'unknown'
  }

  /** Finds an order in the list of all orders. */
  const findOrder = <Answer>(wanted: (order: Row) => boolean, answer: (order?: Row) => Answer) =>
    findRow({ ...list, fields: inTab(all) }, wanted, answer)
  const read = (order: Order): Question<Order | undefined> => (detail
    ? { ...detail, fields: name(order), answer: detail.read ?? ((data: Detail) => data) }
    : findOrder(row => String(row[id]) === String(order[id]), row => row))

  const { order: payOrderOf, apart, ...paying } = kind.payment ?? {} as NonNullable<typeof kind.payment>
  const payment = {
    ...paid.length && { paid: { [status]: paid[0] } as Partial<Order> },
    stateOf: (due: PayOrder): Question<PaymentState> =>
      findOrder(order => numberOf(payOrderOf(order)) === numberOf(due), paymentState),
    ...paying,
  }

  const drawn: OrderActions<Order, Action>['kind'] = {
    label: order => stateOf(order)?.label ?? '',
    hint: order => stateOf(order)?.hint,
    isOpen: order => Boolean(stateOf(order)?.open),
    buttons(order) {
      const { buttons = [] } = stateOf(order) ?? {}
      return typeof buttons === 'function' ? buttons(order) : buttons
    },
    next: kind.next,
    stage(order) {
      const { title, label, picture, hint } = stateOf(order) ?? {}
      return picture || hint ? { text: title ?? label!, picture } : undefined
    },
  }

  return {
    ...drawn,
    isUnpaid,
    /** The label of the order's total; `paid` is that of a paid order. */
    sumLabel: (order: Order & { pay_time?: string }, paid?: string) => sumLabel(order.pay_time ? 'paid' : paymentState(order), paid),

    /** The payment settings for `usePaymentRoad` or a checkout. The page adds what happens after the payment. */
    payment,

    useLists: (ways: { wait?: number; stays?: boolean } = {}) => useOrderLists({
      tabs,
      request: (number, { state }, quiet) => callEndpoint(list, page(number, state), quiet),
      rows: ({ data }) => list.rows(data),
      // Only an id that requests use is known to be unique. Partners' lists may repeat an order number for each item.
      id: detail || kind.actions || kind.payment ? order => order[id] : undefined,
      belongs: (order, { state }) => state === all || String(stateOf(order)?.tab ?? order[status]) === String(state),
      ...ways,
    }),

    /** Loads the order whose id is in the page's query under `key`. */
    usePage: (key: string = idAs) =>
      useOrderPage<never, Detail>(key, (number, options) => callEndpoint(detail!, { [idAs]: number }, options), detail!.read),

    /**
     * The actions on orders: `act` runs the tapped button's action, and `<OrderSteps :steps>` renders its pop-ups. A page can override
     * requests and payment settings.
     */
    useActions<Shown extends Order>(orders: ShownOrders<Shown>, own: OwnActions<Shown, Action> = {}) {
      const steps = useOrderSteps<Shown>(orders, {
        name,
        read: order => read(order) as Question<Partial<Shown> | undefined>,
        payment: kind.payment && { ...payment as unknown as OrderPayment<Shown>, ...own.payment },
      })
      function act(action: Action, order: Shown): unknown {
        const step = kind.actions![action]
        if (step === 'pay') return steps.pay(order, payOrderOf(order), apart?.(order) as Partial<OrderPayment<Shown>>)
        if (typeof step === 'function') return step(order)
        return steps.take(order, { ...step as unknown as OrderStep<Shown>, ...own.actions?.[action] })
      }
      return { kind: drawn, steps, act }
    },
  }
}
