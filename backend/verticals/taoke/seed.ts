import type { Goods, seedMall } from '../../seed/goods'
import { webPage } from '../../server/webPage'
import { day, hour } from '../../times'

/** Goods of an outside marketplace. */
export interface Offer {
  goodsid: string
  /** The marketplace: 1 Taobao, 2 JD, 3 Pinduoduo, 4 Vipshop, 5 Suning. */
  type: number
  cid: number
  subcategory: number
  title: string
  description: string
  pictures: string[]
  details: string[]
  /** In cents, like every amount here; 0 without a coupon. */
  coupon: number
  /** The price after the coupon. */
  price: number
  origin_price: number
  volume: number
  shop: string
  /** Points per yuan of the coupon, as the operator's string: "10", "0.5"; "" if the coupon is free. */
  pointRate: string
}

export const marketplaces = ['淘宝', '京东', '拼多多', '唯品会', '苏宁易购']
const shopKinds = ['旗舰店', '官方自营店', '品牌店', '专卖店', '官方旗舰店']
const brands = ['松屿', '禾木', '云上集', '拾光里', '南坡', '小满记', '北野']

const picturesIn = ({ detail }: Goods) => Array.from(detail.matchAll(/src="([^"]+)"/g), ([, address]) => address!)

/** Each marketplace's goods, at the index of its code minus 1. Derived from the mall's goods, with other names. */
export function seedMarketplaces({ goods }: ReturnType<typeof seedMall>): Offer[][] {
  const items = goods.slice(0, goods.length / 4)
  return marketplaces.map((_, market) => brands.flatMap((brand, n) => items.map((item, index): Offer => {
    const { price, line_price } = item.sku_list[0]!
    const own = Math.round(price * (0.72 + ((index * 7 + n * 13 + market * 5) % 40) / 100) / 10) * 10
    return {
      goodsid: `${market + 1}${String(n * items.length + index + 1).padStart(5, '0')}`,
      type: market + 1,
      cid: item.category_id,
      subcategory: item.subcategory_id,
      title: `${brand} ${item.title}`,
      description: index % 4 ? `${item.secend_title}。${brand}出品，领券后更划算，喜欢就别错过。` : '',
      pictures: item.banner_img.map((_, at, all) => all[(at + n + market) % all.length]!),
      details: index % 5 ? picturesIn(item) : [],
      coupon: (index + n) % 3 ? Math.max(100, Math.round(own / 1000) * 100) : 0,
      price: own,
      origin_price: line_price,
      volume: Math.round((item.sale_num + item.virtual_sale_num) / (n + 1)) + market * 37,
      shop: `${brand}${shopKinds[market]}`,
      pointRate: (index + n) % 2 ? '' : '10',
    }
  })).sort((a, b) => Number(a.goodsid.slice(-2)) - Number(b.goodsid.slice(-2))))
}

export interface Activity {
  /** Each marketplace requires the user's authorisation first. */
  marketplace: 'taobao' | 'pdd'
  url: string
}

export function seedActivities() {
  return {
    activities: {
      1: { marketplace: 'taobao', url: webPage('淘宝年货节') },
      2: { marketplace: 'pdd', url: webPage('拼多多百亿补贴') },
      // An ended activity has no URL.
      3: { marketplace: 'taobao', url: '' },
    } as Record<number, Activity>,
    /** The `no` of each user who has authorised, by marketplace. */
    authorised: { taobao: new Set<string>(), pdd: new Set<string>() },
  }
}

/** A purchase at a marketplace through the buyer's own affiliate link. */
export interface AffiliateOrder {
  /** The buyer's `no`. */
  user: string
  trade_id: string
  offer: Offer
  pay_price: number
  /** The buyer's rebate. */
  rebate: number
  /** 0 paid, 1 received, 2 settled, -1 void. */
  status: -1 | 0 | 1 | 2
  created_at: number
  received_at?: number
  settled_at?: number
}

/** Orders of the test user and their team, newest first. */
export function seedOrders(offers: Offer[][]): AffiliateOrder[] {
  const buyers = ['100002', '100003', '100002', '100004', '100002', '100005']
  const now = Math.floor(Date.now() / hour) * hour
  return Array.from({ length: 72 }, (_, n) => {
    const offer = offers[n % 5]![n * 3]!
    const status = ([0, 0, 1, -1, 2, 2, 2, -1] as const)[Math.floor(n / 9)]!
    const created_at = now - n * 19 * hour
    return {
      user: buyers[n % buyers.length]!, trade_id: String(4021_8890_3300_0000 - n * 7919), offer, status, created_at,
      pay_price: offer.price, rebate: Math.round(offer.price * 0.04),
      received_at: status > 0 ? created_at + 4 * day : undefined,
      settled_at: status === 2 ? created_at + 20 * day : undefined,
    }
  })
}

/** Goods sold in Kuaishou videos, grouped by channel. */
export interface KwaiGoods {
  goodsId: string
  channelId: number
  goodsTitle: string
  mallFullName: string
  pictures: string[]
  details: string[]
  price: number
  sales: number
}

export function seedKwai({ goods, categories }: ReturnType<typeof seedMall>) {
  return {
    channels: [{ channelId: 99, channelName: '精选好物' }, ...categories.map(({ id, title }) => ({ channelId: id, channelName: title }))],
    goods: goods.slice(0, goods.length / 2).map((item, n): KwaiGoods => ({
      goodsId: String(880_001 + n),
      channelId: item.category_id,
      goodsTitle: `【直播同款】${item.title}`,
      mallFullName: `${brands[n % brands.length]}直播间优选小店`,
      pictures: item.banner_img,
      details: picturesIn(item),
      price: Math.round(item.sku_list[0]!.price * 0.085) * 10,
      sales: item.virtual_sale_num + n,
    })),
  }
}
