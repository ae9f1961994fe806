/*
 * Builds the free meal offers of two outside services from one list of kitchens. Each kitchen
 * appears once per branch and gets a running number, from which prices, distances, stock and
 * rewards are derived by remainders, so the result is the same each time. Sign-ups later change
 * the stock in these objects.
 */
import { goodsPicture, logoPicture, type GoodsKind } from '../../pictures'

/** Shops that refund most of a meal's price in return for a review. */
const kitchens: [string, GoodsKind, string, string[]][] = [
  ['蜀香小厨', 'hotpot', '川菜', ['水煮牛肉', '麻婆豆腐', '回锅肉']], ['茶屿手作', 'milkTea', '奶茶', ['珍珠奶茶', '杨枝甘露']],
  ['阿婆面馆', 'noodles', '面食', ['牛肉面', '豌杂面', '卤蛋']], ['炭小二烧烤', 'barbecue', '烧烤', ['羊肉串', '烤茄子', '鸡翅']],
  ['麦田烘焙', 'cake', '甜品', ['草莓蛋糕', '手工吐司']], ['鲜果时间', 'fruit', '水果', ['冰糖橙', '果切拼盘']],
  ['一碗米线', 'noodles', '米线', ['过桥米线', '小锅米线']], ['云朵咖啡', 'coffee', '咖啡', ['拿铁', '美式', '可颂']],
]
const branches = ['', '（文三路店）', '（城西店）', '（大学城店）']

/** Offers in the two outside services' own formats. */
export function seedFreeMeals() {
  // Eight kitchens in four rounds give the numbers 0 to 31: the last kitchen at the last branch is
  // 3 * 8 + 7 = 31.
  const shops = branches.flatMap((branch, round) => kitchens.map(([name, kind, category, dishes], at) =>
    ({ n: round * kitchens.length + at, name: name + branch, kind, category, dishes })))
  return {
    /** 2: uses the official channel. */
    meituan_channel: 1,
    meituan: shops.map(({ n, name, kind, category, dishes }) => ({
      picture: logoPicture(name), category, name, poiRankLabel: n % 4 ? '' : `${category}热销榜第 ${n % 5 + 1} 名`,
      averagePrice: n % 6 === 5 ? '' : 18 + (n * 7) % 60, deliveryDistance: `${(0.4 + (n % 9) * 0.3).toFixed(1)}km`, deliveryTimeTip: `${25 + (n * 3) % 25}分钟`,
      skuList: dishes.map((_, at) => ({ picUrl: goodsPicture(kind, n + at), actPrice: `${9 + at * 6 + n % 5}.9`, oriPrice: `${22 + at * 9 + n % 7}` })),
      meituanPvId: `pv-${n}`, actionUrl: { wxAppOrgid: 'gh_0000000000m1', wxPath: `pages/shop/index?id=${n}` },
      planActivityInfoList: n % 8 === 7 ? [] : [{
        poiEventId: 9000 + n, planActivityType: 1, commission: 12 + (n % 8), commission_price: n % 5 === 4 ? 0 : 12 + (n % 8),
        commission_point: n % 3 ? 0 : 50, inventory: 10 + (n * 7) % 80, totalInventory: 100,
      }],
      total_last_inventory: 10 + (n * 7) % 80, percent: 10 + (n * 7) % 80,
    })),
    eleme: shops.map(({ n, name, kind, category }) => ({
      shop_id: `E${n}`, shop_picture: goodsPicture(kind, n), category_1_name: category, shop_name: name,
      indistinct_monthly_sales: `${(n * 3) % 9 + 1}00+`, delivery_distance: 400 + (n * 310) % 3000, delivery_time: 25 + (n * 5) % 30,
      link: { wx_path: `pages/shop/index?id=${n}` },
      activities: {
        review_bwc_activity: ['10:00|14:00', '16:30|21:00'].slice(0, 1 + n % 2).map((hours, at) => {
          const [start_time, end_time] = hours.split('|')
          // Sells out the evening slot of a few shops. Shop 3 has 3 + 15 = 18 places at noon and
          // none in the evening.
          const daily_remain_stock = at && n % 7 === 3 ? 0 : 3 + (n * 5) % 40
          // Shop 3 has the activities 40 and 41. These ids end at 321, well below the other
          // service's, which start at 9000; sign-ups are compared by activity number alone, so the
          // two ranges must not overlap.
          return {
            activity_id: (n + 1) * 10 + at, commission: 10 + n % 6,
            commission_price: n % 5 === 4 ? 0 : 10 + (n % 6), commission_point: n % 4 ? 0 : 30,
            reward_threshold_cent: 20 + (n % 3) * 5, daily_stock: 50, daily_remain_stock, start_time, end_time,
          }
        }),
      },
    })),
  }
}
