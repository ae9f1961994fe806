import { parseCents } from '../../money'
import { goodsPicture, logoPicture, type GoodsKind } from '../../pictures'

/** A shop in the user's town: wherever they are, it stands in one of the streets around them. */
export interface LocalShop {
  id: number
  name: string
  logo: string
  category_id: number
  /** What one person spends, in cents. */
  consumption: number
  /** Which of the streets around, and the number in it. */
  street: number
  number: number
  goods: LocalGoods[]
}

export interface LocalGoods {
  id: number
  title: string
  main_img: string
  price: number
  line_price: number
}

/** Categories with their shops ("name|spending") and what these sell ("title|price|line price"). */
const trades: { title: string; kind: GoodsKind; shops: string[]; goods: string[] }[] = [
  {
    title: '火锅', kind: 'hotpot',
    shops: ['蜀巷老灶火锅|96', '沸点牛油火锅|108', '渝宗九宫格|89', '小山城市井火锅|76', '捞鲜海底火锅|132', '一人一锅|45'],
    goods: ['双人红汤套餐|139.00|238.00', '四人欢聚套餐|268.00|456.00', '招牌毛肚一份|39.90|58.00', '工作日午市单人餐|39.90|66.00'],
  },
  {
    title: '奶茶甜品', kind: 'milkTea',
    shops: ['茶屿手作|18', '三分甜鲜果茶|16', '糖水铺子|22', '白桃乌龙研究所|19', '晚风酸奶|21', '椰子与海|24'],
    goods: ['招牌珍珠奶茶|9.90|16.00', '满杯鲜橙两杯装|19.90|34.00', '杨枝甘露|15.80|24.00', '芋泥啵啵|12.90|19.00'],
  },
  {
    title: '面馆小吃', kind: 'noodles',
    shops: ['老陈家拉面|26', '巷口馄饨|19', '豌杂小面馆|21', '一碗过桥米线|28', '阿婆生煎|17'],
    goods: ['牛肉面加卤蛋|19.90|28.00', '双人小吃拼盘|29.90|52.00', '招牌小面|12.80|18.00'],
  },
  {
    title: '烧烤', kind: 'barbecue',
    shops: ['夜航船烧烤|82', '炭小二串吧|68', '北纬四十五度烤肉|115', '江边大排档|74', '羊锦记炭火烤羊|98'],
    goods: ['三人撸串套餐|158.00|286.00', '羊肉串 20 串|59.90|100.00', '冰啤畅饮两小时|29.90|48.00'],
  },
  {
    title: '蛋糕面包', kind: 'cake',
    shops: ['麦田烘焙坊|32', '一只面包|28', '云朵蛋糕工作室|128', '早安吐司|25'],
    goods: ['6 寸鲜果奶油蛋糕|98.00|158.00', '手工吐司一条|15.90|22.00', '下午茶四件套|39.90|68.00'],
  },
  {
    title: '美发', kind: 'haircut',
    shops: ['一剪之间|88', '理想发型社|136', '剪刀手快剪|29', '木梳造型|158'],
    goods: ['洗剪吹单人次|38.00|88.00', '烫染二选一|238.00|598.00'],
  },
  {
    title: '按摩足疗', kind: 'massage',
    shops: ['松间推拿|128', '云足堂|98', '半日闲 SPA|198', '老中医盲人按摩|79'],
    goods: ['60 分钟足底按摩|88.00|168.00', '肩颈舒缓 45 分钟|79.00|138.00'],
  },
  { title: '电影院', kind: 'cinema', shops: ['星屿影城|39', '光年巨幕影院|46', '胶片时代艺术影院|42'], goods: ['双人观影加爆米花|69.90|128.00'] },
]

const split = (row: string) => row.split('|') as [string, string, string]

export function seedShops() {
  const shops: LocalShop[] = []
  // Neighbours sell different things, so the trades take turns.
  for (let round = 0; round < 6; round++) {
    trades.forEach(({ kind, shops: names, goods }, trade) => {
      if (!names[round]) return
      const [name, spending] = split(names[round]!)
      const id = shops.length + 1
      shops.push({
        id,
        name,
        logo: logoPicture(name),
        category_id: trade + 1,
        consumption: parseCents(spending)!,
        street: (id * 5) % 11,
        number: (id * 37) % 290 + 6,
        // Some haven't put anything up for sale yet.
        goods: id % 7 === 6 ? [] : goods.map((row, at) => {
          const [title, price, line] = split(row)
          return {
            id: id * 10 + at, title, main_img: goodsPicture(kind, id + at * 3), price: parseCents(price)!, line_price: parseCents(line)!,
          }
        }),
      })
    })
  }
  return { categories: trades.map(({ title, kind }, at) => ({ id: at + 1, title, image: goodsPicture(kind) })), shops }
}
