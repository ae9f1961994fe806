import { post } from '@/api'
import { globalEvents, onGlobalEvent } from '@/common/events'
import { showToast } from '@/common/feedback'
import { withQuery } from '@/common/navigation'
import { splitList } from '@/common/utils'
import { useWriteLock } from '@/common/writeLock'
import type { PagedList } from '@/kits/lists/pagedList'
import type { Person } from './people'

/** A post's media: comma-separated picture URLs (`type` 1), or a video (2). */
export interface PostMedia {
  type: Code
  content: string
  cover_url?: string
}

/** A post as returned in lists. Posts with an envelope (`channel` 1) and without have the same counters and actions. */
export interface MapPost extends Person, PostMedia {
  id: Id
  title: string
  channel?: Code
  /** 1: sharing it is rewarded. */
  share_show?: Code
  created_at?: string
  like_num: Amount
  collect_num: Amount
  comment_num: Amount
  /** The view count, which some lists show instead of the favourite count. */
  view_num?: Amount
}

/** The extra fields of a post's detail page. */
export interface PostDetail extends Person, PostMedia {
  title: string
  url_link?: string
  url_title?: string
  address?: string
  phone?: string
  like?: { avatar: string }[] | null
}

export const picturesOf = ({ type, content }: PostMedia) => (Number(type) === 2 ? [] : splitList(content))

export const circlePage = (id: Id) => withQuery('/map/circle/details', { id })
export const envelopePage = (id: Id) => withQuery('/map/details/index', { id })
export const postPage = ({ id, channel }: Pick<MapPost, 'id' | 'channel'>) => (Number(channel) === 1 ? envelopePage : circlePage)(id)

export type Reaction = 'like' | 'collect'

const reactions = {
  like: { endpoint: 'postMa_LikeSave', set: '已点赞', unset: '已取消点赞' },
  collect: { endpoint: 'postMa_CollectSave', set: '已收藏', unset: '已取消收藏' },
} as const

/** Toggles a like or a favourite; the response gives the new state. Every list that shows the post updates its count. */
export function useReactions() {
  const lock = useWriteLock()

  return (reaction: Reaction, { id }: Pick<MapPost, 'id'>) => {
    const { endpoint, set, unset } = reactions[reaction]
    void lock.send(() => post<{ type: Code }>(endpoint, { red_envelope_user_id: id }))?.then(({ code, data }) => {
      if (code !== 200) return
      const isSet = Number(data.type) === 1
      showToast(isSet ? set : unset)
      globalEvents.emit('mapCounted', { id, count: `${reaction}_num`, by: isSet ? 1 : -1 })
    })
  }
}

/** Keeps a list of posts or people in sync with the user's follows and reactions on any page. */
export function keepCounting<Row extends Person & { id?: Id }>(list: Pick<PagedList<Row>, 'update'>) {
  const same = (a: Id | undefined, b: Id) => String(a) === String(b)
  onGlobalEvent('mapFollowed', ({ uid, care_flag }) => list.update(row => (same(row.uid, uid) ? { ...row, care_flag } : row)))
  onGlobalEvent('mapCounted', ({ id, count, by }) => list.update(row =>
    (same(row.id, id) ? { ...row, [count]: Number(row[count as keyof Row]) + by } : row)))
}
