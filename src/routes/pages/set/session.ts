import { fetchSid } from '@/api/session'
import { showLoad } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { forgetUser } from '@/common/session'
import { homeRoute } from '@/stack/pages'

/** Ends the session on the phone and restarts at the home page as a guest. */
export function endSession(ending?: Parameters<typeof forgetUser>[0]): void {
  forgetUser(ending)
  showLoad('正在退出系统...')
  void fetchSid().then(({ code }) => code === 200 && jumpTo(`/${homeRoute}`, 3))
}
