import type { BrowserContextOptions } from 'playwright-core'
import { userByNo, type Books, type User } from '../backend/books'
import { testUser } from '../backend/seed/users'
import { userRecord } from '../backend/services/user'

export const phoneScreen: BrowserContextOptions = {
  viewport: { width: 375, height: 812 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai',
}

/** Signs in a user, by default the test user. Returns the storage entries of that session. */
export function signIn(books: Books, user: User = userByNo(books, testUser.no)!) {
  const uSid = `signed-in-${user.no}`
  books.sessions.set(uSid, { sid: uSid, user: user.no })
  return { uSid, userInfo: userRecord(user) }
}
