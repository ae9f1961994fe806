import { fetchSid } from '@/api/session'
import { showLoad } from '@/common/feedback'
import { jumpTo } from '@/common/navigation'
import { homeRoute } from '@/stack/pages'
import { storage } from '@/phone/storage'

/** Forgets what belongs to the user, and starts again at home as nobody. */
export function endSession(keys: readonly string[]): void {
  keys.forEach(storage.remove)
  showLoad('正在退出系统...')
  void fetchSid().then(({ code }) => code === 200 && jumpTo(`/${homeRoute}`, 3))
}
