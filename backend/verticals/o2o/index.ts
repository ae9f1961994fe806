import { ownBooks, type Books } from '../../books'
import { yuan } from '../../money'
import { placeAt, regionPath, regions, type Region } from '../../regions'
import { matches, searchWord } from '../../searching'
import { refuse, type Service } from '../../server/call'
import type { Params } from '../../server/params'
import { seedShops, type LocalShop } from './seed'

/** Shops around the user, and what they sell there. */
export const localBooks = ownBooks(() => ({ ...seedShops(), vouchers: [{ verify_url: 'o2o/voucher/260101000001', used: false }] }))

export default {
  guest: {
    postOt_NearBy: () => [500, 1000, 3000, 5000].map(distance => ({ name: `${metres(distance)}内`, distance })),

    /** What lies below an area. It is asked for by name: the client knows no codes until it has the answer. */
    postOt_Business({ params }) {
      const [province, city, name] = ['province', 'city', 'district'].map(field => params.text(field, { or: '' }))
      const around = regions().find(each => each.name === province)?.children ?? []
      const area = findArea(name!, around.find(each => each.name === city)?.children ?? around)
      return area ? area.children ?? quartersOf(area) : []
    },

    postOt_MerchantList(call) {
      const { books, params } = call
      const order = params.choice('order_type', ['asc', 'desc'], { or: '' })
      const word = searchWord(call, 'key_word')
      const category = params.id('cate_id', { or: undefined })
      const area = params.text('code', { or: '' })
      const farthest = params.integer('distance', { or: Infinity, min: 1 })
      params.text('business', { or: '' })

      const rows = shopsAround(books, params)
        .filter(({ shop, code, away }) => code.startsWith(area) && away <= farthest && (!category || shop.category_id === category) &&
          [shop.name, ...shop.goods.map(({ title }) => title)].some(text => matches(text, word)))
        .sort((a, b) => (order ? (a.shop.consumption - b.shop.consumption) * (order === 'asc' ? 1 : -1) : a.away - b.away))
      return { list: params.pageOf(rows, 10, 'page_size').map(({ shop, address, away }) => ({
        id: shop.id,
        logo: shop.logo,
        merchant_name: shop.name,
        consumption: yuan(shop.consumption).replace('.00', ''),
        shop_address_info: address,
        distance: params.has('lat') ? metres(away) : '',
        goods: shop.goods.map(goods => ({ ...goods, price: yuan(goods.price), line_price: yuan(goods.line_price) })),
      })) }
    },
  },

  member: {
    /** A merchant takes a customer's voucher. */
    postOt_Verify({ books, params }) {
      const voucher = localBooks(books).vouchers.find(each => each.verify_url === params.text('verify_url')) ?? refuse('券码不存在')
      if (voucher.used) refuse('该券码已核销')
      voucher.used = true
    },
  },
} satisfies Service

const metres = (distance: number) => (distance < 1000 ? `${distance}m` : `${(distance / 1000).toFixed(1).replace('.0', '')}km`)

function findArea(name: string, among: Region[]): Region | undefined {
  return among.find(each => each.name === name) ?? among.map(each => findArea(name, each.children ?? [])).find(Boolean)
}

/** The busiest streets divide further. */
const quartersOf = ({ name, code }: Region): Region[] => (Number(code) % 2 ? [] : ['中心', '老街', '广场'].map((quarter, at) =>
  ({ name: name.replace(/(街道|镇|乡)$/, '') + quarter, code: `${code}${at}` })))

/** Every shop in the district where the user is; in the first that we know for who doesn't tell. */
export function shopsAround(books: Books, params: Params) {
  const [lng = 0, lat = 0] = [params.text('lng', { or: 120.13 }), params.text('lat', { or: 30.276 })].map(Number)
  const { adcode } = placeAt(lng, lat).addressComponent
  const streets = regionPath(adcode)!.at(-1)!.children!
  return localBooks(books).shops.map((shop: LocalShop) => {
    const street = streets[shop.street % streets.length]!
    const quarter = quartersOf(street)[shop.id % 3]
    return {
      shop, code: quarter?.code ?? street.code, address: `${quarter?.name ?? street.name} ${shop.number} 号`,
      away: 120 + (shop.id * 397 + Number(adcode)) % 6800,
    }
  })
}
