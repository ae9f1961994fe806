import { refuse, refuseWith, type Service } from '../../server/call'
import { findOffer, hasLeave, issueLink, offerRow } from './offers'

/** Copied text identifies goods by a URL with a parameter such as "id=100023". */
const goodsAddress = /https?:\/\/[^\s，。]*?[?&]id=(\d+)[^\s，。]*/g

/** Text that users copy from the marketplaces' apps. */
export const copied: Service = {
  guest: {
    postTk_newClipboard({ books, params, user }) {
      const [, id] = [...params.text('keyword').matchAll(goodsAddress)][0] ?? []
      if (!id) return { goods_detail: null, istanchuang: 0 }
      const offer = findOffer(books, id)
      if (offer.type === 1 && !hasLeave(books, user)) refuse('淘宝未授权', null, 50021)
      return { goods_detail: offerRow(offer), istanchuang: 1 }
    },
  },
  member: {
    postTK_convertLink({ books, params, user }) {
      const text = params.text('content')
      const addresses = text.match(/https?:\/\/[^\s，。]+/g) ?? []
      const offers = [...text.matchAll(goodsAddress)].map(([, id]) => findOffer(books, id!))
      if (offers.some(({ type }) => type === 1) && !hasLeave(books, user)) refuseWith('TBK10007', '淘宝还未授权')
      return {
        totalNumber: addresses.length,
        successNumber: offers.length,
        failedNumber: addresses.length - offers.length,
        content: text.replace(goodsAddress, (_, id: string) => issueLink(books, user, findOffer(books, id))),
        list: offers.map(offerRow),
      }
    },
  },
}
