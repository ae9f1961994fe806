import { withQuery } from '@/common/navigation'
import { userInfo } from '@/common/session'
import { appConfig } from '@/config'

/** Where others find a page of this client; whoever registers there was invited by its user. */
export const sharedPage = (page: string, query: object = {}) =>
  `${appConfig.host}/#${withQuery(page, { ...query, incode: userInfo()?.code ?? '' })}`
