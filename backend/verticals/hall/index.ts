/*
 * Answers the calls of a market where one user publishes a paid task and another does it. An order
 * starts at status 0 and is open at 1 once paid; a worker takes it (2) and hands in a voucher (3),
 * which the publisher approves (4) or rejects (5). An extra charge holds it at 7 until paid, then
 * it returns to 2. giveBack closes it at 6 with a refund. Handlers look the order up and check its
 * status before they change it. Time limits are applied in catchUp and workerOf, not by timers.
 */
import { userByNo, type Books } from '../../books'
import { orderBook } from '../../kits/orderBook'
import { teamOrders } from '../../kits/orders'
import { move, parseCents, points, yuan } from '../../money'
import { expectPayments, payBack } from '../../payments'
import { blame, Done, refuse, type Call, type MemberCall, type Service } from '../../server/call'
import type { Params } from '../../server/params'
import { pictures } from '../../services/refund'
import { hour, timeText } from '../../times'
import { hallBooks } from './books'
import { fixedTypes, ownTypes, parcelOptions, readContent, totalOf, type TaskType } from './forms'
import type { TaskOrder } from './seed'

export { hallBooks } from './books'

const ordersOf = (books: Books) => hallBooks(books).orders

// Must be registered first: an order awaiting the worker's extra charge has already been paid once.
expectPayments('uniontask', (books, number) => {
  // Status 7 is what tells the extra charge from the first payment under the same order number;
  // for other orders the result is undefined.
  const order = ordersOf(books).find(({ order_no, order_status }) => order_no === number && order_status === 7)
  return order && {
    orders: [order], name: '任务补差', money: order.topUp!.price, waits: true,
    // Back to 2, so that the worker can go on; workedOn turns down an order at 7.
    paid() {
      order.topUp!.paid = true
      order.order_status = 2
    },
  }
})

const book = orderBook<TaskOrder>('uniontask', {
  name: '发布任务', prefix: 'RW', orders: ordersOf, unpaid: 0, paid: 1, closed: 6, tabs: [0, 1, 2, 3, 4, 5, 6, 7], tabAs: 'status', all: -1,
  points: order => order.point_num,
  catchUp(order, books) {
    const { order_status, pay_time = 0, reviewed_at = 0, content } = order
    // The publisher's deadline in hours. Without a usable number this is NaN or 0, which the next
    // line takes as no deadline.
    const patience = Number(content.find(({ type }) => type === 'end_time')?.front_data.param_value) * hour
    if (order_status === 1 && patience && Date.now() > pay_time + patience) giveBack(order, books)
    // A rejected voucher is decided once the pace has passed, always for the publisher: 10 minutes
    // after reviewed_at the reason is set and the money goes back.
    if (order_status === 5 && Date.now() > reviewed_at + hallBooks(books).pace) {
      order.sys_fail_reason = '经核实，凭证与任务要求不符'
      giveBack(order, books)
    }
  },
})

/**
 * Closes the order and returns what was paid: the reduced price, the extra charge only if it was
 * paid, and the points. A task paid with 100.00 and 35.00 extra returns 135.00. Callers must check
 * the status first, because each call pays.
 */
function giveBack(order: TaskOrder, books: Books) {
  const { order_no: number, pay_price, point_num, pay_type, topUp } = order
  Object.assign(order, { order_status: 6, refunded: true })
  payBack(books, order, { name: '任务退款', number, money: pay_price + (topUp?.paid ? topUp.price : 0), points: point_num, pay_type: pay_type! })
}

export default {
  guest: {
    getTa_utTaskDefaultTypes: () => fixedTypes.map(typeRow),

    getTa_utTaskTypes: () => ({ task_types: ownTypes.map(typeRow) }),

    getTa_utTaskTypesDe({ params }) {
      const type = typeOf(params, 'id')
      return { ...typeRow(type), base_fee: yuan(type.base_fee), task_cat_content: type.items }
    },

    getTa_utTaskDefaultTypesDe({ params }) {
      const id = params.id('id')
      const { base_fee } = fixedTypes.find(type => type.id === id) ?? refuse('任务类型不存在')
      return { base_fee: yuan(base_fee), types: Object.entries(parcelOptions).map(([type, options]) => ({ type, options })) }
    },

    getTa_utopenProperty: ({ books }) => ({ open: hallBooks(books).openProperty ? 1 : 0 }),

    /** Nearest first. */
    getTa_utWorkerTasks({ books, params, user }) {
      const [lat, lng] = [Number(params.text('latitude')), Number(params.text('longitude'))]
      const distance = (order: TaskOrder) => Math.hypot(order.lat - lat, order.lng - lng)
      // Without a user, the publisher is compared with undefined, which lets every open task
      // through.
      const open = book.read(books).filter(({ order_status, user: publisher }) => order_status === 1 && publisher !== user?.no)
      return { orders: params.pageOf(open.toSorted((a, b) => distance(a) - distance(b)), 10, 'page_size').map(order => ({ ...orderRow(order), task_type: nameOf(order) })) }
    },

    getTa_utWorkerDetail(call) {
      const order = findTask(call)
      return { ...orderRow(order), task_type: nameOf(order), task_content: order.content }
    },
  },

  member: {
    postTa_utWorkerApply({ books, params, user }) {
      const { workers } = hallBooks(books)
      const text = (name: string) => params.text(name)
      const fields = {
        phone: text('phone'), realname: text('realname'), sex: params.choice('sex', ['1', '2']), id_number: text('id_number'),
        address: text('address'), id_card_front: pictures(text('id_card_front'), books), id_card_back: pictures(text('id_card_back'), books),
      }
      // One application per user: a second is refused while the first is pending or approved, and
      // a rejected one is removed before the new one is added.
      const own = workers.findIndex(each => each.user === user.no)
      if (own >= 0 && workers[own]!.status !== 2) refuse('请勿重复提交')
      if (own >= 0) workers.splice(own, 1)
      workers.push({ user: user.no, status: 0, sent_at: Date.now(), fields })
    },

    getTa_utGetApply(call) {
      const worker = workerOf(call)
      if (!worker) return null
      const { fields, status, refuse_reason } = worker
      return { ...fields, status, refuse_reason }
    },

    postTa_utApplyOrder(call) {
      const { books, params } = call
      const kind = params.choice('type', [1, 2, 3, 4, 5])
      // Kind 1 covers all of ownTypes, whatever their own type field says, and needs task_type_id;
      // kinds 2 to 5 each name one fixed type.
      const type = kind === 1 ? typeOf(params, 'task_type_id') : fixedTypes.find(each => each.type === kind)!
      const { openProperty } = hallBooks(books)
      if (params.has('plot_id') !== openProperty) blame(`a community is ${openProperty ? 'needed' : 'not asked for'}`)
      const content = readContent(type, params.raw.task_content)
      for (const { type: asked, front_data } of content) {
        if (asked === 'image') front_data.param_value = pictures(String(front_data.param_value), books)
      }
      const total = totalOf(type, content)
      if (!total) refuse('任务金额必须大于0')
      const { order_no } = book.add(call, {
        type, content, total, pay_price: total, coupon: 0, point_num: 0, address: params.text('address'), lat: Number(params.text('lat')),
        lng: Number(params.text('lng')), plot_id: params.id('plot_id', { or: undefined }),
      })
      return { order_no }
    },

    getTa_utSubmitInfo(call) {
      const order = book.find(call)
      return { total_order_price: yuan(order.total), coupon_price: yuan(couponFor(order)), point_price: points(couponFor(order) * 100) }
    },

    // A total of 8000 cents allows a coupon of 800, which costs 80,000 hundredths, that is 800
    // points, and leaves 7200 cents to pay. The balance is only checked here; the order notes the
    // points in point_num. Repeating the call gives the same result, as it starts from total.
    postTa_utUsePoint(call) {
      const order = book.find(call)
      if (call.params.choice('use_point', [1]) && order.order_status !== 0) refuse('订单状态已变更，请刷新')
      const coupon = couponFor(order)
      if (call.user.credit1 < coupon * 100) refuse('积分不足', { errMsg: '积分不足' }, 500)
      Object.assign(order, { coupon, point_num: coupon * 100, pay_price: order.total - coupon })
    },

    postTa_utHandlePay: call => book.pay(call, { money: 'pay_price' }),
    postTa_utAddPricePay: call => book.pay(call, { money: 'pay_price' }),

    getTa_utOrders(call) {
      const published = call.params.choice('type', [1, 2]) === 1
      const rows = published ? book.own(call) : book.read(call.books).filter(({ worker }) => worker === call.user.no).toReversed()
      return { orders: book.page(call, rows).map(order => ({ ...orderRow(order), task_type_name: nameOf(order) })) }
    },

    postTa_utCancelOrder(call) {
      const order = book.find(call)
      // An open task has been paid for, so it needs a refund; other states are left to the order
      // book's own cancelling.
      if (order.order_status === 1) giveBack(order, call.books)
      else book.cancel(call)
      return new Done('取消成功')
    },

    getTa_utPlaceOrder(call) {
      const order = findTask(call)
      if (workerOf(call)?.status !== 1) refuse('您还不是临工，请先申请入驻', null, 1)
      if (order.user === call.user.no) refuse('不能抢自己发布的任务')
      if (order.order_status !== 1) refuse('手慢了，任务已被别人抢走')
      // The status check and this write run without an await between them, so two workers can't
      // take the same task.
      Object.assign(order, { order_status: 2, worker: call.user.no, taken_at: Date.now() })
      return new Done('抢单成功')
    },

    postTa_utAddPrice(call) {
      const order = workedOn(call)
      const price = call.params.amount('add_price')
      if (!price) refuse('补差金额必须大于0')
      // A paid top-up stays on the order, so this also turns down a second request after the first
      // was paid.
      if (order.topUp) blame('a second top-up', '每个任务只能申请一次补差')
      Object.assign(order, { order_status: 7, topUp: { price, remark: call.params.text('remark') } })
      return new Done('补差申请已提交')
    },

    postTa_utCompleteOrder(call) {
      const order = workedOn(call)
      const text = (name: string) => call.params.text(name)
      order.voucher = {
        success_content: text('success_content'), success_img: pictures(text('success_img'), call.books), success_phone: text('success_phone'),
      }
      order.order_status = 3
      return new Done('凭证提交成功')
    },

    postTa_utTaskVoucher(call) {
      const { type, voucher, user, worker } = findTask(call)
      // Only the two parties see a voucher; others get the message for an unknown task.
      if (![user, worker].includes(call.user.no)) blame('a voucher between others', '任务不存在')
      return { task_type_name: type.task_cat_title, ...voucher ?? refuse('该任务没有凭证') }
    },

    postTa_utConfirmOrder(call) {
      const { books, params } = call
      const order = book.find(call)
      const agrees = params.choice('agree', [0, 1]) === 1
      if (agrees && params.has('fail_reason')) blame('a reason to refuse what is approved')
      const fail_reason = agrees ? undefined : params.text('fail_reason')
      if (order.order_status !== 3) refuse('订单状态已变更，请刷新')
      Object.assign(order, { order_status: agrees ? 4 : 5, reviewed_at: Date.now(), fail_reason })
      if (agrees) settle(order, books)
      return new Done('审核成功')
    },

    getTa_utRebateList(call) {
      // Reshapes each taken task as if the worker had bought it for the full total at the time of
      // taking it, so teamOrders sees the worker as the order's user.
      const done = book.read(call.books).filter(({ worker }) => worker)
        .map(order => ({ ...order, user: order.worker!, pay_price: order.total, pay_time: order.taken_at }))
      // Below 1500 cents the row's credit type and sum are overwritten: a total of 1250 gives 125
      // points. From 1500 up, spreading false adds nothing.
      const rows = teamOrders(call, done).map(({ order, avatar: _, mobile: __, ...row }) => ({
        ...row, order_no: order.order_no, total_order_price: yuan(order.total),
        // For small tasks, the commission is paid in points.
        ...order.total < 15_00 && { credittype: 'credit1', settlement_price: String(Math.round(order.total / 10)) },
      }))
      return { list: call.params.pageOf(rows) }
    },
  },
} satisfies Service

const typeRow = ({ items: _, base_fee: __, ...row }: TaskType) => row

const typeOf = (params: Params, field: string) => {
  const id = params.id(field)
  return ownTypes.find(type => type.id === id) ?? refuse('任务类型不存在')
}

/** The points deduction is 10 %. */
const couponFor = ({ total }: TaskOrder) => Math.floor(total / 10)

/**
 * Approves a pending application as a side effect once the pace has passed, so callers that need
 * the current status must come through here.
 */
function workerOf({ books, user }: MemberCall) {
  const { workers, pace } = hallBooks(books)
  const own = workers.find(each => each.user === user.no)
  if (own?.status === 0 && Date.now() > own.sent_at + pace) own.status = 1
  return own
}

function findTask({ books, params }: Call): TaskOrder {
  const number = params.text('order_no')
  return book.read(books).find(({ order_no }) => order_no === number) ?? refuse('任务不存在')
}

/**
 * Guards the steps that the worker takes: only the one who took the task may go on, and only while
 * it is at status 2.
 */
function workedOn(call: MemberCall): TaskOrder {
  const order = findTask(call)
  if (order.worker !== call.user.no) blame('somebody else\'s work', '任务不存在')
  if (order.order_status !== 2) refuse('任务状态已变更，请刷新')
  return order
}

/** Pays the worker. The operator keeps 10 % of the extra charge. */
function settle(order: TaskOrder, books: Books) {
  const { worker, total, topUp, order_no: remarks } = order
  order.received_at = Date.now()
  // A top-up has been paid by now: only payment leads from 7 back to 2, and a voucher is accepted
  // only at 2. An extra 3500 cents give the worker 3150.
  const besides = topUp ? Math.round(topUp.price * 0.9) : 0
  // Pays by total and not by pay_price, so the publisher's points deduction doesn't lessen the
  // worker's pay.
  move(books, userByNo(books, worker)!, 'credit3', total + besides, { type: 6, name: '任务佣金', remarks })
}

const nameOf = ({ type }: TaskOrder) => type.task_cat_title

/**
 * A refunded order keeps its pay_time, so it shows as both paid and refunded.
 */
const orderRow = (order: TaskOrder) => ({
  order_no: order.order_no, order_status: order.order_status, pay_status: order.pay_time ? 1 : 0, refund_status: order.refunded ? 1 : 0,
  task_content: JSON.stringify(order.content),
  pay_price: yuan(order.pay_price), order_price: yuan(order.total), total_order_price: yuan(order.total),
  point_num: points(order.point_num), point_price: yuan(order.coupon),
  balance_price: yuan(parseCents(order.content.find(({ type }) => type === 'balance')?.front_data.param_value || 0)!),
  add_price: yuan(order.topUp?.price ?? 0), add_remark: order.topUp?.remark ?? '', fail_reason: order.fail_reason ?? '',
  sys_fail_reason: order.sys_fail_reason ?? '', created_at: timeText(order.created_at), jie_time: timeText(order.taken_at),
  complete_at: timeText(order.received_at),
})
