import { post } from '@/api'
import { globalEvents, onGlobalEvent } from '@/common/events'
import { showToast } from '@/common/feedback'
import { withQuery } from '@/common/navigation'
import { useWriteLock } from '@/common/writeLock'
import type { PagedList } from '@/kits/lists/pagedList'
import type { Person } from './people'

/** What a post shows: pictures (`type` 1) whose addresses are joined by commas, or a video (2). */
export interface PostMedia {
  type: Code
  content: string
  cover_url?: string
}

/** A post as lists have it. Those with an envelope (`channel` 1) and all others share their numbers and what can be done with them. */
export interface MapPost extends Person, PostMedia {
  id: Id
  title: string
  channel?: Code
  /** 1: who shares it is paid. */
  share_show?: Code
  created_at?: string
  like_num: Amount
  collect_num: Amount
  comment_num: Amount
  /** How often it was seen, where that is told instead of who has collected it. */
  view_num?: Amount
}

/** What a post's own page knows besides. */
export interface PostDetail extends Person, PostMedia {
  title: string
  url_link?: string
  url_title?: string
  address?: string
  phone?: string
  like?: { avatar: string }[] | null
}

export const picturesOf = ({ type, content }: PostMedia) => (Number(type) === 2 || !content ? [] : content.split(','))

export const circlePage = (id: Id) => withQuery('/map/circle/details', { id })
export const envelopePage = (id: Id) => withQuery('/map/details/index', { id })
export const postPage = ({ id, channel }: Pick<MapPost, 'id' | 'channel'>) => (Number(channel) === 1 ? envelopePage : circlePage)(id)

export type Reaction = 'like' | 'collect'

const reactions = {
  like: { endpoint: 'postMa_LikeSave', set: '已点赞', unset: '已取消点赞' },
  collect: { endpoint: 'postMa_CollectSave', set: '已收藏', unset: '已取消收藏' },
} as const

/** Likes and collects posts, or takes it back: the backend knows which. Every list that shows the post counts along. */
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

/** Keeps a list of posts, or of people, up to what the user does with them here and on other pages. */
export function keepCounting<Row extends Person & { id?: Id }>(list: Pick<PagedList<Row>, 'update'>) {
  const same = (a: Id | undefined, b: Id) => String(a) === String(b)
  onGlobalEvent('mapFollowed', ({ uid, care_flag }) => list.update(row => (same(row.uid, uid) ? { ...row, care_flag } : row)))
  onGlobalEvent('mapCounted', ({ id, count, by }) => list.update(row =>
    (same(row.id, id) ? { ...row, [count]: Number(row[count as keyof Row]) + by } : row)))
}
