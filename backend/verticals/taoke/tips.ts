/*
 * Publishes short deal tips and turns the goods in them into affiliate links. `write` builds each
 * tip as two parallel lists, text lines and goods ids, and the client can send the ids back to
 * `postTK_tipGetLink`, which answers with a list of the same length. Guests can read the tips;
 * links need a member, to whom they are attributed.
 */
import { ownBooks } from '../../books'
import { yuan } from '../../money'
import { refuse, type Service } from '../../server/call'
import { timeText } from '../../times'
import { taokeBooks } from './books'
import { findOffer, issueLink } from './offers'
import type { Offer } from './seed'

/**
 * Shelves 2 to 5 stand for marketplace codes 1 to 4, one lower than the `cid`; 6 and 7 are filled
 * by position instead.
 */
const shelves = [{ cid: 1, title: '全部线报', link_title: '全部' }, { cid: 2, title: '淘宝' }, { cid: 3, title: '京东' }, { cid: 4, title: '拼多多' },
  { cid: 5, title: '唯品会' }, { cid: 6, title: '限时漏洞价' }, { cid: 7, title: '大额神券' }]

/** A tip's text: one line per item with its goods id, between an opening and a closing line without one. */
function write(offers: Offer[], n: number) {
  // The picture and the type come from the first offer, so `offers` must not be empty.
  const [first] = offers
  const lines: [text: string, goodsid?: string][] = [
    [['🔥  手慢无！刚刚蹲到的好价', '⏰  今晚 8 点前有效', '💰  叠券后历史低价'][n % 3]!],
    ...offers.map((offer): [string, string] => [`${offer.title.slice(0, 22)}  到手 ${yuan(offer.price)} 元 `, offer.goodsid]),
    [n % 2 ? '先领券再下单，拍下不用等' : ' '],
  ]
  return { msg_text: lines.map(([text]) => text), goodsid: lines.map(([, id]) => id ?? ''), image: n % 4 === 3 ? [''] : [first!.pictures[0]!], type: first!.type }
}

export const tipBooks = ownBooks(books => {
  const { marketplaces } = taokeBooks(books)
  return {
    posts: Array.from({ length: 46 }, (_, n) => {
      // All offers of a tip come from one marketplace, so a single `type` is enough. Tip 2 takes
      // three offers, 2 to 4, from Pinduoduo.
      const offers = marketplaces[n % 4]!
      return { created_at: Date.now() - n * 1_700_000, ...write(offers.slice(n, n + 1 + n % 3), n) }
    }),
  }
})

export const tips: Service = {
  guest: {
    postTK_getConfig: () => ({ addon_name: '淘客线报', name: '小编推荐', category: shelves }),
    postTK_tipList({ books, params }) {
      const shelf = params.choice('cid', shelves.map(({ cid }) => cid))
      // Shelf 3 selects type 2. Shelf 6 takes every third tip and shelf 7 every fourth, whatever
      // the type.
      const found = tipBooks(books).posts.filter(({ type }, n) => (shelf > 5 ? n % (shelf - 3) === 0 : shelf === 1 || type === shelf - 1))
      return params.pageOf(found).map(({ created_at, ...post }) => ({ ...post, createtime: timeText(created_at).slice(5, 16) }))
    },
  },
  member: {
    postTK_tipGetLink({ books, params, user }) {
      params.choice('type', [1, 2, 3, 4])
      const ids = params.raw.goodsid
      if (!Array.isArray(ids)) refuse('参数错误')
      // Lines without goods send an empty id and get an empty link, which keeps the answer aligned
      // with the tip's lines.
      return ids.map(id => (id ? issueLink(books, user, findOffer(books, String(id))) : ''))
    },
  },
}
