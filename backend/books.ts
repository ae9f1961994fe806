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
  /** The `no` of the logged-in user. */
  user?: string
  /** A user who has authenticated but must still name an inviter. */
  joining?: string
  /** The WeChat or Apple account that still needs a phone number. */
  account?: string
}

/** Creates the in-memory data of the common services and the mall. Verticals keep their own: see `ownBooks`. */
export function openBooks() {
  const mall = seedMall()
  const payments: Payment[] = []
  let entries: AccountEntry[] | undefined
  let offers: ReturnType<typeof seedOffers> | undefined
  let sales: ReturnType<typeof seedSales> | undefined
  return {
    sessions: new Map<string, Session>(),
    /** SMS codes and their expiry, by purpose and phone number. */
    smsCodes: new Map<string, { code: string; until: number }>(),
    /** Maps a WeChat or Apple account to its user's `no`. */
    accounts: new Map([['wechat openid-xiaoman', '100002']]),
    /** Uploaded files by path. */
    files: new Map<string, Upload>(),
    feedback: [] as { no: string; content: string; images: string }[],
    settings: seedSettings(),
    templates: seedTemplates(),
    town: seedTown(),
    notices: seedNotices(),
    users: seedUsers(),
    /** All transactions on user accounts, oldest first. */
    get entries() {
      return (entries ??= seedEntries())
    },
    /** Payments and refunds of all verticals. */
    payments,
    refunds: [] as Refund[],
    /** Wallet settings, top-ups and estimated earnings. */
    finance: seedFinance(),
    signIn: seedSignIn(),
    addresses: seedAddresses(),
    mall,
    /** The goods of the points mall, the tourism section and the presales. */
    get offers() {
      return (offers ??= seedOffers(mall))
    },
    /** Quotes, orders and payments of the mall. */
    get sales() {
      return (sales ??= seedSales(seedOrders([...mall.goods, ...Object.values(this.offers).flat()], seedAddresses()[0]!), payments))
    },
    coupons: seedCoupons(),
    /** Users' favourite goods. */
    collected: seedFavourites(),
    /** Browsing history, without duplicates. */
    visits: seedVisits(),
    messages: seedMessages(),
    searches: seedSearches(),
  }
}

export type Books = ReturnType<typeof openBooks>

/** Declares a vertical's own data. It is created on first access, once per backend instance. */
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
