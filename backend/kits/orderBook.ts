import type { Books } from '../books'
import { expectPayments, pay } from '../payments'
import { refuse, type MemberCall } from '../server/call'
import { day } from '../times'
import { newNumber, ownOrder, teamOrders } from './orders'

/** Fields common to all orders. Amounts in cents, points in hundredths. */
export interface Booked {
  order_no: string
  user: string
  order_status: number
  pay_price: number
  created_at: number
  pay_type?: number
  pay_time?: number
  received_at?: number
}

interface Settings<Order> {
  /** The label in the buyer's account records, and the prefix of order numbers. */
  name: string
  prefix: string
  orders: (books: Books) => Order[]
  /** The statuses for awaiting payment, paid, and closed after the payment timeout. */
  unpaid: number
  paid: number
  closed?: number
  /** Payment timeout in ms. */
  patience?: number
  /** The id used in pay requests, if it differs from the order number. */
  payId?: (order: Order) => string
  /** Costs charged on top of the money. */
  points?: (order: Order) => number
  commission?: (order: Order) => number
  passes?: (order: Order) => number
  /** Hooks that run after payment, and after an unpaid order is closed. */
  onPaid?: (order: Order, books: Books) => void
  onClosed?: (order: Order, books: Books) => void
  /** Applies time-based changes to an order. Runs before every read. */
  catchUp?: (order: Order, books: Books) => void
  /**
   * The statuses that the list can filter by. `tabAs` names the filter parameter, `all` is its value for no filter, and `sizeAs` names the
   * page size parameter.
   */
  tabs?: readonly number[]
  /** The tab that lists an order, if it differs from its status. */
  tabOf?: (order: Order) => number
  tabAs?: string
  all?: number
  sizeAs?: string
}

/** The fields passed to `add`, which fills in the rest. */
type NewOrder<Order> = Omit<Order, 'order_no' | 'user' | 'order_status' | 'created_at'>

/** Creates, pays, lists, finds and closes the orders of one vertical. */
export function orderBook<Order extends Booked>(kind: string, {
  name, prefix, orders, unpaid, paid, closed, patience = day, payId = order => order.order_no, points, commission, passes,
  onPaid, onClosed, catchUp, tabs = [], tabOf = order => order.order_status, tabAs = 'order_status', all, sizeAs = 'page_size',
}: Settings<Order>) {
  function read(books: Books): Order[] {
    for (const order of orders(books)) {
      if (closed !== undefined && order.order_status === unpaid && Date.now() > order.created_at + patience) close(order, books)
      catchUp?.(order, books)
    }
    return orders(books)
  }

  function close(order: Order, books: Books) {
    if (closed !== undefined) order.order_status = closed
    onClosed?.(order, books)
  }

  expectPayments(kind, (books, number) => {
    const order = read(books).find(each => payId(each) === number)
    return order && {
      orders: [order], name, money: order.pay_price, points: points?.(order), commission: commission?.(order),
      passes: passes?.(order),
      waits: order.order_status === unpaid,
      paid(pay_type) {
        Object.assign(order, { order_status: paid, pay_type, pay_time: Date.now() })
        onPaid?.(order, books)
      },
    }
  })

  /** The user's orders, newest first. */
  const own = ({ books, user }: MemberCall) => read(books).filter(each => each.user === user.no).toReversed()
  const find = (call: MemberCall, field = 'order_no') => ownOrder(call, read(call.books), 'order_no', field)

  return {
    /** All users' orders, brought up to date. */
    read,
    find,
    pay: (call: MemberCall, fields?: Parameters<typeof pay>[2]) => pay(call, kind, fields),

    own,

    /** One page of orders, filtered by the requested status. */
    page(call: MemberCall, rows = own(call)): Order[] {
      const { params } = call
      const state = tabs.length ? params.choice(tabAs, all === undefined ? tabs : [all, ...tabs], { or: all }) : all
      return params.pageOf(rows.filter(each => state === all || tabOf(each) === state), 10, sizeAs)
    },

    /** The orders of the user's team. */
    team: (call: MemberCall) => teamOrders(call, read(call.books)),

    add({ books, user }: MemberCall, order: NewOrder<Order>): Order {
      const made = {
        ...order, order_no: newNumber(prefix, orders(books)), user: user.no, order_status: unpaid, created_at: Date.now(),
      } as Order
      orders(books).push(made)
      return made
    },

    /** Cancels an unpaid order. `named` is the order itself, or the request field that holds its number. */
    cancel(call: MemberCall, named?: string | Order): Order {
      const order = typeof named === 'object' ? named : find(call, named)
      if (order.order_status !== unpaid) refuse('订单状态已变更，请刷新')
      close(order, call.books)
      return order
    },

    remove({ books }: MemberCall, order: Order): void {
      orders(books).splice(orders(books).indexOf(order), 1)
    },
  }
}
