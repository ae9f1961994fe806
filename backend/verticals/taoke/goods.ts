import type { Books, User } from '../../books'
import { move, points } from '../../money'
import { matches, searchWord } from '../../searching'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { day, seconds, timeText } from '../../times'
import { taokeBooks } from './books'
import { commissions, findOffer, hasLeave, issueLink, offerRow } from './offers'
import type { KwaiGoods, Offer } from './seed'

const marks = ['tb', 'jd', 'pdd', 'wph', 'sn'] as const
const topLevels = ['金牌会员', '钻石会员']
const canRise = (user: User | undefined) => Number(!topLevels.includes(user?.user_level.name ?? ''))

/** The points, in hundredths, that the coupon costs (at Vipshop: the discount). Suning charges one point per yuan. */
function costOf({ type, coupon, price, origin_price, pointRate }: Offer): number {
  if (!pointRate) return 0
  const saved = type === 4 ? origin_price - price : coupon
  return type === 5 ? saved : Math.round(saved * Number(pointRate))
}

function offerOf({ books, params }: { books: Books; params: MemberCall['params'] }, types: number[]): Offer {
  const offer = findOffer(books, params.text('goodsid'))
  params.choice('bytype', [offer.type])
  return types.includes(offer.type) ? offer : blame(`${offer.goodsid} has its links elsewhere`)
}

function detailOf(offer: Offer, books: Books, user: User | undefined) {
  const { type, description, pictures, details, pointRate } = offer
  const [from, until] = [Date.now() - 3 * day, Date.now() + 4 * day]
  return {
    ...offerRow(offer),
    description,
    small_images: pictures,
    detail_images: details,
    coupon_start_at: type === 5 ? seconds(from) : timeText(from).slice(0, 10),
    coupon_end_at: type === 5 ? seconds(until) : timeText(until).slice(0, 10),
    shopinfo: ['宝贝描述', '卖家服务', '物流服务'].map((name, n) => ({ name, value: `4.${9 - n}` })),
    user_upgrade_status: canRise(user),
    relation_id: hasLeave(books, user) ? `2${user!.no}88` : '',
    cps_point_status: Number(pointRate !== ''),
    cps_point_rate: pointRate,
    product_url: type === 5 ? `https://product.example.com/${offer.goodsid}.html` : '',
  }
}

const kwaiRow = ({ goodsId, goodsTitle, mallFullName, pictures, price, sales }: KwaiGoods) => ({
  goodsId, goodsTitle, mallFullName, goodsImageUrl: pictures[0], goodsPrice: price, salesTip: String(sales), ...commissions(price),
})

export const goods: Service = {
  guest: {
    postTk_goodsDetail({ books, params, user }) {
      const offer = findOffer(books, params.text('goodsid'))
      params.choice('bytype', [offer.type])
      return detailOf(offer, books, user)
    },

    getTk_getChanelss: ({ books }) => taokeBooks(books).kwai.channels,

    getTk_kwaiGoodsList(call) {
      const { books, params } = call
      const { channels, goods } = taokeBooks(books).kwai
      const channel = params.choice('channelId', channels.map(({ channelId }) => channelId))
      const word = searchWord(call, 'keyword')
      const found = goods.filter(each => (channel === 99 || each.channelId === channel) && matches(each.goodsTitle, word))
      const page = params.integer('pageIndex', { min: 1 })
      return { itemList: found.slice((page - 1) * 20, page * 20).map(kwaiRow) }
    },

    getTk_kwaiGoodsDetail({ books, params, user }) {
      const id = params.text('goodsId')
      const found = taokeBooks(books).kwai.goods.find(({ goodsId }) => goodsId === id) ?? refuse('商品已下架')
      return {
        ...kwaiRow(found),
        goodsGalleryUrls: found.pictures,
        itemDescUrls: found.details,
        user_upgrade_status: canRise(user),
        kwaiUrl: `kwai://merchant/item?id=${id}`,
        commandContent: `#快手小店 ${found.goodsTitle.slice(0, 16)}… k:/K${id}Ve 复制后打开快手`,
      }
    },
  },

  member: {
    postTk_getLinkWithoutAuth(call) {
      const offer = offerOf(call, [1])
      return { short_url: issueLink(call.books, call.user, offer), tbk_pwd: `4￥V${offer.goodsid}x￥ ${offer.title.slice(0, 12)}` }
    },
    postTk_getLink: call => ({ short_url: issueLink(call.books, call.user, offerOf(call, [2, 3, 4])) }),
    postTk_getSuningLink(call) {
      call.params.text('goods_link')
      return { shortLink: issueLink(call.books, call.user, offerOf(call, [5])) }
    },

    /** Charges the points for a coupon. Paying again before the first payment has produced a link is a client fault. */
    postTk_desCpsPoint({ books, params, user }) {
      const offer = findOffer(books, params.text('trace_id'))
      params.choice('type', [marks[offer.type - 1]!])
      const { exchanges } = taokeBooks(books)
      const amount = params.amount('amount')
      if (amount !== costOf(offer)) blame(`${offer.goodsid} costs ${points(costOf(offer))} points, not ${points(amount)}`, '积分数额有误')
      if (exchanges.some(each => !each.used && each.user === user.no && each.goodsid === offer.goodsid)) blame(`points taken twice for ${offer.goodsid}`)
      move(books, user, 'credit1', -amount, { type: 4, name: '兑换优惠券', remarks: offer.title })
      exchanges.push({ user: user.no, goodsid: offer.goodsid, amount })
    },
  },
}
