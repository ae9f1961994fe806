import { blame, refuse, type MemberCall, type Service } from '../../server/call'
import { timeText } from '../../times'
import { shareCode } from './shareCode'
import { contactRow, findPost, follows, mapBooks, newest, pageWithTotal, personOf, profileOf, progressOf } from './books'
import { categories, type MapPost, type Trace } from './seed'

/** A post as lists show it. */
export function postRow({ books, user }: MemberCall, post: MapPost) {
  const { id, uid, title, type, content, cover_url, envelope, at, likes, collects, comments } = post
  const { avatar, nickname } = personOf(books, uid)
  return {
    id, uid, avatar, nickname, signature: profileOf(books, uid).signature, care_flag: follows(books, user.uid, uid),
    title, type, content: content.join(','), cover_url, channel: envelope ? 1 : 2, share_show: Number(Boolean(envelope?.share_money)),
    created_at: timeText(at), like_num: likes.length, collect_num: collects.length, comment_num: comments.length,
  }
}

/** Adds the user's entry if it is absent, and removes it otherwise. */
function toggle({ user }: MemberCall, traces: Trace[]) {
  const at = traces.findIndex(({ uid }) => uid === user.uid)
  if (at >= 0) traces.splice(at, 1)
  else traces.push({ uid: user.uid, at: Date.now() })
  return { type: at >= 0 ? 2 : 1 }
}

const nextId = ({ books }: MemberCall) =>
  Math.max(...mapBooks(books).posts.flatMap(({ id, comments }) => [id, ...comments.map(each => each.id)])) + 1

/** The paths of a post's files, newly uploaded or from an earlier post. */
export function storedFiles(call: MemberCall, type: 1 | 2): string[] {
  const addresses: string[] = call.params.text('content').split(',')
  if (addresses.length > (type === 1 ? 9 : 1)) blame(`a post of ${addresses.length} files`)
  return addresses.map(address => {
    if (!/^https?:\/\/[^/]+\/uploads\//.test(address)) blame(`a file that was never uploaded: ${address}`)
    return new URL(address).pathname
  })
}

/** Builds a new post. A post with an envelope also appears on the map. */
export function addPost(call: MemberCall, post: Omit<MapPost, 'id' | 'uid' | 'at' | 'likes' | 'collects' | 'comments'>): MapPost {
  return { ...post, id: nextId(call), uid: call.user.uid, at: Date.now(), likes: [], collects: [], comments: [] }
}

export const posts: Service = {
  guest: {
    postMa_CategoryList: () => ({ list: categories }),

    /** The post as seen through a shared link. */
    postMa_ShareDetail(call) {
      const { uid, title, content, envelope } = findPost(call)
      const sharer = personOf(call.books, call.params.id('uid'))
      if (!envelope?.share_money) refuse('该分享已结束')
      return { avatar: sharer.avatar, nickname: sharer.nickname, signature: profileOf(call.books, uid).signature, title, content: content.join(',') }
    },
  },

  member: {
    getMa_CircleList(call) {
      const category = call.params.id('category_id', { or: 0 })
      const rows = newest(mapBooks(call.books).posts).filter(({ category_id }) => !category || category_id === category)
      return pageWithTotal(call, rows, post => postRow(call, post))
    },

    getMa_CollectList(call) {
      const own = (post: MapPost) => post.collects.filter(({ uid }) => uid === call.user.uid)
      return pageWithTotal(call, newest(mapBooks(call.books).posts.filter(post => own(post).length)), post => postRow(call, post))
    },

    getMa_UserPublishList(call) {
      const uid = call.params.id('to_uid', { or: call.user.uid })
      const rows = newest(mapBooks(call.books).posts).filter(post => post.uid === uid && !post.envelope)
      return pageWithTotal(call, rows, post => postRow(call, post))
    },

    postMa_CircleDetail(call) {
      const post = findPost(call)
      const { url_link, url_title, address, phone, wechat, likes, envelope, id } = post
      return {
        ...postRow(call, post), url_link, url_title, address, phone, wechat, like: likes.map(trace => contactRow(call.books, trace)),
        share_flag: Number(Boolean(envelope?.share_money)), share_num: envelope?.share_money ? '0.20' : 0, code_url: shareCode(id, call.user.uid),
      }
    },

    postMa_PublishInfo(call) {
      const { books, params, user } = call
      const title = params.text('title')
      const category_id = params.choice('category_id', categories.map(({ id }) => id), { or: 0 })
      params.choice('type', [1])
      mapBooks(books).posts.push(addPost(call, {
        category_id, title, type: 1, content: storedFiles(call, 1), cover_url: '', url_link: '', url_title: '', address: '', phone: '', wechat: '',
      }))
      progressOf(books, user.uid).tasks[4] ??= 0
    },

    postMa_LikeSave: call => toggle(call, findPost(call, 'red_envelope_user_id').likes),
    postMa_CollectSave: call => toggle(call, findPost(call, 'red_envelope_user_id').collects),

    getMa_CommentList(call) {
      const { id: red_envelope_user_id, comments } = findPost(call, 'red_envelope_user_id')
      return pageWithTotal(call, newest(comments), comment => ({
        ...contactRow(call.books, comment), id: comment.id, red_envelope_user_id, comment_time: timeText(comment.at),
        comment_content: comment.text,
      }))
    },

    postMa_CommentAdd(call) {
      const text = call.params.text('comment_content', { max: 140 })
      findPost(call, 'red_envelope_user_id').comments.push({ id: nextId(call), uid: call.user.uid, at: Date.now(), text, replies: [] })
    },

    getMa_ReplayList(call) {
      return pageWithTotal(call, newest(findComment(call).replies), reply => ({
        ...contactRow(call.books, reply), to_nickname: personOf(call.books, reply.to_uid).nickname,
        replay_time: timeText(reply.at), replay_content: reply.text,
      }))
    },

    postMa_ReplayAdd(call) {
      const { books, params, user } = call
      const to_uid = params.id('to_uid')
      if (params.text('to_nickname') !== personOf(books, to_uid).nickname) blame('a reply to somebody of another name')
      findComment(call).replies.push({ uid: user.uid, at: Date.now(), text: params.text('replay_content'), to_uid })
    },

    postMa_ShareInfo(call) {
      const { id, uid, title } = findPost(call)
      call.params.choice('sourceChannel', ['h5'])
      return {
        title, avatar: personOf(call.books, uid).avatar, desc: '分享朋友赚更多红包',
        url: `https://m.example.com/#/map/share/index?url=${encodeURIComponent(shareCode(id, call.user.uid))}`,
      }
    },
  },
}

function findComment(call: MemberCall) {
  const id = call.params.id('to_rrid')
  return findPost(call, 'red_envelope_user_id').comments.find(each => each.id === id) ?? refuse('该评论已删除')
}
