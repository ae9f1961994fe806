import type { Books } from '../../books'
import { around } from '../../kits/around'
import { yuan } from '../../money'
import type { Call } from '../../server/call'
import { day, hour, minute } from '../../times'
import { movieBooks } from './books'
import type { Cinema, Film, Hall } from './seed'

/** A film on one screen at one time; its number says which. */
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
  graphRow: number
  graphCol: number
  seatRow: number
  seatCol: number
  areaId: string
  /** At the counter, issued fast, and issued when it is cheap: in cents. */
  ticket_price: number
  miao_price: number
  tehui_price: number
}

const clocks = ['10:10', '12:35', '15:20', '17:50', '19:30', '21:45', '23:10']
const zone = 8 * hour
const midnight = (time: number) => Math.floor((time + zone) / day) * day - zone
export const dayText = (time: number) => new Date(time + zone).toISOString().slice(0, 10)
export const clockText = (time: number) => new Date(time + zone).toISOString().slice(11, 16)

const startOf = (date: number, clock: string) => date + Number(clock.slice(0, 2)) * hour + Number(clock.slice(3)) * minute

/** The first time after this one at which cinemas begin a film. */
export const nextStart = (time: number) =>
  [0, day].flatMap(ahead => clocks.map(clock => startOf(midnight(time) + ahead, clock))).find(start => start > time)!

const opening = ({ publishDate }: Film) => midnight(publishDate * 1000)

/** What runs now, and what opens late but is on sale already. A few cinemas are closed. */
export const filmsIn = (books: Books, cinema: Cinema): Film[] => (cinema.id % 7 === 3 ? [] : movieBooks(books).films
  .filter(film => opening(film) < Date.now() + 3 * day || opening(film) > Date.now() + 25 * day)
  .filter(film => film.score || (film.id + cinema.id) % 2)
  .toSorted((a, b) => b.score - a.score))

/** Three days from today, or from its first one on. */
export function daysOf(cinema: Cinema, film: Film): { date: number; showings: Showing[] }[] {
  const first = Math.max(midnight(Date.now()), opening(film))
  return [0, 1, 2].map(ahead => ({ date: first + ahead * day, showings: showingsOn(cinema, film, first + ahead * day) }))
    .filter(({ showings }) => showings.length)
}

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
  const [cinema, film] = number.split('-').map(Number)
  const found = [cinemas.find(({ id }) => id === cinema), films.find(({ id }) => id === film)] as const
  return found[0] && found[1] && daysOf(found[0], found[1]).flatMap(({ showings }) => showings).find(each => each.number === number)
}

const round = (cents: number) => Math.round(cents / 10) * 10

export function seatsOf({ hall, film }: Pick<Showing, 'hall' | 'film'>): Seat[] {
  const rows = hall.rows.map(line => [...line])
  let seatRow = 0
  return rows.flatMap((row, y) => {
    if (row.some(sign => sign !== '.')) seatRow++
    let seatCol = 0
    return row.flatMap((sign, x): Seat[] => {
      if (sign === '.') return []
      seatCol++
      const couple = sign !== 's'
      const best = !couple && Math.abs(y - rows.length * 0.6) < rows.length / 5
      const ticket_price = 4290 + film.id % 4 * 300 + hall.extra + (best ? 500 : 0)
      return [{
        seatNo: `${seatRow}:${seatCol}`, seatPieceName: `${seatRow}排${seatCol}座`, seatType: couple ? sign as 'L' : 'N',
        graphRow: y + hall.origin[0], graphCol: x + hall.origin[1], seatRow, seatCol, areaId: best ? 'A' : 'B',
        ticket_price, miao_price: round(ticket_price * 0.88), tehui_price: round(ticket_price * 0.76),
      }]
    })
  })
}

/** Taken by whoever buys elsewhere: a quarter of them, couples' seats by twos, and what the books say besides. */
export function isSold(books: Books, { number }: Showing, { seatNo, seatType, seatRow, seatCol }: Seat): boolean {
  const place = seatType === 'N' ? Math.floor(seatCol / 2) * 7 : Math.ceil(seatCol / 2) * 11
  const dice = [...number].reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 9973, seatRow * 131 + place)
  const { sold, orders } = movieBooks(books)
  return dice % 4 === 0 || sold.has(`${number} ${seatNo}`) || orders.some(order =>
    order.showing === number && order.order_status <= 3 && order.seats.some(each => each.seatNo === seatNo))
}

/** Every cinema, the nearest first: they lie around whoever asks. */
export function cinemasAround({ books, params }: Pick<Call, 'books' | 'params'>) {
  const own = movieBooks(books)
  if (params.has('latitude')) own.around = { lng: Number(params.text('longitude')), lat: Number(params.text('latitude')) }
  return own.cinemas.map((cinema, at) => {
    const { street, ...place } = around(own.around, at)
    return { cinema, ...place, address: street + cinema.house }
  })
}

/** How it is shown. */
export const copyOf = ({ film }: Pick<Showing, 'film'>) => ({ copyType: film.id % 4 ? '2D' : '3D', copyLanguage: film.id % 3 ? '国语' : '原版' })
export const endOf = ({ film, start }: Pick<Showing, 'film' | 'start'>) => start + film.duration * minute

export function showRow(showing: Showing) {
  const { hall, film, start, number } = showing
  const seats = seatsOf(showing)
  const least = (field: 'ticket_price' | 'tehui_price') => yuan(Math.min(...seats.map(seat => seat[field])))
  return {
    startTime: clockText(start), endTime: clockText(endOf(showing)), ...copyOf(showing), hallName: hall.name,
    marketPrice: least('tehui_price'), ticketPrice: least('ticket_price'), filmName: film.film_name, filmNo: film.id, featureAppNo: number,
  }
}
