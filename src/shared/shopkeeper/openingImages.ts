import { pictures } from '@/common/images'

/** Stand for an application under review, for one turned down, and in the empty picture slots of the forms. */
export const openingImages = pictures('20260101', 'opening', ['shz', 'shwtg', 'img_one_bg', 'img_two_bg', 'img_three_bg'])
