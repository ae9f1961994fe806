import { ownBooks } from '../../books'
import { seedAddresses } from '../../seed/addresses'
import type { Quote } from './buying'
import { seedActivities, seedFollows, seedShops } from './seed'
import { seedOrders, seedWithdrawals } from './seedOrders'

/** Local shops, their goods and their orders. */
export const localBooks = ownBooks(() => {
  const shops = seedShops()
  const activities = seedActivities(shops)
  const orders = seedOrders(shops, activities, seedAddresses()[0]!)
  return {
    shops,
    activities,
    /** Followed shops, most recent first. */
    follows: seedFollows(shops),
    /** The position of the last shop search. Remembered because a shop page's request carries none. */
    around: { lng: 120.13, lat: 30.276 },
    orders,
    /** How the owner's shop registers with the payment service: 1 and 3 in the client, 2 at `url`. */
    channel: { type: 1, url: '' },
    opensWithdrawals: true,
    withdrawals: seedWithdrawals(shops),
    /** The bank card that receives the shop's withdrawals. */
    bankCard: { bank_fulcrum: '招商银行', bank_name: '林小满', card_number: '6214830157226836', bank_branch: '杭州文三路支行' },
    /** Quotes that can be ordered, by number. */
    quotes: new Map<string, Quote>(),
    /** The id of the most recently issued voucher. */
    lastVoucher: Math.max(...orders.flatMap(({ bought }) => bought?.vouchers.map(({ id }) => id) ?? [])),
  }
})
