import { banner, iconPicture } from '../../samplePictures'
import { page } from '../../sampleStyles'

const link = page('/pages/goods/ifylist')
const cross = {
  url: `data:image/svg+xml,${encodeURIComponent(`
    <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 60" stroke="#fff" stroke-width="3" stroke-linecap="round">
      <circle cx="30" cy="30" r="27" fill="#0006"/><path d="M21 21l18 18M39 21 21 39"/>
    </svg>`)}`,
}
const adverts = (...images: object[]) => ({ content_arr: images.map(image => ({ image_link: { image, link } })) })

export default {
  AdWindow: [
    {
      content: adverts(banner('新人礼包', 'red', null, 600, 800), banner('会员日', 'purple', 'headphones', 600, 800)),
      content_style: { margin_left_and_right: 36, border_radius: 18 },
      element_style: {
        show_type: 1, speed: 3, close_position: 1, close_show_line: 1, close_bottom_offset: 30, close_top_offset: 0, close_right_offset: 0,
        close_style: { image: cross },
      },
    },
    {
      content: adverts(banner('春日焕新季', 'green', 'plant', 750, 600)),
      content_style: { margin_left_and_right: 12, border_radius: 0 },
      element_style: {
        show_type: 2, speed: 0, close_position: 2, close_show_line: 0, close_bottom_offset: 0, close_top_offset: 30, close_right_offset: 12,
        close_style: { image: cross },
      },
    },
  ],
  SuspendButton: [
    { element_style: { image: iconPicture('gift', 'red'), width: 56, position: { key: 4, top_bottom: 10, left_right: 12 }, link } },
    { element_style: { image: iconPicture('signIn', 'orange'), width: 40, position: { key: 1, top_bottom: 160, left_right: 30 }, link } },
  ],
  CustomerButton: [
    { element_style: { image: iconPicture('service', 'blue'), width: 48, position: { key: 3, top_bottom: 60, left_right: 12 } } },
    { element_style: { image: iconPicture('service', 'green'), width: 64, position: { key: 2, top_bottom: 100, left_right: 12 } } },
  ],
}
