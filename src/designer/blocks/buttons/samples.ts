import { iconPicture } from '../../samplePictures'
import { card, coloured, page } from '../../sampleStyles'

const progress = { progress_bg_color: '#f1e7df', progress_main_color: '#f2590d' }

const button = (text: string, icon: string, url: string, mark?: object) =>
  ({ text, image: iconPicture(icon), link: page(url), show: { key: 1 }, mark: { key: mark ? 2 : 1, ...mark } })
const bubble = (text: string, text_color = '#ffffff', bg_color = '#f03a17', image = {}) => ({ text, text_color, bg_color, image })

export default {
  ButtonGroup: [
    {
      content: {
        content_arr: [
          button('待付款', 'line-toPay', '/pages/order/list?status=1', bubble('1')),
          button('待发货', 'line-toShip', '/pages/order/list?status=2'),
          button('待收货', 'line-toReceive', '/pages/order/list?status=3', bubble('2')),
          button('待评价', 'line-toReview', '/pages/order/list?status=4'),
          button('退款/售后', 'line-refund', '/hetero/refund/list'),
        ],
      },
      element_style: { line_num: 1, line_size: 5, ...progress },
      content_style: { ...card, button_size: 30, button_type: 0, text_color: '#3a332e' },
    },
    {
      content: {
        content_arr: [
          button('商城', 'mall', '/pages/goods/ifylist'),
          button('领券', 'coupon', '/taoke/ifylist/ifylist', bubble('上新', '#f03a17', '#fff0ea', iconPicture('flame', 'red'))),
          button('签到', 'signIn', '/pages/mine/sign'),
          button('充值', 'phoneTopUp', '/recharge/index/index'),
          button('电影', 'movie', '/movie/index/index'),
          button('美食', 'food', '/o2o/index/index'),
          button('寄快递', 'courier', '/express/index/index'),
          button('旅游', 'travel', '/tourism/index/index'),
          { ...button('已下架', 'more', '/'), show: { key: 2 } },
          button('积分', 'points', '/integral/index/index'),
          button('生鲜', 'fresh', '/search/index/index'),
          button('加油', 'oil', '/search/index/index'),
          button('宠物', 'pet', '/search/index/index'),
        ],
      },
      element_style: { line_num: 2, line_size: 5, ...progress },
      content_style: { ...coloured, bg_color: '#fff8f3', button_size: 46, button_type: 23, text_color: '#6d4a35' },
    },
  ],
  CategoryButtonGroup: [1, 2, 3, 4].map(active_style => ({
    element_style: { line_num: active_style % 2 + 1, line_size: active_style % 2 ? 4 : 5, active_style, ...progress },
    content_style: {
      ...card, button_size: active_style % 2 ? 54 : 46, button_text_color: active_style % 2 ? '#3a332e' : '#1f6b8f',
      category_style: {
        bg_active_color: ['#f2590d', '#1f8f6b', '#f2590d', '#7a5cf0'][active_style - 1],
        text_active_color: ['#ffffff', '#ffffff', '#f2590d', '#7a5cf0'][active_style - 1],
        text_default_color: active_style % 2 ? '#6d6661' : '#756d67',
      },
    },
  })),
  DataButtonMpGroup: [
    {
      content: {
        content_arr: [
          ['积分', '/pages/fund/integral'], ['余额', '/pages/fund/balance'], ['佣金', '/pages/fund/commission'], ['我的团队', '/fans/index/index'],
        ].map(([title_text, url]) => ({ title_text, title_color: '#8a7f77', num_color: '#231f1c', link: page(url!) })),
      },
      content_style: { ...card, num_size: 18, title_size: 12 },
    },
    {
      content: {
        content_arr: [
          { title_text: '可用积分', title_color: '#ffffffcc', num_color: '#ffffff', link: page('/pages/fund/integral') },
          { title_text: '账户余额(元)', title_color: '#ffffffcc', num_color: '#ffe9a8', link: page('/pages/fund/balance') },
        ],
      },
      content_style: { ...coloured, bg_color: '#f2590d', num_size: 26, title_size: 14 },
    },
  ],
}
