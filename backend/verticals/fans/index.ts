/*
 * Shows members the people they invited, directly or through others, with the earnings and orders
 * of those fans. `network` collects a user's fans from `fanBooks`, and the handlers filter, sort,
 * count or add up that list. `period` supplies the time filter for both joining dates and
 * earnings, with days and months cut in the UTC+8 zone. Handlers for a single fan go through
 * `fanOf`, which searches the caller's own network.
 */
import { ownBooks, type Books } from '../../books'
import { yuan } from '../../money'
import { matches } from '../../searching'
import { ruleTexts } from '../../seed/texts'
import { refuse, type GuestCall, type Service } from '../../server/call'
import type { Params } from '../../server/params'
import { day, hour, seconds } from '../../times'
import { levels, seedFans, type Fan } from './seed'

export const fanBooks = ownBooks(books => ({ fans: seedFans(books.users) }))

/**
 * Adding the offset before rounding down to a day, and taking it off afterwards, gives local
 * midnight as a real timestamp. At 17:00 UTC it is 01:00 of the next day there, so today began at
 * 16:00 UTC.
 */
const zone = 8 * hour
/** The start of a day or month in the operator's time zone. */
const dayStart = (back = 0) => Math.floor((Date.now() + zone) / day - back) * day - zone
/**
 * The shifted date is read through its UTC fields, which then hold the local year and month.
 * `Date.UTC` accepts a negative month, so one month back from January is December of the year
 * before.
 */
function monthStart(back = 0) {
  const now = new Date(Date.now() + zone)
  return Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - back) - zone
}

/** A time filter: 0 all time, 1 today, 2 yesterday, 3 last 7 days, 4 last 30 days, 5 this month, 6 last month. */
function period(type: number): (at: number) => boolean {
  // The position in this list is the filter's number, so the entries must keep their order. The 7
  // and 30 days include today, hence 6 and 29 days back.
  const [from, to] = [
    [0], [dayStart()], [dayStart(1), dayStart()], [dayStart(6)], [dayStart(29)], [monthStart()], [monthStart(1), monthStart()],
  ][type]! as [number, number?]
  // The start is included and the end is not, so a moment at midnight belongs to one day only.
  return at => at >= from && at < (to ?? Infinity)
}

/** All of a user's direct and indirect invitees. */
export function network(books: Books, uid: number): Fan[] {
  // Each fan is followed by their own invitees, and a fan without any ends that branch. The
  // invitations must not form a loop, or the recursion wouldn't end.
  const direct = fanBooks(books).fans.filter(({ inviter }) => inviter === uid)
  return direct.flatMap(fan => [fan, ...network(books, fan.uid)])
}

/**
 * `getFa_fansList` picks from this list by `type` minus 1, so the order is part of the request
 * format.
 */
const kinds = ['exclusive', 'ordinary', 'potential'] as const
const names = { all: '全部粉丝', exclusive: '直属粉丝', ordinary: '推荐粉丝', potential: '潜在粉丝' }
/**
 * Missing earnings are checked first, so even a direct invitee is "potential" until something is
 * earned. Each fan has exactly one kind, and the three counts add up to `all_num`.
 */
const kindOf = ({ earned, inviter }: Fan, uid: number) => (!earned.length ? 'potential' : inviter === uid ? 'exclusive' : 'ordinary')

const counts = (fans: readonly Fan[], uid: number) =>
  Object.fromEntries(kinds.map(kind => [`${kind}_num`, fans.filter(fan => kindOf(fan, uid) === kind).length]))

const figures = (fans: readonly Fan[], uid: number) => ({
  ...Object.fromEntries(Object.entries(names).map(([kind, name]) => [`${kind}_name`, name])), ...counts(fans, uid), all_num: fans.length,
})

/**
 * Keeps the first three and the last four digits: 12345678901 becomes 123****8901.
 */
const hidden = (mobile: string) => `${mobile.slice(0, 3)}****${mobile.slice(-4)}`

/** An inviter's contact details, as shown to their invitees. */
function inviterOf(books: Books, uid: number | undefined) {
  // An inviter can be a platform user or a fan, and users are searched first. Without a match the
  // result is an empty object.
  const found = books.users.find(user => user.uid === uid) ?? fanBooks(books).fans.find(fan => fan.uid === uid)
  if (!found) return {}
  const { avatar, nickname, mobile, code, wechat } = found
  return { avatar, nickname, mobile: hidden(mobile), code, wechat }
}

function about(fan: Fan) {
  const { uid, avatar, nickname, wechat, level, code } = fan
  const { icon, name } = levels[level]!
  return { uid, avatar, nickname, mobile: hidden(fan.mobile), wechat, level_icon: icon, level_name: name, invite_code: code }
}

/**
 * Adds up whole cents and converts the total once, so no rounding builds up. The period applies to
 * when the money was earned, not to when the fan joined.
 */
const sum = (fans: readonly Fan[], type: number) =>
  yuan(fans.flatMap(({ earned }) => earned).filter(({ at }) => period(type)(at)).reduce((all, { cents }) => all + cents, 0))
const orderCount = (fans: readonly Fan[], type: number) => fans.flatMap(({ earned }) => earned).filter(({ at }) => period(type)(at)).length

function rowOf(books: Books, fan: Fan) {
  // Counts direct invitees only, unlike `getFa_fansInfo`, which counts the fan's whole network.
  const own = fanBooks(books).fans.filter(({ inviter }) => inviter === fan.uid)
  const since = (type: number) => own.filter(({ created_at }) => period(type)(created_at)).length
  return {
    ...about(fan), created_at: seconds(fan.created_at), fans: { all: own.length, today: since(1), yesterday: since(2) },
    profit: { count: sum([fan], 0), today: sum([fan], 1), yesterday: sum([fan], 2) },
  }
}

/** Parses a date such as "2025.03.01". */
const dayOf = (params: Params, name: string) => {
  const text = params.text(name, { or: '', pattern: /^\d{4}\.\d\d\.\d\d$/ })
  // A missing date stays an empty string, which callers replace with their own limit through `||`.
  // A given one means midnight at UTC+8.
  return text && Date.parse(`${text.replaceAll('.', '-')}T00:00:00+08:00`)
}

function fanOf({ books, params, user }: GuestCall): Fan {
  const uid = params.integer('uid', { or: 0 })
  // Searching the caller's network means that a fan of somebody else is refused like an unknown
  // one. `user!` needs a signed-in caller, so this belongs in member handlers.
  return network(books, user!.uid).find(fan => fan.uid === uid) ?? refuse('粉丝不存在')
}

export default {
  guest: {
    postFa_index({ books, user }) {
      // Users refer to their inviter by `no`, while fans use a `uid`, so the user is looked up
      // first. A guest gets the same reply with all counts at 0.
      const inviter = books.users.find(({ no }) => no === user?.inviter)
      return {
        parent: inviterOf(books, inviter?.uid), ...figures(user ? network(books, user.uid) : [], user?.uid ?? 0),
        invite_status: 1, invite_content: '邀请好友注册，好友下单您得佣金', noun_explain: ruleTexts.fans,
      }
    },
  },
  member: {
    postFa_fansStatistic({ books, params, user }) {
      const within = period(params.integer('time_type', { min: 1, max: 6 }))
      return counts(network(books, user.uid).filter(({ created_at }) => within(created_at)), user.uid)
    },

    getFa_fansList({ books, params, user }) {
      const within = period(params.integer('time_type', { min: 0, max: 6 }))
      // Without dates the range is open at both ends. The end date is included: the filter adds
      // one day, so 2025.03.01 runs up to the midnight that starts 2025.03.02.
      const [from, to] = [dayOf(params, 'start_time') || 0, dayOf(params, 'end_time') || Infinity]
      // Type 0 reads position -1, which is undefined and turns the kind filter off.
      const kind = kinds[params.integer('type', { min: 0, max: 3 }) - 1]
      const level = params.integer('user_level', { or: 0 })
      // 1 sorts the earliest fans first, 2 the latest.
      const order = params.choice('created_time_sort', [1, 2]) === 1 ? 1 : -1
      const found = network(books, user.uid).filter(fan => within(fan.created_at) && fan.created_at >= from && fan.created_at < to + day
        && (!kind || kindOf(fan, user.uid) === kind) && (!level || fan.level === level))
      const sorted = found.toSorted((a, b) => order * (a.created_at - b.created_at))
      return { list: params.pageOf(sorted, 10, 'page_size').map(fan => rowOf(books, fan)) }
    },

    getFa_fansSearch({ books, params, user }) {
      const word = params.text('keyword')
      // Nickname and number are joined into one text, so the keyword can match either of them.
      const found = network(books, user.uid).filter(({ nickname, mobile }) => matches(`${nickname} ${mobile}`, word))
      return { list: params.pageOf(found, 10, 'page_size').map(fan => rowOf(books, fan)) }
    },

    getFa_screenWhere: () => levels.map(({ id, name }) => ({ id, name })),

    getFa_fansInfo(call) {
      const { books } = call
      const fan = fanOf(call)
      // Both parts are seen from the fan's side: the parent is the fan's own inviter, who may be
      // another fan, and "exclusive" counts people whom this fan invited.
      return {
        parent: inviterOf(books, fan.inviter),
        info: { ...about(fan), register_time: seconds(fan.created_at), last_time: seconds(fan.last_time) },
        fans: figures(network(books, fan.uid), fan.uid),
      }
    },

    getFa_profit(call) {
      const type = call.params.integer('time_type', { min: 1, max: 6 })
      const fan = fanOf(call)
      const theirs = network(call.books, fan.uid)
      // The `self_` figures cover the fan's own entries. The `fans_` figures cover the network
      // below, which doesn't include the fan, so nothing is counted twice.
      return {
        self_push_money: sum([fan], type), self_push_order: orderCount([fan], type),
        fans_money: sum(theirs, type), fans_order: orderCount(theirs, type),
      }
    },
  },
} satisfies Service
