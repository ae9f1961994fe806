import { banner } from '../../samplePictures'

const link = { type: 0, url: '/search/index/index' }
const slides = (height?: number) => [banner('春日上新', 'orange', null, 750, height), banner('会员日', 'purple', null, 750, height)]
  .map(image => ({ bg_image: { image, link } }))

export default {
  ImageSlider: [
    {
      content: { content_arr: slides() },
      element_style: { speed: 4, style: 1, position: 2, default_color: '#ffffff80', checked_color: '#ffffff' },
      content_style: { margin_left_and_right: 12, border_radio_top: 12, border_radio_bottom: 12 },
    },
    {
      content: { content_arr: slides(180) },
      element_style: { speed: 0, style: 2, position: 1, default_color: '#00000040', checked_color: '#f2590d' },
      content_style: { margin_top: 20 },
    },
    {
      content: { content_arr: slides(400) },
      element_style: { speed: 2, style: 3, position: 3, checked_color: '#ffd84d' },
      content_style: { margin_top: 20, margin_left_and_right: 30, border_radio_top: 0, border_radio_bottom: 40 },
    },
  ],
}
