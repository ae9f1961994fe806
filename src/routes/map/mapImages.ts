import { pictures } from '@/common/images'

/** The operator's images for the map pages. */
export const mapImages = pictures('20260101', 'shared', [
  'chb_bg', 'k_bj', 'phb', 'tx', 'hb', 'hbjl', 'sx', 'fhb', 'qz', 'grzx', 'gb', 'db', 'gz', 'dh_2', 'dh', 'dh_1', 'wxhy', 'pyq', 'hb3', 'fb', 'fdt', 'gz_1',
  'hb_1', 'fx_1', 'tj', 'sign_success', 'sq_bj', 'wgg', 'dwhb', 'empty', 'sj',
])

/** The map marker of an envelope. */
export const { map_marker: marker } = pictures('20260101', 'shared', ['map_marker'])
