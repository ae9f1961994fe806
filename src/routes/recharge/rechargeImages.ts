import { pictures } from '@/common/images'

/** The recharge centre's entries, the company logos for tabs and orders, and the header of the order notice. */
export const rechargeImages = pictures('20230828', 'shared', [
  'hfcz_img', 'nfdw_img', 'gjdw_img', 'rqcz_img',
  'yidong_img', 'dianxin_img', 'liantong_img', 'guojia_img', 'nanfang_img',
  'hr_img', 'bj_img', 'zr_img', 'kl_img', 'xa_img', 'dy_img', 'ks_img',
  'yidong_order', 'dianxin_order', 'liantong_order', 'gjdw_order', 'nfdw_order',
  'hr_order', 'bj_order', 'zr_order', 'kl_order', 'xa_order', 'dy_order', 'ks_order',
  'order_notice',
])
