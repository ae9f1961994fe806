import { pictures } from '@/common/images'

export const privilegeImages = pictures('20230714', 'shared', ['tqk_banner', 'tqk_kuang', 'tht_img', 'qscg_img', 'xbk_banner', 'kdj_banner'])
