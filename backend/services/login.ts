import { userByNo, type Books, type Session } from '../books'
import { newUser } from '../seed/users'
import { Done, refuse, refuseWith, type Service } from '../server/call'
import type { Params } from '../server/params'
import { userRecord } from './user'

/** The stand-in sends no SMS: the code is always this one, and the response says so. */
const smsCode = '123456'
const codeLasts = 5 * 60_000

export const login: Service = {
  guest: {
    postSmsCode({ books, params }) {
      params.integer('areaCode', { or: 86 })
      const purpose = params.choice('type', ['login', 'change_password', 'change_tradingPassword', 'binding_alipay'])
      books.smsCodes.set(`${purpose} ${params.mobile('mobile')}`, { code: smsCode, until: Date.now() + codeLasts })
      return new Done(`验证码已发送：${smsCode}`)
    },

    postLo_Login({ books, params, session }) {
      const way = params.choice('type', ['sms', 'password', 'third'])
      if (way === 'third') {
        session.account = accountOf(params)
        const no = books.accounts.get(session.account)
        return no ? letIn(books, session, no) : refuseWith('CR100203', '请先绑定手机号')
      }

      const mobile = params.mobile('mobile')
      let user = books.users.find(each => each.mobile === mobile)
      if (way === 'password') {
        const password = params.text('password')
        if (!user?.password || user.password !== password) return refuse('手机号或密码错误')
      } else {
        takeSmsCode(books, 'login', mobile, params.text('sms_code'))
        if (!user) {
          user = newUser(books.users.length + 1, { mobile })
          books.users.push(user)
        }
      }
      if (session.account) books.accounts.set(session.account, user.no)
      return letIn(books, session, user.no, params.text('invite_code', { or: '' }))
    },

    postUs_checkUser({ books, params }) {
      const mobile = params.mobile('mobile')
      const check = books.users.some(user => user.mobile === mobile)
      return new Done(check ? '操作成功' : '该手机号未注册', { check })
    },

    postUs_changePassword({ books, params }) {
      const mobile = params.mobile('mobile')
      const password = params.text('password', { pattern: /^.{6,18}$/ })
      const user = books.users.find(each => each.mobile === mobile)
      if (!user) return refuse('该手机号未注册')
      takeSmsCode(books, 'change_password', mobile, params.text('smsCode'))
      user.password = password
      return new Done('密码设置成功')
    },

    postLo_CodeInfo({ books, params }) {
      const code = params.text('invite_code')
      const inviter = books.users.find(user => user.code === code)
      if (!inviter) return refuse('邀请码不存在')
      return { info: { avatar: inviter.avatar, nickname: inviter.nickname } }
    },

    /** Sets the inviter of the user who has just authenticated. An empty code skips this, if the operator allows it. */
    postLo_Code({ books, params, session }) {
      const code = params.text('invite_code', { or: '' })
      if (!code && books.settings.restriction.invite_control === 2) return enter(books, session, '')
      return join(books, session, code)
    },

    getLo_logout({ session }) {
      session.user = undefined
    },
  },
}

export function takeSmsCode(books: Books, purpose: string, mobile: string, code: string): void {
  const sent = books.smsCodes.get(`${purpose} ${mobile}`)
  if (sent?.code !== code) return refuse('验证码错误')
  if (sent.until < Date.now()) return refuse('验证码已过期，请重新获取')
  books.smsCodes.delete(`${purpose} ${mobile}`)
}

/** The key of a WeChat or Apple account. The simulated phone sends the account's name as its credential. */
function accountOf(params: Params): string {
  const platform = params.choice('platform', ['wechat', 'apple'])
  return `${platform} ${params.text(platform === 'wechat' ? 'code' : 'identityToken')}`
}

/** Logs a user in, unless they still need an inviter. */
function letIn(books: Books, session: Session, no: string, inviteCode = '') {
  const user = userByNo(books, no)!
  session.joining = no
  return user.inviter === undefined ? join(books, session, inviteCode) : enter(books, session, user.inviter)
}

function join(books: Books, session: Session, code: string) {
  if (!code) return refuseWith('CR100202', '请先绑定邀请人')
  const inviter = books.users.find(user => user.code === code)
  if (!inviter || inviter.no === (session.joining ?? session.user)) return refuse('邀请码不存在')
  return enter(books, session, inviter.no)
}

function enter(books: Books, session: Session, inviter: string) {
  const user = userByNo(books, session.joining ?? session.user)
  if (!user) return refuse('请先登录', null, 401)
  user.inviter = inviter
  session.user = user.no
  session.joining = undefined
  return { userInfo: userRecord(user) }
}
