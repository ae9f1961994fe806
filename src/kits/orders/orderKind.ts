import { get, post, type CallOptions, type EndpointKey } from '@/api'
import type { OrderButton } from '@/components/ButtonRow.vue'
import { findRow } from '@/kits/lists/findRow'
import type { LedgerRecord } from '@/kits/payment/ledgers'
import { numberOf, sumOf } from '@/kits/payment/payment'
import type { PayOrder, Question } from '@/kits/payment/paymentRoad'
import { useOrderLists } from './orderLists'
import { useOrderPage } from './orderPage'
import { useOrderSteps, type OrderPayment, type OrderStep, type ShownOrders } from './orderSteps'
import type { OrderStage } from './StatusHead.vue'

interface OrderState<Order, Action extends string> {
  label: string
  /** On the order's own page: its picture, what it is called there if that differs, and a line about it. */
  picture?: OrderStage['picture']
  title?: string
  hint?: string
  /** There is more to come. */
  open?: boolean
  /** What can be done with it. */
  buttons?: readonly OrderButton<Action>[] | ((order: Order) => readonly OrderButton<Action>[])
  /** The tab where it stands, if that goes by another code than its own. */
  tab?: Code
}

interface Asked {
  endpoint: EndpointKey
  /** POST unless it says otherwise. */
  method?: 'get'
}

interface OrderList<Order> extends Asked {
  /** The tabs by their names, with what the list is asked for; the first holds all orders. Without them it is one list. */
  tabs?: Record<string, Code>
  /** What the request calls the tab, sometimes twice, and the length of a page, and what it says besides. */
  tabAs?: string | readonly string[]
  sizeAs?: string
  fields?: object
  rows: (data: never) => Order[]
}

interface OrderKind<Order, Action extends string, Detail, Row> {
  /** The field that names an order, and what requests call it if that differs. */
  id: keyof Order & string
  idAs?: string
  /** The field that holds its state. */
  status?: keyof Order & string
  /** By their codes, as the backend sends them. */
  states: Record<string | number, OrderState<Order, Action>>
  /** The state that waits for the payment, the one after it, and those that nobody has paid for nor will: all others are paid. */
  unpaid?: Code
  paid?: Code
  closed?: readonly Code[]

  list: OrderList<Row>
  /** Asks for a single order. */
  detail?: Asked & { read?: (data: never) => Detail }
  /** What a button does: a request, a payment, or anything else. The `next` ones stand out. */
  next?: readonly Action[]
  actions?: Record<Action, OrderStep<Order> | 'pay' | ((order: Order) => unknown)>
  payment?: Omit<OrderPayment<Order>, 'isPaid' | 'newest'> & Partial<Pick<OrderPayment<Order>, 'isPaid' | 'newest'>> & {
    /** What its pay request says. */
    order: (order: Order) => PayOrder
    /** What sets the payment of some orders apart. */
    apart?: (order: Order) => Partial<OrderPayment<Order>>
  }
}

const callEndpoint = ({ endpoint, method }: Asked, fields: object, options: CallOptions) =>
  (method ? get : post)<never>(endpoint, fields, options)

/** What a list's requests say, tab by tab. */
function askingFor<Order>({ tabs: named, tabAs = 'order_status', sizeAs = 'page_size', fields }: OrderList<Order>) {
  const tabs = Object.entries(named ?? { 全部: '' }).map(([name, state]) => ({ name, state }))
  const all = tabs[0]!.state
  const inTab = (state: Code) => ({ ...fields, ...named && Object.fromEntries([tabAs].flat().map(name => [name, state])) })
  return { tabs, all, inTab, page: (page: number, state = all) => ({ page, [sizeAs]: 10, ...inTab(state) }) }
}

/**
 * What the user's team has ordered: `<OwnAndTeamOrders :team>` draws it, or `<OrderLists>`. Its rows have no id: an order has a
 * row for each way in which it is settled.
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

/** What a page does in its own way. */
interface OwnActions<Order, Action extends string> {
  actions?: Partial<Record<Action, Partial<OrderStep<Order>>>>
  payment?: Partial<OrderPayment<Order>>
}

/**
 * Everything that the checkout, the lists and the page of one kind of orders have to agree on, described once. Its pages draw:
 *
 *     const orders = supply.useLists()                  // <OrderLists :orders>, <OwnAndTeamOrders :own>
 *     const order = supply.usePage()                    // <OrderPage :of="order" :stage="supply.stage(order.value)">
 *     const { steps, act } = supply.useActions(orders)  // <ButtonRow :buttons="supply.buttons(row)" @act="act($event, row)" />
 *     const road = usePaymentRoad({ ...supply.payment, result })
 *
 * `Order` is what lists and the page of one have in common; what either knows besides stands in `Row` and `Detail`.
 */
export function orderKind<Order extends object, Action extends string = never, Detail extends Order = Order, Row extends Order = Order>(
  kind: OrderKind<Order, Action, Detail, Row>,
) {
  const { id, idAs = id, states, unpaid, closed = [], list, detail } = kind
  const status = kind.status ?? 'order_status' as keyof Order & string
  const { tabs, all, inTab, page } = askingFor({ tabAs: status, ...list })
  const codeOf = (order?: Order) => String(order?.[status])
  const stateOf = (order?: Order): OrderState<Order, Action> | undefined => states[codeOf(order)]
  const name = (order: Order) => ({ [idAs]: order[id] })

  const isUnpaid = (order: Order) => codeOf(order) === String(unpaid)
  const isClosed = (order: Order) => closed.map(String).includes(codeOf(order))
  /** What has a state that nobody knows may have failed. */
  const isPaid = (order?: Order) => Boolean(stateOf(order)) && !isUnpaid(order!) && !isClosed(order!)

  const detailOf = (order: Order): Question<Detail> =>
    ({ ...detail!, fields: name(order), answer: detail!.read ?? ((data: Detail) => data) })

  const { order: payOrderOf, apart, ...paying } = kind.payment ?? {} as NonNullable<typeof kind.payment>
  const payment = {
    ...kind.paid !== undefined && { paid: { [status]: kind.paid } as Partial<Order> },
    isPaid: (due: PayOrder): Question<boolean> =>
      findRow({ ...list, fields: inTab(all) }, (order: Row) => numberOf(payOrderOf(order)) === numberOf(due), isPaid),
    /** The first page of all orders, in which the journal looks for an order whose response was lost. */
    newest: (): Question<LedgerRecord[]> => ({
      endpoint: list.endpoint,
      method: list.method,
      fields: page(1),
      answer: (data: never) => list.rows(data).filter(order => !isClosed(order)).map(order => {
        const due = payOrderOf(order)
        return { number: numberOf(due), sum: sumOf(due), due: isUnpaid(order) && due }
      }),
    }),
    ...paying,
  }

  return {
    label: (order: Order) => stateOf(order)?.label ?? '',
    hint: (order: Order) => stateOf(order)?.hint,
    isOpen: (order: Order) => Boolean(stateOf(order)?.open),
    isUnpaid,
    buttons(order: Order) {
      const { buttons = [] } = stateOf(order) ?? {}
      return typeof buttons === 'function' ? buttons(order) : buttons
    },
    next: kind.next,
    stage(order?: Order): OrderStage | undefined {
      const { title, label, picture, hint } = stateOf(order) ?? {}
      return picture || hint ? { text: title ?? label!, picture } : undefined
    },

    /** How these orders are paid, for a payment road or a checkout; what follows a payment is the page's. */
    payment,

    useLists: (ways: { wait?: number; stays?: boolean } = {}) => useOrderLists({
      tabs,
      request: (number, { state }, quiet) => callEndpoint(list, page(number, state), quiet),
      rows: ({ data }) => list.rows(data),
      // Only a number that requests address an order by is known to be unique. Partners' lists may repeat theirs for each item.
      id: detail || kind.actions || kind.payment ? order => order[id] : undefined,
      belongs: (order, { state }) => state === all || String(stateOf(order)?.tab ?? order[status]) === String(state),
      ...ways,
    }),

    /** The order that a page was opened for, by the number under `key` in its query. */
    usePage: (key: string = idAs) =>
      useOrderPage<never, Detail>(key, (number, options) => callEndpoint(detail!, { [idAs]: number }, options), detail!.read),

    /**
     * What users do with their orders: `act` takes the button that was tapped, `<OrderSteps :steps>` draws what it asks. A page
     * may set its own steps and payments apart.
     */
    useActions<Shown extends Order>(orders: ShownOrders<Shown>, own: OwnActions<Shown, Action> = {}) {
      const steps = useOrderSteps<Shown>(orders, {
        name,
        read: detail && (order => detailOf(order) as unknown as Question<Partial<Shown>>),
        payment: kind.payment && { ...payment as unknown as OrderPayment<Shown>, ...own.payment },
      })
      function act(action: Action, order: Shown): unknown {
        const step = kind.actions![action]
        if (step === 'pay') return steps.pay(order, payOrderOf(order), apart?.(order) as Partial<OrderPayment<Shown>>)
        if (typeof step === 'function') return step(order)
        return steps.take(order, { ...step as unknown as OrderStep<Shown>, ...own.actions?.[action] })
      }
      return { steps, act }
    },
  }
}
