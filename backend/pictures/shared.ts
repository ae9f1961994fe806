import { coloursOf } from './banner'
import { Pen, rect } from './paint'

export const sharedPictureNames = [
  'pay_ok', 'pay_fail', 'receipt_icon', 'recharge_icon', 'evaluate_icon', 'timeNull', 'sign_bg', 'sign_success', 'sign_success_bg',
  'receive_success', 'error_success', 'login_bg1', 'login_bg2', 'login_bg3', 'vip_bg1', 'vip_lb_bg', 'ygjf_icon', 'point_bz_bg', 'ep_bg',
  'card_tab_icon', 'card_tab_icon_two', 'cd_jf', 'qbg', 'qxx2', 'qss', 'qlb', 'qrw', 'qxx', 'qwz', 'qczzz', 'qllzz', 'qsxd', 'qsqcy',
  'qcwfw', 'qjzfw', 'qkdyz', 'qsqfw', 'qylzz', 'qxxsh', 'qfwzz', 'qdh', 'qzq', 'qrz',
]

export function drawShared(name: string): string | undefined {
  if (!sharedPictureNames.includes(name)) return
  const pen = new Pen()
  const [deep, soft] = coloursOf('blue', name)
  return pen.picture(240, 240, rect(20, 20, 200, 200, 60, pen.slant(soft, deep)))
}
