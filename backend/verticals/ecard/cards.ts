import { userByNo, type Books } from '../../books'
import { move, yuan } from '../../money'
import { matches } from '../../searching'
import { Done, refuse, type MemberCall, type Service } from '../../server/call'
import { checkTradingPassword } from '../../services/user'
import { timeText } from '../../times'
import { memberBooks } from '../member/books'
import { grant } from '../member/levels'
import { cardBooks, freeCards, give, isExpired } from './books'
import { type Batch, type Card, type Reservation } from './seed'

export const cards: Service = {
  guest: {
    getEc_getActiveRule: () => '<p>1. 卡号与卡密请向发卡人索取，实体卡请刮开背面涂层。</p><p>2. 激活后积分与会员等级立即到账，不可转让、不可退换。</p><p>3. 会员等级低于卡片所赠等级时升级，同于或高于时保持不变。</p>',
  },

  member: {
    getEc_checkUser: ({ books, user }) => void (cardBooks(books).traders.has(user.no) || refuse('暂无购卡权限')),

    getEc_cardList({ books, params, user }) {
      const type = params.choice('type', [1, 2], { or: 0 })
      const name = params.text('car_name', { or: '' })
      const order = params.text('order_id', { or: '' })
      const size = params.integer('car_num', { or: undefined })
      const rows = cardBooks(books).batches.filter(({ product, ...each }) => each.user === user.no && (!type || product.type === type)
        && matches(product.card_name, name) && (!order || String(each.order_id) === order) && (size === undefined || each.size === size))
      return { data: params.pageOf(rows.sort((a, b) => b.created_at - a.created_at), 10, 'page_size').map(batch => batchRow(books, batch)) }
    },

    getEc_export(call) {
      const batch = ownBatch(call, 'order_id')
      const lines = inBatch(call.books, batch).map(({ card_no, card_password }) => `${card_no}\t,${card_password}\r\n`)
      const path = `/uploads/export/${batch.id}-${Date.now()}.csv`
      call.books.files.set(path, { type: 'text/csv; charset=utf-8', body: Buffer.from(`\ufeff卡号,卡密\r\n${lines.join('')}`) })
      return path
    },

    getEc_myCardList(call) {
      const state = call.params.choice('activate', [0, 1, 2])
      const rows = inBatch(call.books, ownBatch(call, 'lot_no')).filter(card => stateOf(card) === state)
      return { list: call.params.pageOf(rows, 10, 'page_size').map(card => cardRow(call.books, card)) }
    },

    getEc_assignList(call) {
      const batch = ownBatch(call, 'parent_order_id')
      const rows = cardBooks(call.books).transfers.filter(({ from }) => from === batch).reverse()
      return call.params.pageOf(rows, 10, 'page_size').map(({ id, to, cards: given }) => ({
        id, user: { nickname: userByNo(call.books, to.user)!.nickname }, all_goods_num: to.size, created_at: timeText(to.created_at),
        assign_remark: given.map(({ card_no }) => card_no).join(','), end_time: timeText(to.end_time), orderGoods: [{ card_name: to.product.card_name }],
      }))
    },

    getEc_assignListItem({ books, params, user }) {
      const id = params.id('order_id')
      const transfer = cardBooks(books).transfers.find(each => each.id === id && each.from.user === user.no) ?? refuse('划拨记录不存在')
      const { to, cards: given } = transfer
      return {
        list: params.pageOf(given).map(({ card_no, card_password, active_at }) => ({
          card_name: to.product.card_name, card_no, card_password, updated_at: timeText(to.created_at), active_at: timeText(active_at),
        })),
      }
    },

    postEc_assign(call) {
      const { books, params, user } = call
      const own = cardBooks(books)
      const batch = ownBatch(call, 'order_sn')
      const account = params.text('account', { max: 11 })
      const num = params.integer('num', { min: 1 })
      checkTradingPassword(user, params.text('pwd'))
      const receiver = books.users.find(({ no, mobile }) => [no, mobile].includes(account)) ?? refuse('会员不存在')
      if (receiver === user) refuse('不能划拨给自己')
      if (batch.product.type !== 1) refuse('实体卡不支持划拨')
      if (num > freeCards(own, batch).length) refuse('剩余卡数量不足')
      give(own, batch, num, receiver.no)
      return new Done('划拨成功')
    },

    getEc_activeCard({ books, params, user }) {
      const [number, password] = [params.text('card_no'), params.text('card_pwd')]
      const card = cardBooks(books).cards.find(({ card_no, card_password }) => card_no === number && card_password === password)
        ?? refuse('卡号或卡密错误')
      if (card.active_at) refuse('该卡已被激活')
      if (isExpired(card)) refuse('该卡已失效')
      const { card_name, point, level } = card.batch.product
      Object.assign(card, { active_at: Date.now(), holder: user.no })
      if (point) move(books, user, 'credit1', point * 100, { type: 1, name: '卡密激活', remarks: card_name })
      const granted = memberBooks(books).levels.find(({ name }) => name === level)
      if (granted) grant(books, user.no, granted, 0)
      return new Done('激活成功')
    },

    getEc_holderList({ books, params, user }) {
      const held = cardBooks(books).cards.filter(({ holder }) => holder === user.no).sort((a, b) => b.active_at! - a.active_at!)
      return {
        list: params.pageOf(held, 10, 'page_size').map(({ card_no, active_at, batch: { product } }) => ({
          card_no, active_at: timeText(active_at), card_name: product.card_name, type: product.type, point: product.point,
          level_name: product.level,
        })),
      }
    },

    getTo_travelRecord({ books, params }) {
      const card = params.text('activate_card_uid')
      const settled = params.choice('settle_status', [4], { or: 0 })
      const rows = cardBooks(books).reservations.filter(each => each.card.card_no === card && (!settled || each.settlement_amount > 0))
      return { list: params.pageOf(rows, 10, 'page_size').map(each => reservationRow(books, each)) }
    },

    getTo_travelDetail({ books, params }) {
      const id = params.id('order_id')
      return reservationRow(books, cardBooks(books).reservations.find(each => each.id === id) ?? refuse('预约记录不存在'))
    },
  },
}

function ownBatch({ books, params, user }: MemberCall, field: string): Batch {
  const id = params.id(field)
  return cardBooks(books).batches.find(each => each.id === id && each.user === user.no) ?? refuse('批次不存在')
}

const inBatch = (books: Books, batch: Batch) => cardBooks(books).cards.filter(card => card.batch === batch)

/** 0 not activated, 1 activated, 2 expired. */
const stateOf = (card: Card) => (card.active_at ? 1 : isExpired(card) ? 2 : 0)

function batchRow(books: Books, batch: Batch) {
  const { id, order_id, giver, size, created_at, end_time, product: { card_name, type, point, level } } = batch
  const given = cardBooks(books).transfers.filter(({ from }) => from === batch)
  return {
    id, order_id, all_goods_num: size, active_num: inBatch(books, batch).filter(card => card.active_at).length,
    assign_num: given.reduce((sum, { cards: moved }) => sum + moved.length, 0),
    ...giver && { user_from: { nickname: userByNo(books, giver)!.nickname } },
    point, level_name: level, created_at: timeText(created_at), orderGoods: [{ card_name, type, end_time: timeText(end_time) }],
  }
}

function cardRow(books: Books, { card_no, card_password, batch, active_at, holder }: Card) {
  const { avatar = '', nickname = '' } = userByNo(books, holder) ?? {}
  return {
    card_name: batch.product.card_name, card_no, card_password, created_at: timeText(batch.created_at), end_time: timeText(batch.end_time),
    active_at: timeText(active_at), avatar, nickname, activate_card_uid: active_at ? card_no : '',
  }
}

function reservationRow(books: Books, { id, card, goods_name, order_no, user_list, settlement_amount, created_at }: Reservation) {
  const { nickname, mobile } = userByNo(books, card.holder)!
  return {
    id, goods_name, order_no, user: { nickname, mobile }, user_list, settlement_amount: yuan(settlement_amount),
    created_at: timeText(created_at),
  }
}
