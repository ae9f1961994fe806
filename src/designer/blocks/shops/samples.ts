import { bothLooks, dressed } from '../../sampleLists'

export default {
  O2OShopList: bothLooks,
  MovieList: [
    { content_style: { bg_color: 'transparent', margin_left_and_right: 4, padding: 8, border_radio_top: 10, border_radio_bottom: 10 } },
    { content_style: dressed },
  ],
  ProbeShopList: bothLooks,
}
