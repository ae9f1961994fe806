/*
 * Derives the goods of three other sections from the finished mall goods. Each section adds its
 * own offset to the ids (20_000, 40_000 and 60_000), which keeps them apart from each other and
 * from the mall. The mall goods are copied, not changed, but nested arrays such as the pictures
 * stay shared.
 */
import { sceneryPicture } from '../pictures'
import type { Goods, seedMall } from './goods'

/**
 * The position becomes the end of the id, after a hundred for each of the four editions: the
 * second place in edition 2 is 60_201.
 */
const places: [place: string, tour: string][] = [
  ['大理', '洱海环湖 3 天 2 晚 含海景民宿'], ['丽江', '古城雪山 4 天 3 晚 纯玩小团'], ['阳朔', '漓江竹筏 2 天 1 晚 亲子游'],
  ['敦煌', '莫高窟鸣沙山 3 天 2 晚 讲解陪同'], ['青岛', '海边慢生活 3 天 2 晚 含早餐'], ['莫干山', '竹林山居 2 天 1 晚 双人套餐'],
  ['呼伦贝尔', '草原自驾 5 天 4 晚 含越野车'], ['厦门', '鼓浪屿 3 天 2 晚 含船票'],
]

const opinions = [
  '导游很耐心，行程一点不赶，爸妈也走得动。', '住的民宿推窗就是风景，第二天都不想走了。',
  '接送准时，车很干净，小朋友玩得特别开心。', '没有购物店，吃的也都是当地人去的馆子。',
]

/** The ids of the mall goods that are offered as presales. */
const presales = [2, 14, 17, 22, 27, 33, 38, 41, 44, 47, 50, 53]

/** The goods of the points mall, the tourism section and the presales. They are bought through ordinary mall orders. */
export function seedOffers({ goods }: ReturnType<typeof seedMall>) {
  // In the points mall, goods at even positions cost points only, and the others about a third of
  // the price plus points: 69900 cents become 2300 cents and 6990 points. Presales cost 80 percent
  // and show the old price as `line_price`.
  return {
    /** Paid wholly or partly in points, like the tourism goods. */
    points: goods.map((item, index): Goods => ({
      ...item,
      id: 20_000 + item.id,
      goods_type: 2,
      min_deduce_price: 0,
      sku_list: item.sku_list.map(sku => ({
        ...sku, price: index % 2 ? Math.round(sku.price / 3000) * 100 : 0, points: Math.ceil(sku.price / 100) * 10,
      })),
    })),
    presale: goods.filter(({ id }) => presales.includes(id)).map((item): Goods => ({
      ...item,
      id: 40_000 + item.id,
      min_deduce_price: 0,
      sku_list: item.sku_list.map(sku => ({ ...sku, line_price: sku.price, price: Math.round(sku.price * 0.08) * 10 })),
    })),
    travel: [1, 2, 3, 4].flatMap(n => places.map(([place, tour], index): Goods => {
      const main_img = sceneryPicture(place)
      // Both amounts are multiples of 100, so `price / 100` below gives whole points. The second
      // place in edition 2 costs 52000 * 2 = 104000.
      const price = (39_900 + index * 12_100) * n
      return {
        ...goods[0]!,
        id: 60_000 + n * 100 + index,
        spid: 6,
        category_id: index % 3 + 1,
        goods_type: 6,
        title: `${place} ${['', '臻享版 ', '家庭版 ', '摄影版 '][n - 1]}${tour}`,
        main_img,
        banner_img: [main_img],
        param_value: [
          { title: '集合地点', content: `${place}机场、高铁站均可接` }, { title: '成团人数', content: '2 人起订，每团不超过 12 人' },
          { title: '退改规则', content: '出行前 3 天免费取消' },
        ],
        detail: `<p>专车专导，不进购物店，把时间留给${place}的山水与街巷。</p><p><img src="${sceneryPicture(place)}"></p>`,
        reviews: goods[index]!.reviews.slice(0, 6).map((each, at) => ({ ...each, content: opinions[at % opinions.length]!, img_url: [] })),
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
