import { post } from '@/api'
import { dropRequests } from '@/api/client'
import { removeDownloads } from '@/phone/downloads'
import { removeStored, storage } from '@/phone/storage'
import { forgetWebPages } from '@/phone/webData'
import { hideLoad, showLoad } from './feedback'

/** The user's details as last received from the backend. */
export interface UserInfo {
  /** The user number. Missing or empty if nobody is logged in. */
  no: string
  uid?: string | number
  code?: string
  mobile?: string
  avatar?: string
  nickname?: string
  realname?: string
  wechat?: string
  bind_alipay?: number | string
  bind_wechat?: number | string
  alipay_account?: Scalar | null
  /** A flag or any string, even the password's hash, can mean that one is set: use `hasTradingPassword`. */
  trading_password?: number | boolean | string | null
  province?: string
  user_level?: { name: string; icon?: string }
  /** The membership of the creators' centre: 0 valid, 1 expired, 2 never bought. */
  check_expire?: number | string
  annual_card_expire_at?: string
}

export const hasTradingPassword = ({ trading_password }: Pick<UserInfo, 'trading_password'>) =>
  Boolean(trading_password) && trading_password !== '0'

export const userInfo = () => storage.get<UserInfo>('userInfo')

export const isLogin = () => Boolean(userInfo()?.no && storage.get('uSid'))

/**
 * Removes what the user has left on the phone, so that the next one doesn't get it: after a logout, after the account was deleted, and when
 * another user logs in after the backend has ended the session. Clear here whatever holds something of a user outside `storage`.
 */
export function forgetUser({ deleted = false } = {}): void {
  dropRequests()
  removeStored('session')
  removeStored('login')
  if (deleted) removeStored('account')
  void forgetWebPages()
  void removeDownloads()
}

/** Stores the user who has just logged in to the current session. Returns whether the last one was somebody else. */
export function keepUser(user: UserInfo): boolean {
  const former = userInfo()?.no || storage.get<string>('lastUser')
  const sid = storage.get<string>('uSid') ?? ''
  const isOther = Boolean(former) && String(former) !== String(user.no)
  if (isOther) forgetUser()
  else if (!userInfo()?.no) dropRequests(sid) // They were sent for a guest.
  storage.set('uSid', sid)
  storage.set('userInfo', user)
  return isOther
}

/** Stores new details only if the same user is still logged in: a late response must not undo a logout. */
export function updateUserInfo(details: Partial<UserInfo>): void {
  const known = userInfo()
  if (known?.no && (details.no === undefined || String(details.no) === String(known.no))) storage.set('userInfo', { ...known, ...details })
}

/** Resolves once a session id exists, and shows the loading indicator until then. */
export async function isSid(): Promise<true> {
  while (!storage.get('uSid')) {
    showLoad('加载中')
    await new Promise(resolve => setTimeout(resolve, 1500))
  }
  hideLoad()
  return true
}

/** Binds a region to a user who has none yet. */
export function bindSSXAddress({ lng, lat }: { lng: string | number; lat: string | number }): void {
  if (isLogin() && !userInfo()?.province) void post('postPlatformBindAddress', { lng, lat })
}
