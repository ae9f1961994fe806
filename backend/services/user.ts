import type { User } from '../books'
import { points, yuan } from '../money'
import { placeAt } from '../regions'
import { refuse, type Service } from '../server/call'
import { webPage } from '../server/webPage'
import { readLocation } from './address'

export const user: Service = {
  member: {
    getUs_UserInfo: ({ user }) => ({ userInfo: userRecord(user) }),

    getUs_accountSecurity: ({ user }) => ({ trading_password: user.trading_password ? 1 : 0, password: user.password ? 1 : 0 }),

    postUs_payList: ({ books, user }) => ({
      payType: books.settings.payMethods,
      userInfo: { credit2: yuan(user.credit2) },
      wxConfig: { wx_mp_appid: 'wx0000000000000000', wx_mp_original_id: 'gh_000000000000' },
    }),

    postUs_invite: ({ books, user }) => ({
      ...books.settings.invitation, code: user.code, url: `${webPage('邀请注册')}&invite_code=${user.code}`,
    }),

    /** Receives the user's position, and sets the account's region if it has none. */
    postPlatformBindAddress({ params, user }) {
      const position = readLocation(`${params.text('lng')},${params.text('lat')}`)
      user.province ||= placeAt(...position).addressComponent.province
    },
  },
}

/** The user record sent to the client: no passwords or inviter, and amounts as text. */
export function userRecord(user: User) {
  const { password, trading_password, inviter, credit1, credit2, credit3, ...record } = user
  return { ...record, trading_password: trading_password ? 1 : 0, credit1: points(credit1), credit2: yuan(credit2), credit3: yuan(credit3) }
}

/** Every payment from an account requires the trading password. */
export function checkTradingPassword(user: User, password: string): void {
  if (!user.trading_password) refuse('请先设置交易密码')
  if (user.trading_password !== password) refuse('交易密码错误')
}
