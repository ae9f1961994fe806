import { iconPicture } from '../../samplePictures'
import { bare, card, icon as glyph, page } from '../../sampleStyles'

const icon = (font_class: string, icon_color: string, link: object = {}, font_size = 22) =>
  ({ icon: glyph(font_class, font_size), icon_color, link })
const back = { type: 6, url: 'goback' }

export default {
  FrontHeadA: [
    {
      content_style: { bg_color: '#fff3ea' },
      element_style: {
        search: {
          tip_text: '耳机 / 防晒 / 冰糖橙', border_radius: 18, text_align: 1, text_color: '#756d67', bg_color: '#ffffff', icon_color: '#ed6a0c',
          link: page('/search/index/index'),
        },
        left_icon: { key: 1 },
        right_icon: { key: 2, ...icon('chat-o', '#231f1c', page('/hetero/message/list')) },
      },
    },
    {
      content_style: { bg_color: '#f2590d' },
      element_style: {
        search: {
          tip_text: '搜一搜好物', border_radius: 4, text_align: 2, text_color: '#ffffff', bg_color: '#ffffff38', icon_color: '#ffffff',
          link: page('/search/index/index'),
        },
        left_icon: { key: 3, image_link: { image: iconPicture('mall', 'gold'), link: page('/pages/about/about') } },
        right_icon: { key: 2, ...icon('scan', '#ffffff', { type: 6, url: 'scan' }, 26) },
      },
    },
  ],
  O2ONav: [
    {
      content_style: { bg_color: '#ffffff' },
      element_style: {
        search: { tip_text: '附近的美食、影院、酒店', border_radius: 18, text_align: 1, text_color: '#756d67', bg_color: '#f4f2f0', icon_color: '#756d67' },
        left_icon: { key: 5, text_color: '#231f1c', text_thickness: 1 },
        right_icon: { key: 2, ...icon('scan', '#231f1c', { type: 6, url: 'scan' }) },
        slide_absorb: 2,
      },
    },
    {
      content_style: { bg_color: '#1f8f6b' },
      element_style: {
        search: { tip_text: '找店铺', border_radius: 6, text_align: 2, text_color: '#1f8f6b', bg_color: '#e6f6ef', icon_color: '#1f8f6b' },
        left_icon: { key: 5, text_color: '#ffffff', text_thickness: 2 },
        right_icon: { key: 1 },
        slide_absorb: 1,
      },
    },
  ],
  CustomHead: [
    {
      content_style: { bg_color: '#ffffff' },
      element_style: { style: 1 },
      content: {
        title_text: { key: 1, text: '春日上新', show: 1, text_color: '#231f1c', font_weight: 2, font_size: 17, position: 2 },
        left_icon: { key: 1, left_icon_arr: [{ ...icon('arrow-left', '#231f1c', back), show: 1 }] },
        right_icon: {
          key: 1,
          right_icon_arr: [
            { ...icon('search', '#231f1c', page('/search/index/index')), show: 1 }, { ...icon('cart-o', '#231f1c', page('/pages/cart/cart')), show: 1 },
          ],
        },
      },
    },
    {
      content_style: { bg_color: '#7a5cf0' },
      element_style: { style: 1 },
      content: {
        title_text: { key: 1, text: '会员日专场', text_color: '#ffffff', font_weight: 1, font_size: 15, position: 1 },
        left_icon: { key: 1, left_icon_arr: [icon('arrow-left', '#ffffff', back), icon('wap-home-o', '#ffffff', page('/pages/index/index'))] },
        right_icon: { key: 2, right_icon_arr: [icon('search', '#ffffff')] },
      },
    },
    {
      content_style: { bg_color: '#ffffff' },
      element_style: { style: 2 },
      content: {
        title_text: { key: 1, text: '滚动后出现', show: 2, text_color: '#231f1c', font_weight: 2, font_size: 17, position: 2 },
        left_icon: { key: 1, left_icon_arr: [{ ...icon('arrow-left', '#231f1c', back), show: 1 }] },
        right_icon: { key: 1, right_icon_arr: [{ ...icon('search', '#231f1c', page('/search/index/index')), show: 2 }] },
      },
    },
  ],
  PersonalCenterHead: [
    {
      content_style: { ...bare, bg_color: '#ffdfc9', margin_top: 0, margin_left_and_right: 0 },
      element_style: { fixed: 1, bg_color: '#ffdfc9' },
      function_icon: {
        icon_arr: [
          icon('service-o', '#3a332e', page('/pages/set/feedback')),
          icon('chat-o', '#3a332e', page('/hetero/message/list')),
          icon('setting-o', '#3a332e', page('/pages/set/set')),
        ],
      },
      user_info: {
        nickname_color: '#231f1c',
        head_type: 25,
        subtitle: {
          key: 2, text: '', text_color: '#8a6a55', copy_button: { key: 1, icon: glyph('fuzhi', 12, 'kx1'), color: '#b08a70' },
        },
        level_icon: {
          key: 1, text_color: '#ffe2b8', bg_color: '#3a2f2a', link: page('/member/index/index'),
          icon_type: { key: 1, icon: glyph('diamond', 12), icon_color: '#ffcf8a' },
        },
      },
    },
    {
      content_style: { ...card, bg_color: '#2b2a33', margin_bottom: 12 },
      element_style: { fixed: 2, bg_color: '#2b2a33' },
      function_icon: { icon_arr: [icon('setting-o', '#f3d9ae', page('/pages/set/set'), 18)] },
      user_info: {
        nickname_color: '#f3d9ae',
        head_type: 8,
        subtitle: { key: 1, text_color: '#b5a58c', copy_button: { key: 2, icon: iconPicture('orders', 'gold') } },
        level_icon: { key: 1, text_color: '#5a3f12', bg_color: '#f3d9ae', icon_type: { key: 2 }, link: page('/member/index/index') },
      },
    },
    {
      content_style: { bg_color: '#ffffff' },
      element_style: { fixed: 2, bg_color: '#ffffff' },
      function_icon: { icon_arr: [] },
      user_info: {
        nickname_color: '#1f8f6b', head_type: 0, level_icon: { key: 2 },
        subtitle: { key: 3, text: '今天也要好好吃饭', text_color: '#6d6661', copy_button: { key: 3 } },
      },
    },
  ],
}
