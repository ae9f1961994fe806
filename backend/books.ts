import type { AccountEntry } from './money'
import type { Payment, Refund } from './payments'
import type { Upload } from './server/call'
import { seedAddresses } from './seed/addresses'
import { seedCoupons } from './seed/coupons'
import { seedEntries, seedFinance } from './seed/finance'
import { seedMall } from './seed/goods'
import { seedFavourites, seedVisits } from './seed/kept'
import { seedMessages } from './seed/messages'
import { seedNotices } from './seed/notices'
import { seedOffers } from './seed/offers'
import { seedOrders } from './seed/orders'
import { seedSales } from './seed/sales'
import { seedSearches } from './seed/searches'
import { seedSettings } from './seed/settings'
import { seedSignIn } from './seed/signIn'
import { seedTemplates } from './seed/templates'
import { seedTown } from './seed/templates/town'
import { seedUsers, type User } from './seed/users'

export type { User }

export interface Session {
  sid: string
  /** The `no` of who is logged in. */
  user?: string
  /** Who has signed in but must name an inviter first. */
  joining?: string
  /** The WeChat or Apple account that waits for a phone number. */
  account?: string
}

/** What every client needs, and the mall. Verticals have books of their own. */
export function openBooks() {
  const mall = seedMall()
  const payments: Payment[] = []
  let entries: AccountEntry[] | undefined
  let offers: ReturnType<typeof seedOffers> | undefined
  let sales: ReturnType<typeof seedSales> | undefined
  return {
    sessions: new Map<string, Session>(),
    /** SMS codes by purpose and phone number, each until its time is up. */
    smsCodes: new Map<string, { code: string; until: number }>(),
    /** The `no` of whom a WeChat or Apple account belongs to. */
    accounts: new Map([['wechat openid-xiaoman', '100002']]),
    /** Uploaded files by path. */
    files: new Map<string, Upload>(),
    feedback: [] as { no: string; content: string; images: string }[],
    settings: seedSettings(),
    templates: seedTemplates(),
    town: seedTown(),
    notices: seedNotices(),
    users: seedUsers(),
    /** Every movement in the users' accounts, the newest last. */
    get entries() {
      return (entries ??= seedEntries())
    },
    /** Every payment of whatever is sold, and what went back. */
    payments,
    refunds: [] as Refund[],
    /** What may come in and go out, and what is on its way. */
    finance: seedFinance(),
    signIn: seedSignIn(),
    addresses: seedAddresses(),
    mall,
    /** What the points mall, the tourism section and the presales have. */
    get offers() {
      return (offers ??= seedOffers(mall))
    },
    /** Quotes, orders and payments of the mall. */
    get sales() {
      return (sales ??= seedSales(seedOrders([...mall.goods, ...Object.values(this.offers).flat()], seedAddresses()[0]!), payments))
    },
    coupons: seedCoupons(),
    /** Goods that users have put among their favourites. */
    collected: seedFavourites(),
    /** The goods that users have looked at, each once. */
    visits: seedVisits(),
    messages: seedMessages(),
    searches: seedSearches(),
  }
}

export type Books = ReturnType<typeof openBooks>

/** A vertical's own books. They open when somebody first looks into them, once for each backend. */
export function ownBooks<Own>(open: (books: Books) => Own): (books: Books) => Own {
  const opened = new WeakMap<Books, Own>()
  return books => {
    if (!opened.has(books)) opened.set(books, open(books))
    return opened.get(books)!
  }
}

export function userByNo(books: Books, no: string | undefined): User | undefined {
  return books.users.find(user => user.no === no)
}
