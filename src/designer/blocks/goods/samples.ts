import { bare, coloured } from '../../sampleStyles'

const plain = {
  ...bare, margin_top: 0, padding_top: 0, padding_left_and_right: 0, padding_bottom: 0,
  padding: 8, border_radius: 12, image_radius: 8, goods_color: '#ffffff', title_color: '#231f1c',
  sell_price_color: { key: 1, color: '#f03a17' }, line_price_color: { key: 1, color: '#a9a08f', text: '原价' },
  goods_sales: { key: 1, color: '#756d67', text: '已售' },
}
/** A variant with every setting changed. */
const dressed = {
  ...plain, ...coloured, padding_top: 12, padding_left_and_right: 12, padding_bottom: 4,
  padding: 12, border_radius: 4, image_radius: 20, goods_color: '#fffdf5', title_color: '#1f6f5c',
  sell_price_color: { key: 1, color: '#1f6f5c' }, line_price_color: { key: 0, color: '', text: '' },
  goods_sales: { key: 1, color: '#c8742d', text: '热销' },
}
const noPrices = { ...plain, sell_price_color: { key: 0, color: '' }, line_price_color: { key: 0, color: '', text: '' }, goods_sales: { key: 0, color: '', text: '' } }

const look = (list_type: number, show_type: number, content_style: object, goods_type = 1, more: object = {}) =>
  ({ global_element: { list_type, show_type, goods_type }, content_style, ...more })

const shop = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 28 28"><rect width="28" height="28" rx="8" fill="#f2590d"/><path d="M7 12h14v9H7zM6 7h16l1 5H5z" fill="#fff"/></svg>')}`
const marked = { ...plain, coupon_style: 1, brokerage_style: 1, shop_name: { key: 1, color: '#8a6a58', image: { url: shop } } }
const unmarked = { ...dressed, coupon_style: 0, brokerage_style: 0, shop_name: { key: 0, color: '', image: { url: '' } } }
const using = (key: number, params: object, sort = 0) => ({ goods: { use_goods: { key, sort, category: [{ params }] } } })
const category = (category_id: number, sort?: number) => using(2, { level: 1, category_id, key: '' }, sort)
const source = (key: string) => using(3, { level: 1, category_id: '', key })

const strip = {
  content_style: { text_color: '#6d6661', active_text_color: '#f2590d', bg_color: '#ffffff' },
  element_style: { active_text_weight_style: 1, active_text_size_style: 1, active_line_style: 1 },
}
const tab = (name: string, link_id: string, category_id: number | string, goods_type = 1) =>
  ({ name, link_id, params: { category_id, goods_type } })

export default {
  GoodsGroup: [
    look(1, 1, plain),
    look(2, 1, plain),
    look(3, 1, dressed),
    look(4, 1, { ...dressed, margin_left_and_right: 12 }),
    look(1, 2, dressed),
    look(2, 2, plain),
    look(3, 2, noPrices),
    look(4, 2, plain),
    look(1, 1, plain, 2),
    look(2, 1, plain, 3),
  ],
  GoodsList: [look(1, 1, plain), look(2, 1, { ...dressed, border_radius: 0, image_radius: 1 }), look(3, 1, plain)],
  GoodsGroupSupplyChain: [look(1, 1, plain), look(2, 2, dressed)],
  GoodsListSupplyChain: [look(1, 1, plain), look(3, 1, dressed)],
  TBKGoodsGroup: [
    look(1, 1, marked, 1, category(1)),
    look(1, 2, marked, 2, source('jd_hot')),
    look(3, 2, { ...unmarked, brokerage_style: 1 }, 3, category(5, 3)),
    look(3, 1, marked, 4, category(4)),
  ],
  TBKGoodsList: [look(1, 1, marked, 1, category(2, 1)), look(3, 1, unmarked, 4, source('wph_new'))],
  ClassifyMenu: [{
    ...strip,
    category_data: {
      category_ori: [
        tab('数码', 'cls_mall_1', 1), tab('淘宝', 'cls_tb_3', 3), tab('唯品会', 'cls_wph_4', 4), tab('积分兑换', 'cls_mall_2', 5, 2),
        tab('旅游', 'cls_mall_3', 1, 3), tab('严选', 'cls_supply_6', 6), tab('美食店', 'cls_o2o_1', 1),
      ],
    },
  }],
  SlideCategoryMenu: [{
    ...strip,
    element_style: { ...strip.element_style, active_line_style: 0 },
    first_config: { show_type: { title: '淘宝', key: 4 }, pop_text: '淘宝' },
    append_config: {
      append_config_arr: [['京东', 5], ['拼多多', 6], ['唯品会', 7], ['手机卡', 1], ['信用卡', 2], ['悬赏', 3]]
        .map(([title, key]) => ({ show_type: { title, key } })),
    },
  }],
}
