/*
 * Keeps the users' shipping addresses and answers the region lookups around them. All users share
 * the array `books.addresses`, so handlers find an entry through `ownAddress`, which also checks
 * the owner, and form input enters through `readAddress`. Stored entries hold region codes;
 * `listed` and `addressTexts` turn them into names on the way out. Setting a default goes through
 * `makeDefault`, which clears the user's other defaults.
 */
import type { User } from '../books'
import type { Address } from '../seed/addresses'
import { packedRegions, placeAt, readPastedAddress, regionPath } from '../regions'
import { Raw, blame, refuse, type MemberCall, type Service } from '../server/call'
import type { Params } from '../server/params'

export const address: Service = {
  open: {
    // `packedRegions` is sent as it is, with a header declaring it gzip, so the client's HTTP
    // layer unpacks it.
    getAd_Json: () => new Raw('application/json; charset=utf-8', packedRegions, { 'content-encoding': 'gzip', 'cache-control': 'public, max-age=86400' }),
  },

  guest: {
    getAd_RegionByLocation({ params }) {
      const [lng, lat] = readLocation(params.text('location'))
      return { status: 1, info: 'OK', regeocode: placeAt(lng, lat) }
    },
  },

  member: {
    getAd_List: ({ books, user }) => books.addresses.filter(each => each.user === user.no).map(listed),

    getAd_Info: call => {
      const { user: _, ...info } = ownAddress(call)
      return { info }
    },

    postAd_add({ books, params, user }) {
      // Ids are unique across users, not per user: with ids 3 and 7 stored, the next is 8. The 0
      // makes the first id 1 when the list is empty.
      const id = Math.max(0, ...books.addresses.map(each => each.id)) + 1
      const entry = { id, user: user.no, ...readAddress(params) }
      books.addresses.push(entry)
      if (entry.is_default) makeDefault(books.addresses, entry)
    },

    postAd_edit(call) {
      // Changes the stored object in place. Both calls finish before anything is assigned, so a
      // refused field leaves the address untouched, and `id` and `user` survive because
      // `readAddress` doesn't return them.
      const entry = Object.assign(ownAddress(call), readAddress(call.params))
      if (entry.is_default) makeDefault(call.books.addresses, entry)
    },

    postAd_setDefault: call => makeDefault(call.books.addresses, ownAddress(call)),

    postAd_del(call) {
      const { addresses } = call.books
      // `ownAddress` refuses an unknown id first, so indexOf can't yield -1, with which splice
      // would remove the last address.
      addresses.splice(addresses.indexOf(ownAddress(call)), 1)
    },

    /** Whether the operator has enabled recognition of pasted addresses. */
    postAd_geoResolution({ params }) {
      params.choice('module_name', ['ZqExpress'])
      return { open: true }
    },

    // The client gets a list in either case: a falsy result is filtered out and leaves it empty.
    postAd_geoCode: ({ params }) => [readPastedAddress(params.text('keyword'))].filter(Boolean),
  },
}

/** Parses "lng,lat". */
export function readLocation(text: string): [number, number] {
  // "116.4,39.9" gives [116.4, 39.9]. A missing or non-numeric part becomes NaN, which fails both
  // comparisons; that is why the range check is negated rather than written as "greater than".
  const [lng = NaN, lat = NaN] = text.split(',').map(Number)
  if (!(Math.abs(lng) <= 180 && Math.abs(lat) <= 90)) return blame(`location is malformed: ${text}`)
  return [lng, lat]
}

/** The user's address named by the request's `address_id`. */
export function ownAddress({ books, params, user }: MemberCall): Address {
  const id = params.id('address_id')
  // Another user's address gets the same answer as one that doesn't exist.
  return books.addresses.find(each => each.id === id && each.user === user.no) ?? refuse('收货地址不存在')
}

/** A placeholder address for orders that aren't shipped. */
export const noAddress = ({ no, mobile, nickname }: User): Address => (
  { id: 0, user: no, name: nickname, mobile, province: '', city: '', area: '', street: '', address: '', is_default: 0, tag: '' }
)

/**
 * Compares objects by identity, so `chosen` must be the element of `addresses` itself, not a copy;
 * a copy would leave the user without a default.
 */
function makeDefault(addresses: Address[], chosen: Address): void {
  for (const each of addresses) if (each.user === chosen.user) each.is_default = each === chosen ? 1 : 0
}

function readAddress(params: Params): Omit<Address, 'id' | 'user'> {
  const area = params.text('area', { pattern: /^\d{6}$/ })
  if (!regionPath(area)) return blame(`no such area: ${area}`, '请选择所在地区')
  return {
    name: params.text('name', { max: 20 }),
    mobile: params.text('mobile', { pattern: /^(1\d{10}|(0\d{2,3}-)?\d{7,8})$/ }),
    province: params.text('province', { pattern: /^\d{2}$/ }),
    city: params.text('city', { pattern: /^\d{4}$/ }),
    area,
    street: params.text('street', { or: '', pattern: /^\d+$/ }),
    address: params.text('address', { max: 140 }),
    is_default: params.choice('is_default', [0, 1] as const, { or: 0 }),
    tag: params.text('tag', { or: '', max: 5 }),
  }
}

/** Adds the region names: lists and orders show names, while the form uses codes. */
export function listed({ user: _, ...entry }: Address) {
  // An optional code such as `street` may be empty, and an unknown one has no path; both get an
  // empty name. Otherwise the last element of the path is the region itself.
  const named = (code: string) => ({ code, name: (code && regionPath(code)?.at(-1)?.name) || '' })
  return { ...entry, province: named(entry.province), city: named(entry.city), area: named(entry.area), street: named(entry.street) }
}

/** The shipping address in the form that most order responses use. */
export function addressTexts(address: Address) {
  const { name, mobile, province, city, area, address: detail } = listed(address)
  return { name, mobile, province: province.name, city: city.name, area: area.name, address: detail }
}
