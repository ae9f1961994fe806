/*
 * Answers searches and lookups of local shops for guests, and lets members follow them. Shops are
 * stored without coordinates: shopsAround works out the address, distance and position of each one
 * anew on every call, from the request's position or the last one remembered in the books. The
 * lists and detail calls take its rows and shape them with shopFacts or shopRow.
 */
import type { Books } from '../../books'
import { yuan } from '../../money'
import { placeAt, regionPath, regions, type Region } from '../../regions'
import { matches, searchWord } from '../../searching'
import { Done, refuse, type Call, type Service } from '../../server/call'
import { localBooks } from './books'
import { categoryTree, type LocalShop } from './seed'

export const shops: Service = {
  guest: {
    postOt_ApplyIndex: () => ({ list: categoryTree() }),

    postOt_NearBy: () => [500, 1000, 3000, 5000].map(distance => ({ name: `${metres(distance)}内`, distance })),

    /** The subregions of an area. It is requested by name, because the client only learns the codes from this response. */
    postOt_Business({ params }) {
      const [province, city, name] = ['province', 'city', 'district'].map(field => params.text(field, { or: '' }))
      // An unknown province leaves nothing to search, and the answer is an empty list. If the city
      // isn't found, the whole province is searched for the district.
      const around = regions().find(each => each.name === province)?.children ?? []
      const area = findArea(name!, around.find(each => each.name === city)?.children ?? around)
      return area ? area.children ?? quartersOf(area) : []
    },

    postOt_MerchantList(call) {
      const { params } = call
      const order = params.choice('order_type', ['asc', 'desc'], { or: '' })
      const word = searchWord(call, 'key_word')
      const category = params.id('cate_id', { or: undefined })
      const area = params.text('code', { or: '' })
      // Without a distance, the limit is Infinity and lets every shop through.
      const farthest = params.integer('distance', { or: Infinity, min: 1 })
      params.text('business', { or: '' })

      // Codes are compared by prefix. A quarter's code is its street's code plus one digit, so
      // asking for a street also finds the shops in its quarters. Without an order_type, the
      // nearest shops come first.
      const rows = shopsAround(call)
        .filter(({ code, away }) => code.startsWith(area) && away <= farthest)
        .filter(({ shop }) => (!category || shop.category_id === category) && sells(shop, word))
        .sort((a, b) => (order ? (a.shop.consumption - b.shop.consumption) * (order === 'asc' ? 1 : -1) : a.away - b.away))
      return { list: params.pageOf(rows, 10, 'page_size').map(row => shopRow(row, params.has('lat'))) }
    },

    postOt_MerchantIndex(call) {
      const { id, pmid, mobile, cycle, open_time } = findShop(call, 'id')
      // Always finds a row, as shopsAround returns one for each stored shop and findShop has
      // already refused unknown ids.
      const place = shopsAround(call).find(({ shop }) => shop.id === id)!
      return {
        ...shopFacts(place), id, pmid, mobile, cycle, open_time, lng: String(place.lng), lat: String(place.lat),
        is_follow: localBooks(call.books).follows.some(each => each.user === call.user?.no && each.shop === id) ? 1 : 0,
      }
    },

    postOt_ShortInfo(call) {
      const { id } = findShop(call, 'smid')
      return { id, ...shopFacts(shopsAround(call).find(({ shop }) => shop.id === id)!) }
    },
  },

  member: {
    postOt_MerchantFollow(call) {
      const own = localBooks(call.books)
      const { id } = findShop(call, 'id')
      const follows = call.params.choice('status', [0, 1])
      // Removes any earlier entry before adding a new one, so following twice leaves no duplicate
      // and only moves the shop to the front.
      own.follows = own.follows.filter(({ user, shop }) => user !== call.user.no || shop !== id)
      if (follows) own.follows.unshift({ user: call.user.no, shop: id })
      return new Done(follows ? '关注成功' : '取关成功')
    },

    postOt_FollowList(call) {
      const word = searchWord(call, 'key_word')
      // Keyed by id, so that the rows keep the order of the follows, latest first, rather than
      // that of the shops.
      const around = new Map(shopsAround(call).map(each => [each.shop.id, each]))
      const rows = localBooks(call.books).follows.filter(({ user }) => user === call.user.no)
        .map(({ shop }) => around.get(shop)!).filter(({ shop }) => sells(shop, word))
      // Distances are shown even if the request has no position; they then refer to the remembered
      // one.
      return { list: call.params.pageOf(rows, 10, 'page_size').map(row => shopRow(row, true)) }
    },
  },
}

export function findShop({ books, params }: Call, field: string): LocalShop {
  const id = params.id(field)
  return localBooks(books).shops.find(each => each.id === id) ?? refuse('店铺不存在')
}

/**
 * Drops a zero decimal: 500 gives "500m", 1200 gives "1.2km" and 3000 gives "3km".
 */
export const metres = (distance: number) => (distance < 1000 ? `${distance}m` : `${(distance / 1000).toFixed(1).replace('.0', '')}km`)

/**
 * A shop matches by its own name or by the title of any of its goods.
 */
const sells = ({ name, goods }: LocalShop, word: string) => [name, ...goods.map(({ title }) => title)].some(text => matches(text, word))

const shopFacts = ({ shop, address }: { shop: LocalShop; address: string }) => ({
  logo: shop.logo, merchant_name: shop.name, consumption: yuan(shop.consumption).replace('.00', ''), shop_address_info: address,
})

/** A shop with some of what it sells. */
const shopRow = (row: ReturnType<typeof shopsAround>[number], located: boolean) => ({
  id: row.shop.id,
  ...shopFacts(row),
  distance: located ? metres(row.away) : '',
  goods: row.shop.goods.slice(0, 6).map(({ id, title, main_img, price, line_price }) =>
    ({ id, title, main_img, price: yuan(price), line_price: yuan(line_price) })),
})

/**
 * Looks through a whole level before going deeper, so of two regions with the same name among
 * siblings and their descendants, the sibling wins. Gives undefined if there is no match.
 */
function findArea(name: string, among: Region[]): Region | undefined {
  return among.find(each => each.name === name) ?? among.map(each => findArea(name, each.children ?? [])).find(Boolean)
}

/** Some streets are subdivided into quarters. */
const quartersOf = ({ name, code }: Region): Region[] => (Number(code) % 2 ? [] : ['中心', '老街', '广场'].map((quarter, at) =>
  ({ name: name.replace(/(街道|镇|乡)$/, '') + quarter, code: `${code}${at}` })))

/** All shops, placed in the district of the request's position, or of the last known one. */
export function shopsAround({ books, params }: { books: Books; params: Call['params'] }) {
  const own = localBooks(books)
  // A position is stored for later calls, and only when both halves are present; half a position
  // would mix two places.
  if (params.has('lat') && params.has('lng')) own.around = { lng: Number(params.text('lng')), lat: Number(params.text('lat')) }
  const { lng, lat } = own.around
  // Everything below depends on the district code, so moving to another district gives the shops
  // new streets and distances.
  const { adcode } = placeAt(lng, lat).addressComponent
  const streets = regionPath(adcode)!.at(-1)!.children!
  return own.shops.map(shop => {
    const street = streets[shop.street % streets.length]!
    // Undefined for streets without quarters, in which case the code and address below use the
    // street itself.
    const quarter = quartersOf(street)[shop.id % 3]
    // Between 120 and 6919 metres, and the same each time for a given shop and district. Shop 1 in
    // district 330106 gets 120 + 330503 % 6800 = 4223.
    const away = 120 + (shop.id * 397 + Number(adcode)) % 6800
    // A direction in radians that differs from shop to shop, so that they spread around the user
    // instead of lining up.
    const towards = shop.id * 2.4
    // Turns metres into degrees at 1.11 metres per 0.00001 degree: 1110 metres with a share of 1
    // gives 0.01.
    const degrees = (share: number) => Math.round(away * share / 1.11) / 100_000
    return {
      shop, away, code: quarter?.code ?? street.code, address: `${quarter?.name ?? street.name} ${shop.number} 号`,
      lng: lng + degrees(Math.sin(towards)), lat: lat + degrees(Math.cos(towards)),
    }
  })
}
