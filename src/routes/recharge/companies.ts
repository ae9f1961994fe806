import { rechargeImages as images } from './rechargeImages'

/** A company that can be paid. Its code is unique only within a service: 13 is a gas company for phones and bills, but an app for coins. */
export interface Company {
  name: string
  src: string
  val: number
  isp: number
}

const company = (isp: number, name: string, src: string): Company => ({ name, src, val: isp, isp })

export const telephoneClass = [
  company(1, '移动', images.yidong_img), company(2, '电信', images.dianxin_img), company(3, '联通', images.liantong_img),
]
export const electricityClass = [company(7, '国家电网', images.guojia_img), company(8, '南方电网', images.nanfang_img)]
export const gasClass = [
  company(9, '华润', images.hr_img), company(10, '北京', images.bj_img), company(11, '中燃', images.zr_img),
  company(12, '昆仑', images.kl_img), company(13, '新奥', images.xa_img),
]
export const coinClass = [company(13, '抖音', images.dy_img), company(14, '快手', images.ks_img)]

/** The entries of the recharge centre. */
export const tabClass = [
  { name: '话费充值', url: '/recharge/telephone/index', src: images.hfcz_img },
  { name: '南方电网', url: '/recharge/electricity/index?type=8', src: images.nfdw_img },
  { name: '国家电网', url: '/recharge/electricity/index?type=7', src: images.gjdw_img },
  { name: '燃气充值', url: '/recharge/gas/index', src: images.rqcz_img },
]
