/*
 * Derives the detail-page fields of a product from its id and pictures alone, so the same id gives
 * the same badges, parameters and reviews. `goodsPage` decides how many reviews there are, and
 * `review` builds each from its index by stepping through fixed lists. Only the review times
 * depend on the clock, rounded down to the hour.
 */
import { faceOf, iconPicture, logoPicture } from '../pictures'
import { hour } from '../times'

export interface Review {
  avatar: string
  nickname: string
  content: string
  star_level: number
  created_at: number
  /**
   * Every third review has pictures, starting with the first: reviews 0, 3 and 6 take up to 1, 4
   * and 3 of the product's.
   */
  img_url: string[]
  /**
   * Seeded reviews of three stars or fewer get one reply, two hours later; better ones get none.
   */
  reply: { logo: string; name: string; created_at: number; reply_content: string }[]
  /** The order and the SKU that it belongs to. */
  order_no?: string
  sku_id?: number
}

/** A field that buyers fill in at checkout, such as a name to engrave. */
export interface OrderParameter {
  id: number
  param_name: string
  prompts: string
  require_type: 0 | 1
}

/** Product fields used only on the detail page. */
export interface GoodsPage {
  /** Badges, shown over the pictures ("left") or before the title ("top"). */
  tag: { tag_position: 'left' | 'top'; tag_img: string; tag_name: string }[]
  param_value: { title: string; content: string }[]
  param_form: OrderParameter[]
  reviews: Review[]
  /** 1: members pay less. */
  open_level_buy: 0 | 1
  is_by_limit: 0 | 1
  total_by_count: number
  once_min_by_count: number
  once_max_by_count: number
  is_renzhong_goods: 0 | 1
}

const opinions: [stars: number, text: string][] = [
  [5, '收到比想象中还要好，做工很细致，包装也很用心，已经推荐给同事了。'],
  [5, '用了一周才来评价，质量没得说，这个价位真的很值。'],
  [5, '物流很快，第二天就到了。颜色和图片一样，没有色差。'],
  [5, '第二次回购了，家里人都说好用，客服回复也很及时。'],
  [3, '整体还可以，就是盒子有一点点压痕，不影响使用。'],
  [5, '朋友推荐来的，果然没有踩雷，细节处理得很到位，后面还会再来。'],
  [2, '等了五天才发货，催了两次客服才有回复，东西本身还行。'],
  [4, '送给爸妈的礼物，他们很喜欢，操作也简单。'],
  [5, '性价比很高，活动价入手很划算，推荐！'],
]
const buyers = ['小**鱼', '林**', 'M***o', '爱吃橙子的猫', '周**安', '南风', '阿***', '七月半']

const materials = ['优选环保材质', '食品级材质', '亲肤面料', '加厚耐用材质']

export function goodsPage(id: number, pictures: string[]): GoodsPage {
  // No product gets both badges, as the first needs an odd id and the second an even one. The
  // review count is 0 when the id is a multiple of 9 and at most 32; product 4 gets 2 * 4 = 8.
  return {
    tag: [
      ...id % 4 === 1 ? [{ tag_position: 'top' as const, tag_img: iconPicture('flash', 'red'), tag_name: '热卖' }] : [],
      ...id % 6 === 2 ? [{ tag_position: 'left' as const, tag_img: iconPicture('new', 'orange'), tag_name: '新品' }] : [],
    ],
    param_value: [
      { title: '商品编号', content: `VL${String(id).padStart(6, '0')}` },
      { title: '材质', content: materials[id % materials.length]! },
      { title: '售后服务', content: '全国联保，七天无理由退换货' },
    ],
    param_form: [],
    // Every fourth product has many reviews.
    reviews: Array.from({ length: ((id * 5) % 9) * (id % 4 ? 1 : 4) }, (_, n) => review(id, n, pictures)),
    open_level_buy: 0,
    is_by_limit: 0,
    total_by_count: 0,
    once_min_by_count: 0,
    once_max_by_count: 0,
    is_renzhong_goods: 0,
  }
}

function review(id: number, n: number, pictures: string[]): Review {
  const [star_level, content] = opinions[(id * 3 + n) % opinions.length]!
  // Puts reviews 31 hours apart, newest first. The newest is at least five hours old, which keeps
  // a reply two hours later in the past.
  const created_at = (Math.floor(Date.now() / hour) - n * 31 - id % 23 - 5) * hour
  const nickname = buyers[(id + n) % buyers.length]!
  return {
    avatar: faceOf(nickname), nickname, content, star_level, created_at,
    img_url: n % 3 ? [] : pictures.slice(0, 1 + n % 4),
    reply: star_level > 3 ? [] : [{
      logo: logoPicture('客服'), name: '商家客服', created_at: created_at + 2 * hour, reply_content: '非常抱歉给您带来不便，我们已经反馈给仓库，后续会做得更好。',
    }],
  }
}
