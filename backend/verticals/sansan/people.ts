import type { Books } from '../../books'
import { testUser } from '../../seed/users'
import { timeText } from '../../times'
import { fanBooks } from '../fans'

/** The other members shown in the test user's schemes. */
export const people = (books: Books) => fanBooks(books).fans.map(({ uid, avatar, nickname, mobile, created_at }) => ({
  no: String(100_000 + uid), avatar, nickname, mobile, created_at: timeText(created_at),
})).filter(({ no }) => no !== testUser.no)

/** A person's fields as the source of an award. */
export const asEarner = ({ avatar, nickname, mobile }: ReturnType<typeof people>[number]) =>
  ({ dis_avatar: avatar, dis_nickname: nickname, dis_mobile: mobile })
