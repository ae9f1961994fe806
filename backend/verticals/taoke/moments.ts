/*
 * Serves guests a feed of posts with a category tree. The seed functions build 64 posts from the
 * marketplaces' offers and the mall's own goods, and both handlers read the result through
 * `momentBooks` without changing it. One returns the tree; the other filters the posts by category
 * and pages them. The category numbers in the tree, in `greetings` and in `seedPosts` are matched
 * by value alone, so they must be changed together.
 */
import { ownBooks, type Books } from '../../books'
import { filmAddress } from '../../film'
import { points, yuan } from '../../money'
import { bannerPicture, faceOf, goodsPicture, logoPicture, type GoodsKind } from '../../pictures'
import { orderOf } from '../../pictures/address'
import type { Goods } from '../../seed/goods'
import type { Service } from '../../server/call'
import { taokeBooks } from './books'
import { marketplaces, type Offer } from './seed'

const icons = { orange: 'moments', green: 'home', blue: 'digital', purple: 'flash' }
const banner = (title: string, subtitle: string, tone: 'orange' | 'green' | 'blue' | 'purple') =>
  ({ image: bannerPicture({ title, subtitle, tone, icon: icons[tone], width: 702, height: 275 }) })

/** A category holds posts directly or has subcategories. */
const seedCategories = () => [
  { id: 1, name: '每日爆款', relation_id: 11, roll_content: [banner('每日爆款', '一键转发 轻松赚佣金', 'orange'), banner('今晚 8 点上新', '先存素材再发圈', 'purple')], subs: [
    { id: 101, name: '居家好物', roll_content: [banner('居家好物', '小物件 大幸福', 'green')] },
    { id: 102, name: '数码潮玩', roll_content: [banner('数码潮玩', '发圈必备', 'blue')] },
    { id: 103, name: '美妆个护', roll_content: [] },
  ] },
  { id: 2, name: '宣传素材', relation_id: 12, roll_content: [banner('宣传素材', '早安晚安 天天有料', 'orange')], subs: [] },
  { id: 3, name: '新手必发', relation_id: 13, roll_content: [], subs: [
    { id: 301, name: '早安', roll_content: [banner('早安', '新的一天从分享开始', 'orange')] }, { id: 302, name: '晚安', roll_content: [] },
  ] },
]

/**
 * `seedPosts` picks a template with `% 8`, so eight entries are needed; a ninth would stay unused.
 */
const praises = [
  (name: string) => `姐妹们冲！${name}这个价格真的不用犹豫，办公室已经人手一件了～`,
  (name: string) => `用了半个月来交作业：${name}，质感在线，细节满分。\n码住慢慢看，评论区有链接👇`,
  (name: string) => `囤货清单第一名：${name}。按需下单，不踩雷！`,
  (name: string) => `被问了好多次的${name}，有券先领券，拍下不用等。`,
  (name: string) => `今天只说一件事：${name}又降价了，比上周便宜一顿饭钱。`,
  (name: string) => `${name}，送人自用都合适，包装很体面，长辈也喜欢🎁`,
  (name: string) => `做了三天功课，最后还是选了${name}，理由都在图里。`,
  (name: string) => `家里已经第二次回购：${name}，省心。`,
]

/** For categories that aren't about goods. */
const greetings: Record<number, string[]> = {
  2: [
    '好东西值得分享，好价格不用等。今天的精选已经备好，打开就能看～', '自购省钱，分享赚钱。每一单返利都看得见。', '周末不打烊，客服在线到晚上十点，有问题随时喊我。',
    '不会挑的看过来：销量、评价、券后价，我都替你比好了。', '新朋友第一单有补贴，拉上家人一起省。', '一部手机，一杯茶的时间，把这周要买的一次配齐☕️',
    '说三遍：先领券，再下单，别忘了确认收货拿返利。', '谢谢每一位老朋友，这个月的福利比上个月更多一点。',
  ],
  301: [
    '早安☀️ 把日子过成自己喜欢的样子。今天也要元气满满呀！', '早上好！先喝一杯温水，再开始忙碌的一天。', '新的一天，从整理好心情开始。早安～', '早安！慢慢来，比较快。',
    '窗外的鸟已经上班了，你也加油🌿', '早安，愿你今天遇到的都是好消息。', '今天的小目标：认真吃早餐，准时下班。', '阳光正好，适合出发。早安！',
  ],
}

/** A short product name: the first words of the title. */
const nameOf = (title: string) => title.split(' ').reduce((name, word) => (name.length < 8 ? `${name} ${word}` : name))

/**
 * Returns the same fields as `ownGoods`, so a post can carry either. The commission is 4% of the
 * price after the coupon, rounded to a cent: 2990 gives 119.6, hence 120.
 */
const outsideGoods = (offer: Offer) => ({
  image: offer.pictures[0], logo: logoPicture(marketplaces[offer.type - 1]!), name: offer.title, coupons: points(offer.coupon),
  commission: yuan(Math.round(offer.price * 0.04)), discount_price: yuan(offer.price), goods_id: offer.goodsid, source: offer.type,
})

/**
 * Takes the price of the first SKU, so `sku_list` must not be empty. The commission is 5% here,
 * and source 99 stays clear of the marketplace codes 1 to 5.
 */
function ownGoods({ id, banner_img, title, sku_list }: Goods) {
  const { price } = sku_list[0]!
  return {
    image: banner_img[0], logo: logoPicture('自营'), name: title, coupons: '0',
    commission: yuan(Math.round(price * 0.05)), discount_price: yuan(price), goods_id: id, source: 99,
  }
}

/**
 * An offer has no field for its kind, so this reads it back from the first picture's address. That
 * address must be one that `orderOf` can parse.
 */
const kindOf = ({ pictures }: Offer) => orderOf(pictures[0]!)!.details[0] as GoodsKind

/** A cover of the video's size, showing the goods' first picture. */
const filmCover = (offer: Offer) =>
  bannerPicture({ title: '开箱实拍', subtitle: nameOf(offer.title), kind: kindOf(offer), width: 640, height: 360 })

/** Posts alternate between pictures, a single item and priced pictures, with an occasional video. */
function seedPosts(books: Books) {
  // One list per marketplace. The `n % 4` below reaches just the first four, so no post shows
  // Suning goods.
  const { marketplaces: offers } = taokeBooks(books)
  return Array.from({ length: 64 }, (_, n) => {
    const type = n % 3 + 1
    // Used for posts of type 2 only; the other types take the offer at `n`.
    const offer = offers[n % 4]![n * 2]!
    // The number of pictures cycles with `n % 5`: post 0 has four, post 5 again four. A
    // single-item post has none, as its `goods` field carries the picture.
    const images = type === 2 ? [] : Array.from({ length: [4, 9, 3, 1, 6][n % 5]! }, (_, at) => {
      // Only priced pictures show several goods; the others show the one that the text is about.
      const each = offers[n % 4]![type === 3 ? n + at : n]!
      // Spread into the picture for type 3 only; for other types the spread of `false` adds
      // nothing.
      const priced = { price: yuan(each.price), goods_id: each.goodsid, source_type: each.type, type: at === 2 ? 1 : 2 }
      return { url: type === 3 ? each.pictures[0] : goodsPicture(kindOf(each), at), ...type === 3 && priced }
    })
    // Categories 3 and 302 are not in this cycle, so their lists are empty.
    const cid = [1, 101, 102, 2, 301, 1, 103, 101][n % 8]!
    // Runs from 0 to 7. A category in `greetings` occurs once in every eight posts, so each of its
    // eight texts is used exactly once.
    const round = Math.floor(n / 8)
    const name = ['好物研究所', '小满的选品日记', '省钱情报局'][n % 3]!
    // Every second single-item post shows the mall's own goods: n = 1, 7, 13 and so on up to 61,
    // so the mall needs at least 62 goods.
    const ownItem = type === 2 && n % 2 ? books.mall.goods[n]! : undefined
    const { title } = ownItem ?? (type === 2 ? offer : offers[n % 4]![n]!)
    // Times grow with `n`, which keeps the newest post first: n = 4 is 31 minutes old, n = 5 two
    // hours. Videos fall on n = 3, 15, 27 and so on, all of type 1, so the cover shows the same
    // offer as the text.
    return {
      id: n + 1, cid, type,
      release: { avatar: faceOf(name), name, time: n < 5 ? `${n * 7 + 3}分钟前` : `${n - 3}小时前` },
      copywriting: { text: greetings[cid]?.[round] ?? praises[(round + n) % 8]!(nameOf(title)) },
      video: n % 12 === 3 ? { status: 1, url: filmAddress(`moment${n}`), image: filmCover(offers[n % 4]![n]!) } : null,
      images,
      goods: type === 2 ? ownItem ? ownGoods(ownItem) : outsideGoods(offer) : null,
      comment: { content: n % 3 ? `下单入口：复制这段话打开App，优惠码 VL${8000 + n}` : '' },
    }
  })
}

export const momentBooks = ownBooks(books => ({ categories: seedCategories(), posts: seedPosts(books) }))

export const moments: Service = {
  guest: {
    getTK_feedCategory: ({ books }) => ({ list: momentBooks(books).categories }),
    postTK_feedList({ books, params }) {
      const { categories, posts } = momentBooks(books)
      const category = params.id('cid')
      // Finds the top-level category, whether `cid` names it or one of its subcategories: 102
      // leads to category 1.
      const lies = categories.find(({ id, subs }) => id === category || subs.some(sub => sub.id === category))
      // The one accepted `relation_id` is that of the top-level category, so 11 for `cid` 102, or
      // 0 if the category is unknown.
      params.choice('relation_id', [lies?.relation_id ?? 0])
      // Matches `cid` exactly, so a parent's list leaves out the posts of its subcategories.
      return { list: params.pageOf(posts.filter(({ cid }) => cid === category), 10, 'page_size') }
    },
  },
}
