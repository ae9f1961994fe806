import { post, type CallOptions } from '@/api'
import { showToast } from '@/common/feedback'
import { loginRedirect } from '@/common/navigation'
import type { UserInfo } from '@/common/session'
import { isMobile } from '@/common/utils'
import { storage } from '@/phone/storage'

/** What the operator allows at the door. The ports name the systems on which a way in is offered. */
export interface LoginRestriction {
  wx_login_port?: string | string[]
  apple_login_port?: string | string[]
  mobile_login_port?: string | string[]
  /** 1: the phone login opens with the password, else with a code. */
  login_priority?: number | string
  /** 2: naming an inviter may be skipped. */
  invite_control?: number | string
}

let known: LoginRestriction | undefined

export function askRestriction(options?: CallOptions) {
  const call = post<LoginRestriction>('postCo_Restrict', undefined, options)
  void call.then(({ code, data }) => {
    if (code === 200) known = data
  })
  return call
}

/** As far as is known: the page that leads to the phone login has just asked. */
export const beginsWithCode = () => Boolean(known) && Number(known?.login_priority) !== 1

/** Either the user, or what the account still lacks. */
export interface LoginReply {
  userInfo: UserInfo
  errCode?: string
}

export const needsInviter = 'CR100202'
export const needsPhone = 'CR100203'

/** Says so where a text is no phone number. */
export function checkMobile(text: string): boolean {
  const right = isMobile(text)
  if (!right) showToast('请输入正确的手机号')
  return right
}

export const keepUser = (user: UserInfo) => storage.set('userInfo', user)

/** Every login ends here: the user is kept, and goes back to where a login was demanded. */
export function enter(user: UserInfo): void {
  keepUser(user)
  loginRedirect()
}
