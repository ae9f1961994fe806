import { ownBooks } from '../../books'
import { seedActivities, seedKwai, seedMarketplaces, seedOrders } from './seed'

export const taokeBooks = ownBooks(({ mall }) => {
  const marketplaces = seedMarketplaces(mall)
  return {
    /** Their goods, in the order of their codes from 1 on. */
    marketplaces,
    ...seedActivities(),
    kwai: seedKwai(mall),
    orders: seedOrders(marketplaces),
    /** For which coupons users have given points, in hundredths. */
    /** Points given for a coupon, until a link has been got with it. */
    exchanges: [] as { user: string; goodsid: string; amount: number; used?: boolean }[],
    /** The links that users have got to buy through or to pass on. */
    links: [] as { user: string; goodsid: string; short_url: string }[],
  }
})
