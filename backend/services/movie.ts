import type { Service } from '../server/call'

export const movie: Service = {
  guest: {
    postMo_homeFilms: ({ books, params }) => ({ films: params.pageOf(books.films, 20) }),
  },
}
