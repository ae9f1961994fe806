import { matches, searchWord } from '../../searching'
import { refuse, refuseWith, type GuestCall, type Service } from '../../server/call'
import { webPage } from '../../server/webPage'
import { taokeBooks } from './books'
import { copied } from './copied'
import { free } from './free'
import { goods } from './goods'
import { moments } from './moments'
import { offerRow } from './offers'
import { orders } from './orders'
import type { Offer } from './seed'
import { tips } from './tips'

export { taokeBooks }

/** The link target for each kind of partner activity. */
const partners: Record<string, object> = {
  didi: { type: 1, url: webPage('滴滴出行'), params: {} },
  jutuike: { type: 1, url: webPage('聚推客优惠'), params: {} },
  myxq_recharge: { type: 1, url: webPage('话费充值'), params: {} },
  'flash-game': { type: 1, url: webPage('联盟任务'), params: {} },
  meituan: { type: 2, url: webPage('美团外卖红包'), params: {} },
  elem: { type: 2, url: '', params: { appid: 'gh_0000000000e1', page: 'pages/coupon/index?from=veloria' } },
}

const isIn = ({ cid, subcategory }: Offer, category: number | undefined) => !category || [cid, subcategory].includes(category)

/** The goods of a marketplace, by its code: 1 Taobao, 2 JD, 3 Pinduoduo, 4 Vipshop. */
const listOffers = (code: number) => (call: GuestCall) => {
  const { books, params } = call
  const category = params.id('cid', { or: undefined })
  const word = searchWord(call, 'keyword')
  const withCoupon = code !== 4 && params.choice('coupon', [0, 1], { or: 0 }) === 1
  const sort = params.integer('sort', { or: 0, min: 0, max: 4 })
  const rows = taokeBooks(books).marketplaces[code - 1]!.filter(each =>
    isIn(each, category) && (!withCoupon || each.coupon) && matches(each.title, word))
  const weight = (each: Offer) => (sort > 2 ? each.price : code === 4 ? each.price / each.origin_price : each.volume)
  if (sort) rows.sort((a, b) => (sort % 2 ? weight(b) - weight(a) : weight(a) - weight(b)))
  return { list: params.pageOf(rows, 20).map(offerRow) }
}

const lists: Service = {
  guest: {
    postTk_tbList: listOffers(1),
    postTk_jdList: listOffers(2),
    postTk_pddList: listOffers(3),
    postTk_wphList: listOffers(4),

    /** A source's key begins with its marketplace: "jd_hot". */
    postTk_goodsList({ books, params }) {
      params.text('device_value', { pattern: /^[0-9a-f]{16}$/ })
      params.choice('device_type', ['IMEI'])
      const code = ['tb', 'jd', 'pdd', 'wph'].indexOf(params.text('key').split('_')[0]!) + 1 || refuse('商品源不存在')
      const category = params.id('category', { or: undefined })
      const rows = taokeBooks(books).marketplaces[code - 1]!.filter(each => isIn(each, category))
      return { list: params.pageOf(rows.sort((a, b) => b.volume - a.volume), 20).map(offerRow) }
    },

    postTk_goodsCats({ books, params }) {
      params.choice('type', [1, 2, 3, 4])
      const { categories } = books.mall
      const shown = params.choice('level', [1, 2]) === 1 ? categories
        : categories.find(({ id }) => id === params.id('pid'))?.subs.flatMap(({ subs }) => subs) ?? []
      return shown.map(({ id, title, image }) => ({ cid: id, title, icon: image }))
    },

    /** The Suning goods that the operator shows: those with a coupon, sorted by sales. */
    postTk_suningList({ books, params }) {
      params.choice('cid', [1315])
      const rows = taokeBooks(books).marketplaces[4]!.filter(({ coupon }) => coupon).toSorted((a, b) => b.volume - a.volume)
      return { goodsList: params.pageOf(rows).map(offerRow) }
    },
  },
  member: {
    postTk_getActivityLink({ books, params, user }) {
      const { activities, authorised } = taokeBooks(books)
      const activity = activities[params.id('id')] ?? refuse('活动不存在')
      if (!authorised[activity.marketplace].has(user.no)) {
        if (activity.marketplace === 'taobao') refuseWith('TBK10007', '请先完成淘宝授权')
        refuseWith('TBK30007', '请先完成拼多多授权')
      }
      return { url: activity.url }
    },

    postTk_mpThirdActivityLink({ params }) {
      const kind = params.text('type')
      if (kind !== 'duomai') return partners[kind] ?? refuse('活动已下线')
      // Without a URL, the service returns a message for the user in the same field.
      return { type: 1, url: params.has('id') ? webPage('多麦商城') : '该商家活动已结束', params: {} }
    },

    /** For phones with the Taobao SDK. The client submits the SDK's result with `postTk_apiSdkBack`. */
    postTk_IsOauth: () => ({ oauthurl: webPage('淘宝授权') }),
    postTk_apiSdkBack({ books, params, user }) {
      params.text('state')
      params.text('code')
      taokeBooks(books).authorised.taobao.add(user.no)
    },

    /* In production, the marketplace's page reports the authorisation. Here, requesting its URL counts as authorising. */
    postTk_getTBAuthUrl({ books, user }) {
      taokeBooks(books).authorised.taobao.add(user.no)
      return webPage('淘宝授权')
    },
    postTk_getActivityisOuth({ books, user }) {
      taokeBooks(books).authorised.pdd.add(user.no)
      return { oauthurl: webPage('拼多多授权') }
    },
  },
}

export default [lists, goods, copied, orders, free, tips, moments]
