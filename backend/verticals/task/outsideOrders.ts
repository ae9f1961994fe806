import { teamOrders } from '../../kits/orders'
import { points, yuan } from '../../money'
import { testUser } from '../../seed/users'
import type { MemberCall } from '../../server/call'
import { hour } from '../../times'

/** An order placed and paid at an outside provider, which only reports it to the platform. */
export interface OutsideOrder {
  number: string
  user: string
  /** An index into the provider's products. */
  what: number
  status: number
  pay_price: number
  created_at: number
  pay_time?: number
  received_at?: number
  /** The buyer's rebate, in cents and in hundredths of points. */
  rebate_price: number
  rebate_point: number
}

const people = [testUser.no, '100003', testUser.no, '100004', testUser.no, '100005']

interface Seed {
  prefix: string
  /** Seeded orders cycle through `states`; `unpaid` and `settled` classify them. */
  states: readonly number[]
  unpaid: readonly number[]
  settled: readonly number[]
  /** In cents. */
  prices: readonly number[]
}

/** Newest first. */
export const seedOutsideOrders = ({ prefix, states, unpaid, settled, prices }: Seed) => [...Array(46).keys()].map((at): OutsideOrder => {
  const created_at = Date.now() - (at * 9.3 + 1) * hour
  const [status, pay_price] = [states[Math.floor(at / 2) % states.length]!, prices[at % prices.length]!]
  const paid = !unpaid.includes(status)
  return {
    number: `${prefix}${261_224_000_000 - at * 7919}`, user: people[at % people.length]!, what: at % prices.length, status,
    pay_price, created_at,
    pay_time: paid ? created_at + 90_000 : undefined, received_at: settled.includes(status) ? created_at + 9 * hour : undefined,
    rebate_price: paid && at % 5 !== 4 ? Math.round(pay_price * 0.04) : 0, rebate_point: paid && at % 4 === 0 ? 20_00 : 0,
  }
})

export const ownOrders = ({ user }: MemberCall, orders: readonly OutsideOrder[]) => orders.filter(order => order.user === user.no)

export const rebateOf = ({ rebate_price, rebate_point }: OutsideOrder) =>
  ({ rebate_price: yuan(rebate_price), rebate_point: points(rebate_point) })

/** The commission from the team's orders, some of it in points. */
export const teamRebates = (call: MemberCall, orders: readonly OutsideOrder[], only: 'settled' | 'all' = 'settled') =>
  teamOrders(call, orders).filter(({ status }) => only === 'all' || status === 2)
    .map((row, at) => ({ ...row, ...at % 4 === 2 && { credittype: 'credit1', settlement_price: '15' } }))
