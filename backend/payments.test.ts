// @vitest-environment node
import { beforeEach, describe, expect, it } from 'vitest'
import { openBooks, userByNo, type Books } from './books'
import { expectPayments, paidOutside, pay } from './payments'
import { testUser } from './seed/users'
import { Refusal, type MemberCall } from './server/call'
import { Params } from './server/params'

interface Ticket {
  user: string
  number: string
  price: number
  points: number
  status: 'new' | 'paid' | 'cancelled'
}

let books: Books
let ticket: Ticket
beforeEach(() => {
  books = openBooks()
  ticket = { user: testUser.no, number: 'M-1', price: 39_90, points: 20_00, status: 'new' }
})
expectPayments('movie', (_, number) => (number === ticket.number ? {
  orders: [ticket], name: '电影票', money: ticket.price, points: ticket.points, waits: ticket.status === 'new',
  paid: () => void (ticket.status = 'paid'),
} : undefined))

const user = () => userByNo(books, testUser.no)!
const payWith = (params: object, fields = {}) =>
  pay({ books, user: user(), params: new Params({ order_no: 'M-1', password: '123456', ...params }) } as MemberCall, 'movie', fields)

/** Runs a step and returns its result, or the refusal's message and the client fault. */
function told(step: () => unknown) {
  try {
    return { answer: step() }
  } catch (error) {
    const { message, fault } = error as Refusal
    return { message, fault }
  }
}

const paidTypes = () => books.payments.filter(each => each.paid).map(each => each.pay_type)
const accounts = () => [user().credit1, user().credit2]
const [points, balance] = accountsAtFirst()
function accountsAtFirst() {
  const { credit1, credit2 } = userByNo(openBooks(), testUser.no)!
  return [credit1, credit2] as const
}

describe('paying from the balance', () => {
  it('charges money and points once, to the cent', () => {
    expect(payWith({ pay_type: 3, pay_price: '39.9' }, { money: 'pay_price' })).toBe(true)
    expect([ticket.status, ...accounts()]).toEqual(['paid', points - 20_00, balance - 39_90])
    expect(told(() => payWith({ pay_type: 3 }))).toEqual({ message: '订单已支付', fault: 'M-1 is paid already' })
    expect(accounts()).toEqual([points - 20_00, balance - 39_90])
  })

  it.each([
    ['a wrong password', { password: '000000' }, { message: '交易密码错误' }],
    ['another sum', { amount: '39.91' }, { message: '订单金额有误', fault: 'M-1 costs 39.90, not 39.91' }],
    ['an unknown number', { order_no: 'M-2' }, { message: '订单不存在', fault: 'no such order: movie M-2' }],
    ['too few points', { points: points + 1 }, { message: '积分不足' }],
    ['too little money', { price: balance + 1, amount: '1286.51' }, { message: '余额不足' }],
    ['a cancelled order', { status: 'cancelled' }, { message: '订单状态已变更，请刷新后查看' }],
  ])('charges nothing for %s', (_, change, answer) => {
    Object.assign(ticket, change)
    expect(told(() => payWith({ pay_type: 3, amount: '39.90', ...change }, { money: 'amount' }))).toEqual(answer)
    expect([...accounts(), paidTypes()]).toEqual([points, balance, []])
  })

  it('charges only points when no money is due', () => {
    ticket.price = 0
    expect(told(() => payWith({ pay_type: 3 })).fault).toBe('pay_type is malformed: 3')
    expect(payWith({ pay_type: 4, total_points: 20 }, { points: 'total_points' })).toBe(true)
    expect(accounts()).toEqual([points - 20_00, balance])
  })
})

describe('paying through a payment app', () => {
  it('settles once when the app reports the payment, even if it reports twice', () => {
    const information = String(payWith({ pay_type: 1 }))
    expect([ticket.status, paidTypes()]).toEqual(['new', []])
    paidOutside(books, information)
    paidOutside(books, information)
    expect([ticket.status, paidTypes(), ...accounts()]).toEqual(['paid', [1], points - 20_00, balance])
  })

  it('refunds a duplicate or late payment', () => {
    const [first, second] = [payWith({ pay_type: 1 }), payWith({ pay_type: 2 })]
    paidOutside(books, String(first))
    expect(told(() => paidOutside(books, JSON.stringify(second))).fault).toBe('M-1 was paid twice')
    expect(books.refunds).toEqual([{ user: testUser.no, pay_type: 2, money: 39_90, points: 0, number: 'M-1' }])
    expect(accounts()).toEqual([points - 20_00, balance])
  })

  it.each([
    ['?payParam=M-1/movie/39.9/20/0', undefined],
    ['?payParam=M-1/movie/3.99/20/0', 'M-1 costs 39.90, not 3.99'],
    ['?payParam=M-1/unknown/39.90/0/0', 'no such order: unknown M-1'],
  ])('handles %s from the mini program', (path, fault) => {
    expect(told(() => paidOutside(books, path)).fault).toBe(fault)
    expect([ticket.status, paidTypes()]).toEqual(fault ? ['new', []] : ['paid', [7]])
  })
})
