import { banner, tile } from '../../samplePictures'
import { bare, card, coloured, page } from '../../sampleStyles'

const link = page('/search/index/index')
const slides = (height?: number) => [banner('春日上新', 'orange', null, 750, height), banner('会员日', 'purple', null, 750, height)]
  .map(image => ({ bg_image: { image, link } }))

const panel = (tone: string) => ({ url: banner('', tone, null, 750, 256).url })

const cube = (key: number, images: object[], style = {}) => ({
  element_style: { layout: { key, image_arr: images.map(image => ({ image, link })) } },
  content_style: {
    ...bare, padding_top: 0, padding_left_and_right: 0, padding_bottom: 0, padding: 8,
    image_border_radio_top: 12, image_border_radio_bottom: 12, ...style,
  },
})

export default {
  ImageSlider: [
    {
      content: { content_arr: slides() },
      element_style: { speed: 4, style: 1, position: 2, default_color: '#ffffff80', checked_color: '#ffffff' },
      content_style: { ...card, margin_top: 0 },
    },
    {
      content: { content_arr: slides(180) },
      element_style: { speed: 0, style: 2, position: 1, default_color: '#00000040', checked_color: '#f2590d' },
      content_style: { ...bare, margin_top: 20, margin_left_and_right: 0 },
    },
    {
      content: { content_arr: slides(400) },
      element_style: { speed: 2, style: 3, position: 3, default_color: '', checked_color: '#ffd84d' },
      content_style: { ...coloured, margin_left_and_right: 30, border_radio_bottom: 40 },
    },
  ],
  ImageSlider3D: [
    {
      content: {
        bg_style: {
          key: 1,
          bg_style_arr: [
            { image: banner('春日上新', 'orange', 'sneakers', 750, 300), link, bg_color: '#ffb27d', bg_image: { url: '' } },
            { image: banner('山野鲜果', 'green', 'fruit', 750, 300), link, bg_color: '#8fd3b4', bg_image: { url: '' } },
            { image: banner('会员日', 'purple', null, 750, 300), link, bg_color: '#bba6f7', bg_image: { url: '' } },
          ],
        },
      },
      element_style: { speed: 4, style: 1, position: 2, default_color: '#ffffff80', checked_color: '#ffffff' },
      content_style: { margin_top: 12, margin_bottom: 4, margin_left_and_right: 12, border_radio_top: 12, border_radio_bottom: 12 },
    },
    {
      content: {
        bg_style: {
          key: 2,
          bg_style_arr: [
            { image: banner('听见好声音', 'blue', 'headphones', 750, 380), link, bg_color: '', bg_image: panel('purple') },
            { image: banner('焕新你的家', 'gold', 'lamp', 750, 380), link, bg_color: '', bg_image: panel('pink') },
          ],
        },
      },
      element_style: { speed: 2, style: 3, position: 3, default_color: '', checked_color: '#ffffff' },
      content_style: { margin_top: 40, margin_bottom: 30, margin_left_and_right: 36, border_radio_top: 24, border_radio_bottom: 0 },
    },
  ],
  Rubik: [
    cube(4, [
      tile('限时秒杀', '每晚 8 点开抢', 'red', 'headphones'), tile('新人专享', '首单立减', 'purple', null, 340, 162),
      tile('积分兑好礼', '0 元起', 'gold', 'lamp', 340, 162),
    ]),
    cube(6, [
      tile('山野鲜果', '产地直发', 'green', 'fruit'), tile('天天签到', '连签得积分', 'orange', null, 340, 162),
      tile('数码', '', 'blue', 'watch', 166, 162), tile('美妆', '', 'pink', 'lipstick', 166, 162),
    ]),
    cube(5, [
      tile('焕新你的家', '一盏灯 一束花 一个好觉', 'green', 'plant', 702, 220), tile('台灯', '护眼柔光', 'blue', 'lamp', 340, 200),
      tile('枕头', '一夜好眠', 'pink', 'pillow', 340, 200),
    ]),
    cube(3, [
      tile('耳机', '直降 200', 'blue', 'earbuds', 170, 210), tile('运动鞋', '第二件半价', 'orange', 'sneakers', 170, 210),
      tile('香水', '满减', 'pink', 'perfume', 170, 210), tile('咖啡', '买二送一', 'gold', 'coffee', 170, 210),
    ], {
      ...card, padding_top: 10, padding_left_and_right: 10, padding_bottom: 10, image_border_radio_top: 8, image_border_radio_bottom: 8,
    }),
    // Pictures of different heights: layout 1 keeps them, layout 2 crops them to the first one's height.
    ...[1, 2].map(key => cube(key, [
      tile('满减券', '满 300 减 50', 'red', null, 230, 200), tile('会员券', '再减 10 元', 'purple', null, 230, 240),
      tile('新人券', '首单立减', 'gold', null, 230, 280),
    ], {
      ...coloured, bg_color: '#fff1e6', padding: 16, padding_top: 20, padding_left_and_right: 24, padding_bottom: 6, image_border_radio_top: 0, image_border_radio_bottom: 20,
    })),
  ],
}
