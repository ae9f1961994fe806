import type { BrowserContextOptions } from 'playwright-core'
import type { Books, User } from '../backend/books'
import { userRecord } from '../backend/services/user'

export const phoneScreen: BrowserContextOptions = {
  viewport: { width: 375, height: 812 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
}

/** Signs a user in, the test user by default; answers what the phone keeps of that. */
export function signIn(books: Books, user: User = books.users[1]!) {
  const uSid = `signed-in-${user.no}`
  books.sessions.set(uSid, { sid: uSid, user: user.no })
  return { uSid, userInfo: userRecord(user) }
}
