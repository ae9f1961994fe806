import { banner, iconPicture } from '../../samplePictures'
import { bare, card, coloured, icon, page } from '../../sampleStyles'

const more = { key: 1, text: '查看全部', text_color: '#756d67', icon: icon('arrow', 12), icon_color: '#c3bbb5' }
const bar = (title: object, style: object, align = 1, rest: object = more) => ({
  element_style: { style: align },
  content_style: { ...bare, padding_top: 0, padding_bottom: 0, ...style, title, more: rest, link: page('/pages/goods/ifylist') },
})
const noIcon = { icon: icon('', 0), icon_color: '' }

const listIcon = (font_class: string) => ({ font_file: 'van-icon', font_class })
const row = (left_title: string, more_text: string, name: string, url: string) =>
  ({ left_title, more_text, left_icon: listIcon(name), more_icon: listIcon('arrow'), link: page(url) })

export default {
  TitleBar: [
    bar(
      { show_text: '限时秒杀', text_color: '#f03a17', font_weight: 2, font_size: 17, icon: icon('fire', 20), icon_color: '#f03a17' },
      { ...card, border_radio_bottom: 0, padding_top: 14, padding_bottom: 10 }, 1, { ...more, text: '更多', text_color: '#f03a17', icon_color: '#f03a17' },
    ),
    bar({ show_text: '今日好价', text_color: '#231f1c', font_weight: 2, font_size: 18, ...noIcon }, { margin_top: 16, margin_left_and_right: 0 }),
    bar(
      { show_text: '猜你喜欢', text_color: '#231f1c', font_weight: 2, font_size: 17, icon: icon('like', 16), icon_color: '#ff7a59' },
      { margin_top: 20, margin_bottom: 4 }, 2, { key: 2 },
    ),
    bar(
      { show_text: '穿出春天', text_color: '#1f8f6b', font_weight: 1, font_size: 22, ...noIcon },
      { ...card, bg_color: '#e5f5ee', padding_top: 20, padding_bottom: 20 }, 2,
      { ...more, text_color: '#1f8f6b', icon: icon('arrow', 18), icon_color: '#1f8f6b' },
    ),
  ],
  Notice: [
    {
      content: { notice: 1, default_text: '春日焕新季开启，每天 10 点限量好物准时上架' },
      element_style: { style: { image: iconPicture('notice', 'orange') } },
      content_style: { ...card, padding_top: 0, padding_bottom: 0, text_color: '#6d6661', speed: 3 },
    },
    {
      content: { notice: 3, default_text: '分享好物，一起赚佣金' },
      element_style: { style: { image: { url: '' } } },
      content_style: {
        ...coloured, bg_color: '#fff0ea', padding_top: 8, padding_bottom: 8, border_radio_top: 0, border_radio_bottom: 24, text_color: '#d6410f', speed: 0,
      },
    },
  ],
  ListNav: [
    {
      content: {
        content_arr: [
          row('商家入驻', '开一家自己的店', 'shop-o', '/merchant/merchant/merchant'), row('意见反馈', '', 'edit', '/pages/set/feedback'),
          row('关于我们', '', 'info-o', '/pages/about/about'),
        ],
      },
      content_style: {
        ...card, line_color: '#f4f2f0', left_icon: { color: '#3a332e', size: 18 }, more_icon: { color: '#c3bbb5', size: 13 },
        title_text: { color: '#231f1c', size: 14 }, more_text: { color: '#756d67', size: 12 },
      },
    },
    {
      content: { content_arr: [row('客服中心', '9:00-21:00', 'service-o', '/pages/set/feedback'), row('邀请好友', '各得 10 元', 'friends-o', '/pages/mine/share')] },
      content_style: {
        ...coloured, bg_color: '#f1f7ff', line_color: '#a9c9f5',
        left_icon: { color: '#3d7bf0', size: 26 }, more_icon: { color: '#3d7bf0', size: 18 },
        title_text: { color: '#1d3f80', size: 17 }, more_text: { color: '#3d7bf0', size: 15 },
      },
    },
  ],
  RichText: [
    {
      content: {
        content: '<h4>活动规则</h4><p>1. 每满 300 元减 <strong style="color: #f03a17">50 元</strong>，上不封顶。</p><p>2. 退货时按实付金额退款，优惠不折现。</p>',
      },
      content_style: { ...card, padding: 14 },
    },
    {
      content: { content: `<p style="text-align: center">品质生活，从这里开始</p><img width="750" height="200" src="${banner('品牌故事', 'dark', 'watch', 750, 200).url}">` },
      content_style: { ...coloured, bg_color: '#fdf3e4', padding: 0 },
    },
  ],
  Blank: [
    { content_style: { height: 10, bg_color: '#ffd9c2', margin_left_and_right: 0 } },
    { content_style: { height: 30, bg_color: '#cfe3ff', margin_left_and_right: 40 } },
  ],
}
