/*
 * Answers the steps of choosing a showing, from films and cinemas down to a seat plan, and exports
 * them next to the order requests. Guests get as far as the schedule; the seat plan takes a
 * member. Nothing about the choice is kept between requests: the client sends ids back, and
 * cinema, film and showing are looked up again. The `featureAppNo` of a schedule row returns as
 * `feature_app_no`.
 */
import { yuan } from '../../money'
import { refuse, type Call, type Service } from '../../server/call'
import { seconds } from '../../times'
import { movieBooks } from './books'
import { orders } from './orders'
import { cinemasAround, daysOf, filmsIn, findShowing, isSold, seatsOf, showRow } from './showings'

export { movieBooks } from './books'

const programme: Service = {
  guest: {
    postMo_homeFilms: ({ books, params }) => ({
      films: params.pageOf(movieBooks(books).films, 20)
        .map(({ id, film_name, cover, publishDate }) => ({ id, film_name, cover, publishDate })),
    }),

    postMo_mvStation: call => call.params.pageOf(cinemasAround(call), 10, 'page_size').map(({ cinema, away, address }) => ({
      cinema_id: cinema.id, cinema_name: cinema.name, distance: `${Number((away / 1000).toFixed(2))}km`, address,
    })),

    postMo_mvFilms(call) {
      const { cinema, address, latitude, longitude } = cinemaOf(call)
      return {
        cinema: { cinema_name: cinema.name, address, latitude, longitude },
        films: filmsIn(call.books, cinema).map(({ id, ...film }) => ({ film_id: id, ...film })),
      }
    },

    postMo_mvScheduling(call) {
      const { cinema } = cinemaOf(call)
      const film_no = call.params.id('film_no')
      const film = filmsIn(call.books, cinema).find(({ id }) => id === film_no) ?? refuse('该影片已下线')
      const days = daysOf(cinema, film)
      // Both fields use the same seconds value per day, so an entry of `dates` is also the key of
      // its showings in `planes`.
      return {
        dates: days.map(({ date }) => seconds(date)),
        planes: Object.fromEntries(days.map(({ date, showings }) => [seconds(date), showings.map(showRow)])),
      }
    },
  },

  member: {
    postMo_mvSeat({ books, params }) {
      const showing = findShowing(books, params.text('feature_app_no')) ?? refuse('该场次已停止售票')
      if (params.id('cinema_id') !== showing.cinema.id || params.id('film_no') !== showing.film.id) refuse('该场次已停止售票')
      return {
        seats: seatsOf(showing).map(seat => ({
          ...seat, ticket_price: yuan(seat.ticket_price), miao_price: yuan(seat.miao_price), tehui_price: yuan(seat.tehui_price),
          service_add_fee: 0, seatState: isSold(books, showing, seat) ? -1 : 0,
        })),
      }
    },
  },
}

/**
 * Searches the result of cinemasAround because callers need the address and coordinates too. A
 * latitude in the request therefore moves the remembered position here as well.
 */
function cinemaOf(call: Pick<Call, 'books' | 'params'>) {
  const id = call.params.id('cinema_id')
  return cinemasAround(call).find(({ cinema }) => cinema.id === id) ?? refuse('影院不存在')
}

export default [programme, orders]
