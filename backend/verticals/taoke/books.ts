import { ownBooks } from '../../books'
import { seedActivities, seedKwai, seedMarketplaces, seedOrders } from './seed'

export const taokeBooks = ownBooks(({ mall }) => {
  const marketplaces = seedMarketplaces(mall)
  return {
    /** Each marketplace's goods, at the index of its code minus 1. */
    marketplaces,
    ...seedActivities(),
    kwai: seedKwai(mall),
    orders: seedOrders(marketplaces),
    /** Points paid for a coupon, in hundredths. `used` is set once a link has been issued for it. */
    exchanges: [] as { user: string; goodsid: string; amount: number; used?: boolean }[],
    /** Affiliate links issued to users, for buying or sharing. */
    links: [] as { user: string; goodsid: string; short_url: string }[],
  }
})
