import { pictures } from '@/common/images'

/** Heads of the cinemas' pages: of the first one in its two modes, and of a single cinema. */
export const movieImages = pictures('20230612', 'shared', ['cd_banner', 'cd_banner_two', 'cd_bg'])
