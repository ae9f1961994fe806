/*
 * Lets residents bind a home, pay its property fee by the month and report repairs, and lets a
 * community's leader look over the homes in it. An approved binding is the key to the fee and
 * repair requests that name a home, and approval takes place lazily, when the applications are
 * read. Fees are not stored but computed from the home, the year and the paid orders. Confirming
 * and creating an order share one calculation, and payment itself runs through the payments
 * module, which calls back here. Amounts are kept in cents.
 */
import { newNumber, ownOrder } from '../../kits/orders'
import { points, yuan } from '../../money'
import { expectPayments, pay } from '../../payments'
import { matches } from '../../searching'
import { blame, Done, refuse, type Call, type MemberCall, type Service } from '../../server/call'
import { pictures } from '../../services/refund'
import { hour, timeText } from '../../times'
import { propertyBooks } from './books'
import { findHome, floors, homesOn, units, type Application, type FeeOrder, type Home, type Plot, type Repair } from './seed'

export { propertyBooks } from './books'

// Tells the payments module how to find and settle a fee order by its number. An unknown number
// yields undefined.
expectPayments('property', (books, number) => {
  const { orders } = propertyBooks(books)
  const order = orders.find(({ order_no }) => order_no === number)
  return order && {
    orders: [order],
    name: '物业费',
    money: order.price,
    points: pointsFor(order.point_discount),
    commission: order.commission_discount,
    waits: order.order_status === 1,
    // The status must change first: an order overlaps itself, so if it were still at 1 the closing
    // step would set it to 3. Closing the others keeps a month from being paid twice through an
    // older order.
    paid() {
      Object.assign(order, { order_status: 2, pay_time: Date.now() })
      // Close other unpaid orders for the same months.
      orders.filter(other => other.order_status === 1 && overlap(other, order)).forEach(other => (other.order_status = 3))
    },
  }
})

export default {
  guest: {
    getPro_plotList({ books, params }) {
      const word = params.text('plot_name', { or: '' })
      // Name and address are joined before matching, so a search word may come from either.
      const found = propertyBooks(books).plots.filter(({ plot_name, plot_address }) => matches(`${plot_name}${plot_address}`, word))
      return { list: params.pageOf(found, 10, 'page_size').map(plotRow) }
    },

    getPro_houseList({ books, params }) {
      const plot = findPlot({ books, params })
      // The picker descends from buildings to units, floors and homes. Each level reads only the
      // choices made above it, so a request for level 2 needs no unit or floor.
      const level = params.choice('type', [1, 2, 3, 4])
      if (level === 1) return { list: Array.from({ length: plot.buildings }, (_, n) => n + 1) }
      const building = params.integer('building_num', { min: 1, max: plot.buildings })
      if (level === 2) return { list: units }
      const unit = params.choice('building_unit', units)
      if (level === 3) return { list: floors }
      const homes = homesOn(plot, building, unit, params.choice('floor', floors))
      return { list: homes.map(({ id, room_num }) => ({ id, room_num })) }
    },
  },

  member: {
    // The totals are derived from the plot, with 31 bound homes for each building: 10 buildings
    // give 310. `at` is the position on the page, so the fifth row of a page has an empty
    // rebate_total.
    getPro_comPlotList(call) {
      const led = propertyBooks(call.books).plots.filter(({ leader }) => leader === call.user.no)
      return {
        list: call.params.pageOf(led, 10, 'page_size').map((plot, at) => ({
          ...plotRow(plot), bind_total: plot.buildings * 31, unbind_total: unboundHomes(plot).length,
          rebate_total: at % 5 === 4 ? '' : yuan(plot.buildings * 31 * plot.unit_price),
        })),
      }
    },

    getPro_comUnBindOwnerList(call) {
      const plot = findPlot(call)
      // Any member may send a plot id, so the leader is checked before phone numbers are given
      // out.
      if (plot.leader !== call.user.no) blame('somebody else looks after this community', '无权查看')
      // Adding 1000 to a remainder below 9000 always gives four digits, which completes an
      // eleven-digit number. The sixth row of a page has no number.
      return {
        list: call.params.pageOf(unboundHomes(plot), 10, 'page_size').map((home, at) => ({
          ...homeFields(home), mobile: at % 6 === 5 ? '' : `1370000${String(1000 + home.id % 9000)}`,
        })),
      }
    },

    postPro_applyBind(call) {
      const { books, params, user } = call
      const { applications } = propertyBooks(books)
      const home = homeNamed(call)
      // An application at status 3 doesn't stand in the way of a new one; those at 1 and 2 do.
      // Other users may apply for the same home, for instance as members of one household.
      if (applications.some(each => each.user === user.no && each.owner_id === home.id && each.status !== 3)) refuse('您已提交过该房产的绑定申请')
      // The id is the length plus one, which stays unique only as long as applications are never
      // removed.
      applications.push({
        id: applications.length + 1, user: user.no, owner_id: home.id, status: 1, role: params.choice('role', ['1', '2', '3', '4']),
        apply_name: params.text('apply_name'), apply_mobile: params.text('apply_mobile'), created_at: Date.now(),
      })
      return new Done('提交成功，请等待审核')
    },

    getPro_applyList(call) {
      const status = call.params.choice('status', [1, 2, 3], { or: undefined })
      // The filter has to come after ownApplications, so that an application approved just now is
      // listed under 2 and no longer under 1.
      const rows = ownApplications(call).filter(each => !status || each.status === status)
      return { list: call.params.pageOf(rows.toReversed(), 10, 'page_size').map(each => applicationRow(call, each)) }
    },

    getPro_applyInfo(call) {
      const id = call.params.id('record_id')
      return applicationRow(call, ownApplications(call).find(each => each.id === id) ?? refuse('房产不存在'))
    },

    getPro_feeList(call) {
      const home = approvedHome(call)
      const thisYear = new Date().getFullYear()
      return {
        list: [thisYear, thisYear - 1].map(year => {
          // The same for every month of a home, so the yearly price is twelve times this, whether
          // or not months are already paid.
          const fee = monthlyFee(home)
          const paid = paidMonths(call, home, year)
          return {
            id: feeId(home, year), year, price: yuan(fee * 12), unit_price: yuan(home.plot.unit_price),
            show_text: paid.size ? `已缴${paid.size}个月` : '全年未缴',
            fee_data: Object.fromEntries(months.map(month => [month, { fee: yuan(fee), status: paid.has(month) ? 1 : 0 }])),
          }
        }),
      }
    },

    postPro_confirm(call) {
      // Shows the largest deductions possible; whether they are used is decided when the order is
      // created.
      const { home, year, price, point_discount, commission_discount } = settlement(call)
      const { plot } = home
      return {
        plot_info: plotRow(plot), owner_info: homeFields(home), fee_info: { unit_price: yuan(plot.unit_price), year }, price: yuan(price),
        config: { open_point: 1, open_commission: 1 },
        point_count: points(pointsFor(point_discount)), point_discount: yuan(point_discount),
        commission_count: yuan(commission_discount), commission_discount: yuan(commission_discount),
      }
    },

    postPro_create(call) {
      // Everything is calculated again from the fee id and months, so the price never comes from
      // the request. Months in another unpaid order are accepted; the conflict is settled when one
      // of them is paid.
      const { home, year, price, months: chosen, ...offered } = settlement(call)
      const { orders } = propertyBooks(call.books)
      // The choice is all or nothing: 1 takes the full amount on offer, 0 takes none. With 67 500
      // cents due and 3 375 and 6 750 on offer, using both leaves 57 375.
      const point_discount = call.params.choice('use_point', [0, 1]) ? offered.point_discount : 0
      const commission_discount = call.params.choice('use_commission', [0, 1]) ? offered.commission_discount : 0
      const order_no = newNumber('WY', orders)
      orders.push({
        order_no, user: call.user.no, owner_id: home.id, order_status: 1, year, months: chosen, original_price: price, point_discount,
        commission_discount, price: price - point_discount - commission_discount, created_at: Date.now(),
      })
      return { order_no }
    },

    postPro_pay: call => pay(call, 'property'),

    postPro_cancel(call) {
      const order = ownOrder(call, propertyBooks(call.books).orders, 'order_no')
      if (order.order_status !== 1) refuse('订单状态已变更，请刷新')
      // The same status that a payment gives to other orders for the same months, so both appear
      // as 已关闭.
      order.order_status = 3
      return new Done('取消成功')
    },

    getPro_orderList(call) {
      const home = approvedHome(call)
      // Lists the user's own orders alone, although months paid by somebody else for this home do
      // count as paid in the fee list.
      const rows = propertyBooks(call.books).orders.filter(({ user, owner_id }) => user === call.user.no && owner_id === home.id)
      return { list: call.params.pageOf(rows.toReversed(), 20, 'page_size').map(orderRow) }
    },

    getPro_orderDetail(call) {
      const order = ownOrder(call, propertyBooks(call.books).orders, 'order_no')
      // The home comes from the order itself, so the request needs no owner_id.
      const home = findHome(propertyBooks(call.books).plots, order.owner_id)!
      return { ...orderRow(order), ...homeFields(home), unit_price: yuan(home.plot.unit_price) }
    },

    postPro_applyRepairs(call) {
      const { books, params, user } = call
      const { repairs } = propertyBooks(books)
      const content = params.text('content', { max: 500 })
      // Together with the maximum above, the description has to be 10 to 500 characters long.
      if (content.length < 10) blame('a description of less than ten characters')
      // The record is put together before push runs, so a home that isn't approved stops the
      // request without leaving a report behind. The pictures are kept as one comma-separated
      // string, which repairRow splits again.
      repairs.push({
        id: repairs.length + 1, user: user.no, owner_id: approvedHome(call).id, stage: 0, type: params.choice('type', ['1', '2'], { or: '1' }),
        content, image: pictures((params.raw.image as string[]).join(), books), repairs_mobile: params.text('repairs_mobile'), created_at: Date.now(),
      })
      return new Done('报修提交成功')
    },

    getPro_repairsList(call) {
      // Covers all homes of the user, so no owner_id is needed.
      const rows = propertyBooks(call.books).repairs.filter(({ user }) => user === call.user.no)
      return { list: call.params.pageOf(rows.toReversed(), 20, 'page_size').map(each => repairRow(call, each)) }
    },

    getPro_repairsDetails(call) {
      const id = call.params.id('repairs_id')
      // The user is part of the search, so somebody else's report gets the same answer as one that
      // doesn't exist.
      const repair = propertyBooks(call.books).repairs.find(each => each.id === id && each.user === call.user.no)
      return repairRow(call, repair ?? refuse('工单不存在'))
    },
  },
} satisfies Service

const months = Array.from({ length: 12 }, (_, n) => n + 1)

/** A point is worth a cent. */
const pointsFor = (cents: number) => cents * 100
/**
 * In cents: an acreage of 90 at a unit price of 250 makes 22 500, or 225.00 yuan a month.
 */
const monthlyFee = ({ acreage, plot }: Home) => acreage * plot.unit_price
/**
 * One common month is enough: [1, 2, 3] and [3, 4] overlap, [1, 2] and [3, 4] don't.
 */
const overlap = (a: FeeOrder, b: FeeOrder) =>
  a.owner_id === b.owner_id && a.year === b.year && a.months.some(month => b.months.includes(month))

/**
 * Copies only what a list may show; the leader and the steward's contact stay out unless a caller
 * adds them.
 */
const plotRow = ({ id, plot_name, plot_address, pic_url }: Plot) => ({ id, plot_name, plot_address, pic_url })
/**
 * Leaves out the home's id, which callers add themselves where the client needs it.
 */
const homeFields = ({ plot: { plot_name, plot_address }, building_num, building_unit, floor, room_num, acreage }: Home) =>
  ({ plot_name, plot_address, building_num, building_unit, floor, room_num, acreage })

const findPlot = ({ books, params }: Pick<Call, 'books' | 'params'>) => {
  const id = params.id('plot_id')
  return propertyBooks(books).plots.find(plot => plot.id === id) ?? refuse('小区不存在')
}

/**
 * Takes the lowest entries of `floors` in unit 1 of the last building: a plot with id 7 uses 2 + 2
 * = 4 of them. The result depends on the plot alone, not on applications, so the total and the
 * list agree.
 */
const unboundHomes = (plot: Plot) => floors.slice(0, 2 + plot.id % 5).flatMap(floor => homesOn(plot, plot.buildings, 1, floor))

const homeNamed = ({ books, params }: MemberCall) => findHome(propertyBooks(books).plots, params.id('owner_id')) ?? refuse('房产不存在')

/** The user's applications, after approving those whose review time has passed. */
function ownApplications({ books, user }: MemberCall): Application[] {
  const { applications, pace } = propertyBooks(books)
  const own = applications.filter(each => each.user === user.no)
  // filter copies the array but not the applications, so the new status is written into the books.
  // An application made at t becomes 2 at the first reading after t + pace; code that looks at the
  // status directly may still see 1.
  own.filter(({ status, created_at }) => status === 1 && Date.now() > created_at + pace).forEach(each => (each.status = 2))
  return own
}

function approvedHome(call: MemberCall): Home {
  const home = homeNamed(call)
  // Goes through ownApplications, so a binding whose review time has just passed already counts.
  const bound = ownApplications(call).some(({ owner_id, status }) => owner_id === home.id && status === 2)
  if (!bound) blame('a home that is not the user\'s', '房产未绑定')
  return home
}

function applicationRow({ books }: MemberCall, { id, owner_id, status, role, apply_name, apply_mobile, created_at }: Application) {
  // Applications are only accepted for homes that findHome knows, which is what the assertion
  // relies on.
  const home = findHome(propertyBooks(books).plots, owner_id)!
  const { pic_url, steward } = home.plot
  return {
    ...homeFields(home), id, owner_id, status, role, apply_name, apply_mobile, pic_url, created_at: timeText(created_at),
    steward_name: steward.name, steward_mobile: steward.mobile,
  }
}

/**
 * Packs home and year into one number: home 123 in 2025 gives 12325. The last two digits hold the
 * year, so this works for 2000 to 2099.
 */
const feeId = ({ id }: Home, year: number) => id * 100 + year % 100

/**
 * Looks at the orders of all users, because the fee belongs to the home and not to the person
 * paying. Unpaid and closed orders don't count.
 */
const paidMonths = ({ books }: MemberCall, { id }: Home, year: number) => new Set(propertyBooks(books).orders
  .filter(order => order.owner_id === id && order.year === year && order.order_status === 2).flatMap(order => order.months))

/** The fee for the chosen months, and the possible deductions, limited to what the user has. */
function settlement(call: MemberCall) {
  const home = approvedHome(call)
  const { params, user } = call
  // Undoes feeId: 12325 gives 25 and so 2025. Computing the id again for the approved home and
  // comparing then shows whether the home part fits as well.
  const year = 2000 + params.id('fee_id') % 100
  if (params.id('fee_id') !== feeId(home, year)) blame('the fees of another home')
  const chosen = params.ids('month')
  const paid = paidMonths(call, home, year)
  // A set drops repeats, so a smaller size reveals a month given twice, which would otherwise be
  // charged twice.
  if (new Set(chosen).size < chosen.length || chosen.some(month => month > 12 || paid.has(month))) {
    blame(`months that are not to be paid: ${chosen.join()}`)
  }
  const price = monthlyFee(home) * chosen.length
  // Points cover at most a twentieth of the price and commission a tenth, both rounded down. For
  // 67 500 cents that is 3 375 and 6 750; with a credit1 of 200 000 the points cover just 2 000.
  // The months are sorted into a copy, so orders list them in ascending order.
  return {
    home, year, months: chosen.toSorted((a, b) => a - b), price,
    point_discount: Math.min(Math.floor(price / 20), Math.floor(user.credit1 / 100)),
    commission_discount: Math.min(Math.floor(price / 10), user.credit3),
  }
}

/**
 * Statuses start at 1, hence the empty first name. The pay status follows pay_time instead, so a
 * closed order reads 未支付.
 */
const orderRow = (order: FeeOrder) => ({
  order_no: order.order_no, order_status: order.order_status, status_name: ['', '待支付', '已支付', '已关闭'][order.order_status],
  pay_status_name: order.pay_time ? '已支付' : '未支付', year: order.year, month: order.months.join(),
  price: yuan(order.price), original_price: yuan(order.original_price),
  point_count: points(pointsFor(order.point_discount)), point_discount: yuan(order.point_discount),
  commission_count: yuan(order.commission_discount), commission_discount: yuan(order.commission_discount),
  created_at: timeText(order.created_at), pay_time: timeText(order.pay_time),
})

function repairRow({ books }: MemberCall, { id, owner_id, stage, type, content, image, repairs_mobile, created_at }: Repair) {
  const { acreage: _, ...home } = homeFields(findHome(propertyBooks(books).plots, owner_id)!)
  // Stage 0 has no repairer yet, but the fields are sent as empty strings, so the row always has
  // the same shape.
  const repairer = stage ? { maintain_name: '周建国', maintain_mobile: '13905710086', maintain_time: timeText(created_at + 5 * hour) } : {
    maintain_name: '', maintain_mobile: '', maintain_time: '',
  }
  // The work number joins the creation time in seconds with the id: 1700000000000 and 3 give
  // BX17000000003. An empty image string is handled apart, since splitting it would give a list
  // with one empty entry.
  return {
    ...home, ...repairer, id, work_no: `BX${String(created_at).slice(0, 10)}${id}`, status_name: ['待派单', '处理中', '已完成'][stage], type, content,
    image: image ? image.split(',') : [], repairs_mobile, created_at: timeText(created_at),
  }
}
