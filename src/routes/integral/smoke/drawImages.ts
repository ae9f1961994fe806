import { pictures } from '@/common/images'

const { draw_banner, draw_win_title } = pictures('20260101', 'shared', ['draw_banner', 'draw_win_title'])

/** The lucky draw's banner, and the title above the prize. */
export const drawImages = { banner: draw_banner, win_title: draw_win_title }
