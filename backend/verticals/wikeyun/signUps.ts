/*
 * Handles sign-ups for free meals: applying, cancelling and listing them, for two services and
 * three channels. An open sign-up holds one place of its activity and gives it back when it is
 * cancelled or gets no order within half an hour. That expiry happens on reading, so the handlers
 * get the sign-ups through one function that closes old ones first. The services differ in what a
 * request must contain; the checks on places, duplicates and phone numbers are shared.
 */
import type { Books } from '../../books'
import { newNumber } from '../../kits/orders'
import { yuan, points } from '../../money'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { day, minute, seconds, timeText } from '../../times'
import { ownOrders, teamRebates, type OutsideOrder } from '../task/outsideOrders'
import { freeMealBooks } from './books'

/** A sign-up for a free meal, and the resulting order. */
export interface SignUp extends OutsideOrder {
  /** 1 Meituan, 2 Eleme, 3 Meituan by its official channel. */
  module_type: 1 | 2 | 3
  /**
   * The poiEventId of a Meituan activity or the activity_id of an Eleme one, depending on
   * module_type.
   */
  activity: number
  /** Applies while there is no order (status -1): 1 signed up, 2 cancelled. */
  task_status: 1 | 2
  review: boolean
  shop_picture: string
  shop_name: string
  /**
   * Taken from the request as it is and returned unchanged in the order list.
   */
  link: unknown
  mobile?: string
}

/**
 * Once an order exists, task_status no longer matters, so both fields are needed to tell whether a
 * place is being held.
 */
const isOpen = ({ status, task_status }: SignUp) => status === -1 && task_status === 1

/** An activity's remaining places, with a function to change their number. */
function placesOf(books: Books, { module_type, activity }: Pick<SignUp, 'module_type' | 'activity'>) {
  // The number left is a snapshot, while the change is made to the offer in the books, where the
  // next call sees it. Undefined if the activity doesn't exist.
  const { meituan, eleme } = freeMealBooks(books)
  if (module_type === 2) {
    const found = eleme.flatMap(({ activities }) => activities.review_bwc_activity).find(({ activity_id }) => activity_id === activity)
    return found && { left: found.daily_remain_stock, change: (by: number) => void (found.daily_remain_stock += by) }
  }
  const found = meituan.flatMap(meal => meal.planActivityInfoList).find(({ poiEventId }) => poiEventId === activity)
  return found && { left: found.inventory, change: (by: number) => void (found.inventory += by) }
}

/**
 * Call this for open sign-ups only: a second call would give the same place back twice. If the
 * activity is gone, just the status changes.
 */
function close(books: Books, signUp: SignUp) {
  signUp.task_status = 2
  placesOf(books, signUp)?.change(1)
}

/** All sign-ups, after cancelling those without an order within half an hour. */
function signUpsOf(books: Books) {
  const { signUps } = freeMealBooks(books)
  // A sign-up made at 12:00 is closed by the first read after 12:30, and its place is free again
  // from then on.
  signUps.filter(each => isOpen(each) && each.created_at < Date.now() - 30 * minute).forEach(each => close(books, each))
  return signUps
}

/** The offer being signed up for. The service tracks the orders placed with `mobile`. */
type Place = Pick<SignUp, 'activity' | 'review' | 'mobile' | 'rebate_price' | 'rebate_point'>

function signUp(call: MemberCall, module_type: SignUp['module_type'], offer: Place) {
  const { books, params, user } = call
  // Comes before the places are read, so those of expired sign-ups are already counted as free.
  const signUps = signUpsOf(books)
  const places = placesOf(books, { module_type, ...offer }) ?? refuse('活动已结束')
  // A cancelled or expired sign-up doesn't count, so the user can apply for the same activity
  // again.
  if (signUps.some(each => isOpen(each) && each.user === user.no && each.activity === offer.activity)) refuse('您已报名该活动，请勿重复报名')
  if (places.left < 1) refuse('名额已满')
  // Counts by phone number over the last 24 hours, whoever signed up and whether or not it was
  // cancelled. The sixth attempt is refused; offers without a number skip this.
  if (offer.mobile && signUps.filter(each => each.mobile === offer.mobile && each.created_at > Date.now() - day).length >= 5) refuse('该手机号今日报名次数已用完')
  places.change(-1)
  // Added at the front to keep the newest first. It starts without an order, so the price paid is
  // 0 for now.
  signUps.unshift({
    ...offer, number: newNumber('BWC', signUps), user: user.no, what: 0, status: -1, task_status: 1, module_type, pay_price: 0, created_at: Date.now(),
    shop_picture: params.text('shop_picture'), shop_name: params.text('shop_name'), link: params.raw.link,
  })
}

function meituan(module_type: 1 | 3) {
  return (call: MemberCall) => {
    const { books, params } = call
    // Both sides must agree: with channel 1 the ordinary sign-up passes and the official one is a
    // client fault, and with channel 2 it is the other way round.
    if ((freeMealBooks(books).meituan_channel === 2) !== (module_type === 3)) blame('a sign-up by the other channel')
    const activity = params.id('poiEventId')
    const meal = freeMealBooks(books).meituan.find(({ planActivityInfoList }) => planActivityInfoList.some(({ poiEventId }) => poiEventId === activity)) ?? refuse('活动已结束')
    const found = meal.planActivityInfoList.find(({ poiEventId }) => poiEventId === activity)!
    if (params.text('meituanPvId') !== meal.meituanPvId || params.text('shop_name') !== meal.name) blame('the activity of another shop')
    // The client repeats the terms it showed, and they must match the offer. A commission of 12
    // yuan is compared as 1200 cents.
    if (params.amount('commission') !== found.commission * 100 || params.integer('plan_order_type') !== found.planActivityType) blame('terms of another activity')
    params.text('lat', { or: '' })
    const mobile = params.text('mobile')
    if (!/^1\d{10}$/.test(mobile)) refuse('手机号格式错误')
    // The rebate comes from the stored offer, not from the request. Its price part can be 0
    // although the commission isn't.
    signUp(call, module_type, {
      activity, mobile, review: found.planActivityType === 1,
      rebate_price: found.commission_price * 100, rebate_point: found.commission_point * 100,
    })
  }
}

function cancel(module_type: SignUp['module_type']) {
  return ({ books, params, user }: MemberCall) => {
    const number = params.text('order_sn')
    // Expired sign-ups are closed during this lookup, so cancelling one too late is refused below
    // and its place isn't returned a second time.
    const found = signUpsOf(books).find(each => each.number === number && each.user === user.no) ?? refuse('报名不存在')
    if (found.module_type !== module_type) blame('a sign-up cancelled with another service')
    if (!isOpen(found)) refuse('报名已取消或已下单')
    close(books, found)
  }
}

/**
 * There is no entry for -1, a sign-up without an order; the list shows an empty name for it.
 */
const statusNames: Record<number, string> = { 0: '已下单', 1: '已完成', 2: '已失效' }

/** Free meal sign-ups and their orders. */
export const signUps: Service = {
  member: {
    getDi_isApply({ books, params, user }) {
      const activity = params.id('activity_id')
      // An order_id of 0 means that the user has no open sign-up for this activity.
      const found = signUpsOf(books).find(each => isOpen(each) && each.user === user.no && each.activity === activity)
      return { order_id: found?.number ?? 0, apply_time: timeText(found?.created_at) }
    },

    postDi_mtApply: meituan(1),
    postDi_mtOffcialApply: meituan(3),
    postDi_eleApply(call) {
      const { books, params } = call
      const activity = params.id('activity_id')
      const shop = freeMealBooks(books).eleme.find(({ shop_id }) => shop_id === params.text('shop_id')) ?? refuse('活动已结束')
      const found = shop.activities.review_bwc_activity.find(({ activity_id }) => activity_id === activity) ?? blame('the activity of another shop')
      // This service gets neither phone number nor location, so a request that contains them is a
      // client fault. Without a number, the daily limit doesn't apply either.
      if (params.has('mobile') || params.has('lat')) blame('more than this service may know')
      signUp(call, 2, { activity, review: true, rebate_price: found.commission_price * 100, rebate_point: found.commission_point * 100 })
    },

    postDi_mtCancel: cancel(1),
    postDi_eleCancel: cancel(2),
    postDi_mtOffcialCancel: cancel(3),

    postDi_diOrderList(call) {
      const { books, params } = call
      const [task, status] = [params.choice('task_status', [1, 2], { or: undefined }), params.choice('status', [0, 1, 2], { or: undefined })]
      // The two filters exclude each other: task_status applies to status -1, which the status
      // filter doesn't offer.
      if (task !== undefined && status !== undefined) blame('two states at once')
      const rows = (ownOrders(call, signUpsOf(books)) as SignUp[])
        .filter(each => (task === undefined || each.status === -1 && each.task_status === task) && (status ?? each.status) === each.status)
      return params.pageOf(rows, 10, 'page_size').map(each => ({
        order_sn: each.number, status: each.status, status_name: statusNames[each.status] ?? '', task_status: each.task_status,
        task_status_name: ['', '已报名', '已取消'][each.task_status], module_type: each.module_type,
        module_type_name: each.module_type === 2 ? '饿了么' : '美团', shop_picture: each.shop_picture, shop_name: each.shop_name,
        rebate_price: yuan(each.rebate_price), rebate_point: points(each.rebate_point),
        amount: yuan(each.pay_price), plan_order_type: each.review ? 1 : 0, created_at: seconds(each.created_at),
        settlement_at: each.received_at ? seconds(each.received_at) : '', link: each.link,
      }))
    },

    // Team members' sign-ups appear only once their order is completed. The status is then the
    // same for each row and is left out.
    postDi_diTeamOrderList: call => call.params.pageOf(teamRebates(call, signUpsOf(call.books).filter(({ status }) => status === 1)), 10, 'page_size')
      .map(({ order, status: _, ...row }) => ({ ...row, trade_id: order.number, payprice: yuan(order.pay_price) })),
  },
}
