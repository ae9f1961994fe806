import { groupState } from '../../buyingGroups'
import { yuan } from '../../money'
import { closeOverdue } from '../../orderLife'
import { blame, refuse, type GuestCall, type MemberCall, type Service } from '../../server/call'
import { findQuote, placeQuoted, quoteLines, quoteReply } from '../../services/order'
import { goodsDetail, minOf } from '../../services/shop'
import { day, seconds } from '../../times'
import { activityBooks } from './books'
import type { GroupGoods, OpenGroup } from './groupSeed'
import { lowestPrice, priceOf } from './offers'

/** Group buying: a lower price for users who buy together. Each member has their own mall order. */
export const groups: Service = {
  guest: {
    getSpe_carouselMap: ({ books }) => activityBooks(books).banners.group.map(thumb => ({ thumb })),

    getSpe_list({ books, params }) {
      const { groupGoods, groups: open } = activityBooks(books)
      return { list: params.pageOf(groupGoods.filter(({ ends_at }) => ends_at > Date.now()), 10, 'page_size').map(offer => {
        const users = open.find(each => each.offer === offer && !groupState(each.group))?.group.users ?? []
        return {
          goods_id: offer.goods.id, p_id: offer.id, thumb: offer.goods.main_img, title: offer.goods.title, num: offer.num,
          ...prices(offer), buy_num: users.length, avatars: users.map(({ avatar }) => avatar),
        }
      }) }
    },

    getSpe_goods(call) {
      const offer = findOffer(call)
      const { goods, num, buy_num } = offer
      const detail = goodsDetail(call.books, goods, call.user)
      const { group_price: min_price, price: min_line_price } = prices(offer)
      return { detail: { ...detail, min_price, min_line_price, num, buy_num, all_stock: detail.stock_num } }
    },

    getSpe_getSku(call) {
      const offer = findOffer(call)
      return { list: offer.goods.sku_list.map(sku => ({
        id: sku.id, group_price: yuan(priceOf(offer, sku)), price: yuan(sku.price), weight: sku.weight, inventory: sku.stock,
        spec_img: sku.spec_img, spec_values: sku.spec_values.map(({ spec_name, spec_value }) => ({ spec_name, spec_value })),
      })) }
    },

    getSpe_groupBuyingList(call) {
      const offer = findOffer(call, 'p_id')
      const own = activityBooks(call.books).groups.filter(each => each.offer === offer)
      return own.filter(({ group }) => group.users.length && !groupState(group)).map(({ group: { group_id, num, users, ends_at } }) => ({
        id: group_id, num, left_num: num - users.length, end_time: seconds(ends_at),
        orderUser: users.map(({ nickname, avatar }) => ({ nickname, avatar })),
      }))
    },

    getSpe_groupDetail(call) {
      const { books, user, params } = call
      closeOverdue(books)
      const id = params.id('id')
      const { offer, group, started_at } = activityBooks(books).groups.find(each => each.group.group_id === id) ?? refuse('拼团不存在')
      const own = user && books.sales.orders.findLast(each => each.group === group && each.user === user.no && each.pay_time)
      const { goods } = offer
      return {
        thumb: goods.main_img, goods_name: goods.title, num: group.num, ...prices(offer), status: groupState(group),
        join_status: own ? joinStatus(own, books.sales.afterSales.records) : -1, join_time: own && seconds(own.pay_time!),
        start_time: seconds(started_at), end_time: seconds(group.ends_at),
        users: group.users.map(({ avatar, is_leader }) => ({ avatar, is_leader })),
        goods_id: goods.id, pid: offer.id, goods_info: { share_type: activityBooks(books).shareType },
        landing_url: 'https://m.veloria.example/group?from=app', h5_url: 'https://m.veloria.example/',
        share_info: { wx_mp_original_id: 'gh_0000000000aa' },
      }
    },
  },

  member: {
    postSpe_checkout(call) {
      const { params } = call
      const offer = findOffer(call)
      const id = params.id('goods_sku_id')
      const sku = offer.goods.sku_list.find(each => each.id === id) ?? blame(`group goods ${offer.id} have no SKU ${id}`)
      if (params.integer('number') !== 1) blame('a group buys one each')
      if (!sku.stock) refuse('库存不足')
      const joined = params.has('group_id') ? openGroup(call) : undefined
      const quote = quoteLines(call, [{ goods: offer.goods, sku, number: 1, price: priceOf(offer, sku) }], { order: { order_type: 3 } })
      quoted.set(quote, { offer, joined })
      return { ...quoteReply(call.books, quote), avatars: joined?.group.users.map(({ avatar }) => avatar) ?? [] }
    },

    postSpe_pay(call) {
      const { books, params } = call
      const quote = findQuote(call)
      const { offer, joined } = quoted.get(quote) ?? blame('this was not quoted for a group')
      if (params.id('group_id', { or: undefined }) !== joined?.group.group_id) blame('another group than the quoted one')
      const { group } = joined ? openGroup(call) : begin(call, offer)
      quote.order = { order_type: 3, group }
      const { trade_id, total_amount } = placeQuoted(call, quote, { remarksFor: () => params.text('remark', { or: '' }) })
      return { shop_trade_id: trade_id, shop_total_amount: total_amount, shop_order_no: books.sales.orders.at(-1)!.order_no }
    },
  },
}

/** Maps a quote to its offer and the group that it joins. */
const quoted = new WeakMap<object, { offer: GroupGoods; joined?: OpenGroup }>()

function findOffer({ books, params }: GuestCall, field = 'pid'): GroupGoods {
  const [id, goods] = [params.id(field), params.id('goods_id')]
  return activityBooks(books).groupGoods.find(each => each.id === id && each.goods.id === goods) ?? refuse('拼团活动已结束')
}

/** The group named by the request. Refuses if the user can't join it. */
function openGroup({ books, params, user }: MemberCall): OpenGroup {
  const id = params.id('group_id')
  const found = activityBooks(books).groups.find(each => each.group.group_id === id) ?? refuse('拼团不存在')
  if (groupState(found.group) === 1) refuse('该团已满员，请重新开团')
  if (groupState(found.group) === 2) refuse('该团已结束，请重新开团')
  if (found.group.users.some(({ no }) => no === user.no)) refuse('您已参加该团，快去邀请好友吧')
  return found
}

/** Starts a group. Others can join once its leader has paid. */
function begin({ books }: MemberCall, offer: GroupGoods): OpenGroup {
  const { groups: all } = activityBooks(books)
  const group_id = Math.max(...all.map(({ group }) => group.group_id)) + 1
  const opened = { offer, started_at: Date.now(), group: { group_id, num: offer.num, users: [], ends_at: Date.now() + day } }
  all.push(opened)
  return opened
}

type Order = MemberCall['books']['sales']['orders'][number]

/** 1 joined, 2 refund requested, 3 refunded, 4 order closed. */
function joinStatus(order: Order, records: MemberCall['books']['sales']['afterSales']['records']): 1 | 2 | 3 | 4 {
  if (order.order_status === 6) return order.close_reason?.includes('退款') ? 3 : 4
  return records.some(each => each.order === order && each.protect_status > 0 && each.protect_status < 5) ? 2 : 1
}

const prices = (offer: GroupGoods) => ({ group_price: yuan(lowestPrice(offer)), price: yuan(minOf(offer.goods, 'price')) })
