/*
 * Builds a three-level category tree from one table: shelves, their groups, and the kinds of goods
 * in each group. The table stores no ids; they follow from position, so inserting or reordering
 * entries renumbers whatever comes after. Leaf ids come from subcategoryOf, which lets other code
 * find the id for a category and a kind without walking the tree.
 */
import { bannerPicture, goodsPicture, type GoodsKind } from '../pictures'

export interface Category {
  id: number
  title: string
  image: string
  /** The banner above a first-level category's contents. */
  ad_img: string
  /**
   * Empty at the third level, where the tree ends.
   */
  subs: Category[]
}

/**
 * Group name, then kind of goods, then the name shown for that kind; a group lists only the kinds
 * it holds.
 */
type Groups = Record<string, Partial<Record<GoodsKind, string>>>

/** The first-level categories, with their subcategories and an optional advert. */
const shelves: Record<string, { kind: GoodsKind; advert?: [title: string, subtitle: string]; groups: Groups }> = {
  手机数码: {
    kind: 'phone', advert: ['数码焕新季', '以旧换新 至高补贴 800 元'], groups: {
      影音娱乐: { earbuds: '蓝牙耳机', headphones: '头戴耳机', speaker: '音箱' },
      智能设备: { phone: '手机', tablet: '平板电脑', watch: '智能手表' },
      电脑摄影: { keyboard: '键盘', camera: '相机' },
    },
  },
  家居生活: {
    kind: 'lamp', groups: {
      家纺灯饰: { pillow: '枕头', lamp: '灯具' },
      厨房餐饮: { mug: '杯具', kettle: '水壶' },
      家具绿植: { chair: '椅子', plant: '绿植盆栽' },
    },
  },
  美妆护肤: {
    kind: 'serum', advert: ['换季护肤', '精华面霜 第二件半价'], groups: {
      面部护理: { serum: '精华', cream: '面霜', mask: '面膜' },
      彩妆香氛: { lipstick: '口红', perfume: '香水' },
      个护电器: { hairDryer: '吹风机' },
    },
  },
  服饰鞋包: {
    kind: 'tshirt', groups: {
      上装裙装: { tshirt: '短袖 T 恤', hoodie: '卫衣', dress: '连衣裙' },
      鞋包配饰: { sneakers: '运动鞋', bag: '包袋', cap: '帽子' },
    },
  },
  美食生鲜: {
    kind: 'fruit', advert: ['山野好味', '产地直发 坏果包赔'], groups: {
      生鲜水果: { fruit: '时令水果' },
      休闲零食: { nuts: '坚果', mooncakes: '糕点礼盒', honey: '蜂蜜' },
      茶酒冲饮: { tea: '茶叶', coffee: '咖啡', wine: '葡萄酒' },
      方便速食: { noodles: '米线' },
    },
  },
  母婴玩具: {
    kind: 'bear', groups: { 喂养出行: { babyBottle: '奶瓶', stroller: '婴儿推车' }, 益智玩具: { bear: '毛绒玩具', blocks: '积木' } },
  },
  运动户外: {
    kind: 'ball', groups: {
      健身训练: { yogaMat: '瑜伽垫', dumbbell: '哑铃', ball: '篮球' },
      户外装备: { backpack: '登山包', cap: '遮阳帽', sportBottle: '运动水杯' },
    },
  },
  家用电器: {
    kind: 'airFryer', groups: {
      厨房电器: { airFryer: '空气炸锅', riceCooker: '电饭煲', kettle: '烧水壶' },
      生活电器: { vacuum: '吸尘器', fan: '风扇', lamp: '护眼灯' },
    },
  },
}

/** A third-level category's id is derived from its first-level category's. */
export const subcategoryOf = (category: number, kind: GoodsKind) => category * 100 + kindsOf(category).indexOf(kind) + 1

/**
 * Takes the 1-based category id and throws if there is no such shelf. Kinds are numbered across
 * all groups of the shelf: phone is fourth in category 1, so its id is 104. Kettle is in two
 * shelves and gets 204 and 803. A kind the shelf lacks yields the bare multiple, such as 100,
 * which no leaf has.
 */
const kindsOf = (category: number) =>
  Object.values(Object.values(shelves)[category - 1]!.groups).flatMap(group => Object.keys(group) as GoodsKind[])

/**
 * Ids are 1 to 8 for shelves, 1001 upwards for groups and 101 upwards for leaves. A tenth shelf
 * would break this, as its leaves would start at 1001, the id of the first shelf's first group.
 */
export const seedCategories = () => Object.entries(shelves).map(([title, { kind, advert, groups }], index): Category => ({
  id: index + 1,
  title,
  image: goodsPicture(kind),
  ad_img: advert ? bannerPicture({ title: advert[0], subtitle: advert[1], kind, width: 750, height: 270 }) : '',
  subs: Object.entries(groups).map(([name, kinds], at) => ({
    id: (index + 1) * 1000 + at + 1,
    title: name,
    image: '',
    ad_img: '',
    subs: (Object.entries(kinds) as [GoodsKind, string][]).map(([leaf, leafName]) =>
      ({ id: subcategoryOf(index + 1, leaf), title: leafName, image: goodsPicture(leaf), ad_img: '', subs: [] })),
  })),
}))
