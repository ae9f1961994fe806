import { backdropPicture } from '../../pictures'
import {
  buttons, card, cardEnd, cardTitle, custom, customerService, customPages, ground, icon, numbered, page, slider, spacer, title,
  type Template,
} from './parts'

const colour = '#ffd9c2'

/** The user's personal centre: accounts, orders and services. */
export const mine = (): Template => ({
  global: ground('#f6f5f3', backdropPicture(colour, '#f6f5f3')),
  elements: numbered(
    1701,
    ['PersonalCenterHead', {
      content_style: { bg_color: '', margin_top: 0 },
      element_style: { fixed: 1, bg_color: colour },
      function_icon: {
        icon_arr: [
          { icon: icon('chat-o', 22), icon_color: '#231f1c', link: page('/hetero/message/message') },
          { icon: icon('setting-o', 22), icon_color: '#231f1c', link: page('/pages/set/set') },
        ],
      },
      user_info: {
        nickname_color: '#231f1c', head_type: 50,
        subtitle: { key: 1, text_color: '#8a6a58', copy_button: { key: 1, icon: icon('fuzhi', 12, 'kx1'), color: '#8a6a58' } },
        level_icon: {
          key: 1, text_color: '#8a4b1f', bg_color: '#ffe9d6', icon_type: { key: 1, icon: icon('diamond-o', 11), icon_color: '#c8742d' },
          link: page('/member/index/index'),
        },
      },
    }],
    ['DataButtonMpGroup', {
      content: {
        content_arr: ([['余额', 'balance', '/pages/fund/balance'], ['积分', 'points', '/pages/fund/integral'],
          ['佣金', 'commission', '/pages/fund/commission'], ['团队', 'team', '/fans/index/index']] as const).map(([title_text, count, url]) =>
          ({ title_text, count, title_color: '#8a6a58', num_color: '#231f1c', link: page(url) })),
      },
      content_style: { margin_left_and_right: 12, num_size: 20, title_size: 12 },
    }],
    ['TitleBar', title('我的订单', ['全部订单', page('/pages/order/list')], cardTitle)],
    ['ButtonGroup', buttons(1, 5, [
      { text: '待付款', icon: 'line-toPay', link: page('/pages/order/list?status=1') },
      { text: '待发货', icon: 'line-toShip', link: page('/pages/order/list?status=2') },
      { text: '待收货', icon: 'line-toReceive', link: page('/pages/order/list?status=3') },
      { text: '待评价', icon: 'line-toReview', link: page('/pages/order/list?status=4') },
      { text: '退款/售后', icon: 'line-refund', link: page('/hetero/refund/list') },
    ], { ...cardEnd, button_size: 30 })],
    ['ImageSlider', slider([
      [{ title: '开通会员 全年省不停', subtitle: '专享价 · 双倍积分 · 生日礼', tone: 'dark', icon: 'vip', height: 190 }, page('/member/index/index')],
    ], { margin_top: 10 })],
    ['TitleBar', title('任务与收益', ['任务中心', custom(customPages.tasks)], cardTitle)],
    ['ButtonGroup', buttons(1, 5, [
      { text: '我的接单', icon: 'briefcase', link: page('/task/unionMine/work') },
      { text: '我的发布', icon: 'orders', tone: 'purple', link: page('/task/unionMine/release') },
      { text: '预估佣金', icon: 'commission', tone: 'red', link: page('/pages/withdrawal/estimate') },
      { text: '预估积分', icon: 'points', link: page('/pages/withdrawal/integral') },
      { text: '会员权益', icon: 'sprout', link: custom(customPages.schemes) },
    ], { ...cardEnd, button_size: 36 })],
    ['TitleBar', title('我的服务', ['全部服务', custom(customPages.services)], cardTitle)],
    ['ButtonGroup', buttons(2, 5, [
      { text: '订单中心', icon: 'line-orders', link: custom(customPages.orders) },
      { text: '卡包', icon: 'line-coupon', link: page('/ecard/card/card') },
      { text: '收藏', icon: 'line-favourites', link: page('/hetero/collect/collect') },
      { text: '关注店铺', icon: 'line-shop', link: page('/hetero/follow/follow') },
      { text: '足迹', icon: 'line-footprints', link: page('/hetero/footprint/footprint') },
      { text: '收货地址', icon: 'line-address', link: page('/pages/address/list') },
      { text: '邀请好友', icon: 'line-invite', link: page('/pages/mine/share') },
      { text: '签到', icon: 'line-signIn', link: page('/pages/mine/sign') },
      { text: '积分商城', icon: 'line-points', link: page('/integral/index/index') },
      { text: '客服', icon: 'line-service', link: customerService },
    ], { ...cardEnd, button_size: 30 })],
    ['ListNav', {
      content: {
        content_arr: ([['商家入驻', '开一家自己的店', 'shop-o', '/merchant/merchant/merchant'], ['区域代理', '共享一座城市的成长', 'location-o', '/hetero/agent/index'],
          ['收益报表', '', 'chart-trending-o', '/hetero/report/report'], ['股东分红', '', 'gold-coin-o', '/hetero/shareholder/index'],
          ['严选商城', '源头直供 少花冤枉钱', 'bag-o', '/supply/ifylist/ifylist'], ['严选订单', '', 'orders-o', '/supply/order/list'],
          ['本地生活订单', '到店出示券码', 'coupon-o', '/o2o/order/order'],
          ['意见反馈', '', 'edit', '/pages/set/feedback'],
          ['关于我们', '', 'info-o', '/pages/about/about']] as const).map(([left_title, more_text, name, url]) =>
          ({ left_title, more_text, left_icon: icon(name, 0), more_icon: icon('arrow', 0), link: page(url) })),
      },
      content_style: {
        ...card, line_color: '#f4f2f0', left_icon: { color: '#3a332e', size: 18 }, more_icon: { color: '#c3bbb5', size: 13 },
        title_text: { color: '#231f1c', size: 14 }, more_text: { color: '#756d67', size: 12 },
      },
    }],
    spacer,
  ),
})
