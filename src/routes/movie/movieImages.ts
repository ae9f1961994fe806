import { pictures } from '@/common/images'

/** Header images: for the two modes of the home page, and for a cinema's page. */
export const movieImages = pictures('20230612', 'shared', ['cd_banner', 'cd_banner_two', 'cd_bg'])
