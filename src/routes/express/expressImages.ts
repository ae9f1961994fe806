import { pictures } from '@/common/images'

const { courier_banner, courier_parcel, courier_heavy, courier_city } =
  pictures('20230906', 'shared', ['courier_banner', 'courier_parcel', 'courier_heavy', 'courier_city'])

/** The banner of the courier home page, and its tiles: parcel, heavy item, same-city delivery. */
export const expressImages = { banner: courier_banner, ebig: courier_parcel, etc: courier_heavy, ekd: courier_city }
