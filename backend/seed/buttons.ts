/*
 * Expands a table of search terms into titled groups of buttons, where each term supplies the
 * button's title, its picture and the keyword its link searches for.
 */
import { goodsPicture, type GoodsKind } from '../pictures'

/** The operator's groups of search terms for category buttons, each term with a picture. */
const groups: Record<string, [word: string, picture: GoodsKind][]> = {
  数码: [['耳机', 'earbuds'], ['手机', 'phone'], ['平板', 'tablet'], ['手表', 'watch'], ['音箱', 'speaker'], ['键盘', 'keyboard'], ['相机', 'camera'], ['头戴耳机', 'headphones']],
  家居: [['台灯', 'lamp'], ['枕头', 'pillow'], ['马克杯', 'mug'], ['盆栽', 'plant'], ['单人椅', 'chair'], ['水壶', 'kettle']],
  美妆: [['精华', 'serum'], ['口红', 'lipstick'], ['香水', 'perfume'], ['面霜', 'cream'], ['面膜', 'mask'], ['吹风机', 'hairDryer']],
  服饰: [['T 恤', 'tshirt'], ['卫衣', 'hoodie'], ['运动鞋', 'sneakers'], ['连衣裙', 'dress'], ['包', 'bag'], ['帽', 'cap']],
  美食: [['橙', 'fruit'], ['月饼', 'mooncakes'], ['茶', 'tea'], ['咖啡', 'coffee'], ['坚果', 'nuts'], ['蜂蜜', 'honey'], ['葡萄酒', 'wine'], ['米线', 'noodles'], ['水果礼盒', 'fruit']],
  即将上架: [],
  母婴: [['奶瓶', 'babyBottle'], ['毛绒玩具', 'bear'], ['积木', 'blocks'], ['推车', 'stroller']],
}

/**
 * Groups keep the table's order, as long as no title is a plain integer, which Object.entries
 * would move to the front. A group without terms still appears, with empty subs. The keyword
 * travels in params, unencoded, rather than in the url.
 */
export const seedCategoryButtons = () => Object.entries(groups).map(([title, words]) => ({
  title,
  subs: words.map(([word, picture]) => ({
    title: word,
    image: { url: goodsPicture(picture) },
    link: { type: 0, url: '/search/goodslist/index?type=5', params: { keyword: word } },
  })),
}))
