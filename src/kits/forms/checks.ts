import { showToast } from '@/common/feedback'

/**
 * Goes through what a form needs, in the order given, and says the first thing that is missing:
 *
 *     if (!passes([[form.name, '请输入姓名'], [isMobile(form.mobile), '手机号格式不正确']])) return
 */
export function passes(checks: readonly (readonly [holds: unknown, complaint: string])[]): boolean {
  const failed = checks.find(([holds]) => !holds)
  if (failed) showToast(failed[1])
  return !failed
}
