/*
 * Builds the home page as a list of pairs, each a block key with its settings, which `numbered`
 * receives together with the starting number 1601. Most settings come from the helpers in parts,
 * which take pictures and links side by side, so a tile and its target are edited in one place.
 * The index registers the result under '16'. The menuHome function also calls this one and adds a
 * CategoryMenu element with the fixed id 1690, so the ids used here must stay clear of that
 * number.
 */
import { backdropPicture, iconPicture } from '../../pictures'
import {
  buttons, card, cube, custom, customPages, goods, ground, icon, numbered, page, search, slider, title, type Template,
} from './parts'

/**
 * Shared by the backdrop picture and the search header, so the two match at the top of the page.
 * The backdrop's second colour repeats the one given to `ground`, so change those two together.
 * The category menu in menuHome.ts writes this same value out as its own bg_color; it doesn't
 * import the constant, so a new colour here has to be copied there by hand, or the menu will no
 * longer match the header.
 */
const colour = '#ffd3ba'

/** The home page: search, seasonal offers, links to every part of the shop, and an endless goods list. */
export const home = (): Template => ({
  global: ground('#f6f5f3', backdropPicture(colour, '#f6f5f3')),
  elements: numbered(
    1601,
    ['FrontHeadA', {
      content_style: { bg_color: colour },
      element_style: {
        search: {
          tip_text: '降噪耳机', border_radius: 18, text_align: 1, text_color: '#756d67', bg_color: '#ffffff',
          icon_color: '#f2590d', link: page('/search/index/index'),
        },
        left_icon: { key: 1 },
        right_icon: { key: 2, icon: icon('chat-o', 22), icon_color: '#3a2a20', link: page('/hetero/message/message') },
      },
    }],
    ['ImageSlider', slider([
      [{ title: '春日焕新季', subtitle: '精选好物 低至五折', tone: 'orange', kind: 'sneakers', height: 300 }, custom(customPages.festival)],
      [{ title: '听见好声音', subtitle: '降噪耳机 直降 200 元', tone: 'blue', kind: 'headphones', height: 300 }, search('耳机')],
      [{ title: '山野鲜果', subtitle: '产地直发 坏果包赔', tone: 'green', kind: 'fruit', height: 300 }, search('橙')],
    ], { margin_top: 4 })],
    ['ButtonGroup', buttons(2, 5, [
      { text: '商城', icon: 'mall', link: page('/pages/goods/ifylist') },
      { text: '领券', icon: 'coupon', link: page('/taoke/ifylist/ifylist') },
      { text: '签到', icon: 'signIn', link: page('/pages/mine/sign'), mark: '+10' },
      { text: '充值', icon: 'phoneTopUp', link: page('/recharge/index/index') },
      { text: '电影', icon: 'movie', link: page('/movie/index/index') },
      { text: '美食', icon: 'food', link: custom(customPages.localLife) },
      { text: '寄快递', icon: 'courier', link: page('/express/index/index') },
      { text: '积分', icon: 'points', link: page('/integral/index/index') },
      { text: '会员', icon: 'vip', link: page('/member/index/index') },
      { text: '全部服务', icon: 'category', link: custom(customPages.services) },
    ])],
    ['Notice', {
      content: { notice: 1, default_text: '春日焕新季开启，每天 10 点限量好物准时上架' },
      content_style: { ...card, text_color: '#6d6661', speed: 5 },
      element_style: { style: { image: { url: iconPicture('notice', 'orange') } } },
    }],
    ['Rubik', cube(4, [
      [{ title: '限时秒杀', subtitle: '今晚 8 点', tone: 'red', kind: 'headphones', width: 340, height: 340 }, page('/activity/index/seckill')],
      [{ title: '新人专享', subtitle: '首单立减', tone: 'purple', width: 340, height: 162 }, custom(customPages.welfare)],
      [{ title: '积分好礼', subtitle: '0 元起', tone: 'gold', kind: 'kettle', width: 340, height: 162 }, page('/integral/index/index')],
    ])],
    ['Rubik', cube(3, [
      [{ title: '砍价', tone: 'orange', kind: 'lamp', width: 166, height: 162 }, page('/activity/index/index?type=1')],
      [{ title: '拼团', tone: 'green', kind: 'fruit', width: 166, height: 162 }, page('/activity/index/index?type=2')],
      [{ title: '预售', tone: 'purple', kind: 'speaker', width: 166, height: 162 }, page('/activity/index/index?type=3')],
      [{ title: '商学院', tone: 'blue', kind: 'tablet', width: 166, height: 162 }, page('/business/index/index')],
    ])],
    ['TitleBar', title('今日好价', ['更多', page('/pages/goods/ifylist')])],
    ['GoodsGroup', goods({ list_type: 2, show_type: 2, category_id: 5 }, {
      margin_left_and_right: 0, padding_left_and_right: 12, goods_sales: { key: 0 },
    })],
    ['TitleBar', title('猜你喜欢')],
    ['GoodsList', goods({ list_type: 1 })],
    ['SuspendButton', {
      element_style: {
        image: { url: iconPicture('gift', 'red') }, width: 48, position: { key: 4, top_bottom: 10, left_right: 12 }, link: page('/pages/mine/sign'),
      },
    }],
  ),
})
