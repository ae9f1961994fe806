import { banner, cube, goods, ground, icon, numbered, page, search, slider, title, type Template } from './parts'

/** A seasonal campaign page. */
export const festival = (): Template => ({
  global: ground('#fff4ea'),
  elements: numbered(
    8101,
    ['CustomHead', {
      content: {
        title_text: { key: 1, text: '春日焕新季', show: 2, text_color: '#ffffff', font_weight: 2, font_size: 17, position: 2 },
        left_icon: { key: 1, left_icon_arr: [{ show: 1, icon: icon('arrow-left', 22), icon_color: '#ffffff', link: { type: 6, url: 'goback' } }] },
        right_icon: { key: 1, right_icon_arr: [{ show: 2, icon: icon('search', 22), icon_color: '#ffffff', link: page('/search/index/index') }] },
      },
      element_style: { style: 2 },
      content_style: { bg_color: '#ff8a3c' },
    }],
    ['ImageSlider', slider([
      [{ title: '春日焕新季', subtitle: '满 300 减 50 上不封顶', tone: 'orange', kind: 'dress', height: 520 }, search('连衣裙')],
      [{ title: '轻装出门', subtitle: '运动户外第二件半价', tone: 'green', kind: 'sneakers', height: 520 }, search('运动鞋')],
    ], { margin_left_and_right: 0, border_radio_top: 0, border_radio_bottom: 0 }, { style: 3, position: 3 })],
    ['Rubik', cube(2, [
      [{ title: '满减券', subtitle: '满 300 减 50', tone: 'red', icon: 'coupon', width: 230, height: 210 }, page('/ecard/index/index')],
      [{ title: '会员券', subtitle: '再减 10 元', tone: 'purple', icon: 'vip', width: 230, height: 210 }, page('/member/index/index')],
      [{ title: '新人券', subtitle: '首单立减', tone: 'gold', width: 230, height: 210 }, page('/pages/mine/sign')],
    ])],
    ['TitleBar', { ...title('穿出春天'), element_style: { style: 2 } }],
    ['GoodsGroup', goods({ list_type: 2, category_id: 4 })],
    ['Rubik', cube(5, [
      [{ title: '焕新你的家', subtitle: '一盏灯 一束花 一个好觉', tone: 'green', kind: 'plant', width: 702, height: 220 }, search('家居')],
      [{ title: '台灯', subtitle: '护眼柔光', tone: 'blue', kind: 'lamp', width: 340, height: 200 }, search('台灯')],
      [{ title: '枕头', subtitle: '一夜好眠', tone: 'pink', kind: 'pillow', width: 340, height: 200 }, search('枕头')],
    ])],
    ['AdWindow', {
      content: {
        content_arr: [{
          image_link: {
            image: banner({ title: '满 300 减 50', subtitle: '春日焕新季 限时领券', tone: 'red', width: 600, height: 760 }),
            link: page('/ecard/index/index'),
          },
        }],
      },
      content_style: { margin_left_and_right: 40, border_radius: 18 },
      element_style: { show_type: 2, close_position: 1, close_show_line: 0 },
    }],
    ['RichText', {
      content: {
        content: '<h4>活动规则</h4><p>1. 活动时间 3 月 1 日至 3 月 31 日，每满 300 元减 50 元，上不封顶。</p><p>2. 退货时按实付金额退款，优惠不折现。</p>',
      },
      content_style: { bg_color: '#ffffff', margin_top: 12, margin_left_and_right: 12, border_radio_top: 12, border_radio_bottom: 12, padding: 14 },
    }],
    ['GoodsList', goods({ list_type: 3 }, { margin_top: 10 })],
  ),
})
