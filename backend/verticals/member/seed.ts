/*
 * Defines the records for levels, gift bags and their orders, and builds the starting data for
 * them. The order of building matters: seedLevels comes first, seedGifts links its bags to those
 * levels, and seedGiftOrders links orders to those bags. The tables refer to each other by
 * position, so moving a row changes what other rows mean. Order times are counted back from the
 * current full hour.
 */
import { combine, picturesOf, type Options } from '../../kits/options'
import { backdropPicture, detailPicture, iconPicture, packPicture, type GoodsKind } from '../../pictures'
import type { Address } from '../../seed/addresses'
import { testUser } from '../../seed/users'
import { hour } from '../../times'

/**
 * Gifts and orders hold references to these objects, and record compares levels by reference. The
 * rank of a user's level is found by `name`, so names must be unique.
 */
export interface Level {
  id: number
  name: string
  icon: string
  sub_title: string
  level_color: string
  level_bg: string
  next_interests: { logo: string; title: string; subtitle: string }[]
  /** `time` is the term in months, 0 for permanent. Amounts in cents. */
  packages: { title: string; price: number; time: number }[]
  /** Upgrade requirements: `tasks` in the old scheme, `conditions` by kind in the new one. */
  tasks: { text: string; current_num: number; max_num: number; link_id: string }[]
  /**
   * Keyed by the kind of requirement. Each kind has `status` and `rate` and adds fields of its
   * own.
   */
  conditions: Record<string, Record<string, unknown> & { status: 0 | 1; rate: number }>
}

/**
 * A level takes the first few of these, so the order decides which benefits the lower levels get.
 */
const interests: [icon: string, title: string, subtitle: string][] = [
  ['commission', '返佣提升', '自购更省'], ['coupon', '专享优惠', '每月 3 券'], ['express', '包邮特权', '不限次数'], ['service', '专属客服', '优先接待'],
  ['gift', '生日礼包', '当月领取'], ['points', '双倍积分', '购物即享'], ['security', '极速退款', '先行赔付'], ['school', '商学院', '课程全开'],
]

/**
 * `ground` and the `interests` count are inputs for level_bg and next_interests and don't reach
 * the finished Level.
 */
type Seed = Pick<Level, 'name' | 'sub_title' | 'level_color' | 'packages' | 'tasks' | 'conditions'> & { ground: string; interests: number }

/**
 * Sorted from lowest to highest. The position is the rank that grant compares, and the gift and
 * order tables use it as an index.
 */
const levels: Seed[] = [
  {
    name: '银牌会员', sub_title: '新朋友的第一份礼遇', level_color: '#414b5c', ground: '#d5dde9', interests: 3,
    packages: [{ title: '银牌月卡', price: 9_90, time: 1 }],
    tasks: [{ text: '完成首笔订单', current_num: 1, max_num: 1, link_id: 'home' }],
    conditions: { self_purchase_order: { status: 1, rate: 0.5, order_num: 2, order_price: '100.00' } },
  },
  {
    name: '金牌会员', sub_title: '自购返佣提升至 8%', level_color: '#6b4410', ground: '#f6d9a2', interests: 4,
    packages: [{ title: '金牌季卡', price: 39_90, time: 3 }, { title: '金牌年卡', price: 128_00, time: 12 }, { title: '金牌终身卡', price: 398_00, time: 0 }],
    tasks: [
      { text: '累计自购满 10 笔订单', current_num: 7, max_num: 10, link_id: 'home' },
      { text: '邀请 3 位好友注册', current_num: 3, max_num: 3, link_id: 'app_invitation' },
      { text: '完善个人资料', current_num: 3, max_num: 5, link_id: 'my' },
    ],
    conditions: {
      self_purchase_order: { status: 1, rate: 0.7, order_num: 10, order_price: '1000.00' },
      recommend_user: { status: 1, rate: 1, recommend_user_num: 3, recommend_user_order_num: 3, recommend_user_order_price: '300.00' },
      second_user: { status: 0, rate: 0, second_user_num: 0, second_user_order_num: 0, second_user_order_price: '0.00' },
    },
  },
  {
    name: '钻石会员', sub_title: '团队收益全面开启', level_color: '#3b3170', ground: '#d3cdf5', interests: 6,
    packages: [{ title: '钻石季卡', price: 99_00, time: 3 }, { title: '钻石年卡', price: 298_00, time: 12 }],
    tasks: [
      { text: '累计自购满 50 笔订单', current_num: 7, max_num: 50, link_id: 'home' },
      { text: '团队金牌会员满 10 人', current_num: 2, max_num: 10, link_id: 'app_invitation' },
    ],
    conditions: {
      recommend_user_level: { status: 1, rate: 0.29, level_name: '金牌会员', recommend_user_num: 10 },
      balance: { status: 1, rate: 0.163, yugu_balance: '2000.00', jiesuan_balance: '1000.00', total_balance: '3000.00' },
      recommend_merchant: { status: 1, rate: 0, recommend_num: 1, total_num: 3, include_self: 1 },
    },
  },
  {
    name: '黑金会员', sub_title: '与平台一起成长', level_color: '#f0d3a0', ground: '#37302e', interests: 8,
    packages: [{ title: '黑金年卡', price: 998_00, time: 12 }, { title: '黑金终身卡', price: 2_998_00, time: 0 }],
    tasks: [],
    conditions: {
      team_yeji: { status: 1, rate: 0.08, total_team_yeji: '500000.00', big_team_yeji: '300000.00', small_team_yeji: '100000.00' },
      line: { status: 1, rate: 0.25, line_num: 4, line_user_num: 20, level_name: '金牌会员' },
    },
  },
]

/**
 * The second row, at position 1, gets id 22 and the first 4 interests. The copy is shallow, so
 * packages, tasks and conditions are the same objects in each result.
 */
export const seedLevels = (): Level[] => levels.map(({ ground, interests: count, ...level }, at) => ({
  ...level,
  id: 21 + at,
  icon: iconPicture('vip'),
  level_bg: backdropPicture(ground, '#f6f5f3'),
  next_interests: interests.slice(0, count).map(([icon, title, subtitle]) => ({ logo: iconPicture(icon), title, subtitle })),
}))

/**
 * Prices, shipping fee and discount are in cents. The buyer pays price + express_price - discount.
 */
export interface Gift {
  id: number
  title: string
  main_img: string
  banner_img: string
  detail: string
  /** 1: on sale. */
  status: 0 | 1
  price: number
  /**
   * A higher comparison price for display; it takes no part in the sums of an order.
   */
  line_price: number
  express_price: number
  /** The discount for members of any level. */
  discount: number
  recommend_reason: string
  /** The level that it grants, and the term in months; 0 for permanent. */
  level: Level
  months: number
  is_elec_card: 0 | 1
  /**
   * Each SKU belongs to one gift, and handlers find the gift by searching these lists.
   */
  skus: GiftSku[]
}

export interface GiftSku {
  id: number
  spec_img: string
  /**
   * Goes down by one when an order is placed and up again when it closes unpaid.
   */
  stock: number
  spec_values: { level: number; spec_name: string; spec_value: string }[]
}

/**
 * `level` is a position in the level table, not an id. `more` replaces the default values that
 * seedGifts fills in.
 */
type Row = [what: GoodsKind | 'card', title: string, level: number, months: number, price: number, options: Options, more?: Partial<Gift>]

/**
 * Ids count up from 301 by position and seedGiftOrders picks gifts by position, so new rows belong
 * at the end.
 */
const gifts: Row[] = [
  ['tea', '云顶春茶礼盒 明前龙井 250g', 1, 12, 168_00, { 包装: ['雅致礼盒', '随行罐装'] }, { recommend_reason: '明前头采，一芽一叶。送长辈、待客都拿得出手，还能直接升级金牌会员。' }],
  ['honey', '秦岭土蜂蜜三瓶装 会员礼', 1, 12, 128_00, { 规格: ['百花蜜', '洋槐蜜', '枣花蜜'] }],
  ['hoodie', '纯棉圆领卫衣 会员定制款', 1, 12, 199_00, { 尺码: ['S', 'M', 'L'], 版型: ['宽松'] }, { discount: 20_00 }],
  ['serum', '焕亮精华套装 三件礼盒', 2, 12, 398_00, { 肤质: ['干性', '混合性'] }, { recommend_reason: '水、乳、精华一次配齐，回购率 68%。' }],
  ['kettle', '恒温电热水壶 家庭装', 1, 3, 159_00, { 颜色: ['奶白', '墨绿'] }, { express_price: 10_00 }],
  ['card', '全家影音年卡 电子卡密', 1, 12, 188_00, { 类型: ['星河视频', '蓝鲸影视'] }, { is_elec_card: 1 }],
  ['wine', '酒庄直供干红 双支礼盒', 2, 12, 468_00, { 年份: ['2021', '2019', '典藏'] }],
  ['earbuds', '主动降噪耳机 会员专享', 2, 12, 399_00, { 颜色: ['云白', '石墨'] }],
  ['mooncakes', '中秋月饼礼盒 八枚装', 1, 12, 138_00, { 口味: ['广式', '苏式'] }, { status: 0 }],
  ['massage', '肩颈按摩仪 热敷款', 2, 0, 599_00, { 颜色: ['珍珠白'] }],
  ['nuts', '每日坚果 30 天大礼包', 1, 12, 129_00, { 口味: ['原味', '海盐'] }],
  ['riceCooker', '低糖电饭煲 4L', 1, 12, 299_00, { 颜色: ['奶白', '雾蓝'] }],
  ['perfume', '木质调香氛礼盒', 2, 12, 428_00, { 香型: ['雪松', '白茶'] }],
  ['vacuum', '无线吸尘器 黑金升级礼', 3, 12, 1_280_00, { 颜色: ['银灰'] }, { recommend_reason: '一次买齐全屋清洁，黑金权益随单生效。' }],
]

export const seedGifts = (all: readonly Level[]): Gift[] => gifts.map(([what, title, level, months, price, options, more], at) => {
  // SKU ids are built from this one: the first gift is 301 and its SKUs are 30101, 30102 and so
  // on.
  const id = 301 + at
  // The card has a single picture for all its variants, which is why the SKUs below fall back to
  // the first one.
  const pictures = what === 'card' ? [packPicture('影音年卡', 'card')] : picturesOf(what, id, options)
  // line_price is about 1.4 times the price in whole yuan: 168.00 gives 235.2, rounded to 235.00.
  // At positions 3, 8 and 13 the SKUs after the first have no stock, which gives sold-out variants
  // to show. `more` is spread last so that it wins over the defaults.
  return {
    id, title, main_img: pictures[0]!, banner_img: pictures.join(), status: 1, price, line_price: Math.round(price * 0.014) * 100,
    detail: `<p>购买本礼包即可获得${all[level]!.name}权益。</p>${what === 'card' ? '' : `<img src="${detailPicture(what, id)}">`}`,
    express_price: 0, discount: 0, recommend_reason: '', level: all[level]!, months, is_elec_card: 0,
    skus: combine(options).map(({ picture, spec_values }, n) => ({
      id: id * 100 + n + 1, spec_img: pictures[picture] ?? pictures[0]!, stock: at % 5 === 3 && n ? 0 : 60 + n, spec_values,
    })),
    ...more,
  }
})

/** A level that was bought as a package. */
export interface LevelOrder {
  order_no: string
  /**
   * The user's `no`, not the `uid`.
   */
  user: string
  level: Level
  title: string
  /**
   * The term in months, 0 for permanent, copied from the package.
   */
  time: number
  pay_price: number
  created_at: number
  /**
   * Missing until the order is paid; the order list and the payment both test for it.
   */
  pay_time?: number
  received_at?: number
}

/**
 * The optional times are filled in as the order moves on, and handlers test them to decide what to
 * show.
 */
export interface GiftOrder {
  order_no: string
  /** The id used for payment. */
  trade_id: string
  user: string
  /** 1 to pay, 2 to ship, 3 and 4 shipped, 5 received, -1 cancelled. */
  order_status: number
  gift: Gift
  sku: GiftSku
  /**
   * Fixed when the order is made, in cents.
   */
  pay_price: number
  address: Address
  remarks: string
  close_reason: string
  created_at: number
  pay_type?: number
  pay_time?: number
  /**
   * Once set, the parcel number, carrier and trail appear.
   */
  shipped_at?: number
  received_at?: number
}

/** Rounded, so that two instances get the same data. */
const wholeHour = () => Math.floor(Date.now() / hour) * hour

export const seedLevelOrders = (all: readonly Level[]): LevelOrder[] => {
  // The numbers are positions in the level table and in that level's packages.
  const bought: [user: string, level: number, pack: number][] = [
    ['100003', 0, 0], ['100004', 1, 0], [testUser.no, 0, 0], ['100005', 0, 0], ['100003', 1, 1], [testUser.no, 0, 0],
  ]
  return bought.map(([user, index, pack], at) => {
    const level = all[index]!
    const { title, price, time } = level.packages[pack]!
    // Six orders 300 hours apart, oldest first: the first lies 1800 hours back and the last 300.
    // Each is paid a minute later.
    const created_at = wholeHour() - (bought.length - at) * 300 * hour
    const pay_time = created_at + hour / 60
    return { order_no: `HY${created_at}${at}`, user, level, title, time, pay_price: price, created_at, pay_time, received_at: pay_time }
  })
}

export function seedGiftOrders(all: readonly Gift[], address: Address): GiftOrder[] {
  // Pairs of status and gift position. The unpaid order comes last because the last one is dated
  // to the current hour, which keeps it within the payment timeout of a day.
  const own = [[5, 5], [-1, 0], [5, 1], [5, 2], [5, 4], [-1, 6], [5, 7], [4, 11], [3, 0], [3, 2], [2, 3], [1, 1]] as const
  // Users repeat every 3 rows and statuses every 4, so the combinations vary. Row 3 is user 100003
  // with a cancelled order for gift 3.
  const team = Array.from({ length: 13 }, (_, n) => [['100003', '100004', '100005'][n % 3]!, [5, 3, 5, -1][n % 4]!, n] as const)
  const bought = [...team, ...own.map(([status, index]) => [testUser.no, status, index] as const)]
  return bought.map(([user, order_status, index], at) => {
    const gift = all[index]!
    const created_at = wholeHour() - (bought.length - at - 1) * 20 * hour
    // Status 1 is unpaid and higher ones are paid. Among cancelled orders, those of the test user
    // were never paid, while those of the team were.
    const paid = order_status > 0 ? order_status > 1 : user !== testUser.no
    // Payment follows after 2 minutes, shipping after 8 hours and receipt after 19. Spreading
    // false adds nothing, so steps not yet reached leave their fields out. Each order gets its own
    // copy of the address, and the stock is not reduced for these orders.
    return {
      order_no: `LB${created_at}${at}`, trade_id: `T${created_at}${at}`, user, order_status, gift, sku: gift.skus[0]!,
      pay_price: gift.price + gift.express_price - gift.discount, address: { ...address },
      remarks: at % 4 ? '' : '工作日请放前台，谢谢', close_reason: order_status === -1 ? '不想要了' : '', created_at,
      ...paid && { pay_type: at % 3 + 1, pay_time: created_at + hour / 30 },
      ...order_status > 2 && { shipped_at: created_at + 8 * hour },
      ...order_status === 5 && { received_at: created_at + 19 * hour },
    }
  })
}
