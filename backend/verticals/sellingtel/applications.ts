import { userByNo } from '../../books'
import { newNumber } from '../../kits/orders'
import { parcelNumber, usualCarrier } from '../../kits/parcels'
import { yuan } from '../../money'
import { regionPath, regions, type Region } from '../../regions'
import { sharesOf } from '../../seed/commissions'
import { blame, Done, refuse, type MemberCall, type Service } from '../../server/call'
import { timeText } from '../../times'
import { phoneCardBooks } from './books'
import type { CardOrder, PhoneCard } from './seed'

const codeOf = ({ id }: PhoneCard) => `HK${60_000 + id}`
const onTheWay = (order: CardOrder) => ['shipped', 'signed'].includes(order.orderStatus)
const active = (order: CardOrder) => ['activated', 'first_flushed'].includes(order.orderStatus)
const earned = (order: CardOrder) => order.orderStatus === 'first_flushed' && !order.settled_at

/** The status filters of the user's and the team's lists, numbered from 1. */
const ownStates = [onTheWay, active, earned, (order: CardOrder) => order.settled_at]
const teamStates = [active, earned, (order: CardOrder) => order.settled_at, (order: CardOrder) => order.abnormal]

function page({ books, params }: MemberCall, states: typeof ownStates, belongs: (order: CardOrder) => unknown) {
  const state = states[params.choice('status', ['0', '1', '2', '3', '4']) as unknown as number - 1]
  const rows = phoneCardBooks(books).orders.filter(order => belongs(order) && (!state || state(order))).toReversed()
  return params.pageOf(rows, 10, 'page_size')
}

export default {
  guest: {
    postSe_detail({ books, params }) {
      const id = params.id('goodsId')
      const card = phoneCardBooks(books).cards.find(each => each.id === id) ?? refuse('该号卡已下架')
      const { goodsName, diyName, goodsImg, label, prohibit_region, settle_type, settle_day, first_money } = card
      return {
        goodsCode: codeOf(card), goodsName, diyName, goodsImg, label, prohibit_region, settle_type, settle_day,
        goodsSpec: Number(first_money) ? `激活时需首充 ${Number(first_money)} 元，首充金额实时到账` : '激活即可使用，无需首充',
        goodsDetail: `<p><strong>${goodsName}</strong></p><p>1. 套餐外流量 3 元/GB，通话 0.1 元/分钟，短信 0.1 元/条。</p><p>2. 收卡人须为身份证本人，快递员上门时完成激活。</p><p>3. 套餐自激活当月起生效，首月按天计费。</p>`,
      }
    },
    postSe_address({ params }) {
      const id = params.text('p_id', { or: '' })
      const found = id ? regionPath(id)?.at(-1) : { children: regions() }
      return (found?.children ?? blame(`no region ${id}`)).map(({ code, name }: Region) => ({ id: Number(code), region_name: name }))
    },
  },

  member: {
    postSe_createOrder(call) {
      const { books, params, user } = call
      const { cards, orders } = phoneCardBooks(books)
      const code = params.text('goodCode')
      const card = cards.find(each => codeOf(each) === code) ?? refuse('该号卡已下架')
      const cardName = params.text('cardName', { max: 12 })
      if (params.text('receiverName') !== cardName) blame('a card for one, sent to another')
      params.text('cardNo', { pattern: /^\d{17}[\dXx]$/ })
      const names = ['province', 'city', 'county'].map(field => params.text(field))
      const within = (region: Region | undefined, name: string) => region?.children?.find(each => each.name === name)
      if (!names.reduce(within, { code: '', name: '', children: regions() })) blame(`no such region: ${names.join(' ')}`)
      params.text('receiverAddress')
      orders.push({
        order_no: newNumber('HK', orders), user: user.no, card, cardName, receiverPhone: params.mobile('receiverPhone'),
        orderStatus: 'ordering', abnormal: 0, remark: '', openDesc: '', created_at: Date.now(),
      })
      return new Done('申请提交成功')
    },

    postSe_orderList: call => ({
      list: page(call, ownStates, ({ user }) => user === call.user.no).map(order => ownRow(order, call.user.user_level.name)),
    }),

    postSe_teamOrderList(call) {
      const { books, params, user } = call
      const [from, to] = ['start_date', 'end_date'].map(field => params.text(field, { or: '', pattern: /^\d{4}-\d\d-\d\d$/ }))
      const keyword = params.text('keyword', { or: '' })
      const rows = page(call, teamStates, order => {
        const member = userByNo(books, order.user)!
        const day = timeText(order.created_at).slice(0, 10)
        return member.inviter === user.no && (!from || day >= from) && (!to || day <= to) &&
          (!keyword || [member.mobile, member.no].includes(keyword))
      })
      return {
        list: rows.map(order => ({
          ...row(order), money: yuan(sharesOf(order.card.payout, user.user_level.name).upper),
          nickname: userByNo(books, order.user)!.nickname,
        })),
      }
    },
  },
} satisfies Service

const row = ({ order_no, orderStatus, abnormal, remark, settled_at, card }: CardOrder) => {
  const { goodsImg, operator: type, diyName, goodsName, first_money, settle_type, settle_day } = card
  return {
    order_no, orderStatus, abnormal, remark, settleStatus: settled_at ? 1 : 0, settleTime: timeText(settled_at),
    detail: { goodsImg, type, diyName, goodsName, first_money, settle_type, settle_day },
  }
}

function ownRow(order: CardOrder, level: string) {
  const { cardName, receiverPhone, openDesc, created_at, shipped_at, card } = order
  return {
    ...row(order), money: yuan(sharesOf(card.payout, level).self), cardName, receiverPhone, openDesc, created_at: timeText(created_at),
    expressName: shipped_at ? usualCarrier : '', expressNum: shipped_at ? parcelNumber(shipped_at, card.id) : '',
  }
}
