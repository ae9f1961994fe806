/*
 * Builds the variant of the home page that carries a category menu, and the pages its extra tabs
 * open. The variant reuses the output of home() and adds one element, so edits to the home page
 * show up in both. Tabs in append_config refer to pages by template id, while those in
 * category_ori carry a source and a category id.
 */
import { iconPicture } from '../../pictures'
import { seedMall } from '../goods'
import { home } from './home'
import { goods, ground, icon, numbered, page, slider, title, type Element, type Template } from './parts'

/**
 * Runs seedMall once, at import; its categories are read here just for their pictures.
 */
const { categories } = seedMall()
/**
 * Treats an id as a 1-based position, so image(4) reads categories[3]. An id past the end throws,
 * since the `!` checks nothing at run time. Tabs of other sources, such as 'tb', borrow the mall
 * picture at the same number.
 */
const image = (id: number) => categories[id - 1]!.image

/** A category tab. Its source is encoded in `link_id`. */
const category = (title_name: string, source: string, category_id: number, goods_type?: number) => ({
  link_id: `cls_${source}_${category_id}`, params: { title_name, category_image: image(category_id), category_id, goods_type },
})
/**
 * The template_id must have a matching '18/' key in menuTabs: 1 opens '18/1' and 2 opens '18/2'.
 */
const tab = (text: string, template_id: number, picture: string) => ({
  show_type: { title: text, pop_text: text, pop_image: { url: picture }, link: page('/pages/custom/custom', { template_id }) },
})

/** The normal home page, as the first tab of a category menu. */
export const menuHome = (): Template => {
  const { global, elements } = home()
  const menu: Element = {
    id: 1690,
    key: 'CategoryMenu',
    data: {
      first_config: { show_type: { title: '推荐' }, pop_image: { url: iconPicture('gift', 'red') } },
      append_config: { append_config_arr: [tab('数码馆', 1, image(1)), tab('衣橱', 2, image(4))] },
      category_data: {
        category_ori: [
          category('家居', 'mall', 2), category('淘宝', 'tb', 3), category('京东', 'jd', 1), category('拼多多', 'pdd', 5),
          category('唯品会', 'wph', 4), category('积分兑换', 'mall', 8, 2), category('去旅行', 'mall', 1, 3),
          category('美食店', 'o2o', 1), category('严选', 'supply', 6),
        ],
        more_type: { key: 1, event: 1, icon: icon('apps-o', 18), icon_color: '#8a6a58' },
      },
      content_style: { text_color: '#8a6a58', active_text_color: '#231f1c', bg_color: '#ffd3ba' },
      element_style: { active_text_weight_style: 1, active_text_size_style: 1, active_line_style: 1 },
    },
  }
  // Copies the elements into a new array, leaving the one from home() unchanged.
  return { global, elements: [...elements, menu] }
}

/** The templates of the menu's other tabs. */
export const menuTabs = (): Record<string, Template> => ({
  '18/1': {
    global: ground('#f6f5f3'),
    elements: numbered(
      1801,
      ['ImageSlider', slider([
        [{ title: '听见好声音', subtitle: '降噪耳机 直降 200 元', tone: 'blue', kind: 'headphones', height: 300 }, page('/search/index/index')],
      ], { margin_top: 10 })],
      ['TitleBar', title('大家都在买')],
      ['GoodsGroup', goods({ list_type: 2, show_type: 2, category_id: 1 }, { margin_left_and_right: 0, padding_left_and_right: 12 })],
      ['TitleBar', title('全网低价')],
      ['TBKGoodsList', goods({ goods: { use_goods: { key: 2, sort: 1, category: [{ params: { level: 1, category_id: 1 } }] } } }, { coupon_style: 1 })],
    ),
  },
  '18/2': {
    global: ground('#f6f5f3'),
    elements: numbered(
      1811,
      ['TitleBar', title('穿出春天')],
      ['GoodsGroup', goods({ list_type: 1, category_id: 4 })],
    ),
  },
})
