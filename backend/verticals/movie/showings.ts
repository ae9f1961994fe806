/*
 * Computes the cinema programme on demand instead of storing it: days, showings, seat plans and
 * the seats sold elsewhere follow from ids, dates and fixed rules. Because the same showing comes
 * out each time until shortly before it starts, its number can go to the client and be resolved
 * later by computing the days again. Changing a rule here therefore changes the halls, prices or
 * free seats of showings that clients already know. The books supply films, cinemas, orders, extra
 * sold seats and the last search position.
 */
import type { Books } from '../../books'
import { around } from '../../kits/around'
import { yuan } from '../../money'
import type { Call } from '../../server/call'
import { day, hour, minute } from '../../times'
import { movieBooks } from './books'
import type { Cinema, Film, Hall } from './seed'

/** A film in one hall at one time. `number` encodes all of these. */
export interface Showing {
  number: string
  cinema: Cinema
  film: Film
  hall: Hall
  start: number
}

export interface Seat {
  seatNo: string
  seatPieceName: string
  seatType: 'L' | 'R' | 'N'
  /**
   * The graph position includes gaps and starts at the hall's `origin`, whereas `seatRow` and
   * `seatCol` count real seats from 1.
   */
  graphRow: number
  graphCol: number
  seatRow: number
  seatCol: number
  areaId: string
  /** The prices in cents: at the box office, with fast issue, and with discount issue. */
  ticket_price: number
  miao_price: number
  tehui_price: number
}

const clocks = ['10:10', '12:35', '15:20', '17:50', '19:30', '21:45', '23:10']
/**
 * Days and clock times are in UTC+8 whatever the server's own zone. Adding the offset first lets
 * plain UTC arithmetic and toISOString yield local values.
 */
const zone = 8 * hour
/**
 * For 20:00 UTC it is already 04:00 of the next day in this zone, so the result is 16:00 UTC, when
 * that day began.
 */
const midnight = (time: number) => Math.floor((time + zone) / day) * day - zone
export const dayText = (time: number) => new Date(time + zone).toISOString().slice(0, 10)
export const clockText = (time: number) => new Date(time + zone).toISOString().slice(11, 16)

const startOf = (date: number, clock: string) => date + Number(clock.slice(0, 2)) * hour + Number(clock.slice(3)) * minute

/** The next screening start time after `time`. */
export const nextStart = (time: number) =>
  [0, day].flatMap(ahead => clocks.map(clock => startOf(midnight(time) + ahead, clock))).find(start => start > time)!

const opening = ({ publishDate }: Film) => midnight(publishDate * 1000)

/** Films that are showing now or on presale. A few cinemas are closed and have none. */
export const filmsIn = (books: Books, cinema: Cinema): Film[] => (cinema.id % 7 === 3 ? [] : movieBooks(books).films
  .filter(film => opening(film) < Date.now() + 3 * day || opening(film) > Date.now() + 25 * day)
  .filter(film => film.score || (film.id + cinema.id) % 2)
  .toSorted((a, b) => b.score - a.score))

/** Three days of showings, from today or from the film's opening day. */
export function daysOf(cinema: Cinema, film: Film): { date: number; showings: Showing[] }[] {
  const first = Math.max(midnight(Date.now()), opening(film))
  // A day without showings is dropped and not replaced. Late in the evening today has none left,
  // so fewer than three days can come back.
  return [0, 1, 2].map(ahead => ({ date: first + ahead * day, showings: showingsOn(cinema, film, first + ahead * day) }))
    .filter(({ showings }) => showings.length)
}

/**
 * Every third slot is left out, shifted by film and cinema: film 1 in cinema 9001 loses 12:35 and
 * 19:30. Halls rotate over the remaining slots. The time filter has to come last, or the halls of
 * later showings would shift as the day goes on.
 */
const showingsOn = (cinema: Cinema, film: Film, date: number) => clocks
  .filter((_, at) => (at + film.id + cinema.id) % 3)
  .map((clock, at): Showing => ({
    number: `${cinema.id}-${film.id}-${dayText(date)}-${clock}`, cinema, film,
    hall: cinema.halls[(at + film.id) % cinema.halls.length]!,
    start: startOf(date, clock),
  }))
  .filter(({ start }) => start > Date.now() + 10 * minute)

export const findShowing = (books: Books, number: string): Showing | undefined => {
  const { cinemas, films } = movieBooks(books)
  // For "9001-1-…" this reads 9001 and 1 and ignores the parts of the date. Text that isn't a
  // number becomes NaN, matches no id and ends in undefined. The whole number is compared below,
  // so a showing that has passed isn't found either.
  const [cinema, film] = number.split('-').map(Number)
  const found = [cinemas.find(({ id }) => id === cinema), films.find(({ id }) => id === film)] as const
  return found[0] && found[1] && daysOf(found[0], found[1]).flatMap(({ showings }) => showings).find(each => each.number === number)
}

const round = (cents: number) => Math.round(cents / 10) * 10

export function seatsOf({ hall, film }: Pick<Showing, 'hall' | 'film'>): Seat[] {
  const rows = hall.rows.map(line => [...line])
  let seatRow = 0
  return rows.flatMap((row, y) => {
    // A row of gaps is an aisle: it takes up a graph row but no seat row.
    if (row.some(sign => sign !== '.')) seatRow++
    let seatCol = 0
    return row.flatMap((sign, x): Seat[] => {
      if (sign === '.') return []
      seatCol++
      const couple = sign !== 's'
      // The best seats lie around 60% of the way back. With 7 rows that is 4.2 give or take 1.4,
      // so `y` from 3 to 5. Couples' seats never count as best.
      const best = !couple && Math.abs(y - rows.length * 0.6) < rows.length / 5
      // Film 1 on a best seat in a hall with a surcharge of 1800 costs 4290 + 300 + 1800 + 500 =
      // 6890. Rounded to 10 cents, that makes 6060 with fast issue and 5240 with discount issue.
      const ticket_price = 4290 + film.id % 4 * 300 + hall.extra + (best ? 500 : 0)
      return [{
        seatNo: `${seatRow}:${seatCol}`, seatPieceName: `${seatRow}排${seatCol}座`, seatType: couple ? sign as 'L' : 'N',
        graphRow: y + hall.origin[0], graphCol: x + hall.origin[1], seatRow, seatCol, areaId: best ? 'A' : 'B',
        ticket_price, miao_price: round(ticket_price * 0.88), tehui_price: round(ticket_price * 0.76),
      }]
    })
  })
}

/** A quarter of the seats count as sold elsewhere (couples' seats in pairs), plus those in `sold` and in active orders. */
export function isSold(books: Books, { number }: Showing, { seatNo, seatType, seatRow, seatCol }: Seat): boolean {
  // Both halves of a couple's seat get the same place, as columns 1 and 2 both give 1, so they are
  // sold together. Ordinary seats pair up as 2 and 3, 4 and 5.
  const place = seatType === 'N' ? Math.floor(seatCol / 2) * 7 : Math.ceil(seatCol / 2) * 11
  // A hash and not a random number, so that a seat stays sold or free from one request to the
  // next.
  const dice = [...number].reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 9973, seatRow * 131 + place)
  const { sold, orders } = movieBooks(books)
  return dice % 4 === 0 || sold.has(`${number} ${seatNo}`) || orders.some(order =>
    order.showing === number && order.order_status <= 3 && order.seats.some(each => each.seatNo === seatNo))
}

/** All cinemas, placed around the caller's position, nearest first. */
export function cinemasAround({ books, params }: Pick<Call, 'books' | 'params'>) {
  const own = movieBooks(books)
  // A request with a latitude must bring the longitude too. The position is kept for later
  // requests that carry none.
  if (params.has('latitude')) own.around = { lng: Number(params.text('longitude')), lat: Number(params.text('latitude')) }
  return own.cinemas.map((cinema, at) => {
    const { street, ...place } = around(own.around, at)
    return { cinema, ...place, address: street + cinema.house }
  })
}

/** The film's format and language. */
export const copyOf = ({ film }: Pick<Showing, 'film'>) => ({ copyType: film.id % 4 ? '2D' : '3D', copyLanguage: film.id % 3 ? '国语' : '原版' })
export const endOf = ({ film, start }: Pick<Showing, 'film' | 'start'>) => start + film.duration * minute

/**
 * `marketPrice` is the lowest discount price and `ticketPrice` the lowest box office price. Both
 * range over the whole seat plan, sold seats included.
 */
export function showRow(showing: Showing) {
  const { hall, film, start, number } = showing
  const seats = seatsOf(showing)
  const least = (field: 'ticket_price' | 'tehui_price') => yuan(Math.min(...seats.map(seat => seat[field])))
  return {
    startTime: clockText(start), endTime: clockText(endOf(showing)), ...copyOf(showing), hallName: hall.name,
    marketPrice: least('tehui_price'), ticketPrice: least('ticket_price'), filmName: film.film_name, filmNo: film.id, featureAppNo: number,
  }
}
