import { logoPicture } from '../../pictures'
import type { seedMall } from '../../seed/goods'
import { webPage } from '../../server/webPage'

/** Goods of an outside marketplace. */
export interface Offer {
  goodsid: string
  cid: number
  img: string
  logo: string
  title: string
  /** In cents, like every amount here; 0 without a coupon. */
  coupon: number
  price: number
  origin_price: number
  volume: number
  shop: string
}

const marketplaces = ['淘宝', '京东', '拼多多', '唯品会']
const brands = ['松屿', '禾木', '云上集', '拾光里', '南坡', '小满记', '北野']

/** What the marketplaces sell, in the order of their codes from 1 on: much of it is what the mall has, under other names. */
export function seedMarketplaces({ goods }: ReturnType<typeof seedMall>): Offer[][] {
  const items = goods.slice(0, goods.length / 4)
  return marketplaces.map((name, market) => brands.flatMap((brand, n) => items.map((item, index): Offer => {
    const { price, line_price } = item.sku_list[0]!
    const own = Math.round(price * (0.72 + ((index * 7 + n * 13 + market * 5) % 40) / 100) / 10) * 10
    return {
      goodsid: `${market + 1}${String(n * items.length + index + 1).padStart(5, '0')}`,
      cid: item.category_id,
      img: item.banner_img[(n + market) % 3]!,
      logo: logoPicture(name),
      title: `${brand} ${item.title}`,
      coupon: (index + n) % 3 ? Math.max(100, Math.round(own / 1000) * 100) : 0,
      price: own,
      origin_price: line_price,
      volume: Math.round((item.sale_num + item.virtual_sale_num) / (n + 1)) + market * 37,
      shop: `${brand}${['旗舰店', '官方自营店', '品牌店', '专卖店'][market]}`,
    }
  })).sort((a, b) => Number(a.goodsid.slice(-2)) - Number(b.goodsid.slice(-2))))
}

export interface Activity {
  /** Where it takes place; each marketplace asks the user's leave first. */
  marketplace: 'taobao' | 'pdd'
  url: string
}

export function seedActivities() {
  return {
    activities: {
      1: { marketplace: 'taobao', url: webPage('淘宝年货节') },
      2: { marketplace: 'pdd', url: webPage('拼多多百亿补贴') },
      // Over: it has no address any more.
      3: { marketplace: 'taobao', url: '' },
    } as Record<number, Activity>,
    /** Who has given leave, by marketplace: the users' `no`. */
    authorised: { taobao: new Set<string>(), pdd: new Set<string>() },
  }
}
