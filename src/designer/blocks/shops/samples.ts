import { bare, bothLists, colouredList } from '../../sampleStyles'

const { screen_type: _, ...colouredFilms } = colouredList

export default {
  O2OShopList: bothLists,
  MovieList: [
    {
      content_style: {
        ...bare, margin_top: 0, margin_left_and_right: 4, border_radio_top: 10, border_radio_bottom: 10,
        padding_top: 0, padding_left_and_right: 0, padding_bottom: 0, padding: 8,
      },
    },
    { content_style: colouredFilms },
  ],
  ProbeShopList: bothLists,
}
