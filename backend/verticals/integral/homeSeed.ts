import type { Books } from '../../books'
import { yuan } from '../../money'
import { backdropPicture, bannerPicture, iconPicture, logoPicture, type Tone } from '../../pictures'
import type { Goods } from '../../seed/goods'
import { minOf } from '../../services/shop'

const covers = [['#ffe1c7', '#fff4e8'], ['#dcebff', '#f1f7ff'], ['#e2f3e4', '#f3faf3'], ['#f7dfe8', '#fdf2f6'], ['#e9e3fb', '#f6f3fe']] as const
const cover = (n: number) => {
  const [top, page] = covers[n % covers.length]!
  return backdropPicture(top, page)
}

/** Goods as the blocks of both homes show them. */
function entry(goods: Goods) {
  const price = minOf(goods, 'price')
  return {
    goods_id: goods.id, goods_img: goods.main_img, goods_title: goods.title, goods_score: minOf(goods, 'points'),
    goods_price: price ? yuan(price) : '',
  }
}

const tile = (goods: Goods, n: number) => ({ ...entry(goods), cover: cover(n), title_color: '#2b2320' })

const button = (type: number, name: string, icon: string, tone: Tone, ground: number) =>
  ({ type, name, icon: iconPicture(icon, tone), background: cover(ground) })

/** The operator's layouts for the home pages of the points mall and the tourism section. */
export function seedHomes({ offers: { points, travel } }: Books) {
  const pick = (goods: readonly Goods[], ...places: number[]) => places.map(at => goods[at]!)
  return {
    points: {
      is_open: 1,
      top_background: backdropPicture('#ffc59b', '#f6f5f3'),
      integral_site_icon: logoPicture('积分商城'),
      button_group: [
        button(1, '全部商品', 'points', 'gold', 0), button(2, '我的订单', 'orders', 'blue', 1),
        button(3, '幸运抽奖', 'gift', 'pink', 3), button(4, '兑换攻略', 'notice', 'green', 2),
      ],
      body: [
        { type: 'exchange_broadcast' },
        { type: 'carousel_map', carousel_data: [
          { cover: bannerPicture({ title: '积分当钱花', subtitle: '满屋好物，低至 0 元', tone: 'orange', kind: 'mug', height: 280 }), goods_id: points[10]!.id },
          { cover: bannerPicture({ title: '夏日补水季', subtitle: '面膜限量兑换', tone: 'blue', kind: 'mask', height: 280 }), goods_id: points[19]!.id },
        ] },
        {
          type: 'exchange_ranking', rank_icon_type: 1, rank_icon_url: '', rank_icon_default: iconPicture('vip', 'red'), rank_name: '兑换排行榜',
          rank_data: pick(points, 10, 19, 16, 24, 30, 12).map(entry),
        },
        {
          type: 'rubik_position', rubik_icon_type: 1, rubik_icon_url: iconPicture('gift', 'pink'), rubik_icon_default: '', rubik_name: '超值兑换',
          rubik_data: pick(points, 26, 14, 22, 28, 42).map(tile),
        },
        {
          type: 'goods_group', has_icon: 1, icon_url: iconPicture('flash', 'orange'), group_name: '人气好物', typeset: 'sideslip',
          group_data: pick(points, 29, 33, 37, 43, 45).map(entry),
        },
        { type: 'goods_group', has_icon: 0, icon_url: '', group_name: '为你精选', typeset: 'list', group_data: pick(points, 11, 18, 25, 32, 38).map(entry) },
      ],
    },
    travel: {
      top_background: backdropPicture('#a9dcf5', '#f6f5f3'),
      button_group: [
        button(1, '目的地', 'travel', 'green', 2), button(2, '我的订单', 'orders', 'blue', 1), button(3, '幸运抽奖', 'gift', 'pink', 3),
      ],
      body: [
        { type: 'carousel_map', carousel_data: [
          { cover: bannerPicture({ title: '去大理吹吹风', subtitle: '洱海边，住三天', tone: 'blue', kind: 'camera', height: 280 }), goods_id: travel[0]!.id },
          { cover: bannerPicture({ title: '带孩子去漓江', subtitle: '竹筏亲子周末', tone: 'green', kind: 'bear', height: 280 }), goods_id: travel[2]!.id },
          { cover: bannerPicture({ title: '敦煌的星空', subtitle: '讲解陪同', tone: 'gold', kind: 'cap', height: 280 }), goods_id: travel[3]!.id },
        ] },
        {
          type: 'rubik_position', rubik_icon_type: 3, rubik_icon_url: '', rubik_icon_default: '', rubik_name: '周末就出发',
          rubik_data: pick(travel, 5, 2, 4).map(tile),
        },
        {
          type: 'exchange_ranking', rank_icon_type: 1, rank_icon_url: iconPicture('vip', 'gold'), rank_icon_default: '', rank_name: '大家都在去',
          rank_data: pick(travel, 0, 7, 1, 6).map(entry),
        },
        {
          type: 'goods_group', has_icon: 1, icon_url: iconPicture('travel', 'green'), group_name: '精选线路', typeset: 'list',
          group_data: pick(travel, 8, 9, 11, 13).map(entry),
        },
      ],
    },
  }
}
