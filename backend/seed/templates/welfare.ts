import { iconPicture } from '../../pictures'
import { buttons, card, cube, custom, customPages, goods, ground, icon, numbered, page, title, type Template } from './parts'

/** Free and nearly free offers: the second tab of the tab bar. */
export const welfare = (): Template => ({
  global: ground('#f6f5f3'),
  elements: numbered(
    8201,
    ['CustomHead', {
      content: {
        title_text: { key: 1, text: '福利社', text_color: '#231f1c', font_weight: 2, font_size: 18, position: 1 },
        left_icon: { key: 0 },
        right_icon: { key: 1, right_icon_arr: [{ icon: icon('search', 22), icon_color: '#231f1c', link: page('/search/index/index') }] },
      },
      element_style: { style: 1 },
      content_style: { bg_color: '#ffffff' },
    }],
    ['Rubik', cube(6, [
      [{ title: '天天签到', subtitle: '连签 7 天得 100 积分', tone: 'orange', icon: 'signIn', width: 340, height: 340 }, page('/pages/mine/sign')],
      [{ title: '赚佣金', subtitle: '随时可提现', tone: 'blue', icon: 'commission', width: 340, height: 162 }, custom(customPages.tasks)],
      [{ title: '红包', tone: 'red', icon: 'envelope', width: 166, height: 162 }, page('/map/index/index')],
      [{ title: '拉新', tone: 'purple', icon: 'team', width: 166, height: 162 }, page('/activity/lachine/lachine')],
    ])],
    ['Notice', {
      content: { notice: 3, default_text: '每天来看看，福利不落空' },
      content_style: { ...card, text_color: '#6d6661', speed: 4 },
      element_style: { style: { image: { url: iconPicture('commission') } } },
    }],
    ['CategoryButtonGroup', {
      element_style: { line_num: 2, line_size: 4, active_style: 3, progress_bg_color: '#f3e9e2', progress_main_color: '#f2590d' },
      content_style: {
        ...card, button_size: 56, button_text_color: '#3a332e',
        category_style: { bg_active_color: '#f2590d', text_active_color: '#f2590d', text_default_color: '#6d6661' },
      },
    }],
    ['TitleBar', title('逛全网，返佣金', ['我的返利订单', page('/taoke/order/order')])],
    ['ButtonGroup', buttons(2, 4, [
      { text: '淘宝', icon: 'coupon', link: page('/taoke/ifylist/ifylist') },
      { text: '京东', icon: 'digital', link: page('/taoke/ifylist/ifylist?type=2') },
      { text: '苏宁易购', icon: 'appliances', link: page('/taoke/tk/suning') },
      { text: '快手', icon: 'live', link: page('/taoke/kwai/kwai') },
      { text: '新人免单', icon: 'new', link: page('/taoke/free/free') },
      { text: '超级转链', icon: 'swap', link: page('/taoke/transfer/index') },
      { text: '线报', icon: 'notice', link: page('/taoke/tipoff/tipoff') },
      { text: '发圈素材', icon: 'moments', link: page('/taoke/feedMoment/index') },
    ])],
    ['TitleBar', title('超值精选', ['全部', page('/pages/goods/ifylist')])],
    ['GoodsGroup', goods({ list_type: 3, category_id: 2 })],
  ),
})
