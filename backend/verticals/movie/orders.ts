/*
 * Takes a ticket order from the choice of seats to payment, and lists or deletes it afterwards.
 * Locking checks the request against the recomputed showing and stores an order at its full price.
 * The summary then shows what points would save, submitting writes that choice into the order, and
 * payment is left to the shared order book. Summary, submission and deletion work on unpaid orders
 * alone. Amounts are in cents and points in hundredths throughout.
 */
import { orderBook } from '../../kits/orderBook'
import { newNumber, ownOrder } from '../../kits/orders'
import { points, yuan } from '../../money'
import { blame, Done, refuse, type MemberCall, type Service } from '../../server/call'
import { minute, seconds } from '../../times'
import { movieBooks } from './books'
import { codesOf, priceOf, type MovieOrder } from './seedOrders'
import { cinemasAround, clockText, copyOf, dayText, endOf, findShowing, isSold, seatsOf, type Seat } from './showings'

const book = orderBook<MovieOrder>('movie', {
  name: '电影票', prefix: 'Y', orders: books => movieBooks(books).orders, payId: ({ id }) => id,
  // Seats are held for a quarter of an hour.
  unpaid: 1, paid: 2, closed: 5, patience: 15 * minute, tabs: [1, 2, 3, 4, 5, 6, 7, 8],
  all: 0, sizeAs: 'pageSize',
  points: order => order.point_num,
  catchUp(order, books) {
    // Issuing is simulated: a paid order becomes issued when the book calls this and `pace` has
    // passed since payment. `received_at` is the moment of that call, which can be later than
    // `pay_time` plus `pace`.
    const issued = order.order_status === 2 && Date.now() >= order.pay_time! + movieBooks(books).pace
    if (issued) Object.assign(order, { order_status: 3, received_at: Date.now() })
  },
})

const find = (call: MemberCall) => ownOrder(call, book.own(call), 'id', 'order_id')

/**
 * Guards the steps that make sense before payment alone. An order that has been paid or closed in
 * the meantime is refused, so its price can't change any more.
 */
function findUnpaid(call: MemberCall): MovieOrder {
  const order = find(call)
  if (order.order_status !== 1) refuse('订单状态已变更，请刷新')
  return order
}

/** On orders above 30 yuan, 500 points take 5 yuan off. */
const offerFor = ({ price }: MovieOrder) => (price > 30_00 ? { coupon: 5_00, point_num: 500_00 } : { coupon: 0, point_num: 0 })

export const orders: Service = {
  member: {
    postMo_mvLock(call) {
      const { books, params } = call
      const showing = findShowing(books, params.text('feature_app_no')) ?? refuse('该场次已停止售票')
      if (params.id('cinema_id') !== showing.cinema.id) blame('the showing is in another cinema')
      // Despite its name, `start_time` carries just the day, as YYYY-MM-DD in UTC+8. The clock
      // time is already part of the showing's number.
      if (params.text('start_time') !== dayText(showing.start)) blame('the showing is on another day')
      const submit_order_type = params.choice('submit_order_type', [1, 2] as const)
      if (params.choice('is_change_seat', [1, 2]) === 1 && submit_order_type === 1) blame('seats are only changed where tickets are cheap')
      if (params.has('area_name') !== (submit_order_type === 2)) blame('cheap tickets need a district, others have none')
      if (!/^1\d{10}$/.test(params.text('mobile'))) refuse('手机号格式不正确')

      const seats = readSeats(call, seatsOf(showing))
      // One half of a couple's seat is enough to make the expected value 1; with ordinary seats
      // alone it is 0.
      if (params.choice('is_love', [0, 1]) !== Number(seats.some(({ seatType }) => seatType !== 'N'))) blame('is_love says otherwise than the seats')
      // isSold also looks at orders in status 1 to 3 with the same showing number. That is how an
      // order stored below keeps its seats from being sold again, so this check has to come before
      // book.add.
      if (seats.some(seat => isSold(books, showing, seat))) refuse('您选的座位刚刚被他人锁定，请重新选座')

      const price = priceOf(seats, submit_order_type)
      const { film, cinema, hall, start, number } = showing
      const { id } = book.add(call, {
        id: newNumber('', movieBooks(books).orders), showing: number, film, cinema, hall_name: hall.name, start, seats, submit_order_type,
        price, pay_price: price, coupon: 0, point_num: 0,
      })
      return { order_id: id }
    },

    postMo_mvSubInfo(call) {
      const order = findUnpaid(call)
      const { film, cinema, seats, submit_order_type, price, start } = order
      // The offer is merely shown here; the order stays unchanged until postMo_mvSubOrder. A price
      // of exactly 3000 cents gets none, since it has to be above that.
      const { coupon, point_num } = offerFor(order)
      const between = (time: number) => `${dayText(time)} ${clockText(time)}`
      // `you_price` is the saving against the box office. Two seats at 4290 with fast issue cost
      // 3780 each, so it is 8580 - 7560 = 1020 cents.
      return {
        film_cover: film.cover, film_name: film.film_name, num: seats.length, cinema_name: cinema.name, date: between(start),
        end_date: clockText(endOf(order)), seats: names(seats), submit_order_type,
        cinema_address: cinemasAround(call).find(each => each.cinema === cinema)!.address,
        you_price: yuan(seats.reduce((sum, { ticket_price }) => sum + ticket_price, 0) - price), price: yuan(price),
        point_price: points(point_num), coupon_price: yuan(coupon),
      }
    },

    postMo_mvSubOrder(call) {
      const order = findUnpaid(call)
      const { params, user } = call
      const { coupon, point_num } = params.choice('use_coupon', [0, 1]) ? offerFor(order) : { coupon: 0, point_num: 0 }
      // The client repeats the amounts it has shown, and they must match to the cent. For a price
      // of 7560 with the offer, that is 7060 cents here and 500 points below, as 500 * 100 equals
      // the 50000 in `point_num`.
      if (params.amount('pay_price') !== order.price - coupon) blame(`the tickets cost ${yuan(order.price - coupon)}`, '订单金额有误')
      if (params.integer('point_price') * 100 !== point_num) blame(`that takes ${points(point_num)} points`, '订单金额有误')
      // This compares the balance without taking anything from it. The order just records
      // `point_num`, which the book reads through its `points` setting.
      if (user.credit1 < point_num) refuse('积分不足')
      // Computed from `price`, which stays as it was, and not from `pay_price`. Submitting twice
      // thus doesn't subtract the discount twice, and the offer can be switched off again.
      Object.assign(order, { coupon, point_num, pay_price: order.price - coupon })
      return { id: order.id }
    },

    postMo_mvOrderPay: call => book.pay(call, { number: 'order_id' }),

    postMo_mvOrderList: call => book.page(call).map(orderRow),

    postMo_mvDelOrder(call) {
      book.remove(call, findUnpaid(call))
      return new Done('删除成功')
    },

    postMo_mvTeamOrderList: call => ({
      list: call.params.pageOf(book.team(call))
        .map(({ order, avatar, mobile, ...row }) => ({ ...row, order_no: order.order_no, pay_price: yuan(order.pay_price) })),
    }),
  },
}

const names = (seats: readonly Seat[]) => seats.map(({ seatPieceName }) => seatPieceName).join(',')

/** Validates the seats: one to four from the seat plan, at the plan's prices, and no half of a couple's seat. */
function readSeats({ params }: MemberCall, plan: readonly Seat[]): Seat[] {
  const seats = params.list('seat_info').map(wanted => {
    const seat = plan.find(({ seatNo }) => seatNo === wanted.text('seat_no')) ?? blame('no such seat')
    if (wanted.amount('ticket_price') !== seat.ticket_price || wanted.text('area_id') !== seat.areaId) blame('the seat has another price')
    if (wanted.amount('service_add_fee') !== 0 || wanted.text('seat_piece_name') !== seat.seatPieceName) blame('the seat is another one')
    return seat
  })
  // plan.find gives the same object for the same `seat_no`, so the Set notices a seat that was
  // sent twice.
  if (!seats.length || seats.length > 4 || new Set(seats).size < seats.length) blame('one to four seats, each once')
  for (const { seatType, seatRow, seatCol } of seats) {
    // The other half of an L is one column up and that of an R one column down: an L in column 3
    // needs column 4. Columns count seats and not gaps, and an R follows its L, so the result is
    // never 0.
    const other = seatType === 'N' ? undefined : seatCol + (seatType === 'L' ? 1 : -1)
    if (other && !seats.some(each => each.seatRow === seatRow && each.seatCol === other)) blame('half of a couple\'s seat')
  }
  return seats
}

/**
 * The rebate is 2% of the paid price, rounded to a cent, plus a point per full 10 yuan: 7560 cents
 * give 151 cents and 7 points. Pickup codes appear in status 3 alone and are an empty string
 * otherwise.
 */
function orderRow(order: MovieOrder) {
  const { id, order_no, order_status: status, film, cinema, hall_name, seats, pay_price, start, created_at, return_at } = order
  return {
    id, order_no, status, film_cover: film.cover, film_name: film.film_name, num: seats.length, cinema_name: cinema.name, hall_name,
    copy_type: copyOf(order).copyType, seat_piece_name: names(seats),
    rebate_price: yuan(Math.round(pay_price * 0.02)), rebate_point: Math.floor(pay_price / 1000),
    start_time: seconds(start), created_at: seconds(created_at), return_at: return_at ? seconds(return_at) : '', pay_price: yuan(pay_price),
    point_price: points(order.point_num), ticket_info: status === 3 ? codesOf(order).join(',') : '',
  }
}
