import { ownBooks } from '../../books'
import type { Service } from '../../server/call'
import { seedFilms } from './seed'

export const movieBooks = ownBooks(() => ({ films: seedFilms() }))

export default {
  guest: {
    postMo_homeFilms: ({ books, params }) => ({ films: params.pageOf(movieBooks(books).films, 20) }),
  },
} satisfies Service
