import { showToast } from '@/common/feedback'
import type { UserInfo } from '@/common/session'

/** Says what is missing where a code could reach nobody. */
export function hasMobile(user: UserInfo | null): boolean {
  if (user?.mobile) return true
  showToast(user ? '用户手机号获取失败' : '用户信息获取失败')
  return false
}
