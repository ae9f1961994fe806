/*
 * Keeps the green pass wallet: what a member holds, what is still to be released, and how passes
 * turn into points, go on sale or move to another member. The spendable balance lives in
 * `greenPasses`, while `passBooks` holds the exchange settings, the sale listings and three side
 * accounts that the handlers here only read. Handlers that change something validate first, then
 * debit, and only then credit or record. Amounts stay integers in hundredths until `points` or
 * `yuan` formats them for the reply.
 */
import { ownBooks } from '../../books'
import { greenPasses, passPrice, seededChanges, type PassChange } from '../../greenPasses'
import { accountBook, memberByMobile, seedAccount, type Entry } from '../../kits/accountBook'
import { move, points, yuan } from '../../money'
import { testUser } from '../../seed/users'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { day, hour, timeText } from '../../times'

/** Passes offered for sale. Amounts in hundredths. */
interface Listing {
  order_no: string
  user: string
  buyer?: string
  green_pass: number
  unit_price: number
  created_at: number
  pay_time?: number
}

/** The exchange rate: `convert_green_pass` passes equal `convert_point` points. */
const config = { convert_green_pass: 1, convert_point: 10, convert_min_point: 5, convert_point_status: 1 }

/**
 * Codes sent as `change_type` in the pass log. The `Record` type makes a new `PassChange` without
 * a code a type error.
 */
const codes: Record<PassChange, number> = {
  套餐释放: 1, 购买消耗: 2, 退款退回: 3, 闪兑转出: 4, 闪兑转入: 5, 互转转出: 6, 互转转入: 7, 挂卖: 10,
}

/** Changes to the unreleased passes, as `[hundredths, days ago]`: packages add, releases subtract. */
const seededWaiting = seededChanges.flatMap(([change, amount, days], n): [number, number][] => [
  ...n % 7 ? [] : [[60_00, days + 1] satisfies [number, number]],
  ...change === '套餐释放' ? [[-amount, days] satisfies [number, number]] : [],
])

/**
 * `config` is copied so that changing one set of books leaves the module constant alone. `value`
 * and `waiting` come from the same `seededWaiting` rows, so they stay in step: 60_00 waiting
 * passes appear in `value` as 60_00 * `passPrice` cents. `green_pass` on a value entry is the
 * number of passes released, and 0 for a package.
 */
export const passBooks = ownBooks(() => ({
  config: { ...config },
  listings: seedListings(),
  /** Value not yet converted to passes, and passes not yet released. */
  value: seedAccount<'购买套餐' | '套餐释放', { green_pass: number }>(testUser.no, seededWaiting.map(([passes, days]) =>
    [passes > 0 ? '购买套餐' : '套餐释放', passes * passPrice, days, { green_pass: Math.max(0, -passes) }])),
  waiting: seedAccount<'购买套餐' | '到期释放'>(testUser.no, seededWaiting.map(([passes, days]) =>
    [passes > 0 ? '购买套餐' : '到期释放', passes, days])),
  quota: seedAccount<'商城下单' | '佣金提现'>(testUser.no, Array.from({ length: 34 }, (_, n) =>
    (n % 7 === 6 ? ['佣金提现', -50_00, 70 - n * 2] : ['商城下单', 12_80 + n * 310 % 4700, 70 - n * 2]))),
}))

function seedListings(): Listing[] {
  const now = Math.floor(Date.now() / hour) * hour
  return Array.from({ length: 27 }, (_, n) => {
    // Oldest first, 1.7 days apart, which the lists below rely on when they reverse the array to
    // show the newest first.
    const created_at = now - (27 - n) * 1.7 * day
    const own = n % 2 === 0
    // Odd listings are purchases by the test user. Of the test user's own, those up to n = 16 are
    // sold and 18 to 26 are still open.
    const sold = !own || n < 18
    return {
      order_no: `GP${created_at}`, user: own ? testUser.no : '100003', green_pass: (2 + n * 3 % 9) * 100, unit_price: 9_50 + n * 7 % 90,
      created_at,
      ...sold && { buyer: own ? '100004' : testUser.no, pay_time: created_at + 5 * hour },
    }
  })
}

const value = accountBook('待释放金额', books => passBooks(books).value)
const waiting = accountBook('待释放个数', books => passBooks(books).waiting)
const quota = accountBook('提现额度', books => passBooks(books).quota)

const logRow = ({ type, amount, after, at }: Entry<string>) =>
  ({ change_type_name: type, created_at: timeText(at), amount: points(amount), after: points(after) })

/** Type 1 converts points to passes, 2 passes to points. */
function converted({ books, params }: MemberCall) {
  const { convert_green_pass, convert_point, convert_min_point, convert_point_status } = passBooks(books).config
  const type = params.choice('type', [1, 2])
  const count = params.amount('count', { min: 1 })
  if (type === 1 && !convert_point_status) refuse('暂未开放')
  // With 10 points to 1 pass the rate is 10, in points per pass.
  const rate = convert_point / convert_green_pass
  // Rounds down to a whole hundredth, so a remainder is lost: 12.34 points are 1234, which gives
  // 123, or 1.23 passes. The other way, 2.50 passes give 25.00 points.
  const got = Math.floor(type === 1 ? count / rate : count * rate)
  // The minimum applies to the amount given up, whichever kind it is: 5 means 500 hundredths of
  // points or of passes. It is returned rather than enforced, so the preview still answers for
  // smaller amounts.
  return { type, count, got, enough: count >= convert_min_point * 100 }
}

/** Green passes: balance, release, exchange, sale and transfer. */
export const passes: Service = {
  member: {
    getSanGro_statisticsAsset: call => ({
      green_pass: points(greenPasses.held(call)), gain_total: points(greenPasses.gained(call)),
      consume_total: points(greenPasses.spent(call)),
      release_wait: yuan(value.held(call)), release_wait_num: points(waiting.held(call)), release_total: points(waiting.spent(call)),
      unit_price: yuan(passPrice * 100),
    }),
    getSanGro_logList: call => ({
      list: call.params.pageOf(greenPasses.records(call), 20, 'page_size')
        .map(entry => ({ ...logRow(entry), change_type: codes[entry.type] })),
    }),
    // The cast holds because `value` is seeded with a `green_pass` on each entry; an entry added
    // without one would break this column.
    getSanGro_ReleaseLogList: call => ({
      list: call.params.pageOf(value.records(call) as (Entry & { green_pass: number })[], 20, 'page_size')
        .map(entry => ({ ...logRow(entry), change_type: 1, green_pass: points(entry.green_pass) })),
    }),
    getSanGro_ReleaseNumLogList: call => ({
      list: call.params.pageOf(waiting.records(call), 20, 'page_size').map(entry => ({ ...logRow(entry), change_type: 1 })),
    }),

    getSanGro_getConfig: ({ books }) => passBooks(books).config,
    postSanGro_convertCalculate: call => ({ amount: points(converted(call).got) }),
    // The debit comes first in both directions, so if it throws, nothing has been credited.
    // Converting 5.00 points takes 500 from `credit1` and adds 50, half a pass.
    postSanGro_convertHandle(call) {
      const { type, count, got, enough } = converted(call)
      if (!enough) refuse('不得低于最少兑换量')
      const why = { type: 4, name: '通行证闪兑' }
      if (type === 1) move(call.books, call.user, 'credit1', -count, why)
      greenPasses.move(call, type === 1 ? '闪兑转入' : '闪兑转出', type === 1 ? got : -count)
      if (type === 2) move(call.books, call.user, 'credit1', got, why)
      return new Done('闪兑成功')
    },

    postSanGro_createOrder(call) {
      const green_pass = call.params.amount('green_pass', { min: 1 })
      const unit_price = call.params.amount('unit_price', { min: 1 })
      // `passPrice` is in yuan per pass and `unit_price` in cents, so the limit is ten times the
      // regular price.
      if (unit_price > passPrice * 10_00) refuse('挂卖单价过高')
      // The passes leave the balance when they are listed, not when they are sold. The listing is
      // added afterwards, so a failed debit leaves none behind.
      greenPasses.move(call, '挂卖', -green_pass)
      const created_at = Date.now()
      passBooks(call.books).listings.push({ order_no: `GP${created_at}`, user: call.user.no, green_pass, unit_price, created_at })
      return new Done('挂卖成功')
    },
    postSanGro_rollOut(call) {
      const count = call.params.amount('count', { min: 1 })
      const receiver = memberByMobile(call.books, call.params.text('mobile'))
      // Compares objects, not numbers, so `memberByMobile` must return the same object that the
      // call carries.
      if (receiver === call.user) refuse('不能转给自己')
      greenPasses.move(call, '互转转出', -count, { remark: receiver.mobile })
      // The copied call differs only in its user, so both entries land in the same books. Each
      // side's remark is the other's mobile number.
      greenPasses.move({ ...call, user: receiver }, '互转转入', count, { remark: call.user.mobile })
      return new Done('转出成功')
    },

    getSanGro_flotationSaleList({ books, params, user }) {
      const own = passBooks(books).listings.filter(each => each.user === user.no).toReversed()
      return {
        list: params.pageOf(own, 10, 'page_size').map(({ order_no, green_pass, unit_price, created_at, buyer }) => ({
          order_no, green_pass: points(green_pass), unit_price: yuan(unit_price), created_at: timeText(created_at),
          order_status: buyer ? 2 : 1,
        })),
      }
    },
    // Sorted by when the listing was created, not by when it was paid.
    getSanGro_flotationBuyList({ books, params, user }) {
      const bought = passBooks(books).listings.filter(each => each.buyer === user.no).toReversed()
      return {
        list: params.pageOf(bought, 10, 'page_size').map(({ order_no, green_pass, unit_price, pay_time }) => ({
          order_no, green_pass: points(green_pass), unit_price: yuan(unit_price),
          pay_price: yuan(Math.round(green_pass * unit_price / 100)), pay_time: timeText(pay_time),
        })),
      }
    },

    getSanGro_limitLogList: call => ({
      withdrawal_limit: yuan(quota.held(call)), withdrawal_total: yuan(quota.gained(call)),
      list: call.params.pageOf(quota.records(call), 20, 'page_size')
        .map(entry => ({ ...logRow(entry), amount: yuan(entry.amount), after: yuan(entry.after) })),
    }),
  },
}
