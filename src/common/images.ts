import { appConfig } from '@/config'
import { picturePath } from '@/config/imageHost'

/**
 * Maps picture names to their URLs on the image host. `folder` is the upload date.
 * Pass string literals only: `npm run pictures` finds the pictures by parsing these calls.
 */
export const pictures = <Name extends string>(folder: string, group: string, names: readonly Name[]) =>
  Object.fromEntries(names.map(name => [name, appConfig.img_url_service + picturePath(folder, `${group}:${name}`)])) as Record<Name, string>

/** Pictures that several features show. */
export const images = pictures('20260101', 'shared', [
  'pay_ok', 'pay_fail', 'receipt_icon', 'recharge_icon', 'evaluate_icon', 'timeNull',
  'sign_bg', 'sign_success', 'sign_success_bg', 'receive_success', 'error_success',
  'login_bg1', 'login_bg2', 'login_bg3', 'vip_bg1', 'vip_lb_bg', 'ygjf_icon', 'point_bz_bg', 'ep_bg',
  'card_tab_icon', 'card_tab_icon_two', 'cd_jf',
  'qbg', 'qxx2', 'qss', 'qlb', 'qrw', 'qxx', 'qwz',
  'qczzz', 'qllzz', 'qsxd', 'qsqcy', 'qcwfw', 'qjzfw', 'qkdyz', 'qsqfw', 'qylzz', 'qxxsh', 'qfwzz', 'qdh', 'qzq', 'qrz',
])

export const activityImages = pictures('20260101', 'activity', ['pt_tx', 'pt_group', 'la_banner', 'la_banner_two', 'la_banner_side'])

export const schoolImages = pictures('20260101', 'school', ['Bu_No_bg'])
