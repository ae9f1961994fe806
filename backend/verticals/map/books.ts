import { ownBooks, type Books } from '../../books'
import type { Booked } from '../../kits/orderBook'
import { refuse, type Call } from '../../server/call'
import { day, hour, timeText } from '../../times'
import { seedBoard, seedNeighbours, seedPosts, seedProfiles, type MapPost, type Neighbour, type Profile, type Trace } from './seed'

/** An order for a red envelope. Its post appears on the map once it is paid. */
export interface EnvelopeOrder extends Booked { post: MapPost }

export interface Territory {
  /** The code of its district. */
  area: string
  /** In cents. */
  price: number
  lord?: number
  board: string
  for_sale: boolean
}
export interface TerritoryOrder extends Booked { territory: Territory }

/** A user's progress in earning more chances to open envelopes. */
interface Progress {
  left: number
  signed: boolean
  /** By task id: 0 reward unclaimed, 2 claimed. */
  tasks: Record<number, 0 | 2>
}

export const mapBooks = ownBooks(books => {
  const user = books.users[1]!
  const neighbours = seedNeighbours()
  const [first, ...others] = neighbours.map(({ uid }) => uid)
  return {
    /** In cents, per envelope and per sharer. */
    prices: { envelope: 50, share: 20 },
    neighbours,
    profiles: seedProfiles(user),
    posts: seedPosts(user),
    follows: [
      ...[first!, ...others.slice(3, 8)].map((to, at) => ({ uid: user.uid, to, at: Date.now() - (at + 2) * day })),
      ...others.slice(0, 11).map((uid, at) => ({ uid, to: user.uid, at: Date.now() - (at + 1) * 7 * hour })),
    ],
    visits: others.flatMap((uid, n) => [0, 1, 2, 3, 4, 5, 6].filter(back => (n * 7 + back * 5) % 11 < 3 + back % 4)
      .map(back => ({ uid, to: user.uid, at: Date.now() - back * day - n * 9 * 60_000 }))),
    envelopeOrders: [] as EnvelopeOrder[],
    territories: [{ area: '330106', price: 128_00, lord: others[7], board: seedBoard(), for_sale: true }] as Territory[],
    territoryOrders: [] as TerritoryOrder[],
    progress: {} as Record<number, Progress>,
  }
})

export type Follow = Trace & { to: number }

export function progressOf(books: Books, uid: number): Progress {
  return mapBooks(books).progress[uid] ??= { left: 5, signed: false, tasks: {} }
}

export const personOf = (books: Books, uid: number): Neighbour =>
  [...books.users, ...mapBooks(books).neighbours].find(each => each.uid === uid) ?? refuse('用户不存在')

export function profileOf(books: Books, uid: number): Profile {
  const { profiles } = mapBooks(books)
  const known = profiles.find(each => each.uid === uid)
  if (known) return known
  const fresh = { uid, signature: '', bg_image: '', age: '', province: '', city: '', tags: [], address: '' }
  profiles.push(fresh)
  return fresh
}

export const findPost = ({ books, params }: Call, field = 'id'): MapPost => {
  const id = params.id(field)
  return mapBooks(books).posts.find(each => each.id === id) ?? refuse('该信息已删除')
}

export const follows = (books: Books, uid: number, to: number) =>
  Number(mapBooks(books).follows.some(each => each.uid === uid && each.to === to))

/** A person as the lists of receivers, sharers and followers show them. */
export function contactRow(books: Books, { uid, at }: Trace) {
  const { avatar, nickname, mobile, wechat } = personOf(books, uid)
  return { uid, avatar, nickname, mobile, wechat, signature: profileOf(books, uid).signature, receive_at: timeText(at) }
}

export const newest = <Row extends Trace>(rows: readonly Row[]) => rows.toSorted((a, b) => b.at - a.at)

/** One page of rows, with the total count. */
export const pageWithTotal = <Row, Shown>({ params }: Call, rows: readonly Row[], show: (row: Row) => Shown) =>
  ({ list: params.pageOf(rows).map(show), pages: { total: rows.length } })
