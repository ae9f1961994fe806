import { reviewOf } from '../afterSales'
import { move } from '../money'
import type { Review } from '../seed/goodsPages'
import { blame, Done, refuse, type Service } from '../server/call'
import { timeText } from '../times'
import { findOrder } from './orders'
import { pictures } from './refund'
import { anyGoods } from './shop'

/** Extra aspects that buyers can rate. A rating of up to `end` stars asks what was wrong. */
const other_evaluate = [
  { evaluation: '快递包装', end: 3, label: ['包装破损', '包装简陋', '没有封条'] },
  { evaluation: '送货速度', end: 3, label: ['发货太慢', '路上耽搁', '没有按时送达'] },
  { evaluation: '配送服务', end: 2, label: ['态度不好', '没有送上门', '未提前联系'] },
]

const kinds = { 1: [4, 5], 2: [3], 3: [1, 2] }

/** Product reviews. */
export const evaluate: Service = {
  guest: {
    postSh_goodsEvaluate({ books, params }) {
      const id = params.id('good_id')
      const { reviews } = anyGoods(books, id)
      const label = params.choice('label', [1, 2, 3] as const, { or: undefined })
      const of = (kind: 1 | 2 | 3) => reviews.filter(({ star_level }) => kinds[kind].includes(star_level))
      return {
        label: { favorable: of(1).length, medium: of(2).length, negative: of(3).length },
        data: params.pageOf(label ? of(label) : reviews).map(each => ({ ...row(each), time: timeText(each.created_at).slice(0, 10) })),
      }
    },
  },

  member: {
    getSh_otherEvaluate: () => ({ other_evaluate }),

    postSh_addEvaluate(call) {
      const { books, params, user } = call
      const order = findOrder(call)
      const [id, sku] = [params.id('good_id'), params.id('sku_id')]
      const line = order.lines.find(each => each.goods.id === id && each.sku.id === sku) ?? blame(`the order has no SKU ${sku}`)
      if (order.order_status !== 5) refuse('订单还未完成，无法评价')
      if (reviewOf(order, line)) blame('reviewed twice', '您已评价过该商品')
      for (const each of params.list('other_evaluate')) {
        const name = each.text('evaluation')
        const { end } = other_evaluate.find(({ evaluation }) => evaluation === name) ?? blame(`nobody asked about ${name}`)
        if (each.integer('level', { min: 1, max: 5 }) > end && (each.raw.label as unknown[]).length) blame(`${name} was rated well and has faults`)
      }
      const anonymous = params.choice('anonymous', [0, 1])
      const img_url = pictures(params.text('img_url', { or: '' }), books)
      line.goods.reviews.unshift({
        avatar: anonymous ? books.settings.config.avatar : user.avatar, nickname: anonymous ? `${user.nickname[0]}***` : user.nickname,
        content: params.text('content', { max: 100, pattern: /^.{3,}$/s }), star_level: params.integer('star_level', { min: 1, max: 5 }),
        created_at: Date.now(), img_url: img_url ? img_url.split(',') : [], reply: [], order_no: order.order_no, sku_id: line.sku.id,
      })
      // Reviews with pictures earn points.
      const point = img_url ? 20 : 0
      if (point) move(books, user, 'credit1', point * 100, { type: 7, name: '评价奖励', remarks: order.order_no })
      return new Done('评价成功', { point })
    },

    postSh_personEvaluate(call) {
      const order = findOrder(call)
      const id = call.params.id('good_id')
      return order.lines.filter(({ goods }) => goods.id === id).flatMap(line => {
        const own = reviewOf(order, line)
        const sku_spec = line.sku.spec_values.map(each => each.spec_value).join(' ')
        return own ? [{ ...row(own), main_img: line.sku.spec_img, title: line.goods.title, sku_spec }] : []
      })
    },
  },
}

const row = ({ avatar, nickname, content, star_level, created_at, img_url, reply }: Review) => ({
  avatar, nickname, content, star_level, created_at: timeText(created_at), img_url,
  reply: reply.map(each => ({ ...each, created_at: timeText(each.created_at) })),
})
