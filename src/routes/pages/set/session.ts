import { toLogin } from '@/api/session'
import { showLoad } from '@/common/feedback'
import { forgetUser } from '@/common/session'

/** Ends the session on the phone and restarts at the home page as a guest, with a new session. */
export function endSession(ending?: Parameters<typeof forgetUser>[0]): void {
  forgetUser(ending)
  showLoad('正在退出系统...')
  toLogin(3)
}
