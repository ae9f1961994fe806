/*
 * Builds a two-level category tree and the group-buy deals under it from the compact `shelves`
 * table. seedDeals walks the table once: each top key becomes a first-level category, each key
 * below it a second-level one, and each pairing of a brand with an offer a deal. Ids come from
 * positions, so inserting a row or shelf renumbers what follows.
 */
import { parseCents } from '../../money'
import { goodsPicture, type GoodsKind } from '../../pictures'

/** Group-buy deals of outside local-life services. */
export interface DealCategory {
  id: number
  cat_name: string
  /** 0 for first-level categories. */
  parent: number
}

/**
 * `category` holds a second-level id, and `origin` and `sell` are in cents.
 */
export interface Deal {
  goods_id: string
  platform: number
  biz_line: number
  category: number
  head_url: string
  brand_name: string
  name: string
  saleVolume: string
  origin: number
  sell: number
  point_switch: 0 | 1
}

/** Second-level categories: their picture, brands, and offers as "name|price|former price". */
type Shelf = [GoodsKind, string[], string[]]
const shelves: Record<string, Record<string, Shelf>> = {
  美食: {
    火锅: ['hotpot', ['蜀巷', '沸点', '捞鲜', '渝宗'], ['双人牛油锅底套餐 含毛肚黄喉|128.00|236.00', '100 元代金券 可叠加三张|85.00|100.00', '四人欢聚宴 锅底免费|268.00|468.00', '工作日午市单人小火锅|36.90|58.00', '儿童番茄锅套餐|59.00|98.00', '深夜档双人餐 22 点后可用|99.00|198.00']],
    奶茶甜品: ['milkTea', ['茶屿', '三分甜', '晚风'], ['招牌奶茶中杯任选|9.90|18.00', '两杯鲜果茶|19.90|38.00', '芋泥麻薯大杯|13.80|22.00', '下午茶双人套餐|45.00|88.00']],
    小吃快餐: ['noodles', ['老陈家', '', '豌杂'], ['招牌牛肉面套餐|19.90|32.00', '双人小吃拼盘|32.80|56.00', '早餐豆浆油条两件套|5.90|9.00', '酸辣粉加冰粉|15.90|26.00']],
    烧烤: ['barbecue', ['夜航船', '炭小二'], ['三人撸串套餐 含啤酒六瓶|168.00|298.00', '羊肉串 20 串|59.90|100.00', '50 元代金券|39.90|50.00']],
  },
  休闲娱乐: {
    电影: ['cinema', ['星屿影城', '光年巨幕'], ['2D/3D 通兑票 全国可用|36.90|70.00', '双人票加大份爆米花|79.90|148.00', '工作日早场票|25.00|50.00']],
    按摩足疗: ['massage', ['松间', '云足堂'], ['60 分钟足底按摩 含茶点|88.00|198.00', '肩颈理疗 45 分钟|79.00|168.00']],
  },
  丽人: { 美发: ['haircut', ['一剪之间', ''], ['洗剪吹 总监设计|48.00|128.00', '烫染套餐 不限发长|258.00|688.00']] },
  宠物: {},
}

export function seedDeals() {
  const categories: DealCategory[] = []
  const deals: Deal[] = []
  Object.entries(shelves).forEach(([cat_name, below], at) => {
    const parent = at + 1
    categories.push({ id: parent, cat_name, parent: 0 })
    Object.entries(below).forEach(([name, [kind, brands, offers]], index) => {
      // The second shelf of the first parent gets 1 * 100 + 1 = 101. This stays unique and clear
      // of the parents' small ids as long as a parent has at most 100 shelves.
      const category = parent * 100 + index
      categories.push({ id: category, cat_name: name, parent })
      // Every brand has every offer, ordered so that adjacent deals differ in both.
      brands.forEach((_, round) => offers.forEach((row, n) => {
        const [offer, sell, origin] = row.split('|') as [string, string, string]
        // Shifting by the round gives each offer a different brand in each round: with four
        // brands, offer 1 goes to brands 1, 2, 3 and 0.
        const shop = (n + round) % brands.length
        // Counts across all shelves, which keeps goods_id unique: the first deal is G20260001.
        const id = deals.length + 1
        // The brand at index 1 adds 300 cents, so the 128.00 hotpot set sells at 131.00 instead of
        // 239.00, while the 100 yuan voucher sells at 88.00 and keeps 100.00 as its former price.
        deals.push({
          goods_id: `G${20_260_000 + id}`, platform: 1, biz_line: 1 + (at % 2), category, head_url: goodsPicture(kind, id),
          brand_name: brands[shop]!, name: offer, saleVolume: id % 5 ? `已售 ${(id * 173) % 9000 + 60}` : '',
          // Prices vary by brand, but a voucher's face value must match its name.
          origin: parseCents(origin)! + (offer.includes('代金券') ? 0 : shop * 300), sell: parseCents(sell)! + shop * 300,
          point_switch: id % 3 === 0 ? 1 : 0,
        })
      }))
    })
  })
  return { categories, deals }
}
