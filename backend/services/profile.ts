/*
 * Changes the signed-in user's record directly in the books. Input is read and checked before the
 * first assignment, so a rejected request leaves the record as it was. The trading password and
 * the Alipay binding also need an SMS code, which both check through takeOwnCode.
 */
import type { Books, User } from '../books'
import { Done, blame, refuse, type Service } from '../server/call'
import type { Params } from '../server/params'
import { takeSmsCode } from './login'

/** Editing and deleting the account. */
export const profile: Service = {
  member: {
    postUs_changeAvatar({ books, params, user }) {
      // Keeps only the path, without host or query, because uploaded files are looked up by path.
      // The text must be a full URL, or the constructor throws.
      const path = new URL(params.text('image')).pathname
      if (!books.files.has(path)) return blame('an avatar that was never uploaded')
      user.avatar = path
      return new Done('头像修改成功')
    },

    postUs_changeRealname({ params, user }) {
      // Han characters and Latin letters only: a space, a digit or a middle dot is rejected.
      user.realname = params.text('realname', { max: 30, pattern: /^[\p{Script=Han}A-Za-z]+$/u })
      return new Done('修改成功')
    },

    postUs_changeNickname({ params, user }) {
      user.nickname = params.text('nickname', { max: 31 })
      return new Done('修改成功')
    },

    postUs_changeWechat({ params, user }) {
      user.wechat = params.text('wechat')
      return new Done('修改成功')
    },

    postUs_changeTradingPassword({ books, params, user }) {
      // Read before the code is taken, so a malformed password doesn't touch the code.
      const password = params.text('password', { pattern: /^\d{6}$/ })
      takeOwnCode(books, user, 'change_tradingPassword', params)
      user.trading_password = password
      return new Done('交易密码设置成功')
    },

    postUs_bindingAli({ books, params, user }) {
      const [name, account] = [params.text('name'), params.text('alipayNumber')]
      takeOwnCode(books, user, 'binding_alipay', params)
      user.bind_alipay = name
      user.alipay_account = account
      return new Done('绑定成功')
    },

    /** The simulated phone sends the WeChat account's name as its code. */
    postUs_bindingWechat({ books, params, user }) {
      const account = `wechat ${params.text('code')}`
      // One key belongs to one user, so binding again is refused even for the user who already
      // holds it.
      if (books.accounts.has(account)) return refuse('该微信已绑定其他账户')
      books.accounts.set(account, user.no)
      user.bind_wechat = user.nickname
      return new Done('绑定成功')
    },

    getLo_writtenOff({ books, user }) {
      // Sessions survive without a user, and the login keys go. The user record itself stays,
      // because orders still refer to its number. Deleting from a Map while looping over it is
      // allowed.
      for (const session of books.sessions.values()) if (session.user === user.no) session.user = undefined
      for (const [account, no] of books.accounts) if (no === user.no) books.accounts.delete(account)
      Object.assign(user, { mobile: '', openid: '', password: '', trading_password: '', nickname: '已注销用户' })
    },
  },
}

/**
 * Compares the number with the user's own before takeSmsCode runs, so a code sent to another phone
 * can't confirm the change.
 */
function takeOwnCode(books: Books, user: User, purpose: string, params: Params): void {
  const mobile = params.mobile('mobile')
  if (mobile !== user.mobile) return blame('a code for a number that is not the user\'s own')
  takeSmsCode(books, purpose, mobile, params.text('smsCode'))
}
