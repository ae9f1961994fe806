/*
 * Sells member levels and tracks how long they last. postMe_Pay stores an unpaid order and starts
 * the payment. Once that is paid, the callback given to expectPayments dates the order and calls
 * grant, which raises the user's level and sets its term; paid gift bags end in the same grant.
 * The two level lists, one for each upgrade scheme, share the frame that record builds.
 */
import { userByNo, type Books } from '../../books'
import { newNumber, teamOrders } from '../../kits/orders'
import { yuan } from '../../money'
import { expectPayments, pay } from '../../payments'
import { refuse, type MemberCall, type Service } from '../../server/call'
import { day, timeText } from '../../times'
import { memberBooks } from './books'
import type { Gift, Level, LevelOrder } from './seed'

// Finds the order by the number that postMe_Pay passed on. An unknown number gives undefined, and
// a set pay_time means that the order no longer waits for payment.
expectPayments('vip', (books, number) => {
  const order = memberBooks(books).levelOrders.find(({ order_no }) => order_no === number)
  return order && {
    orders: [order],
    name: '会员升级',
    money: order.pay_price,
    waits: !order.pay_time,
    // A level needs no shipping, so it counts as received at the moment of payment.
    paid() {
      order.pay_time = order.received_at = Date.now()
      grant(books, order.user, order.level, order.time)
    },
  }
})

/**
 * A flat 30 days, so a 12-month package runs for 360 days.
 */
const month = 30 * day

/** A purchase never lowers the level. Buying the same level again extends its term. */
export function grant(books: Books, no: string, level: Level, months: number): void {
  const { levels, terms } = memberBooks(books)
  const user = userByNo(books, no)!
  // The rank is the position in `levels`, matched by name. A name that isn't in the list ranks -1,
  // below the first level, so any purchase raises it.
  const rank = ({ name }: { name: string }) => levels.findIndex(each => each.name === name)
  const before = rank(user.user_level)
  if (rank(level) < before) return
  // With 20 days left, 3 more months of the same level end 110 days from now. A higher level
  // starts counting today, and what was left of the lower one is dropped.
  const from = rank(level) === before ? terms.get(no) ?? Date.now() : Date.now()
  user.user_level = { name: level.name, icon: level.icon }
  // A term of 0 is permanent, which is stored as a missing entry. The old expiry has to go, or it
  // would still apply.
  if (months) terms.set(no, from + months * month)
  else terms.delete(no)
}

/** The user and the levels above theirs. */
function record<Row>({ books, user }: MemberCall, row: (level: Level, gifts: Gift[]) => Row) {
  const { levels, gifts } = memberBooks(books)
  // For a level name that isn't in the list this is -1, and the slice below then starts at 0 and
  // returns all the levels. Gifts are matched to levels by reference, so both must come from the
  // same set of Level objects.
  const own = levels.findIndex(({ name }) => name === user.user_level.name)
  return {
    avatar: user.avatar, nickname: user.nickname, name: user.user_level.name, sub_title: '升级会员，自购更省、分享更赚',
    list: levels.slice(own + 1).map(level => row(level, gifts.filter(gift => gift.status && gift.level === level))),
  }
}

const common = ({ id, name, icon, sub_title, level_color, level_bg, next_interests }: Level) =>
  ({ id, next_name: name, icon, sub_title, level_color, level_bg, next_interests })
const giftRow = ({ id, main_img, title, price }: Gift) => ({ id, main_img, title, price: yuan(price) })
/** A gift row with the level and term that it grants. */
export const grantRow = (gift: Gift) => ({ ...giftRow(gift), right_description: termOf(gift.months), level_name: gift.level.name })
const termOf = (months: number) => (months ? `${months}个月` : '永久')

export const levels: Service = {
  member: {
    postMe_levelVersion: ({ books }) => ({ is_new_up_level: memberBooks(books).newScheme ? 1 : 0 }),

    postMe_methodPay: () => ({ method: 1 }),

    // The old scheme. A task with 7 of 10 done gets percent 0.7, and a level without tasks sends
    // an empty object instead of an empty list.
    postMe_list: call => record(call, (level, gifts) => ({
      ...common(level),
      tiaojian: level.tasks.length
        ? {
          condition_type: level.id % 2,
          data: level.tasks.map(({ link_id, ...task }) => ({ ...task, percent: task.current_num / task.max_num, link: { link_id } })),
        }
        : {},
      fufei: level.packages.map(({ title, price }) => ({ title, price: yuan(price) })),
      libao: { title: '会员礼包', second_title: '买礼包，送会员权益', lists: gifts.map(giftRow) },
    })),

    // The new scheme sends `conditions` in place of `tasks`, and adds the term of the user's
    // present level, or the text for permanent if no expiry is stored.
    postMe_listNew(call) {
      const until = memberBooks(call.books).terms.get(call.user.no)
      return {
        ...record(call, (level, gifts) => ({
          ...common(level),
          condition_type: 1,
          tiaojian: { status: 1, condition_type: level.id % 2, list: level.conditions },
          fufei: { status: 1, list: level.packages.map(({ price, ...pack }) => ({ ...pack, price: yuan(price) })) },
          libao: { status: gifts.length ? 1 : 0, list: gifts.map(grantRow) },
        })),
        time: until ? timeText(until).slice(0, 10) : '永久权益',
      }
    },

    postMe_Pay(call) {
      const { books, params, user } = call
      const own = memberBooks(books)
      const level = own.levels.find(({ id }) => id === params.id('level_id')) ?? refuse('会员等级不存在')
      // Here `id` is the position in the level's packages, counted from 0. A position past the end
      // gives undefined and is refused.
      const { title, time, price } = level.packages[params.integer('id', { min: 0 })] ?? refuse('套餐已下架')
      const order_no = newNumber('HY', own.levelOrders)
      // The order must be stored before pay is called, since the payment finds it by number.
      // Title, term and price are copied, so the order doesn't depend on the package afterwards.
      own.levelOrders.push({ order_no, user: user.no, level, title, time, pay_price: price, created_at: Date.now() })
      return { order_no, data: pay(call, 'vip', { made: order_no, balance: false }) }
    },

    getMe_orderList({ books, params, user }) {
      // Unpaid orders stay hidden. The filter makes a new array, so reversing it for newest first
      // leaves the stored order alone.
      const rows = memberBooks(books).levelOrders.filter(({ user: buyer, pay_time }) => pay_time && buyer === user.no)
      return { list: params.pageOf(rows.reverse()).map(orderRow) }
    },

    getMe_teamOrderList(call) {
      const rows = call.params.pageOf(teamOrders(call, memberBooks(call.books).levelOrders))
      return {
        list: rows.map(({ order, avatar, nickname, credittype, settlement_price, second_type_name: types }) =>
          ({ ...orderRow(order), avatar, nickname, credittype, settlement_price, types })),
      }
    },
  },
}

const orderRow = ({ order_no, level, title, time, pay_price, created_at }: LevelOrder) => ({
  order_no, order_status: '已支付', logo: level.icon, title, subtitle: `${level.name} · ${termOf(time)}`, amount: yuan(pay_price),
  created_at: timeText(created_at),
})
