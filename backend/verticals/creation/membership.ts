import { newNumber } from '../../kits/orders'
import { yuan } from '../../money'
import { expectPayments, pay } from '../../payments'
import { refuse, type Service } from '../../server/call'
import { day, timeText } from '../../times'
import { creationBooks } from './books'

expectPayments('jdCard', (books, number) => {
  const { cards, cardOrders, members } = creationBooks(books)
  const order = cardOrders.find(each => each.order_no === number)
  return order && {
    orders: [order], name: '京东带货会员', money: order.price, points: 0, waits: !order.pay_status,
    paid() {
      order.pay_status = 1
      const user = books.users.find(({ no }) => no === order.user)!
      const { days } = cards.find(({ id }) => id === order.card_id)!
      const until = Math.max(Date.now(), members.get(user.no) ?? 0) + days * day
      members.set(user.no, until)
      Object.assign(user, { check_expire: 0, annual_card_expire_at: timeText(until), gather_secret: `VL-${user.no}-8F2C61` })
    },
  }
})

/** Creators' paid membership for downloads: time-limited cards, and a separate app for members. */
export const membership: Service = {
  guest: {
    getCa_cardGather: ({ books }) => ({
      annual_card: creationBooks(books).cards.map(({ days, ...card }) => ({
        ...card, price: yuan(card.price), original_price: yuan(card.original_price), everyday_price: yuan(Math.round(card.price / days)),
      })),
      jd_video_user_path: 'https://download.example.com/gather/setup.exe',
    }),
  },
  member: {
    postCa_cardCreate({ books, params, user }) {
      const { cards, cardOrders } = creationBooks(books)
      const id = params.id('card_id')
      const { price } = cards.find(each => each.id === id) ?? refuse('会员卡已下架')
      const order_no = newNumber('JC', cardOrders)
      cardOrders.unshift({ user: user.no, order_no, card_id: id, price, created_at: Date.now(), pay_status: 0 })
      return { order_no }
    },

    postCa_cardPay: call => pay(call, 'jdCard', { money: 'pay_price', balance: false }),

    getCa_cardLog: ({ books, params, user }) => ({
      list: params.pageOf(creationBooks(books).cardOrders.filter(each => each.user === user.no)).map(({ user: _, ...order }) =>
        ({ ...order, price: yuan(order.price), created_at: timeText(order.created_at) })),
    }),

    getCa_gatherList: ({ books, params, user }) =>
      ({ list: params.pageOf(creationBooks(books).devices.filter(each => each.user === user.no)).map(({ user: _, ...device }) => device) }),

    getCa_gatherRelieve({ books, user }) {
      creationBooks(books).devices.forEach(each => each.user === user.no && (each.status = 0))
      return {}
    },
  },
}
