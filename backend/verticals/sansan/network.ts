/*
 * Turns orders and staff months into awards of points, and pays these out over time as vouchers
 * that can be exchanged for balance. Payouts aren't stored: `incomesOf` works them out from an
 * award's age on each call, and the lists, totals and the voucher balance all build on it. Only
 * awards and exchanges are kept, in `networkBooks`. What a member holds is therefore the payouts
 * so far less the exchanges made.
 */
import { ownBooks, type Books } from '../../books'
import { accountBook, type Entry } from '../../kits/accountBook'
import { move, points, yuan } from '../../money'
import { testUser } from '../../seed/users'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import type { Params } from '../../server/params'
import { day, hour, timeText } from '../../times'
import { people } from './people'

/** Points earned by an order, or by a staff member's month. Amounts in hundredths. */
interface Award {
  /**
   * Kind times 1000 plus a running number from 1, so the third shop award is 2003. Unique while a
   * kind has fewer than 1000 awards.
   */
  id: number
  user: string
  /** Sent as `point_type`: 1 members, 2 shops, 3 the mall, 4 influencers, 5 staff. */
  kind: 1 | 2 | 3 | 4 | 5
  /**
   * The full points granted, which is not the same as what has been paid out so far.
   */
  amount: number
  merchant_name: string
  nickname: string
  order_no: string
  /** The order's amount, or the month's revenue. */
  money: number
  at: number
}

export const shopNames = [
  '渔舟小馆', '知味小笼', '半亩花店', '青禾烘焙', '老街牛肉面', '南巷咖啡', '晨光文具', '悦动健身房', '小鹿母婴', '清和足道', '拾光书屋', '云顶火锅',
  '鲜果时光', '匠心洗护', '木子理发', '山野民宿', '海风海鲜排档', '福满楼', '甜橙美甲', '阿婆粽子铺', '绿野蔬果', '极光眼镜', '旺旺宠物', '城南修车行',
]

/** The number of days on which points pay out vouchers. */
const term = 40

/**
 * Exchanges start empty and are the only part that member calls add to.
 */
export const networkBooks = ownBooks(books => ({ awards: seedAwards(books), exchanges: [] as Entry<'兑换余额'>[] }))

/**
 * Seeds awards for the test user, oldest first within each kind. `awardList` depends on that order
 * when it reverses them.
 */
function seedAwards(books: Books): Award[] {
  const buyers = people(books)
  const now = Math.floor(Date.now() / hour) * hour
  return ([[1, 26], [2, 17], [3, 14], [5, 4], [4, 13]] as const).flatMap(([kind, count]) => Array.from({ length: count }, (_, n) => {
    // Staff awards are 30 days apart, from 120 to 30 days ago. The other kinds are spread evenly
    // over 75 days, shifted by up to 8 hours so that they don't fall at regular times; the shift
    // is smaller than the gaps, so the order holds.
    const at = Math.round(kind === 5 ? now - (count - n) * 30 * day : now - (count - n) * 75 * day / count - n * 7 % 9 * hour)
    // Orders come to between 39 and 498 whole yuan. The first award of kind 1 has 3_900 + 53 * 100
    // = 9_200, of which 20 percent, 1_840, becomes points.
    const money = kind === 5 ? 18_600_00 + n * 4_210_50 : 39_00 + (n * 137 + kind * 53) % 460 * 100
    return {
      id: kind * 1000 + n + 1, user: testUser.no, kind, at, money, order_no: `LF${at}${kind}`,
      merchant_name: shopNames[(n * 5 + kind) % shopNames.length]!, nickname: buyers[(n * 3 + kind) % buyers.length]!.nickname,
      amount: Math.round(money * { 1: 0.2, 2: 0.05, 3: 0.1, 4: 0.08, 5: 0.01 }[kind]),
    }
  }))
}

interface Income {
  award: Award
  amount: number
  /** True for the extra dividend on every seventh day. */
  advance: boolean
  /**
   * When the payout fell due, counted in whole days from the award's own time.
   */
  at: number
}

/** An award's payouts so far, newest first: all at once for influencers' points, daily for the others. */
function incomesOf(award: Award): Income[] {
  // Whole days only, and no more than the term, so payouts stop after day 40.
  const days = Math.min(term, Math.floor((Date.now() - award.at) / day))
  // Influencers' points pay nothing for ten days and then the full amount in one payout.
  if (award.kind === 4) return days < 10 ? [] : [{ award, amount: award.amount, advance: false, at: award.at + 10 * day }]
  // A day pays a fiftieth of the award, so 1_840 points give 37, and the whole term pays out about
  // 80 percent. The minimum of 1 keeps tiny awards from paying zero. Day numbers count down from
  // `days`: after 9 days the list runs from day 9 to day 1, with day 7 marked as the extra
  // dividend.
  return Array.from({ length: days }, (_, n) => ({
    award, amount: Math.max(1, Math.round(award.amount / 50)), advance: (days - n) % 7 === 0, at: award.at + (days - n) * day,
  }))
}

const sum = (rows: readonly { amount: number }[]) => rows.reduce((total, { amount }) => total + amount, 0)
const awardsOf = ({ books, user }: MemberCall) => networkBooks(books).awards.filter(each => each.user === user.no)
/**
 * Searches only the caller's awards, so another member's id is refused like an unknown one.
 */
const ownAward = (call: MemberCall, field: string) => {
  const id = call.params.id(field)
  return awardsOf(call).find(each => each.id === id) ?? refuse('记录不存在')
}

/**
 * Without the second argument all kinds count; true keeps only influencers' payouts, and false
 * only the others.
 */
const incomes = (call: MemberCall, ofTrendSetters?: boolean) =>
  awardsOf(call).filter(({ kind }) => ofTrendSetters === undefined || (kind === 4) === ofTrendSetters).flatMap(incomesOf)
/**
 * Exchanges are booked as positive amounts although they use vouchers up, so `gained` is the total
 * exchanged, and `held` subtracts it.
 */
const exchanges = accountBook('抵用券', books => networkBooks(books).exchanges)
const held = (call: MemberCall) => sum(incomes(call)) - exchanges.gained(call)

const dateOf = (at: number) => timeText(at).slice(0, 10)
const dated = { pattern: /^\d{4}-\d\d-\d\d$/, or: '' }
/** Returns a predicate for the request's date range. */
export function within(params: Params) {
  const [start, end] = [params.text('start_time', dated), params.text('end_time', dated)]
  // Dates are compared as text, which works because year, month and day have fixed widths. Both
  // end dates belong to the range.
  return (at: number) => dateOf(at) >= start && (!end || dateOf(at) <= end)
}
/**
 * Reads the month once and returns a predicate for rows that have a time.
 */
const ofMonth = ({ params }: MemberCall) => {
  const month = params.text('month', { pattern: /^\d{4}-(0[1-9]|1[0-2])$/ })
  return ({ at }: { at: number }) => timeText(at).startsWith(month)
}

function awardRow(award: Award) {
  const { id, kind, amount, merchant_name, order_no, money, at } = award
  const paid = incomesOf(award)
  // From here on no further payouts are added, and the status changes to 2.
  const isOver = Date.now() > at + term * day
  // Staff awards come from a month's revenue, so they show the month instead of a shop and an
  // order.
  const source = kind === 5
    ? { month: dateOf(at).slice(0, 7), cur_month_yj: yuan(money), created_at: timeText(at) }
    : { merchant_name, order_no, pay_price: yuan(money), pay_time: timeText(at) }
  // Influencers' awards have a single payout, so their status only tells whether it has happened.
  // The others report ordinary and seventh-day payouts as separate totals.
  return {
    id, amount: points(amount), ...source,
    ...kind === 4
      ? { fashionista_status: paid.length ? 2 : 1, convert_voucher: points(sum(paid)) }
      : {
          status: isOver ? 2 : 1, bonus_total: points(sum(paid.filter(({ advance }) => !advance))),
          advance_total: points(sum(paid.filter(({ advance }) => advance))),
        },
  }
}

const awardList = (kind: Award['kind']) => (call: MemberCall) => {
  const isWithin = within(call.params)
  const rows = awardsOf(call).filter(each => each.kind === kind && isWithin(each.at)).toReversed()
  // Paged before mapping, so payouts are worked out only for the awards on the page.
  return { list: call.params.pageOf(rows, 10, 'page_size').map(awardRow) }
}

/**
 * Groups a month's payouts by day, newest day first. A page counts days, not single payouts.
 */
const incomeList = (ofTrendSetters: boolean) => (call: MemberCall) => {
  const rows = incomes(call, ofTrendSetters).filter(ofMonth(call))
  const dates = [...new Set(rows.map(({ at }) => dateOf(at)))].sort().reverse()
  return {
    list: call.params.pageOf(dates, 10, 'page_size').map(date => {
      const own = rows.filter(({ at }) => dateOf(at) === date)
      return { date, total_num: own.length, total_amount: points(sum(own)) }
    }),
  }
}

/** The shop network scheme: members' points, and the vouchers that they pay out. */
export const network: Service = {
  member: {
    getSanLf_statistics(call) {
      // Adds up the points granted, whether or not they have been paid out yet.
      const total = (kind: Award['kind']) => points(sum(awardsOf(call).filter(each => each.kind === kind)))
      return { user_point: total(1), merchant_point: total(2), shop_point: total(3), fashionista_point: total(4), business_point: total(5) }
    },
    getSanLf_pointUserList: awardList(1),
    getSanLf_pointMerchantList: awardList(2),
    getSanLf_pointShopList: awardList(3),
    getSanLf_pointFashionistaList: awardList(4),
    getSanLf_pointBusinessList: awardList(5),
    getSanLf_pointDetail: call => awardRow(ownAward(call, 'point_id')),
    getSanLf_pointBonusLog: call => ({
      list: call.params.pageOf(incomesOf(ownAward(call, 'relation_id')), 10, 'page_size')
        .map(({ at, amount }) => ({ created_at: timeText(at), amount: points(amount) })),
    }),

    // The influencers' figure is part of `total_voucher`, not an addition to it.
    getSanLf_voucherStatistics: call => ({
      voucher: points(held(call)), total_voucher: points(sum(incomes(call))), fashionista_voucher: points(sum(incomes(call, true))),
      convert_voucher: points(exchanges.gained(call)),
    }),
    getSanLf_voucherBonusList: incomeList(false),
    getSanLf_voucherFashionistaList: incomeList(true),
    // Exchanges aren't grouped by day like the payouts: a row is one exchange, hence the count of
    // 1.
    getSanLf_voucherConvertList: call => ({
      list: call.params.pageOf(exchanges.records(call).filter(ofMonth(call)), 10, 'page_size')
        .map(({ at, amount }) => ({ date: timeText(at), total_num: 1, total_amount: points(amount) })),
    }),
    getSanLf_voucherConvertLogList(call) {
      const { params } = call
      const date = params.text('date', { pattern: dated.pattern })
      const order = params.text('order_no', { or: '' })
      // Type 2 looks through influencers' payouts and type 1 through the rest. Part of an order
      // number is enough to match.
      const rows = incomes(call, params.choice('search_type', [1, 2]) === 2)
        .filter(({ at, award }) => dateOf(at) === date && award.order_no.includes(order))
      return {
        list: params.pageOf(rows, 10, 'page_size').map(({ award, amount, advance }) => ({
          amount: points(amount), bonus_type: advance ? 1 : 0, point_type: award.kind, merchant_name: award.merchant_name,
          order_no: award.order_no, nickname: award.nickname, pay_price: yuan(award.money), get_point: points(award.amount),
        })),
      }
    },
    postSanLf_voucherConvert(call) {
      const amount = call.params.amount('amount', { min: 1 })
      // Checked before anything is booked. `held` includes payouts of all kinds, so vouchers from
      // influencers' points can be exchanged as well.
      if (amount > held(call)) refuse('抵用券不足')
      // Booking the exchange lowers what `held` returns next time; the same amount then goes into
      // the balance, one for one.
      exchanges.move(call, '兑换余额', amount)
      move(call.books, call.user, 'credit2', amount, { type: 2, name: '抵用券兑换' })
      return new Done('兑换成功')
    },
  },
}
