/*
 * Builds the mall's seed data: merchants, categories, and goods with their SKUs. `seedMall` walks
 * `shelves` once for the originals and again for each entry of `makes`, where `make` first
 * rewrites the row; `stock` then turns each row into goods. Ids come from the position in the
 * growing list, so the order of rows and passes is part of the data: the seeded orders, favourites
 * and presales name goods by fixed ids. Prices are strings such as '399.00' in the rows and become
 * cents in `stock`.
 */
import { combine, picturesOf, type Options } from '../kits/options'
import { parseCents } from '../money'
import { detailPicture, logoPicture, type GoodsKind } from '../pictures'
import { seedCategories, subcategoryOf } from './categories'
import { goodsPage, type GoodsPage } from './goodsPages'
import { stores, type Store } from './stores'

/** A merchant of the mall; requests and goods name its id `spid`. */
export interface Merchant extends Store {
  id: number
  name: string
  logo: string
  mobile: string
  ship_address: string
}

export interface Sku {
  /**
   * The product id times 100 plus the SKU's position from 1, so product 3 has 301, 302 and so on.
   * This is unique within the mall while a product has at most 99 SKUs. The copies made by
   * `seedOffers` keep the mall SKU's id, so look a SKU up through its goods.
   */
  id: number
  /** In cents, like every amount here. */
  price: number
  /**
   * Gets the same option surcharge as `price`, so the gap between the two is equal for all SKUs of
   * a mall product.
   */
  line_price: number
  /**
   * `stock` sets 95 percent of the SKU's price, rounded to ten cents: 5800 gives 551 * 10 = 5510.
   */
  level_buy_price: number
  weight: number
  /**
   * Depends on the SKU's position: the third has 3, the fourth 0, and the others share a number
   * from 80 to 479 derived from the product id. Product 3 gives 80 + 111 = 191.
   */
  stock: number
  /**
   * 0 for mall goods; `seedOffers` fills it in for goods paid in points.
   */
  points: number
  spec_img: string
  spec_values: { level: number; spec_name: string; spec_value: string }[]
}

export interface Goods extends GoodsPage {
  id: number
  spid: number
  /** The first-level and third-level category. */
  category_id: number
  subcategory_id: number
  /**
   * 1 for mall goods, 2 for the points mall and 6 for tourism. Presales are copied from mall goods
   * and keep 1.
   */
  goods_type: number
  status: 0 | 1
  title: string
  secend_title: string
  main_img: string
  banner_img: string[]
  detail: string
  /**
   * The last tag depends on the base price without option surcharges: it changes at 9900 cents.
   */
  goods_tags: string[]
  /**
   * A third of the row's sales, rounded down; `virtual_sale_num` takes the rest, so the two add up
   * to the row's figure: 12860 becomes 4286 and 8574.
   */
  sale_num: number
  virtual_sale_num: number
  /** The part of the price that can be paid with points; 0 if none. */
  min_deduce_price: number
  sku_list: Sku[]
}

/**
 * The position, counted from 1, becomes the merchant's id. Append new merchants at the end:
 * `shelves` refers to these ids, `seedOffers` gives tourism goods to merchant 6, and the delivery
 * rules in `seedSales` are keyed by 3.
 */
const merchants: Omit<Merchant, 'id' | 'logo' | keyof Store>[] = [
  { name: '松果数码旗舰店', mobile: '0571-88001234', ship_address: '浙江杭州' },
  { name: '半日闲生活馆', mobile: '0512-66001188', ship_address: '江苏苏州' },
  { name: '山野鲜集', mobile: '0871-63002266', ship_address: '云南昆明' },
  { name: '棉里棉外', mobile: '020-38004455', ship_address: '广东广州' },
  { name: '芽芽母婴运动', mobile: '021-62007799', ship_address: '上海松江' },
  { name: '慢慢走旅行社', mobile: '0571-85006677', ship_address: '浙江杭州' },
]

/** One product: [picture, title, subtitle, price, line price, sales, options]. */
type Row = [GoodsKind, string, string, string, string, number, Options?]

/**
 * Several rows and their variants hold this same array, so it must not be changed in place.
 */
const sizes = ['S', 'M', 'L', 'XL']

/** The merchant and the goods of each category. */
const shelves: { spid: number; goods: Row[] }[] = [
  { // 手机数码
    spid: 1, goods: [
      ['earbuds', '真无线主动降噪蓝牙耳机 通透模式 40 小时长续航', '戴上它，世界就安静了', '399.00', '599.00', 12860, { 颜色: ['云白', '曜石黑', '雾蓝'] }],
      ['headphones', '头戴式无线耳机 高解析音质 可折叠收纳', '柔软耳罩，久戴不累', '699.00', '899.00', 4312, { 颜色: ['米白', '墨黑'] }],
      ['phone', '轻薄 5G 智能手机 6.5 英寸护眼屏 大底影像', '轻到 172 克', '2999.00', '3299.00', 2356, { 颜色: ['晨雾青', '月岩灰', '珊瑚橙'], 版本: ['8GB+256GB', '12GB+256GB|300', '12GB+512GB|700'] }],
      ['tablet', '11 英寸学习娱乐平板 类纸护眼屏 配触控笔', '记笔记、追剧都合适', '1899.00', '2199.00', 986, { 版本: ['128GB', '256GB|300'] }],
      ['watch', '运动智能手表 血氧心率监测 50 米防水', '14 天续航', '899.00', '1099.00', 5421, { 颜色: ['石墨黑', '奶油白'] }],
      ['speaker', '便携蓝牙音箱 360° 环绕声 户外防水', '小身材，大音量', '199.00', '269.00', 7650],
      ['keyboard', '三模机械键盘 87 键热插拔 静音轴', '办公室也能放心敲', '329.00', '429.00', 1843, { 轴体: ['静音红轴', '茶轴'] }],
      ['camera', '复古微单相机 4K 视频 翻转屏 新手入门', '随手一拍就是胶片感', '4599.00', '4999.00', 312, { 套餐: ['单机身', '含 15-45 镜头|900'] }],
    ],
  },
  { // 家居生活
    spid: 2, goods: [
      ['lamp', '日式布艺床头灯 三档调光 暖光护眼', '给睡前半小时', '129.00', '189.00', 3267],
      ['pillow', '慢回弹护颈记忆枕 透气可拆洗', '一觉到天亮', '89.00', '159.00', 15320, { 规格: ['单只装', '两只装|80'] }],
      ['mug', '手工釉面陶瓷马克杯 350ml 礼盒装', '每一只纹路都不同', '39.90', '59.00', 8790, { 颜色: ['燕麦', '湖蓝', '樱粉'] }],
      ['plant', '龟背竹盆栽 含陶盆 好养耐阴 净化空气', '新手也养得活', '58.00', '88.00', 2410, { 规格: ['小株 30cm', '中株 60cm|60'] }],
      ['chair', '实木布艺单人椅 北欧风 客厅阅读椅', '坐下就不想起来', '469.00', '659.00', 687, { 颜色: ['亚麻灰', '苔藓绿'] }],
      ['kettle', '304 不锈钢电热水壶 1.5L 双层防烫', '三分钟一壶开水', '99.00', '149.00', 6120],
      ['plant', '迷你多肉组合盆栽 办公桌面绿植', '工位上的小花园', '29.90', '49.00', 5975],
    ],
  },
  { // 美妆护肤
    spid: 2, goods: [
      ['serum', '烟酰胺透亮精华液 30ml 提亮匀净', '28 天看得见的光泽', '159.00', '239.00', 9840, { 规格: ['30ml', '30ml×2|139'] }],
      ['lipstick', '丝绒哑光口红 显白不沾杯', '一支搞定通勤妆', '79.00', '129.00', 22130, { 色号: ['01 豆沙', '02 正红', '03 奶茶', '04 浆果'] }],
      ['perfume', '木质花香淡香水 50ml 持久留香', '像走进雨后的花园', '269.00', '399.00', 1568],
      ['cream', '神经酰胺修护面霜 50g 敏感肌可用', '秋冬屏障守护', '138.00', '198.00', 6745],
      ['mask', '玻尿酸补水面膜 20 片装 深层保湿', '熬夜后的十五分钟', '69.90', '129.00', 31280],
      ['hairDryer', '高速负离子吹风机 低噪速干 恒温护发', '三分钟吹干长发', '299.00', '459.00', 4890, { 颜色: ['珍珠白', '雾霾紫'] }],
    ],
  },
  { // 服饰鞋包
    spid: 4, goods: [
      ['tshirt', '240g 重磅纯棉短袖 T 恤 宽松不透', '洗三十次也不变形', '59.00', '99.00', 45210, { 颜色: ['白色', '黑色', '雾蓝'], 尺码: sizes }],
      ['hoodie', '连帽加绒卫衣 落肩廓形 情侣款', '一件过秋天', '139.00', '199.00', 12450, { 颜色: ['燕麦', '炭灰'], 尺码: sizes }],
      ['sneakers', '轻量缓震休闲运动鞋 透气网面', '踩在云上走路', '239.00', '329.00', 8762, { 尺码: ['38', '39', '40', '41', '42', '43'] }],
      ['dress', '法式收腰碎花连衣裙 中长款', '春天从这条裙子开始', '189.00', '289.00', 5634, { 颜色: ['杏色', '雾绿'], 尺码: ['S', 'M', 'L'] }],
      ['bag', '头层牛皮托特包 大容量通勤手提包', '装得下电脑和伞', '399.00', '599.00', 2187, { 颜色: ['焦糖棕', '黑色'] }],
      ['cap', '水洗棉棒球帽 可调节 遮阳显脸小', '素颜出门的底气', '39.00', '69.00', 18640, { 颜色: ['米色', '藏青', '军绿'] }],
      ['tshirt', '冰丝速干短袖 男女同款 夏季薄款', '出汗也不黏', '49.90', '79.00', 26520, { 颜色: ['白色', '黑色'], 尺码: sizes }],
    ],
  },
  { // 美食生鲜
    spid: 3, goods: [
      ['fruit', '高原冰糖橙 5 斤装 现摘现发', '一口爆汁', '36.80', '56.00', 28760, { 规格: ['5 斤装', '10 斤装|31'] }],
      ['mooncakes', '云腿酥皮月饼礼盒 8 枚装', '咸甜之间是故乡', '128.00', '168.00', 3421],
      ['tea', '古树普洱熟茶 357g 茶饼 陈香醇厚', '越陈越好喝', '168.00', '258.00', 1896],
      ['coffee', '精品挂耳咖啡 20 包 三种风味', '办公室里的手冲', '59.90', '89.00', 15470, { 风味: ['坚果巧克力', '柑橘花香', '混合装'] }],
      ['nuts', '每日坚果混合果仁 30 包 独立小包', '上午十点的加餐', '79.00', '119.00', 20980],
      ['honey', '深山百花土蜂蜜 500g 玻璃瓶装', '一年只割一次', '68.00', '98.00', 4213],
      ['wine', '干红葡萄酒 750ml 两支礼盒装', '周末的晚餐配它', '199.00', '299.00', 1245],
      ['noodles', '过桥米线 4 盒装 骨汤浓郁', '十分钟回到昆明', '49.90', '69.00', 9876],
    ],
  },
  { // 母婴玩具
    spid: 5, goods: [
      ['babyBottle', '宽口径防胀气奶瓶 PPSU 240ml', '像妈妈一样柔软', '89.00', '129.00', 7654, { 容量: ['160ml', '240ml|10'] }],
      ['bear', '安抚泰迪熊毛绒玩具 可机洗', '陪睡第一名', '69.00', '99.00', 11230, { 尺寸: ['35cm', '55cm|40'] }],
      ['blocks', '木质拼搭积木 100 粒 带收纳桶', '搭一座自己的城', '99.00', '149.00', 5432],
      ['stroller', '轻便可登机婴儿推车 一键收合', '单手就能收', '599.00', '799.00', 1320, { 颜色: ['岩灰', '薄荷绿'] }],
      ['babyBottle', '新生儿玻璃奶瓶 120ml 耐高温', '干净看得见', '45.90', '69.00', 6540],
      ['blocks', '大颗粒启蒙积木 60 粒 圆角无毛刺', '一岁半就能玩', '79.00', '109.00', 2876],
    ],
  },
  { // 运动户外
    spid: 5, goods: [
      ['yogaMat', '加宽加厚瑜伽垫 TPE 防滑 6mm', '膝盖不再疼', '79.00', '129.00', 14320, { 颜色: ['薰衣草紫', '湖水绿'] }],
      ['dumbbell', '包胶六角哑铃 一对 家用健身', '不伤地板', '69.00', '99.00', 6540, { 重量: ['2kg×2', '5kg×2|60', '10kg×2|160'] }],
      ['ball', '7 号吸湿篮球 室内外通用', '手感刚刚好', '119.00', '169.00', 4321],
      ['sportBottle', '大容量运动水杯 1L 带刻度 防漏', '一天两升水', '39.00', '59.00', 19870, { 颜色: ['渐变橙', '渐变蓝'] }],
      ['cap', '速干遮阳渔夫帽 UPF50+ 可折叠', '徒步好搭子', '49.00', '79.00', 3450],
      ['backpack', '轻量徒步双肩包 30L 防泼水 带防雨罩', '周末说走就走', '229.00', '329.00', 1765, { 颜色: ['落日橙', '松针绿'] }],
    ],
  },
  { // 家用电器
    spid: 1, goods: [
      ['airFryer', '可视空气炸锅 5L 大容量 免翻面', '少油也酥脆', '299.00', '399.00', 16540, { 颜色: ['奶油白', '墨绿'] }],
      ['vacuum', '无线手持吸尘器 26000Pa 大吸力', '宠物家庭必备', '899.00', '1199.00', 3210],
      ['riceCooker', '智能电饭煲 3L IH 加热 24 小时预约', '粒粒分明', '359.00', '499.00', 5678],
      ['fan', '静音直流落地扇 12 档风 遥控定时', '像自然风', '269.00', '369.00', 8765],
      ['kettle', '便携烧水杯 400ml 出差旅行 智能控温', '出门也喝热水', '119.00', '159.00', 4567, { 颜色: ['白色', '粉色'] }],
      ['vacuum', '除螨吸尘器 紫外线拍打 床上沙发两用', '被子也要洗个澡', '399.00', '599.00', 1876],
      ['lamp', '全光谱护眼台灯 国 AA 级 智能调光', '陪孩子写作业', '239.00', '329.00', 7321],
    ],
  },
]

/** Variants of each product, listed after all the originals, so that every category has several pages. */
const makes: [name: string, times: number][] = [['升级款', 1.3], ['礼盒装', 1.6], ['焕新款', 0.9]]

/**
 * Turns an original row into a variant. The picture kind, subtitle and options are carried over,
 * so the variant has the same choices with the same surcharges; only the base prices are scaled.
 */
const make = ([kind, title, subtitle, price, line, sales, specs]: Row, [name, times]: [string, number], n: number): Row => {
  // Rounds to whole yuan and returns a string again, because `stock` parses prices itself:
  // '399.00' times 1.3 is 518.7 and becomes '519.00'. The `!` checks nothing at run time, so the
  // rows must hold amounts that `parseCents` accepts.
  const scaled = (amount: string) => `${Math.round((parseCents(amount)! / 100) * times)}.00`
  // Later variants sell less: `n` counts from 0, so sales are divided by 2, 3 and 4. 12860 becomes
  // 6430 for the first.
  return [kind, `【${name}】${title}`, subtitle, scaled(price), scaled(line), Math.round(sales / (n + 2)), specs]
}

export function seedMall() {
  const goods: Goods[] = []
  shelves.forEach((shelf, index) => {
    // The id is computed before the push, so ids start at 1 and have no gaps. The shelf's position
    // gives the category id, so shelves must stay in the order of the categories.
    for (const row of shelf.goods) goods.push(stock(goods.length + 1, index + 1, shelf.spid, row))
  })
  makes.forEach((each, n) => shelves.forEach((shelf, index) => {
    // A variant comes a whole round of 55 originals after the one before: product 1 returns as 56,
    // 111 and 166. A row added to a shelf moves the ids of all goods after it.
    for (const row of shelf.goods) goods.push(stock(goods.length + 1, index + 1, shelf.spid, make(row, each, n)))
  }))
  // `stores` is matched to `merchants` by position and spread last, so its fields win over those
  // set before. Spreading a missing entry raises no error and just leaves the store fields out, so
  // keep both lists equally long.
  return {
    categories: seedCategories(),
    /** The number of category levels that the operator shows: 1 to 3. */
    depth: 3,
    merchants: merchants.map((each, index): Merchant => ({ id: index + 1, logo: logoPicture(each.name), ...each, ...stores[index]! })),
    goods,
    /** Stores that users follow. */
    followed: [] as { user: string; spid: number; pinned?: boolean }[],
  }
}

/**
 * Expands one row into a full product. `specs` defaults to an empty object for rows without
 * options; `combine` must still yield one entry for it, since seeded orders pick SKU 0 of such
 * products.
 */
function stock(id: number, category_id: number, spid: number, [kind, title, secend_title, price, line, sales, specs = {}]: Row): Goods {
  const cents = parseCents(price)!
  const lineCents = parseCents(line)!
  // The `picture` index from `combine` points into this array, so both calls must get the same
  // `specs`. The first picture is also the main image, and the array itself serves as the banner.
  const pictures = picturesOf(kind, id, specs)
  return {
    ...goodsPage(id, pictures),
    id,
    spid,
    category_id,
    subcategory_id: subcategoryOf(category_id, kind),
    goods_type: 1,
    status: 1,
    title,
    secend_title,
    main_img: pictures[0]!,
    banner_img: pictures,
    detail: `<p>${secend_title}</p>${[0, 1].map(n => `<p><img src="${detailPicture(kind, n)}"></p>`).join('')}`,
    goods_tags: ['正品保证', '七天无理由', cents >= 9900 ? '顺丰包邮' : '全场包邮'],
    sale_num: Math.floor(sales / 3),
    virtual_sale_num: sales - Math.floor(sales / 3),
    // For every third product, points can pay a tenth of the price.
    min_deduce_price: id % 3 === 0 ? Math.ceil(cents / 1000) * 100 : 0,
    sku_list: combine(specs).map(({ extra, picture, spec_values }, n) => ({
      id: id * 100 + n + 1,
      price: cents + extra,
      line_price: lineCents + extra,
      level_buy_price: Math.round((cents + extra) * 0.095) * 10,
      weight: 0.5,
      // One SKU is low on stock and one is sold out.
      stock: n === 3 ? 0 : n === 2 ? 3 : 80 + ((id * 37) % 400),
      points: 0,
      spec_img: pictures[picture]!,
      spec_values,
    })),
  }
}
