import { ownBooks } from '../../books'
import { points, yuan } from '../../money'
import { ruleTexts } from '../../seed/texts'
import { refuse, type Service } from '../../server/call'
import { taokeBooks } from './books'
import { hasLeave } from './offers'

/** Nearly free goods for new users, each with the price to pay and the operator's subsidy. */
export const freeBooks = ownBooks(books => ({
  open: true,
  /** The remaining quota per user. */
  left: 1,
  goods: taokeBooks(books).marketplaces[0]!.filter(({ coupon }) => coupon).slice(0, 23)
    .map(offer => ({ offer, price: 100, subsidy: offer.price - 100 })),
}))

export const free: Service = {
  guest: {
    getTK_freeActivity({ books, params, user }) {
      const { open, left, goods } = freeBooks(books)
      if (!open) refuse('活动未开启')
      return {
        activity: {
          title: '新人免单', top_image: '', background_color: '#FF8D36', ineligible_notice: '您的免单次数已用完，去看看其他好物吧', rule: ruleTexts.freeOrder,
        },
        leaveTimes: left,
        free_pid: 'mm_10086_20240_11',
        goods: {
          list: params.pageOf(goods).map(({ offer, price, subsidy }) => ({
            goodsid: offer.goodsid, type: offer.type, img: offer.pictures[0], title: offer.title, coupon_price: points(offer.coupon),
            subsidy: yuan(subsidy), price: yuan(price), origin_price: yuan(offer.origin_price), is_oauth: Number(hasLeave(books, user)),
          })),
        },
      }
    },
  },
}
