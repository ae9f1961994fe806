import { pictures } from '@/common/images'

/** Pictures for an application under review, for a rejected one, and for the forms' empty picture slots. */
export const openingImages = pictures('20260101', 'opening', ['shz', 'shwtg', 'img_one_bg', 'img_two_bg', 'img_three_bg'])
