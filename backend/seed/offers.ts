import { logoPicture, sceneryPicture } from '../pictures'
import type { Goods, seedMall } from './goods'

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

export interface SupplyGoods {
  id: number
  cat_id: number
  main_img: string
  goods_name: string
  point_price: number
  cost_price: number
  market_price: number
}

const marketplaces = ['淘宝', '京东', '拼多多', '唯品会']
const brands = ['松屿', '禾木', '云上集', '拾光里', '南坡', '小满记', '北野']

const places: [place: string, tour: string][] = [
  ['大理', '洱海环湖 3 天 2 晚 含海景民宿'], ['丽江', '古城雪山 4 天 3 晚 纯玩小团'], ['阳朔', '漓江竹筏 2 天 1 晚 亲子游'],
  ['敦煌', '莫高窟鸣沙山 3 天 2 晚 讲解陪同'], ['青岛', '海边慢生活 3 天 2 晚 含早餐'], ['莫干山', '竹林山居 2 天 1 晚 双人套餐'],
  ['呼伦贝尔', '草原自驾 5 天 4 晚 含越野车'], ['厦门', '鼓浪屿 3 天 2 晚 含船票'],
]

const priceOf = ({ sku_list: [sku] }: Goods) => ({ price: sku!.price, line_price: sku!.line_price })

/** What is for sale outside the mall; most of it is what the mall has, under other names and at other prices. */
export function seedOffers({ goods, categories }: ReturnType<typeof seedMall>) {
  const items = goods.slice(0, goods.length / 4)

  const offers = (name: string, market: number) => brands.flatMap((brand, n) => items.map((item, index): Offer => {
    const { price, line_price } = priceOf(item)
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
  })).sort((a, b) => Number(a.goodsid.slice(-2)) - Number(b.goodsid.slice(-2)))

  return {
    categories: categories.map(({ id, title }) => ({ cid: id, title })),
    /** By marketplace, in the order of their codes from 1 on. */
    marketplaces: marketplaces.map(offers),
    supply: brands.slice(0, 5).flatMap((brand, n) => items.map((item, index): SupplyGoods => {
      const { price, line_price } = priceOf(item)
      return {
        id: 70_001 + n * items.length + index,
        cat_id: item.category_id,
        main_img: item.banner_img[n % 3]!,
        goods_name: `${brand}严选 ${item.title}`,
        point_price: (index + n) % 2 ? Math.ceil(price / 2000) * 100 : 0,
        cost_price: Math.round(price * (0.6 + n * 0.05) / 10) * 10,
        market_price: line_price,
      }
    })),
    /** Paid in points alone, or in part; those of the tourism section likewise. */
    points: goods.map((item, index): Goods => ({
      ...item,
      id: 20_000 + item.id,
      goods_type: 2,
      min_deduce_price: 0,
      sku_list: item.sku_list.map(sku => ({
        ...sku, price: index % 2 ? Math.round(sku.price / 3000) * 100 : 0, points: Math.ceil(sku.price / 100) * 10,
      })),
    })),
    travel: [1, 2, 3, 4].flatMap(n => places.map(([place, tour], index): Goods => {
      const main_img = sceneryPicture(place)
      const price = (39_900 + index * 12_100) * n
      return {
        ...goods[0]!,
        id: 60_000 + n * 100 + index,
        category_id: index % 3 + 1,
        goods_type: 6,
        title: `${place} ${['', '臻享版 ', '家庭版 ', '摄影版 '][n - 1]}${tour}`,
        main_img,
        banner_img: [main_img],
        sale_num: 860 - n * 90 - index * 31,
        virtual_sale_num: 0,
        min_deduce_price: 0,
        sku_list: [{
          ...goods[0]!.sku_list[0]!, spec_img: main_img, spec_values: [],
          price, line_price: price * 1.3, points: index % 3 ? 0 : price / 100,
        }],
      }
    })),
  }
}
