import { showToast } from '@/common/feedback'
import type { UserInfo } from '@/common/session'

/** Whether there is a phone number to send a code to. If not, shows a toast that says what is missing. */
export function hasMobile(user: UserInfo | null): boolean {
  if (user?.mobile) return true
  showToast(user ? '用户手机号获取失败' : '用户信息获取失败')
  return false
}
