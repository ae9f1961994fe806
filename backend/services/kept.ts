import type { User } from '../books'
import type { Favourite, Visit } from '../seed/kept'
import { Done, refuse, type MemberCall, type Service } from '../server/call'
import { day } from '../times'
import { anyGoods, goodsRow, minOf } from './shop'

/** The time filters of the favourites list. */
const spans = [{ id: 1, name: '近一周', days: 7 }, { id: 2, name: '近一个月', days: 30 }, { id: 3, name: '近三个月', days: 90 }]

const ownedBy = ({ no }: User) => (each: { user: string }) => each.user === no
const pinnedFirst = (a: { pinned?: boolean }, b: { pinned?: boolean }) => Number(b.pinned ?? false) - Number(a.pinned ?? false)

/** Favourite goods, followed shops and browsing history. */
export const kept: Service = {
  member: {
    postSh_statistic: () => ({ time: spans.map(({ id, name }) => ({ id, name })) }),

    postSh_collectList(call) {
      const { books, params, user } = call
      const span = params.choice('time_type', spans.map(({ id }) => id), { or: undefined })
      const since = span ? Date.now() - spans[span - 1]!.days * day : 0
      const cheaperOnly = params.choice('price', [1], { or: undefined })
      const own = books.collected
        .filter(each => ownedBy(user)(each) && each.at >= since && (!cheaperOnly || isCheaper(call, each)))
        .sort((a, b) => pinnedFirst(a, b) || b.at - a.at)
      return {
        list: params.pageOf(own).map(({ goods: id, pinned }) => {
          const { goods_type, main_img, title, min_price, min_points, min_line_price, sale_num } = goodsRow(anyGoods(books, id))
          return {
            id: 900_000 + id, goods_id: id, goods_type, main_img, title, price: min_price, min_points, min_line_price,
            collect: Math.ceil(sale_num / 9) + 1, is_top: Number(pinned ?? false),
          }
        }),
      }
    },

    postSh_topCollect({ books, params, user }) {
      const id = params.id('good_id')
      const own = books.collected.find(each => ownedBy(user)(each) && each.goods === id) ?? refuse('您未收藏该商品')
      return pin(own, params.choice('is_top', [0, 1]))
    },

    postSh_followList(call) {
      const { books: { mall, visits }, params, user } = call
      const seen = (spid: number) =>
        Math.max(0, ...visits.filter(each => ownedBy(user)(each) && anyGoods(call.books, each.goods).spid === spid).map(({ at }) => at))
      const newGoods = (spid: number) => mall.goods.slice(-12).filter(goods => goods.spid === spid).length
      const [recent, fresh] = [params.choice('lately_look', [0, 1]), params.choice('lately_new', [0, 1])]
      const own = mall.followed
        .filter(each => ownedBy(user)(each) && (!recent || seen(each.spid)) && (!fresh || newGoods(each.spid)))
        .reverse()
        .sort((a, b) => pinnedFirst(a, b) || (recent ? seen(b.spid) - seen(a.spid) : 0))
      return {
        list: params.pageOf(own).map(({ spid, pinned }) => {
          const { logo, name, fans, star_level } = mall.merchants.find(({ id }) => id === spid)!
          return {
            spid, logo, name, new_goods_count: newGoods(spid), score: star_level, is_top: Number(pinned ?? false),
            fans: fans + mall.followed.filter(each => each.spid === spid).length,
          }
        }),
      }
    },

    postSh_isTop({ books, params, user }) {
      const spid = params.id('spid')
      const own = books.mall.followed.find(each => ownedBy(user)(each) && each.spid === spid) ?? refuse('您未关注该店铺')
      return pin(own, params.choice('status', [0, 1]))
    },

    postSh_topFoot({ books, params, user }) {
      const month = params.text('end_time', { or: '', pattern: /^\d{4}-\d{1,2}$/ })
      const own = books.visits
        .filter(each => ownedBy(user)(each) && (!month || isIn(month, each)))
        .sort((a, b) => b.at - a.at)
      const groups: { time_interval: string; goods_list: object[] }[] = []
      for (const { goods: id, at } of params.pageOf(own)) {
        const time_interval = dayName(at)
        if (groups.at(-1)?.time_interval !== time_interval) groups.push({ time_interval, goods_list: [] })
        const is_collect = Number(books.collected.some(each => ownedBy(user)(each) && each.goods === id))
        groups.at(-1)!.goods_list.push({ ...goodsRow(anyGoods(books, id)), is_collect })
      }
      return { list: groups }
    },

    postSh_delUserFoot({ books, params, user }) {
      const gone = params.ids('goods_id')
      books.visits = books.visits.filter(each => !ownedBy(user)(each) || !gone.includes(each.goods))
      return new Done('删除成功')
    },
  },
}

const isCheaper = ({ books }: MemberCall, { goods, price }: Favourite) => price !== undefined && minOf(anyGoods(books, goods), 'price') < price

function pin(own: { pinned?: boolean }, wanted: 0 | 1) {
  own.pinned = Boolean(wanted)
  return new Done(wanted ? '置顶成功' : '已取消置顶')
}

function isIn(month: string, { at }: Visit) {
  const [year, number] = month.split('-').map(Number)
  const date = new Date(at)
  return date.getFullYear() === year && date.getMonth() + 1 === number
}

function dayName(time: number) {
  const date = new Date(time)
  const daysAgo = [0, 1].find(days => new Date(Date.now() - days * day).toDateString() === date.toDateString())
  return ['今天', '昨天'][daysAgo ?? 2] ?? `${date.getMonth() + 1}月${date.getDate()}日`
}
