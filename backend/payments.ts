import { userByNo, type Books } from './books'
import { greenPasses } from './greenPasses'
import { move, parseCents, yuan } from './money'
import { blame, refuse, type MemberCall } from './server/call'
import { notify } from './services/message'
import { checkTradingPassword } from './services/user'
import { seconds } from './times'

/** What is due for an order number: its current cost, and the callback to run once it is paid. */
export interface Due {
  /** The stored order objects; usually just one. */
  orders: readonly { user: string }[]
  /** The label in the buyer's account records. */
  name: string
  /** Money in cents; points, in hundredths, are charged together with it. */
  money: number
  points?: number
  /** Commission, in cents, charged together with the money. */
  commission?: number
  /** Green passes, in hundredths, charged together with the money. */
  passes?: number
  /** Neither paid nor cancelled yet. */
  waits: boolean
  paid: (pay_type: number) => void
}

/** A payment attempt. It is pending until the money arrives. */
export interface Payment {
  id: string
  kind: string
  number: string
  orders: Due['orders']
  pay_type: number
  amount: number
  points: number
  paid: boolean
}

/** A refund to a buyer, for any payment method. */
export interface Refund {
  user: string
  pay_type: number
  money: number
  points: number
  /** The number of the order or of the refund request. */
  number: string
}

/** Looks up what is due for a number. `money` distinguishes a combined payment from that of a single order. */
type Find = (books: Books, number: string, money: number | undefined) => Due | undefined

const expected: [kind: string, find: Find][] = []

/**
 * Registers the lookup for one kind of payment. The kinds are the mini program's; verticals that share a kind also share its pay endpoint.
 */
export const expectPayments = (kind: string, find: Find) => void expected.push([kind, find])

/** The names of a pay request's fields, where they are optional or differ from the defaults. */
interface Fields {
  /** The order number field. Default: "order_no". */
  number?: string
  type?: string
  money?: string
  points?: string
  passes?: string
  /** The number of an order created by this same request. The mini program is then accepted as a pay type too. */
  made?: string
  /** False if the balance can't be used. */
  balance?: false
  /** True if pay type 14 means the WeChat app; otherwise it opens the mini program. */
  appTakes14?: boolean
}

/** Handles a pay request. Paying twice or sending the wrong amount is recorded as a client fault. */
export function pay(call: MemberCall, kind: string, fields: Fields = {}): unknown {
  const { books, params, user } = call
  const number: string = fields.made ?? params.text(fields.number ?? 'order_no')
  const money = fields.money ? params.amount(fields.money) : undefined
  const due = findDue(books, kind, number, money)
  if (due.orders.some(each => each.user !== user.no)) blame(`${number} is somebody else's order`, '订单不存在')
  expectWaiting(books, due, number)
  expectSum(due, number, money)
  const { points = 0 } = due
  if (fields.points && params.integer(fields.points, { or: 0 }) * 100 !== points) blame(`${number} costs ${points / 100} points`, '订单金额有误')

  if (fields.passes && params.has(fields.passes) && params.amount(fields.passes) !== (due.passes ?? 0)) {
    blame(`${number} costs ${(due.passes ?? 0) / 100} passes`, '订单金额有误')
  }

  const ways = [1, 2, 8, 13, ...fields.made ? [7, 14] : fields.appTakes14 ? [14] : [], ...fields.balance ?? true ? [3] : []]
  const pay_type = params.choice(fields.type ?? 'pay_type', points && !due.money ? [4] : ways)
  if (pay_type === 7 || pay_type === 14 && !fields.appTakes14) return
  const byAccount = pay_type === 3 || pay_type === 4
  if (byAccount) checkTradingPassword(user, params.text('password', { or: '' }))
  if (user.credit1 < points) refuse('积分不足')
  if (user.credit3 < (due.commission ?? 0)) refuse('佣金不足')
  if (greenPasses.held(call) < (due.passes ?? 0)) refuse('通行证不足')
  if (pay_type === 3 && user.credit2 < due.money) refuse('余额不足')

  const payment = note(books, { kind, number, pay_type }, due)
  if (byAccount) settle(books, payment, due)
  return byAccount || orderInformation(payment)
}

/**
 * Handles a payment notification. `told` is the order information given to the payment app, or the path that the mini program was opened
 * with.
 */
export function paidOutside(books: Books, told: string): void {
  const [, number, kind, sum] = /payParam=([^/]+)\/(\w+)\/([^/]+)/.exec(told) ?? []
  const [id] = /\bP\d+\b/.exec(told) ?? []
  const payment = number
    ? inMiniProgram(books, number, kind ?? '', toCents(sum))
    : books.payments.find(each => each.id === id)
  if (!payment) return blame(`nobody waits for this payment: ${told}`)
  if (payment.paid) return // Payment apps may report twice.
  const due = findDue(books, payment.kind, payment.number, payment.amount)
  const wasPaid = isPaid(books, due)
  const buyer = userOf(books, due)
  const covered = buyer.credit1 >= payment.points && buyer.credit3 >= (due.commission ?? 0)
    && greenPasses.held({ books, user: buyer }) >= (due.passes ?? 0)
  if (due.waits && covered) return settle(books, payment, due)
  // The order was cancelled or paid another way in the meantime: refund.
  payment.paid = true
  payBack(books, due.orders[0]!, { money: payment.amount, pay_type: payment.pay_type, name: due.name, number: payment.number })
  if (wasPaid) blame(`${payment.number} was paid twice`)
}

/** A share of an amount may have fractions of a cent: round them. */
const toCents = (sum = '') => parseCents(/^\d+\.\d{3,4}$/.test(sum) ? Number(sum).toFixed(2) : sum) ?? NaN

/** The mini program validates the order itself before charging. */
function inMiniProgram(books: Books, number: string, kind: string, money: number): Payment {
  const due = findDue(books, kind, number, money)
  expectWaiting(books, due, number)
  expectSum(due, number, money)
  return note(books, { kind, number, pay_type: 7 }, due)
}

/** Refunds a payment to the buyer's accounts or through the payment app. The latter is only visible in `books.refunds`. */
export function payBack(
  books: Books,
  { user }: { user: string },
  { name, ...refund }: { name: string; number: string; money: number; points?: number; passes?: number; pay_type: number },
): void {
  const { pay_type, money, points = 0, passes, number } = refund
  const why = { type: 5, name, remarks: number }
  const buyer = userByNo(books, user)!
  if (money && pay_type === 3) move(books, buyer, 'credit2', money, why)
  if (points) move(books, buyer, 'credit1', points, why)
  if (passes) greenPasses.move({ books, user: buyer }, '退款退回', passes, { remark: number })
  books.refunds.push({ user, pay_type, money, points, number })
}

const userOf = (books: Books, { orders }: Due) => userByNo(books, orders[0]!.user)!

function findDue(books: Books, kind: string, number: string, money?: number): Due {
  for (const [own, find] of expected) {
    const due = own === kind ? find(books, number, money) : undefined
    if (due) return due
  }
  return blame(`no such order: ${kind} ${number}`, '订单不存在')
}

const isPaid = ({ payments }: Books, { orders }: Due) =>
  payments.some(each => each.paid && each.orders.some(order => orders.includes(order)))

function expectWaiting(books: Books, due: Due, number: string): void {
  if (due.waits) return
  if (isPaid(books, due)) blame(`${number} is paid already`, '订单已支付')
  refuse('订单状态已变更，请刷新后查看')
}

function expectSum(due: Due, number: string, money = due.money): void {
  if (money !== due.money) blame(`${number} costs ${yuan(due.money)}, not ${money / 100}`, '订单金额有误')
}

function note(books: Books, own: Pick<Payment, 'kind' | 'number' | 'pay_type'>, { orders, money, points = 0 }: Due): Payment {
  const payment = { ...own, id: `P${books.payments.length + 1}`, orders, amount: money, points, paid: false }
  books.payments.push(payment)
  return payment
}

function settle(books: Books, payment: Payment, due: Due): void {
  const { pay_type, amount, points, number: remarks } = payment
  const why = { type: 4, name: due.name, remarks }
  if (points) move(books, userOf(books, due), 'credit1', -points, why)
  if (due.commission) move(books, userOf(books, due), 'credit3', -due.commission, why)
  if (due.passes) greenPasses.move({ books, user: userOf(books, due) }, '购买消耗', -due.passes, { remark: remarks })
  if (amount && pay_type === 3) move(books, userOf(books, due), 'credit2', -amount, why)
  payment.paid = true
  due.paid(pay_type)
  notify(books, due.orders[0]!.user, '支付成功', `${due.name}已付款，订单编号：${remarks}。`)
}

/** The payload for the payment app: a signed string, an object or a URL, each containing the payment id. */
function orderInformation({ id, pay_type, amount }: Payment): unknown {
  if (pay_type === 13) return `https://pay.example/scan/${id}`
  if (![2, 14].includes(pay_type)) return `app_id=2026000000000001&out_trade_no=${id}&total_amount=${yuan(amount)}&sign_type=RSA2&sign=standin`
  return {
    appid: 'wx0000000000000000', partnerid: '1900000000', prepayid: id, package: 'Sign=WXPay', noncestr: 'standin',
    timestamp: seconds(Date.now()), sign: 'standin',
  }
}
