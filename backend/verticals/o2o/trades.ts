/*
 * Plain data for a local services section: a category tree, the trades with their sample shops and
 * goods, and a run of extra dishes. Each leaf of the tree is spelled exactly like the title of one
 * trade, so renaming one side means renaming the other; a heading may also have an empty list, as
 * 医美 does. The extra dishes are built in the same packed form as a trade's goods, with three price
 * pairs taken in turn by position: the first becomes 9.90 against 16.00, the second 19.90 against
 * 28.00, and the fourth starts again at 9.90.
 */
import type { GoodsKind } from '../../pictures'

/** 0 by appointment only, 1 used in the shop, 2 delivered, 3 in the shop or delivered, as the buyer chooses. */
export type GoodsDelivery = 0 | 1 | 2 | 3

/**
 * One trade with everything needed to fill its shops. The packed strings are positional, so a
 * field can't be left out or moved, and no text in them may contain "|". Because the position in
 * the list serves as the id, a new trade belongs at the end; one inserted earlier would shift the
 * ids of those after it.
 */
export interface Trade {
  /**
   * Has to match the leaf in the category tree character for character, since the two share no
   * other key.
   */
  title: string
  /**
   * Comes from the pictures module and need not describe the trade exactly: 美甲美睫 uses 'lipstick'
   * and 亲子乐园 uses 'blocks'. Don't read it as the trade's identity.
   */
  kind: GoodsKind
  /**
   * Independent of `appointment`: the cake shops have 3 and also take appointments, while 家政保洁
   * combines 0 with an appointment.
   */
  delivery: GoodsDelivery
  /** The shop also visits the buyer, by appointment. */
  appointment?: boolean
  /** "name|average spend per person" */
  shops: string[]
  /** "title|price|line price|subtitle" */
  goods: string[]
  /** The contents of sets, by heading: "name|quantity|price". Single goods need none. */
  contents?: Record<string, string[]>
}

/** The shop category tree. */
export const tree: Record<string, Record<string, string[]>> = {
  美食: { 正餐: ['火锅', '烧烤', '面馆小吃'], 饮品甜点: ['奶茶甜品', '蛋糕面包', '咖啡'], 生鲜: ['水果'] },
  丽人: { 美发美甲: ['美发', '美甲美睫'], 医美: [] },
  休闲娱乐: { 放松: ['按摩足疗'], 看电影: ['电影院'], 亲子: ['亲子乐园'] },
  到家服务: { 家政: ['家政保洁'], 鲜花: ['花店'] },
  运动健身: { 健身: ['健身房'] },
  学习培训: { 成人教育: [] },
}

/** A trade's position is its category id, which links and shops refer to. */
export const trades: Trade[] = [
  {
    title: '火锅', kind: 'hotpot', delivery: 1,
    shops: ['蜀巷老灶火锅|96', '沸点牛油火锅|108', '渝宗九宫格|89', '小山城市井火锅|76', '捞鲜海底火锅|132', '一人一锅|45'],
    goods: [
      '双人红汤套餐|139.00|238.00|牛油锅底，五荤六素，两个人吃得刚好', '四人欢聚套餐|268.00|456.00|鸳鸯锅底，荤素十六样，送酸梅汤一扎',
      '招牌毛肚一份|39.90|58.00|当天鲜切，七上八下', '工作日午市单人餐|39.90|66.00|周一至周五 14 点前可用',
    ],
    contents: {
      锅底: ['牛油红汤锅底|1份|48.00'], 荤菜: ['鲜切毛肚|1份|58.00', '手打虾滑|1份|42.00', '雪花肥牛|1份|49.00'],
      素菜: ['时蔬拼盘|1份|26.00', '手工苕粉|1份|15.00'],
    },
  },
  {
    title: '奶茶甜品', kind: 'milkTea', delivery: 3,
    shops: ['茶屿手作|18', '三分甜鲜果茶|16', '糖水铺子|22', '白桃乌龙研究所|19', '晚风酸奶|21', '椰子与海|24'],
    goods: [
      '招牌珍珠奶茶|9.90|16.00|大杯，甜度可选', '满杯鲜橙两杯装|19.90|34.00|每杯三个鲜橙', '杨枝甘露|15.80|24.00|当季芒果现切',
      '芋泥啵啵|12.90|19.00|手捣芋泥，不加香精',
    ],
  },
  {
    title: '面馆小吃', kind: 'noodles', delivery: 3,
    shops: ['老陈家拉面|26', '巷口馄饨|19', '豌杂小面馆|21', '一碗过桥米线|28', '阿婆生煎|17'],
    goods: ['牛肉面加卤蛋|19.90|28.00|八小时牛骨汤', '双人小吃拼盘|29.90|52.00|四样小吃，现点现做', '招牌小面|12.80|18.00|微辣中辣特辣任选'],
  },
  {
    title: '烧烤', kind: 'barbecue', delivery: 1,
    shops: ['夜航船烧烤|82', '炭小二串吧|68', '北纬四十五度烤肉|115', '江边大排档|74', '羊锦记炭火烤羊|98'],
    goods: [
      '三人撸串套餐|158.00|286.00|荤素四十串，配三瓶汽水', '羊肉串 20 串|59.90|100.00|内蒙古羊腿肉，果木炭烤', '冰啤畅饮两小时|29.90|48.00|限成年人，请勿酒后驾车',
    ],
    contents: { 荤串: ['羊肉串|15串|75.00', '牛板筋|9串|54.00', '鸡翅|6串|48.00'], 素串: ['烤韭菜|5串|20.00', '烤香菇|5串|20.00'], 饮料: ['汽水|3瓶|18.00'] },
  },
  {
    title: '蛋糕面包', kind: 'cake', delivery: 3, appointment: true,
    shops: ['麦田烘焙坊|32', '一只面包|28', '云朵蛋糕工作室|128', '早安吐司|25'],
    goods: ['6 寸鲜果奶油蛋糕|98.00|158.00|动物奶油，当天现做', '手工吐司一条|15.90|22.00|汤种发酵，不加防腐剂', '下午茶四件套|39.90|68.00|两样甜点配两杯红茶'],
  },
  {
    title: '美发', kind: 'haircut', delivery: 1,
    shops: ['一剪之间|88', '理想发型社|136', '剪刀手快剪|29', '木梳造型|158'],
    goods: ['洗剪吹单人次|38.00|88.00|总监以下发型师均可选', '烫染二选一|238.00|598.00|长发不另收费'],
  },
  {
    title: '按摩足疗', kind: 'massage', delivery: 1, appointment: true,
    shops: ['松间推拿|128', '云足堂|98', '半日闲 SPA|198', '老中医盲人按摩|79'],
    goods: ['60 分钟足底按摩|88.00|168.00|含中药泡脚', '肩颈舒缓 45 分钟|79.00|138.00|久坐的人一周一次'],
  },
  {
    title: '电影院', kind: 'cinema', delivery: 1,
    shops: ['星屿影城|39', '光年巨幕影院|46', '胶片时代艺术影院|42'], goods: ['双人观影加爆米花|69.90|128.00|2D、3D 通用，首映除外'],
  },
  {
    title: '咖啡', kind: 'coffee', delivery: 3,
    shops: ['山下咖啡|28', '半糖咖啡馆|24'], goods: ['拿铁或美式任选|13.90|24.00|热冰同价', '手冲单品一杯|22.00|38.00|三支豆子任选'],
  },
  {
    title: '水果', kind: 'fruit', delivery: 2,
    shops: ['果然鲜|35', '每日果切|18'], goods: ['时令水果五斤箱|49.90|79.00|坏果包赔', '双拼果切一盒|16.80|26.00|下单后现切'],
  },
  {
    title: '美甲美睫', kind: 'lipstick', delivery: 1, appointment: true,
    shops: ['指尖花园|118', '小鹿美甲|88'], goods: ['纯色美甲含修手|59.00|128.00|百种颜色任选', '自然款嫁接睫毛|99.00|198.00|七天内掉落免费补'],
  },
  {
    title: '亲子乐园', kind: 'blocks', delivery: 1,
    shops: ['泡泡岛亲子乐园|78'], goods: ['一大一小畅玩票|58.00|118.00|当天不限时，需穿防滑袜', '十次卡|398.00|780.00|半年内有效，可多人共用'],
  },
  {
    title: '家政保洁', kind: 'vacuum', delivery: 0, appointment: true,
    shops: ['安心到家保洁|120', '洁净时刻|99'], goods: ['日常保洁 3 小时|99.00|150.00|自带工具和清洁剂', '空调清洗一台|79.00|128.00|挂机拆洗，柜机加 40 元'],
  },
  {
    title: '花店', kind: 'plant', delivery: 3,
    shops: ['三月花事|86'], goods: ['桌面绿植一盆|29.90|49.00|好养耐阴，附养护卡', '当季混搭花束|88.00|138.00|附手写贺卡'],
  },
  {
    title: '健身房', kind: 'dumbbell', delivery: 1,
    shops: ['原力健身|99'], goods: ['单次体验加体测|19.90|99.00|新客专享', '私教课一节|168.00|320.00|60 分钟，教练任选'],
  },
]

/** Extra goods for the first shop, so that its list has more than one page. */
export const longMenu = [
  '雪花肥牛', '手切羊肉', '手打虾滑', '鸭血一份', '黄喉一份', '鲜鸭肠', '冰鲜鱿鱼', '嫩牛肉', '午餐肉', '鹌鹑蛋', '豆皮一份', '手工苕粉',
  '贡菜一份', '莲藕片', '土豆片', '冬瓜片', '娃娃菜', '金针菇', '红糖糍粑', '现炸酥肉', '冰粉一碗', '酸梅汤一扎',
].map((title, at) => `${title}|${[9.9, 19.9, 29.9][at % 3]!.toFixed(2)}|${[16, 28, 46][at % 3]}.00|到店加菜，随点随上`)
