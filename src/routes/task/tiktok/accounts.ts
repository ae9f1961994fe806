import { get } from '@/api'
import { useLoaded } from '@/common/loaded'
import { storage } from '@/phone/storage'

/** A short-video account that is bound to the user's account. */
export interface DouyinAccount {
  dy_uid: Id
  sec_uid?: string
  dy_nickname?: string
  dy_username?: string
}

/** Compares two accounts' `dy_uid`, which may come as a number in one response and as text in another. */
export const isSameAccount = (one: Id | undefined, other: Id | undefined) => String(one) === String(other)

const key = 'tiktokInfo'

/** The account used for tasks. It is cleared with the user's session. */
export const taskAccount = () => storage.get<DouyinAccount>(key) ?? undefined
export const useForTasks = (account: DouyinAccount) => storage.set(key, account)
export const forgetTaskAccount = () => storage.remove(key)

/** The operator's guides as HTML: finding a profile link, a task's steps, and tips. */
export interface DouyinTaskConfig {
  task_home: string
  task_step: string
  task_skill: string
}
export const useTaskConfig = () => useLoaded(options => get<DouyinTaskConfig>('getTa_tiConfig', {}, options))
