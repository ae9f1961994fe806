import { withQuery } from '@/common/navigation'
import { userInfo } from '@/common/session'
import { appConfig } from '@/config'

/** The public URL of a page, with the user's invitation code so that anyone who registers there counts as their invitee. */
export const sharedPage = (page: string, query: object = {}) =>
  `${appConfig.host}/#${withQuery(page, { ...query, incode: userInfo()?.code ?? '' })}`
