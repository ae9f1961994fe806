import { userByNo, type Books, type Session } from '../books'
import { newUser } from '../seed/users'
import { refuse, refuseWith, type Service } from '../server/call'
import { userRecord } from './user'

/** No text message leaves a stand-in: the code is always this one, and the reply says so. */
const smsCode = '123456'

export const login: Service = {
  guest: {
    postSmsCode({ books, params }) {
      params.integer('areaCode', { or: 86 })
      const purpose = params.choice('type', ['login', 'change_password', 'change_tradingPassword', 'binding_alipay'])
      books.smsCodes.set(`${purpose} ${params.mobile('mobile')}`, smsCode)
    },

    postLo_Login({ books, params, session }) {
      const way = params.choice('type', ['sms', 'password', 'third'])
      if (way === 'third') return refuse('暂不支持该登录方式')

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
      if (user.inviter === undefined && user !== books.users[0]) {
        session.joining = user.no
        return join(books, session, params.text('invite_code', { or: '' }))
      }
      session.user = user.no
      return { userInfo: userRecord(user) }
    },

    postLo_CodeInfo({ books, params }) {
      const code = params.text('invite_code')
      const inviter = books.users.find(user => user.code === code)
      if (!inviter) return refuse('邀请码不存在')
      return { info: { avatar: inviter.avatar, nickname: inviter.nickname } }
    },

    /** Names the inviter of who has just signed in; an empty code skips that, where the operator allows it. */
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
  if (books.smsCodes.get(`${purpose} ${mobile}`) !== code) refuse('验证码错误')
  books.smsCodes.delete(`${purpose} ${mobile}`)
}

function join(books: Books, session: Session, code: string) {
  if (!code) return refuseWith('CR100202', '请先绑定邀请人')
  const inviter = books.users.find(user => user.code === code)
  if (!inviter || inviter.no === session.joining) return refuse('邀请码不存在')
  return enter(books, session, inviter.no)
}

function enter(books: Books, session: Session, inviter: string) {
  const user = userByNo(books, session.joining)
  if (!user) return refuse('请先登录', null, 401)
  user.inviter = inviter
  session.user = user.no
  session.joining = undefined
  return { userInfo: userRecord(user) }
}
