import type { Books } from '../../books'
import { yuan } from '../../money'
import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { day, hour, timeText } from '../../times'
import { contactRow, follows, mapBooks, newest, pageWithTotal, personOf, profileOf, type Follow } from './books'
import { tags } from './seed'

const dayOf = (at: number) => Math.floor((at + 8 * hour) / day)
const dayName = (back: number) => timeText(Date.now() - back * day).slice(5, 10)

const visitsOf = (books: Books, uid: number): Follow[] => newest(mapBooks(books).visits.filter(({ to }) => to === uid))

/** Other users' likes, comments and favourites on a user's posts. */
const activities = (books: Books, uid: number) => newest(mapBooks(books).posts.filter(post => post.uid === uid).flatMap(post => [
  ...post.likes.map(trace => ({ ...trace, post, type: 1, text: '' })),
  ...post.comments.map(trace => ({ ...trace, post, type: 2 })),
  ...post.collects.map(trace => ({ ...trace, post, type: 3, text: '' })),
]).filter(each => each.uid !== uid))

/** The person that a request refers to; the current user by default. */
const subject = ({ books, params, user }: MemberCall, field: string) => personOf(books, params.id(field, { or: user.uid }))

function visitors(books: Books, uid: number) {
  const visits = visitsOf(books, uid)
  const days = [0, 1, 2, 3, 4, 5, 6].map(back => ({
    transDay: dayName(back), transNum: visits.filter(({ at }) => dayOf(at) === dayOf(Date.now()) - back).length,
  }))
  return {
    today_visitor: days[0]!.transNum, total_visitor: visits.length,
    visitor_list: [...new Map(visits.map(visit => [visit.uid, visit])).values()].slice(0, 12).map(visit => contactRow(books, visit)),
    visitor_trend_list: days.toReversed(),
    visitor_details_list: days.map((now, back) => {
      const before = days[back + 1]?.transNum ?? now.transNum
      const change = before ? Math.round((now.transNum / before - 1) * 100) : 0
      return { ...now, percent: `${change > 0 ? '+' : ''}${change}%`, type: change < 0 ? 1 : 2 }
    }),
  }
}

export const people: Service = {
  member: {
    postMa_IndexMoney({ books, user }) {
      const profile = profileOf(books, user.uid)
      return {
        balance: yuan(user.credit2), user_flag: Number(Boolean(profile.sex && profile.age && profile.city)),
        business_flag: Number(Boolean(profile.card)),
      }
    },

    postMa_UserIndex(call) {
      const { books, user } = call
      const person = subject(call, 'to_uid')
      const { uid, no, avatar, nickname, wechat, mobile } = person
      const { posts, follows: all, visits } = mapBooks(books)
      if (uid !== user.uid) visits.push({ uid: user.uid, to: uid, at: Date.now() })
      const { signature, bg_image } = profileOf(books, uid)
      return {
        uid, uuid: no, avatar, nickname, wechat, mobile, signature, bg_image, care_flag: follows(books, user.uid, uid),
        trends_num: posts.filter(post => post.uid === uid && !post.envelope).length, care_num: all.filter(each => each.uid === uid).length,
        fans_num: all.filter(({ to }) => to === uid).length, visitor_num: visitsOf(books, uid).length,
      }
    },

    postMa_CareSave(call) {
      const { books, user } = call
      const { uid: to } = subject(call, 'to_uid')
      if (to === user.uid) refuse('不能关注自己')
      if (!follows(books, user.uid, to)) mapBooks(books).follows.push({ uid: user.uid, to, at: Date.now() })
    },

    postMa_CareCancel(call) {
      const { uid: to } = subject(call, 'to_uid')
      const own = mapBooks(call.books)
      own.follows = own.follows.filter(each => each.uid !== call.user.uid || each.to !== to)
    },

    getMa_CareList: call => pageWithTotal(
      call, newest(mapBooks(call.books).follows.filter(({ uid }) => uid === call.user.uid)),
      ({ to, at }) => contactRow(call.books, { uid: to, at })),
    getMa_FansList: call => pageWithTotal(
      call, newest(mapBooks(call.books).follows.filter(({ to }) => to === call.user.uid)), follow => contactRow(call.books, follow)),

    getMa_DynamicsList: call => pageWithTotal(call, activities(call.books, call.user.uid), ({ post, type, text, ...trace }) => ({
      ...contactRow(call.books, trace), red_envelope_user_id: post.id, type, content: text, created_at: timeText(trace.at),
      image_type: post.type, image: post.content[0],
    })),

    postMa_VisitorList: ({ books, user }) => visitors(books, user.uid),

    postMa_UserDetail({ books, user }) {
      const { tags: chosen, card: _, ...profile } = profileOf(books, user.uid)
      const { avatar, nickname, wechat } = user
      return { ...profile, avatar, nickname, wechat, tags: chosen.join(',') }
    },

    /** The background picture is saved on its own; all other fields are saved together. */
    postMa_UserSave({ books, params, user }) {
      const profile = profileOf(books, user.uid)
      const optional = (name: string) => params.text(name, { or: '' })
      const bg_image = optional('bg_image')
      if (bg_image) profile.bg_image = new URL(bg_image).pathname
      if (!('animals' in params.raw)) return void (bg_image || blame('a profile with nothing in it'))
      const chosen = optional('tags').split(',').filter(Boolean).map(Number)
      if (chosen.length > 3 || new Set(chosen).size < chosen.length || chosen.some(id => !tags.some(tag => tag.id === id))) blame(`wrong tags: ${chosen.join()}`)
      Object.assign(profile, {
        signature: optional('signature'), age: optional('age'), province: optional('province'), city: optional('city'), address: optional('address'),
        sex: params.choice('sex', [1, 2] as const, { or: undefined }), tags: chosen,
      })
    },

    getMa_TagsList: () => ({ list: tags }),

    getMa_BusinessList({ books, params, user }) {
      const cards = mapBooks(books).profiles.filter(({ uid, card }) => card && uid !== user.uid)
      return { list: params.pageOf(cards).map(({ uid, card, signature }) => {
        const { avatar, nickname } = personOf(books, uid)
        return { uid, avatar, nickname, signature, resume: card!.resume, care_flag: follows(books, user.uid, uid) }
      }) }
    },

    postMa_BusinessDetail: call => profileOf(call.books, subject(call, 'uid').uid).card ?? null,

    /** Each of the two editors sends only its own two fields. */
    postMa_BusinessSave({ books, params, user }) {
      const profile = profileOf(books, user.uid)
      const fields = params.has('resume')
        ? { resume: params.text('resume'), goal_type: params.choice('goal_type', [1, 2] as const) }
        : { project_content: params.text('project_content'), image: params.text('image', { or: '' }) && new URL(params.text('image')).pathname }
      profile.card = { ...{ resume: '', goal_type: 1, project_content: '', image: '' }, ...profile.card, ...fields }
    },
  },
}
