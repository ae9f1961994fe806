import { buttons, ground, head, numbered, page, slider, title, type Template } from './parts'

/** A link to the shops of a category. */
const shops = (title_name: string, category_id: number) => page('/o2o/search/goodslist', { category_id, title_name })

/** The page for finding local shops. */
export const localLife = (): Template => ({
  global: ground('#f6f5f3'),
  elements: numbered(
    8401,
    head('本地生活', { icon: 'search', link: page('/o2o/search/index') }),
    ['ImageSlider', slider([
      [{ title: '热辣火锅季', subtitle: '双人套餐 六折起', tone: 'red', kind: 'hotpot', height: 300 }, shops('火锅', 1)],
      [{ title: '下午茶时间', subtitle: '到店自取 外送到家', tone: 'green', kind: 'milkTea', height: 300 }, shops('奶茶甜品', 2)],
    ], { margin_top: 10 })],
    ['ButtonGroup', buttons(2, 5, [
      { text: '火锅', icon: 'food', link: shops('火锅', 1) },
      { text: '水果', icon: 'fresh', link: shops('水果', 10) },
      { text: '美甲美睫', icon: 'beauty', link: shops('美甲美睫', 11) },
      { text: '家政保洁', icon: 'cleaning', link: shops('家政保洁', 13) },
      { text: '健身房', icon: 'sport', link: shops('健身房', 15) },
      { text: '看电影', icon: 'movie', link: page('/movie/index/index') },
      { text: '亲子乐园', icon: 'baby', link: shops('亲子乐园', 12) },
      { text: '全部分类', icon: 'category', link: page('/o2o/classify/index') },
      { text: '关注的店', icon: 'favourites', link: page('/o2o/merchant/follow') },
      { text: '我的订单', icon: 'orders', link: page('/o2o/order/order') },
    ])],
    ['TitleBar', title('附近的店', ['全部分类', page('/o2o/classify/index')])],
    ['O2OShopList', {
      content_style: {
        screen_type: 1, padding_top: 4, padding_left_and_right: 12, padding: 10, border_radio_top: 12, border_radio_bottom: 12,
      },
    }],
  ),
})
