import { fetchSid } from '@/api/session'
import { showLoad } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { homeRoute } from '@/stack/pages'
import { storage } from '@/phone/storage'

/** Clears the user's stored data and restarts at the home page as a guest. */
export function endSession(keys: readonly string[]): void {
  keys.forEach(storage.remove)
  showLoad('正在退出系统...')
  void fetchSid().then(({ code }) => code === 200 && jumpTo(`/${homeRoute}`, 3))
}
