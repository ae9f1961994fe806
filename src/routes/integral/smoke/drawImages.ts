import { pictures } from '@/common/images'

const { draw_banner, draw_win_title } = pictures('20260101', 'shared', ['draw_banner', 'draw_win_title'])

/** The top of the lucky draw, and the title over what was won. */
export const drawImages = { banner: draw_banner, win_title: draw_win_title }
