import { get, post, type CallOptions, type EndpointKey } from '@/api'
import { showToast } from '@/common/feedback'
import { loginRedirect, restartLogin } from '@/common/navigation'
import { keepUser, type UserInfo } from '@/common/session'
import { isMobile } from '@/common/utils'

/** The operator's login settings. Each `_port` field lists the operating systems on which that method is offered. */
export interface LoginRestriction {
  wx_login_port?: string | string[]
  apple_login_port?: string | string[]
  mobile_login_port?: string | string[]
  /** 1: the phone login defaults to the password, otherwise to an SMS code. */
  login_priority?: number | string
  /** 2: entering an inviter is optional. */
  invite_control?: number | string
}

/** The requests of a login. If one is refused because its session is over, the login begins again. */
export const ask = {
  get: <Data>(key: EndpointKey, fields?: object, options?: CallOptions) => get<Data>(key, fields, { ...options, recovers: restartLogin }),
  post: <Data>(key: EndpointKey, fields?: object, options?: CallOptions) => post<Data>(key, fields, { ...options, recovers: restartLogin }),
}

let known: LoginRestriction | undefined

export function askRestriction(options?: CallOptions) {
  const call = ask.post<LoginRestriction>('postCo_Restrict', undefined, options)
  void call.then(({ code, data }) => {
    if (code === 200) known = data
  })
  return call
}

/** Uses the cached settings, which the page that leads to the phone login has just requested. */
export const beginsWithCode = () => Boolean(known) && Number(known?.login_priority) !== 1

/** Either the user, or an `errCode` for what the account still lacks. */
export interface LoginReply {
  userInfo: UserInfo
  errCode?: string
}

export const needsInviter = 'CR100202'
export const needsPhone = 'CR100203'

/** Validates a phone number and shows a toast if it is invalid. */
export function checkMobile(text: string): boolean {
  const right = isMobile(text)
  if (!right) showToast('请输入正确的手机号')
  return right
}

/** The last step of every login: stores the user and returns to the page that required the login. */
export function enter(user: UserInfo): void {
  void loginRedirect(keepUser(user))
}
