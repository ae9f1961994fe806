import type { PayKind } from '../../src/kits/payment/paymentRoad'
import type { Books } from '../books'
import { expectPayments, pay } from '../payments'
import { refuse, type MemberCall } from '../server/call'
import { day } from '../times'
import { newNumber, ownOrder, teamOrders } from './orders'

/** What all orders have. Amounts in cents, points in hundredths. */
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
  /** What the buyer's accounts call them, and what their numbers begin with. */
  name: string
  prefix: string
  orders: (books: Books) => Order[]
  /** The state that waits for a payment, the one after it, and the one of an order that nobody has paid in time. */
  unpaid: number
  paid: number
  closed?: number
  /** So long it waits. */
  patience?: number
  /** The number that payments know it by, where that isn't its own. */
  payId?: (order: Order) => string
  /** What it costs besides the money. */
  points?: (order: Order) => number
  commission?: (order: Order) => number
  passes?: (order: Order) => number
  /** What else a payment does, and the end of an order that nobody has paid. */
  onPaid?: (order: Order, books: Books) => void
  onClosed?: (order: Order, books: Books) => void
  /** What has become of an order in the meantime. Everything that reads orders begins with it. */
  catchUp?: (order: Order, books: Books) => void
  /** The states that the list is asked for, what it calls them, and how it asks for all; what it calls the length of a page. */
  tabs?: readonly number[]
  /** Under which of them an order stands, if that isn't its own state. */
  tabOf?: (order: Order) => number
  tabAs?: string
  all?: number
  sizeAs?: string
}

/** What is written down when an order is made: the rest is known. */
type NewOrder<Order> = Omit<Order, 'order_no' | 'user' | 'order_status' | 'created_at'>

/** Orders of one kind: whatever they are of, they are made, paid, listed, found and closed alike. */
export function orderBook<Order extends Booked>(kind: PayKind, {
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

  /** The user's, the newest first. */
  const own = ({ books, user }: MemberCall) => read(books).filter(each => each.user === user.no).toReversed()
  const find = (call: MemberCall, field = 'order_no') => ownOrder(call, read(call.books), 'order_no', field)

  return {
    /** Everybody's, with what has become of them by now. */
    read,
    find,
    pay: (call: MemberCall, fields?: Parameters<typeof pay>[2]) => pay(call, kind, fields),

    own,

    /** A page of them, in the state that is asked for. */
    page(call: MemberCall, rows = own(call)): Order[] {
      const { params } = call
      const state = tabs.length ? params.choice(tabAs, all === undefined ? tabs : [all, ...tabs], { or: all }) : all
      return params.pageOf(rows.filter(each => state === all || tabOf(each) === state), 10, sizeAs)
    },

    /** What the user's team has ordered. */
    team: (call: MemberCall) => teamOrders(call, read(call.books)),

    add({ books, user }: MemberCall, order: NewOrder<Order>): Order {
      const made = {
        ...order, order_no: newNumber(prefix, orders(books)), user: user.no, order_status: unpaid, created_at: Date.now(),
      } as Order
      orders(books).push(made)
      return made
    },

    /** Ends the order that a request names, or this one, as long as nobody has paid it. */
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
