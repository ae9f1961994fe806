import { showToast } from '@/common/feedback'

/**
 * Runs a form's checks in order and shows the message of the first that fails:
 *
 *     if (!passes([[form.name, '请输入姓名'], [isMobile(form.mobile), '手机号格式不正确']])) return
 */
export function passes(checks: readonly (readonly [holds: unknown, complaint: string])[]): boolean {
  const failed = checks.find(([holds]) => !holds)
  if (failed) showToast(failed[1])
  return !failed
}
