import { pictures } from '@/common/images'

const { courier_banner, courier_parcel, courier_heavy, courier_city } =
  pictures('20230906', 'shared', ['courier_banner', 'courier_parcel', 'courier_heavy', 'courier_city'])

/** The top of the courier's home, and its tiles: a parcel, a heavy item, a delivery within the city. */
export const expressImages = { banner: courier_banner, ebig: courier_parcel, etc: courier_heavy, ekd: courier_city }
