import type { Books, User } from '../../books'
import { points, yuan } from '../../money'
import { logoPicture } from '../../pictures'
import { refuse } from '../../server/call'
import { webPage } from '../../server/webPage'
import { taokeBooks } from './books'
import { marketplaces, type Offer } from './seed'

/** Finds goods in any marketplace; ids are unique across them. */
export const findOffer = (books: Books, goodsid: string) =>
  taokeBooks(books).marketplaces.flat().find(each => each.goodsid === goodsid) ?? refuse('商品已下架')

/** The commission fields common to the vertical's records: for buying, for sharing, and at the highest level. */
export function commissions(price: number) {
  const part = (percent: number) => yuan(Math.round(price * percent / 100))
  const extra = Math.floor(price / 5000) * 100
  return {
    zg_commission_money: part(3), zg_commission_point: points(extra),
    bt_commission_money: part(1), bt_commission_point: '0',
    share_commission_money: part(3), share_commission_point: points(extra),
    estimated_earnings: part(4), estimated_earnings_point: points(extra),
    max_zg_commission_money: part(6), max_zg_commission_point: points(extra * 2),
  }
}

/** A list row for any marketplace; Suning and Vipshop differ from the others. */
export function offerRow(offer: Offer) {
  const { goodsid, type, cid, title, pictures, coupon, price, origin_price, volume, shop } = offer
  return {
    goodsid, type, cid, title, volume,
    img: pictures[0],
    logo: logoPicture(marketplaces[type - 1]!),
    price: yuan(price),
    origin_price: yuan(origin_price),
    ...type === 5
      ? { thumb: pictures[0], coupon_money: points(coupon), coupon_price: yuan(price) }
      : { coupon_price: type === 4 ? '0' : points(coupon) },
    discount: type === 4 ? (price / origin_price * 10).toFixed(1) : '',
    shop: { title: shop, logo: logoPicture(shop) },
    ...commissions(price),
  }
}

export const hasLeave = (books: Books, user: User | undefined) => Boolean(user && taokeBooks(books).authorised.taobao.has(user.no))

/** Issues an affiliate link attributed to the user. */
export function issueLink(books: Books, user: User, { goodsid, type }: Offer): string {
  const short_url = `${webPage(`${marketplaces[type - 1]}商品`)}&id=${goodsid}&from=${user.no}`
  const { links, exchanges } = taokeBooks(books)
  links.push({ user: user.no, goodsid, short_url })
  for (const each of exchanges) if (each.user === user.no && each.goodsid === goodsid) each.used = true
  return short_url
}
