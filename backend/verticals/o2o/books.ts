import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import type { Quote } from './buying'
import { seedActivities, seedFollows, seedShops } from './seed'
import { seedOrders, seedWithdrawals } from './seedOrders'

/** Shops around the user, what they sell there, and who has bought what. */
export const localBooks = ownBooks(() => {
  const shops = seedShops()
  const activities = seedActivities(shops)
  const orders = seedOrders(shops, activities, seedAddresses()[0]!)
  return {
    shops,
    activities,
    /** Who follows which shop, the latest first. */
    follows: seedFollows(shops),
    /** Where somebody has last looked for shops: a shop's own page doesn't say. */
    around: { lng: 120.13, lat: 30.276 },
    orders,
    /** How the keeper's shop joins the payment service: 1 and 3 in the client, 2 at `url`. */
    channel: { type: 1, url: '' },
    opensWithdrawals: true,
    withdrawals: seedWithdrawals(shops),
    /** Where withdrawals of the keeper's shop go. */
    bankCard: { bank_fulcrum: '招商银行', bank_name: '林小满', card_number: '6214830157226836', bank_branch: '杭州文三路支行' },
    /** What was priced and can be ordered, by its number. */
    quotes: new Map<string, Quote>(),
    /** The id of the voucher that was made last. */
    lastVoucher: Math.max(...orders.flatMap(({ bought }) => bought?.vouchers.map(({ id }) => id) ?? [])),
  }
})
