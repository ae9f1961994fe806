import { pictures } from '@/common/images'

const shown = pictures('20230915', 'shared', [
  'ecard_top', 'ecard_banner_one', 'ecard_banner_two', 'ecard_activate', 'ecard_tile_1', 'ecard_tile_2', 'ecard_tile_3', 'ecard_tile_4',
  'ecard_tile_5', 'ecard_tile_6', 'ecard_face_1', 'ecard_face_2',
])

export const ecardImages = {
  top_bg: shown.ecard_top,
  banner_bg_one: shown.ecard_banner_one, banner_bg_two: shown.ecard_banner_two,
  list_bg1: shown.ecard_tile_1, list_bg2: shown.ecard_tile_2, list_bg3: shown.ecard_tile_3,
  list_bg4: shown.ecard_tile_4, list_bg5: shown.ecard_tile_5, list_bg6: shown.ecard_tile_6,
  card_bg1: shown.ecard_face_1, card_bg2: shown.ecard_face_2,
  jh_img: shown.ecard_activate,
}
