import { get } from '@/api'
import { useLoaded } from '@/common/loaded'
import { storage } from '@/phone/storage'

/** An account of the short-video app that is bound to the user's own. */
export interface DouyinAccount {
  dy_uid: string
  sec_uid?: string
  dy_nickname?: string
  dy_username?: string
}

const key = 'tiktokInfo'

/** The account that does the tasks. It goes with the user's session. */
export const taskAccount = () => storage.get<DouyinAccount>(key) ?? undefined
export const useForTasks = (account: DouyinAccount) => storage.set(key, account)
export const forgetTaskAccount = () => storage.remove(key)

/** The operator's texts, in HTML: how a home page's link is found, how a task is done, and how it is done well. */
export interface DouyinTaskConfig {
  task_home: string
  task_step: string
  task_skill: string
}
export const useTaskConfig = () => useLoaded(options => get<DouyinTaskConfig>('getTa_tiConfig', {}, options))
