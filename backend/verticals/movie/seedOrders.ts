import type { Booked } from '../../kits/orderBook'
import { testUser } from '../../seed/users'
import { day, hour, minute } from '../../times'
import type { Cinema, Film } from './seed'
import { nextStart, seatsOf, type Seat } from './showings'

/** Amounts in cents. */
export interface MovieOrder extends Booked {
  /** The id used in requests; users see `order_no`. */
  id: string
  /** 1 to pay, 2 being issued, 3 issued, 4 failed, 5 closed, 6 to refund, 7 refunded, 8 refund failed. */
  order_status: 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8
  showing: string
  film: Film
  cinema: Cinema
  hall_name: string
  start: number
  seats: Seat[]
  /** 1 fast issue, 2 discount issue. */
  submit_order_type: 1 | 2
  /** The ticket price in cents; the points spent, in hundredths; and their discount in cents. */
  price: number
  point_num: number
  coupon: number
  return_at?: number
}

export const priceOf = (seats: readonly Seat[], type: 1 | 2) =>
  seats.reduce((sum, seat) => sum + (type === 1 ? seat.miao_price : seat.tehui_price), 0)

/** One pickup code per seat: two groups of six digits, as cinemas print them. */
export const codesOf = ({ id, seats }: Pick<MovieOrder, 'id' | 'seats'>) =>
  seats.map((_, at) => `${String(Number(id) * 7919 + at * 104_729).slice(-6)}${String(Number(id) * 31 + at * 917).slice(-6)}`)

/** "user|status|film|cinema|hall|earliest start in hours from now|seats", newest last. */
const bought = [
  '100005|3|4|0|0|-75|3', '100004|3|6|4|1|-120|1', '100003|3|1|2|0|-240|2', `${testUser.no}|7|4|3|0|-410|2`, `${testUser.no}|3|2|0|1|-190|2`,
  `${testUser.no}|5|3|7|0|-96|1`, `${testUser.no}|4|5|5|1|-50|4`, '100003|3|2|9|1|30|2', `${testUser.no}|3|1|1|1|27|3`, `${testUser.no}|1|4|2|0|6|2`,
]

export const seedOrders = (films: readonly Film[], cinemas: readonly Cinema[], now = Date.now()): MovieOrder[] => bought.map((line, at) => {
  const [user = '', state, filmId, place, room, hours, count] = line.split('|')
  const [film, cinema] = [films[Number(filmId) - 1]!, cinemas[Number(place)]!]
  const hall = cinema.halls[Number(room)]!
  const order_status = Number(state) as MovieOrder['order_status']
  const start = nextStart(now + Number(hours) * hour)
  const seats = seatsOf({ hall, film }).filter(({ seatRow, seatCol }) => seatRow === 4 && seatCol > 3).slice(0, Number(count))
  const price = priceOf(seats, 2)
  const created_at = order_status === 1 ? now - minute : Math.min(start, now) - (3 + at) * hour
  return {
    order_no: `Y${created_at}${at + 1}`, id: `${created_at}${at + 1}`, user, order_status, showing: '', film, cinema, hall_name: hall.name, start, seats,
    submit_order_type: 2, price, point_num: 0, coupon: 0, pay_price: price, created_at,
    ...![1, 5].includes(order_status) && { pay_type: 3, pay_time: created_at + minute },
    ...order_status === 3 && { received_at: created_at + 9 * minute },
    ...order_status === 7 && { return_at: created_at + day },
  }
})
